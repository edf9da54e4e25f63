// The entry that the small program `tillora` calls once it has loaded app.so.
#include "app/customer_display.h"
#include "app/later_starts.h"
#include "app/till.h"
#include "core/storage/secure_store.h"
#include "features/auth/app_links.h"
#include "features/desktop/desktop_shell.h"
#include "platform/desktop_entry.h"
#include "runner/hand_over.h"
#include <QDir>
#include <QGuiApplication>
#include <QStandardPaths>
#include <vector>

extern "C" {
Q_DECL_EXPORT int tilloraMain(int argc, char **argv);
Q_DECL_EXPORT int tilloraRefused(int argc, char **argv);   // another one holds its place and doesn't answer
}

static QString databaseFile()
{
    const QString separate = separateFolder(), documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    const QString folder = separate.isEmpty() ? documents : separate;
    QDir().mkpath(folder);
    return folder + "/tillora.sqlite";
}

// Qt Quick would have the missing graphics processor imitated, and each frame take four times as long as drawn by itself.
static void drawWithWhatIsThere()
{
    if (QDir("/dev/dri").entryList({"renderD*"}, QDir::System).isEmpty())
        QQuickWindow::setGraphicsApi(QSGRendererInterface::Software);
}

// TILLORA_TOUCH opens the screens of phones and tablets: "phone", "tablet" or a size such as "360x640" as a window on a desktop,
// anything else over the whole screen, as on a touch till.
static QSize touchSize()
{
    const QString wanted = qEnvironmentVariable("TILLORA_TOUCH");
    if (wanted == "phone")
        return {390, 844};
    if (wanted == "tablet")
        return {1280, 800};
    return {wanted.section('x', 0, 0).toInt(), wanted.section('x', 1).toInt()};
}

static int explain(Till &till, const QString &whyNot)
{
    till.explain(whyNot);
    QGuiApplication::setQuitOnLastWindowClosed(true);
    QCoreApplication::exec();
    return 1;
}

static int runTill(const QStringList &arguments)
{
    const bool isTouch = qEnvironmentVariableIsSet("TILLORA_TOUCH");
    Till till(databaseFile());
    if (!separateFolder().isEmpty())   // the keyring holds the session of the usual one
        till.providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
    try {
        if (isTouch)
            till.openTouch(touchSize());
        else
            till.open();
    } catch (...) {
        return explain(till, messageOf(std::current_exception()));
    }
    till.providers.get<AppLinks>()->init(arguments);
    const LaterStarts laterStarts(till.providers);
    QObject::connect(till.providers.get<DesktopShell>().get(), &DesktopShell::ended, &QCoreApplication::quit);
    registerProgram();
    return QCoreApplication::exec();
}

// Runs what the program does this time.
static int start(int argc, char **argv, int (*run)(const QStringList &arguments))
{
    const QStringList arguments(argv + 1, argv + argc);   // QGuiApplication takes out some that it knows
    // On some desktops Enter would press the button that was clicked last. Here it belongs to the page, where it saves the bill.
    char option[] = "-platformtheme", theme[] = "generic";
    std::vector<char *> all(argv, argv + argc);
    all.insert(all.end(), {option, theme, nullptr});
    argc += 2;
    QGuiApplication application(argc, all.data());
    QGuiApplication::setDesktopFileName(QStringLiteral("tillora"));
    QGuiApplication::setQuitOnLastWindowClosed(false);
    drawWithWhatIsThere();
    return run(arguments);
}

int tilloraMain(int argc, char **argv)
{
    return start(argc, argv, [](const QStringList &arguments) {
        return arguments.contains("--customer-display") ? runCustomerDisplay(arguments) : runTill(arguments);
    });
}

int tilloraRefused(int argc, char **argv)
{
    return start(argc, argv, [](const QStringList &) {
        Till till(databaseFile());
        return explain(till, QStringLiteral("Tillora is still running, but doesn't answer. It may be waiting for a printer: try again in a moment. "
                                            "If that doesn't help, restart this computer."));
    });
}
