/*
 * Checks whether a session outlives the program, with a real keyring on a message bus of its own.
 * Every run of the till is a separate process, so nothing but the keyring can carry a session from
 * one run to the next. Each run prints one line, which runTill gives back to the test. A folder
 * stands for the person's home and is shared by the desktops that are started one after another.
 */
#include "core/async/async.h"
#include "core/providers.h"
#include "core/storage/token_store.h"
#include "support/child.h"
#include "support/wait.h"
#include <QDBusConnectionInterface>
#include <QTemporaryDir>

namespace {

// One run of the till: signs in, or out, and says who it finds signed in and whether that lasts.
const Child till("till", [](const QStringList &arguments) {
    Providers providers;
    const auto tokens = providers.get<TokenStore>();
    if (arguments.value(0) == "sign-in")
        waitFor(tokens->write({"access", arguments.value(1), 1}));
    if (arguments.value(0) == "sign-out")
        waitFor(tokens->clear());
    const auto found = waitFor(tokens->read());
    // Asked after the store has been written and read, so the answer tells where the session
    // really ended up.
    printf("%s, %s", found ? qPrintable(found->refreshToken) : "nobody", tokens->isLasting() ? "lasting" : "until the end");
    return 0;
});

// A desktop session of its own, with a real keyring in a folder that outlives it.
class Desktop {
public:
    enum class Login { WithPassword, Automatic };   // automatic: nothing has unlocked the keyring

    // The order matters: the folders are set before anything starts, and the keyring needs the
    // address that the bus prints when it is ready.
    Desktop(const QTemporaryDir &home, Login login)
    {
        m_environment.insert("HOME", home.path());
        m_environment.insert("XDG_DATA_HOME", home.path());
        m_environment.insert("XDG_RUNTIME_DIR", home.path());
        m_environment.remove("DISPLAY");
        start(m_bus, "dbus-daemon", {"--session", "--nofork", "--print-address", "--address=unix:tmpdir=" + home.path()});
        EXPECT_TRUE(spinUntil([&] { return m_bus.canReadLine(); }));
        const QString address = QString::fromUtf8(m_bus.readLine().trimmed());
        m_environment.insert("DBUS_SESSION_BUS_ADDRESS", address);
        const bool unlock = login == Login::WithPassword;
        start(m_keyring, "gnome-keyring-daemon", QStringList{"--foreground", "--components=secrets"} + (unlock ? QStringList{"--unlock"} : QStringList()));
        m_keyring.write("password");
        // With --unlock the daemon reads the password from its input up to the end, so the input
        // must be closed. Without that option the keyring stays locked.
        m_keyring.closeWriteChannel();
        const QDBusConnection bus = QDBusConnection::connectToBus(address, address);
        // A started process is not yet a keyring that answers. A till that runs before the name is
        // on the bus could take it that there is none.
        EXPECT_TRUE(spinUntil([&] { return bus.interface()->isServiceRegistered("org.freedesktop.secrets").value(); }));
        QDBusConnection::disconnectFromBus(address);
    }
    ~Desktop()
    {
        // The keyring goes before the bus that it talks over. Waiting for both makes sure that the
        // next desktop doesn't share the folder with a daemon that is still running.
        for (QProcess *process : {&m_keyring, &m_bus}) {
            process->terminate();
            process->waitForFinished();
        }
    }
    const QProcessEnvironment &environment() const { return m_environment; }

private:
    void start(QProcess &process, const QString &program, const QStringList &arguments)
    {
        process.setProcessEnvironment(m_environment);
        process.start(program, arguments);
        EXPECT_TRUE(process.waitForStarted()) << qPrintable(program + ": " + process.errorString());
    }

    QProcessEnvironment m_environment = QProcessEnvironment::systemEnvironment();
    QProcess m_bus, m_keyring;
};

std::string runTill(const QProcessEnvironment &environment, const QStringList &arguments)
{
    QProcess process;
    process.setProcessEnvironment(environment);
    startChild(process, "till", arguments);
    EXPECT_TRUE(process.waitForFinished());
    return process.readAllStandardOutput().toStdString();
}

}

TEST(Keyring, KeepsTheSessionFromOneStartToTheNext)
{
    // Declared before the desktop and so destroyed after it: the folder is there until the daemons
    // have ended.
    const QTemporaryDir home;
    const Desktop desktop(home, Desktop::Login::WithPassword);
    EXPECT_EQ(runTill(desktop.environment(), {}), "nobody, lasting");
    EXPECT_EQ(runTill(desktop.environment(), {"sign-in", "Asha"}), "Asha, lasting");
    EXPECT_EQ(runTill(desktop.environment(), {}), "Asha, lasting");
    EXPECT_EQ(runTill(desktop.environment(), {"sign-out"}), "nobody, lasting");
    EXPECT_EQ(runTill(desktop.environment(), {}), "nobody, lasting");
}

TEST(Keyring, LockedAtLoginLosesNoSession)
{
    const QTemporaryDir home;
    // This desktop lives until the end of the statement, so it is up for the whole run and shut
    // down before the next one starts.
    EXPECT_EQ(runTill(Desktop(home, Desktop::Login::WithPassword).environment(), {"sign-in", "Asha"}), "Asha, lasting");
    {
        const Desktop locked(home, Desktop::Login::Automatic);
        // The store counts as lasting although nobody is found: a locked keyring is there, but
        // doesn't tell what it holds.
        EXPECT_EQ(runTill(locked.environment(), {}), "nobody, lasting");
        // The locked keyring can't take the new session, which is then kept for this run alone.
        EXPECT_EQ(runTill(locked.environment(), {"sign-in", "Ravi"}), "Ravi, until the end");
    }
    // Unlocked again, the keyring still has the first session. The sign-in made while it was
    // locked has neither replaced nor removed it.
    EXPECT_EQ(runTill(Desktop(home, Desktop::Login::WithPassword).environment(), {}), "Asha, lasting");
}

TEST(Keyring, WithoutOneTheSessionEndsWithTheProgram)
{
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    // Nobody listens at this address, so there is no bus and with it no keyring.
    environment.insert("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere");
    EXPECT_EQ(runTill(environment, {"sign-in", "Asha"}), "Asha, until the end");
    EXPECT_EQ(runTill(environment, {}), "nobody, until the end");
}
