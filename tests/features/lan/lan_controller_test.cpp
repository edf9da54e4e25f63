/*
 * Runs two or more devices in one process and lets them find, pair with and talk to each other
 * over real local sockets. Each has its own database, clock and LAN port; one becomes the host,
 * the others join it or pair with its key, and bills must then appear in the other's database.
 * Further tests put a relay or a false host in the middle, to check what goes over the wire and
 * what is accepted from it. Everything runs on one event loop, so results are waited for with
 * spinUntil and waitFor.
 */
#include "core/db/restaurants.h"
#include "features/billing/billing_test.h"
#include "features/desktop/duties.h"
#include "features/lan/lan_controller.h"
#include "features/orders/order_changes.h"
#include "features/selling/billing_service.h"
#include "platform/discovery.h"
#include "support/device.h"
#include "support/wait.h"

namespace {

const QString restaurantId = "R1";

// The system picks a port that is free, and the server gives it back on return, so that a device
// can listen there itself.
quint16 freePort()
{
    QTcpServer server;
    server.listen();
    return server.serverPort();
}

// A device with the cafe opened and its LAN side started by the time the constructor returns.
// Giving it the port of another device makes the two compete for it.
struct LanDevice : Device {
    explicit LanDevice(quint16 port = freePort()) : Device(QUrl("http://127.0.0.1:1"))      // there is no internet
    {
        // The port and the discovery are set before the LAN controller is first asked for. The
        // D-Bus name belongs to no connection, so nothing is found or announced on the real
        // network, and the tests pass addresses themselves.
        providers.use(std::make_shared<LanPort>(LanPort{port}));
        providers.use(std::make_shared<Discovery>(QDBusConnection("none")));
        // Adds 500 ms for every 250 that really pass.
        seconds.callOnTimeout([this] { now += 500; });            // twice as fast as everybody else's
        seconds.start(250);
        run([&](Tx &tx) { openCafe(tx, restaurantId); });
        waitFor(lan()->startFor(restaurantId, "Asha"));
    }
    QTimer seconds;
    std::shared_ptr<LanController> lan() { return get<LanController>(); }
    // Links change as sockets and timers fire, so this keeps the event loop running for up to five
    // seconds and returns false after that.
    bool becomes(LanLink link) { return spinUntil([&] { return lan()->state().link == link; }, 5000); }
    Bill sell()
    {
        const Restaurant restaurant{.id = restaurantId, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
        return waitFor(get<BillingService>()->save(restaurant, cafeMenu(), {.lines = {tea()}, .payments = {{"cash", 1500}}}, {"U1", "Om"}));
    }
    // Looks in this device's own database, so it becomes true only once the bill has really been
    // stored here.
    bool getsToHave(const Bill &bill)
    {
        return spinUntil([&] { return run([&](Tx &tx) { return storedBill(tx, restaurantId, bill.id).has_value(); }); }, 5000);
    }
};

// An advert carries the fingerprint of the key and not the key itself, so whoever reads it still
// has to be let in. The host must be hosting already, as there is no pairing to read before.
LanAdvert advertOf(const LanState &host)
{
    return {.restaurantId = restaurantId, .fingerprint = lanFingerprint(host.pairing->key), .name = {}, .deviceName = {}, .address = "127.0.0.1", .port = host.pairing->port};
}

}

TEST(LanController, LetsADeviceInWhoseBillsThenTravelBothWays)
{
    LanDevice counter, phone;
    // Sold before there was a host, so the phone must receive what is older than its pairing too.
    const Bill early = counter.sell();
    waitFor(counter.lan()->setHosting(true));
    ASSERT_TRUE(counter.lan()->state().isHosting);
    EXPECT_TRUE(counter.get<Duties>()->isBusy());

    // A join waits until somebody at the host answers. The test is itself waiting for the join at
    // that time, so a timer has to play that person.
    QTimer allows;
    allows.callOnTimeout([&] {
        for (const JoinRequest &request : counter.lan()->state().joins)
            counter.lan()->answerJoin(request.id, true);
    });
    allows.start(20);
    EXPECT_EQ(waitFor(phone.lan()->join(advertOf(counter.lan()->state()))).outcome, JoinOutcome::Allowed);
    EXPECT_TRUE(phone.becomes(LanLink::Connected));
    EXPECT_TRUE(phone.getsToHave(early));
    // Once from the phone to the host, and once back.
    EXPECT_TRUE(counter.getsToHave(phone.sell()));
    EXPECT_TRUE(phone.getsToHave(counter.sell()));

    waitFor(counter.lan()->renewKey());          // the last words reach the phone, and it knows that it must pair again
    EXPECT_TRUE(phone.becomes(LanLink::Refused));
    EXPECT_EQ(phone.lan()->state().whyRefused, "Pair this device again: the host’s code changed.");
    // The end of the session must release the duty that hosting took on.
    counter.providers.endSession();
    EXPECT_FALSE(counter.get<Duties>()->isBusy());
}

// Somebody between a phone and its host, who passes everything on and keeps it.
struct Between : QTcpServer {
    explicit Between(int hostPort) : hostPort(hostPort)
    {
        listen(QHostAddress::LocalHost);
        // For each guest a connection to the real host is opened. It is a child of the guest's
        // socket and goes away with it. The greeting is sent first, ahead of anything the host
        // could say.
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *guest = nextPendingConnection(), *host = new QTcpSocket(guest);
            guest->write(greeting);
            host->connectToHost(QHostAddress::LocalHost, quint16(this->hostPort));
            const auto pass = [this](QTcpSocket *from, QTcpSocket *to) {
                connect(from, &QTcpSocket::readyRead, to, [this, from, to] {
                    QByteArray said = from->readAll();
                    // Kept before the offer of TLS is cut out, so it holds what was really sent.
                    // The cut is made in each piece as it arrives.
                    heard += said;
                    to->write(hidesTls ? said.replace(",\"tls\":1", "") : said);
                });
                connect(from, &QTcpSocket::disconnected, to, &QTcpSocket::disconnectFromHost);
            };
            pass(guest, host);
            pass(host, guest);
        });
    }
    int hostPort;
    bool hidesTls = false;
    QByteArray greeting, heard;
};

TEST(LanController, NobodyBetweenTwoDevicesHearsWhatTheySay)
{
    LanDevice counter, phone;
    waitFor(counter.lan()->setHosting(true));
    const LanPairing host = *counter.lan()->state().pairing;
    Between between(host.port);
    // The phone has the right key but the port of the one between, so all it says passes through
    // there.
    const LanPairing there{.host = "127.0.0.1", .port = between.serverPort(), .restaurantId = restaurantId, .key = host.key};
    waitFor(phone.lan()->pair(there));
    EXPECT_TRUE(phone.becomes(LanLink::Connected));
    EXPECT_TRUE(counter.getsToHave(phone.sell()));
    // The first words are exchanged in the open, which proves that the relay does listen. Without
    // this the checks below would also pass if it had heard nothing.
    EXPECT_TRUE(between.heard.contains("auth"));
    for (const char *secret : {"hello", "mac", "items", "INV-"})
        EXPECT_FALSE(between.heard.contains(secret)) << secret;

    between.hidesTls = true;                     // as if the host were an old one: the phone knows better, also after a restart
    for (const char *greeting : {"", "{\"t\":\"welcome\",\"host\":\"x\"}\n"}) {
        between.greeting = greeting;
        between.heard.clear();
        // Going to another restaurant and back ends the old connection and starts a new one, this
        // time without the offer of TLS. The phone must then refuse to go on in plain text, and
        // must not send its proof or its bills.
        waitFor(phone.lan()->startFor("R2", "Asha"));
        waitFor(phone.lan()->startFor(restaurantId, "Asha"));
        // False is what is wanted here, so this takes the whole second each time.
        EXPECT_FALSE(spinUntil([&] { return phone.lan()->state().link == LanLink::Connected; }, 1000));
        for (const char *secret : {"mac", "push"})
            EXPECT_FALSE(between.heard.contains(secret)) << secret;
    }
}

// It says what a host would, but hasn't the key, and slips in what seems to have come after the proof.
struct Rogue : QTcpServer {
    Rogue()
    {
        listen(QHostAddress::LocalHost);
        connect(this, &QTcpServer::newConnection, this, [this] {
            QTcpSocket *guest = nextPendingConnection();
            // This is sent in one go, so the welcome and the forged item already lie in the
            // phone's buffer when encryption is to begin. They must not be taken for something
            // said under it. The last line is left unfinished on purpose, to go on into what
            // follows.
            guest->write("{\"t\":\"auth\",\"n\":\"x\",\"tls\":1}\n{\"t\":\"tls\"}\n{\"t\":\"welcome\",\"host\":\"x\"}\n"
                         "{\"t\":\"items\",\"items\":[{\"id\":\"1\",\"dev\":\"x\",\"data\":{\"k\":\"hold\",\"op\":\"put\",\"doc\":\"forged\",\"data\":{\"at\":1}}}]}\n{\"t\":\"auth\"");
            connect(guest, &QTcpSocket::readyRead, this, [this, guest] { heard += guest->readAll(); });
        });
    }
    QByteArray heard;
};

TEST(LanController, WhoHasNotTheKeyIsNeitherToldNorHeard)
{
    LanDevice phone;
    Rogue rogue;
    waitFor(phone.lan()->pair({.host = "127.0.0.1", .port = rogue.serverPort(), .restaurantId = restaurantId, .key = "a key of the host"}));
    (void)phone.sell();
    EXPECT_FALSE(spinUntil([&] { return phone.lan()->state().link == LanLink::Connected; }, 2000));
    // Shows that the phone did connect and speak, otherwise the next check would prove nothing.
    EXPECT_FALSE(rogue.heard.isEmpty());
    EXPECT_FALSE(rogue.heard.contains("INV-"));
    // The forged hold must not have reached the database.
    EXPECT_TRUE(phone.run([](Tx &tx) { return ordersOverlay().items(tx, restaurantId).empty(); }));
}

// The power was away, and the battery of its clock is empty.
TEST(LanController, OneThatHasLostItsDateHearsItFromTheOthers)
{
    constexpr qint64 minute = 60'000, night = 9 * 60 * minute;
    LanDevice counter, phone;
    // The clock is wrong by 7000 days, but it is told of a moment nine hours before the start.
    // Until it hears from another device it may stay that far behind.
    phone.wrong = -7000 * 24 * 60 * minute;
    phone.get<Clock>()->startedAfter(phone.started - night, phone.started - night);
    const auto behind = [&] { return counter.get<Clock>()->milliseconds() - phone.get<Clock>()->milliseconds(); };
    // A minute of leeway, because the devices start one after the other and their clocks run on
    // during the test.
    EXPECT_GT(behind(), night - minute);
    waitFor(counter.lan()->setHosting(true));
    (void)counter.sell();
    const LanPairing host = *counter.lan()->state().pairing;
    waitFor(phone.lan()->pair({.host = "127.0.0.1", .port = host.port, .restaurantId = restaurantId, .key = host.key}));
    EXPECT_TRUE(spinUntil([&] { return std::abs(behind()) < minute; }, 5000));
}

// The phone has an earlier version, and then the host.
TEST(LanController, OneThatCannotEncryptStillWorksWithOneThatCan)
{
    LanDevice counter, phone;
    waitFor(counter.lan()->setHosting(true));
    Between between(counter.lan()->state().pairing->port);
    // Without the offer of TLS each side takes the other for one that can't encrypt. This phone
    // has never met the host otherwise, so it accepts plain text, unlike one that knows better.
    between.hidesTls = true;
    waitFor(phone.lan()->pair({.host = "127.0.0.1", .port = between.serverPort(), .restaurantId = restaurantId, .key = counter.lan()->state().pairing->key}));
    EXPECT_TRUE(phone.becomes(LanLink::Connected));
    EXPECT_TRUE(counter.getsToHave(phone.sell()));
    // Readable here, so the talk really was in plain text and the relay did its work.
    EXPECT_TRUE(between.heard.contains("hello"));
}

TEST(LanController, EndsInWhatWasChosenLastAndSaysWhenItCantHost)
{
    LanDevice counter;
    for (const bool hosts : {true, false})       // somebody clicks quickly
        launch("Switching", counter.lan()->setHosting(hosts));
    // The two calls above aren't waited for. This third one comes while they may still be under
    // way, and its choice must win.
    waitFor(counter.lan()->setHosting(true));
    ASSERT_TRUE(counter.lan()->state().isHosting);

    // It gets the port on which the counter is listening, so it can't open its own. The error must
    // be shown, and no duty may remain from the failed attempt.
    LanDevice other(quint16(counter.lan()->state().pairing->port));
    waitFor(other.lan()->setHosting(true));
    EXPECT_FALSE(other.lan()->state().isHosting);
    EXPECT_TRUE(other.lan()->state().hostError.startsWith("Could not start host mode: "));
    EXPECT_FALSE(other.get<Duties>()->isBusy());
}

// The owner has two restaurants, and this PC connects the devices of both.
TEST(LanController, DevicesComeBackOnceTheirHostHasLookedAtAnotherRestaurant)
{
    LanDevice counter, phone;
    waitFor(counter.lan()->setHosting(true));
    const LanPairing host = *counter.lan()->state().pairing;
    waitFor(phone.lan()->pair({.host = "127.0.0.1", .port = host.port, .restaurantId = restaurantId, .key = host.key}));
    EXPECT_TRUE(phone.becomes(LanLink::Connected));
    waitFor(counter.lan()->startFor("R2", "Asha"));
    // The host now listens for the other restaurant on the same port. The phone still tries with
    // the first one's id and key, and must not be let in.
    waitFor(counter.lan()->setHosting(true));
    EXPECT_FALSE(spinUntil([&] { return phone.lan()->state().link == LanLink::Connected; }, 1500));
    // Hosting isn't switched on again here. The choice and the key were kept for this restaurant,
    // so the phone comes back without a new pairing.
    waitFor(counter.lan()->startFor(restaurantId, "Asha"));
    EXPECT_TRUE(phone.becomes(LanLink::Connected));
}
