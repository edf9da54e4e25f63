/*
 * Checks that photos come out as upright JPEGs of at most 40,960 bytes, or are refused with one
 * message. The pictures are drawn here and encoded in memory, so no sample files are needed.
 * Compression is asynchronous, and each test waits for its result before looking at size and
 * colours.
 */
#include "features/media/photo.h"
#include "core/async/async.h"
#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QRandomGenerator>
#include <gtest/gtest.h>

namespace {

QByteArray fileOf(const QImage &image, const char *format)
{
    QByteArray file;
    QBuffer buffer(&file);
    image.save(&buffer, format);
    return file;
}

// The format has an alpha channel, which the transparent picture below needs.
QImage plain(QSize size, QColor colour = Qt::red)
{
    QImage image(size, QImage::Format_ARGB32);
    image.fill(colour);
    return image;
}

// Nothing in it can be left out.
QImage noise(int side)
{
    QImage image(side, side, QImage::Format_RGB32);
    // The fixed seed gives the same noise in each run, and so the same compressed size.
    QRandomGenerator random(1);
    for (int y = 0; y < side; ++y)
        random.fillRange(reinterpret_cast<quint32 *>(image.scanLine(y)), side);
    return image;
}

// As cameras store a photo that was taken upright: lying on its side, with a remark of how to turn it.
QByteArray turnedByCamera(const QImage &image)
{
    QByteArray jpeg = fileOf(image, "JPEG");
    const QByteArray exif = QByteArray::fromHex("ffe10022457869660000" "4d4d002a00000008" "0001" "0112000300000001" "00060000" "00000000");
    // A JPEG begins with a marker of two bytes, and the remark has to follow right after it.
    return jpeg.insert(2, exif);
}

// Checks the limit on bytes for each photo that passes through, then decodes the result strictly
// as JPEG.
QImage compressed(const QByteArray &photo, int maxSide = 800)
{
    const QByteArray jpeg = waitFor(compressPhoto(photo, maxSide));
    EXPECT_LE(jpeg.size(), 40960);
    return QImage::fromData(jpeg, "JPEG");
}

}

TEST(Photo, IsMadeAsSmallAsNeededAndNeverLarger)
{
    EXPECT_EQ(compressed(fileOf(plain({4000, 3000}), "JPEG")).size(), QSize(800, 600));
    EXPECT_EQ(compressed(fileOf(plain({3000, 4000}), "PNG"), 1600).size(), QSize(1200, 1600));
    for (const char *format : {"PNG", "WEBP"})
        EXPECT_EQ(compressed(fileOf(plain({500, 300}), format)).size(), QSize(500, 300)) << format;
    // In proportion the height would be 0.32 pixels; it is kept at 1, as an image without height
    // is none.
    EXPECT_EQ(compressed(fileOf(plain({5000, 2}), "PNG")).size(), QSize(800, 1));
    // Noise does not fit the limit at its own size, so the sides shrink to three quarters although
    // 480 is below 800.
    EXPECT_EQ(compressed(fileOf(noise(480), "PNG")).size(), QSize(360, 360));
}

TEST(Photo, StandsUprightOnWhitePaper)
{
    QImage lying = plain({400, 200});
    // The left half is blue. A quarter turn clockwise brings it to the top, where the colours are
    // checked below.
    QPainter(&lying).fillRect(0, 0, 200, 200, Qt::blue);
    const QImage upright = compressed(turnedByCamera(lying));
    // Stops here on a wrong size, since the pixels read next might lie outside the picture.
    ASSERT_EQ(upright.size(), QSize(200, 400));
    EXPECT_GT(upright.pixelColor(100, 50).blue(), 200);
    EXPECT_GT(upright.pixelColor(100, 350).red(), 200);
    // Red and black both have no green, so a high value shows that the clear parts became white.
    EXPECT_GT(compressed(fileOf(plain({100, 100}, Qt::transparent), "PNG")).pixelColor(50, 50).green(), 250);
}

TEST(Photo, SaysWhenItCantBeUsed)
{
    // An empty file, one that is no picture and one that cannot be made small enough all end in
    // the same message.
    for (const QByteArray &photo : {QByteArray(), QByteArray("no photo"), fileOf(noise(360), "PNG")}) {
        try {
            waitFor(compressPhoto(photo));
            ADD_FAILURE() << photo.size();
        } catch (const ValidationException &problem) {
            EXPECT_EQ(problem.message, "This photo could not be made small enough. Try another one.");
        }
    }
}
