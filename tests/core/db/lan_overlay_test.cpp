/*
 * Drives an overlay of changes that devices on a local network hand each other until the server's
 * copy contains them. An added item is held under a key such as R1, may be marked ok, and goes
 * when it is dropped, fetched or too old. Ids marked ok are remembered apart from the items, so a
 * late offer is refused. The tests share one open transaction whose clock reads now, and they move
 * time by adding to it.
 */
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

constexpr qint64 hour = 3'600'000;

struct LanOverlayTest : ::testing::Test {
    qint64 now = 1000 * hour;
    OpenTx tx{Clock([this] { return now; })};
    LanOverlay overlay{"set"};

    static LanItem item(const QString &id, const char *kind = "settings") { return {.id = id, .dev = "till-2", .data = {{"k", kind}}}; }
    QString heldIds()
    {
        QStringList ids;
        for (const LanItem &item : overlay.items(tx, "R1"))
            ids << item.id;
        return ids.join(' ');
    }
};

}

TEST(LanItem, IsReadOnlyWhole)
{
    // An id may have 1 to 64 characters and dev may be empty, but dev must be present and data
    // must be an object.
    const LanItem whole{.id = QString(64, 'x'), .dev = "", .data = {{"k", "menu"}}};
    EXPECT_EQ(LanItem::fromJson(whole.toJson()), whole);
    for (const char *json : {R"({"id":"","dev":"d","data":{}})", R"({"id":1,"dev":"d","data":{}})", R"({"id":"a","data":{}})", R"({"id":"a","dev":"d","data":[]})", "[]"})
        EXPECT_EQ(LanItem::fromJson(*parseJson(json)), std::nullopt) << json;
    EXPECT_EQ(LanItem::fromJson(LanItem{.id = QString(65, 'x'), .dev = "", .data = {}}.toJson()), std::nullopt);
}

TEST_F(LanOverlayTest, TakesEachChangeOnce)
{
    EXPECT_EQ(overlay.add(tx, "R1", {item("a"), item("b"), item("a")}), (std::vector{item("a"), item("b")}));
    EXPECT_EQ(overlay.add(tx, "R1", {item("b")}), std::vector<LanItem>());
    EXPECT_EQ(overlay.add(tx, "R2", {item("a")}).size(), 1u);

    // The kind comes back just for a held item that turns ok now. The unknown id gives no kind,
    // yet it is remembered, so offering it later adds nothing.
    EXPECT_EQ(overlay.markOk(tx, "R1", {"a", "never seen"}), QStringList{"settings"});
    EXPECT_EQ(overlay.markOk(tx, "R1", {"a"}), QStringList());
    EXPECT_EQ(overlay.okIds(tx, "R1"), QStringList{"a"});
    overlay.drop(tx, "R1", {"a"});
    EXPECT_EQ(heldIds(), "b");

    // An ok id is remembered for 168 hours inclusive, even after its item was dropped; one
    // millisecond later it counts as new.
    now += 168 * hour;   // another device still offers what the server has
    EXPECT_EQ(overlay.add(tx, "R1", {item("a"), item("never seen")}).size(), 0u);
    now += 1;
    EXPECT_EQ(overlay.add(tx, "R1", {item("a")}).size(), 1u);
}

// A device that has fetched its copy from the server joins: what that contains isn't new, what came later is.
TEST_F(LanOverlayTest, LaysNothingOverACopyThatContainsIt)
{
    overlay.fetched(tx, "R1", 100);
    overlay.markOk(tx, "R1", {"early"}, 100);
    // The fetched copy reaches 100, so an ok at 100 is contained in it and one at 101 is not. The
    // item late is therefore still laid over, and is ok from the start.
    overlay.markOk(tx, "R1", {"late"}, 101);
    EXPECT_EQ(overlay.add(tx, "R1", {item("early"), item("late"), item("new")}), (std::vector{item("late"), item("new")}));
    EXPECT_EQ(overlay.okIds(tx, "R1"), QStringList{"late"});
    overlay.fetched(tx, "R1", 101);
    EXPECT_EQ(heldIds(), "new");
}

TEST_F(LanOverlayTest, ForgetsAfterThreeDaysAndOffersForOne)
{
    overlay.add(tx, "R1", {item("a", "money"), item("b", "stock")});
    overlay.markOk(tx, "R1", {"b"});
    now += 24 * hour;
    EXPECT_EQ(overlay.itemsToOffer(tx, "R1").size(), 2u);
    now += 1;
    EXPECT_EQ(overlay.itemsToOffer(tx, "R1").size(), 0u);
    // This makes exactly 72 hours, the last moment at which items are held.
    now += 48 * hour - 1;
    EXPECT_EQ(overlay.forgetOld(tx, "R1"), QStringList());
    EXPECT_EQ(heldIds(), "a b");
    now += 1;
    // Reading already hides the old items, before forgetOld removes them. That then names only
    // money, as the stock item was ok.
    EXPECT_EQ(heldIds(), "");
    EXPECT_EQ(overlay.forgetOld(tx, "R1"), QStringList{"money"});
}

TEST_F(LanOverlayTest, TakesOverWhatEarlierVersionsKeptAsText)
{
    for (const char *table : {"DROP TABLE lan_items", "DROP TABLE lan_done"})
        tx.operator Tx &().run(table);
    // Entries that are no item, here 1 and the one with an empty id, are skipped without losing
    // the good one between them.
    setValue(tx, "lan.set.R1", R"([1,{"id":"a","dev":"d","data":{},"seen":)" + QString::number(now) + R"(},{"id":"","dev":"d","data":{}}])");
    setValue(tx, "lan.set.done.R1", R"({"b":"x","c":)" + QString::number(now) + '}');
    setValue(tx, "lan.data.R1", "{");
    setValue(tx, "lan.host.R1", "1");
    createLanTables(tx);
    EXPECT_EQ(heldIds(), "a");
    EXPECT_EQ(overlay.add(tx, "R1", {item("b"), item("c")}), std::vector{item("b")});
    EXPECT_EQ(getValue(tx, "lan.set.R1"), std::nullopt);
    EXPECT_EQ(getValue(tx, "lan.host.R1"), "1");
}
