/*
 * Picks printers from a list, and reworks the list when stations or the master KOT move. The
 * lookups share firstThat(), so the first match in the list wins and null means none. The changes
 * work on a copy, which they return. Both station changes rely on without() to take a station from
 * its present printer before another gets it.
 */
#include "features/printing/kot_routing.h"
#include <algorithm>

namespace {

// The result points into the list that was passed, so it must not outlive that list or a change to
// it.
template <class Test>
const PrinterConfig *firstThat(const Printers &printers, Test test)
{
    const auto found = std::ranges::find_if(printers, test);
    return found == printers.end() ? nullptr : &*found;
}

Printers without(Printers printers, const QStringList &stationIds)
{
    // A list that becomes empty stays a list: its printer then has no station, instead of all that
    // are left over.
    for (PrinterConfig &printer : printers) {
        if (printer.role == PrinterRole::Kot && printer.stationIds)
            printer.stationIds->removeIf([&](const QString &id) { return stationIds.contains(id); });
    }
    return printers;
}

}

const PrinterConfig *billPrinter(const Printers &printers)
{
    return firstThat(printers, [](const PrinterConfig &printer) { return printer.role == PrinterRole::Bill; });
}

const PrinterConfig *drawerPrinter(const Printers &printers)
{
    return firstThat(printers, [](const PrinterConfig &printer) { return printer.role == PrinterRole::Bill && printer.drawerPin; });
}

const PrinterConfig *kotPrinterFor(const Printers &printers, const QString &stationId)
{
    // A printer that names the station goes before the one for the rest, wherever they stand in
    // the list.
    if (const auto *own = firstThat(printers, [&](const PrinterConfig &printer) { return printer.takesStation(stationId); }))
        return own;
    const auto *rest = firstThat(printers, &PrinterConfig::takesTheRest);
    return rest ? rest : billPrinter(printers);
}

const PrinterConfig *masterKotPrinter(const Printers &printers)
{
    return firstThat(printers, &PrinterConfig::masterKot);
}

const PrinterConfig *masterKotFor(const Printers &printers, qsizetype stations)
{
    const PrinterConfig *master = masterKotPrinter(printers);
    // A single station gets a master only with masterAlways, and a KOT of no stations gets none.
    return master && (stations > 1 || (stations == 1 && master->masterAlways)) ? master : nullptr;
}

Printers assignStations(Printers printers, const QString &printerId, const std::optional<QStringList> &stationIds)
{
    // Must come before the new list is set, which would otherwise lose the same stations again.
    // Without a list the others keep theirs.
    printers = without(std::move(printers), stationIds.value_or(QStringList()));
    for (PrinterConfig &printer : printers) {
        if (printer.id == printerId)
            printer.stationIds = stationIds;
    }
    return printers;
}

Printers routeStation(const Printers &printers, const QString &stationId, const QString &printerId)
{
    const auto *target = firstThat(printers, [&](const PrinterConfig &printer) { return printer.id == printerId; });
    if (!target || target->role != PrinterRole::Kot || !target->stationIds)
        return without(printers, {stationId});   // falls to the one that takes the rest
    QStringList stations = *target->stationIds;
    // Removed first, so that no station is listed twice: 2, 5 with 2 routed again becomes 5, 2.
    stations.removeAll(stationId);
    return assignStations(printers, printerId, stations << stationId);
}

Printers setMasterKot(Printers printers, const std::optional<QString> &printerId, std::optional<bool> always)
{
    const PrinterConfig *before = masterKotPrinter(printers);
    // Read before the loop clears the old master, whose setting passes to the new one when none is
    // given.
    const bool isAlways = always.value_or(before && before->masterAlways);
    for (PrinterConfig &printer : printers) {
        // Without an id no printer matches, and the present master is only cleared.
        if (!printer.masterKot && printer.id != printerId)
            continue;
        printer.masterKot = printer.id == printerId;
        printer.masterAlways = printer.masterKot && isAlways;
    }
    return printers;
}
