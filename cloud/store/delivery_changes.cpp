/*
 * Turns what tills, riders and guests do to a delivery or a website order into stored board
 * documents, inside the caller's transaction. A delivery change is first checked against the
 * customer's code, the sender's rights and the money already paid, then applied to a Delivery,
 * aligned with the customer's record and the bill, and written; the kitchen's progress and the
 * bill's settlement follow from that. Other functions here read a document, change a few fields
 * and write it back. The raw JSON holds more than Delivery::toPut is relied on to give, such as
 * earlier riders under "ra", so a writer has to carry those fields over.
 */
#include "cloud/store/changed_docs.h"
#include "cloud/store/guests.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/outlets.h"
#include "cloud/store/restaurants.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/billing/bill_content.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/delivery_money.h"
#include "features/orders/bill_documents.h"
#include "features/data/records.h"
#include "features/tables/run_order.h"

namespace cloud {

namespace {

// An unknown document comes back as an empty object, which callers test with empty() or read as
// one without fields.
JsonObject storedDoc(Tx &tx, const QString &restaurantId, const QString &ofKind, const QString &id)
{
    const auto row = getDoc(tx, restaurantId, ofKind, id);
    return row ? parseJsonObject(row->data) : JsonObject();
}

// Rider and counter may both have seen the guest's one payment by UPI arrive.
bool cameOnce(Tx &tx, const QString &restaurantId, const Payments &before, const Payments &now)
{
    // A payment counts as seen twice if it goes to a UPI account that already has money from
    // before. With 50000 there, a new 50000 to that account may be the same transfer; if part of
    // the new money is cash, the whole is treated as a second payment.
    const auto isSeenTwice = [&](const Payment &payment) {
        const auto account = recordWith<MoneyAccount>(tx, restaurantId, payment.account);
        return account && account->kind == AccountKind::Upi && amountOn(payment.account, before) > 0;
    };
    // The test for an empty list is needed because all_of is true for one.
    return !now.isEmpty() && std::ranges::all_of(now, isSeenTwice);
}

// Two devices without internet may both take the money of one delivery, or settle its bill. It is in the books once.
void checkUnpaid(Tx &tx, const Restaurant &restaurant, const QString &id, const JsonObject &stored, const JsonObject &change)
{
    // Money comes as a list under "p", as a single "amt" with its account in "acc", or both. They
    // end in one list, so the sum and the account test below see the same money.
    Payments paidNow = readEach(elementsOf(change.if_contains("p")), Payment::fromJson);
    if (const auto amount = wholeAt(change, "amt"))
        paidNow << Payment{textAt(change, "acc").value_or(QString()), *amount};
    const qint64 paid = sumOf(paidNow);
    const auto delivery = Delivery::fromJson(id, stored);
    const auto bill = storedBill(tx, restaurant.id, id);
    // Comes before the paid test, so that money for a cancelled bill gets this answer even when
    // nothing was left to pay.
    if (bill && bill->status == BillStatus::Voided)
        throw ApiException(409, "cancelled", "Bill " + bill->number + " was cancelled. Give the money back: it is not in the books.");
    // Either side can show that it is paid: a delivery with nothing to come, or a bill settled at
    // the counter. A settled bill's own payments are taken first. Without a settled bill only the
    // delivery can have led here, so it is there to be read.
    if ((delivery && stillToCome(*delivery) == 0) || (bill && bill->isSettled())) {
        const Payments before = bill && bill->isSettled() ? bill->payments : delivery->paidSoFar();
        if (cameOnce(tx, restaurant.id, before, paidNow))
            throw ApiException(409, "paid", (delivery ? delivery->label() : bill->number) + " was paid already. " + (change.at("op") == "pay" ? "Ask the counter" : "Look")
                                                + " whether the money came twice before you give any back.");
        throw ApiException(409, "paid", (delivery ? delivery->label() : bill->number) + " was paid already. Money that came twice is not in the books: give it back.");
    }
    const auto money = [&restaurant](qint64 paise) { return formatPaise(paise, currencySymbol(restaurant.currencyCode())); };
    // If 45000 paise are to come now and the rider took 50000, the message asks to give back 5000.
    // Taking less than what is to come passes.
    if (delivery && paid > stillToCome(*delivery) && delivery->prepaid == 0)     // edited while the rider had no signal
        throw ApiException(409, "too-much", "The bill of " + delivery->label() + " is " + money(stillToCome(*delivery)) + " now. Give back " + money(paid - stillToCome(*delivery)) + ", and record it again.");
    if (delivery && paid > stillToCome(*delivery))
        throw ApiException(409, "too-much", "Some of " + delivery->label() + " was paid already. Take only what is left, and record it again: this money is not in the books.");
}

// A delivery's bill is settled once all of it was paid: before it left, and at the door. What was paid ahead may be all of an edited one.
void settle(Tx &tx, const QString &restaurantId, const Delivery &delivery, qint64 seconds)
{
    // Nothing happens unless the sum matches exactly: for a bill of 50000, 20000 paid ahead and
    // 30000 at the door settle it, while the 20000 alone leave it unpaid. A bill that is no longer
    // Unpaid is left alone, so a repeated change can't settle it again.
    const auto bill = storedBill(tx, restaurantId, delivery.id);
    const Payments payments = delivery.paidSoFar();
    if (!bill || bill->status != BillStatus::Unpaid || payments.isEmpty() || sumOf(payments) != bill->total)
        return;
    // Starts from the stored bill data, so fields not set below keep their values.
    JsonObject data = billData(tx, restaurantId, delivery.id);
    data["p"] = jsonList(payments);
    data["s"] = jsonText(billStatusCode(settledBy(payments)));
    data["x"] = seconds;
    if (delivery.cashReceived)
        data["cr"] = *delivery.cashReceived;
    changeBill(tx, restaurantId, delivery.id, data);
}

// Whoever ordered it on the website follows it there already.
QString trackingKeyOf(Tx &tx, const QString &restaurantId, const JsonObject &stored, const Delivery &delivery)
{
    // A key already stored wins, so a link that was handed out goes on working through later
    // changes. Next comes the web order's key, and a new one is made only if there is neither.
    const auto known = textAt(stored, "tkey");
    const auto ordered = delivery.webOrderId ? textAt(webOrderWith(tx, restaurantId, *delivery.webOrderId), "tkey") : std::nullopt;
    return known ? *known : ordered ? *ordered : ShortIds::create(10);
}

}

bool wasGiven(const JsonObject &delivery, const QString &personId)
{
    // The first element of "r" is the present rider's id, and "ra" lists the ids of riders until
    // now. A rider who was replaced therefore still counts.
    const JsonArray &rider = elementsOf(memberOf(delivery, "r"));
    const Json id = jsonText(personId);
    return (!rider.empty() && rider.front() == id) || std::ranges::count(elementsOf(memberOf(delivery, "ra")), id) > 0;
}

bool isDoorPay(Tx &tx, const QString &restaurantId, const QString &personId, const JsonObject &entry)
{
    // Compares the entry's payments under "l" with what the delivery named by "ref" has as its
    // door payments. A delivery that this person was never given, or that is unknown, gives false
    // whatever the amounts.
    const QString id = textAt(entry, "ref").value_or(QString());
    const JsonObject stored = storedDoc(tx, restaurantId, DocKind::delivery, id);
    const auto delivery = wasGiven(stored, personId) ? Delivery::fromJson(id, stored) : std::nullopt;
    return delivery && delivery->doorPay == readEach(elementsOf(memberOf(entry, "l")), Payment::fromJson);
}

std::vector<Delivery> deliveriesOnTheWay(Tx &tx, const QString &restaurantId)
{
    std::vector<Delivery> found;
    eachDocOfKind(tx, restaurantId, DocKind::delivery, [&found](const DocView &doc) {
        const auto delivery = Delivery::fromJson(doc.id(), parseJsonObject(doc.data));
        if (delivery && delivery->status == DeliveryStatus::PickedUp && delivery->rider && delivery->pin)
            found.push_back(*delivery);
    });
    // Earliest "p" time first; the id decides between equal times, so the order is the same on
    // each call.
    std::ranges::sort(found, {}, [](const Delivery &delivery) { return std::pair(delivery.times.value("p"), delivery.id); });
    return found;
}

// What of theirs is still to be brought; what failed may go out again.
static std::map<QString, JsonObject> openDeliveriesTo(Tx &tx, const QString &restaurantId, const QString &customerId)
{
    // Collected into a map first, so that callers write deliveries only after the walk over the
    // same kind of document has ended. Raw data is kept rather than the parsed Delivery, because
    // callers store it again with its extra fields.
    std::map<QString, JsonObject> theirs;
    eachDocOfKind(tx, restaurantId, DocKind::delivery, [&](const DocView &doc) {
        const JsonObject data = parseJsonObject(doc.data);
        const auto delivery = Delivery::fromJson(doc.id(), data);
        if (delivery && delivery->customerId == customerId && (isUnderWay(delivery->status) || delivery->status == DeliveryStatus::Failed))
            theirs[doc.id()] = data;
    });
    return theirs;
}

static std::optional<LatLng> kitchenOf(Tx &tx, const QString &restaurantId)
{
    // The restaurant must exist, as the result is dereferenced at once. Without a pin in its
    // settings this is empty, and callers have no distance to work from.
    return DeliverySettings::of(*restaurantOf(tx, ownerOf(tx, restaurantId), restaurantId)).pin;
}

void customerIsAt(Tx &tx, const QString &restaurantId, const QString &customerId, const LatLng &place)
{
    for (auto &[id, delivery] : openDeliveriesTo(tx, restaurantId, customerId)) {
        delivery["loc"] = latLngJson(place);
        if (const auto kitchen = kitchenOf(tx, restaurantId))
            delivery["km"] = roadKm(*kitchen, place);    // riders are paid by it
        storeBoardDoc(tx, restaurantId, DocKind::delivery, id, delivery);
    }
}

void followCustomer(Tx &tx, const QString &restaurantId, const Customer &before, const Customer &after)
{
    for (auto &[id, data] : openDeliveriesTo(tx, restaurantId, after.id)) {
        // The dereference holds because openDeliveriesTo keeps only documents that parse as a
        // Delivery.
        const Delivery delivery = *Delivery::fromJson(id, data), now = deliveryFollowing(delivery, before, after, kitchenOf(tx, restaurantId));
        if (now == delivery)
            continue;
        const JsonObject next = now.toPut();
        // Copies just the fields that follow the customer, since storing all of toPut would drop
        // what takeDeliveryChange adds to it, such as "by" and "ra". Each field is erased first,
        // so one that the new delivery no longer has disappears instead of keeping its old value.
        for (const char *field : {"cu", "ad", "loc", "mu", "km"}) {
            data.stable_erase(field);
            if (const Json *value = next.if_contains(field))
                data[field] = *value;
        }
        storeBoardDoc(tx, restaurantId, DocKind::delivery, id, data);
    }
}

void customerPaid(Tx &tx, const QString &restaurantId, const QString &deliveryId, qint64 at)
{
    // Notes the time under "gp" and touches neither payments nor bill: what the guest says is not
    // yet money in the books.
    JsonObject data = storedDoc(tx, restaurantId, DocKind::delivery, deliveryId);
    data["gp"] = JsonObject{{"at", at}};
    storeBoardDoc(tx, restaurantId, DocKind::delivery, deliveryId, data);
}

static JsonArray ridersUntilNow(const JsonObject &delivery)
{
    // With "ra" holding A and B riding now, the result is A, B. If B is in the list already it
    // stays as it is, so a rider who gets the delivery again is listed once.
    JsonArray riders = elementsOf(memberOf(delivery, "ra"));
    if (const JsonArray &rider = elementsOf(memberOf(delivery, "r")); !rider.empty() && std::ranges::count(riders, rider.front()) == 0)
        riders.push_back(rider.front());
    return riders;
}

void riderLeaves(Tx &tx, const QString &restaurantId, const QString &personId)
{
    if (JsonObject duty = storedDoc(tx, restaurantId, DocKind::riderDuty, personId); wholeAt(duty, "on") == 1) {
        duty["on"] = 0;
        storeBoardDoc(tx, restaurantId, DocKind::riderDuty, personId, duty);
    }
    std::map<QString, JsonObject> theirs;
    eachDocOfKind(tx, restaurantId, DocKind::delivery, [&](const DocView &doc) {
        const JsonObject data = parseJsonObject(doc.data);
        const auto delivery = Delivery::fromJson(doc.id(), data);
        if (delivery && delivery->isMine(personId) && isUnderWay(delivery->status))
            theirs[doc.id()] = data;
    });
    for (auto &[id, delivery] : theirs) {
        // Must come before "r" is erased, as the present rider is read from there. Being in "ra"
        // keeps wasGiven true for them, so a payment they still send is not refused as somebody
        // else's.
        delivery["ra"] = ridersUntilNow(delivery);
        delivery["s"] = jsonText(deliveryStatusCode(DeliveryStatus::Waiting));
        delivery.stable_erase("r");
        storeBoardDoc(tx, restaurantId, DocKind::delivery, id, delivery);
    }
}

void followKitchen(Tx &tx, const QString &restaurantId, const QString &billId, qint64 seconds)
{
    JsonObject data = storedDoc(tx, restaurantId, DocKind::delivery, billId);
    const auto bill = data.empty() ? std::nullopt : storedBill(tx, restaurantId, billId);
    if (!bill)
        return;
    const JsonObject stages = groupAt(storedDoc(tx, restaurantId, DocKind::kitchenStatus, billId), "ks");
    // A line with no stage yet is read as 0. Served counts as ready too, so serving a line doesn't
    // take the mark away.
    const bool isReady = std::ranges::all_of(bill->lines, [&stages](const BillLine &line) {
        const qint64 stage = wholeAt(stages, line.id.toStdString()).value_or(0);
        return stage == lineStatusCode(LineStatus::Ready) || stage == lineStatusCode(LineStatus::Served);
    });
    JsonObject times = groupAt(data, "t");
    // Stops if the mark already agrees, which keeps the first ready time and saves a write. If two
    // lines are ready "k" is set once; if one of them goes back to cooking, "k" is erased, and a
    // later finish gets a new time.
    if (isReady == times.contains("k"))
        return;
    if (isReady)
        times["k"] = seconds;
    else
        times.stable_erase("k");
    data["t"] = std::move(times);
    storeBoardDoc(tx, restaurantId, DocKind::delivery, billId, data);
}

void takeDeliveryChange(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString &restaurantId = sender.restaurant.id;
    const QString id = needText(change, "doc"), op = needText(change, "op");
    const JsonObject stored = storedDoc(tx, restaurantId, DocKind::delivery, id);
    const auto code = textAt(stored, "otp");
    // Applies to whoever reports the handover, at the counter too. A change without a code fails
    // here if the delivery has one; a delivery without a code needs none.
    if (op == u"step" && textAt(change, "s") == deliveryStatusCode(DeliveryStatus::Delivered) && code && code != textAt(change, "otp"))
        throw ApiException(400, "wrong-code", "That code is not right. Ask the customer again.");
    const auto before = stored.empty() ? std::nullopt : Delivery::fromJson(id, stored);
    const bool isByRider = op == u"step" && !sender.restaurant.canBill(), isTheirs = before && before->isMine(sender.actor.id);
    const bool isHandedOver = isByRider && textAt(change, "s") == deliveryStatusCode(DeliveryStatus::Delivered);
    // Somebody who can't bill must have been given the delivery at some time, and to move it on
    // must be its present rider. Handing over is the exception: if A was replaced by B, A may
    // still report Delivered but not another step.
    if ((!sender.restaurant.canBill() && !wasGiven(stored, sender.actor.id)) || (isByRider && !isTheirs && !isHandedOver))
        throw ApiException(403, "not-allowed", "This delivery is with somebody else.");
    // A stored "py2" refuses a second "pay" outright, before any sums are compared.
    if (op == u"pay" && stored.contains("py2"))
        throw ApiException(409, "paid", "This delivery was paid on another device.");
    if (op == u"pay" || op == u"prepaid")
        checkUnpaid(tx, sender.restaurant, id, stored, change);

    // The change is applied to a collection that holds at most this one delivery. The pointer from
    // find is fetched again after each later add, since add may replace what it points to.
    Deliveries deliveries;
    if (before)
        deliveries.add(*before);
    applyDeliveryChange(deliveries, change);
    const Delivery *delivery = deliveries.find(id);
    if (!delivery)
        throw ApiException(404, "not-found", "The server does not know this delivery.");
    const JsonObject *known = op == u"put" ? objectAt(change, "cu") : nullptr;         // what the customer's record said where it was sent
    if (const auto record = known && delivery->customerId ? recordWith<Customer>(tx, restaurantId, *delivery->customerId) : std::nullopt; record && record->isKnown()) {
        // The customer data sent along is the "before" and the stored record the "after", as in
        // followCustomer. A till that was offline while the address changed thus doesn't bring the
        // old one back.
        deliveries.add(deliveryFollowing(*delivery, Customer::fromData(record->id, *known), *record, DeliverySettings::of(sender.restaurant).pin));
        delivery = deliveries.find(id);
    }
    if (const auto bill = op == u"put" ? storedBill(tx, restaurantId, id) : std::nullopt) {    // its sender may not know how it was edited
        deliveries.add(deliveryAfterEdit(*delivery, *bill));
        delivery = deliveries.find(id);
    }
    // If B has the delivery but A, who had it earlier, reports it delivered, A becomes its rider.
    // The status test lets the first report win: when B reports it as well, A stays.
    if (isHandedOver && !isTheirs && before->status != DeliveryStatus::Delivered) {      // whoever was at the door has brought it
        Delivery brought = *delivery;
        brought.rider = sender.actor;
        deliveries.add(std::move(brought));
        delivery = deliveries.find(id);
    }
    // toPut builds the document anew, so what is kept beside it has to be added from the stored
    // one below. "by" stays with whoever sent the delivery first.
    JsonObject data = delivery->toPut();
    data["by"] = stored.contains("by") ? stored.at("by") : Json(sender.actor.toJson());
    if (!data.contains("tkey"))
        data["tkey"] = jsonText(trackingKeyOf(tx, restaurantId, stored, *delivery));
    // Looked up only for a delivery that isn't stored yet.
    const JsonObject ordered = stored.empty() && delivery->webOrderId ? webOrderWith(tx, restaurantId, *delivery->webOrderId) : JsonObject();
    if (const Json *paid = memberOf(ordered, "gp"))          // as the guest said before it was billed
        data["gp"] = *paid;
    // Read from the stored document, not the changed one, so a rider who was just replaced is
    // included: B riding, A in "ra" and a change to C give A, B.
    if (JsonArray before = ridersUntilNow(stored); !before.empty())
        data["ra"] = std::move(before);
    if (!delivery->paidAhead.isEmpty())
        data["pa"] = jsonList(delivery->paidAhead);
    storeBoardDoc(tx, restaurantId, DocKind::delivery, id, data);
    // Needs the document stored above, because it reads it again and writes its own "k" time into
    // it. "at" is in milliseconds, the documents' times in seconds.
    followKitchen(tx, restaurantId, id, needWhole(change, "at") / 1000);       // a saved cart may have been cooked before it was billed
    // Skipped for steps and cancellations, which bring no payment.
    if (op != u"step" && op != u"cancel")
        settle(tx, restaurantId, *delivery, needWhole(change, "at") / 1000);
}

void takeWebOrder(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString id = needText(change, "doc"), op = needText(change, "op");
    JsonObject order = storedDoc(tx, sender.restaurant.id, DocKind::webOrder, id);
    if (op == u"del") {                      // two tills may both have billed it
        // The board document goes, but the order is kept for the guest with the bills made from
        // it. When a second till sends its "del", the board has nothing left, so the kept copy is
        // read and its bill joins the first one's in "b". An order known in neither place has no
        // tracking key, and keepForGuest then stores nothing.
        if (!order.empty())
            storeBoardDoc(tx, sender.restaurant.id, DocKind::webOrder, id, nullptr);
        order = order.empty() ? webOrderWith(tx, sender.restaurant.id, id) : order;
        JsonArray bills = elementsOf(order.if_contains("b"));
        if (const auto bill = textAt(change, "b"))
            bills.push_back(jsonText(*bill));
        order["b"] = std::move(bills);
        return keepForGuest(tx, sender.restaurant.id, id, order);
    }
    const auto state = textAt(order, "s");
    // A missing state counts as waiting, like "w". Anything else was decided already, so the first
    // answer stands and the second device is told.
    if (order.empty() || (state && state != u"w"))
        throw ApiException(409, "decided", state == u"c" ? "The guest has cancelled this order." : "This order was accepted or rejected on another device.");
    if (op == u"accept") {
        order["s"] = "k";
        order["ak"] = {jsonText(sender.actor.id), jsonText(sender.actor.name), needWhole(change, "at") / 1000};
    } else {
        // Any op besides "del" and "accept" ends here as a rejection, with the reason in "rs" if
        // one was sent.
        order["s"] = "r";
        putText(order, "rs", textAt(change, "rs"));
    }
    storeBoardDoc(tx, sender.restaurant.id, DocKind::webOrder, id, order);
}

}
