/*
 * Works out from the choices in a payment dialog what is due, what stays of earlier payments and
 * what is to be saved. due() depends on the account, the split and the tip; kept() fits the
 * earlier payments to it, and difference() is what remains for the chosen account. payments()
 * joins these, and toCollect(), canSave() and result() build on it. Nothing is cached, so a
 * changed field counts at the next call.
 */
#include "features/selling/payment_draft.h"
#include "core/money/money.h"
#include "features/billing/bill_content.h"
#include "features/billing/upi.h"
#include "features/loyalty/bill_points.h"
#include <algorithm>

static const QString credit = QStringLiteral("credit");

PaymentDraft::PaymentDraft(PaymentRequest asked) : request(std::move(asked)), customer(request.customer), account(QStringLiteral("cash"))
{
    const auto isAsked = [this](const MoneyAccount &offered) { return offered.id == request.initialAccount; };
    if (std::ranges::any_of(accounts(), isAsked))
        account = *request.initialAccount;
    if (request.tip && !request.tip->account)    // one that was paid has its account
        tip = request.tip->amount;
    // Added again one by one, so that parts on the same account become one.
    for (const Payment &part : std::exchange(request.paid, {}))
        request.paid = paymentsWith(request.paid, part);
    const Payments stays = kept();
    for (const Payment &part : stays)
        parts.insert(part.account, paiseText(part.amount));
    // `split` is still false while kept() and difference() are worked out, and both depend on it
    // through due().
    split = stays.size() > 1 && difference() == 0;
}

QList<MoneyAccount> PaymentDraft::accounts() const
{
    return customer ? request.accounts + QList{creditAccount()} : request.accounts;
}

qint64 PaymentDraft::due() const
{
    return !split && account == credit && !refusesTip ? request.total : request.total + tip;    // nobody owes a tip
}

Payments PaymentDraft::kept() const
{
    const qint64 onCredit = creditPart(request.paid), owedNow = request.customer ? request.customer->balance + onCredit : 0;
    // What is too much comes off the credit first. With 300 in cash and 200 on credit, nothing
    // from the wallet and a balance of 0, a bill of 400 leaves 300 and 100. Without a customer
    // nothing comes off here.
    const qint64 owed = std::max(0LL, std::min(onCredit - request.fromWallet, owedNow));   // for this bill
    return nonZero(paymentsWith(request.paid, {credit, -std::clamp(sumOf(request.paid) - due(), 0LL, owed)}));
}

qint64 PaymentDraft::difference() const
{
    return due() - sumOf(kept());
}

qint64 PaymentDraft::toCollect() const
{
    const qint64 more = due() - onCredit() - (sumOf(request.paid) - creditPart(request.paid));
    // A cash payment of 400 that is corrected to credit would give -400; it becomes 0, so no cash
    // is handed back.
    return difference() == 0 ? std::max(0LL, more) : more;      // what was saved wrongly never came in
}

PaymentDraft PaymentDraft::inCash() const
{
    PaymentDraft draft = *this;
    draft.account = QStringLiteral("cash");
    draft.split = false;
    return draft;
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
    // Text that can't be read counts as 0, and the upper limit keeps the sum of the parts from
    // overflowing.
    return std::clamp(parsePaise(parts.value(accountId)).value_or(0), 0LL, 1LL << 40);
}

Payments PaymentDraft::typedParts() const
{
    Payments typed;
    // Goes by the accounts offered now, so what was typed for credit no longer counts once there
    // is no customer.
    for (const MoneyAccount &offered : accounts())
        typed << Payment{offered.id, partOf(offered.id)};
    return nonZero(typed);
}

// What came in stays where it is. Only when nothing is due either way, another account can take it all: then it was saved wrongly.
std::optional<Payments> PaymentDraft::payments() const
{
    Payments now = kept();
    const qint64 more = difference();
    const bool isCorrected = more == 0 && (now.size() != 1 || now.first().account != account);
    if (!split && (request.paid.isEmpty() || isCorrected))
        return std::nullopt;
    if (split)
        now = typedParts();
    else {
        // Of 100 in cash and 200 from the wallet, a bill of 150 gives back 100 in cash, and the
        // other 50 goes to credit.
        const qint64 byAccount = account == credit ? more : std::max(more, creditPart(now) - sumOf(now));   // not more than came in as money
        now = nonZero(paymentsWith(paymentsWith(now, {account, byAccount}), {credit, more - byAccount}));    // their wallet gets the rest
    }
    // The same parts in another order count as unchanged.
    return std::ranges::is_permutation(now, request.paid) ? request.paid : now;
}

qint64 PaymentDraft::onCredit() const
{
    const auto parts = payments();
    return parts ? creditPart(*parts) : account == credit ? request.total : 0;
}

qint64 PaymentDraft::leftToPay() const
{
    return due() - sumOf(typedParts());
}

std::optional<CreditNote> PaymentDraft::creditNote() const
{
    return creditNoteFor(customer, onCredit(), request.symbol);
}

std::optional<QString> PaymentDraft::tipProblem() const
{
    return payTipProblem(account, due(), payments(), due() - request.total);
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
    // An empty optional is less than a number, so cash that is missing or can't be read can't be
    // saved.
    return split ? leftToPay() == 0 : !asksForCash() || cashReceived() >= toCollect();
}

PaymentResult PaymentDraft::result() const
{
    const qint64 taken = due() - request.total;
    return paymentResultOf(account, cashReceived(), payments(), request.total, taken > 0 ? std::optional(taken) : std::nullopt);
}
