/*
 * Reads the look of a restaurant's guest website out of its settings and holds the fixed lists
 * from which its parts are chosen. SiteDesign::of() settles the template first, because a design
 * without a cover of its own takes that template's. The lists are built on first use and handed
 * out by reference, so rows found in them stay valid. The colour functions cut "#rrggbb" apart by
 * position and check nothing themselves; of() lets a stored colour through only in that form.
 */
#include "features/website/site_design.h"
#include "features/account/account.h"
#include <QRegularExpression>
#include <algorithm>
#include <cmath>

namespace {

// Gives the linear light of one channel, from 0 to 1, as the sRGB formula for contrast wants it.
// The position is that of the channel's first digit: 1 for red, 3 for green, 5 for blue.
double lightOf(const QString &colour, int at)
{
    // Digits that aren't hexadecimal give 0, so a malformed colour counts as dark instead of
    // failing.
    const double part = colour.mid(at, 2).toInt(nullptr, 16) / 255.0;
    // Undoes the sRGB curve, which is straight near black. "80" is 128 / 255 = 0.502 and comes out
    // as about 0.216.
    return part <= 0.03928 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
}

// "spiceroute|https://…"
QList<SiteLink> linksIn(const Json *stored)
{
    QList<SiteLink> links;
    for (const Json &entry : elementsOf(stored)) {
        const QString text = anyText(&entry);
        // Only the first bar divides, so "a|b|c" becomes the name "a" and the address "b|c". An
        // entry without a bar is left out.
        if (const auto bar = text.indexOf('|'); bar >= 0)
            links.append({.name = text.first(bar), .address = text.sliced(bar + 1)});
    }
    return links;
}

QStringList textsIn(const Json *stored)
{
    QStringList texts;
    for (const Json &entry : elementsOf(stored))
        texts << anyText(&entry);
    return texts;
}

// An unknown key gets the first row, so the list may not be empty and its first row has to be a
// sensible default. The result points into the list, which must outlive it.
template <class Row>
const Row &rowWith(const QList<Row> &rows, const QString &key)
{
    const auto found = std::ranges::find(rows, key, &Row::key);
    return found == rows.end() ? rows.front() : *found;
}

}

const QList<SiteTemplate> &siteTemplates()
{
    // "classic" stands first because rowWith() falls back to it. The last text of a row is the key
    // of a banner in siteBanners().
    static const QList<SiteTemplate> all{{"classic", "Classic", "Clean cards", "brand"},
                                         {"bold", "Bold", "Name over the photo", "spice"},
                                         {"elegant", "Elegant", "Dark, fine dining", "night"},
                                         {"cafe", "Café", "Warm and round", "cafe"},
                                         {"minimal", "Minimal", "Plain list", "brand"}};
    return all;
}

const QStringList &siteColours()
{
    // In lower case, as of() makes the stored colours, so that the two compare equal as text. The
    // first is the default of SiteDesign.
    static const QStringList all{"#089949", "#0e8c8c", "#1f5fd1", "#6b3fd1", "#c2185b", "#d62828", "#e8710a", "#b8860b", "#7a4b2a", "#1b1b1b"};
    return all;
}

const QList<SiteBanner> &siteBanners()
{
    // "brand" has to be first and without colours: bannerColours() falls back to it and takes the
    // empty text as the sign to mix its own.
    static const QList<SiteBanner> all{{"brand", "Your colour"},
                                       {"spice", "Spice", "#5c1a0b", "#e8710a"},
                                       {"garden", "Garden", "#0b3d2a", "#3a9a5f"},
                                       {"night", "Night", "#0e1124", "#43306b"},
                                       {"cafe", "Coffee", "#2e1b10", "#a26a3f"},
                                       {"ocean", "Ocean", "#062a3d", "#11929a"},
                                       {"sunset", "Sunset", "#5a1840", "#f0874a"}};
    return all;
}

std::pair<QString, QString> bannerColours(const QString &cover, const QString &colour)
{
    // The key of an own photo is no banner's, so it ends at "brand" too and gives the restaurant's
    // colour.
    const SiteBanner &banner = rowWith(siteBanners(), cover);
    if (!banner.from.isEmpty())
        return {banner.from, banner.to};
    QString dark = QStringLiteral("#");
    // Each channel is cut to 45 percent and rounded: "#089949" is 8, 153, 73, then 4, 69, 33,
    // which makes "#044521". Without the padding the 4 would be one digit and the colour too
    // short.
    for (const int at : {1, 3, 5})
        dark += QString::number(std::lround(colour.mid(at, 2).toInt(nullptr, 16) * 0.45), 16).rightJustified(2, '0');
    return {dark, colour};
}

QString inkOn(const QString &colour)
{
    // The weights add up to 1, so black gives 0 and white 1. "#e8710a" comes to about 0.29, below
    // the limit, and gets white ink.
    const double light = 0.2126 * lightOf(colour, 1) + 0.7152 * lightOf(colour, 3) + 0.0722 * lightOf(colour, 5);
    return light > 0.4 ? QStringLiteral("#14181a") : QStringLiteral("#ffffff");
}

const QList<SiteWord> &siteFacilities()
{
    static const QList<SiteWord> all{{"ac", "Air conditioned"}, {"wifi", "Free Wi-Fi"}, {"park", "Parking"}, {"valet", "Valet parking"},
                                     {"card", "Cards accepted"}, {"upi", "UPI accepted"}, {"pveg", "Pure veg"}, {"take", "Takeaway"},
                                     {"dlv", "Home delivery"}, {"out", "Outdoor seating"}, {"fam", "Family friendly"}, {"bar", "Bar"},
                                     {"live", "Live music"}, {"res", "Table booking"}, {"wc", "Wheelchair access"}, {"pet", "Pet friendly"},
                                     {"buf", "Buffet"}, {"kids", "Kids menu"}};
    return all;
}

const QList<SiteWord> &siteLinkKinds()
{
    // The keys double as the names under which of() looks for each page in "ws", so a new one must
    // differ from the names read there already, such as "t" or "wa".
    static const QList<SiteWord> all{{"zm", "Zomato", "https://www.zomato.com/your-place"},
                                     {"sw", "Swiggy", "https://www.swiggy.com/your-place"},
                                     {"ig", "Instagram", "@yourplace or a link"},
                                     {"fb", "Facebook", "https://www.facebook.com/yourplace"},
                                     {"yt", "YouTube", "https://www.youtube.com/@yourplace"},
                                     {"x", "X (Twitter)", "https://x.com/yourplace"},
                                     {"gm", "Google profile", "https://maps.app.goo.gl/…"}};
    return all;
}

QString normaliseSiteLink(const QString &kind, const QString &typed)
{
    static const QRegularExpression handle(QStringLiteral("\\A@?([A-Za-z0-9_.]{1,30})\\z"));
    const QString text = typed.trimmed();
    if (text.isEmpty())
        return {};
    if (const auto match = handle.match(text); kind == u"ig" && match.hasMatch())
        return "https://www.instagram.com/" + match.captured(1);
    if (text.startsWith(QLatin1String("https://"), Qt::CaseInsensitive))
        return text;
    return "https://" + (text.startsWith(QLatin1String("http://"), Qt::CaseInsensitive) ? text.sliced(7) : text);
}

SiteDesign SiteDesign::of(const Restaurant &restaurant)
{
    static const QRegularExpression colour(QStringLiteral("\\A#[0-9a-fA-F]{6}\\z"));
    const JsonObject &stored = groupAt(restaurant.settings, "ws");
    const auto text = [&stored](const char *key) { return textAt(stored, key).value_or(QString()); };
    const SiteTemplate &look = rowWith(siteTemplates(), text("t"));
    // Takes the key of the row found, not the stored text, so an unknown template is written as
    // "classic". The settings say what is hidden, hence the two negations. Colour and pages keep
    // their defaults until they are checked below.
    SiteDesign design{.look = look.key,
                      .cover = textAt(stored, "b").value_or(look.cover),
                      .photos = textsIn(stored.if_contains("g")),
                      .tagline = text("tg"),
                      .about = text("ab"),
                      .announcement = text("an"),
                      .wifiName = text("wn"),
                      .wifiPassword = text("wp"),
                      .chat = text("wa"),
                      .facilities = textsIn(stored.if_contains("fe")),
                      .links = linksIn(stored.if_contains("lk")),
                      .showsPopular = !flagAt(stored, "np"),
                      .showsMap = !flagAt(stored, "nm")};
    if (const QString own = text("c"); colour.match(own).hasMatch())
        design.colour = own.toLower();
    // Only kinds with a page get into the map, so a key that is there has a text.
    for (const SiteWord &kind : siteLinkKinds())
        if (const QString page = text(qPrintable(kind.key)); !page.isEmpty())
            design.pages[kind.key] = page;
    return design;
}
