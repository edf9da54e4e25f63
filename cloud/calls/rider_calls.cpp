// Where the restaurant's riders are.
#include "cloud/routes.h"
#include "cloud/store/people.h"

namespace cloud {

namespace {

Reply report(Call &call)
{
    JsonObject position{{"u", jsonText(call.personId)}, {"n", jsonText(personById(call.tx, call.personId).fullName.value_or(QString()))},
                        {"at", call.services.clock.milliseconds()}};
    for (const char *key : {"lat", "lng", "acc", "spd"})
        position[key] = maybeNumber(call.body, key).value_or(0);
    call.services.riders[call.restaurant.id][call.personId] = position;
    position["t"] = "pos";
    call.services.announcements.emplace_back(call.restaurant.id, std::move(position));
    return {};
}

Reply positions(Call &call)
{
    JsonArray riders;
    for (const auto &[id, position] : call.services.riders[call.restaurant.id])
        riders.push_back(position);
    return JsonObject{{"riders", std::move(riders)}};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/rider/pos", {"deliver"}, report);
    routes.inRestaurant("GET", "/riders/pos", {"deliver.track", "deliver", "bill"}, positions);
});

}

}
