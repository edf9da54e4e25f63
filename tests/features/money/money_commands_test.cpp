/*
 * Runs the money commands against a test database and compares the operation each one queues with
 * the balances it leaves. A command turns its input into signed legs on accounts, applies them
 * locally and queues one JSON operation whose fx parts repeat the effect on accounts, customers
 * and suppliers. A refused command throws its message and must leave the queue empty. Reading the
 * queue with queued() also empties it, so tests call it to drop the operations of their own
 * preparation. Amounts are whole paise.
 */
#include "features/money/money_commands.h"
#include "core/money/money.h"
#include "features/data/data_test.h"
#include "features/data/money_models.h"
#include "features/money/party_commands.h"

namespace {

struct MoneyCommands : DataTest {
    void SetUp() override
    {
        // Both parties must exist before the tests, which read their balances by these ids.
        saveCustomer(tx, rid, {.id = "asha", .name = "Asha"});
        saveSupplier(tx, rid, {.id = "dairy", .name = "Dairy"});
        // Throws away the operations of the two saves, so the first queued() of a test holds only
        // what that test did.
        queued();
    }
    qint64 balance(const QString &id) { return account(id).balance; }
};

}

TEST_F(MoneyCommands, ABillsPaymentsAreOneEntry)
{
    // The zero UPI leg is dropped and the note is trimmed. Only the credit leg touches the
    // customer, so fxc says 5000 although the bill came to 25000.
    recordPayment(tx, rid, {{"cash", 20000}, {"upi", 0}, {"credit", 5000}}, {.billId = "b1", .note = " Bill A-1 ", .customerId = "asha"});
    EXPECT_EQ(queued(), R"({"op":"txn","t":"sale","l":[["cash",20000],["credit",5000]],"nt":"Bill A-1","ref":"b1","cu":"asha",)"
                        R"("fx":[["cash",20000],["credit",5000]],"fxc":["asha",5000]})");
    EXPECT_EQ(balance("cash"), 20000);
    EXPECT_EQ(customer("asha").balance, 5000);

    // The legs add up to -2000, which makes this a refund instead of a sale. Without a credit leg
    // the customer is left out of the operation, even though one was passed.
    recordPayment(tx, rid, {{"cash", 0}, {"cash", -2000}}, {.billId = "b1", .note = "Cancelled A-1", .customerId = "asha", .id = "fixed"});
    // Has to be read before queued(), which empties the queue. The id given by the caller becomes
    // the id of the queued change.
    EXPECT_EQ(pendingChangesOf(tx, rid, {"money"}).front().id, "fixed");
    EXPECT_EQ(queued(), R"({"op":"txn","t":"rfd","l":[["cash",-2000]],"nt":"Cancelled A-1","ref":"b1","fx":[["cash",-2000]]})");

    // With no leg other than zero there is nothing to record, so no operation is queued.
    recordPayment(tx, rid, {{"cash", 0}, {"upi", 0}}, {.billId = "b2", .note = "Bill A-2"});
    EXPECT_EQ(queued(), "");
}

TEST_F(MoneyCommands, CreditNeedsSomebodyWhoOwesIt)
{
    // A missing customer and an empty id are refused alike.
    for (const std::optional<QString> &nobody : {std::optional<QString>(), std::optional<QString>("")})
        EXPECT_EQ(refusalOf([&] { recordPayment(tx, rid, {{"credit", 1000}}, {.billId = "b1", .note = "", .customerId = nobody}); }),
                  "Pick the customer this goes on before using Credit.");
    // The pay account works like credit: a leg on it needs the supplier whose dues it changes.
    EXPECT_EQ(refusalOf([&] { recordTxn(tx, rid, TxnType::MoneyOut, {{"pay", 1000}}, {.supplierId = ""}); }), "Pick the supplier first.");
    EXPECT_EQ(queued(), "");

    // The two credit legs cancel out, so the customer's balance doesn't change and both cu and fxc
    // are left out. A total of 0 still counts as a sale, and the legs are listed one by one rather
    // than added together.
    recordPayment(tx, rid, {{"credit", 1000}, {"credit", -1000}}, {.billId = "b1", .note = "", .customerId = "asha"});
    EXPECT_EQ(queued(), R"({"op":"txn","t":"sale","l":[["credit",1000],["credit",-1000]],"ref":"b1","fx":[["credit",1000],["credit",-1000]]})");
}

TEST_F(MoneyCommands, OnlyANewAccountHasAnOpeningBalance)
{
    const MoneyAccount bank{.id = "bank", .kind = AccountKind::Bank, .name = "SBI"};
    saveAccount(tx, rid, bank, 5000);
    EXPECT_EQ(queued(), R"({"op":"acc","acc":"bank","data":{"k":"bank","n":"SBI"},"open":5000,"fx":[["bank",5000]]})");
    // The account exists now, so the same 5000 is ignored and the balance stays 5000 instead of
    // growing to 10000. A form can therefore be saved twice without adding money.
    saveAccount(tx, rid, bank, 5000);
    EXPECT_EQ(queued(), R"({"op":"acc","acc":"bank","data":{"k":"bank","n":"SBI"}})");
    EXPECT_EQ(balance("bank"), 5000);
}

TEST_F(MoneyCommands, AFingerThatStaysOnAKeyIsToldAtOnce)
{
    // Gives the account a known balance, so that a partly applied refusal would show.
    recordMoney(tx, rid, "cash", 500, "");
    queued();
    // The amount is one past the limit, and the refusal must come before any leg is written,
    // whichever way the money would go.
    for (const auto mode : {MoneyEntryMode::MoneyIn, MoneyEntryMode::MoneyOut, MoneyEntryMode::Transfer})
        EXPECT_EQ(refusalOf([&] { enterMoney(tx, rid, {.mode = mode, .accountId = "cash", .toId = "bank", .paise = largestProduct + 1}); }),
                  "This amount is larger than any restaurant’s money.");
    EXPECT_EQ(queued(), "");
    EXPECT_EQ(balance("cash"), 500);
}

TEST_F(MoneyCommands, AnAccountWithEntriesIsNotDeleted)
{
    // An opening balance of 1 counts as an entry, which is what makes "old" impossible to delete;
    // "unused" opens with 0 and has none. The std::string makes == compare the text rather than
    // two pointers.
    for (const char *id : {"old", "unused"})
        saveAccount(tx, rid, {.id = id, .name = id}, id == std::string("old") ? 1 : 0);
    EXPECT_EQ(refusalOf([&] { deleteAccount(tx, rid, "old"); }), "This account has entries, so it can only be archived.");
    deleteAccount(tx, rid, "unused");
    EXPECT_FALSE(account("old").deleted);
    EXPECT_TRUE(account("unused").deleted);
    // Saving under the id of a deleted account brings that account back.
    saveAccount(tx, rid, {.id = "unused", .name = "Used again"});
    EXPECT_FALSE(account("unused").deleted);
}

TEST_F(MoneyCommands, MoneyIsNeverInADeletedAccount)
{
    saveAccount(tx, rid, {.id = "upi", .kind = AccountKind::Upi, .name = "Shop UPI"});
    deleteAccount(tx, rid, "upi");
    recordMoney(tx, rid, "upi", 500, "");                    // by a till that hasn't heard of it
    // The entry lifts the deletion and keeps the kind and name, so the 500 sits in an account that
    // people can still see.
    EXPECT_EQ(account("upi"), (MoneyAccount{.id = "upi", .kind = AccountKind::Upi, .name = "Shop UPI", .balance = 500, .entries = 1}));
}

TEST_F(MoneyCommands, OnlyWhatWasTypedOfAnAccountChanges)
{
    // What the form showed. It lacks the order and the user that the stored account has, as a form
    // that doesn't display them would.
    const MoneyAccount shown{.id = "r1", .kind = AccountKind::Rider, .name = "Ravi"};
    saveAccount(tx, rid, {.id = "r1", .kind = AccountKind::Rider, .name = "Ravi", .order = 4, .user = "u7"});
    MoneyAccount typed = shown;
    typed.name = "Ravi K";
    // Only fields that differ between shown and typed are written over the stored account. Here
    // that is the name; order 4 and user u7 survive, though typed has neither.
    editAccount(tx, rid, "r1", shown, typed);
    EXPECT_EQ(account("r1"), (MoneyAccount{.id = "r1", .kind = AccountKind::Rider, .name = "Ravi K", .order = 4, .user = "u7"}));
    queued();
    // Nothing differs, so nothing is queued.
    editAccount(tx, rid, "r1", typed, typed);
    EXPECT_EQ(queued(), "");
    deleteAccount(tx, rid, "r1");
    // Unlike saveAccount, an edit doesn't bring a deleted account back.
    EXPECT_EQ(refusalOf([&] { editAccount(tx, rid, "r1", shown, typed); }), "This account was deleted.");
}

TEST_F(MoneyCommands, TheModeOfAnEntryGivesItsSign)
{
    using enum MoneyEntryMode;
    // People type a positive amount and the mode supplies the sign: 120000 going out becomes a leg
    // of -120000. MoneyOut ignores toId, while Transfer needs it and takes a missing one for the
    // same mistake as choosing one account twice.
    const std::tuple<MoneyEntry, const char *, const char *> cases[] = {
        {{.mode = MoneyIn, .accountId = "cash", .paise = 50}, R"("t":"in","l":[["cash",50]])", ""},
        {{.mode = MoneyOut, .accountId = "cash", .toId = "bank", .paise = 120000}, R"("t":"out","l":[["cash",-120000]])", ""},
        {{.mode = Transfer, .accountId = "cash", .toId = "bank", .paise = 10000}, R"("t":"xfer","l":[["cash",-10000],["bank",10000]])", ""},
        {{.mode = Transfer, .accountId = "cash", .toId = "cash", .paise = 1}, "", "Choose two different accounts."},
        {{.mode = Transfer, .accountId = "cash", .paise = 1}, "", "Choose two different accounts."},
        {{.mode = MoneyOut, .accountId = "cash", .paise = -5}, "", "Enter an amount above 0."},
    };
    for (const auto &[entry, operation, refusal] : cases) {
        // An empty refusal means that the command has to go through.
        EXPECT_EQ(refusalOf([&] { enterMoney(tx, rid, entry); }), refusal);
        EXPECT_NE(queued().find(operation), std::string::npos) << operation;
    }
}

TEST_F(MoneyCommands, MoneyComesGoesAndMoves)
{
    // The note is trimmed first and then cut to 80 characters, so the spaces don't use up any of
    // them.
    recordMoney(tx, rid, "cash", 500, "  " + QString(90, 'x') + "  ");
    EXPECT_EQ(queued(), R"({"op":"txn","t":"in","l":[["cash",500]],"nt":")" + std::string(80, 'x') + R"(","fx":[["cash",500]]})");
    // Only an amount above 0 is typed as money in, so 0 is written as out. The zero leg stays,
    // unlike in recordPayment, and the blank note is left out.
    recordMoney(tx, rid, "cash", 0, " ");
    EXPECT_EQ(queued(), R"({"op":"txn","t":"out","l":[["cash",0]],"fx":[["cash",0]]})");
    // No account has the id GONE yet. The transfer makes one that is named after its id, so that
    // the 200 isn't lost.
    transfer(tx, rid, "cash", "GONE", 200, "");
    EXPECT_EQ(queued(), R"({"op":"txn","t":"xfer","l":[["cash",-200],["GONE",200]],"fx":[["cash",-200],["GONE",200]]})");
    // 500 + 0 - 200 leaves 300, and the zero entry counts towards the three.
    EXPECT_EQ(balance("cash"), 300);
    EXPECT_EQ(account("cash").entries, 3);
    EXPECT_EQ(account("GONE"), (MoneyAccount{.id = "GONE", .name = "GONE", .balance = 200, .entries = 1}));
}

TEST_F(MoneyCommands, AnEntryIsReversedOnce)
{
    const MoneyTxn paid{.id = "t1", .type = TxnType::Transfer, .lines = {{"cash", -500}, {"pay", 500}}, .supplierId = "dairy"};
    // Each leg is applied again with its sign turned round. The pay leg of -500 raises what the
    // supplier is owed by 500, as if the payment had never been made.
    reverse(tx, rid, owner, paid);
    // The same unchanged entry is passed again, so the refusal must come from what was stored
    // about t1 and not from the object.
    const auto again = [&] { reverse(tx, rid, owner, paid); };
    EXPECT_EQ(refusalOf(again), "This entry cannot be reversed.");
    EXPECT_EQ(queued(), R"({"op":"rev","txn":"t1","fx":[["cash",500],["pay",-500]],"fxs":["dairy",500]})");
    EXPECT_EQ(supplier("dairy").balance, 500);

    MoneyTxn sale = paid;
    sale.type = TxnType::Sale;
    EXPECT_EQ(refusalOf([&] { reverse(tx, rid, owner, sale); }), "This entry cannot be reversed.");

    // Nothing has reversed t2 before, yet this transfer between cash and UPI with a bill's ref is
    // refused as well.
    const MoneyTxn givenInCash{.id = "t2", .type = TxnType::Transfer, .lines = {{"cash", -500}, {"upi", 500}}, .ref = "a bill paid by UPI"};
    EXPECT_EQ(refusalOf([&] { reverse(tx, rid, owner, givenInCash); }), "This entry cannot be reversed.");
}

TEST_F(MoneyCommands, AccountsOfCustomersAndSuppliers)
{
    const struct {
        const char *what;
        std::function<void()> command;
        const char *entry;          // its type and legs
        // The customer's balance moves with the credit leg, but the supplier's moves against the
        // pay leg: paying 700 puts 700 on pay and lowers what the supplier is owed by 700. Holding
        // back tax lowers the dues in the same way without touching cash, and depositing it later
        // leaves the supplier alone.
        qint64 customerOwes, supplierIsOwed;
    } cases[] = {
        {"collect", [&] { collectFromCustomer(tx, rid, "asha", "cash", 300, ""); }, R"("t":"xfer","l":[["credit",-300],["cash",300]])", -300, 0},
        {"refund", [&] { refundToCustomer(tx, rid, "asha", "cash", 100, ""); }, R"("t":"xfer","l":[["cash",-100],["credit",100]])", 100, 0},
        {"more owed", [&] { adjustCustomer(tx, rid, "asha", 500, ""); }, R"("t":"in","l":[["credit",500]])", 500, 0},
        {"less owed", [&] { adjustCustomer(tx, rid, "asha", -500, ""); }, R"("t":"out","l":[["credit",-500]])", -500, 0},
        {"pay", [&] { paySupplier(tx, rid, "dairy", "cash", 700, "po1", ""); }, R"("t":"xfer","l":[["cash",-700],["pay",700]],"ref":"po1")", 0, -700},
        {"money back", [&] { refundFromSupplier(tx, rid, "dairy", "cash", 50, ""); }, R"("t":"xfer","l":[["pay",-50],["cash",50]])", 0, 50},
        {"more dues", [&] { adjustSupplier(tx, rid, "dairy", 3000, "", "po1"); }, R"("t":"out","l":[["pay",-3000]],"ref":"po1")", 0, 3000},
        {"debit note", [&] { adjustSupplier(tx, rid, "dairy", -3000, ""); }, R"("t":"in","l":[["pay",3000]])", 0, -3000},
        {"tax held back", [&] { holdTds(tx, rid, "dairy", 1000, {}, ""); }, R"("t":"xfer","l":[["tds",-1000],["pay",1000]])", 0, -1000},
        {"tax deposited", [&] { depositTds(tx, rid, "cash", 1000, ""); }, R"("t":"xfer","l":[["cash",-1000],["tds",1000]])", 0, 0},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.what);
        // The cases share one database and build on each other, so only the change made by each
        // command is compared.
        const qint64 owed = customer("asha").balance, owing = supplier("dairy").balance;
        c.command();
        const std::string operation = queued();
        EXPECT_NE(operation.find(c.entry), std::string::npos) << operation;
        EXPECT_EQ(customer("asha").balance - owed, c.customerOwes);
        EXPECT_EQ(supplier("dairy").balance - owing, c.supplierIsOwed);
    }
}

TEST_F(MoneyCommands, AmountsMustMakeSense)
{
    // The two adjust commands accept negative amounts and refuse only 0, hence their shorter
    // message. The others take their direction from the command itself and need an amount above 0.
    const std::pair<const char *, std::function<void()>> cases[] = {
        {"Enter an amount above 0.", [&] { collectFromCustomer(tx, rid, "asha", "cash", 0, ""); }},
        {"Enter an amount above 0.", [&] { refundToCustomer(tx, rid, "asha", "cash", -1, ""); }},
        {"Enter an amount.", [&] { adjustCustomer(tx, rid, "asha", 0, ""); }},
        {"Enter an amount above 0.", [&] { paySupplier(tx, rid, "dairy", "cash", 0, {}, ""); }},
        {"Enter an amount above 0.", [&] { refundFromSupplier(tx, rid, "dairy", "cash", 0, ""); }},
        {"Enter an amount.", [&] { adjustSupplier(tx, rid, "dairy", 0, ""); }},
        {"Enter a TDS amount above 0.", [&] { holdTds(tx, rid, "dairy", 0, {}, ""); }},
        {"Enter an amount above 0.", [&] { depositTds(tx, rid, "cash", 0, ""); }},
    };
    for (const auto &[message, command] : cases)
        EXPECT_EQ(refusalOf(command), message);
    EXPECT_EQ(queued(), "");
}

TEST_F(MoneyCommands, OnlyANewCustomerOrSupplierHasAnOpeningBalance)
{
    // The same save runs twice. The first pass creates the customer and records the opening
    // balance; the second finds them and queues the data alone.
    for (const char *opening : {R"(,"open":-20000,"fx":[["credit",-20000]],"fxc":["ravi",-20000])", ""}) {
        saveCustomer(tx, rid, {.id = "ravi", .name = "Ravi"}, -20000);
        EXPECT_EQ(queued(), R"({"op":"cus","cus":"ravi","data":{"n":"Ravi"})" + std::string(opening) + "}");
    }
    // Owing the farm 15000 is a leg of -15000 on pay, the opposite sign of the supplier's own
    // balance.
    for (const char *opening : {R"(,"open":15000,"fx":[["pay",-15000]],"fxs":["farm",15000])", ""}) {
        saveSupplier(tx, rid, {.id = "farm", .name = "Farm"}, 15000);
        EXPECT_EQ(queued(), R"({"op":"sup","sup":"farm","data":{"n":"Farm"})" + std::string(opening) + "}");
    }
    EXPECT_EQ(customer("ravi").advance(), 20000);
    // The supplier exists, so ensureSupplier writes nothing, not even the different name.
    ensureSupplier(tx, rid, {.id = "farm", .name = "Other"});
    EXPECT_EQ(queued(), "");
}

TEST_F(MoneyCommands, ACustomerIsAddedOnceWithWhatTheyOwe)
{
    Customer ravi{.id = {}, .name = "Ravi", .phone = "9876543210"};
    // The id is empty, so addCustomer has to give the new customer one, which the checks below
    // use.
    const AddedCustomer added = addCustomer(tx, rid, ravi, false, 25000);
    EXPECT_TRUE(added.isNew);
    EXPECT_EQ(customer(added.customer.id).balance, 25000);
    // A leading 0, 91 or +91 doesn't make it another phone number, so each spelling must find the
    // stored customer.
    for (const char *phone : {"9876543210", "09876543210", "919876543210", "+919876543210"}) {       // as people write it
        ravi.phone = phone;
        const AddedCustomer again = addCustomer(tx, rid, ravi, false, 25000);
        EXPECT_FALSE(again.isNew) << phone;
        EXPECT_EQ(again.customer, customer(added.customer.id));
    }
    EXPECT_EQ(allRecords<Customer>(tx, rid).size(), 2);       // with Asha
    // The opening balance alone counts as an entry and rules out deletion.
    EXPECT_EQ(refusalOf([&] { deleteCustomer(tx, rid, added.customer.id); }), "Ravi has entries, so they can only be archived.");
}

TEST_F(MoneyCommands, APinOnTheMapLeavesTheRestOfACustomerAlone)
{
    saveCustomer(tx, rid, {.id = "neha", .name = "Neha", .mapsLink = "https://maps.app.goo.gl/x1"}, 500);
    // The customer has no address yet, so the trimmed text is filled in. The second call moves the
    // pin but must not overwrite that address.
    placeCustomer(tx, rid, "neha", {18.5, 73.8}, " 12 MG Road ");
    placeCustomer(tx, rid, "neha", {18.6, 73.9}, "Elsewhere");
    // The typed maps link is gone once there is a pin, while the balance and its entry are
    // untouched.
    EXPECT_EQ(customer("neha"), (Customer{.id = "neha", .name = "Neha", .address = "12 MG Road", .location = LatLng{18.6, 73.9}, .balance = 500, .entries = 1}));
    saveCustomer(tx, rid, {.id = "gone", .name = "Gone"});
    deleteCustomer(tx, rid, "gone");
    EXPECT_EQ(refusalOf([&] { placeCustomer(tx, rid, "gone", {18.5, 73.8}, ""); }), "This customer was deleted.");
}

TEST_F(MoneyCommands, ChangesKeepTheirOrderWhateverTheClockSays)
{
    std::vector<qint64> times;
    for (const qint64 time : {2000, 2000, 1500, 2002, 2010}) {
        now = time;
        recordMoney(tx, rid, "cash", 1, "");
    }
    for (const OutboxRow &row : pendingChangesOf(tx, rid, {"money"}))
        times.push_back(row.createdAt);
    // A change is stamped with the clock or with one more than the last stamp, whichever is later.
    // The second 2000 becomes 2001, 1500 becomes 2002, 2002 becomes 2003, and 2010 is used as it
    // is.
    EXPECT_EQ(times, (std::vector<qint64>{2000, 2001, 2002, 2003, 2010}));
}
