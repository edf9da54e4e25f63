// A till that is on all day, once somebody has been on each of its pages. The desktop keeps them, and each bill reaches them all.
#include "core/async/async.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/delivery.h"
#include "features/inventory/stock_commands.h"
#include "features/menu/menu_models.h"
#include "features/money/party_commands.h"
#include "features/selling/billing_service.h"
#include "journeys/person.h"
#include "pages/orders/orders_controller.h"
#include "pages/reports/reports_controller.h"
#include "support/screens/demo_till.h"
#include "windows/shell/destinations.h"
#include <QQuickItem>
#include <QSignalSpy>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Counts the item itself and everything beneath it by walking childItems, so an item without
// children gives 1. The journey takes this number twice to see whether the window grows with the
// number of bills.
int itemsIn(const QQuickItem *item)
{
    int count = 1;
    for (const QQuickItem *child : item->childItems())
        count += itemsIn(child);
    return count;
}

// Looks among the direct QObject children of an item first and then goes down its visual children,
// because a controller is a QObject and does not turn up in childItems itself. The first match
// ends the descent, and null comes back if there is none.
template <class Controller>
Controller *find(const QQuickItem *item)
{
    auto *found = item->findChild<Controller *>({}, Qt::FindDirectChildrenOnly);
    for (const QQuickItem *child : item->childItems())
        if (!found)
            found = find<Controller>(child);
    return found;
}

// Sells at one till through its services, without touching the screen, so that pages learn of a
// bill from the data alone. It keeps a reference to the till's providers, so the till must outlive
// it, and somebody must be signed in before restaurant() or sell() is called.
class Seller {
public:
    explicit Seller(DemoTill &till) : m_providers(till.till().providers), m_id(till.demo.restaurantId) {}
    const Restaurant &restaurant() const { return m_providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant(); }
    void sync() { waitFor(m_providers.get<SyncController>()->syncNow()); }
    // The number picks one of six kinds of sale by its remainder, so 150 numbers give 25 of each.
    // The price moves too: number 7 sells a Thali for 10700 paise, ₹107.
    void sell(int number)                    // each time something else
    {
        const QString name = "Guest " + QString::number(number);
        const Actor actor = m_providers.get<SessionController>()->actor();
        const auto billing = m_providers.get<BillingService>();
        const auto data = m_providers.get<RestaurantDataRepository>();
        const QList<BillLine> lines{{.id = "L" + QString::number(number), .dishId = {}, .name = "Thali", .price = 10000 + 100 * number}};
        // Adds the lines to whatever content a case passes in and, unless it is to be paid later,
        // pays the computed total in cash, so that the bill is settled in full.
        const auto save = [&](BillContent content, const SaveOptions &options) {
            content.lines = lines;
            if (!options.payLater)
                content.payments = {{"cash", computeTotals(lines, {}).total}};
            return waitFor(billing->save(restaurant(), Menu::empty(), content, actor, options));
        };
        switch (number % 6) {
        case 0: save({}, {.takesKot = true}); break;
        // Sends a KOT to a table without saving a bill. The tables go round from TBT1 to TBT5:
        // number 7 goes to TBT3, as 7 % 5 is 2.
        case 1: waitFor(billing->sendKot(restaurant(), "TBT" + QString::number(1 + number % 5), lines, actor)); break;
        // The inner save runs first and gives a paid bill, which is then cancelled.
        case 2: waitFor(billing->cancel(restaurant(), save({}, {.takesKot = true}), {}, actor, "Wrong order")); break;
        case 3: save({.type = OrderType::Takeaway}, {.takesKot = true, .payLater = true}); break;
        case 4:
            // The customer is stored before the bill that names them, with the same text as id and
            // name, so BillCustomer{name, name} points at a record that is there.
            waitFor(data->change(m_id, saveCustomer, Customer{.id = name, .name = name}, 0));
            save({.type = OrderType::Delivery, .customer = BillCustomer{name, name}},
                 {.takesKot = true, .payLater = true, .delivery = [](const Bill &bill) { return Delivery::forBill(bill, {}, {}, bill.createdAt); }});
            break;
        case 5:
            waitFor(data->change(m_id, stockIn, StockLine{"PANEER", 1}, name));
            save({}, {.takesKot = true});
        }
    }

private:
    Providers &m_providers;
    const QString m_id;
};

}

TEST(LongDay, PagesThatNobodySeesLeaveTheCounterAlone)
{
    // The second till is built on the first. What it sells reaches the counter through the two
    // syncs in the loop below.
    DemoTill counter, other(&counter);
    counter.signIn();
    other.signIn();
    counter.till().open();
    QQuickWindow &window = counter.till().window();
    window.resize(1024, 640);
    Person cashier(counter.till(), "long-day");
    cashier.sees("Home");
    Seller here(counter), there(other);
    auto *shell = counter.till().singleton("Tillora.Windows", "WinShellScope").property("controller").value<QObject *>();
    // Opens the settings and then the places from the app's own lists, so a new page joins in by
    // itself. The short waits run the event loop to let each page be built. The counter comes
    // last, which leaves the others kept but out of sight.
    for (const Destination &setting : settingsEntriesFor(here.restaurant())) {
        QMetaObject::invokeMethod(shell, "openSetting", Q_ARG(QString, setting.id));
        QTest::qWait(50);
    }
    for (const Destination &place : destinationsFor(here.restaurant())) {
        QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, place.id));
        QTest::qWait(50);
    }
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "counter"));
    cashier.sees("60 dishes");
    auto *reports = find<ReportsController>(window.contentItem());
    ASSERT_TRUE(reports);
    // Watched from here on, after the visit to the reports, so that it counts what the sales cause
    // and not what the visit did.
    QSignalSpy counted(reports, &ReportsController::shown);
    int items = 0;
    for (int number = 0; number < 150; ++number) {
        // Numbers 2, 5, 8 and so on are sold at the other till, 50 of the 150. These are the
        // cancelled bills and those with stock coming in, as such a number leaves 2 or 5 when
        // divided by 6.
        Seller &seller = number % 3 == 2 ? there : here;
        seller.sell(number);
        if (&seller == &there) {
            // The order matters: the other till has to send its bill before this one can fetch it.
            there.sync();
            here.sync();
        }
        // The window changes its size after 50, 100 and 150 sales, to 1280, 1024 and 1280 wide, so
        // hidden pages are laid out anew with many bills behind them.
        if (number % 50 == 49)
            window.resize(number % 100 == 49 ? 1280 : 1024, 720);
        QTest::qWait(10);
        // Measured after 31 sales, when each kind has been sold at least five times, so what a
        // first sale of a kind adds is already in the number.
        if (number == 30)
            items = itemsIn(window.contentItem());
    }
    // 119 more sales may add fewer than 200 items, less than two for each. A hidden page that
    // built a row of several items for each bill would go past that.
    EXPECT_LT(itemsIn(window.contentItem()), items + 200);
    EXPECT_EQ(counted.size(), 0);            // nobody has looked
    const QString before = reports->subtitle() + reports->extent();
    QAbstractItemModel *bills = find<OrdersController>(window.contentItem())->bills();
    // The list as it stands while its page is hidden. It has to grow once the page is shown, so
    // the wait below would fail if the hidden list had kept up with the sales.
    const int shown = bills->rowCount();
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "orders"));
    cashier.until([&] { return bills->rowCount() > shown; }, "the new bills are listed");
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "reports"));
    cashier.until([&] { return reports->subtitle() + reports->extent() != before; }, "the reports know the new bills");
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "orders"));
    // Counted again on the way out, because the next sale happens while the orders page is the one
    // on show and must reach it without another visit.
    const int listed = bills->rowCount();
    here.sell(0);
    cashier.until([&] { return bills->rowCount() > listed; }, "one more bill is listed");
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "reports"));
    // Asked right after going there and without waiting: the sale just made may be missing from
    // the figures, but the page must not fall back to a loading state.
    EXPECT_FALSE(reports->isLoading()) << "what was counted before can be used until the new figures are there";
}
