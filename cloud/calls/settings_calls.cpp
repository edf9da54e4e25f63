// A restaurant's settings, changed by patches that may arrive late, twice and in any order.
#include "cloud/routes.h"
#include "cloud/store/restaurants.h"
#include "features/settings/settings_patch.h"

namespace cloud {

namespace {

// Settings that more people may change than those with the right "settings".
const std::pair<QString, QStringList> opened[] = {
    {"of.", {"offers"}},      {"ch.", {"offers"}},      {"dc.", {"offers"}},
    {"xc.", {"accounts.admin"}}, {"xh.", {"accounts.admin"}}, {"sup.", {"stock"}},
    {"qr.dlp", {"bill", "site"}}, {"qr.fb", {"feedback", "site"}}, {"qr.", {"site"}}, {"ws.", {"site"}},
};

QStringList rightsFor(const QString &key)
{
    for (const auto &[beginning, rights] : opened) {
        if (key.startsWith(beginning))
            return rights + QStringList{"settings"};
    }
    return {"settings"};
}

SettingsChange changeFrom(const Call &call, const Json &json)
{
    const JsonObject &change = membersOf(&json);
    const JsonObject &patch = needObject(change, "patch");
    if (const auto problem = settingsPatchProblem(patch))
        throw ApiException(400, "invalid-input", "Settings: " + *problem + ".");
    for (const auto &entry : patch)
        needRight(call, rightsFor(QString::fromStdString(entry.key())));
    // A till whose clock runs ahead must not win over everybody else until then.
    return {.id = needText(change, "id"), .at = std::min(needWhole(change, "at"), call.services.clock.milliseconds()), .patch = patch};
}

Reply save(Call &call)
{
    std::vector<SettingsChange> changes;
    JsonArray acks;
    for (const Json &json : maybeList(call.body, "changes")) {
        changes.push_back(changeFrom(call, json));
        acks.push_back(Json(jsonText(changes.back().id)));
    }
    changeSettings(call.tx, call.restaurant.id, changes);
    const Restaurant restaurant = restaurantOf(call.tx, call.personId, call.restaurant.id).value();
    return JsonObject{{"now", call.services.clock.milliseconds()},
                      {"restaurant", {{"settings", restaurant.settings}, {"v", restaurant.v}}},
                      {"acks", std::move(acks)}};
}

const Calls calls([](Routes &routes) { routes.inRestaurant("POST", "/settings", {}, save); });

}

}
