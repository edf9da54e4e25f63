#include "support/child.h"
#include "support/screens/screens_application.h"
#include <gtest/gtest.h>

static QtMessageHandler tellAsBefore;

// A journey fails with whatever Qt complains of on its way, although the person on it may not have seen anything.
static void listen(QtMsgType type, const QMessageLogContext &where, const QString &text)
{
    tellAsBefore(type, where, text);
    for (const char *complaint : {"polish()", "Binding loop", "TypeError", "ReferenceError", "Unable to assign"})
        if (text.contains(QLatin1String(complaint)))
            ADD_FAILURE() << text.toStdString();
    if (text.contains(QLatin1String("polish()")))
        std::abort();                        // a layout that depends on itself never lets the journey go on
}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    if (argc > 2 && qstrcmp(argv[1], "--child") == 0)
        return runChild(argv[2], application.arguments().mid(3));
    testing::InitGoogleTest(&argc, argv);
    tellAsBefore = qInstallMessageHandler(&listen);
    return RUN_ALL_TESTS();
}
