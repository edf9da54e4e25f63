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

struct Look {
    QSize size;
    double radius;
    bool whole;
};

// Fills the size with round corners: cut off evenly at both ends, or whole and on white.
QImage fitted(const QString &file, const Look &look, QString *error)
{
    const QSize size = look.size;
    QImageReader reader(file);
    reader.setAutoTransform(true);
    const QImage photo = reader.read();
    if (photo.isNull()) {
        *error = reader.errorString();
        return {};
    }
    const QImage scaled = photo.scaled(size, look.whole ? Qt::KeepAspectRatio : Qt::KeepAspectRatioByExpanding, Qt::SmoothTransformation);
    QImage picture(size, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    QImage ground(size, QImage::Format_ARGB32_Premultiplied);
    ground.fill(look.whole ? Qt::white : Qt::transparent);
    QPainter(&ground).drawImage((size.width() - scaled.width()) / 2, (size.height() - scaled.height()) / 2, scaled);
    painter.setBrush(ground);
    painter.drawRoundedRect(QRectF(QPointF(), size), look.radius, look.radius);
    return picture;
}

class Photo : public QQuickImageResponse {
public:
    QQuickTextureFactory *textureFactory() const override { return QQuickTextureFactory::textureFactoryForImage(m_picture); }
    QString errorString() const override { return m_error; }
    // Tells of it on the thread of the screen's that deletes this then: told from another one, Qt may still be at it here.
    void finish(const QImage &picture, const QString &error)
    {
        const auto tell = [=, this] {
            m_picture = picture;
            m_error = error;
            emit finished();
        };
        QMetaObject::invokeMethod(this, tell, Qt::QueuedConnection);
    }
    void draw(const QString &file, const Look &look, bool kept = false)
    {
        QThreadPool::globalInstance()->start([=, this] {
            QString error;
            const QImage picture = fitted(file, look, &error);
            if (picture.isNull() && kept)
                QFile::remove(file);   // fetched again next time
            finish(picture, error);
        });
    }

private:
    QImage m_picture;
    QString m_error;
};

// "cover or whole/radius/width on the screen/address in base 64". A photo's address never gets another photo, so what was fetched once
// is kept for good and shows without the internet.
class Photos : public QQuickAsyncImageProvider {
public:
    QQuickImageResponse *requestImageResponse(const QString &id, const QSize &wanted) override
    {
        auto *photo = new Photo;
        const QSize size = wanted.expandedTo({1, 1});   // a layout may still be on its way
        const double radius = id.section('/', 1, 1).toDouble() * size.width() / id.section('/', 2, 2).toDouble();
        const Look look{size, radius, id.startsWith("whole/")};
        const QUrl address(QString::fromUtf8(QByteArray::fromBase64(id.section('/', 3).toLatin1())));
        // This is called on a thread of the screen's; fetching belongs to the one that this object lives on.
        QMetaObject::invokeMethod(this, [=, this] { load(photo, address, look); }, Qt::QueuedConnection);
        return photo;
    }

private:
    void load(Photo *photo, const QUrl &address, const Look &look)
    {
        if (address.isLocalFile())
            return photo->draw(address.toLocalFile(), look);
        const QString folder = QStandardPaths::writableLocation(QStandardPaths::CacheLocation) + "/photos";
        const QString kept = folder + '/' + QCryptographicHash::hash(address.toEncoded(), QCryptographicHash::Sha1).toHex();
        if (QFile::exists(kept))
            return photo->draw(kept, look, true);
        QNetworkRequest request(address);
        request.setTransferTimeout(90000);
        QNetworkReply *reply = m_network.get(request);
        connect(reply, &QNetworkReply::finished, this, [=] {
            reply->deleteLater();
            if (reply->error() != QNetworkReply::NoError)
                return photo->finish({}, reply->errorString());
            QDir().mkpath(folder);
            QSaveFile file(kept);
            file.open(QFile::WriteOnly);
            file.write(reply->readAll());
            if (!file.commit())
                return photo->finish({}, file.errorString());
            photo->draw(kept, look, true);
        });
    }
    QNetworkAccessManager m_network;
};

}

QQuickImageProvider *photoPictures()
{
    return new Photos;
}
