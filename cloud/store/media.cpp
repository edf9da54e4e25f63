/*
 * Pictures are kept in the database as base64 text, under a key worked out from their content, so
 * an upload that is already there adds no row and gets the same key back.
 */
#include "cloud/store/media.h"
#include <QCryptographicHash>

namespace cloud {

namespace {

const Tables tables("CREATE TABLE IF NOT EXISTS pictures (key TEXT PRIMARY KEY, content_type TEXT NOT NULL, base64 TEXT NOT NULL)");

}

QString addPicture(Tx &tx, const Picture &picture)
{
    // The type is hashed too: the same bytes sent as another type get another key. Of the 64 hex
    // digits 32 are kept.
    const QString key = "m/" + QCryptographicHash::hash(picture.contentType + picture.bytes, QCryptographicHash::Sha256).toHex().left(32);
    tx.run("INSERT OR IGNORE INTO pictures (key, content_type, base64) VALUES (?, ?, ?)", key, picture.contentType.toStdString(),
           picture.bytes.toBase64().toStdString());
    return key;
}

std::optional<Picture> pictureWith(Tx &tx, const QString &key)
{
    return firstRow(tx, "SELECT base64, content_type FROM pictures WHERE key = ?", [](SQLite::Statement &row) {
        return Picture{QByteArray::fromBase64(QByteArray::fromStdString(row.getColumn(0).getString())), QByteArray::fromStdString(row.getColumn(1).getString())};
    }, key);
}

}
