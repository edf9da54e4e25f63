// What cashiers sell, from the first dish to the cloud account. Each journey ends with all that the sale has left behind.
#include "journeys/sales.h"
#include "cloud/store/restaurants.h"
#include "features/loyalty/loyalty_board.h"
#include "support/books.h"

// The total fits 5% on top of the menu prices, rounded to a whole rupee: 2 x 40 + 210 = 290, and
// 290 x 1.05 = 304.50, saved as 305. The guest hands over 500, so 195 goes back.
TEST_F(Sales, CashByMouseWithChange)
{
    cashier.click("Drinks · 8");
    cashier.click("Masala Chai, ₹40");
    cashier.click("Masala Chai, ₹40");
    cashier.click("Rice and biryani · 7");
    cashier.click("Veg Pulao, ₹210");
    cashier.click("Save");
    cashier.click("₹500");
    cashier.click("Save bill");
    cashier.sees("Saved SR-001 · Token T001 · Change ₹195");
    seesNextBill();
    cashier.sees("60 dishes");           // the next guest finds the whole menu
    // The line gives what the bill took before what was handed over: 305 of 500.
    expectSold({"SR-001: 2 Masala Chai, 1 Veg Pulao = 305; cash 305 of 500"});

    DemoTill second(&demo);              // the other counter sees it, too
    second.signIn();
    // Both tills' databases are read with the same function and must give equal results, so
    // everything the sale wrote has to have arrived, not just the bill.
    EXPECT_EQ(waitFor(second.till().providers.get<AppDatabase>()->read(&everythingIn)), read(&everythingIn));
}

// Two guests in a row, so that the focus has to be back in the search after a sale. The first pays
// 40 + 210 = 250, with 5% 262.50, saved as 263; from 300 that leaves 37.
TEST_F(Sales, CashByKeyboardAlone)
{
    add("chai");
    cashier.type("pulao");               // the search keeps the focus
    cashier.press("Return");
    cashier.sees("Items · 2");
    cashier.press("Return");             // with nothing to search for, it saves
    cashier.sees("Payment");
    cashier.type("300");
    cashier.press("Return");
    cashier.sees("Saved SR-001 · Token T001 · Change ₹37");
    seesNextBill();
    add("chai");                         // and so for the next guest
    cashier.press("Return");
    cashier.sees("Payment");
    cashier.type("42");
    cashier.press("Return");
    cashier.sees("Saved SR-002 · Token T002");
    expectSold({"SR-001: 1 Masala Chai, 1 Veg Pulao = 263; cash 263 of 300", "SR-002: 1 Masala Chai = 42; cash 42"});
}

// The half biryani comes to 284. After 100 in cash and 50.50 by Google Pay, 133.50 is left, and
// that is just what the customer will owe. The customer is put on the bill first, because the
// credit part carries the name.
TEST_F(Sales, PaidInThreePartsOneOfThemOnCredit)
{
    add("mutton biryani");
    cashier.sees("Mutton Biryani");
    cashier.press("Return");             // the half one
    cashier.press("F3");
    cashier.sees("Add customer");
    cashier.type("rekha");
    cashier.press("Return");
    cashier.sees("Rekha Nambiar");
    cashier.click("Save");
    cashier.click("Split payment");
    // No field is chosen before typing: the 100 lands in the cash part, as the sold line shows.
    cashier.type("100");
    cashier.fill("Google Pay", "50.50");
    cashier.sees("₹133.50 left to pay");
    cashier.press("Return");             // not yet
    // 133.5 is the same amount as 133.50. With it the parts add up to 284 and Return can save.
    cashier.fill("Udhar · Rekha Nambiar", "133.5");
    cashier.sees("Fully paid");
    cashier.sees("Rekha Nambiar will owe ₹133.50.");
    cashier.press("Return");
    cashier.sees("Saved SR-001 · Token T001");
    expectSold({"SR-001: 1 Mutton Biryani (Half) = 284; cash 100, UPIGPA 50.50, credit 133.50; Rekha Nambiar"});
}

TEST_F(Sales, OnCreditOfSomebodyNew)
{
    add("gobi");
    cashier.press("Return");
    // Nobody is on the bill yet, so choosing credit leads to the customers first. The number typed
    // there is kept as the new customer's phone, and the name is asked for afterwards.
    cashier.click("Udhar");
    cashier.sees("New customer");
    cashier.type("9876543210");
    cashier.press("Return");
    cashier.sees("Address (for delivery)");
    cashier.type("Meera Joshi");
    cashier.press("Return");
    cashier.sees("Meera Joshi will owe ₹221.");
    cashier.press("Return");
    cashier.sees("Saved SR-001 · Token T001");
    seesNextBill();
    cashier.press("F3");                 // when she comes back
    cashier.sees("due");
    cashier.sees("₹221");
    cashier.click("Meera Joshi");
    cashier.sees("9876543210 · Owes ₹221");
    expectSold({"SR-001: 1 Gobi 65 = 221; credit 221; Meera Joshi"});
}

TEST_F(Sales, ByWeightInASizeWithOptionsAndAtAPriceOfTheDay)
{
    // Prices are in paise: 56000 is ₹560 a kilo, and the raita's 3000 below is ₹30.
    changeDish("Gajar Halwa", [](Dish &dish) { dish.unit = "kg"; dish.price = 56000; });
    changeDish("Surmai Tikka", [](Dish &dish) { dish.priceAtBilling = true; });
    // The group is added to those the dish has already, so the cashier picks a size and an extra
    // for the same line.
    changeDish("Veg Biryani", [](Dish &dish) { dish.groups << VariantGroup{.id = "EXTRA", .name = "Extras", .options = {{.id = "RAITA", .name = "Raita", .price = 3000}}}; });

    cashier.press("F2");
    cashier.type("halwa");
    cashier.sees("Gajar Halwa, ₹560/kg");
    cashier.press("Return");
    cashier.sees("Quantity (kg)");
    cashier.type("0.75");
    cashier.press("Return");
    cashier.sees("Items · 1");
    add("surmai");
    cashier.sees("Price");
    cashier.type("525");
    cashier.press("Return");
    cashier.sees("Items · 2");
    add("veg biryani");
    cashier.click("Full");
    cashier.click("Raita");
    cashier.click("Add · ₹310");
    cashier.sees("Items · 3");
    cashier.click("Save");
    cashier.click("Google Pay");
    cashier.press("Return");
    cashier.sees("Saved SR-001 · Token T001");
    // 0.75 x 560 = 420 for the halwa, 525 typed for the fish and 310 for the biryani with raita
    // make 1255. With 5% that is 1317.75, saved as 1318.
    expectSold({"SR-001: 0.75kg Gajar Halwa, 1 Surmai Tikka, 1 Veg Biryani (Full, Raita) = 1318; UPIGPA 1318"});
}

TEST_F(Sales, WhatTheGuestWasShownIsCharged)
{
    // Each call writes the same key of.o1, so a new percentage replaces the offer and does not add
    // a second one.
    const auto offer = [this](int percent) {
        change({{"of.o1", writeJson(JsonObject{{"n", "Happy hour"}, {"t", "billDiscount"}, {"v", percent}})}});
    };
    change({{"dc.d1", writeJson(JsonObject{{"n", "Regular"}, {"a", "f"}, {"v", 20}})}});
    allow({"bill", "customers"});
    cashier.sees("F3: Customer");
    cashier.seesNo("F4: Discount");          // no key is promised that does nothing
    allow({"bill", "bill.discount"});
    cashier.sees("F4: Discount");
    offer(10);
    add("gobi");
    cashier.press("F4");
    cashier.click("Regular · ₹20");
    // 10% of 210 is 21, and the chosen discount takes 20 more: 41 in all. The remaining 169
    // becomes 177.45 with 5% and is saved as 177.
    cashier.sees("You saved ₹41 on this bill");
    cashier.click("Save");
    cashier.sees("Payment");
    // The offer changes while the payment is open. This bill keeps the 10% it was shown with, so
    // 200 still gives 23 back; the next bill gets the 50%, 105 off 210.
    offer(50);
    cashier.type("200");
    cashier.press("Return");
    cashier.sees("Saved SR-001 · Token T001 · Change ₹23");
    add("gobi");
    cashier.sees("You saved ₹105 on this bill");
    expectSold({"SR-001: 1 Gobi 65, Regular, Happy hour = 177; cash 177 of 200"});
}

TEST_F(Sales, GuestsAtATableOrderTwiceAndPay)
{
    // The table is picked by its whole label, which tells its state as well: "2 seats" while it is
    // free, "Running" once an order is on it.
    const auto order = [this](const char *dish, const char *table) {
        add(dish);
        cashier.click("Dine-in");
        cashier.sees("Pick a table");
        cashier.click(table);
        cashier.sees("Table T2");
        cashier.press("F6");
    };
    order("gobi", "T2, 2 seats");
    cashier.sees("KOT #1 sent to T2. Bill it from the table.");
    seesNextBill();
    order("roti", "T2, Running");
    cashier.sees("KOT #2 sent to T2. Bill it from the table.");
    const QStringList kots = kotSlips(2);
    // Each dish goes to its own kitchen, so the two orders give slips with different headings,
    // while the KOT numbers run on across both.
    EXPECT_TRUE(kots[0].startsWith("MAIN KITCHEN KOT #1 Table T2") && kots[1].startsWith("TANDOOR KOT #2 Table T2")) << qPrintable(kots.join('\n'));

    // Neither order has made a bill so far. Opening the table brings the dishes of both together,
    // and settling them makes the first one, SR-001.
    openBillOf("TBT2");
    cashier.sees("Bill · T2");
    cashier.sees("Items · 2");
    cashier.click("Settle");
    cashier.click("Google Pay");
    cashier.press("Return");
    cashier.sees("Saved SR-001 · T2");
    expectSold({"SR-001: 1 Gobi 65, 1 Butter Roti = 260; UPIGPA 260"});
    add("chai");                         // the table is free
    cashier.click("Dine-in");
    cashier.sees("T2, 2 seats");
}

TEST_F(Sales, TakenAwayAndDelivered)
{
    cashier.click("Takeaway");
    add("gobi");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    seesNextBill();
    cashier.click("Delivery");
    cashier.sees("Deliver to");
    cashier.type("rahul");
    cashier.press("Return");
    add("pakoda");
    payExactly();
    cashier.sees("Saved SR-002 · Token T002");
    expectSold({"SR-001: 1 Gobi 65 = 221; cash 221", "SR-002: 1 Onion Pakoda = 147; cash 147; Rahul Sharma"});
    // The sold lines don't name the order type, so it is checked on the bills themselves.
    EXPECT_EQ(bills()[0].type, OrderType::Takeaway);
    EXPECT_EQ(bills()[1].type, OrderType::Delivery);
}

TEST_F(Sales, AnAdvanceIsWhatOtherTillsHaveLeftOfIt)
{
    // A negative balance is money the customer has paid ahead: -3550 paise appear as a wallet of
    // ₹35.50. It is changed in the cloud's store and not at this till, which has to show the new
    // amount both in the search and among the ways to pay.
    demo.cloud.store.transaction([&](Tx &tx) {
        Customer zoya = recordWith<Customer>(tx, restaurantId, "CUS040").value();
        zoya.balance = -3550;
        putDoc(tx, restaurantId, "cus", zoya.id, writeJson(zoya.toRow()), {.seq = cloud::nextSeq(tx, restaurantId)});
    });
    add("gobi");
    cashier.press("F3");
    cashier.type("zoya");
    cashier.sees("₹35.50");
    cashier.press("Return");
    cashier.click("Save");
    cashier.sees("Wallet · ₹35.50");
}

TEST_F(Sales, GuestsWhoComeBackPayLess)
{
    change({{"ly.on", 1}, {"ly.mr", 10}, {"of.o1", writeJson(JsonObject{{"n", "Welcome back"}, {"t", "billDiscount"}, {"v", 10}, {"au", "visits"}})}});
    add("rogan");
    cashier.press("F3");
    cashier.sees("New customer");
    cashier.type("zoya");
    cashier.press("Return");
    cashier.sees("Remove customer");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");

    const auto loyalty = loyaltyProvider(demo.till().providers, restaurantId);
    // The second bill's offer depends on visits, so the first one must have been counted before it
    // begins.
    cashier.until([&] { return loyalty->valueOr({}).value("CUS040").visits == 1; }, "her visit has been counted");
    add("gobi");                         // this time nobody has asked who it is
    cashier.press("Return");
    cashier.click("Udhar");
    cashier.type("zoya");
    cashier.press("Return");
    cashier.sees("Zoya Mirza will owe ₹221.");
    cashier.press("Return");
    // The customer is named only at the payment, when 221 has already been shown. The offer makes
    // it 210 - 21 = 189, with 5% 198.45, so 198. The first attempt to save stops here, and the
    // cashier has to confirm the new total.
    cashier.sees("An offer for this customer changed the total to ₹198. Check the bill and save again.");
    cashier.click("Use points");
    cashier.press("Return");
    cashier.sees("Points redeemed (24)");
    cashier.click("Save");
    cashier.click("Udhar · Zoya Mirza");
    cashier.press("Return");
    cashier.sees("Saved SR-002 · Token T002");
    // The 24 points take ₹24 off before the 5%: 189 - 24 = 165, which gives 173.25 and is saved as
    // 173.
    expectSold({"SR-001: 1 Mutton Rogan Josh = 483; cash 483; Zoya Mirza",
                "SR-002: 1 Gobi 65, Welcome back, Points redeemed (24) = 173; credit 173; Zoya Mirza"});
}

TEST_F(Sales, TheKitchenBeginsBeforeItIsPaid)
{
    add("gobi");
    cashier.press("F6");
    cashier.sees("KOT #1 sent · bill it from Saved carts");
    seesNextBill();
    cashier.click("Saved carts");
    cashier.click("KOT #1");
    cashier.sees("Items · 1");
    cashier.press("Ctrl+Q");
    cashier.sees("Dish name");
    cashier.type("Extra chutney");
    cashier.press("Return");
    // The typed price goes in as it is: 220.50 for the Gobi 65 and 21 make 241.50, saved as 242.
    // With 5% on the 21 as well it would be 243.
    cashier.type("21");
    cashier.press("Return");
    cashier.sees("Items · 2");
    payExactly();
    cashier.sees("Saved SR-001 · Token T001");
    expectSold({"SR-001: 1 Gobi 65, 1 Extra chutney = 242; cash 242"});
    const QStringList kots = kotSlips(2);
    // Paying sends the kitchen what was added since KOT #1. That slip names the bill and the first
    // KOT, so the cooks can tell it from a new order.
    EXPECT_TRUE(kots[0].startsWith("MAIN KITCHEN KOT #1") && kots[1].contains("ADD-ON Bill SR-001 More for KOT #1")) << qPrintable(kots.join('\n'));
}
