#pragma once
// The signed-in person and the restaurants that they may open, each with their rights and its settings.
#include "core/db/restaurants.h"
#include "core/json/json.h"
#include <QStringList>
#include <vector>

// The partner who brought a restaurant to us.
struct SalesAgent {
    std::optional<QString> name = {}, phone = {};

    static std::optional<SalesAgent> read(const Json *value);
    JsonObject toJson() const;
    std::optional<QString> phoneDisplay() const;
    bool operator==(const SalesAgent &) const = default;
};

enum class InvoiceReset { Never, Yearly, Monthly, Daily, Count };

struct Restaurant {
    QString id, name;
    std::optional<SalesAgent> agent = {};
    QString country;
    std::optional<QString> state = {};
    QString role;                            // "owner", "manager", "cashier", "captain", "kitchen" or "delivery"
    qint64 v = 1;                            // version of the settings
    std::optional<QStringList> perms = {};   // nothing: the role's own; an empty list: none at all
    JsonObject settings;

    static Restaurant fromJson(const JsonObject &json);   // throws JsonProblem
    static Restaurant fromRow(const RestaurantRow &row);
    RestaurantRow toRow() const;

    bool can(const QString &permission) const;
    // … the named rights and settings getters follow here
    bool operator==(const Restaurant &) const = default;
};

struct OwnerUser {
    QString id;
    std::optional<QString> fullName = {}, phone = {}, email = {};
    bool google = false;

    static OwnerUser fromJson(const JsonObject &json);    // throws JsonProblem
    JsonObject toJson() const;
    QString firstName() const;
    bool operator==(const OwnerUser &) const = default;
};

struct Account {
    OwnerUser user;
    bool needsOnboarding = false;
    std::vector<Restaurant> restaurants;

    static Account fromJson(const JsonObject &json);      // throws JsonProblem
    const Restaurant *restaurantById(const QString &id) const;
    bool operator==(const Account &) const = default;
};
