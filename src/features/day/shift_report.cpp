/*
 * Prints the slip that a biller signs for a shift: sales, payments, then the cash from the opening
 * to what was counted. The lines of the cash block come from the figures, but the expected amount
 * is the one held in the shift and isn't added up here, so both have to be about the same stretch
 * of time for the slip to agree.
 */
#include "core/money/money.h"
#include "features/day/shifts.h"
#include "features/printing/escpos.h"
#include "features/reports/report_period.h"

static QString rupees(qint64 paise)
{
    return formatPaise(paise, QStringLiteral("Rs."));
}

static QString clockText(qint64 milliseconds)
{
    return QDateTime::fromMSecsSinceEpoch(milliseconds).toString(u"HH:mm");
}

void shiftReport(EscPos &slip, const QString &restaurantName, const Shift &shift, const ShiftFigures &figures, const AccountNames &nameOf)
{
    const auto boldPair = [&slip](const char *label, qint64 paise) {
        slip.bold(true);
        slip.pair(QLatin1String(label), rupees(paise));
        slip.bold(false);
    };
    const auto pairAboveZero = [&slip](const QString &label, qint64 paise) {
        if (paise > 0)
            slip.pair(label, rupees(paise));
    };
    const SalesSummary &sales = figures.sales;
    const qint64 expected = shift.expected.value_or(0);
    slip.title(restaurantName, {2, 2});
    slip.title(QStringLiteral("SHIFT REPORT"));
    slip.title(shift.billerName);
    // A shift still running is printed up to now. The date is its business day, so one over
    // midnight shows a single date before, say, 18:00 - 02:00.
    slip.title(QStringLiteral("%1  %2 - %3").arg(dmyText(shift.day), clockText(shift.startedAt), clockText(shift.endedAt.value_or(QDateTime::currentMSecsSinceEpoch()))));
    slip.rule();
    slip.pair(QStringLiteral("Bills"), QString::number(sales.bills));
    boldPair("NET SALES", sales.netSales);
    pairAboveZero(QStringLiteral("Unpaid (%1)").arg(sales.unpaidBills), sales.unpaidValue);
    pairAboveZero(QStringLiteral("Cancelled (%1)").arg(sales.voidedBills), sales.voidedValue);
    slip.rule();
    slip.text(QStringLiteral("PAYMENTS"));
    for (const auto &[account, paise] : sales.payments())
        slip.pair(nameOf(account), rupees(paise));
    slip.rule();
    slip.text(QStringLiteral("CASH"));
    slip.pair(QStringLiteral("Opening"), rupees(shift.opening));
    // The figure includes cash tips, which get a line of their own: 50000 with 2000 in tips prints
    // as 48000 and 2000.
    slip.pair(QStringLiteral("Cash on bills"), rupees(figures.cash - sales.cashTips));
    pairAboveZero(QStringLiteral("Cash tips"), sales.cashTips);
    if (figures.tipsPaidOut > 0)
        slip.pair(QStringLiteral("Tips paid out"), '-' + rupees(figures.tipsPaidOut));
    // Changed bills can go either way, so a negative amount is printed too.
    if (figures.changedBills != 0)
        slip.pair(figures.changedLabel(), rupees(figures.changedBills));
    boldPair("Cash expected", expected);
    if (shift.counted) {
        slip.pair(QStringLiteral("Cash counted"), rupees(*shift.counted));
        // Below 0 the drawer is short: 98000 counted against 100000 expected gives -2000.
        slip.pair(QStringLiteral("Difference"), rupees(*shift.counted - expected));
    }
    if (!shift.next.isEmpty())
        slip.pair(QStringLiteral("Handed over to"), shift.next);
    if (!shift.note.trimmed().isEmpty()) {
        slip.rule();
        slip.text(shift.note.trimmed());
    }
    slip.rule();
    slip.text(QStringLiteral("Signature: ____________________"));
    slip.feed(3);
    slip.cut();
}
