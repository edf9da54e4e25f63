#pragma once
// The menu as billing, kitchen tickets and stock read it: the stations, categories and dishes of one menu document.
#include "core/by_id.h"
#include "features/menu/stock_link.h"
#include <QSet>
#include <QStringList>

struct Station {                         // a place in the kitchen that gets tickets of its own
    QString id, name;

    JsonObject toJson() const;
    bool operator==(const Station &) const = default;
};

struct MenuCategory {
    QString id, name;
    bool qrHidden = false;               // not on the guests' QR menu
    std::optional<QString> image = {}, stationId = {};
    qint64 order = 0;

    static MenuCategory fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const MenuCategory &) const = default;
};

struct VariantOption {
    QString id, name;
    qint64 price = 0;                    // comes on top of the dish's; of a size it is the whole price
    QList<StockLink> links = {};

    static VariantOption fromJson(const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const VariantOption &) const = default;
};

struct VariantGroup {
    QString id, name;
    QList<VariantOption> options = {};

    static VariantGroup fromJson(const JsonObject &json);
    JsonObject toJson() const;
    bool operator==(const VariantGroup &) const = default;
};

struct DishTax {
    double rate = 0;                     // percent
    bool inclusive = false;              // the price contains it

    static std::optional<DishTax> fromJson(const Json *value);
    JsonObject toJson() const;
    bool operator==(const DishTax &) const = default;
};

enum class FoodType { Veg, NonVeg, Egg };
QString foodTypeLabel(FoodType type);
QString foodTypeCode(FoodType type);
std::optional<FoodType> foodTypeFromCode(const QString &code);

struct Dish {
    QString id, name, categoryId;
    QStringList barcodes = {};
    std::optional<QString> plu = {};     // its code on the labels of a weighing scale
    std::optional<QString> hsn = {};
    std::optional<QString> image = {};
    std::optional<FoodType> foodType = {};
    std::optional<QString> stationId = {};   // goes before its category's
    qint64 price = 0;
    bool priceAtBilling = false;
    std::optional<QString> unit = {};    // "kg", "g", "l" or "ml": sold by weight or volume, at the price of one
    bool active = true;                  // false: out of stock
    bool qrHidden = false, favourite = false;
    std::optional<DishTax> tax = {};
    QList<StockLink> links = {};
    QList<VariantGroup> groups = {};
    qint64 order = 0;

    static Dish fromJson(const QString &id, const JsonObject &json);
    JsonObject toJson() const;

    static constexpr int mostBarcodes = 10;
    static bool isBarcode(const QString &text);
    static bool isPlu(const QString &text);
    static bool isHsn(const QString &text);

    bool sizedByFirstGroup() const;      // its first group are sizes, of which one must be chosen
    QSet<QString> linkedItemIds() const; // its own and its options'
    bool operator==(const Dish &) const = default;
};

struct Menu {
    ById<Station> stations;              // never empty
    QString defaultStationId;            // always one of them
    ById<MenuCategory> categories;
    ById<Dish> dishes;
    QStringList leftOut;                 // names of those that can't be read, empty where that can't be either

    static Menu fromJson(const JsonObject &json);
    static const Menu &empty();                     // what a restaurant starts with
    static const JsonObject &emptyJson();

    QList<Station> sortedStations() const;          // the default one first
    QList<MenuCategory> sortedCategories() const;
    QList<Dish> dishesIn(const QString &categoryId) const;
    QList<Dish> uncategorised() const { return dishesIn({}); }   // also those whose category is gone
    QList<Dish> dishesUsing(const QString &itemId) const;        // of the stock

    const Station &stationFor(const MenuCategory *category) const;
    const Station &stationForDish(const Dish &dish) const;       // where its tickets go

    qint64 nextDishSort(const QString &categoryId) const;
    qint64 nextCategorySort() const;
    int categoryCount(const QString &stationId) const;
    bool operator==(const Menu &) const = default;
};

// "Rice 0.2 kg, Deleted item 1".
struct LinkedItem {
    QString name, unit;
};
QString linksSummary(const QList<StockLink> &links, const std::function<std::optional<LinkedItem>(const QString &itemId)> &lookup);
