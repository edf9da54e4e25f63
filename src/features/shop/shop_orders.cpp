/*
 * Turns the server's replies about quotes, checkouts and orders into plain values, and an address
 * back into JSON for a checkout. The larger readers are built from the smaller: ShopLine and
 * ShopSums serve the quote as well as the order, and a checkout takes its total from the quote
 * inside it. Nothing is added up here to check an amount; one that is missing reads as 0. An entry
 * of a list that is an object but can't be read fails the whole reply, since a line left out would
 * make a quote or an order look smaller than it is.
 */
#include "features/shop/shop_orders.h"
#include "core/countries/indian_states.h"
#include "core/enum_names.h"
#include "features/shop/shop_reading.h"

// Both lists follow the order of OrderStatus, so a new status needs its place in each of them and
// a higher count.
static constexpr EnumNames<OrderStatus, 10> statusCodes{{"pending", "processing", "packed", "dispatched", "outForDelivery", "delivered", "failed", "returned", "cancelled", "refunded"}},
    statusLabels{{"Awaiting payment", "Processing", "Packed", "Dispatched", "Out for delivery", "Delivered", "Delivery failed", "Returned", "Cancelled", "Refunded"}};

OrderStatus orderStatusOf(const std::optional<QString> &code)
{
    // This status comes in two spellings. The table knows only outForDelivery, so the one with
    // underscores is caught before the search; otherwise it would end as Pending.
    return code == u"out_for_delivery" ? OrderStatus::OutForDelivery : statusCodes.find(code.value_or(QString())).value_or(OrderStatus::Pending);
}

QString orderStatusLabel(OrderStatus status) { return statusLabels[status]; }

ShopLine ShopLine::fromJson(const JsonObject &json)
{
    return {.productId = needText(json, "pid"), .title = needText(json, "title"), .imageUrl = filledText(json, "imageUrl"), .quantity = wholeOrNone(json, "qty"),
            .mrp = wholeOrNone(json, "mrp"), .price = wholeOrNone(json, "price"), .amount = wholeOrNone(json, "amount")};
}

std::optional<ShipTo> ShipTo::read(const Json *value)
{
    // No address at all differs from one with gaps: only a value that is no object gives nothing.
    if (!value || !value->is_object())
        return std::nullopt;
    const JsonObject &json = value->get_object();
    const auto text = [&json](const char *key) { return anyText(memberOf(json, key)); };
    return ShipTo{.name = text("name"), .phone = text("phone"), .line1 = text("line1"), .line2 = filledText(json, "line2"), .landmark = filledText(json, "landmark"),
                  .city = text("city"), .state = text("state"), .pin = text("pin")};
}

JsonObject ShipTo::toJson() const
{
    JsonObject json{{"name", jsonText(name)}, {"phone", jsonText(phone)}, {"line1", jsonText(line1)}};
    putText(json, "line2", line2);
    putText(json, "landmark", landmark);
    json["city"] = jsonText(city);
    json["state"] = jsonText(state);
    json["pin"] = jsonText(pin);
    return json;
}

QString shipLines(const ShipTo &address)
{
    // The address holds the state as a code. One that isn't in the list is shown as it stands.
    const IndianState *state = indianStateByCode(address.state);
    QStringList parts{address.line1, address.line2.value_or(QString()), address.landmark.value_or(QString()), address.city,
                      ((state ? state->name : address.state) + ' ' + address.pin).trimmed()};
    // Parts that are empty go before the joining, so no comma stands alone: "Shop 4", no second
    // line or landmark, "Pune", an unknown state "XX" and "411001" give "Shop 4, Pune, XX 411001".
    parts.removeAll(QString());
    return parts.join(", ");
}

ShopSums ShopSums::fromJson(const JsonObject &json)
{
    // The sums lie directly in the quote or order, not in an object of their own, which is why
    // both hand over their whole JSON. Only the title of the offer is one level down.
    const JsonObject *offer = objectAt(json, "offer");
    return {.subtotal = wholeOrNone(json, "subtotal"), .discount = wholeOrNone(json, "discount"), .comebackOff = wholeOrNone(json, "comebackOff"),
            .shipping = wholeOrNone(json, "shipping"), .total = wholeOrNone(json, "total"), .gst = wholeOrNone(json, "gst"),
            .offerTitle = offer ? filledText(*offer, "title") : std::nullopt};
}

ShopQuote ShopQuote::fromJson(const JsonObject &json)
{
    ShopQuote quote{.lines = allRecords<ShopLine>(json, "lines"), .mrpTotal = wholeOrNone(json, "mrpTotal"), .sums = ShopSums::fromJson(json), .problems = {}};
    for (const Json &each : maybeList(json, "problems")) {
        const JsonObject &problem = membersOf(&each);
        const QString productId = anyText(memberOf(problem, "pid"));
        // The last problem told of a product replaces an earlier one, so problemOf, which stops at
        // the first match, has just one to find.
        quote.problems.removeIf([&](const auto &known) { return known.first == productId; });
        if (!problem.empty())
            quote.problems.append({productId, anyText(memberOf(problem, "problem"))});
    }
    return quote;
}

QString ShopQuote::problemOf(const QString &productId) const
{
    const auto found = std::ranges::find(problems, productId, &std::pair<QString, QString>::first);
    return found == problems.end() ? QString() : found->second;
}

ShopCheckout ShopCheckout::fromJson(const JsonObject &json)
{
    // Only the exact word "sandbox" makes it a trial payment; a missing or different env does not.
    return {.id = needText(json, "id"), .paymentSessionId = needText(json, "paymentSessionId"), .sandbox = textAt(json, "env") == u"sandbox",
            .total = ShopQuote::fromJson(needObject(json, "quote")).sums.total};
}

OrderEvent OrderEvent::fromJson(const JsonObject &json)
{
    return {.status = orderStatusOf(textAt(json, "status")), .at = wholeAt(json, "at"), .note = filledText(json, "note")};
}

ShopOrder ShopOrder::fromJson(const JsonObject &json)
{
    return {.id = needText(json, "id"),
            .no = filledText(json, "no"),
            .status = orderStatusOf(textAt(json, "status")),
            .payStatus = anyText(memberOf(json, "payStatus")),
            .items = allRecords<ShopLine>(json, "items"),
            .sums = ShopSums::fromJson(json),
            .ship = ShipTo::read(memberOf(json, "ship")),
            .courier = filledText(json, "courier"),
            .awb = filledText(json, "awb"),
            .trackUrl = filledText(json, "trackUrl"),
            .eta = wholeAt(json, "eta"),
            .createdAt = wholeAt(json, "createdAt"),
            .paidAt = wholeAt(json, "paidAt"),
            .events = allRecords<OrderEvent>(json, "events")};
}

ShopGoods ShopOrder::goods() const
{
    ShopGoods goods;
    // An order may list one product on several lines, and set replaces what was there. So the
    // quantity so far is added first: lines of 2 and 3 give 5.
    for (const ShopLine &line : items)
        goods.set(line.productId, goods.of(line.productId) + line.quantity);
    return goods;
}
