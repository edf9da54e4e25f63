#include "pages/customers/reverse_entry.h"
#include "core/money/money.h"
#include "core/widgets/page_controller.h"
#include "features/auth/session_controller.h"
#include "features/customers/wallet.h"
#include "features/money/money_commands.h"
#include "features/purchases/supplier_money.h"
#include "pages/dialogs/dialogs.h"

Task<> reverseEntry(QPointer<LedgerHistory> history, Restaurant restaurant, MoneyTxn entry, QString message)
{
    Providers &providers = providersOf(history->parent());
    const auto data = providers.get<RestaurantDataRepository>();
    if (entry.supplierId) {
        const Buyer buyer{.restaurant = restaurant, .actor = providers.get<SessionController>()->actor()};
        co_return co_await LedgerHistory::reverse(history, entry, message, providers.get<OrdersRepository>(), reverseSupplierEntry, buyer);
    }
    BonusGiven bonus;
    if (isTopUp(entry))
        bonus = co_await whileBusy(history->parent(), QStringLiteral("One moment"), bonusGivenWith(data, restaurant.id, entry));
    if (!history)
        co_return;
    if (bonus.isUnknown)
        message += QStringLiteral(" If it had a bonus, that stays: once there is internet, reverse it on the customer's page.");
    else if (bonus.entry)
        message += " Its bonus of " + formatPaise(std::abs(bonus.entry->amountFor(QStringLiteral("credit"))), currencySymbol(restaurant.currencyCode())) + " goes back, too.";
    const auto both = [bonus](Tx &tx, const Clock &clock, const QString &restaurantId, const Restaurant &restaurant, const MoneyTxn &entry) {
        if (bonus.entry)
            reverse(tx, clock, restaurantId, restaurant, *bonus.entry);
        return reverse(tx, clock, restaurantId, restaurant, entry);
    };
    co_await LedgerHistory::reverse(history, entry, message, data, both, restaurant);
}
