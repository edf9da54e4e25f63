/*
 * Strips typed text with one pattern of unwanted characters.
 */
#include "core/guest_text.h"
#include <QRegularExpression>

QString guestText(QString typed)
{
    // Tab and line feed lie between the ranges and stay; a carriage return goes, so "\r\n" becomes
    // "\n".
    static const QRegularExpression unfit(QStringLiteral("[\\x00-\\x08\\x0B-\\x1F\\x7F-\\x9F\\x{202A}-\\x{202E}\\x{2066}-\\x{2069}]"));
    return typed.remove(unfit);
}

std::optional<QString> guestText(std::optional<QString> typed)
{
    return typed ? std::optional(guestText(*std::move(typed))) : std::nullopt;
}
