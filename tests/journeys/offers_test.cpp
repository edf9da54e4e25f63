// An owner sets up what guests get, and the counter gives it.
#include "features/auth/session_controller.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/offers/offer_forms.h"
#include "features/setup/restaurant_form.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "support/wait.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Reads the offers and charges from the signed-in account's settings anew at each call, so a test
// sees what has been saved up to then. It needs demo.signIn() first, as it reads through the
// account.
OfferBook rulesOf(DemoTill &demo)
{
    const SignedIn *now = demo.till().providers.get<SessionController>()->whoIsSignedIn();
    return OfferBook::fromSettings(now->account.restaurantById(demo.demo.restaurantId)->settings);
}

// Gives a copy of the first rule with this name, which a test can change without touching the
// settings. The name must be in the list, so the tests ask after the screen has shown that the
// rule was saved.
const auto named = [](const auto &rules, const char *name) { return *std::ranges::find(rules, name, [](const auto &rule) { return rule.name; }); };

}

TEST(Offers, ANewOneIsOnTheNextBill)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "offers");
    owner.click("Offers and charges");
    owner.click("New offer");
    owner.fill("Offer name", "Monsoon 10% off");
    // The discount is still empty, so Return must bring up the error and leave the form open with
    // the name in it.
    owner.press("Return");
    owner.sees("Enter an amount");
    owner.fill("Discount", "10");
    owner.press("Return");
    owner.sees("Offer created");
    owner.click("New bill");
    owner.click("Gobi 65, ₹210");
    // 10% of ₹210 is ₹21.
    owner.sees("You saved ₹21 on this bill");

    owner.goTo("Offers and charges");
    owner.click("Monsoon 10% off on");                 // pauses it
    // Waits until the pause is in the settings, so that the form below opens on an offer that is
    // off.
    owner.until([&] { return !named(rulesOf(demo).offers, "Monsoon 10% off").active; }, "the offer is paused");
    owner.click("Monsoon 10% off, Bill discount");
    owner.fill("Offer name", "Monsoon deal");
    // The copy has the old name and is switched on, while the open form has the new name and was
    // opened on a paused offer. Saving the form has to keep the new name and the other person's
    // switch, so it may write just what was changed in it.
    Offer offer = named(rulesOf(demo).offers, "Monsoon 10% off");      // somebody else switches it on while its form is open
    offer.active = true;
    waitFor(saveRestaurantSettings(demo.till().providers, demo.demo.restaurantId, rulePatch(RuleKind::Offer, offer.id, offer.toJson())));
    owner.click("Save offer");
    owner.sees("Offer saved");
    EXPECT_TRUE(named(rulesOf(demo).offers, "Monsoon deal").active);
    owner.click("Monsoon deal, Bill discount");
    owner.click("Delete");
    owner.sees("\"Monsoon deal\" will stop applying to new bills.");
    owner.click("Delete");
    owner.sees("Offer deleted");
    // The new offer has been created and deleted again, which leaves the five that the demo
    // restaurant starts with.
    EXPECT_EQ(rulesOf(demo).offers.size(), 5u);

    owner.click("Charges · 2");
    owner.sees("Packing charge, ₹20");
    owner.seesNo("Weekend 10% off, Bill discount");
}

TEST(Offers, DishesAreTickedByTypingAndNamedOnTheCard)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "offers dishes");
    owner.click("Offers and charges");
    owner.click("New offer");
    owner.fill("Offer name", "Tea time");
    owner.click("Item discount");
    owner.click("Items: Every dish");
    owner.sees("Choose dishes");
    // No field is clicked first: the chooser takes typing as a search as soon as it is open, and
    // Return ticks the dish that was found.
    owner.type("masala chai");
    owner.press("Return");
    owner.sees("Done (1)");
    owner.type("gulab");                               // in place of the first word
    owner.press("Return");
    owner.sees("Done (2)");
    // Nothing was typed since the last tick, so this Return closes the chooser instead of ticking
    // another dish.
    owner.press("Return");
    owner.fill("Discount", "15");
    owner.click("Returning customers");
    owner.click("Create offer");
    // The card names the dishes in another order than they were ticked in.
    owner.sees("15% off items · Gulab Jamun, Masala Chai");
    owner.sees("All orders · All days · Returning customers");
}

TEST(Offers, ByTouchDishesAreChosenAndNothingTypedIsLost)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "offers touch");
    owner.tap("More");
    owner.tap("Offers and charges");
    // A swipe to the left turns to the next list: from the charges to the discounts here, and from
    // those to the offers two lines below.
    owner.drag("Packing charge", {-200, 0});
    owner.sees("New discount");
    owner.drag("Regulars", {-200, 0});
    owner.tap("New offer");
    owner.fill("Offer name", "Chai on us");
    owner.tap("Buy X get Y");
    // A "Buy X get Y" offer needs dishes. The refused form must keep its name and type, because
    // the second "Create offer" below succeeds without filling them in again.
    owner.tap("Create offer");
    owner.sees("Choose the dishes this offer is for.");
    // The message alone would not show where the dishes are missing, so the field has to take the
    // focus.
    EXPECT_TRUE(owner.find("Items to buy")->hasActiveFocus()) << "it is out of sight";
    owner.tap("Items to buy");
    owner.fill("Search dishes", "chai");
    owner.tap("Masala Chai");
    owner.tap("Done (1)");
    owner.tap("Create offer");
    owner.sees("Offer created");
    EXPECT_EQ(named(rulesOf(demo).offers, "Chai on us").items.size(), 1u);

    owner.tap("Charges · 2");
    owner.tap("New charge");
    owner.fill("Charge name", "Late night");
    owner.fill("Value", "5");
    owner.tap("Add automatically");
    // The order types are all ticked at first, so this tap takes dine-in away and the other three
    // are left.
    owner.tap("Dine-in");
    owner.tap("Create charge");
    owner.sees("Charge created");
    EXPECT_EQ(named(rulesOf(demo).charges, "Late night").orderTypes, (OrderTypes{OrderType::Billing, OrderType::Takeaway, OrderType::Delivery}));
}

TEST(Offers, OfASetThatIsSoldByWeightTheWholeKilogramsCount)
{
    // Phone and desktop have their own layouts, so the test runs once on each, with a new demo
    // till for each round.
    for (const bool isPhone : {false, true}) {
        DemoTill demo;
        demo.signIn();
        // Prices are in paise, so this is ₹1,200 for a kilogram.
        const Dish sweet{.id = "KAJU1", .name = "Kaju Barfi", .categoryId = {}, .price = 120000, .unit = "kg"};
        waitFor(demo.till().providers.get<RestaurantDataRepository>()->change(demo.demo.restaurantId, saveDish, sweet));
        const Offer box{.name = "Sweet box", .type = OfferType::ComboPrice, .value = 200, .items = {sweet.id}};
        waitFor(saveRestaurantSettings(demo.till().providers, demo.demo.restaurantId, rulePatch(RuleKind::Offer, "box", box.toJson())));
        if (isPhone)
            demo.till().openTouch({360, 740});
        else
            demo.till().open();
        Person owner(demo.till(), "offers by weight");
        if (isPhone)
            owner.tap("More");
        owner.click("Offers and charges");
        // The phone opens the page on the charges. The count is the demo's five offers and the
        // box.
        if (isPhone)
            owner.tap("Offers · 6");
        owner.click(isPhone ? "Sweet box" : "Sweet box, Combo price");
        owner.sees("Kaju Barfi counts by the whole kg.");
    }
}

TEST(Offers, WhatIsTakenOffByMistakeComesBackAndTheNextGuestGetsAll)
{
    for (const bool isPhone : {false, true}) {
        DemoTill demo;
        demo.signIn();
        // Saves a rule straight into the settings, past the forms. It waits for the save, so the
        // rules are there before the till opens.
        const auto rule = [&demo](RuleKind kind, const char *id, const JsonObject &json) {
            waitFor(saveRestaurantSettings(demo.till().providers, demo.demo.restaurantId, rulePatch(kind, id, json)));
        };
        rule(RuleKind::Offer, "today", Offer{.name = "Today", .value = 10}.toJson());
        // It is automatic and for all order types, so a new bill has it without a tap.
        rule(RuleKind::Charge, "box", Adjustment{.name = "Box", .amount = Amount::Fixed, .value = 20, .automatic = true, .orderTypes = everyOrderType}.toJson());
        if (isPhone)
            demo.till().openTouch({360, 740});
        else
            demo.till().open();
        Person cashier(demo.till(), isPhone ? "taken-off-phone" : "taken-off-desktop");
        const auto press = [&](const char *name) { isPhone ? cashier.tap(name) : cashier.click(name); };
        // Starts a bill with one dish and expects both rules on it. On the phone they are seen in
        // the cart, which has to be opened first.
        const auto order = [&] {
            press("Gobi 65, ₹210");
            if (isPhone)
                press("Cart, 1 item, …");
            cashier.sees("Today (10%)");
            cashier.sees("Box");
        };
        press("New bill");
        order();
        for (const auto &[what, name] : {std::pair("offer", "Today (10%)"), {"charge", "Box"}}) {
            const std::string question = std::string("Remove this ") + what;
            press(question.c_str());
            press("Remove");
            cashier.seesNo(name);
            press("Undo");
            cashier.sees(name);
        }
        // This time the charge is not brought back, so that the cart is cleared without it.
        press("Remove this charge");
        press("Remove");
        cashier.seesNo("Box");
        press("Clear cart");
        press("Clear");
        press("Undo");
        cashier.sees("Today (10%)");
        // Undo brings the cart back as it was, with the charge still taken off. This check does
        // not wait, so it stands after the line that has seen the cart return.
        EXPECT_FALSE(cashier.find("Box"));
        // Cleared for good now. What was taken off belonged to that cart, so the next order must
        // have the offer and the charge again.
        press("Clear cart");
        press("Clear");
        // Leaves the phone's cart for the dishes, where order() begins.
        if (isPhone)
            cashier.press("Back");
        order();
    }
}
