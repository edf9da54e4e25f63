/*
 * Reverses a ledger entry together with the one recorded beside it: the bonus of a top-up, or the
 * tax held back from a supplier's payment. It first looks for that second entry, then adds to the
 * message what will happen to it, and last hands LedgerHistory a command that undoes both. The
 * history must be alive at the call, but may vanish during the lookup.
 */
#include "pages/customers/reverse_entry.h"
#include "core/money/money.h"
#include "core/widgets/page_controller.h"
#include "features/auth/session_controller.h"
#include "features/customers/wallet.h"
#include "features/money/money_commands.h"
#include "features/purchases/supplier_dues.h"
#include "features/purchases/supplier_money.h"
#include "pages/dialogs/dialogs.h"

Task<> reverseEntry(QPointer<LedgerHistory> history, Restaurant restaurant, MoneyTxn entry, QString message)
{
    Providers &providers = providersOf(history->parent());
    const auto data = providers.get<RestaurantDataRepository>();
    const bool isPayment = entry.supplierId && isSupplierPayment(entry);
    QList<MoneyTxn> shown = history->sent();
    // The lookup gets just those sent entries that can still be reversed.
    shown.removeIf([history](const MoneyTxn &other) { return !history->canReverse(other); });
    EntryBeside beside;                      // the bonus of a top-up, or the tax that was held back from a payment
    if (isPayment || isTopUp(entry))
        beside = co_await whileBusy(history->parent(), QStringLiteral("One moment"), isPayment ? tdsHeldWith(data, restaurant.id, entry, shown) : bonusGivenWith(data, restaurant.id, entry, shown));
    if (!history)
        co_return;
    if (beside.entry && !history->canReverse(*beside.entry))
        beside.entry.reset();                // that was reversed a moment ago: the account hasn't heard of it
    // Without an answer about a second entry, the person is told that it would stay. For a payment
    // this is said only where the restaurant has TDS on.
    if (beside.isUnknown && (!isPayment || tdsOn(restaurant)))
        message += isPayment ? QStringLiteral(" If TDS was held back, that stays: once there is internet, reverse it on the supplier's page.")
                             : QStringLiteral(" If it had a bonus, that stays: once there is internet, reverse it on the customer's page.");
    else if (beside.entry)
        message += (isPayment ? " Its TDS of " : " Its bonus of ")
                   + formatPaise(std::abs(beside.entry->amountFor(isPayment ? QStringLiteral("tds") : QStringLiteral("credit"))), currencySymbol(restaurant.currencyCode())) + " goes back, too.";
    // Wraps a command so that it runs on the second entry first and then on the main one, in the
    // same Tx, and returns the main one's result. The second entry is captured by value, so the
    // command doesn't depend on this function's locals. The auto parameters let it serve both
    // calls below, which pass a Restaurant or a Buyer.
    const auto both = [other = beside.entry](auto command) {
        return [other, command](Tx &tx, const QString &restaurantId, const auto &who, const MoneyTxn &entry) {
            if (other)
                command(tx, restaurantId, who, *other);
            return command(tx, restaurantId, who, entry);
        };
    };
    if (!entry.supplierId)
        co_return co_await LedgerHistory::reverse(history, entry, message, data, both(reverse), restaurant);
    const Buyer buyer{.restaurant = restaurant, .actor = providers.get<SessionController>()->actor()};
    co_await LedgerHistory::reverse(history, entry, message, providers.get<OrdersRepository>(), both(reverseSupplierEntry), buyer);
}
