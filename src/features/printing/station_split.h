#pragma once
// Which lines of an order each kitchen station makes.
#include "core/db/tx.h"
#include "features/billing/bill_line.h"
#include "features/menu/menu_models.h"

struct StationLines {
    Station station;
    QList<BillLine> lines = {};
    bool operator==(const StationLines &) const = default;
};

// In the menu's order of stations, without those that make nothing. What is not on the menu goes to its default station.
QList<StationLines> splitByStation(const QList<BillLine> &lines, const Menu &menu);

QStringList unknownDishes(const QList<BillLine> &lines, const Menu &menu);   // made a moment ago, or deleted; never quick ones
Menu menuToSplitBy(Tx &tx, const QString &restaurantId);   // as it is stored now; an empty one where it can't be read
