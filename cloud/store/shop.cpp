/*
 * Sells goods from stored JSON. shopQuote() prices a cart against the current products, offers and
 * comebacks; beginShopCheckout() quotes again, compares the total with what the person expects and
 * stores the result as an order with a payment session. payShopOrder() and failShopPayment() find
 * it by that session. Paying is what takes goods from stock and resets the views that
 * viewShopProduct() counts. Paid orders in turn decide who still gets a welcome offer.
 */
#include "cloud/store/shop.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/shop/shop_catalogue.h"
#include "features/shop/shop_orders.h"
#include <QUuid>

namespace cloud {

namespace {

// `place` is SQLite's row number, so sorting by it gives the order of insertion. `session` is
// unique, but many rows may hold NULL there.
const Tables tables("CREATE TABLE IF NOT EXISTS shop_products (place INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, data TEXT NOT NULL);"
                    "CREATE TABLE IF NOT EXISTS shop_offers (place INTEGER PRIMARY KEY, id TEXT NOT NULL UNIQUE, data TEXT NOT NULL);"
                    "CREATE TABLE IF NOT EXISTS shop_carts (person_id TEXT PRIMARY KEY, data TEXT NOT NULL);"
                    "CREATE TABLE IF NOT EXISTS shop_views (person_id TEXT NOT NULL, product_id TEXT NOT NULL, views INTEGER NOT NULL, comeback TEXT,"
                    " PRIMARY KEY (person_id, product_id));"
                    "CREATE TABLE IF NOT EXISTS shop_orders (id TEXT PRIMARY KEY, person_id TEXT NOT NULL, at INTEGER NOT NULL, session TEXT UNIQUE, data TEXT NOT NULL);");

constexpr qint64 day = 86'400'000;
constexpr double gstRate = 18;

JsonObject readData(SQLite::Statement &row) { return parseJsonObject(utf8In(row.getColumn(0))); }

JsonArray all(Tx &tx, const char *sql)
{
    JsonArray list;
    tx.each(sql, [&list](SQLite::Statement &row) { list.push_back(readData(row)); });
    return list;
}

// Expired comebacks are left out here but stay in the table, where viewShopProduct() takes them as
// a sign that this person has had one.
JsonArray liveComebacks(Tx &tx, const QString &personId)
{
    JsonArray live;
    tx.each("SELECT comeback FROM shop_views WHERE person_id = ? AND comeback IS NOT NULL", [&](SQLite::Statement &row) {
        const JsonObject comeback = readData(row);
        if (ShopComeback::fromJson(comeback).isLive(tx.clock().milliseconds()))
            live.push_back(comeback);
    }, personId);
    return live;
}

// Holds all offers, also those that are over or only for newcomers. Whoever uses them must filter,
// as shopQuote() does.
ShopCatalogue catalogueOf(Tx &tx, const QString &personId)
{
    return ShopCatalogue::fromJson({{"products", all(tx, "SELECT data FROM shop_products ORDER BY place")}, {"offers", all(tx, "SELECT data FROM shop_offers ORDER BY place")},
                                    {"comebacks", liveComebacks(tx, personId)}});
}

// A refunded order still counts: its payment can't be taken again, and it uses up the welcome
// offer.
bool isPaid(const JsonObject &order) { return textAt(order, "payStatus") == u"paid" || textAt(order, "payStatus") == u"refunded"; }

bool hasBought(Tx &tx, const QString &personId)
{
    return std::ranges::any_of(shopOrders(tx, personId), [](const Json &order) { return isPaid(order.get_object()); });
}

// What is wrong with so many of it; empty: nothing.
QString problemWith(const ShopProduct *product, qint64 quantity)
{
    if (!product)
        return QStringLiteral("No longer sold");
    // `stock` may be nothing, which means that pieces aren't counted; then `inStock` alone
    // decides.
    if (!product->inStock || product->stock == 0)
        return QStringLiteral("Out of stock");
    if (product->stock && quantity > *product->stock)
        return QStringLiteral("Only %1 left").arg(*product->stock);
    return quantity > product->most() ? QStringLiteral("At most %1 in one order").arg(product->most()) : QString();
}

// Sums the lines the offer is for, then takes its percentage or fixed amount, but no more than
// that sum or `maxDisc`. A fixed 500 on goods for 300 gives 300, and with a `maxDisc` of 200 it
// gives 200. Below `minOrder` it gives nothing.
qint64 discountOf(const ShopOffer &offer, const JsonArray &lines)
{
    qint64 sum = 0;
    for (const Json &line : lines)
        if (offer.isFor(needText(line.get_object(), "pid")))
            sum += needWhole(line.get_object(), "amount");
    if (sum == 0 || sum < offer.minOrder)
        return 0;
    return std::min({sum, offer.percent ? percentOf(sum, double(offer.discValue)) : offer.discValue, offer.maxDisc.value_or(sum)});
}

// Writes a new order or replaces the data of a known one; person and time of the first write stay.
// `session` is overwritten too, so whoever changes an order must pass it along, or its payment
// page is lost.
void store(Tx &tx, const QString &personId, const JsonObject &order, const std::optional<QString> &session)
{
    tx.run("INSERT INTO shop_orders (id, person_id, at, session, data) VALUES (?1, ?2, ?3, ?4, ?5) ON CONFLICT (id) DO UPDATE SET session = ?4, data = ?5",
           needText(order, "id"), personId, needWhole(order, "createdAt"), session, writeJson(order));
}

struct Known {
    QString personId;
    JsonObject order;
};
// An order whose session was set to NULL is not found, because NULL equals nothing in SQL. That is
// how beginShopCheckout() retires old pages.
std::optional<Known> orderWith(Tx &tx, const QString &session)
{
    return firstRow(tx, "SELECT data, person_id FROM shop_orders WHERE session = ?", [](SQLite::Statement &row) { return Known{textIn(row.getColumn(1)), readData(row)}; }, session);
}

}

void addShopProduct(Tx &tx, const JsonObject &product)
{
    tx.run("INSERT OR IGNORE INTO shop_products (id, data) VALUES (?, ?)", needText(product, "id"), writeJson(product));
}

void addShopOffer(Tx &tx, const JsonObject &offer)
{
    tx.run("INSERT OR IGNORE INTO shop_offers (id, data) VALUES (?, ?)", needText(offer, "id"), writeJson(offer));
}

JsonObject shopCatalogue(Tx &tx, const QString &personId)
{
    JsonArray offers;
    // Hides the offers that shopQuote() wouldn't grant either: those that are over, and welcome
    // offers after a first paid order.
    for (const Json &offer : all(tx, "SELECT data FROM shop_offers ORDER BY place"))
        if (const ShopOffer known = ShopOffer::fromJson(offer.get_object()); !known.isOver(tx.clock().milliseconds()) && !(known.welcome && hasBought(tx, personId)))
            offers.push_back(offer);
    const JsonArray orders = shopOrders(tx, personId);
    // Relies on the order of OrderStatus: whatever comes before Delivered is still under way.
    const auto open = std::ranges::count_if(orders, [](const Json &each) {
        return textAt(each.get_object(), "payStatus") == u"paid" && orderStatusOf(textAt(each.get_object(), "status")) < OrderStatus::Delivered;
    });
    return {{"products", all(tx, "SELECT data FROM shop_products ORDER BY place")}, {"offers", offers}, {"comebacks", liveComebacks(tx, personId)},
            {"cart", savedShopCart(tx, personId).toJson()}, {"openOrders", open}, {"paymentsReady", true}};
}

JsonObject viewShopProduct(Tx &tx, const QString &personId, const QString &productId)
{
    constexpr int patience = 3;
    const ShopCatalogue catalogue = catalogueOf(tx, personId);
    const ShopProduct *product = catalogue.product(productId);
    if (!product)
        return {{"comeback", nullptr}, {"fresh", false}};
    tx.run("INSERT INTO shop_views (person_id, product_id, views) VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET views = views + 1", personId, productId);
    const auto views = firstRow(tx, "SELECT views, comeback FROM shop_views WHERE person_id = ? AND product_id = ?",
                                [](SQLite::Statement &row) { return std::pair(row.getColumn(0).getInt(), textOrNothing(row.getColumn(1))); }, personId, productId);
    // The first two views end here; the third finds `views` at 3 and goes on. An expired comeback
    // also ends here and gives null, so looking on brings no second one until payShopOrder()
    // clears it.
    if (views->second || views->first < patience) {
        const auto live = liveComebacks(tx, personId);
        const auto known = std::ranges::find_if(live, [&](const Json &each) { return textAt(each.get_object(), "pid") == productId; });
        return {{"comeback", known == live.end() ? Json() : *known}, {"fresh", false}};
    }
    // About 5 % of the price, rounded down to a multiple of 100: 249900 / 2000 is 124 in whole
    // numbers, which gives 12400. Multiplying first would lose that rounding.
    const JsonObject comeback{{"id", jsonText(ShortIds::create())}, {"pid", jsonText(productId)}, {"amount", product->price / 2000 * 100}, {"expiresAt", tx.clock().milliseconds() + day}};
    tx.run("UPDATE shop_views SET comeback = ? WHERE person_id = ? AND product_id = ?", writeJson(comeback), personId, productId);
    return {{"comeback", comeback}, {"fresh", true}};
}

ShopGoods savedShopCart(Tx &tx, const QString &personId)
{
    const auto saved = firstRow(tx, "SELECT data FROM shop_carts WHERE person_id = ?", [](SQLite::Statement &row) { return parseJson(utf8In(row.getColumn(0))).value(); }, personId);
    return saved ? ShopGoods::fromJson(saved->as_array()) : ShopGoods();
}

void saveShopCart(Tx &tx, const QString &personId, const ShopGoods &cart)
{
    tx.run("INSERT INTO shop_carts (person_id, data) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET data = ?2", personId, writeJson(cart.toJson()));
}

JsonObject shopQuote(Tx &tx, const QString &personId, const ShopGoods &cart)
{
    const ShopCatalogue catalogue = catalogueOf(tx, personId);
    JsonArray lines, problems;
    qint64 mrpTotal = 0, subtotal = 0, comebackOff = 0;
    for (const ShopItem &item : cart.items) {
        const ShopProduct *product = catalogue.product(item.productId);
        // Asking for too many gives a problem and a line; what can't be had at all gives a problem
        // and no line, so it adds nothing to the sums.
        if (const QString problem = problemWith(product, item.quantity); !problem.isEmpty())
            problems.push_back({{"pid", jsonText(item.productId)}, {"problem", jsonText(problem)}});
        if (!product || !product->inStock || product->stock == 0)
            continue;
        const qint64 amount = item.quantity * product->price;
        lines.push_back({{"pid", jsonText(item.productId)}, {"title", jsonText(product->title)}, {"imageUrl", jsonText(product->cover())}, {"qty", item.quantity},
                         {"mrp", product->mrp}, {"price", product->price}, {"amount", amount}});
        mrpTotal += item.quantity * product->mrp;
        subtotal += amount;
        // Taken off once per line, not per piece, and at most what the line costs.
        if (const auto comeback = catalogue.comebackFor(item.productId, tx.clock().milliseconds()))
            comebackOff += std::min(comeback->amount, amount);
    }
    qint64 discount = 0;
    Json offer;
    for (const ShopOffer &each : catalogue.offers) {
        const qint64 off = discountOf(each, lines);
        // Offers don't add up: the one that takes off most wins, and the first of equals.
        // Comparing amounts first also spares the query of hasBought() for offers that would lose
        // anyway.
        if (off <= discount || (each.welcome && hasBought(tx, personId)) || each.isOver(tx.clock().milliseconds()))
            continue;
        discount = off;
        offer = {{"title", jsonText(each.title)}};
    }
    // Keeps the total from falling below zero: with a subtotal of 1000, a discount of 800 and
    // comebacks of 300, only 200 of these count.
    comebackOff = std::min(comebackOff, subtotal - discount);
    const qint64 total = subtotal - discount - comebackOff;
    // `gst` is contained in the total, not added to it: 18 parts of 118, so 1800 of 11800.
    return {{"lines", lines}, {"mrpTotal", mrpTotal}, {"subtotal", subtotal}, {"discount", discount}, {"comebackOff", comebackOff}, {"shipping", 0}, {"total", total},
            {"gst", shareOf(total, gstRate, 100 + gstRate)}, {"offer", offer}, {"problems", problems}};
}

JsonObject beginShopCheckout(Tx &tx, const QString &personId, const ShopCheckoutWish &wish)
{
    const JsonObject quote = shopQuote(tx, personId, wish.cart);
    const ShopQuote read = ShopQuote::fromJson(quote);
    // Only lines are checked. An item that is sold out has none and doesn't stop the order, which
    // then holds the rest, provided the expected total was that of the rest.
    for (const ShopLine &line : read.lines)
        if (const QString problem = read.problemOf(line.productId); !problem.isEmpty())
            throw ApiException(409, "cart-changed", line.title + ": " + problem + '.');
    if (read.lines.isEmpty() || read.sums.total != wish.expectTotal)
        throw ApiException(409, "cart-changed", "Something in your cart has changed. Please look at it again.");
    // Must run before the new order is stored, or it would take away the new session as well.
    tx.run("UPDATE shop_orders SET session = NULL WHERE person_id = ? AND json_extract(data, '$.payStatus') != 'paid'", personId);
    JsonObject order{{"id", jsonText(ShortIds::create(12))}, {"status", "pending"}, {"payStatus", "created"}, {"items", quote.at("lines")}};
    for (const char *key : {"mrpTotal", "subtotal", "discount", "comebackOff", "shipping", "total", "gst", "offer"})
        order[key] = quote.at(key);
    order["ship"] = wish.ship;
    order["bill"] = wish.bill;
    order["createdAt"] = tx.clock().milliseconds();
    order["events"] = JsonArray();
    const QString session = QUuid::createUuid().toString(QUuid::Id128);
    store(tx, personId, order, session);
    return {{"id", order.at("id")}, {"paymentSessionId", jsonText(session)}, {"env", "sandbox"}, {"quote", quote}};
}

std::optional<JsonObject> shopOrderToPay(Tx &tx, const QString &session)
{
    const auto known = orderWith(tx, session);
    return known ? std::optional(known->order) : std::nullopt;
}

void payShopOrder(Tx &tx, const QString &session)
{
    auto known = orderWith(tx, session);
    // A repeated call stops here, before it could give a second number or take the goods from
    // stock twice.
    if (!known || isPaid(known->order))
        return;
    constexpr int firstNumber = 20401;
    // Counts the orders that have a number: with none before it this one becomes TS-20401, with
    // two TS-20403. Numbers stay distinct only while numbered orders aren't deleted.
    const auto before = firstRow(tx, "SELECT COUNT(*) FROM shop_orders WHERE json_extract(data, '$.no') IS NOT NULL", [](SQLite::Statement &row) { return row.getColumn(0).getInt(); });
    JsonObject &order = known->order;
    order["no"] = jsonText(QStringLiteral("TS-%1").arg(firstNumber + before.value()));
    order["status"] = "processing";
    order["payStatus"] = "paid";
    order["paidAt"] = tx.clock().milliseconds();
    order["eta"] = tx.clock().milliseconds() + 5 * day;
    order["events"] = {{{"status", "processing"}, {"at", tx.clock().milliseconds()}}};
    store(tx, known->personId, order, session);
    for (const ShopItem &item : ShopOrder::fromJson(order).goods().items) {
        // Both values are computed from the old stock: 5 less 2 leaves 3 and true, 2 less 2 leaves
        // 0 and false, and 1 less 2 stops at 0. json() turns the text into a real boolean.
        // Products without counted stock are left alone.
        tx.run("UPDATE shop_products SET data = json_set(data, '$.stock', max(0, json_extract(data, '$.stock') - ?1), '$.inStock', json(iif(json_extract(data, '$.stock') > ?1, 'true', 'false')))"
               " WHERE id = ?2 AND json_extract(data, '$.stock') IS NOT NULL", item.quantity, item.productId);
        tx.run("UPDATE shop_views SET views = 0, comeback = NULL WHERE person_id = ? AND product_id = ?", known->personId, item.productId);
    }
}

void failShopPayment(Tx &tx, const QString &session, const char *payStatus)
{
    auto known = orderWith(tx, session);
    // A late failure can't undo a payment. After a failure the order can still be paid, as
    // isPaid() doesn't hold for it.
    if (!known || isPaid(known->order))
        return;
    known->order["payStatus"] = payStatus;
    store(tx, known->personId, known->order, session);
}

JsonArray shopOrders(Tx &tx, const QString &personId)
{
    JsonArray orders;
    tx.each("SELECT data FROM shop_orders WHERE person_id = ? ORDER BY at DESC", [&orders](SQLite::Statement &row) { orders.push_back(readData(row)); }, personId);
    return orders;
}

JsonObject shopOrder(Tx &tx, const QString &personId, const QString &id)
{
    // The person is part of the condition, so another's order looks the same as one that doesn't
    // exist.
    const auto order = firstRow(tx, "SELECT data FROM shop_orders WHERE id = ? AND person_id = ?", readData, id, personId);
    if (!order)
        throw ApiException(404, "not-found", "This order is not there any more.");
    return *order;
}

void addShopOrder(Tx &tx, const QString &personId, const JsonObject &order)
{
    store(tx, personId, order, {});
}

}
