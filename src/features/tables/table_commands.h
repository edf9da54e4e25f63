#pragma once
// What people do with the guests of a table. A command finds them wherever they sit by then. One that doesn't fit any more is not
// sent, changes nothing, and throws ValidationException with the sentence to show.
#include "features/orders/order_changes.h"
#include "features/tables/run_order.h"

struct Guests {                              // those of one running order
    QString table;                           // where they were last seen
    qint64 order = 0;                        // its number …
    QString openedBy = {};                   // … and the id of the person who began it

    bool have(const RunOrder &running) const;                // alone or among others, since tables were merged
    bool operator==(const Guests &) const = default;
};
QString tableOf(const Guests &guests, const TableStates &tables);   // where they sit now; empty: they have left

// `operation`: as table_operations.h has them, without table and order. Gives the id by which the server answers it; an empty one
// when everything is as it says already.
QString changeTable(Tx &tx, const Clock &clock, const QString &restaurantId, const Guests &guests, const JsonObject &operation, const Actor &actor);

// A table that a merge must not take, as `tables` has them: it has bills of its own, whose guests would pay twice, or it belongs to others.
std::optional<QString> notToMerge(Tx &tx, const QString &restaurantId, const JsonObject &tables, const JsonObject &merge);

// The number of the bill that was printed for an order, unless that was cancelled: the order can't be dropped then.
std::optional<QString> openBillOf(Tx &tx, const QString &restaurantId, const JsonObject &order);
