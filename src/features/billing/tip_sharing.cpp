/*
 * Adds up tips, shares the pool and sets payouts against what staff earned. summarizeTips takes
 * settled bills, books split tips to their staff and collects pooled ones by business day; each
 * day's sum then goes through splitPool with the team that teamOn gives for that day. tipBalances
 * subtracts payouts from this summary. countWiderPayouts corrects those balances for payouts that
 * reach beyond the period, so it has to run after tipBalances and with the same days.
 */
#include "features/billing/tip_sharing.h"
#include <algorithm>

namespace {

int pointsOf(const TeamMember &member, const QHash<QString, int> &points)
{
    // An entry in the points wins over the role, even when it is 0: an owner with 2 takes part,
    // and a waiter with 0 does not.
    return points.value(member.id, member.role == u"owner" ? 0 : 1);
}

}

QMap<QString, qint64> splitPool(qint64 amount, const QList<TeamMember> &team, const QHash<QString, int> &points)
{
    struct Part {
        QString id;
        qint64 share, rest;
    };
    qint64 all = 0;
    for (const TeamMember &member : team)
        all += pointsOf(member, points);
    // Also keeps the divisions below from dividing by zero. The caller sees an empty map and can
    // treat the amount as not shared.
    if (all == 0 || amount <= 0)
        return {};
    std::vector<Part> parts;
    qint64 missing = amount;
    for (const TeamMember &member : team) {
        const qint64 own = pointsOf(member, points);
        if (own == 0)
            continue;
        // Rounded down, with the remainder kept to decide who gets the leftover units. 1000 with
        // points 2 and 1 gives 666 with rest 2, and 333 with rest 1, so 1 is still missing.
        parts.push_back({member.id, amount * own / all, amount * own % all});
        missing -= parts.back().share;
    }
    // Largest remainder first. Equal remainders go by id, so that the same input gives the same
    // shares whatever the order of the team.
    std::ranges::sort(parts, [](const Part &a, const Part &b) { return a.rest != b.rest ? a.rest > b.rest : a.id < b.id; });
    QMap<QString, qint64> shares;
    // The first parts get one more each until nothing is missing: 666 becomes 667 in the example,
    // 333 stays. Fewer units are missing than there are parts, as each remainder is less than one
    // unit, so the shares add up to the amount.
    for (const Part &part : parts)
        shares[part.id] = part.share + (missing-- > 0 ? 1 : 0);
    return shares;
}

// To somebody who has left, for days on which they were paid more than the tips of their own: they shared the pool.
static bool isOfPool(const Expense &payout, const QList<TeamMember> &team, const QList<Bill> &bills, const QList<Expense> &expenses)
{
    // The order matters: tipStaff and tipDays are dereferenced only once the checks before them
    // have passed.
    if (!payout.isTipPayout() || payout.cancelled || !payout.tipDays || std::ranges::find(team, payout.tipStaff->id, &TeamMember::id) != team.end())
        return false;
    const auto [first, last] = *payout.tipDays;
    // Counts all payouts to this person that lie within the days of this one, since several may
    // have paid for the same tips. With 300 and 200 paid and 400 of own tips, 100 is left that can
    // only have come from the pool.
    qint64 beyondOwn = 0;
    for (const Expense &part : expenses)
        if (part.isTipPayout() && !part.cancelled && part.tipStaff->id == payout.tipStaff->id && part.tipDays && part.tipDays->first >= first && part.tipDays->second <= last)
            beyondOwn += part.amount;
    for (const Bill &bill : bills)
        if (bill.tip && bill.isSettled() && bill.businessDay >= first && bill.businessDay <= last)
            for (const BillTip::Share &share : bill.tip->split)
                beyondOwn -= share.id == payout.tipStaff->id ? share.amount : 0;
    return beyondOwn > 0;
}

static QList<TeamMember> teamOn(qint64 day, QList<TeamMember> team, const QList<Expense> &poolPayouts)
{
    // The payouts have passed isOfPool, which is why tipDays needs no check. The search in the
    // growing team keeps somebody with two payouts for the day from being added twice. Without a
    // role they get one point, unless the points say otherwise.
    for (const Expense &payout : poolPayouts)
        if (payout.tipDays->first <= day && payout.tipDays->second >= day && std::ranges::find(team, payout.tipStaff->id, &TeamMember::id) == team.end())
            team.append({.id = payout.tipStaff->id, .name = payout.tipStaff->name, .role = {}});
    return team;
}

TipsSummary summarizeTips(const QList<Bill> &bills, const QHash<QString, int> &points, const QList<TeamMember> &team, const QList<Expense> &expenses)
{
    TipsSummary tips;
    for (const TeamMember &member : team)
        tips.names[member.id] = member.name;
    QMap<QString, qint64> direct, pool;
    QMap<qint64, qint64> pooledOn;           // by business day
    for (const Bill &bill : bills) {
        if (!bill.tip || !bill.isSettled())
            continue;
        ++tips.bills;
        tips.total += bill.tip->amount;
        tips.byAccount[bill.tip->account.value_or(QString())] += bill.tip->amount;
        if (bill.tip->pooled())
            pooledOn[bill.businessDay] += bill.tip->amount;
        for (const BillTip::Share &share : bill.tip->split) {
            direct[share.id] += share.amount;
            // The current team was entered first, so its present name wins over the one saved on
            // the bill; the saved one serves those who have left.
            if (!tips.names.contains(share.id))
                tips.names[share.id] = share.name;
        }
    }
    QList<Expense> poolPayouts;
    // With no team at all, people who left must not become the only ones to share the pool, so
    // nobody is added and the pool stays unsplit.
    std::ranges::copy_if(expenses, std::back_inserter(poolPayouts), [&](const Expense &payout) { return !team.isEmpty() && isOfPool(payout, team, bills, expenses); });
    for (const auto &[day, amount] : pooledOn.asKeyValueRange()) {
        tips.pooled += amount;
        // The whole day counts as unsplit first, and each share handed out is taken off again.
        // What remains are the days on which nobody had points.
        tips.unsplit += amount;
        for (const auto &[id, share] : splitPool(amount, teamOn(day, team, poolPayouts), points).asKeyValueRange()) {
            pool[id] += share;
            tips.unsplit -= share;
        }
    }

    // Joins both maps by id, so somebody with only own tips or only a part of the pool gets 0 for
    // the other.
    QMap<QString, TipsSummary::Person> people;
    for (const auto &[id, amount] : direct.asKeyValueRange())
        people[id].direct = amount;
    for (const auto &[id, amount] : pool.asKeyValueRange())
        people[id].pool = amount;
    for (const auto &[id, person] : people.asKeyValueRange())
        tips.people.append({id, tips.names.value(id), person.direct, person.pool});
    std::ranges::sort(tips.people, [](const auto &a, const auto &b) {
        const qint64 ofA = a.direct + a.pool, ofB = b.direct + b.pool;
        return ofA != ofB ? ofA > ofB : a.name < b.name;
    });
    return tips;
}

static void sortByDue(QList<TipBalance> &balances)
{
    std::ranges::sort(balances, [](const TipBalance &a, const TipBalance &b) { return a.due() != b.due() ? a.due() > b.due() : a.name < b.name; });
}

QList<TipBalance> tipBalances(const TipsSummary &tips, const QList<Expense> &expenses, int firstDay, int lastDay)
{
    QList<TipBalance> balances;
    for (const TipsSummary::Person &person : tips.people)
        balances.append({person.id, person.name, person.direct, person.pool});
    for (const Expense &payout : expenses) {
        // A payout that names no days counts for the day it was made on.
        const auto [first, last] = payout.tipDays.value_or(std::pair(payout.day, payout.day));
        if (!payout.isTipPayout() || payout.cancelled || first < firstDay || last > lastDay)
            continue;
        const Actor &staff = *payout.tipStaff;
        auto balance = std::ranges::find(balances, staff.id, &TipBalance::id);
        // Somebody who was paid but earned nothing in these days gets a balance too, with a due
        // below 0.
        if (balance == balances.end())
            balance = balances.insert(balances.end(), {staff.id, tips.names.value(staff.id)});
        // Somebody who left and only shared the pool has no name in the summary, so the payout
        // provides it.
        if (balance->name.isEmpty())
            balance->name = staff.name;
        balance->paid += payout.amount;
    }
    sortByDue(balances);
    return balances;
}

static bool isWider(const Expense &payout, const std::pair<int, int> &days)
{
    const auto [first, last] = payout.tipDays.value_or(std::pair(payout.day, payout.day));
    // Overlaps the days and also sticks out of them. A payout without tipDays covers a single day
    // and can't do both, so callers may dereference tipDays after this.
    return payout.isTipPayout() && !payout.cancelled && first <= days.second && last >= days.first && (first < days.first || last > days.second);
}

std::pair<int, int> daysPaidWith(const QList<Expense> &expenses, int firstDay, int lastDay, const QString &staffId)
{
    std::pair days(firstDay, lastDay);
    const auto reachesOut = [&](const Expense &payout) { return isWider(payout, days) && (staffId.isEmpty() || payout.tipStaff->id == staffId); };
    // Starts over after each widening, as the new days may touch further payouts: 10 to 12 with a
    // payout for 12 to 15 becomes 10 to 15, and then one for 15 to 20 makes it 10 to 20. It ends
    // because a payout within the days no longer matches.
    for (auto wider = std::ranges::find_if(expenses, reachesOut); wider != expenses.end(); wider = std::ranges::find_if(expenses, reachesOut))
        days = {std::min(days.first, wider->tipDays->first), std::max(days.second, wider->tipDays->second)};
    return days;
}

void countWiderPayouts(QList<TipBalance> &balances, const QList<Expense> &expenses, int firstDay, int lastDay, const TipsOfDays &tipsOf)
{
    for (TipBalance &balance : balances) {
        const std::pair days = daysPaidWith(expenses, firstDay, lastDay, balance.id);
        // The other days are asked for only if something is still due and a payout to this person
        // reaches out of the period.
        const auto tips = balance.due() > 0 && days != std::pair(firstDay, lastDay) ? tipsOf(days.first, days.second) : std::nullopt;
        if (!tips)
            continue;
        const QList<TipBalance> all = tipBalances(*tips, expenses, days.first, days.second);
        const auto whole = std::ranges::find(all, balance.id, &TipBalance::id);
        // Lowers what is due to what is due over the wider days, and never raises it. With 500 due
        // here and 200 there, paid grows by 300; with 800 there it stays as it is, and with -100
        // there nothing remains due.
        balance.paid += std::max(balance.due() - std::max(whole->due(), 0LL), 0LL);
    }
    sortByDue(balances);
}
