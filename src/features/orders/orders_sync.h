#pragma once
// One exchange of bills and boards with the server: what to send, and what the reply changes here.
#include "core/json/json.h"
#include "features/orders/sync_problems.h"

struct OrdersPortion {
    bool onlyOldest = false;         // a single change
    bool asksFirst = false;          // others may have changed the same meanwhile: what builds on it isn't sent blindly
    bool withPeers = false;          // what other devices could not send themselves for a while; else only after a longer one
};

struct OrdersExchange {
    JsonObject request = {};
    qint64 since = 0;                // 0: everything is asked for
    std::vector<OutboxRow> sent = {};
    QStringList sentForPeers = {}, askedFor = {};
    QStringList ownAskedFor = {};    // an answer to these may have got lost
    bool isQuestion = false;         // nothing is sent before its answer
    bool isLast = true;              // no more are queued
};
OrdersExchange nextOrdersExchange(Tx &tx, const QString &restaurantId, const OrdersPortion &portion);

struct OrdersOutcome {
    std::vector<OrdersRefusal> refusals = {};
    QStringList billedTwice = {};    // a sentence for each order that has two bills by now
    QList<qint64> daysToLoad = {};   // with bills of other devices, of which the server now has its own copy
    bool getsFurther = false;        // something was taken, or more has come and will come
    bool isComplete = true;          // no other exchange is needed, or it would bring nothing
    bool freesOthers = false;        // money and stock that waited for these answers can go now
};
OrdersOutcome storeOrdersReply(Tx &tx, const QString &restaurantId, const OrdersExchange &exchange, const JsonObject &reply);
