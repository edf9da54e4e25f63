#pragma once
// The restaurant's money accounts and its ledger. Each command joins the caller's transaction; it throws
// ValidationException, and nothing is queued, when the entry makes no sense.
#include "core/db/tx.h"
#include "features/billing/bill_models.h"
#include "features/data/money_models.h"

struct Restaurant;

// The opening balance counts only for a new account.
void saveAccount(Tx &tx, const QString &restaurantId, const MoneyAccount &account, qint64 opening = 0);
QString addAccount(Tx &tx, const QString &restaurantId, MoneyAccount account, qint64 opening);   // gives its id
// Only what differs between the two: the rest may have changed since somebody opened it.
void editAccount(Tx &tx, const QString &restaurantId, const QString &accountId, const MoneyAccount &before, const MoneyAccount &after);
void deleteAccount(Tx &tx, const QString &restaurantId, const QString &accountId);   // refuses one with entries

void recordMoney(Tx &tx, const QString &restaurantId, const QString &accountId, qint64 paise, const QString &note);
void transfer(Tx &tx, const QString &restaurantId, const QString &fromId, const QString &toId, qint64 paise,
              const QString &note);

// What a person notes by hand. The amount is above 0 whatever the mode.
struct MoneyEntry {
    MoneyEntryMode mode = MoneyEntryMode::MoneyIn;
    QString accountId, toId = {};              // the second one of a transfer
    qint64 paise = 0;
    QString note = {};
};
void enterMoney(Tx &tx, const QString &restaurantId, const MoneyEntry &entry);

// What the ledger and the stock say of the bill that an entry belongs to.
struct BillEntry {
    QString billId;
    QString note;                              // "Bill A-12"
    std::optional<QString> customerId = {};    // who has to be there for a payment by credit
    std::optional<QString> id = {};            // when the same entry must never be made twice
    std::optional<QString> goesWith = {};      // the change of the bill with which it is taken or refused
    std::optional<qint64> at = {};             // when it happened, if not now
};

// What came in for a bill, and below 0 what was given back. To be called with the bill's own transaction:
//   recordPayment(tx, restaurantId, bill.moneyIn(), {.billId = bill.id, .note = "Bill " + bill.number, .customerId = …});
void recordPayment(Tx &tx, const QString &restaurantId, const Payments &payments, const BillEntry &bill);

QString reverse(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const MoneyTxn &entry);   // the change's id

// Any entry of the ledger.
struct TxnDetails {
    QString note = {};
    std::optional<QString> customerId = {};    // kept when the entry changes what customers owe
    std::optional<QString> supplierId = {};    // … or what is owed to suppliers
    std::optional<QString> ref = {};           // what it belongs to
    std::optional<QString> id = {}, goesWith = {};
    std::optional<qint64> at = {};             // when, if not now
};
void recordTxn(Tx &tx, const QString &restaurantId, TxnType type, const std::vector<MoneyLine> &lines,
               const TxnDetails &details);

QString clippedNote(const QString &note);      // trimmed, 80 characters at the most
