/*
 * Follows tips from the settings to the saved bill. Text typed by the owner becomes presets and
 * goes back to text; the "tp" settings are read with a default for what can't be used; a tip in
 * the cart is turned into whole paise, split among staff, and written to JSON and back. The
 * helpers take JSON text, so the cases show what is really stored.
 */
#include "features/billing/tips.h"
#include <gtest/gtest.h>

namespace {

Restaurant restaurantWith(std::string_view settings)
{
    return {.id = "R1", .name = "Annapurna", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
}

std::optional<BillTip> tipFrom(std::string_view text)
{
    // value() throws on text that isn't JSON, so a typing mistake in a case can't pass for a
    // missing tip.
    const Json json = parseJson(text).value();
    return BillTip::fromJson(&json);
}

std::vector<TipPreset> presetsIn(std::string_view settings) { return tipPresets(restaurantWith(settings)); }

}

TEST(Tips, QuickAmountsAreTypedAsPercentagesOrAmounts)
{
    using Presets = std::vector<TipPreset>;
    // One bad entry refuses the whole text, which gives nullopt; blank text is a valid empty list.
    // Empty entries between commas are skipped, and a ninth preset is dropped.
    const std::pair<const char *, std::optional<Presets>> typed[] = {
        {"5%, 2.5 %,20.5,,", Presets{{true, 5}, {true, 2.5}, {false, 2050}}}, {" ", Presets()}, {"1,2,3,4,5,6,7,8,9%", typedTipPresets("1,2,3,4,5,6,7,8")},
        {"0%", {}}, {"150%", {}}, {"abc", {}}, {"0.001", {}}, {"-5", {}}, {"inf", {}}, {"nan%", {}}, {"20, x", {}}};
    for (const auto &[text, presets] : typed)
        EXPECT_EQ(typedTipPresets(text), presets) << text;
    EXPECT_EQ(tipPresetsText({{true, 5}, {true, 2.5}, {false, 2000}, {false, 2050}}), "5%, 2.5%, 20, 20.50");
}

TEST(Tips, SettingsThatCantBeReadCountAsNotSet)
{
    struct { const char *settings; bool on; TipTo to; } cases[] = {
        {"{}", true, TipTo::Pool},
        {R"({"tp": {"off": 1, "to": "srv"}})", false, TipTo::Server},
        {R"({"tp": {"off": true, "to": "staff"}})", true, TipTo::Pool},
        {R"({"tp": {"off": 2, "to": 3}})", true, TipTo::Pool},
        {R"({"tp": []})", true, TipTo::Pool},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(tipsOn(restaurantWith(c.settings)), c.on) << c.settings;
        EXPECT_EQ(tipTo(restaurantWith(c.settings)), c.to) << c.settings;
    }
    // Presets that were never set give these defaults, whereas a stored empty list stays empty.
    EXPECT_EQ(presetsIn("{}"), (std::vector<TipPreset>{{true, 5}, {true, 10}, {false, 2000}, {false, 5000}}));
    // Stored entries are dropped one by one, unlike typed ones: two of these nine remain.
    EXPECT_EQ(presetsIn(R"({"tp": {"pr": ["p12.5", "f1000", "p0", "p101", "q5", "f", 7, "fnan", "pinf"]}})"),
              (std::vector<TipPreset>{{true, 12.5}, {false, 1000}}));
    EXPECT_TRUE(presetsIn(R"({"tp": {"pr": []}})").empty());
    // The points follow the last colon, so "a:b:3" is 3 points for the id "a:b". Of the two
    // entries for z the later one counts, and 0 is a valid number of points.
    EXPECT_EQ(tipPoints(restaurantWith(R"({"tp": {"sh": ["a:b:3", ":3", "x:11", "x:-1", "x:2.5", "y", 4, "z:1", "z:0"]}})")),
              (QHash<QString, int>{{"a:b", 3}, {"z", 0}}));
}

TEST(Tips, PresetsAreWrittenAsTheyWereTyped)
{
    EXPECT_EQ((TipPreset{true, 5}).code(), "p5");
    EXPECT_EQ((TipPreset{true, 2.5}).code(), "p2.5");
    EXPECT_EQ((TipPreset{false, 2000}).code(), "f2000");
}

TEST(Tips, OfABillThatIsStillOpen)
{
    // 12.5% of 999 is 124.875, rounded to 125, and half a paisa is rounded up to 1. A fixed tip
    // ignores the total; a negative one becomes 0 and a huge one is capped.
    struct { CartTip tip; qint64 total, amount; } cases[] = {
        {{.percent = true, .value = 12.5}, 999, 125},
        {{.percent = true, .value = 10}, 5, 1},
        {{.value = 5000}, 100, 5000},
        {{.value = -1}, 100, 0},
        {{.value = 1e300}, 100, 1LL << 40},
    };
    for (const auto &c : cases)
        EXPECT_EQ(c.tip.amountOn(c.total), c.amount);
    EXPECT_EQ((CartTip{.value = 0}).toBill(1000), std::nullopt);

    const CartTip shared{.percent = true, .value = 10, .staff = {{"s1", "Asha"}, {"s2", "Ravi"}, {"s3", "Meena"}}};
    const BillTip onBill = shared.toBill(10010).value();
    // 1001 among three is 333 each with 2 left over, which go to the first two.
    EXPECT_EQ(onBill, (BillTip{.amount = 1001, .split = {{"s1", "Asha", 334}, {"s2", "Ravi", 334}, {"s3", "Meena", 333}}}));
    // The bill doesn't keep the percentage, so the tip comes back as a fixed amount.
    EXPECT_EQ(CartTip::fromBill(onBill), (CartTip{.value = 1001, .staff = shared.staff}));
}

TEST(Tips, OfASavedBill)
{
    const char *text = R"({"a":50,"ac":"cash","s":[["s1","Asha",30],["s2","Ravi",20]]})";
    const BillTip tip{.amount = 50, .account = "cash", .split = {{"s1", "Asha", 30}, {"s2", "Ravi", 20}}};
    EXPECT_EQ(writeJson(tip.toJson()), text);
    EXPECT_EQ(tipFrom(text), tip);
    EXPECT_EQ(writeJson(billTip(50, {})->toJson()), R"({"a":50})");

    EXPECT_EQ(tipFrom(R"({"a": 0})"), std::nullopt);
    EXPECT_EQ(tipFrom(R"({"a": "50"})"), std::nullopt);
    EXPECT_EQ(BillTip::fromJson(nullptr), std::nullopt);
    // The fraction is cut off, not rounded, and an account that isn't text is ignored. A share
    // with a null name is kept without a name; those that are too short, have a number as id or
    // aren't a list are dropped.
    EXPECT_EQ(tipFrom(R"({"a": 50.9, "ac": 7, "s": [["s1", null, 20], ["s1", "Asha"], [1, "Asha", 20], "s1"]})"),
              (BillTip{.amount = 50, .split = {{"s1", "", 20}}}));
}
