#pragma once
// The log of sensitive acts. The account writes it itself, from the changes that tills send.
#include "cloud/store/order_changes.h"
#include "features/billing/bill_line.h"

namespace cloud {

struct NotedAct {
    QString act, ref;                        // "bill.void"; the bill's number or the table
    qint64 at = 0;                           // milliseconds
    JsonObject details;
};
void note(Tx &tx, const Colleague &sender, NotedAct act, const std::optional<Actor> &approver = {});
JsonObject auditPage(Tx &tx, const QString &restaurantId, qint64 before, int most);   // 0: from the newest on

JsonObject worthOf(const QList<BillLine> &lines);                 // as details: what guests had ordered and don't pay for
JsonArray discountsOf(const QList<BillAdjust> &adjusts);          // those that somebody gave

}
