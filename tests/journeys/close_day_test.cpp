// "Close day" at the counter while the tablet goes on selling.
#include "journeys/december.h"
#include "features/auth/sync_controller.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "pages/day/start_forms.h"
#include "pages/forms/restaurant_page.h"
#include <QElapsedTimer>
#include <QQmlContext>
#include <QSignalSpy>
#include <QTest>

// Closes a day at the counter and opens the next morning while sales, expenses and transfers go on
// around it. Each test sells, opens a close page, checks what the drawer should hold, enters a
// count and closes, then reads the printed slip or a page opened anew. The helpers wait for the
// page to finish reading before they close it, build the morning form, and cut the line. The steps
// of a test build on each other, so their order matters.
struct ClosingDay : December {
    void close(const std::unique_ptr<QObject> &page)
    {
        EXPECT_TRUE(QTest::qWaitFor([&] { return !page->property("reading").toBool(); }, 30000));
        // The spy's wait counts only a signal that arrives while it waits, so finished() has to
        // come from the event loop and not from within the call to close.
        QSignalSpy closed(page.get(), SIGNAL(finished()));
        QMetaObject::invokeMethod(page.get(), "close");
        EXPECT_TRUE(closed.wait(30000));
    }
    std::unique_ptr<QObject> startOfDay()        // at the counter
    {
        // No QML engine creates this form, so the engine's part is done by hand: the context
        // first, so that it is there when the form completes, then classBegin and
        // componentComplete in that order.
        auto form = std::make_unique<StartDayForm>(id);
        QQmlEngine::setContextForObject(form.get(), counter.till().engine.rootContext());
        form->classBegin();
        form->componentComplete();
        return form;
    }
    void cutLine() { counter.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always); }
};

TEST_F(ClosingDay, KnowsOfAllCashUntilItIsStored)
{
    at(1, "13:00");
    sell(counter, "A1", "2 thali", "UPIGPA 420");
    edit(counter, "A1", "thali", "UPIGPA 420, cash -210");
    const QString page = "DayCloseController { day: 20261201; property string shown: opening + ' + ' + expected }";
    const auto close = this->page(counter, page);
    close->setProperty("opening", "1000");
    // Two thalis for 420 became one for 210, and the other 210 left as cash: 1000 − 210 = 790. The
    // values follow the order of the properties: two moves, one expected, no remark.
    expectOn(close, {"moves", "expected", "remark"}, {"Opening cash: ₹1000", "Bill refunds: −₹210", "₹790"});
    // The first reading must be over before the watch below starts, or it would count as a
    // flicker.
    EXPECT_TRUE(QTest::qWaitFor([&] { return !close->property("reading").toBool(); }, 30000));
    bool flickers = false;
    const auto *shown = static_cast<RestaurantPage *>(close.get());
    QObject::connect(shown, &RestaurantPage::changed, [&flickers, shown] { flickers |= shown->property("reading").toBool(); });
    sell(tablet, "B1", "dosa", "cash 105");
    sync();
    expectOn(close, {"moves", "expected", "remark"}, {"Opening cash: ₹1000", "Cash taken on bills: +₹105", "Bill refunds: −₹210", "₹895"});

    sell(tablet, "B2", "dosa", "cash 105");
    waitFor(get<SyncController>(tablet)->syncNow());     // the counter hasn't heard of it
    EXPECT_FALSE(flickers);
    close->setProperty("counted", "1000");
    this->close(close);
    EXPECT_NE(printed().find("Cash expected Rs.1000 Cash counted Rs.1000 Difference Rs.0"), std::string::npos) << printed();
    // 1000 − 210 + 105 + 105 = 1000, so bill B2, which only the tablet had sent, was taken in
    // while closing.
    expectOn(this->page(counter, page), {"shown"}, {"1000 + ₹1000"});
}

// The drawer was counted when the last guests came in. Later some of it goes to the bank, and Ravi pays what he owes.
TEST_F(ClosingDay, TheMorningKnowsWhatLastNightsCountHasBecome)
{
    for (const bool isOnline : {true, false}) {
        // Days 1 and 3 keep the rounds apart, since each also uses the morning after. The round
        // without a line comes last because its fault stays.
        const int day = isOnline ? 1 : 3;
        DemoTill &other = isOnline ? tablet : counter;               // without the internet the till knows what it has done itself
        at(day, "21:00");
        if (!isOnline)
            cutLine();
        const QString today = QStringLiteral("DayCloseController { day: 2026120%1 }").arg(day);
        auto page = this->page(counter, today);
        sell(other, isOnline ? "B1" : "A1", "thali, dosa", "cash 315");
        if (isOnline)
            sync();
        expectOn(page, {"expected"}, {"₹315"});
        page->setProperty("opening", "1000");
        page->setProperty("counted", "1300");
        page->setProperty("note", "Plumber");
        close(page);
        counter.later += 60'000;
        sell(other, isOnline ? "B2" : "A2", "dosa", "cash 105");
        // Nothing is typed into this second page. The slip keeps the count of 1300 against 1000 +
        // 315, without the 105 sold since.
        close(this->page(counter, today));
        EXPECT_NE(printed().find("Cash expected Rs.1315 Cash counted Rs.1300 Difference -Rs.15 Counted 0"), std::string::npos) << printed();
        EXPECT_NE(printed().find("Plumber"), std::string::npos);

        counter.later += 60'000;
        change(other, transfer, QString("cash"), QString("BANKCA"), 500 * rupee, QString());
        change(other, collectFromCustomer, QString("RAVI"), QString("cash"), 200 * rupee, QString());
        if (isOnline)
            at(day + 1, "08:00");
        else
            counter.stopClock(QDateTime(QDate(2026, 12, day + 1), QTime(8, 0)));
        // 1300 counted + 105 sold − 500 banked + 200 from Ravi = 1105, which is 195 less than the
        // count.
        expectOn(startOfDay(), {"cash", "hint"}, {"1105", "Yesterday closed with ₹1300 counted. ₹195 went out after that."});
    }
}

// The line has just gone dead: nobody answers, and nothing says so.
TEST_F(ClosingDay, DoesNotWaitForADeadLine)
{
    at(1, "21:00");
    sell(counter, "A1", "dosa", "cash 105");
    sync();
    const auto page = this->page(counter, "DayCloseController { day: 20261201 }");
    expectOn(page, {"expected"}, {"₹105"});
    EXPECT_TRUE(QTest::qWaitFor([&] { return !page->property("reading").toBool(); }, 30000));
    counter.cloud.services.faults.add("*", {.delay = std::chrono::seconds(60)}, cloud::Faults::always);
    page->setProperty("counted", "105");
    QElapsedTimer took;
    took.start();
    close(page);
    // The helper would put up with 30 seconds, so this limit is what proves that closing falls
    // back on what the counter knows.
    EXPECT_LT(took.elapsed(), 10000);
    EXPECT_NE(printed().find("Cash expected Rs.105 Cash counted Rs.105 Difference Rs.0"), std::string::npos) << printed();
}

// The plumber got ₹500 from the drawer, and the next morning he brings ₹200 back: his work counts on the day on which it was paid.
TEST_F(ClosingDay, SaysWhatAnExpenseThatIsPutRightLaterDoesToTheDrawer)
{
    at(1, "18:00");
    spend("PLUMBER", "maint", 500);
    sell(counter, "A1", "thali, dosa", "cash 315");
    sync();
    auto page = this->page(counter, "DayCloseController { day: 20261201 }");
    expectOn(page, {"expected", "remark"}, {"-₹185"});
    page->setProperty("opening", "1000");
    // 1000 + 315 − 500 = 815, so count and drawer agree until the expense is changed.
    page->setProperty("counted", "815");
    close(page);

    at(2, "09:00");
    const Expense paid = expense("PLUMBER");
    Expense right = paid;
    right.amount = 300 * rupee;
    change(counter, editExpense, paid, right);
    sync();
    expectOn(this->page(counter, "DayCloseController { day: 20261201 }"), {"remark"}, {"Cash expenses were ₹500 when the drawer was counted, and are ₹300 now."});
    expectOn(this->page(tablet, "DayCloseController { day: 20261202 }"), {"moves", "remark"},
             {"Opening cash: ₹0", "No cash entries: ₹0", "An expense of an earlier day was changed today. What it moved in cash counts on that day."});
}
