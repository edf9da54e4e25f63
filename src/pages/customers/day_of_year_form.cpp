/*
 * Holds a day, a month and perhaps a year while a person picks them, and answers with them packed
 * into one int. start() unpacks the given code, each setter changes one number and lets fit() pull
 * the day back into its month, and confirm() packs the result. A day of 0 means none is picked
 * yet, and a year of 0 that it isn't known.
 */
#include "pages/customers/day_of_year_form.h"
#include "core/clock.h"
#include "core/widgets/qml_type.h"
#include "pages/widgets/choices.h"
#include <QLocale>
#include <numeric>

Task<std::optional<int>> askDayOfYear(const QObject *page, QString title, int code)
{
    co_return co_await askForm<int>(page, "DayOfYearDialog", new DayOfYearForm(std::move(title), code));
}

void DayOfYearForm::start()
{
    m_today = providers().get<Clock>()->now().date();
    m_month = m_today.month();
    if (const auto day = DayOfYear::fromCode(m_code)) {
        m_month = day->month;
        m_year = day->year.value_or(0);
        m_day = day->day;
        fit();
    }
    emit changed();
}

QString DayOfYearForm::heading() const
{
    if (m_day == 0)
        return QStringLiteral("Pick a day");
    const QString text = QString::number(m_day) + ' ' + QLocale::c().monthName(m_month);
    return m_year ? text + ' ' + QString::number(m_year) : text;
}

int DayOfYearForm::days() const
{
    return QDate(m_year ? m_year : 2000, m_month, 1).daysInMonth();      // a 29 February has no year of its own
}

int DayOfYearForm::before() const
{
    // Qt counts Monday as 1, so a month that starts on a Sunday gives 7 - 1 = 6.
    return m_year ? QDate(m_year, m_month, 1).dayOfWeek() - 1 : 0;
}

int DayOfYearForm::today() const
{
    return m_month == m_today.month() && (m_year == 0 || m_year == m_today.year()) ? m_today.day() : 0;
}

void DayOfYearForm::fit()
{
    // 31 March moved to April becomes 30, and stays 30 on the way back. A day of 0 stays 0, so
    // changing the month picks nothing.
    m_day = std::min(m_day, days());
}

void DayOfYearForm::setDay(int day)
{
    m_day = day;
    fit();
    emit changed();
}

void DayOfYearForm::setMonth(int month)
{
    m_month = month;
    fit();
    emit changed();
}

void DayOfYearForm::setYear(int year)
{
    m_year = year;
    fit();
    emit changed();
}

void DayOfYearForm::step(int months)
{
    // January back by one is (1 - 1 - 1 + 12) % 12 + 1 = 12. The added 12 keeps the remainder from
    // going negative for steps down to -12.
    setMonth((m_month - 1 + months + 12) % 12 + 1);
}

QVariantList DayOfYearForm::months() const
{
    QList<int> all(12);
    std::iota(all.begin(), all.end(), 1);
    return choices(all, [](int month) { return QLocale::c().monthName(month); });
}

QVariantList DayOfYearForm::years() const
{
    QList<int> all{0};
    for (int year = m_today.year(); year >= 1900; --year)
        all << year;
    return choices(all, [](int year) { return year ? QString::number(year) : QStringLiteral("No year"); });
}

void DayOfYearForm::confirm()
{
    if (m_day > 0)
        emit answered(DayOfYear{.month = m_month, .day = m_day, .year = m_year ? std::optional(m_year) : std::nullopt}.code());
}

TILLORA_QML_TYPE("Tillora.Pages", DayOfYearForm)
#include "moc_day_of_year_form.cpp"
