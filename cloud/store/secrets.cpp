/*
 * Draws 32 bytes from the system's random generator; hashes without salt, so equal secrets give
 * equal seals and a seal can be looked up.
 */
#include "cloud/store/secrets.h"
#include <QCryptographicHash>
#include <QRandomGenerator>

namespace cloud {

QString newSecret()
{
    quint32 random[8];
    QRandomGenerator::system()->fillRange(random);
    return QByteArray(reinterpret_cast<const char *>(random), sizeof random).toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals);
}

QString sealed(const QString &secret)
{
    return QCryptographicHash::hash(secret.toUtf8(), QCryptographicHash::Sha256).toHex();
}

}
