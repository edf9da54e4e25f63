#pragma once
// What people read when the server, or what others did meanwhile, undoes something that was done here.
#include "core/db/outbox.h"

struct EndedUnseen;

struct OrdersRefusal {
    QString changeId, message;
    bool ofBill = false;
    QString subject = {};            // which bill, delivery or KOT that was, before the message: for who doesn't wait for its answer
};
OrdersRefusal refusalOf(Tx &tx, const OutboxRow &change, const QString &message);

// The server will never take this one. The next exchange brings back what it had changed here.
OrdersRefusal giveUpOrderChange(Tx &tx, const OutboxRow &refused, const QString &message);
OrdersRefusal giveUpOrderOfGone(Tx &tx, const OutboxRow &order);     // a KOT or saved items whose guests have left
OrdersRefusal endWithOthers(Tx &tx, const EndedUnseen &order);

// Others have billed or deleted a saved cart, while somebody here wrote on it where it goes, say.
std::vector<OrdersRefusal> changesOfGoneCarts(Tx &tx, const QString &restaurantId);

// A sentence for each dish of guests who pay for themselves that was paid on two devices: before the bills of this one are sent.
QStringList paidTwice(Tx &tx, const QString &restaurantId);
