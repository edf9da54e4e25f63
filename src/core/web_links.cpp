/*
 * Links are joined as they are, so free text has to pass through formText first.
 */
#include "core/web_links.h"
#include <QUrl>

QString formText(const QString &text)
{
    // A typed plus is %2B by now, so a + can only mean a space.
    return QString::fromLatin1(QUrl::toPercentEncoding(text).replace("%20", "+"));
}

QString mapsSearchLink(const QString &query)
{
    return "https://www.google.com/maps/search/?api=1&query=" + query;
}

QString mapsRouteLink(const QString &coordinates)
{
    return "https://www.google.com/maps/dir/?api=1&destination=" + coordinates + "&travelmode=two-wheeler";
}
