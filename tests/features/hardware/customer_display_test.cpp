/*
 * Drives the customer display from the till's side: what it shows during a bill, whom it talks to,
 * and when its program is started again. The fixture replaces the real program by a shell script
 * that notes its start arguments and then waits or exits. Settings written to the database switch
 * the display on and off, which takes effect some time after the write. What is shown can be read
 * at once after each call, while status changes and starts have to be waited for.
 */
#include "features/hardware/customer_display.h"
#include "features/hardware/till_link.h"
#include "support/device.h"
#include "support/wait.h"
#include <QTcpSocket>

namespace {

// The process at the other end only tells how it was started. The test speaks for it.
struct GuestsDisplay : testing::Test {
    GuestsDisplay()
    {
        QFile program(folder.filePath("display"));
        EXPECT_TRUE(program.open(QFile::WriteOnly));
        // Appends the second argument and the token from the environment to "starts". It ends with
        // the code in the file "code" if there is one, and otherwise sleeps longer than the tests
        // need it.
        program.write("#!/bin/sh\ncd \"$(dirname \"$0\")\"\necho \"$2 $TILLORA_DISPLAY_TOKEN\" >> starts\n[ -f code ] && exit \"$(cat code)\"\nexec sleep 30\n");
        program.setPermissions(QFile::ReadOwner | QFile::ExeOwner);
        // Closing writes out the buffered text, and Linux does not run a file that is still open
        // for writing.
        program.close();
        // Has to be in place before the display is fetched on the next line, so that the script is
        // started. The short times keep the tests quick.
        device.providers.use(std::make_shared<DisplayProgram>(DisplayProgram{.file = program.fileName(), .toProveItself = 300, .toEnd = 200, .toRestart = 20}));
        display = device.get<CustomerDisplay>();
        tick.start(20);
    }
    // Runs before the members are destroyed, so the folder and the device still exist while the
    // display shuts down.
    ~GuestsDisplay() override { waitFor(display->shutdown()); }

    void set(const HardwareSettings &settings)
    {
        device.run([settings](Tx &tx) { storeHardwareSettings(tx, settings); });
    }
    // Empty as long as the program has not been started, since the file does not exist until then.
    QStringList starts() const
    {
        QFile file(folder.filePath("starts"));
        return file.open(QFile::ReadOnly) ? QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts) : QStringList();
    }
    // Opening for writing empties the file, so a later code replaces the earlier one.
    void exitWith(const char *code)
    {
        QFile file(folder.filePath("code"));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(code);
    }
    // The argument has the form name=port, and the token follows after a space. The last line
    // counts, as a restart brings a new token.
    DisplayStart lastStart()
    {
        EXPECT_TRUE(spinUntil([&] { return !starts().isEmpty(); }));
        const QStringList how = starts().last().split(' ');
        return {how[0].section('=', 1).toUShort(), how[1]};
    }
    bool comesTo(DisplayStatus::Code code) { return spinUntil([&] { return display->status().code == code; }); }
    // What the guest sees, in a few words.
    QString seen() const
    {
        const DisplayState &state = display->shown();
        // A dash keeps an absent amount apart from an amount of 0.
        const auto amount = [](std::optional<qint64> paise) { return paise ? QString::number(*paise) : QStringLiteral("-"); };
        switch (state.stage) {
        case DisplayStage::Idle: return state.message;
        case DisplayStage::Cart: return "cart " + amount(state.total);
        case DisplayStage::Pay: return "pay " + amount(state.total) + '+' + amount(state.tip) + " given " + amount(state.received) + " change " + amount(state.change) + ' ' + state.upiLink.value_or("-");
        case DisplayStage::Done: return "thanks " + amount(state.total) + " change " + amount(state.change);
        }
        return {};
    }
    static DisplayState cart(qint64 total)
    {
        return {.stage = DisplayStage::Cart, .lines = {{"Tea", "1", total}}, .total = total};
    }

    QTimer tick;                                       // nothing else tells that the program has written
    QTemporaryDir folder;
    Device device{QUrl()};
    std::shared_ptr<CustomerDisplay> display;
};

}

TEST_F(GuestsDisplay, FollowsABillToItsThanks)
{
    display->cart(cart(45000));
    EXPECT_EQ(seen(), "Welcome");                      // it is off
    set({.display = true, .displayMessage = " Namaste "});
    ASSERT_TRUE(comesTo(DisplayStatus::Starting));
    EXPECT_EQ(seen(), "Namaste");

    display->cart(cart(45000));
    EXPECT_EQ(seen(), "cart 45000");
    // 45000 and a tip of 2000 make 47000, so 50000 leaves 3000 as change.
    display->payment({.total = 45000, .tip = 2000, .received = 50000}, "₹");
    EXPECT_EQ(seen(), "pay 45000+2000 given 50000 change 3000 -");
    // Too little was given, and the change stays at 0 instead of going negative.
    display->payment({.total = 45000, .received = 40000}, "₹");
    EXPECT_EQ(seen(), "pay 45000+0 given 40000 change 0 -");
    display->payment({.total = 45000, .upiId = "a@b", .upiLink = "upi://pay"}, "₹");
    EXPECT_EQ(seen(), "pay 45000+0 given - change 0 upi://pay");
    display->cart(cart(46000));                        // its customer was picked meanwhile
    EXPECT_EQ(seen(), "pay 45000+0 given - change 0 upi://pay");
    // The cart that came in during the payment was kept, so cancelling shows 46000 and not 45000.
    display->paymentCancelled();
    EXPECT_EQ(seen(), "cart 46000");

    display->payment({.total = 46000}, "₹");
    // The change is 50000 - 46000 = 4000. None of the next three calls may take the thanks away;
    // the first cart with something on it does.
    display->paid("A-1", 50000, "₹", 46000);
    display->paymentCancelled();
    display->cart({.stage = DisplayStage::Cart});      // the next bill, with nothing on it yet
    display->leave(cart(46000));
    EXPECT_EQ(seen(), "thanks 46000 change 4000");
    display->cart(cart(100));
    EXPECT_EQ(seen(), "cart 100");
    display->paysOther(cart(7000));                    // a printed bill, while this one is open
    display->payment({.total = 7000}, "₹");
    EXPECT_EQ(display->shown().lines, cart(7000).lines);
    display->paymentCancelled();
    EXPECT_EQ(seen(), "cart 100");
    // Leaving a bill other than the one shown changes nothing. The cart of 100 has to be the one
    // that is left before the greeting returns.
    display->leave(cart(7000));
    EXPECT_EQ(seen(), "cart 100");
    display->leave(cart(100));
    EXPECT_EQ(seen(), "Namaste");

    set({.display = true, .displayQr = false});
    ASSERT_TRUE(spinUntil([&] { return seen() == "Welcome"; }));
    // With displayQr off, the UPI link is held back although the payment brings one.
    display->payment({.total = 100, .upiId = "a@b", .upiLink = "upi://pay"}, "₹");
    EXPECT_EQ(seen(), "pay 100+0 given - change 0 -");
}

TEST_F(GuestsDisplay, SpeaksOnlyToTheProcessItStarted)
{
    set({.display = true});
    const DisplayStart start = lastStart();
    // One peer sends a wrong token and the other sends nothing. Both must be cut off without
    // having received a byte.
    QTcpSocket stranger, silent;
    stranger.connectToHost(QHostAddress::LocalHost, start.port);
    silent.connectToHost(QHostAddress::LocalHost, start.port);
    stranger.write("{\"token\":\"guess\"}\n");
    EXPECT_TRUE(spinUntil([&] { return stranger.state() == QTcpSocket::UnconnectedState && silent.state() == QTcpSocket::UnconnectedState; }));
    EXPECT_EQ(stranger.readAll() + silent.readAll(), "");

    TillLink till(start);
    QByteArrayList told;
    bool isOver = false;
    QObject::connect(&till, &TillLink::told, &till, [&](const QByteArray &message) { told << message; });
    QObject::connect(&till, &TillLink::ended, &till, [&] { isOver = true; });
    till.open();
    ASSERT_TRUE(comesTo(DisplayStatus::On));
    display->cart(cart(45000));
    // The first message comes with the connection, the second is the cart.
    ASSERT_TRUE(spinUntil([&] { return told.size() == 2; }));
    EXPECT_EQ(DisplayState::fromJson(parseJsonObject(told[1].toStdString())), cart(45000));

    set({});
    EXPECT_TRUE(comesTo(DisplayStatus::Off));
    EXPECT_TRUE(spinUntil([&] { return isOver; }));
}

TEST_F(GuestsDisplay, ComesBackUnlessItWasClosed)
{
    // The code is written before the display is switched on, so that the first start already finds
    // it.
    exitWith("2");
    set({.display = true});
    ASSERT_TRUE(comesTo(DisplayStatus::Failed));
    EXPECT_EQ(display->status().label(), "The customer display keeps closing (code 2).");
    // The first start and three more; then it gives up.
    EXPECT_EQ(starts().size(), 4);

    exitWith("0");
    display->reopen();
    // Code 0 counts as closed on purpose, so reopen() adds one start and no restart follows.
    EXPECT_TRUE(comesTo(DisplayStatus::Closed));
    EXPECT_EQ(starts().size(), 5);
    EXPECT_NE(starts()[3], starts()[4]);               // a secret of its own each time
}
