/*
 * Maps bill statuses to their stored codes and derives new bills and payment lists from given
 * ones. Nothing here alters the bill it is called on: settledWith and withLoyalty return changed
 * copies. Payments are merged by account in paymentsWith, which also brings the tip into moneyIn.
 */
#include "features/billing/bill_models.h"
#include "core/enum_names.h"
#include <algorithm>

namespace {

constexpr EnumNames<BillStatus, 5> statusCodes{{"o", "u", "p", "r", "v"}};

}

QString billStatusCode(BillStatus status)
{
    return statusCodes[status];
}

BillStatus billStatusFromCode(const QString &code)
{
    // An unknown code is read as Paid, so such a bill counts as settled.
    return statusCodes.find(code).value_or(BillStatus::Paid);
}

double Bill::qtyCount() const
{
    double count = 0;
    for (const BillLine &line : lines)
        count += line.qty;
    return count;
}

Payments Bill::moneyIn() const
{
    return paymentsWithTip(payments, tip);
}

QString Bill::typeLabel() const
{
    return platform ? platform->label() : orderTypeLabel(type);
}

Bill Bill::settledWith(Payments taken, qint64 at, std::optional<qint64> cash, std::optional<BillTip> withTip) const
{
    Bill bill = *this;
    // The status has to be taken before the payments are moved into the bill below.
    bill.status = settledBy(taken);
    bill.savedAt = at;
    bill.payments = std::move(taken);
    bill.cashReceived = cash;
    bill.tip = std::move(withTip);
    // Settling lifts a cancellation, and the copy starts without a sequence number, as the server
    // doesn't have this state yet.
    bill.voidedAt.reset();
    bill.voidedBy.reset();
    bill.voidReason.reset();
    bill.seq = 0;
    bill.pending = false;
    return bill;
}

Bill Bill::withLoyalty(std::optional<BillPoints> points, qint64 fromWallet) const
{
    Bill bill = *this;
    bill.loyalty = points;
    bill.walletUsed = fromWallet;
    return bill;
}

Payments paymentsWith(Payments payments, const Payment &more)
{
    // With 500 on an account, 50 more on it gives one payment of 550; another account gets its own
    // at the end.
    const auto same = std::ranges::find(payments, more.account, &Payment::account);
    if (same == payments.end())
        payments.append(more);
    else
        same->amount += more.amount;
    return payments;
}

Payments paymentsWithTip(Payments payments, const std::optional<BillTip> &tip)
{
    // A tip without an account leaves the payments as they are.
    return tip && tip->account ? paymentsWith(std::move(payments), {*tip->account, tip->amount}) : payments;
}

BillStatus settledBy(const Payments &payments)
{
    // A credit entry of 0 doesn't make it a credit bill.
    const auto onCredit = [](const Payment &payment) { return payment.account == u"credit" && payment.amount > 0; };
    return std::ranges::any_of(payments, onCredit) ? BillStatus::Credit : BillStatus::Paid;
}
