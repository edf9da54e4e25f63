#pragma once
// What the kitchen must hear when an order that it already has was changed: new items, items taken off, other notes.
#include "features/billing/bill_line.h"
#include <QHash>

struct KotLines {
    qint64 kotNo = 0;
    QList<BillLine> lines = {};
    bool operator==(const KotLines &) const = default;
};

struct KitchenChanges {
    using Tags = QHash<QString, QString>;    // line id to what is printed beside the line

    QList<BillLine> added = {};              // not sent yet
    Tags addedTags = {};
    QList<KotLines> cancelled = {};          // for each earlier KOT, what was taken off it
    Tags cancelledTags = {};
    QList<KotLines> changed = {};            // for each earlier KOT, the lines with another note
    Tags changedTags = {};

    bool isEmpty() const { return added.isEmpty() && cancelled.isEmpty() && changed.isEmpty(); }
    bool operator==(const KitchenChanges &) const = default;
};

// From the lines as the kitchen has them, each with its KOT, to those of the order now.
KitchenChanges kitchenChanges(const QList<BillLine> &sent, const QList<BillLine> &lines);
