// A till that stays open for days, while others work on the same restaurant.
#include "core/business_day.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/live_records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/delivery_settings.h"
#include "features/data/menu_commands.h"
#include "features/money/expense_commands.h"
#include "features/setup/restaurant_form.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "windows/shell/destinations.h"
#include <QGuiApplication>
#include <QTest>
#include <gtest/gtest.h>

// The desktop keeps each page. What only the server has would stay as it was when the page was opened first.
TEST(OpenDevices, APageAsksTheServerAgainWheneverItIsOpened)
{
    DemoTill demo;
    demo.liveMonth();
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "open-devices");
    QStringList asked;
    // Notes what the pages ask for. The bootstrap and the media are left out, as they don't tell
    // whether a page has read its own data again.
    demo.cloud.watch = [&asked](const cloud::Request &request) {
        if (request.method == "GET" && request.path != u"/v1/bootstrap" && !request.path.contains("/media/"))
            asked << request.path;
    };
    // Waits until 100 ms have passed without a new request, then hands over the list and empties
    // it. With counts of 0, 3 and 3 it waits twice: the -1 makes it wait at least once, and the
    // second 3 ends it.
    const auto settle = [&asked] {
        for (qsizetype before = -1; std::exchange(before, asked.size()) != asked.size();)
            QTest::qWait(100);
        return std::exchange(asked, {});
    };
    const Restaurant restaurant = demo.till().providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
    std::vector<Destination> places = destinationsFor(restaurant);
    std::ranges::copy(settingsEntriesFor(restaurant), std::back_inserter(places));
    owner.sees("Home");
    // Drops what was asked while the till started, or it would count for the first page.
    settle();
    std::map<QString, QStringList> first;
    for (const Destination &place : places) {
        owner.goTo(place.label);
        if (const QStringList paths = settle(); !paths.isEmpty())
            first[place.label] = paths;
    }
    // Pages that ask for nothing are not in the map. Without this check the loop below could pass
    // with nothing to compare.
    EXPECT_GE(first.size(), 4);
    for (const auto &[place, paths] : first) {
        owner.goTo(place);
        const auto isMissing = [&asked](const QString &path) { return !asked.contains(path); };
        // A path from the first visit has to come again, while further ones do no harm. A page may
        // answer slowly, hence up to ten seconds.
        EXPECT_TRUE(QTest::qWaitFor([&] { return std::ranges::none_of(paths, isMissing); }, 10'000)) << place.toStdString() << " asked for " << paths.join(' ').toStdString();
        // Empties the list, so that requests of this page can't pass for those of the next.
        settle();
    }
}

TEST(OpenDevices, KnowWhatOthersHaveChanged)
{
    // The tablet is built on the counter's till, so both work with one cloud.
    DemoTill counter, tablet(&counter);
    counter.signIn();
    tablet.signIn();
    tablet.till().open();
    Person waiter(tablet.till(), "open-tablet");
    waiter.click("Expenses");
    waiter.sees("No expenses this month");
    const QString id = counter.demo.restaurantId;
    Providers &here = counter.till().providers, &there = tablet.till().providers;
    const auto menu = menuProvider(there, id);
    // Looks the dish up anew at each call, so it follows the menu as it changes. The menu must be
    // ready first, which is why isReady() comes first in the condition below.
    const auto chai = [&menu] { return *std::ranges::find(menu->value().dishes, "Masala Chai", &Dish::name); };
    waiter.until([&] { return menu->isReady() && chai().active; }, "there is chai");

    Dish none = chai();
    none.active = false;
    const auto data = here.get<RestaurantDataRepository>();
    waitFor(data->change(id, saveDish, none));
    const QDateTime now = here.get<Clock>()->now();
    waitFor(data->change(id, addExpense, Expense{.category = "gas", .amount = 35000, .paidAt = now.toMSecsSinceEpoch(), .day = businessDay(now, 240)}));
    // The switch is taken out with a null instead of being set to false, and the tablet has to
    // read that as off.
    waitFor(saveRestaurantSettings(here, id, {{"dl.on", nullptr}}));
    // Sends the counter's changes to the cloud. Until then the tablet has nothing to fetch.
    waitFor(here.get<SyncController>()->syncNow());
    emit qGuiApp->applicationStateChanged(Qt::ApplicationActive);        // or a minute passes
    // The three checks cover three ways for a change to arrive: a list on the open page, the menu
    // and the account's settings.
    waiter.sees("Gas & fuel, ₹350");
    waiter.until([&] { return !chai().active; }, "there is none any more");
    waiter.until([&] { return !DeliverySettings::of(there.get<SessionController>()->whoIsSignedIn()->activeRestaurant()).on; }, "nobody delivers");
}
