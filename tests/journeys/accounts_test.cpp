// Money is noted by hand, moves between accounts and is put right again, on the desktop and on a phone.
#include "cloud/http/faults.h"
#include "cloud/store/data_operations.h"
#include "core/db/session_database.h"
#include "features/auth/sync_controller.h"
#include "features/data/peer_data.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/money/money_commands.h"
#include "journeys/person.h"
#include "pages/accounts/account_controller.h"
#include "support/screens/demo_till.h"
#include <QQmlComponent>
#include <QQuickItem>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Each test gets its own fixture, with a till signed in at a stopped clock. Time moves on only
// where a test adds to `demo.later`, which is why labels such as "9:12 pm" can be given word for
// word.
struct Accounts : testing::Test {
    Accounts()
    {
        demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12)));
        demo.signIn();
    }
    // Runs in the till's own database. What it reads is therefore what this device knows, not what
    // the server has.
    template <class Work>
    auto change(Work work) { return waitFor(demo.till().providers.get<SessionDatabase>()->transaction(work)); }
    QList<MoneyAccount> all() { return change([this](Tx &tx) { return accountList(allRecords<MoneyAccount>(tx, restaurant)); }); }
    // Fails when the name occurs twice, which is how an account saved twice would show. EXPECT is
    // used because ASSERT can't stand in a function that returns a value.
    MoneyAccount named(const QString &name)
    {
        const QList<MoneyAccount> accounts = all();
        EXPECT_EQ(std::ranges::count(accounts, name, &MoneyAccount::name), 1) << name.toStdString();
        return *std::ranges::find(accounts, name, &MoneyAccount::name);
    }
    void sync() { waitFor(demo.till().providers.get<SyncController>()->syncNow()); }
    // Goes straight into the cloud's store, past the till, which learns of these ₹50 only when it
    // next syncs.
    void raviTakes50()                       // on another device
    {
        const qint64 now = demo.cloud.services.clock.milliseconds();
        demo.cloud.store.transaction([&](Tx &tx) {
            cloud::takeOperation(tx, {restaurant, "Ravi", now}, "money",
                                 {{"id", "taken-by-ravi"}, {"op", "txn"}, {"t", "in"}, {"at", now}, {"l", jsonList(std::vector<MoneyLine>{{"cash", 5000}})}});
        });
    }

    // Must stay the first member: `restaurant` and `owner` are built from it, and it outlives
    // them.
    DemoTill demo;
    const QString restaurant = demo.demo.restaurantId;
    Person owner{demo.till(), "accounts"};
};

}

TEST_F(Accounts, WhoeverSavesTwiceHasOneAccountAndOneEntry)
{
    demo.till().open();
    owner.click("Accounts");
    owner.click("Add account");
    owner.click("Bank account");
    owner.fill("Name", "Savings");
    owner.fill("Last 4 digits", "12");
    owner.fill("Amount", "500");
    owner.press("Return");
    owner.sees("Exactly 4 digits");
    owner.fill("Last 4 digits", "1234");
    // The second Return must not save again. named() below would find two accounts called Savings.
    owner.press("Return");
    owner.press("Return");
    owner.sees("Account added");
    owner.sees("Savings, Bank account ••1234, ₹500");
    EXPECT_EQ(named("Savings").balance, 50000);

    owner.click("Money out");
    owner.fill("Amount", "120.50");
    owner.press("Return");
    owner.press("Return");
    owner.sees("Money out saved");
    owner.press("Return");                   // one too many
    owner.sees("Money out, 9:12 pm, −₹120.50");
    owner.seesNo("Enter an amount above 0");
    // 50000 − 12050 = 37950. The two entries are the opening amount and this one; if the second
    // Return had counted, there would be three and a balance of 25900.
    EXPECT_EQ(named("Savings").balance, 37950);
    EXPECT_EQ(named("Savings").entries, 2);
    EXPECT_EQ(owner.find("Amount")->property("text"), "");
    EXPECT_TRUE(owner.find("Amount")->hasActiveFocus()) << "the next one can follow";

    sync();
    owner.sees("Today");
    owner.seesNo("Not sent yet");
    owner.click("Money out, 9:12 pm, −₹120.50");
    owner.click("Reverse this entry");
    owner.sees("An opposite entry of +₹120.50 is added. Nothing is deleted.");
    owner.hurry("Return");                   // the second one
    owner.click("Reverse");
    owner.sees("Entry reversed");
    owner.click("Money out, Reversed, 9:12 pm, −₹120.50");
    owner.sees("Close");
    owner.seesNo("Reverse this entry");
    owner.press("Escape");
    // Reversed once: 37950 + 12050 = 50000. A second reversal would give 62050.
    EXPECT_EQ(named("Savings").balance, 50000);

    owner.click("Edit account");
    owner.click("Delete");
    owner.sees("This account has entries, so it can only be archived.");
    owner.click("Save");
    owner.sees("Archived (1)");
    EXPECT_TRUE(named("Savings").archived);
}

// While an entry moves from the changes not yet sent to the server's history, it could be missing
// from the list for a moment or stand there twice. The list is checked at each change signal,
// under faults that hit syncs and history at differing moments.
TEST_F(Accounts, AnEntryOnItsWayIsAlwaysInOnePlace)
{
    QQmlComponent component(&demo.till().engine);
    component.setData(R"(import Tillora.Pages
                         AccountController { accountId: "cash" })", {});
    const std::unique_ptr<QObject> made(component.createWithInitialProperties({{"restaurantId", restaurant}}));
    const auto page = qobject_cast<AccountController *>(made.get());
    ASSERT_TRUE(page) << component.errorString().toStdString();
    // Counts the rows that show the note. 0 means that the entry has vanished, 2 that it is shown
    // twice.
    const auto places = [page](const QString &note) {
        int found = 0;
        for (int row = 0; row < page->entries()->rowCount(); ++row) {
            const QAbstractItemModel &rows = *page->entries();
            found += rows.data(rows.index(row, 0), rows.roleNames().key("entry")).toMap().value("detail").toString().endsWith(note);
        }
        return found;
    };
    ASSERT_TRUE(QTest::qWaitFor([&] { return !page->history()->property("loading").toBool(); }));
    QStringList noted;
    int wrong = 0;
    // Counts the signals at which any noted entry isn't in exactly one place, so a passing flicker
    // is caught as well as a lasting error.
    QObject::connect(page, &AccountController::changed, page, [&] { wrong += std::ranges::any_of(noted, [&](const QString &note) { return places(note) != 1; }); });
    const auto data = demo.till().providers.get<RestaurantDataRepository>();
    for (int i = 0; i < 25; ++i) {
        // The answer is lost at 1, 5, 9 and so on, so the till can't tell whether its change has
        // arrived. History is late at 2, 7, 12 and so on, and cut as well when that number is
        // even. Round 17 has both a lost answer and late history.
        if (i % 4 == 1)
            demo.cloud.services.faults.add("/v1/restaurants/*/sync", {.dropReply = true});
        if (i % 5 == 2)
            demo.cloud.services.faults.add("/v1/restaurants/*/money/txns*", {.delay = std::chrono::milliseconds(30), .cut = i % 2 == 0});
        const QString note = QStringLiteral("Note %1.").arg(i);
        waitFor(data->change(restaurant, recordMoney, QString("cash"), qint64(100), note));
        ASSERT_TRUE(QTest::qWaitFor([&] { return places(note) == 1; }));
        // Noted only once it is in the list. Any earlier, a signal before its first appearance
        // would count as wrong.
        noted << note;
        if (i % 3 == 0)
            demo.later += 60'000;
        try {
            waitFor(data->sync(restaurant));
        } catch (const AppException &) {     // its answer was lost
        }
        // Between 0 and 6 ms, so the next change meets loads and syncs at different stages.
        QTest::qWait(i % 7);
    }
    // Without faults everything has to settle, and the last sync and reload are still watched by
    // the counter.
    demo.cloud.services.faults.clear();
    waitFor(data->sync(restaurant));
    page->refresh();
    ASSERT_TRUE(QTest::qWaitFor([&] { return !page->history()->property("loading").toBool(); }));
    EXPECT_EQ(wrong, 0);
}

TEST_F(Accounts, WhoReversesAnOldEntryStaysWithIt)
{
    const auto data = demo.till().providers.get<RestaurantDataRepository>();
    // Makes ₹1 at 9:12 pm, ₹2 at 9:13 and so on up to ₹45 at 9:56. The ₹3 of 9:14 is thus among
    // the oldest and has to be fetched with "Load older".
    for (int i = 0; i < 45; ++i) {
        waitFor(data->change(restaurant, recordMoney, QString("cash"), qint64(100 * (i + 1)), QString()));
        demo.later += 60'000;
    }
    sync();
    demo.till().open();
    demo.till().window().resize(1440, 900);
    owner.click("Accounts");
    owner.click("Cash, …");
    owner.click("Load older");
    owner.click("Money in, 9:14 pm, +₹3");
    owner.click("Reverse this entry");
    owner.click("Reverse");
    owner.sees("Entry reversed");
    sync();
    owner.sees("Money in, Reversed, 9:14 pm, +₹3");
    // The neighbour shows that the older entries are still loaded after the reversal and its sync.
    // Only "Refresh" goes back to the newest ones, and then it is gone.
    EXPECT_TRUE(owner.find("Money in, 9:13 pm, +₹2"));
    owner.click("Refresh");
    owner.seesNo("Money in, 9:13 pm, +₹2");
}

TEST_F(Accounts, TypedMoneyIsNotLostOnTheWayToAnotherPage)
{
    demo.till().open();
    demo.till().window().resize(1440, 900);
    owner.click("Accounts");
    owner.click("Current account…");
    owner.fill("Amount", "900");
    owner.click("Edit account");
    owner.sees("Discard what you typed?");
    // Two drafts are at stake: this one must survive both the question and the visit to the
    // expenses, where only the 850 is thrown away.
    owner.click("Keep editing");
    EXPECT_EQ(owner.find("Amount")->property("text"), "900");
    owner.click("Expenses, Rent…");
    owner.click("Add expense");
    owner.type("850");
    owner.click("Back");
    owner.sees("Discard what you typed?");
    owner.click("Discard");
    // find() gives nothing until the page is back, so its result is tested before the text is
    // read.
    owner.until([&] { return owner.find("Amount") && owner.find("Amount")->property("text") == "900"; }, "the entry is as it was left");
}

TEST_F(Accounts, APhoneSeesWhatAnotherDeviceTakes)
{
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Accounts");
    owner.tap("Cash");
    // Waits for the page to be open and empty, so that what follows has to appear on a page
    // already in view.
    owner.sees("No entries yet.");
    raviTakes50();
    sync();
    owner.sees("Money in");                  // in the balance, and among what came in today
}

TEST_F(Accounts, AreAsTheServerKnowsThemWhenThePageOpens)
{
    demo.till().open();
    owner.sees("Accounts");
    sync();
    // Comes after the last sync that the test itself asks for. Only the opening of the page can
    // bring these ₹50.
    raviTakes50();
    owner.click("Accounts");
    owner.until([this] { return named("Cash").balance == 5000; }, "what another device took is here");
}

TEST_F(Accounts, APhoneExplainsTheDrawer)
{
    // Each sync fails until the faults are cleared, so the transfer stays unsent long enough for
    // its explanation to be read.
    demo.cloud.services.faults.add("/v1/restaurants/*/sync", {.cut = true}, cloud::Faults::always);
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Accounts");
    owner.tap("Transfer");
    owner.fill("Amount", "250");
    owner.tap("Save transfer");
    owner.sees("Choose two different accounts.");
    owner.tap("To");
    owner.tap("Current account");
    owner.tap("Save transfer");
    owner.sees("Transfer saved");
    // Read after the transfer, so it already includes the 25000 that the reversal takes away
    // again.
    const qint64 inBank = named("Current account").balance;
    owner.tap("Cash");
    owner.sees("Today so far");
    owner.sees("To Current account");
    owner.tap("Transfer to Current account");
    owner.sees("Saved on this phone. It is sent with the next sync, and the balance already counts it.");
    owner.press("Back");
    demo.cloud.services.faults.clear();
    sync();
    owner.seesNo("Not sent yet");
    owner.tap("Transfer to Current account");
    owner.tap("Reverse this entry");
    owner.tap("Reverse");
    owner.sees("Entry reversed");
    EXPECT_EQ(named("Current account").balance, inBank - 25000);
}

TEST_F(Accounts, WhatAnotherTillEntersIsInTheDayThatIsLookedAt)
{
    // A second till on the same cloud, signed in as the manager.
    DemoTill other(&demo);
    other.signIn(demo.demo.managerId);
    // Each till sends its own entry. For the second one the first till must sync once more before
    // its open page can show 300 + 700 = ₹1000.
    const auto put = [this](DemoTill &till, qint64 paise, const QString &note) {
        waitFor(till.till().providers.get<RestaurantDataRepository>()->change(restaurant, recordMoney, QString("cash"), paise, note));
        waitFor(till.till().providers.get<SyncController>()->syncNow());
    };
    put(demo, 30000, "Float");
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Accounts");
    owner.tap("Cash");
    owner.sees("Came in ₹300, went out ₹0");
    put(other, 70000, "Change for the drawer");
    sync();
    owner.sees("Came in ₹1000, went out ₹0");
}

// Told over the Wi-Fi, it is in the balance before the server has heard of it.
TEST_F(Accounts, AnEntryThatIsOnlyToldOnTheWiFiMovesNoOpening)
{
    DemoTill other(&demo);
    other.signIn(demo.demo.managerId);
    const auto data = demo.till().providers.get<RestaurantDataRepository>();
    waitFor(data->change(restaurant, recordMoney, QString("cash"), qint64(30000), QString("Float")));
    sync();
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Accounts");
    owner.tap("Cash");
    owner.sees("Opened today at ₹0 · +₹300 today");

    const auto theirs = other.till().providers.get<RestaurantDataRepository>();
    waitFor(theirs->change(restaurant, recordMoney, QString("cash"), qint64(70000), QString("Change for the drawer")));
    // Not synced yet, so the entry is still the last pending change of the other till. It is
    // handed over here without the server.
    const auto told = [this](Tx &tx) { return dataItem(pendingChangesOf(tx, restaurant, {"money"}).back(), "the till"); };
    waitFor(data->applyLan(restaurant, {waitFor(other.till().providers.get<SessionDatabase>()->transaction(told))}));
    owner.sees("₹1000");
    // The balance has gone up by ₹700, but the day's line must not. Taking the day's known ₹300
    // from the new balance would give a false opening of ₹700.
    owner.sees("Opened today at ₹0 · +₹300 today");
    sync();
    owner.sees("Opened today at ₹0 · +₹300 today");
    // Now the server hears of it, and the next sync moves the ₹700 into the day's entries: the
    // opening stays at ₹0.
    waitFor(theirs->sync(restaurant));
    sync();
    owner.sees("Opened today at ₹0 · +₹1000 today");
    owner.sees("Came in ₹1000, went out ₹0");
}
