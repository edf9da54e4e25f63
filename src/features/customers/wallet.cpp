/*
 * Tops up a customer's wallet and later finds the entries that belong together. A top-up is
 * written as a payment plus, when there is one, a separate bonus adjustment, and the two are
 * recognised by their notes.
 */
#include "features/customers/wallet.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/money/party_commands.h"

// These notes are stored in the ledger and compared again below and in statementTitle, so new
// wording would no longer match entries already written.
static const QString topUpNote = QStringLiteral("Wallet top-up"), bonusNote = QStringLiteral("Top-up bonus");

TopUp topUpWallet(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId,
                  const QString &accountId, qint64 amount)
{
    const LoyaltySettings settings = LoyaltySettings::of(restaurant);
    if (!settings.on || !settings.walletOn)
        throw ValidationException(QStringLiteral("The wallet is off."));
    if (!canTopUp(restaurant, settings))
        throw ValidationException(QStringLiteral("Only the owner or a manager can top up with a bonus."));
    if (amount < settings.minTopUp)
        throw ValidationException("The smallest top-up is " + formatPaise(settings.minTopUp, currencySymbol(restaurant.currencyCode())) + '.');
    // The balance is read before the payment is booked, because the split depends on what was owed
    // until then. All checks above come before the first write.
    const TopUp result = splitTopUp(settings, amount, storedCustomer(tx, restaurantId, customerId).balance);
    collectFromCustomer(tx, restaurantId, customerId, accountId, amount, topUpNote);
    // Negative, since a bonus lowers what they owe, or adds to their advance. No entry is written
    // for a bonus of zero.
    if (result.bonus > 0)
        adjustCustomer(tx, restaurantId, customerId, -result.bonus, bonusNote);
    return result;
}

bool isTopUp(const MoneyTxn &entry)
{
    // The customer is required as well, because bonusGivenWith dereferences it without asking.
    return entry.note == topUpNote && entry.customer;
}

// Not a coroutine itself: it passes on the task of entryBeside, which the attribute declares. Call
// it only for an entry with a customer, as isTopUp confirms.
[[clang::coro_wrapper]] Task<EntryBeside> bonusGivenWith(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, MoneyTxn entry, QList<MoneyTxn> shown)
{
    const auto isBonus = [](const MoneyTxn &other) { return other.note == bonusNote; };
    return entryBeside(std::move(data), &RestaurantDataRepository::customerTxns, std::move(restaurantId), *entry.customer, entry.at, isBonus, std::move(shown));
}
