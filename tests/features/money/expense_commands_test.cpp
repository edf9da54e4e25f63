/*
 * Runs adding, editing and cancelling expenses against a local database, checking both the stored
 * result and the operation queued for the server. An operation carries the change to each balance,
 * "fx" for accounts and "fxs" for the supplier, so an edit sends differences and not new totals.
 * The last test goes the other way and turns queued operations into ledger entries that can be
 * shown while they wait.
 */
#include "features/money/expense_commands.h"
#include "features/data/data_test.h"
#include "features/data/operations.h"
#include "features/data/pending_txn.h"
#include "features/money/party_commands.h"

namespace {

struct ExpenseCommands : DataTest {
    const Expense rent{.id = {}, .category = "rent", .amount = 500, .accountId = "cash", .paidAt = 70, .day = 20260501, .note = " May ", .addedBy = "Ravi"};

    // The supplier's own operation is taken off the queue here, so that each test finds just what
    // it caused.
    void SetUp() override
    {
        saveSupplier(tx, rid, {.id = "dairy", .name = "Dairy"});
        queued();
    }
    Expense stored(const QString &id) { return expenseWith(tx, rid, id).value(); }
    Expense added(Expense expense)
    {
        const QString id = addExpense(tx, rid, std::move(expense));
        queued();
        return stored(id);
    }
    // Cuts out the part from "exp" up to "c", which holds the generated id and would differ on
    // each run. The operation must contain a "c" key, or substr throws.
    std::string editedTo(const Expense &shown, Expense edited)
    {
        editExpense(tx, rid, shown, std::move(edited));
        const std::string operation = queued();
        return operation.substr(0, operation.find(",\"exp\"")) + operation.substr(operation.find(",\"c\""));
    }
};

}

TEST_F(ExpenseCommands, AnExpenseIsAddedEditedAndCancelled)
{
    const QString id = addExpense(tx, rid, rent);
    // The queued change and the expense share one id.
    EXPECT_EQ(pendingChangesOf(tx, rid, {"money"}).front().id, id);
    EXPECT_EQ(queued(), R"({"op":"exp","c":"rent","a":500,"ac":"cash","nt":"May","pd":70,"day":20260501,"fx":[["cash",-500]]})");
    Expense expected = rent;
    expected.id = id;
    expected.note = "May";
    EXPECT_EQ(stored(id), expected);

    Expense edited = stored(id);
    edited.note.clear();
    edited.editedBy = "Meena";
    // A change of note moves no money, so no "fx" is sent.
    EXPECT_EQ(editedTo(stored(id), edited), R"({"op":"expe","c":"rent","a":500,"ac":"cash","pd":70,"day":20260501})");
    edited.accountId = "upi";
    edited.amount = 700;
    // The old account gets its 500 back and the new one pays the full 700.
    EXPECT_EQ(editedTo(stored(id), edited), R"({"op":"expe","c":"rent","a":700,"ac":"upi","pd":70,"day":20260501,"fx":[["cash",500],["upi",-700]]})");
    // The time of the edit is set by the command, not by the caller.
    edited.editedAt = now;
    EXPECT_EQ(stored(id), edited);

    const Expense shown = stored(id);
    cancelExpense(tx, rid, shown, "Asha");
    EXPECT_EQ(queued(), R"({"op":"expx","exp":")" + id.toStdString() + R"(","fx":[["upi",700]]})");
    EXPECT_TRUE(stored(id).cancelled);
    EXPECT_EQ(stored(id).editedBy, "Asha");
    EXPECT_EQ(account("cash").balance + account("upi").balance, 0);

    // A screen that has not heard of it yet.
    cancelExpense(tx, rid, shown, "Asha");
    // Cancelling twice passes quietly, but an edit is refused, and neither queues anything; a
    // second reversal would pay the money back twice.
    EXPECT_EQ(refusalOf([&] { editExpense(tx, rid, shown, shown); }), "This expense was cancelled.");
    EXPECT_EQ(queued(), "");
}

TEST_F(ExpenseCommands, ASuppliersBillIsOwed)
{
    Expense bill = rent;
    bill.accountId = "pay";
    bill.amount = 0;
    const auto add = [&] { addExpense(tx, rid, bill); };
    // The missing supplier is reported before the amount, although both are wrong here.
    EXPECT_EQ(refusalOf(add), "Pick the supplier first.");
    bill.supplierId = "dairy";
    EXPECT_EQ(refusalOf(add), "Enter an amount above 0.");
    bill.amount = 1000;
    bill = added(bill);
    EXPECT_EQ(supplier("dairy").balance, 1000);

    Expense more = bill;
    more.amount = 1200;
    // Raising the bill from 1000 to 1200 sends just the 200: the dues account goes further below
    // zero while the supplier's balance rises.
    EXPECT_EQ(editedTo(bill, more),
              R"({"op":"expe","c":"rent","a":1200,"ac":"pay","nt":"May","pd":70,"day":20260501,"sp":"dairy","fx":[["pay",-200]],"fxs":["dairy",200]})");
    Expense paidNow = more;
    paidNow.accountId = "cash";
    // Paying now settles the debt in full, so the dues and the supplier return to 0 and cash bears
    // the 1200.
    EXPECT_EQ(editedTo(more, paidNow),
              R"({"op":"expe","c":"rent","a":1200,"ac":"cash","nt":"May","pd":70,"day":20260501,"fx":[["pay",1200],["cash",-1200]],"fxs":["dairy",-1200]})");
    EXPECT_EQ(supplier("dairy").balance, 0);

    editExpense(tx, rid, paidNow, more);
    Expense ofOther = more;
    ofOther.supplierId = "other";
    EXPECT_EQ(refusalOf([&] { editExpense(tx, rid, more, ofOther); }), "Cancel this bill and add it again for the other supplier.");
    cancelExpense(tx, rid, more, {});
    EXPECT_EQ(supplier("dairy").balance, 0);
    // One addition, three edits and one cancellation make five; the refused change of supplier
    // left no entry.
    EXPECT_EQ(supplier("dairy").entries, 5);
}

TEST_F(ExpenseCommands, APayoutOfTipsSaysToWhom)
{
    Expense payout = rent;
    payout.tipStaff = Actor{"s1", QString(70, 'r')};
    payout.tipDays = {20260401, 20260430};
    // Under "rent" the staff member is dropped; the details of tips are kept with the category
    // "tips" alone.
    EXPECT_EQ(added(payout).tipStaff, std::nullopt);
    payout.category = "tips";
    const Expense paid = added(payout);
    // The name is cut from 70 characters to 60.
    EXPECT_EQ(paid.tipStaff, (Actor{"s1", QString(60, 'r')}));
    EXPECT_EQ(paid.tipDays, payout.tipDays);

    Expense edited = paid;
    // An edit that leaves out the staff member must not erase whom the payout went to.
    edited.tipStaff = {};
    edited.amount = 1;
    editedTo(paid, edited);
    EXPECT_EQ(stored(paid.id).tipStaff, paid.tipStaff);
}

TEST_F(ExpenseCommands, ShowInTheLedgerBeforeTheServerHasThem)
{
    // Lines come from "fx", the customer from "fxc" and the supplier from "fxs". The day of
    // payment "pd" wins over "at", so the rent stands at 7 and not 9. Edits and cancellations get
    // a note because their operations carry none. Changes to accounts, and entries of an unknown
    // type such as "gift", give nothing, even where "fx" is present.
    const struct {
        const char *operation;
        std::optional<MoneyTxn> entry;
    } cases[] = {
        {R"({"op":"txn","t":"sale","at":9,"l":[],"fx":[["cash",5],["credit",3]],"fxc":["asha",3],"nt":"Bill 1","ref":"b1"})",
         MoneyTxn{.id = "x", .type = TxnType::Sale, .at = 9, .lines = {{"cash", 5}, {"credit", 3}}, .note = "Bill 1", .customer = "asha", .pending = true}},
        {R"({"op":"exp","at":9,"pd":7,"c":"rent","fx":[["cash",-5]]})",
         MoneyTxn{.id = "x", .type = TxnType::Expense, .at = 7, .lines = {{"cash", -5}}, .category = "rent", .pending = true}},
        {R"({"op":"expe","at":9,"sp":"dairy","fx":[["pay",-5]],"fxs":["dairy",5]})",
         MoneyTxn{.id = "x", .type = TxnType::Expense, .at = 9, .lines = {{"pay", -5}}, .note = "Edited bill", .supplierId = "dairy", .pending = true}},
        {R"({"op":"expx","at":9,"fx":[["cash",5]]})",
         MoneyTxn{.id = "x", .type = TxnType::Reversal, .at = 9, .lines = {{"cash", 5}}, .note = "Cancelled expense", .pending = true}},
        {R"({"op":"rev","txn":"t1","at":9,"fx":[["credit",5]],"fxc":["asha",5]})",
         MoneyTxn{.id = "x", .type = TxnType::Reversal, .at = 9, .lines = {{"credit", 5}}, .ref = "t1", .customer = "asha", .pending = true}},
        {R"({"op":"acc","acc":"bank","data":{},"at":9})", {}},
        {R"({"op":"del","acc":"bank","at":9,"fx":[["cash",5]]})", {}},
        {R"({"op":"txn","t":"gift","at":9,"fx":[["cash",5]]})", {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(pendingTxn("x", parseJsonObject(c.operation)), c.entry) << c.operation;
}
