#pragma once
// Where purchases are kept, for those who change them.
#include "core/providers.h"
#include "features/account/account.h"
#include "features/purchases/purchase.h"
#include "features/staff/actor.h"

std::shared_ptr<Live<QList<Purchase>>> purchasesProvider(Providers &providers, const QString &restaurantId);   // the newest first
QList<Purchase> purchasesNow(Tx &tx, const QString &restaurantId);
std::optional<Purchase> purchaseNow(Tx &tx, const QString &restaurantId, const QString &key);

// Gives the id by which the server answers it: what belongs to it goes with it (core/db/outbox.h).
QString putPurchase(Tx &tx, const QString &restaurantId, const Purchase &purchase);

struct Buyer {                                       // who does it, with their rights
    Restaurant restaurant;
    Actor actor;

    void need(const char *right, const char *action) const;   // throws ValidationException: "You do not have permission to …"
};
