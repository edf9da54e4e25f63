#include "app/customer_display.h"
#include "app/screens.h"
#include "features/hardware/till_link.h"
#include "pages/hardware/guest_display.h"
#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QQuickWindow>
#include <QScreen>
#include <algorithm>

// Over the whole first screen that isn't the main one, where the customer sits. Without one it stays in the task bar, for whoever wants to
// see it: it comes up with the till, and nobody could sell under it.
static void place(QWindow &window)
{
    const auto screens = QGuiApplication::screens();
    const auto other = std::ranges::find_if(screens, [](const QScreen *screen) { return screen != QGuiApplication::primaryScreen(); });
    if (other == screens.end())
        return window.setWindowStates(Qt::WindowMinimized);
    window.setScreen(*other);
    window.setGeometry((*other)->geometry());
    window.setWindowStates(Qt::WindowFullScreen);
}

int runCustomerDisplay(const QStringList &arguments)
{
    const auto start = DisplayStart::read(arguments);
    if (!start) {
        qCritical("The customer display is started by the till.");
        return 2;
    }
    TillLink till(*start);
    QObject::connect(&till, &TillLink::ended, &QCoreApplication::quit);
    GuestDisplay display;
    QObject::connect(&till, &TillLink::told, &display, &GuestDisplay::show);
    QQmlApplicationEngine engine;
    prepareScreens(engine);
    engine.setInitialProperties({{"shown", QVariant::fromValue(&display)}});
    QQuickWindow &window = openWindow(engine, QUrl(QStringLiteral("qrc:/Tillora/Windows/windows/display/CustomerDisplay.qml")));
    const auto appear = [&window] {
        place(window);
        showWithFirstFrame(window);
    };
    QObject::connect(&till, &TillLink::told, &window, appear, Qt::SingleShotConnection);
    for (const auto screensChanged : {&QGuiApplication::screenAdded, &QGuiApplication::screenRemoved})       // it may be switched on after the till
        QObject::connect(qGuiApp, screensChanged, &window, [&window] { place(window); });
    QGuiApplication::setOverrideCursor(Qt::BlankCursor);     // nobody points at anything there
    QGuiApplication::setQuitOnLastWindowClosed(true);
    till.open();
    return QCoreApplication::exec();
}
