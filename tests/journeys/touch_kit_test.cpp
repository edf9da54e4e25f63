// What all screens of phones and tablets have in common.
#include "journeys/person.h"
#include "features/data/live_records.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"
#include "pages/shell/user_interface.h"
#include "support/screens/demo_till.h"
#include "support/screens/suppliers.h"
#include "touch/shell/rest.h"
#include <QQuickItem>
#include <QSignalSpy>
#include <gtest/gtest.h>

namespace {

// Drives the touch interface of a demo till and checks what its screens share: unsaved input,
// window sizes, focus, taps, notices and day pickers. Each test starts signed in and opens a
// window of a given size before the Person acts on visible texts. State that no text shows is read
// from QML singletons and from Navigation. The till is declared before the Person, which is built
// from it, so it also outlives it.
class TouchKit : public testing::Test {
protected:
    TouchKit() { demo.signIn(); }
    void open(QSize size)
    {
        demo.till().openTouch(size);
        person.sees("Start a bill");
    }
    // Loads a journey's own QML window instead of calling openTouch, with the touch interface
    // registered before that window is created. The form is then opened by calling the window's
    // "edit" by name, so a renamed QML function shows up only at run time. An empty id leads to
    // the form for a new supplier.
    void editSupplier(QSize size, const QString &id)
    {
        demo.till().providers.use(std::make_shared<UserInterface>(UserInterface::Touch));
        demo.till().open(QUrl::fromLocalFile(SHOTS "../../journeys/TouchSuppliers.qml"));
        resize(size);
        person.sees("Start a bill");
        QMetaObject::invokeMethod(&demo.till().window(), "edit", Q_ARG(QString, id));
    }
    void resize(QSize size)
    {
        demo.till().window().resize(size);
        // The content takes its new size only after the window has handled the request. Without
        // this wait, the next check could still meet the old layout.
        person.until([&] { return demo.till().window().contentItem()->size() == size; }, "the window has its size");
    }
    QString textOf(const char *field) { return person.find(field)->property("text").toString(); }
    const QObject *page() { return demo.till().providers.get<Navigation>()->property("host").value<QObject *>(); }

    DemoTill demo;
    Person person{demo.till(), "touch-kit"};
};

// Keeps what somebody answered.
template <class Answer>
std::shared_ptr<std::optional<Answer>> answerOf(Task<std::optional<Answer>> question)
{
    // The answer comes after this function has returned, so the coroutine and the test share
    // ownership of its place. It stays empty until then, and a question closed without an answer
    // looks the same.
    const auto answer = std::make_shared<std::optional<Answer>>();
    // Everything is passed as a parameter because a coroutine keeps its parameters in its frame.
    // Captures would live in this lambda, which is gone once answerOf returns.
    const auto wait = [](Task<std::optional<Answer>> question, std::shared_ptr<std::optional<Answer>> answer) -> Task<> { *answer = co_await question; };
    launch("question", wait(std::move(question), answer));
    return answer;
}

}

TEST_F(TouchKit, NothingTypedIsLostByBackATurnedTabletOrTheNavigation)
{
    editSupplier({820, 1180}, "");
    person.sees("New supplier");
    person.fill("Name", "Half typed");
    const struct { const char *what; std::function<void()> leave; } ways[] = {
        {"the button", [&] { person.tap("Back"); }},
        {"the key", [&] { person.press("Back"); }},
        {"the navigation", [&] { person.tap("More"); }},
    };
    for (const auto &[what, leave] : ways) {
        leave();
        person.tap("Keep editing");
        // The question has to be gone before the next way out is tried, or the next round could
        // find the old one.
        person.seesNo("Keep editing");
        EXPECT_EQ(textOf("Name"), "Half typed") << what;
    }
    QObject &keyboard = demo.till().singleton("Tillora.Touch", "Keyboard");
    for (const QSize size : {QSize(1180, 820), QSize(390, 844), QSize(820, 1180)}) {
        resize(size);
        // Stands in for an on-screen keyboard by setting the height that the layout reads. It goes
        // back to 0 after each size, so the next turn starts with the whole window.
        keyboard.setProperty("height", 300);
        EXPECT_EQ(textOf("Name"), "Half typed") << size.width();
        EXPECT_FALSE(person.find("Add supplier")) << "it takes the room of the fields";
        keyboard.setProperty("height", 0);
    }
    person.tap("More");
    person.tap("Discard");
    person.sees("Device and you");
}

TEST_F(TouchKit, WidthsAreUsedToTheLastPixel)
{
    open({390, 844});
    QObject &fit = demo.till().singleton("Tillora.Touch", "Fit");
    const auto columns = [&](int most, double width, double item, double gap, int least) {
        int found = 0;
        // The argument types must match the QML method's, which is why the last one travels as a
        // QVariant. If the call fails, found stays 0, which none of the expectations accepts.
        QMetaObject::invokeMethod(&fit, "columns", Q_RETURN_ARG(int, found), Q_ARG(int, most), Q_ARG(double, width), Q_ARG(double, item), Q_ARG(double, gap), Q_ARG(QVariant, least));
        return found;
    };
    // Two items of 380 with one gap of 12 need 2 * 380 + 12 = 772, so 771 is one pixel short.
    // Further down, a width of 0 still gives the least, 3, and 5000 has room for 23 columns but
    // stops at the most, 3.
    EXPECT_EQ(columns(2, 771, 380, 12, 1), 1);
    EXPECT_EQ(columns(2, 772, 380, 12, 1), 2) << "one gap less than items";
    EXPECT_EQ(columns(6, 0, 150, 8, 3), 3);
    EXPECT_EQ(columns(3, 5000, 200, 10, 2), 3);
    // A width of 1024 isn't enough with a height of 599, while 600 by 900 is: the shorter side
    // makes the difference.
    const struct { QSize size; bool isTablet; } windows[] = {{{1024, 599}, false}, {{600, 900}, true}};
    for (const auto &[size, expected] : windows) {
        // Starts as the wrong answer, so a call that fails can't pass for a right one.
        bool isTablet = !expected;
        QMetaObject::invokeMethod(&fit, "isTablet", Q_RETURN_ARG(bool, isTablet), Q_ARG(double, size.width()), Q_ARG(double, size.height()));
        EXPECT_EQ(isTablet, expected) << size.width();
    }
}

TEST_F(TouchKit, TheNavigationGivesWayToScreensThatNeedTheWidth)
{
    open({1280, 800});
    const auto navigation = demo.till().providers.get<Navigation>();
    navigation->push("OnboardingPage", {{"adding", true}});
    person.seesNo("Orders");
    navigation->push("BillingSettingsPage", {{"restaurantId", demo.demo.restaurantId}});              // over it
    person.sees("Billing settings");
    EXPECT_FALSE(person.find("Orders"));
    person.press("Back");
    person.press("Back");
    person.sees("Orders");
}

TEST_F(TouchKit, AFormKnowsItsFields)
{
    editSupplier({360, 640}, "");
    person.fill("Phone", "12");
    person.tap("Add supplier");
    person.sees("Enter a name");
    EXPECT_TRUE(person.find("Name")->hasActiveFocus()) << "the first complaint is out of reach";
    // Typed without tapping a field first, so the name arrives only because the failed attempt
    // moved the focus there.
    person.type("Konkan Fish");
    person.press("Return");
    EXPECT_TRUE(person.find("Phone")->hasActiveFocus()) << "Enter leads to the next field";
    person.fill("Phone", "9000000299");
    person.tap("Payment terms");
    person.tap("15 days");
    person.tap("Add supplier");
    person.sees("Start a bill");
}

TEST_F(TouchKit, ATapBesideAFieldClosesTheKeyboardAndADragDoesNot)
{
    open({390, 844});
    person.tap("New bill");
    person.tap("Search dishes");
    EXPECT_TRUE(person.find("Search dishes")->hasActiveFocus());
    // The drag begins with a press beside the field, just as a tap does. Only the movement tells
    // them apart, so the focus must survive it.
    person.drag("Gobi 65, ₹210", {0, -60});
    EXPECT_TRUE(person.find("Search dishes")->hasActiveFocus());
    person.tap("Starters · 8");
    person.until([&] { return !person.find("Search dishes")->hasActiveFocus(); }, "the field has let go");
}

TEST_F(TouchKit, ATapIsForWhatOneSaw)
{
    open({390, 844});
    person.tap("More");
    person.tap("Appearance");
    person.sees("Dark");
    person.tap("Printers");                                   // lies beside the sheet
    person.seesNo("Dark");
    EXPECT_TRUE(person.find("Device and you")) << "and isn't opened";
    person.doubleTap("Appearance");                         // its second half is beside what has just come
    person.sees("Dark");
    person.press("Back");
    demo.till().providers.get<Navigation>()->push("OffersPage", {{"restaurantId", demo.demo.restaurantId}});
    person.doubleTap("New charge");
    person.sees("Charge name");
    EXPECT_FALSE(person.find("Give the charge a name")) << "the form's button lies in the same place";
}

// Else a tablet that shows its home all day draws all day.
TEST_F(TouchKit, DecorationsRestUntilSomebodyTouchesTheScreen)
{
    open({820, 1180});
    QObject &motion = demo.till().singleton("Tillora.Kit", "Motion");
    restWhenUntouched(demo.till().window(), motion, std::chrono::milliseconds(300));
    person.until([&] { return motion.property("resting").toBool(); }, "nobody is there");
    // Created after the first rest, so that change isn't counted. Waking counts one and resting
    // again would make it two, hence at least one.
    const QSignalSpy changes(&motion, SIGNAL(restingChanged()));       // they may rest again before this machine gets to look
    person.tap("Orders");
    EXPECT_GE(changes.count(), 1);
}

TEST_F(TouchKit, ANoticeReplacesTheLastOneWithItsTime)
{
    open({390, 844});
    showToast(page(), "The first");
    person.sees("The first");
    bool undone = false;
    showUndo(page(), "The second", [&] { undone = true; });
    person.sees("The second");
    // Looked up at once instead of waited for: the first notice must already be gone when the
    // second is seen.
    EXPECT_FALSE(person.find("The first"));
    person.tap("Undo");
    person.until([&] { return undone; }, "it is undone");
    person.seesNo("The second");
}

TEST_F(TouchKit, ADayIsPickedByOneTapOrFromTheCalendar)
{
    open({360, 640});
    // Where clocks went forward on 29 March 2026, that day had 23 hours. Going back 24 hours from
    // midnight on the 30th would end at 23:00 on the 28th, so yesterday has to be counted in days.
    const DayQuestion question{.title = "Show bills of", .selected = QDate(2026, 3, 30), .today = QDate(2026, 3, 30)};
    auto day = answerOf(askForDay(page(), question));
    person.tap("Yesterday");
    person.until([&] { return day->has_value(); }, "it is answered");
    EXPECT_EQ(**day, QDate(2026, 3, 29)) << "the clocks went forward that night";
    day = answerOf(askForDay(page(), question));
    person.tap("Previous month");
    person.tap("14 February 2026");
    person.until([&] { return day->has_value(); }, "it is answered");
    EXPECT_EQ(**day, QDate(2026, 2, 14));
}

TEST_F(TouchKit, APeriodNeverEndsBeforeItBegins)
{
    open({390, 844});
    const auto period = answerOf(askForPeriod(page(), QDate(2026, 8, 14)));
    person.tap("12 August 2026");                             // the first day
    person.tap("10 August 2026");                             // the last one, and so the first one, too
    person.tap("Show");
    person.until([&] { return period->has_value(); }, "it is answered");
    // The earlier second tap moves both ends to the 10th; it doesn't make a period from the 10th
    // to the 12th.
    EXPECT_EQ(**period, (DateRange{QDate(2026, 8, 10), QDate(2026, 8, 10)}));
}

TEST_F(TouchKit, TheNewLookSpreadsAndStays)
{
    open({390, 844});
    QObject &theme = demo.till().singleton("Tillora.Kit", "Theme");
    person.tap("More");
    person.tap("Appearance");
    person.tap("Dark");
    person.until([&] { return theme.property("dark").toBool(); }, "the till is dark");
    person.tap("Light");                                      // while the dark still spreads
    person.until([&] { return !theme.property("dark").toBool(); }, "the till is light");
}
