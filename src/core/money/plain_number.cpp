/*
 * Decides whether a comma in a typed number is a decimal point or separates thousands, and leaves
 * none behind.
 */
#include "core/money/plain_number.h"
#include <QRegularExpression>

QString plainNumber(QString typed)
{
    // A single comma with three digits after it separates thousands if the number before it
    // doesn't start with zero: "2,500" is 2500, but "0,500" is 0.500.
    static const QRegularExpression thousands(QStringLiteral("[1-9]\\d*,\\d{3}\\s*\\z"));
    const bool isPoint = typed.count(',') == 1 && !typed.contains('.') && !thousands.match(typed).hasMatch();
    return isPoint ? typed.replace(',', '.') : typed.remove(',');
}
