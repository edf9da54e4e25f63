// How long a cashier waits at the counter with 2,000 dishes on the menu and up to 100 lines on the bill: from a key press
// to the frame that shows what it did, and from the last key of a payment to the next bill. Usage: counter_bench [width height]
#include "core/async/async.h"
#include "features/data/live_records.h"
#include "features/data/operations.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_patch.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include "windows/pages/counter/counter_controller.h"
#include <QElapsedTimer>
#include <QQuickItem>
#include <QTest>
#include <QtGui/private/qguiapplication_p.h>
#include <algorithm>
#include <ctime>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

constexpr double frame = 16, nextBill = 50;   // milliseconds

void growMenu(DemoTill &demo)
{
    static const char *const foods[] = {"Paneer", "Chicken", "Mutton", "Dal", "Aloo", "Gobi", "Egg", "Prawn", "Mushroom", "Veg"};
    static const char *const ways[] = {"Tikka", "Masala", "Biryani", "Curry", "Kabab", "Korma", "Fry", "Handi", "Pulao", "Roll"};
    Providers &providers = demo.till().providers;
    const auto data = providers.get<RestaurantDataRepository>();
    JsonObject patch{{jsonText(MenuKeys::category("NEW")), MenuCategory{.id = {}, .name = "New", .order = 1}.toJson()}};   // the first: none asks for its size
    for (int i = 0; i < 1940; ++i) {
        const Dish dish{.id = {}, .name = QStringLiteral("%1 %2 No. %3").arg(foods[i % 10], ways[i / 10 % 10]).arg(i / 100 + 1), .categoryId = "NEW",
                        .foodType = FoodType(i % 3), .price = 10000 + i * 10, .tax = DishTax{.rate = 5}, .links = {{"PANEER", 0.1}}, .order = i};
        patch[jsonText(MenuKeys::dish(QStringLiteral("N%1").arg(i)))] = dish.toJson();
        if (patch.size() == 50 || i == 1939)
            waitFor(data->change(demo.demo.restaurantId, changeMenu, std::exchange(patch, {})));
    }
    waitFor(data->sync(demo.demo.restaurantId));
    const auto menu = menuProvider(providers, demo.demo.restaurantId);
    if (!QTest::qWaitFor([&] { return menu->valueOr(Menu::empty()).dishes.size() == 2000; }))
        qFatal("The menu doesn't grow.");
}

struct Waits {
    std::vector<double> seen;            // by the person
    std::vector<double> worked;          // by the program: the same however busy the machine is

    void report(const char *what, double goal = frame)
    {
        const auto at = [](std::vector<double> &times, double part) {
            std::ranges::sort(times);
            return times[size_t(part * double(times.size() - 1))];
        };
        std::printf("%-24s median %4.1f  95%% %4.1f  99%% %4.1f  worst %4.1f ms, of which worked %4.1f  %4.1f  %4.1f  %4.1f%s\n", what, at(seen, 0.5),
                    at(seen, 0.95), at(seen, 0.99), at(seen, 1), at(worked, 0.5), at(worked, 0.95), at(worked, 0.99), at(worked, 1),
                    at(seen, 0.99) <= goal ? "" : "  MISSED");
    }
};

class Keys {
public:
    explicit Keys(QQuickWindow &window) : m_window(window)
    {
        QObject::connect(&window, &QQuickWindow::frameSwapped, [this] { ++m_frames; });
    }

    using Done = std::function<bool()>;
    void press(Qt::Key key, const QString &text, Waits &waits, const Done &isDone = [] { return true; })
    {
        QElapsedTimer time;
        time.start();
        const double worked = processorTime();
        int before = m_frames;
        QTest::sendKeyEvent(QTest::Click, &m_window, key, text, Qt::NoModifier);   // may draw a frame already
        while (!isDone()) {
            before = m_frames;
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        }
        while (m_frames == before)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        waits.seen.push_back(double(time.nsecsElapsed()) / 1e6);
        waits.worked.push_back(processorTime() - worked);
        QTest::qWait(80);                // nobody types faster
    }
    void press(Qt::Key key, const QString &text = {})
    {
        QTest::sendKeyEvent(QTest::Click, &m_window, key, text, Qt::NoModifier);
        QTest::qWait(80);
    }

private:
    static double processorTime()
    {
        timespec now;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
    }

    QQuickWindow &m_window;
    int m_frames = 0;
};

const CartPane *cartIn(const QQuickItem *item)
{
    if (auto *counter = item->property("controller").value<CounterController *>())
        return counter->cart();
    for (const QQuickItem *child : item->childItems()) {
        if (const CartPane *cart = cartIn(child))
            return cart;
    }
    return nullptr;
}

}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);   // as without a screen reader
    DemoTill demo;
    demo.signIn();
    growMenu(demo);
    demo.till().open();
    QQuickWindow &window = demo.till().window();
    window.resize(argc > 2 ? QSize(atoi(argv[1]), atoi(argv[2])) : QSize(1440, 900));
    QTest::qWait(2000);   // the program has come to rest

    const CartPane *cart = cartIn(window.contentItem());
    const auto isEmpty = [cart] { return cart->options()["isEmpty"].toBool(); };
    Keys keys(window);
    Waits lines, more, letters, bills;
    keys.press(Qt::Key_F2);
    keys.press(Qt::Key_Down);
    for (int i = 0; i < 100; ++i) {
        keys.press(Qt::Key_Space, " ", lines);
        keys.press(Qt::Key_Right);
    }
    for (int i = 0; i < 200; ++i)
        keys.press(Qt::Key_Space, " ", more);
    keys.press(Qt::Key_F2);
    for (const QString word : {"paneer", "chicken ti", "masala", "no. 7", "roll", "fry", "egg", "xyz"}) {
        for (const QChar letter : word)
            keys.press(Qt::Key_unknown, letter, letters);
        for (qsizetype i = 0; i < word.size(); ++i)
            keys.press(Qt::Key_Backspace, {}, letters);
    }
    for (int i = 0; i < 50; ++i) {           // the first of them has the 100 lines
        keys.press(Qt::Key_Down);
        if (isEmpty())
            keys.press(Qt::Key_Space);
        keys.press(Qt::Key_Return);
        for (int digit = 0; digit < 7; ++digit)
            keys.press(Qt::Key_9, "9");
        keys.press(Qt::Key_Return, {}, bills, isEmpty);
        keys.press(Qt::Key_F2);
    }
    lines.report("a new line, up to 100");
    more.report("one more, at 100 lines");
    letters.report("a letter of a search");
    bills.report("the next bill", nextBill);
}
