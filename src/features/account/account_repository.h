#pragma once
// The signed-in account as this device knows it, and its copy from the server.
#include "core/async/task.h"
#include "core/db/lan_overlay.h"
#include "core/network/api_client.h"
#include "core/providers.h"
#include "features/account/account.h"

class SessionDatabase;

class AccountRepository : public std::enable_shared_from_this<AccountRepository> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<AccountRepository> build(Providers &providers);
    AccountRepository(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, LanOverlay settingsOverlay);

    struct NewRestaurant {
        QString country, restaurantId, restaurantName;
        std::optional<QString> state = {};
    };

    // Each stores the server's account and gives it with this device's unsent settings laid over.
    Task<Account> fetch();
    Task<Account> save(Account account, bool mayLoseChanges = false);   // throws UnsentChanges, see there
    Task<Account> completeOnboarding(NewRestaurant restaurant, QString fullName, std::optional<JsonObject> acq, std::optional<QString> refCode);
    Task<Account> addRestaurant(NewRestaurant restaurant);

    Task<std::optional<Account>> cached();
    Task<std::optional<QString>> activeRestaurantId();
    Task<> setActiveRestaurant(std::optional<QString> id);

private:
    Task<Account> create(QString path, JsonObject body, NewRestaurant restaurant);

    std::shared_ptr<ApiClient> m_api;
    std::shared_ptr<SessionDatabase> m_database;
    LanOverlay m_settingsOverlay;
    int m_changes = 0;
    const std::shared_ptr<ApiClient::Known> m_fetched = std::make_shared<ApiClient::Known>();
};

// One restaurant of the account as it is stored now; nothing when the account hasn't got it.
std::shared_ptr<Live<std::optional<Restaurant>>> restaurantProvider(Providers &providers, const QString &restaurantId);
