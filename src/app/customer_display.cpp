#include "app/customer_display.h"
#include "app/screens.h"
#include "features/hardware/display_start.h"
#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QQuickWindow>
#include <QScreen>
#include <algorithm>

// Over the whole first screen that isn't the main one, where the customer sits.
static void place(QWindow &window)
{
    const auto screens = QGuiApplication::screens();
    const auto other = std::ranges::find_if(screens, [](const QScreen *screen) { return screen != QGuiApplication::primaryScreen(); });
    if (other == screens.end())
        return;
    window.setScreen(*other);
    window.setGeometry((*other)->geometry());
    window.setWindowStates(Qt::WindowFullScreen);
}

int runCustomerDisplay(const QStringList &arguments)
{
    if (!DisplayStart::read(arguments)) {
        qCritical("The customer display is started by the till.");
        return 2;
    }
    QQmlApplicationEngine engine;
    prepareScreens(engine);
    QQuickWindow &window = openWindow(engine, QUrl(QStringLiteral("qrc:/Tillora/Windows/windows/display/CustomerDisplay.qml")));
    place(window);
    showWithFirstFrame(window);
    QGuiApplication::setQuitOnLastWindowClosed(true);
    return QCoreApplication::exec();
}
