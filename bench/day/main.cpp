// A long day, with three years behind it: the kitchen's screen over 2,000 tickets, which shall neither grow nor slow down, and then how
// long the list of all these bills takes to open. Usage: day_bench [tickets]; with 0 it only sells 1,500 and opens their list.
#include "bench/counter/cashier.h"
#include "bench/counter/controllers.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/orders/orders_repository.h"
#include "features/selling/billing_service.h"
#include "pages/kitchen/kitchen_controller.h"
#include "pages/orders/orders_controller.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include <QFile>
#include <QTest>
#include <QUuid>
#include <QtGui/private/qguiapplication_p.h>
#include <malloc.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>
#include <sqlite3.h>

namespace {

// Sells and serves through the till's own services while its window is watched, so a measured wait
// runs from the sale to the row on the screen. Restaurateur plays the counter and the cook;
// cookAllDay sends it tickets in blocks and prints waits and memory after each, so growth shows
// from block to block. openOrders then restarts the program several times and opens the list of
// the bills sold before. Selling needs a signed-in session, and main uses the Restaurateur only
// before the first restart.
class Restaurateur {
public:
    explicit Restaurateur(DemoTill &demo) : m_providers(demo.till().providers), m_id(demo.demo.restaurantId)
    {
        const auto menu = menuProvider(m_providers, m_id);
        if (!QTest::qWaitFor([&] { return menu->isReady(); }))
            qFatal("There is no menu.");
        m_menu = menu->value();
    }
    Bill sell(int number)
    {
        // The number alone decides the bill: 7 is a takeaway with 1 + 7 % 5 = 3 lines, of the
        // dishes 7, 14 and 21, wrapped round at the menu's end.
        const Restaurant restaurant = m_providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
        BillContent content{.type = number % 2 ? OrderType::Takeaway : OrderType::Billing};
        for (int i = 0; i < 1 + number % 5; ++i) {
            const Dish &dish = m_menu.dishes.all()[(number + 7 * i) % m_menu.dishes.size()];
            content.lines.append({.id = 'L' + QString::number(i), .dishId = dish.id, .name = dish.name, .qty = 1, .price = 10000});
        }
        // The payment is the computed total of these same lines, so it has to come after them.
        content.payments = {{"cash", computeTotals(content.lines, {}).total}};
        return waitFor(m_providers.get<BillingService>()->save(restaurant, m_menu, content, m_providers.get<SessionController>()->actor(), {.takesKot = true}));
    }
    void serve(const Bill &bill)
    {
        // The ticket is put together from the bill, not read from the kitchen's screen. Its lines
        // keep the bill's ids, and all of them move from Queued to Served in one change.
        const KitchenTicket ticket{.id = {}, .label = {}, .billId = bill.id, .at = bill.createdAt, .lines = bill.lines};
        const auto serve = [ticket](Tx &tx, const QString &restaurantId) {
            QStringList ids;
            for (const BillLine &line : ticket.lines)
                ids << line.id;
            return moveKitchenLines(tx, restaurantId, ticket, ids, LineStatus::Queued, LineStatus::Served, {});
        };
        waitFor(m_providers.get<OrdersRepository>()->change(m_id, serve));
    }

private:
    Providers &m_providers;
    const QString m_id;
    Menu m_menu;
};

void reportMemory(const QQuickWindow &window)
{
    // The second field of statm counts resident pages, taken here as 4096 bytes each: 50,000 pages
    // print as 204 MB. SQLite's own memory is taken off what malloc has given out, so that a
    // growing database cache isn't mistaken for growth elsewhere.
    QFile memory("/proc/self/statm");
    memory.open(QFile::ReadOnly);
    std::printf("%lld MB in memory, %zu MB of it given out beside SQLite's, %lld objects in the window\n", memory.readAll().split(' ')[1].toLongLong() * 4096 / 1'000'000,
                (mallinfo2().uordblks - size_t(sqlite3_memory_used())) / 1'000'000, window.findChildren<QObject *>().size());
}

// What the kitchen has cooked for the counter in three years.
void cookedBefore(DemoTill &demo)
{
    // 3 * 365 * 100 = 109,500 documents in one transaction, 100 for each day. The youngest are 3
    // days old and the oldest 1094 + 3 = 1097, so none belongs to today.
    const auto cook = [id = demo.demo.restaurantId](Tx &tx) {
        const qint64 now = QDateTime::currentMSecsSinceEpoch();
        for (int i = 0; i < 3 * 365 * 100; ++i)
            putDoc(tx, id, "kds", QUuid::createUuid().toString(QUuid::WithoutBraces), writeJson(Json{{"at", now - (i / 100 + 3) * 86'400'000LL}, {"ks", {{"L0", 2}, {"L1", 2}}}}), {.seq = 1});
    };
    waitFor(demo.till().providers.get<AppDatabase>()->transaction(cook));
}

void cookAllDay(Restaurateur &restaurant, Cashier &cashier, QQuickWindow &window, int tickets)
{
    cashier.click("Kitchen display");
    cashier.pause(1000);
    // The page must be open before its controller can be found, hence the click and the pause
    // above.
    auto *kitchen = controllerIn<KitchenController>(window.contentItem());
    int arrived = 0, served = 0;
    // These counters only go up. Each wait below remembers the count from before its action and
    // ends when it is higher, so a row that came earlier can't end it.
    QObject::connect(kitchen->fresh(), &QAbstractItemModel::rowsInserted, &window, [&] { ++arrived; });
    QObject::connect(kitchen->served(), &QAbstractItemModel::rowsInserted, &window, [&] { ++served; });
    QList<Bill> waiting;
    constexpr int hour = 250;
    // Whole blocks only: 300 tickets become 500. Each block starts with empty Waits, so a slow one
    // isn't hidden by the quick ones before it.
    for (int sold = 0; sold < tickets; sold += hour) {
        Waits arrivals, moves;
        for (int i = 0; i < hour; ++i) {
            cashier.wait(arrivals, [&] { waiting << restaurant.sell(sold + i); }, [&, before = arrived] { return arrived > before; });
            cashier.pause(20);
            // Oldest first, and six stay open. The first is served after the seventh sale, so the
            // first block has 244 moves to its 250 arrivals; later blocks have 250 of each.
            if (waiting.size() > 6)
                cashier.wait(moves, [&] { restaurant.serve(waiting.takeFirst()); }, [&, before = served] { return served > before; });
            cashier.pause(20);
        }
        std::printf("\nafter %d tickets: ", sold + hour);
        reportMemory(window);
        arrivals.report("a new ticket shows", 1000);
        moves.report("a ticket is served", 100);
    }
}

// Each time by somebody who has just started the program.
void openOrders(DemoTill &demo)
{
    Waits opens, filters, letters;
    for (int i = 0; i < 8; ++i) {
        demo.restart();
        demo.signIn();
        demo.till().open();
        // Fetched after each restart, with a new Cashier, so that nothing is kept from the run
        // before.
        QQuickWindow &window = demo.till().window();
        window.resize(1440, 900);
        Cashier cashier(window);
        cashier.pause(3000);                 // the program has come to rest
        // Before the click there may be no such controller, so it is looked up at each check; the
        // wait ends with the first row in the list.
        const auto isThere = [&] {
            auto *orders = controllerIn<OrdersController>(window.contentItem());
            return orders && orders->bills()->rowCount() > 0;
        };
        cashier.wait(opens, [&] { cashier.click("Orders"); }, isThere);
        auto *orders = controllerIn<OrdersController>(window.contentItem());
        // Neighbours differ, so each call changes the filter. The search below goes the same way
        // and ends empty.
        for (const int filter : {5, 0, 1, 4, 0}) {
            cashier.pause(200);
            cashier.wait(filters, [&] { orders->setFilter(filter); });
        }
        for (const QString search : {"7", "77", "7", ""}) {
            cashier.pause(200);
            cashier.wait(letters, [&] { orders->setSearch(search); });
        }
    }
    std::printf("\n");
    // Eight openings in all, so the 99% figure that is held against the goal is the slowest of
    // them.
    opens.report("the day's bills open", 100);
    filters.report("another filter");
    letters.report("a letter of a search");
}

}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);   // as without a screen reader
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    QQuickWindow &window = demo.till().window();
    window.resize(1440, 900);
    Cashier cashier(window);
    cashier.pause(2000);                     // the program has come to rest
    Restaurateur restaurant(demo);
    cookedBefore(demo);
    Waits::title();
    // atoi gives 0 for what isn't a number, which leads to the branch that only sells.
    const int tickets = argc > 1 ? atoi(argv[1]) : 2000;
    if (tickets > 0)
        cookAllDay(restaurant, cashier, window, tickets);
    else
        for (int i = 0; i < 1500; ++i)
            restaurant.sell(i);
    openOrders(demo);
}
