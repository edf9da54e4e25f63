#include "features/customers/wallet.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/money/party_commands.h"

TopUp topUpWallet(Tx &tx, const Clock &clock, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId,
                  const QString &accountId, qint64 amount)
{
    const LoyaltySettings settings = LoyaltySettings::of(restaurant);
    if (!settings.on || !settings.walletOn)
        throw ValidationException(QStringLiteral("The wallet is off."));
    if (!canTopUp(restaurant, settings))
        throw ValidationException(QStringLiteral("Only the owner or a manager can top up with a bonus."));
    if (amount < settings.minTopUp)
        throw ValidationException("The smallest top-up is " + formatPaise(settings.minTopUp, currencySymbol(restaurant.currencyCode())) + '.');
    const TopUp result = splitTopUp(settings, amount, storedCustomer(tx, restaurantId, customerId).balance);
    collectFromCustomer(tx, clock, restaurantId, customerId, accountId, amount, QStringLiteral("Wallet top-up"));
    if (result.bonus > 0)
        adjustCustomer(tx, clock, restaurantId, customerId, -result.bonus, QStringLiteral("Top-up bonus"));
    return result;
}
