/*
 * Checks how print work finds the device that can print it and how that work is stored. Stations
 * and jobs are read from JSON documents and written back, so the tests compare whole strings, key
 * order included. Routing is tested on plain values. One test then runs the same types through a
 * device's database, where stations sit on board "prs" and jobs on board "pj". Helpers turn routes
 * and documents into short strings to keep each expectation on one line.
 */
#include "core/db/key_values.h"
#include "features/orders/boards.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_jobs.h"
#include "features/printing/print_stations.h"
#include "support/device.h"
#include <gtest/gtest.h>

namespace {

// The name doubles as id here. Leaving out kitchen gives a station that takes any kitchen station,
// unlike an empty set, which takes none.
PrintStation station(const QString &name, bool bills, const std::optional<StationIds> &kitchen = {})
{
    return {.id = name, .name = name, .bills = bills, .kitchen = kitchen};
}

// Passing {} gives an empty optional, a printer for every kitchen station, while {{"K"}} limits it
// to K.
PrinterConfig kotPrinter(const std::optional<QStringList> &stations)
{
    return {.id = "P", .name = "P", .role = PrinterRole::Kot, .stationIds = stations, .address = "1"};
}

// "Bar: B,T; here: K"
std::string text(const KotRoutes &routes)
{
    const auto list = [](const StationIds &ids) { return QStringList(ids.begin(), ids.end()).join(','); };
    QStringList parts;
    for (const auto &[to, kitchen] : routes.routes)
        parts << to.name + ": " + list(kitchen);
    return (parts << "here: " + list(routes.here)).join("; ").toStdString();
}

std::string rewritten(const std::string &document)
{
    const auto station = PrintStation::fromDoc("D1", *parseJson(document));
    return station ? writeJson(station->toDoc(7)) : "no station";
}

}

TEST(PrintStations, KeepTheirStoredForm)
{
    EXPECT_EQ(rewritten(R"({"n":"Counter PC","b":1,"k":["S2","S1"],"at":5})"), R"({"n":"Counter PC","b":1,"k":["S1","S2"],"at":7})");
    // Only the number 1 switches bills on, so true comes back as 0, and "*" absorbs the ids listed
    // beside it.
    EXPECT_EQ(rewritten(R"({"n":"Counter PC","b":true,"k":["S1","*"]})"), R"({"n":"Counter PC","b":0,"k":["*"],"at":7})");
    EXPECT_EQ(rewritten(R"({"n":"Bills only","b":1,"k":[]})"), R"({"n":"Bills only","b":1,"k":[],"at":7})");
    EXPECT_EQ(rewritten(R"({"b":1,"k":[]})"), "no station");
    EXPECT_EQ(rewritten(R"({"n":"X","k":"*"})"), "no station");
}

TEST(PrintStations, EachKotFindsItsPrinter)
{
    const PrintStation all = station("All", true), bar = station("Bar", false, {{"B"}}), barToo = station("Bar 2", true, {{"B", "T"}});
    const QStringList kitchen{"K", "B", "T"};
    // A station that names a kitchen station goes before one that takes everything: K stays on the
    // own printer, B goes to Bar, and only the unclaimed T falls to All.
    EXPECT_EQ(text(kotRoutes({.printers = {kotPrinter({{"K"}})}, .others = {all, bar}}, kitchen)), "Bar: B; All: T; here: K");
    EXPECT_EQ(text(kotRoutes({.printers = {kotPrinter({})}, .others = {all}}, kitchen)), "here: B,K,T");
    // The preferred station wins over both the own printer and Bar, but only for what it lists, so
    // K stays here.
    EXPECT_EQ(text(kotRoutes({.printers = {kotPrinter({})}, .others = {all, bar, barToo}, .preferred = "Bar 2"}, kitchen)), "Bar 2: B,T; here: K");
    EXPECT_EQ(text(kotRoutes({}, kitchen)), "here: B,K,T");
    EXPECT_EQ(text(kotStationsFor({.others = {bar}}, {"B", "K"})), "Bar: B; here: K");
    // Unlike kotRoutes, kotStationsFor passes over the own printer: K goes to All although a
    // printer here lists it. In the case above, K stays here only because no other station takes
    // it.
    EXPECT_EQ(text(kotStationsFor({.printers = {kotPrinter({{"K"}})}, .others = {all, bar}}, {"B", "K"})), "Bar: B; All: K; here: ");

    const auto billStation = [](const PrintPlaces &places) { return places.billStation() ? places.billStation()->name : "none"; };
    EXPECT_EQ(billStation({.others = {all, bar, barToo}}), "All");
    EXPECT_EQ(billStation({.others = {all, bar, barToo}, .preferred = "Bar 2"}), "Bar 2");
    // A preferred station that prints no bills is passed over for one that does.
    EXPECT_EQ(billStation({.others = {all, bar}, .preferred = "Bar"}), "All");
    EXPECT_EQ(billStation({.others = {bar}}), "none");
}

TEST(PrintStations, SeeEachOtherAndSendJobs)
{
    Device till(QUrl("http://127.0.0.1:1"));
    till.holdTokens();
    const auto stations = till.get<PrintStations>();
    const auto places = [&] { return till.run([&](Tx &tx) { return PrintPlaces::of(tx, "R1"); }); };
    const auto board = [&](const char *kind) { return till.run([&](Tx &tx) { return boardNow(tx, "R1", kind); }); };

    waitFor(stations->registerStation("R1", station("Counter", true)));
    EXPECT_EQ(board("prs").size(), 1u);
    EXPECT_TRUE(places().others.isEmpty());   // never a station for itself
    // These writes stand in for two other devices. D3 is written last but must come first below,
    // since stations are sorted by name.
    waitFor(till.get<OrdersRepository>()->putBoard("R1", "prs", "D2", station("bar", false).toDoc(1)));
    waitFor(till.get<OrdersRepository>()->putBoard("R1", "prs", "D3", station("Attic", true).toDoc(1)));
    ASSERT_EQ(places().others.size(), 2);
    EXPECT_EQ(places().others[0].name, "Attic");

    // The sender name is one character too long, so the stored "fr" is cut to 60. The job's "to"
    // is D3, the id of the board document, not the station's name.
    waitFor(stations->send("R1", places().others[0], PrintJobType::Bill, {{"id", "B1"}}, QString(61, 'x')));
    const JsonObject job = board("pj").begin()->value().as_object();
    EXPECT_EQ(writeJson(job), R"({"t":"b","to":"D3","at":1800000000000,"fr":")" + std::string(60, 'x') + R"(","p":{"id":"B1"}})");
    waitFor(stations->unregisterStation("R1"));
    // Only the own entry goes; those of D2 and D3 stay.
    EXPECT_EQ(board("prs").size(), 2u);
}

TEST(PrintJobs, ArriveAsTheyWereSent)
{
    const BillLine line{.id = "L1", .dishId = "D1", .name = "चाय", .qty = 2, .price = 1000, .note = "hot"};
    BillSlip bill{.bill = {.id = "B1", .number = "INV-1", .seriesLetter = "A", .type = OrderType::Delivery, .createdAt = 1'800'000'000, .lines = {line},
                           .payments = {{"cash", 2000}}, .total = 2000, .billedBy = Actor{"U1", "Ravi"}, .pending = true}};
    // The first round trip leaves the optional parts unset, the second fills them, so both absence
    // and presence must survive.
    EXPECT_EQ(billFromPayload(billJobPayload(bill)), bill);
    bill.accountNames = {{"cash", "Cash"}};
    bill.upiId = "a@b";
    bill.payUrl = "https://pay";
    bill.feedbackUrl = "https://rate";
    bill.loyalty = SlipLoyalty{.earned = 5, .used = 20, .points = 85};
    bill.delivery = SlipDelivery{.address = "Flat 12"};
    bill.reprint = true;
    const JsonObject payload = billJobPayload(bill);
    EXPECT_EQ(billFromPayload(payload), bill);
    // Loyalty is stored by position as used, earned, points, so earned 5 and used 20 appear as
    // 20,5. Values that are not set keep their place as null.
    EXPECT_EQ(writeJson(payload.at("ly")), "[20,5,85,null]");
    EXPECT_EQ(writeJson(payload.at("dl")), R"([null,"Flat 12",null])");
    EXPECT_FALSE(billFromPayload(parseJsonObject(R"({"id":"B1","d":{"n":"an order that runs on"}})")));

    KotSlip kot{.no = 14, .at = 1'800'000'000, .type = OrderType::Takeaway, .lines = {line}, .by = "Ravi", .customer = "Asha", .table = "T4", .token = 7,
                .note = "n", .orderNote = "o", .cancelled = true, .reprint = true, .update = KotUpdate{.heading = "CHANGED", .details = {"d"}, .tags = {{"L1", "was: cold"}}}};
    EXPECT_EQ(kotFromPayload(kotJobPayload(kot, "TABLE")), kot);
    // The table id travels beside the slip: KotSlip has the table's name, and reading the slip
    // back does not need "tid".
    EXPECT_EQ(textAt(kotJobPayload(kot, "TABLE"), "tid"), "TABLE");
    // Stored times are milliseconds and the slip holds whole seconds, so 5000.9 becomes 5. An
    // unreadable line or a table of the wrong type is dropped without losing the slip.
    EXPECT_EQ(kotFromPayload(parseJsonObject(R"({"no":1,"at":5000.9,"l":["?"],"tb":4})")), (KotSlip{.no = 1, .at = 5}));
    EXPECT_FALSE(kotFromPayload(parseJsonObject(R"({"no":1,"l":[]})")));
}

TEST(PrintJobs, SayWhatIsOnPaperAndKeepWhatTheyDoNotKnow)
{
    const auto dishes = [](const QList<BillLine> &lines) {
        QString names;
        for (const BillLine &line : lines)
            names += line.name;
        return names.toStdString();
    };
    // "later", "more" and {"new":1} are keys the reader does not know, at three depths. The time
    // 5123 does not fit whole seconds, so it survives only if the stored value is kept rather than
    // rebuilt from the slip.
    const std::string slip = R"("t":"k","to":"D2","at":5000,"fr":"Om","p":{"no":4,"at":5123,"ty":"d","tb":"T1","l":[["1","D","Tea",1,100,0,0,4,{"new":1}],["2","N","Naan",1,100,0,0,4]],"tid":"T1","more":2})";
    const struct { std::string state, onPaper, missing; bool master; } cases[] = {
        {"", "", "TeaNaan", true},
        {R"(,"left":["2"],"ms":0)", "Tea", "Naan", false},
        {R"(,"left":[],"ms":1)", "TeaNaan", "", true},
        {R"(,"left":["2"],"ms":1,"s":"d","pd":7000,"pn":"Bar")", "TeaNaan", "", false},
    };
    for (const auto &[state, onPaper, missing, master] : cases) {
        const std::string document = R"({"later":[1],)" + slip + state + '}';
        auto job = PrintJob::fromDoc("J1", *parseJson(document));
        ASSERT_TRUE(job);
        EXPECT_EQ(dishes(job->linesOnPaper()), onPaper) << state;
        EXPECT_EQ(dishes(job->notOnPaper().lines), missing) << state;
        EXPECT_EQ(job->notOnPaper().master, master) << state;
        EXPECT_EQ(writeJson(job->toDoc()), document);
        // The table occurs twice in the document, as "tb" and "tid", so both fields must change to
        // match the replaced text.
        job->tableId = job->kot->table = "T2";
        const QString moved = QString::fromStdString(document).replace("T1", "T2");
        EXPECT_EQ(writeJson(job->toDoc()), moved.toStdString()) << "nothing else of the slip changes";
    }
    EXPECT_FALSE(PrintJob::fromDoc("J1/told", *parseJson(R"({"at":5})")));
}
