/*
 * Turns printers and their routing into sentences for the screens. The texts on stations share one
 * pattern: a test is run on each station of the menu, and the names that pass are joined in the
 * menu's order. Which printer a station belongs to is asked of kotPrinterFor(), except in
 * printerStationsText(), which reads the printers' own station choices.
 */
#include "features/printing/printer_texts.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_address.h"
#include <algorithm>

namespace {

// Of those stations that pass, in the menu's order.
template <class Test>
QStringList listOf(const Menu &menu, Test test)
{
    QStringList names;
    for (const Station &station : menu.sortedStations()) {
        if (test(station))
            names << station.name;
    }
    return names;
}

template <class Test>
QString namesOf(const Menu &menu, Test test)
{
    return listOf(menu, test).join(QStringLiteral(", "));
}

}

std::optional<QString> printerAddressText(const PrinterConfig &printer)
{
    if (printer.kind == PrinterKind::BuiltIn) {
        // For a built-in printer the address holds a code for its maker; one that is not known
        // here gives "Terminal built-in".
        const char *vendor = printer.address == u"sunmi" ? "Sunmi" : printer.address == u"pinelabs" ? "Pine Labs" : "Terminal";
        return vendor + QStringLiteral(" built-in");
    }
    if (printer.kind != PrinterKind::Network)
        return printer.address;
    const NetworkAddress address = networkAddress(printer.address);
    // The port is shown only where it differs from the one a fresh NetworkAddress has.
    return address.port == NetworkAddress().port ? address.host : address.host + ':' + QString::number(address.port);
}

std::optional<QString> printerRoutingWarning(const Printers &printers, const Menu &menu)
{
    if (printers.isEmpty())
        return std::nullopt;
    const auto printerOf = [&](const Station &station) { return kotPrinterFor(printers, station.id); };
    // Must come before the bill printer test below, which uses the printer of each station without
    // asking whether there is one.
    const QString missing = namesOf(menu, [&](const Station &station) { return !printerOf(station); });
    if (!missing.isEmpty())
        return "No printer for " + missing + ": their KOTs will not print.";
    int count = 0;
    const QString onBillPrinter = namesOf(menu, [&](const Station &station) {
        const bool isThere = printerOf(station)->role == PrinterRole::Bill;
        // Counted while the names are gathered, because the joined text doesn't tell how many
        // there are. One station gives "Bar prints on", two give "Bar, Tandoor print on".
        count += isThere;
        return isThere;
    });
    if (count == 0)
        return std::nullopt;
    // Without any KOT printer, advice to move single stations to one would make no sense, so the
    // text speaks of adding one.
    if (std::ranges::none_of(printers, [](const PrinterConfig &printer) { return printer.role == PrinterRole::Kot; }))
        return QStringLiteral("Kitchen tickets print on the bill printer until you add a KOT printer.");
    return onBillPrinter + (count == 1 ? " prints on the bill printer. Add it to a KOT printer." : " print on the bill printer. Add them to a KOT printer.");
}

QStringList stationsPrintedOn(const PrinterConfig &printer, const Menu &menu, const Printers &printers)
{
    return listOf(menu, [&](const Station &station) {
        // Compared by id and not by pointer, since `printer` may be a copy from outside the list.
        const PrinterConfig *own = kotPrinterFor(printers, station.id);
        return own && own->id == printer.id;
    });
}

QString printerStationsText(const PrinterConfig &printer, const Menu &menu, const Printers &printers)
{
    const auto catchAll = std::ranges::find_if(printers, &PrinterConfig::takesTheRest);
    // An empty list is not the same as nothing: it means that no station was chosen, while nothing
    // means whatever the others leave.
    if (printer.stationIds) {
        const QString names = namesOf(menu, [&](const Station &station) { return printer.stationIds->contains(station.id); });
        return names.isEmpty() ? QStringLiteral("No stations chosen") : names;
    }
    if (catchAll != printers.end() && catchAll->id != printer.id)
        return "Not used: " + catchAll->name + " already takes all other stations";
    const auto isFree = [&](const Station &station) {
        // With Bar, Tandoor and Counter in the menu and another printer that takes Bar, the text
        // becomes "All other stations (Tandoor, Counter)". The printer itself is left out of the
        // test.
        return std::ranges::none_of(printers, [&](const PrinterConfig &other) { return other.id != printer.id && other.takesStation(station.id); });
    };
    if (std::ranges::all_of(menu.stations, isFree))
        return QStringLiteral("All stations");
    const QString left = namesOf(menu, isFree);
    return left.isEmpty() ? QStringLiteral("None left: every station has a printer") : "All other stations (" + left + ')';
}
