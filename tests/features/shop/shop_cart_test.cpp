/*
 * Drives a ShopCart against a scripted server and compares the goods it holds with the requests it
 * sends. A change is seen in goods() at once and is saved to the server afterwards, one request at
 * a time. restore() brings in the server's copy as long as nothing was changed here.
 */
#include "features/shop/shop_cart.h"
#include "features/shop/shop_catalogue.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

struct ShopCarts : testing::Test {
    ScriptedServer server;
    Device device{server.url()};
    std::shared_ptr<ShopCart> cart;

    ShopCarts()
    {
        device.holdTokens();
        server.on("/v1/shop/cart", jsonReply(JsonObject()));
        cart = std::make_shared<ShopCart>(device.get<SessionDatabase>(), device.get<ShopRepository>(), std::chrono::milliseconds(1));
    }
    // Waits for exactly this many requests, so it fails if one too many has already arrived.
    bool hasSent(qsizetype times) { return spinUntil([&] { return server.count("/v1/shop/cart") == times; }); }
    std::string lastSent() { return writeJson(server.requests().back().json()); }
};

}

TEST_F(ShopCarts, HoldsNoMoreThanOneOrderMay)
{
    ShopProduct rolls, set;
    rolls.id = "rolls", rolls.maxQty = 6;
    set.id = "set", set.kind = ProductKind::Combo;
    // The rolls stop at their limit of 6 instead of reaching 8, and the combo stays at 1 however
    // many are added.
    cart->add(rolls, 3);
    cart->add(set, 4);
    cart->add(rolls, 5);
    cart->add(set);
    EXPECT_EQ(cart->goods(), (ShopGoods{{{"rolls", 6}, {"set", 1}}}));
    cart->set("rolls", 0);
    EXPECT_EQ(cart->goods().count(), 1);
}

TEST_F(ShopCarts, TheNewestIsSavedLast)
{
    // The first request stays unanswered while the cart changes twice. After the release a single
    // request follows with the empty cart, so the quantity of 2 is never sent.
    server.hold();
    cart->set("a", 1);
    ASSERT_TRUE(hasSent(1));
    cart->set("a", 2);
    cart->clear();
    // The condition never comes true, so this uses up its whole limit and gives a second request
    // the time to show up.
    spinUntil([] { return false; }, 30);
    EXPECT_EQ(server.count("/v1/shop/cart"), 1) << "one at a time";
    server.release();
    ASSERT_TRUE(hasSent(2));
    EXPECT_EQ(lastSent(), R"({"cart":[]})");
}

TEST_F(ShopCarts, TheServersCopyComesBackUntilSomethingWasChangedHere)
{
    const ShopGoods saved{{{"a", 2}}};
    waitFor(cart->restore(saved));
    EXPECT_EQ(cart->goods(), saved);
    // Emptying the cart is a change as well, so the same copy is not taken over a second time.
    cart->clear();
    waitFor(cart->restore(saved));
    EXPECT_TRUE(cart->goods().isEmpty());
}
