/*
 * Reads the orders that guests place on the website, works out what has become of each, and sends
 * the staff's answers. webOrdersNow turns the stored board into orders and hides those whose
 * removal is still queued. webOrderNow combines order, delivery and bill into one state, and
 * waitingWebOrders filters by it. Accepting and rejecting wait for the server's decision, while
 * taking an order off the board is only queued.
 */
#include "features/delivery/web_orders.h"
#include "core/enum_names.h"
#include "core/guest_text.h"
#include "features/orders/boards.h"
#include <algorithm>

static constexpr EnumNames<WebOrderState, 4> stateCodes{{"w", "k", "r", "c"}};

WebOrderState webOrderStateFromCode(const QString &code)
{
    return stateCodes.find(code).value_or(WebOrderState::Waiting);
}

bool WebDeliveryOrder::isExpired(qint64 milliseconds) const
{
    // createdAt is in seconds, the argument in milliseconds. At exactly 15 minutes, 900000 ms, the
    // order still waits; one millisecond later it is expired. An order stored without a time has 0
    // here and so counts as long expired.
    return state == WebOrderState::Waiting && milliseconds - createdAt * 1000 > 15 * 60'000;
}

bool WebDeliveryOrder::isStuck(qint64 milliseconds) const
{
    // Without a time of acceptance it is never stuck, and isFor then holds only for the person who
    // accepted it.
    return state == WebOrderState::Accepted && acceptedAt && milliseconds - *acceptedAt * 1000 > 10 * 60'000;
}

QString WebDeliveryOrder::phoneText() const
{
    // Only a number of ten characters is split; anything else is shown as it was given.
    return phone.size() == 10 ? phone.left(5) + ' ' + phone.right(5) : phone;
}

// What is furthest along decides: first a voided bill, then the delivery, then the bill, and the
// order's own state only when nothing was made of it.
WebOrderNow webOrderNow(const WebDeliveryOrder *order, qint64 milliseconds, const Delivery *delivery, const Bill *bill)
{
    // A bill voided after the food was handed over doesn't undo the delivery, so that one stays
    // Delivered.
    if (bill && bill->status == BillStatus::Voided && !(delivery && delivery->status == DeliveryStatus::Delivered))
        return WebOrderNow::Cancelled;
    // No delivery is treated like a cancelled one: both leave the switch, and the bill is asked
    // next.
    switch (delivery ? delivery->status : DeliveryStatus::Cancelled) {
    case DeliveryStatus::Waiting: return WebOrderNow::Cooking;
    case DeliveryStatus::Assigned: return WebOrderNow::WithRider;
    case DeliveryStatus::PickedUp: return WebOrderNow::OnTheWay;
    case DeliveryStatus::Delivered: return WebOrderNow::Delivered;
    case DeliveryStatus::Failed: return WebOrderNow::NotDelivered;
    case DeliveryStatus::Cancelled: break;
    }
    if (bill)                                // our riders don't bring it
        return bill->platform ? WebOrderNow::Cooking : WebOrderNow::ToFetch;
    // Reached with a cancelled delivery and no bill. Without this the order's own state would
    // show, such as Accepted.
    if (delivery)
        return WebOrderNow::Cancelled;
    // A missing order takes the Cancelled branch, so `order` isn't null where isExpired is called.
    // An order that was never answered turns from Waiting into Unanswered by time alone, without
    // any change to what is stored.
    switch (order ? order->state : WebOrderState::Cancelled) {
    case WebOrderState::Waiting: return order->isExpired(milliseconds) ? WebOrderNow::Unanswered : WebOrderNow::Waiting;
    case WebOrderState::Accepted: return WebOrderNow::Accepted;
    case WebOrderState::Rejected: return WebOrderNow::Rejected;
    case WebOrderState::Cancelled: break;
    }
    return WebOrderNow::CalledOff;
}

QList<WebDeliveryOrder> waitingWebOrders(QList<WebDeliveryOrder> orders, qint64 milliseconds)
{
    // Asked without delivery and bill, so only the order's state and age count. Expired ones drop
    // out here.
    orders.removeIf([milliseconds](const WebDeliveryOrder &order) { return webOrderNow(&order, milliseconds) != WebOrderNow::Waiting; });
    return orders;
}

std::optional<WebDeliveryOrder> WebDeliveryOrder::fromJson(const QString &id, const Json &value)
{
    const JsonObject &json = membersOf(&value);
    // An order without a place on the map is given up before anything else is read.
    const auto pin = latLngOf(json.if_contains("loc"));
    if (!pin)
        return std::nullopt;
    const Json *name = memberOf(json, "n");
    // Holds id, name and time of the acceptance, in this order. With two entries the person is
    // known but not the time; with fewer than two, neither is.
    const JsonArray &accepted = elementsOf(json.if_contains("ak"));
    const JsonObject &paid = groupAt(json, "gp");
    // Wrapped in a function so that unlessMalformed can run the whole reading and give nothing for
    // a broken document.
    const auto read = [&] {
        return WebDeliveryOrder{
            .id = id,
            .createdAt = maybeWhole(json, "at").value_or(0),
            .name = name ? guestText(anyText(name)) : QStringLiteral("Guest"),
            .phone = guestText(anyText(json.if_contains("ph"))),
            .address = guestText(anyText(json.if_contains("ad"))),
            .landmark = guestText(maybeText(json, "lm")),
            .pin = *pin,
            .lines = BillLine::listFrom(maybeList(json, "i")),
            .pay = deliveryPayFromCode(textAt(json, "py").value_or(QString())),
            .charge = maybeWhole(json, "dc").value_or(0),
            .total = maybeWhole(json, "tt").value_or(0),
            .adjusts = BillAdjust::listFrom(maybeList(json, "a")),
            .km = maybeNumber(json, "km").value_or(0),
            .state = webOrderStateFromCode(textAt(json, "s").value_or(QString())),
            .note = guestText(maybeText(json, "nt")),
            .acceptedBy = accepted.size() < 2 ? std::nullopt : std::optional(Actor{anyText(&accepted[0]), anyText(&accepted[1])}),
            .acceptedAt = accepted.size() < 3 ? std::nullopt : wholeOf(accepted[2]),
            .rejectReason = maybeText(json, "rs"),
            .customerPaidAt = maybeWhole(paid, "at"),
            .customerPaidRef = guestText(maybeText(paid, "utr")),
        };
    };
    return unlessMalformed(read);
}

QList<WebDeliveryOrder> webOrdersNow(Tx &tx, const QString &restaurantId)
{
    Board board = storedBoard(tx, restaurantId, DocKind::webOrder);
    // Removals that are still queued are applied to the board as stored, so a dismissed or billed
    // order is gone from the list at once. Other queued changes are passed over.
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, DocKind::webOrder))
        if (textAt(pending.change, "op") == u"del")
            board.stable_erase(jsonText(textAt(pending.change, "doc").value_or(QString())));
    QList<WebDeliveryOrder> orders;
    // A document that can't be read is left out and doesn't keep the others from being listed.
    for (const auto &document : board)
        if (auto order = WebDeliveryOrder::fromJson(fromJsonText(document.key()), document.value()))
            orders.append(*std::move(order));
    std::ranges::sort(orders, {}, &WebDeliveryOrder::createdAt);
    return orders;
}

std::shared_ptr<Live<QList<WebDeliveryOrder>>> webOrdersProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::webOrder, webOrdersNow);
}

Task<std::optional<OrdersRepository::Refusal>> acceptWebOrder(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString orderId)
{
    // Goes through decide() and not the queue, as two people may answer the same order and the
    // caller has to learn whether theirs counted.
    const OrderChange accept{.kind = DocKind::webOrder, .op = QStringLiteral("accept"), .docId = orderId};
    co_return co_await orders->decide(restaurantId, accept, QStringLiteral("accept or reject"));
}

Task<std::optional<OrdersRepository::Refusal>> rejectWebOrder(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString orderId, QString reason)
{
    OrderChange reject{.kind = DocKind::webOrder, .op = QStringLiteral("reject"), .docId = orderId};
    // Without a reason the field is left out altogether, not sent empty.
    if (!reason.isEmpty())
        reject.details["rs"] = jsonText(reason);
    co_return co_await orders->decide(restaurantId, reject, QStringLiteral("accept or reject"));
}

QString dismissWebOrder(Tx &tx, const QString &restaurantId, const QString &orderId)
{
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::webOrder, .op = QStringLiteral("del"), .docId = orderId});
}

QString webOrderWasBilled(Tx &tx, const QString &restaurantId, const QString &orderId, const QString &billId)
{
    // The same "del" as in dismissWebOrder, so webOrdersNow hides the order just the same; the
    // bill's id goes along as "b".
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::webOrder, .op = QStringLiteral("del"), .docId = orderId, .details = {{"b", jsonText(billId)}}});
}
