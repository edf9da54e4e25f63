#pragma once
// Saved bills as all devices of the restaurant share them. A bill is stored the moment it is saved, with the change that
// tells the server.
#include "core/providers.h"
#include "features/billing/bill_list.h"
#include "features/orders/order_changes.h"

std::optional<Bill> storedBill(Tx &tx, const QString &restaurantId, const QString &billId);
JsonObject billData(Tx &tx, const QString &restaurantId, const QString &billId);   // as stored; empty when there is none
QList<Bill> billsOfDay(Tx &tx, const QString &restaurantId, qint64 day);   // newest first
void eachBillOfDay(Tx &tx, const QString &restaurantId, qint64 day, const std::function<void(const Bill &)> &use);

// Read again after each sale for as long as somebody holds them: in a week a till shows hundreds of bills.
std::shared_ptr<Live<std::optional<Bill>>> billProvider(Providers &providers, const QString &restaurantId, const QString &billId);
std::shared_ptr<Live<BillList>> billsOfDayProvider(Providers &providers, const QString &restaurantId, qint64 day);

// What a change was made to: others may have changed the bill before it is sent.
JsonObject asSeen(const JsonObject &bill);

// Both give the id by which the server answers the change. What else belongs to it may go with that.
QString putBill(Tx &tx, const QString &restaurantId, const Bill &bill);

struct Cancellation {
    Actor by;
    QString reason = {};
    std::optional<QString> approval = {};    // by whom it was allowed to somebody who may not cancel bills
};
QString voidBill(Tx &tx, const QString &restaurantId, const Bill &bill, const Cancellation &cancellation);

// Every bill document is written here, whoever made the bill: so no token is given out twice.
void storeBill(Tx &tx, const QString &restaurantId, const QString &billId, JsonObject data, qint64 seq, std::optional<qint64> v = {});
