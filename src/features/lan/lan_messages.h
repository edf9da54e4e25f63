#pragma once
// What the devices of a restaurant say to each other on the local network: one JSON object a line.
#include "core/db/lan_item.h"
#include <QByteArray>
#include <vector>

inline constexpr quint16 lanPort = 8790;
inline constexpr int lanVersion = 1;
inline const QString hostsAnother = QStringLiteral("This host is for another restaurant.");   // now: its owner may come back to this one

QByteArray lanLine(const JsonObject &message);

// Puts together what arrives in pieces.
class LanReader {
public:
    explicit LanReader(qsizetype longestLine = 2'097'152) : longestLine(longestLine) {}   // bytes, of an unfinished one

    std::vector<JsonObject> read(const QByteArray &bytes);   // skips what is no message; throws JsonProblem at a line without end
    qsizetype longestLine;

private:
    QByteArray m_rest;
};

JsonObject lanMessage(const char *type, JsonObject more = {});
std::string lanText(const LanItem &item);
std::vector<QByteArray> lanLines(const char *type, const std::vector<std::string> &items, size_t mostInOne);   // as many as are needed, of their texts
std::vector<LanItem> itemsIn(const JsonObject &message);   // all that can be read
bool isLanItem(const LanItem &item);                       // of a kind that devices pass on

QString lanProof(const QString &key, const QString &nonce, const QString &restaurantId, const QString &device);   // that a device has the key
QString newNonce();
QString newLanKey();
QString lanFingerprint(const QString &key);                // tells a host's key without giving it away
