// An owner rewards guests; the till takes money for their wallets and explains their points.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/records.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/settings/settings_repository.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

// Follows the loyalty settings from refused entries to a saved form, and then one guest's wallet
// through a top-up and its reversal. What the screens say is compared with the signed-in account
// and with the records in the till's database.
TEST(Loyalty, IsSetUpAndAWalletIsFilled)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    demo.till().window().resize(1440, 900);
    Person owner(demo.till(), "loyalty");
    owner.click("Settings");
    owner.click("Loyalty and wallet");
    owner.sees("Loyalty is off, so no bill earns yet.");
    owner.click("Loyalty on");
    owner.click("Wallet");
    // One more than the limit, to see that 100 is where it ends.
    owner.fill("Bonus on each top-up", "101");
    owner.press("Return");
    owner.sees("The top-up bonus must be 0 to 100%.");
    owner.click("Points");
    owner.fill("Most of a bill payable with points", "7.5");         // and not 75
    owner.press("Return");
    owner.sees("The most of a bill payable with points is 1 to 100%.");
    owner.fill("Most of a bill payable with points", "100");
    // The form is open with entries that are not saved yet. Saving must send what was changed in
    // it and not the old value of the rest, or the 50 set here would be lost; it is looked for as
    // minRedeem below.
    waitFor(demo.till().providers.get<SettingsRepository>()->change(demo.demo.restaurantId, {{"ly.mr", 50}}));   // meanwhile, by somebody else
    owner.fill("Bonus on each top-up", "10");
    owner.press("Return");
    owner.sees("Loyalty settings saved");
    const SignedIn *now = demo.till().providers.get<SessionController>()->whoIsSignedIn();
    EXPECT_EQ(LoyaltySettings::of(*now->account.restaurantById(demo.demo.restaurantId)), (LoyaltySettings{.on = true, .minRedeem = 50, .walletOn = true, .walletBonus = 10}));

    owner.click("Customers");
    owner.fill("Search name or phone", "Rahul Sharma");
    owner.click("Rahul Sharma, 9000000129");
    owner.click("Top up wallet");
    owner.fill("Amount", "500");
    owner.sees("Wallet gets ₹550 (₹50 bonus).");
    owner.press("Return");
    owner.sees("Wallet topped up by ₹550");
    // Reads the record anew on each call, so the same question can be asked before and after the
    // reversal.
    const auto rahul = [id = demo.demo.restaurantId](Tx &tx) { return recordWith<Customer>(tx, id, "CUS029"); };
    // A wallet is a negative balance in paise: ₹500 and the 10% bonus of ₹50 make -55000.
    EXPECT_EQ(waitFor(demo.till().providers.get<AppDatabase>()->read(rahul))->balance, -55000);

    owner.click("Adjust points");
    // Points are whole numbers, so a fraction is refused and not rounded.
    owner.fill("Points", "4.5");
    owner.press("Return");
    owner.sees("Enter the points");
    owner.fill("Points", "40");
    owner.fill("Reason", "Goodwill");
    owner.press("Return");
    owner.sees("Worth ₹40");
    owner.sees("+40");

    // Waits for a whole sync, so the reversal below works on entries that have already been
    // through one.
    waitFor(demo.till().providers.get<SyncController>()->syncNow());
    owner.click("Wallet top-up…");           // it was somebody else's
    owner.click("Reverse this entry");
    owner.sees("An opposite entry is added and the balance goes back. Nothing is deleted. Its bonus of ₹50 goes back, too.");
    owner.click("Reverse");
    owner.sees("Entry reversed");
    // The reversal has to take the bonus along. Giving back just the ₹500 would leave -5000 here.
    EXPECT_EQ(waitFor(demo.till().providers.get<AppDatabase>()->read(rahul))->balance, 0);
}

TEST(Loyalty, ByTouchNumbersAreTriedBeforeTheyCount)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "loyalty touch");
    owner.tap("More");
    owner.tap("Loyalty & wallet");
    owner.sees("See what a bill earns and how many points it can use.");
    // Not saved yet: the calculator has to work with what stands in the field. At 10 points per
    // ₹100 a bill of ₹500 earns the 50 points it shows.
    owner.fill("Points per ₹100 of the bill", "10");
    owner.tap("Points calculator");
    owner.sees("50 points");
    owner.press("Back");
    owner.tap("Loyalty on");
    // On this page a wrong number is refused when Save is tapped. Once it is corrected, the same
    // tap saves the whole form.
    owner.fill("Fewest points used at once", "7.5");
    owner.tap("Save");
    owner.sees("Enter the fewest points redeemable.");
    owner.fill("Fewest points used at once", "75");
    owner.tap("Save");
    owner.sees("Loyalty settings saved");
}
