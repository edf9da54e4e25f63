#pragma once
// An owner's code for other owners, what it has earned, and the ways to take that out.
#include "features/growth/referral_wallet.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class ReferEarnController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)                 // the wallet was read
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // why not
    Q_PROPERTY(QString code READ code NOTIFY changed FINAL)
    Q_PROPERTY(QString promise READ promise NOTIFY changed FINAL)
    Q_PROPERTY(QStringList rules READ rules NOTIFY changed FINAL)
    Q_PROPERTY(QString available READ available NOTIFY changed FINAL)
    Q_PROPERTY(bool owes READ owes NOTIFY changed FINAL)                     // less than nothing is there
    Q_PROPERTY(QString held READ held NOTIFY changed FINAL)
    Q_PROPERTY(QString earned READ earned NOTIFY changed FINAL)
    Q_PROPERTY(bool canWithdraw READ canWithdraw NOTIFY changed FINAL)
    Q_PROPERTY(QString whenWithdraw READ whenWithdraw NOTIFY changed FINAL)  // empty: now
    Q_PROPERTY(QString underWay READ underWay NOTIFY changed FINAL)          // the withdrawal that is being checked; else empty
    Q_PROPERTY(bool canAddCode READ canAddCode NOTIFY changed FINAL)
    Q_PROPERTY(QString referredBy READ referredBy NOTIFY changed FINAL)
    Q_PROPERTY(QVariant referrals READ referrals NOTIFY changed FINAL)       // {name, initial, state, tone, joined, earned, earns}
    Q_PROPERTY(QVariant history READ history NOTIFY changed FINAL)           // as LedgerEntry shows them
public:
    using RestaurantPage::RestaurantPage;
    bool isKnown() const { return m_wallet.has_value(); }
    QString code() const { return now().code; }
    QString promise() const;
    QStringList rules() const;
    QString available() const { return walletMoney(now().available); }
    bool owes() const { return now().available < 0; }
    QString held() const { return walletMoney(now().held); }
    QString earned() const { return walletMoney(now().earned); }
    bool canWithdraw() const { return now().canWithdraw && !now().openPayout; }
    QString whenWithdraw() const;
    QString underWay() const;
    bool canAddCode() const { return now().canAddCode; }
    QString referredBy() const;
    QVariantList referrals() const;
    QVariantList history() const;

    Q_INVOKABLE void load() { launch(read(this, true)); }
    Q_INVOKABLE void retry();
    Q_INVOKABLE void copy();
    Q_INVOKABLE void share();
    Q_INVOKABLE void addCode() { launch(askForCode(this)); }
    Q_INVOKABLE void withdraw() { launch(askWhereTo(this)); }

protected:
    void start() override { followMinutes(); }                   // what is on hold ends some time
    void fetch() override { launch(read(this, !m_wallet)); }

private:
    const Wallet &now() const;
    QDate today() const;
    QVariantMap rowOf(const WalletEntry &entry, const Payout *payout, qint64 time) const;
    void show(Wallet wallet);
    static Task<> read(QPointer<ReferEarnController> self, bool isAsked);     // else it fails in silence
    static Task<> askForCode(QPointer<ReferEarnController> self);
    static Task<> askWhereTo(QPointer<ReferEarnController> self);

    std::optional<Wallet> m_wallet;
    int m_turn = 0;                          // of the newest reading or withdrawal: replies to older ones come too late
    QString m_error;
};
