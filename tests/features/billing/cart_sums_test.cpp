/*
 * Checks the figures shown beside a cart: tax per rate, what a delivery app keeps, and the loyalty
 * points a customer can pay with. The points cases build carts with usePoints, pass them to
 * cartPoints with a balance and, for a saved bill, the points it earned and used, then compare the
 * three counts and the adjustments that come back. Money is in hundredths of a rupee.
 */
#include "features/selling/cart_points.h"
#include "features/billing/cart_sums.h"
#include "features/loyalty/bill_points.h"

TEST(CartSums, NameEachTaxWithItsHalvesInIndia)
{
    const auto told = [](const QList<TaxPart> &parts) {
        QStringList texts;
        for (const TaxPart &part : parts)
            texts << part.label + " " + QString::number(part.amount);
        return texts.join(", ").toStdString();
    };
    // An odd amount has no equal halves, so CGST gets the smaller part and SGST the rest: 1001
    // becomes 500 and 501, which still add up. Rates come out in rising order, whatever order they
    // are listed in.
    const BillTotals totals{.taxByRate = {{18, 200}, {5, 1001}, {0.25, 3}}};
    EXPECT_EQ(told(taxSplit(totals, true)), "CGST 0.125% 1, SGST 0.125% 2, CGST 2.5% 500, SGST 2.5% 501, CGST 9% 100, SGST 9% 100");
    EXPECT_EQ(told(taxSplit(totals, false)), "Tax 0.25% 3, Tax 5% 1001, Tax 18% 200");
    EXPECT_EQ(told(taxSplit({}, true)), "");
}

TEST(CartSums, SayWhatADeliveryAppKeeps)
{
    Cart cart{.type = OrderType::Delivery, .lines = {{.id = "1", .dishId = "D", .name = "Tea", .price = 10000}}};
    EXPECT_EQ(platformFeesText(cart, 10000, "₹"), std::nullopt);
    // 20% of 10000 is 2000, with no tax on top because feeGst is 0, so 8000 is left, shown as ₹80.
    cart.platform = BillPlatform{.id = "Z", .name = "Zomato", .terms = {.commission = 20, .feeGst = 0, .markup = 12.5}, .accountId = {}};
    EXPECT_EQ(platformFeesText(cart, 10000, "₹"), "Zomato keeps about ₹20 · you get ₹80 · prices +12.5%");
    EXPECT_EQ(platformFeesText(cart, 0, "₹"), std::nullopt);
}

// Loyalty with 1 rupee a point, from 100 points on. "used of held, at most": what the cart may have.
TEST(CartSums, OfferThePointsThatACartAllows)
{
    const LoyaltySettings on{.on = true}, off;
    const Cart rupees500{.lines = {{.id = "1", .dishId = "D", .name = "Thali", .price = 50000}}, .customer = BillCustomer{"C", "Asha"}};
    // A tenth of the dish costs ₹50, so the 200 points shrink to 50. No new points can be offered
    // on that bill, as 50 is below the minimum of 100.
    const Cart guest{.lines = rupees500.lines}, rupees50 = usePoints(rupees500, on, 200).setQty("1", 0.1);
    // The saved bill's own points are undone first: a balance of 10, plus 200 used, less 30
    // earned, gives 180 held. This holds for the same customer only.
    const BillFlow::EditingPoints before{.customerId = "C", .earned = 30, .used = 200};
    const struct {
        const char *what;
        Cart cart;
        LoyaltySettings settings;
        std::optional<qint64> balance;
        std::optional<BillFlow::EditingPoints> edited;
        qint64 used, held, most;
    } cases[] = {
        {"none used yet", rupees500, on, 800, {}, 0, 800, 500},
        {"too few", rupees500, on, 99, {}, 0, 99, 0},
        {"all of them", usePoints(rupees500, on, 300), on, 800, {}, 300, 800, 500},
        {"the bill became smaller", usePoints(rupees500, on, 700), on, 800, {}, 500, 800, 500},
        {"the balance isn't known yet", usePoints(rupees500, on, 300), on, {}, {}, 300, 0, 0},
        {"nobody to have them", usePoints(guest, on, 300), on, 0, {}, 0, 0, 0},
        {"switched off", usePoints(rupees500, on, 300), off, 800, {}, 0, 0, 0},
        {"switched off since the bill was saved", usePoints(rupees500, on, 200), off, 10, before, 200, 180, 0},
        {"a saved bill that became smaller", rupees50, on, 10, before, 50, 180, 0},
        {"the same, switched off since", rupees50, off, 10, before, 50, 180, 0},
        {"given back by the saved bill", rupees500, on, 10, before, 0, 180, 180},
        {"of another customer", rupees500, on, 10, BillFlow::EditingPoints{.customerId = "X", .used = 200}, 0, 10, 0},
    };
    for (const auto &c : cases) {
        const CartPoints points = cartPoints(c.cart, c.settings, c.balance, c.edited);
        EXPECT_EQ(std::tuple(points.used, points.held, points.most), std::tuple(c.used, c.held, c.most)) << c.what;
        EXPECT_EQ(pointsUsed(points.adjusts), c.used) << c.what;
    }
    EXPECT_TRUE(usePoints(usePoints(rupees500, on, 300), on, 99).adjusts.isEmpty());   // too few take them off
}
