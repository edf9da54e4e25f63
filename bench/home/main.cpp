// How soon the first page shows the day's figures when the till has a year of bills, and what each new bill costs it.
#include "bench/counter/cashier.h"
#include "bench/counter/controllers.h"
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "features/auth/session_controller.h"
#include "features/data/live_records.h"
#include "features/orders/day_bills.h"
#include "features/selling/billing_service.h"
#include "pages/home/desk_board.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include <QTest>
#include <QUuid>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

namespace {

// Gives a demo till a year of bills, 360 * 500 = 180,000, and times how soon the first page shows
// the right count of today's, when opened anew and after each sale. addAYear writes copies of one
// real bill before the window opens. Afterwards main keeps its own count in step with the sales,
// and each wait ends when the page's board shows exactly that number.
constexpr int daysOfAYear = 360, billsADay = 500;

struct Seller {
    Providers &providers;
    const QString restaurantId;
    const Menu menu;

    Bill sell() const
    {
        const auto session = providers.get<SessionController>();
        BillContent content;
        // Takes the menu's first five dishes, so it must have at least that many.
        for (int i = 0; i < 5; ++i)
            content.lines.append({.id = 'L' + QString::number(i), .dishId = menu.dishes.all()[i].id, .name = menu.dishes.all()[i].name, .qty = 1, .price = 10000});
        content.payments = {{"cash", computeTotals(content.lines, {}).total}};
        return waitFor(providers.get<BillingService>()->save(session->whoIsSignedIn()->activeRestaurant(), menu, content, session->actor(), {.takesKot = true}));
    }
};

// Copies of a real one; the last day is today.
void addAYear(const Seller &till)
{
    const Bill bill = till.sell();
    const auto copy = [&](Tx &tx) {
        JsonObject data = bill.toData();
        // Starts at 1 because the real bill is one of the 180,000. i = 1 falls 359 days back and i
        // = 179,999 on today, since 179,999 / 500 - 360 + 1 = 0. The first day gets 499 copies,
        // today 500 and the real one.
        for (int i = 1; i < daysOfAYear * billsADay; ++i) {
            const int day = shiftedDay(int(bill.businessDay), i / billsADay - daysOfAYear + 1);
            // The day stands in the bill's data and beside the document; both must say the same.
            data["dy"] = day;
            putDoc(tx, till.restaurantId, "order", QUuid::createUuid().toString(QUuid::WithoutBraces), writeJson(data), {.seq = i, .day = day});
        }
    };
    waitFor(till.providers.get<AppDatabase>()->transaction(copy));
}

// Of the first page as it is now.
int billsShown(const QQuickWindow &window)
{
    // Looked up at each call, as the page may have been replaced since the last. No board counts
    // as 0 bills, so a wait simply goes on.
    const auto *board = controllerIn<DeskBoard>(window.contentItem());
    return board ? board->billCount() : 0;
}

// The stack in which the first page lies.
QQuickItem *firstPages(QQuickItem *item)
{
    // Searches depth first, by object name, and gives null when no item has it.
    if (item->objectName() == "toastArea")
        return item;
    for (QQuickItem *child : item->childItems())
        if (QQuickItem *found = firstPages(child))
            return found;
    return nullptr;
}

Menu menuOf(DemoTill &demo)
{
    const auto menu = menuProvider(demo.till().providers, demo.demo.restaurantId);
    // qWaitFor keeps events running meanwhile, so the menu can arrive; the copy returned doesn't
    // follow later changes.
    if (!QTest::qWaitFor([&] { return menu->isReady(); }))
        qFatal("There is no menu.");
    return menu->value();
}

}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);   // as without a screen reader
    DemoTill demo;
    demo.signIn();
    addAYear({demo.till().providers, demo.demo.restaurantId, menuOf(demo)});
    demo.till().open();
    QQuickWindow &window = demo.till().window();
    window.resize(1440, 900);
    Cashier owner(window);
    owner.pause(5000);                       // the program has come to rest
    const Seller till{demo.till().providers, demo.demo.restaurantId, menuOf(demo)};
    QQuickItem *pages = firstPages(window.contentItem());
    Waits opens, sales;
    // 501: today's 500 copies and the real bill. The waits compare for equality, so any other bill
    // of today would keep them from ending.
    int sold = billsADay + 1;
    for (int i = 0; i < 40; ++i) {
        const auto openAnew = [&] { QMetaObject::invokeMethod(pages, "leave"); };
        owner.wait(opens, openAnew, [&] { return billsShown(window) == sold; });
        owner.pause(400);
    }
    for (int i = 0; i < 40; ++i) {
        // Raised before the sale, so the wait can't end on the old count: the first expects 502,
        // the last 541.
        ++sold;
        owner.wait(sales, [&] { till.sell(); }, [&] { return billsShown(window) == sold; });
        owner.pause(400);
    }
    Waits::title();
    opens.report("the day's figures stand", 50);
    sales.report("a new bill shows", 100);
}
