/*
 * Builds a till from its services and its QML engine, opens one window on them and ties the two
 * together. The constructor registers the clock and the database before the screens are served;
 * after that open(), openTouch() or explain() loads a window. The first two go through openMain(),
 * which reads the stored settings, starts devices and updates and connects the lock, and only then
 * do they hand the window to the desktop shell and show it. Ending for an update runs through the
 * same shell, with a different question asked first.
 */
#include "app/till.h"
#include "app/screens.h"
#include "core/async/async.h"
#include "core/widgets/page_controller.h"
#include "features/desktop/desktop_shell.h"
#include "features/desktop/theme_mode.h"
#include "features/hardware/customer_display.h"
#include "features/hardware/scale_service.h"
#include "features/security/app_lock_controller.h"
#include "features/updates/windows_update_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/unsaved_work.h"
#include "pages/shell/user_interface.h"
#include "touch/shell/field_taps.h"
#include "touch/shell/rest.h"
#include <QCoreApplication>
#include <QQmlComponent>

// Handed to the shell in startDevices(). Both services are fetched before the wait, so `till`
// isn't needed once the display has shut down.
static Task<> endDevices(Providers &till)
{
    const auto scale = till.get<ScaleService>();
    const auto display = till.get<CustomerDisplay>();
    co_await display->shutdown();
    scale->stop();
}

// The installer takes over once the program ends, unless its person would rather save something first. A program that may not be used
// any more asks nobody: the question would lie below what says so.
static Task<bool> mayEndForUpdate(QWindow &window)
{
    const auto update = providersOf(&window).get<WindowsUpdateController>();
    const bool mayEnd = update->state().required || co_await mayLoseUnsavedWork(window);
    // takeOver() is reached only with consent, and its own result can still keep the program open.
    co_return mayEnd && update->takeOver();
}

// Swaps the shell's question for the length of one quit(). If that returns, the usual question is
// back for the next ordinary close, and the controller is told that the program stays.
static Task<> endForUpdate(Providers &till)
{
    const auto shell = till.get<DesktopShell>();
    const auto update = till.get<WindowsUpdateController>();
    shell->askFirst(&mayEndForUpdate);
    co_await shell->quit();
    shell->askFirst(&mayLoseUnsavedWork);
    update->stay();
}

Till::Till(const QString &databaseFile, const Clock &clock)
{
    providers.use(std::make_shared<Clock>(clock));
    providers.use(std::make_shared<AppDatabase>(databaseFile, clock));
    prepareScreens(engine);
    serveScreens(engine, providers);
    showFailures(engine, [](const QObject *page, const QString &message) { showToast(page, message, ToastKind::Error); });
}

Till::~Till()
{
    // The window goes while engine and services still exist. The members follow in reverse order,
    // the engine before the providers, so the declaration order in the class matters.
    delete m_window;
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);   // pages go a moment after the stack that held them
}

void Till::open()
{
    // Comes first because window() has nothing to refer to until this has set m_window.
    const std::optional<WindowBounds> bounds = openMain(QStringLiteral("MainWindow"));
    providers.get<DesktopShell>()->adopt(window(), bounds);
    showWithFirstFrame(window());
    window().requestActivate();
}

void Till::openTouch(QSize size)
{
    providers.use(std::make_shared<UserInterface>(UserInterface::Touch));
    openMain(QStringLiteral("TouchWindow"));
    // A size is empty when either side is zero or less: 360 by 640 becomes a window, 1 by 0 fills
    // the screen.
    if (size.isEmpty())
        window().setWindowStates(Qt::WindowFullScreen);
    else
        window().resize(size);
    QObject *type = &singleton("Tillora.Touch", "Type");
    const auto desktop = providers.get<DesktopAppearance>();
    const auto follow = [type, desktop = desktop.get(), this] {
        engine.collectGarbage();             // as Theme does
        type->setProperty("scale", desktop->textScale());
    };
    // The connection only reports later changes, so follow() is also called once by hand for the
    // scale that holds now.
    QObject::connect(desktop.get(), &DesktopAppearance::changed, type, follow);
    follow();
    leaveFieldsByTaps(window());
    restWhenUntouched(window(), singleton("Tillora.Kit", "Motion"));
    providers.get<DesktopShell>()->adopt(window());
    showWithFirstFrame(window());
    window().requestActivate();
}

// As light or dark as its person wants it. Gives where it stood.
std::optional<WindowBounds> Till::openMain(const QString &screen)
{
    const auto theme = providers.get<ThemeModeController>();   // asks the desktop how it looks
    const auto kept = [](Tx &tx) { return std::pair(storedThemeMode(tx), storedWindowBounds(tx)); };
    auto reading = providers.get<AppDatabase>()->read(kept);   // on its own thread, while the screens load
    open(providers.get<UserInterface>()->screen(screen));
    // What the read threw is thrown again here, so an unreadable data file ends open() before it
    // shows the window.
    const auto [mode, bounds] = waitFor(std::move(reading));
    providers.get<DesktopShell>()->askFirst(&mayLoseUnsavedWork);
    theme->start(mode);
    followDesktop();
    startDevices();
    followUpdates();
    const auto lock = providers.get<AppLockController>();      // it locks once it has been out of sight for a while
    // The lock is also the context object, so the connection ends with it and the plain pointer in
    // the lambda can't outlive it.
    QObject::connect(&window(), &QWindow::visibilityChanged, lock.get(), [lock = lock.get()](QWindow::Visibility now) {
        if (now == QWindow::Hidden || now == QWindow::Minimized)
            lock->onAway();
        else
            lock->onBack();
    });
    return bounds;
}

// What is plugged in works from the start to the end of the program.
void Till::startDevices()
{
    // The results are dropped on purpose: the calls are there to have both services in place from
    // the start, not at their first use by a page.
    providers.get<CustomerDisplay>();
    providers.get<ScaleService>();
    providers.get<DesktopShell>()->endWithProgram(&endDevices);
}

void Till::followUpdates()
{
    if (!providers.get<SelfUpdate>()->on)
        return;
    const auto update = providers.get<WindowsUpdateController>();
    // Connected before begin(), so that a wish to quit that comes during it isn't missed.
    QObject::connect(update.get(), &WindowsUpdateController::quitWanted, &engine, [this] { launch("Ending for an update", endForUpdate(providers)); });
    update->begin();
}

void Till::open(const QUrl &screen)
{
    // The reference is always valid: openWindow() ends the program when the screen doesn't load.
    m_window = &openWindow(engine, screen);
}

void Till::explain(const QString &whyNot)
{
    qCritical("Tillora can't open: %s", qPrintable(whyNot));
    // Has to come before the load, since initial properties only reach root objects created
    // afterwards.
    engine.setInitialProperties({{"reason", whyNot}});
    open(providers.get<UserInterface>()->screen("StartProblem"));
    window().requestActivate();
}

void Till::followDesktop()
{
    const auto mode = providers.get<ThemeModeController>();
    const auto desktop = providers.get<DesktopAppearance>();
    QObject *theme = &singleton("Tillora.Kit", "Theme"), *motion = &singleton("Tillora.Kit", "Motion");
    // Plain pointers, because a shared one to `mode`, held by a connection of `mode` itself, would
    // keep it alive for as long as that connection lasts.
    const auto follow = [=, mode = mode.get(), desktop = desktop.get()] {
        theme->setProperty("dark", mode->isDark());
        motion->setProperty("reduced", desktop->wantsLessMotion());
    };
    QObject::connect(mode.get(), &ThemeModeController::changed, theme, follow);
    follow();
}

// QML singletons are reached here through a tiny document that names one. For "Tillora.Kit" and
// "Theme" it imports that module and binds `found` to Theme. The holder is deleted on return, but
// the singleton belongs to the engine, so the reference holds as long as the engine does.
QObject &Till::singleton(const char *module, const char *name)
{
    QQmlComponent finder(&engine);
    finder.setData(QByteArray("import QtQml\nimport ") + module + "\nQtObject { property QtObject found: " + name + " }",
                   QUrl(QStringLiteral("qrc:/finder.qml")));
    const std::unique_ptr<QObject> holder(finder.create());
    if (!holder)
        qFatal("%s", qPrintable(finder.errorString()));
    return *holder->property("found").value<QObject *>();
}
