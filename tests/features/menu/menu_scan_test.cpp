/*
 * Checks how menu photos are shrunk and judged, then how a scan behaves when an upload is lost,
 * refused or abandoned. The photos are drawn in memory. The scan talks to a scripted server whose
 * replies are swapped between steps, so its request counts run on through the whole test.
 */
#include "features/menu/menu_scan.h"
#include "core/async/async.h"
#include "core/network/api_client.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include <QBuffer>
#include <QImage>
#include <gtest/gtest.h>

namespace {

QByteArray photo(QSize size, const QColor &colour, const char *format = "JPEG")
{
    QImage image(size, QImage::Format_RGB32);
    image.fill(colour);
    QByteArray file;
    QBuffer buffer(&file);
    image.save(&buffer, format);
    return file;
}

}

TEST(MenuPhotos, AreMadeSmallAndLookedAt)
{
    // The longer side is held to 1568 and the other follows with its fraction dropped: 1000 × 1568
    // / 1569 = 999.4 gives 999, and 1000 × 1568 / 3000 = 522.7 gives 522.
    const std::pair<QSize, QSize> sizes[]{{{1568, 1000}, {1568, 1000}}, {{1569, 1000}, {1568, 999}}, {{1000, 3000}, {522, 1568}}};
    for (const auto &[before, after] : sizes)
        EXPECT_EQ(QImage::fromData(waitFor(prepareScanPhoto(photo(before, Qt::white, "PNG"))), "JPEG").size(), after);
    EXPECT_THROW(waitFor(prepareScanPhoto("no photo")), ValidationException);
    EXPECT_EQ(waitFor(checkScanPhoto(photo({800, 600}, Qt::black))), PhotoQuality::Dark);
    EXPECT_EQ(waitFor(checkScanPhoto(photo({800, 600}, Qt::gray))), PhotoQuality::Blurry);
    // Black again, yet Ok: a strip 2 pixels high is not judged Dark as the 800 × 600 picture is.
    EXPECT_EQ(waitFor(checkScanPhoto(photo({480, 2}, Qt::black))), PhotoQuality::Ok);
}

TEST(MenuScan, SendsAgainWhatWasLostAndClosesWhatFailed)
{
    ScriptedServer server;
    Device device(server.url());
    device.holdTokens();
    const MenuScans scans{device.get<ApiClient>(), "R1"};
    const QByteArray path = "/v1/restaurants/R1/menu-scans";
    server.on(path, jsonReply({{"id", "S1"}}));
    server.on(path + "/S1/start", jsonReply({{"scan", {{"id", "S1"}, {"status", "soon"}}}}));
    server.on(path + "/S1/close", jsonReply({}));
    // The count already includes the request being answered, so the first upload is lost and the
    // second succeeds.
    server.on(path + "/S1/photos/0", [&](const ScriptedServer::Request &) {
        return server.count(path + "/S1/photos/0") == 1 ? ScriptedServer::Reply{.sent = ScriptedServer::Sent::LostAtOnce} : jsonReply({});
    });
    int sent = 0;
    const MenuScan scan = waitFor(scanMenu(scans, {"jpeg"}, [&](int count) { sent = count; return true; }));
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(scan.status, ScanStatus::Failed);             // a word that nobody knows
    EXPECT_EQ(server.count(path + "/S1/photos/0"), 2);

    server.on(path + "/S1/photos/0", refusal(413, "too-large"));
    const auto goOn = [](int) { return true; };
    const auto leave = [](int) { return false; };
    EXPECT_THROW(waitFor(scanMenu(scans, {"jpeg"}, goOn)), ApiException);
    EXPECT_EQ(server.count(path + "/S1/photos/0"), 3);      // a refusal is final
    server.on(path + "/S1/photos/0", jsonReply({}));
    EXPECT_THROW(waitFor(scanMenu(scans, {"jpeg", "jpeg"}, leave)), AppException);
    // The close can arrive after the exception has reached the caller, so the test polls for it.
    while (server.count(path + "/S1/close") < 2)
        waitFor(pause(5));
    // The one start came from the first scan; the refused and the abandoned scan end before
    // theirs.
    EXPECT_EQ(server.count(path + "/S1/start"), 1);
}
