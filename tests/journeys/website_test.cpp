// An owner puts the menu online; a guest orders from the table, and is unhappy.
#include "cloud/store/restaurants.h"
#include "core/network/http_client.h"
#include "features/media/read_qr.h"
#include "features/orders/boards.h"
#include "features/tables/floor.h"
#include "journeys/person.h"
#include "pages/website/qr_card_picture.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

struct Guest {
    DemoTill &demo;
    std::shared_ptr<HttpClient> http = std::make_shared<HttpClient>();

    QString code() const
    {
        const JsonObject floor = demo.cloud.store.transaction([this](Tx &tx) { return storedBoard(tx, demo.demo.restaurantId, "floor"); });
        return Floor::fromJson(groupAt(floor, "floor")).tables.find("TBT4")->qrKey.value_or(QString());
    }
    std::string sends(const char *method, const QString &path, const QByteArray &form = {}) const
    {
        QNetworkRequest request(demo.cloud.url().toString() + path + "?s=spicehub");
        request.setRawHeader("Content-Type", "application/x-www-form-urlencoded");
        return waitFor(http->send(method, request, form, std::chrono::seconds(10))).body.toStdString();
    }
};

}

TEST(Website, IsOnlineWithinAMinuteAndTakesWhatGuestsSay)
{
    DemoTill demo;
    demo.cloud.store.transaction([&](Tx &tx) { cloud::changeSettings(tx, demo.demo.restaurantId, {{.id = "fb", .at = 1, .patch = {{"qr.fb", 1}}}}); });
    demo.signIn(demo.demo.ownerId);
    demo.till().open();
    Person owner{demo.till(), "website"};
    owner.sees("QR orders");                 // the program is there
    owner.goTo("QR menu website");
    owner.sees("Claim a website name first.");
    owner.fill("Website name", "Spice Hub!");
    owner.sees("spicehub.guests.tillora.example is free");
    owner.click("Claim and go live");
    owner.sees("Live");
    owner.click("T4 QR code");
    owner.sees("Scan to see the menu & order");
    const Guest guest{demo};
    const QString first = guest.code();
    EXPECT_NE(guest.sends("GET", "/t/" + first).find("Table T4"), std::string::npos);

    owner.click("New code");
    owner.sees("New QR code for T4?");
    owner.click("New code");                 // the question's
    owner.until([&] { return guest.code() != first; }, "the server has a new code");
    owner.sees("Scan to see the menu & order");
    EXPECT_NE(guest.sends("GET", "/t/" + first).find("no longer valid"), std::string::npos);
    owner.click("Close");

    EXPECT_NE(guest.sends("POST", "/f", "r=1&n=Neha&ph=98450+12345&ok=1&tx=Cold+biryani").find("We are sorry"), std::string::npos);
    owner.goTo("Guest feedback");
    owner.sees("Cold biryani");
    owner.click("Add a note");
    owner.fill("What was done (only staff see it)", "Called, comes back on Friday");
    owner.click("Save");
    owner.sees("Note: Called, comes back on Friday");
    owner.click("Mark as done");
    owner.sees("Not done yet");
}

TEST(Website, ACardsPictureCanBeScanned)
{
    const QrCard card{.table = "A/1", .caption = "Scan to see the menu & order", .restaurant = "Spice Route", .address = "https://spiceroute.guests.tillora.example/t/07QVYCYY7WMW"};
    EXPECT_EQ(decodeQrImage(card.png()), card.address);
    EXPECT_EQ(card.fileName(), "table-A-1-qr.png");
}
