/*
 * Checks the moves between business days, the search and filters over bills, and the choice of
 * older days that still have to be fetched. Days are numbers such as 20260301 and must be stepped
 * by the calendar, not by 24 hours. The last test follows one restaurant through a failed load, a
 * good one and two starts of sync, asking after each step what is missing.
 */
#include "features/orders/bill_documents.h"
#include "features/orders/day_bills.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_repository.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include <gtest/gtest.h>

TEST(DayBills, GoFromDayToDayByTheCalendar)
{
    EXPECT_EQ(shiftedDay(20260301, -1), 20260228);
    EXPECT_EQ(shiftedDay(20240301, -1), 20240229);
    EXPECT_EQ(shiftedDay(20251231, 1), 20260101);
    const QByteArray before = qgetenv("TZ");
    qputenv("TZ", "Europe/Berlin");
    // The C library takes up a changed TZ with this call, which is why it is repeated after the
    // old value is back.
    tzset();
    EXPECT_EQ(shiftedDay(20261025, 1), 20261026) << "a day of 25 hours";
    EXPECT_EQ(shiftedDay(20260330, -1), 20260329) << "a day of 23 hours";
    // A null value means that TZ was not set at all, which differs from being set to nothing.
    before.isNull() ? qunsetenv("TZ") : qputenv("TZ", before);
    tzset();
    EXPECT_EQ(billDayLabel(20260305, 20260306), "Yesterday");
    EXPECT_EQ(billDayLabel(20260304, 20260306), "4 Mar 2026");
}

TEST(DayBills, AreFoundByNumberNameOrPhone)
{
    Bill bill{.id = "B1", .number = "INV-B/012", .seriesLetter = "B", .customer = BillCustomer{"C1", "Asha Rao", "+91 98450-12345"}};
    // Case and outer blanks do not count, and phones are compared without their punctuation. Even
    // a leading 0 typed in place of +91 finds the customer.
    const std::pair<const char *, bool> searches[] = {{"", true}, {"  ", true}, {" inv-b/01 ", true}, {"asha", true}, {"98450 123", true}, {"45012", true}, {"098450 12345", true},
                                                      {"ravi", false}, {"99999", false}};
    for (const auto &[typed, isFound] : searches)
        EXPECT_EQ(BillSearch(typed).finds(bill), isFound) << typed;
    bill.customer.reset();
    EXPECT_FALSE(BillSearch("98450").finds(bill));
    EXPECT_TRUE(BillSearch("012").finds(bill));

    bill.status = BillStatus::Credit;
    bill.type = OrderType::DineIn;
    EXPECT_TRUE(passes(bill, BillFilter::Paid) && passes(bill, BillFilter::DineIn) && passes(bill, BillFilter::All));
    EXPECT_FALSE(passes(bill, BillFilter::Unpaid) || passes(bill, BillFilter::Cancelled) || passes(bill, BillFilter::Billing));
}

TEST(OlderDays, AreHereOnceTheyWereFetchedWhole)
{
    ScriptedServer server;
    Device till{server.url()};
    till.holdTokens();
    const auto missing = [&](const char *restaurant = "R1") {
        // Seen from 20260311, the day a week before and the day itself are not reported, although
        // both are asked for.
        return till.run([&](Tx &tx) { return missingDays(tx, restaurant, {20260227, 20260303, 20260304, 20260311}, 20260311); });
    };
    const auto orders = till.get<OrdersRepository>();
    till.run([](Tx &tx) { storeBill(tx, "R1", "late", {{"f", 1}, {"dy", 20260303}}, 5); });
    EXPECT_EQ(missing(), (QList{20260227, 20260303})) << "one bill that was settled late is not a day";
    // No reply is scripted yet; a load that failed must not mark the day as fetched.
    EXPECT_ANY_THROW(waitFor(orders->loadDay("R1", 20260303)));
    EXPECT_EQ(missing(), (QList{20260227, 20260303}));
    // An empty list is still a whole answer, so a day without bills counts as here, for this
    // restaurant alone.
    server.on("/v1/restaurants/R1/orders?day=20260303", jsonReply({{"now", 1}, {"docs", JsonArray()}}));
    waitFor(orders->loadDay("R1", 20260303));
    EXPECT_EQ(missing(), QList{20260227});
    EXPECT_EQ(missing("R2"), (QList{20260227, 20260303}));

    till.run([](Tx &tx) { pulledSince(tx, "R1", 20260301); });
    EXPECT_EQ(missing(), QList{20260227}) << "sync has kept all since here";
    // A later start also undoes the load of 20260303 above.
    till.run([](Tx &tx) { pulledSince(tx, "R1", 20260304); });
    EXPECT_EQ(missing(), (QList{20260227, 20260303})) << "it began anew, and what changed before that day may have been missed";
}
