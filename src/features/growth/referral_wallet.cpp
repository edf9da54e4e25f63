/*
 * Decodes the server's wallet reply and formats its amounts and dates. Wallet::fromJson() reads
 * the plain fields itself and hands rules, payouts, entries and referrals to their own fromJson().
 * List records go through recordsAt(), which skips a malformed one, while an error in the rules or
 * the open payout is not caught here and reaches the caller. The same `now` is passed all the way
 * down, so records without a time agree.
 */
#include "features/growth/referral_wallet.h"
#include "core/business_day.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include <QLocale>
#include <cmath>

namespace {

// The names stand in the order of the enum's values, so a new value needs its name at the same
// place. The same holds for the statuses below.
constexpr EnumNames<WalletEntryKind, 5> entryKinds{{"earn", "payout", "refund", "reverse", "other"}};
constexpr EnumNames<ReferralStatus, 3> statuses{{"joined", "paid", "blocked"}};

std::optional<qint64> rounded(const JsonObject &json, std::string_view key)
{
    const auto number = numberAt(json, key);
    // Fractions are rounded, so 1250.6 gives 1251. From 2^53 on a double no longer holds every
    // whole number, so such values count as missing; the limit also keeps llround() within its
    // range.
    return number && std::abs(*number) < 0x1p53 ? std::optional(std::llround(*number)) : std::nullopt;
}

qint64 amountAt(const JsonObject &json, std::string_view key)
{
    return rounded(json, key).value_or(0);
}

template <class Record>
QList<Record> recordsAt(const JsonObject &json, std::string_view key, qint64 now)
{
    return readEach(maybeList(json, key), [now](const Json &value) -> std::optional<Record> {
        const JsonObject *record = value.if_object();
        // An element that is not an object is skipped just like one that its fromJson() finds
        // malformed.
        return record ? unlessMalformed([&] { return Record::fromJson(*record, now); }) : std::nullopt;
    });
}

}

WalletRules WalletRules::fromJson(const JsonObject &json)
{
    // The fallbacks come from the member defaults in the header, so they are kept in one place:
    // without "minPayout" the limit is 50000 paise.
    const WalletRules usual;
    return {.first = maybeNumber(json, "first").value_or(usual.first),
            .renewal = maybeNumber(json, "renewal").value_or(usual.renewal),
            .holdDays = int(rounded(json, "holdDays").value_or(usual.holdDays)),
            .minPayout = rounded(json, "minPayout").value_or(usual.minPayout),
            .tdsThreshold = rounded(json, "tdsThreshold").value_or(usual.tdsThreshold)};
}

Payout Payout::fromJson(const JsonObject &json, qint64 now)
{
    // The id is the one field a payout must have; everything else has a fallback.
    return {.id = needText(json, "id"),
            .tds = amountAt(json, "tds"),
            .net = amountAt(json, "net"),
            .upi = maybeText(json, "upi").value_or(QString()),
            .status = maybeText(json, "status").value_or(QStringLiteral("requested")),
            .utr = maybeText(json, "utr"),
            .createdAt = wholeAt(json, "createdAt").value_or(now)};
}

WalletEntry WalletEntry::fromJson(const JsonObject &json, qint64 now)
{
    // The entry's own time is also the fallback for `availableAt`. An entry at 1000 without a
    // release time gets 1000, and onHold(1000) is false because the comparison is strict.
    const qint64 at = wholeAt(json, "at").value_or(now);
    return {.id = needText(json, "id"),
            .kind = entryKinds.find(maybeText(json, "kind").value_or(QString())).value_or(WalletEntryKind::Other),
            .amount = amountAt(json, "amount"),
            .name = maybeText(json, "name"),
            .note = maybeText(json, "note"),
            .at = at,
            .availableAt = wholeAt(json, "availableAt").value_or(at)};
}

Referral Referral::fromJson(const JsonObject &json, qint64 now)
{
    return {.name = maybeText(json, "name"),
            .status = statuses.find(textAt(json, "status").value_or(QString())).value_or(ReferralStatus::Joined),
            .earned = amountAt(json, "earned"),
            .at = wholeAt(json, "at").value_or(now)};
}

Wallet Wallet::fromJson(const JsonObject &json, qint64 now)
{
    // Absent or null rules mean the defaults. Any other value goes to needObject(), so a wrong
    // type is not quietly replaced by them.
    const Json *rules = memberOf(json, "rules");
    const JsonObject *openPayout = objectAt(json, "openPayout"), *referrer = objectAt(json, "referredBy");
    // A permission is given only by the JSON value true; if the field is missing, it stays off.
    const auto isTrue = [&json](std::string_view key) { const Json *value = memberOf(json, key); return value && *value == true; };
    Wallet wallet{.code = maybeText(json, "code").value_or(QString()),
                  .rules = rules && !rules->is_null() ? WalletRules::fromJson(needObject(json, "rules")) : WalletRules(),
                  .available = amountAt(json, "available"),
                  .held = amountAt(json, "held"),
                  .earned = amountAt(json, "earned"),
                  .fyPaid = amountAt(json, "fyPaid"),
                  .upi = maybeText(json, "upi"),
                  .pan = maybeText(json, "pan"),
                  .canWithdraw = isTrue("canWithdraw"),
                  .canAddCode = isTrue("canAddCode"),
                  .history = recordsAt<WalletEntry>(json, "history", now),
                  .referrals = recordsAt<Referral>(json, "referrals", now),
                  .payouts = recordsAt<Payout>(json, "payouts", now)};
    if (openPayout)
        wallet.openPayout = Payout::fromJson(*openPayout, now);
    if (referrer)
        wallet.referredBy = Referrer{.code = maybeText(*referrer, "code").value_or(QString()), .name = maybeText(*referrer, "name")};
    return wallet;
}

QString walletMoney(qint64 paise, bool isSigned)
{
    // The plus is added only on request and only above 0, so zero stays bare: 7550 signed gives
    // "+₹75.50".
    return (isSigned && paise > 0 ? QStringLiteral("+") : QString()) + inr(paise, QStringLiteral("₹"));
}

QString walletDate(qint64 time, const QDate &today)
{
    // The day is taken in the device's time zone. The year appears only if it differs from
    // today's, and the C locale keeps the month names English on every device.
    const QDate date = QDateTime::fromMSecsSinceEpoch(time).date();
    return date.year() == today.year() ? shortDate(date) : QLocale::c().toString(date, u"d MMM yyyy");
}
