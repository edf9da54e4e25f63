/*
 * Keeps a wallet for each owner who shares a code, and the agents' codes. The table stores only
 * what happened and the payment details; walletOf() works out the amounts and permissions from
 * that on each read. takeCode() and askForPayout() decide by that computed wallet, change the
 * stored one and answer with a newly computed one. All three need a person who owns a restaurant,
 * as value() throws when there is none.
 */
#include "cloud/store/referrals.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/growth/referral_wallet.h"

namespace cloud {

namespace {

const Tables tables("CREATE TABLE IF NOT EXISTS wallets (person_id TEXT PRIMARY KEY, data TEXT NOT NULL);"
                    "CREATE TABLE IF NOT EXISTS agents (code TEXT PRIMARY KEY, name TEXT, phone TEXT);");

JsonObject readData(SQLite::Statement &row) { return parseJsonObject(utf8In(row.getColumn(0))); }

// The wallet without its computed members, or an empty one. Changes start from this, not from
// walletOf(): a stored "openPayout" would stay after the payout is settled, since walletOf() sets
// it but does not remove it.
JsonObject stored(Tx &tx, const QString &ownerId)
{
    return firstRow(tx, "SELECT data FROM wallets WHERE person_id = ?", readData, ownerId).value_or(JsonObject());
}

void putFirst(JsonObject &wallet, std::string_view list, JsonObject record)
{
    JsonArray records = elementsOf(wallet.if_contains(list));
    records.insert(records.begin(), Json(std::move(record)));
    wallet[list] = std::move(records);
}

// A code is the id of a restaurant. If it has several owners, the one who was added first gets the
// referral.
std::optional<QString> ownerWith(Tx &tx, const QString &code)
{
    return firstRow(tx, "SELECT person_id FROM staff WHERE restaurant_id = ? AND role = 'owner' ORDER BY rowid",
                    [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, code);
}

// Three months back turns April into January: 31 March 2025 becomes December 2024 and counts as
// 2024, 1 April 2025 becomes 1 January 2025 and counts as 2025.
int financialYear(qint64 time)               // from April on
{
    return QDateTime::fromMSecsSinceEpoch(time).date().addMonths(-3).year();
}

}

std::optional<Restaurant> firstOwned(Tx &tx, const QString &personId)
{
    for (const Restaurant &restaurant : restaurantsOf(tx, personId))
        if (restaurant.isOwner())
            return restaurant;
    return std::nullopt;
}

JsonObject walletOf(Tx &tx, const QString &ownerId)
{
    constexpr qint64 daysToAddCode = 30, day = 86'400;
    const Restaurant restaurant = firstOwned(tx, ownerId).value();
    const qint64 now = tx.clock().milliseconds();
    const WalletRules rules;
    JsonObject wallet = stored(tx, ownerId);
    qint64 available = 0, held = 0, earned = 0, paid = 0;
    for (const Json &value : elementsOf(wallet.if_contains("history"))) {
        // Money on hold is kept apart, so it can't be withdrawn yet. Negative entries lower the
        // sum they fall in.
        const WalletEntry entry = WalletEntry::fromJson(membersOf(&value), now);
        (entry.onHold(now) ? held : available) += entry.amount;
        if (entry.kind == WalletEntryKind::Earn || entry.kind == WalletEntryKind::Refund)
            earned += entry.amount;
    }
    for (const Json &value : elementsOf(wallet.if_contains("payouts"))) {
        const JsonObject &payout = membersOf(&value);
        // An open payout blocks the next one. A paid one counts in the year it was asked for, with
        // its tax, whenever the money went out.
        if (textAt(payout, "status") == u"requested")
            wallet["openPayout"] = payout;
        else if (textAt(payout, "status") == u"paid" && financialYear(needWhole(payout, "createdAt")) == financialYear(now))
            paid += needWhole(payout, "amount");
    }
    // Both sides are in seconds, unlike now: 30 days are 2,592,000.
    const bool isNew = tx.clock().seconds() - joinedAt(tx, restaurant.id, ownerId) < daysToAddCode * day;
    wallet["code"] = jsonText(restaurant.id);
    wallet["rules"] = JsonObject{{"first", rules.first}, {"renewal", rules.renewal}, {"holdDays", rules.holdDays},
                                 {"minPayout", rules.minPayout}, {"tdsThreshold", rules.tdsThreshold}};
    wallet["available"] = available;
    wallet["held"] = held;
    wallet["earned"] = earned;
    wallet["fyPaid"] = paid;
    wallet["canWithdraw"] = !wallet.contains("openPayout") && available >= rules.minPayout;
    // One code closes the matter: an agent's is seen on the restaurant, an owner's in
    // "referredBy".
    wallet["canAddCode"] = isNew && !restaurant.agent && !wallet.contains("referredBy");
    return wallet;
}

void storeWallet(Tx &tx, const QString &ownerId, const JsonObject &wallet)
{
    tx.run("INSERT OR REPLACE INTO wallets (person_id, data) VALUES (?, ?)", ownerId, writeJson(wallet));
}

void addAgent(Tx &tx, const QString &code, const SalesAgent &agent)
{
    tx.run("INSERT OR REPLACE INTO agents (code, name, phone) VALUES (?, ?, ?)", code, agent.name, agent.phone);
}

JsonObject takeCode(Tx &tx, const QString &ownerId, const QString &code)
{
    if (walletOf(tx, ownerId).at("canAddCode") != true)
        throw ApiException(409, "code-closed", "Only one code can be added, and only in your first 30 days.");
    const Restaurant restaurant = firstOwned(tx, ownerId).value();
    const auto readAgent = [](SQLite::Statement &row) { return SalesAgent{textOrNothing(row.getColumn(0)), textOrNothing(row.getColumn(1))}; };
    const auto agent = firstRow(tx, "SELECT name, phone FROM agents WHERE code = ?", readAgent, code);
    // An agent's code wins over a restaurant with the same id.
    const auto referrer = agent ? std::nullopt : ownerWith(tx, code);
    if (referrer == ownerId)
        throw ApiException(400, "own-code", "This is your own code. Share it with other owners.");
    if (!agent && !referrer)
        throw ApiException(404, "code-unknown", "Nobody has this code. Please check it.");
    std::optional<QString> name;
    if (agent) {
        name = agent->name;
        setAgent(tx, restaurant.id, *agent);
    } else {
        name = personById(tx, *referrer).fullName;
        // Both are read before either is written. They belong to different people, as the own code
        // was refused above, so neither write undoes the other.
        JsonObject mine = stored(tx, ownerId), theirs = stored(tx, *referrer);
        mine["referredBy"] = JsonObject{{"code", jsonText(code)}, {"name", jsonOrNull(name)}};
        putFirst(theirs, "referrals", {{"name", jsonText(restaurant.name)}, {"status", "joined"}, {"earned", 0}, {"at", tx.clock().milliseconds()}, {"payments", 0}});
        storeWallet(tx, ownerId, mine);
        storeWallet(tx, *referrer, theirs);
    }
    JsonObject reply = walletOf(tx, ownerId);
    reply["agent"] = agent.has_value();
    reply["referrer"] = JsonObject{{"name", jsonOrNull(name)}};
    return reply;
}

JsonObject askForPayout(Tx &tx, const QString &ownerId, const PayTo &to)
{
    constexpr double taxPercent = 2;
    const WalletRules rules;
    const Wallet before = Wallet::fromJson(walletOf(tx, ownerId), tx.clock().milliseconds());
    JsonObject wallet = stored(tx, ownerId);
    // Asked first, because an open payout also makes canWithdraw false, and the message about the
    // balance would mislead.
    if (before.openPayout)
        throw ApiException(409, "payout-open", "Your last withdrawal is still being checked. One request at a time.");
    if (!before.canWithdraw)
        throw ApiException(409, "balance-low", "You can withdraw once you have " + walletMoney(rules.minPayout) + " available.");
    // What was paid this year counts together with this withdrawal. Once the sum is over the
    // limit, the whole withdrawal is taxed, not just the part above: 50000 gives 1000 tax and
    // 49000 net.
    const bool isTaxed = before.fyPaid + before.available > rules.tdsThreshold;
    if (isTaxed && !to.pan && !before.pan)
        throw ApiException(400, "pan-needed", "Enter your PAN to withdraw. Tax is kept back from this withdrawal.");
    const qint64 tax = isTaxed ? percentOf(before.available, taxPercent) : 0, now = tx.clock().milliseconds();
    const QString id = Ids::create();
    const JsonObject payout{{"id", jsonText(id)}, {"amount", before.available}, {"tds", tax}, {"net", before.available - tax}, {"upi", jsonText(to.upi)},
                            {"status", "requested"}, {"createdAt", now}};
    wallet["upi"] = jsonText(to.upi);
    putText(wallet, "pan", to.pan ? to.pan : before.pan);
    putTrimmed(wallet, "panName", to.panName);
    putFirst(wallet, "payouts", payout);
    // The whole amount, tax included, is taken off with the request, not when it is paid.
    putFirst(wallet, "history", {{"id", jsonText("payout:" + id)}, {"kind", "payout"}, {"amount", -before.available}, {"at", now}});
    storeWallet(tx, ownerId, wallet);
    JsonObject reply = walletOf(tx, ownerId);
    reply["payout"] = payout;
    return reply;
}

}
