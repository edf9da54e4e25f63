// A customer's points, and what has happened to them.
#include "cloud/routes.h"
#include "cloud/store/history.h"
#include "cloud/store/points.h"
#include "core/db/docs.h"
#include "features/account/document_kinds.h"

namespace cloud {

namespace {

Reply points(Call &call)
{
    const QString customerId = call.parts[0], before = call.request.query.queryItemValue("before");
    const auto row = getDoc(call.tx, call.restaurant.id, DocKind::points, customerId);
    // Without before the history is read from its beginning; with it, the next 30 entries after
    // that place follow, so a device can page through.
    const auto after = before.isEmpty() ? std::nullopt : std::optional(EntryPlace{before.toLongLong(), {}});
    // A customer without a points document gets an empty loy and no error.
    return JsonObject{{"txns", entriesOf(call.tx, call.restaurant.id, pointsHistory(customerId), after, 30)}, {"loy", row ? parseJsonObject(row->data) : JsonObject()}};
}

const Calls calls([](Routes &routes) { routes.inRestaurant("GET", "/customers/*/loyalty", {"collect"}, points); });

}

}
