/*
 * Sorts the lines of an order by the kitchen station that makes them, with a menu that can be read
 * in the caller's transaction.
 */
#include "features/printing/station_split.h"
#include "features/data/operations.h"

// Lines keep their order within a station. The groups follow the menu's stations rather than the
// hash, whose order isn't fixed.
QList<StationLines> splitByStation(const QList<BillLine> &lines, const Menu &menu)
{
    QHash<QString, QList<BillLine>> byStation;
    for (const BillLine &line : lines) {
        const Dish *dish = menu.dishes.find(line.dishId);
        byStation[dish ? menu.stationForDish(*dish).id : menu.defaultStationId].append(line);
    }
    QList<StationLines> groups;
    for (const Station &station : menu.sortedStations()) {
        if (const auto made = byStation.constFind(station.id); made != byStation.constEnd())
            groups.append({station, *made});
    }
    return groups;
}

QStringList unknownDishes(const QList<BillLine> &lines, const Menu &menu)
{
    QStringList unknown;
    // An id that occurs on two lines is listed twice.
    for (const BillLine &line : lines)
        if (!line.dishId.startsWith('q') && !menu.dishes.contains(line.dishId))
            unknown << line.dishId;
    return unknown;
}

// With the empty menu no dish is found, so splitByStation sends each line to the default station.
Menu menuToSplitBy(Tx &tx, const QString &restaurantId)
{
    return unlessMalformed([&] { return Menu::fromJson(storedMenu(tx, restaurantId)); }).value_or(Menu::empty());
}
