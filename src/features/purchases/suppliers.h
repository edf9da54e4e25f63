#pragma once
// Whom the restaurant buys from. Older restaurants still have some of them in their settings, under "sup".
#include "core/by_id.h"
#include "core/db/tx.h"
#include "features/data/supplier.h"
#include "features/purchases/supplier_dues.h"

// By name. Those of the settings are there unless the till has a supplier of the same id.
QList<Supplier> supplierList(const ById<Supplier> &suppliers, const Restaurant &restaurant, bool withArchived = false);
std::optional<Supplier> supplierWith(const ById<Supplier> &suppliers, const Restaurant &restaurant, const std::optional<QString> &id);
Purchase withSupplierNow(Purchase purchase, const ById<Supplier> &suppliers, const Restaurant &restaurant);      // as they are called by now
bool isInSettings(const Restaurant &restaurant, const QString &supplierId);
QString settingsKey(const QString &supplierId);      // where it stands in them

struct SupplierWithDues {
    Supplier supplier;
    SupplierDues dues;
};
QList<SupplierWithDues> suppliersWithDues(const ById<Supplier> &suppliers, const Restaurant &restaurant, const QList<Purchase> &purchases);

std::optional<QString> supplierNameError(const QString &name);

// Stores only what differs between the two: a delivery or somebody else may have changed the rest since it was opened. A new one has
// no `before`, and may begin with what is owed to them already. Gives what is stored now.
Supplier editSupplier(Tx &tx, const QString &restaurantId, const std::optional<Supplier> &before, const Supplier &after, qint64 opening = 0);

// One with entries in the ledger stays, hidden from lists; gives whether that is so. Its place in the settings, where it has one, is the
// caller's: a patch that sets settingsKey() to null.
bool removeSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId);
