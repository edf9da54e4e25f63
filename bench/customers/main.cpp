// How long somebody waits who looks for one of 20,000 customers: from a key or click to the frame that shows what it did.
#include "bench/counter/cashier.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include <QTest>
#include <QtGui/private/qguiapplication_p.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>

// Adds made-up customers to a demo till, works its window with clicks, keys and the wheel, and
// reports how long each kind of action took. addCustomers writes through the till's own database
// and returns once the live provider holds them all; main measures only after that. Each kind of
// action has a Waits of its own, printed at the end. The steps build on each other: the list
// opened last is the one then searched, filtered and scrolled.
static void addCustomers(DemoTill &demo)
{
    static const char *const first[] = {"Aarav", "Deepa", "Farhan", "Gauri", "Ishaan", "Kavita", "Manoj", "Neha", "Pranav", "Zoya"};
    const auto add = [id = demo.demo.restaurantId](Tx &tx) {
        // The demo has to bring the other 400. 7919 shares no factor with 19,600, so each number
        // occurs once in a name; i = 0 gives "Aarav Subramaniam 0", which main clicks later.
        for (int i = 0; i < 19'600; ++i)
            putRecord(tx, id, Customer{.id = QStringLiteral("N%1").arg(i),
                                       .name = QStringLiteral("%1 Subramaniam %2").arg(first[i % 10]).arg(i * 7919 % 19'600),
                                       .phone = QString::number(9'100'000'000 + i * 40'729LL),
                                       .birthday = i % 3 ? std::nullopt : std::optional(DayOfYear{i % 12 + 1, i % 28 + 1}),
                                       .balance = i % 5 ? 0 : i - 9'000},
                      1);
    };
    Providers &providers = demo.till().providers;
    waitFor(providers.get<AppDatabase>()->transaction(add));
    const auto customers = customersProvider(providers, demo.demo.restaurantId);
    if (!QTest::qWaitFor([&] { return customers->valueOr({}).size() == 20'000; }))
        qFatal("There are only %lld customers.", customers->valueOr({}).size());
}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);   // as without a screen reader
    DemoTill demo;
    demo.signIn();
    demo.till().open();
    demo.till().window().resize(1440, 900);
    Cashier owner(demo.till().window());
    owner.pause(2000);
    addCustomers(demo);
    Waits first, opens, letters, filters, rows, people;
    owner.wait(first, [&] { owner.click("Customers"); });
    owner.pause(400);
    // Reports comes first, unmeasured, so that each click on Customers really changes the page.
    for (int i = 0; i < 20; ++i) {
        owner.click("Reports");
        owner.pause(400);
        owner.wait(opens, [&] { owner.click("Customers"); });
        owner.pause(400);
    }
    owner.hit(Qt::Key_F, {}, Qt::ControlModifier);
    for (const QString word : {"729", "910", "gau", "zoya s", "007", "xyz"}) {
        owner.type(letters, word);
        // One Backspace for each letter empties the search before the next word.
        for (qsizetype i = 0; i < word.size(); ++i)
            owner.press(letters, Qt::Key_Backspace);
    }
    for (int i = 0; i < 60; ++i) {
        // The order is Special days, All, Due, All, so no click repeats the filter before it.
        owner.wait(filters, [&] { owner.click(i % 2 ? "All" : i % 4 ? "Due" : "Special days"); });
        owner.pause(80);
    }
    for (const int clicks : {100, -100})
        owner.turnWheel(rows, {700, 500}, clicks);
    for (int i = 0; i < 20; ++i) {
        owner.wait(people, [&] { owner.click(i % 2 ? "Aarav Mehta" : "Aarav Subramaniam 0"); });
        owner.pause(400);
    }
    Waits::title();
    first.report("the list, for the first time", 100);
    // With 20 waits the 99% figure is number int(19.8) = 19 counted from 0, the worst: one slow
    // opening misses the goal.
    opens.report("the list");
    letters.report("a letter or digit of its search");
    filters.report("another filter");
    rows.report("each frame as it scrolls", 2 * frame);
    people.report("somebody's page", 2 * frame);
}
