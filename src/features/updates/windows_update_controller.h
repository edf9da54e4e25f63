#pragma once
// Whether there is a newer program, whether this one may go on without it, and getting it.
#include "core/db/app_database.h"
#include "features/updates/windows_updater.h"
#include <QTimer>

// Elsewhere the system's own packages update the program.
struct SelfUpdate {
#ifdef Q_OS_WIN
    bool on = true;
#else
    bool on = false;
#endif
};

struct WindowsUpdateState {
    std::optional<WindowsRelease> release = {};
    bool required = false;                   // this program may not be used any more
    std::optional<double> progress = {};     // of a check or download that runs
    QString problem = {};
    bool quit = false;                       // the installer waits for the program to end
    bool isBusy() const { return progress || quit; }
    bool operator==(const WindowsUpdateState &) const = default;
};

class WindowsUpdateController : public QObject, public std::enable_shared_from_this<WindowsUpdateController> {
    Q_OBJECT
public:
    explicit WindowsUpdateController(Providers &providers);
    static std::shared_ptr<WindowsUpdateController> build(Providers &providers) { return std::make_shared<WindowsUpdateController>(providers); }

    const WindowsUpdateState &state() const { return m_state; }
    void begin();                            // looks by itself from now on
    Task<> restore();                        // what was required the last time holds without a network, too
    Task<> check();
    void later();                            // until the next check
    Task<> install();
    bool takeOver();                         // the program ends now; false: it can't, and the state says why
    void stay();                             // … or its person would rather not

signals:
    void changed();
    void quitWanted();

private:
    void set(WindowsUpdateState state);
    void fail(const QString &problem);
    Task<QString> reasonToWait();

    Providers &m_providers;
    std::shared_ptr<WindowsUpdater> m_updater;
    std::shared_ptr<AppDatabase> m_database;
    WindowsUpdateState m_state;
    QString m_installer;
    QTimer m_next;
};
