/*
 * Turns minutes after midnight into text, and typed text back into minutes. What is typed must fit
 * one pattern and the ranges of a clock; an hour that could be in either half of the day is
 * settled by a nearby time.
 */
#include "core/time_of_day.h"
#include <QRegularExpression>
#include <algorithm>
#include <cstdlib>

namespace {

constexpr int noon = 720, day = 1440;

int apart(int first, int second)   // on the clock's face
{
    // 1430 and 10 differ by 1420, but are only 20 apart across midnight.
    const int minutes = std::abs(first - second) % day;
    return std::min(minutes, day - minutes);
}

}

QString timeOfDay(int minutes, Hours hours)
{
    const int hour = minutes / 60 % 24;
    const QString ending = QStringLiteral(":%1").arg(minutes % 60, 2, 10, QLatin1Char('0'));
    if (hours == Hours::TwentyFour)
        return QStringLiteral("%1").arg(hour, 2, 10, QLatin1Char('0')) + ending;
    return QString::number(hour % 12 == 0 ? 12 : hour % 12) + ending + (hour < 12 ? " AM" : " PM");
}

std::optional<int> typedTimeOfDay(const QString &typed, int before, Hours hours)
{
    // In "930" the hour first takes 93, then gives a digit back so that the minutes get their two:
    // 9 and 30.
    static const QRegularExpression form(QStringLiteral("^(\\d{1,2})[:. ]?(\\d{2})?\\s*(?:([ap])\\.?m?\\.?)?\\z"));
    const QRegularExpressionMatch match = form.match(typed.trimmed().toLower());
    const int hour = match.captured(1).toInt(), minute = match.captured(2).toInt();
    const QString half = match.captured(3);
    if (!match.hasMatch() || hour > 23 || minute > 59 || (!half.isEmpty() && (hour == 0 || hour > 12)))
        return std::nullopt;
    // The remainder turns 12 into 0, so 12 am is 0 and 12 pm is 720.
    const int spoken = hour * 60 + minute, early = hour % 12 * 60 + minute, late = early + noon;
    if (!half.isEmpty())
        return half == u"p" ? late : early;
    if (hours == Hours::TwentyFour || hour == 0 || hour > 12)
        return spoken;
    // For "9" with 1200 before, 540 is 660 away and 1260 only 60, so it is 1260. A tie goes to the
    // later half.
    return apart(early, before) < apart(late, before) ? early : late;
}
