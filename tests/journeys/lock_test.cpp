// The PIN of a till: set, locked, opened; nothing beneath the lock is lost or can be used.
#include "cloud/store/approvals.h"
#include "core/async/async.h"
#include "core/running_clock.h"
#include "features/security/app_lock_controller.h"
#include "features/security/security_repository.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Stores the PIN before the policy that asks for it, and waits for both, so the lock is armed when
// this returns. The policy it saves names no guarded actions; a journey that needs them saves a
// policy of its own afterwards, which replaces this one.
void setPin(DemoTill &demo, const QString &pin)
{
    const QString restaurant = demo.demo.restaurantId;
    waitFor(demo.till().providers.get<SecurityRepository>()->setPin(restaurant, pin));
    waitFor(demo.till().providers.get<AppLockController>()->save({.isSet = true, .appLock = true, .lockAfter = LockAfter::Now}));
}

// Plays the app going out of sight and returning by calling the controller itself. After setPin
// the policy is LockAfter::Now, so no time has to pass between the two calls.
void leaveAndComeBack(DemoTill &demo)
{
    const auto lock = demo.till().providers.get<AppLockController>();
    lock->onAway();
    lock->onBack();
}

}

TEST(Lock, HidesEverythingAndGivesItBackAsItWas)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "lock");
    owner.click("Counter");
    owner.click("Gobi 65, ₹210");
    setPin(demo, "2580");
    owner.press("F3");
    owner.sees("Customer");
    // Half a name stays in the field, so that the end of the journey can tell whether the text and
    // the focus both outlived the lock.
    owner.type("Mee");
    leaveAndComeBack(demo);
    owner.sees("Locked");
    owner.press("F8");                       // would print the bill
    owner.press("Ctrl+N");
    owner.scan("8901234567890");
    owner.press("Escape");
    // No confirming key is pressed: the fourth digit is enough to have the PIN tried, as the one
    // that was set has four.
    for (const char *digit : {"1", "3", "5", "7"})
        owner.type(digit);
    owner.sees("Wrong PIN");
    owner.type("2580");
    owner.seesNo("Locked");
    owner.sees("Customer");
    // The keys go to whatever has the focus. "Mee" and "ra" make "Meera" if the same field has it
    // again and the cursor still stands after the first three letters.
    owner.type("ra");
    owner.until([&] { return demo.till().window().activeFocusItem()->property("text") == "Meera"; }, "typing goes on where it was");
}

TEST(Lock, AFreshStartIsLockedUntilThePinIsTyped)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "lock");
    owner.sees("Spice Route");
    setPin(demo, "258736");
    demo.restart();
    demo.till().open();
    // The first Person was made for the till before the restart, so the one that is open now gets
    // a Person of its own.
    Person again(demo.till(), "lock");
    again.sees("Locked");
    for (const char *digit : {"2", "5", "8", "7", "3", "6"})
        again.click(digit);
    again.seesNo("Locked");
}

TEST(Lock, ACashierAtTheOwnersUnlockedPhoneGetsPastNoGuard)
{
    // Declared before the till, because the clock handed to it keeps a reference to this and the
    // till is destroyed first. It is atomic so that the clock may be read from another thread
    // while the journey moves it on.
    std::atomic<qint64> later = 0;
    DemoTill demo;
    // Real time plus an offset, so a minute can pass without waiting for it. It is put in place
    // before anybody signs in or a window opens.
    demo.till().providers.use(std::make_shared<RunningClock>([&later] { return RunningClock().milliseconds() + later; }));
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person cashier(demo.till(), "lock");
    cashier.sees("Start a bill");
    const auto lock = demo.till().providers.get<AppLockController>();
    setPin(demo, "2580");
    PinPolicy guarded{.isSet = true, .appLock = true, .lockAfter = LockAfter::OneMinute};
    // Takes the actions from the same table the app uses, so a new one is guarded here without a
    // change to this journey.
    for (const PinActionInfo &info : pinActions)
        guarded.actions.insert(info.action);
    waitFor(lock->save(guarded));
    // A control counts as guarded if it asks for the PIN. Escape then has to take the question
    // away without a PIN, which also leaves the page ready for the next control.
    const auto isStopped = [&cashier](const char *control) {
        cashier.tap(control);
        cashier.sees("Enter your PIN");
        cashier.press("Escape");
        cashier.seesNo("Enter your PIN");
    };
    isStopped("Reports");
    cashier.tap("More");
    for (const char *page : {"Staff", "Restaurant settings", "Billing settings", "Day and shifts", "Online orders", "Loyalty & wallet", "My PIN"})
        isStopped(page);

    cashier.tap("My PIN");                   // the owner does, and leaves the phone on the table
    cashier.type("2580");
    cashier.sees("Your PIN is on");
    // 61 seconds is just more than LockAfter::OneMinute, so the PIN typed a moment ago no longer
    // counts, although the page it opened is still on show.
    later += 61'000;
    for (const char *control : {"Change PIN", "Ask when Tillora opens", "15 min", "Cancel a bill or table order", "Open reports", "Remove my PIN"})
        isStopped(control);
    // Six questions were asked and left with Escape. A control that changed its setting before
    // asking would show up here as a different policy.
    EXPECT_EQ(lock->policy(), guarded);
    cashier.tap("Immediately");              // guards more, which anybody may
    cashier.until([&] { return lock->policy().lockAfter == LockAfter::Now; }, "it locks at once");
}

TEST(Lock, WhoForgotTheirPinIsToldHowTheyComeBack)
{
    const QString askFirst = "To come back you will need a new join code from the owner. Ask for it first.";
    // Four runs, each on a new till. Who is signed in decides the advice, and for an owner the
    // kind of window decides where the new PIN is set: under More by touch, under Settings on the
    // desktop.
    for (const bool isTouch : {false, true})
        for (const bool isOwner : {false, true}) {
            DemoTill demo;
            demo.signIn(isOwner ? demo.demo.ownerId : demo.demo.cashierId);
            isTouch ? demo.till().openTouch({390, 844}) : demo.till().open();
            Person person(demo.till(), "lock-forgotten");
            person.sees("New bill");
            setPin(demo, "2580");
            leaveAndComeBack(demo);
            if (!isTouch) {
                person.sees("Locked");
                for (int miss = 0; miss < 3; ++miss) {
                    person.type("1357");
                    // Waits until the wrong digits are cleared away. Otherwise the next four could
                    // run into those still there, and the three misses would not be three whole
                    // PINs.
                    person.sees("PIN, 0 digits entered");
                }
            }
            isTouch ? person.tap("Forgot PIN?") : person.click("Forgot it? Sign out");
            person.sees(!isOwner ? askFirst : "Sign out, then sign in again with your phone or email. After that you can set a new PIN in "
                                                  + QString(isTouch ? "More → My PIN." : "Settings → My PIN and lock."));
        }
}

TEST(Lock, ACashierCancelsWithTheManagersPin)
{
    DemoTill demo;
    demo.signIn(demo.demo.cashierId);
    demo.till().open();
    // The manager's PIN is put straight into the cloud's store, as if it had been set elsewhere.
    // The cashier's till has no part in setting it, yet approve must accept it there.
    demo.cloud.store.transaction([&](Tx &tx) { cloud::setPin(tx, demo.demo.managerId, "1379"); });
    const auto security = demo.till().providers.get<SecurityRepository>();
    // 2580 is nobody's PIN in this journey, so the approval has to end in an exception and not in
    // an Approval without a name.
    EXPECT_THROW(waitFor(security->approve(demo.demo.restaurantId, "void", "2580")), ApiException);
    const Approval approval = waitFor(security->approve(demo.demo.restaurantId, "void", "1379"));
    EXPECT_EQ(approval.name, "Rohan Deshmukh");
}

TEST(Lock, ClosingTheWindowAsksAboveTheLock)
{
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    Person owner(demo.till(), "lock");
    owner.click("Menu");
    owner.click("New dish");
    owner.fill("Dish name", "Half typed");
    setPin(demo, "2580");
    leaveAndComeBack(demo);
    owner.sees("Locked");
    // The form beneath has unsaved text, so closing asks first. The question must be within reach
    // while the lock is up, and its answer must not open the lock: the PIN is still needed
    // afterwards.
    demo.till().window().close();
    owner.click("Keep editing");
    owner.seesNo("Keep editing");
    owner.type("2580");
    owner.seesNo("Locked");
    EXPECT_EQ(owner.find("Dish name")->property("text"), "Half typed");
}
