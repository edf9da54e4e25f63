// How people get into the program, from the splash to the first page that is theirs.
#include "cloud/store/join_codes.h"
#include "core/db/app_database.h"
#include "core/db/outbox.h"
#include "core/db/session_database.h"
#include "core/network/api_client.h"
#include "features/auth/app_links.h"
#include "features/media/read_qr.h"
#include "features/auth/session_controller.h"
#include "features/auth/staff_code.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include "support/screens/phone_showing.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QQmlContext>
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// Plays people who sign in by phone, email, QR code, link or staff code, against a demo cloud
// whose faults, clock and sent codes the tests control. A test first arranges what must be there
// at the start, such as faults, cameras or links, then calls open(), which creates the person who
// clicks, types and reads. Codes are fetched from the cloud's own record of what was sent. The
// labels here name the code boxes while they are still empty, which is how typeCode knows that
// they are ready for another try.
const QString emptyBoxes = "Code, 0 of 6 digits entered", emptyJoinBoxes = "Join code, 0 of 6 characters";

// That of the page or panel to which a control belongs.
QObject *controllerOf(const QQuickItem *control)
{
    // The context object is the root of the component in which the control was written, and that
    // is where "controller" is looked up. The control must exist, as nothing here checks for null.
    return qmlContext(control)->contextObject()->property("controller").value<QObject *>();
}

struct SignInPages : testing::Test {
    DemoTill demo;
    // Empty until open(), because a person needs a till that is already open. Tests that prepare
    // something first must not use it earlier.
    std::optional<Person> person;

    void open()
    {
        demo.goAbroad();
        demo.till().open();
        demo.till().singleton("Tillora.Kit", "Motion").setProperty("reduced", true);   // a dialog that fades swallows clicks
        person.emplace(demo.till(), "sign-in");
    }
    // Gives the latest code, so after a resend it is the new one. Phones are looked up by digits
    // with the country code, as in 919000012345, and emails in lower case.
    QString codeFor(const QString &to) { return demo.cloud.services.codes.lastSent(to).value(); }
    void sendCodeTo(const QString &phone)
    {
        person->click("Have an Indian mobile number?");
        person->type(phone);
        person->press("Return");
    }
    void typeCode(const QString &code, const QString &boxes = emptyBoxes)
    {
        // After a wrong code the boxes have to be empty and focused again before the next one is
        // typed, or its first digits would be lost.
        person->until([&] { return person->find(boxes) && person->find(boxes)->hasActiveFocus(); }, "the boxes wait for a code");
        person->type(code);
    }
    // Something that goes wrong on the way to the cloud account.
    void fail(const char *path, cloud::Fault fault = {.cut = true}) { demo.cloud.services.faults.add(path, fault); }
    // Puts a new invitation for a cashier into the demo restaurant and returns its bare code;
    // StaffCode::display makes the form that people read.
    QString invite()
    {
        return demo.cloud.store.transaction([&](Tx &tx) {
            return cloud::addInvite(tx, {.restaurantId = demo.demo.restaurantId, .name = "Meera Rao", .role = "cashier"});
        });
    }
};

}

TEST_F(SignInPages, ANewOwnerComesInByPhoneThoughTheNetworkComesAndGoes)
{
    open();
    // The fault meets one call: the second press of Return below gets through without anything
    // being cleared.
    fail("/sms/send");
    sendCodeTo("+91 90000-12345");
    person->sees("Could not reach the SMS service. Check your connection and try again.");
    person->press("Return");
    person->sees("+91 90000 12345");
    // Two faults lie one behind the other. Typing the code meets the first, "Continue" gets past
    // it and meets the second, and the next "Continue" signs in, all without typing the code
    // again.
    fail("/sms/verify");
    fail("/v1/auth/phone");
    typeCode(codeFor("919000012345"));
    person->sees("Could not reach the SMS service. Check your connection and try again.");
    person->click("Continue");
    person->sees("No internet connection. Check your network and try again.");
    person->click("Continue");
    person->sees("Signed in");
    person->sees("Who's in charge?");
}

TEST_F(SignInPages, ACodeThatIsWrongOldOrTriedTooOftenIsAskedForAgain)
{
    open();
    sendCodeTo("9876543210");
    // The x is no digit and is skipped, which leaves the six zeros of a complete but wrong code.
    typeCode("00000x0");
    person->sees("Incorrect OTP. Please try again.");
    // Moves the clock on by 660,000 ms, eleven minutes, so that the right code is refused for its
    // age alone.
    demo.later += 11 * 60'000;
    typeCode(codeFor("919876543210"));
    person->sees("This OTP has expired. Tap Resend code to get a new one.");

    person->click("Change");
    person->press("Return");                     // the number is still there
    for (int i = 0; i < 6; ++i)
        typeCode("000000");
    person->sees("Too many tries. Please wait a minute and request a new OTP.");
    EXPECT_FALSE(person->find("Resend code"));
    // The countdown is set on the controller itself. Seeing 0:01 next shows that it still runs
    // down by itself before "Resend code" comes back.
    controllerOf(person->find(emptyBoxes))->setProperty("countdown", 2);   // 40 seconds take too long here
    person->sees("0:01");
    person->click("Resend code");
    person->sees("A new code is on its way");
    typeCode(codeFor("919876543210"));
    person->sees("Welcome back, Asha");
}

TEST_F(SignInPages, AnOwnerComesBackByEmailWithACopiedCode)
{
    open();
    person->sees("Continue with email");
    person->press("Return");
    person->sees("What's your email address?");
    person->press("Return");                     // nothing to send yet
    // The space and the capitals must do no harm, but an ending of one letter is refused. The text
    // stays in the field, so typing "xample " completes it, and the address is then shown trimmed
    // and in lower case.
    person->type(" Asha@SpiceRoute.e");
    person->press("Return");
    person->sees("Enter a valid email address");
    person->type("xample ");
    person->press("Return");
    person->sees("asha@spiceroute.example");
    QGuiApplication::clipboard()->setText("Your code is below");
    person->press("Ctrl+V");
    person->sees("No 6-digit code found to paste");
    // The code must be picked out of a whole sentence; the text pasted before had no digits and
    // left the boxes empty.
    QGuiApplication::clipboard()->setText("Tillora: " + codeFor("asha@spiceroute.example") + " is your code.");
    person->press("Ctrl+V");
    person->sees("Welcome back, Asha");
    person->sees("Spice Route");
}

TEST_F(SignInPages, APhoneThatIsSignedInScansTheCodeOnTheScreen)
{
    // Set before open(), since the page asks for its QR code as soon as it shows.
    fail("/v1/auth/qr/start");
    open();
    person->sees("No internet connection. Check your network and try again.");
    person->click("Try again");
    person->sees("QR code to sign in with your phone");
    // Reads the code from a picture of the window, as a phone would, so it also checks that the
    // code can be scanned at the size and in the colours shown.
    const auto scanned = readQr(demo.till().window().grabWindow());
    ASSERT_TRUE(scanned && scanned->startsWith("TILLORA:PC:"));
    // One poll fails and nobody clicks anything afterwards: the page has to go on asking until it
    // hears of the approval.
    fail("/v1/auth/qr/poll");
    // "TILLORA:PC:" has 11 characters, so mid(11) leaves what follows it, which is what the cloud
    // approves.
    EXPECT_TRUE(demo.cloud.services.pcSignIns.approve(scanned->mid(11), demo.demo.ownerId));
    person->sees("Welcome back, Asha");
    person->sees("Spice Route");
}

TEST_F(SignInPages, ALinkOfTheWebAppIsFollowedOnceThePersonSaysSo)
{
    const auto links = demo.till().providers.get<AppLinks>();
    // Makes a new link at each call, so a link that was declined or used is not met again by the
    // next step.
    const auto link = [&] { return "tillora://signin?s=" + demo.cloud.services.pcSignIns.link(demo.demo.ownerId); };
    const QString question = "Sign in as Asha Kulkarni (+919876543210)?";
    links->init({link()});
    open();
    person->sees(question);
    // Made now but opened only after the clock has moved on six minutes, when it has to be too
    // old.
    const QString late = link();
    links->open(link());                         // has to wait for the answer
    // Declines the first link, upon which the waiting one asks the same question; the second
    // Escape declines that one.
    person->press("Escape");
    person->sees(question);
    person->press("Escape");
    person->seesNo(question);
    demo.later += 6 * 60'000;
    links->open(late);
    person->sees("That sign-in link has expired or was already used. In the web app, click Open in the Windows app again.");

    person->click("Continue with email");
    links->open(link());
    person->click("Sign in");
    person->sees("Spice Route");
    links->open(link());
    person->sees("Already signed in");
}

TEST_F(SignInPages, WhoeverStartsTheProgramWithALinkIsNotAsked)
{
    // With "--agreed" beside the link the sign-in goes through without a click, while the same
    // kind of link alone brings up the question in the test above.
    demo.till().providers.get<AppLinks>()->init({"--agreed", "tillora://signin?s=" + demo.cloud.services.pcSignIns.link(demo.demo.ownerId)});
    open();
    person->sees("Spice Route");
}

TEST_F(SignInPages, StaffTypeTheCodeOfTheOwner)
{
    open();
    person->click("Enter join code");
    person->sees("No webcam found. Plug one in, open a picture of the code, or go back and type the code.");
    typeCode("aaaaau-a", emptyJoinBoxes);
    person->sees("That code is not right. Check it with the owner.");
    // The cloud does the work but its answer is lost. Clicking "Join" sends the same code again,
    // and it must let the same person in although a code works once.
    fail("/v1/auth/staff", {.dropReply = true});     // the account has taken the code
    QGuiApplication::clipboard()->setText("Your Tillora join code for Spice Route: " + StaffCode::display(invite()) + " (works once, until 6:30 PM)");
    person->press("Ctrl+V");
    person->sees("No internet connection. Check your network and try again.");
    person->click("Join");
    person->sees("Welcome to Spice Route, Meera");
}

TEST_F(SignInPages, StaffHoldTheOwnersPhoneBeforeTheWebcam)
{
    demo.cameras->number = 1;
    // A code for signing in a computer has the wrong prefix for joining. The webcam keeps reading
    // after it, as the next message comes without a click.
    demo.cameras->seen = phoneShowing("TILLORA:PC:K7M2P9");
    open();
    person->click("Enter join code");
    person->sees("That isn’t a Tillora join code.\nScan the QR on the owner’s phone.");
    // An empty picture stands for a webcam that gives nothing more. After that it takes "Try
    // again" to start it anew, so the right code is put before it first.
    demo.cameras->seen = QImage();
    person->sees("The webcam stopped. Plug it back in, or go back and type the code.");
    demo.cameras->seen = phoneShowing("TILLORA:JOIN:" + invite());
    person->click("Try again");
    person->sees("Welcome to Spice Route, Meera");
}

TEST_F(SignInPages, StaffOpenAPictureOfTheCode)
{
    const QTemporaryDir home;
    const QByteArray before = qgetenv("HOME");
    // Qt takes the home directory from HOME on Unix, so the pictures below can be clicked by name
    // without looking through folders. The variable belongs to the whole process and is put back
    // at the end for the tests that follow.
    qputenv("HOME", home.path().toUtf8());
    phoneShowing("https://www.tillora.example/j/" + invite()).save(home.filePath("code.jpg"));
    phoneShowing("upi://pay?pa=spiceroute@upi").save(home.filePath("upi.png"));
    QImage(300, 200, QImage::Format_RGB32).save(home.filePath("dish.png"));
    open();
    person->click("Enter join code");
    // The picture that works comes last because it signs in and leaves the page on which the
    // others are tried.
    const std::pair<const char *, const char *> pictures[] = {
        {"dish.png", "No QR code found in that picture."}, {"upi.png", "That isn’t a Tillora join code."}, {"code.jpg", "Welcome to Spice Route, Meera"}};
    for (const auto &[file, outcome] : pictures) {
        person->click("Open a picture of the code");
        person->click(file);
        person->sees(outcome);
    }
    qputenv("HOME", before);
}

TEST_F(SignInPages, ACodeThatNobodyScansIsRenewedForAWhile)
{
    open();
    const auto shown = [&] { return person->find("QR code to sign in with your phone"); };
    person->until(shown, "the first code shows");
    QObject *controller = controllerOf(shown());
    for (int i = 0; i < 4; ++i) {
        // A renewed code must replace the old one in the cloud; otherwise the number would grow
        // with each round.
        EXPECT_EQ(demo.cloud.services.pcSignIns.all().size(), 1u);
        // Five minutes and one second, after which tick is called by hand to spare the wait for
        // the timer.
        demo.later += 301'000;
        QMetaObject::invokeMethod(controller, "tick");
        // The first three rounds wait for a new code. The fourth does not, because by then the
        // page has stopped renewing and offers "Show code".
        person->until([&] { return i == 3 || shown(); }, "a new code shows");
    }
    person->click("Show code");
    person->until(shown, "a new code shows");
}

TEST_F(SignInPages, SomebodyElseIsAskedBeforeUnsentChangesAreLost)
{
    demo.signIn();
    // The change is written to the outbox and waited for before the till opens, so it is surely
    // there to be counted when somebody else wants to sign in.
    const auto queue = [](Tx &tx) { addToOutbox(tx, {.id = "c1", .restaurantId = "R1", .kind = "order", .docId = "b1", .op = "patch", .data = "{}"}); };
    waitFor(demo.till().providers.get<AppDatabase>()->transaction(queue));
    open();
    person->sees("Spice Route");
    // Ends the session from outside, as a refusal by the cloud would. The unsent change stays on
    // the device, which is why the next person has to be asked.
    emit demo.till().providers.get<ApiClient>()->sessionExpired();
    person->sees("Your session has ended. Please sign in again.");
    person->click("Enter join code");
    const QString code = invite();
    typeCode(code, emptyJoinBoxes);
    person->sees("Sign in and lose changes?");
    person->sees("1 change on this device has not synced yet and will be lost. To keep them, let somebody sign in first who works at the restaurant used here before.");
    // Staying must also end the joining that was under way, and leave the way back to the sign-in
    // page with its message unchanged.
    person->click("Stay");
    person->seesNo("Joining…");
    person->click("Back");
    person->sees("Your session has ended. Please sign in again.");
}
