/*
 * Hands links to xdg-open and files to the file manager. openLink turns the process into one
 * awaited answer: its exit code, a failure, or three seconds without an end, which count as
 * success. showInFolder asks the file manager over D-Bus and, on an error, opens just the folder
 * through openLink.
 */
#include "platform/opening.h"
#include "core/async/async.h"
#include "core/async/question.h"
#include "platform/bus.h"
#include <QCoreApplication>
#include <QFileInfo>
#include <QProcess>
#include <QTimer>
#include <QUrl>
#include <unistd.h>

using namespace std::chrono_literals;

static constexpr BusService fileManager = {"org.freedesktop.FileManager1", "/org/freedesktop/FileManager1", "org.freedesktop.FileManager1"};

static void start(const QUrl &link, Question *opened)
{
    auto *opener = new QProcess;             // nothing owns it: its end would end the browser that it has started
    // The question is deleted with the process, and the connections and the timer that have it as
    // context end then too.
    opened->setParent(opener);
    // In a session of its own it gets no signals meant for this program's process group.
    opener->setChildProcessModifier([] { ::setsid(); });
    opener->setStandardInputFile(QProcess::nullDevice());
    opener->setStandardOutputFile(QProcess::nullDevice());
    opener->setStandardErrorFile(QProcess::nullDevice());
    QObject::connect(opener, &QProcess::errorOccurred, opened, [opener, opened](QProcess::ProcessError problem) {
        opened->answer(false);
        // finished doesn't follow a failed start, so the opener has to be deleted here.
        if (problem == QProcess::FailedToStart)
            opener->deleteLater();
    });
    QObject::connect(opener, &QProcess::finished, opened, [opener, opened](int code) {
        opened->answer(code == 0);
        opener->deleteLater();
    });
    QTimer::singleShot(3s, opened, [opened] { opened->answer(true); });      // a browser that wasn't running keeps it waiting
    // Comes after the connections, so that a failure to start finds them in place.
    opener->start("xdg-open", {QString::fromLatin1(link.toEncoded())});
}

Task<bool> openLink(QUrl link)
{
    co_return (co_await ask([link](std::unique_ptr<Question> opened) { start(link, opened.release()); })).toBool();
}

static Task<> openFolder(QString folder)
{
    co_await openLink(QUrl::fromLocalFile(folder));
}

void showInFolder(const QString &file)
{
    const auto openItsFolder = [file](const QDBusMessage &reply) {
        if (reply.type() == QDBusMessage::ErrorMessage)
            launch("Opening a folder", openFolder(QFileInfo(file).absolutePath()));
    };
    callBus(QDBusConnection::sessionBus(), fileManager, "ShowItems", {QStringList{QUrl::fromLocalFile(file).toString()}, QString()}, qApp, openItsFolder);
}
