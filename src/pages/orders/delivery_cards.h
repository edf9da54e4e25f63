#pragma once
// How the order of a saved bill reached its guest: by an app, with what that keeps of it, or by one of our riders. Each is a card:
// {title, tag, tone, rows: {label, value, detail, strong, tone}, steps: {label, value}, note}; without a title there is nothing to tell.
#include "features/delivery/delivery.h"
#include "features/orders/bill_texts.h"
#include "pages/widgets/tint.h"
#include <QVariant>

QVariantMap cardRow(const QString &label, const QString &value, const QString &detail = {}, Tint::Kind tone = Tint::Neutral, bool isStrong = false);
QVariantMap platformCard(const Bill &bill, const PaiseText &money);
QVariantMap deliveryCard(const Bill &bill, const Delivery *delivery, const DeliverySettings &settings, const PaiseText &money,
                         const std::function<QString(const QString &)> &accountName);
