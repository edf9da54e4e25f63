/*
 * Turns the server's sums of stock movements into a report per item and into the texts that show
 * it. Rows are parsed first, then gathered by item id, where the type of movement decides which
 * total a row goes to and with which sign. Rounding and sorting come last, once all rows are in.
 * The figures and notes read only the finished report, so they rely on used and wasted being
 * positive for what left the stock.
 */
#include "features/inventory/stock_report.h"
#include "core/money/money.h"
#include "features/data/stock_move.h"
#include <QMap>
#include <algorithm>
#include <cmath>

namespace {

// Where a row counts, and with which sign: what bills used is shown as a plain number, though it left the stock.
void add(StockFlow &flow, const StockSum &row)
{
    const auto type = moveTypeFromCode(row.type);
    // An unknown type adds to no total, though the caller has already made a flow for its item.
    if (!type)
        return;
    using enum MoveType;
    // Production holds both directions: +5 of a gravy that was made counts as added, while -2 of
    // the tomato that went into it falls through to the used branch.
    const bool isMade = type == Production && row.qty > 0;
    if (isMade || type == StockIn || type == Open || type == Returned || type == TransferIn) {
        flow.purchasedValue += row.value;
    } else if (type == Sale || type == Voided || type == TransferOut || type == Production) {
        // Quantities that left are below 0, so subtracting them makes the total grow: a sale of -3
        // gives 3 used, and a voided row of +1 then brings it to 2.
        flow.used -= row.qty;
        flow.usedValue -= row.value;
        flow.isUsedWider |= type == TransferOut || type == Production;
    } else if (type == Waste) {
        flow.wasted -= row.qty;
        flow.wastedValue -= row.value;
    } else if (type == Adjust) {
        // The sign stays here, unlike for use and waste: below 0 means that a count found less
        // than expected.
        flow.variance += row.qty;
        flow.varianceValue += row.value;
    }
}

QString percentText(double part, double whole, int decimals)
{
    // The sign of the part is dropped, as the callers put it in words, and the whole must not be
    // 0. With -2 of 8 and one decimal: 25, times 10 is 250, rounded and divided again gives
    // "25.0%".
    const double scale = std::pow(10, decimals);
    return QString::number(std::round(std::abs(part) * 100 / whole * scale) / scale, 'f', decimals) + '%';
}

}

QString stockPeriodLabel(StockPeriod period)
{
    switch (period) {
    case StockPeriod::Week: return QStringLiteral("Last 7 days");
    case StockPeriod::Month: return QStringLiteral("This month");
    case StockPeriod::LastMonth: return QStringLiteral("Last month");
    case StockPeriod::Days30: return QStringLiteral("Last 30 days");
    }
    return {};
}

StockRange stockRange(StockPeriod period, QDate today)
{
    const QDate month(today.year(), today.month(), 1);
    // Both ends are local midnights worked out from their own dates, so a day on which the clocks
    // change still counts in full.
    const auto range = [](QDate from, QDate to) { return StockRange{from.startOfDay().toMSecsSinceEpoch(), to.startOfDay().toMSecsSinceEpoch()}; };
    switch (period) {
    // Today is one of the seven days: on the 10th this runs from the 4th up to, but not including,
    // the 11th.
    case StockPeriod::Week: return range(today.addDays(-6), today.addDays(1));
    case StockPeriod::Month: return range(month, today.addDays(1));
    // Ends where this month begins, so the two don't overlap. In January it starts on 1 December
    // of the year before.
    case StockPeriod::LastMonth: return range(month.addMonths(-1), month);
    case StockPeriod::Days30: return range(today.addDays(-29), today.addDays(1));
    }
    return {};
}

std::optional<StockSum> StockSum::fromRow(const JsonArray &row)
{
    // A row without its type or item id can't be placed and is refused. The other cells may be
    // missing or of another kind and become 0 or empty.
    if (row.size() < 7 || !textOf(row[0]) || !textOf(row[1]))
        return std::nullopt;
    return StockSum{.type = *textOf(row[0]), .itemId = *textOf(row[1]), .reason = textOf(row[2]).value_or(QString()), .qty = numberOf(row[3]).value_or(0),
                    .value = wholeOf(row[4]).value_or(0), .name = textOf(row[5]).value_or(QString()), .unit = textOf(row[6]).value_or(QString())};
}

StockReport StockReport::of(const QList<StockSum> &rows)
{
    QMap<QString, StockFlow> flows;
    QMap<QString, qint64> reasons;
    for (const StockSum &row : rows) {
        StockFlow &flow = flows[row.itemId];
        // The last row with a name decides both name and unit. The id stands in only while no row
        // has brought a name, and a later one replaces it.
        if (!row.name.isEmpty()) {
            flow.name = row.name;
            flow.unit = row.unit;
        } else if (flow.name.isEmpty()) {
            flow.name = row.itemId;
        }
        add(flow, row);
        // Waste is also added up by reason, over all items. Rows without a reason go under the
        // code of Other, and the value is subtracted because it is below 0 for what left.
        if (row.type == moveTypeCode(MoveType::Waste))
            reasons[row.reason.isEmpty() ? wasteReasonCode(WasteReason::Other) : row.reason] -= row.value;
    }
    StockReport report{.flows = flows.values()};
    // Rounded only after adding up, so that the small errors of floating point sums neither show
    // nor make a variance of 0 look like a difference in varianceItems.
    for (StockFlow &flow : report.flows) {
        flow.used = round3(flow.used);
        flow.wasted = round3(flow.wasted);
        flow.variance = round3(flow.variance);
    }
    std::ranges::sort(report.flows, {}, [](const StockFlow &flow) { return flow.name.toLower(); });
    for (const auto &[code, value] : reasons.asKeyValueRange())
        report.reasons.append({code, value});
    const auto isOther = [](const StockSum &row) {
        const auto type = moveTypeFromCode(row.type);
        return type == MoveType::Production || type == MoveType::TransferIn || type == MoveType::TransferOut;
    };
    // Asks the rows rather than the flows, since stock that came from another outlet sets no flag
    // on its flow.
    report.isWider = std::ranges::any_of(rows, isOther);
    std::ranges::sort(report.reasons, std::greater(), [](const auto &reason) { return reason.second; });
    return report;
}

QList<StockFlow> StockReport::wasteItems() const
{
    QList<StockFlow> items = flows;
    items.removeIf([](const StockFlow &flow) { return flow.wasted <= 0; });
    std::ranges::sort(items, std::greater(), &StockFlow::wastedValue);
    return items;
}

QList<StockFlow> StockReport::varianceItems() const
{
    QList<StockFlow> items = flows;
    items.removeIf([](const StockFlow &flow) { return flow.variance == 0; });
    // Ascending order puts the most negative value first, which is the largest loss.
    std::ranges::sort(items, {}, &StockFlow::varianceValue);
    return items;
}

qint64 StockReport::sum(qint64 StockFlow::*value) const
{
    qint64 total = 0;
    for (const StockFlow &flow : flows)
        total += flow.*value;
    return total;
}

QString wasteReasonText(const QString &code)
{
    const auto reason = wasteReasonFromCode(code);
    return reason ? wasteReasonLabel(*reason) : code;
}

QList<StockFigure> stockFigures(const StockReport &report, const QString &symbol)
{
    // Used and wasted are negated below because the report keeps them positive for what left the
    // stock. The share of waste needs stock added above 0, as it divides by it: 500 wasted of
    // 10000 added gives "5.0% of stock added".
    const qint64 added = report.purchased(), wasted = report.wasted(), found = report.variance();
    return {{.label = QStringLiteral("Stock added"), .value = signedPaise(added, symbol),
             .caption = report.isWider ? QStringLiteral("Bought, made, from other outlets, and opening stock") : QStringLiteral("Bought, and opening stock")},
            {.label = report.isWider ? QStringLiteral("Used by bills, in production and sent to outlets") : QStringLiteral("Used by bills (from recipes)"), .value = signedPaise(-report.used(), symbol)},
            {.label = QStringLiteral("Wasted"), .value = signedPaise(-wasted, symbol),
             .caption = added > 0 ? percentText(double(wasted), double(added), 1) + " of stock added" : QString(), .lost = wasted > 0},
            {.label = QStringLiteral("Count differences"), .value = signedPaise(found, symbol),
             .caption = found < 0 ? QStringLiteral("Missing at stock counts: not billed, not recorded as waste")
                      : found > 0 ? QStringLiteral("More found than expected") : QString(),
             .lost = found < 0}};
}

QString wasteNote(const StockFlow &flow)
{
    return flow.used > 0 ? percentText(flow.wasted, flow.used, 0) + (flow.isUsedWider ? " of what was used" : " of what bills used") : QString();
}

QString varianceQty(const StockFlow &flow)
{
    // Only the plus has to be added; a negative number brings its own minus.
    return QLatin1String(flow.variance > 0 ? "+" : "") + qtyText(flow.variance);
}

QString varianceNote(const StockFlow &flow)
{
    const QString used = (flow.isUsedWider ? "used " : "bills used ") + qtyText(flow.used);
    // Without any use there is nothing to take a share of, so only the used quantity is shown.
    return flow.used > 0 ? used + QStringLiteral(" · ") + percentText(flow.variance, flow.used, 1) + (flow.variance >= 0 ? " extra" : " missing") : used;
}
