#pragma once
// What a table shows at a glance: how far the kitchen is with what was ordered, and what is still to be sent.
#include "features/tables/floor.h"
#include "features/tables/run_order.h"

struct Progress {                            // items by their stage
    qint64 queued = 0, cooking = 0, ready = 0, served = 0;

    static Progress of(const RunOrder &order);   // of what isn't billed yet; what never went to the kitchen counts as served
    qint64 toServe() const { return queued + cooking + ready; }
    QString text() const;                    // "2 new · 3 ready", "All served"
    bool operator==(const Progress &) const = default;
};

qint64 heldCount(const RunOrder &order);     // items that are saved for later
QString itemsText(qint64 count);             // "1 item"
double itemsOn(const RunOrder &order);       // what is on the table: 1.5 where somebody had half a portion; what is weighed is one item

// The order at a table, or at the one that it was joined to; nothing while it is free.
const RunOrder *orderAt(const QString &tableId, const TableStates &tables);

// Those that have something open, by table id, the longest first.
std::vector<std::pair<QString, const RunOrder *>> runningOrders(const TableStates &tables);

enum class TableFilter { All, Free, Running, Billed };
QString tableFilterLabel(TableFilter filter);
bool passes(const DiningTable &table, const TableStates &tables, TableFilter filter, bool countsClosed);   // free ones that are out of service, too
