// The shop for owners: its catalogue, their cart, checkout and orders. And the page on which they pay, which the payment service has.
#include "cloud/calls/shop_pictures.h"
#include "cloud/routes.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/shop.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/shop/shop_catalogue.h"

namespace cloud {

namespace {

// One owned restaurant is enough, whichever it is. Somebody without any restaurant is refused too,
// as none_of is true for an empty list.
void needBuyer(const Call &call)
{
    if (std::ranges::none_of(restaurantsOf(call.tx, call.personId), &Restaurant::isOwner))
        throw ApiException(403, "not-allowed", "Only owners can buy in the shop.");
}

// With pictures of this server, wherever it answers.
void completePictures(const Call &call, JsonObject &product)
{
    // Collected in a new array, because the loop still reads the old one. Each entry is taken as a
    // path that begins with a slash, so the address loses its own: "/shop/pictures/printer" then
    // follows the host with a single slash.
    JsonArray urls;
    for (const Json &picture : maybeList(product, "imageUrls"))
        urls.push_back(jsonText(call.services.address.toString(QUrl::StripTrailingSlash) + anyText(&picture)));
    product["imageUrls"] = urls;
}

// Takes the order by value, so the caller's object stays as it was. The last parameter names the
// member with the list, "lines" in a quote and "items" in an order; it must be there and hold
// objects. Only a picture that begins with a slash gets this server's address in front; a full
// address stays as it is.
JsonObject withPictures(const Call &call, JsonObject order, const char *lines)
{
    for (Json &line : order[lines].as_array())
        if (const auto picture = textAt(line.get_object(), "imageUrl"); picture && picture->startsWith('/'))
            line.get_object()["imageUrl"] = jsonText(call.services.address.toString(QUrl::StripTrailingSlash) + *picture);
    return order;
}

ShopGoods cartIn(const Call &call)
{
    return ShopGoods::fromJson(maybeList(call.body, "cart"));
}

Reply catalogue(Call &call)
{
    // Called first by each handler for browsing, quoting, the cart and checkout. The handlers for
    // existing orders go without it and look orders up by person instead, so somebody who no
    // longer owns a restaurant can still reach them.
    needBuyer(call);
    JsonObject reply = shopCatalogue(call.tx, call.personId);
    // By reference, so that the pictures are completed inside the reply itself.
    for (Json &product : reply["products"].as_array())
        completePictures(call, product.get_object());
    return reply;
}

Reply view(Call &call)
{
    needBuyer(call);
    return viewShopProduct(call.tx, call.personId, needText(call.body, "pid"));
}

Reply quote(Call &call)
{
    needBuyer(call);
    return withPictures(call, shopQuote(call.tx, call.personId, cartIn(call)), "lines");
}

Reply saveCart(Call &call)
{
    needBuyer(call);
    saveShopCart(call.tx, call.personId, cartIn(call));
    return JsonObject();
}

Reply checkout(Call &call)
{
    needBuyer(call);
    const JsonObject &ship = needObject(call.body, "ship");
    // Trimmed for the test only: a city of three spaces is refused, but an accepted address goes
    // on exactly as it was typed.
    for (const char *key : {"name", "phone", "line1", "city", "state", "pin"})
        if (needText(ship, key).trimmed().isEmpty())
            throw ApiException(400, "invalid-input", "Your address is not complete.");
    // A billing address is optional. Without one, the checkout gets a JSON null.
    const Json *bill = memberOf(call.body, "bill");
    return beginShopCheckout(call.tx, call.personId, {.cart = cartIn(call), .expectTotal = needWhole(call.body, "expectTotal"), .ship = ship, .bill = bill ? *bill : Json()});
}

Reply confirm(Call &call)
{
    // Looked up with the person's id as well as the order's. Whether it is paid comes from the
    // stored "payStatus", not from anything the request says; an order without that member counts
    // as unpaid.
    const JsonObject order = shopOrder(call.tx, call.personId, needText(call.body, "id"));
    return JsonObject{{"paid", textAt(order, "payStatus") == u"paid"}, {"order", withPictures(call, order, "items")}};
}

Reply orders(Call &call)
{
    JsonArray all;
    for (const Json &order : shopOrders(call.tx, call.personId))
        all.push_back(withPictures(call, order.get_object(), "items"));
    return JsonObject{{"orders", all}};
}

Reply order(Call &call)
{
    return JsonObject{{"order", withPictures(call, shopOrder(call.tx, call.personId, call.parts[0]), "items")}};
}

Reply address(Call &call)
{
    // Gives the addresses of an earlier order, so that they need not be typed again. It takes the
    // first of the list as the latest, and so relies on shopOrders putting the newest first.
    const JsonArray all = shopOrders(call.tx, call.personId);
    // front() must not be called on an empty array, so a first-time buyer gets two nulls here.
    if (all.empty())
        return JsonObject{{"ship", nullptr}, {"bill", nullptr}};
    // Every order must have "ship", as at() throws without it. "bill" may be missing and then
    // becomes null.
    const JsonObject &last = all.front().get_object();
    return JsonObject{{"ship", last.at("ship")}, {"bill", last.contains("bill") ? last.at("bill") : Json()}};
}

Reply picture(Call &call)
{
    // An unknown name gives empty bytes, which become a 404 here instead of an empty image.
    const QByteArray png = shopPicturePng(call.parts[0]);
    if (png.isEmpty())
        throw ApiException(404, "not-found", "This picture is no longer there.");
    return {png, "image/png"};
}

Reply paymentPage(const QString &title, const QString &text, const QString &buttons = {})
{
    // The title fills both places of %1. All three texts go into one call of arg, which replaces
    // them in a single pass; with chained calls, a "%2" inside the title would be replaced as
    // well. The "100%" in the style is left alone because no digit follows it.
    static const QString look = QStringLiteral("<!doctype html><html lang=\"en\"><meta charset=\"utf-8\"><meta name=\"viewport\" content=\"width=device-width\"><title>%1</title><style>"
        "body { margin: 12vh auto; max-width: 360px; padding: 0 16px; font: 17px/1.5 system-ui, sans-serif; text-align: center }"
        "button { width: 100%; margin: 6px 0; padding: 14px; font: inherit; border: 1px solid #9aa; border-radius: 8px; background: white }"
        "button[value=pay] { background: #089949; border-color: #089949; color: white; font-weight: 600 }</style><h1>%1</h1><p>%2</p>%3");
    return {look.arg(title, text, buttons).toUtf8(), "text/html; charset=utf-8"};
}

// The path holds the payment session, not the order's id. The page follows the order's state: no
// order found gives the expired page, "paid" gives thanks, and anything else gives the form. After
// a failed or cancelled try the form comes back with a note, so the buyer can try again.
Reply paymentNow(Call &call)
{
    const auto order = shopOrderToPay(call.tx, call.parts[0]);
    if (!order)
        return paymentPage(QStringLiteral("Page expired"), QStringLiteral("No money was taken here. Go back to Tillora."));
    if (textAt(*order, "payStatus") == u"paid")
        return paymentPage(QStringLiteral("Paid"), QStringLiteral("Thank you! Go back to Tillora."));
    const QString state = textAt(*order, "payStatus") == u"created" ? QString() : QStringLiteral("The last try did not go through. ");
    // The form has no action, so the browser posts it to the address of this page, where
    // takePayment answers.
    return paymentPage(shopRupees(needWhole(*order, "total")), state + "Shop order, test payment",
                       QStringLiteral("<form method=\"post\"><button name=\"do\" value=\"pay\">Pay</button><button name=\"do\" value=\"fail\">Fail</button><button name=\"do\" value=\"cancel\">Cancel</button></form>"));
}

Reply takePayment(Call &call)
{
    const QString session = call.parts[0];
    // A browser sends the pressed button as "do=pay", "do=fail" or "do=cancel". Only the exact
    // text "do=pay" pays; a body that is neither this nor "do=cancel" is kept as "failed".
    if (call.request.body == "do=pay")
        payShopOrder(call.tx, session);
    else
        failShopPayment(call.tx, session, call.request.body == "do=cancel" ? "cancelled" : "failed");
    // Reads the order again in the same transaction, so the page shows the state that was just
    // written.
    return paymentNow(call);
}

// Pictures and the payment page are open because a browser fetches them by address alone, without
// the app's sign-in.
const Calls calls([](Routes &routes) {
    routes.signedIn("GET", "/v1/shop", catalogue);
    routes.signedIn("POST", "/v1/shop/view", view);
    routes.signedIn("POST", "/v1/shop/quote", quote);
    routes.signedIn("PUT", "/v1/shop/cart", saveCart);
    routes.signedIn("POST", "/v1/shop/checkout", checkout);
    routes.signedIn("POST", "/v1/shop/confirm", confirm);
    routes.signedIn("GET", "/v1/shop/orders", orders);
    routes.signedIn("GET", "/v1/shop/orders/*", order);
    routes.signedIn("GET", "/v1/shop/address", address);
    routes.open("GET", "/shop/pictures/*", picture);
    routes.open("GET", "/shop/pay/*", paymentNow);
    routes.open("POST", "/shop/pay/*", takePayment);
});

}

}
