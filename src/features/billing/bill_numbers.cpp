#include "features/billing/bill_numbers.h"
#include "features/money/business_day.h"

namespace {

QString padded(qint64 number, int digits)
{
    return QString::number(number).rightJustified(digits, '0');
}

}

std::optional<SeriesState> SeriesState::decode(const std::string &text)
{
    const JsonObject json = parseJsonObject(text);
    const auto letter = textAt(json, "l");
    if (!letter)
        return std::nullopt;
    return unlessMalformed([&] { return SeriesState{.letter = *letter, .number = maybeWhole(json, "n").value_or(0), .period = maybeText(json, "fy")}; });
}

std::string SeriesState::encode() const
{
    JsonObject json{{"l", jsonText(letter)}, {"n", number}};
    putText(json, "fy", period);
    return writeJson(json);
}

NextInvoice nextInvoice(const SeriesState &series, const NumberFormat &format, const QDateTime &time)
{
    const auto period = invoicePeriod(format, time);
    const bool goesOn = format.reset == InvoiceReset::Count ? series.number < format.resetAfter
                                                            : !period || !series.period || series.period == period;
    const qint64 number = (goesOn ? series.number : 0) + 1;
    return {
        .invoice = {.text = invoiceText(format.prefix, series.letter, number), .series = series.letter, .number = number},
        .series = {.letter = series.letter, .number = number, .period = period ? period : series.period},
    };
}

std::optional<QString> invoicePeriod(const NumberFormat &format, const QDateTime &time)
{
    const auto day = [&] { return QString::number(businessDay(time, format.dayStartMinutes)); };
    switch (format.reset) {
    case InvoiceReset::Never: return std::nullopt;
    case InvoiceReset::Yearly: return financialYear(time.date(), format.fyStartMonth);   // begins at midnight
    case InvoiceReset::Monthly: return 'm' + day().left(6);
    case InvoiceReset::Daily: return 'd' + day();
    case InvoiceReset::Count: return QStringLiteral("n");
    }
    return std::nullopt;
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
