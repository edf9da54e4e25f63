#pragma once
// Stock items, money accounts, customers and suppliers: a document each, which only operations change.
#include "core/by_id.h"
#include "core/db/docs.h"
#include "features/data/customer.h"
#include "features/data/money_effects.h"
#include "features/data/stock_effects.h"
#include "features/data/supplier.h"

// The name of a record's documents, which of them an operation concerns, and what it makes of each.
template <class Record>
struct RecordKind;

template <>
struct RecordKind<InventoryItem> {
    static constexpr const char *name = "inv";
    static constexpr auto idsOf = itemIdsOf;
    static constexpr auto apply = applyStockOp;
};

template <>
struct RecordKind<MoneyAccount> {
    static constexpr const char *name = "acc";
    static constexpr auto idsOf = accountIdsOf;
    static constexpr auto apply = applyMoneyOpToAccount;
};

template <>
struct RecordKind<Customer> {
    static constexpr const char *name = "cus";
    static constexpr auto idsOf = customerIdsOf;
    static constexpr auto apply = applyMoneyOpToCustomer;
};

template <>
struct RecordKind<Supplier> {
    static constexpr const char *name = "sup";
    static constexpr auto idsOf = supplierIdsOf;
    static constexpr auto apply = applyMoneyOpToSupplier;
};

// As it is within the transaction. Those that are deleted are there, too.
template <class Record>
std::optional<Record> recordWith(Tx &tx, const QString &restaurantId, const QString &id)
{
    const auto row = getDoc(tx, restaurantId, RecordKind<Record>::name, id);
    return row ? unlessMalformed([&] { return Record::fromRow(id, parseJsonObject(row->data)); }) : std::nullopt;
}

template <class Record>
ById<Record> allRecords(Tx &tx, const QString &restaurantId)
{
    ById<Record> records;
    JsonReader reader;
    eachDocOfKind(tx, restaurantId, RecordKind<Record>::name, [&](const DocView &doc) {
        const QString id = doc.id();
        if (auto record = unlessMalformed([&] { return Record::fromRow(id, reader.readObject(doc.data)); }))
            records.add(*std::move(record));
    });
    return records;
}

// `seq` is given for what the server sent.
template <class Record>
void putRecord(Tx &tx, const QString &restaurantId, const Record &record, std::optional<qint64> seq = {})
{
    DocColumns columns{.seq = seq};
    if constexpr (std::is_same_v<Record, InventoryItem>)
        columns.deleted = record.deleted;   // of the others only the data tells it
    putDoc(tx, restaurantId, RecordKind<Record>::name, record.id, writeJson(record.toRow()), columns);
}

// Lets an operation change the records that it concerns.
template <class Record>
void applyTo(Tx &tx, const QString &restaurantId, const JsonObject &operation)
{
    using Kind = RecordKind<Record>;
    for (const QString &id : Kind::idsOf(operation)) {
        const auto changed = unlessMalformed([&] { return Kind::apply(id, recordWith<Record>(tx, restaurantId, id), operation); });
        if (changed)
            putRecord(tx, restaurantId, *changed);
    }
}
