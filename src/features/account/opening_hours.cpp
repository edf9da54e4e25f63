/*
 * Turns the weekly hours in a restaurant's settings into minutes after midnight, back into texts
 * for storage, and into one line to show. dayFrom and dayText mirror each other on a day such as
 * "1100-2230", and a text of another form becomes a closed day. Indexes count from Monday
 * throughout; weekFrom changes only the order in which days are visited.
 */
#include "features/account/opening_hours.h"
#include <QLocale>
#include <QRegularExpression>
#include <algorithm>

namespace {

std::optional<DayHours> dayFrom(const QString &text)
{
    static const QRegularExpression form(QStringLiteral("^(\\d\\d)(\\d\\d)-(\\d\\d)(\\d\\d)\\z"));
    const QRegularExpressionMatch match = form.match(text);
    if (!match.hasMatch())
        return std::nullopt;
    // A group and the one after it are hours and minutes: 11 and 00 give 660, 22 and 30 give 1350.
    const auto time = [&match](int hour) { return match.captured(hour).toInt() * 60 + match.captured(hour + 1).toInt(); };
    return DayHours{time(1), time(3)};
}

QString dayText(const std::optional<DayHours> &day)
{
    const auto time = [](int minutes) { return QStringLiteral("%1%2").arg(minutes / 60, 2, 10, QLatin1Char('0')).arg(minutes % 60, 2, 10, QLatin1Char('0')); };
    return day ? time(day->opens) + '-' + time(day->closes) : QString();
}

}

std::optional<WeekHours> storedOpeningHours(const Restaurant &restaurant)
{
    const JsonArray *days = arrayAt(groupAt(restaurant.settings, "hr"), "wk");
    if (!days)
        return std::nullopt;
    WeekHours week;
    // A shorter stored list leaves the remaining days closed, and entries after the seventh are
    // ignored.
    for (size_t day = 0; day < std::min(week.size(), days->size()); ++day)
        week[day] = dayFrom(textOf((*days)[day]).value_or(QString()));
    return week;
}

JsonArray openingHoursJson(const WeekHours &week)
{
    QStringList days;
    for (const auto &day : week)
        days << dayText(day);
    return jsonTexts(days);
}

QString dayName(int day)
{
    return QLocale::c().standaloneDayName(day + 1);
}

std::array<int, 7> weekFrom(int firstDay)
{
    std::array<int, 7> days{0, 1, 2, 3, 4, 5, 6};
    // With firstDay 6 the order becomes 6, 0, 1, 2, 3, 4, 5.
    std::ranges::rotate(days, days.begin() + firstDay);
    return days;
}

QString openingHoursSummary(const WeekHours &week, int firstDay, Hours hours)
{
    const auto first = std::ranges::find_if(week, [](const auto &day) { return day.has_value(); });
    if (first == week.end())
        return QStringLiteral("Closed every day");
    // Closed days don't count as a difference, because they are named after the hours.
    const bool areAlike = std::ranges::all_of(week, [&first](const auto &day) { return !day || day == *first; });
    QString summary = areAlike ? timeOfDay((*first)->opens, hours) + " – " + timeOfDay((*first)->closes, hours) : QStringLiteral("Hours differ by day");
    QStringList closed;
    for (const int day : weekFrom(firstDay))
        if (!week[size_t(day)])
            closed << dayName(day);
    return closed.isEmpty() ? summary : summary + " · " + closed.join(", ") + " closed";
}
