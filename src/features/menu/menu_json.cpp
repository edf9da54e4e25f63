// The menu document: short keys, and only what differs from the usual is written.
#include "core/enum_names.h"
#include "core/money/money.h"
#include "features/menu/menu_models.h"

namespace {

constexpr EnumNames<FoodType, 3> foodTypeLabels{{"Veg", "Non-veg", "Egg"}};
// These go into the document, so changing one would leave saved dishes without their food type.
// The labels above aren't written.
constexpr EnumNames<FoodType, 3> foodTypeCodes{{"v", "n", "e"}};

void putLinks(JsonObject &json, const QList<StockLink> &links)
{
    if (!links.isEmpty())
        json["l"] = jsonList(links);
}

template <class Record>
QList<Record> objectsIn(const JsonObject &json, const char *key)
{
    QList<Record> records;
    // An element that is no object is passed over, and the others in the list are still read.
    for (const Json &element : elementsOf(json.if_contains(key))) {
        if (const JsonObject *object = element.if_object())
            records.append(Record::fromJson(*object));
    }
    return records;
}

std::optional<QString> only(bool (*fits)(const QString &), std::optional<QString> text)
{
    // Text that breaks its rule is treated like text that isn't there, so the rest of the dish can
    // still be read.
    return text && fits(*text) ? text : std::nullopt;
}

QStringList barcodesIn(const JsonObject &json)
{
    const auto barcode = [](const Json &value) { return only(Dish::isBarcode, textOf(value)); };
    // Codes beyond mostBarcodes are not read, so a dish that is written again no longer has them.
    return readEach(elementsOf(json.if_contains("bc")), barcode).mid(0, Dish::mostBarcodes);
}

bool isUnit(const QString &text)
{
    return text == u"kg" || text == u"g" || text == u"l" || text == u"ml";
}

// One that can't be read costs no other. It stays in the document as it is.
template <class Read>
void eachIn(const JsonObject &json, const char *section, QStringList &leftOut, Read read)
{
    // Each entry is tried on its own, and `read` adds a record only once it is complete, so a
    // failure leaves nothing half read in the menu. The name goes to `leftOut`, or an empty text
    // if it has none, so each failed entry is counted there.
    for (const auto &entry : groupAt(json, section)) {
        const JsonObject &record = membersOf(&entry.value());
        try {
            if (!entry.value().is_object())
                throw JsonProblem("it is no object");
            read(fromJsonText(entry.key()), record);
        } catch (const JsonProblem &) {
            leftOut << textAt(record, "n").value_or(QString());
        }
    }
}

}

QString foodTypeLabel(FoodType type)
{
    return foodTypeLabels[type];
}

QString foodTypeCode(FoodType type)
{
    return foodTypeCodes[type];
}

std::optional<FoodType> foodTypeFromCode(const QString &code)
{
    return foodTypeCodes.find(code);
}

JsonObject Station::toJson() const
{
    // The id is the key under which the station stands in its section, so it isn't repeated
    // inside. Categories and dishes do the same.
    return {{"n", jsonText(name)}};
}

MenuCategory MenuCategory::fromJson(const QString &id, const JsonObject &json)
{
    // What toJson() leaves out has to come back as the same value here: no order is 0, and no "hq"
    // is false.
    return {
        .id = id,
        .name = maybeText(json, "n").value_or(QString()),
        .qrHidden = flagAt(json, "hq"),
        .image = maybeText(json, "img"),
        .stationId = maybeText(json, "st"),
        .order = maybeWhole(json, "o").value_or(0),
    };
}

JsonObject MenuCategory::toJson() const
{
    JsonObject json{{"n", jsonText(name)}};
    putText(json, "img", image);
    putText(json, "st", stationId);
    putWhole(json, "o", order);
    putFlag(json, "hq", qrHidden);
    return json;
}

QList<StockLink> StockLink::listFrom(const Json *value)
{
    QList<StockLink> links;
    for (const Json &element : elementsOf(value)) {
        const JsonArray &pair = elementsOf(&element);
        // A link is a pair of item and quantity, such as ["a1", 0.25]. A shorter one, or one with
        // the wrong kind of value in either place, is skipped without losing the others.
        if (pair.size() < 2)
            continue;
        const auto itemId = textOf(pair[0]);
        const auto qty = numberOf(pair[1]);
        if (itemId && qty)
            links.append({*itemId, *qty});
    }
    return links;
}

JsonArray StockLink::toJson() const
{
    // listFrom() reads by position, so the item has to stay before the quantity.
    return {jsonText(itemId), round3(qty)};
}

VariantOption VariantOption::fromJson(const JsonObject &json)
{
    return {
        .id = maybeText(json, "id").value_or(QString()),
        .name = maybeText(json, "n").value_or(QString()),
        .price = maybeWhole(json, "p").value_or(0),
        .links = StockLink::listFrom(json.if_contains("l")),
    };
}

JsonObject VariantOption::toJson() const
{
    // Options stand in a list and not under keys, so they carry their id inside. Open orders know
    // them by it.
    JsonObject json{{"id", jsonText(id)}, {"n", jsonText(name)}};
    putWhole(json, "p", price);
    putLinks(json, links);
    return json;
}

VariantGroup VariantGroup::fromJson(const JsonObject &json)
{
    return {
        .id = maybeText(json, "id").value_or(QString()),
        .name = maybeText(json, "n").value_or(QString()),
        .options = objectsIn<VariantOption>(json, "o"),
    };
}

JsonObject VariantGroup::toJson() const
{
    return {{"id", jsonText(id)}, {"n", jsonText(name)}, {"o", jsonList(options)}};
}

std::optional<DishTax> DishTax::fromJson(const Json *value)
{
    const JsonObject *json = value ? value->if_object() : nullptr;
    // Without a rate there is no tax, even if "i" is set. A rate of 0 is a tax of its own and not
    // a missing one.
    const auto rate = json ? numberAt(*json, "r") : std::nullopt;
    return rate ? std::optional(DishTax{*rate, flagAt(*json, "i")}) : std::nullopt;
}

JsonObject DishTax::toJson() const
{
    // The rate is written even when it is 0, because fromJson() takes a tax without "r" for none.
    JsonObject json{{"r", wholeOrReal(rate)}};
    putFlag(json, "i", inclusive);
    return json;
}

Dish Dish::fromJson(const QString &id, const JsonObject &json)
{
    // "off" is turned round, so a dish without it is active, and toJson() turns it back. The HSN,
    // PLU, unit and barcodes pass their checks first; an unfit one is dropped here and is missing
    // when the dish is written again.
    return {
        .id = id,
        .name = maybeText(json, "n").value_or(QString()),
        .categoryId = maybeText(json, "c").value_or(QString()),
        .barcodes = barcodesIn(json),
        .plu = only(isPlu, textAt(json, "pl")),
        .hsn = only(isHsn, textAt(json, "hs")),
        .image = maybeText(json, "img"),
        .foodType = foodTypeFromCode(textAt(json, "ft").value_or(QString())),
        .stationId = maybeText(json, "st"),
        .price = maybeWhole(json, "p").value_or(0),
        .priceAtBilling = flagAt(json, "pb"),
        .unit = only(isUnit, textAt(json, "su")),
        .active = !flagAt(json, "off"),
        .qrHidden = flagAt(json, "hq"),
        .favourite = flagAt(json, "fav"),
        .tax = DishTax::fromJson(json.if_contains("tx")),
        .links = StockLink::listFrom(json.if_contains("l")),
        .groups = objectsIn<VariantGroup>(json, "vg"),
        .order = maybeWhole(json, "o").value_or(0),
    };
}

JsonObject Dish::toJson() const
{
    // The name and the category are written whatever they hold; most of the rest is left out when
    // it has nothing to say.
    JsonObject json{{"n", jsonText(name)}, {"c", jsonText(categoryId)}};
    putText(json, "img", image);
    if (foodType)
        json["ft"] = jsonText(foodTypeCode(*foodType));
    putWhole(json, "p", price);
    putFlag(json, "pb", priceAtBilling);
    putText(json, "su", unit);
    putFlag(json, "off", !active);
    putFlag(json, "hq", qrHidden);
    putFlag(json, "fav", favourite);
    if (tax)
        json["tx"] = tax->toJson();
    putText(json, "st", stationId);
    putLinks(json, links);
    if (!groups.isEmpty())
        json["vg"] = jsonList(groups);
    putWhole(json, "o", order);
    putText(json, "hs", hsn);
    if (!barcodes.isEmpty())
        json["bc"] = jsonTexts(barcodes);
    putText(json, "pl", plu);
    return json;
}

Menu Menu::fromJson(const JsonObject &json)
{
    Menu menu;
    // Stations are read first, because the default is then chosen among those that could be read.
    eachIn(json, "st", menu.leftOut, [&](const QString &id, const JsonObject &station) {
        menu.stations.add({id, maybeText(station, "n").value_or(QString())});
    });
    // There has to be at least one station: the first one is taken below when "dst" fits none, and
    // stationFor() relies on a default that exists.
    if (menu.stations.isEmpty())
        menu.stations.add({QStringLiteral("MAIN"), QStringLiteral("Main Kitchen")});
    const QString chosen = textAt(json, "dst").value_or(QString());
    // A default that is missing, or whose station could not be read, gives way to the first
    // station of the document.
    menu.defaultStationId = menu.stations.contains(chosen) ? chosen : menu.stations.all().first().id;
    eachIn(json, "c", menu.leftOut, [&](const QString &id, const JsonObject &category) { menu.categories.add(MenuCategory::fromJson(id, category)); });
    // A dish may name a category that isn't in the menu. It is kept, and dishesIn() finds it under
    // an empty id.
    eachIn(json, "d", menu.leftOut, [&](const QString &id, const JsonObject &dish) { menu.dishes.add(Dish::fromJson(id, dish)); });
    return menu;
}

const JsonObject &Menu::emptyJson()
{
    // The station is the same one that fromJson() puts in when there is none. Both have to agree,
    // or the MAIN of an empty menu would differ from that of a document without stations.
    static const JsonObject json{{"st", {{"MAIN", {{"n", "Main Kitchen"}}}}}, {"dst", "MAIN"}};
    return json;
}

const Menu &Menu::empty()
{
    // It is built on the first call, which C++ lets only one thread do, and later calls share it.
    static const Menu menu = fromJson(emptyJson());
    return menu;
}
