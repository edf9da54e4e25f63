/*
 * Follows one delivery charge through the changes of a cart. The helpers hand the cart to the
 * keeper and store what comes back, so each expectation depends on the steps before it, both
 * through the cart and through what the keeper remembers.
 */
#include "features/selling/cart_delivery_charge.h"
#include <gtest/gtest.h>

namespace {

struct ChargeOnACart : ::testing::Test {
    const LatLng kitchen{12.9716, 77.5946}, near{12.98546, 77.5946}, far{13.01, 77.5946};   // 2.0 and 5.6 km by road
    // The 2.0 km drop falls in the band up to 3 and costs 3000, the 5.6 km one in the band up to 6
    // and costs 6000. Dishes of exactly 50000 already go free.
    DeliverySettings settings{.pin = kitchen, .bands = {{3, 3000}, {6, 6000}}, .freeAbove = 50000};
    std::optional<LatLng> drop = near;
    CartDeliveryCharge keeper;
    Cart cart{.type = OrderType::Delivery};

    qint64 withDishesOf(qint64 amount)
    {
        cart.lines = {{.id = "L1", .dishId = "t", .name = "Thali", .price = amount}};
        return charge();
    }
    qint64 charge(std::optional<qint64> agreed = {})
    {
        // An agreed amount wins over the distance, even when it is 0 or no location is known.
        cart = keeper.follow(cart, settings, drop, agreed);
        return deliveryChargeOn(cart.adjusts);
    }
    void takeOff() { cart = cart.removeAdjustAt(0); }
};

}

TEST_F(ChargeOnACart, FollowsDistanceAndAmount)
{
    EXPECT_EQ(withDishesOf(40000), 3000);
    EXPECT_EQ(withDishesOf(50000), 0);
    EXPECT_EQ(withDishesOf(40000), 3000);
    drop = far;
    EXPECT_EQ(charge(), 6000);
    // The new charge replaces the old 3000 instead of joining it.
    EXPECT_EQ(cart.adjusts.size(), 1);
    drop.reset();
    EXPECT_EQ(charge(), 0);
    EXPECT_EQ(keeper.quote()->problem, "No location: add the delivery charge by hand, or get a pin");
    EXPECT_EQ(charge(2500), 2500);   // as the guest was quoted it
    EXPECT_EQ(charge(0), 0);
}

TEST_F(ChargeOnACart, StaysOffUntilItWouldBeAnother)
{
    EXPECT_EQ(withDishesOf(20000), 3000);
    takeOff();
    EXPECT_EQ(charge(), 0);
    // Dearer dishes still make it 3000, the amount that was taken off, so it stays off. The
    // farther drop makes it 6000, and that is charged.
    EXPECT_EQ(withDishesOf(30000), 0);
    drop = far;
    EXPECT_EQ(charge(), 6000);

    takeOff();
    EXPECT_EQ(charge(), 0);
    const Cart cleared = std::exchange(cart, {.type = OrderType::Delivery});
    // Lets the keeper see the empty cart. What comes next decides: the old cart back keeps its
    // removal, fresh dishes are charged again.
    charge();
    cart = cleared;
    EXPECT_EQ(charge(), 0) << "cleared by mistake";
    cart = {.type = OrderType::Delivery};   // the next order pays again
    charge();
    EXPECT_EQ(withDishesOf(20000), 6000);
}

// Taken up again by somebody who may not see where the customer lives.
TEST_F(ChargeOnACart, OfASavedCartGoesAndComesWithTheDelivery)
{
    drop.reset();
    // With no location there is nothing to work the charge out from, so the 3000 saved on the cart
    // must be kept as it is.
    cart.adjusts = {deliveryChargeAdjust(3000)};
    EXPECT_EQ(withDishesOf(20000), 3000);
    for (int i = 0; i < 2; ++i) {
        cart = keeper.withdraw(cart.withType(OrderType::Takeaway));
        EXPECT_TRUE(cart.adjusts.isEmpty());
        cart = cart.withType(OrderType::Delivery);
        EXPECT_EQ(charge(), 3000);
    }
    // Clearing while the charge is withdrawn ends that order, so the remembered 3000 must not come
    // back on the next one.
    cart = keeper.withdraw(keeper.withdraw(cart.withType(OrderType::Takeaway)).cleared()).withType(OrderType::Delivery);
    EXPECT_EQ(withDishesOf(20000), 0) << "the next order";
    drop = far;
    EXPECT_EQ(charge(), 6000);
}

TEST_F(ChargeOnACart, GoesWhenTheOrderIsNoDelivery)
{
    withDishesOf(20000);
    cart = keeper.withdraw(cart);
    EXPECT_TRUE(cart.adjusts.isEmpty());
    // The quote goes too, not just the line on the cart.
    EXPECT_EQ(keeper.quote(), std::nullopt);
}
