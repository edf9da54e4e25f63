/*
 * Checks when a bill gets a payment link for guests and what the link looks like.
 */
#include "features/billing/pay_links.h"
#include <gtest/gtest.h>

TEST(PayLinks, OfBillsThatWaitForMoney)
{
    const Env env{.server = QUrl("https://cloud.example"), .guestDomain = "guests.example"};
    const auto link = [&](std::string_view settings, BillStatus status, qint64 paid, const QString &site = "annapurna") {
        const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
        // The total is 100000, so 40000 paid leaves money due. The link takes the id in lower case
        // without its dash.
        const Bill bill{.id = "0A1B-22cc", .number = "7", .seriesLetter = "A", .status = status, .payments = {{"cash", paid}}, .total = 100000};
        return billPayLinkFor(env, restaurant, bill, site);
    };
    const char *on = R"({"op":{"bq":1}})";
    EXPECT_EQ(link(on, BillStatus::Unpaid, 40000), "https://annapurna.guests.example/b/0a1b22cc");
    EXPECT_EQ(link(on, BillStatus::Unpaid, 100000), std::nullopt);
    // Each of these cases lacks one condition: a status of Unpaid, a site name, or the setting
    // "bq", which "qr" doesn't replace.
    EXPECT_EQ(link(on, BillStatus::Paid, 40000), std::nullopt);
    EXPECT_EQ(link(on, BillStatus::Unpaid, 0, ""), std::nullopt);
    EXPECT_EQ(link(R"({"op":{"qr":1}})", BillStatus::Unpaid, 0), std::nullopt);
}
