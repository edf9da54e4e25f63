/*
 * Checks how sums of stock moves become a report and then the figures shown to the user.
 * reportOf() builds a report from JSON rows and valuesOf() turns its figures into short strings.
 * The tests go from the period's limits through the place of each kind of move to the order of
 * losses and the signs of totals.
 */
#include "features/inventory/stock_report.h"
#include <gtest/gtest.h>

namespace {

// A row holds type, item, reason, quantity, value, name and unit. Rows that can't be read are
// skipped, so the others still count.
StockReport reportOf(std::string_view rows)
{
    const Json all = parseJson(rows).value();
    QList<StockSum> sums;
    for (const Json &row : all.as_array())
        if (const auto sum = StockSum::fromRow(row.as_array()))
            sums << *sum;
    return StockReport::of(sums);
}

// Appends "!" to a figure marked as a loss, then its caption if it has one.
QStringList valuesOf(const StockReport &report)
{
    QStringList values;
    for (const StockFigure &figure : stockFigures(report, "₹"))
        values << figure.value + (figure.lost ? "!" : "") + (figure.caption.isEmpty() ? "" : " " + figure.caption);
    return values;
}

}

TEST(StockReport, PeriodsGoFromMidnightToMidnight)
{
    // The end is the midnight after the last day. A week up to 3 March starts on 25 February,
    // seven days with today included, and the month before January falls in the previous year.
    const struct { StockPeriod period; QDate today, from, to; } cases[] = {
        {StockPeriod::Week, {2026, 3, 3}, {2026, 2, 25}, {2026, 3, 4}},
        {StockPeriod::Month, {2026, 3, 31}, {2026, 3, 1}, {2026, 4, 1}},
        {StockPeriod::LastMonth, {2026, 1, 9}, {2025, 12, 1}, {2026, 1, 1}},
        {StockPeriod::Days30, {2026, 3, 31}, {2026, 3, 2}, {2026, 4, 1}}};
    for (const auto &c : cases)
        EXPECT_EQ(stockRange(c.period, c.today), (StockRange{c.from.startOfDay().toMSecsSinceEpoch(), c.to.startOfDay().toMSecsSinceEpoch()})) << stockPeriodLabel(c.period).toStdString();
}

TEST(StockReport, EachKindOfMoveHasItsPlaceAndSign)
{
    // Purchases and count differences keep the sign of the move, while use and waste turn it
    // round: a sale of -2 is 2 used, and a void takes 2 off again. Production counts as bought
    // when positive and as used when negative. Kinds without a place add no figures, but their
    // item is still listed.
    const struct { const char *type; double qty; qint64 value; StockFlow flow; } cases[] = {
        {"in", 2, 500, {.purchasedValue = 500}},     {"open", 2, 500, {.purchasedValue = 500}},          {"ret", -2, -500, {.purchasedValue = -500}},
        {"xin", 2, 500, {.purchasedValue = 500}},    {"sale", -2, -500, {.used = 2, .usedValue = 500}},  {"void", 2, 500, {.used = -2, .usedValue = -500}},
        {"xout", -2, -500, {.used = 2, .usedValue = 500, .isUsedWider = true}}, {"waste", -2, -500, {.wasted = 2, .wastedValue = 500}}, {"adj", -2, -500, {.variance = -2, .varianceValue = -500}},
        {"prod", 2, 500, {.purchasedValue = 500}},   {"prod", -2, -500, {.used = 2, .usedValue = 500, .isUsedWider = true}},  {"staff", -2, -500, {}}, {"melted", -2, -500, {}}};
    for (const auto &c : cases) {
        StockFlow expected = c.flow;
        expected.name = "Milk";
        expected.unit = "l";
        const StockReport report = StockReport::of({{.type = c.type, .itemId = "m", .qty = c.qty, .value = c.value, .name = "Milk", .unit = "l"}});
        EXPECT_EQ(report.flows, QList{expected}) << c.type;
    }
}

TEST(StockReport, TheBiggestLossIsOnTop)
{
    // Losses are ordered by value: ghee 32000, milk about 6000, nameless 100, the last shown by
    // its id. The two broken rows at the end are dropped.
    const StockReport report = reportOf(R"([
        ["in","milk",null,100,600000,"Milk","l"], ["sale","milk",null,-8,-48000,"Milk","l"], ["waste","milk","spoiled",-1,-6000.9,"Milk","l"], ["adj","milk",null,-2,-12000,"Milk","l"],
        ["waste","ghee","",-0.5,-32000,"Ghee","kg"], ["adj","ghee",null,0.1,6400,"Ghee","kg"], ["waste","nameless","melted",-1,-100,null,null], ["adj","milk"], [7,"milk",null,1,1,"",""]])");
    ASSERT_EQ(report.reasons.size(), 3);
    EXPECT_EQ(wasteReasonText(report.reasons[0].first) + ' ' + wasteReasonText(report.reasons[1].first) + ' ' + wasteReasonText(report.reasons[2].first), "Other Spoiled melted");
    const QList<StockFlow> wasted = report.wasteItems(), differences = report.varianceItems();
    EXPECT_EQ(wasted[0].name + wasted[1].name + wasted[2].name, "GheeMilknameless");
    EXPECT_EQ(wasteNote(wasted[1]), "13% of what bills used") << "12.5 is rounded up";
    EXPECT_EQ(wasteNote(wasted[0]), "");
    // 2 missing against 8 used is 25%. Ghee has no use to compare with, so it gets no percentage.
    EXPECT_EQ(varianceQty(differences[0]) + ' ' + varianceNote(differences[0]), "-2 bills used 8 · 25.0% missing");
    EXPECT_EQ(varianceQty(differences[1]) + ' ' + varianceNote(differences[1]), "+0.1 bills used 0");
    const StockFlow gravy{.used = 8, .wasted = 1, .variance = -2, .isUsedWider = true};
    EXPECT_EQ(wasteNote(gravy) + ", " + varianceNote(gravy), "13% of what was used, used 8 · 25.0% missing") << "most of it went into the butter chicken's gravy";
    // Waste is 381 of 6000 added, about 6.35%. The differences -12000 and +6400 leave 56 missing.
    EXPECT_EQ(valuesOf(report), QStringList({"+₹6000 Bought, and opening stock", "−₹480", "−₹381! 6.4% of stock added", "−₹56! Missing at stock counts: not billed, not recorded as waste"}));
}

TEST(StockReport, SignsFollowTheTotals)
{
    EXPECT_EQ(valuesOf(reportOf("[]")), QStringList({"₹0 Bought, and opening stock", "₹0", "₹0", "₹0"}));
    // More was sent back than bought, and more given back than used.
    EXPECT_EQ(valuesOf(reportOf(R"([["ret","m",null,-1,-5000,"Milk","l"],["void","m",null,1,700,"Milk","l"],["waste","m",null,-1,-100,"Milk","l"],["adj","m",null,1,100,"Milk","l"]])")),
              QStringList({"−₹50 Bought, and opening stock", "+₹7", "−₹1!", "+₹1 More found than expected"}));
}
