#pragma once
// What this device tells the restaurant's others, of all stores together.
#include "core/db/lan_item.h"
#include "core/db/tx.h"

// What it has changed itself, and what the server has answered to that, some at a time; none: that was all. `offered` keeps how far
// it has come: however much is queued, only what is new is read.
struct Offered {
    QString change = {}, answered = {}, notice = {};
};
std::vector<LanItem> nextToOffer(Tx &tx, const QString &restaurantId, Offered &offered);

// What it has heard from others, for a host that may not have.
std::vector<LanItem> heardFromOthers(Tx &tx, const QString &restaurantId);
void keepNotices(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items);
