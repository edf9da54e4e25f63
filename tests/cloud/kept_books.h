/*
 * Adds up a restaurant's stock, costs, account balances and supplier dues from the entries of its
 * history and compares them with the stored records. One pass over the history fills the sums and
 * keeps the entries by their ids. The records are then held against the sums, and purchases
 * against their own stock entry and bill. Differences gather as sentences in one list and come
 * back joined, so a test can simply expect an empty string.
 */
#pragma once
// Whether an account's stock, money and dues are what the entries of its history add up to, and whether each purchase is in them once.
#include "cloud/store/store.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/inventory/stock_usage.h"
#include "features/purchases/purchase.h"

// `atFirst`: what was there before the first entry. Empty when nothing is wrong.
inline std::string mistakesInHistory(Tx &tx, const QString &restaurantId, StockUse atFirst = {})
{
    QStringList mistakes;
    QMap<QString, qint64> cost, money, dues;
    QMap<QString, JsonObject> entries;
    // The order matters for the cost: a later entry replaces what an earlier one set, while
    // quantities and money are added up.
    tx.each("SELECT id, entry FROM history WHERE restaurant_id = ? ORDER BY rowid", [&](SQLite::Statement &row) {
        const JsonObject entry = parseJsonObject(utf8In(row.getColumn(1)));
        for (const Json &value : elementsOf(memberOf(entry, "l"))) {
            const JsonArray &line = value.as_array();
            const QString id = textOf(line[0]).value();
            // Three elements are stock: id, quantity and cost. Two are money: id and amount.
            if (line.size() > 2) {
                atFirst[id] += *numberOf(line[1]);
                cost[id] = *wholeOf(line[2]);
                continue;
            }
            money[id] += *wholeOf(line[1]);
            // What the account "pay" loses, the supplier named in the entry is owed: -30000 there
            // makes dues of 30000.
            if (id == u"pay")
                dues[textAt(entry, "sp").value_or(QString())] -= *wholeOf(line[1]);
        }
        entries[textIn(row.getColumn(0))] = entry;
    }, restaurantId);
    const auto expect = [&mistakes](const QString &what, auto is, auto adds) {
        // Quantities are doubles, so a tiny rounding difference passes. Amounts are whole, and a
        // difference of 1 is told.
        if (std::abs(is - adds) >= 0.0005)
            mistakes << QStringLiteral("%1 is %2 and not %3").arg(what).arg(is).arg(adds);
    };
    for (const InventoryItem &item : allRecords<InventoryItem>(tx, restaurantId)) {
        expect(item.id, item.qty, atFirst.value(item.id));
        // An item that no entry gives a cost is compared with its own and passes.
        expect("cost of " + item.id, item.cost, cost.value(item.id, item.cost));
    }
    for (const MoneyAccount &account : allRecords<MoneyAccount>(tx, restaurantId))
        expect(account.id, account.balance, money.value(account.id));
    for (const Supplier &supplier : allRecords<Supplier>(tx, restaurantId))
        expect(supplier.id, supplier.balance, dues.value(supplier.id));

    eachDocOfKind(tx, restaurantId, "po", [&](const DocView &doc) {
        const Purchase purchase = Purchase::fromData(doc.id(), parseJsonObject(doc.data));
        if (purchase.paidFrom && purchase.paidFrom->isEmpty()) {     // of the time before suppliers had accounts
            const auto late = expenseWith(tx, restaurantId, purchase.latePayment());
            return expect("what was paid for " + purchase.key, late && !late->cancelled ? late->amount : 0, 0);
        }
        // Without such an entry this is an empty object, and booked stays 0.
        const JsonObject stockEntry = entries.value(deliveryEntryId(purchase.key, "stock"));
        double came = 0, booked = 0;
        for (const PurchaseLine &line : purchase.lines)
            came += purchase.receivedAt ? line.qty : 0;
        for (const Json &line : elementsOf(memberOf(stockEntry, "l")))
            booked += *numberOf(line.as_array()[1]);
        expect("what came with " + purchase.key, booked, came);
        auto bill = expenseWith(tx, restaurantId, deliveryEntryId(purchase.key, "bill"));
        if (!bill)
            bill = expenseWith(tx, restaurantId, purchase.latePayment());
        // A cancelled bill counts as none.
        const qint64 owed = bill && !bill->cancelled ? bill->amount : 0;
        expect("the bill of " + purchase.key, owed, purchase.isReceived() ? purchase.total() : 0);
    });
    return mistakes.join("; ").toStdString();
}
