// An owner puts the menu online; a guest orders from the table, and is unhappy.
#include "cloud/store/changed_docs.h"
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

// A guest stands outside the till: pages are asked for over plain HTTP from the demo's cloud, and
// the table's code is read from the cloud's own store. What a guest sees is therefore what the
// server has, whatever the till's screen shows at that moment.
struct Guest {
    DemoTill &demo;
    std::shared_ptr<HttpClient> http = std::make_shared<HttpClient>();

    // Reads the floor anew at each call, so a test can poll it until the server has changed. The
    // table TBT4 has to be on the floor, since the result of the search is used without a check. A
    // table that has no code yet gives an empty string.
    QString code() const
    {
        const JsonObject floor = demo.cloud.store.transaction([this](Tx &tx) { return storedBoard(tx, demo.demo.restaurantId, "floor"); });
        return Floor::fromJson(groupAt(floor, "floor")).tables.find("TBT4")->qrKey.value_or(QString());
    }
    std::string sends(const char *method, const QString &path, const QByteArray &form = {}) const
    {
        // The site is picked by the query, with the name that the owner claims in the first test.
        // The query is put right behind the path, so a path given here must not bring a query of
        // its own.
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
    // The name is reduced to what an address can hold: "Spice Hub!" loses its capitals, the space
    // and the exclamation mark and becomes "spicehub", the same name that Guest puts in its
    // requests.
    owner.sees("spicehub.guests.tillora.example is free");
    owner.click("Claim and go live");
    owner.sees("Live");
    owner.click("T4 QR code");
    owner.sees("Scan to see the menu & order");
    const Guest guest{demo};
    // Kept for later: the code that replaces it is recognised by being different, and the old one
    // is then tried again.
    const QString first = guest.code();
    EXPECT_NE(guest.sends("GET", "/t/" + first).find("Table T4"), std::string::npos);

    owner.click("New code");
    owner.sees("New QR code for T4?");
    owner.click("New code");                 // the question's
    // The wait is for the server, not for the screen. The next request uses the old code, which
    // could still be valid there if it were sent as soon as the question is answered.
    owner.until([&] { return guest.code() != first; }, "the server has a new code");
    owner.sees("Scan to see the menu & order");
    // A printed card with the old code still leads to a page, one that says why it no longer
    // works.
    EXPECT_NE(guest.sends("GET", "/t/" + first).find("no longer valid"), std::string::npos);
    owner.click("Close");

    // In a form's encoding a plus stands for a space, so the server gets "98450 12345" and "Cold
    // biryani", and the owner looks for the latter with its space.
    EXPECT_NE(guest.sends("POST", "/f", "r=1&n=Neha&ph=98450+12345&ok=1&tx=Cold+biryani").find("We are sorry"), std::string::npos);
    owner.goTo("Guest feedback");
    owner.sees("Cold biryani");
    owner.click("Add a note");
    owner.fill("What was done (only staff see it)", "Called, comes back on Friday");
    owner.click("Save");
    owner.sees("Note: Called, comes back on Friday");
    owner.click("Mark as done");
    // The button offers the way back once the feedback is done, so seeing it proves that the mark
    // was set.
    owner.sees("Not done yet");
}

TEST(Website, ACardsPictureCanBeScanned)
{
    // The slash in the table's name can't be part of a file name. It becomes a hyphen there, so
    // "A/1" gives "table-A-1-qr.png".
    const QrCard card{.table = "A/1", .caption = "Scan to see the menu & order", .restaurant = "Spice Route", .address = "https://spiceroute.guests.tillora.example/t/07QVYCYY7WMW"};
    // Goes the whole way round: the card is drawn with its texts, encoded as a picture and read by
    // the program's own decoder, which has to find exactly the address that went in.
    EXPECT_EQ(decodeQrImage(card.png()), card.address);
    EXPECT_EQ(card.fileName(), "table-A-1-qr.png");
}

TEST(Website, AnUnhappyGuestIsCalledBackFromAPhone)
{
    DemoTill demo;
    // The rating as it lies in the store, with the same short keys as the form in the first test
    // and a few more. Its time comes from the till's clock, so that the till sees it as given just
    // now.
    const JsonObject rating{{"r", 1}, {"n", "Neha Rao"}, {"at", demo.till().providers.get<Clock>()->milliseconds()}, {"ph", "98450 12345"}, {"ok", 1}, {"tg", {"cold"}}, {"tx", "Cold biryani"}, {"t", "T4"}};
    demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, demo.demo.restaurantId, "gfb", "R1", rating); });
    demo.signIn(demo.demo.ownerId);
    demo.till().openTouch({390, 844});
    Person owner{demo.till(), "feedback"};
    owner.tap("More");
    owner.tap("Guest feedback");
    owner.tap("Neha Rao, 1 of 5 stars");
    owner.sees("“Cold biryani”");
    owner.sees("98450 12345 · asked to be called");
    owner.tap("Close the loop");
    owner.sees("How did it go with Neha?");
    // Tapped in the opposite order to the one in which they are shown later: the saved line begins
    // with "Apologised", then "No answer", then the note.
    owner.tap("No answer");
    owner.tap("Apologised");
    owner.fill("Note · only staff see it", "Comes back on Friday");
    owner.tap("Save and mark done");
    owner.tap("Neha Rao, 1 of 5 stars");
    owner.sees("Apologised · No answer · Comes back on Friday…");      // and who wrote it
    owner.tap("Not done yet");
    owner.tap("Neha Rao, 1 of 5 stars");
    // Taking the mark back brings the first button back, so a rating can go from open to done and
    // to open again.
    owner.sees("Mark as done");
}

TEST(Website, ATablesCodeLeadsToTheWebsitesSettings)
{
    DemoTill demo;
    demo.signIn(demo.demo.ownerId);
    demo.till().open();
    Person owner{demo.till(), "table-code"};
    owner.click("Tables");
    owner.click("Sections and tables");
    owner.click("Edit table T4");
    owner.click("Table QR code");
    // No website name is claimed in this test, so there is no address that a code could lead to.
    // The dialog offers the way to the settings instead.
    owner.sees("Put your menu online first");
    owner.click("Set up");
    owner.fill("Website name", "Spice Hub!");
    owner.click("Claim and go live");
    owner.sees("Live");
}

TEST(Website, OnAPhoneATablesCodeLeadsToTheWebsitesSettings)
{
    DemoTill demo;
    demo.signIn(demo.demo.ownerId);
    demo.till().openTouch({390, 844});
    Person owner{demo.till(), "table-code-touch"};
    owner.tap("Tables");
    owner.tap("Sections and tables");
    owner.tap("Edit table T4");
    owner.tap("Table QR code");
    owner.tap("Set up");
    owner.sees("Pick a name to put your menu online.");
    owner.seesNo("Seats");                   // the table's sheet doesn't lie over it
    owner.fill("Website name", "Spice Hub!");
    owner.tap("Claim and go live");
    owner.sees("Design your website");
}
