// Draws what a file in shots/ shows, light and dark, at four widths; those named Touch… at the sizes of phones and tablets.
// Usage: gallery FOLDER [name of a shot]
// Names the pictures that differ from the last run, which it keeps beside them as X.before.png. Fails when a shot can't be opened or anything
// warns on the way. A new picture is a new file in shots/. One that begins with "// After a month" shows a restaurant that has been busy,
// one with "// On the first day" a new one, one with "// With outlets" the first of three, and one with "// As a rider" the phone of
// somebody who delivers for it. "// With a kitchen that was cut off" is what its comment says, see kitchen_cut_off.h. "// Before an update" and "// Too old" have a newer program.
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "features/account/stranded_sales.h"
#include "features/auth/sign_in_flow.h"
#include "features/auth/sync_controller.h"
#include "features/home/restaurant_news.h"
#include "features/printing/print_stations.h"
#include "features/updates/store_update.h"
#include "features/updates/windows_update_controller.h"
#include "gallery/kitchen_cut_off.h"
#include "gallery/pictures.h"
#include "gallery/slips.h"
#include "journeys/person.h"
#include "pages/shell/user_interface.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include "touch/shell/field_taps.h"
#include <QDir>
#include <QQmlContext>
#include <QQuickItem>

static int problems = 0;
static QByteArray current;

static void note(QtMsgType type, const QMessageLogContext &, const QString &text)
{
    if (type == QtDebugMsg || type == QtInfoMsg || text.contains("OpenType support missing")   // Indian scripts come from the system's fonts
        || text.contains("PulseAudio") || text.contains("No internet connection") || text.contains("WebSocket received but")      // nobody hears the bell here; some shots are cut off
        || text.contains("driver is not running")                                                                     // Qt's own, as an animation ends …
        || text.contains("DelegateModel::cancel: index out range"))                                                   // … or a list that it still fills gets shorter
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
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);      // no event loop runs here that would do it
        const QImage next = window.grabWindow();
        if (next == last && !isThere(window.contentItem(), loads) && (isBusy || !isThere(window.contentItem(), waits)))
            return next;
        last = next;
    }
    qWarning("never comes to rest");
    return last;
}

// One of the `steps` by which a shot gets to what it shows, such as "click New dish", "fill Name: Paneer tikka" or "press F8".
static void take(const QString &step, Person &person)
{
    static const QHash<QString, void (Person::*)(const QString &)> ways{{"click", &Person::click}, {"tap", &Person::tap}, {"hold", &Person::longPress}, {"type", &Person::type},
        {"press", &Person::press}, {"go", &Person::goTo}, {"sees", &Person::sees}, {"seesNo", &Person::seesNo}};
    const QString way = step.section(' ', 0, 0), what = step.section(' ', 1);
    if (way == "fill")
        person.fill(what.section(": ", 0, 0), what.section(": ", 1));
    else if (ways.contains(way))
        (person.*ways[way])(what);
    else
        qWarning("Nobody knows how to %s", qPrintable(step));
}

static QString newOwner(DemoTill &demo)
{
    return demo.cloud.store.transaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Asha Rao", .phone = "919800000001"});
        cloud::addRestaurant(tx, id, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN"});
        return id;
    });
}

static QString riderOf(DemoTill &demo)
{
    return demo.cloud.store.transaction([&demo](Tx &tx) {
        const auto people = cloud::everybody(tx);
        const auto delivers = [&](const OwnerUser &person) {
            const auto restaurant = cloud::restaurantOf(tx, person.id, demo.demo.restaurantId);
            return restaurant && restaurant->isRiderOnly();
        };
        return std::ranges::find_if(people, delivers)->id;
    });
}

// There is a newer program; perhaps this one may not be used any more.
static void findUpdate(DemoTill &demo, bool isRequired)
{
    const QByteArray release = R"({"version": "1.4", "build": 999999, "file": "Tillora-Setup-1.4.0-43.exe", "sha256": ")" + QByteArray(64, '0') + "\"}";
    demo.cloud.services.downloads = {{"latest.json", release}, {"policy.json", isRequired ? "{\"minBuild\": 999999}" : "{}"}};
    waitFor(demo.till().providers.get<WindowsUpdateController>()->check());
}

// Sold in a restaurant where nobody works any more who signs in here.
static void leaveSales(Tx &tx)
{
    const std::vector<RestaurantRow> known = allRestaurants(tx);
    std::vector<RestaurantRow> before = known;
    before.push_back({.id = "left", .name = "Spice Route", .country = "IN", .role = "cashier", .settings = "{}"});
    replaceRestaurants(tx, before);
    addToOutbox(tx, {.id = "sale", .restaurantId = "left", .kind = "order", .docId = "order", .op = "put", .data = "{}", .createdAt = 1});
    rememberLeaving(tx, {known.front().id});
    replaceRestaurants(tx, known);
}

static QDateTime evening()
{
    return QDateTime(QDate(2026, 12, 31), QTime(21, 12));
}

static QString monthIn(const QString &folder)
{
    return folder + "/month.sqlite";
}

static void draw(const QString &shot, const QString &folder)
{
    current = shot.toUtf8();
    DemoTill demo;
    demo.stopClock(evening());
    demo.cameras->number = 2;
    demo.cameras->seen = QImage(SHOTS "../dish.jpg");
    QFile text(SHOTS + shot + ".qml");
    const QByteArray when = text.open(QFile::ReadOnly) ? text.readLine() : QByteArray();
    const bool isRider = when.startsWith("// As a rider"), isCaptain = when.startsWith("// As a captain");
    const QString month = monthIn(folder);
    if (isRider || isCaptain || when.startsWith("// After a month"))
        QFile::exists(month) ? demo.takeMonth(month) : demo.liveMonth();
    if (when.startsWith("// With outlets"))
        demo.openOutlets();
    demo.signIn(isRider ? riderOf(demo) : isCaptain ? demo.demo.captainId : when.startsWith("// On the first day") ? newOwner(demo) : demo.demo.ownerId);
    Till &till = demo.till();
    till.singleton("Tillora.Kit", "Motion").setProperty("reduced", true);
    if (when.startsWith("// With sales that wait"))
        waitFor(demo.till().providers.get<AppDatabase>()->transaction(&leaveSales));
    if (when.startsWith("// Before an update") || when.startsWith("// Too old"))
        findUpdate(demo, when.startsWith("// Too old") && !shot.startsWith("Touch"));
    if (when.startsWith("// Too old") && shot.startsWith("Touch"))
        till.providers.get<UpdateController>()->setRequired(true);
    const CodeTarget codeTarget{.phone = cloud::demoPhone, .channel = OtpChannel::Sms, .shown = "+91 98765 43210"};
    till.engine.rootContext()->setContextProperty("codeTarget", QVariant::fromValue(codeTarget));
    const bool isTouch = shot.startsWith("Touch");
    if (isTouch)
        till.providers.use(std::make_shared<UserInterface>(UserInterface::Touch));
    till.open(QUrl::fromLocalFile(SHOTS + shot + ".qml"));
    if (isTouch)
        leaveFieldsByTaps(till.window());
    static const QList<QSize> desktops{{1024, 700}, {1280, 720}, {1440, 900}, {1920, 1080}}, phones{{360, 640}, {390, 844}, {820, 1180}, {1280, 800}};
    QList<QSize> sizes = isTouch ? phones : desktops;
    if (till.window().property("low").toBool())
        sizes << QSize(360, 740);
    till.window().resize(sizes[1]);
    Person person(till, shot);
    try {
        if (when.startsWith("// With a kitchen that was cut off"))
            cutOffKitchen(demo, person);
        for (const QString &step : till.window().property("steps").toStringList())
            take(step, person);
    } catch (const std::exception &failure) {
        qWarning("%s", failure.what());
    }
    for (const QString &warning : till.window().property("warnings").toStringList())
        emit till.providers.get<PrintStations>()->asked(warning, warning);
    const QString news = till.window().property("news").toString();
    waitFor(till.providers.get<SyncController>()->syncNow());     // so that all of them say the same about it
    for (const QSize size : sizes) {
        for (const bool dark : {false, true}) {
            till.singleton("Tillora.Kit", "Theme").setProperty("dark", dark);
            till.window().resize(size);
            if (!news.isEmpty())
                emit till.providers.get<RestaurantNews>()->told(RestaurantNews::Bad, news);
            const QString width = QString::number(size.width()) + (size.height() == 740 ? "-740" : "");
            const QString file = QStringLiteral("%1/%2-%3-%4.png").arg(folder, shot, dark ? "dark" : "light", width);
            keepPicture(settled(till.window()), file, till.window().property("varies").toBool());
        }
    }
}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    const QString folder = argc > 1 ? argv[1] : ".", only = argc > 2 ? argv[2] : "";
    QDir().mkpath(folder);
    if (only == "month") {                   // takes longer to live than the pictures to draw: the tests live it once, for all shots
        DemoTill demo;
        demo.stopClock(evening());
        demo.keepMonth(monthIn(folder));
        return 0;
    }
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
