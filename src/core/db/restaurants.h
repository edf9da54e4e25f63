#pragma once
// The restaurants that the signed-in account can open, as the till last heard of them.
#include "core/db/tx.h"
#include <optional>
#include <vector>

struct RestaurantRow {
    QString id, name, country;
    std::optional<QString> state = {};
    QString role;                       // of the signed-in person
    std::optional<std::string> perms = {};   // JSON list of permissions; nothing means the role's own
    qint64 v = 0;                       // version of the settings
    std::string settings;               // the settings document as JSON

    bool operator==(const RestaurantRow &) const = default;
};

std::vector<RestaurantRow> allRestaurants(Tx &tx);                                  // in the account's order
std::optional<RestaurantRow> restaurantRow(Tx &tx, const QString &id);
void replaceRestaurants(Tx &tx, const std::vector<RestaurantRow> &restaurants);     // nobody sees a list between
int saveRestaurantSettings(Tx &tx, const QString &id, const std::string &settings, std::optional<qint64> v = {});

inline const std::string restaurantsTopic = "restaurants";
