/*
 * Sends the shop's requests through the shared ApiClient and turns each reply into the shop's own
 * types. It keeps no state besides the client, so nothing is cached and every call asks the server
 * again. Errors of the client and of the readers pass through to the caller.
 */
#include "features/shop/shop_repository.h"
#include "core/network/paths.h"
#include "core/providers.h"
#include "features/shop/shop_reading.h"

// The quote, the saved cart and the checkout all send the goods in this one shape.
static JsonObject cartBody(const ShopGoods &cart)
{
    return {{"cart", cart.toJson()}};
}

std::shared_ptr<ShopRepository> ShopRepository::build(Providers &providers)
{
    return std::make_shared<ShopRepository>(providers.get<ApiClient>());
}

Task<ShopCatalogue> ShopRepository::catalogue()
{
    co_return ShopCatalogue::fromJson(co_await m_api->get("/v1/shop"));
}

Task<ShopVisit> ShopRepository::view(QString productId)
{
    // The reply is kept in a local because comeback points into it.
    const JsonObject reply = co_await m_api->post("/v1/shop/view", JsonObject{{"pid", jsonText(productId)}});
    const JsonObject *comeback = objectAt(reply, "comeback");
    co_return ShopVisit{.comeback = comeback ? std::optional(ShopComeback::fromJson(*comeback)) : std::nullopt, .fresh = isTrue(reply, "fresh")};
}

Task<ShopQuote> ShopRepository::quote(ShopGoods cart)
{
    co_return ShopQuote::fromJson(co_await m_api->post("/v1/shop/quote", cartBody(cart)));
}

Task<> ShopRepository::saveCart(ShopGoods cart)
{
    co_await m_api->put("/v1/shop/cart", cartBody(cart));
}

Task<ShopCheckout> ShopRepository::checkout(ShopPurchase purchase)
{
    JsonObject body = cartBody(purchase.goods);
    body["ship"] = purchase.ship.toJson();
    // Billing details go along only if there is a GSTIN; a legal name alone is not sent.
    if (purchase.gstin)
        body["bill"] = {{"gstin", jsonText(*purchase.gstin)}, {"legalName", jsonOrNull(purchase.legalName)}};
    body["expectTotal"] = purchase.expectTotal;
    co_return ShopCheckout::fromJson(co_await m_api->post("/v1/shop/checkout", body));
}

Task<ShopConfirmation> ShopRepository::confirm(QString orderId)
{
    const JsonObject reply = co_await m_api->post("/v1/shop/confirm", JsonObject{{"id", jsonText(orderId)}});
    // Anything but a plain true counts as unpaid. The order has to be there either way, or the
    // call throws.
    co_return ShopConfirmation{.paid = isTrue(reply, "paid"), .order = ShopOrder::fromJson(needObject(reply, "order"))};
}

Task<QList<ShopOrder>> ShopRepository::orders()
{
    // One order that can't be read is left out here, so that the others still show. Asking for
    // that same order by its id throws instead.
    co_return readableRecords<ShopOrder>(co_await m_api->get("/v1/shop/orders"), "orders");
}

Task<ShopOrder> ShopRepository::order(QString id)
{
    // The id becomes part of the path, so it is encoded for that first.
    const JsonObject reply = co_await m_api->get("/v1/shop/orders/" + pathPart(id));
    co_return ShopOrder::fromJson(needObject(reply, "order"));
}

Task<ShopAddress> ShopRepository::lastAddress()
{
    const JsonObject reply = co_await m_api->get("/v1/shop/address");
    const JsonObject &bill = groupAt(reply, "bill");
    co_return ShopAddress{.ship = ShipTo::read(memberOf(reply, "ship")), .gstin = filledText(bill, "gstin"), .legalName = filledText(bill, "legalName")};
}
