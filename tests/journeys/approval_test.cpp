// What a captain may not do alone, on a first day on which nobody has a PIN yet.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/auth/session_controller.h"
#include "features/menu/menu_models.h"
#include "features/selling/billing_service.h"
#include "journeys/person.h"
#include "support/books.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

// Runs the same story on a phone and on a desktop, each with a till of its own. A dish that the
// kitchen already has is removed, and paying then asks for a manager. The table comes first, as
// the PIN set there is the one that the counter needs.
TEST(Approval, ComesBeforeGuestsPayAndNeedsAPinThatTheScreenSaysHowToSet)
{
    const QString noPin = "Owners and managers set theirs on their own device: More → My PIN (on a PC: Settings → My PIN and lock).";
    for (const bool isTouch : {false, true}) {
        SCOPED_TRACE(isTouch ? "phone" : "desktop");
        DemoTill till;
        till.signIn(till.demo.captainId);
        const auto session = till.till().providers.get<SessionController>();
        const QString id = till.demo.restaurantId;
        // Prices are in paise: 21000 is the ₹210 that the counter's button shows.
        const QList<BillLine> ordered{{.id = "L1", .dishId = "DSH001", .name = "Gobi 65", .price = 21000}, {.id = "L2", .dishId = "DSH099", .name = "Halwa", .price = 12000}};
        // Sent before the window opens, so that T7 already has an order. It takes the first KOT
        // number, and the one sent from the counter is therefore KOT #2.
        waitFor(till.till().providers.get<BillingService>()->sendKot(session->whoIsSignedIn()->activeRestaurant(), "TBT7", ordered, session->actor()));
        isTouch ? till.till().openTouch({390, 844}) : till.till().open();
        if (!isTouch)
            till.till().window().resize(1440, 900);
        Person captain(till.till(), "approval");
        const auto press = [&](const QString &name) { isTouch ? captain.tap(name) : captain.click(name); };
        const auto billsNow = [&] { return waitFor(till.till().providers.get<AppDatabase>()->transaction([&](Tx &tx) { return storedBills(tx, id); })); };

        // Not to be swapped: the second round expects the owner's PIN to exist and one bill to be
        // stored already.
        for (const bool atTable : {true, false}) {
            if (atTable) {
                press("Tables");
                press("Table T7");
                press("Bill");
            } else {
                press("Counter");
                if (isTouch)
                    press("New bill");
                press("Gobi 65, ₹210");
                press("Veg Manchurian, ₹220");
                if (isTouch)
                    press("Cart, 2 items…");
                press("Send KOT, bill later");
                if (isTouch)
                    press("Send");
                press(isTouch ? "Saved carts · 1" : "Saved carts");
                press("KOT #2");
            }
            // Both ways lead to the same state: Gobi 65 has gone to the kitchen and is taken off
            // again, which has to be confirmed with Return.
            press("Remove");
            captain.sees("Remove Gobi 65?");
            captain.press("Return");
            captain.seesNo("Remove Gobi 65?");
            const QString pays = atTable ? "Settle" : "Save";
            press(pays);
            captain.sees("Manager approval");
            if (atTable) {
                captain.type("4826");
                captain.press("Return");
                captain.sees("No owner or manager of this restaurant has this PIN.");
                captain.sees(noPin);
                // The same PIN is typed again, now without a connection to the approvals. The
                // captain must be told of the internet then, and not that the PIN is wrong.
                till.cloud.services.faults.add("*/approvals", {.cut = true}, cloud::Faults::always);
                captain.type("4826");
                captain.press("Return");
                captain.sees("Approving needs the internet.");
                till.cloud.services.faults.clear();
                // Leaving the question must lead neither to the payment nor to a stored bill.
                captain.press("Escape");
                captain.seesNo("Manager approval");
                EXPECT_FALSE(captain.find("Payment"));
                EXPECT_EQ(billsNow().size(), 0);

                // A second device on the same cloud, signed in as the owner. The faults have to be
                // cleared before, or the new PIN could not get there.
                DemoTill phone(&till);           // the owner does as it says
                phone.signIn();
                phone.till().openTouch({390, 844});
                Person owner(phone.till(), "approval-owner");
                owner.tap("More");
                owner.tap("My PIN");
                owner.tap("Set a PIN");
                owner.type("4826");
                owner.tap("Next");
                owner.type("4826");
                owner.sees("Your PIN is on");
                // The captain's till isn't synced by hand in between: asking again has to be
                // enough for the new PIN to count.
                press(pays);
                captain.sees("Manager approval");
            }
            captain.type("4826");
            captain.press("Return");
            captain.sees("Payment");
            press("Exact");
            captain.press("Return");
            // Bills add up over both rounds: one after the table, two after the counter.
            captain.until([&] { return billsNow().size() == (atTable ? 1 : 2); }, "it is paid");
            if (atTable)
                press("Save without printing");  // the kitchen has no printer here, and nobody is asked again
        }
    }
}
