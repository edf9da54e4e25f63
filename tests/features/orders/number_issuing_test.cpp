/*
 * Checks the numbers given to KOTs, tokens and invoices. KOTs and tokens count by business day and
 * must go on above whatever is known from stored documents, heard changes and the server, while
 * other days stay out of it. Invoices belong to the series letter of the device and start again by
 * the period in the settings. The tests store such evidence, take the next number and compare, so
 * an expected value often depends on those taken before it.
 */
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "core/errors/errors.h"
#include "features/billing/billing_settings.h"
#include "features/orders/bill_documents.h"
#include "features/orders/number_issuing.h"
#include "features/orders/server_docs.h"
#include "support/open_tx.h"
#include <QUuid>
#include <gtest/gtest.h>

namespace {

constexpr qint64 today = 20260501, yesterday = 20260430;

struct Numbers : ::testing::Test {
    // Noon of the day under test, in milliseconds, well away from the midnight that separates two
    // days.
    Clock clock{[this] { return (midnight + 12 * 3600) * 1000; }};
    OpenTx tx{clock};
    qint64 midnight = dayDate(int(today)).startOfDay().toSecsSinceEpoch();

    qint64 kot(qint64 day = today) { return takeKot(tx, "R1", day); }
    void store(const char *kind, const QString &json) { putDoc(tx, "R1", kind, "1", json.toStdString()); }
    void storeBillWithToken(const char *id, qint64 token)
    {
        JsonObject data{{"f", 1}, {"dy", today}};
        // With 0 the field is left out, as for a bill that has no token.
        if (token > 0)
            data["tk"] = token;
        storeBill(tx, "R1", id, data, 1);
    }
};

}

TEST_F(Numbers, KotsGoOnAboveTheHighestSeenAnywhere)
{
    EXPECT_EQ(kot(yesterday), 1);
    EXPECT_EQ(kot(yesterday), 2);
    // The pair is a day and the highest number known for it. 41 for yesterday leaves today
    // starting at 1; 41 for today makes the next one 42.
    setValue(tx, "orders.kotsrv.R1", "[20260430,41]");
    EXPECT_EQ(kot(), 1) << "a new day";
    setValue(tx, "orders.kotsrv.R1", "[20260501,41]");
    EXPECT_EQ(kot(), 42);

    // Number 60 was sent a second before midnight and belongs to yesterday, while 50 at midnight
    // counts, giving 51. The text "99" and the entry without a time are passed over.
    store("run", QStringLiteral(R"({"o":1,"k":[[60,%1],[50,%2],["99",%2],[98]]})").arg(midnight - 1).arg(midnight));
    EXPECT_EQ(kot(), 51);
    const QString cart = R"({"at":%1,"kh":[["L1","D1","Tea",1,0,0,0,%2]],"i":[["L2","D1","Tea",1,0,0,0,0],["L3"]]})";
    // The cart's time is in milliseconds, and one before midnight keeps its 90 out: 51 is followed
    // by 52. At midnight exactly, 60 counts and gives 61.
    store("hold", cart.arg(midnight * 1000 - 1).arg(90));
    EXPECT_EQ(kot(), 52);
    store("hold", cart.arg(midnight * 1000).arg(60));
    EXPECT_EQ(kot(), 61);
    // The KOT's own time in "kt" goes before the time of the cart, so this 90 is not today's.
    store("hold", QStringLiteral(R"({"at":%1,"kt":{"90":%2},"kh":[["L1","D1","Tea",1,0,0,0,90]]})").arg(midnight * 1000).arg(midnight * 1000 - 1));
    EXPECT_EQ(kot(), 62) << "yesterday's KOT, whose cart was put aside again today";
    const JsonObject heard{{"k", "run"}, {"op", "kot"}, {"doc", "T1"}, {"dy", today}, {"no", 70}};
    ordersOverlay().add(tx, "R1", {{.id = "1", .dev = "till 2", .data = heard}});
    EXPECT_EQ(kot(), 71);
    // The highest number counts, not the last in the list: 80 leads to 81. The bill of yesterday
    // below, with 120, changes nothing.
    storeBill(tx, "R1", "counter", {{"f", 1}, {"dy", today}, {"k", {79, 80, 54}}}, 1);   // told of by another device's bill alone
    EXPECT_EQ(kot(), 81);
    storeBill(tx, "R1", "old", {{"f", 1}, {"dy", yesterday}, {"k", {120}}}, 1);
    EXPECT_EQ(kot(), 82);
}

TEST_F(Numbers, AnEarlierDayDoesNotBringTodaysKotsAgain)
{
    EXPECT_EQ(kot(), 1);
    EXPECT_EQ(kot(), 2);
    // Going back a day does not start again at 1, which would repeat numbers of today; both days
    // share one run here.
    EXPECT_EQ(kot(yesterday), 3);
    EXPECT_EQ(kot(), 4);
}

TEST_F(Numbers, AClockFarAheadCostsNoLaterDayItsFirstKot)
{
    EXPECT_EQ(kot(yesterday), 1);
    EXPECT_EQ(kot(yesterday), 2);
    constexpr qint64 ahead = 20310101;
    EXPECT_EQ(kot(ahead), 1);
    store("run", QStringLiteral(R"({"o":1,"k":[[1,%1]]})").arg(dayDate(ahead).startOfDay().toSecsSinceEpoch()));
    // Yesterday goes on from its own 2, untouched by the day far ahead, and today still gets its
    // 1.
    EXPECT_EQ(kot(yesterday), 3);
    EXPECT_EQ(kot(), 1);
    EXPECT_EQ(kot(), 2);
    setValue(tx, "orders.kot.R1", R"({"d":20310101,"n":7})");   // as earlier versions kept it
    // The old form knows a single day, which lies ahead, so today goes on from its 7; tomorrow
    // starts afresh.
    EXPECT_EQ(kot(), 8);
    EXPECT_EQ(kot(today + 1), 1);
}

TEST_F(Numbers, TokensGoOnAboveThoseOfAllBillsOfTheDay)
{
    EXPECT_EQ(takeToken(tx, "R1", yesterday), 1);
    storeBillWithToken("a", 3);
    storeBillWithToken("b", 9);
    storeBillWithToken("c", 0);
    // The highest token is 9, though the bill stored last has none.
    EXPECT_EQ(takeToken(tx, "R1", today), 10);
    storeBillWithToken("d", 14);   // another device's
    storeBillWithToken("e", 12);
    EXPECT_EQ(takeToken(tx, "R1", today), 15);
}

TEST_F(Numbers, NoTwoGuestsAreCalledByOneNumber)
{
    // A till with its own data. Both tills share the clock and differ in their letter and in the
    // bills they have heard of, so a number given twice would show a clash between devices that
    // are out of touch.
    struct Till {
        Clock clock;
        QString letter;
        OpenTx tx{clock};
        QList<qint64> tokens = {};

        JsonObject sell()
        {
            setValue(tx, "orders.series.R1", QStringLiteral(R"({"l":"%1","n":1})").arg(letter));
            tokens << takeToken(tx, "R1", today);
            const JsonObject bill{{"f", 1}, {"dy", today}, {"tk", tokens.last()}, {"sr", {jsonText(letter), tokens.size()}}, {"c", clock.seconds()}};
            hear(bill);
            return bill;
        }
        void hear(const JsonObject &bill) { storeBill(tx, "R1", QUuid::createUuid().toString(), bill, 1); }
    };
    qint64 now = clock.milliseconds();
    const Clock shared{[&now] { return now; }};
    Till a{shared, "A"}, b{shared, "B"};
    b.hear(a.sell());
    a.hear(b.sell());
    for (int rush = 0; rush < 5; ++rush) {                  // neither knows of the other's yet
        const JsonObject ofA = a.sell(), ofB = b.sell();
        a.hear(ofB), b.hear(ofA);
    }
    // Each till has sold six times by now, twelve tokens in all, so at most two numbers were
    // skipped.
    EXPECT_LE(std::max(a.tokens.last(), b.tokens.last()), 14) << "hardly any is left out";
    for (int sale = 0; sale < 6; ++sale) {                  // and for an hour neither hears of the other
        now += 10 * 60'000;
        a.sell(), b.sell();
    }
    QList<qint64> all = a.tokens + b.tokens;
    std::ranges::sort(all);
    // After sorting, equal numbers stand side by side, so finding no such pair means there are no
    // duplicates.
    EXPECT_EQ(std::ranges::adjacent_find(all), all.end());
    QList<qint64> cooking;                                  // for guests who pay later, each at the till that knows of them
    for (int guest = 0; guest < 5; ++guest)
        cooking << takeKot(a.tx, "R1", today, {}, false) << takeKot(b.tx, "R1", today, {}, false);
    std::ranges::sort(cooking);
    EXPECT_EQ(std::ranges::adjacent_find(cooking), cooking.end());
    now += 3 * 3'600'000;
    a.sell(), a.sell();
    // After three hours without a sale of the other till, numbers need not be left for it, and the
    // step is 1 again.
    EXPECT_EQ(a.tokens.last() - a.tokens[a.tokens.size() - 2], 1) << "the other till rests";
}

TEST_F(Numbers, InvoicesWaitForTheSeriesOfThisDevice)
{
    const QDateTime noon = clock.now();
    EXPECT_EQ(seriesLetter(tx, "R1"), std::nullopt);
    EXPECT_THROW(takeNumber(tx, "R1", {}, noon), ValidationException);
    // The failed attempt must not leave a series behind that was never given to this device.
    EXPECT_EQ(getValue(tx, "orders.series.R1"), std::nullopt);
    // "n" is the last number given, so the next is 12, written with three digits as 012.
    setValue(tx, "orders.series.R1", R"({"l":"B","n":11})");
    EXPECT_EQ(takeNumber(tx, "R1", {}, noon), (InvoiceNumber{"INV-B/012", "B", 12}));
    EXPECT_EQ(takeNumber(tx, "R1", {}, noon).number, 13);
    EXPECT_EQ(seriesLetter(tx, "R1"), "B");
}

// The data file came back from a backup, and the bills made since from the server.
TEST_F(Numbers, InvoicesGoOnAboveTheBillsThatAreThere)
{
    const QDateTime noon = clock.now();
    const auto bill = [&](const char *id, const char *letter, qint64 number, const QDateTime &time) -> JsonObject {
        return {{"k", "order"}, {"id", id}, {"seq", 9}, {"data", {{"f", 1}, {"sr", {letter, number}}, {"c", time.toSecsSinceEpoch()}}}};
    };
    const auto comes = [&](const JsonArray &bills) {
        const Json docs(bills);
        storeServerDocs(tx, "R1", &docs);
    };
    // Noon is on 1 May 2026. By financial year, 41 from April counts and gives 42; by month only
    // 12 does, giving 13; without a restart, 70 from last year counts too, giving 71. Series A
    // with 99 belongs to another device.
    for (const auto &[settings, next] : {std::pair(R"({"inv":{"rst":"fy"}})", 42), {R"({"inv":{"rst":"m"}})", 13}, {R"({"inv":{"rst":"n"}})", 71}, {"{}", 71}}) {
        replaceRestaurants(tx, {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .v = 1, .settings = settings}});
        const NumberFormat format = BillingSettings::of(Restaurant::fromRow(*restaurantRow(tx, "R1"))).numberFormat;
        static_cast<Tx &>(tx).run("DELETE FROM docs");
        // The count starts at 0 again for each setting, as it would after a backup that knows
        // nothing of the newer bills.
        setValue(tx, "orders.series.R1", R"({"l":"B","n":0})");
        EXPECT_EQ(takeNumber(tx, "R1", format, noon).number, 1);
        comes({bill("a", "B", 12, noon), bill("b", "B", 41, noon.addDays(-20)), bill("c", "A", 99, noon), bill("d", "B", 70, noon.addYears(-1))});
        EXPECT_EQ(takeNumber(tx, "R1", format, noon).number, next) << settings;
        setValue(tx, "orders.series.R1", R"({"l":"B","n":1,"fy":"2627"})");   // as earlier versions kept it
        EXPECT_EQ(takeNumber(tx, "R1", format, noon).number, next) << settings;
    }
}

// Of two tills abroad the owner finds out in January that the year was preset to start in April.
TEST_F(Numbers, AYearThatStartsInAnotherMonthGivesNoNumberTwice)
{
    setValue(tx, "orders.series.R1", R"({"l":"B","n":0})");
    // On 3 January 2027 the year starts in January, but number 2 was given the day before in that
    // same year, so 3 follows, not 1. On 2 April 2028 it is 7, above the 6 of 31 March. A restart
    // at 1 comes on 1 April 2028 and 1 January 2029, when the new year holds no number yet.
    const struct { const char *starts; QDate day; qint64 number; } bills[] = {
        {"4", {2026, 12, 30}, 1}, {"4", {2027, 1, 2}, 2}, {"1", {2027, 1, 3}, 3}, {"1", {2027, 4, 1}, 4}, {"4", {2027, 4, 2}, 5},   // and back
        {"4", {2028, 3, 31}, 6}, {"4", {2028, 4, 1}, 1}, {"1", {2028, 4, 2}, 7}, {"1", {2029, 1, 1}, 1}};
    // The series is kept from one step to the next, so the order of the rows matters.
    for (const auto &[starts, day, number] : bills) {
        replaceRestaurants(tx, {{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .v = 1, .settings = std::string(R"({"inv":{"rst":"fy","fym":)") + starts + "}}"}});
        const NumberFormat format = BillingSettings::of(Restaurant::fromRow(*restaurantRow(tx, "R1"))).numberFormat;
        EXPECT_EQ(takeNumber(tx, "R1", format, QDateTime(day, QTime(12, 0))).number, number) << day.toString().toStdString();
    }
}
