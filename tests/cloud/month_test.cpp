/*
 * A demo restaurant is given a month of history at a chosen moment, and what came out is counted
 * and checked. monthBefore builds it in a store in memory and goes through all documents in one
 * transaction, filling a Sight on the way; lookAtStock and lookAtMoney add to the same Sight. The
 * test then needs only these sums, as the store is gone by then. Some checks, such as those for
 * unique bill numbers and for stock below zero, are made already while counting.
 */
#include "cloud/demo/demo.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/history.h"
#include "cloud/store/online_payments.h"
#include "features/billing/bill_models.h"
#include "core/business_day.h"
#include "features/tables/run_order.h"
#include "cloud/cloud_test.h"
#include "cloud/kept_books.h"
#include "core/money/money.h"
#include "features/data/stock_move.h"
#include "features/purchases/supplier_dues.h"
#include <gtest/gtest.h>

namespace {

// Plain sums and copies, so it can outlive the store it was read from.
struct Sight {
    QMap<QString, int> bills;                // by kind
    QMap<QString, int> documents;            // by kind of document
    std::set<qint64> days;
    std::set<QString> numbers;
    QMap<QString, qint64> sold, closed;      // bills of each day, and those that its close knows of
    int running = 0;
    QMap<QString, int> purchases;            // by kind
    // Has to start from zero, as the dues of one supplier after another are added.
    std::array<qint64, 4> dues{};            // by age
    std::string mistakes;                    // in the books
    qint64 taken = 0;                        // for what was sold
    QMap<QString, qint64> stock;             // what each kind of move was worth
    QMap<QString, int> online;               // payments of guests, by state
    ById<MoneyAccount> accounts;
    QMap<QString, qint64> spent;             // by category, and what was cancelled
};

void lookAtMoney(Tx &tx, const QString &restaurantId, Sight &sight)
{
    sight.accounts = allRecords<MoneyAccount>(tx, restaurantId);
    for (const Json &payment : cloud::onlinePays(tx, restaurantId, {}, -1))
        ++sight.online[needText(payment.as_object(), "st")];
    eachDocOfKind(tx, restaurantId, "exp", [&](const DocView &doc) {
        const Expense expense = Expense::fromRow(doc.id(), parseJsonObject(doc.data), true);
        // These are amounts, not counts. A cancelled expense goes under "cancelled" alone, so
        // "gas" has only those that stand.
        sight.spent[expense.cancelled ? "cancelled" : expense.category] += expense.amount;
    });
}

// What the restaurant buys, owes and uses up.
void lookAtStock(Tx &tx, const QString &restaurantId, qint64 now, Sight &sight)
{
    // What the items began with, which mistakesInHistory is given to reckon from.
    StockUse atFirst;
    for (const InventoryItem &item : cloud::demoStock())
        atFirst[item.id] = item.qty;
    sight.mistakes = mistakesInHistory(tx, restaurantId, atFirst);
    for (const InventoryItem &item : allRecords<InventoryItem>(tx, restaurantId))
        EXPECT_GE(item.qty, 0) << qPrintable(item.name);

    cloud::eachEntry(tx, restaurantId, 0, now, [&sight](const JsonObject &entry) {
        // Only lines of more than two parts are moves of stock, with the quantity second and the
        // price third. Their worth keeps its sign and is summed by the kind of the entry.
        for (const Json &value : elementsOf(memberOf(entry, "l")))
            if (const JsonArray &line = value.as_array(); line.size() > 2)
                sight.stock[*textAt(entry, "t")] += priceFor(*numberOf(line[1]), *wholeOf(line[2]));
    });
    // Collected before the suppliers are looked at, because billDues is given the whole list for
    // each of them.
    QList<Purchase> all;
    eachDocOfKind(tx, restaurantId, "po", [&](const DocView &doc) { all << Purchase::fromData(doc.id(), parseJsonObject(doc.data)); });
    for (const Supplier &supplier : allRecords<Supplier>(tx, restaurantId)) {
        const SupplierDues dues = billDues(supplier, all);
        const auto ages = duesAgeing(dues, now);
        for (size_t age = 0; age < ages.size(); ++age)
            sight.dues[age] += ages[age];
        for (const OpenBill &open : dues.bills) {
            ++sight.purchases[open.bill.isOverdue(now) ? "overdue" : "due"];
            // Adds 0 or 1, and makes the entry even for 0, so a kind that never occurs is still
            // there for the test to find.
            sight.purchases["paid in part"] += open.bill.paidAgainst > 0;
        }
    }
    for (const Purchase &purchase : all) {
        // Late from a day after the expected time: 20 hours over is not yet late, 30 hours is.
        // "sent" leaves these out, while other kinds may count the same purchase twice.
        const bool isLate = purchase.isOpen() && purchase.expectedAt < now - 24 * 3'600'000;
        const std::pair<const char *, bool> kinds[] = {
            {"sent", purchase.isOpen() && purchase.sentAt && !isLate}, {"late", isLate}, {"rest of an order", purchase.isOpen() && purchase.restOf},
            {"paid", purchase.onSupplierDues() && purchase.paidAgainst == purchase.total()}, {"of old, unpaid", purchase.legacyUnpaid()},
            {"sent back", std::ranges::any_of(purchase.lines, &PurchaseLine::returned)}};
        for (const auto &[kind, isIt] : kinds)
            sight.purchases[kind] += isIt;
    }
}

Sight monthBefore(const QDateTime &now)
{
    // The clock stands still at the given moment, and each call begins with an empty store.
    cloud::Store store(":memory:", Clock([&] { return now.toMSecsSinceEpoch(); }));
    return store.transaction([&](Tx &tx) {
        const cloud::Demo demo = cloud::addDemo(tx);
        cloud::addMonth(tx, demo);
        Sight sight;
        for (const DocRow &doc : cloud::ordersSince(tx, demo.restaurantId, 0, -1)) {
            // Such a document has nothing to read and isn't counted under its kind either.
            if (doc.data == "null")
                continue;
            ++sight.documents[doc.kind];
            if (doc.kind == u"loy")
                EXPECT_GE(wholeAt(parseJsonObject(doc.data), "p").value_or(0), 0) << qPrintable(doc.docId) << " paid with points of others";
            // The id of a close is its business day as text, the same key that sold has below, so
            // the two can be compared.
            if (doc.kind == u"day")
                sight.closed[doc.docId] = wholeAt(parseJsonObject(doc.data), "n").value_or(0);
            if (doc.kind != u"order")
                continue;
            const Bill bill = Bill::fromStored(doc.docId, parseJsonObject(doc.data), doc.seq).value();
            EXPECT_LE(bill.createdAt, now.toSecsSinceEpoch());
            // insert tells whether the number was new, so two bills with one number fail here.
            EXPECT_TRUE(sight.numbers.insert(bill.number).second) << qPrintable(bill.number);
            sight.days.insert(bill.businessDay);
            // A cancelled bill adds nothing but still makes the entry of its day.
            sight.sold[QString::number(bill.businessDay)] += bill.status != BillStatus::Voided;
            sight.taken += bill.status != BillStatus::Voided ? bill.total : 0;
            // A bill may be of several kinds at once. One that came by an app isn't counted as
            // delivered, even if its type says so.
            const std::pair<const char *, bool> kinds[] = {
                {"paid", bill.status == BillStatus::Paid}, {"unpaid", bill.status == BillStatus::Unpaid}, {"on credit", bill.status == BillStatus::Credit},
                {"cancelled", bill.status == BillStatus::Voided}, {"paid in parts", bill.payments.size() > 1}, {"of a part of a table", bill.partBill},
                {"with a tip", bill.tip.has_value()}, {"edited", bill.editCount > 0}, {"by an app", bill.platform.has_value()},
                {"delivered", bill.type == OrderType::Delivery && !bill.platform}, {"discounted", !bill.adjusts.isEmpty()}};
            // Kinds that don't apply are entered with 0, or the test would never notice that one
            // is missing.
            for (const auto &[kind, isIt] : kinds)
                sight.bills[kind] += isIt;
        }
        lookAtStock(tx, demo.restaurantId, now.toMSecsSinceEpoch(), sight);
        lookAtMoney(tx, demo.restaurantId, sight);
        return sight;
    });
}

}

TEST(Month, HasOfEverythingAtAnyTime)
{
    // Shortly after midnight on the first of a month, early on New Year's Day, and just before the
    // year ends: times when day, month and year are easily confused.
    for (const char *now : {"2026-03-01T00:20:00", "2026-01-01T04:05:00", "2026-12-31T23:55:00"}) {
        Sight sight = monthBefore(QDateTime::fromString(now, Qt::ISODate));
        for (const auto &[kind, count] : sight.bills.asKeyValueRange())
            EXPECT_GT(count, 0) << qPrintable(kind) << " at " << now;
        EXPECT_GE(sight.days.size(), 30u) << now;
        // Keys are sorted as text, which puts the newest day last as long as the day numbers have
        // the same length.
        sight.closed.remove(sight.closed.lastKey());         // the guests of this moment may sit in its last hours
        for (const auto &[day, bills] : sight.closed.asKeyValueRange())
            EXPECT_EQ(bills, sight.sold.value(day)) << "on " << qPrintable(day) << " at " << now;
        for (const char *kind : {"run", "bk", "day", "dlv", "kds"})
            EXPECT_GT(sight.documents.value(kind), 3) << kind << " at " << now;

        EXPECT_EQ(sight.mistakes, "") << now;
        for (const auto &[kind, count] : sight.purchases.asKeyValueRange())
            EXPECT_GT(count, 0) << qPrintable(kind) << " at " << now;
        for (const char *state : {"applied", "paid", "extra", "failed", "created"})
            EXPECT_GT(sight.online.value(state), 0) << state << " at " << now;
        // value gives 0 for a category that isn't there, so a missing one fails as well.
        for (const char *category : {"cancelled", "cfwrs2", "mkt", "gas", "trans"})
            EXPECT_GT(sight.spent.value(category), 0) << category << " at " << now;
        for (const MoneyAccount &account : sight.accounts) {
            // What is owed has a balance below zero, so its sign is turned before the check. An
            // archived account must be empty but have been used.
            const bool isOwed = account.kind == AccountKind::Cc || account.kind == AccountKind::Payables;
            if (account.archived)
                EXPECT_TRUE(account.balance == 0 && account.entries > 0) << now;
            else
                EXPECT_GT(isOwed ? -account.balance : account.balance, 0) << qPrintable(account.id) << " at " << now;
        }
        for (const qint64 owed : sight.dues)
            EXPECT_GT(owed, 0) << now;
        // Moves out of stock are below zero, hence the minus. Sales and cancelled bills are taken
        // together.
        const double used = -double(sight.stock["sale"] + sight.stock["void"]), wasted = -double(sight.stock["waste"]), lost = -double(sight.stock["adj"]);
        // Goods used may cost 27 to 37 percent of what was taken. Waste may be 1 to 4 percent of
        // the goods used, and what counting found missing from 0 to 2, so a net gain fails.
        EXPECT_NEAR(used / double(sight.taken), 0.32, 0.05) << now;
        EXPECT_NEAR(wasted / used, 0.025, 0.015) << now;
        EXPECT_NEAR(lost / used, 0.01, 0.01) << now;
    }
}
