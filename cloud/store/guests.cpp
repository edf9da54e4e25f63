/*
 * Stores what guests send from their table or the website and reads it back for staff and for the
 * guests themselves. Orders, waiter calls and ratings become board documents; rejected orders,
 * guests who left and ended web orders go into tables of their own. A web order is priced by
 * priceWebOrder, put on the board by addWebOrder, and moved to the ended ones by keepForGuest,
 * after which webOrderWith still finds it.
 */
#include "cloud/store/guests.h"
#include "cloud/store/changed_docs.h"
#include "features/billing/billing_settings.h"
#include "features/offers/offer_engine.h"

namespace cloud {

// The primary key of ended_web_orders allows one row for a restaurant and tracking key, and
// keepForGuest relies on it to replace the earlier copy.
static const Tables tables("CREATE TABLE IF NOT EXISTS rejected_orders (restaurant_id TEXT NOT NULL, table_id TEXT NOT NULL, at INTEGER NOT NULL, lines TEXT NOT NULL, running INTEGER, opened_by TEXT);"
                           "CREATE INDEX IF NOT EXISTS rejected_orders_since ON rejected_orders (restaurant_id, at);"
                           "CREATE TABLE IF NOT EXISTS ended_web_orders (restaurant_id TEXT NOT NULL, tracking_key TEXT NOT NULL, id TEXT NOT NULL, data TEXT NOT NULL,"
                           " PRIMARY KEY (restaurant_id, tracking_key)) WITHOUT ROWID;"
                           "CREATE TABLE IF NOT EXISTS left_guests (restaurant_id TEXT NOT NULL, at INTEGER NOT NULL, data TEXT NOT NULL);"
                           "CREATE INDEX IF NOT EXISTS left_guests_since ON left_guests (restaurant_id, at);");

// Also one that staff have answered by now is known.
static void addOnce(Tx &tx, const QString &restaurantId, const QString &kind, const QString &id, const JsonObject &data)
{
    // Without this test a request sent twice would put the guest's first version back over what
    // staff have changed since.
    if (!getDoc(tx, restaurantId, kind, id))
        storeBoardDoc(tx, restaurantId, kind, id, data);
}

void addGuestOrder(Tx &tx, const QString &restaurantId, const QrOrder &order)
{
    JsonObject data{{"t", jsonText(order.tableId)}, {"at", order.at}, {"n", jsonText(order.name)}, {"ph", jsonText(order.phone)}, {"i", jsonList(order.lines)}};
    putText(data, "nt", order.note);
    // "o" and "ob" are written together or not at all.
    if (order.guests) {
        data["o"] = order.guests->order;
        data["ob"] = jsonText(order.guests->openedBy);
    }
    addOnce(tx, restaurantId, DocKind::guestOrder, order.id, data);
}

void guestOrderWasRejected(Tx &tx, const QString &restaurantId, const QrOrder &order, qint64 at)
{
    const std::optional<Guests> &guests = order.guests;
    // Both guest columns are NULL if the order had no known guests. rejectedOrders tests just
    // "running" for that, so the two must be set together.
    tx.run("INSERT INTO rejected_orders (restaurant_id, table_id, at, lines, running, opened_by) VALUES (?, ?, ?, ?, ?, ?)", restaurantId, order.tableId, at,
           writeJson(jsonList(order.lines)), guests ? std::optional(guests->order) : std::nullopt, guests ? std::optional(guests->openedBy) : std::nullopt);
}

QList<QrOrder> rejectedOrders(Tx &tx, const QString &restaurantId, qint64 since)
{
    QList<QrOrder> rejected;
    const auto add = [&rejected](SQLite::Statement &row) {
        // Lines that can't be parsed are passed on as null, so the rejection itself is still
        // listed.
        const auto lines = parseJson(utf8In(row.getColumn(1)));
        const QString table = textIn(row.getColumn(0));
        rejected << QrOrder{.id = {}, .tableId = table, .at = row.getColumn(4).getInt64(), .lines = BillLine::readableIn(lines ? &*lines : nullptr),
                            .guests = row.getColumn(2).isNull() ? std::nullopt : std::optional(Guests{table, row.getColumn(2).getInt64(), textIn(row.getColumn(3))})};
    };
    tx.each("SELECT table_id, lines, running, opened_by, at FROM rejected_orders WHERE restaurant_id = ? AND at >= ? ORDER BY at", add, restaurantId, since);
    return rejected;
}

void keepWhoLeft(Tx &tx, const QString &restaurantId, const JsonObject &order, qint64 at)
{
    tx.run("INSERT INTO left_guests (restaurant_id, at, data) VALUES (?, ?, ?)", restaurantId, at, writeJson(order));
}

QList<RunOrder> guestsWhoLeft(Tx &tx, const QString &restaurantId)
{
    QList<RunOrder> guests;
    const auto add = [&guests](SQLite::Statement &row) {
        if (const auto order = RunOrder::fromJson(parseJsonObject(utf8In(row.getColumn(0)))))
            guests << *order;
    };
    // Takes the latest 200, newest first; a row that is no readable RunOrder is left out, so fewer
    // may come back.
    tx.each("SELECT data FROM left_guests WHERE restaurant_id = ? ORDER BY at DESC LIMIT 200", add, restaurantId);
    return guests;
}

void callWaiterTo(Tx &tx, const QString &restaurantId, const QString &tableId)
{
    // The table's id is the document's id, so calling again renews the time instead of adding a
    // second call.
    storeBoardDoc(tx, restaurantId, DocKind::guestCall, tableId, JsonObject{{"at", tx.clock().seconds()}});
}

void addRating(Tx &tx, const QString &restaurantId, const GuestFeedback &rating)
{
    JsonObject data{{"r", rating.rating}, {"n", jsonText(rating.name)}, {"at", rating.at}, {"tg", jsonTexts(rating.tags)}, {"src", jsonText(rating.source)}};
    putText(data, "tx", rating.text);
    putText(data, "ph", rating.phone);
    putFlag(data, "ok", rating.wantsCall);
    putText(data, "b", rating.bill);
    putText(data, "t", rating.table);
    // Fresh is not written, so a rating without "s" is one that nobody has dealt with.
    if (rating.status != FeedbackStatus::Fresh)
        data["s"] = jsonText(feedbackStatusCode(rating.status));
    putText(data, "nt", rating.note);
    putText(data, "sb", rating.noteBy);
    addOnce(tx, restaurantId, DocKind::rating, rating.key, data);
}

DeliveryQuote priceWebOrder(WebDeliveryOrder &order, const Restaurant &restaurant, const Clock &clock)
{
    // The quote looks at the subtotal before offers: with lines of 40000 and an offer of 4000 off,
    // it is asked for 40000, not 36000.
    const DeliveryQuote quote = deliveryQuote(DeliverySettings::of(restaurant), order.pin, computeTotals(order.lines, {}).subtotal);
    // A missing fee or distance becomes 0 in the order, so callers must look at the returned quote
    // to tell "free" from "no fee known".
    order.charge = quote.fee.value_or(0);
    order.km = quote.km.value_or(0);
    order.adjusts = autoAdjusts(OfferBook::fromSettings(restaurant.settings), {}, order.lines, clock.now().date(), OrderType::Delivery);
    // Comes last, since it needs the charge and the offers set above. The charge is added for the
    // total only; order.adjusts keeps the offers alone.
    order.total = computeTotals(order.lines, withDeliveryCharge(order.adjusts, order.charge), BillingSettings::of(restaurant).rounding).total;
    return quote;
}

void addWebOrder(Tx &tx, const QString &restaurantId, const WebDeliveryOrder &order, const QString &trackingKey)
{
    // Expects an order that priceWebOrder has filled, as charge, distance and total are stored as
    // they are. State "w" is what takeWebOrder accepts as still undecided.
    JsonObject data{{"at", order.createdAt}, {"n", jsonText(order.name)}, {"ph", jsonText(order.phone)}, {"ad", jsonText(order.address)}, {"loc", latLngJson(order.pin)},
                    {"i", jsonList(order.lines)}, {"py", jsonText(deliveryPayCode(order.pay))}, {"dc", order.charge}, {"km", order.km}, {"tt", order.total},
                    {"s", "w"}, {"tkey", jsonText(trackingKey)}};
    if (!order.adjusts.isEmpty())
        data["a"] = jsonList(order.adjusts);
    putText(data, "lm", order.landmark);
    putText(data, "nt", order.note);
    addOnce(tx, restaurantId, DocKind::webOrder, order.id, data);
}

void keepForGuest(Tx &tx, const QString &restaurantId, const QString &orderId, const JsonObject &order)
{
    // An order without a tracking key is not kept, as the table is keyed by it.
    if (const auto key = textAt(order, "tkey"))
        tx.run("INSERT OR REPLACE INTO ended_web_orders (restaurant_id, tracking_key, id, data) VALUES (?, ?, ?, ?)", restaurantId, *key, orderId, writeJson(order));
}

std::optional<std::pair<QString, JsonObject>> keptForGuest(Tx &tx, const QString &restaurantId, const QString &keyOrId)
{
    // One parameter is compared with both columns, so a guest's key and a till's order id find the
    // same row.
    return firstRow(tx, "SELECT id, data FROM ended_web_orders WHERE restaurant_id = ?1 AND ?2 IN (tracking_key, id)",
                    [](SQLite::Statement &row) { return std::pair(textIn(row.getColumn(0)), parseJsonObject(utf8In(row.getColumn(1)))); }, restaurantId, keyOrId);
}

JsonObject webOrderWith(Tx &tx, const QString &restaurantId, const QString &id)
{
    // The board comes first, so an order still open is read as it stands now. If it is in neither
    // place the result is an empty object.
    const auto row = getDoc(tx, restaurantId, DocKind::webOrder, id);
    const JsonObject order = row ? parseJsonObject(row->data) : JsonObject();
    const auto kept = order.empty() ? keptForGuest(tx, restaurantId, id) : std::nullopt;
    return kept ? kept->second : order;
}

}
