/*
 * Keeps a money account for the cash of each rider. riderAccountsOf picks one account per rider,
 * and riderAccountOf looks up a single rider through it, so both follow the same choice.
 * ensureRiderAccounts uses that lookup to find riders without an account and creates theirs within
 * the caller's transaction.
 */
#include "features/delivery/rider_accounts.h"
#include "core/db/docs.h"
#include "core/ids.h"
#include "features/account/account.h"
#include "features/data/records.h"
#include "features/money/money_commands.h"
#include "features/staff/staff_list.h"

RiderAccounts riderAccountsOf(const ById<MoneyAccount> &accounts)
{
    // Pairs compare from the left and true is greater than false: an active account "a" beats an
    // archived "z", and between two active ones "z" wins.
    const auto rank = [](const MoneyAccount &account) { return std::pair(!account.archived, account.id); };
    RiderAccounts ofRiders;
    for (const MoneyAccount &account : accounts.all()) {
        // Deleted accounts and those without a user don't count, so a rider who has no others is
        // missing from the result.
        if (account.kind != AccountKind::Rider || account.deleted || !account.user || account.user->isEmpty())
            continue;
        const auto known = ofRiders.constFind(*account.user);
        if (known == ofRiders.constEnd() || rank(*known) < rank(account))
            ofRiders[*account.user] = account;
    }
    return ofRiders;
}

std::optional<MoneyAccount> riderAccountOf(const ById<MoneyAccount> &accounts, const QString &riderId)
{
    const RiderAccounts ofRiders = riderAccountsOf(accounts);
    const auto found = ofRiders.constFind(riderId);
    return found == ofRiders.constEnd() ? std::nullopt : std::optional(*found);
}

QList<Actor> ridersAmong(const std::vector<StaffMember> &staff)
{
    QList<Actor> riders;
    for (const StaffMember &member : staff)
        if (member.effectivePerms().contains(QStringLiteral("deliver")))
            riders.append({member.id, member.name});
    return riders;
}

void ensureRiderAccounts(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QList<Actor> &riders)
{
    if (!restaurant.isOwner())
        return;
    for (const Actor &rider : riders) {
        // An archived account is enough to skip the rider; a deleted one isn't.
        if (rider.id.isEmpty() || riderAccountOf(allRecords<MoneyAccount>(tx, restaurantId), rider.id))
            continue;
        const QString account = idOf("rider:" + rider.id);           // two devices that hear of somebody new at once make one
        // The name is cut to 30 characters after trimming, and a blank one becomes "rider".
        const QString name = rider.name.trimmed().isEmpty() ? QStringLiteral("rider") : rider.name.trimmed().left(30);
        const MoneyAccount made{.id = account, .kind = AccountKind::Rider, .name = "Cash with " + name, .user = rider.id};
        // The id is derived from the rider, so a deleted account still holds it, though the lookup
        // above passed it over. Saving directly is kept for an id that no record has yet.
        if (getDoc(tx, restaurantId, RecordKind<MoneyAccount>::name, account))
            addAccount(tx, restaurantId, made, 0);   // that one was deleted
        else
            saveAccount(tx, restaurantId, made);
    }
}
