#include "support/screens/screens_application.h"
#include "support/no_desktop.h"
#include <QStandardPaths>
#include <QStyleHints>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>
#include <sanitizer/lsan_interface.h>

// Qt Quick keeps a few things for the life of the process.
extern "C" const char *__lsan_default_suppressions();
extern "C" const char *__lsan_default_suppressions() { return "leak:libQt6Quick.so\nleak:libQt6Gui.so\nleak:libQt6Qml.so\nleak:libfontconfig.so\n"; }

ScreensApplication::ScreensApplication(int &argc, char **argv) : QGuiApplication(prepared(argc), argv)
{
    QStandardPaths::setTestModeEnabled(true);
    styleHints()->setCursorFlashTime(0);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(true);
}

// Whoever still pauses is held by the event loop: leaks are looked for while there is one.
ScreensApplication::~ScreensApplication()
{
#if __has_feature(address_sanitizer)
    __lsan_do_leak_check();
#endif
}

int &ScreensApplication::prepared(int &argc)
{
    const QByteArray platform = qgetenv("QT_QPA_PLATFORM");
    if (platform.isEmpty() || platform == "offscreen")       // whose own screen is too small for our windows
        qputenv("QT_QPA_PLATFORM", "offscreen:configfile=" SHOTS "../../support/screens/screen.json");
    if (!qEnvironmentVariableIsSet("QT_QUICK_BACKEND"))
        qputenv("QT_QUICK_BACKEND", "software");
    leaveDesktopAlone();
    return argc;
}
