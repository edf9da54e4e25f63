/*
 * Keeps the stored account in step with the server's. Replies are parsed first and then stored in
 * a transaction together with the overlay of settings that this device has changed, and callers
 * get the account that storing returns. fetch and save share a counter through which a fetch
 * notices that something was saved while it waited. New restaurants go through create, which
 * posts, saves and then makes the restaurant the active one.
 */
#include "features/account/account_repository.h"
#include "core/db/server_clock.h"
#include "features/account/stored_account.h"
#include "features/settings/settings_repository.h"

AccountRepository::AccountRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, LanOverlay settingsOverlay)
    : m_api(std::move(api)), m_database(std::move(database)), m_settingsOverlay(std::move(settingsOverlay))
{
}

std::shared_ptr<AccountRepository> AccountRepository::build(Providers &providers)
{
    return std::make_shared<AccountRepository>(providers.get<ApiClient>(), providers.get<SessionDatabase>(), providers.get<SettingsRepository>()->overlay());
}

Task<Account> AccountRepository::fetch()
{
    // Keeps the repository alive across the waits below, even if its other owners let go of it.
    const auto self = shared_from_this();
    // Collected before the request goes out: a change confirmed while the reply is on its way may
    // be missing from it, and must stay in the overlay.
    const auto confirmedItems = [overlay = m_settingsOverlay](Tx &tx) {
        std::map<QString, QStringList> ids;
        for (const RestaurantRow &row : allRestaurants(tx))
            ids[row.id] = overlay.okIds(tx, row.id);
        return ids;
    };
    const auto confirmed = co_await m_database->transaction(confirmedItems);   // surely in the reply's settings
    JsonObject reply;
    int changes = 0;
    do {
        // Noted anew before each request. If save raises the counter from 3 to 4 during the wait,
        // the reply is discarded and asked for again.
        changes = m_changes;
        reply = co_await m_api->getAgain("/v1/bootstrap", m_fetched);
        m_fetched->content.stable_erase("now");   // which has passed when the rest is still true
    } while (changes != m_changes);   // the reply may be older than what was stored meanwhile
    // Throws on a malformed reply before anything is written, so the stored account stays as it
    // was.
    const Account account = Account::fromJson(reply);
    // One transaction for all of it, so no reader sees the confirmed changes gone from the overlay
    // while the old settings are still stored.
    const auto store = [=, overlay = m_settingsOverlay](Tx &tx) {
        for (const auto &[restaurantId, ids] : confirmed)
            overlay.drop(tx, restaurantId, ids);
        for (const Restaurant &restaurant : account.restaurants)
            overlay.fetched(tx, restaurant.id, wholeAt(reply, "now"));
        const Account stored = storeAccount(tx, overlay, account, false);
        recordServerTime(tx, memberOf(reply, "now"));
        return stored;
    };
    co_return co_await m_database->transaction(store);
}

Task<Account> AccountRepository::save(Account account, bool mayLoseChanges)
{
    // Tells a fetch under way that its reply may be outdated.
    ++m_changes;
    const auto store = [=, overlay = m_settingsOverlay](Tx &tx) {
        return storeAccount(tx, overlay, account, mayLoseChanges);
    };
    co_return co_await m_database->transaction(store);
}

Task<Account> AccountRepository::completeOnboarding(NewRestaurant restaurant, QString fullName, std::optional<JsonObject> acq, std::optional<QString> refCode)
{
    // The optional fields are left out of the body when absent, not sent as null.
    JsonObject body = {{"fullName", jsonText(fullName)}};
    if (acq)
        body["acq"] = *acq;
    if (refCode)
        body["refCode"] = jsonText(*refCode);
    co_return co_await create("/v1/onboarding", body, restaurant);
}

Task<Account> AccountRepository::addRestaurant(NewRestaurant restaurant)
{
    co_return co_await create("/v1/restaurants", {}, restaurant);
}

// Makes the restaurant on the server, where the account gets it, and the one to work in here.
Task<Account> AccountRepository::create(QString path, JsonObject body, NewRestaurant restaurant)
{
    const auto self = shared_from_this();
    body["restaurantId"] = jsonText(restaurant.restaurantId);
    body["restaurantName"] = jsonText(restaurant.restaurantName);
    body["country"] = jsonText(restaurant.country);
    if (restaurant.state)
        body["state"] = jsonText(*restaurant.state);
    // Saved before it is made active, so that the active id doesn't point to a restaurant that
    // isn't stored yet. The caller chose the id, so it needn't be looked up in the reply.
    const Account account = co_await save(Account::fromJson(co_await m_api->post(path, body)));
    co_await setActiveRestaurant(restaurant.restaurantId);
    co_return account;
}

Task<std::optional<Account>> AccountRepository::cached()
{
    co_return co_await m_database->transaction(&storedAccount);
}

Task<std::optional<QString>> AccountRepository::activeRestaurantId()
{
    // The leading colons pick the free function; without them the name would mean this method.
    co_return co_await m_database->transaction(&::activeRestaurantId);
}

Task<> AccountRepository::setActiveRestaurant(std::optional<QString> id)
{
    const auto store = [id](Tx &tx) { ::setActiveRestaurant(tx, id); };
    co_await m_database->transaction(store);
}

std::shared_ptr<Live<std::optional<Restaurant>>> restaurantProvider(Providers &providers, const QString &restaurantId)
{
    // Run again for changes under restaurantsTopic, and gives nothing once the row is gone.
    const auto restaurant = [restaurantId](Tx &tx) {
        const std::optional<RestaurantRow> row = restaurantRow(tx, restaurantId);
        return row ? std::optional(Restaurant::fromRow(*row)) : std::nullopt;
    };
    const auto watch = [&] { return providers.get<AppDatabase>()->watch({restaurantsTopic}, restaurant); };
    // The id is part of the key, so each restaurant has a live value of its own.
    return providers.live<std::optional<Restaurant>>("restaurant/" + restaurantId, watch);
}
