/*
 * Carries a money account from form text to a stored account and back, and lists what to correct
 * first. The kind decides which texts count: accountHas is the one place that knows this, and both
 * the conversion and the complaints ask it. The opening amount goes its own way, since the account
 * made here has no balance set. An amount that can't be read becomes 0 without a word, so ask for
 * the complaints before using the results.
 */
#include "features/money/account_draft.h"
#include "core/money/money.h"
#include "features/billing/upi.h"
#include <QRegularExpression>

using enum AccountKind;

// A field that isn't named here belongs to each kind, so "name" and "opening" give true, and so
// does a misspelt one. A new field that only some kinds have needs its own line.
bool accountHas(AccountKind kind, const QString &field)
{
    const bool isOwnCard = kind == Dc || kind == Cc;
    if (field == u"provider")
        return kind == Upi || kind == Wallet;
    if (field == u"upiId")
        return kind == Upi;
    if (field == u"bank" || field == u"lastFour")
        return kind == Bank || isOwnCard;
    if (field == u"network")
        return isOwnCard;
    return field != u"limit" || kind == Cc;
}

QString accountNameHint(AccountKind kind)
{
    switch (kind) {
    case Upi:    return QStringLiteral("Shop UPI");
    case Bank:   return QStringLiteral("Current account");
    case Dc:
    case Cc:     return QStringLiteral("Business card");
    case Wallet: return QStringLiteral("Paytm Wallet");
    default:     return QStringLiteral("Petty cash");
    }
}

AccountDraft AccountDraft::of(const MoneyAccount &account)
{
    const auto text = [](const std::optional<QString> &stored) { return stored.value_or(QString()); };
    // The opening amount stays empty, and a limit of 0 or less becomes an empty text instead of a
    // zero.
    return {
        .name = account.name,
        .provider = text(account.provider),
        .upiId = text(account.handle),
        .bank = text(account.bank),
        .network = text(account.network),
        .lastFour = text(account.lastFour),
        .limit = account.limit > 0 ? paiseText(account.limit) : QString(),
        .archived = account.archived,
    };
}

MoneyAccount AccountDraft::account(AccountKind kind) const
{
    // Blank text and text in a field that this kind lacks both become nullopt, so a UPI ID typed
    // before switching to a bank account isn't stored.
    const auto typed = [kind](const char *field, const QString &text) {
        return accountHas(kind, field) && !text.trimmed().isEmpty() ? std::optional(text.trimmed()) : std::nullopt;
    };
    return {
        .id = {},
        .kind = kind,
        .name = name.simplified(),
        .provider = typed("provider", provider),
        .handle = typed("upiId", upiId.toLower()),
        .bank = typed("bank", bank),
        .network = typed("network", network),
        .lastFour = typed("lastFour", lastFour),
        .limit = accountHas(kind, "limit") ? std::max(0LL, parsePaise(limit).value_or(0)) : 0,
        .archived = archived,
    };
}

qint64 AccountDraft::openingBalance(AccountKind kind) const
{
    const qint64 paise = parsePaise(opening).value_or(0);
    // What is owed on a card is a negative balance, whichever sign was typed: 50000 paise and
    // -50000 both give -50000.
    return kind == Cc ? -std::abs(paise) : paise;
}

QList<std::pair<QString, QString>> AccountDraft::complaints(AccountKind kind, const AccountDraft &before) const
{
    static const QRegularExpression fourDigits(QStringLiteral("\\A[0-9]{4}\\z"));
    QList<std::pair<QString, QString>> all;
    // Blank text passes, and so does unchanged text: a stored "12" for the last digits brings no
    // complaint until somebody edits it.
    const auto check = [&](const char *field, const QString &typed, const QString &was, auto isRight, const char *complaint) {
        if (typed != was && !typed.trimmed().isEmpty() && !isRight(typed.trimmed()))
            all.emplaceBack(field, complaint);
    };
    // Unlike the others, the name is needed even if it is unchanged.
    if (name.simplified().isEmpty())
        all.emplaceBack("name", "Give the account a name");
    if (accountHas(kind, "upiId"))
        check("upiId", upiId, before.upiId, &isValidUpiId, "That is not a UPI ID. It looks like name@bank.");
    check("lastFour", lastFour, before.lastFour, [](const QString &typed) { return fourDigits.match(typed).hasMatch(); }, "Exactly 4 digits");
    check("opening", opening, before.opening, [](const QString &typed) { return parsePaise(typed).has_value(); }, "Enter an amount");
    return all;
}

#include "moc_account_draft.cpp"
