// Stock between the outlets of one owner. Whoever may move stock in one of them acts for it.
#include "cloud/routes.h"
#include "cloud/store/outlets.h"
#include "cloud/store/people.h"
#include "cloud/store/transfers.h"
#include "core/errors/errors.h"
#include "features/data/records.h"
#include <algorithm>

namespace cloud {

namespace {

// Who acts, for which restaurant and when. The time is the server's, not the device's, and a
// person without a name gives an empty one.
Sender by(const Call &call)
{
    return {call.restaurant.id, personById(call.tx, call.personId).fullName.value_or(QString()), call.services.clock.milliseconds()};
}

Reply reply(const Transfer &transfer)
{
    return JsonObject{{"transfer", transfer.toJson()}};
}

Reply transfers(Call &call)
{
    const auto asked = [&call](const char *key) { return call.request.query.queryItemValue(key); };
    // Any "box" other than "out", even a missing one, asks for the incoming side. An empty
    // "before" means no limit, which differs from 0.
    const TransferPage page = transfersOf(call.tx, call.restaurant.id, asked("box") != u"out", asked("before").isEmpty() ? std::nullopt : std::optional(asked("before").toLongLong()));
    return JsonObject{{"transfers", jsonList(page.transfers)}, {"more", page.more}};
}

// The step is a template argument, so each of sending, receiving and cancelling becomes a plain
// function that a route can take. A new step fits if it has the same four parameters and returns
// the Transfer.
template <Transfer (*step)(Tx &, const Sender &, const QString &, const JsonObject &)>
Reply take(Call &call)
{
    return reply(step(call.tx, by(call), call.parts.first(), call.body));
}

Reply itemsOfOutlet(Call &call)
{
    const QString outletId = call.parts.first();
    // The outlets of whoever owns the restaurant in the request, not of the person asking, who may
    // be staff. The check comes before any item of the other outlet is read.
    const QList<Outlet> outlets = outletsOf(call.tx, ownerOf(call.tx, call.restaurant.id));
    if (std::ranges::find(outlets, outletId, &Outlet::id) == outlets.end())
        throw ApiException(403, "not-allowed", "This restaurant is not one of your outlets.");
    QList<InventoryItem> items = allRecords<InventoryItem>(call.tx, outletId).all();
    // The records still include deleted items, which must not be offered for a transfer.
    items.removeIf([](const InventoryItem &item) { return item.deleted; });
    // QString compares by character code, so "Zucchini" comes before "apple".
    std::ranges::sort(items, {}, &InventoryItem::name);
    JsonArray list;
    // Each item is a short array and not an object, so the order of id, name and unit is part of
    // the reply's format.
    for (const InventoryItem &item : items)
        list.push_back({jsonText(item.id), jsonText(item.name), jsonText(item.unit)});
    return JsonObject{{"items", std::move(list)}};
}

// Looking at transfers is open to "stock.admin" as well; whatever moves stock, and the items of
// another outlet, names "stock" alone.
const Calls calls([](Routes &routes) {
    const QStringList moves{"stock"};
    routes.inRestaurant("GET", "/transfers", {"stock", "stock.admin"}, transfers);
    routes.inRestaurant("GET", "/transfers/*", {"stock", "stock.admin"}, [](Call &call) { return reply(transferWith(call.tx, call.restaurant.id, call.parts.first())); });
    routes.inRestaurant("POST", "/transfers", moves, [](Call &call) { return reply(addTransfer(call.tx, by(call), call.body)); });
    routes.inRestaurant("POST", "/transfers/*/send", moves, take<sendTransfer>);
    routes.inRestaurant("POST", "/transfers/*/receive", moves, take<receiveTransfer>);
    routes.inRestaurant("POST", "/transfers/*/cancel", moves, take<cancelTransfer>);
    routes.inRestaurant("GET", "/outlets/*/items", moves, itemsOfOutlet);
});

}

}
