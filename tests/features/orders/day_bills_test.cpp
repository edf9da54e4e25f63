#include "features/orders/day_bills.h"
#include "features/orders/older_days.h"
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
    tzset();
    EXPECT_EQ(shiftedDay(20261025, 1), 20261026) << "a day of 25 hours";
    EXPECT_EQ(shiftedDay(20260330, -1), 20260329) << "a day of 23 hours";
    before.isNull() ? qunsetenv("TZ") : qputenv("TZ", before);
    tzset();
    EXPECT_EQ(billDayLabel(20260305, 20260306), "Yesterday");
    EXPECT_EQ(billDayLabel(20260304, 20260306), "4 Mar 2026");
}

TEST(DayBills, AreFoundByNumberNameOrPhone)
{
    Bill bill{.id = "B1", .number = "INV-B/012", .seriesLetter = "B", .customer = BillCustomer{"C1", "Asha Rao", "+91 98450-12345"}};
    const std::pair<const char *, bool> searches[] = {{"", true}, {"  ", true}, {" inv-b/01 ", true}, {"asha", true}, {"98450 123", true}, {"45012", true},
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

TEST(OlderDays, EachIsFetchedOnceASessionAndAgainAfterAFailure)
{
    ScriptedServer server;
    Device till{server.url()};
    till.holdTokens();
    const auto days = till.get<OlderDays>();
    EXPECT_FALSE(days->isMissing("R1", 20260305, 20260311)) << "sync keeps the last week here";
    EXPECT_TRUE(days->isMissing("R1", 20260304, 20260311));
    EXPECT_ANY_THROW(waitFor(days->fetch("R1", 20260304)));
    EXPECT_TRUE(days->isMissing("R1", 20260304, 20260311));
    server.on("/v1/restaurants/R1/orders?day=20260304", jsonReply({{"now", 1}, {"docs", JsonArray()}}));
    waitFor(days->fetch("R1", 20260304));
    EXPECT_FALSE(days->isMissing("R1", 20260304, 20260311));
    EXPECT_TRUE(days->isMissing("R2", 20260304, 20260311));
}
