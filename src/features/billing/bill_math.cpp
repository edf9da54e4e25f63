/*
 * Works out the totals of a bill in whole paise. computeTotals adds up the lines, takes off
 * discounts, puts charges on what they leave, adds the tax that prices don't contain and rounds
 * the sum. The steps can't be swapped, because charges and tax both need the remainder after all
 * discounts.
 */
#include "features/billing/bill_math.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include <algorithm>

namespace {

constexpr EnumNames<Rounding, 4> roundingCodes{{"off", "n", "up", "dn"}};
constexpr EnumNames<Rounding, 4> roundingLabels{{"Off", "Nearest", "Up", "Down"}};

// Never negative and never above the bound, so sums of them stay far from overflow. A percentage
// also obeys its cap: 10 percent of 50000 with a cap of 3000 gives 3000.
qint64 amountOf(const BillAdjust &adjust, qint64 base)
{
    constexpr qint64 most = 1LL << 40;
    if (!adjust.percent)
        return qint64(std::clamp(adjust.value, 0.0, double(most)));
    const qint64 amount = percentOf(base, adjust.value);
    return std::clamp(adjust.cap > 0 ? std::min(amount, adjust.cap) : amount, 0LL, most);
}

// What the lines at each rate come to, before discounts.
std::vector<TaxAtRate> taxable(const QList<BillLine> &lines, const std::vector<qint64> &amounts)
{
    std::vector<TaxAtRate> rates;
    for (qsizetype i = 0; i < lines.size(); ++i) {
        const BillLine &line = lines[i];
        // Tax within the price is already in the subtotal and must not be added again.
        if (line.taxInclusive || !(line.taxRate > 0))
            continue;
        auto rate = std::ranges::find(rates, line.taxRate, &TaxAtRate::rate);
        // New rates go to the end, which keeps the order of the lines. The insertion may move the
        // vector's memory, so its returned iterator is used from here on.
        if (rate == rates.end())
            rate = rates.insert(rate, {.rate = line.taxRate});
        rate->amount += amounts[size_t(i)];
    }
    return rates;
}

qint64 rounded(qint64 amount, Rounding rounding)
{
    // The remainder has the sign of the amount: 12350 gives 50 and goes to 12400, -12350 gives -50
    // and goes to -12400. Down takes -120 to -200.
    const qint64 part = amount % 100;
    const qint64 rupees = amount - part;   // towards zero
    switch (rounding) {
    case Rounding::Off: return amount;
    case Rounding::Nearest: return rupees + (part >= 50 ? 100 : part <= -50 ? -100 : 0);
    case Rounding::Up: return rupees + (part > 0 ? 100 : 0);
    case Rounding::Down: return rupees - (part < 0 ? 100 : 0);
    }
    return amount;
}

}

QString roundingCode(Rounding rounding)
{
    return roundingCodes[rounding];
}

QString roundingLabel(Rounding rounding)
{
    return roundingLabels[rounding];
}

Rounding roundingFromCode(const QString &code)
{
    return roundingCodes.find(code).value_or(Rounding::Nearest);
}

qint64 BillTotals::tax() const
{
    qint64 sum = 0;
    for (const TaxAtRate &rate : taxByRate)
        sum += rate.amount;
    return sum;
}

BillTotals computeTotals(const QList<BillLine> &lines, const QList<BillAdjust> &adjusts, Rounding rounding)
{
    BillTotals totals;
    std::vector<qint64> amounts;
    amounts.reserve(size_t(lines.size()));
    for (const BillLine &line : lines)
        totals.subtotal += amounts.emplace_back(line.amount());

    // Discounts first, whatever their place in the list: charges are on what they leave.
    totals.adjustAmounts.resize(size_t(adjusts.size()));
    qint64 remaining = totals.subtotal;
    for (qsizetype i = 0; i < adjusts.size(); ++i) {
        if (adjusts[i].source == AdjustSource::Charge)
            continue;
        // Each discount is figured on the full subtotal but takes no more than is left: 60 and 50
        // percent of 10000 take 6000 and 4000.
        const qint64 amount = std::min(amountOf(adjusts[i], totals.subtotal), std::max(remaining, 0LL));
        totals.adjustAmounts[size_t(i)] = amount;
        remaining -= amount;
    }
    totals.discount = totals.subtotal - remaining;
    // A second pass, as the remainder is final only after the first. Charges don't build on one
    // another.
    for (qsizetype i = 0; i < adjusts.size(); ++i) {
        if (adjusts[i].source == AdjustSource::Charge)
            totals.charges += totals.adjustAmounts[size_t(i)] = amountOf(adjusts[i], remaining);
    }

    // Discounts lower the tax of every line alike. Each rate is rounded once.
    totals.taxByRate = taxable(lines, amounts);
    // Up to here amount is the taxable sum; now it becomes the tax. With 10000 at 5 percent and
    // 9000 left of a subtotal of 10000, it is 450.
    for (TaxAtRate &rate : totals.taxByRate)
        rate.amount = shareOf(rate.amount, double(remaining) * rate.rate / 100, double(totals.subtotal));
    std::erase_if(totals.taxByRate, [](const TaxAtRate &rate) { return rate.amount == 0; });

    const qint64 exact = remaining + totals.charges + totals.tax();
    // An exact 10449 rounded to the nearest gives 10400 and a roundOff of -49.
    totals.total = rounded(exact, rounding);
    totals.roundOff = totals.total - exact;
    return totals;
}
