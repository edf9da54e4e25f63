#pragma once
// The cash that riders carry until they hand it over: a money account for each.
#include "core/db/tx.h"
#include "features/data/money_models.h"
#include "features/staff/actor.h"

struct Restaurant;
struct StaffMember;

// By rider. Of two for one rider all devices choose the same: one in use before an archived one, then the greater id.
using RiderAccounts = QHash<QString, MoneyAccount>;
RiderAccounts riderAccountsOf(const ById<MoneyAccount> &accounts);
std::optional<MoneyAccount> riderAccountOf(const ById<MoneyAccount> &accounts, const QString &riderId);

QList<Actor> ridersAmong(const std::vector<StaffMember> &staff);   // who may deliver

// Makes those that are missing. Only the owner's devices know all riders: nothing happens for anybody else.
void ensureRiderAccounts(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QList<Actor> &riders);
