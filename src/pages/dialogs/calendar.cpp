/*
 * Lays out the months from m_first to m_today as grids of days and lets a day or a period be
 * chosen from them. Days travel to and from the page as whole numbers, and allows() checks each
 * picked one against both limits. DayForm answers as soon as an allowed day is picked; PeriodForm
 * gathers its two ends through set() and answers only in show().
 */
#include "pages/dialogs/calendar.h"
#include "core/widgets/qml_type.h"
#include "features/money/business_day.h"
#include <QLocale>

namespace {

int keyOf(QDate day)
{
    // An invalid date gives 0, as Qt returns 0 for each of its parts.
    return day.year() * 10000 + day.month() * 100 + day.day();
}

QDate startOfMonth(QDate day)
{
    return {day.year(), day.month(), 1};
}

}

int CalendarForm::monthOf(QDate day) const
{
    // Counts from the month of m_first, which is 0: from March 2023 to January 2026 it is 3 * 12 +
    // 1 - 3 = 34.
    return (day.year() - m_first.year()) * 12 + day.month() - m_first.month();
}

int CalendarForm::monthOf(int day) const
{
    return std::clamp(monthOf(dayDate(day)), 0, months() - 1);
}

QString CalendarForm::titleOf(int month) const
{
    return QLocale::c().toString(startOfMonth(m_first).addMonths(month), QStringLiteral("MMMM yyyy"));
}

QVariantList CalendarForm::daysOf(int month) const
{
    // dayOfWeek() is 1 for Monday. January 2026 starts on a Thursday, 4, so the grid goes back 3
    // days to 29 December.
    const QDate start = startOfMonth(m_first).addMonths(month), monday = start.addDays(1 - start.dayOfWeek());
    QVariantList days;
    // At most 6 days come before the first and 31 follow, 37 in all, so 42 cells hold any month.
    for (int i = 0; i < 42; ++i) {
        const QDate day = monday.addDays(i);
        const bool inMonth = day.month() == start.month();
        days << QVariantMap{{"day", keyOf(day)}, {"number", inMonth ? day.day() : 0}, {"allowed", inMonth && allows(day)}, {"today", day == m_today}};
    }
    return days;
}

// Without a valid first day, a today of 15 March 2026 gives 1 March 2023. The base class is set up
// before m_question, so question is read before it is moved from.
DayForm::DayForm(DayQuestion question)
    : CalendarForm(question.first.isValid() ? question.first : startOfMonth(question.today).addYears(-3), question.today), m_question(std::move(question))
{
}

int DayForm::selected() const
{
    return keyOf(m_question.selected);
}

QVariantList DayForm::quick() const
{
    QVariantList all;
    for (const auto &[text, before] : {std::pair("Today", 0), std::pair("Yesterday", 1), std::pair("A week ago", 7)}) {
        const QDate day = m_today.addDays(-before);
        all << QVariantMap{{"text", text}, {"day", keyOf(day)}, {"allowed", allows(day)}, {"caption", m_question.caption ? m_question.caption(day) : QString()}};
    }
    return all;
}

void DayForm::pick(int day)
{
    if (allows(dayDate(day)))
        emit answered(dayDate(day));
}

// Without an earlier period it offers seven days, today and the six before it.
PeriodForm::PeriodForm(QDate today, std::optional<Period> before)
    : CalendarForm(QDate(2020, 1, 1), today), m_period(before.value_or(Period(today.addDays(-6), today)))
{
}

int PeriodForm::from() const { return keyOf(m_period.first); }
int PeriodForm::to() const { return keyOf(m_period.second); }
QString PeriodForm::fromText() const { return dayLabel(m_period.first, m_today); }
QString PeriodForm::toText() const { return dayLabel(m_period.second, m_today); }

// With 5 to 10 chosen, a start of 20 gives 20 to 20; in setTo(), an end of 3 gives 3 to 3.
void PeriodForm::setFrom(int day)
{
    set(dayDate(day), std::max(dayDate(day), m_period.second));
}

void PeriodForm::setTo(int day)
{
    set(std::min(dayDate(day), m_period.first), dayDate(day));
}

void PeriodForm::set(QDate from, QDate to)
{
    // One end out of range refuses the whole change, and the old period stays.
    if (!allows(from) || !allows(to))
        return;
    m_period = {from, to};
    emit changed();
}

Task<std::optional<QDate>> askForDay(const QObject *page, DayQuestion question)
{
    co_return co_await askForm<QDate>(page, "DayDialog", new DayForm(std::move(question)));
}

Task<std::optional<Period>> askForPeriod(const QObject *page, QDate today, std::optional<Period> before)
{
    co_return co_await askForm<Period>(page, "PeriodDialog", new PeriodForm(today, before));
}

TILLORA_QML_TYPE("Tillora.Pages", DayForm)
TILLORA_QML_TYPE("Tillora.Pages", PeriodForm)
#include "moc_calendar.cpp"
