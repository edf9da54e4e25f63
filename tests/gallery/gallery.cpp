// Draws what a file in shots/ shows, light and dark, at four widths; those named Touch… at the sizes of phones and tablets. Usage: gallery FOLDER [name of a shot]
// Fails when it can't be opened or anything warns on the way. A new picture is a new file in shots/.
#include "features/auth/sign_in_flow.h"
#include "gallery/slips.h"
#include "pages/shell/user_interface.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include <QDir>
#include <QQmlContext>
#include <QQuickItem>

static int problems = 0;
static QByteArray current;

static void note(QtMsgType type, const QMessageLogContext &, const QString &text)
{
    if (type == QtDebugMsg || type == QtInfoMsg || text.contains("OpenType support missing"))   // Indian scripts come from the system's fonts
        return;
    ++problems;
    fprintf(stderr, "%s: %s\n", current.constData(), qPrintable(text));
}

static bool isThere(const QQuickItem *item, bool (*wanted)(const QQuickItem &item))
{
    const auto children = item->childItems();
    return wanted(*item) || std::any_of(children.begin(), children.end(), [=](const QQuickItem *child) { return isThere(child, wanted); });
}

static bool loads(const QQuickItem &item)
{
    return item.inherits("QQuickImageBase") && item.property("status").toInt() == 2;   // Image.Loading
}

static bool waits(const QQuickItem &item)
{
    return item.isVisible() && QByteArray(item.metaObject()->className()).startsWith("ProgressRing");
}

// The picture once two frames in a row are equal: fonts, images and layouts have settled then. A page that waits for its
// data is waited for, too, unless the shot says that it shows something `busy`.
static QImage settled(QQuickWindow &window)
{
    const bool isBusy = window.property("busy").toBool();
    QImage last = window.grabWindow();
    for (int frame = 0; frame < 500; ++frame) {
        QCoreApplication::processEvents();
        const QImage next = window.grabWindow();
        if (next == last && !isThere(window.contentItem(), loads) && (isBusy || !isThere(window.contentItem(), waits)))
            return next;
        last = next;
    }
    qWarning("never comes to rest");
    return last;
}

static void draw(const QString &shot, const QString &folder)
{
    current = shot.toUtf8();
    DemoTill demo;
    demo.cameras->number = 2;
    demo.cameras->seen = QImage(SHOTS "../dish.jpg");
    demo.signIn();
    Till &till = demo.till();
    till.singleton("Tillora.Kit", "Motion").setProperty("reduced", true);
    const CodeTarget codeTarget{.phone = cloud::demoPhone, .channel = OtpChannel::Sms, .shown = "+91 98765 43210"};
    till.engine.rootContext()->setContextProperty("codeTarget", QVariant::fromValue(codeTarget));
    const bool isTouch = shot.startsWith("Touch");
    if (isTouch)
        till.providers.use(std::make_shared<UserInterface>(UserInterface::Touch));
    till.open(QUrl::fromLocalFile(SHOTS + shot + ".qml"));
    static const QList<QSize> desktops{{1024, 700}, {1280, 720}, {1440, 900}, {1920, 1080}}, phones{{360, 640}, {390, 844}, {820, 1180}, {1280, 800}};
    for (const QSize size : isTouch ? phones : desktops) {
        for (const bool dark : {false, true}) {
            till.singleton("Tillora.Kit", "Theme").setProperty("dark", dark);
            till.window().resize(size);
            const QString file = QStringLiteral("%1/%2-%3-%4.png").arg(folder, shot, dark ? "dark" : "light").arg(size.width());
            if (!settled(till.window()).save(file))
                qWarning("%s can't be written", qPrintable(file));
        }
    }
}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    const QString folder = argc > 1 ? argv[1] : ".", only = argc > 2 ? argv[2] : "";
    QDir().mkpath(folder);
    qInstallMessageHandler(note);
    const QStringList shots = QDir(SHOTS).entryList({"*.qml"});
    for (const QString &shot : shots)
        if (only.isEmpty() || shot == only + ".qml")
            draw(shot.chopped(4), folder);
    if (only.isEmpty() || only == "slips") {
        current = "slips";
        drawSlips(folder);
    }
    return problems > 0;
}
