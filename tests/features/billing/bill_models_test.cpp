#include "features/billing/bill_models.h"
#include <gtest/gtest.h>

namespace {

Bill read(const std::string &text)
{
    return Bill::fromData("B1", parseJsonObject(text), 1).value();
}

// The stored bill with one more member.
std::string with(const std::string &member)
{
    return R"({"f":1,"n":"INV-001",)" + member + "}";
}

std::string written(const Json &value)
{
    return writeJson(value, WholeNumbers::AsIntegers);
}

const std::string shortest = R"({"f":1,"n":"","sr":["",0],"t":"b","dy":0,"c":0,"s":"p","i":[],"tt":0})";

const std::string full =
    R"({"f":1,"n":"INV-B/012","sr":["B",12],"t":"v","dy":20260501,"tk":7,"c":1777600000,"x":1777600100,"s":"r","nt":"no onion",)"
    R"("i":[["B1","D1","Thali",1.5,20000,5,0,3,{"u":"kg"}]],"a":[["o","p",10,"Festival",0,"R1"]],"p":[["cash",5000],["credit",22000]],)"
    R"("cr":10000,"cu":["C1","Asha","","12 MG Road"],"tt":27000,"ro":-50,"tb":"T4","tid":"AB12","cp":["U1","Ravi"],"k":[3,4],"pt":1,)"
    R"("ly":[27,0],"wa":2000,"pf":{"i":"Z1","n":"Zomato","o":"4471","c":22},"tp":{"a":500,"ac":"cash"},)"
    R"("eh":[[1777600050,"U1","Ravi",[["tt",26000,27000]]]],"st":{"I1":0.3,"I2":2},"ol":[["pay_1",5000,"upi","cash"]]})";

}

TEST(Bill, IsWrittenAsItWasRead)
{
    EXPECT_EQ(written(read(shortest).toData()), shortest);
    EXPECT_EQ(written(read(full).toData()), full);
    EXPECT_EQ(read(written(read(full).toData())), read(full));

    JsonReader reader;
    const auto outlivesItsText = Bill::fromStored("B1", reader.readObject(full), 1);
    reader.readObject(shortest);
    EXPECT_EQ(outlivesItsText, read(full));
}

TEST(Bill, LeavesToOthersWhatTheyWrite)
{
    const std::string stored = with(R"("s":"v","by":["U1","Ravi"],"ed":[2,1777600000,"U2","Asha"],)"
                                    R"("vd":[1777600001,"U3","Om","Wrong table"],"ol":[["a",1,"b","c"]])");
    const Bill bill = read(stored);
    EXPECT_EQ(bill.status, BillStatus::Voided);
    EXPECT_EQ(bill.billedBy, (Actor{"U1", "Ravi"}));
    EXPECT_EQ(std::tuple(bill.editCount, bill.editedAt, bill.editedBy), std::tuple(2, 1777600000, Actor{"U2", "Asha"}));
    EXPECT_EQ(std::tuple(bill.voidedAt, bill.voidedBy, bill.voidReason), std::tuple(1777600001, Actor{"U3", "Om"}, QString("Wrong table")));

    JsonObject data = bill.toData();
    EXPECT_EQ(data["s"], "p");
    for (const char *key : {"by", "ed", "vd"})
        EXPECT_FALSE(data.contains(key)) << key;

    data.erase("ol");
    const JsonObject kept = Bill::keepServerMembers(data, parseJsonObject(stored));
    EXPECT_EQ(written(kept.at("by")) + written(kept.at("ed")) + written(kept.at("ol")),
              R"(["U1","Ravi"][2,1777600000,"U2","Asha"][["a",1,"b","c"]])");
    data["ol"] = JsonArray{JsonArray{"new", 2, "b", "c"}};
    EXPECT_EQ(Bill::keepServerMembers(data, parseJsonObject(stored)).at("ol"), data["ol"]);
}

TEST(Bill, PassesOverWhatHasNotTheForm)
{
    const Bill bill = read(with(R"("sr":"A","t":"x","s":"x","c":"1","x":"1","i":[5,["L1"],["L1","","",1,1,0,0,0]],"a":[[1]],
        "p":[["cash",1,2],[1,1],["cash","1"],["cash",5.9]],"cu":["C1"],"ly":[1,2,3],"k":["1",2.0],"pt":true,"st":{"I1":"1","I2":1},
        "eh":[[1,"","",[]],[1,"U1","",[[],[5],["nt",null,"a"],7]],["1","","",[]]],"ol":[["a",1,"b"],["a",1,"b","c","d"]],
        "ed":[1],"vd":[],"cp":["U1"],"tp":7,"pf":{})"));
    Bill expected{.id = "B1", .number = "INV-001", .seriesLetter = ""};
    expected.lines = {BillLine{.id = "L1", .dishId = "", .name = "", .price = 1}};
    expected.payments = {{"cash", 5}};
    expected.kotNos = {2};
    expected.stockUse = {{"I2", 1}};
    expected.edits = {{.at = 1}, {.at = 1, .changes = {JsonArray{"nt", nullptr, "a"}}}};
    expected.onlinePayments = {{"a", 1, "b", "c"}};
    expected.editCount = 1;
    expected.seq = 1;
    EXPECT_EQ(bill, expected);
}

TEST(Bill, ThatCanNotBeReadCostsOnlyItself)
{
    for (const char *member : {R"("n":5)", R"("sr":[1])", R"("dy":"1")", R"("i":{})", R"("i":[[1,"","",1,1,0,0,0]])", R"("p":5)", R"("tt":"5")",
                               R"("st":[])", R"("k":7)", R"("cu":[1,2])", R"("by":[1,2])", R"("vd":[1,"","",4])", R"("wa":[])"}) {
        EXPECT_THROW(read(with(member)), JsonProblem) << member;
        EXPECT_EQ(Bill::fromStored("B1", parseJsonObject(with(member)), 1), std::nullopt) << member;
    }
    for (const char *text : {"{}", R"({"f":2})", R"({"f":"1"})", "[]", "", "{\"f\":1"})
        EXPECT_EQ(Bill::fromStored("B1", parseJsonObject(text), 1), std::nullopt) << text;
    EXPECT_TRUE(Bill::fromStored("B1", {{"f", 1.0}}, 0)->pending);
    EXPECT_FALSE(Bill::fromStored("B1", {{"f", 1}}, 5)->pending);
}

TEST(Bill, CutsTheNamesInItsHistory)
{
    const auto kept = [](const QString &name) { return textOf(BillEdit{.at = 1, .actor = Actor{"U1", name}}.toJson().at(2)); };
    EXPECT_EQ(kept(QString(70, 'a')), QString(60, 'a'));
    EXPECT_EQ(kept(QString(59, 'a') + "😀"), QString(59, 'a'));
}

TEST(Bill, CountsTheTipWithThePayments)
{
    const BillTip tip{.amount = 500, .account = "cash"};
    EXPECT_EQ(paymentsWithTip({{"cash", 5000}}, tip), (Payments{{"cash", 5500}}));
    EXPECT_EQ(paymentsWithTip({{"cash", 1000}, {"cash", 2000}}, tip), (Payments{{"cash", 1500}, {"cash", 2000}}));
    EXPECT_EQ(paymentsWithTip({{"dcard", 5000}}, tip), (Payments{{"dcard", 5000}, {"cash", 500}}));
    EXPECT_EQ(paymentsWithTip({{"cash", 5000}}, tip.withAccount()), (Payments{{"cash", 5000}}));
    EXPECT_EQ(paymentsWithTip({}, std::nullopt), Payments());
}

TEST(Bill, IsSettledByItsPayments)
{
    EXPECT_EQ(settledBy({{"credit", 0}, {"cash", 800}}), BillStatus::Paid);
    EXPECT_EQ(settledBy({{"cash", 800}, {"credit", 1}}), BillStatus::Credit);
    EXPECT_EQ(settledBy({}), BillStatus::Paid);

    Bill unpaid = read(full);
    unpaid.status = BillStatus::Unpaid;
    unpaid.seq = 9;
    Bill expected = unpaid;
    expected.status = BillStatus::Credit;
    expected.payments = {{"credit", 27000}};
    expected.savedAt = 1777700000;
    expected.cashReceived.reset();
    expected.tip.reset();
    expected.seq = 0;
    EXPECT_EQ(unpaid.settledWith({{"credit", 27000}}, 1777700000, {}, {}), expected);
}

TEST(Bill, SumsUpADay)
{
    const auto bill = [](qint64 total, BillStatus status = BillStatus::Paid) {
        return Bill{.id = "B", .number = "1", .seriesLetter = "", .status = status, .total = total};
    };
    EXPECT_EQ(summarise(QList{bill(1001), bill(5000, BillStatus::Voided)}), (BillSummary{.average = 1001, .count = 1, .sum = 1001}));
    EXPECT_EQ(summarise(QList{bill(100), bill(101)}), (BillSummary{.average = 101, .count = 2, .sum = 201}));
    EXPECT_EQ(summarise(QList<Bill>()), BillSummary());
}

TEST(Bill, IsLabelledByItsApp)
{
    EXPECT_EQ(read(full).typeLabel(), "Zomato #4471");
    EXPECT_EQ(read(with(R"("t":"d")")).typeLabel(), "Dine-in");
    EXPECT_EQ(read(with(R"("i":[["L1","","",1.5,1,0,0,0],["L2","","",2,1,0,0,0]])")).qtyCount(), 3.5);
}
