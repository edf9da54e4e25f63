/*
 * Checks the loyalty rules from stored settings to the words people read. Settings are read from
 * the restaurant's "ly" object with a default for whatever does not fit; the same rules then
 * decide what a bill earns, how much it may redeem and how a top-up is split. Edited values come
 * back through a form that names the first problem, and are stored as a patch of changes only.
 * Money is in paise and fractions are cut off, except in the advice on how much to spend.
 */
#include "core/errors/errors.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/loyalty/loyalty_texts.h"
#include <gtest/gtest.h>

namespace {

Restaurant restaurantWith(std::string_view loyalty, const char *role = "owner")
{
    return {.id = "R1", .name = "Annapurna", .country = "IN", .role = role, .settings = {{"ly", parseJson(loyalty).value()}}};
}

const LoyaltySettings active{.on = true};

// Begins with a form that passes, an empty bonus included, so the message can only come from the
// change. No message means that the form was accepted.
QString problemWith(const auto &change)
{
    LoyaltyForm form{.earnPercent = "5", .pointValue = "1", .minRedeem = "100", .maxPercent = "100", .walletBonus = "", .minTopUp = "100"};
    change(form);
    try {
        readLoyaltySettings(form, "₹");
        return {};
    } catch (const ValidationException &problem) {
        return problem.message;
    }
}

}

TEST(LoyaltySettings, WhatIsOutOfRangeHasItsDefault)
{
    const LoyaltySettings usual;
    EXPECT_EQ(LoyaltySettings::of(restaurantWith("[]")), usual);
    // Each value is just wrong in range or kind: a switch must be the number 1 and not true, the
    // bonus is text, and the smallest top-up is below ₹1. Each falls back alone or with the
    // others, without an error.
    EXPECT_EQ(LoyaltySettings::of(restaurantWith(R"({"on":true,"ep":101,"pv":0,"mr":-1,"mx":150,"wb":"5","wm":50,"ec":2})")), usual);
    // The limits themselves are allowed, 1.0 passes as 1, and a point value of 150.7 is cut to
    // 150.
    EXPECT_EQ(LoyaltySettings::of(restaurantWith(R"({"on":1,"np":1,"ep":7.5,"pv":150.7,"mr":0,"mx":1,"ec":1.0,"wo":1,"wb":100,"wm":100})")),
              (LoyaltySettings{.on = true, .pointsOn = false, .earnPercent = 7.5, .pointValue = 150, .minRedeem = 0, .maxPercent = 1, .earnOnCredit = true,
                               .walletOn = true, .walletBonus = 100, .minTopUp = 100}));
}

TEST(LoyaltySettings, BillsEarnFullPoints)
{
    const auto earning = [](double percent) { return LoyaltySettings{.on = true, .earnPercent = percent}; };
    // Credit beyond the advance does not earn: of ₹1000 with ₹600 on credit and ₹200 in advance,
    // ₹600 count and give 30. A larger advance adds nothing beyond the full bill, and a negative
    // one counts as 0. The rate 2.3 has no exact binary form, so plain cutting could turn 23 into
    // 22.
    const struct { LoyaltySettings settings; qint64 amount, advance, credit, points; } cases[] = {
        {active, 50000, 0, 0, 25},     {active, 19999, 0, 0, 9},         {earning(2.5), 10000, 0, 0, 2}, {earning(2.3), 100000, 0, 0, 23},
        {LoyaltySettings(), 50000, 0, 0, 0}, {active, 100000, 20000, 60000, 30}, {active, 100000, 80000, 60000, 50}, {active, 100000, -5, 60000, 20},
        {{.on = true, .earnOnCredit = true}, 100000, 0, 60000, 50},     {{.on = true, .pointsOn = false}, 50000, 0, 0, 0}, {active, -100, 0, 0, 0},
    };
    for (const auto &c : cases)
        EXPECT_EQ(c.settings.earnedFor(c.settings.earningPart(c.amount, c.advance, c.credit)), c.points) << c.amount << " at " << c.settings.earnPercent;
}

TEST(LoyaltySettings, LimitsWhatABillMayRedeem)
{
    const LoyaltySettings half{.on = true, .maxPercent = 50}, half150{.on = true, .minRedeem = 150, .maxPercent = 50}, any{.on = true, .minRedeem = 0};
    // Half of ₹200 allows 100 points, which is too few where 150 is the minimum. With no minimum,
    // 99 paise still do not hold one point of ₹1.
    const struct { LoyaltySettings settings; qint64 points, amount, usable; } cases[] = {
        {half, 500, 20000, 100}, {half150, 500, 20000, 0}, {active, 99, 20000, 0}, {active, 100, 20000, 100}, {any, 3, 20000, 3}, {any, 3, 99, 0},
        {LoyaltySettings(), 500, 20000, 0},
    };
    for (const auto &c : cases)
        EXPECT_EQ(c.settings.maxRedeemable(c.points, c.amount), c.usable);
}

TEST(LoyaltySettings, TopUpsClearTheDuesFirst)
{
    const LoyaltySettings tenth{.on = true, .walletOn = true, .walletBonus = 10};
    EXPECT_EQ(splitTopUp(tenth, 5000, 8000), TopUp());
    // ₹30 of the ₹50 clear the dues, and only the ₹20 left earn the bonus of 10%. The bonus is
    // kept apart from the wallet amount, so the wallet grows by ₹22.
    EXPECT_EQ(splitTopUp(tenth, 5000, 3000), (TopUp{.bonus = 200, .toWallet = 2000}));
    // Negative dues count as none, and the bonus of 33.3 paise is cut to 33.
    EXPECT_EQ(splitTopUp(tenth, 333, -50), (TopUp{.bonus = 33, .toWallet = 333}));

    EXPECT_TRUE(canTopUp(restaurantWith("{}"), tenth));
    EXPECT_FALSE(canTopUp(restaurantWith("{}", "cashier"), tenth));
    // A cashier may top up under these settings but not under those with the wallet on and a
    // bonus; the kitchen may not even here.
    EXPECT_TRUE(canTopUp(restaurantWith("{}", "cashier"), active));
    EXPECT_FALSE(canTopUp(restaurantWith("{}", "kitchen"), active));

    EXPECT_EQ(topUpHelp(tenth, 5000, 8000, "₹"), "All of it goes to the dues. The wallet stays at ₹0.");
    EXPECT_EQ(topUpHelp(tenth, 5000, 3000, "₹"), "₹30 clears the dues. Wallet gets ₹22 (₹2 bonus).");
    EXPECT_EQ(topUpHelp(active, 5000, 0, "₹"), "Wallet gets ₹50.");
    EXPECT_EQ(topUpError(9999, 10000, "₹"), "At least ₹100");
    EXPECT_EQ(topUpError({}, 1, "₹"), "Enter an amount");
    EXPECT_EQ(topUpError(10000, 10000, "₹"), std::nullopt);
}

TEST(LoyaltySettings, FormsSayWhatToCorrect)
{
    const QString none;
    EXPECT_EQ(problemWith([](LoyaltyForm &) {}), none);
    // Two fields are wrong and the first one is told.
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.earnPercent = "101"; form.pointValue = "x"; }), "Points per ₹100 must be 0 to 100.");
    // "nan" reads as a number in many parsers and slips through comparisons, so it has a case of
    // its own.
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.earnPercent = "nan"; }), "Points per ₹100 must be 0 to 100.");
    // A tenth of a paisa, so nothing would be left in whole paise.
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.pointValue = "0.001"; }), "Enter what one point is worth.");
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.minRedeem = "1.5"; }), "Enter the fewest points redeemable.");
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.maxPercent = "0"; }), "The most of a bill payable with points is 1 to 100%.");
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.walletBonus = "-1"; }), "The top-up bonus must be 0 to 100%.");
    EXPECT_EQ(problemWith([](LoyaltyForm &form) { form.minTopUp = "0.99"; }), "Enter the smallest top-up (at least ₹1).");
}

TEST(LoyaltySettings, OnlyChangesAreStored)
{
    const char *stored = R"({"on":1,"ep":7.0,"wo":1,"wm":50000})";
    const auto patchFor = [&](const auto &change) {
        LoyaltySettings settings = LoyaltySettings::of(restaurantWith(stored));
        change(settings);
        return writeJson(loyaltySettingsPatch(restaurantWith(stored), settings));
    };
    EXPECT_EQ(patchFor([](LoyaltySettings &) {}), "{}");
    // A value that is back at its default is removed with null and not written out.
    EXPECT_EQ(patchFor([](LoyaltySettings &settings) { settings.walletOn = false; }), R"({"ly.wo":null})");
    // The points switch is stored the other way round: "np" is 1 when points are off. The rate of
    // 5 is the default and so becomes null.
    EXPECT_EQ(patchFor([](LoyaltySettings &settings) { settings.pointsOn = false; settings.earnPercent = 5; settings.walletBonus = 2.5; settings.minTopUp = 20000; }),
              R"({"ly.np":1,"ly.ep":null,"ly.wb":2.5,"ly.wm":20000})");
}

TEST(PointsCalc, ExplainsTheRulesWhileTheyAreOff)
{
    // The settings are off, yet the sums are shown as if they were on, with a note that no bill
    // earns yet.
    const PointsCalc calc = pointsCalc({}, "₹", 50000, 120);
    EXPECT_EQ(calc.earnedText, "25 points");
    EXPECT_EQ(calc.worthText, "Worth ₹25 · 5% back");
    EXPECT_EQ(calc.offNote, "Loyalty is off, so no bill earns yet.");
    EXPECT_EQ(calc.redeemText, "120 points take ₹120 off. The customer pays ₹380.");
    EXPECT_EQ(calc.firstUseText, "Spend ₹2000 to earn 100 points.");

    const LoyaltySettings odd{.on = true, .earnPercent = 3, .minRedeem = 100};
    EXPECT_EQ(pointsCalc(odd, "₹", 3400, 50).earnedText, "1 point");
    // ₹34 at 3% is 1.02, so 1 point; ₹1 of ₹34 is 2.9%, the share really given back and not the
    // rate.
    EXPECT_EQ(pointsCalc(odd, "₹", 3400, 50).worthText, "Worth ₹1 · 2.9% back");
    EXPECT_EQ(pointsCalc(odd, "₹", 3400, 50).redeemText, "Needs at least 100 points.");
    EXPECT_EQ(pointsCalc(odd, "₹", 3400, 150).redeemText, "This bill is too small to use 100 points.");
    // Rounded up to the next paisa: at ₹3333.33 the bill would earn 99.9999 points, which are cut
    // to 99.
    EXPECT_EQ(pointsCalc(odd, "₹", 0, 150).firstUseText, "Spend ₹3333.34 to earn 100 points.");
    // No spending leads to the first points at a rate of 0, and the sum would divide by it.
    EXPECT_EQ(pointsCalc({.earnPercent = 0}, "₹", 100, 1).firstUseText, "Bills earn nothing at 0 points per ₹100.");
    EXPECT_EQ(pointsExample({}, "₹"), "A ₹500 bill earns 25 points. 100 points take ₹100 off a bill.");
    EXPECT_EQ(walletExample({.walletOn = true, .walletBonus = 10}, "₹"),
              "Pay ₹1000, get ₹1100 in the wallet. The wallet is the customer's advance on their credit balance.");
}
