/*
 * Takes restaurant owners through their first steps: giving their name, setting up a restaurant,
 * importing a menu, selling, closing the day and adding a second restaurant. What the cloud store
 * holds at sign-in decides whether the till opens on the setup steps or on a restaurant, so the
 * tests prepare people and restaurants there first. A Person then works the window by mouse and
 * keyboard. Where a creation could fail or happen twice, the store is read afterwards, because the
 * screen alone would not show a duplicate.
 */
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

struct Onboarding : testing::Test {
    DemoTill demo;
    // Lists the names in the store's order and keeps duplicates, so a restaurant that was created
    // twice shows up twice. The call inside needs its cloud:: prefix, or it would find this
    // method.
    QStringList restaurantsOf(const QString &personId)
    {
        QStringList names;
        for (const Restaurant &restaurant : demo.cloud.store.transaction([&](Tx &tx) { return cloud::restaurantsOf(tx, personId); }))
            names << restaurant.name;
        return names;
    }
};

}

TEST_F(Onboarding, ANewOwnerGetsInByKeyboardThoughAReplyIsLost)
{
    // A person without a name or a restaurant is led through the setup from its first question.
    const QString newOwner = demo.cloud.store.transaction([](Tx &tx) { return cloud::addPerson(tx, {.id = {}, .phone = "919800000001"}); });
    demo.signIn(newOwner);
    demo.till().open();
    Person owner(demo.till(), "new-owner");
    owner.sees("Who's in charge?");
    owner.press("Return");
    owner.sees("Enter your full name");
    owner.type("Asha Rao");
    // The error goes with the typing and does not wait for the next Return.
    owner.seesNo("Enter your full name");
    owner.press("Return");
    owner.sees("YOUR RESTAURANT");
    owner.type("Green Leaf");
    owner.sees("GREEN LEAF");
    owner.press("Return");
    owner.sees("Where is Green Leaf?");
    owner.press("Return");
    owner.sees("Choose your state");
    owner.click("Previous step");
    owner.sees("Tell us about the place");
    owner.click("Continue");
    owner.sees("Where is Green Leaf?");
    // Space goes to whatever has the keys, so the test waits until the box has them and shows it.
    owner.until([&] { return owner.find("State")->property("visualFocus").toBool(); }, "the state's box shows that it has the keys");
    owner.press("Space");
    owner.sees("Assam");
    // The pointer stays over the list while it is filtered by typing. Return must take the
    // Karnataka that was typed for, and not the row that has come to lie under the pointer.
    QTest::mouseMove(&demo.till().window(), owner.find("Assam")->mapToScene({40, 20}).toPoint());      // and rests there
    owner.type("karn");
    QTest::qWait(100);                       // Qt looks at times what lies under the pointer
    owner.press("Return");                   // the list
    owner.seesNo("Assam");
    owner.sees("Karnataka");
    // The server does the work but its answer is lost, so the till can't know that the restaurant
    // exists. The second try has to end in the welcome page without creating another one.
    demo.cloud.services.faults.add("/v1/onboarding", {.dropReply = true});
    owner.press("Return");
    owner.sees("No internet connection. Check your network and try again.");
    // The shortcut below would be lost if it came before the page has the focus back.
    owner.until([&] { return owner.find("State")->hasActiveFocus(); }, "the page has the keys again");
    owner.press("Ctrl+Return");
    owner.sees("Welcome to Tillora!");
    owner.sees("Owner · Karnataka, India");
    EXPECT_EQ(restaurantsOf(newOwner), QStringList("Green Leaf"));

    owner.click("Menu");                     // bills there have GST, as was promised
    owner.click("New category");
    owner.fill("Category name", "Drinks");
    owner.press("Return");
    owner.click("Drinks");
    owner.click("New dish");
    owner.fill("Dish name", "Masala Chai");
    owner.fill("Price", "100");
    owner.click("Tax on this dish");
    owner.click("5%");
    owner.click("Add dish");
    owner.sees("Dish added");
    owner.click("Counter");
    owner.click("Masala Chai, ₹100");
    owner.click("Show taxes");
    // The dish's 5% is split into equal halves for the centre and the state.
    owner.sees("CGST 2.5%");
    owner.press("Return");
    owner.sees("Payment");
    // ₹100 and 5% tax make ₹105.
    owner.type("105");
    owner.press("Return");
    owner.sees("Click dishes to add them to the bill");
}

TEST_F(Onboarding, ACafesFirstDay)
{
    const QString newOwner = demo.cloud.store.transaction([](Tx &tx) { return cloud::addPerson(tx, {.id = {}, .fullName = "Asha Rao", .phone = "919800000001"}); });
    demo.cloud.store.transaction([&](Tx &tx) { cloud::addRestaurant(tx, newOwner, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN", .state = "29"}); });
    demo.signIn(newOwner);
    demo.till().open();
    Person owner(demo.till(), "first-day");
    owner.click("Menu");
    owner.click("Import from Excel");
    // One line for each dish. The cappuccino has no price of its own but two sizes, which is why
    // the counter shows it as ₹80 – 110.
    QGuiApplication::clipboard()->setText("Coffee, Cappuccino, , 5, Veg, , Small=80; Large=110\nCoffee, Black Coffee, 30, 5\nCoffee, Espresso, 50, 5");
    owner.press("Ctrl+V");
    owner.sees("3 dishes ready");
    owner.click("Import 3 dishes");
    owner.seesNo("Import menu");

    owner.click("Counter");
    owner.click("Black Coffee, ₹30");
    owner.click("Cappuccino, ₹80 – 110");
    owner.press("Return");                   // the small one
    owner.sees("Items · 2");
    owner.click("Save");
    owner.click("Split payment");
    // ₹30 and ₹80 are ₹110, with 5% tax ₹115.50, rounded to ₹116. ₹50 in cash leaves ₹66 for the
    // card.
    owner.type("50");
    owner.fill("Debit card", "66");
    owner.sees("Fully paid");
    owner.press("Return");
    owner.sees("Click dishes to add them to the bill");

    owner.click("Reports");
    owner.click("Close day");
    owner.fill("Opening cash (float)", "1000");
    // The float of ₹1,000 and the ₹50 that were paid in cash. The card's part is not in the
    // drawer.
    owner.fill("Counted cash", "1050");
    owner.sees("Matches.");
}

TEST_F(Onboarding, WhatWasCreatedBeforeTheProgramClosedIsNotAskedForAgain)
{
    const QString newOwner = demo.cloud.store.transaction([](Tx &tx) { return cloud::addPerson(tx, {.id = {}, .phone = "919800000001"}); });
    demo.signIn(newOwner);
    // Added after the sign-in, so the account that the till has stored knows of no restaurant.
    // After the restart it must ask the cloud before it offers to create one.
    demo.cloud.store.transaction([&](Tx &tx) { cloud::addRestaurant(tx, newOwner, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN"}); });
    demo.restart();
    demo.till().open();
    Person owner(demo.till(), "came-back");
    owner.sees("Green Leaf");
    owner.seesNo("Create account");
}

TEST_F(Onboarding, AnOwnerAddsAnotherRestaurant)
{
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "second-restaurant");
    owner.click("Spice Route");
    owner.click("Add restaurant");
    owner.seesNo("Your restaurants");
    owner.sees("Step 1 of 2");
    owner.type("Spice Route Dubai");
    owner.press("Return");
    owner.fill("Country", "united arab");
    owner.press("Return");
    // The Emirates are set up without a state, so the form must not wait for one.
    owner.seesNo("State");
    owner.click("Back");                 // of the window: a step, not the page
    owner.sees("Add a restaurant");
    // The name typed before is still there, so Return goes straight on.
    owner.press("Return");
    owner.click("Add restaurant");
    owner.sees("Spice Route Dubai is ready");
    owner.sees("Owner · United Arab Emirates");
    EXPECT_EQ(restaurantsOf(demo.demo.ownerId), QStringList({"Spice Route", "Spice Route Dubai"}));
}

TEST_F(Onboarding, WhoeverChangesTheRestaurantFindsTheirCartAgain)
{
    demo.cloud.store.transaction([&](Tx &tx) { cloud::addRestaurant(tx, demo.demo.ownerId, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN"}); });
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "two-restaurants");
    owner.click("Counter");
    owner.click("Gobi 65, ₹210");
    owner.sees("Total · 1 item");
    // The cart is left unsaved on purpose. Changing the restaurant must put it among the saved
    // carts of Spice Route, where it is found at the end.
    owner.click("Spice Route");
    owner.click("Green Leaf");
    owner.sees("Switched to Green Leaf");
    owner.click("Green Leaf");
    owner.click("Spice Route");
    owner.sees("Switched to Spice Route");
    owner.click("Counter");
    owner.click("Saved carts");
    owner.sees("Saved carts · 1");
}
