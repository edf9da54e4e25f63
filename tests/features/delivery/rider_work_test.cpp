// What a rider has to do, takes at doors and hands over.
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/errors/errors.h"
#include "features/data/records.h"
#include "features/delivery/door_collection.h"
#include "features/delivery/rider_duties.h"
#include "features/delivery/rider_trips.h"
#include "features/delivery/riders.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

// One rider's evening in a single transaction, with a second rider whose deliveries must not mix
// with his. The clock reads `now` anew each time, so a test moves time on by changing that field.
struct RiderDay : ::testing::Test {
    Clock clock{[this] { return now; }};
    OpenTx tx{clock};
    qint64 now = QDateTime(QDate(2027, 1, 15), QTime(20, 0)).toMSecsSinceEpoch();
    const Actor ravi{"ravi", "Ravi"}, asha{"asha", "Asha"};

    void SetUp() override
    {
        // The account belongs to a rider through its user, not its id or name. The second one is
        // the till that receives what he hands over.
        putRecord(tx, "R1", MoneyAccount{.id = "CASHRV", .kind = AccountKind::Rider, .name = "Cash with Ravi", .user = "ravi"});
        putRecord(tx, "R1", MoneyAccount{.id = "cash", .kind = AccountKind::Cash, .name = "Cash"});
    }
    // The delivery is written in the given state directly, without going through the steps. Token
    // and amounts are the same for each, since these tests tell deliveries apart by id.
    void give(const char *id, DeliveryStatus status, QMap<QString, qint64> times, const Actor &rider)
    {
        putDelivery(tx, "R1", {.id = id, .status = status, .rider = rider, .token = 7, .total = 50000, .due = 50000, .times = std::move(times)});
    }
    qint64 balance(const char *account) { return recordWith<MoneyAccount>(tx, "R1", account)->balance; }
    // There has to be a duty document for ravi already, or the dereference fails.
    RiderDuty duty() { return *RiderDuty::fromJson("ravi", boardDocNow(tx, "R1", "rdr", "ravi")); }
    // The trip is the order the rider chose; left empty, the order comes from the deliveries
    // alone.
    RiderDeliveries mine(const QStringList &trip = {}) { return riderDeliveries(deliveriesNow(tx, "R1"), "ravi", clock.now(), trip); }
};

std::string idsOf(const QList<Delivery> &deliveries)
{
    QStringList ids;
    for (const Delivery &delivery : deliveries)
        ids << delivery.id;
    return ids.join(' ').toStdString();
}

}

TEST_F(RiderDay, HasWhatIsReadyFirstAndDropsInTheOrderOfTheTrip)
{
    // 21 hours before 20:00 is 23:00 of the day before, near enough to catch a plain 24-hour
    // window.
    const qint64 at = now / 1000, yesterday = at - 21 * 3600;
    give("late", DeliveryStatus::Assigned, {{"a", at - 900}}, ravi);
    give("ready", DeliveryStatus::Assigned, {{"a", at - 60}, {"k", at - 30}}, ravi);
    give("A", DeliveryStatus::PickedUp, {{"p", at - 500}}, ravi);
    give("B", DeliveryStatus::PickedUp, {{"p", at - 900}}, ravi);
    give("lost", DeliveryStatus::PickedUp, {{"p", at - 990}}, ravi);
    give("done", DeliveryStatus::Delivered, {{"d", at - 10}}, ravi);
    give("back", DeliveryStatus::Failed, {{"f", at - 5}}, ravi);
    give("old", DeliveryStatus::Delivered, {{"d", yesterday}}, ravi);
    give("hers", DeliveryStatus::Assigned, {}, asha);
    // "A" goes before "B" although it was picked up later, as the trip says so. "gone" matches no
    // delivery and is skipped, and "lost", which the trip doesn't name, goes last despite the
    // earliest pick-up. What is ready comes before what was assigned earlier.
    const RiderDeliveries all = mine({"A", "gone", "B"});
    EXPECT_EQ(idsOf(all.toPickUp), "ready late");
    EXPECT_EQ(idsOf(all.onTheWay), "A B lost");
    EXPECT_EQ(idsOf(all.done), "back done");
    EXPECT_EQ(all.deliveredToday(), 1) << "what came back isn't delivered, yesterday isn't today";
    // With 240 minutes the day ends at 04:00: at 01:00 the evening's list still shows, at 05:00 it
    // is empty.
    const QDateTime midnight = clock.now().date().addDays(1).startOfDay();
    for (const auto &[hours, shown] : {std::pair(1, "back done"), {5, ""}})
        EXPECT_EQ(idsOf(riderDeliveries(deliveriesNow(tx, "R1"), "ravi", midnight.addSecs(hours * 3600), {}, 240).done), shown) << "who ends at one reads what they collected";
}

TEST_F(RiderDay, ATripGoesOnBehindTheStopsUnderWay)
{
    // A stored value that isn't a list must count as an empty trip and not stop the rider from
    // starting.
    setValue(tx, "rider.trip.R1", R"({"no":"list"})");
    for (const char *id : {"A", "B", "C"})
        give(id, DeliveryStatus::Assigned, {}, ravi);
    give("hers", DeliveryStatus::Assigned, {}, asha);
    startTrip(tx, "R1", "ravi", {"A"});
    // A second start adds behind the first stops and keeps the order given, C before B.
    startTrip(tx, "R1", "ravi", {"C", "B"});
    EXPECT_EQ(storedTrip(tx, "R1"), (QStringList{"A", "C", "B"}));
    // A failed delivery leaves its place in the trip, so starting it again can't put it back in
    // front.
    deliveryStep(tx, "R1", "A", DeliveryStatus::Failed, {});
    startTrip(tx, "R1", "ravi", {"A"});
    EXPECT_EQ(storedTrip(tx, "R1"), (QStringList{"C", "B", "A"})) << "out again, it is the last";
    // He can't start what is assigned to somebody else.
    EXPECT_THROW(startTrip(tx, "R1", "ravi", {"hers"}), ValidationException);

    // Without the stored trip the order falls back to the pick-up times. A, B and C share one
    // second and so come by id, no longer as C B A.
    setValue(tx, "rider.trip.R1", {});       // he goes on with a new phone
    // One minute on, so that "0" gets a later pick-up time. Its id would otherwise sort it first,
    // and the test would show nothing about time.
    now += 60'000;
    give("0", DeliveryStatus::Assigned, {}, ravi);
    startTrip(tx, "R1", "ravi", {"0"});
    EXPECT_EQ(idsOf(mine(storedTrip(tx, "R1")).onTheWay), "A B C 0") << "picked up later, dropped later";
}

TEST_F(RiderDay, EndsWithNothingLeftToBring)
{
    // The phone is stored before he is on duty and has to survive the change of duty, which also
    // finds his account.
    keepRidersPhone(tx, "R1", "ravi", "+919876543210");
    changeDuty(tx, "R1", ravi, true);
    EXPECT_TRUE(duty().onDuty);
    EXPECT_EQ(duty().phone, "+919876543210");
    EXPECT_EQ(duty().account, "CASHRV");
    give("A", DeliveryStatus::Assigned, {}, ravi);
    // An assigned delivery still has to be brought, so he can't go off duty until it is delivered.
    EXPECT_THROW(changeDuty(tx, "R1", ravi, false), ValidationException);
    deliveryStep(tx, "R1", "A", DeliveryStatus::Delivered, {});
    changeDuty(tx, "R1", ravi, false);
    EXPECT_FALSE(duty().onDuty);
    // An empty number doesn't erase the one already kept.
    keepRidersPhone(tx, "R1", "ravi", "");
    EXPECT_EQ(duty().phone, "+919876543210") << "off duty nobody calls them";
    // Spaces, dashes and +91 are removed, and exactly ten digits must remain. With a leading 0
    // there are eleven, which gives nothing rather than a guess.
    for (const auto &[typed, digits] : {std::pair("+91 98765 43210", "9876543210"), {"98765-43210", "9876543210"}, {"09876543210", ""}, {"", ""}})
        EXPECT_EQ(tenDigits(typed), digits) << typed;
}

TEST_F(RiderDay, CashThatIsShortStaysAndWhatIsOverGoesIn)
{
    // His balance before, the cash counted, then what is left with him and what is in the till
    // afterwards.
    struct Case {
        qint64 held, counted, left, inTill;
    };
    // If 5000 of 50000 is missing, it stays on his account. If 2000 is over, all 52000 goes into
    // the till and his account stops at 0 instead of -2000. A balance already below 0 isn't
    // changed by the 1000 he brings.
    for (const Case &c : {Case{50000, 45000, 5000, 45000}, {50000, 50000, 0, 50000}, {50000, 52000, 0, 52000}, {-3000, 1000, -3000, 1000}}) {
        // Both accounts are written anew, so the balances of one case don't run into the next. The
        // history isn't reset, which is why the newest entry is looked at.
        putRecord(tx, "R1", MoneyAccount{.id = "CASHRV", .kind = AccountKind::Rider, .name = "Cash with Ravi", .user = "ravi", .balance = c.held});
        putRecord(tx, "R1", MoneyAccount{.id = "cash", .kind = AccountKind::Cash, .name = "Cash"});
        takeRidersCash(tx, "R1", ravi, {c.held}, c.counted, asha);
        EXPECT_EQ(std::pair(balance("CASHRV"), balance("cash")), std::pair(c.left, c.inTill)) << c.held << " held, counted " << c.counted;
        EXPECT_EQ(duty().history.back().expected, c.held);
    }
    EXPECT_FALSE(duty().onDuty) << "handing over cash puts nobody on duty";
    changeDuty(tx, "R1", ravi, true);
    // Four handovers from the cases above and 21 from here make 25. The newest 20 are kept,
    // counted 2 to 21, so the first one left is 2.
    for (int i = 1; i <= 21; ++i)
        takeRidersCash(tx, "R1", ravi, {balance("CASHRV")}, i, asha);
    EXPECT_TRUE(duty().onDuty);
    EXPECT_EQ(duty().history.size(), 20);
    EXPECT_EQ(duty().history.front().counted, 2) << "the oldest goes";
    changeDuty(tx, "R1", ravi, false);
    EXPECT_EQ(duty().history.size(), 20) << "the evening ends, and its record stays";
    // This document brings only its own entry. The stored history has to be merged with it rather
    // than replaced, and the later time makes it the newest of again 20.
    putDuty(tx, "R1", {.uid = "ravi", .history = {{.handedAt = now / 1000 + 5, .counted = 7}}});
    EXPECT_EQ(std::pair(duty().history.size(), duty().history.back().counted), std::pair(qsizetype(20), 7LL)) << "from a phone that had heard of none";
}

TEST_F(RiderDay, AtTheCounterThoseOnDutyComeFirst)
{
    // Joseph is known by his account alone, so his name is what follows "Cash with".
    const RiderAccounts accounts{{"joseph", {.id = "J", .kind = AccountKind::Rider, .name = "Cash with Joseph", .user = "joseph"}}};
    // The name in the list passed below wins over the one in the duty: "Suresh" replaces "Old
    // name", while ravi isn't in that list and keeps his own. Arif has neither duty nor account
    // and still gets a row.
    const RiderDuties duties{{"ravi", {.uid = "ravi", .onDuty = true, .name = "ravi"}}, {"suresh", {.uid = "suresh", .onDuty = true, .name = "Old name"}}};
    give("A", DeliveryStatus::PickedUp, {}, ravi);
    QStringList rows;
    for (const RiderRow &row : riderRows(accounts, deliveriesNow(tx, "R1"), duties, {{"suresh", "Suresh"}, {"arif", "Arif"}}))
        rows << row.name + ' ' + QString::number(row.out);
    EXPECT_EQ(rows, (QStringList{"ravi 1", "Suresh 0", "Arif 0", "Joseph 0"}));

    // 50000 expected less 45000 counted is 5000 paise, shown as 50 short.
    RiderDuty duty{.uid = "ravi", .history = {{.handedAt = now / 1000, .expected = 50000, .counted = 45000, .by = asha}}};
    const auto money = [](qint64 paise) { return QString::number(paise / 100); };
    EXPECT_EQ(lastHandoverText(duty, money), QStringLiteral("Last handover 8:00 PM · 450 · 50 short · to Asha"));
}

TEST(DoorCollection, TakesJustWhatIsDue)
{
    const DoorCollection all{.due = 25000, .cashAccount = "RV", .upiAccount = "upi", .otherAccount = "bank"};
    // Works on a copy, so `all` keeps its accounts and due amount for each case.
    const auto with = [&all](CollectMode mode, std::optional<qint64> received = {}, std::optional<qint64> cashPart = {}) {
        DoorCollection chosen = all;
        chosen.mode = mode;
        chosen.received = received;
        chosen.cashPart = cashPart;
        return chosen;
    };
    struct Case {
        DoorCollection chosen;
        Payments payments;                   // none: there is a problem
        std::optional<qint64> cash = {};
        qint64 change = 0;
    };
    DoorCollection noCash = with(CollectMode::Cash), noUpi = with(CollectMode::Upi), nothing = with(CollectMode::Cash);
    noCash.cashAccount.clear();
    noUpi.upiAccount.clear();
    nothing.due = 0;
    // Cash without a received amount means exactly what is due, and 24999 is one paisa short. In a
    // split UPI takes the rest, 25000 - 10000 = 15000, so a cash part of 25000 is a problem
    // because nothing is left for UPI. The last three fail for a missing account or nothing due.
    const std::vector<Case> cases{
        {with(CollectMode::Cash, 30000), {{"RV", 25000}}, 30000, 5000},
        {with(CollectMode::Cash), {{"RV", 25000}}, 25000},
        {with(CollectMode::Cash, 24999), {}},
        {with(CollectMode::Upi), {{"upi", 25000}}},
        {with(CollectMode::Split, {}, 10000), {{"RV", 10000}, {"upi", 15000}}, 10000},
        {with(CollectMode::Split, {}, 25000), {}},
        {with(CollectMode::Split), {}},
        {with(CollectMode::Other), {{"bank", 25000}}},
        {noCash, {}}, {noUpi, {}}, {nothing, {}},
    };
    for (const Case &c : cases) {
        SCOPED_TRACE(&c - cases.data());
        // A problem is expected exactly where no payments are listed, and those cases end here,
        // before a payment is asked for.
        EXPECT_EQ(c.chosen.problem().isEmpty(), !c.payments.isEmpty());
        if (!c.chosen.problem().isEmpty())
            continue;
        EXPECT_EQ(c.chosen.payment().payments, c.payments);
        EXPECT_EQ(c.chosen.payment().cashReceived, c.cash);
        EXPECT_EQ(c.chosen.change(), c.change);
    }
}
