/*
 * Finds, lists, edits and removes suppliers, who may come from two places: their own records, or
 * older entries in the restaurant's settings. A record wins over a settings entry of the same id,
 * even when it is marked deleted, so a deleted supplier doesn't come back from the settings.
 * Changes go through a transaction and touch the records alone; the settings are just read here.
 */
#include "features/purchases/suppliers.h"
#include "core/errors/errors.h"
#include "features/account/account.h"
#include "features/data/records.h"
#include "features/money/party_commands.h"
#include <algorithm>

namespace {

QList<Supplier> suppliersOf(const Restaurant &restaurant)
{
    QList<Supplier> found;
    for (const auto &[id, text] : groupAt(restaurant.settings, "sup")) {
        // Each entry of the group is JSON kept as text. One without a name under "n" is passed
        // over.
        const JsonObject data = parseJsonObject(textOf(text).value_or(QString()).toStdString());
        if (textAt(data, "n"))
            found.append(Supplier::fromData(fromJsonText(id), data));
    }
    return found;
}

}

QList<Supplier> supplierList(const ById<Supplier> &suppliers, const Restaurant &restaurant, bool withArchived)
{
    QList<Supplier> list;
    std::ranges::copy_if(suppliers, std::back_inserter(list), [&](const Supplier &supplier) { return !supplier.deleted && (withArchived || !supplier.archived); });
    // The check is against all records, not the filtered list: an archived or deleted supplier
    // must hide its older entry too.
    for (const Supplier &older : suppliersOf(restaurant))
        if (!suppliers.contains(older.id))
            list.append(older);
    // The id settles equal names, so that their order stays the same from call to call.
    std::ranges::sort(list, {}, [](const Supplier &supplier) { return std::pair(supplier.name.toLower(), supplier.id); });
    return list;
}

std::optional<Supplier> supplierWith(const ById<Supplier> &suppliers, const Restaurant &restaurant, const std::optional<QString> &id)
{
    if (!id || id->isEmpty())
        return std::nullopt;
    // Archived suppliers are found as well, so purchases from them still get a current name.
    if (const Supplier *stored = suppliers.find(*id))
        return stored->deleted ? std::nullopt : std::optional(*stored);
    const QList<Supplier> older = suppliersOf(restaurant);
    const auto found = std::ranges::find(older, *id, &Supplier::id);
    return found == older.end() ? std::nullopt : std::optional(*found);
}

Purchase withSupplierNow(Purchase purchase, const ById<Supplier> &suppliers, const Restaurant &restaurant)
{
    // When the supplier can't be found, the name that the purchase already has is kept.
    if (const auto supplier = supplierWith(suppliers, restaurant, purchase.supplierId))
        purchase.supplierName = supplier->name;
    return purchase;
}

bool isInSettings(const Restaurant &restaurant, const QString &supplierId)
{
    return groupAt(restaurant.settings, "sup").contains(jsonText(supplierId));
}

QString settingsKey(const QString &supplierId)
{
    return "sup." + supplierId;
}

QList<SupplierWithDues> suppliersWithDues(const ById<Supplier> &suppliers, const Restaurant &restaurant, const QList<Purchase> &purchases)
{
    QHash<QString, QList<Purchase>> bills;           // each supplier's own: a year of purchases is gone through once
    // Purchases are grouped by supplier before the loop below, which then needs one lookup for
    // each supplier.
    for (const Purchase &purchase : purchases)
        if (purchase.onSupplierDues())
            bills[purchase.supplierId.value_or(QString())] << purchase;
    QList<SupplierWithDues> all;
    QList<Supplier> shown = supplierList(suppliers, restaurant);
    // supplierList leaves archived records out by default, so nobody is added twice. Those added
    // stand after the sorted ones.
    std::ranges::copy_if(suppliers, std::back_inserter(shown), [](const Supplier &supplier) {
        return supplier.archived && !supplier.deleted && supplier.balance != 0;      // what is owed doesn't go with them
    });
    for (const Supplier &supplier : shown)
        all.append({.supplier = supplier, .dues = billDues(supplier, bills.value(supplier.id))});
    return all;
}

std::optional<QString> supplierNameError(const QString &name)
{
    if (name.trimmed().isEmpty())
        return QStringLiteral("Enter a name");
    // The length is that of the trimmed name in UTF-16 units: 60 pass, 61 don't.
    return name.trimmed().size() > 60 ? std::optional(QStringLiteral("At most 60 characters")) : std::nullopt;
}

Supplier editSupplier(Tx &tx, const QString &restaurantId, const std::optional<Supplier> &before, const Supplier &after, qint64 opening)
{
    const auto stored = recordWith<Supplier>(tx, restaurantId, after.id);
    if (stored && stored->deleted)
        throw ValidationException(QStringLiteral("This supplier was deleted."));
    // Three versions meet here: if the form changed the phone while another device set the terms
    // from 0 to 15 days, the phone is taken from `after` and the 15 stays. Without `before` there
    // is nothing to compare, and `after` is taken whole.
    const Supplier changed = stored && before ? withChanges(*stored, *before, after) : after;
    if (!stored || changed != *stored)
        saveSupplier(tx, restaurantId, changed, opening);
    return recordWith<Supplier>(tx, restaurantId, after.id).value_or(changed);
}

bool removeSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId)
{
    auto stored = recordWith<Supplier>(tx, restaurantId, supplierId);
    if (!stored || stored->deleted)
        return false;
    // A supplier without ledger entries leaves nothing behind that refers to them there, so the
    // record can be deleted. False here means gone, not failed.
    if (stored->entries == 0) {
        deleteSupplier(tx, restaurantId, supplierId);
        return false;
    }
    stored->archived = true;
    saveSupplier(tx, restaurantId, *stored);
    return true;
}
