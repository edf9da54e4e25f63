/*
 * Covers which account holds a rider's cash, who is offered for a delivery, in which order stops
 * are made, and how steps and payments act on a delivery that changed meanwhile. Accounts, riders
 * and stops are chosen by fixed rules that don't depend on the order of input, save for stops
 * without a pin and trips without a start. The last fixture goes through the transaction: each act
 * reads the delivery as it is now, queued changes included, and is refused if what it relied on no
 * longer holds.
 */
#include "features/account/account.h"
#include "features/data/records.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/rider_choice.h"
#include "features/delivery/trip_order.h"
#include "support/open_tx.h"
#include "core/errors/errors.h"
#include <gtest/gtest.h>

namespace {

const LatLng restaurant{18.5, 73.8};
// 111.195 km make one degree of latitude. Moving along the meridian only, distances come out as
// given, and a negative one lies south.
constexpr double km = 1 / 111.195;           // in degrees of latitude

LatLng north(double distance)
{
    return {restaurant.lat + distance * km, restaurant.lng};
}

MoneyAccount riderAccount(const char *id, const char *rider, bool archived = false, bool deleted = false)
{
    return {.id = id, .kind = AccountKind::Rider, .archived = archived, .user = rider, .deleted = deleted};
}

QStringList idsOf(const QList<Delivery> &deliveries)
{
    QStringList ids;
    for (const Delivery &delivery : deliveries)
        ids << delivery.id;
    return ids;
}

// Gives the message of a refusal, or "done" if there was none. Other exceptions pass through and
// fail the test.
std::string refusalOf(auto act)
{
    try {
        act();
    } catch (const ValidationException &refusal) {
        return refusal.message.toStdString();
    }
    return "done";
}

}

TEST(RiderAccountsTest, AllDevicesChooseTheSameOne)
{
    ById<MoneyAccount> accounts;
    // Z has the greatest id but is archived, so among A, B and C the last one wins. Joe's account
    // is deleted and the till is no rider's, which leaves two riders with an account.
    for (const MoneyAccount &account : {riderAccount("B", "ravi"), riderAccount("C", "ravi"), riderAccount("Z", "ravi", true), riderAccount("A", "ravi"),
                                        riderAccount("D", "om", true), riderAccount("E", "joe", false, true), MoneyAccount{.id = "cash", .kind = AccountKind::Cash}})
        accounts.add(account);
    const RiderAccounts chosen = riderAccountsOf(accounts);
    EXPECT_EQ(chosen.value("ravi").id, "C") << "in use, and the greatest id";
    EXPECT_EQ(chosen.value("om").id, "D") << "an archived one still holds his cash";
    EXPECT_EQ(chosen.size(), 2);
}

TEST(RiderAccountsTest, OnlyMissingOnesAreMade)
{
    OpenTx tx;
    // The first two are one rider, his name to be trimmed. A blank name becomes "rider", and an
    // entry without an id gets no account, so two are made.
    const QList<Actor> riders{{"ravi", " Ravi "}, {"ravi", "Ravi"}, {"om", "  "}, {"", "nobody"}};
    ensureRiderAccounts(tx, "R1", {.id = "R1", .name = "Cafe", .country = "IN", .role = "manager", .settings = {}}, riders);
    EXPECT_TRUE(allRecords<MoneyAccount>(tx, "R1").isEmpty()) << "only the owner knows all riders";
    // The second round finds both accounts and must add nothing.
    for (int again = 0; again < 2; ++again)
        ensureRiderAccounts(tx, "R1", {.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}, riders);
    const auto accounts = allRecords<MoneyAccount>(tx, "R1");
    EXPECT_EQ(accounts.size(), 2);
    EXPECT_EQ(riderAccountOf(accounts, "ravi")->name, "Cash with Ravi");
    EXPECT_EQ(riderAccountOf(accounts, "om")->name, "Cash with rider");
    // A separate store stands for a second device. The ids have to agree without the two having
    // met, or the rider would end up with two accounts.
    OpenTx other;
    ensureRiderAccounts(other, "R1", {.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}, riders);
    EXPECT_EQ(riderAccountOf(allRecords<MoneyAccount>(other, "R1"), "ravi")->id, riderAccountOf(accounts, "ravi")->id) << "two devices make one";
}

TEST(RiderChoiceTest, TheNearestFirstThenWhoHasLessToDo)
{
    Deliveries deliveries;
    // Only deliveries not yet finished count as out: anil's delivered one leaves him with nothing.
    deliveries.add({.id = "1", .status = DeliveryStatus::PickedUp, .rider = Actor{"near", ""}});
    deliveries.add({.id = "2", .status = DeliveryStatus::Assigned, .rider = Actor{"busy", ""}});
    deliveries.add({.id = "3", .status = DeliveryStatus::Delivered, .rider = Actor{"anil", ""}});
    RiderDuties duties;
    // Home is at the restaurant but off duty, and "has" is passed below as the one who has the
    // delivery already. Neither may be offered.
    for (const auto &[id, name, isOn] : {std::tuple("far", "Far", true), std::tuple("near", "Near", true), std::tuple("busy", "Anand", true), std::tuple("anil", "anil", true),
                                         std::tuple("bala", "Bala", true), std::tuple("home", "Home", false), std::tuple("has", "Has it", true)})
        duties.insert(id, {.uid = id, .onDuty = isOn, .name = name});
    const RiderPlaces places{{"near", north(1)}, {"far", north(3)}, {"home", restaurant}};
    QStringList ranked;
    for (const RiderOption &rider : rankRiders(deliveries, restaurant, duties, "has", places))
        ranked << rider.name + ' ' + deliveriesOutText(rider.out) + (rider.km ? " " + QString::number(*rider.km) : QString());
    // Known distance decides first, so Near leads even with a delivery out: 1 km is 1.3 by road, 3
    // km is 3.9. Those without a place follow by how much they have out and then by name in any
    // case, so Anand with one out comes behind Bala.
    EXPECT_EQ(ranked.join(", "), "Near 1 delivery out 1.3, Far Nothing out 3.9, anil Nothing out, Bala Nothing out, Anand 1 delivery out");
    EXPECT_FALSE(rankRiders(deliveries, {}, duties, "", places).first().km);
}

TEST(TripOrderTest, GoesOnFromTheLastStop)
{
    const QList<Delivery> deliveries{{.id = "D"}, {.id = "far", .pin = north(-3)}, {.id = "B", .pin = north(2)}, {.id = "E"}, {.id = "C", .pin = north(1)}};
    // Each next stop is the nearest to the last one: C at 1 km, B at 2, then the one 3 km south.
    // Stops without a pin go to the end in the order given.
    EXPECT_EQ(idsOf(tripOrder(restaurant, deliveries)), (QStringList{"C", "B", "far", "D", "E"}));
    // Without a start the first stop that has a pin begins, and from there C is nearer than B.
    EXPECT_EQ(idsOf(tripOrder({}, deliveries)), (QStringList{"far", "C", "B", "D", "E"}));
}

// One delivery, B1, read anew after each act, with the time held still so that a step's time can
// be compared exactly.
struct DeliveryOnTheWay : testing::Test {
    OpenTx tx{Clock([] { return 1'800'000'000'999; })};
    void store(const char *json) { putDoc(tx, "R1", "dlv", "B1", json, {.seq = 1}); }
    Delivery now() { return *deliveriesNow(tx, "R1").find("B1"); }
    qint64 held(const char *account)
    {
        // An account that was not made yet counts as holding nothing.
        const auto stored = recordWith<MoneyAccount>(tx, "R1", account);
        return stored ? stored->balance : 0;
    }
};

// A sheet was open meanwhile. What happened by then stays as it is.
TEST_F(DeliveryOnTheWay, AnotherRiderTakesItAsItIsNow)
{
    store(R"({"s":"p","tk":7,"tt":5000,"due":5000,"r":["ravi","Ravi"],"t":{"c":5,"p":9}})");
    queueDeliveryPrepaid(tx, "R1", "B1", {"upi", 2000});
    giveDelivery(tx, "R1", "B1", Actor{"om", "Om"});
    // The prepayment queued before the change of rider is kept, 5000 - 2000 = 3000. The food is
    // already with a rider, so the status stays picked up and only the time of assigning is new.
    EXPECT_EQ(std::tuple(now().status, now().rider->id, now().due, now().times["a"]), std::tuple(DeliveryStatus::PickedUp, "om", 3000, 1'800'000'000));
    // Giving it to nobody takes the rider away and sets it back to waiting, even from picked up.
    giveDelivery(tx, "R1", "B1", {});
    EXPECT_EQ(std::tuple(now().status, now().rider.has_value()), std::tuple(DeliveryStatus::Waiting, false));
    giveDelivery(tx, "R1", "B1", Actor{"om", "Om"});
    deliveryStep(tx, "R1", "B1", DeliveryStatus::Delivered, {});
    EXPECT_EQ(refusalOf([&] { giveDelivery(tx, "R1", "B1", Actor{"ravi", "Ravi"}); }), "#7 was delivered meanwhile.");
    // This late step isn't refused but has no effect, as the next refusal still calls it
    // delivered.
    deliveryStep(tx, "R1", "B1", DeliveryStatus::Failed, {.reason = "late news"});
    EXPECT_EQ(refusalOf([&] { cancelDelivery(tx, "R1", "B1"); }), "#7 was delivered meanwhile.");
    // Queued directly, past the check in cancelDelivery, as a change from another device would
    // come.
    queueOrderChange(tx, "R1", {.kind = "dlv", .op = "cancel", .docId = "B1"});
    EXPECT_EQ(now().status, DeliveryStatus::Delivered) << "and stays so, whatever a device says that has not heard of it";
}

TEST_F(DeliveryOnTheWay, IsPaidOnce)
{
    store(R"({"s":"f","tk":7,"n":"A-1","tt":5000,"due":5000,"otp":"1234"})");
    queueDeliveryPrepaid(tx, "R1", "B1", {"upi", 2000});
    // The 5000 was right before the prepayment; now 3000 is due. The refusal comes before any
    // booking, so the till still holds nothing.
    EXPECT_EQ(refusalOf([&] { payDelivery(tx, "R1", "B1", {{{"cash", 5000}}}); }), "What #7 has to pay has changed meanwhile. Look at the amount again.");
    EXPECT_EQ(held("cash"), 0);
    // A failed delivery can still be delivered, here together with the payment of exactly what is
    // due.
    deliverAfterAll(tx, "R1", "B1", DoorPayment{{{"cash", 3000}}});
    EXPECT_EQ(std::pair(now().status, held("cash")), std::pair(DeliveryStatus::Delivered, 3000LL));
    EXPECT_EQ(takenByRider(now(), nullptr, {}, false), Payments()) << "the counter took it";
    // The same amount a second time is refused, which keeps the till from getting it twice.
    EXPECT_EQ(refusalOf([&] { payDelivery(tx, "R1", "B1", {{{"cash", 3000}}}); }), "#7 was paid meanwhile. Nothing was saved.");
    EXPECT_EQ(textAt(pendingOrderChanges(tx, "R1", "dlv").back().change, "otp"), "1234") << "else the server would refuse the step";
}
