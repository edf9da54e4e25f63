#pragma once
// How a customer pays the rider at the door, as it is chosen there.
#include "features/data/money_models.h"
#include "features/delivery/delivery_money.h"

enum class CollectMode { Cash, Upi, Split, Other };
QString collectModeLabel(CollectMode mode);

// The accounts that customers can pay into: by scanning a code, `preferred` first, and in any other way.
QList<MoneyAccount> accountsToScan(const ById<MoneyAccount> &accounts, const std::optional<QString> &preferred = {});
QList<MoneyAccount> otherAccounts(const ById<MoneyAccount> &accounts);

struct DoorCollection {
    qint64 due = 0;
    CollectMode mode = CollectMode::Cash;
    QString cashAccount = {}, upiAccount = {}, otherAccount = {};     // empty: there is none
    std::optional<qint64> received = {}, cashPart = {};               // in cash: nothing while the field is no amount

    QString problem() const;                                          // why it can't be saved; else empty
    DoorPayment payment() const;                                      // of one without a problem
    qint64 upiPart() const;                                           // what is paid by scanning
    qint64 change() const;                                            // to give back
};

// The server wants the customer's code, or another one.
bool isAboutCode(const QString &refusal);
