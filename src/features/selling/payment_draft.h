#pragma once
// What was chosen and typed so far in a payment dialog, and what follows from it. The dialogs of all user interfaces share
// these rules.
#include "features/billing/payment.h"
#include <QMap>

struct PaymentDraft {
    PaymentRequest request;
    std::optional<Customer> customer;        // whose credit can be used
    QString account;                         // that takes it all, or what is still due, or gives back what is too much
    bool split = false;
    QString cash;                            // as typed: what the guest hands over
    QMap<QString, QString> parts;            // as typed, by account
    qint64 tip = 0;                          // that comes with this payment
    bool refusesTip = false;                 // on credit the tip stays, and nothing can be saved; else it is left off

    explicit PaymentDraft(PaymentRequest asked);

    QList<MoneyAccount> accounts() const;    // offered now; credit only with a customer
    qint64 due() const;                      // the tip included
    Payments kept() const;                   // of what was paid before, whoever takes or gives back the rest
    qint64 difference() const;               // between that and what is due
    qint64 toCollect() const;                // now, and not on credit; below 0 it is given back
    PaymentDraft inCash() const;             // the same, if cash were chosen
    bool asksForCash() const;
    std::optional<qint64> cashReceived() const;
    qint64 partOf(const QString &accountId) const;
    qint64 leftToPay() const;                // of a split payment; below 0 it is too much
    std::optional<CreditNote> creditNote() const;
    std::optional<QString> tipProblem() const;
    std::optional<QString> upiId() const;    // to show as a QR code
    QString upiLink() const;

    bool canSave() const;
    PaymentResult result() const;

private:
    Payments typedParts() const;
    std::optional<Payments> payments() const;   // by account, the tip included; nothing when the chosen one takes it all
    qint64 onCredit() const;
};
