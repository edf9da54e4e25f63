#pragma once
// What the pages of customers offer to do with somebody's dues or advance, in their words.
#include "core/db/tx.h"
#include "features/account/account.h"
#include "features/data/customer.h"

enum class CustomerMoneyMode { Collect, Refund, Adjust };

// How a customer stands: "To collect", and what that means unless a credit limit shows in its place.
struct BalanceWords {
    QString title, hint = {};
    bool operator==(const BalanceWords &) const = default;
};
BalanceWords balanceWords(const Restaurant &restaurant, const Customer &customer);

struct CustomerMoneyAction {
    CustomerMoneyMode mode;
    QString label;                       // of its button
    bool operator==(const CustomerMoneyAction &) const = default;
};
QList<CustomerMoneyAction> customerMoneyActions(const Restaurant &restaurant, const Customer &customer);

QString customerMoneyTitle(CustomerMoneyMode mode, const Customer &customer);
QString customerMoneyIntro(CustomerMoneyMode mode, const Customer &customer, const QString &symbol);
QString customerMoneyStart(CustomerMoneyMode mode, const Customer &customer);   // the amount that the form begins with
std::optional<QString> customerMoneyError(CustomerMoneyMode mode, const Customer &customer, std::optional<qint64> paise, const QString &symbol);

struct CustomerMoney {
    CustomerMoneyMode mode;
    qint64 paise = 0;
    QString accountId = {};              // where money came in or went out
    bool add = false;                    // an adjustment: they owe more
    QString note = {};
};
// Refuses to pay back more than the advance that is left now, and what this person may not do in the `restaurant`.
void recordCustomerMoney(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId, const CustomerMoney &money);
