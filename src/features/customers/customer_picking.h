#pragma once
// How a bill gets its customer: whom the pickers list, and whom this device picked last. The pickers of all user interfaces
// share these rules.
#include "core/by_id.h"
#include "core/db/tx.h"
#include "features/data/customer.h"

bool looksLikePhone(const QString &text);

QList<Customer> pickableCustomers(const ById<Customer> &customers);   // by name
struct PickerCustomers {
    QList<Customer> recent, shown;           // the recent ones only while nothing is searched
};
PickerCustomers pickerCustomers(const QList<Customer> &pickable, const QString &query, const QStringList &recentIds);

QStringList recentCustomerIds(Tx &tx, const QString &restaurantId);   // the last pick first
void rememberRecentCustomer(Tx &tx, const QString &restaurantId, const QString &customerId);
