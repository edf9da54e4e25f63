// The program itself, as people and the desktop start it.
#include "app/later_starts.h"
#include "features/auth/app_links.h"
#include "features/desktop/desktop_shell.h"
#include "features/hardware/display_start.h"
#include "journeys/person.h"
#include "runner/hand_over.h"
#include "runner/run_lock.h"
#include <QLocalSocket>
#include <QProcess>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTest>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

// Gives the program a home and a runtime folder of its own, so that its database, lock and socket
// stay apart from those of a till in use on this machine. Processes started here inherit both
// variables, and the destructor puts the old values back.
struct Program : testing::Test {
    Program()
    {
        qputenv("HOME", folder.path().toUtf8());
        qputenv("XDG_RUNTIME_DIR", folder.path().toUtf8());
        QFile::setPermissions(folder.path(), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    }
    ~Program() override
    {
        qputenv("HOME", home);
        // A variable that wasn't set before is removed again, since an empty one isn't the same as
        // none.
        runtime.isNull() ? qunsetenv("XDG_RUNTIME_DIR") : qputenv("XDG_RUNTIME_DIR", runtime);
    }
    static void start(QProcess &program, const QStringList &arguments = {})
    {
        program.setProcessChannelMode(QProcess::ForwardedChannels);
        program.setProgram(QCoreApplication::applicationDirPath() + "/../tillora");
        program.setArguments(arguments);
        program.start();
    }
    // Whether somebody listens at the hand-over address right now. It doesn't wait, so it can be
    // polled with qWaitFor, and it sends nothing.
    static bool answers()
    {
        QLocalSocket socket;
        socket.connectToServer(handOverAddress());
        return socket.waitForConnected(0);
    }

    QTemporaryDir folder;
    // Read before the constructor's body changes them, as members are initialised first.
    const QByteArray home = qgetenv("HOME"), runtime = qgetenv("XDG_RUNTIME_DIR");
};

const QString secret = "AZaz09_-AZaz09_-AZaz09_-AZaz09_-";

}

TEST_F(Program, ALaterStartHandsItsLinkToTheFirst)
{
    // The test itself plays the first program: it holds the lock and has a till in its own
    // process, so the started one finds the place taken.
    RunLock lock(ownRuntimeFile("tillora.lock"));
    ASSERT_TRUE(lock.take());
    Till till(folder.filePath("tillora.sqlite"));
    till.open();
    // Hidden, so that its being visible below shows that the later start brought it up.
    till.window().hide();
    Person person(till);
    QStringList opened;
    const auto links = till.providers.get<AppLinks>();
    QObject::connect(links.get(), &AppLinks::opened, [&](const QString &link) { opened += link; });

    QProcess later;
    // The sign-in link is the one that arrives: its secret is taken below, while "tillora:second"
    // must not turn up in opened.
    start(later, {"--first", "tillora://signin?s=" + secret, "tillora:second"});
    EXPECT_FALSE(later.waitForFinished(300));   // nobody listens yet
    const LaterStarts laterStarts(till.providers);
    // The listener lives in this process and needs its event loop, which waitForFinished would
    // block.
    person.until([&] { return later.state() == QProcess::NotRunning; }, "the later start has ended");
    EXPECT_EQ(later.exitCode(), 0);
    EXPECT_TRUE(till.window().isVisible());
    EXPECT_EQ(links->take(), secret);

    // "tillora:" has 8 characters, so the first link is 4096 long and is dropped, and the second
    // is 4095 long and gets through. The third is dropped for its capital letters.
    for (const QString &link : {"tillora:" + QString(4088, 'x'), "tillora:" + QString(4087, 'x'), QStringLiteral("TILLORA:x")}) {
        start(later, {link});
        person.until([&] { return later.state() == QProcess::NotRunning; }, "the later start has ended");
    }
    EXPECT_EQ(opened, QStringList("tillora:" + QString(4087, 'x')));
}

TEST_F(Program, TakesThePlaceOfOneThatCrashed)
{
    QProcess first, second, third;
    start(first);
    ASSERT_TRUE(QTest::qWaitFor(answers, 20000));
    // Killed without a chance to tidy up, so the second has to get past whatever lock and socket
    // are left. The third then finds a running program and ends with 0.
    first.kill();
    first.waitForFinished();
    ASSERT_TRUE(QTest::qWaitFor([] { return !answers(); }));   // what it had just started may hold its socket for a moment
    start(second);
    ASSERT_TRUE(second.waitForStarted() && QTest::qWaitFor(answers, 20000));
    start(third);
    EXPECT_TRUE(third.waitForFinished());
    EXPECT_EQ(third.exitCode(), 0);
    EXPECT_EQ(second.state(), QProcess::Running);
    second.terminate();
    second.waitForFinished();
    EXPECT_TRUE(QFile::exists(folder.filePath("Documents/tillora.sqlite")));
    EXPECT_FALSE(QFile::exists(folder.filePath(".cache/tillora/qmlcache")));   // the next version would stumble over it
}

TEST_F(Program, StartsWhateverAnEarlierOneLeftInItsLockFile)
{
    // An empty file, and one that names a process, a program and another computer. Nobody holds
    // either, so its content must not keep the program from starting. Each round ends its program,
    // or the next would meet it running.
    for (const char *left : {"", "4711\ntillora\nanother-computer\n"}) {
        QFile file(folder.filePath("tillora.lock"));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(left);
        file.close();
        QProcess program;
        start(program);
        EXPECT_TRUE(QTest::qWaitFor(answers, 20000)) << left;
        program.terminate();
        program.waitForFinished();
    }
}

TEST_F(Program, SaysInAWindowThatTheFirstDoesntAnswer)
{
    // The lock is held but nobody listens, which is how a first program that hangs looks to a
    // later one.
    RunLock lock(ownRuntimeFile("tillora.lock"));
    ASSERT_TRUE(lock.take());
    QProcess later;
    start(later);
    EXPECT_FALSE(later.waitForFinished(12000));   // it shows why, and waits for its person
    later.terminate();
    later.waitForFinished();
    EXPECT_FALSE(answers());
}

TEST_F(Program, ATillInAFolderOfItsOwnRunsBesideTheUsualOne)
{
    const QTemporaryDir separate;
    QProcess usual, other;
    start(usual);
    ASSERT_TRUE(QTest::qWaitFor(answers, 20000));
    // A copy of this process's environment with one more entry, so both tills share the home
    // folder and differ in the data folder, where the second keeps its socket and its database.
    // The usual one answers before the other starts, so a shared address would show.
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    environment.insert("TILLORA_DATA", separate.path());
    other.setProcessEnvironment(environment);
    start(other);
    EXPECT_TRUE(QTest::qWaitFor([&] { return QFile::exists(separate.filePath("tillora.socket")); }, 20000));
    EXPECT_TRUE(QFile::exists(separate.filePath("tillora.sqlite")));
    for (QProcess *till : {&usual, &other}) {
        EXPECT_EQ(till->state(), QProcess::Running);
        till->terminate();
        till->waitForFinished();
    }
}

TEST_F(Program, ShowsTheCustomerOnlyTheirWindow)
{
    QProcess alone;
    start(alone, {"--customer-display"});
    EXPECT_TRUE(alone.waitForFinished());
    EXPECT_EQ(alone.exitCode(), 2);   // the till has not started it

    QTcpServer till;
    ASSERT_TRUE(till.listen(QHostAddress::LocalHost));
    // Waits for a display to connect and for its first line, which must be the token in JSON;
    // otherwise it gives null. The socket belongs to the server, so nobody deletes it here.
    const auto greeted = [&till] {
        QTcpSocket *display = QTest::qWaitFor([&] { return till.hasPendingConnections(); }, 20000) ? till.nextPendingConnection() : nullptr;
        return display && QTest::qWaitFor([&] { return display->canReadLine(); }) && display->readLine() == "{\"token\":\"secret\"}\n" ? display : nullptr;
    };
    QProcess display, next;
    // prepare sets up the process with the port and the token. Program::start sets the arguments
    // anew, so those that prepare chose are handed on to it.
    const auto start = [&till](QProcess &process) {
        DisplayStart{till.serverPort(), "secret"}.prepare(process);
        Program::start(process, process.arguments());
    };
    start(display);
    QTcpSocket *first = greeted();
    ASSERT_TRUE(first);
    // Other programs on the machine can read a command line, so the token has to travel another
    // way.
    EXPECT_FALSE(display.arguments().join(' ').contains("secret"));
    first->write("{\"k\":\"idle\"}\n");
    start(next);                      // of a till that was started again: it waits for its place
    EXPECT_FALSE(next.waitForFinished(500));
    EXPECT_FALSE(till.hasPendingConnections());
    // Ends the first display, which makes room: the waiting one connects and greets next.
    first->write("{\"k\":\"quit\"}\n");
    EXPECT_TRUE(QTest::qWaitFor([&] { return display.state() == QProcess::NotRunning; }, 20000));
    EXPECT_EQ(display.exitCode(), 0);
    QTcpSocket *second = greeted();
    ASSERT_TRUE(second);
    second->write("{\"k\":\"quit\"}\n");
    EXPECT_TRUE(QTest::qWaitFor([&] { return next.state() == QProcess::NotRunning; }, 20000));
    // The till keeps its database in this folder; a customer display must not create one.
    EXPECT_FALSE(QFile::exists(folder.filePath("Documents")));
}
