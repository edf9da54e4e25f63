#pragma once
// How the restaurant's guest website looks, and what it tells guests: the settings' "ws".
#include "core/json/json.h"
#include <QMap>
#include <QStringList>

struct Restaurant;

struct SiteTemplate {
    QString key, name, detail, cover;        // cover: the one that it begins with
};
const QList<SiteTemplate> &siteTemplates();

const QStringList &siteColours();            // "#089949", the usual one first

struct SiteBanner {
    QString key, label, from = {}, to = {};  // "brand" follows the restaurant's colour
};
const QList<SiteBanner> &siteBanners();
std::pair<QString, QString> bannerColours(const QString &cover, const QString &colour);
QString inkOn(const QString &colour);        // in which a text can be read on it

struct SiteWord {
    QString key, label, hint = {};
};
const QList<SiteWord> &siteFacilities();
const QList<SiteWord> &siteLinkKinds();      // pages of the restaurant elsewhere

// Nothing for what is empty; a handle is one of Instagram (kind "ig").
QString normaliseSiteLink(const QString &kind, const QString &typed);

struct SiteLink {
    QString name, address;
    bool operator==(const SiteLink &) const = default;
};

struct SiteDesign {
    static constexpr int mostPhotos = 8, mostLinks = 8;

    QString look = QStringLiteral("classic"), colour = siteColours().front();
    QString cover = QStringLiteral("brand"); // of a banner, or the key of an own photo
    QStringList photos = {};                 // their keys
    QString tagline = {}, about = {}, announcement = {}, wifiName = {}, wifiPassword = {}, chat = {};
    QStringList facilities = {};             // in the order in which they were chosen
    QMap<QString, QString> pages = {};       // by siteLinkKinds()
    QList<SiteLink> links = {};
    bool showsPopular = true, showsMap = true;

    static SiteDesign of(const Restaurant &restaurant);
    bool hasOwnCover() const { return cover.startsWith(QLatin1String("m/")); }
    bool operator==(const SiteDesign &) const = default;
};
