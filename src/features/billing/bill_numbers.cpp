#include "features/billing/bill_numbers.h"
#include "core/business_day.h"
#include <algorithm>

namespace {

QString padded(qint64 number, int digits)
{
    return QString::number(number).rightJustified(digits, '0');
}

// The year, the month and the day of a bill: numbers may be counted in each of them. Last comes the year that it would be in
// if years began elsewhere: that may be changed at any time.
QStringList allPeriods(const NumberFormat &format, const QDateTime &time)
{
    const QString day = QString::number(businessDay(time, format.dayStartMinutes));
    const auto yearFrom = [date = time.date()](int month) { return financialYear(date, month); };      // years begin at midnight
    return {yearFrom(format.fyStartMonth), 'm' + day.left(6), 'd' + day, yearFrom(format.fyStartMonth == 1 ? 4 : 1)};
}

std::optional<QString> periodIn(const QStringList &periods, InvoiceReset reset)
{
    switch (reset) {
    case InvoiceReset::Never: return std::nullopt;
    case InvoiceReset::Yearly: return periods[0];
    case InvoiceReset::Monthly: return periods[1];
    case InvoiceReset::Daily: return periods[2];
    case InvoiceReset::Count: return QStringLiteral("n");
    }
    return std::nullopt;
}

}

// "2627" runs until March and "2727" from January: whoever changes when the year starts goes on with its numbers until the next one.
static bool overlap(const QString &one, const QString &other)
{
    const auto isCalendar = [](const QString &year) { return year.first(2) == year.last(2); };
    const bool areYears = one.size() == 4 && other.size() == 4 && isCalendar(one) != isCalendar(other);
    return areYears && std::max(one.first(2), other.first(2)) <= std::min(one.last(2), other.last(2));
}

qint64 PeriodCount::lastIn(const QString &which) const
{
    const auto known = reached.find(which);
    const qint64 last = std::max(known == reached.end() ? 0 : known->second, which == period ? number : 0);
    if (!period)
        return std::max(last, number);
    const bool isNext = which.size() == period->size() && which > *period && !overlap(which, *period);
    return last > 0 || isNext ? last : number;   // else the clock went back, or numbers were counted otherwise till now
}

void PeriodCount::give(qint64 next, const QString &which)
{
    if (period)
        raise(*period, number);              // which is all that earlier versions kept
    // Where it goes on from a number of another period, both have one count from here on. (Others that happen to stand there
    // only skip some numbers if the clock goes back to them.)
    if (lastIn(which) == number) {
        for (auto &[other, last] : reached)
            last = last == number ? std::max(last, next) : last;
    }
    number = next;
    period = which;
    raise(which, next);
}

void PeriodCount::raise(const QString &which, qint64 given)
{
    constexpr auto mostKept = 20;            // of a kind
    const auto isOfKind = [&which](const auto &entry) { return entry.first.size() == which.size(); };
    qint64 &last = reached[which];
    last = std::max(last, given);
    if (std::ranges::count_if(reached, isOfKind) > mostKept)
        reached.erase(std::ranges::find_if(reached, isOfKind));
}

std::map<QString, qint64> PeriodCount::readReached(const JsonObject &json)
{
    std::map<QString, qint64> reached;
    for (const auto &entry : json)
        reached[fromJsonText(entry.key())] = wholeOf(entry.value()).value_or(0);
    return reached;
}

JsonObject PeriodCount::reachedJson() const
{
    JsonObject json;
    for (const auto &[which, last] : reached)
        json[jsonText(which)] = last;
    return json;
}

std::optional<SeriesState> SeriesState::decode(const std::string &text)
{
    const JsonObject json = parseJsonObject(text);
    const auto letter = textAt(json, "l");
    if (!letter)
        return std::nullopt;
    return unlessMalformed([&] {
        return SeriesState{*letter, {maybeWhole(json, "n").value_or(0), maybeText(json, "fy"), PeriodCount::readReached(groupAt(json, "h"))}};
    });
}

std::string SeriesState::encode() const
{
    JsonObject json{{"l", jsonText(letter)}, {"n", count.number}};
    putText(json, "fy", count.period);
    if (!count.reached.empty())
        json["h"] = count.reachedJson();
    return writeJson(json);
}

void SeriesState::see(qint64 number, const NumberFormat &format, const QDateTime &time)
{
    for (const QString &period : allPeriods(format, time))
        count.raise(period, number);
    const bool counts = format.reset == InvoiceReset::Count, isOfRoundBefore = counts && number - count.number > format.resetAfter / 2;
    if (format.reset == InvoiceReset::Never || (counts && !isOfRoundBefore))
        count.number = std::max(count.number, number);
}

NextInvoice nextInvoice(const SeriesState &series, const NumberFormat &format, const QDateTime &time)
{
    const QStringList periods = allPeriods(format, time);
    const auto period = periodIn(periods, format.reset);
    SeriesState next = series;
    PeriodCount &count = next.count;
    const auto ofYear = count.reached.find(periods.first());
    qint64 last = ofYear == count.reached.end() ? count.number : std::max(count.number, ofYear->second);
    if (format.reset == InvoiceReset::Count) {
        last = count.period == period ? count.number : last;
        last = last < format.resetAfter ? last : 0;
    } else if (period) {
        last = count.lastIn(*period);
    }
    const qint64 number = last + 1;
    count.give(number, period.value_or(periods.first()));
    for (const QString &each : periods)
        count.raise(each, number);
    count.period = period ? period : series.count.period;
    return {.invoice = {.text = invoiceText(format.prefix, series.letter, number), .series = series.letter, .number = number}, .series = next};
}

std::optional<QString> invoicePeriod(const NumberFormat &format, const QDateTime &time)
{
    return periodIn(allPeriods(format, time), format.reset);
}

QString financialYear(QDate date, int firstMonth)
{
    const int start = date.year() - (date.month() < firstMonth ? 1 : 0);
    const int end = firstMonth == 1 ? start : start + 1;
    return padded(start % 100, 2) + padded(end % 100, 2);
}

QString invoiceText(const QString &prefix, const QString &letter, qint64 number)
{
    constexpr qsizetype longest = 16;   // by law
    const QString tail = (letter == u"A" ? QString() : letter + '/') + padded(number, 3);
    return prefix.left(std::max<qsizetype>(longest - tail.size(), 0)) + tail;
}

QString tokenText(const QString &prefix, qint64 number)
{
    return prefix + padded(number, 3);
}
