/*
 * Sorts deliveries and website orders into the counter's lists, and words their status, their
 * money and the to-do line. The tests build values directly, without a database, and pass in the
 * time or business day, so that each limit can be tried on both sides. Creation and step times are
 * seconds, and ago() counts them back from one fixed evening. Amounts are in paise, so 45000 reads
 * as ₹450.
 */
#include "features/delivery/delivery_board.h"
#include <gtest/gtest.h>

namespace {

const QDateTime now(QDate(2027, 1, 6), QTime(20, 30));

qint64 ago(int minutes)
{
    return now.toSecsSinceEpoch() - 60 * minutes;
}

}

TEST(DeliveryBoardTest, SortsByWhatHasToBeDone)
{
    Deliveries deliveries;
    // Added out of order on purpose. The one delivered yesterday has to drop out, while the failed
    // one of the same day stays, and the cancelled one is in none of the lists but still claims
    // W1.
    for (const Delivery &delivery : {Delivery{.id = "late", .status = DeliveryStatus::Waiting, .times = {{"c", 20}}}, Delivery{.id = "first", .status = DeliveryStatus::Waiting, .times = {{"c", 10}}},
                                     Delivery{.id = "cooking", .status = DeliveryStatus::Assigned}, Delivery{.id = "out", .status = DeliveryStatus::PickedUp},
                                     Delivery{.id = "yesterday", .status = DeliveryStatus::Delivered, .day = 20270105}, Delivery{.id = "today", .status = DeliveryStatus::Delivered, .day = 20270106, .times = {{"c", 5}}},
                                     Delivery{.id = "back", .status = DeliveryStatus::Failed, .day = 20270105, .times = {{"c", 9}}},
                                     Delivery{.id = "off", .status = DeliveryStatus::Cancelled, .webOrderId = "W1"}})
        deliveries.add(delivery);
    const DeliveryBoard board = deliveryBoard(deliveries, {{.id = "W1"}, {.id = "W2"}}, 20270106);
    // Joining the ids checks content and order in one comparison, for deliveries and web orders
    // alike.
    const auto ids = [](const auto &list) {
        QStringList all;
        for (const auto &each : list)
            all << each.id;
        return all.join(' ');
    };
    EXPECT_EQ(ids(board.waiting), "first late");
    EXPECT_EQ(ids(board.kitchen) + ' ' + ids(board.out), "cooking out");
    EXPECT_EQ(ids(board.done), "back today") << "the newest first";
    EXPECT_EQ(ids(board.web), "W2") << "without one that was billed, whatever became of it";
}

TEST(DeliveryBoardTest, SaysHowADeliveryStands)
{
    const Actor ravi{"U1", "Ravi"};
    const DeliverySettings settings;
    // Waiting turns into a warning after 10 minutes, so 10 is fine and 11 isn't. For 5 km the ride
    // takes 15 minutes: 6 minutes out leaves 9. The whole delivery is expected in 35 minutes with
    // 10 more tolerated, so 51 minutes after "c" it is 51 - 45 = 6 late.
    const std::pair<Delivery, DeliveryLine> cases[] = {
        {{.status = DeliveryStatus::Waiting, .times = {{"c", ago(10)}}}, {"Waiting for a rider · 10 min"}},
        {{.status = DeliveryStatus::Waiting, .times = {{"c", ago(11)}}}, {"Waiting for a rider · 11 min", true}},
        {{.status = DeliveryStatus::Assigned, .rider = ravi}, {"Cooking · Ravi"}},
        {{.status = DeliveryStatus::Assigned, .rider = ravi, .times = {{"k", ago(4)}}}, {"Ready · Ravi to pick up · ready 4 min"}},
        {{.status = DeliveryStatus::PickedUp, .rider = ravi, .km = 5, .times = {{"c", ago(20)}, {"p", ago(6)}}}, {"Ravi · out 6 min · ~9 min to go"}},
        {{.status = DeliveryStatus::PickedUp, .rider = ravi, .km = 5, .times = {{"c", ago(51)}, {"p", ago(6)}}}, {"Ravi · late by 6 min", true}},
        {{.status = DeliveryStatus::Delivered, .rider = ravi, .times = {{"d", ago(48)}}}, {"Delivered 7:42 PM · Ravi"}},
        {{.status = DeliveryStatus::Failed, .rider = ravi}, {"Not delivered · no reason · Ravi", true}},
    };
    for (const auto &[delivery, expected] : cases)
        EXPECT_EQ(deliveryStatusLine(delivery, settings, now), expected) << expected.text.toStdString();
}

TEST(DeliveryBoardTest, SaysWhatIsStillToPay)
{
    // The amount due isn't lowered by what was paid at the door, so the rest is 45000 - 30000 =
    // 15000. A door payment that is set but empty still counts as paid, unlike one that isn't set,
    // which leaves the amount to collect.
    const std::pair<Delivery, const char *> cases[] = {
        {{.total = 45000, .due = 45000}, "Collect ₹450"},
        {{.total = 45000, .due = 45000, .pay = DeliveryPay::Prepaid}, "Prepaid (UPI) ₹450 · not confirmed"},
        {{.total = 45000, .pay = DeliveryPay::Prepaid}, "Paid ₹450"},        // its bill was settled at the counter
        {{.total = 45000, .due = 25000, .prepaid = 20000}, "₹200 prepaid · collect ₹250"},
        {{.total = 45000, .due = 0, .prepaid = 45000}, "Prepaid ₹450"},
        {{.total = 45000, .due = 45000, .doorPay = Payments()}, "Paid ₹450"},
        {{.total = 45000, .due = 45000, .doorPay = Payments{{"cash", 30000}}}, "₹300 paid · ₹150 left"},   // a roti was added meanwhile
    };
    for (const auto &[delivery, expected] : cases)
        EXPECT_EQ(deliveryMoneyText(delivery, "₹"), expected);
}

TEST(DeliveryBoardTest, TellsTheCounterWhatToDo)
{
    const qint64 moment = now.toMSecsSinceEpoch();
    // W1 and W2 lie on the two sides of a limit between 15 and 16 minutes, so just one of them
    // counts. W3 and W4 were accepted at the same moment, but delivery 1 names W4 as its web
    // order, which leaves W3 as the one not billed.
    const QList<WebDeliveryOrder> orders{{.id = "W1", .createdAt = ago(15)}, {.id = "W2", .createdAt = ago(16)},
                                         {.id = "W3", .createdAt = ago(30), .state = WebOrderState::Accepted, .acceptedAt = ago(11)},
                                         {.id = "W4", .createdAt = ago(30), .state = WebOrderState::Accepted, .acceptedAt = ago(11)}};
    Deliveries deliveries;
    deliveries.add({.id = "1", .status = DeliveryStatus::Waiting, .webOrderId = "W4"});
    deliveries.add({.id = "2", .status = DeliveryStatus::Waiting});
    deliveries.add({.id = "3", .status = DeliveryStatus::Delivered, .total = 45000, .due = 45000, .doorPay = Payments{{"cash", 30000}}});    // a roti was added meanwhile
    // Paid in full at the door, so only delivery 3 is reported as not all paid.
    deliveries.add({.id = "4", .status = DeliveryStatus::Delivered, .total = 45000, .due = 45000, .doorPay = Payments{{"cash", 45000}}});
    EXPECT_EQ(DeliveriesToDo::of(deliveries, orders, moment, 20270102).text(), "1 website order waiting · 1 accepted, not billed · 2 need a rider · 1 delivered, not all paid");
    EXPECT_EQ(DeliveriesToDo::of({}, {}, moment, 20270102).text(), "");
}

TEST(DeliveryBoardTest, PausesForAWhileOrForTheBusinessDay)
{
    const auto until = [](const char *from, int minutes) {
        // 240 is the minute after midnight at which the business day ends, here 04:00. With -1 the
        // pause lasts until then: from 23:00 that is the next morning, from 02:00 the same one. 0
        // minutes means no pause.
        const auto seconds = pauseUntil(QDateTime::fromString(from, Qt::ISODate), minutes, 240);
        return seconds ? QDateTime::fromSecsSinceEpoch(*seconds).toString("d hh:mm").toStdString() : "none";
    };
    EXPECT_EQ(until("2027-01-05T12:00:00", 30), "5 12:30");
    EXPECT_EQ(until("2027-01-05T23:00:00", -1), "6 04:00");
    EXPECT_EQ(until("2027-01-06T02:00:00", -1), "6 04:00");
    EXPECT_EQ(until("2027-01-06T02:00:00", 0), "none");
}
