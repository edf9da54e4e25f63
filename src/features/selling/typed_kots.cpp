#include "features/selling/typed_kots.h"
#include "core/db/key_values.h"
#include "core/db/session_database.h"
#include "features/auth/session_controller.h"
#include "features/selling/billing_service.h"

static QString keyOf(const QString &restaurantId) { return "typedKots/" + restaurantId; }

static JsonObject typedKots(Tx &tx, const QString &restaurantId)
{
    return parseJsonObject(getValue(tx, keyOf(restaurantId)).value_or(QString()).toStdString());
}

static void write(Tx &tx, const QString &restaurantId, const JsonObject &kots)
{
    setValue(tx, keyOf(restaurantId), kots.empty() ? std::nullopt : std::optional(QString::fromStdString(writeJson(kots))));
}

void keepTyped(Tx &tx, const QString &restaurantId, const QString &id, const TypedKot &kot)
{
    JsonObject kots = typedKots(tx, restaurantId), json{{"t", jsonText(kot.tableId)}, {"i", jsonList(kot.lines)}, {"nt", jsonText(kot.note)}};
    if (kot.guests)
        json["g"] = {jsonText(kot.guests->table), kot.guests->order, jsonText(kot.guests->openedBy)};
    kots[jsonText(id)] = std::move(json);
    write(tx, restaurantId, kots);
}

void forgetTyped(Tx &tx, const QString &restaurantId, const QString &id)
{
    JsonObject kots = typedKots(tx, restaurantId);
    if (kots.stable_erase(jsonText(id)) > 0)
        write(tx, restaurantId, kots);
}

Task<> saveTypedForLater(Providers &providers, Restaurant restaurant)
{
    const auto billing = providers.get<BillingService>();
    const auto database = providers.get<SessionDatabase>();
    const Actor actor = providers.get<SessionController>()->actor();
    const JsonObject kots = co_await database->transaction([id = restaurant.id](Tx &tx) { return typedKots(tx, id); });
    for (const auto &entry : kots) {
        const JsonObject &kot = membersOf(&entry.value());
        const JsonArray &seen = elementsOf(kot.if_contains("g"));
        const auto guests = seen.size() == 3 ? std::optional(Guests{anyText(&seen[0]), wholeOf(seen[1]).value_or(0), anyText(&seen[2])}) : std::nullopt;
        const QList<BillLine> lines = BillLine::readableIn(kot.if_contains("i"));
        if (!lines.isEmpty())
            co_await billing->hold(restaurant, textAt(kot, "t").value_or(QString()), lines, actor, textAt(kot, "nt").value_or(QString()), guests);
        co_await database->transaction([id = restaurant.id, typed = fromJsonText(entry.key())](Tx &tx) { forgetTyped(tx, id, typed); });
    }
}
