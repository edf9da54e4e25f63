#pragma once
// What people do with purchases. Each command is one transaction: the purchase, its stock and its money are stored together or not at
// all, the server takes or refuses them as one, and each goes on from what is stored now. A page runs them by changePurchases().
#include "features/data/restaurant_data_repository.h"
#include "features/orders/orders_repository.h"
#include "features/purchases/purchase_board.h"
#include "features/purchases/suppliers.h"

struct Expense;
struct MoneyAccount;

// Of an order that was opened as `before` only what was changed; a new one has no `before`. `numbered`: a new one gets the next PO number.
Purchase saveOrder(Tx &tx, const QString &restaurantId, const Buyer &buyer, const std::optional<Purchase> &before,
                   const Purchase &order, bool numbered);
Purchase cancelOrder(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key);
bool markSent(Tx &tx, const QString &restaurantId, const QString &key);

// A delivery, with or without an order before it.
struct Receipt {
    Purchase purchase;                               // with its lines as they came
    std::optional<Supplier> supplier = {};           // nothing: the purchase's own
    QString paidFrom = {};                           // an account; empty: paid later
    std::optional<qint64> paidNow = {};              // nothing: all of it
    bool keepsRest = true;                           // what didn't come stays on order
    std::optional<Purchase> opened = {};             // the order as they saw it: what others have added since stays on order, too
};
struct Received {
    Purchase purchase;
    bool hasRest = false;
    qsizetype inStock = 0;                           // items: those that were deleted don't come into stock
    qint64 paid = 0;                                 // at once
};
Received receivePurchase(Tx &tx, const QString &restaurantId, const Buyer &buyer, const Receipt &receipt);
std::optional<Purchase> restOfOrder(const Purchase &received);
QString receivedMessage(const Received &received);   // "Received · 2 items added to stock · the rest stays on order"

struct StockBack {
    QString itemId;
    double qty = 0;
    bool operator==(const StockBack &) const = default;
};
Purchase sendStockBack(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, const QList<StockBack> &back);
Purchase cancelSupplierBill(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, const QList<StockBack> &back);
Purchase changeBillAmount(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, qint64 amount);

// An expense as people correct or cancel it in their list: of `shown` only what they changed. Where it is what a supplier's bill comes to,
// that purchase follows: it has the new amount, was paid from the other account, or is cancelled, and `back` goes out of the stock.
Expense changeExpense(Tx &tx, const QString &restaurantId, const Buyer &buyer, const Expense &shown, const Expense &edited);
bool withdrawExpense(Tx &tx, const QString &restaurantId, const Buyer &buyer, const Expense &shown,
                     const QList<StockBack> &back);  // false: it was cancelled before

Purchase payOldBill(Tx &tx, const QString &restaurantId, const Buyer &buyer, const QString &key, const QString &accountId);

// From which a supplier can be paid: those that hold money, but no rider's cash; when goods are paid also none that delivery apps pay into.
QList<MoneyAccount> supplierPayingAccounts(const ById<MoneyAccount> &accounts);
QList<MoneyAccount> payingAccounts(const Restaurant &restaurant, const ById<MoneyAccount> &accounts);

// Runs one of these commands and sends what it has changed:
//   co_await changePurchases(providers, restaurantId, cancelOrder, buyer, key);
template <class Command, class... Arguments>
auto changePurchasesBy(std::shared_ptr<OrdersRepository> orders, std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, Command command,
                       Arguments... arguments) -> Task<std::invoke_result_t<Command, Tx &, const QString &, const Arguments &...>>
{
    auto result = co_await orders->change(restaurantId, command, arguments...);
    data->syncSoon(restaurantId);
    co_return result;
}
template <class Command, class... Arguments>
[[clang::coro_wrapper]] auto changePurchases(Providers &providers, QString restaurantId, Command command, Arguments... arguments)
    -> Task<std::invoke_result_t<Command, Tx &, const QString &, const Arguments &...>>
{
    return changePurchasesBy(providers.get<OrdersRepository>(), providers.get<RestaurantDataRepository>(), restaurantId, command, arguments...);
}
