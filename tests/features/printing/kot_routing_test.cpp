/*
 * Checks which printer gets the kitchen tickets of a station, and how stations move between
 * printers. The lookups take a list of printers and an id or count, and the changes return a new
 * list, so most tests need no database. The last one stores printers, changes them through
 * changeRouting and reads them back, because names are adapted on that path.
 */
#include "features/printing/kot_routing.h"
#include "features/printing/printer_setup.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

// No station list means that the printer takes whatever no other printer names, while an empty
// list means no station at all. The two must not be mixed up.
PrinterConfig printer(const QString &id, PrinterRole role, const std::optional<QStringList> &stations = {})
{
    return {.id = id, .name = id, .role = role, .stationIds = stations, .address = id};
}

const PrinterConfig bill = printer("bill", PrinterRole::Bill), rest = printer("rest", PrinterRole::Kot), tandoor = printer("tandoor", PrinterRole::Kot, {{"T", "X"}}),
                    bar = printer("bar", PrinterRole::Kot, {{"B", "X"}}), none = printer("none", PrinterRole::Kot, QStringList());

std::string found(const PrinterConfig *printer)
{
    return printer ? printer->id.toStdString() : "nobody";
}

// "tandoor:T,X bar:B rest:*"
std::string stationsOf(const Printers &printers)
{
    QStringList texts;
    for (const PrinterConfig &printer : printers)
        texts << printer.id + ':' + (printer.stationIds ? printer.stationIds->join(',') : "*");
    return texts.join(' ').toStdString();
}

}

TEST(KotRouting, FindsThePrinterOfAStation)
{
    // A printer that names the station wins over rest, although rest comes earlier in the list.
    // For X, named by two printers, the first in the list gets it. Without a match the order is
    // rest, then the bill printer, then none.
    EXPECT_EQ(found(kotPrinterFor({bill, none, rest, tandoor, bar}, "T")), "tandoor");
    EXPECT_EQ(found(kotPrinterFor({bill, none, rest, tandoor, bar}, "X")), "tandoor");
    EXPECT_EQ(found(kotPrinterFor({bill, none, rest, tandoor}, "B")), "rest");
    EXPECT_EQ(found(kotPrinterFor({none, tandoor, bill}, "B")), "bill");
    EXPECT_EQ(found(kotPrinterFor({none, tandoor}, "B")), "nobody");
}

TEST(KotRouting, AStationMovesFromPrinterToPrinter)
{
    const Printers printers{tandoor, bar, rest};
    EXPECT_EQ(stationsOf(assignStations(printers, "bar", {{"X", "B"}})), "tandoor:T bar:X,B rest:*");
    // bar lost both stations and keeps an empty list. Had it lost the list itself, it would take
    // over everything left.
    EXPECT_EQ(stationsOf(assignStations(printers, "tandoor", {{"B", "X"}})), "tandoor:B,X bar: rest:*");
    EXPECT_EQ(stationsOf(assignStations(printers, "bar", {})), "tandoor:T,X bar:* rest:*");
    // T moves to the end of the list even though it was there already, and the X that two printers
    // shared stays with the first.
    EXPECT_EQ(stationsOf(routeStation(printers, "T", "tandoor")), "tandoor:X,T bar:B rest:*");
    // rest needs no entry for X: it is enough that the others give it up.
    EXPECT_EQ(stationsOf(routeStation(printers, "X", "rest")), "tandoor:T bar:B rest:*");
}

TEST(KotRouting, OnePrinterHasTheMasterKot)
{
    const auto masters = [](const Printers &printers) {
        QString masters;
        for (const PrinterConfig &printer : printers)
            masters += printer.masterKot ? (printer.masterAlways ? "A" : "M") : "-";
        return masters.toStdString();
    };
    const Printers one = setMasterKot({tandoor, bar, bill}, "bar");
    EXPECT_EQ(masters(one), "-M-");
    // The second argument counts the stations of an order. A master ticket needs at least two, or
    // one if it is set to print always; zero gives none.
    EXPECT_EQ(found(masterKotFor(one, 2)), "bar");
    EXPECT_EQ(found(masterKotFor(one, 1)), "nobody");
    const Printers always = setMasterKot(one, "bar", true);
    EXPECT_EQ(found(masterKotFor(always, 1)), "bar");
    EXPECT_EQ(found(masterKotFor(always, 0)), "nobody");
    // Without a third argument the always setting moves along to the new printer.
    EXPECT_EQ(masters(setMasterKot(always, "bill")), "--A");
    EXPECT_EQ(masters(setMasterKot(always, {})), "---");
}

TEST(KotRouting, NamesAPrinterAfterTheStationsThatItHasNow)
{
    OpenTx tx;
    Menu menu;
    menu.stations.add({"B", "Bar"});
    menu.stations.add({"T", "Tandoor"});
    const PrinterConfig bar{.id = "1", .name = "Bar printer", .role = PrinterRole::Kot, .stationIds = QStringList{"B"}, .address = {}},
        tandoor{.id = "2", .name = "Tandoor printer", .role = PrinterRole::Kot, .stationIds = QStringList{"T"}, .address = {}},
        bills{.id = "3", .name = "Front desk", .address = {}};
    storePrinters(tx, "R", {bar, tandoor, bills});
    // The first printer now has both stations and is named after them, the second has none left
    // and becomes the kitchen printer, and the third keeps its own name.
    changeRouting(tx, "R", menu, [](const Printers &printers) { return routeStation(printers, "T", "1"); });
    QStringList names;
    for (const PrinterConfig &printer : storedPrinters(tx, "R"))
        names << printer.name;
    EXPECT_EQ(names, QStringList({"Bar & Tandoor printer", "Kitchen printer", "Front desk"}));
}
