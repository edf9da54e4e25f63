#pragma once
// Which days' bills are all on this device. Sync has brought those of the days before it began, and all since; the cloud account
// gives older ones. A few bills of such a day may be here, as when one was settled late: only what is noted here counts.
#include "core/db/tx.h"
#include "core/providers.h"
#include <QList>

void pulledSince(Tx &tx, const QString &restaurantId, int day);   // by a sync that began anew
void dayIsWhole(Tx &tx, const QString &restaurantId, int day);    // once it was fetched
std::string wholeDaysTopic(const QString &restaurantId);
std::shared_ptr<Live<bool>> ordersFetchedProvider(Providers &providers, const QString &restaurantId);   // false: this device has only just joined
QList<int> missingDays(Tx &tx, const QString &restaurantId, const QList<int> &days, int today);   // those of them that have to be
