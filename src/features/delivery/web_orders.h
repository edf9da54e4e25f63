#pragma once
// Deliveries that guests order on the restaurant's website. Staff accept or reject each, and the server decides at once.
#include "core/lat_lng.h"
#include "features/delivery/delivery.h"
#include "features/orders/orders_repository.h"

enum class WebOrderState { Waiting, Accepted, Rejected, Cancelled };
WebOrderState webOrderStateFromCode(const QString &code);   // Waiting for what is no code

struct WebDeliveryOrder {
    QString id;
    qint64 createdAt = 0;                    // seconds
    QString name = QStringLiteral("Guest"), phone = {}, address = {};
    std::optional<QString> landmark = {};
    LatLng pin = {};
    QList<BillLine> lines = {};
    DeliveryPay pay = DeliveryPay::Collect;
    qint64 charge = 0, total = 0;            // paise; charge: for the delivery, as the guest was quoted it
    QList<BillAdjust> adjusts = {};          // offers and other charges, likewise
    double km = 0;
    WebOrderState state = WebOrderState::Waiting;
    std::optional<QString> note = {};
    std::optional<Actor> acceptedBy = {};
    std::optional<qint64> acceptedAt = {};   // seconds
    std::optional<QString> rejectReason = {};
    std::optional<qint64> customerPaidAt = {};   // as the guest reported it
    std::optional<QString> customerPaidRef = {};

    bool isExpired(qint64 milliseconds) const;   // nobody answered the guest in time
    bool isStuck(qint64 milliseconds) const;     // accepted, and still not billed
    bool isTakenBy(const QString &personId) const { return acceptedBy && acceptedBy->id == personId; }
    // Who has accepted it bills it; after a while everybody may.
    bool isFor(const QString &personId, qint64 milliseconds) const { return state == WebOrderState::Accepted && (isTakenBy(personId) || isStuck(milliseconds)); }
    QString phoneText() const;                   // "98765 43210"

    static std::optional<WebDeliveryOrder> fromJson(const QString &id, const Json &value);   // nothing for a broken document
    bool operator==(const WebDeliveryOrder &) const = default;
};

// What has become of a guest's order, from the website to the door. It is worked out from all that is stored of it and never stored itself:
// so board, banner and the guest's own page say the same, and no way in which an order can end is forgotten.
enum class WebOrderNow { Waiting, Unanswered, Rejected, CalledOff, Accepted, Cooking, WithRider, OnTheWay, Delivered, NotDelivered, ToFetch, Cancelled };
// `delivery` and `bill`: what was made of it so far. One that was phoned in is no order of the website.
WebOrderNow webOrderNow(const WebDeliveryOrder *order, qint64 milliseconds, const Delivery *delivery = nullptr, const Bill *bill = nullptr);

QList<WebDeliveryOrder> webOrdersNow(Tx &tx, const QString &restaurantId);
std::shared_ptr<Live<QList<WebDeliveryOrder>>> webOrdersProvider(Providers &providers, const QString &restaurantId);   // the oldest first

QList<WebDeliveryOrder> waitingWebOrders(QList<WebDeliveryOrder> orders, qint64 milliseconds);   // for an answer

// What to tell the person when the order stays as it was; nothing when the server has decided.
Task<std::optional<OrdersRepository::Refusal>> acceptWebOrder(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString orderId);
Task<std::optional<OrdersRepository::Refusal>> rejectWebOrder(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString orderId, QString reason);
// Off the board; its guest still reads what has become of it. The second: for a bill was made of it that our riders don't bring.
QString dismissWebOrder(Tx &tx, const QString &restaurantId, const QString &orderId);
QString webOrderWasBilled(Tx &tx, const QString &restaurantId, const QString &orderId, const QString &billId);
