/*
 * Checks how settings changes are stamped, merged and replayed. A change made here goes into the
 * document at once and waits as an outbox row; one from another device comes in as a LAN item and
 * is merged into the document and the overlay. Replay lays both kinds over an empty document by
 * their time. The last two tests follow a logo's bytes, which are kept beside the settings under
 * the key that the settings name.
 */
#include "core/db/key_values.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/settings/logos.h"
#include "features/settings/settings_changes.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct SettingsChanges : ::testing::Test {
    // The clock reads the field on each call, so a test moves time by assigning now.
    OpenTx tx{Clock([this] { return now; })};
    qint64 now = 1000;
    LanOverlay overlay{"set"};

    void SetUp() override
    {
        replaceRestaurants(tx, {{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .v = 1, .settings = "{}"}});
    }
    std::string document() { return restaurantRow(tx, "R1")->settings; }
    std::string replayed() { return writeJson(settingsWithPending(tx, "R1", {}, overlay)); }
    bool merge(const char *id, const char *data)
    {
        return mergeSettingsItems(tx, overlay, "R1", {{.id = id, .dev = "other", .data = parseJsonObject(data)}});
    }
};

}

TEST_F(SettingsChanges, AreShownAtOnceAndStampedEverLater)
{
    storeSettingsChange(tx, "R1", {{"rp.ph", "1"}});
    const Json serverNow(6000.7);
    recordServerTime(tx, &serverNow);   // 5 seconds ahead
    storeSettingsChange(tx, "R1", {{"rp.ph", "2"}});
    const Json noNumber("7000"), corrected(500);
    recordServerTime(tx, &noNumber);
    // 1000 + 5000 = 6000, with the fraction of the server's time dropped. A text is no time, so
    // "7000" changes nothing.
    EXPECT_EQ(stampNow(tx), 6000);
    recordServerTime(tx, &corrected);
    // The corrected clock says 500, but the last stamp was 6000, so this change gets 6001. With
    // 500 it would sort before the changes it follows.
    storeSettingsChange(tx, "R1", {{"rp.ph", "3"}, {"cur", "INR"}});
    std::vector<qint64> stamps;
    for (const OutboxRow &row : pendingChanges(tx, "R1"))
        stamps.push_back(needWhole(parseJsonObject(row.data), "at"));
    EXPECT_EQ(stamps, (std::vector<qint64>{1000, 6000, 6001}));
    EXPECT_EQ(document(), R"({"rp":{"ph":"3"},"cur":"INR"})");
    EXPECT_EQ(replayed(), document());
}

// The clock runs two hours ahead, or behind, until somebody sets it right.
TEST_F(SettingsChanges, AreStampedRightlyAfterTheClockWasSet)
{
    constexpr qint64 hour = 3'600'000;
    for (const qint64 wrong : {2 * hour, -2 * hour}) {
        qint64 right = 1'800'000'000'000, ahead = wrong;
        // The second reading does not jump when the clock is set, so it still tells how long ago
        // the server was heard. With the offset alone, the stamp after ahead = 0 would be two
        // hours off.
        OpenTx tx{Clock([&] { return right + ahead; }, [&] { return right - 5 * hour; })};
        const Json told(right);
        recordServerTime(tx, &told);
        right += 1000;
        EXPECT_EQ(stampNow(tx), right);
        ahead = 0;
        EXPECT_EQ(stampNow(tx), right);
        right += 9 * hour;
        EXPECT_EQ(stampNow(tx), right);
    }
    // The same while the computer was off: at least what the server's time says is over comes before.
    const qint64 right = now = 1'800'000'000'000;
    // The kept offset would give right - 7'200'000, which lies before the server time already
    // heard, right - 1000. So the offset no longer holds, and the clock's own reading is expected.
    setValue(tx, "clock.offsetMs", QString::number(-2 * hour));
    setValue(tx, "clock.heard", QStringLiteral("[%1,5,\"an earlier boot\"]").arg(right - 1000));
    EXPECT_EQ(stampNow(tx), right);
}

TEST_F(SettingsChanges, FromOtherDevicesLoseToNewerOnesOnly)
{
    // own and held are the times of a change made here and of one received earlier, with 0 for
    // none. A received change stamped 100 loses the shared keys to one of 200 but wins against one
    // of 100. A newer rp.ph also keeps out an older patch of the whole rp, while rpx is a
    // different key although it begins alike.
    struct Case { qint64 own, held; const char *received, *after; };
    const char *received = R"({"k": "settings", "at": 100, "patch": {"rp.ph": "new", "rp.em": "new"}})";
    for (const Case &c : {Case{200, 0, received, R"({"rp":{"ph":"own","em":"new"}})"},
                          Case{100, 0, received, R"({"rp":{"ph":"new","em":"new"}})"},
                          Case{0, 200, received, R"({"rp":{"em":"held","ph":"new"}})"},
                          Case{0, 100, received, R"({"rp":{"em":"new","ph":"new"}})"},
                          Case{200, 0, R"({"k": "settings", "at": 100, "patch": {"rp": "all of it"}})", R"({"rp":{"ph":"own"}})"},
                          Case{200, 0, R"({"k": "settings", "at": 100, "patch": {"rpx": 1}})", R"({"rp":{"ph":"own"},"rpx":1})"}}) {
        SCOPED_TRACE(c.after);
        // The second case needs a stamp of 100 after the first one's 200, so the wipe has to clear
        // the last stamp too.
        wipeAccountData(tx);
        SetUp();
        if (now = c.own; c.own > 0)
            storeSettingsChange(tx, "R1", {{"rp.ph", "own"}});
        now = 1000;
        if (c.held > 0)
            merge("held", writeJson({{"k", "settings"}, {"at", c.held}, {"patch", {{"rp.em", "held"}}}}).c_str());
        EXPECT_TRUE(merge("received", c.received));
        EXPECT_EQ(document(), c.after);
        EXPECT_FALSE(merge("received", c.received));   // comes again from a third device
    }
}

TEST_F(SettingsChanges, ThatNoDeviceShouldApplyAreLeftOut)
{
    // Each text is its own id, so none can be turned away merely as a repeat.
    for (const char *data : {R"({"k": "menu", "patch": {"a": 1}})", R"({"k": "settings", "patch": {"a": true}})",
                             R"({"k": "settings", "patch": {}})", R"({"k": "settings", "patch": [1]})", R"({"k": "settings"})"})
        EXPECT_FALSE(merge(data, data)) << data;
    EXPECT_EQ(document(), "{}");
    EXPECT_TRUE(overlay.items(tx, "R1").empty());
}

TEST_F(SettingsChanges, AreReplayedInTheOrderOfTheirTime)
{
    now = 100;
    storeSettingsChange(tx, "R1", {{"a", "own"}, {"b", "own"}});
    merge("same", R"({"k": "settings", "at": 100, "patch": {"a": "same time"}})");
    merge("later", R"({"k": "settings", "at": 101, "patch": {"b": "later"}})");
    EXPECT_EQ(replayed(), R"({"a":"own","b":"later"})");
}

TEST_F(SettingsChanges, BringTheirLogoAlong)
{
    const QString key = keepLogo(tx, "jpeg");
    storeSettingsChange(tx, "R1", {{"rp.logo", jsonText(key)}});
    const std::vector<LanItem> items{settingsItem(tx, pendingChanges(tx, "R1").at(0), "this")};
    OpenTx other;
    EXPECT_TRUE(mergeSettingsItems(other, overlay, "R1", items));
    EXPECT_EQ(rememberedLogo(other, "R1", key), "jpeg");
    EXPECT_EQ(pickedLogo(other, key).image, QByteArray());   // only the device that picked it uploads it
}

// A picked picture gets a key of its own, so m1 can still be found while it is tried out. The
// upload adds the server's key m2 beside the local key, which the settings still name at that
// moment.
TEST_F(SettingsChanges, ALogoThatIsOnlyTriedOutTakesNoneFromBills)
{
    rememberLogo(tx, "R1", "m1", "real");
    const QString tried = keepLogo(tx, "tried");
    EXPECT_EQ(rememberedLogo(tx, "R1", tried), "tried");
    EXPECT_EQ(rememberedLogo(tx, "R1", "m1"), "real");
    logoWasUploaded(tx, "R1", tried, "m2", "tried");     // it was saved after all
    EXPECT_EQ(rememberedLogo(tx, "R1", tried), "tried") << "until the settings name the server's key";
    EXPECT_EQ(rememberedLogo(tx, "R1", "m2"), "tried");
}
