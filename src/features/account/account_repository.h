#pragma once
// The signed-in account as this device knows it, and its copy from the server.
#include "core/db/app_database.h"
#include "core/network/api_client.h"
#include "features/account/account.h"
#include "features/lan/lan_overlay.h"

// Someone else signs in while changes of the last person wait to be sent. Ask before they are given up.
class UnsentChanges : public AppException {
public:
    explicit UnsentChanges(qint64 count);
    qint64 count;
};

class AccountRepository : public std::enable_shared_from_this<AccountRepository> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<AccountRepository> build(Providers &providers);

    struct NewRestaurant {
        QString country, restaurantId, restaurantName;
        std::optional<QString> state = {};
    };

    Task<Account> fetch();
    // Stores it with this device's unsent settings laid over; gives what was stored. Another person's data is wiped
    // first; changes of theirs that were never sent are given up only when `mayLoseChanges` says so, else it throws
    // UnsentChanges and nothing is touched.
    Task<Account> save(Account account, bool mayLoseChanges = false);
    Task<std::optional<Account>> cached();

    Task<std::optional<QString>> activeRestaurantId();
    Task<> setActiveRestaurant(std::optional<QString> id);

    Task<Account> completeOnboarding(NewRestaurant restaurant, QString fullName, std::optional<JsonObject> acq, std::optional<QString> refCode);
    Task<Account> addRestaurant(NewRestaurant restaurant);
};
