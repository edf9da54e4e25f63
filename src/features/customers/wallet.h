#pragma once
// The money that customers pay in advance.
#include "core/db/tx.h"
#include "features/data/money_models.h"
#include "features/data/restaurant_data_repository.h"
#include "features/loyalty/loyalty_settings.h"
#include "features/money/ledger_search.h"

// Takes money for a customer's wallet: what they owe goes first, the rest gets its bonus. Throws ValidationException, and nothing
// is taken, when that is not allowed.
TopUp topUpWallet(Tx &tx, const QString &restaurantId, const Restaurant &restaurant, const QString &customerId,
                  const QString &accountId, qint64 amount);

bool isTopUp(const MoneyTxn &entry);
Task<EntryBeside> bonusGivenWith(std::shared_ptr<RestaurantDataRepository> data, QString restaurantId, MoneyTxn entry, QList<MoneyTxn> shown);
