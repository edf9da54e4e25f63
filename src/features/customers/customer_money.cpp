/*
 * Decides which money actions a customer's page offers, words their forms, and finally records the
 * chosen one. The offers depend on the sign of the balance, the wallet settings and what the
 * person may do. recordCustomerMoney checks permissions again inside the transaction, because the
 * page may have been opened under a state that no longer holds. Amounts are in paise; a positive
 * balance is owed by the customer.
 */
#include "features/customers/customer_money.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/money/party_commands.h"

using enum CustomerMoneyMode;

static bool hasWallet(const LoyaltySettings &loyalty)
{
    return loyalty.on && loyalty.walletOn;
}

BalanceWords balanceWords(const Restaurant &restaurant, const Customer &customer)
{
    const bool limited = customer.creditLimit > 0;
    if (customer.balance > 0)
        return {QStringLiteral("To collect"), limited ? QString() : QStringLiteral("Owed on bills paid with Credit")};
    if (customer.balance == 0)
        return {QStringLiteral("All settled"), limited ? QString() : QStringLiteral("Nothing due, nothing held")};
    // Only a negative balance gets here, so the money is the customer's own; its name depends on
    // whether the wallet is on.
    return {hasWallet(LoyaltySettings::of(restaurant)) ? QStringLiteral("In wallet") : QStringLiteral("Advance held"),
            limited ? QString() : QStringLiteral("Used first when they pay with Credit")};
}

QList<CustomerMoneyAction> customerMoneyActions(const Restaurant &restaurant, const Customer &customer)
{
    if (!restaurant.canCollectFromCustomers())
        return {};
    const LoyaltySettings loyalty = LoyaltySettings::of(restaurant);
    const bool wallet = hasWallet(loyalty);
    QList<CustomerMoneyAction> actions;
    // Dues can be collected whether or not there is a wallet. Without dues, taking an advance is
    // offered unless this person can top up the wallet instead, so the two ways of paying ahead
    // don't appear together.
    if (customer.balance > 0)
        actions.append({Collect, QStringLiteral("Collect")});
    else if (!wallet || !canTopUp(restaurant, loyalty))   // else they top up their wallet
        actions.append({Collect, QStringLiteral("Take advance")});
    // Refunds and adjustments need this second permission. recordCustomerMoney applies the same
    // rule, and the two have to change together, or a button would lead to a refusal.
    if (!restaurant.canSeeAccounts())
        return actions;
    if (customer.advance() > 0)
        actions.append({Refund, wallet ? QStringLiteral("Refund wallet") : QStringLiteral("Refund advance")});
    actions.append({Adjust, QStringLiteral("Adjust balance")});
    return actions;
}

QString customerMoneyTitle(CustomerMoneyMode mode, const Customer &customer)
{
    switch (mode) {
    case Collect: return (customer.balance > 0 ? "Collect from " : "Advance from ") + customer.name;
    case Refund:  return "Refund " + customer.name + "’s advance";
    case Adjust:  return "Adjust " + customer.name + "’s balance";
    }
    Q_UNREACHABLE();
}

QString customerMoneyIntro(CustomerMoneyMode mode, const Customer &customer, const QString &symbol)
{
    switch (mode) {
    case Collect:
        return customer.balance > 0 ? formatPaise(customer.balance, symbol) + " due. More than that is kept as an advance."
                                    : QStringLiteral("Kept as an advance and used when they pay a bill with Credit.");
    case Refund: return "Advance held: " + formatPaise(customer.advance(), symbol) + '.';
    case Adjust: return QStringLiteral("No money moves. For a write-off, a discount, or dues from before.");
    }
    Q_UNREACHABLE();
}

QString customerMoneyStart(CustomerMoneyMode mode, const Customer &customer)
{
    // A refund starts with the whole advance and a collection with the whole due. A new advance or
    // an adjustment has no amount to suggest and starts empty.
    if (mode == Refund)
        return paiseText(customer.advance());
    return mode == Collect && customer.balance > 0 ? paiseText(customer.balance) : QString();
}

std::optional<QString> customerMoneyError(CustomerMoneyMode mode, const Customer &customer, std::optional<qint64> paise, const QString &symbol)
{
    // No amount at all is treated like 0, so below this line paise holds a value.
    if (paise.value_or(0) <= 0)
        return QStringLiteral("Enter an amount above 0");
    // Only a refund has an upper limit. Collecting more than is due is allowed, since the rest
    // becomes an advance.
    if (mode == Refund && *paise > customer.advance())
        return "At most the advance, " + formatPaise(customer.advance(), symbol);
    return std::nullopt;
}

void recordCustomerMoney(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId, const CustomerMoney &money)
{
    if (!restaurant.canCollectFromCustomers() || (money.mode != Collect && !restaurant.canSeeAccounts()))
        throw ValidationException(QStringLiteral("You do not have permission to change this balance. Ask the owner."));
    // Read within the transaction, so the limit below uses the balance of now. If the form showed
    // an advance of 500 and 300 is left, a refund of 400 is refused.
    const Customer customer = storedCustomer(tx, restaurantId, customerId);
    // The condition repeats the one in customerMoneyError, so that call returns a message here and
    // the optional can be dereferenced.
    if (money.mode == Refund && money.paise > customer.advance())
        throw ValidationException(*customerMoneyError(Refund, customer, money.paise, currencySymbol(restaurant.currencyCode()).trimmed()));
    switch (money.mode) {
    case Collect: return collectFromCustomer(tx, restaurantId, customerId, money.accountId, money.paise, money.note);
    case Refund:  return refundToCustomer(tx, restaurantId, customerId, money.accountId, money.paise, money.note);
    // The amount arrives without a sign and `add` supplies it: 200 becomes +200 when they owe
    // more, -200 when they owe less.
    case Adjust:  return adjustCustomer(tx, restaurantId, customerId, money.add ? money.paise : -money.paise, money.note);
    }
}
