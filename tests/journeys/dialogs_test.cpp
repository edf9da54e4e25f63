/*
 * Opens the shared dialogs and notices over a page and works them by mouse and keyboard, as a
 * person would. Most questions go through `answer`, which gets the running question and a function
 * that acts on it, and gives back what the question came to. A question that is dismissed has an
 * answer of its own, "no" or an empty optional, so that it isn't mistaken for an empty text or
 * list. Notices have no answer; the tests look for their text on the page, or for what their
 * button did.
 */
#include "core/async/question.h"
#include "core/widgets/page_controller.h"
#include "journeys/asking_page.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/notices.h"
#include "pages/widgets/period_filter.h"
#include <QDir>
#include <QQmlContext>

namespace {

class Dialogs : public AskingPage {};

// Goes on when `step` is let go.
Task<int> work(std::unique_ptr<Question> *step, std::function<int()> result)
{
    // The task stands still for as long as the caller holds the question in `step`, which makes
    // "busy" last exactly as long as a test needs. `step` is written through a pointer, so it must
    // outlive the task. `result` runs after the wait, and what it throws leaves through the task.
    co_await ask([=](std::unique_ptr<Question> question) { *step = std::move(question); });
    co_return result();
}

}

TEST_F(Dialogs, ConfirmIsAnsweredOnceAndGivesTheFocusBack)
{
    const Confirmation question{.title = "Delete this dish?", .message = "It leaves the menu.", .confirmLabel = "Yes, delete", .danger = true};
    // In this dangerous question Enter alone means no. It takes a Tab to the button first, so a
    // hasty Return deletes nothing.
    const struct { const char *what; std::function<void()> act; bool answer; } cases[] = {
        {"the button", [&] { person.click("Yes, delete"); }, true},
        {"Enter", [&] { person.press("Return"); }, false},
        {"Cancel", [&] { person.click("Cancel"); }, false},
        {"Escape", [&] { person.press("Escape"); }, false},
        {"Enter on the button", [&] { person.press("Tab"); person.press("Return"); }, true},
    };
    for (const auto &[what, act, yes] : cases) {
        // F8 is the page's own shortcut and is pressed while the dialog is open, in each of the
        // five rounds. None may reach the page, so `saved` is still 0 afterwards.
        EXPECT_EQ(answer(askToConfirm(page, question), [&] { person.sees("Yes, delete"); person.press("F8"); act(); }), yes) << what;
        person.seesNo("Yes, delete");
        EXPECT_TRUE(page->property("activeFocus").toBool()) << "the focus did not return after " << what;
    }
    EXPECT_EQ(till.window().property("saved"), 0) << "a shortcut of the page worked behind the dialog";
    // Without this the 0 above would prove little: the same key does work once the dialog is gone.
    person.press("F8");
    EXPECT_EQ(till.window().property("saved"), 1);
}

TEST_F(Dialogs, AQuestionOfAPageThatGoesAwayIsANo)
{
    // The page goes while its question is open. The line after it asks on a page that is already
    // gone and does nothing, so the answer must come by itself. Nothing in this test may use the
    // page after this.
    EXPECT_FALSE(answer(askToConfirm(page, {.title = "Delete?", .confirmLabel = "Yes"}), [&] { person.sees("Yes"); delete page; }));
    EXPECT_FALSE(answer(askToConfirm(page, {.title = "Delete?", .confirmLabel = "Yes"}), [] {}));
}

TEST_F(Dialogs, PromptChecksTheTrimmedText)
{
    const TextPrompt question{.title = "New category", .label = "Name", .validate = [](const QString &text) { return text.isEmpty() ? "Enter a name" : ""; }};
    const auto act = [&] {
        person.sees("Name");
        // Two blanks are trimmed to an empty text before `validate` sees them, hence the message.
        // What is typed next is added to them, and the message goes as soon as the text is valid,
        // before Return. The answer comes without the blanks on either side.
        person.type("  ");
        person.press("Return");
        person.sees("Enter a name");
        person.type(" Starters ");
        person.seesNo("Enter a name");
        person.press("Return");
    };
    EXPECT_EQ(answer(askForText(page, question), act), "Starters");
    EXPECT_EQ(answer(askForText(page, question), [&] { person.sees("Name"); person.press("Escape"); }), std::nullopt);
    // Without `validate` an empty text is a proper answer, "", while Escape above gives no answer
    // at all.
    EXPECT_EQ(answer(askForText(page, {.title = "Note", .label = "Note"}), [&] { person.click("Save"); }), "");
}

TEST_F(Dialogs, PickSearchesLongLists)
{
    QList<PickChoice> states{{"Andhra Pradesh"}, {"Bihar"}, {"Goa"}, {"Gujarat"}, {"Kerala"}, {"Maharashtra"}, {"Punjab"}, {"Tamil Nadu", "33"}};
    // Eight choices are shown without a search field; the ninth, added below, brings it. The
    // answer is the index in the list, from 0: Kerala is 4.
    EXPECT_EQ(answer(askToPick(page, "State", states), [&] { EXPECT_FALSE(person.find("Search")); person.click("Kerala"); }), 4);
    states.append({"Telangana"});
    const auto search = [&] {
        person.sees("Search");
        person.type(" TA");
        person.press("Return");                   // Maharashtra doesn't match, but Tamil Nadu isn't alone
        person.seesNo("Goa");
        person.type("mil ");
        person.seesNo("Telangana");
        person.press("Return");
    };
    // One row is left on the screen, yet the answer is 7: the place of Tamil Nadu in the whole
    // list, not in what the search shows.
    EXPECT_EQ(answer(askToPick(page, "State", states), search), 7);
}

TEST_F(Dialogs, ButtonsKeepTheirPlaceWhenTheListAboveGetsShorter)
{
    QList<PickChoice> dishes;
    for (int i = 1; i <= 12; ++i)
        dishes << PickChoice{.text = "Thali " + QString::number(i)};
    const auto search = [&] {
        person.sees("Thali 7");
        // In the scene's coordinates, so that a move of the dialog itself is noticed as well as
        // one within it.
        const auto place = [&] { return person.find("Cancel")->mapToScene({}); };
        person.until([&] { return person.find("Search")->hasActiveFocus(); }, "the search has the focus");
        waitFor(pause(200));                 // it has appeared
        const QPointF before = place();
        person.type("7");
        person.seesNo("Thali 1");
        // Time for the shorter list to be laid out; measured at once, the button might not have
        // moved yet.
        waitFor(pause(100));
        EXPECT_EQ(place(), before);
        person.press("Return");
    };
    // "7" leaves Thali 7 alone, so Return picks it. Counted from 0, that is 6.
    EXPECT_EQ(answer(askToPick(page, "Which one?", dishes), search), 6);
}

TEST_F(Dialogs, ABusyRunShowsWhatWentWrong)
{
    std::unique_ptr<Question> step;
    const auto run = [&](std::function<int()> result) {
        return answer(runBusy(page, "Saving", work(&step, std::move(result))), [&] {
            person.sees("Saving");
            // Work that has begun can't be dismissed: "Saving" must still stand after Escape. It
            // ends when `step` is let go.
            person.press("Escape");
            person.sees("Saving");
            step.reset();
        });
    };
    EXPECT_EQ(run([] { return 7; }), 7);
    person.seesNo("Saving");
    // The message of a ValidationException is meant for people and is shown as it is; the
    // logic_error below gets a general text instead of its own. Both come back as no answer. The
    // lambdas name their return type because a body that only throws would otherwise return void.
    EXPECT_EQ(run([]() -> int { throw ValidationException("The dish has no price."); }), std::nullopt);
    person.sees("The dish has no price.");
    person.seesNo("Saving");
    EXPECT_EQ(run([]() -> int { throw std::logic_error("bug"); }), std::nullopt);
    person.sees("Something went wrong. Try again.");
    person.seesNo("The dish has no price.");      // a new notice takes the place of the last
}

TEST_F(Dialogs, UndoIsOfferedForAMoment)
{
    bool undone = false;
    showUndo(page, "Cart cleared", [&] { undone = true; });
    person.click("Undo");
    // The click may return before the callback has run, so this waits for it.
    person.until([&] { return undone; }, "it is undone");
    person.seesNo("Cart cleared");
}

TEST_F(Dialogs, NewsOfOthersWaitUntilTheOwnNoticeIsRead)
{
    showToast(page, "Saved B/001", ToastKind::Success);
    showToastLater(page, "QR order · T2", ToastKind::Info);
    showToast(page, "Saved B/002 · Change ₹79", ToastKind::Success);     // the next bill is quicker than they are
    person.seesNo("Saved B/001");
    // Gives the waiting notice its chance to appear too early. It must still be absent then, and
    // come once the own notice is closed.
    QCoreApplication::processEvents();
    person.sees("Saved B/002 · Change ₹79");
    EXPECT_FALSE(person.find("QR order · T2"));
    person.click("Close");
    person.sees("QR order · T2");
}

TEST_F(Dialogs, AFailureOfAControllerReachesThePerson)
{
    class Controller : public PageController {
    public:
        void save() { launch(fail()); }

    private:
        void start() override {}
        static Task<> fail()
        {
            // Lets `save` return first, so the exception is thrown later, when no caller is left
            // to catch it. It must still end up as a notice on the page.
            co_await pause(0);
            throw ValidationException("Pick a table first.");
        }
    };
    auto *controller = new Controller;
    // Made in C++, the controller has neither a context nor a parent. It gets those of the page,
    // which then also owns and deletes it.
    QQmlEngine::setContextForObject(controller, qmlContext(page));
    controller->setParent(page);
    controller->save();
    person.sees("Pick a table first.");
}

TEST_F(Dialogs, ASharedFileIsFoundAmongTheDownloads)
{
    const QByteArray home = qgetenv("HOME");
    const QString downloads = folder.filePath("Downloads");
    // Downloads are looked for under HOME, so it points to the test's folder for a while and is
    // put back at the end.
    qputenv("HOME", folder.path().toUtf8());
    shareFile(page, "day,sales", "sales.csv");
    person.sees("Saved to " + downloads + "/sales.csv");
    // A plain file now has the folder's name, so the folder can't be made again and saving must
    // fail.
    EXPECT_TRUE(QDir(downloads).removeRecursively() && QFile(downloads).open(QFile::WriteOnly));   // no folder any more
    shareFile(page, "day,sales", "sales.csv");
    person.sees("The file could not be saved in " + downloads + ". Is there space, and may you write there?");
    qputenv("HOME", home);
}

TEST_F(Dialogs, SeveralAreTickedAndEnterIsDone)
{
    const QList<TickChoice> stations{{"Kitchen", {}, true}, {"Tandoor"}, {"Bar"}};
    // Kitchen is ticked from the start. The click ticks Tandoor, Down and Space tick Bar, and two
    // steps up Space takes the tick from Kitchen. That leaves the indexes 1 and 2.
    const auto act = [&] {
        person.click("Tandoor");
        person.press("Down");
        person.press("Space");
        person.press("Up");
        person.press("Up");
        person.press("Space");
        person.press("Return");
    };
    EXPECT_EQ(answer(askToTick(page, "Stations", stations), act), (QList<int>{1, 2}));
    person.seesNo("Tandoor");
    EXPECT_EQ(answer(askToTick(page, "Stations", stations), [&] { person.click("Cancel"); }), std::nullopt);
}

TEST_F(Dialogs, APeriodEndsWhereItBeginsWhenItsStartIsPickedAfterIt)
{
    const QDate today(2026, 3, 9);
    const auto period = [](const std::optional<DateRange> &range) { return range ? rangeLabel(*range) : QString(); };
    EXPECT_EQ(period(answer(askForPeriod(page, today), [&] { person.sees("From"); person.press("Return"); })), "3 Mar – 9 Mar");
    const auto pick = [&](const QString &field, const QString &day) {
        person.click(field);
        person.click(day);
        // The calendar must have closed before the next click, or it would still lie over the
        // dialog.
        person.seesNo(day);
    };
    const DateRange february{{2026, 2, 1}, {2026, 2, 14}};
    // The period was 1 to 14 February. A start on the 20th lies after its end, so the end moves
    // along and one day is left.
    EXPECT_EQ(period(answer(askForPeriod(page, today, february), [&] { pick("From", "20 February 2026"); person.click("Show"); })), "20 Feb");
    EXPECT_EQ(period(answer(askForPeriod(page, today, february), [&] { pick("To", "5 February 2026"); person.click("Show"); })), "1 Feb – 5 Feb");
    const auto byKeyboard = [&] {
        person.sees("From");
        // Tab and Space open the start, 1 February. PgDown goes on to 1 March, Up a week back to
        // 22 February, Left to the 21st. The first Return picks that day and the second shows the
        // period. As the 21st is after the 14th, it is again a single day.
        for (const char *key : {"Tab", "Space", "PgDown", "Up", "Left", "Return", "Return"})
            person.press(key);
    };
    EXPECT_EQ(period(answer(askForPeriod(page, today, february), byKeyboard)), "21 Feb");
}

TEST_F(Dialogs, ADayIsPickedUntilTodayAndNoFurther)
{
    const DayQuestion question{.title = "Show bills of", .selected = QDate(2026, 3, 8), .today = QDate(2026, 3, 9)};
    // Counted from today, the 9th, and not from the selected 8th, which would give 1 March.
    EXPECT_EQ(answer(askForDay(page, question), [&] { person.click("A week ago"); }), QDate(2026, 3, 2));
    const auto turnBack = [&] {
        person.sees("9 March 2026");
        EXPECT_FALSE(person.find("10 March 2026")->isEnabled());
        EXPECT_FALSE(person.find("Next month")->isEnabled());
        person.click("Previous month");
        person.click("28 February 2026");
    };
    EXPECT_EQ(answer(askForDay(page, question), turnBack), QDate(2026, 2, 28));
}

TEST_F(Dialogs, AHistoryShowsThePeriodThatIsPicked)
{
    PeriodFilter history(page);
    const auto chosen = [&] { return history.options()[history.chosen()].toMap()["text"].toString(); };
    const QDateTime now = QDateTime::currentDateTime();
    EXPECT_TRUE(history.includes(now.addYears(-9)));
    history.choose(int(HistoryPeriod::Week));
    // Seven days, today among them: six days ago is in, seven days ago is out.
    EXPECT_TRUE(history.includes(now.addDays(-6)));
    EXPECT_FALSE(history.includes(now.addDays(-7)));
    history.choose(int(HistoryPeriod::Custom));
    person.click("Cancel");
    // Once the dialog has gone without an answer, the choice before it still holds.
    person.seesNo("Cancel");
    EXPECT_EQ(chosen(), "Last 7 days");
    history.choose(int(HistoryPeriod::Custom));
    person.click("Show");
    person.until([&] { return history.period() == HistoryPeriod::Custom; }, "dates are picked");
    // The dialog offers the seven days that were shown before, so Show without a change gives
    // today and the six days before it.
    EXPECT_EQ(chosen(), rangeLabel({now.date().addDays(-6), now.date()}));
}
