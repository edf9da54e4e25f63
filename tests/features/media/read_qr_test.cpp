/*
 * Draws QR codes into larger pictures, encodes those as png or jpg bytes and checks that
 * decodeQrImage gives the drawn text back. photoOf paints the picture and saved turns it into file
 * contents in memory, so the tests need no files on disk. The second test hands over contents
 * without a code and expects std::nullopt.
 */
#include "core/qr_code.h"
#include "features/media/read_qr.h"
#include <QBuffer>
#include <QPainter>
#include <gtest/gtest.h>

namespace {

// A photo with the code somewhere in it.
QImage photoOf(const QByteArray &text, QSize size, int module, QColor dark, QColor light)
{
    const QrCode code = QrCode::of(text);
    QImage photo(size, QImage::Format_ARGB32);
    photo.fill(light);
    QPainter painter(&photo);
    // The code starts a third across and a quarter down, at (100, 60) in a 300 by 240 picture. The
    // light fill left around it serves as the quiet margin a QR code needs.
    painter.translate(size.width() / 3, size.height() / 4);
    for (int y = 0; y < code.side; ++y)
        for (int x = 0; x < code.side; ++x)
            if (code.isDark(x, y))
                painter.fillRect(x * module, y * module, module, module, dark);
    return photo;
}

QByteArray saved(const QImage &photo, const char *format)
{
    // QImage::save opens the closed buffer for writing itself.
    QBuffer file;
    photo.save(&file, format);
    return file.data();
}

}

TEST(ReadQr, FindsTheCodeInPicturesOfAnyKind)
{
    const QByteArray text = "TILLORA:JOIN:K7M2P9";
    const struct { const char *what; QByteArray file; } pictures[] = {
        {"small", saved(photoOf(text, {300, 240}, 4, Qt::black, Qt::white), "png")},
        {"wide", saved(photoOf(text, {6000, 1500}, 36, Qt::black, Qt::white), "jpg")},
        {"12 megapixels", saved(photoOf(text, {3000, 4000}, 60, "#222", "#ddd"), "jpg")},
        {"light on dark", saved(photoOf(text, {640, 480}, 8, "#eee", "#123"), "png")},
        {"on nothing", saved(photoOf(text, {640, 480}, 8, Qt::black, Qt::transparent), "png")},
    };
    for (const auto &[what, file] : pictures)
        EXPECT_EQ(decodeQrImage(file), QString(text)) << what;
    const QByteArray hindi = "चाय ₹20";
    EXPECT_EQ(decodeQrImage(saved(photoOf(hindi, {400, 400}, 6, Qt::black, Qt::white), "png")), QString::fromUtf8(hindi));
}

TEST(ReadQr, FindsNothingWhereThereIsNone)
{
    QImage grey(640, 480, QImage::Format_RGB32);
    grey.fill(Qt::gray);
    const QByteArray picture = saved(grey, "png");
    // The first 60 bytes of the png hold its header but not the complete pixel data, so that case
    // fails later than the plain text and the empty file do.
    for (const QByteArray &file : {picture, picture.left(60), QByteArray("no picture"), QByteArray()})
        EXPECT_EQ(decodeQrImage(file), std::nullopt);
}
