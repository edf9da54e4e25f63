// Whole evenings of three devices, each of which loses the internet and the others at random. Some never come back. In the end the account
// and all devices agree, and the sums are those of what people did.
//   EVENINGS=200 build/dev/tests/cloud_tests --gtest_filter='Evenings*'     as many, in place of a few
#include "cloud/kept_books.h"
#include "cloud/two_tills.h"
#include "features/data/live_records.h"
#include "features/data/menu_commands.h"
#include "features/inventory/stock_commands.h"
#include "features/lan/shared_changes.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/purchases/purchase_commands.h"

namespace {

constexpr qint64 minute = 60'000, day = 24 * 60 * minute;

// The lines that only one of them has.
std::string differences(const std::string &here, const std::string &there)
{
    // Lines are looked up whole in the other text, so order and repeats make no difference. A line
    // found on both sides leaves an empty string, which removeAll takes out; two texts with the
    // same lines therefore give "".
    const QStringList ours = QString::fromStdString(here).split('\n'), theirs = QString::fromStdString(there).split('\n');
    QStringList all;
    for (const QString &line : ours)
        all << (theirs.contains(line) ? QString() : "here " + line);
    for (const QString &line : theirs)
        all << (ours.contains(line) ? QString() : "in the account " + line);
    all.removeAll(QString());
    return all.join('\n').toStdString();
}

std::string waitingIn(Tx &tx)
{
    // The second query yields rows only while the outbox has some, so a device with nothing left
    // to send gives "". Otherwise what it heard stands beside what waits, in the message of the
    // failed check.
    std::string all;
    for (const char *rows : {"SELECT id || ' ' || data FROM outbox ORDER BY rowid", "SELECT 'heard ' || id || ' ' || store || coalesce(ok, ' not there') || coalesce(until, '') || data FROM lan_items"
                                                                                  " WHERE store IN ('ovl', 'data') AND EXISTS (SELECT 1 FROM outbox) ORDER BY rowid"})
        tx.each(rows, [&all](SQLite::Statement &row) { all += std::string(utf8In(row.getColumn(0))) + '\n'; });
    return all;
}

struct Evening : TwoTills, ::testing::WithParamInterface<int> {
    // Null until live makes it, so passAll and talk can't be called before.
    std::unique_ptr<BillingTill> phone;
    std::vector<BillingTill *> tills;                    // those that live; the counter hosts the others
    std::mt19937 random;
    // From 0 to most - 1, so upTo(4) == 0 holds one time in four. It divides by most, which must
    // not be zero.
    int upTo(int most) { return int(random() % unsigned(most)); }

    // What the host passes on.
    struct Guest { Offered offered = {}; size_t heard = 0; };
    // In order of arrival, with the time of it. Entries are only ever added, so a place in it, as
    // Guest::heard keeps, stays valid.
    std::vector<std::pair<qint64, LanItem>> log;
    QSet<QString> logged;
    // An entry lasts as long as the connection. A device that returns has a new one, and hears the
    // log from its start.
    std::map<BillingTill *, Guest> guests;
    // The counter is in here too: as host it also gives and hears like the others.
    std::set<BillingTill *> onWifi;

    // What people did that bills don't say.
    qint64 inBank = 0, done = 0;
    // What should be in stock, beginning with the 100 that live saves. Waste takes from it at
    // once; purchases are added in expectBooks.
    double rice = 100;
    std::set<QString> sold;

    void passAll(qint64 milliseconds)
    {
        pass(milliseconds);
        phone->device.now += milliseconds;
    }
    void put(const LanItem &item)
    {
        // An item told by several devices is kept once, with the time it first came, from which
        // talk counts its day.
        if (logged.contains(item.id))
            return;
        logged << item.id;
        log.emplace_back(now, item);
    }
    void talk()
    {
        // Without the counter nobody passes anything on. Once it is lost for good, another device
        // stands first in tills.
        const bool isHostThere = onWifi.contains(&counter) && tills.front() == &counter;
        for (BillingTill *till : {&counter, &tablet, phone.get()})
            if (!isHostThere || !onWifi.contains(till))
                guests.erase(till);
        if (!isHostThere)
            return;
        // All give before anybody hears, so what one device tells reaches the others in the same
        // round.
        for (BillingTill *till : onWifi) {
            // Asked before guests[till] makes the entry. A newcomer also hands over what it had
            // heard from others; after that, news is called until it has nothing more.
            const bool isNew = !guests.contains(till);
            Guest &guest = guests[till];
            if (isNew)
                for (const LanItem &item : till->device.run([&](Tx &tx) { return heardFromOthers(tx, cafeId); }))
                    put(item);
            for (std::vector<LanItem> items; !(items = till->news(guest.offered)).empty();)
                for (const LanItem &item : items)
                    put(item);
        }
        for (BillingTill *till : onWifi) {
            const QString self = till->device.run(&installId);
            std::vector<LanItem> items;
            // Both passes go over the same new entries. With heard at 4 and 7 entries in the log
            // they look at 4, 5 and 6, leaving out what the device itself sent and what is a day
            // old or more.
            for (const bool isAnswer : {true, false})        // these come first
                for (size_t i = guests[till].heard; i < log.size(); ++i)
                    if (const auto &[at, item] = log[i]; item.dev != self && now - at < day && (textAt(item.data, "k") == u"ok") == isAnswer)
                        items.push_back(item);
            // This moves past the entries left out as well, so they aren't looked at again during
            // this connection.
            guests[till].heard = log.size();
            if (!items.empty())
                till->hear(items);
        }
    }

    void changeBill(Tx &tx, const Desk &desk, const Bill &bill)
    {
        // One call in four cancels, whatever state the bill is in. Otherwise an unpaid bill is
        // paid in full with one payment, and any other now has one to four teas.
        if (upTo(4) == 0)
            cancelBill(tx, desk, bill, {}, "mistake");
        else if (bill.status == BillStatus::Unpaid)
            settleBill(tx, desk, bill, {.payments = {{upTo(2) ? "cash" : "upi", bill.total}}});
        else
            editBill(tx, desk, cafeMenu(), bill, paid({tea(1 + upTo(4))}));
    }
    void spend(Tx &tx, const Desk &desk)
    {
        QList<Expense> expenses = expensesNow(tx, cafeId);
        expenses.removeIf([](const Expense &expense) { return expense.accountId != u"bank"; });      // a purchase has its own ways
        // The test for an empty list also keeps upTo(0), a division by zero, from happening below.
        // New expenses are of 100 to 5000.
        if (expenses.isEmpty() || upTo(2)) {
            addExpense(tx, cafeId, {.category = "gas", .amount = 100 * (1 + upTo(50)), .accountId = "bank", .paidAt = desk.seconds * 1000, .day = int(desk.today)});
            return;
        }
        const Expense shown = expenses[upTo(int(expenses.size()))];
        // The expense as the person saw it is kept beside the changed one, because editExpense
        // takes both.
        Expense edited = shown;
        if (upTo(2))
            edited.amount += 100 * (1 + upTo(9));
        else
            edited.category = upTo(2) ? "rent" : "gas";
        // Three edits to one cancelling, which drops the change made above.
        if (upTo(4))
            editExpense(tx, cafeId, shown, edited);
        else
            cancelExpense(tx, cafeId, shown, "Asha");
    }
    void buy(Tx &tx, const Desk &desk)
    {
        const Buyer buyer{desk.restaurant, desk.actor};
        // There are just four keys, so devices out of touch can come upon the same purchase. A key
        // this device doesn't know is ordered, a known one is received, and one already received
        // is left alone.
        const QString key = "po" + QString::number(upTo(4));
        const auto known = purchaseNow(tx, cafeId, key);
        if (!known)
            saveOrder(tx, cafeId, buyer, {}, {.key = key, .createdAt = desk.seconds * 1000, .supplierId = "farm", .supplierName = "Green Farm",
                                              .lines = {{.itemId = "rice", .qty = 5, .unitCost = 6000, .name = "Rice", .unit = "kg"}}}, true);
        else if (!known->isReceived())
            receivePurchase(tx, cafeId, buyer, {.purchase = *known, .paidFrom = "pay"});
    }
    void work(BillingTill &till)
    {
        // anyBill draws from the same generator, so moving this line changes what a seed leads to.
        const auto bill = till.anyBill(random);
        const auto seen = till.seen("T" + QString::number(1 + upTo(3)));
        const QList<BillLine> ordered = seen ? seen->order.unbilledLines() : QList<BillLine>();
        const int what = upTo(14);
        // billTable is waited for, outside the transaction below. If the table has nothing to
        // bill, 0 goes on to the switch, where it shares the case of 5.
        if (what == 0 && !ordered.isEmpty()) {
            sold.insert(waitFor(till.billing->billTable(till.restaurant, till.menu, *seen, paid(ordered), till.actor, false)).id);
            return;
        }
        till.device.run([&](Tx &tx) {
            const Desk desk = till.desk();
            const auto onCredit = [&] {
                BillContent content = paid({coffee(1 + upTo(3))}, "credit");
                content.customer = BillCustomer{.id = "asha", .name = "Asha"};
                return content;
            };
            switch (what) {
            // An id goes into sold only after saveBill has returned, so a sale that was refused
            // isn't looked for at the end.
            case 1: case 2: sold.insert(saveBill(tx, desk, cafeMenu(), paid({tea(1 + upTo(3))}, upTo(2) ? "cash" : "upi")).id); break;
            case 3: sold.insert(saveBill(tx, desk, cafeMenu(), onCredit()).id); break;
            case 4: sold.insert(saveBill(tx, desk, cafeMenu(), {.lines = {tea(2)}, .type = OrderType::Takeaway}, {.payLater = true}).id); break;
            case 5: case 0: sendKot(tx, desk, "T" + QString::number(1 + upTo(3)), {tea(1)}); break;
            // The amounts are 200, 300, 400 and so on, as done grows first. inBank follows after
            // the call, and stays as it was if that throws.
            case 6: recordMoney(tx, cafeId, "bank", 100 * (1 + ++done), {}), inBank += 100 * (1 + done); break;
            case 7: spend(tx, desk); break;
            case 8: waste(tx, cafeId, "rice", 0.5, WasteReason::Spoiled, {}), rice -= 0.5; break;
            case 9: buy(tx, desk); break;
            case 10: saveDish(tx, cafeId, {.id = "SOUP01", .name = "Soup", .categoryId = "drinks", .price = 100 * (1 + upTo(90))}); break;
            case 11: queueOrderChange(tx, cafeId, {.kind = "bk", .op = "put", .docId = "b" + QString::number(upTo(5)), .details = {{"data", {{"n", upTo(9)}}}}}); break;
            // 12 and 13 come here, and do nothing on a device without bills.
            default:
                if (bill)
                    changeBill(tx, desk, *bill);
            }
        });
    }

    void live(unsigned seed)
    {
        SCOPED_TRACE("evening " + std::to_string(seed));
        random.seed(seed);
        phone = std::make_unique<BillingTill>(server.url(), signIn(owner), asha);
        phone->device.now = counter.device.now.load();
        // The counter has to be first, as talk takes it for the host only there.
        tills = {&counter, &tablet, phone.get()};
        counter.orders->setHostsLan(true);
        // Saved on the counter, which is the first to sync in the loop below, so the account has
        // them before the others ask.
        counter.device.run([&](Tx &tx) {
            saveItem(tx, cafeId, {.id = "rice", .name = "Rice", .unit = "kg"}, 100);
            saveSupplier(tx, cafeId, {.id = "farm", .name = "Green Farm"});
        });
        for (BillingTill *till : tills) {
            till->device.run([](Tx &tx) { setValue(tx, "lan.key." + cafeId, "secret"); });
            ASSERT_TRUE(till->trySync() && till->trySync());
            onWifi.insert(till);
        }
        // A seed that divides by four loses a device for good, at a step from 30 to 59. Of the
        // usual seeds 1 to 4 that is the last. No step equals -1.
        const int lostAt = seed % 4 ? -1 : 30 + upTo(30);
        for (int step = 0; step < 80; ++step) {
            // From one second to about eight minutes, so 80 steps take between five and six hours
            // on average.
            passAll(1000 + upTo(int(8 * minute)));
            if (step == lostAt) {
                // Out of both lists, it is never picked again, and what it hasn't sent stays with
                // it.
                BillingTill *lost = tills[size_t(upTo(3))];
                lost->wire.set(Wire::Cut);
                std::erase(tills, lost);
                onWifi.erase(lost);
            }
            BillingTill &till = *tills[size_t(upTo(int(tills.size())))];
            try {
                work(till);
            } catch (const ValidationException &) {                  // said at once
            }
            BillingTill &other = *tills[size_t(upTo(int(tills.size())))];
            // In one step of six the line changes: half of these draws cut it, a quarter make it
            // whole.
            if (upTo(6) == 0)
                other.wire.set(std::array{Wire::Whole, Wire::Cut, Wire::Cut, Wire::LosesReplies}[size_t(upTo(4))]);
            // erase gives 0 for a device that wasn't there, which then joins. So one step in eight
            // turns its presence round.
            if (upTo(8) == 0 && !onWifi.erase(&other))
                onWifi.insert(&other);
            if (upTo(3))
                talk();
            if (upTo(3) == 0)
                other.trySync();
        }
        allComeBack(lostAt >= 0);
    }
    void allComeBack(bool isOneLost)
    {
        for (BillingTill *till : tills) {
            till->wire.set(Wire::Whole);
            onWifi.insert(till);
            (void)till->trySync();
        }
        // The lines are whole now, so a sync that fails is a mistake, unlike those during the
        // evening.
        const auto meet = [&](int rounds) {
            for (int round = 0; round < rounds; ++round) {
                for (BillingTill *till : tills)
                    EXPECT_TRUE(till->trySync());
                talk();
                passAll(5000);
            }
        };
        meet(10);
        // Time passes in three leaps with four rounds after each. The last is longer than the day
        // for which talk passes an item on.
        for (const qint64 passed : isOneLost ? std::vector{31 * minute, 31 * minute, 3 * day} : std::vector<qint64>()) {
            passAll(passed);
            meet(4);
        }
        const std::string truth = server.store.transaction(&everythingIn);
        QStringList told;
        for (BillingTill *till : tills) {
            EXPECT_EQ(till->device.run(&waitingIn), "");
            EXPECT_EQ(differences(till->device.run(&everythingIn), truth), "");
            // What the devices were told goes into the messages of the checks on the books.
            told += till->refused + till->twice;
        }
        server.store.transaction([&](Tx &tx) { isOneLost ? expectMoneyOfSales(tx) : expectBooks(tx, told.join("; ").toStdString()); });
    }
    // What somebody did whose device is gone for good may be there in part: nobody gives money back in their name, or receives their
    // purchases. All that was sold is there with its money.
    void expectMoneyOfSales(Tx &tx)
    {
        QMap<QString, qint64> booked;                    // by bill
        // A line of two has an amount in second place. Lines of three are moves of stock and don't
        // count here.
        tx.each("SELECT json_extract(entry, '$.ref'), line.value -> 1 FROM history, json_each(entry, '$.l') AS line WHERE json_array_length(line.value) = 2 AND json_extract(entry, '$.ref') IS NOT NULL",
                [&](SQLite::Statement &row) { booked[textIn(row.getColumn(0))] += row.getColumn(1).getInt64(); });
        QSet<QString> awaited;                           // the account waits for what the lost device has to say of them
        // min(told) is 0 as soon as one change of the bill is untold.
        tx.each("SELECT bill_id FROM bill_changes GROUP BY bill_id HAVING count(*) > 1 AND NOT min(told)", [&](SQLite::Statement &row) { awaited << textIn(row.getColumn(0)); });
        for (const DocRow &row : docsOfKind(tx, cafeId, "order")) {
            const Bill bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
            // Only sales that nobody cancelled or edited are sure to have bookings that add up to
            // their total.
            if (bill.isSettled() && bill.status != BillStatus::Voided && bill.edits.isEmpty() && !awaited.contains(bill.id))
                EXPECT_EQ(booked.value(bill.id), bill.total) << row.data;
        }
    }
    void expectBooks(Tx &tx, const std::string &told)
    {
        QStringList mistakes = mistakesInMoney(tx, cafeId);
        // The bank has its own check below, against what work put in and the expenses that stand.
        mistakes.removeIf([](const QString &mistake) { return mistake.startsWith("bank") || mistake.startsWith("pay"); });
        EXPECT_EQ(mistakes.join("; ").toStdString(), "") << told;
        EXPECT_EQ(mistakesInHistory(tx, cafeId, {}), "") << told;
        for (const QString &id : sold)
            EXPECT_TRUE(storedBill(tx, cafeId, id)) << "a bill is lost";
        qint64 spent = 0;
        for (const Expense &expense : expensesNow(tx, cafeId))
            spent += expense.cancelled || expense.accountId != u"bank" ? 0 : expense.amount;
        // With 200 and 300 put in and one expense of 100, this expects 400. If there is no record,
        // an empty account is compared.
        EXPECT_EQ(recordWith<MoneyAccount>(tx, cafeId, "bank").value_or(MoneyAccount()).balance, inBank - spent) << told;
        // A received purchase adds its 5: after three wastes and two purchases, 100 - 1.5 + 10 =
        // 108.5 is expected. As rice itself changes, this can run only once an evening.
        for (const DocRow &row : docsOfKind(tx, cafeId, "po"))
            if (const Purchase purchase = Purchase::fromData(row.docId, parseJsonObject(row.data)); purchase.receivedAt)
                rice += purchase.lines.front().qty;
        EXPECT_NEAR(recordWith<InventoryItem>(tx, cafeId, "rice")->qty, rice, 0.001) << told;
    }
};

}

// Range leaves out its end. Unset, the variable reads as 0 and the seeds are 1 to 4; 200 gives 1
// to 200, and anything below 4 still gives four.
INSTANTIATE_TEST_SUITE_P(Evenings, Evening, ::testing::Range(1, 1 + std::max(4, qEnvironmentVariableIntValue("EVENINGS"))));

TEST_P(Evening, EndsInAgreement)
{
    live(unsigned(GetParam()));
}
