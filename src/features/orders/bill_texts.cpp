/*
 * Puts a saved bill into words and rows of sums, and tells what may still be done with it. The
 * amounts are paise, turned into text by functions that the caller passes in. Subtotal,
 * adjustments and taxes are computed again from the lines, while round-off, total and tip are
 * taken as saved. Credit runs through several functions: putOnAccount takes the wallet's part off,
 * isOwed builds on that, and stateOf and billSums use the results.
 */
#include "features/orders/bill_texts.h"
#include "core/money/money.h"
#include "core/time_of_day.h"
#include "features/billing/bill_content.h"
#include "features/billing/bill_numbers.h"
#include <QLocale>
#include <algorithm>
#include <ctime>

BillState stateOf(const Bill &bill)
{
    const QString edited = bill.editCount > 0 ? QStringLiteral(" · edited") : QString();
    switch (bill.status) {
    case BillStatus::Voided: return {QStringLiteral("Cancelled"), BillTone::Danger};
    case BillStatus::Unpaid: return {QStringLiteral("Payment pending"), BillTone::Warning};
    case BillStatus::Credit:
        // A credit bill on which nothing is owed any more falls through and reads as paid.
        // Cancelled and pending bills don't mention edits.
        if (isOwed(bill))
            return {"On credit" + edited, BillTone::Warning};
        [[fallthrough]];
    default: return {"Paid" + edited, BillTone::Success};
    }
}

QString billTime(qint64 seconds)
{
    const time_t time = seconds;             // a day's list asks for each bill, and Qt takes long to tell it
    tm local{};
    localtime_r(&time, &local);
    // Minutes since midnight in the device's time zone: 21:07 gives 1267.
    return timeOfDay(60 * local.tm_hour + local.tm_min);
}

QString billDateTime(qint64 seconds)
{
    return QLocale::c().toString(QDateTime::fromSecsSinceEpoch(seconds).date(), u"d MMM yyyy") + ", " + billTime(seconds);
}

QString billOrderText(const Bill &bill, const QString &tokenPrefix, const QString &beforeTable)
{
    QStringList parts{bill.typeLabel()};
    if (bill.tableLabel)
        parts << beforeTable + *bill.tableLabel;
    if (bill.token)
        parts << "Token " + tokenText(tokenPrefix, *bill.token);
    return parts.join(QStringLiteral(" · "));
}

QString lineDetail(const BillLine &line, const QString &price)
{
    const QString quantity = qtyText(line.qty) + line.unit.value_or(QString()) + QStringLiteral(" × ") + price;
    return line.variant ? *line.variant + QStringLiteral(" · ") + quantity : quantity;
}

QString accountNameIn(const ById<MoneyAccount> &accounts, const QString &id)
{
    const MoneyAccount *account = accounts.find(id);
    // An account that isn't in the list gets the name that fromData makes from the id alone.
    return account ? account->name : MoneyAccount::fromData(id, {}).name;
}

QList<BillSum> billSums(const Bill &bill, const Restaurant &restaurant, const PaiseText &money, const PaiseText &total)
{
    // Computed without rounding, because the saved round-off has its own row below.
    const BillTotals totals = computeTotals(bill.lines, bill.adjusts, Rounding::Off);
    // The sign comes from isMore and the amount loses its own, so a negative round-off doesn't
    // show two signs.
    const auto withSign = [&money](bool isMore, qint64 paise) { return (isMore ? QStringLiteral("+") : QStringLiteral("−")) + money(std::abs(paise)); };
    QList<BillSum> rows{{QStringLiteral("Subtotal"), money(totals.subtotal)}};
    for (qsizetype i = 0; i < bill.adjusts.size(); ++i) {
        const BillAdjust &adjust = bill.adjusts[i];
        const QString rate = adjust.percent ? " (" + numberText(adjust.value) + "%)" : QString();
        // The computed amounts stand in the order of bill.adjusts, so both share the index.
        // Charges get a plus, everything else a minus.
        rows << BillSum{adjust.name + rate, withSign(adjust.source == AdjustSource::Charge, totals.adjustAmounts[size_t(i)])};
    }
    std::vector<TaxAtRate> taxes = totals.taxByRate;
    std::ranges::sort(taxes, {}, &TaxAtRate::rate);
    for (const TaxAtRate &tax : taxes) {
        if (!restaurant.isIndia()) {
            rows << BillSum{"Tax " + numberText(tax.rate) + '%', money(tax.amount)};
            continue;
        }
        rows << BillSum{"CGST " + numberText(tax.rate / 2) + '%', money(tax.amount / 2)};
        // The second half is what the first leaves over, so that the two add up to the tax: 501
        // paise are split into 250 and 251. A rate of 5 shows as 2.5% on each row.
        rows << BillSum{"SGST " + numberText(tax.rate / 2) + '%', money(tax.amount - tax.amount / 2)};
    }
    if (bill.roundOff != 0)
        rows << BillSum{QStringLiteral("Round off"), withSign(bill.roundOff > 0, bill.roundOff)};
    rows << BillSum{QStringLiteral("Total"), total(bill.total), true};
    // Without a tip the total is the last row. With one, the tip follows and a second total
    // includes it.
    if (!bill.tip)
        return rows;
    QStringList staff;
    for (const BillTip::Share &share : bill.tip->split)
        staff << share.name;
    rows << BillSum{staff.isEmpty() ? QStringLiteral("Tip") : QStringLiteral("Tip · ") + staff.join(QStringLiteral(", ")), withSign(true, bill.tip->amount)};
    // Once settled, what was put on account is taken off, as it hasn't been paid: a total of 50000
    // with a tip of 2000 and 10000 on account gives 42000. A cancelled bill gets no such row.
    if (bill.status != BillStatus::Voided)
        rows << BillSum{bill.isSettled() ? QStringLiteral("Paid") : QStringLiteral("To pay"), total(bill.total + bill.tip->amount - (bill.isSettled() ? putOnAccount(bill) : 0)), true};
    return rows;
}

qint64 savedOn(const Bill &bill)
{
    return computeTotals(bill.lines, bill.adjusts, Rounding::Off).discount;
}

QList<std::pair<QString, qint64>> paymentRows(const Bill &bill, const std::function<QString(const QString &id)> &accountName)
{
    QList<std::pair<QString, qint64>> rows;
    for (const Payment &payment : bill.moneyIn()) {
        if (payment.account != creditAccount().id || bill.walletUsed <= 0) {
            rows.emplace_back(accountName(payment.account), payment.amount);
            continue;
        }
        // Credit of 10000 with 6000 from the wallet gives a row of 6000 and one of 4000. When the
        // wallet covers it all, the second row is left out.
        const qint64 fromWallet = std::min(payment.amount, bill.walletUsed);
        rows.emplace_back(QStringLiteral("Wallet"), fromWallet);
        if (payment.amount > fromWallet)
            rows.emplace_back(QStringLiteral("Udhar"), payment.amount - fromWallet);
    }
    return rows;
}

qint64 putOnAccount(const Bill &bill)
{
    // Stays at 0 when the wallet paid as much as the credit or more.
    return std::max(0LL, amountOn(creditAccount().id, bill.payments) - bill.walletUsed);
}

bool isOwed(const Bill &bill)
{
    // Payments that don't reach the total mean that the credit isn't listed among them.
    // putOnAccount can't tell the rest then, so such a credit bill counts as owed.
    const bool isCreditNamed = sumOf(bill.payments) >= bill.total;       // it isn't on bills of old
    return bill.status == BillStatus::Credit && (!isCreditNamed || putOnAccount(bill) > 0);
}

std::optional<qint64> changeGiven(const Bill &bill)
{
    if (!bill.cashReceived || bill.moneyIn().size() > 1)
        return std::nullopt;
    // The tip comes out of the cash too: 50000 received for a total of 45000 and a tip of 2000
    // leaves 3000.
    return *bill.cashReceived - bill.total - (bill.tip ? bill.tip->amount : 0);
}

QString givingBack(const Payments &back, const Bill &bill, const std::function<QString(const QString &id)> &accountName, const PaiseText &money)
{
    QString text;
    for (const auto &[account, paise] : back) {
        const bool isOfApp = bill.platform && account == bill.platform->accountId;       // the app settles with its guest
        // Nothing is handed over for credit or for what the app collected, so neither is
        // mentioned. If no other account remains, the text is empty.
        if (account == creditAccount().id || isOfApp)
            continue;
        const bool isOnline = std::ranges::find(bill.onlinePayments, account, &OnlinePayment::account) != bill.onlinePayments.end();
        text += (isOnline ? " · Refund due " : " · Give back ") + money(paise);
        // Cash needs no name; other accounts are named so that staff know which way the money goes
        // back.
        if (account != u"cash")
            text += " by " + accountName(account);
    }
    return text;
}

bool canCancelBill(const Restaurant &restaurant, const Bill &bill)
{
    // A cancelled bill can't be cancelled again. Cancelling asks for the right to bill, editing
    // below for a right of its own.
    return bill.status != BillStatus::Voided && restaurant.canBill();
}

bool canEditBill(const Restaurant &restaurant, const Bill &bill)
{
    return bill.status != BillStatus::Voided && restaurant.canEditBills();
}

bool canTakePayment(const Restaurant &restaurant, const Bill &bill)
{
    // Only pending bills qualify, so one on credit is refused here even while money is owed on it.
    return bill.status == BillStatus::Unpaid && restaurant.canBill();
}
