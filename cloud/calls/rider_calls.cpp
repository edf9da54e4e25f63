// Where the restaurant's riders are.
#include "cloud/routes.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/people.h"
#include "features/delivery/delivery.h"

namespace cloud {

namespace {

Reply report(Call &call)
{
    // The person comes from the session and the time from the server's clock, so a device reports
    // neither.
    JsonObject position{{"u", jsonText(call.personId)}, {"n", jsonText(personById(call.tx, call.personId).fullName.value_or(QString()))},
                        {"at", call.services.clock.milliseconds()}};
    // A number that the device doesn't send is stored as 0.
    for (const char *key : {"lat", "lng", "acc", "spd"})
        position[key] = maybeNumber(call.body, key).value_or(0);
    call.services.place(call.restaurant.id, std::move(position));
    return {};
}

Reply positions(Call &call)
{
    std::map<QString, JsonArray> drops;      // by rider
    // Takes for granted that each delivery on the way has a rider and a pin, as both are read
    // without a test.
    for (const Delivery &delivery : deliveriesOnTheWay(call.tx, call.restaurant.id))
        drops[delivery.rider->id].push_back({{"loc", latLngJson(*delivery.pin)}});
    JsonArray riders;
    // Lists the riders who have reported a position, with or without deliveries. One who has
    // deliveries but has never reported is left out.
    for (const auto &[id, known] : call.services.riders[call.restaurant.id]) {
        // A copy, so that the drops go into this reply only and not into the position that the
        // services keep.
        JsonObject position = known;
        if (drops.contains(id))
            position["dl"] = drops[id];
        riders.push_back(std::move(position));
    }
    return JsonObject{{"riders", std::move(riders)}};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/rider/pos", {"deliver"}, report);
    routes.inRestaurant("GET", "/riders/pos", {"deliver.track", "bill"}, positions);
});

}

}
