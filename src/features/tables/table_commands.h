#pragma once
// What people do with the guests of a table; what has to do with bills, such as closing it, is in selling/table_bills.h. A command finds them
// wherever they sit by then, and gives the id by which the server answers it: an empty one when all is so already. One that doesn't fit any
// more is not sent, changes nothing, and throws ValidationException with the sentence to show.
#include "features/billing/kitchen_changes.h"
#include "features/orders/order_changes.h"
#include "features/tables/run_order.h"
#include <functional>

struct Guests {                              // those of one running order
    QString table;                           // where they were last seen
    qint64 order = 0;                        // its number …
    QString openedBy = {};                   // … and the id of the person who began it

    bool have(const RunOrder &running) const;                // alone or among others, since tables were merged
    bool operator==(const Guests &) const = default;
};
QString tableOf(const Guests &guests, const TableStates &tables);   // where they sit now; empty: they have left

QString moveGuests(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &to, const Actor &actor);
QString mergeTables(Tx &tx, const QString &restaurantId, const Guests &guests, const QStringList &others, const Actor &actor);
QString unmergeTable(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &joined, const Actor &actor);
QString changeNote(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &before, const QString &note, const Actor &actor);
QString changeCustomer(Tx &tx, const QString &restaurantId, const Guests &guests, const std::optional<BillCustomer> &customer, const Actor &actor);
QString dropSaved(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &hid, const Actor &actor);
QString moveStages(Tx &tx, const QString &restaurantId, const Guests &guests, const QStringList &lineIds,
                   std::optional<LineStatus> from, LineStatus to, const Actor &actor);       // `from`: of those alone that are still there
// `approval`: by a manager, for those who may not take items off KOTs.
QString cancelItems(Tx &tx, const QString &restaurantId, const Guests &guests, const QList<KotLines> &cancelled,
                    const std::optional<QString> &approval, const Actor &actor);

// For table_bills.h. `ending`: "close" or "cancel", as table_operations.h has them. `first` does what has to be sent before; `after`: what is left there.
using WithEnding = std::function<void(const RunOrder &before, const RunOrder *after)>;
QString endOrder(Tx &tx, const QString &restaurantId, const Guests &guests, JsonObject ending, const WithEnding &first, const Actor &actor);

// A table that a merge must not take, as `tables` has them: it has bills of its own, whose guests would pay twice, or it belongs to others.
std::optional<QString> notToMerge(Tx &tx, const QString &restaurantId, const JsonObject &tables, const JsonObject &merge);

// The number of the bill that was printed for an order, unless that was cancelled: the order can't be dropped then.
std::optional<QString> openBillOf(Tx &tx, const QString &restaurantId, const JsonObject &order);
