// An owner hires, changes what somebody may do, and lets them go.
#include "cloud/store/join_codes.h"
#include "cloud/store/restaurants.h"
#include "features/staff/staff_repository.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

TEST(Staff, IsHiredGivenRightsAndRemoved)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "staff");
    owner.click("Staff");
    const QString farah = "Farah Shaikh, Cashier, Billing, day close, stock in and expenses · ";
    owner.sees(farah + "7 permissions");
    owner.click("Add staff");
    owner.fill("Full name", "Om Prakash");
    owner.click("Delivery");
    owner.click("Make code");
    owner.sees("Code for Om Prakash");
    owner.click("Done");
    owner.sees("Waiting to join");

    owner.click(farah + "7 permissions");
    owner.sees("Permissions · Farah Shaikh");
    owner.click("Give discounts");
    owner.click("Save");
    owner.sees("Permissions for Farah Shaikh saved");
    // Asks the server's store anew at each call, so the checks tell what the account holds and not
    // what the page claims. It is empty once she no longer belongs to the restaurant.
    const auto cashier = [&] { return demo.cloud.store.transaction([&](Tx &tx) { return cloud::restaurantOf(tx, demo.demo.cashierId, demo.demo.restaurantId); }); };
    // The yardstick is a cashier with bare settings, who has just what the role gives. The saved
    // right must make a difference to that.
    EXPECT_NE(cashier()->canDiscount(), Restaurant({.id = {}, .name = {}, .country = {}, .role = "cashier", .settings = {}}).canDiscount());

    owner.click("More for Farah Shaikh");
    owner.click("Remove");
    // Declines the first time. She must still be in the list for the second way to remove her,
    // which starts from her permissions.
    owner.click("Keep");
    // The end of the row's name is left open, since her permissions have changed from the 7 it
    // showed before.
    owner.click("Farah Shaikh, …");
    owner.sees("Permissions · Farah Shaikh");
    owner.click("Remove");               // at the foot of what she may do
    owner.sees("Remove Farah Shaikh?");
    // The question is answered by keyboard: one Tab, and Return then removes her.
    owner.press("Tab");
    owner.press("Return");
    owner.sees("Farah Shaikh removed");
    EXPECT_FALSE(cashier());
}

TEST(Staff, JoinsWithTheLastCodeAndTheChosenRights)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "staff-codes");
    const auto staff = demo.till().providers.get<StaffRepository>();
    // Tries the code for real: a code that is accepted lets somebody join. So the one that should
    // work is tried last. Errors other than an ApiException pass through and fail the test.
    const auto isRefused = [&](const QString &code) {
        try {
            demo.cloud.store.transaction([&](Tx &tx) { return cloud::joinWith(tx, code); });
            return false;
        } catch (const ApiException &) {
            return true;
        }
    };
    owner.click("Staff");
    owner.click("Add staff");
    owner.fill("Full name", "Om Prakash");
    owner.click("Delivery");
    owner.click("Customize permissions");
    owner.click("Take orders and bill");
    owner.click("Done");
    owner.sees("Custom permissions · 2 on");
    // A second click on the same role must not put its standard rights back over the two chosen by
    // hand.
    owner.click("Delivery");                 // is chosen already
    owner.sees("Custom permissions · 2 on");
    owner.click("Make code");
    owner.sees("Code for Om Prakash");
    owner.click("Done");
    const StaffInvite first = waitFor(staff->list(demo.demo.restaurantId)).invites.front();
    // The code is noted while it is still valid, so that it can be tried after another has
    // replaced it.
    const QString replaced = staff->codeOf(first.id);
    // An invite without rights of its own counts as 0 here, so it fails the comparison instead of
    // throwing.
    EXPECT_EQ(first.perms.value_or(QStringList()).size(), 2);
    owner.click("More for Om Prakash");
    owner.click("Make a new code");
    owner.sees("Code for Om Prakash");
    owner.click("Done");
    owner.sees("Cancelled");                 // the old one, among earlier codes
    EXPECT_TRUE(isRefused(replaced));

    const NewStaffCode seen = waitFor(staff->newCodeFor(demo.demo.restaurantId, demo.demo.cashierId));       // by somebody else
    const NewStaffCode next = waitFor(staff->newCodeInPlaceOf(demo.demo.restaurantId, seen.invite));
    EXPECT_EQ(staff->codeOf(seen.invite.id), "");
    // Reads the list again for every try. A cancelled invite has to stay in the list, since what
    // is found is used at once. The status is worked out for a given time, hence the clock.
    const auto isCancelled = [&] {
        const std::vector<StaffInvite> invites = waitFor(staff->list(demo.demo.restaurantId)).invites;
        return std::ranges::find(invites, seen.invite.id, &StaffInvite::id)->statusAt(Clock().seconds()) == InviteStatus::Revoked;
    };
    owner.until(isCancelled, "the code that somebody saw is cancelled");
    EXPECT_FALSE(isRefused(next.code));
}

TEST(Staff, ByTouchNobodysRightsChangeByHalf)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({820, 1180});
    Person owner(demo.till(), "rights");
    owner.tap("More");
    owner.tap("Staff");
    owner.tap("Farah Shaikh");
    // Changes a right without saving it; both ways of leaving below have to ask about it.
    owner.tap("Give discounts");
    owner.tap("Back");
    owner.sees("Discard changes?");
    owner.tap("Keep editing");
    owner.tap("Orders");                         // past the list, too
    // Having discarded the change, the till goes on to where the owner was heading, and "Payment
    // pending" belongs to the orders.
    owner.tap("Discard");
    owner.sees("Payment pending");
}

TEST(Staff, ByTouchACodeIsMadeAndUsed)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person owner(demo.till(), "staff");
    owner.sees("Start a bill");
    owner.tap("More");
    owner.tap("Staff");
    owner.tap("Add staff");
    owner.fill("Their name", "Om");
    owner.tap("Cashier");
    owner.tap("Make join code");
    owner.sees("Om’s code");
    const auto staff = demo.till().providers.get<StaffRepository>();
    const StaffList list = waitFor(staff->list(demo.demo.restaurantId));
    ASSERT_FALSE(list.invites.empty());
    const QString code = staff->codeOf(list.invites.front().id);
    // Somebody joins straight at the server, while the owner's phone still shows the code. The id
    // that comes back is looked for in the staff list afterwards.
    const QString person = demo.cloud.store.transaction([&](Tx &tx) { return cloud::joinWith(tx, code); });
    owner.tap("Done");
    EXPECT_TRUE(std::ranges::any_of(waitFor(staff->list(demo.demo.restaurantId)).staff, [&](const StaffMember &member) { return member.id == person; }));
}
