#include "gallery/counter_questions.h"
#include "cloud/demo/demo.h"
#include "core/async/async.h"
#include "core/widgets/page_controller.h"
#include "core/db/docs.h"
#include "core/db/session_database.h"
#include "features/session/session_controller.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "windows/pages/counter/dialogs/counter_dialogs.h"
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
    {"new customer", [](QObject *page) { start(askNewCustomer(page, restaurant(page).id, {}, "98450")); }},
    {"table", [](QObject *page) {
        const QString id = restaurant(page).id;
        seatGuests(providersOf(page), id);
        start(askTable(page, id));
    }},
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
            QTest::sendKeyEvent(QTest::Click, window, key == '\r' ? Qt::Key_Return : key == '\t' ? Qt::Key_Tab : Qt::Key_unknown, QString(key), Qt::NoModifier);
    };
    if (!keys.isEmpty())
        QTimer::singleShot(0, this, type);
}

static const int known = qmlRegisterType<CounterQuestions>("Tillora.Gallery", 1, 0, "CounterQuestions");
#include "moc_counter_questions.cpp"
