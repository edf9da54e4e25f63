/*
 * Keeps one JSON object per restaurant in the key-value store: the day at which a fresh sync began
 * ("from") and the older days fetched whole since ("days"). pulledSince replaces the object and so
 * drops the list, dayIsWhole adds to the list, and missingDays takes both off the days it is asked
 * about. Reading and writing back happen in the caller's transaction, so a day can be noted
 * together with the bills it stands for.
 */
#include "features/orders/older_days.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/json/json.h"
#include "features/orders/day_bills.h"
#include "features/orders/order_changes.h"

namespace {

constexpr int daysOfFirstSync = 7;

QString keyFor(const QString &restaurantId) { return "orders.days." + restaurantId; }

JsonObject stored(Tx &tx, const QString &restaurantId)
{
    return parseJsonObject(getValue(tx, keyFor(restaurantId)).value_or(QString()).toStdString());
}

void store(Tx &tx, const QString &restaurantId, const JsonObject &days)
{
    setValue(tx, keyFor(restaurantId), QString::fromStdString(writeJson(days)));
}

}

// What changed on older days meanwhile may have been missed: they are fetched again.
void pulledSince(Tx &tx, const QString &restaurantId, int day)
{
    store(tx, restaurantId, {{"from", day}});
}

void dayIsWhole(Tx &tx, const QString &restaurantId, int day)
{
    JsonObject days = stored(tx, restaurantId);
    JsonArray list = elementsOf(memberOf(days, "days"));
    list.push_back(day);
    days["days"] = std::move(list);
    store(tx, restaurantId, days);
}

std::string wholeDaysTopic(const QString &restaurantId)
{
    return keyValueTopic(keyFor(restaurantId));
}

std::shared_ptr<Live<bool>> ordersFetchedProvider(Providers &providers, const QString &restaurantId)
{
    const LanOverlay orders = ordersOverlay();
    const auto isFetched = [orders, restaurantId](Tx &tx) { return orders.lastFetched(tx, restaurantId).has_value(); };
    return providers.get<AppDatabase>()->watch({orders.lastFetchedTopic(restaurantId)}, isFetched);
}

QList<int> missingDays(Tx &tx, const QString &restaurantId, const QList<int> &days, int today)
{
    const JsonObject known = stored(tx, restaurantId);
    // As long as no start was noted, the days from daysOfFirstSync before today on count as being
    // here.
    const qint64 from = wholeAt(known, "from").value_or(shiftedDay(today, -daysOfFirstSync));
    const QList<qint64> whole = readEach(elementsOf(memberOf(known, "days")), wholeOf);
    QList<int> missing;
    // With from at 500 and 498 noted as whole, of 497, 498 and 500 just 497 is missing.
    for (const int day : days)
        if (day < from && !whole.contains(day))
            missing << day;
    return missing;
}
