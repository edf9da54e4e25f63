/*
 * Reads a place out of pasted or typed text. readMapText is the entry point: it asks coordinatesIn
 * for a position and isMapsLink whether the text can be kept as a link, and reports a problem only
 * when both fail. Everything works on the text alone; no link is opened.
 */
#include "features/customers/map_text.h"
#include <QRegularExpression>
#include <QUrl>
#include <cmath>

bool isMapsLink(const QString &text)
{
    // Anchored at both ends, so the whole host has to fit. The ending may hold a dot, as in
    // "co.in".
    static const QRegularExpression maps(QStringLiteral("\\Amaps\\.google\\.[a-z.]{2,6}\\z")), main(QStringLiteral("\\A(www\\.)?google\\.[a-z.]{2,6}\\z"));
    const QUrl link(text.trimmed());
    const QString host = link.host();
    // Hosts that serve more than maps count only with this path.
    const auto leadsToMaps = [&] { return link.path().startsWith(QLatin1String("/maps")); };
    return link.scheme() == QLatin1String("https")
        && (host == QLatin1String("maps.app.goo.gl") || (host == QLatin1String("goo.gl") && leadsToMaps()) || maps.match(host).hasMatch()
            || (main.match(host).hasMatch() && leadsToMaps()));
}

std::optional<LatLng> coordinatesIn(const QString &text)
{
    // Tried in this order, and the first usable pair wins: a link can hold both its marker and the
    // middle of its map, which may lie elsewhere. Each number needs decimals, so "12, 77" is not
    // taken for a place.
    static const QRegularExpression forms[] = {
        QRegularExpression(QStringLiteral("!3d(-?\\d{1,2}\\.\\d+)!4d(-?\\d{1,3}\\.\\d+)")),                                    // the marker of a link
        QRegularExpression(QStringLiteral("@(-?\\d{1,2}\\.\\d+),(-?\\d{1,3}\\.\\d+)")),                                        // the middle of its map
        QRegularExpression(QStringLiteral("[?&](?:q|query|ll|destination)=(-?\\d{1,2}\\.\\d+),\\s*(-?\\d{1,3}\\.\\d+)")),
        QRegularExpression(QStringLiteral("\\A(-?\\d{1,2}\\.\\d+)\\s*,\\s*(-?\\d{1,3}\\.\\d+)\\z")),                           // typed
    };
    // Decoded first, because a link may carry its comma as %2C, which the patterns wouldn't see.
    const QString readable = QUrl::fromPercentEncoding(text.trimmed().toUtf8());
    for (const QRegularExpression &form : forms) {
        const auto found = form.match(readable);
        const double lat = found.captured(1).toDouble(), lng = found.captured(2).toDouble();
        const bool isNowhere = lat == 0 && lng == 0;
        // The patterns admit 95.1 as a latitude, so the ranges are checked here. A pair that
        // fails, or is 0,0, lets the next form try. Rounding keeps six decimals: 12.97159876
        // becomes 12.971599.
        if (found.hasMatch() && !isNowhere && std::abs(lat) <= 90 && std::abs(lng) <= 180)
            return LatLng{std::round(lat * 1e6) / 1e6, std::round(lng * 1e6) / 1e6};
    }
    return std::nullopt;
}

MapReading readMapText(const QString &text)
{
    const QString typed = text.trimmed();
    if (typed.isEmpty())
        return {};
    MapReading reading{.place = coordinatesIn(typed)};
    // A longer link is dropped, yet a place found in it remains. A short link without coordinates
    // is kept with no place.
    if (isMapsLink(typed) && typed.size() <= 300)            // as much as is kept of one
        reading.link = typed;
    if (!reading.link && !reading.place)
        reading.problem = QStringLiteral("Paste a Google Maps link, or type latitude, longitude");
    return reading;
}

QString pastedMapLink(const QString &text)
{
    // Takes everything up to the next white space, without checking that it leads to a map;
    // readMapText judges that.
    static const QRegularExpression link(QStringLiteral("https://\\S+"));
    const auto found = link.match(text);
    return found.hasMatch() ? found.captured() : text;
}
