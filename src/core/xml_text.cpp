/*
 * Escapes markup characters, then removes forbidden ones; tabs and line breaks stay.
 */
#include "core/xml_text.h"
#include <QRegularExpression>

QString xmlText(const QString &text)
{
    static const QRegularExpression unfit(QStringLiteral("[\\x00-\\x08\\x0B\\x0C\\x0E-\\x1F\\x{FFFE}\\x{FFFF}]"));
    return text.toHtmlEscaped().remove(unfit);
}
