/*
 * Reads and writes the ways a host is described: the stored pairing, the code to scan and the
 * advert on the network. It also ranks addresses, both to offer this device's own and to choose
 * where to reach a host. When a paired host has moved, `movedHost` finds it again among the
 * adverts by restaurant and fingerprint.
 */
#include "features/lan/pairing.h"
#include "features/lan/lan_messages.h"
#include <QHostInfo>
#include <QNetworkInterface>
#include <QRegularExpression>
#include <algorithm>

namespace {

// In UTF-16 units, so a name takes at most 120 bytes of UTF-8.
constexpr int longestName = 40;

bool isIPv4(const QString &address)
{
    // Checks the form only. `\z`, unlike `$`, doesn't let a line break through at the end.
    static const QRegularExpression form(QStringLiteral(R"(^\d{1,3}(\.\d{1,3}){3}\z)"), QRegularExpression::DontCaptureOption);
    return form.match(address).hasMatch();
}

bool isPort(int port)
{
    // This also turns down text that is no number, for which `toInt` gives 0.
    return port >= 1 && port <= 65535;
}

QStringList bestFirst(const QStringList &addresses, const QStringList &beginnings)
{
    QStringList best;
    for (const QString &beginning : beginnings + QStringList{QString()}) {
        for (const QString &address : addresses) {
            if (address.startsWith(beginning) && !best.contains(address))
                best << address;
        }
    }
    return best;
}

bool isPrivate(const QString &address)
{
    const QStringList parts = address.split('.');
    if (parts.size() != 4 || !isIPv4(address))
        return false;
    const int first = parts[0].toInt(), second = parts[1].toInt();
    return first == 10 || (first == 192 && second == 168) || (first == 172 && second >= 16 && second <= 31);
}

}

std::optional<LanPairing> LanPairing::fromJson(const JsonObject &json)
{
    const auto host = textAt(json, "h"), restaurantId = textAt(json, "rid"), key = textAt(json, "k");
    const auto port = wholeAt(json, "p");
    if (!host || !port || !restaurantId || !key)
        return std::nullopt;
    return LanPairing{*host, int(*port), *restaurantId, *key, flagAt(json, "tls")};
}

JsonObject LanPairing::toJson() const
{
    JsonObject json{{"h", jsonText(host)}, {"p", port}, {"rid", jsonText(restaurantId)}, {"k", jsonText(key)}};
    putFlag(json, "tls", isOfTls);
    return json;
}

std::optional<LanPairing> LanPairing::decode(const QString &code)
{
    const QStringList parts = code.trimmed().split(':');
    if (parts.size() != 5 || parts[0] != u"tilan" || !isIPv4(parts[1]) || !isPort(parts[2].toInt()) || parts[3].isEmpty() || parts[4].size() < 12)
        return std::nullopt;
    return LanPairing{.host = parts[1], .port = parts[2].toInt(), .restaurantId = parts[3], .key = parts[4]};
}

QString LanPairing::encode() const
{
    // Has no place for `isOfTls`, so a scanned code doesn't carry it.
    return QStringList{"tilan", host, QString::number(port), restaurantId, key}.join(':');
}

std::optional<LanAdvert> LanAdvert::fromTexts(const QMap<QString, QString> &texts, const QStringList &addresses, int port)
{
    static const QRegularExpression form(QStringLiteral("^[0-9a-f]{8}\\z"));
    const QString restaurantId = texts["rid"], fingerprint = texts["fp"];
    const auto address = pickIPv4(addresses);
    // Missing texts read as empty and a missing version as 0, so they fail here. The names may be
    // missing; `label` copes with that.
    if (restaurantId.isEmpty() || restaurantId.size() > 64 || !form.match(fingerprint).hasMatch() || texts["v"].toInt() != lanVersion || !address || !isPort(port))
        return std::nullopt;
    return LanAdvert{restaurantId, fingerprint, texts["name"], texts["dn"], *address, port};
}

QMap<QString, QString> LanAdvert::toTexts() const
{
    return {{"rid", restaurantId}, {"fp", fingerprint}, {"name", name.left(longestName)}, {"dn", deviceName.left(longestName)}, {"v", QString::number(lanVersion)}};
}

QString LanAdvert::label() const
{
    QStringList parts{name, deviceName};
    parts.removeAll(QString());
    return parts.isEmpty() ? QStringLiteral("Tillora host") : parts.join(QStringLiteral(" · "));
}

// Leaves out link-local and loopback addresses, at which another device can't be reached. Unlike
// `privateIPv4` it accepts public ones, but ranks them last.
std::optional<QString> pickIPv4(const QStringList &addresses)
{
    QStringList usable;
    std::ranges::copy_if(addresses, std::back_inserter(usable), [](const QString &address) {
        return isIPv4(address) && !address.startsWith(u"169.254.") && !address.startsWith(u"127.");
    });
    return usable.isEmpty() ? std::nullopt : std::optional(bestFirst(usable, {"192.168.", "10.", "172."}).first());
}

QString placeOf(const QString &address, int port)
{
    return address + ':' + QString::number(port);
}

std::optional<LanAdvert> movedHost(const QList<LanAdvert> &found, const LanPairing &pairing, const QStringList &inVain)
{
    QList<LanAdvert> candidates;
    std::ranges::copy_if(found, std::back_inserter(candidates), [&](const LanAdvert &advert) {
        return advert.restaurantId == pairing.restaurantId && advert.fingerprint == lanFingerprint(pairing.key) && !advert.address.isEmpty()
               && !inVain.contains(placeOf(advert.address, advert.port));
    });
    // A place tried in vain is no candidate any more, so an advert that still names it doesn't
    // keep the pairing there.
    const bool isStillThere = std::ranges::any_of(candidates, [&](const LanAdvert &advert) { return advert.address == pairing.host && advert.port == pairing.port; });
    if (candidates.isEmpty() || isStillThere)
        return std::nullopt;
    // The lowest address as text, so the choice doesn't depend on the order in which hosts were
    // found.
    return *std::ranges::min_element(candidates, {}, &LanAdvert::address);
}

QStringList privateIPv4(const QStringList &addresses)
{
    QStringList ours;
    std::ranges::copy_if(addresses, std::back_inserter(ours), isPrivate);
    // Addresses in 172.16 to 172.31 match neither beginning and come last.
    return bestFirst(ours, {"192.168.", "10."});
}

QStringList lanAddresses()
{
    QStringList addresses;
    // IPv6 and loopback addresses are in here too; `isPrivate` drops them.
    for (const QHostAddress &address : QNetworkInterface::allAddresses())
        addresses << address.toString();
    return privateIPv4(addresses);
}

QString lanDeviceLabel()
{
    const QString name = QHostInfo::localHostName();
    return name.isEmpty() ? QStringLiteral("Computer") : name;
}
