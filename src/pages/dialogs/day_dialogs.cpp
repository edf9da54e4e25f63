/*
 * Holds the state behind the dialogs that ask for a day or a period, and opens them through
 * askForm(). QML passes days as integer keys, which are turned into a QDate and checked against
 * the form's calendar before they count. An accepted day answers the day dialog at once, while a
 * period is only stored and waits for show().
 */
#include "pages/dialogs/day_dialogs.h"
#include "core/business_day.h"
#include "core/widgets/qml_type.h"

static QDate firstOf(const DayQuestion &question)
{
    // For a today of 17 May 2024 this gives 1 May 2021; the first of a month exists in each year,
    // so 29 February needs no care.
    return question.first.isValid() ? question.first : QDate(question.today.year() - 3, question.today.month(), 1);
}

DayForm::DayForm(DayQuestion question)
    : m_question(std::move(question)), m_calendar(firstOf(m_question), m_question.last, m_question.today, this)
{
}

QVariantList DayForm::quick() const
{
    static constexpr std::array past{std::pair("Today", 0), std::pair("Yesterday", -1), std::pair("A week ago", -7)};
    static constexpr std::array toCome{std::pair("Today", 0), std::pair("Tomorrow", 1), std::pair("In a week", 7)};
    QVariantList all;
    // Whether tomorrow can be chosen decides between the shortcuts ahead and those back.
    for (const auto &[text, days] : m_calendar.allows(m_question.today.addDays(1)) ? toCome : past) {
        const QDate day = m_question.today.addDays(days);
        all << QVariantMap{{"text", text}, {"day", dayKey(day)}, {"allowed", m_calendar.allows(day)}, {"caption", m_question.caption ? m_question.caption(day) : QString()}};
    }
    return all;
}

void DayForm::pick(int day)
{
    if (m_calendar.allows(dayDate(day)))
        emit answered(dayDate(day));
}

PeriodForm::PeriodForm(QDate today, std::optional<DateRange> before)
    : m_today(today), m_period(before.value_or(DateRange{today.addDays(-6), today})), m_calendar(QDate(2020, 1, 1), today, today, this)
{
}

QString PeriodForm::fromText() const { return dayLabel(m_period.first, m_today); }
QString PeriodForm::toText() const { return dayLabel(m_period.last, m_today); }

// Keeps first <= last: with 1 to 7 March stored, a start of 10 March gives 10 to 10 March.
void PeriodForm::setFrom(int day)
{
    set(dayDate(day), std::max(dayDate(day), m_period.last));
}

void PeriodForm::setTo(int day)
{
    set(std::min(dayDate(day), m_period.first), dayDate(day));
}

void PeriodForm::set(QDate from, QDate to)
{
    // If either end is out of range the old period stays whole, and nothing is signalled.
    if (!m_calendar.allows(from) || !m_calendar.allows(to))
        return;
    m_period = {from, to};
    emit changed();
}

Task<std::optional<QDate>> askForDay(const QObject *page, DayQuestion question)
{
    co_return co_await askForm<QDate>(page, "DayDialog", new DayForm(std::move(question)));
}

Task<std::optional<DateRange>> askForPeriod(const QObject *page, QDate today, std::optional<DateRange> before)
{
    co_return co_await askForm<DateRange>(page, "PeriodDialog", new PeriodForm(today, before));
}

TILLORA_QML_TYPE("Tillora.Pages", DayForm)
TILLORA_QML_TYPE("Tillora.Pages", PeriodForm)
#include "moc_day_dialogs.cpp"
