/*
 * Puts the owner's figures into words: the title and body of the day's summary, and of three
 * check-ins for an owner who has been away. The functions work on the given figures alone and keep
 * no state. The bodies are joined from sentences that are left out when there is nothing to say,
 * with amounts, counts and comparisons written by the small helpers at the top.
 */
#include "features/home/summary_texts.h"
#include "core/business_day.h"
#include "core/money/money.h"
#include "features/home/owner_summary.h"
#include <QLocale>
#include <cmath>

// Quantities of dishes: "9", "2.5".
static QString quantityText(double quantity)
{
    // Whole numbers get no decimals and others get one, so 2.96 becomes "3.0".
    return QString::number(quantity, 'f', quantity == std::trunc(quantity) ? 0 : 1);
}

QString counted(qint64 count, const QString &noun)
{
    return QString::number(count) + ' ' + noun + (count == 1 ? "" : "s");
}

QString wholeMoney(qint64 paise, const QString &symbol)
{
    QString digits = QString::number(shareOf(std::abs(paise), 1, 100));
    const qsizetype group = symbol == u"₹" ? 2 : 3;      // after the first three digits from the right
    // Goes from right to left, so that a comma put in doesn't move the places still to come. With
    // ₹, 1234568 gets one at 4 and one at 2: "12,34,568". The sign is added afterwards and stands
    // before the symbol.
    for (qsizetype at = digits.size() - 3; at > 0; at -= group)
        digits.insert(at, ',');
    return (paise < 0 ? "-" : "") + symbol + digits;
}

QString changeText(qint64 today, std::optional<qint64> lastWeek, QDate date)
{
    // Without sales a week ago there is nothing to divide by, and a negative base would turn the
    // direction round.
    if (lastWeek.value_or(0) <= 0)
        return {};
    // 11,200 after 10,000 gives 1,200 × 100 / 10,000 = 12, so "up 12%". Less than half a percent
    // either way rounds to 0 and reads as "same".
    const qint64 percent = qRound64(double(today - *lastWeek) * 100 / double(*lastWeek));
    // Today's date will do, as the weekday a week ago has the same name. The C locale keeps it
    // English like the rest of the sentence.
    const QString day = QLocale::c().toString(date, u"ddd");
    if (percent == 0)
        return " · same as last " + day;
    return QStringLiteral(" · %1 %2% on last %3").arg(percent > 0 ? "up" : "down", QString::number(std::abs(percent)), day);
}

QString summaryTitle(const OwnerFigures &figures)
{
    return figures.restaurant + " today: " + wholeMoney(figures.today.netSales, figures.symbol);
}

QString summaryBody(const OwnerFigures &figures, const QDateTime &asOf)
{
    const SalesSummary &today = figures.today;
    // The comparison is of net sales, though it stands after the average.
    QStringList sentences{counted(today.bills, "bill") + " · avg " + wholeMoney(today.average(), figures.symbol)
                          + changeText(today.netSales, figures.lastWeek, dayDate(figures.day)) + '.'};
    if (!today.items.isEmpty())
        sentences << "Best seller: " + today.items.front().name + " (" + quantityText(today.items.front().qty) + ").";
    if (today.unpaidBills > 0)
        sentences << counted(today.unpaidBills, "bill") + " unpaid (" + wholeMoney(today.unpaidValue, figures.symbol) + ").";
    if (figures.lowStock > 0)
        sentences << counted(figures.lowStock, "item") + " low on stock.";
    if (!figures.isClosed)
        sentences << "Day not closed yet.";
    if (asOf.isValid())
        sentences << "As of " + timeText(asOf.toMSecsSinceEpoch()) + '.';
    return sentences.join(' ');
}

QString checkInTitle(const OwnerFigures &figures, int which)
{
    if (which == 0)
        return "Check in on " + figures.restaurant;
    if (which == 2)
        return QStringLiteral("It's been a week");
    // Left for the check-in between the other two: unpaid bills of the week go before the general
    // line.
    return figures.week.unpaidBills > 0 ? counted(figures.week.unpaidBills, "bill") + " still unpaid" : figures.restaurant + "'s sales are waiting";
}

QString checkInBody(const OwnerFigures &figures, int which, int days)
{
    const SalesSummary &week = figures.week;
    const QString away = QStringLiteral("You haven't opened Tillora for %1 days. ").arg(days);
    // The number of days is mentioned only where the week offers no figure to show: no bills here,
    // or none unpaid further down.
    if (which == 0 && week.bills == 0)
        return away + "Open it to sync and see today's sales.";
    if (which == 0)
        return "Last 7 days: " + wholeMoney(week.netSales, figures.symbol) + " from " + counted(week.bills, "bill") + '.'
               + (week.items.isEmpty() ? QString() : " Best seller: " + week.items.front().name + '.') + " Open Tillora to see today's sales.";
    if (which == 2)
        return "Your staff's bills keep syncing to the cloud. Open Tillora to catch up on " + figures.restaurant + "'s week.";
    if (week.unpaidBills == 0)
        return away + "Open it to sync bills and see how the week went.";
    return wholeMoney(week.unpaidValue, figures.symbol) + " is waiting to be collected at " + figures.restaurant + ". Open Tillora to follow up.";
}
