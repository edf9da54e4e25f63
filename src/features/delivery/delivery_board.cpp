/*
 * Sorts deliveries and website orders into the lists of the board, and puts their state and money
 * into short texts. deliveryBoard does the sorting, and DeliveriesToDo::of builds on its result to
 * count what needs somebody. Nothing here reads the clock or changes a delivery: the time, the
 * business day and the settings come from the caller, who has to ask again as time passes.
 */
#include "features/delivery/delivery_board.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "core/time_of_day.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/delivery_money.h"
#include <algorithm>

namespace {

const QString dot = QStringLiteral(" · ");

QString minutesText(qint64 minutes)
{
    return QStringLiteral("%1 min").arg(minutes);
}

DeliveryLine onTheWay(const Delivery &delivery, const DeliverySettings &settings, const QString &rider, qint64 now, qint64 out)
{
    // Being late replaces both the time out and the estimate.
    if (const qint64 late = delivery.lateMinutes(settings, now); late > 0)
        return {.text = rider + dot + "late by " + minutesText(late), .urgent = true};
    // Only the ride counts here, since the food has left: a ride of 20 minutes with 5 out leaves
    // 15. Without a distance, or once the estimate is used up, no time to go is shown.
    const qint64 left = delivery.km ? etaMinutes(settings, *delivery.km, true) - out : 0;
    return {.text = rider + dot + "out " + minutesText(out) + (left > 0 ? dot + '~' + minutesText(left) + " to go" : QString())};
}

}

DeliveryBoard deliveryBoard(const Deliveries &deliveries, const QList<WebDeliveryOrder> &webOrders, int today)
{
    DeliveryBoard board;
    QSet<QString> billed;
    for (const Delivery &delivery : deliveries.all()) {
        // Noted before the status is looked at, so that a website order whose delivery was
        // cancelled doesn't come back as one without a delivery.
        if (delivery.webOrderId)
            billed << *delivery.webOrderId;
        // Cancelled ones go into no list. Failed ones stay whatever their day, while Delivered
        // ones stay only for `today`; one without a day counts as today's.
        if (delivery.status == DeliveryStatus::Waiting)
            board.waiting << delivery;
        else if (delivery.status == DeliveryStatus::Assigned)
            board.kitchen << delivery;
        else if (delivery.status == DeliveryStatus::PickedUp)
            board.out << delivery;
        else if (delivery.status == DeliveryStatus::Failed || (delivery.status == DeliveryStatus::Delivered && delivery.day.value_or(today) == today))
            board.done << delivery;
    }
    // The id decides between orders of the same second, so the order doesn't jump about. Without a
    // "c" the time counts as 0.
    const auto ordered = [](const Delivery &delivery) { return std::pair(delivery.times.value("c"), delivery.id); };
    for (QList<Delivery> *list : {&board.waiting, &board.kitchen, &board.out})
        std::ranges::sort(*list, {}, ordered);
    // The newest by when it was ordered, not by when it was delivered.
    std::ranges::sort(board.done, std::greater(), ordered);
    std::ranges::copy_if(webOrders, std::back_inserter(board.web), [&](const WebDeliveryOrder &order) { return !billed.contains(order.id); });
    return board;
}

bool isDeliveredUnpaid(const Delivery &delivery)
{
    // Money still open before the handover is normal, so only Delivered counts.
    return delivery.status == DeliveryStatus::Delivered && stillToCome(delivery) + leftAfterDoor(delivery) > 0;
}

DeliveryLine deliveryStatusLine(const Delivery &delivery, const DeliverySettings &settings, const QDateTime &now)
{
    const qint64 seconds = now.toSecsSinceEpoch();
    // Whole minutes, rounded down: 119 seconds are 1. A stage that wasn't recorded gives 0, and so
    // is never urgent.
    const auto since = [&](const char *stage) { return delivery.times.contains(stage) ? (seconds - delivery.times[stage]) / 60 : 0; };
    const QString rider = delivery.rider && !delivery.rider->name.isEmpty() ? delivery.rider->name : QStringLiteral("Rider");
    const QString by = delivery.rider ? dot + rider : QString();
    constexpr int patience = 10;
    switch (delivery.status) {
    case DeliveryStatus::Waiting:
        // Urgent from the eleventh full minute: at 10 minutes 59 seconds it is still 10, which
        // isn't above the limit.
        return {.text = "Waiting for a rider" + dot + minutesText(since("c")), .urgent = since("c") > patience};
    case DeliveryStatus::Assigned:
        if (!delivery.isReady())
            return {.text = "Cooking" + dot + rider};
        return {.text = "Ready" + dot + rider + " to pick up" + dot + "ready " + minutesText(since("k")), .urgent = since("k") > patience};
    case DeliveryStatus::PickedUp:
        return onTheWay(delivery, settings, rider, seconds, since("p"));
    case DeliveryStatus::Delivered: {
        // In this device's local time. Without a "d" this is a meaningless time, which the next
        // line leaves out.
        const QTime at = QDateTime::fromSecsSinceEpoch(delivery.times.value("d")).time();
        return {.text = "Delivered" + (delivery.times.contains("d") ? ' ' + timeOfDay(at.hour() * 60 + at.minute()) : QString()) + by};
    }
    case DeliveryStatus::Failed:
        return {.text = "Not delivered" + dot + delivery.failReason.value_or(QStringLiteral("no reason")) + by, .urgent = true};
    case DeliveryStatus::Cancelled:
        break;
    }
    return {.text = deliveryStatusLabel(delivery.status)};
}

// The first case that fits wins, so the order matters: what is left after the door comes before
// "Paid", and money that has arrived comes before what is only expected.
QString deliveryMoneyText(const Delivery &delivery, const QString &symbol)
{
    const auto money = [&symbol](qint64 paise) { return formatPaise(paise, symbol); };
    // deliveryAfterEdit sets the due amount to 0 once the bill is settled; with nothing prepaid,
    // that is how it shows here.
    const bool isSettled = delivery.due == 0 && delivery.prepaid == 0 && delivery.total > 0;        // at the counter
    // A total of 500 with 120 left reads as 380 paid and 120 left.
    if (const qint64 left = leftAfterDoor(delivery); left > 0)
        return money(delivery.total - left) + " paid" + dot + money(left) + " left";
    if (delivery.doorPay || isSettled)
        return "Paid " + money(delivery.total);
    // The bill can have shrunk after the payment: of 500 prepaid on a total of 400, it shows 400.
    if (delivery.prepaid > 0)
        return delivery.due == 0 ? "Prepaid " + money(std::min(delivery.prepaid, delivery.total)) : money(delivery.prepaid) + " prepaid" + dot + "collect " + money(delivery.due);
    // Prepaid was chosen, but no payment is recorded yet, so the amount is still due.
    if (delivery.pay == DeliveryPay::Prepaid && delivery.due > 0)
        return "Prepaid (UPI) " + money(delivery.due) + dot + "not confirmed";
    return delivery.due == 0 ? QStringLiteral("Nothing to pay") : "Collect " + money(delivery.due);
}

QString deliveryItemsText(const QList<DeliveryItem> &items)
{
    QStringList texts;
    for (const DeliveryItem &item : items)
        texts << qtyText(item.qty) + QStringLiteral("× ") + item.name;
    return texts.join(QStringLiteral(", "));
}

DeliveriesToDo DeliveriesToDo::of(const Deliveries &deliveries, const QList<WebDeliveryOrder> &webOrders, qint64 milliseconds, int today, const QSet<QString> &surprising)
{
    // An accepted order in `surprising` is stuck at once, without waiting for isStuck.
    const auto isStuck = [&](const WebDeliveryOrder &order) {
        return order.isStuck(milliseconds) || (order.state == WebOrderState::Accepted && surprising.contains(order.id));
    };
    const auto in = [&](DeliveryStatus status) { return int(std::ranges::count(deliveries.all(), status, &Delivery::status)); };
    // Website orders are counted from the board, which has already dropped those with a delivery.
    // Unpaid ones also come from it, so those delivered on another business day don't count.
    const DeliveryBoard board = deliveryBoard(deliveries, webOrders, today);
    return {
        .webWaiting = int(waitingWebOrders(board.web, milliseconds).size()),
        .webStuck = int(std::ranges::count_if(board.web, isStuck)),
        .needRider = in(DeliveryStatus::Waiting),
        .failed = in(DeliveryStatus::Failed),
        .unpaid = int(std::ranges::count_if(board.done, isDeliveredUnpaid)),
    };
}

QString DeliveriesToDo::text() const
{
    // Only counts above 0 get a part, so nothing to do gives an empty text.
    QStringList parts;
    if (webWaiting > 0)
        parts << QStringLiteral("%1 website %2 waiting").arg(webWaiting).arg(webWaiting == 1 ? "order" : "orders");
    if (webStuck > 0)
        parts << QStringLiteral("%1 accepted, not billed").arg(webStuck);
    if (needRider > 0)
        parts << QStringLiteral("%1 %2 a rider").arg(needRider).arg(needRider == 1 ? "needs" : "need");
    if (failed > 0)
        parts << QStringLiteral("%1 not delivered").arg(failed);
    if (unpaid > 0)
        parts << QStringLiteral("%1 delivered, not all paid").arg(unpaid);
    return parts.join(dot);
}

std::optional<qint64> pauseUntil(const QDateTime &now, int minutes, int dayStartMinutes)
{
    if (minutes == 0)
        return std::nullopt;
    // 30 minutes add 1800 seconds.
    if (minutes > 0)
        return now.toSecsSinceEpoch() + minutes * 60;
    // The business day may end after midnight, so this is the start of the next business day, not
    // the next midnight.
    return dayStart(dayDate(businessDay(now, dayStartMinutes)).addDays(1), dayStartMinutes).toSecsSinceEpoch();
}
