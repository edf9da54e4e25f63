// Somebody who was taken off the staff has sold on this device: what waits there is told for as long as it does, and is sent once.
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/menu/menu_models.h"
#include "features/selling/billing_service.h"
#include "features/staff/staff_repository.h"
#include "journeys/person.h"
#include "support/books.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

// Sales are saved at one till while a second one, signed in as the owner, takes the seller off the
// staff. The first till learns of it when it syncs and keeps the bills back, with a notice that
// has to outlast restarts and signing out. Once the manager signs in, the bills arrive, which the
// tests see by comparing counts taken straight from the cloud store. A cut connection stays cut
// until the faults are cleared, so that is done before syncing.
struct Leaving : testing::Test {
    // Must stay the first member: office, person and here are built from demo, and members are
    // initialised in the order they are declared.
    DemoTill demo, office{&demo};            // at the second one is the owner
    Person person{demo.till(), "leaving"};
    const QString here = demo.demo.restaurantId, panaji = "26SPCRTE02";
    const QString waits = "Sales of Spice Route wait on this device. They are sent once somebody who works there signs in here.";

    template <class T>
    std::shared_ptr<T> get() { return demo.till().providers.get<T>(); }
    // Works through the second till, so the first is not told directly and goes on selling until
    // it syncs.
    void remove(const QString &personId)
    {
        office.signIn();
        waitFor(office.till().providers.get<StaffRepository>()->remove(here, personId));
    }
    // Saves straight through the service, for whichever restaurant is active in the session. The
    // single line and the cash are both 23100, so the bill is paid in full.
    void sell()
    {
        const Restaurant at = get<SessionController>()->whoIsSignedIn()->activeRestaurant();
        const BillContent content{.lines = {{.id = "L1", .dishId = "THALI", .name = "Thali", .price = 23100}}, .payments = {{"cash", 23100}}};
        waitFor(get<BillingService>()->save(at, {}, content, get<SessionController>()->actor()));
    }
    void loseConnection() { demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always); }
    qsizetype billsInCloud()
    {
        return demo.cloud.store.transaction([this](Tx &tx) { return storedBills(tx, here).size(); });
    }
    void open()
    {
        demo.till().open();
        demo.till().window().resize(1440, 900);
    }
    void signOut(const QString &question)
    {
        person.goTo("help");
        person.click("Sign out");
        person.sees(question);
        person.click("Sign out anyway");
    }
};

}

TEST_F(Leaving, OfTwoRestaurantsOneLeavesItsSalesToAColleague)
{
    demo.openOutlets();
    qsizetype sold = billsInCloud();
    for (const bool isOnline : {true, false}) {
        SCOPED_TRACE(isOnline ? "with the internet" : "without");
        // Repeated in each round, because the round before took the cashier off the staff of the
        // first restaurant.
        for (const QString &place : {here, panaji})
            demo.cloud.store.transaction([&](Tx &tx) { cloud::addStaff(tx, place, demo.demo.cashierId, "cashier"); });
        demo.signIn(demo.demo.cashierId);
        waitFor(get<SessionController>()->switchRestaurant(here));
        open();
        remove(demo.demo.cashierId);
        if (!isOnline)
            loseConnection();
        sell();
        sell();
        demo.cloud.services.faults.clear();
        waitFor(get<SyncController>()->syncNow());
        person.sees("You no longer work at Spice Route. This is Spice Route Panaji. " + waits);
        person.click("OK");
        // The sync has finished, yet the count stands still: neither of the two bills was taken
        // from somebody who has left.
        EXPECT_EQ(billsInCloud(), sold);

        demo.restart();
        demo.signIn(demo.demo.cashierId);
        open();
        person.click("4 to sync");
        person.sees(waits);
        signOut(waits + " To come back you will need a new join code from the owner.");
        person.sees(waits);
        demo.restart();
        open();
        person.sees(waits);

        demo.signIn(demo.demo.managerId);
        // Raises the expected count by the two sales of this round, so the second round starts
        // from the new total. There is no wait, so signing in must have sent the bills by the time
        // it returns.
        EXPECT_EQ(billsInCloud(), sold += 2);
        demo.restart();
        open();
        person.sees("Synced");
        person.goTo("help");
        person.click("Sign out");
        person.sees("To come back you will need a new join code from the owner.");
        person.press("Tab");
        person.press("Return");
        person.sees("Sign in or create an account");
        person.seesNo(waits);
        demo.restart();
    }
}

TEST_F(Leaving, OfTheOnlyRestaurantItIsToldWhereOneSignsIn)
{
    demo.signIn(demo.demo.captainId);
    demo.till().openTouch({390, 844});
    const qsizetype sold = billsInCloud();
    // Cut before the sale, since the captain is still on the staff and the bill could otherwise
    // reach the cloud before the removal.
    loseConnection();
    sell();
    demo.cloud.services.faults.clear();
    remove(demo.demo.captainId);
    waitFor(get<SyncController>()->syncNow());
    person.sees("Your session has ended. Please sign in again.");
    person.sees(waits);
    demo.restart();
    demo.till().openTouch({390, 844});
    person.sees(waits);
    demo.signIn(demo.demo.managerId);
    EXPECT_EQ(billsInCloud(), sold + 1);
}
