/*
 * Keeps the signed-in account in the local database and decides what happens to the last person's
 * data when the person changes. The user, the onboarding flag and the sales agents are key values,
 * while restaurants are rows; storedAccount puts them together again. storeAccount first lets
 * makeRoomFor compare the stored user with the new one, and only then overwrites anything of the
 * account. Restaurants where the new person may bill are handed over with their unsent changes and
 * carts, as far as that person's rights allow.
 */
#include "features/account/stored_account.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/db/unsent.h"
#include "features/account/document_kinds.h"
#include "features/account/stranded_sales.h"
#include "features/settings/settings_changes.h"
#include <algorithm>

namespace {

constexpr const char *userKey = "account.user", *onboardingKey = "account.needsOnboarding", *syncedKey = "account.syncedAt",
                     *activeKey = "restaurant.active";

QString agentKey(const QString &restaurantId) { return "agent:" + restaurantId; }

std::optional<SalesAgent> storedAgent(Tx &tx, const QString &restaurantId)
{
    const auto stored = parseJson(getValue(tx, agentKey(restaurantId)).value_or(QString()).toStdString());
    return stored ? SalesAgent::read(&*stored) : std::nullopt;
}

bool hasSavedCarts(Tx &tx, const QStringList &except = {})   // of guests who may not have paid yet
{
    bool found = false;
    // "heldCarts/" has 10 characters, so the restaurant's id starts at the 11th.
    tx.each("SELECT substr(key, 11) FROM key_values WHERE key GLOB 'heldCarts/*'", [&](SQLite::Statement &row) { found |= !except.contains(textIn(row.getColumn(0))); });
    return found;
}

// Of bills, tables and what else all devices show alike.
bool maySend(const Restaurant &next, const JsonObject &change)
{
    // The order of the tests matters: an approved change passes at once, and the special cases of
    // bills and table orders are settled before the general rights of a document kind are asked.
    const auto kind = textAt(change, "k"), op = textAt(change, "op");
    if (change.contains("apv"))              // a manager has allowed it
        return true;
    if (kind == DocKind::bill && op == u"put")
        return !change.contains("was") || next.canEditBills();
    if (op == u"void" || (kind == DocKind::tableOrder && op == u"cancel"))
        return next.canCancel();
    if (kind == DocKind::tableOrder && op == u"rm")
        return next.canEditKot();
    const DocumentKind *known = documentKind(kind);
    // A kind that isn't known, or that lists no rights, may be sent by anyone. Otherwise one of
    // the listed rights is enough.
    return !known || known->rights.size() == 0 || std::ranges::any_of(known->rights, [&next](const char *right) { return next.can(right); });
}

// Sales are sent by anybody who bills. The account takes other changes only from those who may make them.
qint64 refusedFrom(Tx &tx, const Restaurant &next)
{
    // Collects the kinds that this person may not change at all. Either of two rights keeps
    // "menu", "stock" or "money" off the list, but "settings" depends on one alone.
    QStringList kinds;
    if (!next.canManageSettings())
        kinds << "settings";
    if (!next.canManageMenu() && !next.canManageStock())
        kinds << "menu";
    if (!next.canMoveStock() && !next.canManageStock())
        kinds << "stock";
    if (!next.canRecordExpenses() && !next.canSeeAccounts())
        kinds << "money";
    qint64 count = 0;
    for (const OutboxRow &row : kinds.isEmpty() ? std::vector<OutboxRow>() : pendingChangesOf(tx, next.id, kinds)) {
        const JsonObject change = parseJsonObject(row.data);
        count += !change.contains("ref") && textAt(change, "op") != u"cus";      // of a bill, or its new customer
    }
    // Orders are judged one by one, as the same person may send some and not others. An owner may
    // send them all, so none are read.
    for (const OutboxRow &row : next.isOwner() ? std::vector<OutboxRow>() : pendingChangesOf(tx, next.id, {"order"}))
        count += !maySend(next, parseJsonObject(row.data));
    return count;
}

// Who may bill in a restaurant sends what the last person has sold there, and bills the carts.
void makeRoomFor(Tx &tx, const Account &next, bool mayLoseChanges)
{
    const std::optional<OwnerUser> known = storedUser(tx);
    // The same person signing in again keeps everything, including changes that wait.
    if (known && known->id == next.user.id)
        return;
    QStringList restaurants, handedOver;
    for (const Restaurant &restaurant : next.restaurants)
        restaurants << restaurant.id;
    forgetOtherRestaurants(tx, restaurants);
    if (!known)
        return;
    qint64 unsent = 0;
    for (const Restaurant &restaurant : next.restaurants)
        if (restaurant.canBill()) {
            handedOver << restaurant.id;
            // Where the next person may bill, only the changes refused from them count as lost;
            // elsewhere all of them do. With 5 waiting in a restaurant handed over, 1 of them
            // refused, and 3 in another, unsent is 4.
            unsent += refusedFrom(tx, restaurant);
        }
    unsent += unsentExceptOf(tx, handedOver);
    // Carts alone are reason enough to ask, even when unsent is 0. The exception leaves before
    // wipeAllBut runs.
    if (!mayLoseChanges && (unsent > 0 || hasSavedCarts(tx, handedOver)))
        throw UnsentChanges(unsent, handedOver);
    wipeAllBut(tx, handedOver);
}

}

UnsentChanges::UnsentChanges(qint64 count, const QStringList &handedOver)
    : AppException(QStringLiteral("%1 %2 not synced yet and will be lost. Connect to the internet first, or ask the owner.")
                       .arg(count).arg(count == 1 ? "change on this device has" : "changes on this device have")),
      count(count), handedOver(handedOver)
{
}

std::optional<OwnerUser> storedUser(Tx &tx)
{
    return unlessMalformed([&] { return OwnerUser::fromJson(parseJsonObject(getValue(tx, userKey).value_or(QString()).toStdString())); });
}

std::optional<Account> storedAccount(Tx &tx)
{
    const std::optional<OwnerUser> user = storedUser(tx);
    if (!user)
        return std::nullopt;
    Account account{.user = *user, .needsOnboarding = getValue(tx, onboardingKey) == "true", .restaurants = {}};
    for (const RestaurantRow &row : allRestaurants(tx)) {
        account.restaurants.push_back(Restaurant::fromRow(row));
        account.restaurants.back().agent = storedAgent(tx, row.id);
    }
    return account;
}

Account storeAccount(Tx &tx, const LanOverlay &settingsOverlay, Account account, bool mayLoseChanges)
{
    // Must come before userKey is written below, or the last person would look like the new one
    // and their data would stay.
    makeRoomFor(tx, account, mayLoseChanges);
    QStringList ids;
    std::ranges::transform(account.restaurants, std::back_inserter(ids), &Restaurant::id);
    // Reads the names of restaurants from their rows, so it has to run before replaceRestaurants.
    rememberLeaving(tx, ids);
    std::vector<RestaurantRow> rows;
    for (Restaurant &restaurant : account.restaurants) {
        // Changes that still wait are laid over the server's settings before the row is made;
        // otherwise the stored row would show the old values until they are sent.
        restaurant.settings = settingsWithPending(tx, restaurant.id, restaurant.settings, settingsOverlay);
        // Written for a restaurant without an agent, too, so that an earlier agent doesn't linger.
        setValue(tx, agentKey(restaurant.id), restaurant.agent ? QString::fromStdString(writeJson(restaurant.agent->toJson())) : QString());
        rows.push_back(restaurant.toRow());
    }
    replaceRestaurants(tx, rows);
    setValue(tx, userKey, QString::fromStdString(writeJson(account.user.toJson())));
    setValue(tx, onboardingKey, account.needsOnboarding ? "true" : "false");
    setValue(tx, syncedKey, QString::number(tx.clock().milliseconds()));
    return account;
}

void leaveAccount(Tx &tx)
{
    // If anything waits, the stored user stays as well. The next sign-in compares itself with that
    // user to decide what may be kept.
    if (unsentExceptOf(tx, {}) == 0 && !hasSavedCarts(tx))
        return wipeAccountData(tx);
    tx.run("DELETE FROM key_values WHERE key GLOB 'lock.*'");    // whoever has forgotten their PIN chooses another
    tx.touch("key_values");
}

std::optional<QString> activeRestaurantId(Tx &tx)
{
    return getValue(tx, activeKey);
}

void setActiveRestaurant(Tx &tx, const std::optional<QString> &id)
{
    setValue(tx, activeKey, id);
}
