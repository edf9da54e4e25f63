// How long a cashier waits at the counter with 2,000 dishes on the menu and up to 100 lines on the bill, and whoever writes that
// menu: from a key or click to the frame that shows what it did. Usage: counter_bench [bills [offline]]; with a number it sells so many, as in a long
// shift, and tells whether the program grows or slows down.
#include "bench/counter/cashier.h"
#include "core/async/async.h"
#include "features/data/live_records.h"
#include "features/data/operations.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_patch.h"
#include "support/screens/demo_till.h"
#include "support/screens/screens_application.h"
#include "pages/counter/counter_controller.h"
#include <QFile>
#include <QQuickItem>
#include <QTest>
#include <QtGui/private/qguiapplication_p.h>
#include <malloc.h>
#include <qpa/qplatformaccessibility.h>
#include <qpa/qplatformintegration.h>
#include <sqlite3.h>

namespace {

// Adds 1,940 dishes through the same changes that a till makes, and returns when the menu provider
// shows 2,000. The demo's own menu has to bring the other 60.
void growMenu(DemoTill &demo)
{
    static const char *const foods[] = {"Paneer", "Chicken", "Mutton", "Dal", "Aloo", "Gobi", "Egg", "Prawn", "Mushroom", "Veg"};
    static const char *const ways[] = {"Tikka", "Masala", "Biryani", "Curry", "Kabab", "Korma", "Fry", "Handi", "Pulao", "Roll"};
    Providers &providers = demo.till().providers;
    const auto data = providers.get<RestaurantDataRepository>();
    JsonObject patch{{jsonText(MenuKeys::category("NEW")), MenuCategory{.id = {}, .name = "New", .order = 1}.toJson()}};   // the first: none asks for its size
    for (int i = 0; i < 1940; ++i) {
        // The dish changes fastest, then the way, then the number: 0 is "Paneer Tikka No. 1", 1 is
        // "Chicken Tikka No. 1", 10 is "Paneer Masala No. 1" and 100 is "Paneer Tikka No. 2".
        // writeMenu() clicks on two of these names.
        const Dish dish{.id = {}, .name = QStringLiteral("%1 %2 No. %3").arg(foods[i % 10], ways[i / 10 % 10]).arg(i / 100 + 1), .categoryId = "NEW",
                        .foodType = FoodType(i % 3), .price = 10000 + i * 10, .tax = DishTax{.rate = 5}, .links = {{"PANEER", 0.1}}, .order = i};
        patch[jsonText(MenuKeys::dish(QStringLiteral("N%1").arg(i)))] = dish.toJson();
        // Sends 50 entries at a time. The category takes a place in the first patch, which leaves
        // 49 dishes there; the last patch has only 41 and goes out because of the second
        // condition. The exchange leaves an empty patch for the next ones.
        if (patch.size() == 50 || i == 1939)
            waitFor(data->change(demo.demo.restaurantId, changeMenu, std::exchange(patch, {})));
    }
    waitFor(data->sync(demo.demo.restaurantId));
    const auto menu = menuProvider(providers, demo.demo.restaurantId);
    if (!QTest::qWaitFor([&] { return menu->valueOr(Menu::empty()).dishes.size() == 2000; }))
        qFatal("The menu doesn't grow.");
}

// Goes by the type of the controller: a page with another kind gives null here, and the search
// goes on among its children. Null if no counter is found.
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

// The answer that each device asks for every minute brings 200 dishes with other prices, while somebody looks through the menu.
void hearOthers(Cashier &cashier, DemoTill &demo)
{
    // A second till beside the first. Its changes reach the first one only when that one syncs.
    DemoTill office(&demo);
    office.signIn();
    const auto there = office.till().providers.get<RestaurantDataRepository>(), here = demo.till().providers.get<RestaurantDataRepository>();
    const auto menu = menuProvider(office.till().providers, demo.demo.restaurantId);
    if (!QTest::qWaitFor([&] { return menu->isReady(); }))
        qFatal("The office has no menu.");
    Waits usual, frames;
    // Each round scrolls twice in the same direction by the same 20 clicks, first undisturbed and
    // then during the sync, so that the two reports can be compared.
    for (int round = 1; round <= 10; ++round) {
        JsonObject patch;
        for (const Dish &dish : menu->value().dishes.all().last(200)) {
            Dish dearer = dish;
            // Never adds 0, so each of the 200 dishes really changes in every round.
            dearer.price += 100 * round;
            patch[jsonText(MenuKeys::dish(dish.id))] = dearer.toJson();
            // 200 dishes make exactly four patches, so nothing is left over after the loop.
            if (patch.size() == 50)
                waitFor(there->change(demo.demo.restaurantId, changeMenu, std::exchange(patch, {})));
        }
        waitFor(there->sync(demo.demo.restaurantId));
        cashier.pause(2500);
        cashier.turnWheel(usual, {600, 500}, round % 2 ? -20 : 20);
        // Started and not waited for: the answer has to come in while the wheel turns.
        launch("Hearing of other prices", here->sync(demo.demo.restaurantId));
        cashier.turnWheel(frames, {600, 500}, round % 2 ? -20 : 20);
    }
    usual.report("each frame as the menu scrolls", 2 * frame);
    frames.report("the same as 200 dishes change", 2 * frame);
}

// What a cashier does all the time, with 100 lines on the bill.
void sellALot(Cashier &cashier, const CartPane &cart)
{
    Waits lines, more, steps, letters, firstLetters, categories, menu, bill;
    const auto total = [&cart] { return cart.bar().total; };
    const auto add = [&](Waits &waits) {
        // The old total is read when the condition is made, before the key goes out. The wait ends
        // when the total differs, so the dish must have a price.
        cashier.press(waits, Qt::Key_Space, " ", [&, before = total()] { return total() != before; });
    };
    // F2 goes to the search and Down from there to the dishes, where Space adds the one in focus
    // and Right moves to the next.
    cashier.press(Qt::Key_F2);
    cashier.press(Qt::Key_Down);
    for (int i = 0; i < 100; ++i) {
        add(lines);
        cashier.press(Qt::Key_Right);
    }
    for (int i = 0; i < 200; ++i)
        add(more);
    lines.report("a new line, up to 100");
    for (int i = 0; i < 100; ++i) {
        const auto step = [&] { cashier.click(i % 2 ? "One less" : "One more"); };
        // More and less take turns, so the quantity doesn't run away over the 100 clicks.
        cashier.wait(steps, step, [&, before = total()] { return total() != before; });
        cashier.pause(80);
    }
    more.report("one more of a dish, at 100 lines");
    steps.report("plus or minus, at 100 lines");

    cashier.press(Qt::Key_F2);
    for (const QString word : {"paneer", "chicken ti", "masala", "no. 7", "roll", "fry", "egg", "xyz"}) {
        // Goes letter by letter to the whole word and back. With "egg", the first e and the last
        // Backspace count as first letters, the two g and the two Backspaces after them as others.
        cashier.type(firstLetters, word.first(1));
        cashier.type(letters, word.sliced(1));
        for (qsizetype i = 1; i < word.size(); ++i)
            cashier.press(letters, Qt::Key_Backspace);
        cashier.press(firstLetters, Qt::Key_Backspace);
    }
    firstLetters.report("first letter of a search, or none");
    letters.report("another letter of a search");

    for (int i = 0; i < 60; ++i) {
        // The order is Starters, New, All, New, so each click really changes the category. The
        // labels include the number of dishes and are found only while the menu has exactly these.
        cashier.wait(categories, [&] { cashier.click(i % 2 ? "New · 1940" : i % 4 ? "All · 2000" : "Starters · 8"); });
        cashier.pause(80);
    }
    categories.report("another category");
    // The menu goes down and back up; the bill goes the other way, up and then down. The two
    // places are the menu on the left and the bill on the right of the window that main() sizes.
    for (const int clicks : {100, -100}) {
        cashier.turnWheel(menu, {600, 500}, clicks);
        cashier.turnWheel(bill, {1200, 500}, -clicks);
    }
    menu.report("each frame as the menu scrolls", 2 * frame);
    bill.report("each frame as the bill scrolls", 2 * frame);
}

void answerQuestions(Cashier &cashier)
{
    struct Question {
        const char *name;
        std::function<void()> ask;
    };
    // The functions made here are called later, when the parameters are gone, so they copy the key
    // and the text and refer only to the cashier.
    const auto key = [&cashier](Qt::Key key, Qt::KeyboardModifiers with = {}) { return [=, &cashier] { cashier.hit(key, {}, with); }; };
    const auto button = [&cashier](const QString &text) { return [=, &cashier] { cashier.click(text); }; };
    const Question questions[] = {
        {"payment", key(Qt::Key_Return)}, {"customer", key(Qt::Key_F3)}, {"discount", key(Qt::Key_F4)}, {"quick dish", key(Qt::Key_Q, Qt::ControlModifier)},
        {"quantity", button("Change quantity")}, {"item note", button("Add item note")}, {"saved carts", button("Saved carts")}, {"table", button("Dine-in")}};
    // Puts one dish on the bill, so that there is something to pay, change or note.
    cashier.press(Qt::Key_F2);
    cashier.press(Qt::Key_Down);
    cashier.press(Qt::Key_Space, " ");
    cashier.press(Qt::Key_F2);               // from where Enter saves the bill
    Waits fades;
    for (const Question &question : questions) {
        Waits opens;
        for (int i = 0; i < 20; ++i) {
            // The dialog counts as open when it has the keys, and the time runs to the frame after
            // that. Its fading in is watched separately, for 250 ms.
            cashier.wait(opens, question.ask, [&] { return cashier.isAsked(); });
            cashier.watch(fades, 250);
            cashier.press(Qt::Key_Escape);
            cashier.pause(400);              // a click on what has just come up again doesn't count
        }
        opens.report(("asked: " + std::string(question.name)).c_str(), 2 * frame);
    }
    // Covers all openings together, 20 of each of the 8 dialogs.
    fades.report("each frame of their appearing", 2 * frame);   // so long only when one was left out
}

// What an owner does on the menu's own page.
void writeMenu(Cashier &cashier)
{
    Waits opens, letters, categories, rows, forms, switches;
    // Leaves for another page each time, so that every click on "Menu" has to bring the page up
    // again.
    for (int i = 0; i < 20; ++i) {
        cashier.click("Reports");
        cashier.pause(400);
        cashier.wait(opens, [&] { cashier.click("Menu"); });
        cashier.pause(400);
    }
    cashier.hit(Qt::Key_F, {}, Qt::ControlModifier);
    for (const QString word : {"paneer", "chicken ti", "no. 7", "xyz"}) {
        // Unlike at the counter, first letters and the last Backspace count with all others here.
        cashier.type(letters, word);
        for (qsizetype i = 0; i < word.size(); ++i)
            cashier.press(letters, Qt::Key_Backspace);
    }
    for (int i = 0; i < 40; ++i) {
        // Starters, All, New, All: no category is chosen twice in a row.
        cashier.wait(categories, [&] { cashier.click(i % 2 ? "All" : i % 4 ? "New" : "Starters"); });
        cashier.pause(80);
    }
    for (const int clicks : {100, -100})
        cashier.turnWheel(rows, {700, 500}, clicks);
    // The same switch is clicked an even number of times. The forms take turns between two dishes,
    // so each one opened differs from the one before.
    for (int i = 0; i < 20; ++i) {
        cashier.wait(switches, [&] { cashier.click("Paneer Tikka No. 1 in stock"); });
        cashier.pause(400);
        cashier.wait(forms, [&] { cashier.click(i % 2 ? "Paneer Tikka No. 1" : "Chicken Tikka No. 1"); });
        cashier.pause(400);
    }
    opens.report("the menu's page", 2 * frame);
    letters.report("a letter of its search");
    categories.report("another category there");
    rows.report("each frame as its table scrolls", 2 * frame);
    switches.report("out of stock, or back");
    forms.report("the form of a dish", 100);
}

// One bill after the other, as a cashier sells who knows the keys.
struct Sales {
    Waits letters, lines, questions, nextBills;

    // Sells one bill of two dishes, found by their first letters. Start with an empty cart: a dish
    // that is already on it would add no line, and the wait for a new line would end the program
    // after ten seconds.
    void sell(Cashier &cashier, const CartPane &cart)
    {
        const auto lineCount = [&cart] { return cart.bar().count; };
        for (const QString dish : {"al", "pr"}) {
            cashier.press(Qt::Key_F2);
            cashier.type(letters, dish);
            cashier.press(lines, Qt::Key_Return, {}, [&, before = lineCount()] { return lineCount() != before; });
        }
        cashier.pause(400);                  // an Enter right after another one doesn't count
        cashier.press(questions, Qt::Key_Return, {}, [&] { return cashier.isAsked(); });
        // Typed without the usual pause and without being timed; the Enter after them is what is
        // measured.
        for (int digit = 0; digit < 4; ++digit)   // more at once would come from a scanner
            cashier.hit(Qt::Key_9, "9");
        // Done only when both have happened: the cart is empty and the dialog has given back the
        // keys. The next sell() relies on both.
        cashier.press(nextBills, Qt::Key_Return, {}, [&] { return cart.options().isEmpty && !cashier.isAsked(); });
    }
    void report() const
    {
        letters.report("a letter of a search");
        lines.report("a new line");
        questions.report("the payment dialog", 2 * frame);
        nextBills.report("the next bill", 50);
    }
};

// What a program that has run for long may have more of.
void reportRest(Cashier &cashier, const QQuickWindow &window)
{
    // Kept out of the measurement, which covers only the five seconds after it.
    cashier.pause(10'000);                   // notices go away, and the cloud hears of the last bills
    const double worked = processorTime(CLOCK_PROCESS_CPUTIME_ID);
    cashier.pause(5000);
    // Milliseconds of work in 5,000 ms, as a percentage: 25 ms give 25 / 50 = 0.5 %. All threads
    // count, so it can go above 100.
    const double rest = (processorTime(CLOCK_PROCESS_CPUTIME_ID) - worked) / 50;
    QFile memory("/proc/self/statm");
    memory.open(QFile::ReadOnly);
    // The second number in statm is the resident memory in pages, taken as 4,096 bytes each:
    // 25,000 pages print as 102 MB. SQLite's own share is subtracted from what malloc has given
    // out.
    std::printf("at rest: %.2f %% of a processor, %lld MB in memory, %zu MB of it given out beside SQLite's, %lld objects in the window\n", rest,
                memory.readAll().split(' ')[1].toLongLong() * 4096 / 1'000'000, (mallinfo2().uordblks - size_t(sqlite3_memory_used())) / 1'000'000,
                window.findChildren<QObject *>().size());
}

void workShift(Cashier &cashier, const CartPane &cart, const QQuickWindow &window, int bills)
{
    constexpr int hour = 200;
    // Sells in blocks of 200 and reports after each one, so only full blocks count: 450 gives 400
    // bills.
    for (int sold = hour; sold <= bills; sold += hour) {
        // New for every block, so that each report shows its own 200 bills and a slowdown isn't
        // hidden among earlier times.
        Sales sales;
        const double worked = processorTime(CLOCK_PROCESS_CPUTIME_ID);
        for (int i = 0; i < hour; ++i) {
            sales.sell(cashier, cart);
            cashier.pause(80);           // in which the program tidies up, as between two guests
        }
        // The pauses between bills are included, and so is the work that other threads do
        // meanwhile.
        std::printf("\nafter %d bills: %.0f ms of processor time for each, by all threads\n", sold, (processorTime(CLOCK_PROCESS_CPUTIME_ID) - worked) / hour);
        sales.report();
        reportRest(cashier, window);
    }
}

}

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    QGuiApplicationPrivate::platformIntegration()->accessibility()->setActive(false);   // as without a screen reader
    DemoTill demo;
    demo.signIn();
    // Before the window opens, so that its pages start with the full menu.
    growMenu(demo);
    demo.till().open();
    QQuickWindow &window = demo.till().window();
    window.resize(1440, 900);
    // With a number of bills the keys come every 20 ms rather than every 80, which shortens a long
    // shift.
    Cashier cashier(window, argc > 1 ? 20 : 80);
    cashier.pause(2000);                     // the program has come to rest
    cashier.click("Counter");
    cashier.pause(2000);
    // Found once, which needs the counter to be on the screen, and used by reference until the
    // end.
    const CartPane &cart = *cartIn(window.contentItem());
    Waits::title();
    // Any second argument will do. The faults start only here, since signing in and growing the
    // menu need the cloud.
    if (argc > 2)
        demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    if (argc > 1) {
        workShift(cashier, cart, window, atoi(argv[1]));
        return 0;
    }
    writeMenu(cashier);
    // writeMenu() ends on the menu's page, and what follows needs the counter.
    cashier.click("Counter");
    cashier.pause(400);
    hearOthers(cashier, demo);
    // These 50 bills leave an empty cart behind, from which answerQuestions() and then sellALot()
    // go on.
    Sales sales;
    for (int i = 0; i < 50; ++i)
        sales.sell(cashier, cart);
    sales.report();
    answerQuestions(cashier);
    sellALot(cashier, cart);
}
