#pragma once
// PINs with which owners and managers approve what others may not do alone, and what they have approved.
#include "cloud/store/order_changes.h"

namespace cloud {

void setPin(Tx &tx, const QString &personId, const QString &pin);       // kept only as a slow hash
void removePin(Tx &tx, const QString &personId);

struct GivenApproval {
    QString id;
    Actor by;
};
// Looks for somebody of the restaurant who may approve and has this PIN. Refuses the rest, and after many wrong tries everybody
// for a while.
GivenApproval approve(Tx &tx, const Restaurant &restaurant, const QString &act, const QString &pin);

// Of the change that it came with. Refuses a change that needs one and has none that holds: each is for one act on one bill or one
// order of a table.
std::optional<Actor> approverOf(Tx &tx, const Colleague &sender, const JsonObject &change, const QString &act, const QString &document, bool isNeeded);

}
