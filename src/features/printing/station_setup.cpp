/*
 * Holds the choices for making a device a print station: which kitchen stations it takes KOTs of,
 * how that choice reads, and whether it is registered. The kitchen setting has three states
 * throughout: absent means all stations, an empty set none, and a filled set just those. kotsMode
 * reads the state and kitchenForMode makes one.
 */
#include "features/printing/station_setup.h"
#include "features/printing/kot_routing.h"

// One bill printer or one that takes the rest is enough for the answer "all". Otherwise the sets
// are joined: printers for {a} and {b} give {a, b}, and no printers give an empty set, which means
// none.
std::optional<StationIds> coveredKitchen(const Printers &printers)
{
    StationIds covered;
    for (const PrinterConfig &printer : printers) {
        if (printer.role == PrinterRole::Bill || printer.takesTheRest())
            return std::nullopt;
        if (printer.role == PrinterRole::Kot)
            covered.insert(printer.stationIds->begin(), printer.stationIds->end());
    }
    return covered;
}

StationKots kotsMode(const PrintStation &station)
{
    return !station.kitchen ? StationKots::All : station.kitchen->empty() ? StationKots::None : StationKots::Chosen;
}

// For Chosen it starts with the stations that have a KOT printer.
std::optional<StationIds> kitchenForMode(StationKots mode, const Menu &menu, const Printers &printers)
{
    if (mode == StationKots::All)
        return std::nullopt;
    StationIds ids;
    if (mode == StationKots::None)
        return ids;
    const QList<Station> stations = menu.sortedStations();
    for (const Station &station : stations) {
        if (kotPrinterFor(printers, station.id))
            ids.insert(station.id);
    }
    // An empty set would read as None in kotsMode, so the first station is put in. Without
    // stations on the menu the set stays empty.
    if (ids.empty() && !stations.isEmpty())
        ids.insert(stations.first().id);
    return ids;
}

// An absent kitchen setting takes in all stations of the menu, so each one without a printer is
// listed, in menu order.
QStringList uncoveredStations(const PrintStation &station, const Menu &menu, const Printers &printers)
{
    QStringList names;
    for (const Station &kitchen : menu.sortedStations()) {
        if ((!station.kitchen || station.names(kitchen.id)) && !kotPrinterFor(printers, kitchen.id))
            names << kitchen.name;
    }
    return names;
}

// Goes by the menu, so ids that it no longer has are not named. Bills with two stations read
// "Bills · KOTs for Grill, Bar".
QString printStationSummary(const PrintStation &station, const Menu &menu)
{
    QStringList parts, names;
    if (station.bills)
        parts << QStringLiteral("Bills");
    for (const Station &kitchen : menu.sortedStations()) {
        if (station.names(kitchen.id))
            names << kitchen.name;
    }
    if (station.kots())
        parts << (station.kitchen ? "KOTs for " + names.join(QStringLiteral(", ")) : QStringLiteral("KOTs for all stations"));
    return parts.isEmpty() ? QStringLiteral("Nothing") : parts.join(QStringLiteral(" · "));
}

// The parameters are taken by value because a coroutine can outlive the caller's variables, and
// references would then dangle. No station, or one that prints nothing, ends the registration.
Task<> savePrintStation(std::shared_ptr<PrintStations> stations, QString restaurantId, std::optional<PrintStation> station)
{
    if (station && station->prints())
        co_await stations->registerStation(restaurantId, *station);
    else
        co_await stations->unregisterStation(restaurantId);
}
