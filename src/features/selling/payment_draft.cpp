#include "features/selling/payment_draft.h"
#include "core/money/money.h"
#include "features/billing/upi.h"
#include <algorithm>

static const QString credit = QStringLiteral("credit");

PaymentDraft::PaymentDraft(PaymentRequest asked) : request(std::move(asked)), customer(request.customer), account(QStringLiteral("cash"))
{
    const auto isAsked = [this](const MoneyAccount &offered) { return offered.id == request.initialAccount; };
    if (std::ranges::any_of(accounts(), isAsked))
        account = *request.initialAccount;
    if (request.tip && !request.tip->account)    // one that was paid has its account
        tip = request.tip->amount;
    split = request.initialSplit.size() > 1 && request.total > 0;
    for (const Payment &part : split ? request.initialSplit : Payments())
        if (!parts.contains(part.account))
            parts.insert(part.account, paiseText(part.amount));
}

QList<MoneyAccount> PaymentDraft::accounts() const
{
    return customer ? request.accounts + QList{creditAccount()} : request.accounts;
}

qint64 PaymentDraft::due() const
{
    return !split && account == credit && !refusesTip ? request.total : request.total + tip;    // nobody owes a tip
}

qint64 PaymentDraft::toCollect() const
{
    const qint64 onCredit = split ? partOf(credit) : account == credit ? due() : 0;
    return due() - onCredit - request.paid;
}

bool PaymentDraft::asksForCash() const
{
    return !split && account == QLatin1String("cash") && request.calculateChange && toCollect() > 0;
}

std::optional<qint64> PaymentDraft::cashReceived() const
{
    return asksForCash() ? parsePaise(cash) : std::nullopt;
}

qint64 PaymentDraft::partOf(const QString &accountId) const
{
    return std::clamp(parsePaise(parts.value(accountId)).value_or(0), 0LL, 1LL << 40);
}

Payments PaymentDraft::typedParts() const
{
    Payments typed;
    for (const MoneyAccount &offered : accounts())
        typed << Payment{offered.id, partOf(offered.id)};
    return typed;
}

qint64 PaymentDraft::leftToPay() const
{
    qint64 left = due();
    for (const Payment &part : typedParts())
        left -= part.amount;
    return left;
}

std::optional<CreditNote> PaymentDraft::creditNote() const
{
    return creditNoteFor(customer, split ? partOf(credit) : account == credit ? request.total : 0, request.symbol);
}

std::optional<QString> PaymentDraft::tipProblem() const
{
    return payTipProblem(account, due(), split ? std::optional(typedParts()) : std::nullopt, due() - request.total);
}

std::optional<QString> PaymentDraft::upiId() const
{
    return split ? std::nullopt : payUpiId(request.accounts, account, request.payee, toCollect());
}

QString PaymentDraft::upiLink() const
{
    const auto id = upiId();
    return id ? ::upiLink(*id, *request.payee, toCollect(), request.note.value_or(QString())) : QString();
}

bool PaymentDraft::canSave() const
{
    if (tipProblem())
        return false;
    return split ? leftToPay() == 0 : !asksForCash() || cashReceived() >= toCollect();
}

PaymentResult PaymentDraft::result() const
{
    const qint64 taken = due() - request.total;
    const auto received = request.paid > 0 ? std::nullopt : cashReceived();    // for the rest alone
    return paymentResultOf(account, received, split ? std::optional(typedParts()) : std::nullopt, request.total,
                           taken > 0 ? std::optional(taken) : std::nullopt);
}
