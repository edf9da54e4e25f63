/*
 * Reads single fields of a request and either returns them in a checked form or throws a 400 whose
 * message people can read, so callers need no checks of their own.
 */
#include "cloud/calls/input.h"
#include "core/errors/errors.h"
#include <QRegularExpression>

namespace cloud {

// Anchored, so the whole text must fit and not just a piece of it.
static QString matching(const char *pattern, const QString &text, const char *problem)
{
    if (!QRegularExpression(QRegularExpression::anchoredPattern(pattern)).match(text).hasMatch())
        throw ApiException(400, "invalid-input", problem);
    return text;
}

// Takes 7 to 15 digits without a plus or a leading zero.
QString phoneIn(const JsonObject &body, std::string_view key)
{
    return matching("[1-9][0-9]{6,14}", needText(body, key), "That mobile number doesn't look right. Please check it.");
}

QString emailIn(const JsonObject &body, std::string_view key)
{
    // Trimmed and put in lower case before the check, so one address has one form wherever it is
    // compared.
    return matching("[^\\s@]+@[^\\s@]+\\.[^\\s@]{2,}", needText(body, key).trimmed().toLower(), "Enter a valid email address");
}

QString upiIn(const JsonObject &body, std::string_view key)
{
    return matching("[a-zA-Z0-9._-]{2,256}@[a-zA-Z][a-zA-Z0-9.-]{1,63}", needText(body, key), "This is not a UPI ID.");
}

QString panIn(const JsonObject &body, std::string_view key)
{
    return matching("[A-Z]{5}[0-9]{4}[A-Z]", needText(body, key), "This is not a PAN.");
}

QString nameIn(const JsonObject &body, std::string_view key, const char *empty)
{
    const QString name = needText(body, key).trimmed();
    if (name.isEmpty())
        throw ApiException(400, "invalid-input", empty);
    return name;
}

}
