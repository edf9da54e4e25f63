// The cloud account as a program, to try Tillora with. Given a program to start, it lasts as long as that one.
#include "cloud/demo/demo.h"
#include "cloud/demo/guests.h"
#include "cloud/demo/riders.h"
#include "cloud/server.h"
#include "cloud/store/join_codes.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/env.h"
#include "features/auth/staff_code.h"
#include "features/staff/perms.h"
#include "platform/keyring.h"
#include <QCommandLineParser>
#include <QCoreApplication>
#include <QDir>
#include <QLockFile>
#include <QProcess>
#include <QRandomGenerator>
#include <QStandardPaths>
#include <QTimer>
#include <csignal>
#include <sys/prctl.h>

namespace {

void say(const QString &line)
{
    // Qt::endl also flushes, so a code shows at once even when the output goes to a pipe.
    QTextStream(stdout) << line << Qt::endl;
}

[[noreturn]] void fail(const QString &problem)
{
    QTextStream(stderr) << problem << Qt::endl;
    // exit() does not unwind the stack: objects local to main(), such as the server, are not
    // destroyed.
    exit(1);
}

// Everybody but the owner gets in with a code of their own.
void introduceStaff(cloud::Server &server, bool (*who)(const Restaurant &))
{
    // Needs the demo's owner with at least one restaurant: value() throws without the one, and
    // front() must not meet an empty list. `who` narrows down the staff that get a code.
    server.store.transaction([&](Tx &tx) {
        const QString owner = cloud::personWith(tx, cloud::SignIn::Phone, cloud::demoPhone).value();
        const QString restaurantId = cloud::restaurantsOf(tx, owner).front().id;
        for (const OwnerUser &person : cloud::everybody(tx)) {
            const auto restaurant = cloud::restaurantOf(tx, person.id, restaurantId);
            if (!restaurant || restaurant->isOwner() || !who(*restaurant))
                continue;
            const QString name = person.fullName.value_or(QString());
            // Each call adds new invites, so a person introduced twice is given two.
            const QString code = cloud::addInvite(tx, {.restaurantId = restaurantId, .name = name, .role = restaurant->role, .personId = person.id});
            say(QStringLiteral("%1 (%2) joins with %3").arg(name, staffRoleLabel(restaurant->role), StaffCode::display(code)));
        }
    });
}

// Runs at every start with --demo, also on data kept from an earlier one, so that there are codes
// to join with each time.
void introduceDemo(cloud::Server &server)
{
    say("The owner of Spice Route signs in with 98765 43210. Codes appear here.");
    say("Rohan Deshmukh, the manager, approves with the PIN " + cloud::demoPin + '.');
    introduceStaff(server, [](const Restaurant &) { return true; });
    say("Guests find it at " + Env{.server = server.url()}.guestSite("spiceroute", "/"));
    say("Payment gateways take any keys but “wrong-key”.");
    say("To scan a sign-in code as one of them, open " + server.url().toString() + "/phone");
}

// Opens the restaurant when nobody has signed in yet. Without a keyring the program forgets its session when it ends.
QStringList signInLink(cloud::Server &server)
{
    return server.store.transaction([&](Tx &tx) -> QStringList {
        const auto owner = cloud::personWith(tx, cloud::SignIn::Phone, cloud::demoPhone);
        // With a keyring, one session of anybody is enough to leave the link out. Without one the
        // link is made at every start, as long as the demo's owner exists.
        if (!owner || (Keyring::isThere() && server.services.sessions.isAnybodySignedIn(tx)))
            return {};
        return {"--agreed", "tillora://signin?s=" + server.services.pcSignIns.link(*owner, 3600)};
    });
}

void start(QProcess &process, const QStringList &command)
{
    // The program shares our terminal: what it prints appears here, and what is typed here reaches
    // it.
    process.setProcessChannelMode(QProcess::ForwardedChannels);
    process.setInputChannelMode(QProcess::ForwardedInputChannel);
    // Runs in the child between fork and exec. The setting belongs to the process that calls
    // prctl(), so it can't be made from here, and it lasts through the exec.
    process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGTERM); });   // it doesn't outlive us either
    // We end with the program's own exit code, or with 1 if it crashed, so a script that starts us
    // sees how it went.
    QObject::connect(&process, &QProcess::finished, qApp, [](int code, QProcess::ExitStatus status) {
        QCoreApplication::exit(status == QProcess::NormalExit ? code : 1);
    });
    process.start(command.first(), command.mid(1));
    // Blocks until the program runs or has failed to, so a wrong name is reported here instead of
    // leaving us waiting for an end that never comes.
    if (!process.waitForStarted())
        fail(command.first() + " could not be started: " + process.errorString());
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("Plays a restaurant's cloud account on this machine.");
    // What follows the program's name is left to it: in "--port 9000 app --demo" the port is ours
    // and --demo goes to app.
    parser.setOptionsAfterPositionalArgumentsMode(QCommandLineParser::ParseAsPositionalArguments);
    const QString home = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/tillora";
    parser.addHelpOption();
    parser.addOptions({{"demo", "Begins with the restaurant Spice Route, and lets you play its staff's phones."},
                       {"data", "Where it keeps its data.", "file", home + "/cloud.sqlite"},
                       {"port", "Where it listens; 0 for any free port.", "number", "8787"}});
    parser.addPositionalArgument("program", "Started with its arguments; the account is closed when it ends.", "[program …]");
    parser.process(application);

    const QString file = parser.value("data");
    // The lock file lies beside the data, so the folder must be there before the lock is tried.
    QDir().mkpath(QFileInfo(file).absolutePath());
    QStringList command = parser.positionalArguments();
    QProcess program;

    // Held until main() returns, so that two accounts never work on the same file.
    QLockFile lock(file + ".lock");
    lock.setStaleLockTime(0);   // held for days, and free once its process has gone
    if (!lock.tryLock()) {
        // LockFailedError means that another process holds the lock. Any other error means that
        // the lock file could not be made, for instance in a folder that may not be written to.
        if (lock.error() != QLockFile::LockFailedError)
            fail("The cloud account can't keep its data in " + file);
        if (command.isEmpty())
            fail("The cloud account is open already.");
        start(program, command);   // a second start of the program hands its links to the first one
        return application.exec();
    }

    const bool demo = parser.isSet("demo");
    // toUShort() gives 0 for text that is no number or is above 65535, which then means any free
    // port.
    cloud::Server server({.file = file, .port = parser.value("port").toUShort(), .guestPort = Env::localGuestPort, .say = say, .playsOutside = demo});
    if (server.url().isEmpty())
        fail("Port " + parser.value("port") + " is taken. Choose another one with --port.");
    say("The cloud account is open at " + server.url().toString());
    if (!server.servesGuests())
        say(QStringLiteral("Guests' websites don't answer: port %1 is taken.").arg(Env::localGuestPort));
    server.store.transaction(&cloud::addShopGoods);
    // Set only if the data held nobody yet. What fills the demo further down depends on it, so a
    // restart adds nothing twice.
    std::optional<cloud::Demo> isNew;
    if (demo) {
        server.store.transaction([&](Tx &tx) {
            if (!cloud::everybody(tx).empty())
                return;
            isNew = cloud::addDemo(tx);
            cloud::addOutlets(tx, *isNew);
        });
        introduceDemo(server);
    }
    if (!command.isEmpty()) {
        // Has to come before start(): the child gets its copy of the environment when it is
        // started.
        qputenv("TILLORA_SERVER", server.url().toEncoded());
        start(program, command + signInLink(server));
    }
    if (isNew) {             // while the program starts
        // The event loop does not run yet, so requests that come in meanwhile wait until this is
        // done.
        server.store.transaction([&](Tx &tx) { cloud::addMonth(tx, *isNew); });
        // The demo is captured by copy, while the server is a reference: it lives in main(), which
        // stays in exec() until the end.
        QTimer::singleShot(std::chrono::seconds(2), &application, [&server, demo = *isNew] {       // the program has waited long enough
            server.store.transaction([&](Tx &tx) { cloud::liveOutlets(tx, demo); });
        });
        // introduceDemo() has run before the month was added, so its codes can't include anybody
        // who came with that.
        introduceStaff(server, [](const Restaurant &restaurant) { return restaurant.isRiderOnly(); });       // who came with it
    }
    QTimer guests;           // order, call and pay for as long as somebody tries the program
    // The lambda is mutable because it keeps `turn` from one call to the next.
    guests.callOnTimeout([&server, turn = 0]() mutable {
        server.store.transaction([&](Tx &tx) {
            // Turns 1 and 2 order from a table and turn 3 calls the waiter. On top of that, turns
            // 2, 6 and 10 order a delivery and turns 4, 8 and 12 rate a visit.
            const auto act = ++turn % 3 == 0 ? cloud::callWaiter : cloud::orderFromTable;
            act(tx, cloud::demoRestaurantId, *QRandomGenerator::global());
            const QString owner = cloud::personWith(tx, cloud::SignIn::Phone, cloud::demoPhone).value();
            const Restaurant restaurant = cloud::restaurantOf(tx, owner, cloud::demoRestaurantId).value();
            cloud::payOnline(tx, restaurant, *QRandomGenerator::global());
            if (turn % 4 == 0)
                cloud::rateVisit(tx, restaurant.id, *QRandomGenerator::global());
            if (turn % 4 == 2)
                cloud::orderDelivery(tx, restaurant, *QRandomGenerator::global());
            // Without a session to leave out, as the change comes from none of the connected
            // devices.
            server.lines.tellChanges(tx, {});
        });
    });
    QTimer riders;
    riders.callOnTimeout([&server] {
        server.store.transaction([&](Tx &tx) {
            const QString owner = cloud::personWith(tx, cloud::SignIn::Phone, cloud::demoPhone).value();
            cloud::moveRiders(tx, server.services, cloud::restaurantOf(tx, owner, cloud::demoRestaurantId).value());
        });
        // Comes after the transaction above, since tellOthers() opens its own. It also sends the
        // rider moves that wait in services.moves.
        server.tellOthers();
    });
    // Both callbacks look up the demo's owner with value(), which throws where there is none, so
    // the timers run only with the demo. Riders first move after 20 seconds, guests first act
    // after four minutes.
    if (demo) {
        guests.start(std::chrono::minutes(4));
        riders.start(std::chrono::seconds(20));
    }
    return application.exec();
}
