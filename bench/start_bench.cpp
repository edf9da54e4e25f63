// From the start of the program to its first frame, with 200,000 bills stored, against an empty window.
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include <QCoreApplication>
#include <QDir>
#include <QElapsedTimer>
#include <QProcess>
#include <QTemporaryDir>
#include <algorithm>

namespace {

// Compares the start of the program, on a home folder with 200,000 bills, with that of an empty
// window. fill() writes the database where the program looks under HOME, and untilFirstFrame()
// starts a process and reads its log until Qt reports a rendered frame. The difference of the two
// medians is held against this goal.
constexpr int goal = 300;   // milliseconds more than an empty window

void fill(const QString &home)
{
    QDir(home).mkpath("Documents");
    AppDatabase db(home + "/Documents/tillora.sqlite");
    const auto work = [](Tx &tx) {
        // The 500 letters alone make 100 MB over all bills.
        const std::string bill = R"({"n":1042,"it":[["1","D14",")" + std::string(500, 'x') + R"(",2,24000,5,0,1]],"tt":80200})";
        for (int i = 0; i < 200'000; ++i)
            putDoc(tx, "R1", "order", QString::number(i), bill);
    };
    // The transaction has to be done before db goes out of scope, and the database is closed
    // before the program opens it.
    waitFor(db.transaction(work));
}

qint64 untilFirstFrame(const QString &program, const QString &home)
{
    auto environment = QProcessEnvironment::systemEnvironment();
    environment.insert("HOME", home);
    environment.insert("XDG_RUNTIME_DIR", home);
    // Makes Qt Quick log the times of its render loop; the word "rendered" in them is the sign of
    // the first frame.
    environment.insert("QT_LOGGING_RULES", "qt.scenegraph.time.renderloop=true");
    if (!environment.contains("QT_QPA_PLATFORM"))
        environment.insert("QT_QPA_PLATFORM", "offscreen");
    QProcess process;
    process.setProcessEnvironment(environment);
    // Qt logs to standard error, which readAll() would otherwise not return.
    process.setProcessChannelMode(QProcess::MergedChannels);
    QElapsedTimer time;
    time.start();
    process.start(program, QStringList());
    QByteArray said;
    while (!said.contains("rendered")) {
        // False when the process has ended or said nothing for 30 s, the default limit.
        if (!process.waitForReadyRead())
            qFatal("%s shows nothing: %s", qPrintable(program), said.constData());
        said += process.readAll();
    }
    const qint64 elapsed = time.elapsed();
    // Waits for the end, so that the next start does not meet a process that still uses the same
    // home.
    process.kill();
    process.waitForFinished();
    return elapsed;
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir home(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    // The folder is also XDG_RUNTIME_DIR, which has to belong to its owner alone.
    QFile::setPermissions(home.path(), QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
    fill(home.path());
    std::vector<qint64> ours, empty;
    // Taken in turns, so that a change in the load of the machine touches both series.
    for (int i = 0; i < 15; ++i) {
        ours.push_back(untilFirstFrame(QCoreApplication::applicationDirPath() + "/../tillora", home.path()));
        empty.push_back(untilFirstFrame(QCoreApplication::applicationDirPath() + "/empty_window", home.path()));
    }
    // Before the medians, which sort the lists in place and would lose what came first.
    const qint64 first = ours.front();
    const auto median = [](std::vector<qint64> &times) {
        std::ranges::sort(times);
        return times[times.size() / 2];
    };
    const qint64 a = median(ours), b = median(empty);
    std::printf("start to first frame: %lld ms (%lld the first time) against %lld ms: %lld more (goal %d)%s\n", a, first, b, a - b, goal, a - b <= goal ? "" : "  MISSED");
}
