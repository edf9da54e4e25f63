/*
 * Restores and records the place of one window, brings it forward, and turns a request to close
 * into quitting, hiding or minimising. Window events arrive through the filter that adopt()
 * installs, tray and duty changes through signals connected in the constructor. Moves and resizes
 * restart a timer, and its end leads to saveBounds(). quit() is a coroutine with a fixed order:
 * ask, announce, store, run the end hook, then let the window go.
 */
#include "features/desktop/desktop_shell.h"
#include "core/async/async.h"
#include "core/providers.h"
#include "platform/desktop_entry.h"
#include <QGuiApplication>
#include <QScreen>
#include <algorithm>

using namespace std::chrono_literals;

// Keeps whether the window is maximised, for when it comes back.
static void minimise(QWindow &window)
{
    window.setWindowStates(window.windowStates() | Qt::WindowMinimized);
    window.setVisible(true);
}

// One shared pixel is enough. A place on a monitor that has since been unplugged usually meets
// none.
static bool meetsAScreen(const QRect &rectangle)
{
    return std::ranges::any_of(QGuiApplication::screens(), [&](const QScreen *screen) { return screen->geometry().intersects(rectangle); });
}

DesktopShell::DesktopShell(Providers &providers)
    : m_providers(providers), m_database(providers.get<AppDatabase>()), m_duties(providers.get<Duties>()), m_awake(providers.get<KeepAwake>()), m_tray(providers.get<Tray>())
{
    // Each event restarts the second, so a long drag ends in one call of saveBounds(), not one for
    // each step.
    m_settled.setSingleShot(true);
    m_settled.setInterval(1s);
    connect(&m_settled, &QTimer::timeout, this, [this] { launch("The window's place was not stored", saveBounds()); });
    connect(m_duties.get(), &Duties::changed, this, &DesktopShell::followDuties);
    connect(m_tray.get(), &Tray::opened, this, &DesktopShell::comeForward);
    connect(m_tray.get(), &Tray::chosen, this, [this](const QString &key) {
        if (key == "quit")
            launch("Quitting", quit());
        else
            comeForward();
    });
    connect(m_tray.get(), &Tray::lost, this, [this] {
        if (m_window && !m_window->isVisible())
            minimise(*m_window);   // or nobody could reach it
    });
}

void DesktopShell::adopt(QWindow &window, const std::optional<WindowBounds> &stored)
{
    m_keepsBounds = true;
    const QSize room = window.screen()->availableSize();   // little where everything is shown enlarged
    // A minimum of 1024×700 on a screen with 960×540 free becomes 960×540; otherwise the window
    // could not fit.
    window.setMinimumSize(window.minimumSize().boundedTo(room));
    if (stored && meetsAScreen(stored->rectangle)) {
        m_bounds = *stored;
        window.setGeometry(QRect(stored->rectangle.topLeft(), stored->rectangle.size().expandedTo(window.minimumSize())));
    }
    const QSize wanted = window.size();
    window.resize(wanted.boundedTo(room));                 // for when it isn't maximised any more
    // With 1280×680 free, a wanted 1400×900 is cut to 1280×680. The sizes then differ, so the
    // window is maximised even if it was not stored that way.
    if (m_bounds.maximised || window.size() != wanted)
        window.setWindowStates(Qt::WindowMaximized);
    adopt(window);
}

void DesktopShell::adopt(QWindow &window)
{
    // The QPointer turns null when the window is destroyed, so the methods test it before use.
    m_window = &window;
    window.installEventFilter(this);
}

void DesktopShell::comeForward()
{
    if (!m_window)
        return;
    // Only the minimised bit is cleared, so a maximised window comes back maximised.
    m_window->setWindowStates(m_window->windowStates() & ~Qt::WindowMinimized);
    m_window->setVisible(true);
    m_window->raise();
    m_window->requestActivate();
}

bool DesktopShell::isLookedAt() const
{
    // Focus in any window of the program counts, a dialog included.
    return m_window && m_window->isVisible() && QGuiApplication::focusWindow();
}

bool DesktopShell::eventFilter(QObject *watched, QEvent *event)
{
    switch (event->type()) {
    case QEvent::Close:
        event->ignore();   // the window goes when all is stored
        closeAsked();
        return true;
    case QEvent::Move:
    case QEvent::Resize:
    case QEvent::WindowStateChange:
        m_settled.start();
        break;
    default:
        break;
    }
    return QObject::eventFilter(watched, event);
}

void DesktopShell::closeAsked()
{
    if (!m_duties->isBusy()) {
        launch("Quitting", quit());
    } else if (m_tray->isShown()) {
        m_tray->setTip(QStringLiteral("Tillora is still running: hosting or printing for other devices"));
        m_window->hide();
    } else {
        // Reached while busy with no tray icon showing. The window is minimised, not hidden, so it
        // can be reached even if the icon does not appear.
        showTray();
        minimise(*m_window);
    }
}

// Runs when the device becomes busy or idle. The icon stays when the duties end; quit() takes it
// away.
void DesktopShell::followDuties()
{
    m_awake->setBusy(m_duties->isBusy());
    if (m_duties->isBusy() && !m_tray->isShown())
        showTray();
}

void DesktopShell::showTray()
{
    m_tray->show(programIcon(), QStringLiteral("Tillora"), {{"open", "Open Tillora"}, {}, {"quit", "Quit (stops hosting and printing)"}});
}

Task<> DesktopShell::saveBounds()
{
    // Keeps the shell alive across the co_await. It must be owned by a shared_ptr, as build()
    // arranges.
    const auto self = shared_from_this();
    // No window reads as minimised, so the test below returns before m_window is dereferenced.
    const auto states = m_window ? m_window->windowStates() : Qt::WindowMinimized;
    if (!m_keepsBounds || states & (Qt::WindowFullScreen | Qt::WindowMinimized))
        co_return;
    const bool maximised = states & Qt::WindowMaximized;
    // A maximised window reports the geometry it fills, so the last normal rectangle is kept:
    // 1200×800 at 100,80 stays so, with only the flag changed.
    const WindowBounds bounds{maximised && m_bounds.rectangle.isValid() ? m_bounds.rectangle : m_window->geometry(), maximised};
    if (bounds == std::exchange(m_bounds, bounds))
        co_return;
    co_await m_database->transaction([bounds](Tx &tx) { storeWindowBounds(tx, bounds); });
}

Task<> DesktopShell::quit()
{
    const auto self = shared_from_this();
    // A second call while the first is waiting returns at once. A refusal clears the flag, so
    // quitting can be tried again.
    if (std::exchange(m_quitting, true))
        co_return;
    if (m_window && m_mayQuit && !co_await m_mayQuit(*m_window)) {
        m_quitting = false;
        co_return;
    }
    m_settled.stop();
    emit quitting();
    try {
        co_await saveBounds();
    } catch (const std::exception &problem) {
        qWarning("The window's place was not stored: %s", problem.what());   // never keeps the program from ending
    }
    if (m_end)
        co_await m_end(m_providers);
    m_awake->setBusy(false);
    m_tray->hide();
    if (m_window) {
        // The filter has to go first: it would ignore this close and call closeAsked() again.
        m_window->removeEventFilter(this);
        m_window->close();
    }
    emit ended();
}

#include "moc_desktop_shell.cpp"
