/*
 * Builds request paths with ids percent-encoded: "a/b" becomes "a%2Fb", one segment.
 */
#include "core/network/paths.h"
#include <QUrl>

QString pathPart(const QString &text)
{
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

QString restaurantPath(const QString &restaurantId, const QString &what)
{
    return "/v1/restaurants/" + pathPart(restaurantId) + what;
}
