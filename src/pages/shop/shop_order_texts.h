#pragma once
// How an order of the shop stands, for its list and its page.
#include "features/shop/shop_orders.h"
#include "pages/widgets/tint.h"

QString paidOrderLabel(OrderStatus status);                          // it waits for no payment, whatever else isn't known
Tint::Kind orderStatusTone(OrderStatus status);
QString shopDate(std::optional<qint64> milliseconds);                // "5 Mar 2025"; empty for none
