/*
 * Follows a logo from the moment it is picked until bills print it. keepLogo() stores the picture
 * under a new local key, and logoWasUploaded() later replaces it with a note of the server's media
 * key. The picture then moves to the restaurant's single print slot, which rememberedLogo() falls
 * back on when nothing is waiting. Between devices, waitingLogos() collects the pictures to send
 * and takeLogo() puts a received one straight into that slot.
 */
#include "features/settings/logos.h"
#include "core/db/key_values.h"
#include <QUuid>

namespace {

constexpr QLatin1String localPrefix("local:");

QString waitingKey(const QString &localKey) { return "logo.up." + localKey; }
QString doneKey(const QString &localKey) { return "logo.done." + localKey; }

// Empty when it is no Base64.
QByteArray imageFrom(const QByteArray &base64)
{
    // Decoding is strict: one wrong character gives an empty image, not a damaged one.
    const auto image = QByteArray::fromBase64Encoding(base64, QByteArray::AbortOnBase64DecodingErrors);
    return image ? *image : QByteArray();
}

// Stored as the content type, "|" and the image. An empty image when the text is no such thing.
PickedLogo logoIn(const QString &text)
{
    const QByteArray utf8 = text.toUtf8();
    const qsizetype bar = utf8.indexOf('|');
    // The first bar separates the two, and Base64 has none of its own. "image/jpeg|AAAA" gives the
    // type "image/jpeg" and three bytes.
    return bar < 0 ? PickedLogo() : PickedLogo{.image = imageFrom(utf8.mid(bar + 1)), .contentType = utf8.left(bar)};
}

}

bool isLocalLogo(const Json &value)
{
    const auto key = textOf(value);
    return key && key->startsWith(localPrefix);
}

QString keepLogo(Tx &tx, const QByteArray &jpeg)
{
    const QString key = localPrefix + QUuid::createUuid().toString(QUuid::WithoutBraces);
    setValue(tx, waitingKey(key), "image/jpeg|" + QString::fromLatin1(jpeg.toBase64()));
    return key;
}

PickedLogo pickedLogo(Tx &tx, const QString &localKey)
{
    // Once uploaded, the local key leads to the media key and no image, so callers must be ready
    // for either.
    if (const auto mediaKey = getValue(tx, doneKey(localKey)))
        return {.mediaKey = mediaKey};
    return logoIn(getValue(tx, waitingKey(localKey)).value_or(QString()));
}

void logoWasUploaded(Tx &tx, const QString &restaurantId, const QString &localKey, const QString &mediaKey, const QByteArray &image)
{
    // Settings may go on naming the local key for a while, so the way from it to the media key is
    // kept.
    setValue(tx, doneKey(localKey), mediaKey);
    setValue(tx, waitingKey(localKey), std::nullopt);
    rememberLogo(tx, restaurantId, mediaKey, image);
}

JsonObject waitingLogos(Tx &tx, const JsonObject &patch)
{
    // A logo whose picture no longer waits, as after its upload, is left out.
    JsonObject logos;
    for (const auto &entry : patch)
        if (isLocalLogo(entry.value()))
            if (const auto text = getValue(tx, waitingKey(*textOf(entry.value()))))
                logos[entry.value().get_string()] = jsonText(*text);
    return logos;
}

void takeLogo(Tx &tx, const QString &restaurantId, const QString &localKey, const JsonObject &logos)
{
    const PickedLogo logo = logoIn(textAt(logos, localKey.toStdString()).value_or(QString()));
    // A missing or unreadable picture must not wipe the one that bills print now.
    if (!logo.image.isEmpty())
        rememberLogo(tx, restaurantId, localKey, logo.image);
}

void rememberLogo(Tx &tx, const QString &restaurantId, const QString &key, const QByteArray &image)
{
    // The key goes in front of the picture so that a reader can tell which logo the slot holds. A
    // new logo overwrites the last.
    setValue(tx, "logo." + restaurantId, key + '|' + QString::fromLatin1(image.toBase64()));
}

QByteArray rememberedLogo(Tx &tx, const QString &restaurantId, const QString &key)
{
    const PickedLogo picked = pickedLogo(tx, key);
    if (!picked.image.isEmpty())
        return picked.image;
    // The bar is part of the comparison, so that the key "ab" does not match a slot that holds
    // "abc". After an upload the slot is named by the media key, hence the change of key.
    const QString logo = getValue(tx, "logo." + restaurantId).value_or(QString()), start = picked.mediaKey.value_or(key) + '|';
    return logo.startsWith(start) ? imageFrom(logo.mid(start.size()).toLatin1()) : QByteArray();
}
