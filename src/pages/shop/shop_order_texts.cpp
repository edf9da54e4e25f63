/*
 * Turns an order's status into a label and a tone, and its times into dates, without any state.
 */
#include "pages/shop/shop_order_texts.h"
#include <QDateTime>
#include <QLocale>

QString paidOrderLabel(OrderStatus status)
{
    return orderStatusLabel(status == OrderStatus::Pending ? OrderStatus::Processing : status);
}

Tint::Kind orderStatusTone(OrderStatus status)
{
    switch (status) {
    case OrderStatus::Delivered:      return Tint::Success;
    case OrderStatus::Failed:
    case OrderStatus::Returned:
    case OrderStatus::Refunded:       return Tint::Danger;
    case OrderStatus::Cancelled:      return Tint::Neutral;
    case OrderStatus::Pending:
    case OrderStatus::Processing:
    case OrderStatus::Packed:
    case OrderStatus::Dispatched:
    case OrderStatus::OutForDelivery: break;
    }
    // What is still under way ends up here. The switch has no default, so compilers can warn about
    // a status that was forgotten.
    return Tint::Warning;
}

QString shopDate(std::optional<qint64> milliseconds)
{
    // The C locale keeps the month in English on every system; the day is that of the local time
    // zone.
    return milliseconds ? QLocale::c().toString(QDateTime::fromMSecsSinceEpoch(*milliseconds).date(), QStringLiteral("d MMM yyyy")) : QString();
}
