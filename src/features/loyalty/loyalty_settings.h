#pragma once
// How a restaurant rewards its guests: points earned and redeemed on bills, and a wallet that they top up.
#include "features/account/account.h"

struct LoyaltySettings {
    bool on = false;
    bool pointsOn = true;
    double earnPercent = 5;        // points for each 100 currency units of a bill
    qint64 pointValue = 100;       // paise that one point takes off
    qint64 minRedeem = 100;        // points, on one bill
    qint64 maxPercent = 100;       // of a bill, payable with points
    bool earnOnCredit = false;     // so does what goes on the customer's credit
    bool walletOn = false;
    double walletBonus = 0;        // per cent, on top of what goes into the wallet
    qint64 minTopUp = 10'000;

    static LoyaltySettings of(const Restaurant &restaurant);   // a member that can't be read has its default

    // What earns points, of a bill's total of which creditPart went on the customer's credit; their advance covered some of that.
    qint64 earningPart(qint64 total, qint64 advance, qint64 creditPart) const;
    qint64 earnedFor(qint64 amount) const;       // the points
    qint64 maxRedeemable(qint64 points, qint64 amount) const;
    qint64 bonusOn(qint64 amount) const;
    bool operator==(const LoyaltySettings &) const = default;
};

// A top-up clears what the customer owes first. Only the rest gets a bonus.
struct TopUp {
    qint64 bonus = 0, toWallet = 0;
    bool operator==(const TopUp &) const = default;
};
TopUp splitTopUp(const LoyaltySettings &settings, qint64 amount, qint64 dues);
bool canTopUp(const Restaurant &restaurant, const LoyaltySettings &settings);   // who may, also gives the bonus away

// The settings as a form holds them. Throws ValidationException with what to correct.
struct LoyaltyForm {
    bool on = false, pointsOn = true, earnOnCredit = false, walletOn = false;
    QString earnPercent, pointValue, minRedeem, maxPercent, walletBonus, minTopUp;

    static LoyaltyForm of(const LoyaltySettings &settings);
    bool operator==(const LoyaltyForm &) const = default;
};
LoyaltySettings readLoyaltySettings(const LoyaltyForm &form, const QString &symbol);

JsonObject loyaltySettingsPatch(const Restaurant &restaurant, const LoyaltySettings &settings);   // empty when nothing changes
