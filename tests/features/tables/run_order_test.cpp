/*
 * Reads running orders from their compact JSON and checks what RunOrder makes of them: the fields,
 * the lines that part bills leave over, and the total once a bill is printed. The tests get their
 * orders from orderOf and compare lines as short texts, so a failure shows which line is off.
 */
#include "features/tables/run_order.h"
#include <gtest/gtest.h>

namespace {

RunOrder orderOf(const char *json)
{
    return RunOrder::fromJson(parseJson(json).value()).value();
}

QStringList shown(const QList<BillLine> &lines)
{
    QStringList texts;
    for (const BillLine &line : lines)
        texts << QStringLiteral("%1×%2 KOT%3").arg(line.id).arg(line.qty).arg(line.kotNo);
    return texts;
}

QList<qint64> timesOf(const QList<Kot> &kots)
{
    QList<qint64> times;
    for (const Kot &kot : kots)
        times << kot.at;
    return times;
}

}

TEST(RunOrder, IsReadWhole)
{
    // Entries that are too short, such as KOT [5], held H2 and bill B2, are dropped while their
    // neighbours stay. Numbers turn into text in "by" and in a bill's number, but not in "jn".
    // Line a stands twice in B1, and the last amount, 0.5, counts.
    const RunOrder order = orderOf(R"({"o":1777600000.9,"by":["U1",7],"nt":"birthday","cu":["C1","Asha"],"jn":["T2",5],
        "k":[[3,1777600010,["U2","Ravi"],[["a","D1","Tea",2,1500,0,0,3]],"",3],[4,null,null,[],"soon",1],[5]],
        "hl":[["H1",1777600020,["U1","Om"],[["b","D1","Tea",1,1500,0,0,0]],"later"],["H2"]],
        "bl":[["B1",17,[["a",1],["a",0.5],["b"]]],["B2","18"]],"pr":["B9","INV-009",9000,null],
        "ks":{"a":3,"b":1,"c":2,"d":4,"e":0},"kp":{"3":1777600011,"x":1},"pk":[3,3.0,"4"]})");
    RunOrder expected{.no = 1777600000, .by = {"U1", "7"}};
    const BillLine tea{.id = "a", .dishId = "D1", .name = "Tea", .qty = 2, .price = 1500, .kotNo = 3};
    BillLine later = tea;
    later.id = "b", later.qty = 1, later.kotNo = 0;
    expected.kots = {{.no = 3, .at = 1777600010, .by = {"U2", "Ravi"}, .lines = {tea}, .takeaway = true},
                     {.no = 4, .note = "soon", .addedToBill = true}};
    expected.note = "birthday";
    expected.customer = BillCustomer{"C1", "Asha"};
    expected.joined = {"T2"};
    expected.parts = {{.billId = "B1", .billNo = "17", .qty = {{"a", 0.5}}}};
    expected.printed = PrintedBill{.billId = "B9", .billNo = "INV-009", .total = 9000};
    expected.held = {{.hid = "H1", .at = 1777600020, .by = {"U1", "Om"}, .lines = {later}, .note = "later"}};
    expected.printedKots = {3};
    expected.billedKots = QList<qint64>{3, 3};
    // Stored 1 is ready, 2 served and 3 cooking, so the numbers don't follow the order of the
    // work. 0 and 4 leave no entry.
    expected.statuses = {{"a", LineStatus::Cooking}, {"b", LineStatus::Ready}, {"c", LineStatus::Served}};
    EXPECT_EQ(order, expected);
    EXPECT_EQ(order.statusOf("d"), LineStatus::Queued);
}

TEST(RunOrder, LosesOnlyWhatIsMalformed)
{
    const RunOrder order = orderOf(R"({"o":1,"by":5,"k":[7,[1,2,3,[[1,"","",1,1,0,0,0],["a","","",1,100,0,0,0]]],["x",0,0,0]],"nt":5,"cu":[1,2],
        "jn":5,"hl":{},"bl":5,"pr":[1],"ks":[],"kp":5,"pk":5})");
    // The line itself ends in 0 but shows KOT1, the number of the KOT that holds it.
    EXPECT_EQ(shown(order.unbilledLines()), (QStringList{"a×1 KOT1"}));
    EXPECT_EQ(order.kots.size(), 2);
    EXPECT_EQ(std::tuple(order.customer, order.printed, order.billedKots), std::tuple(std::nullopt, std::nullopt, std::nullopt));
}

TEST(RunOrder, KnowsWhichTablesAreTaken)
{
    // T3 is left out although its "o" is a number, because its "to" is neither text nor null.
    const TableStates states = tableStates(parseJsonObject(
        R"({"T1":{"o":5},"T2":{"to":"T1"},"T3":{"to":5,"o":5},"T4":{"o":"5"},"T5":null,"T6":[],"T7":{"to":null,"o":6}})"));
    EXPECT_EQ(states, (TableStates{{"T1", RunningTable{{.no = 5}}}, {"T2", JoinedTable{"T1"}}, {"T7", RunningTable{{.no = 6}}}}));
}

TEST(RunOrder, LeavesWhatPartBillsHaveNotTaken)
{
    const RunOrder order = orderOf(R"({"o":1,"k":[
        [2,10,[],[["a","D1","Tea",3,1000,5,0,2],["b","D2","Cake",2,1000,0,0,2],["c","D3","Rice",2,1000,0,0,2]]],
        [1,20,[],[["d","D4","Dal",0.5,999,0,0,1],["e","D5","Roti",1.25,1000,0,0,1]]]],
        "bl":[["B1","1",[["a",1],["b",1.9996]]],["B2","2",[["a",1],["c",1.999]]]]})");
    // Amounts count in thousandths: b has 2 − 1.9996 = 0.0004 left and is gone, c has 2 − 1.999 =
    // 0.001 and stays.
    EXPECT_EQ(shown(order.unbilledLines()), (QStringList{"a×1 KOT2", "c×0.001 KOT2", "d×0.5 KOT1", "e×1.25 KOT1"}));
    EXPECT_EQ(order.kotNos(), (QList<qint64>{1, 2}));
    EXPECT_EQ(order.itemCount(), 4);
    EXPECT_EQ(order.unbilledAmount(), 1000 + 1 + 500 + 1250);
    // The 5 in line a adds 5 percent of the 1000 that is left of it, which is 50.
    EXPECT_EQ(order.expectedTotal(Rounding::Off), 2751 + 50);
    EXPECT_EQ(order.currentTotal(Rounding::Nearest), 2800);
}

TEST(RunOrder, AddsWhatCameAfterThePrintedBill)
{
    // Left without its closing brace, which each case adds after its own fields.
    const std::string kots = R"({"o":1,"k":[[3,30,[],[["c","","",1,300,0,0,3]]],[3,10,[],[["a","","",1,100,0,0,3]]],)"
                             R"([4,20,[],[["b","","",1,200,0,0,4]]]])";
    // With "pk" [3,4] only the 300 of second 30 comes on top: 250 + 300 = 550. Without "pk" the
    // KOTs of seconds 20 and 30 do: 250 + 200 + 300 = 750.
    struct { const char *printed; bool later; qint64 total; } cases[] = {
        {"}", false, 600},
        {R"(,"pr":["B","1",250,20],"pk":[3,4,3]})", false, 250},
        {R"(,"pr":["B","1",250,20],"pk":[3,4]})", true, 550},    // the older of the two KOTs 3 is on the bill
        {R"(,"pr":["B","1",250,20],"pk":[]})", true, 850},
        {R"(,"pr":["B","1",250,20]})", true, 750},               // by time alone: the same second counts as after
        {R"(,"pr":["B","1",250,31]})", false, 250},
    };
    for (const auto &c : cases) {
        const RunOrder order = orderOf((kots + c.printed).c_str());
        EXPECT_EQ(order.kotsAfterPrint(), c.later) << c.printed;
        EXPECT_EQ(order.currentTotal(Rounding::Off), c.total) << c.printed;
    }
    EXPECT_EQ(timesOf(kotsNotBilled(orderOf((kots + "}").c_str()).kots, {3})), (QList<qint64>{30, 20}));
}
