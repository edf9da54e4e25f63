// A till without any program for mail, phone calls or web pages.
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

// Points PATH at a folder without programs and checks what the till says when a link cannot be
// opened, once in the window and once by touch. The fixture changes PATH for the whole process, so
// it saves the old value and puts it back after each test.
struct Links : testing::Test {
    // Members are initialised before this body runs, so path already holds the old value and the
    // till was built under it.
    Links() { qputenv("PATH", "/nowhere"); }
    // The body runs before the members are destroyed, so path can still be read.
    ~Links() override { qputenv("PATH", path); }

    const QByteArray path = qgetenv("PATH");
    DemoTill demo;
    Person owner{demo.till(), "links"};
};

}

TEST_F(Links, WhereNothingOpensThemTheTillSaysSo)
{
    demo.signIn();
    demo.till().open();
    demo.till().window().resize(1440, 900);
    owner.click("Settings");
    owner.click("Help and about");
    owner.click("Contact support");
    owner.click("Email");
    owner.sees("No email app found. help@tillora.example copied.");
    owner.click("Open");
    owner.click("Privacy policy");
    owner.sees("Could not open the browser. Visit https://tillora.example/privacy-policy");
    owner.press("Escape");
    owner.seesNo("Refund policy");
    owner.click("Customers");
    owner.click("Aarav Mehta…");
    for (const char *way : {"Call", "WhatsApp", "Map"}) {
        owner.click(way);
        owner.sees("Could not open it");
    }
}

TEST_F(Links, ByTouchTheyDoThoughTheirSheetHasClosed)
{
    const QString person = demo.cloud.store.transaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Ravi Iyer", .phone = "919800000001"});
        // The agent's number ends in 2 and the owner's in 1, so the notices below show whose
        // number was copied.
        cloud::addRestaurant(tx, id, {.id = "26RAVI0001", .name = "Iyer Mess", .country = "IN", .agent = SalesAgent{.name = "Meena", .phone = "919800000002"}});
        return id;
    });
    demo.signIn(person);
    demo.till().openTouch({390, 844});
    owner.tap("More");
    owner.tap("Sales partner");
    owner.tap("Tillora team");
    owner.sees("Need help?");
    owner.press("Back");
    owner.seesNo("Need help?");
    const struct { QStringList taps; const char *notice; } links[] = {
        {{"Sales partner", "Call"}, "Cannot call from here. +91 98000 00002 copied."},
        {{"Sales partner", "WhatsApp"}, "WhatsApp not found. +91 98000 00002 copied."},
        {{"Sales partner", "Tillora team", "Email"}, "No email app found. help@tillora.example copied."},
        {{"Restaurant settings", "Delete account", "Contact support"}, "No browser found. https://tillora.example/contact copied."},
    };
    // Each row starts from the More page and nothing here goes back. The sheets must therefore
    // have closed by themselves, or the first tap of the next row would not find its button.
    for (const auto &[taps, notice] : links) {
        for (const QString &name : taps)
            owner.tap(name);
        owner.sees(notice);
    }
}
