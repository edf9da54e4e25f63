// The small program that people start. It runs once for each of them: a later start hands its link to the first and ends.
#include "runner/hand_over.h"
#include <QByteArrayList>
#include <QDeadlineTimer>
#include <QFileInfo>
#include <QLibrary>
#include <QLocalSocket>
#include <QLockFile>
#include <QThread>
#include <algorithm>

static bool isTaken(QLockFile &lock)
{
    lock.setStaleLockTime(0);   // held for days, and free once its process has gone
    return !lock.tryLock(0) && lock.error() == QLockFile::LockFailedError;
}

static bool handOver(const QByteArray &link, QDeadlineTimer patience)
{
    QLocalSocket first;
    first.connectToServer(handOverAddress());
    if (!first.waitForConnected(100))
        return false;
    first.write(link + '\0' + qgetenv("XDG_ACTIVATION_TOKEN") + '\0');
    return first.waitForReadyRead(int(patience.remainingTime()));
}

// Tries for a while: the first may not listen yet, or be about to end and leave its place to this one.
static bool isFirst(QLockFile &lock, const QByteArray &link)
{
    const QDeadlineTimer patience(5000);
    while (isTaken(lock)) {
        if (handOver(link, patience))
            return false;
        if (patience.hasExpired()) {
            qWarning("Tillora is already running, but doesn't answer.");
            return false;
        }
        QThread::msleep(50);
    }
    return true;
}

int main(int argc, char **argv)
{
    const QByteArrayList arguments(argv + 1, argv + argc);
    const bool customerDisplay = arguments.contains("--customer-display");
    QLockFile lock(ownRuntimeFile(customerDisplay ? "tillora-display.lock" : "tillora.lock"));
    const auto link = std::ranges::find_if(arguments, [](const QByteArray &argument) { return argument.startsWith("tillora:"); });
    if (customerDisplay ? isTaken(lock) : !isFirst(lock, link == arguments.end() ? QByteArray() : *link))
        return 0;

    QLibrary app(QFileInfo("/proc/self/exe").canonicalPath() + "/data/app.so");
    using Main = int (*)(int, char **);
    const auto run = reinterpret_cast<Main>(app.resolve("tilloraMain"));
    if (!run) {
        qCritical("%s", qPrintable(app.errorString()));
        return 1;
    }
    return run(argc, argv);
}
