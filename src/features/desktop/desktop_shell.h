#pragma once
// The till's window on the desktop: where it stands, how it comes forward, and what closing it means: the program ends in order, or
// is only hidden while Duties knows of work for other devices.
#include "core/db/app_database.h"
#include "features/desktop/duties.h"
#include "features/desktop/window_bounds.h"
#include "platform/keep_awake.h"
#include "platform/tray.h"
#include <QPointer>
#include <QTimer>
#include <QWindow>

class Providers;

class DesktopShell : public QObject, public std::enable_shared_from_this<DesktopShell> {
    Q_OBJECT
public:
    explicit DesktopShell(Providers &providers);
    static std::shared_ptr<DesktopShell> build(Providers &providers) { return std::make_shared<DesktopShell>(providers); }

    // Before the window shows. Stored bounds that meet no screen are left aside; a window larger than its screen fills it.
    void adopt(QWindow &window, const std::optional<WindowBounds> &stored);
    void adopt(QWindow &window);   // which stands where it stands, and nothing of that is stored

    // Asked before the program ends: false keeps it open.
    using MayQuit = Task<bool> (*)(QWindow &window);
    void askFirst(MayQuit mayQuit) { m_mayQuit = mayQuit; }

    // What ends with the program, which waits for it.
    using End = Task<> (*)(Providers &till);
    void endWithProgram(End end) { m_end = end; }

    void comeForward();
    bool isLookedAt() const;   // it has the person's attention; no toast is needed
    Task<> quit();             // in order, whatever this device does for others

signals:
    void quitting();           // what is given to the database now is still stored
    void ended();              // the window is gone, and the program may end

private:
    bool eventFilter(QObject *watched, QEvent *event) override;
    void closeAsked();
    void followDuties();
    void showTray();
    Task<> saveBounds();

    Providers &m_providers;
    std::shared_ptr<AppDatabase> m_database;
    std::shared_ptr<Duties> m_duties;
    std::shared_ptr<KeepAwake> m_awake;
    std::shared_ptr<Tray> m_tray;
    QPointer<QWindow> m_window;
    WindowBounds m_bounds;     // as stored
    MayQuit m_mayQuit = nullptr;
    End m_end = nullptr;
    QTimer m_settled;          // runs out when the window has stood still
    bool m_keepsBounds = false, m_quitting = false;
};
