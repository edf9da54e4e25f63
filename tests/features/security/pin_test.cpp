/*
 * Checks how wrong PINs are counted and waited for, how the PIN policy is stored, and how audit
 * rows are put into words. The first test calls checkPin directly, while the second goes through
 * SecurityRepository, which has a running clock beside the device's own. Misses and waits are kept
 * in the device's database, so within a test the order of the checks matters. Each test that
 * stores anything has its own Device and starts from nothing.
 */
#include "core/running_clock.h"
#include "features/security/audit_log.h"
#include "features/security/security_repository.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include <gtest/gtest.h>

TEST(Pin, WaitsGrowWithEachMissAndEndWithTheRightOne)
{
    Device device{QUrl("http://127.0.0.1:9")};
    // The time stays the same throughout, so these checks fall within the waits and are still
    // judged. The answer Wait is seen in the next test, from verifyPin.
    const auto check = [&](const char *pin) { return device.run([&](Tx &tx) { return checkPin(tx, device.now, pin); }); };
    device.run([&](Tx &tx) { storePin(tx, device.now, "2580"); });
    // Tries left, then the wait in seconds. The fifth miss is the first that costs time, and the
    // wait stays at 900 once it gets there.
    const std::pair<int, qint64> misses[] = {{4, 0}, {3, 0}, {2, 0}, {1, 0}, {0, 30}, {0, 60}, {0, 300}, {0, 900}, {0, 900}};
    for (const auto &[left, seconds] : misses) {
        const PinCheck miss = check("1357");
        EXPECT_EQ(miss.result, PinCheck::Wrong);
        EXPECT_EQ(miss.triesLeft, left);
        EXPECT_EQ(miss.wait, seconds * 1000);
    }
    EXPECT_EQ(check("2580").result, PinCheck::Right);
    // The right PIN has cleared the count: the next miss is a first one again.
    EXPECT_EQ(check("1357").triesLeft, 4);
}

TEST(Pin, NeitherARestartNorTheClockEndsAWaitOrMakesItEndless)
{
    Device device{QUrl("http://127.0.0.1:9")};
    qint64 running = 1000;
    // A new repository on the same database stands for a restart. The running clock is read
    // through the variable, so the test moves it apart from device.now.
    const auto started = [&] {
        return std::make_shared<SecurityRepository>(device.get<ApiClient>(), device.get<AppDatabase>(), *device.get<Clock>(), RunningClock([&] { return running; }));
    };
    device.run([&](Tx &tx) { storePin(tx, device.now, "2580"); });
    auto security = started();
    // Five misses, the number that starts the wait of 30 seconds.
    for (int i = 0; i < 5; ++i)
        (void)waitFor(security->verifyPin("1111"));
    device.now += 3600'000;                  // somebody sets the clock ahead
    // An hour has passed by the device's clock, but none by the running one, and that one decides.
    EXPECT_EQ(waitFor(security->verifyPin("2580")).result, PinCheck::Wait);
    device.now -= 3600'000;
    security = started();
    EXPECT_EQ(waitFor(security->verifyPin("2580")).result, PinCheck::Wait);
    // The full 30 seconds on the running clock end the wait, even with the device's clock set back
    // by a day.
    running += 30'000;
    device.now -= 86400'000;                 // the clock was a day ahead, and is right again
    EXPECT_EQ(waitFor(security->verifyPin("2580")).result, PinCheck::Right);
    for (int i = 0; i < 5; ++i)
        (void)waitFor(security->verifyPin("1111"));
    device.now -= 86400'000;
    // The clock is a day behind the stored wait, yet what is left may not exceed the longest step,
    // 15 minutes.
    EXPECT_LE(waitFor(started()->waitLeft()), 900'000);
}

TEST(Pin, PolicyIsReadAsItWasStored)
{
    Device device{QUrl("http://127.0.0.1:9")};
    const auto stored = [&] { return device.run(&storedPinPolicy); };
    // With nothing stored, the policy isn't set but names five actions. This differs from a stored
    // policy with an empty list, which must stay empty.
    EXPECT_EQ(stored(), (PinPolicy{.actions = {PinAction::CancelBill, PinAction::EditBill, PinAction::DayClose, PinAction::Settings, PinAction::Staff}}));
    device.run([&](Tx &tx) { storePin(tx, device.now, "2580"); });
    EXPECT_TRUE(stored().appLock) << "the first PIN switches the lock on";
    device.run([](Tx &tx) { storePinPolicy(tx, {.isSet = true, .appLock = false, .lockAfter = LockAfter::Now, .actions = {}}); });
    device.run([&](Tx &tx) { storePin(tx, device.now, "1379"); });
    EXPECT_EQ(stored(), (PinPolicy{.isSet = true, .lockAfter = LockAfter::Now})) << "a changed PIN leaves it alone, and no actions are none";
    EXPECT_EQ(lockAfterFrom("120"), LockAfter::OneMinute);
    for (const char *weak : {"1111", "1234", "4321", "0000", "987654"})
        EXPECT_TRUE(isWeakPin(weak)) << weak;
    for (const char *good : {"1212", "2580", "1357"})
        EXPECT_FALSE(isWeakPin(good)) << good;
}

TEST(Audit, RowsReadLikeSentences)
{
    const auto read = [](const char *json) { return AuditRow::fromJson(parseJsonObject(json)).value(); };
    // Amounts are in paise: 1250000 reads as ₹12500, and a diff of -5000 as ₹50 short.
    const AuditRow close = read(R"({"n":1,"at":1700000000000,"by":["p1","Asha","owner"],"act":"day.close","ref":"20240531","d":{"n":42,"net":1250000,"diff":-5000}})");
    EXPECT_EQ(auditWho(close), "Asha (owner)");
    EXPECT_EQ(auditAmount(close, "₹"), "42 bills · ₹12500");
    EXPECT_EQ(auditDetails(close, "₹"), QStringList("Cash short by ₹50"));
    // An entry with "p" is a percentage, one with "a" an amount in paise, so 5000 reads as ₹50.
    const AuditRow discount = read(R"({"at":1,"act":"bill.discount","d":{"disc":[["p",10,"Happy hour"],["a",5000]],"ap":["p2","Rohan"]}})");
    EXPECT_EQ(auditDetails(discount, "₹"), (QStringList{"10% Happy hour, ₹50", "Approved by Rohan"}));
    const AuditRow items = read(R"({"at":1,"act":"table.items","d":{"amt":42000,"ls":[["Tea",2],["Paneer",0.5]],"rs":"spilt"}})");
    EXPECT_EQ(auditDetails(items, "₹"), (QStringList{"2 × Tea, 0.5 × Paneer", "Reason: spilt"}));
    EXPECT_EQ(auditAmount(items, "₹"), "Items worth ₹420");
    // The rows above could do without n, by and ref; this one has nothing but its act.
    EXPECT_FALSE(AuditRow::fromJson(parseJsonObject(R"({"act":"bill.void"})"))) << "an odd row is left out, not the page";
}
