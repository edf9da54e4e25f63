/*
 * Finds a QR code in a picture. decodeQrImage decodes a file at reduced size and passes it to
 * readQr, which makes it grey and tries ZXing with two binarizers, first as it is and then
 * inverted.
 */
#include "features/media/read_qr.h"
#include <QBuffer>
#include <QImageReader>
#include <QPainter>
// Has to stand before the ZXing header, which reads it.
#define ZX_USE_UTF8 1   // as later releases have it anyway
#include <ZXing/ReadBarcode.h>

namespace {

constexpr int longestSide = 960;   // more costs time and finds no more codes

QSize reduced(QSize size)
{
    return qMax(size.width(), size.height()) > longestSide ? size.scaled(longestSide, longestSide, Qt::KeepAspectRatio).expandedTo({1, 1}) : size;
}

// Codes are often saved as dark modules on nothing.
QImage onWhite(const QImage &picture)
{
    QImage paper(picture.size(), QImage::Format_RGB32);
    paper.fill(Qt::white);
    QPainter(&paper).drawImage(0, 0, picture);
    return paper;
}

std::optional<QString> read(const QImage &grey, ZXing::Binarizer binarizer)
{
    // The view only points at the pixels of grey, which must outlive it. The row length is passed
    // because QImage may pad its rows.
    const ZXing::ImageView view(grey.constBits(), grey.width(), grey.height(), ZXing::ImageFormat::Lum, int(grey.bytesPerLine()));
    const auto hints = ZXing::DecodeHints().setFormats(ZXing::BarcodeFormat::QRCode).setTryHarder(true).setBinarizer(binarizer);
    const ZXing::Result found = ZXing::ReadBarcode(view, hints);
    return found.isValid() ? std::optional(QString::fromStdString(found.text())) : std::nullopt;
}

}

std::optional<QString> readQr(const QImage &picture)
{
    if (picture.isNull())
        return std::nullopt;
    const QImage small = picture.scaled(reduced(picture.size()), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // Transparent parts are put on white first, or dark modules could end up on black.
    QImage grey = (small.hasAlphaChannel() ? onWhite(small) : small).convertToFormat(QImage::Format_Grayscale8);
    for (const bool lightOnDark : {false, true}) {
        // Inverts in place, which is fine as the plain picture has had both its tries.
        if (lightOnDark)
            grey.invertPixels();
        for (const auto binarizer : {ZXing::Binarizer::LocalAverage, ZXing::Binarizer::GlobalHistogram})
            if (auto text = read(grey, binarizer))
                return text;
    }
    return std::nullopt;
}

std::optional<QString> decodeQrImage(const QByteArray &file)
{
    QBuffer buffer;
    buffer.setData(file);
    QImageReader reader(&buffer);
    if (const QSize size = reader.size(); size.isValid())   // a phone's photo is read small: whole it takes too much memory
        reader.setScaledSize(reduced(size));
    return readQr(reader.read());
}
