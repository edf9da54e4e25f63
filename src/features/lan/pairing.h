#pragma once
// How devices find their host: by what it tells on the network, or by a code that is copied or scanned.
#include "core/json/json.h"
#include <QMap>

struct LanPairing {
    QString host;                                // its IPv4 address
    int port = 0;
    QString restaurantId, key;
    bool isOfTls = false;                        // this host encrypts

    static std::optional<LanPairing> fromJson(const JsonObject &json);
    JsonObject toJson() const;
    static std::optional<LanPairing> decode(const QString &code);
    QString encode() const;                      // "tilan:192.168.1.20:8790:…"
    bool operator==(const LanPairing &) const = default;
};

struct LanAdvert {
    static constexpr const char *serviceType = "_tillora._tcp";

    QString restaurantId, fingerprint, name, deviceName;
    QString address = {};                        // empty in the host's own
    int port = 0;

    static std::optional<LanAdvert> fromTexts(const QMap<QString, QString> &texts, const QStringList &addresses, int port);
    QMap<QString, QString> toTexts() const;
    QString serviceName() const { return "Tillora " + fingerprint; }
    QString label() const;
    bool operator==(const LanAdvert &) const = default;
};

QString placeOf(const QString &address, int port);
std::optional<QString> pickIPv4(const QStringList &addresses);                     // where others can reach it best
// Where the host of a pairing is now, if it has moved. Others can say that they are it: `inVain` are addresses where it wasn't.
std::optional<LanAdvert> movedHost(const QList<LanAdvert> &found, const LanPairing &pairing, const QStringList &inVain = {});

QStringList privateIPv4(const QStringList &addresses);                             // best first
QStringList lanAddresses();                                                        // this computer's
QString lanDeviceLabel();
