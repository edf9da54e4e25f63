#include "support/child.h"
#include "support/no_desktop.h"
#include <QGuiApplication>
#include <QStandardPaths>
#include <gtest/gtest.h>

// Qt, the sound server and the list of fonts keep a few things for the life of the process.
extern "C" const char *__lsan_default_suppressions();
extern "C" const char *__lsan_default_suppressions() { return "leak:libQt6Quick.so\nleak:libQt6Gui.so\nleak:libpulse.so\nleak:libfontconfig.so\n"; }

int main(int argc, char **argv)
{
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    QGuiApplication application(argc, argv);
    QStandardPaths::setTestModeEnabled(true);
    if (argc > 2 && qstrcmp(argv[1], "--child") == 0)
        return runChild(argv[2], application.arguments().mid(3));
    leaveDesktopAlone();
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
