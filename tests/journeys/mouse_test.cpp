// The desktop by mouse: nothing moves away from the pointer, and nothing lies in its way.
#include "core/async/async.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Shares one till and one person at its mouse. Most checks take an item's place in the window
// before a click and compare it afterwards.
class Mouse : public testing::Test {
protected:
    // Not part of the set-up, as some tests stop the clock and fill a month first. It waits for
    // "Synced", so that what the first sync brings doesn't move things during a test.
    void open()
    {
        demo.signIn();
        demo.till().open();
        demo.till().window().resize(1280, 720);
        owner.sees("Synced");
    }
    // The item's top left corner in the window's coordinates, so scrolling a list or moving a
    // parent shows up too.
    QPointF at(const QString &name) { return owner.find(name)->mapToScene({}); }
    bool hasTooltip()
    {
        // Open popups are items in a layer over the window's content. The item itself doesn't tell
        // what it is, but its QObject parent is the popup, whose class can be asked.
        for (const QQuickItem *layer : demo.till().window().contentItem()->childItems())
            for (const QQuickItem *popup : layer->childItems())
                if (popup->isVisible() && popup->parent() && popup->parent()->inherits("QQuickToolTip"))
                    return true;
        return false;
    }
    bool isInSight(const QString &name)
    {
        const QQuickItem *item = owner.find(name), *list = item->parentItem();
        // The item has to lie within a list view, as the walk upwards has no other end. Partly cut
        // off counts as out of sight.
        while (!list->inherits("QQuickListView"))
            list = list->parentItem();
        return list->boundingRect().contains(item->mapRectToItem(list, item->boundingRect()));
    }

    // Stands before `owner`, who is made with its till.
    DemoTill demo;
    Person owner{demo.till(), "mouse"};
};

}

TEST_F(Mouse, ThePlacesStayBelowThePointer)
{
    open();
    for (const char *place : {"Home", "Counter", "Orders", "Tables", "Kitchen display", "Bookings", "Reports", "Menu", "Customers", "Offers and charges", "Staff"}) {
        // Settings comes after every place, so the place is checked both as it is opened and as it
        // is left.
        for (const QString entry : {place, "Settings"}) {
            owner.click(entry);
            const QPointF before = at(place);
            owner.until([&] { return owner.find(entry)->property("selected").toBool(); }, entry + " is open");
            // Lets the event loop turn once, so that a scroll or layout that the selection set off
            // is done before comparing.
            waitFor(pause(0));
            EXPECT_EQ(at(place), before) << "after a click on " << entry.toStdString();
            EXPECT_TRUE(isInSight(place)) << place;
        }
    }
    // From one end of the list to the other, where the list has to scroll to show the open place.
    for (const char *place : {"Staff", "Home"}) {
        owner.goTo(place);
        owner.until([&] { return owner.find(place)->property("selected").toBool() && isInSight(place); }, "the open place is in sight");
    }
}

TEST_F(Mouse, AnOldBillIsFourClicksAwayAndTheWayBackStaysBelowThePointer)
{
    demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
    demo.liveMonth();
    open();
    owner.click("Orders");
    const QPointF bills = at("Bills");
    owner.click("Running · …");
    owner.seesNo("Day, Today · …");
    // The day's filter is gone, and the tabs must not move into its room.
    EXPECT_EQ(at("Bills"), bills);
    owner.click("Bills");

    // With Orders, the day, the date and the bill, that makes the four clicks.
    owner.click("Day, Today · …");
    owner.click("10 December 2026");
    owner.sees("Day, 10 Dec 2026 · …");
    owner.click("Bill SR-…");
}

TEST_F(Mouse, ADishThatOpensBesideTheMenuMovesNothing)
{
    open();
    demo.till().window().resize(1440, 900);
    owner.click("Menu");
    owner.sees("Gobi 65");
    // Just the height is compared, as the dish that opens at the side may take some of the menu's
    // width.
    const double before = at("Gobi 65").y();
    owner.click("Gobi 65");
    owner.sees("Edit dish");
    // Time for a late layout to show itself.
    waitFor(pause(50));
    EXPECT_EQ(at("Gobi 65").y(), before);
    owner.click("Drinks");                   // among the filters, beyond those that fit
    owner.seesNo("Gobi 65");
}

TEST_F(Mouse, ATooltipTakesNoClick)
{
    open();
    owner.click("Tables");
    owner.click("Sections and tables");
    owner.sees("Add tables");
    owner.pointAt("Back");                   // at the top left, where there is no room above it
    owner.until([&] { return hasTooltip(); }, "the tooltip shows");
    // The tooltip is showing as the click is made, and the click has to reach the button all the
    // same.
    owner.click("Back");
    owner.sees("Sections and tables");

    owner.click("Staff");
    owner.pointAt("More for Farah Shaikh");
    owner.until([&] { return hasTooltip(); }, "the tooltip shows");
    owner.click("More for Farah Shaikh");
    owner.sees("Role and permissions");
    // Tooltips come with a delay, so one that was still on its way would have appeared by now.
    waitFor(pause(600));
    EXPECT_FALSE(hasTooltip()) << "it lies over the menu";
}

TEST_F(Mouse, AClickBesideAPickerClosesIt)
{
    demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
    demo.liveMonth();
    open();
    owner.click("Tables");
    owner.click("Table T7");
    // Each picker with a text that is seen while it is open and gone once it has closed.
    const std::pair<const char *, const char *> pickers[] = {{"Move", "Cancel"}, {"Merge", "Pick tables"}, {"Split bill", "Pick items"}};
    for (const auto &[picker, part] : pickers) {
        owner.click(picker);
        owner.sees(part);
        owner.click("Home");
        owner.seesNo(part);
        // The click beside the picker closes it and does no more: Home isn't opened, and the table
        // is still there.
        owner.sees("Table T7");
    }
}

TEST_F(Mouse, ADialogStaysWhereItIsAndTheWheelReachesItsEnd)
{
    open();
    owner.click("Staff");
    owner.click("Add staff");
    owner.fill("Full name", "Om Prakash");
    // Taken before a role is chosen, as choosing Delivery adds "Customize permissions" to the
    // dialog.
    const QPointF button = at("Make code");
    owner.click("Delivery");
    owner.sees("Customize permissions");
    EXPECT_EQ(at("Make code"), button) << "it moved as somebody aimed at it";

    owner.click("Customize permissions");    // a dialog over the other
    owner.sees("Done");
    // The lower edge of the last switch. It starts below the window's 720 pixels, so without the
    // wheel it could not be reached.
    const auto end = [&] { return at("Deliver orders").y() + owner.find("Deliver orders")->height(); };
    EXPECT_GT(end(), 720);
    owner.turnWheel("Edit KOTs", -30);
    owner.until([&] { return end() < at("Done").y(); }, "the last switch stands above the buttons");
}
