#pragma once
// The money account that the UPI QR code on bills pays into: one that is there, or a new one for a typed UPI id.
#include "features/data/money_models.h"

struct UpiTarget {
    QString accountId, upiId;
    bool isNew = false;                      // the account has to be made
    bool operator==(const UpiTarget &) const = default;
};

QList<MoneyAccount> upiQrAccounts(const ById<MoneyAccount> &accounts);   // that can be chosen
QString upiAccountLabel(const MoneyAccount &account);                    // "Counter · spiceroute@okbank"
const MoneyAccount *upiPickedAccount(const QList<MoneyAccount> &accounts, const std::optional<QString> &id);
MoneyAccount upiAccountToPay(const QList<MoneyAccount> &accounts, const std::optional<QString> &id);     // that one, else the first; without an id: there is none

// What the form of the settings holds.
struct UpiChoice {
    bool isOn = false;
    std::optional<QString> picked = {};      // account
    QString typed = {};                      // UPI id, in place of it
    QString newAccountId = {};               // for the account that is made then
    bool operator==(const UpiChoice &) const = default;
};
std::optional<UpiTarget> upiQrTarget(const QList<MoneyAccount> &accounts, const UpiChoice &choice);
QString upiQrProblem(const QString &typed);                              // why there is no target
