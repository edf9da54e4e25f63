// How people get in on a phone or tablet: signing up, joining, and what comes between.
#include "cloud/store/join_codes.h"
#include "cloud/store/restaurants.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "features/auth/app_links.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "support/screens/phone_showing.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Follows people from the first page of a phone or tablet to the home page or the kitchen display:
// by a code sent to their number, a join code, a scanned picture or a link. The fixture holds the
// till and the person, and its helpers reach into the cloud behind the till for sent codes,
// invites and faults. Faults and links that should meet the start are put in place before the
// window opens. Where a request fails, the tests mostly repeat the last tap and expect what was
// entered to be there still.
struct TouchStart : testing::Test {
    DemoTill demo;
    Person person{demo.till(), "touch-start"};

    // Goes abroad before the window opens, so that the first page already shows the way in for an
    // Indian number that some tests tap.
    void open(QSize size)
    {
        demo.goAbroad();
        demo.till().openTouch(size);
    }
    // Takes the number with its country code and without a plus, as in 919000012345. A code must
    // have been sent there, or value() throws.
    QString codeFor(const QString &to) { return demo.cloud.services.codes.lastSent(to).value(); }
    // Meets one request to that path; the next one gets through. By default the connection is cut.
    void fail(const char *path, cloud::Fault fault = {.cut = true}) { demo.cloud.services.faults.add(path, fault); }
    // Adds a new invite to the demo restaurant each time and gives back its code.
    QString invite()
    {
        return demo.cloud.store.transaction([&](Tx &tx) {
            return cloud::addInvite(tx, {.restaurantId = demo.demo.restaurantId, .name = "Meera Rao", .role = "cashier"});
        });
    }
    // Uses the keys shown on the screen, one tap for each digit, where other steps type.
    void tapAll(const QString &digits)
    {
        for (const QChar digit : digits)
            person.tap(digit);
    }
};

}

TEST_F(TouchStart, ANewOwnerStandsOnTheHomeThoughTheNetworkComesAndGoes)
{
    open({360, 640});
    person.tap("Have an Indian mobile number?");
    person.type("9000012345");
    fail("/v1/auth/whatsapp/start");
    person.tap("Send code");
    person.tap("WhatsApp");
    person.sees("No internet connection. Check your network and try again.");
    person.tap("Send code");                     // the number is still there
    person.tap("WhatsApp");
    person.sees("+91 90000 12345");
    // Half a code, then back. The next page has to start at 0 of 6, and the code looked up after
    // that is the one sent last.
    tapAll("408");
    person.press("Back");
    person.tap("Send code");
    person.tap("WhatsApp");
    person.sees("Code, 0 of 6 digits entered");
    tapAll(codeFor("919000012345"));

    person.sees("Who's in charge?");
    person.type("Asha Rao");
    person.tap("Continue");
    person.type("Green Leaf");
    person.sees("GREEN LEAF");
    person.press("Back");
    person.sees("Who's in charge?");
    // The restaurant's name was typed before going back and turning the screen, and has to be
    // there on the way forward.
    demo.till().window().resize(800, 1280);      // another device, or this one turned
    person.tap("Continue");
    person.sees("GREEN LEAF");
    person.tap("Continue");
    person.tap("Create account");
    person.sees("Choose your state");
    person.tap("State");
    person.tap("Search");
    person.type("karn");
    person.tap("Karnataka");
    person.seesNo("Choose state");
    // Here the reply is lost instead of the connection being cut. The owner sees the same notice,
    // and repeating the tap has to end in the welcome all the same.
    fail("/v1/onboarding", {.dropReply = true});
    person.tap("Create account");
    person.sees("No internet connection. Check your network and try again.");
    person.tap("Create account");
    person.sees("Welcome to Tillora!");
    person.sees("Start a bill");
}

TEST_F(TouchStart, AnOwnerComesBackWithACodeFromAMessage)
{
    open({390, 844});
    person.tap("Have an Indian mobile number?");
    // Ten digits, but Indian mobile numbers start with 6 to 9.
    person.type("5876543210");
    person.tap("Send code");
    person.sees("Enter a valid 10-digit mobile number");
    person.fill("Mobile number", "9876543210");
    person.seesNo("Enter a valid 10-digit mobile number");
    person.tap("Send code");
    person.tap("SMS");                           // once it can be chosen
    person.sees("Enter the code\nwe texted you");
    QGuiApplication::clipboard()->setText("Your code");
    person.tap("Paste code");
    person.sees("No 6-digit code found to paste");
    // The six digits are picked out of the sentence around them; the text before had none and was
    // refused.
    QGuiApplication::clipboard()->setText("Tillora: " + codeFor("919876543210") + " is your code.");
    person.tap("Paste code");
    person.sees("Welcome back, Asha");
    person.sees("Start a bill");
}

TEST_F(TouchStart, AnOwnerAddsAnotherRestaurant)
{
    demo.signIn();
    open({390, 844});
    person.tap("More");
    person.tap("Spice Route");
    person.tap("Add restaurant");
    person.seesNo("Your restaurants");
    person.type("Spice Route Dubai");
    person.press("Back");
    person.tap("Keep editing");
    person.tap("Continue");
    person.tap("Country");
    person.tap("Search");
    person.type("+971");
    person.tap("United Arab Emirates");
    // The currency follows from the country chosen, not from the owner's first restaurant.
    person.sees("Bills will use AED. You can change it in Restaurant settings.");
    person.tap("Add restaurant");
    person.sees("Spice Route Dubai is ready");
    person.sees("Spice Route Dubai");
}

TEST_F(TouchStart, StaffHoldTheOwnersPhoneBeforeTheCamera)
{
    demo.cameras->number = 1;
    // A code of the same family but for another purpose. It has to be told apart from the
    // TILLORA:JOIN one that is shown later.
    demo.cameras->seen = phoneShowing("TILLORA:PC:K7M2P9");
    open({390, 844});
    person.tap("Enter join code");
    person.type("ab-");                          // no code has a dash
    person.press("Backspace");
    person.sees("Join code, 1 of 6 characters");
    person.press("Backspace");
    // Nobody taps Join: the code is sent as soon as it is full. It is refused, and the field is
    // emptied and ready for another.
    person.type("aaaaau-a");
    person.sees("That code is not right. Check it with the owner.");
    person.until([&] { return person.find("Join code, 0 of 6 characters")->hasActiveFocus(); }, "another code can be typed");
    person.tap("Scan QR code instead");
    person.sees("That isn’t a Tillora join code.\nScan the QR on the owner’s phone.");
    // Changed before the scanner is opened again, which would otherwise read the first picture
    // once more.
    demo.cameras->seen = QImage(300, 300, QImage::Format_RGB32);
    person.press("Back");
    // The two groups of three are joined into one code, and the time in the same sentence is not
    // taken for part of it.
    QGuiApplication::clipboard()->setText("Your Tillora join code for Spice Route: AAA AAA (works once, until 6:30 PM)");
    person.press("Ctrl+V");
    person.sees("That code is not right. Check it with the owner.");
    person.tap("Scan QR code instead");
    person.sees("Hold the owner’s phone up to the webcam");
    fail("/v1/auth/staff");
    demo.cameras->seen = phoneShowing("TILLORA:JOIN:" + invite());
    person.sees("No internet connection. Check your network and try again.");
    person.tap("Join");                          // the code is still there
    person.sees("Welcome to Spice Route, Meera");
    person.sees("Start a bill");
}

TEST_F(TouchStart, StaffComeByALinkOnce)
{
    const QString dead = "https://tillora.example/j/K7M2P9";
    const auto links = demo.till().providers.get<AppLinks>();
    // Given before the window opens, like a link the program was started with; the ones further
    // down reach it while it runs.
    links->init({dead});
    open({390, 844});
    person.sees("That code is not right. Check it with the owner.");
    links->open("https://example.com/j/K7M2P9");
    links->open("https://www.tillora.example/j/" + invite());
    person.sees("Welcome to Spice Route, Meera");
    person.sees("Start a bill");
    links->open(dead);
    person.sees("You are already signed in. Sign out first to join with this link.");
}

TEST_F(TouchStart, ALinkOfTheWebAppSignsInWhoeverAgreesToIt)
{
    // Makes a new link at each call, so the one turned down below is not the one agreed to later.
    const auto link = [&] { return "tillora://signin?s=" + demo.cloud.services.pcSignIns.link(demo.demo.ownerId); };
    const auto links = demo.till().providers.get<AppLinks>();
    links->init({link()});
    open({390, 844});
    person.sees("Sign in as Asha Kulkarni (+919876543210)?");
    person.press("Back");
    person.seesNo("Sign in as Asha Kulkarni (+919876543210)?");
    // With this word before the link the question is not asked again.
    links->init({"--agreed", link()});           // by whoever started the program
    person.sees("Start a bill");
    links->open(link());
    person.sees("Tillora is already signed in on this PC. To use another account, sign out here first, then click Open in the Windows app again.");
    EXPECT_FALSE(links->signIn()) << "it would sign in whoever signs out";
}

TEST_F(TouchStart, TheLinkThatBroughtTheProgramHereCountsOnce)
{
    // The invite is made while the lambda is being created, so its transaction in the cloud is
    // over before the one in the till's own database starts.
    const auto install = [code = invite()](Tx &tx) {
        setValue(tx, "acq", R"({"plat":"windows","referrer":"utm_source=staff&join=)" + code + "\"}");
    };
    waitFor(demo.till().providers.get<AppDatabase>()->transaction(install));
    fail("/v1/auth/staff");
    open({390, 844});
    person.sees("No internet connection. Check your network and try again.");
    // The code was tried once and failed for want of a network. After the restart it must not be
    // tried again, nor stand in the field.
    demo.restart();
    open({390, 844});
    Person later(demo.till(), "touch-later");
    later.sees("Sign in or create an account");
    later.tap("Enter join code");
    later.sees("Join code, 0 of 6 characters");
}

TEST_F(TouchStart, ACookWhoAlsoOwnsARestaurantGoesFromOneToTheOther)
{
    demo.cloud.store.transaction([&](Tx &tx) {
        // The same person is kitchen staff in one restaurant and owner of the other, so each
        // switch also changes the role and the first page.
        cloud::addStaff(tx, demo.demo.restaurantId, demo.demo.captainId, "kitchen");
        cloud::addRestaurant(tx, demo.demo.captainId, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN"});
    });
    demo.signIn(demo.demo.captainId);
    open({390, 844});
    // The second round starts from what the first one left, which shows that switching back leads
    // to the kitchen display again.
    for (int round = 0; round < 2; ++round) {
        person.sees("Kitchen display");
        // The display is this person's first page, with nothing before it.
        person.seesNo("Back");
        person.tap("More");
        person.tap("Switch restaurant");
        person.tap("Green Leaf");
        person.sees("Start a bill");
        person.tap("More");
        person.tap("Green Leaf");
        person.tap("Spice Route");
    }
    person.tap("More");
    person.tap("Sign out");
    person.sees("Sign out of Tillora?");
}
