// The stored document of a delivery, as all devices and the server read it.
#include "features/delivery/delivery.h"

namespace {

// toPut writes an empty text for a missing id or phone, since the place in the list has to be
// kept; this turns it back into none.
std::optional<QString> filledAt(const JsonArray &list, size_t place)
{
    const auto text = maybeText(list, place);
    return text && !text->isEmpty() ? text : std::nullopt;
}

void putFilled(JsonObject &json, std::string_view key, const std::optional<QString> &text)
{
    if (text && !text->isEmpty())
        json[key] = jsonText(*text);
}

// Tests only whether there is a number, so a 0 is written and stays different from none.
void put(JsonObject &json, std::string_view key, const auto &number)
{
    if (number)
        json[key] = *number;
}

// Of a list of pairs, those that are a text and a number.
template <class Take>
void eachPair(const Json *value, Take take)
{
    // An entry of another shape is passed over and the rest still count. A first part that is no
    // text is handed on as an empty one.
    for (const Json &entry : elementsOf(value)) {
        const JsonArray &pair = elementsOf(&entry);
        if (pair.size() == 2 && pair[1].is_number())
            take(textOf(pair[0]).value_or(QString()), pair[1]);
    }
}

QList<DeliveryItem> itemsFrom(const Json *value)
{
    QList<DeliveryItem> items;
    // eachPair has checked that the quantity is a number, so there is one to take.
    eachPair(value, [&](const QString &name, const Json &qty) { items.append({.name = name, .qty = *numberOf(qty)}); });
    return items;
}

std::optional<Payments> paymentsFrom(const Json *value)
{
    // None and an empty list differ: without a list the rider has recorded no payment, while an
    // empty one is a record of nothing taken, and deliveryMoneyText goes by whether there is a
    // record.
    if (!value || !value->is_array())
        return std::nullopt;
    Payments payments;
    // An amount that isn't whole counts as 0, but its account stays in the list.
    eachPair(value, [&](const QString &account, const Json &paise) { payments.append({account, wholeOf(paise).value_or(0)}); });
    return payments;
}

QMap<QString, qint64> timesFrom(const JsonObject &json)
{
    QMap<QString, qint64> times;
    for (const auto &entry : json) {
        // A stage without a whole number is left out, as if it hadn't been reached. Names of
        // stages aren't checked, so unknown ones survive reading and writing.
        if (const auto seconds = wholeOf(entry.value()))
            times[fromJsonText(entry.key())] = *seconds;
    }
    return times;
}

}

DeliveryDraft DeliveryDraft::fromJson(const JsonObject &json)
{
    // The keys have to match those in toJson. A missing or unknown "py" gives Collect.
    return {
        .pay = deliveryPayFromCode(textAt(json, "py").value_or(QString())),
        .rider = Actor::fromJson(memberOf(json, "r")),
        .pin = latLngOf(memberOf(json, "loc")),
        .landmark = textAt(json, "lm"),
        .address = textAt(json, "ad"),
        .webOrderId = textAt(json, "wo"),
        .charge = wholeAt(json, "dc"),
    };
}

JsonObject DeliveryDraft::toJson() const
{
    JsonObject json{{"py", jsonText(deliveryPayCode(pay))}};
    if (rider)
        json["r"] = rider->toJson();
    if (pin)
        json["loc"] = latLngJson(*pin);
    putText(json, "lm", landmark);
    putText(json, "ad", address);
    putText(json, "wo", webOrderId);
    // A quoted charge of 0 is kept: without it the charge would follow the distance again.
    put(json, "dc", charge);
    return json;
}

// The try covers the whole body, so a JsonProblem from any field gives up this one delivery and
// doesn't reach the caller. Missing fields are milder: no status reads as Waiting, no amount as 0.
std::optional<Delivery> Delivery::fromJson(const QString &id, const Json &value)
try {
    if (!value.is_object())
        return std::nullopt;
    const JsonObject &json = value.get_object(), &paid = groupAt(json, "gp");
    const JsonArray &customer = elementsOf(memberOf(json, "cu"));
    QStringList riders;
    // A name that is no text becomes an empty one, so the number of earlier riders stays right.
    for (const Json &name : elementsOf(memberOf(json, "rh")))
        riders << textOf(name).value_or(QString());
    return Delivery{
        .id = id,
        .status = deliveryStatusFromCode(textAt(json, "s").value_or(QString())),
        .rider = Actor::fromJson(memberOf(json, "r")),
        .riderHistory = riders,
        .billNo = maybeText(json, "n"),
        .token = maybeWhole(json, "tk"),
        .day = maybeWhole(json, "dy"),
        .customerId = filledAt(customer, 0),
        .customerName = maybeText(customer, 1),
        .customerPhone = filledAt(customer, 2),
        .address = textAt(json, "ad"),
        .landmark = textAt(json, "lm"),
        .pin = latLngOf(memberOf(json, "loc")),
        .mapUrl = textAt(json, "mu"),
        .km = maybeNumber(json, "km"),
        .items = itemsFrom(memberOf(json, "i")),
        .total = maybeWhole(json, "tt").value_or(0),
        .due = maybeWhole(json, "due").value_or(0),
        .prepaid = maybeWhole(json, "pd").value_or(0),
        .pay = deliveryPayFromCode(textAt(json, "py").value_or(QString())),
        .note = maybeText(json, "nt"),
        .fromWeb = textAt(json, "src") == QLatin1String("w"),
        .webOrderId = maybeText(json, "wo"),
        .trackingKey = maybeText(json, "tkey"),
        .handoverCode = maybeText(json, "otp"),
        .hidesCode = flagAt(json, "hc"),
        .photoNeeded = flagAt(json, "pr"),
        .times = timesFrom(groupAt(json, "t")),
        .doorPay = paymentsFrom(memberOf(json, "py2")),
        .paidAtCounter = flagAt(json, "pc"),
        .cashReceived = maybeWhole(json, "cr"),
        .failReason = maybeText(json, "fr"),
        .photo = maybeText(json, "ph"),
        .customerPaidAt = maybeWhole(paid, "at"),
        .customerPaidRef = maybeText(paid, "utr"),
        .createdBy = Actor::fromJson(memberOf(json, "by")),
        .paidAhead = paymentsFrom(memberOf(json, "pa")).value_or(Payments()),
    };
} catch (const JsonProblem &) {
    return std::nullopt;
}

// Writes the whole document under the keys that fromJson reads. hidesCode, createdBy and paidAhead
// are left out, so a delivery that is written and read back has lost them. A new field needs its
// line in both methods.
JsonObject Delivery::toPut() const
{
    JsonObject json{{"s", jsonText(deliveryStatusCode(status))}};
    // A delivery that waits has no rider in the document, even if the field is still filled.
    if (rider && status != DeliveryStatus::Waiting)
        json["r"] = rider->toJson();
    if (!riderHistory.isEmpty()) {
        JsonArray &names = json["rh"].emplace_array();
        for (const QString &name : riderHistory)
            names.push_back(jsonText(name));
    }
    putText(json, "n", billNo);
    put(json, "tk", token);
    put(json, "dy", day);
    // A list by place: id, name, phone, with an empty text for what is missing. An id alone,
    // without name or phone, isn't written.
    if (customerName || customerPhone)
        json["cu"] = JsonArray{jsonText(customerId.value_or(QString())), jsonText(customerName.value_or(QString())), jsonText(customerPhone.value_or(QString()))};
    putFilled(json, "ad", address);
    putFilled(json, "lm", landmark);
    if (pin)
        json["loc"] = latLngJson(*pin);
    // Any other kind of link is dropped without notice.
    if (mapUrl && mapUrl->startsWith("https://"))
        json["mu"] = jsonText(*mapUrl);
    put(json, "km", km);
    // Written even without items, as an empty list.
    JsonArray &order = json["i"].emplace_array();
    // Only the first 80 characters of a name are stored, so a longer one comes back shorter.
    for (const DeliveryItem &item : items)
        order.push_back(JsonArray{jsonText(item.name.left(80)), wholeOrReal(item.qty)});
    // Total and due are written at 0 too, so that a settled delivery says so.
    json["tt"] = total;
    json["due"] = due;
    // A negative prepaid amount is stored as 0.
    putWhole(json, "pd", std::max(0LL, prepaid));
    json["py"] = jsonText(deliveryPayCode(pay));
    putFilled(json, "nt", note);
    if (fromWeb)
        json["src"] = "w";
    putText(json, "wo", webOrderId);
    putText(json, "tkey", trackingKey);
    putText(json, "otp", handoverCode);
    putFlag(json, "pr", photoNeeded);
    // The stages are written even when there are none yet.
    JsonObject &stages = json["t"].emplace_object();
    for (const auto &[stage, seconds] : times.asKeyValueRange())
        stages[stage.toStdString()] = seconds;
    // An empty record still writes its empty list, so that it doesn't read back as none.
    if (doorPay) {
        JsonArray &payments = json["py2"].emplace_array();
        for (const Payment &payment : *doorPay)
            payments.push_back(JsonArray{jsonText(payment.account), payment.amount});
    }
    putFlag(json, "pc", paidAtCounter);
    put(json, "cr", cashReceived);
    putText(json, "fr", failReason);
    putText(json, "ph", photo);
    // The customer's reference goes only with the time of their report; without that time it is
    // left out.
    if (customerPaidAt) {
        JsonObject &paid = json["gp"].emplace_object();
        paid["at"] = *customerPaidAt;
        putText(paid, "utr", customerPaidRef);
    }
    return json;
}
