/*
 * Checks the arithmetic on amounts in paise, held as qint64, and their way to text and back.
 * Products and shares round halves away from zero and stop at largestProduct instead of
 * overflowing. Writing must not depend on the device's locale, and reading gives nothing for text
 * that is no amount or doesn't fit.
 */
#include "core/money/money.h"
#include <QLocale>
#include <cmath>
#include <gtest/gtest.h>
#include <limits>

TEST(Money, MultipliesExactlyAndRoundsOnce)
{
    constexpr qint64 lowest = std::numeric_limits<qint64>::min();
    // 0.285 × 100 is 28.499999999999996 in doubles and would round to 28, so the decimal value
    // 28.5 has to be rounded, to 29. NAN counts as no quantity.
    struct { double quantity; qint64 unitPrice, price; } prices[] = {
        {1.5, 1999, 2999}, {0.5, 999, 500}, {-0.5, 999, -500}, {0.285, 100, 29}, {0.001, 499, 0}, {3, 0, 0},
        {1e300, 99900, largestProduct}, {1e300, -99900, -largestProduct}, {2, lowest, -largestProduct}, {NAN, 100, 0},
    };
    for (const auto &c : prices)
        EXPECT_EQ(priceFor(c.quantity, c.unitPrice), c.price) << c.quantity << " × " << c.unitPrice;

    struct { qint64 amount; double percent; qint64 part; } parts[] = {
        {1010, 2.5, 25}, {1000, 0.25, 3}, {-1000, 0.25, -3}, {2500, 1.14, 29}, {99999, 100, 99999}, {lowest, 100, -largestProduct},
    };
    for (const auto &c : parts)
        EXPECT_EQ(percentOf(c.amount, c.percent), c.part) << c.percent << " % of " << c.amount;

    EXPECT_EQ(shareOf(1099, 100, 110), 999);
    EXPECT_EQ(shareOf(7, 1, 2), 4);
    EXPECT_EQ(shareOf(-100, 2, 3), -67);
    // A share of a whole of zero is 0, not a division by zero.
    EXPECT_EQ(shareOf(100, 1, 0), 0);
    EXPECT_EQ(fullShareOf(100000, 2.3, 10000), 23);   // with doubles 22
    // A full share is rounded down: 19999 × 5 / 10000 is 9.9995 and gives 9.
    EXPECT_EQ(fullShareOf(19999, 5, 10000), 9);
}

TEST(Money, WritesAmounts)
{
    const QLocale before;
    QLocale::setDefault(QLocale("de_DE"));   // a bill reads the same on every device
    struct { qint64 paise; const char *symbol, *text; } cases[] = {
        {0, "", "0"}, {5, "", "0.05"}, {-50, "", "-0.50"}, {-250, "₹", "-₹2.50"}, {-300, "₹", "-₹3"}, {120075, "USD ", "USD 1200.75"},
        {std::numeric_limits<qint64>::min(), "₹", "-₹92233720368547758.08"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(formatPaise(c.paise, c.symbol), c.text);
    EXPECT_EQ(paiseText(-250), "-2.50");
    EXPECT_EQ(inr(-123456789, "₹") + ' ' + inr(100000000, "₹") + ' ' + inr(100000, "₹") + ' ' + inr(5, "₹"), "-₹12,34,567.89 ₹10,00,000 ₹1,000 ₹0.05");
    // With false the digits are grouped in threes, not in the Indian way.
    EXPECT_EQ(inr(123456700, "USD ", false) + ' ' + inr(12345600, "", false), "USD 1,234,567 123,456");
    QLocale::setDefault(before);

    EXPECT_EQ(billMoney("INR").line(1050) + ' ' + billMoney("INR").total(1050), "₹10.50 ₹10.50");
    EXPECT_EQ(billMoney("USD").line(1050) + ' ' + billMoney("USD").total(1050), "10.50 USD 10.50");
}

TEST(Money, ReadsAmounts)
{
    // A single comma before two digits is a decimal sign, so 12,50 is 1250 paise; before three
    // digits it groups, except after a lone 0. With a point or a second comma, commas only group.
    // The huge amount ends in 701056 because it passes through a double.
    struct { const char *text; std::optional<qint64> paise; } cases[] = {
        {"  1,234.5 ", 123450}, {"19.99", 1999}, {"0.125", 13}, {"-0.125", -13}, {"1,2,3", 12300}, {"1e3", 100000}, {".5", 50},
        {"12,50", 1250}, {"2,5", 250}, {"-1,200", -120000}, {"1,00,000", 10000000}, {"0,500", 50}, {"1,20.5", 12050},
        {"92233720368547000", 9223372036854701056}, {"92233720368547759", {}}, {"-1e300", {}}, {"1e999", {}}, {"inf", {}}, {"nan", {}},
        {"", {}}, {"abc", {}}, {"₹10", {}}, {"1 000", {}}, {"0x10", {}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(parsePaise(c.text), c.paise) << c.text;
}

TEST(Money, WritesQuantities)
{
    // At most three decimals remain, and what rounds to zero loses its minus sign.
    for (const auto &[quantity, text] : {std::pair(0.5, "0.5"), {2.0004, "2"}, {1.23456, "1.235"}, {100, "100"}, {-0.0001, "0"}, {-1.25, "-1.25"}})
        EXPECT_EQ(qtyText(quantity), text);
}
