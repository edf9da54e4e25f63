#include "core/widgets/pictures.h"
#include <QCryptographicHash>
#include <QDir>
#include <QFile>
#include <QImageReader>
#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPainter>
#include <QQuickImageProvider>
#include <QSaveFile>
#include <QStandardPaths>
#include <QThreadPool>

namespace {

// Fills the size, cut off evenly at both ends, with round corners.
QImage cover(const QString &file, QSize size, double radius, QString *error)
{
    QImageReader reader(file);
    reader.setAutoTransform(true);
    const QImage photo = reader.read();
    if (photo.isNull()) {
        *error = reader.errorString();
        return {};
    }
    const QImage scaled = photo.scaled(size, Qt::KeepAspectRatioByExpanding, Qt::SmoothTransformation);
    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    QBrush brush(scaled);
    brush.setTransform(QTransform::fromTranslate((size.width() - scaled.width()) / 2, (size.height() - scaled.height()) / 2));
    painter.setBrush(brush);
    painter.drawRoundedRect(QRectF(QPointF(), size), radius, radius);
    return picture;
}

class Photo : public QQuickImageResponse {
public:
    QQuickTextureFactory *textureFactory() const override { return QQuickTextureFactory::textureFactoryForImage(m_picture); }
    QString errorString() const override { return m_error; }
    void fail(const QString &error)
    {
        m_error = error;
        emit finished();
    }
    void draw(const QString &file, QSize size, double radius, bool kept = false)
    {
        QThreadPool::globalInstance()->start([=, this] {
            m_picture = cover(file, size, radius, &m_error);
            if (m_picture.isNull() && kept)
                QFile::remove(file);   // fetched again next time
            emit finished();           // this may be gone from here on
        });
    }

private:
    QImage m_picture;
    QString m_error;
};

// "radius/width on the screen/address in base 64". A photo's address never gets another photo, so what was fetched once is kept for good and
// shows without the internet.
class Photos : public QQuickAsyncImageProvider {
public:
    QQuickImageResponse *requestImageResponse(const QString &id, const QSize &wanted) override
    {
        auto *photo = new Photo;
        const QSize size = wanted.expandedTo({1, 1});   // a layout may still be on its way
        const double radius = id.section('/', 0, 0).toDouble() * size.width() / id.section('/', 1, 1).toDouble();
        const QUrl address(QString::fromUtf8(QByteArray::fromBase64(id.section('/', 2).toLatin1())));
        // This is called on a thread of the screen's; fetching belongs to the one that this object lives on.
        QMetaObject::invokeMethod(this, [=, this] { load(photo, address, size, radius); }, Qt::QueuedConnection);
        return photo;
    }

private:
    void load(Photo *photo, const QUrl &address, QSize size, double radius)
    {
        if (address.isLocalFile())
            return photo->draw(address.toLocalFile(), size, radius);
        const QString folder = QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + "/photos";
        const QString kept = folder + '/' + QCryptographicHash::hash(address.toEncoded(), QCryptographicHash::Sha1).toHex();
        if (QFile::exists(kept))
            return photo->draw(kept, size, radius, true);
        QNetworkRequest request(address);
        request.setTransferTimeout(90000);
        QNetworkReply *reply = m_network.get(request);
        connect(reply, &QNetworkReply::finished, this, [=] {
            reply->deleteLater();
            if (reply->error() != QNetworkReply::NoError)
                return photo->fail(reply->errorString());
            QDir().mkpath(folder);
            QSaveFile file(kept);
            file.open(QFile::WriteOnly);
            file.write(reply->readAll());
            if (!file.commit())
                return photo->fail(file.errorString());
            photo->draw(kept, size, radius, true);
        });
    }
    QNetworkAccessManager m_network;
};

}

QQuickImageProvider *photoPictures()
{
    return new Photos;
}
