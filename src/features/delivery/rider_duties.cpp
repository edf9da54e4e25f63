/*
 * Switches a rider's duty on and off, keeps the number that customers may call, and books the cash
 * that is counted at the counter. Every change of a duty reads the stored record first and hands a
 * whole one to putDuty, so whatever should survive has to be carried over. The checks that throw
 * come before the first write of their method. Phone and duty meet in two places: changeDuty
 * copies the kept number into the record, and keepRidersPhone updates a duty that is already
 * running.
 */
#include "features/delivery/rider_duties.h"
#include "core/db/key_values.h"
#include "core/errors/errors.h"
#include "features/data/records.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/rider_trips.h"
#include "features/money/money_commands.h"
#include <QRegularExpression>

namespace {

const QString phoneKey = QStringLiteral("rider.phone");

std::optional<RiderDuty> storedDuty(Tx &tx, const QString &restaurantId, const QString &riderId)
{
    const JsonObject data = boardDocNow(tx, restaurantId, DocKind::riderDuty, riderId);
    return data.empty() ? std::nullopt : RiderDuty::fromJson(riderId, data);
}

std::optional<MoneyAccount> cashAccountOf(Tx &tx, const QString &restaurantId, const QString &riderId)
{
    return riderAccountOf(allRecords<MoneyAccount>(tx, restaurantId), riderId);
}

}

QString changeDuty(Tx &tx, const QString &restaurantId, const Actor &rider, bool isOn)
{
    // Only the open deliveries matter here, and these count whatever their day, so neither trip
    // nor start of the day is passed.
    const qsizetype open = riderDeliveries(deliveriesNow(tx, restaurantId), rider.id, tx.clock().now()).open();
    if (!isOn && open > 0)
        throw ValidationException(stillOpenText(open));
    const auto before = storedDuty(tx, restaurantId, rider.id);
    const auto account = cashAccountOf(tx, restaurantId, rider.id);
    const QString name = rider.name.trimmed().left(60);
    // Each call starts `since` anew. The history is carried over, and so is the earlier account
    // when none is found now, because this record replaces the stored one.
    return putDuty(tx, restaurantId, {
        .uid = rider.id,
        .onDuty = isOn,
        .name = name.isEmpty() ? QStringLiteral("Rider") : name,
        .since = tx.clock().seconds(),
        .device = installId(tx),
        .account = account ? std::optional(account->id) : before ? before->account : std::nullopt,
        .phone = ridersPhone(tx),
        .history = before ? before->history : QList<DutyHandover>(),
    });
}

std::optional<QString> ridersPhone(Tx &tx)
{
    return getValue(tx, phoneKey);
}

void keepRidersPhone(Tx &tx, const QString &restaurantId, const QString &riderId, const QString &phone)
{
    // Kept even when the rider is off duty: the next changeDuty puts it into the record.
    setValue(tx, phoneKey, phone);
    auto duty = storedDuty(tx, restaurantId, riderId);
    if (!duty || !duty->onDuty)
        return;
    duty->phone = phone;
    putDuty(tx, restaurantId, *duty);
}

QString tenDigits(const QString &phone)
{
    static const QRegularExpression others("[^0-9]");
    // "+91 98765 43210" leaves 919876543210, twelve digits that start with 91, so the last ten are
    // given. "098765 43210" leaves eleven digits and gives an empty text.
    const QString digits = QString(phone).remove(others);
    if (digits.size() == 12 && digits.startsWith("91"))
        return digits.right(10);
    return digits.size() == 10 ? digits : QString();
}

// An expected sum below zero counts as zero, and so does a negative count. Expected 50000, counted
// 48000: taken 48000, short 2000, over 0. Expected 50000, counted 53000: taken 50000, short 0,
// over 3000. `taken` must stay declared before the other two, which are worked out from it.
CashCount::CashCount(const CashWithRider &expected, qint64 counted)
    : taken(std::clamp(counted, 0LL, std::max(0LL, expected.paise))), shortBy(std::max(0LL, expected.paise) - taken), over(std::max(0LL, counted) - taken)
{
}

CashCount takeRidersCash(Tx &tx, const QString &restaurantId, const Actor &rider, const CashWithRider &expected, qint64 counted, const Actor &by)
{
    const auto account = cashAccountOf(tx, restaurantId, rider.id);
    if (!account)
        throw ValidationException(rider.name + " has no cash account yet.");
    // Compared exactly, so a payment booked between showing the sum and saving the count stops the
    // handover.
    if (account->balance != expected.paise)
        throw ValidationException("The cash with " + rider.name + " has changed meanwhile. Nothing was saved: take it again.");
    const CashCount count(expected, counted);
    // With 50000 expected and 53000 counted, a sure sum moves 50000 off the account and the 3000
    // is recorded separately below. An unsure one moves all 53000, since the rider may have been
    // paid more than this device knows.
    const qint64 offTheirAccount = count.taken + (expected.isSure ? 0 : count.over);
    if (offTheirAccount > 0)
        transfer(tx, restaurantId, account->id, QStringLiteral("cash"), offTheirAccount, "Cash from " + rider.name);
    if (count.over > 0 && expected.isSure)
        recordMoney(tx, restaurantId, QStringLiteral("cash"), count.over, QStringLiteral("Rider over · ") + rider.name);

    const qint64 now = tx.clock().seconds();
    // A rider without a stored duty gets a record here, so that the handover has a history to go
    // into.
    RiderDuty duty = storedDuty(tx, restaurantId, rider.id).value_or(RiderDuty{.uid = rider.id, .name = rider.name, .since = now});
    duty.account = duty.account ? duty.account : std::optional(account->id);
    // Added for a count of zero, too, where no money moves. It holds the sum as counted, not as
    // taken, and lastHandoverText works out short or over from that.
    duty.history << DutyHandover{.dutySince = duty.since, .handedAt = now, .expected = expected.paise, .counted = counted, .by = by};
    // Drops the oldest beyond mostHandovers. The minimum is needed because last() must not be
    // asked for more entries than there are.
    duty.history = duty.history.last(std::min(mostHandovers, duty.history.size()));
    putDuty(tx, restaurantId, duty);
    return count;
}
