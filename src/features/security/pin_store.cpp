/*
 * Keeps the PIN, its policy and the count of wrong tries as key-value pairs, inside a transaction
 * the caller provides. A right PIN clears the count and the wait, a wrong one raises the count,
 * and from the fifth on each sets a longer wait. checkPin() doesn't look at a running wait itself,
 * so callers have to ask storedPinWait() first.
 */
#include "features/security/pin_store.h"
#include "core/db/key_values.h"
#include <QCryptographicHash>

namespace {

const QString hashKey = QStringLiteral("lock.hash"), saltKey = QStringLiteral("lock.salt"), lengthKey = QStringLiteral("lock.len"),
              onKey = QStringLiteral("lock.on"), afterKey = QStringLiteral("lock.after"), actionsKey = QStringLiteral("lock.acts"),
              failsKey = QStringLiteral("lock.fails"), untilKey = QStringLiteral("lock.until");
constexpr qint64 longestWait = 900'000;

// The stored hash depends on this exact text, its order and separators included; after any change
// to it, a PIN already stored would no longer match.
QString hashOf(const QString &salt, const QString &pin)
{
    return QString::fromLatin1(QCryptographicHash::hash(("rizevazu-seal:" + salt + ':' + pin).toUtf8(), QCryptographicHash::Sha256).toHex());
}

bool matches(Tx &tx, const QString &pin)
{
    const auto salt = getValue(tx, saltKey), hash = getValue(tx, hashKey);
    return salt && hash && hashOf(*salt, pin) == *hash;
}

void forgetFails(Tx &tx)
{
    setValue(tx, failsKey, {});
    setValue(tx, untilKey, {});
}

void rememberRight(Tx &tx, const QString &pin)
{
    forgetFails(tx);
    // Writing the length at every right PIN also fills it in where it was missing, so pinLength()
    // can answer from then on.
    setValue(tx, lengthKey, QString::number(pin.size()));
}

}

bool isPin(const QString &digits)
{
    // The comparison is with 0 to 9 and not QChar::isDigit(), which would let digits of other
    // scripts through.
    return digits.size() >= 4 && digits.size() <= 6 && std::ranges::all_of(digits, [](QChar c) { return c >= u'0' && c <= u'9'; });
}

bool isWeakPin(const QString &digits)
{
    // "7777" is as long as its first digit is frequent; "2345" and "8765" are pieces of the two
    // rows. "1357" is none of these and passes.
    return digits.count(digits.left(1)) == digits.size() || QStringLiteral("0123456789").contains(digits) || QStringLiteral("9876543210").contains(digits);
}

PinPolicy storedPinPolicy(Tx &tx)
{
    return {.isSet = getValue(tx, hashKey).has_value(), .appLock = getValue(tx, onKey) == u"1", .lockAfter = lockAfterFrom(getValue(tx, afterKey)),
            .actions = PinPolicy::decode(getValue(tx, actionsKey))};
}

void storePinPolicy(Tx &tx, const PinPolicy &policy)
{
    setValue(tx, onKey, policy.appLock ? std::optional(QStringLiteral("1")) : std::nullopt);
    setValue(tx, afterKey, QString::number(secondsOf(policy.lockAfter)));
    setValue(tx, actionsKey, PinPolicy::encode(policy.actions));
}

void storePin(Tx &tx, qint64 now, const QString &pin)
{
    // This has to be read before the hash is written below. A later change of the PIN leaves the
    // lock switched on or off as it was.
    const bool isFirst = !getValue(tx, hashKey);
    const QString salt = QString::number(now * 1000);
    setValue(tx, saltKey, salt);
    setValue(tx, hashKey, hashOf(salt, pin));
    rememberRight(tx, pin);
    if (isFirst)
        setValue(tx, onKey, QStringLiteral("1"));
}

void removePin(Tx &tx)
{
    for (const QString &key : {hashKey, saltKey, onKey, afterKey, actionsKey, failsKey, untilKey, lengthKey})
        setValue(tx, key, {});
}

std::optional<int> pinLength(Tx &tx)
{
    const int length = getValue(tx, lengthKey).value_or(QString()).toInt();
    return length >= 4 && length <= 6 ? std::optional(length) : std::nullopt;
}

qint64 storedPinWait(Tx &tx, qint64 now)
{
    // A wait of 30,000 ms asked about after 10,000 has 20,000 left. One that is over, missing or
    // unreadable gives 0, and a clock set back by an hour can't stretch it beyond 900,000.
    return std::clamp(getValue(tx, untilKey).value_or(QString()).toLongLong() - now, 0LL, longestWait);
}

bool pinMatchesQuietly(Tx &tx, const QString &pin)
{
    const bool isRight = matches(tx, pin);
    if (isRight)
        rememberRight(tx, pin);
    return isRight;
}

PinCheck checkPin(Tx &tx, qint64 now, const QString &pin)
{
    return pinMatchesQuietly(tx, pin) ? PinCheck{.result = PinCheck::Right} : countWrongPin(tx, now);
}

PinCheck countWrongPin(Tx &tx, qint64 now)
{
    // A missing or unreadable count starts at 0 and a negative one is raised to it, which keeps
    // the index into the waits below from falling under 0.
    const qint64 fails = std::max(0LL, getValue(tx, failsKey).value_or(QString()).toLongLong()) + 1;
    setValue(tx, failsKey, QString::number(fails));
    if (fails < 5)
        return {.result = PinCheck::Wrong, .triesLeft = int(5 - fails)};
    static constexpr qint64 waits[] = {30'000, 60'000, 300'000, longestWait};
    // The fifth wrong PIN costs 30 seconds, the sixth 60, the seventh 300, the eighth and later
    // ones 900. The end of a wait doesn't reset the count, so the next miss costs more.
    const qint64 wait = waits[std::min(fails, 8LL) - 5];
    setValue(tx, untilKey, QString::number(now + wait));
    return {.result = PinCheck::Wrong, .wait = wait};
}
