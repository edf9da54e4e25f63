#pragma once
// How the restaurant rewards its guests, as somebody sets it up; and what the numbers mean, tried out on a bill.
#include "core/by_id.h"
#include "features/data/customer.h"
#include "features/loyalty/loyalty_board.h"
#include "features/loyalty/loyalty_settings.h"
#include "pages/settings/settings_form.h"
#include <QtQml/qqmlregistration.h>

struct LoyaltyDraft : LoyaltyForm {
    Q_GADGET
    Q_PROPERTY(bool on MEMBER on FINAL)
    Q_PROPERTY(bool pointsOn MEMBER pointsOn FINAL)
    Q_PROPERTY(bool earnOnCredit MEMBER earnOnCredit FINAL)
    Q_PROPERTY(bool walletOn MEMBER walletOn FINAL)
    Q_PROPERTY(QString earnPercent MEMBER earnPercent FINAL)
    Q_PROPERTY(QString pointValue MEMBER pointValue FINAL)
    Q_PROPERTY(QString minRedeem MEMBER minRedeem FINAL)
    Q_PROPERTY(QString maxPercent MEMBER maxPercent FINAL)
    Q_PROPERTY(QString walletBonus MEMBER walletBonus FINAL)
    Q_PROPERTY(QString minTopUp MEMBER minTopUp FINAL)
public:
    static LoyaltyDraft of(const Restaurant &restaurant) { return {LoyaltyForm::of(LoyaltySettings::of(restaurant))}; }
    bool operator==(const LoyaltyDraft &) const = default;
};

class LoyaltySettingsController : public SettingsOf<LoyaltyDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString symbol READ symbol NOTIFY changed FINAL)              // of the currency
    Q_PROPERTY(QString pointsExample READ pointsExample NOTIFY changed FINAL)
    Q_PROPERTY(QString walletExample READ walletExample NOTIFY changed FINAL)
    Q_PROPERTY(QVariant soFar READ soFar NOTIFY changed FINAL)               // {label, value}

    Q_PROPERTY(QString billAmount MEMBER m_billAmount NOTIFY changed FINAL)  // to try
    Q_PROPERTY(QString pointsHeld MEMBER m_pointsHeld NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap result READ result NOTIFY changed FINAL)          // {earned, worth, off, firstUse, redeem}; off: why no bill earns yet
public:
    using SettingsOf::SettingsOf;
    QString symbol() const;
    QString pointsExample() const;
    QString walletExample() const;
    QVariantList soFar() const;
    QVariantMap result() const;
    Q_INVOKABLE void offerHint();                                            // about the calculator, once on each device

signals:
    void hintWanted();

protected:
    void start() override;
    bool maySave() override;
    JsonObject changes() const override { return loyaltySettingsPatch(m_restaurant, settings()); }
    void tellSaved() override;
    void tellUnchanged() override {}

private:
    QString problem() const;                                                 // with what is typed
    LoyaltySettings settings() const;                                        // that are typed; the stored ones while one is wrong
    static Task<> hint(QPointer<LoyaltySettingsController> self);

    Shown<LoyaltyBoard> m_board;
    Shown<ById<Customer>> m_customers;
    QString m_billAmount = QStringLiteral("500"), m_pointsHeld;
};
