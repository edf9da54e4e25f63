/*
 * Checks how a logo becomes black dots for the printer, and how its bytes are fetched and kept.
 * Pictures are made in memory as PNG, so size, colour and transparency are known exactly and the
 * share of black dots can be calculated. The store is tested on a device that talks to a scripted
 * server.
 */
#include "features/printing/logo_raster.h"
#include "features/printing/logo_store.h"
#include "features/settings/logos.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include <QBuffer>
#include <QImage>
#include <gtest/gtest.h>

namespace {

QByteArray png(const QImage &image)
{
    QByteArray bytes;
    QBuffer buffer(&bytes);
    image.save(&buffer, "PNG");
    return bytes;
}

// The format has an alpha channel, so a transparent colour reaches the raster code as such.
QByteArray grey(int width, int height, QRgb colour = qRgb(0, 0, 0))
{
    QImage image(width, height, QImage::Format_ARGB32);
    image.fill(colour);
    return png(image);
}

// Counts the bits of whole bytes but divides by the real dots. A black picture 100 dots wide has
// 104 bits per row, so a stray bit in the padding would push the result above 1.
double blackPart(const Raster &logo)
{
    qsizetype black = 0;
    for (const char dots : logo.bits)
        black += std::popcount(uchar(dots));
    return double(black) / (logo.width * logo.height);
}

}

TEST(Logo, FitsThePaper)
{
    struct Case { int width, height, mm; KotFont size; QSize expected; };
    // Large pictures shrink in proportion, 600 x 200 to 112 x 37, and small ones are not enlarged.
    for (const Case &c : {Case{1000, 1000, 80, KotFont::Medium, {160, 160}}, Case{100, 50, 80, KotFont::Large, {100, 50}},
                          Case{600, 200, 58, KotFont::Small, {112, 37}}, Case{2000, 10, 58, KotFont::Large, {256, 1}}}) {
        const Raster logo = rasterizeLogo(grey(c.width, c.height), c.mm, c.size);
        EXPECT_EQ(QSize(logo.width, logo.height), c.expected);
        EXPECT_EQ(blackPart(logo), 1);   // and the bits beyond the last dot stay white
    }
    QImage withEdges(100, 100, QImage::Format_ARGB32);
    withEdges.fill(Qt::transparent);
    // Rows 30 to 89 have ink, so the empty edges above and below are cut off and 60 rows remain.
    for (int y = 30; y < 90; ++y)
        withEdges.setPixel(50, y, qRgb(0, 0, 0));
    EXPECT_EQ(rasterizeLogo(png(withEdges), 80, KotFont::Large).height, 60);
    EXPECT_TRUE(rasterizeLogo("no picture", 80, KotFont::Large).isNull());
}

TEST(Logo, IsAsDarkAsThePicture)
{
    const auto darkness = [](QRgb colour) { return blackPart(rasterizeLogo(grey(100, 100, colour), 80, KotFont::Large)); };
    EXPECT_EQ(darkness(qRgb(255, 255, 255)), 0);
    EXPECT_EQ(darkness(qRgba(0, 0, 0, 0)), 0);
    // A grey of 64 lacks 191 of 255 parts of light, about 0.75. Black at an alpha of 64 covers
    // about 0.25 of white paper.
    EXPECT_NEAR(darkness(qRgb(64, 64, 64)), 0.75, 0.01);
    EXPECT_NEAR(darkness(qRgba(0, 0, 0, 64)), 0.25, 0.01);
    const auto firstDot = [](QRgb colour) { return uchar(rasterizeLogo(grey(1, 1, colour), 80, KotFont::Large).bits[0]); };
    EXPECT_EQ(firstDot(qRgb(128, 128, 128)), 0);
    // One step less blue tips the dot to black. The first dot of a row is the highest bit of its
    // byte.
    EXPECT_EQ(firstDot(qRgb(128, 128, 127)), 0x80);
}

TEST(Logo, IsFetchedOnceAndThenThereWithoutAConnection)
{
    // Declared before the device, so it is destroyed after it.
    ScriptedServer server;
    Device till(server.url());
    const auto logo = [&](const QString &key) { return waitFor(till.get<LogoStore>()->bytes("R1", key)); };
    const QByteArray first = grey(2, 2), second = grey(3, 3);
    server.on("/media/m1", {.body = first});
    EXPECT_EQ(logo("m1"), first);
    EXPECT_EQ(logo("m1"), first);
    EXPECT_EQ(server.count("/media/m1"), 1);

    // An error status, a body that is no picture and a broken transfer must not be kept, otherwise
    // the good reply afterwards would go unseen.
    for (const ScriptedServer::Reply &reply : {ScriptedServer::Reply{.status = 404, .body = second}, {.body = "<html>Welcome to the hotel</html>"},
                                               {.body = second, .sent = ScriptedServer::Sent::HalfThenLost}}) {
        server.on("/media/m2", reply);
        EXPECT_EQ(logo("m2"), QByteArray());   // never the old one
    }
    server.on("/media/m2", {.body = second});
    EXPECT_EQ(logo("m2"), second);

    // A logo stored on the device is returned as it is, without a request to the server.
    till.run([](Tx &tx) { rememberLogo(tx, "R1", "local:1", "picked here"); });
    EXPECT_EQ(logo("local:1"), "picked here");
}
