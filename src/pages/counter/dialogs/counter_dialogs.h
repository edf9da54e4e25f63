#pragma once
// What the counter asks a cashier. `page` is any object of the page that asks, such as its controller. Each question is answered
// once; cancelled, or when its page goes away, with nothing.
//
//     if (const auto payment = co_await askPayment(this, std::move(request)))
#include "features/selling/bill_flow_host.h"
#include "features/selling/held_carts.h"

class BillFlow;

// With an open bill somebody can still be picked on whose credit it goes.
Task<std::optional<PaymentResult>> askPayment(const QObject *page, PaymentRequest request, std::weak_ptr<BillFlow> flow = {});

// What the dish needs: its size and options, its price, its weight. Most need nothing and are answered at once.
Task<std::optional<BillLine>> askDish(const QObject *page, Dish dish, Restaurant restaurant, std::optional<double> weighed = {});
Task<std::optional<QuickDish>> askQuickDish(const QObject *page, QuickDishRequest request);

// `selectedId`: who is on the bill now.
Task<std::optional<CustomerChoice>> askCustomer(const QObject *page, Restaurant restaurant, CustomerRequest request, QString selectedId = {});
// Saved already. `takesKnown`: whoever has the number already is that customer, with the address as it was typed.
Task<std::optional<Customer>> askNewCustomer(const QObject *page, QString restaurantId, QString name = {}, QString phone = {}, bool takesKnown = false);

enum class PickTables { Any, Free, Mergeable };   // mergeable: free, or with guests who have no bill yet
struct TableQuestion {
    QString title = QStringLiteral("Pick a table");
    PickTables pick = PickTables::Any;
    QStringList exclude = {};                // these don't show
    QString noTable = {};                    // a button to go on without one: the answer is empty then
    bool isNeeded = false;                   // nothing goes on without one: a tap beside the question doesn't close it
};
Task<std::optional<QString>> askTable(const QObject *page, QString restaurantId, TableQuestion question = {});   // its id
Task<std::optional<QStringList>> askTables(const QObject *page, QString restaurantId, TableQuestion question);

// A discount or a charge: one that the restaurant keeps ready, or a typed one.
Task<std::optional<BillAdjust>> askAdjust(const QObject *page, Restaurant restaurant, AdjustSource source);

// On phones and tablets: what a guest gives on top of the bill, and who gets it.
struct TipQuestion {
    std::optional<CartTip> tip = {};         // on the bill already
    std::vector<Actor> staff = {};           // who gets it otherwise; nobody: the pool
    qint64 total = 0;                        // of the bill
};
struct TipChoice {
    std::optional<CartTip> tip = {};         // nothing: there shall be none
};
Task<std::optional<TipChoice>> askTip(const QObject *page, Restaurant restaurant, TipQuestion question);

Task<bool> showPayQr(const QObject *page, Restaurant restaurant, qint64 paise);  // that guests scan to pay this; true: it is to be set up first
Task<std::optional<QString>> askDeliveryWay(const QObject *page, Restaurant restaurant, QString platformId);   // "", an app's id, or "+" and the name of a new one

// The saved carts of today, which can be deleted there. The answer is one to go on with. `openId`: the one that is open on the page.
Task<std::optional<HeldCart>> askHeldCart(const QObject *page, Restaurant restaurant, QString openId = {});

Task<std::optional<qint64>> askAmount(const QObject *page, QString title, QString symbol, qint64 initial = 0, QString label = QStringLiteral("Price"));   // in paise, never 0
Task<std::optional<double>> askQuantity(const QObject *page, QString title, QString unit, std::optional<double> initial = {});   // above 0

struct TextQuestion {
    QString title, label, initial = {}, action = QStringLiteral("Save");
    QStringList suggestions = {};            // one click each
    bool appends = false;                    // a suggestion is added to the text; otherwise it takes its place
    bool asTyped = false;                    // of any length, with the blanks in it
    bool mayEmpty = false;                   // what is there can be taken out again: an empty answer
};
Task<std::optional<QString>> askText(const QObject *page, TextQuestion question);   // else never blank, 40 characters at the most
