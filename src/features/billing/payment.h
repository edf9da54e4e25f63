#pragma once
// How an amount is paid: what the person at the till is offered, and what their answer means for the bill. The dialogs of
// all user interfaces share these rules.
#include "core/by_id.h"
#include "features/billing/bill_models.h"
#include "features/data/customer.h"
#include "features/data/money_models.h"

struct PaymentRequest {
    qint64 total = 0;                        // without the tip
    Payments paid = {};                      // for it already, when it is corrected: that stays, and only the difference is asked for
    qint64 fromWallet = 0;                   // of that, what the customer had paid in advance
    QList<MoneyAccount> accounts = {};       // in this order
    QString symbol = {};                     // of the currency
    bool calculateChange = true;             // cash asks for what was handed over
    QString action = QStringLiteral("Save bill");
    std::optional<Customer> customer = {};   // whose credit can be used, as if there were no such bill yet
    bool canPickCustomer = false;            // for their credit, when there is none yet
    std::optional<QString> initialAccount = {};
    std::optional<QString> payee = {}, note = {};   // of the UPI link; without a payee there is no QR code
    std::optional<BillTip> tip = {};         // on the bill already
    bool allowTip = false;
};

struct PaymentResult {
    Payments payments = {};                  // without the tip
    std::optional<qint64> cashReceived = {}; // when it was more than what was due
    std::optional<qint64> tip = {};          // nothing: the dialog takes none, and the bill keeps the one it has
    std::optional<QString> tipAccount = {};
    bool operator==(const PaymentResult &) const = default;
};

QList<MoneyAccount> payableAccounts(const ById<MoneyAccount> &accounts, const Payments &paid = {});   // and those that it was paid on
QString payAccountLabel(const MoneyAccount &account, const std::optional<Customer> &customer, const QString &symbol);   // "Udhar · Asha"
QList<qint64> quickCashNotes(qint64 due);    // what people hand over for it, ascending

// The UPI id that guests pay the restaurant on, and the one to show as a QR code for a payment on this one account.
std::optional<QString> upiIdFor(const Restaurant &restaurant, const ById<MoneyAccount> &accounts);
bool cartQrAllowed(const Restaurant &restaurant);
std::optional<QString> payUpiId(const QList<MoneyAccount> &accounts, const QString &accountId, const std::optional<QString> &payee, qint64 due);

// What putting an amount on the customer's credit means for them.
struct CreditNote {
    QString text;
    bool overLimit = false;
    bool operator==(const CreditNote &) const = default;
};
std::optional<CreditNote> creditNoteFor(const std::optional<Customer> &customer, qint64 amount, const QString &symbol);

// Why this tip can't be taken like that. `parts`: of a split payment, tip included.
std::optional<QString> payTipProblem(const QString &accountId, qint64 due, const std::optional<Payments> &parts, qint64 tip);

// `split`: an amount for each account offered, tip included; nothing when one account takes it all.
PaymentResult paymentResultOf(const QString &accountId, std::optional<qint64> cashReceived, const std::optional<Payments> &split, qint64 total,
                              std::optional<qint64> tip = {});

// The tip on a bill that was paid like this. `staff`: who gets it when there was none before. `paid`: how it was paid until now. Where all
// that was on the tip's account moves to another, the tip goes along.
std::optional<BillTip> tipFromPayment(const PaymentResult &result, const std::optional<BillTip> &before, const std::vector<Actor> &staff,
                                      const Payments &paid = {});

// A tip that came in with a payment, taken out of the part that it was in. Nothing when no part can hold it.
struct TipTaken {
    QString account;
    Payments payments;
    bool operator==(const TipTaken &) const = default;
};
std::optional<TipTaken> takeTipOut(Payments payments, qint64 tip);
