/*
 * Turns loyalty settings and amounts in paise into the sentences that explain points and the
 * wallet. The sums on earning, redeeming and bonuses come from LoyaltySettings and splitTopUp, so
 * the text quotes what those calculate. pointsCalc puts its answer together from redeem and
 * firstUse, which get a copy of the settings with points switched on, so the numbers can be tried
 * beforehand. Functions that return an optional give nothing where there is nothing to explain.
 */
#include "features/loyalty/loyalty_texts.h"
#include "core/money/money.h"

namespace {

QString firstUse(const LoyaltySettings &settings, const QString &symbol)
{
    if (settings.minRedeem <= 0)
        return "Points can be used from the first one.";
    // A zero rate never reaches the minimum, so it is answered before it gets into the share
    // below.
    if (settings.earnPercent == 0)
        return "Bills earn nothing at 0 points per " + symbol + "100.";
    // Works back from points to a bill: at 5 points per 100 units, which are 10'000 paise, 100
    // points take 200'000 paise.
    qint64 spend = fullShareOf(settings.minRedeem, 10'000, settings.earnPercent);
    // Rounding may leave that bill short of the minimum, so it is checked with earnedFor and
    // raised by one paisa.
    if (settings.earnedFor(spend) < settings.minRedeem)
        ++spend;
    return "Spend " + formatPaise(spend, symbol) + " to earn " + QString::number(settings.minRedeem) + " points.";
}

QString redeem(const LoyaltySettings &settings, const QString &symbol, qint64 billPaise, qint64 pointsHeld)
{
    if (pointsHeld <= 0)
        return "Enter the points a customer has.";
    if (billPaise <= 0)
        return "Enter a bill amount.";
    const qint64 usable = settings.maxRedeemable(pointsHeld, billPaise);
    const QString fewest = QString::number(settings.minRedeem) + " points.";
    // Two causes end here: too few points held, or enough of them on a bill that can't take the
    // minimum.
    if (usable == 0)
        return (pointsHeld < settings.minRedeem ? "Needs at least " : "This bill is too small to use ") + fewest;
    // If 200 points are usable at 100 paise each, 20'000 paise come off, and a bill of 50'000
    // leaves 30'000 to pay.
    const qint64 off = usable * settings.pointValue;
    return QString::number(usable) + " points take " + formatPaise(off, symbol) + " off. The customer pays " + formatPaise(billPaise - off, symbol) + '.';
}

}

PointsCalc pointsCalc(const LoyaltySettings &settings, const QString &symbol, qint64 billPaise, qint64 pointsHeld)
{
    LoyaltySettings active = settings;
    // Only the copy is switched on; offNote below still reads the real switches.
    active.on = active.pointsOn = true;
    const qint64 earned = active.earnedFor(billPaise), worth = earned * settings.pointValue;
    // A bill of 50'000 paise that earns 25 points of 100 paise gives back 2'500, shown as 5%. A
    // share that isn't whole gets one decimal, and without a bill nothing is divided by zero.
    const double back = billPaise > 0 ? double(worth) * 100 / double(billPaise) : 0;
    return {
        .earned = earned,
        .earnedText = QString::number(earned) + (earned == 1 ? " point" : " points"),
        .worthText = "Worth " + formatPaise(worth, symbol) + " · " + QString::number(back, 'f', back == std::trunc(back) ? 0 : 1) + "% back",
        .offNote = !settings.on        ? std::optional<QString>("Loyalty is off, so no bill earns yet.")
                 : !settings.pointsOn ? std::optional<QString>("Points are off, so no bill earns yet.")
                                      : std::nullopt,
        .redeemText = redeem(active, symbol, billPaise, pointsHeld),
        .firstUseText = firstUse(active, symbol),
    };
}

std::optional<QString> pointsExample(const LoyaltySettings &settings, const QString &symbol)
{
    if (!settings.pointsOn)
        return std::nullopt;
    LoyaltySettings active = settings;
    active.on = true;
    return "A " + formatPaise(50'000, symbol) + " bill earns " + QString::number(active.earnedFor(50'000)) + " points. "
        + QString::number(settings.minRedeem) + " points take " + formatPaise(settings.minRedeem * settings.pointValue, symbol) + " off a bill.";
}

std::optional<QString> walletExample(const LoyaltySettings &settings, const QString &symbol)
{
    if (!settings.walletOn)
        return std::nullopt;
    const QString wallet = "The wallet is the customer's advance on their credit balance.";
    if (settings.walletBonus == 0)
        return wallet;
    const qint64 paid = 100'000;
    return "Pay " + formatPaise(paid, symbol) + ", get " + formatPaise(paid + settings.bonusOn(paid), symbol) + " in the wallet. " + wallet;
}

std::optional<QString> topUpIntro(const QString &name, qint64 dues, const QString &symbol)
{
    if (dues < 1)
        return std::nullopt;
    return name + " owes " + formatPaise(dues, symbol) + " on credit. A top-up clears that first; the rest goes into the wallet.";
}

std::optional<QString> topUpHelp(const LoyaltySettings &settings, qint64 amount, qint64 dues, const QString &symbol)
{
    if (amount < 1)
        return std::nullopt;
    // With 50'000 paid, 20'000 owed and a bonus of 10%, 30'000 go into the wallet with 3'000 on
    // top, and the text says 33'000.
    const TopUp split = splitTopUp(settings, amount, dues);
    if (split.toWallet == 0)
        return "All of it goes to the dues. The wallet stays at " + formatPaise(0, symbol) + '.';
    const QString clears = dues > 0 ? formatPaise(dues, symbol) + " clears the dues. " : QString();
    const QString bonus = split.bonus > 0 ? " (" + formatPaise(split.bonus, symbol) + " bonus)" : QString();
    return clears + "Wallet gets " + formatPaise(split.toWallet + split.bonus, symbol) + bonus + '.';
}

std::optional<QString> topUpError(std::optional<qint64> amount, qint64 minTopUp, const QString &symbol)
{
    // The check above zero matters when the minimum is 0: an amount of 0 would pass otherwise.
    if (amount && *amount > 0 && *amount >= minTopUp)
        return std::nullopt;
    return minTopUp <= 1 ? "Enter an amount" : "At least " + formatPaise(minTopUp, symbol);
}

QString topUpDone(const TopUp &result, qint64 amount, const QString &symbol)
{
    return result.toWallet != 0 ? "Wallet topped up by " + formatPaise(result.toWallet + result.bonus, symbol)
                                : formatPaise(amount, symbol) + " paid towards the dues";
}
