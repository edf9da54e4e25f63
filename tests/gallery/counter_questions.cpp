/*
 * Opens a dialog of the counter by its name, with made-up content, and can type into it. ask looks
 * the name up in questions, whose entry starts the dialog as a task and returns at once; the keys
 * follow when the event loop runs again. The answers are thrown away, since only the look of the
 * dialog matters.
 */
#include "gallery/counter_questions.h"
#include "core/async/async.h"
#include "core/widgets/page_controller.h"
#include "features/auth/session_controller.h"
#include "pages/dialogs/day_dialogs.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"
#include "pages/counter/dialogs/counter_dialogs.h"
#include "pages/shop/payment_status_form.h"
#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>
#include <QTimer>
#include <QtQml/qqml.h>

namespace {

template <class Answer>
void start(Task<Answer> question)
{
    // The task is handed over as a parameter, which the coroutine keeps until it ends. A capture
    // would be gone with the lambda while the dialog is still open.
    const auto wait = [](Task<Answer> question) -> Task<> { co_await question; };
    launch("question", wait(std::move(question)));
}

// The text serves as id and as name, so it has to be unique within its group.
VariantGroup group(const char *name, std::initializer_list<std::pair<const char *, qint64>> options)
{
    VariantGroup group{.id = name, .name = name};
    for (const auto &[option, price] : options)
        group.options << VariantOption{.id = option, .name = option, .price = price};
    return group;
}

Restaurant restaurant(QObject *page)
{
    // Needs somebody signed in with at least one restaurant: get throws in any other state, and
    // front must not be called on an empty list.
    return std::get<SignedIn>(*providersOf(page).get<SessionController>()->state()).account.restaurants.front();
}

const ShopCheckout shopCheckout{.id = "order", .paymentSessionId = "page", .total = 729700};

// begun holds either a checkout that is still to be paid or, for "shop paid", the finished order.
void askPayment(QObject *page, const ShopPayments::Start &begun, const QString &failure = {})
{
    start(askForm<PaymentEnd>(page, "PaymentStatusSheet", new PaymentStatusForm(begun, failure)));
}

using Ask = void (*)(QObject *page);
const std::map<QString, Ask> questions{
    {"price", [](QObject *page) { start(askAmount(page, "Fish of the day", "₹", 42000)); }},
    {"quantity", [](QObject *page) { start(askQuantity(page, "Kaju katli", "kg")); }},
    {"print failed", [](QObject *page) {
        start(pagePrintHost(page)->ask({.title = "Could not print the bill", .message = "Counter: not reachable. Check it is on and on the same Wi-Fi.", .main = "Try again",
                                       .handOver = "Send to Kitchen PC", .settings = "Printer settings", .dismiss = "Save without printing"}));
    }},
    {"day", [](QObject *page) {
        // The number depends on the weekday, so that days differ: Thursday 13 August gives 40 + 7
        // × 4 = 68 bills.
        const auto bills = [](QDate day) { return QString::number(40 + 7 * day.dayOfWeek()) + " bills"; };
        start(askForDay(page, {.title = "Show bills of", .selected = QDate(2026, 8, 13), .today = QDate(2026, 8, 14), .caption = bills}));
    }},
    {"customer", [](QObject *page) { start(askCustomer(page, restaurant(page), {.title = "Customer"}, {})); }},
    {"tick", [](QObject *page) { start(askToTick(page, "Stations", {{"Main kitchen", {}, true}, {"Tandoor", "Kitchen printer", true}, {"Bar"}, {"தமிழ்நாடு சமையலறை"}})); }},
    {"period", [](QObject *page) { start(askForPeriod(page, QDate(2026, 8, 14))); }},
    {"variants", [](QObject *page) {
        // The dish itself costs 0 and the sizes have the prices; an option may also be below zero.
        const Dish dish{.id = "d", .name = "Chicken Biryani", .categoryId = {}, .foodType = FoodType::NonVeg, .price = 0,
                        .groups = {group("Size", {{"Half", 21000}, {"Full", 36000}, {"Family pack", 98000}}),
                                   group("Extras", {{"Boiled egg", 2000}, {"Raita", 3000}, {"Without chicken", -4000}}),
                                   group("Spice", {{"Mild", 0}, {"Hot", 0}})}};
        start(askDish(page, dish, restaurant(page)));
    }},
    {"shop paying", [](QObject *page) { askPayment(page, {.checkout = shopCheckout}); }},
    {"shop failed", [](QObject *page) { askPayment(page, {.checkout = shopCheckout}, "Could not open the browser."); }},
    {"shop paid", [](QObject *page) {
        ShopOrder order;
        order.no = "TS-20418";
        order.sums.total = shopCheckout.total;
        askPayment(page, {.paid = order});
    }},
};

}

void CounterQuestions::ask(QObject *page, const QString &what, const QString &keys)
{
    // An unknown name throws here, before anything is opened.
    questions.at(what)(page);
    // The keys are copied because the typing happens after ask has returned. The page has to be an
    // item that is in a window already.
    const auto type = [window = qobject_cast<QQuickItem *>(page)->window(), keys] {
        (void)QTest::qWaitForWindowActive(window);
        // "500\r" sends three characters as text and then Return. Other characters have no key
        // code, only their text.
        for (const QChar key : keys)
            QTest::sendKeyEvent(QTest::Click, window, key == '\r' ? Qt::Key_Return : key == '\t' ? Qt::Key_Tab : key == ' ' ? Qt::Key_Space : Qt::Key_unknown, QString(key), Qt::NoModifier);
    };
    // Waits for the next turn of the event loop, and is dropped if this object is destroyed before
    // that.
    if (!keys.isEmpty())
        QTimer::singleShot(0, this, type);
}

// Being the initial value of a static, the call runs as the program starts, before a shot imports
// the type.
static const int known = qmlRegisterType<CounterQuestions>("Tillora.Gallery", 1, 0, "CounterQuestions");
#include "moc_counter_questions.cpp"
