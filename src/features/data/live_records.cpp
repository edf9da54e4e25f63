/*
 * Gives the screens live values that are read from the local database. Each provider names a topic
 * to watch and a function that reads the value within a transaction. Most go through one helper
 * that shares the value under a key made of a name and the restaurant's id, and the record types
 * differ only in their kind. Expenses and pending transactions have readers that can also be
 * called directly, by code that already has a transaction.
 */
#include "features/data/live_records.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "features/data/customer.h"
#include "features/data/inventory_item.h"
#include "features/data/operations.h"
#include "features/data/peer_data.h"
#include "features/data/pending_txn.h"
#include "features/data/records.h"
#include "features/data/supplier.h"
#include "features/menu/menu_models.h"

namespace {

template <class T>
std::shared_ptr<Live<T>> live(Providers &providers, const QString &name, const QString &restaurantId, const std::string &topic, T (*read)(Tx &, const QString &))
{
    // The inner function copies the restaurant's id and the reader, since it is handed to the
    // database and must not refer to the arguments of this call.
    const auto watch = [&] { return providers.get<AppDatabase>()->watch({topic}, [=](Tx &tx) { return read(tx, restaurantId); }); };
    // The restaurant's id is part of the key, so that two restaurants don't share one value. The
    // name has to differ for each type of value too.
    return providers.live<T>(name + '/' + restaurantId, watch);
}

template <class Record>
std::shared_ptr<Live<ById<Record>>> liveRecords(Providers &providers, const QString &restaurantId)
{
    // The kind serves both as the name in the key and as the topic, so the watched documents and
    // the ones read by allRecords belong together.
    const QString kind = RecordKind<Record>::name;
    return live(providers, kind, restaurantId, docsTopic(restaurantId, kind), &allRecords<Record>);
}

Menu menuOf(Tx &tx, const QString &restaurantId)
{
    return Menu::fromJson(storedMenu(tx, restaurantId));
}

}

QList<Expense> expensesNow(Tx &tx, const QString &restaurantId)
{
    QList<Expense> expenses;
    JsonReader reader;
    eachDocOfKind(tx, restaurantId, "exp", [&](const DocView &doc) {
        // A sequence number above 0 marks what the server has told of. A document that so far
        // exists only on this device has none, and its expense shows as not synced.
        expenses.append(Expense::fromRow(doc.id(), reader.readObject(doc.data), doc.seq > 0));
    });
    return expenses;
}

QList<MoneyTxn> pendingTxnsNow(Tx &tx, const QString &restaurantId)
{
    QList<MoneyTxn> txns;
    // Only changes of the "money" kind are looked at, and those that don't amount to a transaction
    // are skipped. Prepending turns the order of the outbox round, which puts the latest change
    // first.
    for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {"money"}))
        if (auto txn = pendingTxn(row.id, parseJsonObject(row.data)))
            txns.prepend(*std::move(txn));
    return txns;
}

std::shared_ptr<Live<Menu>> menuProvider(Providers &providers, const QString &restaurantId)
{
    return live(providers, "menu", restaurantId, docsTopic(restaurantId, "menu"), &menuOf);
}

std::shared_ptr<Live<ById<InventoryItem>>> inventoryProvider(Providers &providers, const QString &restaurantId)
{
    return liveRecords<InventoryItem>(providers, restaurantId);
}

std::shared_ptr<Live<ById<MoneyAccount>>> moneyAccountsProvider(Providers &providers, const QString &restaurantId)
{
    return liveRecords<MoneyAccount>(providers, restaurantId);
}

std::shared_ptr<Live<ById<Customer>>> customersProvider(Providers &providers, const QString &restaurantId)
{
    return liveRecords<Customer>(providers, restaurantId);
}

std::shared_ptr<Live<ById<Supplier>>> suppliersProvider(Providers &providers, const QString &restaurantId)
{
    return liveRecords<Supplier>(providers, restaurantId);
}

std::shared_ptr<Live<QList<Expense>>> expensesProvider(Providers &providers, const QString &restaurantId)
{
    return live(providers, "exp", restaurantId, docsTopic(restaurantId, "exp"), &expensesNow);
}

std::shared_ptr<Live<qint64>> lastToldProvider(Providers &providers, const QString &restaurantId, const QString &kind, const QString &id)
{
    // This watch isn't shared under a key like the others: each call makes its own. A record that
    // doesn't exist gives 0, and the number changes once the server tells of it.
    return providers.get<AppDatabase>()->watch({docsTopic(restaurantId, kind)}, [=](Tx &tx) {
        const auto record = getDoc(tx, restaurantId, kind, id);
        return record ? record->seq : 0;
    });
}

std::shared_ptr<Live<QList<MoneyTxn>>> pendingTxnsProvider(Providers &providers, const QString &restaurantId)
{
    // The topic is the outbox and not the documents, because a transaction stops being pending
    // when its row there changes.
    return live(providers, "pendingTxns", restaurantId, outboxTopic(restaurantId), &pendingTxnsNow);
}

std::shared_ptr<Live<QList<MoneyTxn>>> peerTxnsProvider(Providers &providers, const QString &restaurantId)
{
    const auto watch = [&] {
        // What other devices tell is announced under the overlay's own topic, so neither the
        // documents' nor the outbox's topic would do here.
        return providers.get<AppDatabase>()->watch({dataOverlay().topic(restaurantId)}, [=](Tx &tx) { return peerTxnsNow(tx, restaurantId); });
    };
    return providers.live<QList<MoneyTxn>>("peerTxns/" + restaurantId, watch);
}
