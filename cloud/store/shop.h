#pragma once
// The shop in which restaurants buy printers and paper: its goods and offers, what each person has in their cart, and their orders.
#include "cloud/store/store.h"
#include "core/json/json.h"
#include "features/shop/shop_goods.h"

namespace cloud {

void addShopProduct(Tx &tx, const JsonObject &product);              // in the order in which they are shown; a known one stays as it is
void addShopOffer(Tx &tx, const JsonObject &offer);
JsonObject shopCatalogue(Tx &tx, const QString &personId);

// Somebody looks at a product. Who does so for the third time without buying it gets something off: {comeback, fresh}.
JsonObject viewShopProduct(Tx &tx, const QString &personId, const QString &productId);

ShopGoods savedShopCart(Tx &tx, const QString &personId);
void saveShopCart(Tx &tx, const QString &personId, const ShopGoods &cart);
JsonObject shopQuote(Tx &tx, const QString &personId, const ShopGoods &cart);

// An order that waits for its money. From here on the page of an earlier one takes none any more.
struct ShopCheckoutWish {
    ShopGoods cart;
    qint64 expectTotal = 0;
    JsonObject ship;
    Json bill;
};
JsonObject beginShopCheckout(Tx &tx, const QString &personId, const ShopCheckoutWish &wish);

// By the secret of its payment page; nothing when that page is no longer good for anything.
std::optional<JsonObject> shopOrderToPay(Tx &tx, const QString &session);
void payShopOrder(Tx &tx, const QString &session);                               // once, however often it is asked
void failShopPayment(Tx &tx, const QString &session, const char *payStatus);     // "failed" or "cancelled"; its page stays

JsonArray shopOrders(Tx &tx, const QString &personId);               // the newest first
JsonObject shopOrder(Tx &tx, const QString &personId, const QString &id);                    // refuses those of others
void addShopOrder(Tx &tx, const QString &personId, const JsonObject &order);

}
