/*
 * Drawn pages go through the whole life of a menu scan: it is made for a number of photos, filled,
 * started and then read as the clock is moved by hand. A good scan comes first and a failed one
 * after it, because the checks of the latest scan need both.
 */
#include "cloud/cloud_test.h"
#include "features/menu/menu_scan.h"
#include <QBuffer>
#include <QPainter>

namespace {

QByteArray photo(const QColor &paper, const QString &text)
{
    // Squares of 12 pixels, moved by one square in every other row, stand for print. Without a
    // text colour they are painted in that of the paper, which leaves a plain page.
    QImage page(900, 900, QImage::Format_RGB32);
    page.fill(paper);
    QPainter painter(&page);
    for (int y = 0; y < 900; y += 12)
        for (int x = (y / 12) % 2 * 12; x < 900; x += 24)
            painter.fillRect(x, y, 12, 12, text.isEmpty() ? paper : QColor(text));
    // The painter has to let go of the page before it is saved.
    painter.end();
    QByteArray jpeg;
    QBuffer buffer(&jpeg);
    page.save(&buffer, "JPEG", 82);
    return jpeg;
}

}

TEST_F(CloudTest, MenusAreReadFromPhotos)
{
    const QString owner = signIn(addOwner("R1", "919800000001")).accessToken, cashier = signIn(addStaff("R1", "cashier")).accessToken, path = "/v1/restaurants/R1/menu-scans";
    EXPECT_EQ(post(path, {{"photos", 1}}, cashier).status, 403);
    EXPECT_EQ(post(path, {{"photos", 7}}, owner).status, 400);
    const auto scan = [&](const QList<QByteArray> &photos) {
        const QString one = path + '/' + fromJsonText(post(path, {{"photos", qint64(photos.size())}}, owner).at("/id").as_string());
        // Starting is refused until the photos are there.
        EXPECT_EQ(post(one + "/start", {}, owner).status, 400);
        for (int i = 0; i < photos.size(); ++i)
            EXPECT_EQ(send("PUT", one + "/photos/" + QString::number(i), photos[i], owner, "image/jpeg").status, 200);
        EXPECT_EQ(post(one + "/start", {}, owner).at("/scan/status"), "queued");
        now += 4000;
        EXPECT_EQ(get(one, owner).at("/scan/status"), "reading");
        now += 6000;
        return one;
    };
    const auto read = [&](const QString &one) { return MenuScan::fromJson(groupAt(get(one, owner).json(), "scan")); };
    const QByteArray clear = photo(Qt::white, "black");
    // The third photo has the same bytes as the first and so counts as a repeat.
    const MenuScan good = read(scan({clear, photo(Qt::black, ""), clear}));
    EXPECT_EQ(good.status, ScanStatus::Done);
    EXPECT_EQ(good.qualities, (QList{PhotoQuality::Ok, PhotoQuality::Dark, PhotoQuality::Repeat}));
    EXPECT_TRUE(std::ranges::any_of(good.rows, &ImportRow::unsure) && std::ranges::any_of(good.rows, [](const ImportRow &row) { return row.sizes.size() == 2; }));

    const QString poor = scan({photo(Qt::gray, "")});
    EXPECT_EQ(read(poor).status, ScanStatus::Failed);
    EXPECT_TRUE(read(poor).retakeHelps());
    EXPECT_EQ(get(path + "/latest", owner).at("/scan/status"), "failed");
    // Once the failed scan is closed, the good one before it is the latest again.
    post(poor + "/close", {}, owner);
    EXPECT_EQ(get(path + "/latest", owner).at("/scan/status"), "done");
    now += 8LL * 24 * 3600 * 1000;
    EXPECT_TRUE(get(path + "/latest", signIn(addStaff("R1", "manager")).accessToken).at("/scan").is_null());
}
