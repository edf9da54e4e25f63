/*
 * Turns shares and moments into what the cells show; the functions for dates and times share
 * localText() and differ in their format.
 */
#include "features/exports/sheet_cells.h"
#include "core/money/money.h"
#include <ctime>

// A hundred times as fast as QDateTime, for thousands of bills.
static QString localText(qint64 seconds, const char *format)
{
    const time_t time = seconds;
    tm local{};
    localtime_r(&time, &local);
    char text[32];
    return QString::fromLatin1(text, qsizetype(strftime(text, sizeof text, format, &local)));
}

// Asks for thousandths and divides by 10, which leaves one decimal: a third is 333, shown as 33.3.
double percentIn(qint64 part, qint64 whole) { return double(shareOf(part, 1000, double(whole))) / 10; }

QString dateAt(qint64 seconds) { return localText(seconds, "%d/%m/%Y"); }
QString timeAt(qint64 seconds) { return localText(seconds, "%H:%M"); }
QString momentAt(std::optional<qint64> seconds) { return seconds ? localText(*seconds, "%d/%m/%Y %H:%M") : QString(); }
