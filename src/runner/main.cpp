// The small program that people start. It runs once for each of them: a later start hands its link to the first and ends.
#include "runner/hand_over.h"
#include "runner/run_lock.h"
#include <QByteArrayList>
#include <QDeadlineTimer>
#include <QFileInfo>
#include <QLibrary>
#include <QLocalSocket>
#include <QThread>
#include <algorithm>
#include <malloc.h>

static bool handOver(const QByteArray &link, QDeadlineTimer patience)
{
    QLocalSocket first;
    first.connectToServer(handOverAddress());
    if (!first.waitForConnected(100))
        return false;
    first.write(link + '\0' + qgetenv("XDG_ACTIVATION_TOKEN") + '\0');
    return first.waitForReadyRead(int(patience.remainingTime()));
}

enum class Start { First, HandedOver, Refused };

// Tries for a while: the first may not listen yet, or be about to end and leave its place to this one.
static Start begin(RunLock &lock, const QByteArray &link)
{
    const QDeadlineTimer patience(8000);
    while (!lock.take()) {
        if (handOver(link, patience))
            return Start::HandedOver;
        if (patience.hasExpired())
            return Start::Refused;
        QThread::msleep(50);
    }
    return Start::First;
}

// The display of a till that crashed is there for some more seconds.
static Start beginDisplay(RunLock &lock)
{
    const QDeadlineTimer patience(30000);
    while (!lock.take()) {
        if (patience.hasExpired())
            return Start::HandedOver;
        QThread::msleep(50);
    }
    return Start::First;
}

int main(int argc, char **argv)
{
    // Long lists leave memory whole. By itself glibc soon keeps them among the small things, where each leaves a gap that the next one, of a
    // bill more, doesn't fit into: a till would grow all day.
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    const QByteArrayList arguments(argv + 1, argv + argc);
    const bool customerDisplay = arguments.contains("--customer-display");
    RunLock lock(ownRuntimeFile(customerDisplay ? "tillora-display.lock" : "tillora.lock"));
    const auto link = std::ranges::find_if(arguments, [](const QByteArray &argument) { return argument.startsWith("tillora:"); });
    const Start start = customerDisplay ? beginDisplay(lock) : begin(lock, link == arguments.end() ? QByteArray() : *link);
    if (start == Start::HandedOver)
        return 0;

    QLibrary app(QFileInfo("/proc/self/exe").canonicalPath() + "/data/app.so");
    using Main = int (*)(int, char **);
    const auto run = reinterpret_cast<Main>(app.resolve(start == Start::First ? "tilloraMain" : "tilloraRefused"));
    if (!run) {
        qCritical("%s", qPrintable(app.errorString()));
        return 1;
    }
    return run(argc, argv);
}
