/*
 * Turns the accounts and the form's choice into the account that a QR code pays into. The list
 * from upiQrAccounts() is what the other functions search. Nothing is stored here: a new account
 * is only announced by UpiTarget::isNew.
 */
#include "features/setup/upi_qr.h"
#include "features/billing/upi.h"
#include <algorithm>

static QString upiIdOf(const MoneyAccount &account)
{
    return account.handle.value_or(QString()).trimmed();
}

QList<MoneyAccount> upiQrAccounts(const ById<MoneyAccount> &accounts)
{
    QList<MoneyAccount> list = accountList(accounts);
    list.removeIf([](const MoneyAccount &account) {
        return account.kind != AccountKind::Upi || account.archived || account.deleted || upiIdOf(account).isEmpty();
    });
    return list;
}

QString upiAccountLabel(const MoneyAccount &account)
{
    const QString upiId = upiIdOf(account);
    return account.name == upiId ? upiId : account.name + " · " + upiId;
}

const MoneyAccount *upiPickedAccount(const QList<MoneyAccount> &accounts, const std::optional<QString> &id)
{
    const auto picked = std::ranges::find(accounts, id, &MoneyAccount::id);
    // Points into the caller's list, so it holds only while that list lives unchanged. No id
    // matches no account.
    return picked == accounts.end() ? nullptr : &*picked;
}

MoneyAccount upiAccountToPay(const QList<MoneyAccount> &accounts, const std::optional<QString> &id)
{
    const MoneyAccount *picked = upiPickedAccount(accounts, id);
    return picked ? *picked : accounts.isEmpty() ? MoneyAccount{.id = {}} : accounts.first();
}

std::optional<UpiTarget> upiQrTarget(const QList<MoneyAccount> &accounts, const UpiChoice &choice)
{
    if (!choice.isOn)
        return std::nullopt;
    // A picked account goes before typed text. If it is no longer in the list, the typed text
    // decides.
    if (const MoneyAccount *picked = upiPickedAccount(accounts, choice.picked))
        return UpiTarget{picked->id, upiIdOf(*picked)};
    const QString typed = choice.typed.trimmed().toLower();
    if (!isValidUpiId(typed))
        return std::nullopt;
    // Case doesn't matter here: typed "Shop@Bank" finds the account with "shop@bank", and the
    // target keeps the account's own spelling.
    const auto same = std::ranges::find_if(accounts, [&](const MoneyAccount &account) { return upiIdOf(account).toLower() == typed; });
    return same == accounts.end() ? UpiTarget{choice.newAccountId, typed, true} : UpiTarget{same->id, upiIdOf(*same)};
}

QString upiQrProblem(const QString &typed)
{
    // Doesn't check the id again: any text that isn't blank gets the second message.
    return typed.trimmed().isEmpty() ? QStringLiteral("Enter your UPI ID, or turn the UPI QR off")
                                     : QStringLiteral("That is not a UPI ID. It looks like name@bank.");
}
