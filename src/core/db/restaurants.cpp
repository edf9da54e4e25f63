/*
 * Keeps the account's restaurants in the `restaurants` table, where the whole list is replaced at
 * once and the settings of one can be saved between. The place in the list is stored as
 * `sort_order`, by which allRestaurants gives it back.
 */
#include "core/db/restaurants.h"

namespace {

#define RESTAURANT_COLUMNS "SELECT id, name, country, state, role, perms, v, settings FROM restaurants"

std::optional<std::string> orNothing(const SQLite::Column &column)
{
    return column.isNull() ? std::nullopt : std::optional(std::string(utf8In(column)));
}

// Reads by position, so it depends on the order in RESTAURANT_COLUMNS. NULL in `state` or `perms`
// becomes nothing, which differs from an empty text.
RestaurantRow rowFrom(SQLite::Statement &s)
{
    const auto state = orNothing(s.getColumn(3));
    return {.id = textIn(s.getColumn(0)), .name = textIn(s.getColumn(1)), .country = textIn(s.getColumn(2)),
            .state = state ? std::optional(QString::fromStdString(*state)) : std::nullopt, .role = textIn(s.getColumn(4)),
            .perms = orNothing(s.getColumn(5)), .v = s.getColumn(6).getInt64(), .settings = std::string(utf8In(s.getColumn(7)))};
}

}

std::vector<RestaurantRow> allRestaurants(Tx &tx)
{
    std::vector<RestaurantRow> rows;
    tx.each(RESTAURANT_COLUMNS " ORDER BY sort_order", [&](SQLite::Statement &s) { rows.push_back(rowFrom(s)); });
    return rows;
}

std::optional<RestaurantRow> restaurantRow(Tx &tx, const QString &id)
{
    std::optional<RestaurantRow> row;
    tx.each(RESTAURANT_COLUMNS " WHERE id = ?", [&](SQLite::Statement &s) { row = rowFrom(s); }, id);
    return row;
}

void replaceRestaurants(Tx &tx, const std::vector<RestaurantRow> &restaurants)
{
    // Delete and inserts share the caller's transaction; an empty list just clears the table.
    tx.run("DELETE FROM restaurants");
    int position = 0;
    for (const RestaurantRow &r : restaurants)
        tx.run("INSERT INTO restaurants (id, name, country, state, role, perms, v, settings, sort_order) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
               r.id, r.name, r.country, r.state, r.role, r.perms, r.v, r.settings, position++);
    tx.touch(restaurantsTopic);
}

int saveRestaurantSettings(Tx &tx, const QString &id, const std::string &settings, std::optional<qint64> v)
{
    tx.touch(restaurantsTopic);
    // Without a `v` NULL is bound, and coalesce keeps the stored version.
    return tx.run("UPDATE restaurants SET settings = ?, v = coalesce(?, v) WHERE id = ?", settings, v, id);
}
