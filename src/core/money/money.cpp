/*
 * Calculates with money in 128-bit integers and turns amounts and quantities into text and back.
 * The products all go through millionths(), which makes a double an exact count, and quotient(),
 * which divides and limits the result. Prices and percentages are shares with a whole of 1 or 100,
 * so shareOf() alone decides how they round.
 */
#include "core/money/money.h"
#include "core/money/plain_number.h"
#include <QLocale>
#include <algorithm>
#include <cmath>

namespace {

using Wide = __int128;

// To six decimals, so that 0.285 is 0.285 and not the nearest double.
Wide millionths(double number)
{
    // 0.285 becomes 285000. NaN has no integer and counts as 0. The limit of 1e18 keeps the
    // product with any qint64 below 1e37, well inside 128 bits.
    return std::isnan(number) ? 0 : Wide(std::round(std::clamp(number * 1e6, -1e18, 1e18)));
}

qint64 quotient(Wide exact, Wide unit)
{
    // A whole that is zero, negative or too small for a millionth gives 0 instead of a division.
    // The division itself cuts towards zero.
    return unit > 0 ? qint64(std::clamp<Wide>(exact / unit, -largestProduct, largestProduct)) : 0;
}

}

qint64 shareOf(qint64 amount, double part, double whole)
{
    const Wide exact = Wide(amount) * millionths(part), unit = millionths(whole);
    // Half a unit is added in the direction of the sign before the cut. 5 % of 250 is 12.5 and
    // becomes 13, and of -250 it becomes -13.
    return quotient(exact + (exact < 0 ? -unit : unit) / 2, unit);
}

qint64 fullShareOf(qint64 amount, double part, double whole)
{
    return quotient(Wide(amount) * millionths(part), millionths(whole));
}

qint64 priceFor(double quantity, qint64 unitPrice)
{
    return shareOf(unitPrice, quantity, 1);
}

qint64 percentOf(qint64 amount, double percent)
{
    return shareOf(amount, percent, 100);
}

QString paiseText(qint64 paise)
{
    // Subtracting in unsigned arithmetic gives the size of even the smallest qint64, which has no
    // positive counterpart. The sign is put back at the end, since -50 / 100 would be 0 and lose
    // it.
    const quint64 size = paise < 0 ? 0 - quint64(paise) : quint64(paise);
    QString text = QString::number(size / 100);
    if (const int rest = int(size % 100))
        text += QStringLiteral(".%1").arg(rest, 2, 10, QLatin1Char('0'));
    return paise < 0 ? '-' + text : text;
}

QString formatPaise(qint64 paise, const QString &symbol)
{
    const QString text = paiseText(paise);
    // The minus is taken off the text and put before the symbol.
    return paise < 0 ? '-' + symbol + text.mid(1) : symbol + text;
}

QString signedPaise(qint64 paise, const QString &symbol)
{
    return (paise > 0 ? QStringLiteral("+") : paise < 0 ? QStringLiteral("−") : QString()) + formatPaise(std::abs(paise), symbol);
}

QString inr(qint64 paise, const QString &symbol, bool indian)
{
    const quint64 size = paise < 0 ? 0 - quint64(paise) : quint64(paise);
    QString text = QString::number(size / 100);
    // Goes from right to left, so that an insertion doesn't shift the places still to come.
    // 1234567 gets commas at 4 and 2 and becomes 12,34,567, or at 4 and 1 in groups of three.
    for (qsizetype comma = text.size() - 3; comma > 0; comma -= indian ? 2 : 3)
        text.insert(comma, ',');
    if (size % 100)
        text += QStringLiteral(".%1").arg(size % 100, 2, 10, QLatin1Char('0'));
    return (paise < 0 ? QStringLiteral("-") : QString()) + symbol + text;
}

std::optional<qint64> parsePaise(QString text)
{
    bool isNumber = false;
    const double paise = std::round(plainNumber(text).trimmed().toDouble(&isNumber) * 100);
    // Put as a negation so that NaN fails it, too. Below 2^63 the cast to qint64 is defined.
    if (!isNumber || !(std::abs(paise) < 0x1p63))
        return std::nullopt;
    return qint64(paise);
}

QString currencySymbol(const QString &currency)
{
    return currency == QLatin1String("INR") ? QStringLiteral("₹") : currency + ' ';
}

BillMoney billMoney(const QString &currency)
{
    const QString symbol = currencySymbol(currency);
    return {.lineSymbol = currency == QLatin1String("INR") ? symbol : QString(), .totalSymbol = symbol};
}

double round3(double quantity)
{
    return std::round(quantity * 1000) / 1000 + 0.0;   // and never -0
}

QString qtyText(double quantity)
{
    const double rounded = round3(quantity);
    if (rounded == std::round(rounded))
        return QString::number(rounded, 'f', 0);
    // Whole quantities have returned already, so some decimal isn't zero and the loop stops before
    // the point: "1.500" becomes "1.5".
    QString text = QString::number(rounded, 'f', 3);
    while (text.endsWith('0'))
        text.chop(1);
    return text;
}

QString numberText(double number)
{
    return QString::number(number, 'f', QLocale::FloatingPointShortest);
}
