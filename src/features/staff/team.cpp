/*
 * Keeps the team as JSON text in the local key-value store and offers it as a live list.
 * teamProvider starts loadTeam and returns a live value without waiting for it; that value reads
 * through storedTeam and watches the key that loadTeam writes. The two meet only in the database,
 * so both have to use keyOf.
 */
#include "features/staff/team.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/db/session_database.h"
#include "core/network/api_client.h"

namespace {

QString keyOf(const QString &restaurantId)
{
    return "team." + restaurantId;
}

Task<> loadTeam(std::shared_ptr<ApiClient> api, std::shared_ptr<SessionDatabase> database, QString restaurantId)
{
    try {
        const JsonObject reply = co_await api->get("/v1/restaurants/" + restaurantId + "/team");
        const JsonArray *team = arrayAt(reply, "team");
        // A reply without a "team" array is stored as [], which empties the list instead of
        // leaving the former one.
        const QString text = QString::fromStdString(writeJson(Json(team ? *team : JsonArray())));
        const auto store = [=](Tx &tx) {
            // Equal text isn't written again, so an unchanged team gives those who watch the key
            // no reason to read anew.
            if (getValue(tx, keyOf(restaurantId)) != text)
                setValue(tx, keyOf(restaurantId), text);
        };
        co_await database->transaction(store);
    } catch (const AppException &) {             // what was stored stays
    }
}

}

QList<TeamMember> storedTeam(Tx &tx, const QString &restaurantId)
{
    QList<TeamMember> team;
    // A missing value is parsed as empty text, and whatever isn't a JSON array gives an empty
    // team. An entry without an id is left out; a missing name or role only becomes empty.
    const auto json = parseJson(getValue(tx, keyOf(restaurantId)).value_or(QString()).toStdString());
    const JsonArray *entries = json ? json->if_array() : nullptr;
    for (const Json &entry : entries ? *entries : JsonArray()) {
        const JsonObject &member = membersOf(&entry);
        if (const auto id = textAt(member, "id"))
            team.append({.id = *id, .name = textAt(member, "name").value_or(QString()), .role = textAt(member, "role").value_or(QString())});
    }
    return team;
}

std::shared_ptr<Live<QList<TeamMember>>> teamProvider(Providers &providers, const QString &restaurantId)
{
    launch("Loading the team", loadTeam(providers.get<ApiClient>(), providers.get<SessionDatabase>(), restaurantId));
    const auto watch = [&] {
        return providers.get<AppDatabase>()->watch({keyValueTopic(keyOf(restaurantId))}, [=](Tx &tx) { return storedTeam(tx, restaurantId); });
    };
    return providers.live<QList<TeamMember>>("team/" + restaurantId, watch);
}
