/*
 * Turns messages into lines of JSON and back, and makes the keys, nonces and proofs that they
 * carry. Both ends have to compute proofs and fingerprints in exactly the same way, or no device
 * gets in.
 */
#include "features/lan/lan_messages.h"
#include "features/account/document_kinds.h"
#include <QMessageAuthenticationCode>
#include <QRandomGenerator>

static constexpr size_t most = 262'144;   // bytes of items in one message

QByteArray lanLine(const JsonObject &message)
{
    return QByteArray::fromStdString(writeJson(message)) + '\n';
}

std::vector<JsonObject> LanReader::read(const QByteArray &bytes)
{
    std::vector<JsonObject> messages;
    const qsizetype known = m_rest.size();                   // has no end of a line
    m_rest += bytes;
    qsizetype from = 0;
    // Bytes kept from before hold no line break, so the search skips them: with 1000 kept and 10
    // new, only the 10 are searched.
    for (qsizetype end; (end = m_rest.indexOf('\n', std::max(from, known))) >= 0; from = end + 1)
        if (JsonObject message = parseJsonObject({m_rest.constData() + from, size_t(end - from)}); !message.empty())
            messages.push_back(std::move(message));
    m_rest.remove(0, from);
    // Checked after the finished lines are taken out, so many short messages arriving at once
    // don't count together.
    if (m_rest.size() > longestLine)
        throw JsonProblem("LAN message too long");
    return messages;
}

bool isLanItem(const LanItem &item)
{
    static const QStringList others{"settings", "menu", "stock", "money", "ok"};
    const auto kind = textAt(item.data, "k");
    return peersHearOf(kind) || others.contains(kind.value_or(QString()));
}

JsonObject lanMessage(const char *type, JsonObject more)
{
    JsonObject message{{"t", type}};
    message.insert(more.begin(), more.end());
    return message;
}

std::string lanText(const LanItem &item)
{
    return writeJson(item.toJson());
}

// Joins texts that are JSON already, without parsing them again. 450 small items with 200 in one
// give lines of 200, 200 and 50; no items give no line. An item above the byte limit still goes,
// alone in its line.
std::vector<QByteArray> lanLines(const char *type, const std::vector<std::string> &items, size_t mostInOne)
{
    const QByteArray start = QByteArray("{\"t\":\"") + type + "\",\"items\":[";
    std::vector<QByteArray> lines;
    size_t size = 0, count = 0;
    for (const std::string &item : items) {
        const bool isFull = count == mostInOne || size + item.size() > most;
        if (count == 0 || isFull) {
            lines.push_back(start);
            size = count = 0;
        } else {
            lines.back() += ',';
        }
        lines.back().append(item.data(), qsizetype(item.size()));
        size += item.size();
        ++count;
    }
    for (QByteArray &line : lines)
        line += "]}\n";
    return lines;
}

std::vector<LanItem> itemsIn(const JsonObject &message)
{
    std::vector<LanItem> items;
    for (const Json &value : elementsOf(memberOf(message, "items")))
        if (auto item = LanItem::fromJson(value))
            items.push_back(*std::move(item));
    return items;
}

// An HMAC with SHA-256 as 64 hex digits. The order of the parts and the bars between them belong
// to the protocol.
QString lanProof(const QString &key, const QString &nonce, const QString &restaurantId, const QString &device)
{
    const QString said = nonce + '|' + restaurantId + '|' + device;
    return QString::fromLatin1(QMessageAuthenticationCode::hash(said.toUtf8(), key.toUtf8(), QCryptographicHash::Sha256).toHex());
}

QString newNonce()
{
    // 16 random bytes, which become 24 characters with padding.
    quint32 random[4];
    QRandomGenerator::system()->fillRange(random);
    return QString::fromLatin1(QByteArray(reinterpret_cast<const char *>(random), sizeof random).toBase64(QByteArray::Base64UrlEncoding));
}

QString newLanKey()
{
    // 56 characters, so 20 of them give about 116 bits. No colon is among them, which
    // `LanPairing::decode` relies on when it splits.
    constexpr std::string_view letters = "ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnpqrstuvwxyz23456789";   // none that is taken for another
    QString key;
    for (int i = 0; i < 20; ++i)
        key += QLatin1Char(letters[QRandomGenerator::system()->bounded(quint32(letters.size()))]);
    return key;
}

QString lanFingerprint(const QString &key)
{
    // Eight hex digits are only 32 bits: enough to recognise a host, while `lanProof` is what
    // shows that a device has the key.
    return QString::fromLatin1(QCryptographicHash::hash("lan:" + key.toUtf8(), QCryptographicHash::Sha256).toHex().left(8));
}
