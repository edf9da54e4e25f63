#pragma once
// A money account as somebody typed it into a form, and the account that it makes or what to correct first. Each kind has its own
// fields; what is typed into others doesn't count.
#include "features/data/money_models.h"
#include <QObject>

struct AccountDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString provider MEMBER provider FINAL)       // one of upiApps or walletApps
    Q_PROPERTY(QString upiId MEMBER upiId FINAL)
    Q_PROPERTY(QString bank MEMBER bank FINAL)
    Q_PROPERTY(QString network MEMBER network FINAL)         // one of cardNetworks
    Q_PROPERTY(QString lastFour MEMBER lastFour FINAL)
    Q_PROPERTY(QString limit MEMBER limit FINAL)
    Q_PROPERTY(QString opening MEMBER opening FINAL)         // of a new one
    Q_PROPERTY(bool archived MEMBER archived FINAL)
public:
    QString name = {}, provider = {}, upiId = {}, bank = {}, network = {}, lastFour = {}, limit = {}, opening = {};
    bool archived = false;

    static AccountDraft of(const MoneyAccount &account);
    MoneyAccount account(AccountKind kind) const;            // without an id
    qint64 openingBalance(AccountKind kind) const;           // on a credit card it is always owed
    // By field. What is as it was `before` isn't looked at: it may have come from elsewhere. A new one's was an empty draft.
    QList<std::pair<QString, QString>> complaints(AccountKind kind, const AccountDraft &before) const;
    bool operator==(const AccountDraft &) const = default;
};

bool accountHas(AccountKind kind, const QString &field);     // of a draft
QString accountNameHint(AccountKind kind);
