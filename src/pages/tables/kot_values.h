#pragma once
// How a KOT and its dishes show on a card.
#include "features/tables/run_order.h"
#include <QVariant>

QVariantMap kotLineValues(const BillLine &line, const QString &amount);                          // lineId, quantity, name, variant, note, amount
QVariantMap kotValues(const Kot &kot, const QString &amount, const QVariantList &lines);         // icon, title, detail, note; and those given

// What the kitchen has of the dishes on a table's bill, the last KOT first. `lines`: of a part of the bill; nothing: all that is still
// to be billed.
QVariantMap billedKots(const RunOrder &order, const std::optional<QList<BillLine>> &lines, const QString &symbol);   // summary, batches
