#pragma once
// Whether a restaurant's books agree with its bills, at a till as in its cloud account.
#include "core/db/outbox.h"
#include "features/data/operations.h"
#include "features/data/pending_txn.h"
#include "features/data/records.h"
#include "features/delivery/delivery.h"
#include <map>
#include <set>

// All bills, boards and records, so that a test can compare them.
inline std::string everythingIn(Tx &tx)
{
    std::map<QString, std::string> docs;
    tx.each("SELECT kind, doc_id, data FROM docs WHERE kind <> 'menu' AND data <> 'null'", [&](SQLite::Statement &row) {
        docs[textIn(row.getColumn(0)) + '/' + textIn(row.getColumn(1))] = utf8In(row.getColumn(2));
    });
    std::string all;
    for (const auto &[name, data] : docs)
        all += name.toStdString() + ' ' + data + '\n';
    return all;
}

inline QList<Bill> storedBills(Tx &tx, const QString &restaurantId)
{
    QList<Bill> bills;
    for (const DocRow &row : docsOfKind(tx, restaurantId, "order"))
        bills << Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq).value();
    return bills;
}

// What was booked beside the money of bills: as it waits at a till, and as the cloud account has it. A till forgets what it has sent.
using Entries = std::map<QString, MoneyTxn>;
inline Entries entriesBesideBills(Tx &tx, const QString &restaurantId)
{
    Entries entries;
    const auto add = [&entries](const std::optional<MoneyTxn> &entry) {
        if (entry && entry->type != TxnType::Sale && entry->type != TxnType::Refund)
            entries.emplace(entry->id, *entry);
    };
    const auto has = [&tx](const char *table) {
        bool found = false;
        tx.each("SELECT 1 FROM sqlite_master WHERE name = ?", [&found](SQLite::Statement &) { found = true; }, table);
        return found;
    };
    if (has("outbox"))
        for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {"money"}))
            add(pendingTxn(row.id, operationIn(row)));
    if (has("history"))
        tx.each("SELECT entry FROM history h WHERE restaurant_id = ?1 AND EXISTS (SELECT 1 FROM history_docs WHERE restaurant_id = ?1 AND id = h.id AND doc LIKE 'acc/%')",
                [&add](SQLite::Statement &row) { add(MoneyTxn::fromJson(parseJsonObject(utf8In(row.getColumn(0))))); }, restaurantId);
    if (has("replaced_moves"))                   // the bill doesn't tell of that edit any more
        tx.each("SELECT id FROM replaced_moves WHERE restaurant_id = ?", [&entries](SQLite::Statement &row) { entries.erase(textIn(row.getColumn(0))); }, restaurantId);
    return entries;
}

// Empty when each number was given once, each bill is paid in full, and each account and what each customer owes follow from the bills and
// from what was booked beside them, here or as `others` have it.
inline QStringList mistakesInMoney(Tx &tx, const QString &restaurantId, Entries others = {})
{
    QMap<QString, qint64> money, dues;
    others.merge(entriesBesideBills(tx, restaurantId));
    for (const auto &[id, entry] : others)
        for (const MoneyLine &line : entry.lines) {
            money[line.accountId] += line.paise;
            if (line.accountId == creditAccount().id)
                dues[entry.customer.value_or(QString())] += line.paise;
        }
    std::map<QString, std::set<qint64>> numbers;   // by series
    QStringList mistakes;
    for (const Bill &bill : storedBills(tx, restaurantId)) {
        if (!numbers[bill.seriesLetter].insert(bill.seriesNo).second)
            mistakes << "number " + bill.number + " is there twice";
        if (bill.status == BillStatus::Voided)
            continue;
        qint64 paid = 0;
        for (const Payment &payment : bill.payments)
            paid += payment.amount;
        if (bill.isSettled() && paid != bill.total)
            mistakes << QStringLiteral("%1 of %2 has payments of %3").arg(bill.number).arg(bill.total).arg(paid);
        const auto way = bill.isSettled() ? std::nullopt : getDoc(tx, restaurantId, "dlv", bill.id);     // paid ahead, or at the door
        const auto delivery = way ? Delivery::fromJson(bill.id, parseJsonObject(way->data)) : std::nullopt;
        for (const Payment &payment : bill.moneyIn() + (delivery ? delivery->paidSoFar() : Payments())) {
            money[payment.account] += payment.amount;
            if (payment.account == creditAccount().id)
                dues[bill.customer.value_or(BillCustomer()).id] += payment.amount;
        }
    }
    for (const auto &[letter, given] : numbers)
        if (*given.rbegin() != qint64(given.size()))
            mistakes << QStringLiteral("%1 bills of %2 have numbers up to %3").arg(given.size()).arg(letter).arg(*given.rbegin());
    const auto compare = [&mistakes](const auto &records, QMap<QString, qint64> expected) {
        for (const auto &record : records.all()) {
            if (const qint64 balance = expected.take(record.id); record.balance != balance)
                mistakes << QStringLiteral("%1 has %2 and not %3").arg(record.id).arg(record.balance).arg(balance);
        }
        for (const auto &[id, balance] : expected.asKeyValueRange())
            if (balance != 0)
                mistakes << "nothing on " + id;
    };
    compare(allRecords<MoneyAccount>(tx, restaurantId), money);
    compare(allRecords<Customer>(tx, restaurantId), dues);
    return mistakes;
}
