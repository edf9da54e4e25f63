#include "features/printing/slip_layout.h"
#include "core/time_of_day.h"
#include "features/printing/slip_text.h"
#include <QDateTime>

// Commas go in from the right, so those already set don't shift the next place. 12345650 gives
// "123456", then "123,456", then "1,23,456" with steps of two, and ".50" is added; with steps of
// three it stops at "123,456.50".
QString slipAmount(qint64 paise, bool isIndian)
{
    // Negating as unsigned also works for the lowest qint64, which has no positive counterpart.
    const quint64 amount = paise < 0 ? 0 - quint64(paise) : quint64(paise);
    QString units = QString::number(amount / 100);
    for (qsizetype place = units.size() - 3; place > 0; place -= isIndian ? 2 : 3)
        units.insert(place, ',');
    const QString rest = amount % 100 == 0 ? QString() : QStringLiteral(".%1").arg(amount % 100, 2, 10, QLatin1Char('0'));
    return (paise < 0 ? QStringLiteral("-") : QString()) + units + rest;
}

QString slipTotal(qint64 paise, const Restaurant &restaurant)
{
    return (restaurant.isIndia() ? QStringLiteral("Rs.") : restaurant.currencyCode() + ' ') + slipAmount(paise, restaurant.isIndia());
}

QString slipDay(qint64 seconds)
{
    return QDateTime::fromSecsSinceEpoch(seconds).toString(QStringLiteral("dd/MM/yyyy"));
}

QString slipTime(qint64 seconds)
{
    const QTime time = QDateTime::fromSecsSinceEpoch(seconds).time();
    return timeOfDay(time.hour() * 60 + time.minute());
}

QString slipDate(qint64 seconds)
{
    return slipDay(seconds) + ' ' + slipTime(seconds);
}

// The one in the sum is the blank that must stay between the two. If either is empty or they don't
// fit, each text that isn't empty goes on its own line.
void pairFit(EscPos &slip, const QString &left, const QString &right)
{
    const bool isPlain = !needsImage(left) && !needsImage(right);
    if (!left.isEmpty() && !right.isEmpty() && isPlain && ascii(left).size() + 1 + ascii(right).size() <= slip.lineChars())
        return slip.pair(left, right);
    for (const QString &text : {left, right}) {
        if (!text.isEmpty())
            slip.text(text);
    }
}

void pairsFit(EscPos &slip, const QStringList &texts)
{
    // With an odd number of texts, value() gives an empty right side for the last one, where an
    // index would be out of range.
    for (qsizetype i = 0; i < texts.size(); i += 2)
        pairFit(slip, texts[i], texts.value(i + 1));
}

// On a line of 32 characters a label of 10 leaves 22 for the value. With five or fewer left, label
// and value are printed as one text instead of a thin column.
void hang(EscPos &slip, const QString &label, const QString &value)
{
    constexpr int narrowest = 5;
    const qsizetype room = slip.lineChars() - label.size();
    if (needsImage(value) || room <= narrowest)
        return slip.text(label + value);
    QString start = label;
    for (const QString &line : wrap(ascii(value), room)) {
        slip.text(start + line);
        // After the first line, blanks as wide as the label take its place.
        start = QString(label.size(), u' ');
    }
}

void bigLine(EscPos &slip, const QString &text)
{
    // Double width halves the characters on a line: on paper of 48, up to 24 are printed large.
    const bool isLarge = !needsImage(text) && ascii(text).size() <= slip.paper().chars() / 2;
    slip.title(text, isLarge ? EscPos::Size{2, 2} : EscPos::Size{1, 1});
}
