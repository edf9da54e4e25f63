/*
 * Checks which money account a UPI QR pays into. upiQrAccounts() first reduces the stored accounts
 * to those that can be paid into, and upiQrTarget() then settles a choice among them: the picked
 * account, else one with the typed ID, else a new one.
 */
#include "features/setup/upi_qr.h"
#include <gtest/gtest.h>

namespace {

MoneyAccount upi(const QString &id, const QString &upiId)
{
    return {.id = id, .kind = AccountKind::Upi, .name = "UPI", .handle = upiId};
}

TEST(UpiQr, PaysIntoThePickedAccountOrTheTypedId)
{
    ById<MoneyAccount> stored;
    // Neither of these two may be offered, nor a3 with its blank handle, which leaves a1 and a2.
    MoneyAccount archived = upi("old", "old@bank"), deleted = upi("gone", "gone@bank");
    archived.archived = deleted.deleted = true;
    for (const MoneyAccount &account : {upi("a1", " Asha@OkBank "), upi("a2", "shop@bank"), upi("a3", " "), archived, deleted})
        stored.add(account);
    const QList<MoneyAccount> accounts = upiQrAccounts(stored);
    ASSERT_EQ(accounts.size(), 2);

    // A picked account wins over a typed ID, but "old" is not on offer, so there the typed one
    // decides. IDs match without regard to case or outer blanks and keep the stored spelling,
    // while a new one is put in lower case. The ID of an archived account leads to a new account.
    struct {
        UpiChoice choice;
        std::optional<UpiTarget> target;
    } const cases[] = {
        {{.isOn = false, .picked = "a1"}, {}},
        {{.isOn = true, .picked = "a1", .typed = "other@bank"}, UpiTarget{"a1", "Asha@OkBank"}},
        {{.isOn = true, .picked = "old", .typed = " SHOP@bank"}, UpiTarget{"a2", "shop@bank"}},
        {{.isOn = true, .typed = "asha@okbank"}, UpiTarget{"a1", "Asha@OkBank"}},
        {{.isOn = true, .typed = " New@Bank ", .newAccountId = "n1"}, UpiTarget{"n1", "new@bank", true}},
        {{.isOn = true, .typed = "old@bank", .newAccountId = "n1"}, UpiTarget{"n1", "old@bank", true}},
        {{.isOn = true, .typed = "no bank"}, {}},
        {{.isOn = true}, {}},
    };
    for (const auto &[choice, target] : cases)
        EXPECT_EQ(upiQrTarget(accounts, choice), target) << qPrintable(choice.typed);
    EXPECT_EQ(upiQrProblem(" "), "Enter your UPI ID, or turn the UPI QR off");
    EXPECT_EQ(upiQrProblem("no bank"), "That is not a UPI ID. It looks like name@bank.");
}

}
