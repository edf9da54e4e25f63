#pragma once
// The restaurants of one owner are a chain. What they have in common: central kitchens, and one menu that some of them follow.
#include "cloud/store/store.h"
#include "features/outlets/outlet.h"

namespace cloud {

QString ownerOf(Tx &tx, const QString &restaurantId);
QList<Outlet> outletsOf(Tx &tx, const QString &ownerId, const QString &askingRestaurant = {});
JsonObject chainReply(Tx &tx, const QString &ownerId);       // outlets and chain

// Ids of others' restaurants are passed over; a menu whose master is one of them is refused.
void setKitchens(Tx &tx, const QString &ownerId, const QStringList &ids);
void shareMenu(Tx &tx, const QString &ownerId, const std::optional<SharedMenu> &menu);

void keepMenu(Tx &tx, const QString &restaurantId);          // what it has of a shared one is its own from here on

// Copies the master's categories and dishes to those that follow it. Dry: only tells what would change.
QList<MenuChanges> publishMenu(Tx &tx, const QString &ownerId, bool dryRun);

}
