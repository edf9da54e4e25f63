#pragma once
// Customers and suppliers, what they owe and what is owed to them. Each command joins the caller's transaction; it throws
// ValidationException, and nothing is queued, when an amount makes no sense.
#include "core/db/tx.h"
#include "features/data/customer.h"
#include "features/data/supplier.h"

// An opening balance counts only for a new customer. Below 0 it is an advance.
void saveCustomer(Tx &tx, const QString &restaurantId, const Customer &customer, qint64 opening = 0);

// A new one, who gets an id that nobody has, with an opening balance as above. If somebody has this number already, they are given
// back and nobody is added, unless the number `maybeShared`.
struct AddedCustomer {
    Customer customer;
    bool isNew = false;
};
AddedCustomer addCustomer(Tx &tx, const QString &restaurantId, Customer customer, bool maybeShared = false,
                          qint64 opening = 0);

Customer storedCustomer(Tx &tx, const QString &restaurantId, const QString &customerId);   // throws ValidationException if deleted

// Only what differs between the two: the rest may have changed since somebody opened it. Gives what is stored now.
Customer editCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const Customer &before, const Customer &after);
// Where they are on the map. The address is theirs unless they have one.
void placeCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const LatLng &place,
                   const QString &address);
void deleteCustomer(Tx &tx, const QString &restaurantId, const QString &customerId);   // refuses one with entries

void collectFromCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const QString &accountId, qint64 paise, const QString &note);
void refundToCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, const QString &accountId, qint64 paise, const QString &note);
// No money moves: plus, and they owe more.
void adjustCustomer(Tx &tx, const QString &restaurantId, const QString &customerId, qint64 paise, const QString &note);

// Opening dues count only for a new supplier.
void saveSupplier(Tx &tx, const QString &restaurantId, const Supplier &supplier, qint64 opening = 0);
void ensureSupplier(Tx &tx, const QString &restaurantId, const Supplier &supplier);      // unless there is one
void deleteSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId);

// `billId` is the purchase that an entry belongs to.
void paySupplier(Tx &tx, const QString &restaurantId, const QString &supplierId, const QString &accountId, qint64 paise,
                 const std::optional<QString> &billId, const QString &note, const std::optional<QString> &id = {});
void refundFromSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId, const QString &accountId, qint64 paise, const QString &note);
// No money moves: plus, and more is owed to them.
void adjustSupplier(Tx &tx, const QString &restaurantId, const QString &supplierId, qint64 paise, const QString &note,
                    const std::optional<QString> &billId = {});

// Tax that is kept back from a supplier's payment, and later goes to the government.
void holdTds(Tx &tx, const QString &restaurantId, const QString &supplierId, qint64 paise, const std::optional<QString> &billId, const QString &note);
void depositTds(Tx &tx, const QString &restaurantId, const QString &accountId, qint64 paise, const QString &note);
