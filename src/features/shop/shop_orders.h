#pragma once
// What the shop says a cart costs, and what was ordered. The server works out every amount; they are paise, and times milliseconds.
#include "features/shop/shop_goods.h"

enum class OrderStatus { Pending, Processing, Packed, Dispatched, OutForDelivery, Delivered, Failed, Returned, Cancelled, Refunded };
OrderStatus orderStatusOf(const std::optional<QString> &code);       // Pending for any that isn't known here
QString orderStatusLabel(OrderStatus status);

struct ShopLine {
    QString productId, title;
    std::optional<QString> imageUrl = {};
    qint64 quantity = 0;
    qint64 mrp = 0, price = 0;                                       // of one
    qint64 amount = 0;                                               // of all

    static ShopLine fromJson(const JsonObject &json);                // throws JsonProblem
    bool operator==(const ShopLine &) const = default;
};

// Where it is sent.
struct ShipTo {
    QString name, phone, line1;
    std::optional<QString> line2 = {}, landmark = {};
    QString city, state, pin;                                        // the state's code for GST

    static std::optional<ShipTo> read(const Json *value);
    JsonObject toJson() const;
    bool operator==(const ShipTo &) const = default;
};
QString shipLines(const ShipTo &address);                            // all of it below the name, in one line

// What a quote and an order have in common.
struct ShopSums {
    qint64 subtotal = 0;
    qint64 discount = 0, comebackOff = 0;                            // taken off
    qint64 shipping = 0, total = 0;
    qint64 gst = 0;                                                  // within the total
    std::optional<QString> offerTitle = {};

    static ShopSums fromJson(const JsonObject &json);                // throws JsonProblem
    bool operator==(const ShopSums &) const = default;
};

struct ShopQuote {
    QList<ShopLine> lines;
    qint64 mrpTotal = 0;
    ShopSums sums;
    QList<std::pair<QString, QString>> problems;                     // product and what is wrong; it may have no line

    static ShopQuote fromJson(const JsonObject &json);               // throws JsonProblem
    QString problemOf(const QString &productId) const;
    bool operator==(const ShopQuote &) const = default;
};

// An order that waits for its money.
struct ShopCheckout {
    QString id, paymentSessionId;
    bool sandbox = false;
    qint64 total = 0;

    static ShopCheckout fromJson(const JsonObject &json);            // throws JsonProblem
    bool operator==(const ShopCheckout &) const = default;
};

struct OrderEvent {
    OrderStatus status = OrderStatus::Pending;
    std::optional<qint64> at = {};
    std::optional<QString> note = {};

    static OrderEvent fromJson(const JsonObject &json);
    bool operator==(const OrderEvent &) const = default;
};

struct ShopOrder {
    QString id;
    std::optional<QString> no = {};                                  // it has one once it is paid
    OrderStatus status = OrderStatus::Pending;
    QString payStatus;                                               // "paid", "refunded", "failed", "cancelled"; anything else: it isn't settled
    QList<ShopLine> items;
    ShopSums sums;
    std::optional<ShipTo> ship = {};
    std::optional<QString> courier = {}, awb = {}, trackUrl = {};
    std::optional<qint64> eta = {}, createdAt = {}, paidAt = {};
    QList<OrderEvent> events;                                        // the oldest first

    static ShopOrder fromJson(const JsonObject &json);               // throws JsonProblem
    bool paid() const { return payStatus == u"paid" || payStatus == u"refunded"; }
    ShopGoods goods() const;
    bool operator==(const ShopOrder &) const = default;
};
