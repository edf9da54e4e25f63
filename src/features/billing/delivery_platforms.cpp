/*
 * Reads and writes the terms of delivery apps in two forms: nested in a bill's JSON, and as a JSON
 * text inside the restaurant's settings. A platform is set up as a DeliveryPlatform; onBill copies
 * its name, terms and account into a BillPlatform, so later changes to the settings don't reach
 * bills that hold such a copy. Both forms put the terms flat among their own keys, so a new key
 * must not clash with either.
 */
#include "features/billing/delivery_platforms.h"
#include "core/money/money.h"
#include <algorithm>

PlatformTerms PlatformTerms::fromJson(const JsonObject &json)
{
    // A missing key gives the field's default. For x that works because an empty optional is
    // unequal to 0: missing reads as true, and a stored 0 as false.
    return {
        .commission = numberAt(json, "c").value_or(0),
        .fixed = wholeAt(json, "f").value_or(0),
        .gateway = numberAt(json, "pg").value_or(0),
        .feeGst = numberAt(json, "g").value_or(18),
        .tds = numberAt(json, "td").value_or(0),
        .markup = numberAt(json, "mk").value_or(0),
        .platformPaysGst = numberAt(json, "x") != 0,
    };
}

void PlatformTerms::put(JsonObject &json) const
{
    putNumber(json, "c", commission);
    putWhole(json, "f", fixed);
    putNumber(json, "pg", gateway);
    // The default is 18 and not 0, so a rate of 0 has to be written; left out, it would come back
    // as 18.
    if (feeGst != 18)
        json["g"] = wholeOrReal(feeGst);
    putNumber(json, "td", tds);
    putNumber(json, "mk", markup);
    if (!platformPaysGst)
        json["x"] = 0;
}

std::optional<BillPlatform> BillPlatform::fromJson(const Json *value)
{
    const JsonObject &json = membersOf(value);
    const auto id = textAt(json, "i"), name = textAt(json, "n");
    // Id and name are required; without either the bill counts as having no platform, while other
    // keys fall back to defaults.
    if (!id || !name)
        return std::nullopt;
    return BillPlatform{
        .id = *id,
        .name = *name,
        .orderNo = textAt(json, "o").value_or(QString()),
        .terms = PlatformTerms::fromJson(json),
        .accountId = textAt(json, "a").value_or(QString()),
    };
}

JsonObject BillPlatform::toJson() const
{
    JsonObject json{{"i", jsonText(id)}, {"n", jsonText(name)}};
    if (!orderNo.isEmpty())
        json["o"] = jsonText(orderNo);
    terms.put(json);
    if (!accountId.isEmpty())
        json["a"] = jsonText(accountId);
    return json;
}

QString BillPlatform::label() const
{
    return orderNo.isEmpty() ? name : name + " #" + orderNo;
}

BillPlatform BillPlatform::withOrderNo(const QString &text) const
{
    BillPlatform platform = *this;
    platform.orderNo = text.trimmed();
    return platform;
}

qint64 BillPlatform::markUp(qint64 price) const
{
    return percentOf(price, 100 + terms.markup);
}

// Takes the old markup out and puts the new one on in one step, so it rounds once: 11000 at 10%
// becomes 11000 * 120 / 110 = 12000 at 20%. Equal markups return the price untouched.
qint64 BillPlatform::reprice(qint64 price, const std::optional<BillPlatform> &from, const std::optional<BillPlatform> &to)
{
    const double before = from ? from->terms.markup : 0, after = to ? to->terms.markup : 0;
    return before == after ? price : shareOf(price, 100 + after, 100 + before);
}

std::optional<DeliveryPlatform> DeliveryPlatform::fromJsonString(const QString &id, const Json &text)
{
    // The setting's value is a string that holds JSON itself. Anything else becomes an empty
    // object, which fails below for want of a name.
    const auto *stored = text.if_string();
    const JsonObject json = stored ? parseJsonObject(*stored) : JsonObject();
    const auto name = textAt(json, "n");
    if (!name)
        return std::nullopt;
    return DeliveryPlatform{
        .id = id,
        .name = *name,
        .terms = PlatformTerms::fromJson(json),
        .accountId = textAt(json, "a"),
        .sort = wholeAt(json, "s").value_or(0),
        .hidden = flagAt(json, "off"),
    };
}

QString DeliveryPlatform::toJsonString() const
{
    JsonObject json{{"n", jsonText(name)}};
    terms.put(json);
    putText(json, "a", accountId);
    putWhole(json, "s", sort);
    putFlag(json, "off", hidden);
    return QString::fromStdString(writeJson(json));
}

BillPlatform DeliveryPlatform::onBill() const
{
    return {.id = id, .name = name, .terms = terms, .accountId = accountId.value_or(QString())};
}

std::vector<DeliveryPlatform> platformsOf(const Restaurant &restaurant)
{
    std::vector<DeliveryPlatform> platforms;
    for (const auto &entry : groupAt(restaurant.settings, "pf")) {
        if (auto platform = DeliveryPlatform::fromJsonString(fromJsonText(entry.key()), entry.value()))
            platforms.push_back(std::move(*platform));
    }
    // Platforms with the same sort number follow by name, whatever its case.
    std::ranges::sort(platforms, {}, [](const DeliveryPlatform &platform) { return std::pair(platform.sort, platform.name.toLower()); });
    return platforms;
}
