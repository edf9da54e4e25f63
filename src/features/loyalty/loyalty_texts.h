#pragma once
// The sentences that explain points and the wallet: on the settings pages, in the calculator and when topping up.
#include "features/loyalty/loyalty_settings.h"

// What a bill earns and what held points take off it, also while loyalty is still off.
struct PointsCalc {
    qint64 earned = 0;
    QString earnedText, worthText;
    std::optional<QString> offNote = {};
    QString redeemText, firstUseText;
};
PointsCalc pointsCalc(const LoyaltySettings &settings, const QString &symbol, qint64 billPaise, qint64 pointsHeld);

std::optional<QString> pointsExample(const LoyaltySettings &settings, const QString &symbol);
std::optional<QString> walletExample(const LoyaltySettings &settings, const QString &symbol);

std::optional<QString> topUpIntro(const QString &name, qint64 dues, const QString &symbol);
std::optional<QString> topUpHelp(const LoyaltySettings &settings, qint64 amount, qint64 dues, const QString &symbol);
std::optional<QString> topUpError(std::optional<qint64> amount, qint64 minTopUp, const QString &symbol);
QString topUpDone(const TopUp &result, qint64 amount, const QString &symbol);
