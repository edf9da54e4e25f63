/*
 * Holds the rules of points and wallet: how settings are read, checked and saved, and what follows
 * from them for a sum of money. Stored values come in through LoyaltySettings::of, which replaces
 * unusable ones by the defaults. Typed ones go from LoyaltyForm through readLoyaltySettings, which
 * throws instead, and then to loyaltySettingsPatch, which gives just the differences to store.
 * Both ways share the same ranges. Money is in paise throughout.
 */
#include "features/loyalty/loyalty_settings.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include <algorithm>

namespace {

// The same for the stored settings and for typed ones.
struct Range {
    // Both ends belong to the range.
    double least, most;
    bool holds(double value) const { return value >= least && value <= most; }
};
// Point values and top-ups are in paise, so the smallest top-up of 100 is 1 in the restaurant's
// currency. A point is worth at least 1, as maxRedeemable() divides by it.
constexpr Range percents{0, 100}, pointValues{1, 100'000}, redeemablePoints{0, 1'000'000}, billPercents{1, 100}, topUps{100, 10'000'000};

// A missing number and one out of range are treated alike: the default takes its place and nothing
// is thrown.
double readAt(const JsonObject &json, std::string_view key, Range range, double otherwise)
{
    const auto value = numberAt(json, key);
    return value && range.holds(*value) ? *value : otherwise;
}

double checked(std::optional<double> value, Range range, const QString &problem)
{
    if (!value || !range.holds(*value))
        throw ValidationException(problem);
    return *value;
}

std::optional<double> number(const QString &text)
{
    bool isNumber = false;
    const double value = text.trimmed().toDouble(&isNumber);
    return isNumber ? std::optional(value) : std::nullopt;
}

// Text such as "1.5" gives no value here, so it is refused and not rounded. The result is a double
// only to fit checked().
std::optional<double> whole(const QString &text)
{
    bool isNumber = false;
    const int value = text.trimmed().toInt(&isNumber);
    return isNumber ? std::optional<double>(value) : std::nullopt;
}

}

LoyaltySettings LoyaltySettings::of(const Restaurant &restaurant)
{
    // Most keys hold the setting as it is, but "np" holds the opposite of pointsOn: without it,
    // points are on.
    const JsonObject &json = groupAt(restaurant.settings, "ly");
    const LoyaltySettings usual;
    return {
        .on = flagAt(json, "on"),
        .pointsOn = !flagAt(json, "np"),
        .earnPercent = readAt(json, "ep", percents, usual.earnPercent),
        .pointValue = qint64(readAt(json, "pv", pointValues, double(usual.pointValue))),
        .minRedeem = qint64(readAt(json, "mr", redeemablePoints, double(usual.minRedeem))),
        .maxPercent = qint64(readAt(json, "mx", billPercents, double(usual.maxPercent))),
        .earnOnCredit = flagAt(json, "ec"),
        .walletOn = flagAt(json, "wo"),
        .walletBonus = readAt(json, "wb", percents, usual.walletBonus),
        .minTopUp = qint64(readAt(json, "wm", topUps, double(usual.minTopUp))),
    };
}

qint64 LoyaltySettings::earningPart(qint64 total, qint64 advance, qint64 creditPart) const
{
    // What the advance covers isn't owed. With a total of 10000, a credit part of 3000 and an
    // advance of 1000, 2000 are owed and 8000 earn points. With earnOnCredit the whole 10000 do.
    const qint64 owed = earnOnCredit ? 0 : std::max(0LL, creditPart - std::max(0LL, advance));
    return std::max(0LL, total - owed);
}

qint64 LoyaltySettings::earnedFor(qint64 amount) const
{
    // The percentage is points per 100 of the currency, which is 10000 paise: at 5, a sum of 20000
    // paise earns 10 points.
    return on && pointsOn ? fullShareOf(std::max(0LL, amount), earnPercent, 10'000) : 0;
}

qint64 LoyaltySettings::maxRedeemable(qint64 points, qint64 amount) const
{
    if (!on || !pointsOn || points <= 0 || amount <= 0)
        return 0;
    // The bill's share is turned into points here. Of 50000 paise, 50% is 25000, which is 250
    // points at 100 paise each; a customer with 120 can use 120.
    const qint64 most = std::min(points, fullShareOf(amount, double(maxPercent), 100.0 * double(pointValue)));
    // Below the minimum nothing can be redeemed, even if the bill itself is what limits the
    // number.
    return most < minRedeem ? 0 : most;
}

qint64 LoyaltySettings::bonusOn(qint64 amount) const
{
    return percentOf(amount, walletBonus);
}

TopUp splitTopUp(const LoyaltySettings &settings, qint64 amount, qint64 dues)
{
    // Dues are paid first, and only the rest reaches the wallet and earns a bonus. Of 50000 with
    // 20000 due, 30000 go there. If the dues take it all, both results are 0.
    const qint64 toWallet = std::max(0LL, amount - std::max(0LL, dues));
    return {.bonus = settings.bonusOn(toWallet), .toWallet = toWallet};
}

bool canTopUp(const Restaurant &restaurant, const LoyaltySettings &settings)
{
    // Tries the bonus on 10000 paise. If there is one, collecting isn't enough: the person must
    // also be able to see the accounts.
    return restaurant.canCollectFromCustomers() && (restaurant.canSeeAccounts() || settings.bonusOn(10'000) == 0);
}

LoyaltyForm LoyaltyForm::of(const LoyaltySettings &settings)
{
    return {.on = settings.on,
            .pointsOn = settings.pointsOn,
            .earnOnCredit = settings.earnOnCredit,
            .walletOn = settings.walletOn,
            .earnPercent = numberText(settings.earnPercent),
            .pointValue = paiseText(settings.pointValue),
            .minRedeem = QString::number(settings.minRedeem),
            .maxPercent = QString::number(settings.maxPercent),
            .walletBonus = numberText(settings.walletBonus),
            .minTopUp = paiseText(settings.minTopUp)};
}

// A braced list is evaluated from first to last, so with several wrong fields the topmost gives
// the message.
LoyaltySettings readLoyaltySettings(const LoyaltyForm &form, const QString &symbol)
{
    // An empty bonus means 0, whereas the other number fields must be filled in.
    const QString bonus = form.walletBonus.trimmed();
    return {   // checked in this order
        .on = form.on,
        .pointsOn = form.pointsOn,
        .earnPercent = checked(number(form.earnPercent), percents, "Points per " + symbol + "100 must be 0 to 100."),
        .pointValue = qint64(checked(parsePaise(form.pointValue), pointValues, "Enter what one point is worth.")),
        .minRedeem = qint64(checked(whole(form.minRedeem), redeemablePoints, "Enter the fewest points redeemable.")),
        .maxPercent = qint64(checked(whole(form.maxPercent), billPercents, "The most of a bill payable with points is 1 to 100%.")),
        .earnOnCredit = form.earnOnCredit,
        .walletOn = form.walletOn,
        .walletBonus = checked(bonus.isEmpty() ? 0 : number(bonus), percents, "The top-up bonus must be 0 to 100%."),
        .minTopUp = qint64(checked(parsePaise(form.minTopUp), topUps, "Enter the smallest top-up (at least " + symbol + "1).")),
    };
}

JsonObject loyaltySettingsPatch(const Restaurant &restaurant, const LoyaltySettings &settings)
{
    const JsonObject &stored = groupAt(restaurant.settings, "ly");
    JsonObject patch;
    // Adds a key only if it changes something. A value back at its default becomes null if the key
    // is stored, and is left out if it isn't. Any other value is added when it differs from the
    // stored number or there is none.
    const auto put = [&](std::string_view key, double value, double usual) {   // what is as usual isn't stored
        const Json next = value == usual ? Json() : wholeOrReal(value);
        const Json *now = memberOf(stored, key);
        if (next.is_null() ? now != nullptr : numberAt(stored, key) != value)
            patch["ly." + std::string(key)] = next;
    };
    const LoyaltySettings usual;
    // Switches pass as 0 or 1, with 0 as the usual value. That is why "np" is turned round: points
    // being on then needs no entry.
    put("on", settings.on, 0);
    put("np", !settings.pointsOn, 0);
    put("ep", settings.earnPercent, usual.earnPercent);
    put("pv", double(settings.pointValue), double(usual.pointValue));
    put("mr", double(settings.minRedeem), double(usual.minRedeem));
    put("mx", double(settings.maxPercent), double(usual.maxPercent));
    put("ec", settings.earnOnCredit, 0);
    put("wo", settings.walletOn, 0);
    put("wb", settings.walletBonus, usual.walletBonus);
    put("wm", double(settings.minTopUp), double(usual.minTopUp));
    return patch;
}
