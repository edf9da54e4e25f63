/*
 * Journeys through the desktop window that check when leaving raises a question and when it must
 * not. The fixture signs in to a demo till that has a second restaurant, and one Person then
 * clicks, fills and reads what the window shows. switchTo starts a way out, and keepsEditing
 * expects the question with its reason and declines it. Each test gets a fixture of its own, so no
 * draft or setting passes from one to the next.
 */
#include "cloud/store/restaurants.h"
#include "features/desktop/desktop_shell.h"
#include "features/desktop/duties.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

class UnsavedWork : public testing::Test {
protected:
    UnsavedWork()
    {
        demo.cloud.store.transaction([&](Tx &tx) { cloud::addRestaurant(tx, demo.demo.ownerId, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN"}); });
        demo.signIn();
        demo.till().open();
        demo.till().window().resize(1440, 900);
        owner.sees("Spice Route");
    }
    void switchTo(const char *restaurant)
    {
        // Works only while Spice Route is the open restaurant, because its name is clicked first.
        owner.click("Spice Route");
        owner.click(restaurant);
    }
    void keepsEditing(const char *unsaved)
    {
        owner.sees("Close without saving?");
        owner.sees(unsaved);
        owner.click("Keep editing");
        // The question must be gone before the next way out is tried, or the old one would satisfy
        // the next check.
        owner.seesNo("Close without saving?");
    }
    DemoTill demo;
    // Must stay below demo: members are initialised in the order they are declared, and this one
    // takes its till.
    Person owner{demo.till(), "unsaved-work"};
    const char *const typed = "What you typed into a form is not saved yet.";
};

}

TEST_F(UnsavedWork, AHalfTypedFormIsNeverLostWithoutAQuestion)
{
    owner.click("Menu");
    owner.click("New dish");
    owner.fill("Dish name", "Half typed");
    owner.click("Home");                     // it waits out of sight
    // All four ways run against the same draft, so each refusal must leave the form and the open
    // restaurant as they were.
    const struct { const char *way; std::function<void()> leave; } ways[] = {
        {"the program ends", [&] { demo.till().window().close(); }},
        {"another restaurant", [&] { switchTo("Green Leaf"); }},
        {"signing out", [&] {
            owner.goTo("help");
            owner.click("Sign out");
        }},
        {"a new restaurant, which opens at once", [&] { switchTo("Add restaurant"); }},
    };
    for (const auto &[way, leave] : ways) {
        SCOPED_TRACE(way);
        leave();
        keepsEditing(typed);
    }
    owner.click("Menu");
    owner.until([&] { return owner.find("Dish name")->property("text") == "Half typed"; }, "the dish is still there");
    demo.till().window().close();
    owner.sees("Close without saving?");
    // One Tab and then Return must land on the choice that closes, so this also fixes the order of
    // the buttons for the keyboard.
    owner.press("Tab");
    owner.press("Return");
    owner.until([&] { return !demo.till().window().isVisible(); }, "the window is closed");
}

TEST_F(UnsavedWork, SettingsCountToo)
{
    owner.goTo("billing");
    owner.fill("Prefix", "TC-");
    switchTo("Green Leaf");
    keepsEditing(typed);
    // A declined switch may not have half happened: the same switch is asked for again and raises
    // the question anew.
    switchTo("Green Leaf");
    owner.sees("Close without saving?");
    owner.press("Tab");
    owner.press("Return");
    owner.sees("Switched to Green Leaf");
}

TEST_F(UnsavedWork, CountedCashIsAskedAboutAndSoIsWhatThisPCDoesForOthers)
{
    owner.click("Close day");
    owner.fill("Counted cash", "500");
    switchTo("Green Leaf");
    keepsEditing("The cash that you counted is not saved yet.");
    // Clears the counted cash first, so that the next question can only come from the printing
    // duty.
    owner.click("Cancel");
    owner.click("Discard");
    demo.till().providers.get<Duties>()->set(Duty::Printing, true);
    switchTo("Green Leaf");
    owner.sees("This PC prints for other devices of Spice Route. That stops until you are back.");
    owner.click("Stay");
    switchTo("Green Leaf");
    owner.click("Leave");
    owner.sees("Switched to Green Leaf");
}

TEST_F(UnsavedWork, APrintedBillThatHasChangedIsNotPutAsideInSilence)
{
    owner.click("Counter");
    owner.click("Veg Manchurian, ₹220");
    owner.press("F8");
    owner.click("Save without printing");
    owner.sees("Reprint bill");
    // The bill was saved with one dish at ₹220; a second at ₹210 makes it differ from what was
    // saved.
    owner.click("Gobi 65, ₹210");
    demo.till().window().close();
    keepsEditing("SR-001 has changed since it was printed. The changes will be lost.");
}

TEST_F(UnsavedWork, NobodyIsAskedWhoHasOnlyLookedAround)
{
    for (const char *place : {"Counter", "Orders", "Tables", "Bookings", "Reports", "Menu", "Customers", "Offers and charges", "Staff"})
        owner.click(place);
    for (const char *setting : {"restaurant", "billing", "appearance", "loyalty", "online", "printers"})
        owner.goTo(setting);
    owner.click("Menu");
    owner.click("New dish");
    // A form that is open but untouched does not count as unsaved, so closing must end the program
    // without an answer.
    owner.sees("Dish name");
    bool hasEnded = false;
    QObject::connect(demo.till().providers.get<DesktopShell>().get(), &DesktopShell::ended, [&] { hasEnded = true; });
    demo.till().window().close();
    owner.until([&] { return hasEnded; }, "the program ends");
}
