#include "app/screens.h"
#include "core/widgets/dialog_wheel.h"
#include "core/widgets/double_clicks.h"
#include "core/widgets/keypad.h"
#include "core/widgets/pauses.h"
#include "core/widgets/pictures.h"
#include "core/widgets/tab_key.h"
#include <QFileInfo>
#include <QGuiApplication>
#include <QQmlApplicationEngine>
#include <QQuickWindow>
#include <QResource>
#include <QStyleHints>
#include <dlfcn.h>

// Qt would keep compiled screens in the person's cache folder. After an update some of them no longer fit the new ones, and the
// program crashes. Set before any thread runs.
[[maybe_unused]] static const bool compilesAfresh = qputenv("QML_DISABLE_DISK_CACHE", "1");

// All screens, fonts and pictures lie in one packed file beside app.so.
static void readScreens()
{
    struct Screens {
        const QString file = [] {
            Dl_info here;
            dladdr(reinterpret_cast<void *>(&readScreens), &here);
            return QFileInfo(QString::fromLocal8Bit(here.dli_fname)).absolutePath() + "/screens.rcc";
        }();
        const bool found = QResource::registerResource(file);
        ~Screens() { QResource::unregisterResource(file); }
    };
    static const Screens screens;
    if (!screens.found)
        qFatal("The program's screens are missing.");
}

void prepareScreens(QQmlApplicationEngine &engine)
{
    readScreens();
    loadFonts();
    addPictures(engine);
    QGuiApplication::styleHints()->setUseHoverEffects(true);   // off by default where no desktop runs, as over VNC
    engine.addImportPath(QStringLiteral("qrc:/"));
}

QQuickWindow &openWindow(QQmlApplicationEngine &engine, const QUrl &screen)
{
    const qsizetype earlier = engine.rootObjects().size();
    engine.load(screen);
    auto *window = engine.rootObjects().size() > earlier ? qobject_cast<QQuickWindow *>(engine.rootObjects().last()) : nullptr;
    if (!window)
        qFatal("%s can't be opened.", qPrintable(screen.toString()));
    takeDoubleClicksAsOne(*window);
    readKeypadAsDigits(*window);
    leadTabKeyIntoPages(*window);
    leadWheelIntoDialogs(*window);
    collectGarbageInPauses(*window, engine);
    return *window;
}

void showWithFirstFrame(QQuickWindow &window)
{
    if (QGuiApplication::platformName() == "xcb") {   // elsewhere a window comes with its first frame anyway
        window.setOpacity(0);
        const auto appear = [&window] { window.setOpacity(1); };
        QObject::connect(&window, &QQuickWindow::frameSwapped, &window, appear, Qt::ConnectionType(Qt::QueuedConnection | Qt::SingleShotConnection));
    }
    window.setVisible(true);
}
