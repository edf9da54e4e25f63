/*
 * Checks the slips of the kitchen: the ticket of a station, the master ticket over several
 * stations, and the token that a guest takes along. kot() supplies a filled order that tests
 * alter, printed() renders it on 58 mm paper and decodes it, and menu supplies the stations for
 * splitByStation. The master ticket is given the result of that split together with the whole
 * order.
 */
#include "features/account/account.h"
#include "features/menu/menu_models.h"
#include "features/printing/escpos.h"
#include "features/printing/kot_ticket.h"
#include "features/printing/station_split.h"
#include "support/printer/printed_slip.h"
#include <QDateTime>
#include <gtest/gtest.h>

namespace {

const qint64 noon = QDateTime(QDate(2026, 3, 5), QTime(12, 0)).toSecsSinceEpoch();

Restaurant restaurant(const std::string &settings = "{}")
{
    return {.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
}

BillLine line(const QString &dishId, const QString &name, double qty = 1)
{
    return {.id = name, .dishId = dishId, .name = name, .qty = qty, .price = 100};
}

// The slip is decoded for the same 58 mm it was written for, which gives 32 columns, or 16 for
// letters of double width.
std::string printed(const std::function<void(EscPos &slip)> &write)
{
    EscPos slip({.mm = 58, .autoCut = true});
    write(slip);
    const PrintedSlip printed = printedSlip(slip.bytes(), 58);
    EXPECT_EQ(printed.faults, QStringList());
    return printed.text.toStdString();
}

// Has a quantity with a unit, a long name, a variant and notes, so that the parts of a ticket show
// up unless settings hide them. The caller gets its own copy to change.
KotSlip kot()
{
    KotSlip kot{.no = 14, .at = noon, .type = OrderType::DineIn, .lines = {line("D1", "Paneer Butter Masala with nuts", 12.5), line("D2", "Tea", 2)},
                .by = "Meena", .table = "T4", .token = 7, .note = "Serve together", .orderNote = "Birthday"};
    kot.lines[0].unit = "kg";
    kot.lines[1].variant = "Large";
    kot.lines[1].note = "No sugar";
    return kot;
}

// Tea has no station and takes Bar from its category, Naan names Tandoor itself, and Rice points
// to a station that is not in the menu. Kitchen is the default.
const Menu menu = Menu::fromJson(parseJsonObject(R"({"st":{"K":{"n":"Kitchen"},"B":{"n":"Bar"},"T":{"n":"Tandoor"}},"ds":"K",
    "c":{"C1":{"n":"Drinks","st":"B","o":1}},"d":{"D1":{"n":"Tea","c":"C1","p":1000},"D2":{"n":"Naan","st":"T","c":"C1","p":1000},"D3":{"n":"Rice","st":"gone","p":1}}})"));

}

TEST(KotTicket, TellsTheCookWhatToMake)
{
    // Names line up behind the widest quantity, "12.5kg x ", and wrapped names, variants and notes
    // start in the same column. Items counts lines, while Qty adds numbers whatever their unit:
    // 12.5 + 2 = 14.5.
    const std::string expected = R"(    MAIN KITCHEN
KOT #14 Table T4
      Token T007
          Part 1 of 2
--------------------------------
Dine-in      05/03/2026 12:00 PM
By: Meena
--------------------------------
12.5kg x Paneer Butter Masala
         with nuts
     2 x Tea
         Large
         >> No sugar
--------------------------------
Items: 2               Qty: 14.5
Note: Serve together
Order note: Birthday

)";
    EXPECT_EQ(printed([](EscPos &slip) { kotTicket(slip, restaurant(), kot(), {.station = "Main kitchen", .number = 1, .count = 2}); }), expected);

    const Restaurant brief = restaurant(R"({"rk":{"name":1,"type":0,"token":0,"table":0,"served":0,"notes":0,"onote":0,"time":0}})");
    const std::string shortest = printed([&](EscPos &slip) { kotTicket(slip, brief, kot()); });
    // The name comes first and is centred: (32 - 9) / 2 gives 11 spaces before it.
    EXPECT_EQ(shortest.find("Annapurna"), 11u);
    for (const char *hidden : {"Dine-in", "T007", "T4", "Meena", "No sugar", "Serve", "Birthday", "2026"})
        EXPECT_EQ(shortest.find(hidden), shortest.npos) << hidden;
}

TEST(KotTicket, ShoutsWhenSomethingChanged)
{
    KotSlip changed = kot();
    changed.type = OrderType::Takeaway;
    // The tag belongs to one line and prints below it between asterisks, while heading and details
    // stand in the box on top.
    changed.update = KotUpdate{.heading = "CHANGED", .details = {"Make these as below"}, .tags = {{"Tea", "was: with sugar"}}};
    const std::string slip = printed([&](EscPos &slip) { kotTicket(slip, restaurant(), changed); });
    const std::string line(32, '='), gone(32, 'X');
    // A takeaway order that still has a table says for which table to pack it, in a second box
    // below the change.
    EXPECT_TRUE(slip.starts_with(line + "\n        CHANGED \n      Make these as below\n" + line + '\n' + line + "\n       TAKEAWAY \n       Pack for table T4\n")) << slip;
    EXPECT_NE(slip.find("         ** was: with sugar **\n"), slip.npos);

    // Cancelling replaces the heading of the change but keeps its details, and the takeaway box
    // goes, since there is nothing left to pack.
    changed.cancelled = true;
    const std::string off = printed([&](EscPos &slip) { kotTicket(slip, restaurant(), changed); });
    EXPECT_TRUE(off.starts_with(gone + "\n ***CANCELLED***\n   Do not prepare these items\n      Make these as below\n" + gone + "\nKOT #14")) << off;
    EXPECT_EQ(off.find("TAKEAWAY"), off.npos);
}

TEST(KotTicket, StationsGetWhatTheyMake)
{
    // Naan comes first here, yet Kitchen leads the result. The line without a dish and the one
    // whose station is missing both go to the default station, in their order on the ticket.
    const QList<BillLine> lines{line("D2", "Naan"), line("D1", "Tea", 2), line("", "Quick dish"), line("D3", "Rice")};
    const QList<StationLines> stations = splitByStation(lines, menu);
    ASSERT_EQ(stations.size(), 3);
    EXPECT_EQ(stations[0], (StationLines{{"K", "Kitchen"}, {lines[2], lines[3]}}));
    EXPECT_EQ(stations[1], (StationLines{{"B", "Bar"}, {lines[1]}}));
    EXPECT_EQ(stations[2].station.name, "Tandoor");

    KotSlip all = kot();
    // The footer covers the order as a whole: 4 lines, and 1 + 2 + 1 + 1 = 5 pieces.
    all.lines = lines;
    const std::string slip = printed([&](EscPos &slip) { masterKotTicket(slip, restaurant(), all, stations); });
    EXPECT_TRUE(slip.starts_with("      MASTER KOT\nKOT #14 Table T4\n"));
    EXPECT_NE(slip.find("[ KITCHEN ]\n1 x Quick dish\n1 x Rice\n\n[ BAR ]\n2 x Tea\n\n[ TANDOOR ]\n1 x Naan\n"), slip.npos) << slip;
    EXPECT_NE(slip.find("Items: 4                  Qty: 5"), slip.npos);
}

TEST(KotTicket, GuestsGetATokenOfEachStation)
{
    const TokenSlip token{.token = 7, .at = noon, .billNumber = "INV-012", .type = OrderType::Takeaway, .lines = {line("D1", "Tea", 2)}, .station = "Bar"};
    // The last sentence has 33 characters for 32 columns and is broken into two lines of similar
    // length.
    const std::string expected = R"(           Annapurna
              BAR
           TOKEN
          T007
 Takeaway | 05/03/2026 12:00 PM
          Bill INV-012
          Copy 1 of 2
--------------------------------
2 x Tea
--------------------------------
       Collect when your
        token is called

)";
    EXPECT_EQ(printed([&](EscPos &slip) { tokenSlip(slip, restaurant(), token, 1, 2); }), expected);
    // A token printed without copy numbers has no copy line.
    EXPECT_EQ(printed([&](EscPos &slip) { tokenSlip(slip, restaurant(), token); }).find("Copy"), std::string::npos);
}
