#pragma once
// One delivery as its rider reads it on the way.
#include "features/delivery/delivery.h"
#include "features/orders/bill_texts.h"
#include <QVariant>

// {deliveryId, label, billNo, state, tone, name, address, way, hasPin, items, money, due, note, reason, moving, acts, onTheWay, ready, action,
// hasPlace, hasPhone}
QVariantMap riderCard(const Delivery &delivery, const DeliverySettings &settings, const PaiseText &money);
QString kmText(double km);                   // "≈ 3.2 km"
QString labelOf(const Delivery &delivery);   // "#17"; "Delivery" for one without a number
QString customerOf(const Delivery &delivery);
