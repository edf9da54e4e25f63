/*
 * Reads pricing rules out of a restaurant's settings, writes them back as JSON, and gives the
 * labels that go with them. OfferBook::fromSettings sends each group through rulesAt, which hands
 * every entry to the fromJson of its rule type and sorts what could be read. The readers fill in a
 * default for a member that is absent, and toJson leaves out many members that hold that default,
 * so the two sides must change together. A new rule gets its id from newRuleId.
 */
#include "features/offers/offer_models.h"
#include "core/enum_names.h"
#include "core/money/money.h"
#include <QLocale>
#include <QStringList>
#include <algorithm>

namespace {

// These names are what is stored, in the order of the enumerators. An offer whose stored type
// isn't among them is dropped by Offer::fromJson, so renaming one loses the offers saved under it.
constexpr EnumNames<OfferType, 5> offerTypeNames{{"billDiscount", "itemDiscount", "buyXGetY", "comboPrice", "freeItem"}};
constexpr EnumNames<Audience, 4> audienceNames{{"everyone", "birthday", "visits", "wallet"}};

Amount amountAt(const JsonObject &json)
{
    // Only "f" means a fixed amount. Absence means percent, which is why both toJson methods write
    // "a" for fixed amounts alone.
    return textAt(json, "a") == QLatin1String("f") ? Amount::Fixed : Amount::Percent;
}

DishIds dishIdsAt(const JsonObject &json, std::string_view key)
{
    DishIds ids;
    // The number 7 goes in as the text "7", and an id that is listed twice counts once.
    for (const Json &id : elementsOf(memberOf(json, key)))   // one that is no text counts too: without any, all dishes are meant
        ids.insert(textOf(id).value_or(QString::fromStdString(writeJson(id))));
    return ids;
}

OrderTypes orderTypesAt(const JsonObject &json, const OrderTypes &whenAbsent)
{
    // A missing list and an empty one differ: the first gives whenAbsent, the second no order
    // type. Offers pass every type as whenAbsent, adjustments pass none.
    const JsonArray *list = arrayAt(json, "ot");
    if (!list)
        return whenAbsent;
    OrderTypes types;
    for (const Json &name : *list) {
        // An unknown name is skipped, so a list of nothing but unknown names gives an empty set,
        // not whenAbsent.
        if (const auto type = orderTypeNamed(textOf(name).value_or(QString())))
            types.insert(*type);
    }
    return types;
}

Weekdays daysAt(const JsonObject &json)
{
    const JsonArray *list = arrayAt(json, "d");
    if (!list)
        return everyDay;
    Weekdays days;
    for (const Json &value : *list) {
        // The range is checked before the value is narrowed to int. Of [0, 3, 8] only 3 remains.
        if (const auto day = wholeOf(value); day && *day >= 1 && *day <= 7)
            days.insert(int(*day));
    }
    return days;
}

void putDishIds(JsonObject &json, std::string_view key, const DishIds &ids)
{
    if (ids.empty())
        return;
    JsonArray list;
    for (const QString &id : ids)
        list.emplace_back(jsonText(id));
    json[key] = std::move(list);
}

void putOrderTypes(JsonObject &json, const OrderTypes &types)
{
    // Written even when the set is empty: an offer for no order type needs the empty list, since
    // without "ot" it would be read back as one for every type.
    JsonArray list;
    for (const OrderType type : types)
        list.emplace_back(jsonText(orderTypeName(type)));
    json["ot"] = std::move(list);
}

// The settings hold each rule as a text of its own; a rule that stands there as it is counts too.
template <class Rule>
std::vector<Rule> rulesAt(const JsonObject &settings, std::string_view group)
{
    std::vector<Rule> rules;
    for (const auto &entry : groupAt(settings, group)) {
        const auto *text = entry.value().if_string();
        // A text is parsed once more, anything else is taken as it stands. A text that doesn't
        // parse leaves value empty, and the entry is passed over.
        const std::optional<Json> value = text ? parseJson(*text) : std::optional(entry.value());
        if (auto rule = value ? Rule::fromJson(fromJsonText(entry.key()), *value) : std::nullopt)
            rules.push_back(std::move(*rule));
    }
    // Sorted by the lowercase name, so that "apple" comes before "Banana" and capitals make no
    // difference.
    std::ranges::sort(rules, {}, [](const Rule &rule) { return rule.name.toLower(); });
    return rules;
}

}

// The try spans the whole body: a JsonProblem from any of the member readers gives up this one
// rule, and rulesAt goes on with the next.
std::optional<Offer> Offer::fromJson(const QString &id, const Json &value)
try {
    const JsonObject *json = value.if_object();
    // The type is the one member without a default. A value that is no object ends up without a
    // type as well, so the test below also guards each later use of *json.
    const auto type = json ? offerTypeNames.find(textAt(*json, "t").value_or(QString())) : std::nullopt;
    if (!type)
        return std::nullopt;
    // "off" is stored the other way round from active, so a rule without it is active. A stored
    // minimum of 0 or -3 visits becomes 1.
    return Offer{
        .id = id,
        .name = maybeText(*json, "n").value_or(QString()),
        .type = *type,
        .amount = amountAt(*json),
        .value = maybeNumber(*json, "v").value_or(0),
        .minBill = maybeNumber(*json, "mb").value_or(0),
        .buyQty = maybeWhole(*json, "bq").value_or(1),
        .getQty = maybeWhole(*json, "gq").value_or(1),
        .items = dishIdsAt(*json, "i"),
        .gets = dishIdsAt(*json, "g"),
        .orderTypes = orderTypesAt(*json, everyOrderType),
        .days = daysAt(*json),
        .audience = audienceNames.find(textAt(*json, "au").value_or(QString())).value_or(Audience::Everyone),
        .minVisits = std::max<qint64>(1, wholeAt(*json, "vn").value_or(1)),
        .active = !flagAt(*json, "off"),
    };
} catch (const JsonProblem &) {
    return std::nullopt;
}

JsonObject Offer::toJson() const
{
    JsonObject json{{"n", jsonText(name)}, {"t", jsonText(offerTypeNames[type])}};
    if (amount == Amount::Fixed)
        json["a"] = "f";
    if (value != 0)
        json["v"] = value;
    if (minBill != 0)
        json["mb"] = minBill;
    // Quantities are written for this type alone. With another type they come back as 1, whatever
    // they were.
    if (type == OfferType::BuyXGetY) {
        json["bq"] = buyQty;
        json["gq"] = getQty;
    }
    putDishIds(json, "i", items);
    putDishIds(json, "g", gets);
    if (orderTypes != everyOrderType)
        putOrderTypes(json, orderTypes);
    if (days != everyDay)
        json["d"] = JsonArray(days.begin(), days.end());
    if (audience != Audience::Everyone)
        json["au"] = jsonText(audienceNames[audience]);
    // The number of visits is kept only along with its audience; for others it reads back as 1.
    if (audience == Audience::Visits && minVisits != 1)
        json["vn"] = minVisits;
    putFlag(json, "off", !active);
    return json;
}

std::optional<Adjustment> Adjustment::fromJson(const QString &id, const Json &value)
try {
    // Being an object is all that is asked here. Note that "au" is a flag in an adjustment but a
    // text in an offer.
    const JsonObject *json = value.if_object();
    if (!json)
        return std::nullopt;
    return Adjustment{
        .id = id,
        .name = maybeText(*json, "n").value_or(QString()),
        .amount = amountAt(*json),
        .value = maybeNumber(*json, "v").value_or(0),
        .automatic = flagAt(*json, "au"),
        .orderTypes = orderTypesAt(*json, {}),
        .active = !flagAt(*json, "off"),
    };
} catch (const JsonProblem &) {
    return std::nullopt;
}

JsonObject Adjustment::toJson() const
{
    JsonObject json{{"n", jsonText(name)}};
    if (amount == Amount::Fixed)
        json["a"] = "f";
    // Unlike in an offer, the value is written even when it is 0.
    json["v"] = value;
    putFlag(json, "au", automatic);
    if (!orderTypes.empty())
        putOrderTypes(json, orderTypes);
    putFlag(json, "off", !active);
    return json;
}

OfferBook OfferBook::fromSettings(const JsonObject &settings)
{
    return {
        .offers = rulesAt<Offer>(settings, "of"),
        .charges = rulesAt<Adjustment>(settings, "ch"),
        .discounts = rulesAt<Adjustment>(settings, "dc"),
    };
}

QString newRuleId(QRandomGenerator &random)
{
    constexpr char letters[] = "abcdefghijkmnpqrstuvwxyz23456789";   // none that are easily confused; 24 are no digits
    // The first 24 characters are the letters and the last 8 the digits, so an id starts with a
    // letter. The bound of 32 below leaves out the terminating zero of the array. Changing the
    // alphabet means changing both bounds. That the id is new rests on chance alone, with 24 ·
    // 32^7 possible ones; nothing is looked up here.
    QString id = QChar(letters[random.bounded(24)]);
    while (id.size() < 8)
        id += QChar(letters[random.bounded(32)]);
    return id;
}

QString audienceLabel(Audience audience)
{
    constexpr EnumNames<Audience, 4> labels{{"Everyone", "Birthday", "Returning customers", "Wallet customers"}};
    return labels[audience];
}

QString offerTypeLabel(OfferType type)
{
    constexpr EnumNames<OfferType, 5> labels{{"Bill discount", "Item discount", "Buy X get Y", "Combo price", "Free item"}};
    return labels[type];
}

QString offerTypeHelp(OfferType type)
{
    constexpr EnumNames<OfferType, 5> help{{
        "Money off the whole bill",
        "Money off chosen items",
        "Buy some, get some free",
        "A set of items for one price",
        "A free item when the bill is big enough",
    }};
    return help[type];
}

QString daysLabel(const Weekdays &days)
{
    // Only exact sets get a name of their own: {1, 2, 3, 4} is spelled out day by day. The set is
    // ordered, so the days come out from Monday on, and an empty set gives an empty text.
    if (days == everyDay)
        return QStringLiteral("All days");
    if (days == Weekdays{1, 2, 3, 4, 5})
        return QStringLiteral("Weekdays");
    if (days == Weekdays{6, 7})
        return QStringLiteral("Weekends");
    QStringList names;
    // Qt numbers the days from 1 for Monday too, and the C locale keeps the names English on every
    // device.
    for (const int day : days)
        names << QLocale::c().dayName(day, QLocale::ShortFormat);
    return names.join(QStringLiteral(", "));
}

QString formatAmount(Amount amount, const QString &currencySymbol, double value)
{
    const QString number = numberText(value);
    // The percent sign follows the number, the currency symbol precedes it.
    return amount == Amount::Percent ? number + '%' : currencySymbol + number;
}
