/*
 * Checks what PrintService puts on which printer and what it reports when a printer or a station
 * is missing. A test adds printers to a list, stores the list so that the service can find it,
 * prints, and reads the slips back as text. The slips stay on the virtual printers during a test,
 * so texts that are looked for twice also turn up from earlier prints.
 */
#include "features/billing/bill_math.h"
#include "features/menu/menu_models.h"
#include "features/printing/print_service.h"
#include "features/printing/slip_layout.h"
#include "support/device.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

// Dosa belongs to the default station, tea to the bar and naan to the tandoor. Prices are in
// hundredths: 12000 prints as 120. "o" gives the order on the test prints: tea, dosa, naan.
const Menu menu = Menu::fromJson(parseJsonObject(R"({"st":{"K":{"n":"Kitchen"},"B":{"n":"Bar"},"T":{"n":"Tandoor"}},"ds":"K","c":{},
    "d":{"D1":{"n":"Dosa","p":12000,"o":2},"D2":{"n":"Tea","st":"B","p":1000,"o":1},"D3":{"n":"Naan","st":"T","p":3000,"o":3}}})"));

Restaurant restaurant(const std::string &settings = "{}")
{
    return {.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
}

// The ids have to be in the menu, as the result of find() is used without a check.
KotSlip kot(const QStringList &dishIds)
{
    KotSlip kot{.no = 14};
    for (const QString &id : dishIds)
        kot.lines.append({.id = id, .dishId = id, .name = menu.dishes.find(id)->name});
    return kot;
}

struct Printing : ::testing::Test {
    Device till{QUrl("http://127.0.0.1:1")};
    VirtualPrinter paper[3];
    Printers printers;
    std::shared_ptr<PrintService> service = till.get<PrintService>();

    // The reference points into the list and holds only until the next add(), so callers change
    // the printer in the same statement.
    PrinterConfig &add(int number, PrinterRole role, const std::optional<QStringList> &stations = {})
    {
        printers.append({.id = QString::number(number), .name = "Printer " + QString::number(number), .role = role, .stationIds = stations,
                         .address = number < 3 ? paper[number].address() : "127.0.0.1:1"});
        return printers.last();
    }
    // The service reads the stored printers. A change to the list counts for it only after this.
    void keep()
    {
        till.run([this](Tx &tx) { storePrinters(tx, "R1", printers); });
    }
    // The lines of all slips that a printer has printed by now which hold one of these texts.
    std::string linesOn(int number, const QStringList &texts)
    {
        EXPECT_TRUE(spinUntil([&] { return !paper[number].isBusy(); }));
        QStringList found;
        for (const QByteArray &job : paper[number].jobs()) {
            // One job can hold several slips, so it is split before the lines are searched.
            for (const PrintedSlip &slip : printedSlips(job, 80)) {
                for (const QString &line : slip.text.split('\n')) {
                    if (std::ranges::any_of(texts, [&](const QString &text) { return line.contains(text); }))
                        found << line.simplified();
                }
            }
        }
        return found.join(" / ").toStdString();
    }
};

const QStringList kotParts{"KITCHEN", "BAR", "TANDOOR", "MASTER", "Part", "Items"};

}

TEST_F(Printing, EachStationGetsItsKot)
{
    add(0, PrinterRole::Kot, {{"K"}});
    // Without stations it takes what printer 0 doesn't name: the bar and the tandoor.
    add(1, PrinterRole::Kot);
    add(2, PrinterRole::Bill).masterKot = true;
    keep();
    // With "st" at 0 the dishes of one printer share one slip instead of getting one for each
    // station. That makes 1 for the kitchen, 1 for tea and naan together and 1 Master KOT, 3 in
    // all.
    EXPECT_EQ(waitFor(service->kot(restaurant(R"({"kot":{"st":0}})"), menu, KotPrint::all(kot({"D2", "D1", "D3"})))), PrintReport{.printed = 3});
    EXPECT_EQ(linesOn(0, kotParts), "KITCHEN / Part 1 of 2 / Items: 1 Qty: 1");
    EXPECT_EQ(linesOn(1, kotParts), "Part 2 of 2 / Items: 2 Qty: 2");
    EXPECT_EQ(linesOn(2, kotParts), "MASTER KOT / [ KITCHEN ] / [ BAR ] / [ TANDOOR ] / Items: 3 Qty: 3");

    // Only the lines to print have two stations, which gives two slips. Whether there is a Master
    // KOT depends on the whole KOT, which is just the tea here.
    EXPECT_EQ(waitFor(service->kot(restaurant(), menu, {.kot = kot({"D2"}), .lines = kot({"D2", "D3"}).lines})).printed, 2);   // the whole has one station: no master
    EXPECT_EQ(linesOn(1, {"BAR", "TANDOOR"}), "BAR / TANDOOR");
    KotSlip cancelled = kot({"D2"});
    cancelled.cancelled = true;
    // One slip for the bar and one for the Master printer, which listed number 14 in the first
    // print. The next number was never on it, so only the bar's slip remains.
    EXPECT_EQ(waitFor(service->kot(restaurant(), menu, KotPrint::all(cancelled))).printed, 2) << "the Master printer has the KOT that it was on";
    ++cancelled.no;
    EXPECT_EQ(waitFor(service->kot(restaurant(), menu, KotPrint::all(cancelled))).printed, 1) << "but not this one";
}

TEST_F(Printing, ProblemsAreToldAndCostNothingElse)
{
    // Each dish meets another case: the dosa prints, the tea goes to a printer that is off, and
    // the naan has no printer.
    add(0, PrinterRole::Kot, {{"K"}});
    add(3, PrinterRole::Kot, {{"B"}});
    keep();
    QStringList events;
    QObject::connect(service.get(), &PrintService::finished, service.get(), [&](const QString &id, const std::optional<QString> &problem) { events << id + (problem ? " failed" : ""); });
    const QString unreachable = "Printer 3: Could not reach the printer at 127.0.0.1:1. Check it is on and on the same Wi-Fi.";
    const KotReport report = waitFor(service->kot(restaurant(), menu, KotPrint::all(kot({"D1", "D2", "D3"}))));
    // Only printer 3 counts as failed. That no printer takes the tandoor is a problem, too, but
    // there is no printer to name.
    EXPECT_EQ(report, (PrintReport{.printed = 1, .problems = {"No printer for Tandoor. Tell the kitchen: 1 Naan of KOT #14.", unreachable}, .failed = {"3"}}));
    // What is missing can be printed as it stands: the naan without a printer comes first, then
    // the tea that failed. The whole KOT goes along for the texts, and no Master KOT is asked for.
    EXPECT_EQ(report.missing, (KotPrint{.kot = kot({"D1", "D2", "D3"}), .lines = kot({"D3", "D2"}).lines, .master = false}));
    // The printers may finish in any order.
    events.sort();
    EXPECT_EQ(events, QStringList({"0", "3 failed"}));
    // Now printer 3 has the bar and the tandoor, two slips that both fail. The problem is reported
    // once for the printer and not once for each slip.
    printers.last().stationIds.reset();      // it now has two stations, and a slip for each
    keep();
    EXPECT_EQ(waitFor(service->kot(restaurant(), menu, KotPrint::all(kot({"D2", "D3"})))).problems, QStringList(unreachable));
    // Only a printer that has printed is remembered as recent, and that may be stored a little
    // later than the report, hence the wait.
    ASSERT_TRUE(spinUntil([&] { return till.run(&recentPrinters) == QStringList("net:" + paper[0].address()); }));

    const QString none = "No bill printer on this device. Add one in More → Printers.";
    EXPECT_EQ(waitFor(service->bill(restaurant(), {})), PrintReport{.problems = {none}});
    EXPECT_EQ(waitFor(service->onBillPrinter("R1", [](EscPos &) {})), PrintReport{.problems = {none}});
    // Unlike the bill, tokens without a bill printer are no problem: the report stays empty.
    EXPECT_EQ(waitFor(service->tokens(restaurant(), menu, {.token = 1, .billNumber = "1", .lines = kot({"D1"}).lines})), PrintReport());
    EXPECT_EQ(waitFor(service->openDrawer("R1")), "No cash drawer on this device. Set one up in More → Hardware.");
    EXPECT_EQ(waitFor(service->check("R1")).problems, (QMap<QString, QString>{{"3", "Printer 3: not reachable. Check it is on and on the same Wi-Fi."}}));

    printers = {};
    add(0, PrinterRole::Bill);
    keep();
    // An exception while the slip is being written ends up in the report with its text and doesn't
    // reach the caller.
    EXPECT_EQ(waitFor(service->onBillPrinter("R1", [](EscPos &) { throw std::runtime_error("no figures"); })),
              PrintReport{.problems = {"Printer 0: Printing failed (no figures)"}});
}

TEST_F(Printing, TheFirstBillPrinterPrintsWhatGuestsGet)
{
    add(0, PrinterRole::Bill);
    add(1, PrinterRole::Bill).drawerPin = 5;
    keep();
    const TokenSlip token{.token = 7, .billNumber = "INV-1", .lines = kot({"D1", "D2"}).lines};
    // Two stations with two copies each make 4 slips. All come from the first bill printer, and
    // the copies of a station follow one another.
    EXPECT_EQ(waitFor(service->tokens(restaurant(R"({"tok":{"cp":2}})"), menu, token)).printed, 4);
    EXPECT_EQ(linesOn(0, {"KITCHEN", "BAR", "Copy"}), "KITCHEN / Copy 1 of 2 / KITCHEN / Copy 2 of 2 / BAR / Copy 1 of 2 / BAR / Copy 2 of 2");
    EXPECT_EQ(waitFor(service->openDrawer("R1")), std::nullopt);
    EXPECT_EQ(linesOn(1, {""}), "");
    // The drawer hangs on the second bill printer, the one with a pin, so the kick goes there and
    // not to the first.
    EXPECT_EQ(paper[1].jobs(), QByteArrayList{EscPos::drawerKick(5)});
}

TEST_F(Printing, TestPrintsShowTheRestaurantsOwnDishes)
{
    add(0, PrinterRole::Bill);
    add(1, PrinterRole::Kot, {{"T"}});
    // Passes the printer itself, so nothing has to be stored with keep() here.
    const auto sample = [&](int printer, const Menu &dishes, const TestPrint &test) { return waitFor(service->sample(printers[printer], restaurant(R"({"upi":{"ac":"upi1"}})"), dishes, test)); };
    EXPECT_EQ(sample(0, menu, {.by = "Ravi", .upiAccount = "upi1", .upiId = "annapurna@okbank"}), std::nullopt);
    // The first dish is taken twice: 2 x 10 + 120 + 30 makes the 170 to pay.
    EXPECT_EQ(linesOn(0, {"x1", "x2", "No:", "by:", "UPI", "Thank"}),
              "Bill No: INV-001 " + slipDay(till.now / 1000).toStdString() + " / Token: T001 Billed by: Ravi / Tea x2 10 20 / Dosa x1 120 120 / Naan x1 30 30 / Paid by UPI / "
              "Scan to pay Rs.170 with UPI / Thank you! Visit again.");
    EXPECT_EQ(sample(1, menu, {}), std::nullopt);
    // A printer for the tandoor shows only the dish of its own station, again twice as the first
    // one.
    EXPECT_EQ(linesOn(1, {"TANDOOR", "Items", "Order"}), "TANDOOR / Items: 1 Qty: 2 / Order note: Test print");
    // Even an empty menu gives a test print with three dishes, in quantities of 2 + 1 + 1 = 4.
    EXPECT_EQ(sample(1, Menu::empty(), {.master = true}), std::nullopt);
    EXPECT_EQ(linesOn(1, {"MASTER", "Items: 3"}), "MASTER KOT / Items: 3 Qty: 4");
}
