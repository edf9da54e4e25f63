// Guests order a delivery, and follow it until it is at their door.
#include "cloud/site/page.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/guests.h"
#include "cloud/store/order_changes.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/account/opening_hours.h"
#include "features/billing/billing_settings.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/delivery_money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/boards.h"

namespace cloud {

namespace {

// Some restaurants are open past midnight.
bool isWithin(int minute, int from, int until)
{
    return from <= until ? minute >= from && minute < until : minute >= from || minute < until;
}

// After midnight, what is left of the hours of the day before counts. Who opens and closes at the same time is open around the clock.
bool isOpenOn(const WeekHours &week, const QDateTime &now)
{
    const int minute = now.time().hour() * 60 + now.time().minute(), today = now.date().dayOfWeek() - 1;
    const auto &hours = week[size_t(today)], &before = week[size_t((today + 6) % 7)];
    const bool isLate = before && before->closes <= before->opens && minute < before->closes;
    return isLate || (hours && minute >= hours->opens && (hours->closes <= hours->opens || minute < hours->closes));
}

void needDeliveries(const Call &call, const Site &site)
{
    const DeliverySettings settings = DeliverySettings::of(site.restaurant);
    if (!settings.webOn || !settings.webReady())
        sorry("We take no delivery orders here.");
    const QDateTime now = call.services.clock.now();
    const int minute = now.time().hour() * 60 + now.time().minute();
    const auto week = storedOpeningHours(site.restaurant);
    const bool isOpen = settings.webHours ? isWithin(minute, settings.webHours->from, settings.webHours->until) : !week || isOpenOn(*week, now);
    if (!isOpen || settings.pausedAt(now.toMSecsSinceEpoch()))
        sorry("We take no delivery orders at the moment. Please try again later.");
}

Reply orderPage(Call &call, const Site &site)
{
    needDeliveries(call, site);
    const DeliverySettings settings = DeliverySettings::of(site.restaurant);
    QString pay;
    for (const auto &[isAllowed, code, text] : {std::tuple(settings.allowsCollect, "c", "Pay at the door"), std::tuple(settings.allowsPrepaid, "u", "Pay now by UPI")})
        if (isAllowed)
            pay += QStringLiteral("<option value=\"%1\">%2</option>").arg(code, text);
    const QString here = R"html(<button type="button" onclick="navigator.geolocation.getCurrentPosition(({coords}) => document.querySelector('[name=loc]').value = coords.latitude + ', ' + coords.longitude)">Use my location</button>)html";
    return site.page(QStringLiteral("Order delivery"), "<form method=\"post\" action=\"" + site.link("/order") + "\">" + formId() + menuList(call, site, true) + "<h2>Where to?</h2>"
        + field("Your name", "n", "required maxlength=\"60\"") + field("Phone", "ph", "type=\"tel\" required maxlength=\"16\"") + field("Address", "ad", "required maxlength=\"200\"")
        + field("Landmark", "lm", "maxlength=\"100\"") + field("Place on the map", "loc", "required placeholder=\"18.5389, 73.8939\"") + here
        + field("Anything we should know?", "nt", "maxlength=\"200\"") + "<label>Payment<select name=\"py\">" + pay + "</select></label><button>Order</button></form>");
}

LatLng placeIn(const QString &typed)
{
    const QStringList parts = typed.split(',');
    const JsonArray numbers{parts.value(0).toDouble(), parts.value(1).toDouble()};
    const Json place(numbers);
    if (const auto pin = latLngOf(&place); pin && parts.size() == 2)
        return *pin;
    sorry("Please share your location, so that our rider finds you.");
}

Reply takeOrder(Call &call, const Site &site)
{
    needDeliveries(call, site);
    const GuestForm form(call);
    const DeliverySettings settings = DeliverySettings::of(site.restaurant);
    WebDeliveryOrder order{.id = form.id(), .createdAt = call.services.clock.seconds(), .name = form.text("n", 60), .phone = form.text("ph", 16), .address = form.text("ad", 200),
                           .landmark = form.filled("lm"), .pin = placeIn(form.text("loc")), .lines = orderedLines(call, site), .note = form.filled("nt", 200)};
    if (order.name.isEmpty() || order.phone.isEmpty() || order.address.isEmpty())
        sorry("Please tell us your name, phone and address.");
    order.pay = settings.allowsPrepaid && (form.text("py") == u"u" || !settings.allowsCollect) ? DeliveryPay::Prepaid : DeliveryPay::Collect;
    const DeliveryQuote quote = priceWebOrder(order, site.restaurant, call.services.clock);
    if (!quote.fee)
        throw ApiException(400, "invalid-input", quote.problem.value_or(QStringLiteral("We can't deliver there.")));
    addWebOrder(call.tx, site.restaurant.id, order, ShortIds::create(12));
    const JsonObject stored = groupAt(storedBoard(call.tx, site.restaurant.id, QStringLiteral("qrd")), order.id.toStdString());     // a form sent again changes nothing
    return site.page(QStringLiteral("Thank you!"), "<section>Our staff will accept your order in a moment. It comes to <b>" + site.money(wholeAt(stored, "tt").value_or(0)) + "</b>.</section><section><a class=\"go\" href=\""
                                                       + site.link("/o/" + textAt(stored, "tkey").value_or(QString())) + "\">Follow your order</a></section>");
}

// A rider carries it once it is billed; its bill may be cancelled after that.
std::optional<Delivery> deliveryAt(const Call &call, const Site &site)
{
    for (const auto &document : storedBoard(call.tx, site.restaurant.id, QStringLiteral("dlv"))) {
        auto delivery = Delivery::fromJson(fromJsonText(document.key()), document.value());
        if (!delivery || delivery->trackingKey != call.parts[0])
            continue;
        const auto bill = storedBill(call.tx, site.restaurant.id, delivery->id);
        if (bill && bill->status == BillStatus::Voided && delivery->status != DeliveryStatus::Delivered)
            delivery->status = DeliveryStatus::Cancelled;
        if (bill && (bill->isSettled() || bill->status == BillStatus::Voided))
            delivery->due = 0;
        return delivery;
    }
    return std::nullopt;
}

struct OrderBehind {
    QString id;
    JsonObject data;
};
OrderBehind orderBehind(const Call &call, const Site &site)
{
    for (const auto &document : storedBoard(call.tx, site.restaurant.id, QStringLiteral("qrd")))
        if (textAt(membersOf(&document.value()), "tkey") == call.parts[0])
            return {fromJsonText(document.key()), membersOf(&document.value())};
    throw ApiException(404, "not-found", "There is no such order.");
}

QString stateOf(const std::optional<WebDeliveryOrder> &order)
{
    switch (order ? order->state : WebOrderState::Cancelled) {
    case WebOrderState::Waiting: return QStringLiteral("Waiting for our staff to accept it");
    case WebOrderState::Accepted: return QStringLiteral("Accepted: our kitchen is on it");
    case WebOrderState::Rejected: return "We can't bring it. " + order->rejectReason.value_or(QString()).toHtmlEscaped();
    case WebOrderState::Cancelled: return QStringLiteral("Cancelled");
    }
    return {};
}

QString button(const Call &call, const Site &site, const char *what, const char *text)
{
    return "<form method=\"post\" action=\"" + site.link("/o/" + call.parts[0]) + "\"><button name=\"do\" value=\"" + what + "\">" + text + "</button></form>";
}

// Who was to pay by UPI says when they have.
bool maySayPaid(const Delivery &delivery)
{
    return delivery.pay == DeliveryPay::Prepaid && isUnderWay(delivery.status) && stillToCome(delivery) > 0 && !delivery.customerPaidAt;
}

// Until somebody has answered they may cancel.
QString whatGuestsCanDo(const Call &call, const Site &site, const std::optional<WebDeliveryOrder> &order)
{
    if (!order || order->state == WebOrderState::Rejected || order->state == WebOrderState::Cancelled)
        return {};
    return (order->pay == DeliveryPay::Prepaid && !order->customerPaidAt ? button(call, site, "paid", "I have paid by UPI") : QString())
         + (order->state == WebOrderState::Waiting ? button(call, site, "cancel", "Cancel the order") : QString());
}

Reply trackingPage(Call &call, const Site &site);

Reply takeGuestsWord(Call &call, const Site &site)
{
    const QString what = GuestForm(call).text("do", 10);
    if (auto delivery = deliveryAt(call, site)) {
        if (what == u"paid" && maySayPaid(*delivery))
            customerPaid(call.tx, site.restaurant.id, delivery->id, call.services.clock.seconds());
        return trackingPage(call, site);
    }
    auto [id, data] = orderBehind(call, site);
    const auto order = WebDeliveryOrder::fromJson(id, data);
    if (what == u"cancel" && order && order->state == WebOrderState::Waiting)
        data["s"] = "c";
    else if (what == u"paid" && order && order->pay == DeliveryPay::Prepaid && !order->customerPaidAt)
        data["gp"] = JsonObject{{"at", call.services.clock.seconds()}};
    else
        return trackingPage(call, site);
    storeBoardDoc(call.tx, site.restaurant.id, QStringLiteral("qrd"), id, data);
    return trackingPage(call, site);
}

Reply trackingPage(Call &call, const Site &site)
{
    auto delivery = deliveryAt(call, site);
    if (!delivery) {
        const auto [id, data] = orderBehind(call, site);
        const auto order = WebDeliveryOrder::fromJson(id, data);
        return site.page(QStringLiteral("Your order"), "<section><b>" + stateOf(order) + "</b></section>" + whatGuestsCanDo(call, site, order));
    }
    static const QHash<DeliveryStatus, QString> states{{DeliveryStatus::Waiting, "Our kitchen is on it"}, {DeliveryStatus::Assigned, "Our rider will pick it up"},
                                                       {DeliveryStatus::PickedUp, "On the way to you"}, {DeliveryStatus::Delivered, "Delivered. Enjoy your meal!"},
                                                       {DeliveryStatus::Failed, "We could not deliver it"}, {DeliveryStatus::Cancelled, "Cancelled"}};
    const auto bill = storedBill(call.tx, site.restaurant.id, delivery->id);
    const bool isFetched = delivery->status == DeliveryStatus::Cancelled && bill && bill->status != BillStatus::Voided && bill->type != OrderType::Delivery;
    if (isFetched)
        delivery = deliveryAfterEdit(*delivery, *bill);
    QString html = "<section><b>" + (isFetched ? QStringLiteral("You fetch it from us") : states[delivery->status]) + "</b>";
    if (delivery->rider && isUnderWay(delivery->status)) {
        html += "<p>" + delivery->rider->name.toHtmlEscaped() + " brings it.</p>";
        const JsonObject duty = groupAt(storedBoard(call.tx, site.restaurant.id, QStringLiteral("rdr")), delivery->rider->id.toStdString());
        if (const QString phone = textAt(duty, "ph").value_or(QString()).toHtmlEscaped(); delivery->status == DeliveryStatus::PickedUp && !phone.isEmpty())
            html += "<p><a href=\"tel:" + phone + "\">Call " + phone + "</a></p>";
    }
    if (delivery->handoverCode && isUnderWay(delivery->status))
        html += "<p>Tell our rider this code at the door: <b>" + delivery->handoverCode->toHtmlEscaped() + "</b></p>";
    for (const DeliveryItem &item : delivery->items)
        html += "<div class=\"dish\"><span>" + qtyText(item.qty) + " × " + item.name.toHtmlEscaped() + "</span></div>";
    const bool isOff = (delivery->status == DeliveryStatus::Cancelled && !isFetched) || (delivery->status == DeliveryStatus::Failed && delivery->due > 0) || (bill && bill->status == BillStatus::Voided);
    const qint64 left = delivery->doorPay ? leftAfterDoor(*delivery) : delivery->due, later = bill ? putOnAccount(*bill) : 0;
    for (const auto &[what, paise] : {std::pair("To pay", left), {"Paid", delivery->total - later - left}, {"Put on your account", later}})
        if (paise > 0 && !isOff)             // else nobody is to pay
            html += "<div class=\"dish\"><b>" + QString(what) + "</b>" + site.money(paise) + "</div>";
    html += "</section>";
    if (maySayPaid(*delivery))
        html += button(call, site, "paid", "I have paid by UPI");
    if (delivery->due > 0 && isUnderWay(delivery->status) && delivery->paidSoFar().isEmpty() && paysOnline(call, site))
        html += "<section><a class=\"go\" href=\"" + site.link("/b/" + QString(delivery->id).toLower().remove('-')) + "\">Pay now</a></section>";
    return site.page("Order " + delivery->label(), html);
}

const Calls calls([](Routes &routes) {
    routes.open("GET", "/order", on<orderPage>);
    routes.open("POST", "/order", on<takeOrder>);
    routes.open("GET", "/o/*", on<trackingPage>);
    routes.open("POST", "/o/*", on<takeGuestsWord>);
});

}

}
