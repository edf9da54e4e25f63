#pragma once
// The slips that tell the kitchen how an order has changed that it already has. Each is made from `head`, which says when, by
// whom and for whom.
#include "core/db/tx.h"
#include "features/billing/kitchen_changes.h"
#include "features/printing/kot_ticket.h"
#include "features/tables/run_order.h"

// For a KOT with new items, one for each KOT that something was taken off, and one for each with other notes. `kotNos`: all of
// the order, the newest last; `what`: whose order it is.
QList<KotSlip> updateSlips(const KotSlip &head, const KitchenChanges &changes, const QList<BillLine> &lines, const QList<qint64> &kotNos,
                           const std::optional<QString> &what);

// One for each KOT of lines that nobody wants any more.
QList<KotSlip> cancelSlips(const KotSlip &head, const QList<BillLine> &lines);

// For what the kitchen may still be making of a table's order, one for each KOT. `detail`: what has changed for all of them.
QList<KotSlip> changedSlips(const KotSlip &head, const RunOrder &order, const QString &detail);
// Its guests sit elsewhere by now. Only paper has to be told: the kitchen's screen shows it by itself. `head`: with their table; `was`: the other one.
QList<KotSlip> movedSlips(Tx &tx, const QString &restaurantId, const KotSlip &head, const RunOrder &order, const QString &tableId, const QString &was);

// What was added on the bill of a table, on the KOT that it got when the bill was saved. `order`: as it was before.
QList<KotSlip> addedSlips(const KotSlip &head, const RunOrder &order, const Bill &bill);

// What the kitchen got for a table and its bill leaves out, and the slips that tell it so.
KitchenChanges leftOut(const RunOrder &order, const QList<BillLine> &billed, const std::optional<Bill> &printed = {});
QList<KotSlip> leftOutSlips(const KotSlip &head, const RunOrder &order, const KitchenChanges &leftOut);

// What a KOT with other quantities means for the kitchen, by line id: the extras are `added`, under ids of their own.
KitchenChanges kotEdit(const QList<BillLine> &lines, const QHash<QString, double> &quantities);
