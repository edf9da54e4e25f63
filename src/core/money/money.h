#pragma once
// Amounts are whole paise and quantities have three decimals. Here they become text, text becomes them, and they are
// multiplied. Halves are always rounded away from zero.
#include <QString>
#include <optional>

// A quantity at a unit price, a percentage of an amount (5 is 5 %), and an amount × part / whole. Each is worked out
// exactly and rounded once. What would be beyond any restaurant's money ends at ±largestProduct, so that thousands of
// them can still be added.
inline constexpr qint64 largestProduct = 1LL << 50;
qint64 priceFor(double quantity, qint64 unitPrice);
qint64 percentOf(qint64 amount, double percent);
qint64 shareOf(qint64 amount, double part, double whole);   // 0 of a whole that is 0
qint64 fullShareOf(qint64 amount, double part, double whole);   // not rounded but cut

QString paiseText(qint64 paise);                            // "12", "-0.50"
QString formatPaise(qint64 paise, const QString &symbol);   // "-₹12.50"
QString signedPaise(qint64 paise, const QString &symbol);   // what came or went: "+₹12.50", "−₹12.50", "₹0"
QString inr(qint64 paise, const QString &symbol, bool indian = true);   // in groups: "-₹12,34,567.89", or "$1,234,567"
std::optional<qint64> parsePaise(QString text);             // see plainNumber; nothing when it is no amount

QString currencySymbol(const QString &currency);            // "₹", or the code and a blank

// How the amounts of one bill are shown: abroad only the totals name the currency.
struct BillMoney {
    QString lineSymbol, totalSymbol;

    QString line(qint64 paise) const { return formatPaise(paise, lineSymbol); }
    QString total(qint64 paise) const { return formatPaise(paise, totalSymbol); }
};
BillMoney billMoney(const QString &currency);

inline constexpr double sameQuantity = 0.0005;               // those no further apart are the same
double round3(double quantity);
QString qtyText(double quantity);                           // "2", "1.5", "0.125"
QString numberText(double number);                          // a percentage as it was typed: "5", "1.84"
