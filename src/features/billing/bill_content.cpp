/*
 * Checks what a person has put on a bill before it is saved, and does the sums over its payments
 * that this and the edit history need. A check throws at the first rule that is broken, so the
 * order of the rules decides which sentence the person reads. The payment helpers change their own
 * copy and leave the caller's list as it was.
 */
#include "features/billing/bill_content.h"
#include "core/errors/errors.h"

namespace {

constexpr qsizetype mostLines = 300, mostPayments = 6;
constexpr qint64 largestTip = 1'000'000'000;

void refuseIf(bool isWrong, const char *message)
{
    if (isWrong)
        throw ValidationException(QString::fromUtf8(message));
}

}

void checkLines(const QList<BillLine> &lines)
{
    refuseIf(lines.isEmpty(), "Add at least one item.");
    refuseIf(lines.size() > mostLines, "A bill can have at most 300 lines.");
}

void checkPaid(const Payments &payments, qint64 total)
{
    // The sum must match exactly, so an empty list passes only for a total of 0.
    refuseIf(sumOf(payments) != total, "The payment does not add up to the bill total.");
    refuseIf(payments.size() > mostPayments, "Split a payment into at most 6 parts.");
}

std::optional<BillTip> checkedTip(const std::optional<BillTip> &tip, bool isPaidNow, OrderType type)
{
    // A tip of 0 or less counts as none, and is dropped before the delivery rule could refuse it.
    if (!tip || tip->amount <= 0)
        return std::nullopt;
    refuseIf(type == OrderType::Delivery, "A delivery bill cannot have a tip.");
    refuseIf(tip->amount > largestTip, "That tip is too large.");
    qint64 shared = 0;
    for (const BillTip::Share &share : tip->split)
        shared += share.amount;
    // Unless the tip is pooled, shares must meet it exactly: 300 and 200 for a tip of 500.
    refuseIf(!tip->pooled() && shared != tip->amount, "The tip split does not add up.");
    // How the tip was paid matters only once the bill is paid, so the account is not asked for
    // before.
    if (!isPaidNow)
        return tip->withAccount();
    refuseIf(!tip->account, "Pick how the tip was paid.");
    refuseIf(tip->account == u"credit", "A tip cannot go on credit. Take it in cash or UPI, or remove it.");
    return tip;
}

qint64 sumOf(const Payments &payments)
{
    qint64 sum = 0;
    for (const Payment &payment : payments)
        sum += payment.amount;
    return sum;
}

qint64 amountOn(const QString &account, const Payments &payments)
{
    qint64 sum = 0;
    for (const Payment &payment : payments)
        sum += payment.account == account ? payment.amount : 0;
    return sum;
}

Payments nonZero(Payments payments)
{
    payments.removeIf([](const Payment &payment) { return payment.amount == 0; });
    return payments;
}

Payments negated(Payments payments)
{
    for (Payment &payment : payments)
        payment.amount = -payment.amount;
    return payments;
}
