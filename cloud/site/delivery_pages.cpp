// Guests order a delivery, and follow it until it is at their door.
#include "cloud/site/page.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/guests.h"
#include "cloud/store/order_changes.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/account/opening_hours.h"
#include "features/account/restaurant_profile.h"
#include "features/billing/billing_settings.h"
#include "features/billing/upi.h"
#include "features/data/records.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/delivery_money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/bill_texts.h"
#include "features/orders/boards.h"
#include "features/setup/upi_qr.h"

namespace cloud {

namespace {

// Some restaurants are open past midnight.
bool isWithin(int minute, int from, int until)
{
    // A span that ends before it starts runs over midnight: with 1080 to 120, minute 60 is inside
    // because it is below 120, and minute 600 is outside. The end itself no longer belongs to the
    // span.
    return from <= until ? minute >= from && minute < until : minute >= from || minute < until;
}

// After midnight, what is left of the hours of the day before counts. Who opens and closes at the same time is open around the clock.
bool isOpenOn(const WeekHours &week, const QDateTime &now)
{
    // Qt counts weekdays from 1 for Monday, while the week is indexed from 0.
    const int minute = now.time().hour() * 60 + now.time().minute(), today = now.date().dayOfWeek() - 1;
    // Adding 6 instead of taking 1 away keeps the index from falling below 0: for Monday, (0 + 6)
    // % 7 gives 6, which is Sunday.
    const auto &hours = week[size_t(today)], &before = week[size_t((today + 6) % 7)];
    // Hours that close at or before the minute they open run into the next day. Opened at 1080 and
    // closing at 60, the restaurant is still open at minute 30 of the day after, even if that day
    // has no hours.
    const bool isLate = before && before->closes <= before->opens && minute < before->closes;
    // Today's hours that run over midnight count until the day ends, and isLate takes over from
    // there. With 600 to 600, minute 700 falls under today's hours and minute 300 under those of
    // the day before.
    return isLate || (hours && minute >= hours->opens && (hours->closes <= hours->opens || minute < hours->closes));
}

// Hours of their own hold on days when the restaurant opens. After midnight, the day before counts here, too.
bool deliversAt(const DeliverySettings::Hours &hours, const std::optional<WeekHours> &week, const QDateTime &now)
{
    const int minute = now.time().hour() * 60 + now.time().minute(), today = now.date().dayOfWeek() - 1;
    const bool isLate = hours.until < hours.from && minute < hours.until;
    // The week decides about the day, the delivery hours about the minute. With delivery from 1080
    // to 120, Tuesday at minute 60 is late, so Monday must have hours. Otherwise today must have
    // them, or the restaurant must still be open from the evening before. Without a stored week,
    // each day will do.
    const bool isDay = !week || (isLate ? (*week)[size_t((today + 6) % 7)].has_value() : (*week)[size_t(today)] || isOpenOn(*week, now));
    return isDay && isWithin(minute, hours.from, hours.until);
}

// Returns if an order can be taken now, and throws otherwise. Both the form and the order sent
// with it pass through here, since the restaurant may close or pause while a guest is typing.
void needDeliveries(const Call &call, const Site &site)
{
    const DeliverySettings settings = DeliverySettings::of(site.restaurant);
    if (!settings.webOn || !settings.webReady())
        sorry("We take no delivery orders here.");
    const QDateTime now = call.services.clock.now();
    const auto week = storedOpeningHours(site.restaurant);
    // Delivery hours, where set, take the place of the opening hours, but deliversAt still asks
    // the week about the day. Without stored opening hours and delivery hours, the restaurant
    // counts as open.
    const bool isOpen = settings.webHours ? deliversAt(*settings.webHours, week, now) : !week || isOpenOn(*week, now);
    if (!isOpen || settings.pausedAt(now.toMSecsSinceEpoch()))
        sorry("We take no delivery orders at the moment. Please try again later.");
}

Reply orderPage(Call &call, const Site &site)
{
    needDeliveries(call, site);
    const DeliverySettings settings = DeliverySettings::of(site.restaurant);
    QString pay;
    // The codes come back in the field "py", where takeOrder compares them with "u". It checks the
    // settings again, so leaving an option out here is not what forbids it.
    for (const auto &[isAllowed, code, text] : {std::tuple(settings.allowsCollect, "c", "Pay at the door"), std::tuple(settings.allowsPrepaid, "u", "Pay now by UPI")})
        if (isAllowed)
            pay += QStringLiteral("<option value=\"%1\">%2</option>").arg(code, text);
    // The script fills in latitude, comma and longitude, which is the form that placeIn takes
    // apart. The type "button" keeps a press from sending the order. The raw string needs its own
    // delimiter because the script contains a bracket followed by a double quote, which would end
    // a plain one.
    const QString here = R"html(<button type="button" onclick="navigator.geolocation.getCurrentPosition(({coords}) => document.querySelector('[name=loc]').value = coords.latitude + ', ' + coords.longitude)">Use my location</button>)html";
    // The dishes stand inside the same form as the address, so that their quantities and prices
    // are sent along for orderedLines to read.
    return site.page(QStringLiteral("Order delivery"), formOf(menuList(call, site, true) + "<h2>Where to?</h2>"
        + field("Your name", "n", "required maxlength=\"60\"") + field("Phone", "ph", "type=\"tel\" required maxlength=\"16\"") + field("Address", "ad", "required maxlength=\"200\"")
        + field("Landmark", "lm", "maxlength=\"100\"") + field("Place on the map", "loc", "required placeholder=\"18.5389, 73.8939\"") + here
        + field("Anything we should know?", "nt", "maxlength=\"200\"") + "<label>Payment<select name=\"py\">" + pay + "</select></label><button>Order</button>"));
}

LatLng placeIn(const QString &typed)
{
    // A missing part is read as an empty text and becomes 0, so "18.5" alone would give the pair
    // 18.5 and 0. That is why the number of parts has to be exactly two before the pin counts.
    const QStringList parts = typed.split(',');
    const JsonArray numbers{parts.value(0).toDouble(), parts.value(1).toDouble()};
    const Json place(numbers);
    if (const auto pin = latLngOf(&place); pin && parts.size() == 2)
        return *pin;
    sorry("Please share your location, so that our rider finds you.");
}

// Declared ahead because takeOrder answers with this page, which needs the helpers that come
// between them.
Reply trackingPage(Call &call, const Site &site);

// Checks the form, prices the order, stores it and answers with its tracking page. Whatever can
// refuse the order throws before addWebOrder, so a refused order leaves nothing behind.
Reply takeOrder(Call &call, const Site &site)
{
    needDeliveries(call, site);
    const GuestForm form(call);
    const DeliverySettings settings = DeliverySettings::of(site.restaurant);
    // The id comes from the form, so the same form sent twice names the same order. placeIn and
    // orderedLines throw from within this initializer when the place or the dishes won't do.
    WebDeliveryOrder order{.id = form.id(), .createdAt = call.services.clock.seconds(), .name = form.text("n", 60), .phone = form.text("ph", 16), .address = form.text("ad", 200),
                           .landmark = form.filled("lm"), .pin = placeIn(form.text("loc")), .lines = orderedLines(call, site), .note = form.filled("nt", 200)};
    // Texts are trimmed by now, so a name of blanks is empty here although the browser's
    // "required" let it pass.
    if (order.name.isEmpty() || order.phone.isEmpty() || order.address.isEmpty())
        sorry("Please tell us your name, phone and address.");
    // The guest's choice counts where the settings leave one. If prepaying is the one way allowed,
    // it is taken whatever "py" says; if prepaying is not allowed, "u" still ends as Collect.
    order.pay = settings.allowsPrepaid && (form.text("py") == u"u" || !settings.allowsCollect) ? DeliveryPay::Prepaid : DeliveryPay::Collect;
    const DeliveryQuote quote = priceWebOrder(order, site.restaurant, call.services.clock);
    if (!quote.fee)
        throw ApiException(400, "invalid-input", quote.problem.value_or(QStringLiteral("We can't deliver there.")));
    addWebOrder(call.tx, site.restaurant.id, order, ShortIds::create(12));
    // trackingPage finds its order by call.parts[0], which a request to /order doesn't have. The
    // key is read back from the store rather than kept from the line above, because an order that
    // was stored before has its own key.
    call.parts = {textAt(webOrderWith(call.tx, site.restaurant.id, order.id), "tkey").value_or(QString())};      // a form sent again changes nothing
    return trackingPage(call, site);
}

// All that is stored of an order that its guest follows.
struct FollowedOrder {
    std::optional<WebDeliveryOrder> web = {};    // nothing: it was phoned in, or a rider carries it by now
    Delivery delivery = {};                      // as it would be, while there is none
    std::optional<Bill> bill = {};
    WebOrderNow now = WebOrderNow::Cancelled;

    bool isOff() const                           // nobody brings it any more, and nobody is to pay for it
    {
        // Unanswered and Rejected are the restaurant's side of it, CalledOff and Cancelled the
        // other ways in which it ends before delivery. A failed delivery is off while something is
        // still due; with nothing due, it is not.
        const bool isUnanswered = now == WebOrderNow::Unanswered || now == WebOrderNow::Rejected, isCancelled = now == WebOrderNow::CalledOff || now == WebOrderNow::Cancelled;
        return isUnanswered || isCancelled || (now == WebOrderNow::NotDelivered && delivery.due > 0) || (bill && bill->status == BillStatus::Voided);
    }
    // A delivered order is not owed here even if money is outstanding, so the tracking page stops
    // asking for it.
    bool isOwed() const { return !isOff() && now != WebOrderNow::NotDelivered && now != WebOrderNow::Delivered && stillToCome(delivery) > 0; }
    // Once customerPaidAt is set this turns false, so the guest can't say it a second time.
    bool maySayPaid() const { return isOwed() && now != WebOrderNow::ToFetch && delivery.pay == DeliveryPay::Prepaid && !delivery.customerPaidAt; }
};

// Works out the state first, then brings the delivery's amounts in line with the bill. Either a
// web order or a delivery decides the state: webOrderNow gets null for the other one.
FollowedOrder followedOrder(std::optional<WebDeliveryOrder> web, Delivery delivery, std::optional<Bill> bill, qint64 milliseconds)
{
    FollowedOrder order{.web = std::move(web), .delivery = std::move(delivery), .bill = std::move(bill)};
    order.now = webOrderNow(order.web ? &*order.web : nullptr, milliseconds, order.web ? nullptr : &order.delivery, order.bill ? &*order.bill : nullptr);
    if (order.now == WebOrderNow::Cancelled)
        order.delivery.status = DeliveryStatus::Cancelled;
    // A web order's delivery was put together from what the guest asked for, so the bill has to
    // correct it. A delivery that a rider carries stays as it is stored, except when the guest now
    // fetches it.
    if (order.bill && (order.web || order.now == WebOrderNow::ToFetch))
        order.delivery = deliveryAfterEdit(order.delivery, *order.bill);
    // This comes last, so that whatever the step before made of the amount due, a settled or
    // voided bill leaves nothing to pay.
    if (order.bill && (order.bill->isSettled() || order.bill->status == BillStatus::Voided))
        order.delivery.due = 0;
    return order;
}

// Two tills may both have billed it: what still stands counts.
FollowedOrder orderBehind(const Call &call, const Site &site)
{
    const QString &restaurantId = site.restaurant.id, &key = call.parts[0];
    const qint64 time = call.services.clock.milliseconds();
    std::optional<FollowedOrder> found;
    // The first find stays unless it is cancelled. With two bills, the first cancelled and the
    // second cooking, the second wins; if both are cancelled, the later one is shown.
    const auto add = [&](const std::optional<WebDeliveryOrder> &web, const Delivery &delivery, const std::optional<Bill> &bill) {
        if (!found || found->now == WebOrderNow::Cancelled)
            found = followedOrder(web, delivery, bill, time);
    };
    // Deliveries are searched first, so one that stands takes precedence over the web order with
    // the same key.
    for (const auto &document : storedBoard(call.tx, restaurantId, DocKind::delivery)) {
        const auto delivery = Delivery::fromJson(fromJsonText(document.key()), document.value());
        if (delivery && delivery->trackingKey == key)
            add({}, *delivery, storedBill(call.tx, restaurantId, delivery->id));
    }
    // What was kept for the guest serves when the order has left the board. A document on the
    // board with this key replaces it.
    auto stored = keptForGuest(call.tx, restaurantId, key);
    for (const auto &document : storedBoard(call.tx, restaurantId, DocKind::webOrder))
        if (textAt(membersOf(&document.value()), "tkey") == key)
            stored = {fromJsonText(document.key()), membersOf(&document.value())};
    const auto web = stored ? WebDeliveryOrder::fromJson(stored->first, stored->second) : std::nullopt;
    // Until there is a bill, the whole total is due.
    Delivery asked = web ? Delivery{.items = DeliveryItem::of(web->lines), .total = web->total, .due = web->total, .pay = web->pay, .customerPaidAt = web->customerPaidAt} : Delivery();
    // The ids under "b" lead to the bills made for this order. Ids without a stored bill are
    // passed over, and if none is found the order is shown by itself below.
    for (const Json &id : stored ? elementsOf(stored->second.if_contains("b")) : JsonArray())
        if (const auto bill = web ? storedBill(call.tx, restaurantId, anyText(&id)) : std::nullopt) {
            asked.billNo = bill->number;
            asked.token = bill->token;
            add(web, asked, bill);
        }
    if (!found && web)
        add(web, asked, {});
    if (!found)
        throw ApiException(404, "not-found", "There is no such order.");
    return *found;
}

QString told(const FollowedOrder &order)
{
    // Without a default, a compiler that checks switches can point out a state added later. The
    // result is HTML, so the restaurant's own reason is escaped while the fixed sentences are not.
    switch (order.now) {
    case WebOrderNow::Waiting: return QStringLiteral("Waiting for our staff to accept it");
    case WebOrderNow::Unanswered: return QStringLiteral("We could not answer in time. Please call us.");
    case WebOrderNow::Rejected: return "We can't bring it. " + order.web->rejectReason.value_or(QString()).toHtmlEscaped();
    case WebOrderNow::Accepted: return QStringLiteral("Accepted: our kitchen is on it");
    case WebOrderNow::Cooking: return QStringLiteral("Our kitchen is on it");
    case WebOrderNow::WithRider: return QStringLiteral("Our rider will pick it up");
    case WebOrderNow::OnTheWay: return QStringLiteral("On the way to you");
    case WebOrderNow::Delivered: return QStringLiteral("Delivered. Enjoy your meal!");
    case WebOrderNow::NotDelivered: return QStringLiteral("We could not deliver it");
    case WebOrderNow::ToFetch: return QStringLiteral("You fetch it from us");
    case WebOrderNow::CalledOff:
    case WebOrderNow::Cancelled: return QStringLiteral("Cancelled");
    }
    return {};
}

// A small form of its own that posts to the tracking address, where takeGuestsWord reads "do".
// Both texts go in as HTML unchanged, so pass literals, not what somebody typed.
QString button(const Call &call, const Site &site, const char *what, const char *text)
{
    return "<form method=\"post\" action=\"" + site.link("/o/" + call.parts[0]) + "\"><button name=\"do\" value=\"" + what + "\">" + text + "</button></form>";
}

// Until somebody has answered they may cancel. Who was to pay by UPI says when they have.
Reply takeGuestsWord(Call &call, const Site &site)
{
    const QString what = GuestForm(call).text("do", 10);
    // The state is worked out anew when the button is pressed. A page opened while the order was
    // waiting can therefore not cancel it after staff have accepted it.
    const FollowedOrder order = orderBehind(call, site);
    // This is the whole stored document, so that changing one member and storing it again keeps
    // the others. It is empty for a delivery, or if the order is no longer on the board.
    JsonObject data = order.web ? groupAt(storedBoard(call.tx, site.restaurant.id, DocKind::webOrder), order.web->id.toStdString()) : JsonObject();
    const bool isPaid = what == u"paid" && order.maySayPaid(), isCancelled = what == u"cancel" && order.now == WebOrderNow::Waiting;
    // A delivery has no web order to note this in, so it is noted on the delivery itself. This
    // must come before the return below, which a delivery always takes.
    if (isPaid && !order.web)
        customerPaid(call.tx, site.restaurant.id, order.delivery.id, call.services.clock.seconds());
    if (data.empty() || !(isPaid || isCancelled))
        return trackingPage(call, site);
    if (isPaid)
        data["gp"] = JsonObject{{"at", call.services.clock.seconds()}};
    else
        data["s"] = "c";
    storeBoardDoc(call.tx, site.restaurant.id, DocKind::webOrder, order.web->id, data);
    return trackingPage(call, site);
}

QString riderOf(const Call &call, const Site &site, const Delivery &delivery)
{
    if (!delivery.rider)
        return {};
    const JsonObject duty = groupAt(storedBoard(call.tx, site.restaurant.id, DocKind::riderDuty), delivery.rider->id.toStdString());
    const QString phone = textAt(duty, "ph").value_or(QString()).toHtmlEscaped(), brings = "<p>" + delivery.rider->name.toHtmlEscaped() + " brings it.</p>";
    // The phone number is shown once the rider has picked up the order; before that, the guest
    // reads the name alone.
    return delivery.status == DeliveryStatus::PickedUp && !phone.isEmpty() ? brings + "<p><a href=\"tel:" + phone + "\">Call " + phone + "</a></p>" : brings;
}

// Once it is sure that they get it, they read where to pay.
QString waysToPay(const Call &call, const Site &site, const FollowedOrder &order)
{
    const Delivery &delivery = order.delivery;
    // Asked first, so that a guest who has said they paid reads this instead of another way to
    // pay.
    if (order.isOwed() && delivery.customerPaidAt)
        return QStringLiteral("<section>You told us that you have paid. We are checking it.</section>");
    if (!order.isOwed() || order.now == WebOrderNow::ToFetch)
        return {};
    QString html;
    if (order.maySayPaid() && order.now != WebOrderNow::Waiting) {
        // The link and the text beside it both use stillToCome, so the guest reads the same amount
        // that their UPI app is given.
        const MoneyAccount account = upiAccountToPay(upiQrAccounts(allRecords<MoneyAccount>(call.tx, site.restaurant.id)), RestaurantProfile::of(site.restaurant).upiAccount);
        const QString upiId = account.handle.value_or(QString()).trimmed(), link = upiLink(upiId, site.restaurant.name.left(40), stillToCome(delivery), delivery.billNo.value_or(QString()));
        if (!upiId.isEmpty())
            html += "<section><a class=\"go\" href=\"" + link.toHtmlEscaped() + "\">Pay " + site.money(stillToCome(delivery)) + " by UPI</a><p>To " + upiId.toHtmlEscaped() + "</p></section>";
    }
    if (order.maySayPaid())
        html += button(call, site, "paid", "I have paid by UPI");
    // A bill's page is linked once there is a delivery and nothing has been paid on it. The
    // address takes the id in small letters without hyphens: "0B1C-2D3E" becomes "0b1c2d3e".
    if (!order.web && delivery.paidSoFar().isEmpty() && paysOnline(call, site))
        html += "<section><a class=\"go\" href=\"" + site.link("/b/" + QString(delivery.id).toLower().remove('-')) + "\">Pay now</a></section>";
    return html;
}

Reply trackingPage(Call &call, const Site &site)
{
    const FollowedOrder order = orderBehind(call, site);
    const Delivery &delivery = order.delivery;
    QString html = "<section><b>" + told(order) + "</b>";
    // The rider and the code belong to a real delivery. For a web order the delivery is put
    // together in orderBehind and has neither.
    if (!order.web && isUnderWay(delivery.status)) {
        html += riderOf(call, site, delivery);
        if (delivery.handoverCode)
            html += "<p>Tell our rider this code at the door: <b>" + delivery.handoverCode->toHtmlEscaped() + "</b></p>";
    }
    for (const DeliveryItem &item : delivery.items)
        html += "<div class=\"dish\"><span>" + qtyText(item.qty) + " × " + item.name.toHtmlEscaped() + "</span></div>";
    // Once payment at the door is noted, what is left after it counts instead of the amount due.
    // The paid part is the rest: of 50000 in total, with 10000 put on account and 15000 left,
    // 25000 is paid. Lines of 0 or less are left out.
    const qint64 left = delivery.doorPay ? leftAfterDoor(delivery) : delivery.due, later = order.bill ? putOnAccount(*order.bill) : 0;
    for (const auto &[what, paise] : {std::pair("To pay", left), {"Paid", delivery.total - later - left}, {"Put on your account", later}})
        if (paise > 0 && !order.isOff())     // else nobody is to pay
            html += "<div class=\"dish\"><b>" + QString(what) + "</b>" + site.money(paise) + "</div>";
    // Worded with "if", because a prepaid order can be off without the restaurant knowing whether
    // the money was sent.
    if (order.isOff() && (delivery.pay == DeliveryPay::Prepaid || !delivery.paidSoFar().isEmpty()))
        html += QStringLiteral("<p>If you have paid, you get your money back.</p>");
    if (const QString phone = RestaurantProfile::of(site.restaurant).phone.value_or(QString()).toHtmlEscaped(); !phone.isEmpty())
        html += "<p><a href=\"tel:" + phone + "\">Call us: " + phone + "</a></p>";
    html += "</section>" + waysToPay(call, site, order);
    if (order.now == WebOrderNow::Waiting)
        html += button(call, site, "cancel", "Cancel the order");
    // The link matters most after takeOrder: the page was the answer to /order, and renewed gives
    // it the address of the order, so that loading it again asks for its state instead of sending
    // the form.
    return site.page(delivery.label().isEmpty() ? QStringLiteral("Your order") : "Order " + delivery.label(), renewed(site.link("/o/" + call.parts[0]), html));
}

// Forms are posted to the address that shows them, hence the pairs. The star stands for the key in
// call.parts[0], and on wraps each function in onSite, which turns what they throw into a page.
const Calls calls([](Routes &routes) {
    routes.open("GET", "/order", on<orderPage>);
    routes.open("POST", "/order", on<takeOrder>);
    routes.open("GET", "/o/*", on<trackingPage>);
    routes.open("POST", "/o/*", on<takeGuestsWord>);
});

}

}
