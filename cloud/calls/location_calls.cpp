// A link with which a customer tells the restaurant where to deliver.
#include "cloud/routes.h"
#include "cloud/store/data_operations.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/secrets.h"
#include "features/data/records.h"

namespace cloud {

namespace {

// Makes the link and remembers for whom it is. Nothing is written to the customer's record until
// takeLocation gets an answer with the same secret.
Reply askForLocation(Call &call)
{
    const QString customerId = call.parts[0], secret = newSecret();
    if (!recordWith<Customer>(call.tx, call.restaurant.id, customerId))
        throw ApiException(404, "not-found", "The server does not know this customer yet. Try again in a moment.");
    // The secret is the only key to the restaurant and the customer, since whoever opens the link
    // is not signed in.
    call.services.locationRequests[secret] = {call.restaurant.id, customerId};
    return JsonObject{{"url", jsonText(call.services.address.toString() + "/here/" + secret)}};
}

Reply locationPage(Call &)
{
    // The script posts to location.href, the address it was loaded from, so the secret in the path
    // reaches takeLocation as parts[0]. The body is loc with latitude first, then longitude.
    return {R"(<!doctype html><meta charset=utf-8><meta name=viewport content="width=device-width"><title>Where are you?</title>
<body style="font:18px sans-serif;margin:2em"><p>The restaurant asks where to bring your order.</p><button>Share my location</button><script>
document.querySelector('button').onclick = () => navigator.geolocation.getCurrentPosition(async ({coords}) => {
  const reply = await fetch(location.href, {method: 'POST', body: JSON.stringify({loc: [coords.latitude, coords.longitude]})})
  document.body.textContent = reply.ok ? 'Thank you.' : 'This link is no longer valid.'
})</script>)", "text/html"};
}

Reply takeLocation(Call &call)
{
    // Extracting takes the request out of the map, so a link works for one post and a second one
    // gets the 404 below.
    const auto asked = call.services.locationRequests.extract(call.parts[0]);
    const auto place = latLngOf(call.body.if_contains("loc"));
    if (!asked || !place)
        throw ApiException(404, "not-found", "This link is no longer valid.");
    const auto &[restaurantId, customerId] = asked.mapped();
    auto customer = recordWith<Customer>(call.tx, restaurantId, customerId);
    // A customer who has gone since the link was made is no error for the guest, who still reads
    // the thanks.
    if (!customer)
        return {};
    customer->location = place;
    const qint64 now = call.services.clock.milliseconds();
    // The secret serves as the operation's id, and its data is the customer with the new location
    // already set.
    takeOperation(call.tx, {restaurantId, customer->name, now}, "money",
                  {{"id", jsonText(call.parts[0])}, {"op", "cus"}, {"cus", jsonText(customerId)}, {"data", customer->toData()}, {"at", now}});
    customerIsAt(call.tx, restaurantId, customerId, *place);
    return {};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("POST", "/customers/*/locreq", {"customers", "bill", "deliver"}, askForLocation);
    routes.open("GET", "/here/*", locationPage);
    routes.open("POST", "/here/*", takeLocation);
});

}

}
