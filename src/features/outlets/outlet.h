#pragma once
// The restaurants of one owner: which of them are central kitchens, and which follow the menu of another.
#include "core/json/json.h"
#include <QDateTime>

struct Outlet {
    QString id, name = {};
    std::optional<QString> gstin = {};
    bool isKitchen = false;                  // central: it cooks for the others
    bool isThis = false;                     // the restaurant that asks

    static std::optional<Outlet> fromJson(const Json &value);   // throws JsonProblem
    JsonObject toJson() const;
    bool operator==(const Outlet &) const = default;
};

// One menu for several outlets.
struct SharedMenu {
    QString master = {};                     // whose it is; empty: none is shared
    QStringList followers = {};              // who get it
    bool keepsPrices = true;                 // each its own
    bool copiesItems = true;                 // stock items that the recipes need are made there

    static SharedMenu fromJson(const Json *value);              // throws JsonProblem
    JsonObject toJson() const;
    bool operator==(const SharedMenu &) const = default;
};

struct OutletChain {
    QStringList kitchens = {};               // ids of outlets
    SharedMenu menu = {};
    std::optional<QDateTime> publishedAt = {};
    QString publishedBy = {};

    static OutletChain fromJson(const Json *value);             // throws JsonProblem
    bool operator==(const OutletChain &) const = default;
};

// What publishing the menu changes at one outlet, or would change.
struct MenuChanges {
    QString outletId;
    qint64 added = 0, changed = 0, removed = 0;                 // dishes
    qint64 categories = 0, items = 0;                           // items of the stock, which are new there

    static std::optional<MenuChanges> fromJson(const Json &value);   // throws JsonProblem
    JsonObject toJson() const;
    qint64 dishes() const { return added + changed + removed; }
    bool operator==(const MenuChanges &) const = default;
};
