/*
 * Pins down how a restaurant's printers are set up: what the form proposes and refuses, how saving
 * one printer alters others, and the texts that report gaps. Much rests on one distinction: no
 * station list means all stations that no other printer names, while an empty list means none. The
 * fixed menu and three sample printers feed these cases, so changing them shifts many expected
 * texts at once. Saving runs in an open transaction, and the test page goes to a virtual printer
 * whose output is read back.
 */
#include "core/async/async.h"
#include "features/printing/printer_form.h"
#include "features/printing/printer_setup.h"
#include "features/printing/printer_texts.h"
#include "features/printing/station_setup.h"
#include "support/open_tx.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

const Menu menu = Menu::fromJson(parseJsonObject(R"({"st":{"A":{"n":"Kitchen"},"C":{"n":"Tandoor"},"B":{"n":"Bar"}},"ds":"A","c":{},"d":{}})"));

// The id doubles as name and address, so expected texts can be read off the call. Without a third
// argument the printer has no station list.
PrinterConfig printer(const QString &id, PrinterRole role, const std::optional<QStringList> &stations = {})
{
    return {.id = id, .name = id, .role = role, .stationIds = stations, .address = id};
}
const PrinterConfig rest = printer("Rest", PrinterRole::Kot), bar = printer("Bar 1", PrinterRole::Kot, {{"B"}}), bill = printer("Counter", PrinterRole::Bill);

// Keeps two cases apart: no set reads "all", an empty set reads "".
std::string list(const std::optional<StationIds> &ids)
{
    return ids ? QStringList(ids->begin(), ids->end()).join(',').toStdString() : "all";
}

// What comes of the form: the printer's address, stations and name, or what to correct.
std::string built(const PrinterFormRules &rules, const PrinterForm &form)
{
    try {
        const PrinterConfig made = rules.build(form);
        EXPECT_EQ(made.id.size(), 6);
        return (made.address + " | " + (made.stationIds ? made.stationIds->join(',') : "all") + " | " + made.name).toStdString();
    } catch (const ValidationException &problem) {
        return problem.what();
    }
}

}

TEST(PrinterForm, BeginsWithWhatIsLeft)
{
    const PrinterFormRules add{.menu = menu, .others = {rest, bar}};
    EXPECT_EQ(add.title(), "Add KOT printer");
    // Bar 1 has B to itself and Rest takes the others only by default, so A and C are proposed.
    EXPECT_EQ(list(add.initialStations()), "A,C");
    EXPECT_EQ(add.allStationsText(), "Every station without a printer of its own. Rest already does this, so it takes priority.");
    // Of A and B, only B is named by another printer. Rest printing A by default doesn't count as
    // a move.
    EXPECT_EQ(add.moving({{"A", "B"}}), QStringList("Bar (from Bar 1)"));
    EXPECT_EQ(list(PrinterFormRules{.menu = menu, .others = {bar}}.initialStations()), "all");
    // A preset wins over what is left; an edited printer, next, begins with its own stations.
    EXPECT_EQ(list(PrinterFormRules{.menu = menu, .others = {rest}, .preset = {{"C"}}}.initialStations()), "C");
    EXPECT_EQ(list(PrinterFormRules{.edited = bar, .menu = menu, .others = {rest}}.initialStations()), "B");
    const PrinterFormRules master{.edited = printer("M", PrinterRole::Master), .role = PrinterRole::Master, .menu = menu};
    EXPECT_EQ(master.title(), "Edit Master KOT printer");
    EXPECT_EQ(list(master.initialStations()), "all");
    EXPECT_EQ(master.initialKind(), PrinterKind::Network);
}

TEST(PrinterForm, SaysWhatToCorrect)
{
    const PrinterFormRules kot{.menu = menu}, billRules{.role = PrinterRole::Bill, .menu = menu};
    const auto typed = [](const QString &address) { return PrinterForm{.kind = PrinterKind::Network, .address = address}; };
    // Spaces around the address go, and port 9100 is added where none was typed; the next case
    // keeps its typed 9101.
    EXPECT_EQ(built(kot, typed(" 192.168.1.50 ")), "192.168.1.50:9100 | all | Kitchen printer");
    EXPECT_EQ(built(billRules, typed("till-2.local:9101")), "till-2.local:9101 | all | Bill printer");
    EXPECT_EQ(built(kot, typed(" ")), "Enter the printer's IP address, e.g. 192.168.1.50.");
    EXPECT_EQ(built(kot, typed("192.168.1.50:0")), "The port must be between 1 and 65535.");
    EXPECT_EQ(built(kot, typed("192.168.1.500")), "That does not look like an IP address. Enter it like 192.168.1.50.");
    EXPECT_EQ(built(kot, {}), "Pick a printer.");
    // An empty set is refused, while a missing one, as in the first case, passes as all stations.
    EXPECT_EQ(built(kot, {.picked = "AA:BB", .stations = StationIds()}), "Choose at least one station.");
    // "gone" is not on the menu and drops out. The others come back in id order, and the name is
    // made of theirs.
    EXPECT_EQ(built(kot, {.picked = "AA:BB", .stations = {{"C", "B", "gone"}}}), "AA:BB | B,C | Bar & Tandoor printer");
    EXPECT_EQ(built({.menu = menu, .asksForStations = false}, {.picked = "AA:BB", .stations = StationIds()}), "AA:BB |  | Kitchen printer") << "they are chosen next";

    // The form filled in below gives neither id nor drawer pin, so both must come over from the
    // edited printer. The name is made anew: "Counter" becomes "Bill printer".
    PrinterConfig edited = bill;
    edited.id = "P00001";
    edited.drawerPin = 5;
    const PrinterConfig saved = PrinterFormRules{.edited = edited, .role = PrinterRole::Bill, .menu = menu}.build({.kind = PrinterKind::Windows, .picked = "TM T82"});
    EXPECT_EQ(saved.id, "P00001");
    EXPECT_EQ(saved.drawerPin, 5);
    EXPECT_EQ(saved.name, "Bill printer");
}

TEST(PrinterSetup, SavingOneChangesTheOthers)
{
    OpenTx tx;
    PrinterConfig master = printer("M", PrinterRole::Master);
    master.masterKot = true;
    storePrinters(tx, "R1", {rest, bar, master});
    PrinterConfig added = printer("New", PrinterRole::Kot, {{"B", "C"}});
    savePrinter(tx, "R1", added);
    PrinterConfig newMaster = printer("M2", PrinterRole::Master);
    newMaster.masterKot = true;
    savePrinter(tx, "R1", newMaster);
    added.name = "Renamed";
    savePrinter(tx, "R1", added);
    const Printers now = storedPrinters(tx, "R1");
    ASSERT_EQ(now.size(), 5);
    // Bar 1 had only B, which New took. It must be left with an empty list: with none at all it
    // would take the remaining stations.
    EXPECT_EQ(now[1].stationIds, QStringList());
    EXPECT_FALSE(now[2].masterKot);
    EXPECT_EQ(now[3].name, "Renamed");
    EXPECT_TRUE(now[4].masterKot);
    // New was saved twice, the second time under another name, and is still listed once.
    EXPECT_EQ(recentPrinters(tx), QStringList({"net:New", "net:M2"}));
}

TEST(PrinterSetup, ATestPageShowsWhatWasSetUp)
{
    VirtualPrinter paper;
    PrinterConfig counter = bill;
    counter.address = paper.address();
    const auto transport = std::make_shared<PrinterTransport>();
    waitFor(sendPrinterTestPage(transport, counter, {.title = "अन्नपूर्णा", .website = "https://tillora.example", .menu = menu}));
    // Having sent the page doesn't mean the virtual printer has read it all, so the slip is parsed
    // only once it is idle.
    ASSERT_TRUE(spinUntil([&] { return !paper.isBusy(); }));
    const PrintedSlip slip = printedSlip(paper.jobs().value(0), 80);
    EXPECT_EQ(slip.faults, QStringList());
    EXPECT_EQ(slip.codes, QStringList("https://tillora.example"));
    EXPECT_TRUE(slip.text.contains("Bill printer - Wi-Fi / LAN\n80 mm - 48 characters a line\nAuto-cut on\n")) << slip.text.toStdString();
}

TEST(PrinterTexts, WarnOfStationsWithoutAPrinter)
{
    const auto warning = [](const Printers &printers) { return printerRoutingWarning(printers, menu).value_or("none").toStdString(); };
    EXPECT_EQ(warning({}), "none");
    EXPECT_EQ(warning({rest}), "none");
    EXPECT_EQ(warning({bar}), "No printer for Kitchen, Tandoor: their KOTs will not print.");
    // A bill printer stands in for stations without a KOT printer, so the warning no longer says
    // that tickets are lost but where they come out.
    EXPECT_EQ(warning({bill}), "Kitchen tickets print on the bill printer until you add a KOT printer.");
    EXPECT_EQ(warning({bill, bar}), "Kitchen, Tandoor print on the bill printer. Add them to a KOT printer.");
    EXPECT_EQ(warning({bill, printer("P", PrinterRole::Kot, {{"A", "C"}})}), "Bar prints on the bill printer. Add it to a KOT printer.");

    const auto stations = [](const PrinterConfig &of, const Printers &printers) { return printerStationsText(of, menu, printers).toStdString(); };
    const PrinterConfig second = printer("Second", PrinterRole::Kot), none = printer("None", PrinterRole::Kot, QStringList()), both = printer("Both", PrinterRole::Kot, {{"C", "A"}});
    EXPECT_EQ(stations(rest, {rest}), "All stations");
    EXPECT_EQ(stations(rest, {rest, bar}), "All other stations (Kitchen, Tandoor)");
    EXPECT_EQ(stations(rest, {rest, bar, both}), "None left: every station has a printer");
    // Of two printers without a list the earlier one wins, and the later one is not used.
    EXPECT_EQ(stations(second, {rest, second}), "Not used: Rest already takes all other stations");
    EXPECT_EQ(stations(both, {rest, both}), "Kitchen, Tandoor");
    EXPECT_EQ(stations(none, {none}), "No stations chosen");

    const auto address = [](PrinterKind kind, const QString &address) { return printerAddressText({.id = "P", .name = "P", .kind = kind, .address = address}); };
    EXPECT_EQ(address(PrinterKind::Network, "10.0.0.5:9100"), "10.0.0.5");
    EXPECT_EQ(address(PrinterKind::Network, "10.0.0.5:9101"), "10.0.0.5:9101");
    EXPECT_EQ(address(PrinterKind::BuiltIn, "pinelabs"), "Pine Labs built-in");
}

TEST(StationSetup, BeginsWithWhatItsPrintersCover)
{
    EXPECT_EQ(list(coveredKitchen({bar, printer("P", PrinterRole::Kot, {{"C"}})})), "B,C");
    // The bill printer takes what Bar 1 leaves, so nothing is uncovered.
    EXPECT_EQ(list(coveredKitchen({bar, bill})), "all");
    EXPECT_EQ(list(kitchenForMode(StationKots::Chosen, menu, {bar})), "B");
    EXPECT_EQ(list(kitchenForMode(StationKots::Chosen, menu, {})), "A");
    EXPECT_EQ(list(kitchenForMode(StationKots::None, menu, {bar})), "");

    // Left out, `kitchen` stands for all stations; the empty set in `nothing` stands for no KOTs.
    const PrintStation all{.id = "D", .name = "PC"}, two{.id = "D", .name = "PC", .bills = true, .kitchen = {{"B", "A"}}}, nothing{.id = "D", .name = "PC", .kitchen = StationIds()};
    EXPECT_EQ(uncoveredStations(all, menu, {bar}), QStringList({"Kitchen", "Tandoor"}));
    // The PC wants A and B, and Bar 1 prints B, which leaves Kitchen.
    EXPECT_EQ(uncoveredStations(two, menu, {bar}), QStringList("Kitchen"));
    EXPECT_EQ(printStationSummary(all, menu), "KOTs for all stations");
    EXPECT_EQ(printStationSummary(two, menu), "Bills · KOTs for Kitchen, Bar");
    EXPECT_EQ(printStationSummary(nothing, menu), "Nothing");
    EXPECT_EQ(kotsMode(nothing), StationKots::None);
}
