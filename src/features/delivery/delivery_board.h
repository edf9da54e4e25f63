#pragma once
// All that is on its way to customers, sorted by what has to be done for it, and what is said of each.
#include "features/delivery/deliveries.h"
#include "features/delivery/web_orders.h"

struct DeliveryBoard {
    QList<Delivery> waiting, kitchen, out;   // for a rider, with one, on the way: the oldest first
    QList<Delivery> done;                    // delivered on that business day, or not delivered at all: the newest first
    QList<WebDeliveryOrder> web;             // without a delivery yet

    bool isEmpty() const { return waiting.isEmpty() && kitchen.isEmpty() && out.isEmpty() && done.isEmpty() && web.isEmpty(); }
};
DeliveryBoard deliveryBoard(const Deliveries &deliveries, const QList<WebDeliveryOrder> &webOrders, int today);

bool isDeliveredUnpaid(const Delivery &delivery);                  // its bill got larger, or the server refused what the rider took

struct DeliveryLine {
    QString text;
    bool urgent = false;
    bool operator==(const DeliveryLine &) const = default;
};
DeliveryLine deliveryStatusLine(const Delivery &delivery, const DeliverySettings &settings, const QDateTime &now);
QString deliveryMoneyText(const Delivery &delivery, const QString &symbol);
QString deliveryItemsText(const QList<DeliveryItem> &items);       // "2× Tea, 1× Roti"

// What somebody should see to, as the counter is told it.
struct DeliveriesToDo {
    int webWaiting = 0, webStuck = 0, needRider = 0, failed = 0, unpaid = 0;

    // `surprising`: orders that were accepted though somebody was told they weren't. Nobody is billing them.
    static DeliveriesToDo of(const Deliveries &deliveries, const QList<WebDeliveryOrder> &webOrders, qint64 milliseconds, int today, const QSet<QString> &surprising = {});
    int count() const { return webWaiting + webStuck + needRider + failed + unpaid; }
    QString text() const;                    // "1 website order waiting · 2 need a rider"; empty: nothing
    bool operator==(const DeliveriesToDo &) const = default;
};

// Until when the website takes no deliveries, in seconds. 0 minutes: it takes them again; below 0: for the rest of the business day.
std::optional<qint64> pauseUntil(const QDateTime &now, int minutes, int dayStartMinutes);
