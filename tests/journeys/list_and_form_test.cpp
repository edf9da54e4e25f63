/*
 * Opens a page of suppliers and works it by keyboard and mouse, checking where the focus goes,
 * when typed text is guarded and how the form fits the window. The fixture signs in, opens the
 * page and waits for a known row, so each test begins with a filled list. At a width of 1100 list
 * and form stand side by side; at 800 the form takes the place of the list.
 */
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "support/screens/suppliers.h"
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

class ListAndForm : public testing::Test {
protected:
    ListAndForm()
    {
        demo.signIn();
        demo.till().open(QUrl::fromLocalFile(SHOTS "../../journeys/Suppliers.qml"));
        person.sees("Shivaji Dairy, 9000000202, ₹0");
    }
    // Waits until the content has the new width, because a window need not take its size at once
    // and later checks depend on the layout.
    void resize(int width)
    {
        demo.till().window().resize(width, 700);
        person.until([&] { return demo.till().window().contentItem()->width() == width; }, "the window has its size");
    }
    QString textOf(const char *field) { return person.find(field)->property("text").toString(); }
    bool hasFocus(const char *name) { return person.find(name)->hasActiveFocus(); }

    const char *const dairy = "Shivaji Dairy, 9000000202, ₹0", *const chicken = "Camp Chicken Centre, 9000000203, ₹0";
    DemoTill demo;
    Person person{demo.till(), "list-and-form"};
};

}

TEST_F(ListAndForm, ARecordIsEditedByKeyboardAndTheFocusReturnsToItsRow)
{
    QMetaObject::invokeMethod(person.find(dairy), "forceActiveFocus", Q_ARG(Qt::FocusReason, Qt::TabFocusReason));
    person.press("Return");
    person.sees("Edit supplier");
    person.press("Tab");
    EXPECT_TRUE(hasFocus("Name")) << "the keyboard stayed in the list";
    person.fill("Name", " ");
    person.press("Tab");
    // Whether the 1 is added to the ten digits or replaces them, the number has 11 digits or 1 and
    // is refused.
    person.type("1");
    person.click("Save supplier");
    person.sees("Enter a name");
    person.sees("Enter 10 digits");
    EXPECT_TRUE(hasFocus("Name")) << "the first complaint is out of reach";
    person.fill("Name", "Shivaji Milk");
    person.seesNo("Enter a name");
    person.sees("Enter 10 digits");
    person.fill("Phone", "9000000299");
    person.click("15 days");
    person.click("Save supplier");
    person.seesNo("Edit supplier");
    person.sees("Shivaji Milk, 9000000299, ₹0");
    EXPECT_TRUE(hasFocus("Shivaji Milk, 9000000299, ₹0"));
    person.press("Return");
    person.sees("Edit supplier");
    EXPECT_TRUE(person.find("15 days")->property("chosen").toBool());
    // Nothing was changed since the form opened, so Escape closes it without asking.
    person.press("Escape");
    person.seesNo("Edit supplier");
    EXPECT_TRUE(hasFocus("Shivaji Milk, 9000000299, ₹0"));
}

TEST_F(ListAndForm, TypedTextIsNotLostWithoutAQuestion)
{
    person.click(dairy);
    person.fill("Name", "Half typed");
    const struct { const char *what; std::function<void()> leave; } ways[] = {
        {"another row", [&] { person.click(chicken); }},
        {"a new record", [&] { person.click("Add supplier"); }},
        {"Escape", [&] { person.press("Escape"); }},
    };
    for (const auto &[what, leave] : ways) {
        leave();
        person.click("Keep editing");
        // The question has to be gone before the next way of leaving is tried, or its answer could
        // be taken for a new one.
        person.seesNo("Keep editing");
        EXPECT_EQ(textOf("Name"), "Half typed") << what;
    }
    for (const int width : {800, 1100, 800}) {
        resize(width);
        EXPECT_EQ(textOf("Name"), "Half typed") << width;
    }
    // The last width was 800, so only the form may be there. The window is widened again below to
    // bring back the row to click.
    EXPECT_FALSE(person.find(dairy)) << "the list shows behind the form";
    resize(1100);
    person.click(chicken);
    person.click("Discard");
    person.until([&] { return textOf("Name") == "Camp Chicken Centre"; }, "the other one is open");
}

TEST_F(ListAndForm, WithoutRoomTheFormIsAPageOfItsOwn)
{
    resize(800);
    person.click("Add supplier");
    person.sees("New supplier");
    EXPECT_FALSE(person.find(dairy));
    EXPECT_TRUE(hasFocus("Name"));
    person.type("Konkan Fish");
    person.click("Add supplier");
    person.seesNo("New supplier");
    person.sees("Konkan Fish, ₹0");
    person.click("Konkan Fish, ₹0");
    person.click("Delete");
    person.sees("Delete Konkan Fish?");
    // The first Delete only asks; this one answers the question.
    person.click("Delete");
    person.seesNo("Konkan Fish, ₹0");
}

TEST_F(ListAndForm, ASearchKeepsTheFocusAndLeavesNothingInvisibleToTheTabKey)
{
    person.fill("Search suppliers", "c");
    person.seesNo(dairy);
    person.sees(chicken);
    // Goes to whatever has the focus, so the field reads camp only if filtering by c left the
    // focus there. That c already drops Shivaji Dairy, which has none.
    person.type("amp");
    EXPECT_EQ(textOf("Search suppliers"), "camp") << "the list took the focus";
    person.press("Tab");
    EXPECT_TRUE(hasFocus(chicken));
    // One Tab from the only row left leads to the button, so the filtered rows are no longer stops
    // on the way.
    person.press("Tab");
    EXPECT_TRUE(hasFocus("Add supplier"));
}

TEST_F(ListAndForm, ASmallRecordIsMadeInADialog)
{
    QMetaObject::invokeMethod(&demo.till().window(), "add");
    person.sees("New supplier");
    person.press("Return");
    person.sees("Enter a name");
    // Typed without choosing a field: after the refusal the focus must be in the name.
    person.type("Konkan Fish");
    person.press("Return");
    person.seesNo("New supplier");
    person.sees("Konkan Fish, ₹0");
}
