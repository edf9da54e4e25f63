/*
 * Tests the step from what a person typed to an account that can be stored. A draft holds raw text
 * for every kind of account at once; choosing a kind decides which fields are kept, how the
 * opening balance is signed and which complaints are raised.
 */
#include "features/money/account_draft.h"
#include <gtest/gtest.h>

using enum AccountKind;

TEST(AccountDraft, AnAccountKeepsOnlyWhatFitsItsKind)
{
    // Every field is filled so that each kind must drop what it has no use for. Spaces are trimmed
    // and collapsed, the UPI ID is lowered, and a limit of 5000 becomes 500000 in hundredths.
    const AccountDraft all{.name = "  Shop   account ", .provider = "gpay", .upiId = " Asha@OKbank ", .bank = " HDFC ", .network = "visa", .lastFour = "4242", .limit = "5000"};
    const std::pair<AccountKind, const char *> cases[] = {
        {Upi, R"({"k":"upi","n":"Shop account","pv":"gpay","h":"asha@okbank"})"},
        {Bank, R"({"k":"bank","n":"Shop account","bk":"HDFC","l4":"4242"})"},
        {Dc, R"({"k":"dc","n":"Shop account","bk":"HDFC","nw":"visa","l4":"4242"})"},
        {Cc, R"({"k":"cc","n":"Shop account","bk":"HDFC","nw":"visa","l4":"4242","lim":500000})"},
        {Wallet, R"({"k":"wallet","n":"Shop account","pv":"gpay"})"},
        {Other, R"({"k":"other","n":"Shop account"})"},
    };
    for (const auto &[kind, data] : cases)
        EXPECT_EQ(writeJson(all.account(kind).toData()), data);
    EXPECT_EQ(AccountDraft::of(all.account(Cc)).account(Cc), all.account(Cc));
    EXPECT_EQ((AccountDraft{.limit = "-3"}.account(Cc).limit), 0);
}

TEST(AccountDraft, ACreditCardOpensWithWhatIsOwed)
{
    // What is owed on a credit card is negative whichever sign was typed, so "5,000" and "-5000"
    // both give -500000. Other kinds keep the sign.
    for (const auto &[kind, typed, opening] : {std::tuple(Cc, "5,000", -500000LL), {Cc, "-5000", -500000LL}, {Bank, "-200", -20000LL}, {Other, "12.5", 1250LL}, {Other, "", 0LL}})
        EXPECT_EQ(AccountDraft{.opening = typed}.openingBalance(kind), opening) << typed;
}

TEST(AccountDraft, SaysWhatIsWrong)
{
    const struct { AccountKind kind; AccountDraft draft; const char *field, *complaint; } cases[] = {
        {Other, {.name = "  "}, "name", "Give the account a name"},
        {Bank, {.name = "A", .lastFour = "12"}, "lastFour", "Exactly 4 digits"},
        {Bank, {.name = "A", .lastFour = "12a4"}, "lastFour", "Exactly 4 digits"},
        {Bank, {.name = "A", .opening = "1.2.3"}, "opening", "Enter an amount"},
        {Upi, {.name = "A", .upiId = "asha"}, "upiId", "That is not a UPI ID. It looks like name@bank."},
    };
    for (const auto &c : cases)
        EXPECT_EQ(c.draft.complaints(c.kind, {}), (QList<std::pair<QString, QString>>{{c.field, c.complaint}}));
    EXPECT_TRUE((AccountDraft{.name = "A", .upiId = " asha@okbank "}.complaints(Upi, {}).isEmpty()));
    EXPECT_TRUE((AccountDraft{.name = "A", .upiId = "asha"}.complaints(Wallet, {}).isEmpty()));
    const AccountDraft fromElsewhere{.name = "A", .lastFour = "123"};
    // The second argument is the draft as it was before editing: an old value of three digits
    // raises no complaint while it is unchanged.
    EXPECT_TRUE(fromElsewhere.complaints(Bank, fromElsewhere).isEmpty());
}
