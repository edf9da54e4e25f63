/*
 * Reads a referral wallet from the server's JSON and formats its amounts and dates for the screen.
 * Parsing has two outcomes for bad input: some of it falls back to a default or drops one list
 * entry, the rest throws JsonProblem. The current time is passed in, so results do not depend on
 * when the tests run.
 */
#include "features/growth/referral_wallet.h"
#include <gtest/gtest.h>

// Also stands in for times an entry does not give, as the expected values below show.
constexpr qint64 now = 1'800'000'000'000;

static Wallet walletIn(const char *text) { return Wallet::fromJson(parseJsonObject(text), now); }

TEST(ReferralWallet, AnEmptyReplyHasTheUsualRules)
{
    const Wallet wallet = walletIn("{}");
    EXPECT_EQ(wallet, Wallet());
    EXPECT_EQ(wallet.rules, (WalletRules{.first = 15, .renewal = 10, .holdDays = 7, .minPayout = 50'000, .tdsThreshold = 2'000'000}));
}

TEST(ReferralWallet, IsReadAsItWasMeant)
{
    const Wallet wallet = walletIn(R"({"available": 1234.5, "held": -0.5, "earned": "900", "canWithdraw": "true", "canAddCode": true, "rules": {"first": 12.5},
        "openPayout": 3, "referredBy": {"code": "26ABCDEFGH", "name": null},
        "history": [7, {"id": "a", "kind": "earn", "amount": 100, "at": 5}, {"id": "b", "kind": "bonus", "availableAt": 1800000000001}, {"kind": "earn"}, {"id": "c", "note": 3}],
        "payouts": [{"id": "p", "net": 99.5}, {"net": 1}], "referrals": [{"status": "paid"}, {"status": "left", "name": "Chai Katta"}]})");
    EXPECT_EQ(wallet.available, 1235);
    EXPECT_EQ(wallet.held, -1) << "halves go away from zero";
    // A number or a boolean written as text is not converted, so earned and canWithdraw keep their
    // defaults.
    EXPECT_EQ(wallet.earned, 0);
    EXPECT_FALSE(wallet.canWithdraw);
    EXPECT_TRUE(wallet.canAddCode);
    EXPECT_EQ(wallet.rules, (WalletRules{.first = 12.5}));
    EXPECT_FALSE(wallet.openPayout);
    EXPECT_EQ(wallet.referredBy, (Referrer{.code = "26ABCDEFGH"}));
    // Of five entries, 7 is no object, one has no id and one has a number as its note.
    ASSERT_EQ(wallet.history.size(), 2) << "a bad entry costs only itself";
    // Without an availableAt of its own, an entry is available from its own time, here 5.
    EXPECT_EQ(wallet.history[0], (WalletEntry{.id = "a", .kind = WalletEntryKind::Earn, .amount = 100, .at = 5, .availableAt = 5}));
    // An unknown kind such as "bonus" leaves the default kind instead of dropping the entry.
    EXPECT_EQ(wallet.history[1], (WalletEntry{.id = "b", .at = now, .availableAt = now + 1}));
    EXPECT_TRUE(wallet.history[1].onHold(now));
    // The hold ends at availableAt itself, not one millisecond later.
    EXPECT_FALSE(wallet.history[1].onHold(now + 1));
    EXPECT_EQ(wallet.payouts, (QList<Payout>{{.id = "p", .net = 100, .upi = {}, .createdAt = now}}));
    EXPECT_EQ(wallet.referrals, (QList<Referral>{{.status = ReferralStatus::Paid, .at = now}, {.name = "Chai Katta", .at = now}}));
}

TEST(ReferralWallet, IsRefusedWhereItCouldMislead)
{
    for (const char *text : {R"({"code": 5})", R"({"rules": []})", R"({"rules": {"first": "15"}})", R"({"history": {}})", R"({"openPayout": {"net": 5}})", R"({"referredBy": {"name": 1}})"})
        EXPECT_THROW(walletIn(text), JsonProblem) << text;
}

TEST(ReferralWallet, AmountsAndDatesRead)
{
    // Amounts are in paise: 1'234'567'800 is ₹1,23,45,678, grouped in twos above the last three
    // digits. Zero gets no plus sign.
    const std::tuple<qint64, bool, const char *> amounts[] = {
        {0, false, "₹0"}, {0, true, "₹0"}, {99, false, "₹0.99"}, {1005, false, "₹10.05"}, {99'900, false, "₹999"}, {100'000, false, "₹1,000"},
        {100'000'000, false, "₹10,00,000"}, {1'234'567'800, false, "₹1,23,45,678"}, {-50'000, true, "-₹500"}, {7550, true, "+₹75.50"}, {7550, false, "₹75.50"}};
    for (const auto &[paise, isSigned, text] : amounts)
        EXPECT_EQ(walletMoney(paise, isSigned), text);
    const auto at = [](int year, int month, int day) { return QDate(year, month, day).startOfDay().toMSecsSinceEpoch(); };
    EXPECT_EQ(walletDate(at(2027, 3, 5), QDate(2027, 12, 31)), "5 Mar");
    // The year appears because it differs from that of the day passed as today.
    EXPECT_EQ(walletDate(at(2026, 12, 28), QDate(2027, 1, 1)), "28 Dec 2026");
}
