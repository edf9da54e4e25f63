#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

constexpr qint64 hour = 3'600'000;

struct LanOverlayTest : ::testing::Test {
    OpenTx tx;
    qint64 now = 1000 * hour;
    LanOverlay overlay{"set", Clock([this] { return now; })};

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

    EXPECT_EQ(overlay.markOk(tx, "R1", {"a", "never seen"}), QStringList{"settings"});
    EXPECT_EQ(overlay.markOk(tx, "R1", {"a"}), QStringList());
    EXPECT_EQ(overlay.okIds(tx, "R1"), QStringList{"a"});
    overlay.drop(tx, "R1", {"a"});
    EXPECT_EQ(heldIds(), "b");

    now += 26 * hour;   // another device still offers what the server has
    EXPECT_EQ(overlay.add(tx, "R1", {item("a"), item("never seen")}).size(), 0u);
    now += 1;
    EXPECT_EQ(overlay.add(tx, "R1", {item("a")}).size(), 1u);
}

TEST_F(LanOverlayTest, ForgetsAfterThreeDaysAndLeavesNoEmptyLists)
{
    overlay.add(tx, "R1", {item("a")});
    now += 72 * hour;
    EXPECT_EQ(heldIds(), "a");
    now += 1;
    EXPECT_EQ(heldIds(), "");

    overlay.add(tx, "R1", {item("b")});
    EXPECT_NE(getValue(tx, "lan.set.R1"), std::nullopt);
    overlay.drop(tx, "R1", {"b"});
    EXPECT_EQ(getValue(tx, "lan.set.R1"), std::nullopt);
}

TEST_F(LanOverlayTest, ReadsDamagedTextAsFarAsItGoes)
{
    setValue(tx, "lan.set.R1", R"([1,{"id":"a","dev":"d","data":{}},{"id":"","dev":"d","data":{}}])");
    setValue(tx, "lan.set.done.R1", R"({"b":"x","c":)" + QString::number(now) + '}');
    EXPECT_EQ(heldIds(), "a");
    EXPECT_EQ(overlay.add(tx, "R1", {item("b"), item("c")}), std::vector{item("b")});
    setValue(tx, "lan.set.R1", "{");
    EXPECT_EQ(heldIds(), "");
}
