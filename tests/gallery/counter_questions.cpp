#include "gallery/counter_questions.h"
#include "cloud/demo/demo.h"
#include "core/async/async.h"
#include "core/widgets/page_controller.h"
#include "core/db/docs.h"
#include "core/db/session_database.h"
#include "features/auth/session_controller.h"
#include "features/customers/customer_picking.h"
#include "features/data/live_records.h"
#include "features/data/records.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/settings/printer_setup_form.h"
#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>
#include <QTimer>
#include <QtQml/qqml.h>

namespace {

template <class Answer>
void start(Task<Answer> question)
{
    const auto wait = [](Task<Answer> question) -> Task<> { co_await question; };
    launch("question", wait(std::move(question)));
}

VariantGroup group(const char *name, std::initializer_list<std::pair<const char *, qint64>> options)
{
    VariantGroup group{.id = name, .name = name};
    for (const auto &[option, price] : options)
        group.options << VariantOption{.id = option, .name = option, .price = price};
    return group;
}

// The demo restaurant, with a few charges and discounts at hand.
Restaurant restaurant(QObject *page)
{
    const Restaurant demo = std::get<SignedIn>(*providersOf(page).get<SessionController>()->state()).account.restaurants.front();
    JsonObject settings = demo.settings;
    settings["ch"] = {{"c1", {{"n", "Packing"}, {"a", "f"}, {"v", 20}}}};
    settings["dc"] = {{"d1", {{"n", "Staff meal"}, {"v", 50}}}, {"d2", {{"n", "Regular guest"}, {"v", 10}}}, {"d3", {{"n", "Manager"}, {"a", "f"}, {"v", 100}}}};
    return demo.withSettings(settings);
}

template <class Value>
void await(const std::shared_ptr<Live<Value>> &live)
{
    (void)QTest::qWaitFor([&] { return live->isReady(); });
}

void seatGuests(Providers &providers, const QString &restaurantId)
{
    const auto store = [=](Tx &tx) {
        const Actor captain{"U1", "Vikram Patil"};
        putDoc(tx, restaurantId, "floor", "floor", writeJson(cloud::demoFloor()), {.seq = 1});
        for (const char *table : {"TBT2", "TBT5", "TBT6", "TBF1"})
            queueTableCommand(tx, {}, restaurantId, table, {{"op", "kot"}, {"no", 1}, {"items", {{"a", "D1", "Tea", 1, 1500, 5, 0, 1}}}}, captain);
        queueTableCommand(tx, {}, restaurantId, "TBT5", {{"op", "merge"}, {"with", {"TBT7"}}}, captain);
    };
    waitFor(providers.get<SessionDatabase>()->transaction(store));
    await(floorProvider(providers, restaurantId));
    await(tablesProvider(providers, restaurantId));
}

// ₹1,235 in a restaurant with these accounts, for a guest who owes something already.
PaymentRequest payment(QObject *page, const char *account)
{
    static const ById<MoneyAccount> none;
    const auto accounts = moneyAccountsProvider(providersOf(page), restaurant(page).id);
    await(accounts);
    return {.total = 123500, .accounts = payableAccounts(accounts->valueOr(none)), .symbol = "₹",
            .customer = Customer{.id = "c", .name = "Meera Joshi", .creditLimit = 150000, .balance = 42000},
            .initialAccount = account, .payee = "Spice Route"};
}

void saveCarts(QObject *page)
{
    const auto store = providersOf(page).get<HeldCartsStore>();
    const HeldPlace place = HeldPlace::of(restaurant(page));
    const auto line = [](const char *name, qint64 price, qint64 kotNo = 0) { return BillLine{.id = name, .dishId = name, .name = name, .qty = 2, .price = price, .kotNo = kotNo}; };
    waitFor(store->put(place, {.cart = {.lines = {line("Masala Chai", 2500)}}}));
    waitFor(store->put(place, {.cart = {.type = OrderType::Takeaway, .lines = {line("Chicken Biryani", 36000, 12), line("Raita", 6000, 12), line("Butter Naan", 6500, 14)}},
                               .kitchen = {line("Chicken Biryani", 36000, 12), line("Raita", 6000, 12), line("Butter Naan", 6500, 14)}}));
    waitFor(store->put(place, {.cart = {.lines = {line("Paneer Tikka", 31000), line("Tandoori Roti", 3000)}, .customer = BillCustomer{.id = "c", .name = "Meera Joshi"}}}));
    await(heldCartsProvider(providersOf(page), restaurant(page)));
}

using Ask = void (*)(QObject *page);
const std::map<QString, Ask> questions{
    {"price", [](QObject *page) { start(askAmount(page, "Fish of the day", "₹", 42000)); }},
    {"quantity", [](QObject *page) { start(askQuantity(page, "Kaju katli", "kg")); }},
    {"text", [](QObject *page) {
        start(askText(page, {.title = "Paneer Tikka", .label = "Note for the kitchen", .initial = "Less spicy",
                             .suggestions = {"Less spicy", "No onion", "No garlic", "Jain", "Extra gravy", "Pack separately"}, .appends = true}));
    }},
    {"discount", [](QObject *page) { start(askAdjust(page, restaurant(page), AdjustSource::Discount)); }},
    {"charge", [](QObject *page) { start(askAdjust(page, restaurant(page), AdjustSource::Charge)); }},
    {"cash", [](QObject *page) { start(askPayment(page, payment(page, "cash"))); }},
    {"upi", [](QObject *page) { start(askPayment(page, payment(page, "UPIGPA"))); }},
    {"credit", [](QObject *page) { start(askPayment(page, payment(page, "credit"))); }},
    {"split", [](QObject *page) {
        PaymentRequest request = payment(page, "cash");
        request.initialSplit = {{"cash", 50000}, {"credit", 20000}};
        start(askPayment(page, request));
    }},
    {"quick dish", [](QObject *page) {
        start(askQuickDish(page, {.menu = Menu::empty(), .symbol = "₹", .canSaveToMenu = true}));
    }},
    {"saved carts", [](QObject *page) {
        saveCarts(page);
        start(askHeldCart(page, restaurant(page)));
    }},
    {"no saved carts", [](QObject *page) { start(askHeldCart(page, restaurant(page))); }},
    {"customer", [](QObject *page) {
        const auto store = [id = restaurant(page).id](Tx &tx) {
            putRecord(tx, id, Customer{.id = "CUS004", .name = "Amit Chavan", .phone = "9000000104", .balance = 124000});
            putRecord(tx, id, Customer{.id = "CUS007", .name = "Arjun Nair", .phone = "9000000107", .balance = -50000});
            rememberRecentCustomer(tx, id, "CUS007");
            rememberRecentCustomer(tx, id, "CUS004");
        };
        waitFor(providersOf(page).get<SessionDatabase>()->transaction(store));
        await(customersProvider(providersOf(page), restaurant(page).id));
        start(askCustomer(page, restaurant(page), {.title = "Save cart for", .noneLabel = "Save as guest"}, "CUS003"));
    }},
    {"new customer", [](QObject *page) { start(askNewCustomer(page, restaurant(page).id, {}, "98450")); }},
    {"table", [](QObject *page) {
        const QString id = restaurant(page).id;
        seatGuests(providersOf(page), id);
        start(askTable(page, id));
    }},
    {"print failed", [](QObject *page) {
        start(pagePrintHost(page)->ask({.title = "Could not print the bill", .message = "Counter: not reachable. Check it is on and on the same Wi-Fi.", .main = "Try again",
                                       .handOver = "Send to Kitchen PC", .settings = "Printer settings", .dismiss = "Save without printing"}));
    }},
    {"printer", [](QObject *page) {
        start(pagePrintHost(page)->ask({.isFailure = false, .title = "Connect a bill printer",
                                       .message = "This device has no bill printer. Connect one to print the bill. It also prints day close reports.",
                                       .main = "Connect bill printer"}));
    }},
    {"new printer", [](QObject *page) {
        start(showPrinterForm(page, restaurant(page).id, {}, PrinterRole::Kot));
        (void)QTest::qWaitFor([=] { return page->findChild<PrinterSetupForm *>(); });
    }},
    {"day", [](QObject *page) {
        const auto bills = [](QDate day) { return QString::number(40 + 7 * day.dayOfWeek()) + " bills"; };
        start(askForDay(page, {.title = "Show bills of", .selected = QDate(2026, 8, 13), .today = QDate(2026, 8, 14), .caption = bills}));
    }},
    {"tick", [](QObject *page) { start(askToTick(page, "Stations", {{"Main kitchen", {}, true}, {"Tandoor", "Kitchen printer", true}, {"Bar"}, {"தமிழ்நாடு சமையலறை"}})); }},
    {"period", [](QObject *page) { start(askForPeriod(page, QDate(2026, 8, 14))); }},
    {"variants", [](QObject *page) {
        const Dish dish{.id = "d", .name = "Chicken Biryani", .categoryId = {}, .foodType = FoodType::NonVeg, .price = 0,
                        .groups = {group("Size", {{"Half", 21000}, {"Full", 36000}, {"Family pack", 98000}}),
                                   group("Extras", {{"Boiled egg", 2000}, {"Raita", 3000}, {"Without chicken", -4000}}),
                                   group("Spice", {{"Mild", 0}, {"Hot", 0}})}};
        start(askDish(page, dish, restaurant(page)));
    }},
};

}

void CounterQuestions::ask(QObject *page, const QString &what, const QString &keys)
{
    questions.at(what)(page);
    const auto type = [window = qobject_cast<QQuickItem *>(page)->window(), keys] {
        (void)QTest::qWaitForWindowActive(window);
        for (const QChar key : keys)
            QTest::sendKeyEvent(QTest::Click, window, key == '\r' ? Qt::Key_Return : key == '\t' ? Qt::Key_Tab : key == ' ' ? Qt::Key_Space : Qt::Key_unknown, QString(key), Qt::NoModifier);
    };
    if (!keys.isEmpty())
        QTimer::singleShot(0, this, type);
}

static const int known = qmlRegisterType<CounterQuestions>("Tillora.Gallery", 1, 0, "CounterQuestions");
#include "moc_counter_questions.cpp"
