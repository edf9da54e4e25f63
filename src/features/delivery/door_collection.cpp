/*
 * Models the choice of payment at the door, from the accounts on offer to the DoorPayment that is
 * booked. The mode decides which accounts and amounts matter. problem() has to come back empty
 * before payment() is called, as payment() relies on its checks; upiPart() and change() also cope
 * with half-filled input.
 */
#include "features/delivery/door_collection.h"
#include <algorithm>

static QList<MoneyAccount> inOrder(const ById<MoneyAccount> &accounts, auto counts)
{
    QList<MoneyAccount> chosen;
    for (const MoneyAccount &account : accounts.all())
        if (!account.deleted && !account.archived && counts(account))
            chosen << account;
    // The id settles equal order values, so the list doesn't depend on the order in which the
    // accounts are stored.
    std::ranges::sort(chosen, {}, [](const MoneyAccount &account) { return std::pair(account.order, account.id); });
    return chosen;
}

QString collectModeLabel(CollectMode mode)
{
    // Indexed by the enum's value: the labels must keep the order of CollectMode.
    static const char *const labels[] = {"Cash", "UPI", "Split", "Other"};
    return labels[int(mode)];
}

QList<MoneyAccount> accountsToScan(const ById<MoneyAccount> &accounts, const std::optional<QString> &preferred)
{
    QList<MoneyAccount> chosen = inOrder(accounts, [](const MoneyAccount &account) { return account.kind == AccountKind::Upi && !account.handle.value_or(QString()).isEmpty(); });
    // Moves the preferred account to the front and keeps the order of the rest: A, B, C with C
    // preferred becomes C, A, B. Without a preference, or with one that isn't in the list, nothing
    // moves.
    if (const auto first = std::ranges::find(chosen, preferred, [](const MoneyAccount &account) { return std::optional(account.id); }); first != chosen.end())
        std::rotate(chosen.begin(), first, first + 1);
    return chosen;
}

QList<MoneyAccount> otherAccounts(const ById<MoneyAccount> &accounts)
{
    return inOrder(accounts, [](const MoneyAccount &account) { return account.kind == AccountKind::Upi || account.kind == AccountKind::Bank; });
}

QString DoorCollection::problem() const
{
    const bool takesCash = mode == CollectMode::Cash || mode == CollectMode::Split, takesUpi = mode == CollectMode::Upi || mode == CollectMode::Split;
    if (due < 1)
        return QStringLiteral("Nothing to collect.");
    if (takesCash && cashAccount.isEmpty())
        return QStringLiteral("Your cash account is not set up yet. Ask the owner to open Staff once, or take UPI.");
    if (takesUpi && upiAccount.isEmpty())
        return QStringLiteral("The restaurant has no UPI account yet. Take cash.");
    // No amount entered counts as exactly the amount due.
    if (mode == CollectMode::Cash && received.value_or(due) < due)
        return QStringLiteral("Received is less than the amount due.");
    // With 500 due, the cash part may be 1 to 499. The first test also catches a missing part, so
    // that the second can read it.
    if (mode == CollectMode::Split && (cashPart.value_or(0) < 1 || *cashPart >= due))
        return QStringLiteral("Cash and UPI must each be more than zero and add up.");
    if (mode == CollectMode::Other && otherAccount.isEmpty())
        return QStringLiteral("Pick where the money went.");
    return {};
}

// Books what is due, not what was handed over: for 480 due and 500 received, the account gets 480
// and cashReceived is 500. Split reads cashPart without a test, which problem() must have made
// before.
DoorPayment DoorCollection::payment() const
{
    switch (mode) {
    case CollectMode::Cash: return {{{cashAccount, due}}, received.value_or(due)};
    case CollectMode::Upi: return {{{upiAccount, due}}};
    case CollectMode::Split: return {{{cashAccount, *cashPart}, {upiAccount, due - *cashPart}}, cashPart};
    case CollectMode::Other: return {{{otherAccount, due}}};
    }
    return {};
}

// Stays within 0 and due while the cash part is still being typed: with 500 due, no cash part
// gives 500 and one of 600 gives 0. The inner max keeps the upper bound from falling below the
// lower, which std::clamp requires.
qint64 DoorCollection::upiPart() const
{
    return mode == CollectMode::Upi ? due : mode == CollectMode::Split ? std::clamp(due - cashPart.value_or(0), 0LL, std::max(0LL, due)) : 0;
}

qint64 DoorCollection::change() const
{
    return mode == CollectMode::Cash ? std::max(0LL, received.value_or(due) - due) : 0;
}

// Goes by the wording of the refusal, so a reworded message from the server would no longer be
// recognised here.
bool isAboutCode(const QString &refusal)
{
    return refusal.contains("code is not right", Qt::CaseInsensitive) || refusal.contains("otp", Qt::CaseInsensitive);
}
