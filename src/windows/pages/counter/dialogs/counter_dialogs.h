#pragma once
// What the counter asks a cashier. `page` is any object of the page that asks, such as its controller. Each question is answered
// once; cancelled, or when its page goes away, with nothing.
//
//     if (const auto payment = co_await askPayment(this, std::move(request)))
#include "core/async/task.h"
#include "features/billing/cart.h"

struct Customer;
struct CustomerChoice;
struct CustomerRequest;
struct HeldCart;
struct PaymentRequest;
struct PaymentResult;
struct QuickDish;
struct QuickDishRequest;

Task<std::optional<PaymentResult>> askPayment(const QObject *page, PaymentRequest request);

// What the dish needs: its size and options, its price, its weight. Most need nothing and are answered at once.
Task<std::optional<BillLine>> askDish(const QObject *page, Dish dish, Restaurant restaurant);
Task<std::optional<QuickDish>> askQuickDish(const QObject *page, QuickDishRequest request);

// `selectedId`: who is on the bill now.
Task<std::optional<CustomerChoice>> askCustomer(const QObject *page, Restaurant restaurant, CustomerRequest request, QString selectedId = {});
Task<std::optional<Customer>> askNewCustomer(const QObject *page, QString restaurantId, QString name = {}, QString phone = {});   // saved already
Task<std::optional<QString>> askTable(const QObject *page, QString restaurantId);   // its id, whatever goes on there

// A discount or a charge: one that the restaurant keeps ready, or a typed one.
Task<std::optional<BillAdjust>> askAdjust(const QObject *page, Restaurant restaurant, AdjustSource source);

// The saved carts of today, which can be deleted there. The answer is one to go on with.
Task<std::optional<HeldCart>> askHeldCart(const QObject *page, Restaurant restaurant);

Task<std::optional<qint64>> askAmount(const QObject *page, QString title, QString symbol, qint64 initial = 0);   // in paise, never 0
Task<std::optional<double>> askQuantity(const QObject *page, QString title, QString unit, std::optional<double> initial = {});   // above 0

struct TextQuestion {
    QString title, label, initial = {}, action = QStringLiteral("Save");
    QStringList suggestions = {};            // one click each
    bool appends = false;                    // a suggestion is added to the text; otherwise it takes its place
};
Task<std::optional<QString>> askText(const QObject *page, TextQuestion question);   // never blank, 40 characters at the most
