#pragma once
// The restaurants of the account, who works in them with which rights, and their settings.
#include "cloud/store/store.h"
#include "features/account/account.h"

namespace cloud {

struct NewRestaurant {
    QString id, name, country;
    std::optional<QString> state = {};
    std::optional<SalesAgent> agent = {};
};
void addRestaurant(Tx &tx, const QString &ownerId, const NewRestaurant &restaurant);   // refuses an id that is in use
void setAgent(Tx &tx, const QString &restaurantId, const SalesAgent &agent);
void addStaff(Tx &tx, const QString &restaurantId, const QString &personId, const QString &role,
              const std::optional<QStringList> &perms = {});                        // or changes what they are

void removeStaff(Tx &tx, const QString &restaurantId, const QString &personId);
qint64 joinedAt(Tx &tx, const QString &restaurantId, const QString &personId);      // seconds

// As the person sees them: with their own role and rights.
std::vector<Restaurant> restaurantsOf(Tx &tx, const QString &personId);
std::optional<Restaurant> restaurantOf(Tx &tx, const QString &personId, const QString &restaurantId);
std::optional<Restaurant> restaurantThen(Tx &tx, const QString &personId, const QString &restaurantId, qint64 at);     // with those that they had at that time
JsonObject restaurantJson(const Restaurant &restaurant);

struct SettingsChange {
    QString id;
    qint64 at = 0;      // when it was made, on the clock that all devices share
    JsonObject patch;
};

// The document is always what its changes make of it in the order in which they were made, in whatever order they
// arrive. One that is known already changes nothing.
void changeSettings(Tx &tx, const QString &restaurantId, const std::vector<SettingsChange> &changes);

// The next number in the order in which the restaurant's documents changed. Devices ask for all after the last they have.
qint64 nextSeq(Tx &tx, const QString &restaurantId);

}
