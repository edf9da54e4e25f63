/*
 * Keeps half-typed table entries as one JSON object per restaurant in the key-value store, each
 * under its id. Keeping or forgetting an entry reads and rewrites that whole object inside the
 * caller's transaction. At the next start saveTypedForLater() turns the entries into held items,
 * empties the store in the same transaction, and only then asks for a sync.
 */
#include "features/selling/typed_kots.h"
#include "core/db/key_values.h"
#include "core/db/session_database.h"
#include "features/auth/session_controller.h"
#include "features/orders/orders_repository.h"
#include "features/selling/table_bills.h"
#include "features/tables/running_tables.h"

static QString keyOf(const QString &restaurantId) { return "typedKots/" + restaurantId; }

static JsonObject typedKots(Tx &tx, const QString &restaurantId)
{
    return parseJsonObject(getValue(tx, keyOf(restaurantId)).value_or(QString()).toStdString());
}

static void write(Tx &tx, const QString &restaurantId, const JsonObject &kots)
{
    // When the last entry goes, the value is cleared instead of storing an empty object. Both read
    // back as no entries.
    setValue(tx, keyOf(restaurantId), kots.empty() ? std::nullopt : std::optional(QString::fromStdString(writeJson(kots))));
}

void keepTyped(Tx &tx, const QString &restaurantId, const QString &id, const TypedKot &kot)
{
    JsonObject kots = typedKots(tx, restaurantId), json{{"t", jsonText(kot.tableId)}, {"i", jsonList(kot.lines)}, {"nt", jsonText(kot.note)}};
    if (kot.guests)
        json["g"] = {jsonText(kot.guests->table), kot.guests->order, jsonText(kot.guests->openedBy)};
    // An id that is kept again replaces its earlier entry, so only the latest state of the typing
    // survives.
    kots[jsonText(id)] = std::move(json);
    write(tx, restaurantId, kots);
}

void forgetTyped(Tx &tx, const QString &restaurantId, const QString &id)
{
    JsonObject kots = typedKots(tx, restaurantId);
    if (kots.stable_erase(jsonText(id)) > 0)
        write(tx, restaurantId, kots);
}

void hold(Tx &tx, const Desk &desk, const TypedKot &kot)
{
    // The guests may have moved since, so the table where they sit now comes first. If they are
    // not found at one, the table that was typed for is used.
    const QString table = kot.guests ? tableOf(*kot.guests, runningTables(tx, desk.restaurantId())) : QString();
    holdItems(tx, desk, table.isEmpty() ? kot.tableId : table, kot.lines, kot.note);
}

static TypedKot read(const JsonObject &kot)
{
    // keepTyped() writes three elements here or leaves "g" out. With another count the guests are
    // unknown, and hold() falls back on the table id.
    const JsonArray &seen = elementsOf(kot.if_contains("g"));
    return {.tableId = textAt(kot, "t").value_or(QString()),
            .guests = seen.size() == 3 ? std::optional(Guests{anyText(&seen[0]), wholeOf(seen[1]).value_or(0), anyText(&seen[2])}) : std::nullopt,
            .lines = BillLine::readableIn(kot.if_contains("i")), .note = textAt(kot, "nt").value_or(QString())};
}

Task<> saveTypedForLater(Providers &providers, Restaurant restaurant)
{
    const auto orders = providers.get<OrdersRepository>();
    // The restaurant is moved into the desk, so its id must be read from there afterwards. The
    // shared pointer lets the stored lambda and this coroutine use the same desk.
    const auto desk = std::make_shared<const Desk>(std::move(restaurant), providers.get<SessionController>()->actor(), *providers.get<Clock>());
    const auto store = [desk](Tx &tx) {      // all at once: what is at its table and still here would come there again
        const JsonObject kots = typedKots(tx, desk->restaurantId());
        if (kots.empty())
            return false;
        // Entries without readable lines are not held, and they go with the rest when the store is
        // emptied below.
        for (const auto &entry : kots)
            if (const TypedKot kot = read(membersOf(&entry.value())); !kot.lines.isEmpty())
                hold(tx, *desk, kot);
        write(tx, desk->restaurantId(), {});
        return true;
    };
    if (co_await providers.get<SessionDatabase>()->transaction(store))
        orders->syncSoon(desk->restaurantId(), 0);
}
