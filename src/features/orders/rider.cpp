/*
 * Reads and writes the duty and the position of riders as JSON, and keeps one duty document for
 * each rider, whose id is the rider's uid. dutiesNow reads the whole board into a hash, and
 * putDuty queues a complete new document for one rider. As a put carries the complete history,
 * withHandovers first brings together the cash handovers of two copies of a document. An entry
 * that can't be read is left out, so one broken document doesn't cost the others.
 */
#include "features/orders/rider.h"
#include <algorithm>

std::optional<DutyHandover> DutyHandover::fromJson(const Json &value)
{
    const JsonArray &list = elementsOf(&value);
    // The last two places, for who took the cash, aren't asked for here: a list of four is still a
    // handover.
    if (list.size() < 4)
        return std::nullopt;
    const auto whole = [&list](size_t place) { return maybeWhole(list, place).value_or(0); };
    return DutyHandover{.dutySince = whole(0), .handedAt = whole(1), .expected = whole(2), .counted = whole(3),
                        .by = {anyText(list.if_contains(4)), anyText(list.if_contains(5))}};
}

JsonArray DutyHandover::toJson() const
{
    // The order of the places is the format: fromJson reads them by number.
    return {dutySince, handedAt, expected, counted, jsonText(by.id), jsonText(by.name)};
}

std::optional<RiderDuty> RiderDuty::fromJson(const QString &uid, const Json &value)
{
    if (!value.is_object())
        return std::nullopt;
    const JsonObject &json = value.get_object();
    return unlessMalformed([&] {
        // Only 1 is on duty; a missing `on` reads as off duty.
        return RiderDuty{
            .uid = uid,
            .onDuty = numberAt(json, "on") == 1.0,
            .name = anyText(json.if_contains("n")),
            .since = maybeWhole(json, "at").value_or(0),
            .device = maybeText(json, "dev"),
            .account = maybeText(json, "acc"),
            .phone = maybeText(json, "ph"),
            .history = readEach(maybeList(json, "lst"), DutyHandover::fromJson),
        };
    });
}

JsonObject RiderDuty::toPut() const
{
    JsonObject json{{"on", int(onDuty)}, {"n", jsonText(name)}, {"at", since}};
    putText(json, "dev", device);
    putText(json, "acc", account);
    // An empty phone is written like none, so it comes back as none.
    if (phone && !phone->isEmpty())
        json["ph"] = jsonText(*phone);
    if (!history.isEmpty())
        json["lst"] = jsonList(history);
    return json;
}

JsonObject withHandovers(JsonObject duty, const JsonObject &shown)
{
    QList<DutyHandover> all = readEach(elementsOf(shown.if_contains("lst")), DutyHandover::fromJson);
    // The search needs `all` in order of handedAt, so `shown` has to bring it so. With 100 and 300
    // shown, a handover of 200 goes between them, and the same one of 300 isn't added again. It
    // counts as the same only if all its fields are equal.
    for (const DutyHandover &handover : readEach(elementsOf(duty.if_contains("lst")), DutyHandover::fromJson))
        if (!all.contains(handover))
            all.insert(std::ranges::upper_bound(all, handover.handedAt, {}, &DutyHandover::handedAt), handover);
    // The newest are at the end: of 21, the first one falls off.
    if (!all.isEmpty())
        duty["lst"] = jsonList(all.last(std::min(mostHandovers, all.size())));
    return duty;
}

RiderDuties dutiesNow(Tx &tx, const QString &restaurantId)
{
    RiderDuties duties;
    for (const auto &document : boardNow(tx, restaurantId, DocKind::riderDuty)) {
        const QString uid = fromJsonText(document.key());
        if (const auto duty = RiderDuty::fromJson(uid, document.value()))
            duties.insert(uid, *duty);
    }
    return duties;
}

std::shared_ptr<Live<RiderDuties>> dutiesProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::riderDuty, dutiesNow);
}

QString putDuty(Tx &tx, const QString &restaurantId, const RiderDuty &duty)
{
    return queueOrderChange(tx, restaurantId, {.kind = DocKind::riderDuty, .op = QStringLiteral("put"), .docId = duty.uid, .details = {{"data", duty.toPut()}}});
}

std::optional<RiderPosition> RiderPosition::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto uid = textAt(json, "u");
    const auto lat = numberAt(json, "lat"), lng = numberAt(json, "lng");
    // One coordinate alone is no place. Both go through latLngOf as a pair, and what that doesn't
    // take makes the whole position nothing.
    const Json place = lat && lng ? Json{*lat, *lng} : Json();
    const auto pin = latLngOf(&place);
    if (!uid || !pin)
        return std::nullopt;
    return unlessMalformed([&] { return RiderPosition{*uid, anyText(json.if_contains("n")), *pin, maybeWhole(json, "at").value_or(0)}; });
}
