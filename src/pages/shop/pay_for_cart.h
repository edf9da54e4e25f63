#pragma once
// Takes an owner from the cart to a paid order: opens the payment page, and tells whether money was taken.
#include "core/async/task.h"
#include "features/shop/shop_repository.h"
#include <QPointer>

// The order that was paid; nothing when none was. What goes wrong is said.
Task<std::optional<ShopOrder>> payForCart(QPointer<const QObject> page, ShopPurchase purchase);

// "Payment successful": for money that arrived after its page was left.
Task<> tellPaid(QPointer<const QObject> page, ShopOrder order);
