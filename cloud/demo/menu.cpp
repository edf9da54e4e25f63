#include "cloud/demo/demo.h"
#include "features/menu/menu_models.h"

namespace cloud {

namespace {

constexpr FoodType veg = FoodType::Veg, nonVeg = FoodType::NonVeg, egg = FoodType::Egg;

struct Price {
    const char *size;
    int rupees;
};

struct DishLine {
    const char *name;
    FoodType type;
    std::vector<Price> prices;            // one without a size, or one for each
    std::vector<StockLink> stock = {};    // for one portion
    QStringList barcodes = {};            // of what is sold as it comes
};

struct CategoryLine {
    const char *id, *name, *stationId;
    std::vector<DishLine> dishes;
};

const std::vector<CategoryLine> &categories()
{
    static const std::vector<CategoryLine> all{
        {"STARTERS", "Starters", "MAIN", {
            {"Veg Manchurian", veg, {{"", 220}}},
            {"Gobi 65", veg, {{"", 210}}},
            {"Onion Pakoda", veg, {{"", 140}}, {{"ONION", 0.15}}},
            {"Chilli Paneer", veg, {{"", 270}}, {{"PANEER", 0.15}}},
            {"Chicken 65", nonVeg, {{"", 290}}, {{"CHICKEN", 0.2}}},
            {"Chicken Lollipop", nonVeg, {{"Half", 180}, {"Full", 320}}, {{"CHICKEN", 0.2}}},
            {"Prawn Koliwada", nonVeg, {{"", 390}}, {{"PRAWN", 0.18}}},
            {"Masala Papad", veg, {{"", 60}}},
        }},
        {"TANDOOR", "Tandoor", "TAND", {
            {"Paneer Tikka", veg, {{"Half", 180}, {"Full", 310}}, {{"PANEER", 0.15}}},
            {"Tandoori Mushroom", veg, {{"", 280}}},
            {"Hara Bhara Kabab", veg, {{"", 230}}, {{"GREENS", 0.1}}},
            {"Tandoori Chicken", nonVeg, {{"Half", 280}, {"Full", 520}}, {{"CHICKEN", 0.4}}},
            {"Chicken Malai Tikka", nonVeg, {{"", 340}}, {{"CHICKEN", 0.2}, {"CREAM", 0.03}}},
            {"Mutton Seekh Kabab", nonVeg, {{"", 410}}, {{"MUTTON", 0.18}}},
            {"Surmai Tikka", nonVeg, {{"", 480}}, {{"FISH", 0.2}}},
        }},
        {"CURRIES", "Curries", "MAIN", {
            {"Paneer Butter Masala", veg, {{"Half", 190}, {"Full", 310}}, {{"PANEER", 0.15}, {"BUTTER", 0.02}}},
            {"Palak Paneer", veg, {{"", 290}}, {{"PANEER", 0.12}, {"GREENS", 0.2}}},
            {"Dal Makhani", veg, {{"Half", 160}, {"Full", 260}}, {{"URAD", 0.08}}},
            {"Dal Tadka", veg, {{"Half", 130}, {"Full", 210}}, {{"TOORDAL", 0.08}}},
            {"Chole Masala", veg, {{"", 230}}, {{"CHANA", 0.1}}},
            {"Veg Kolhapuri", veg, {{"", 250}}},
            {"Egg Curry", egg, {{"", 210}}, {{"EGG", 2}}},
            {"Butter Chicken", nonVeg, {{"Half", 240}, {"Full", 420}}, {{"CHICKEN", 0.25}, {"BUTTER", 0.02}}},
            {"Chicken Kolhapuri", nonVeg, {{"Half", 230}, {"Full", 390}}, {{"CHICKEN", 0.25}}},
            {"Mutton Rogan Josh", nonVeg, {{"", 460}}, {{"MUTTON", 0.22}}},
        }},
        {"RICE", "Rice and biryani", "MAIN", {
            {"Steamed Rice", veg, {{"", 130}}, {{"RICE", 0.12}}},
            {"Jeera Rice", veg, {{"", 170}}, {{"RICE", 0.12}}},
            {"Veg Pulao", veg, {{"", 210}}, {{"RICE", 0.12}}},
            {"Veg Biryani", veg, {{"Half", 170}, {"Full", 280}}, {{"RICE", 0.15}}},
            {"Egg Biryani", egg, {{"", 260}}, {{"RICE", 0.15}, {"EGG", 2}}},
            {"Chicken Biryani", nonVeg, {{"Half", 210}, {"Full", 360}}, {{"RICE", 0.15}, {"CHICKEN", 0.2}}},
            {"Mutton Biryani", nonVeg, {{"Half", 270}, {"Full", 470}}, {{"RICE", 0.15}, {"MUTTON", 0.18}}},
        }},
        {"BREADS", "Breads", "TAND", {
            {"Tandoori Roti", veg, {{"", 30}}, {{"ATTA", 0.06}}},
            {"Butter Roti", veg, {{"", 38}}, {{"ATTA", 0.06}}},
            {"Butter Naan", veg, {{"", 65}}, {{"MAIDA", 0.09}}},
            {"Garlic Naan", veg, {{"", 80}}, {{"MAIDA", 0.09}}},
            {"Cheese Garlic Naan", veg, {{"", 130}}, {{"MAIDA", 0.09}}},
            {"Lachha Paratha", veg, {{"", 70}}, {{"ATTA", 0.08}}},
            {"Aloo Kulcha", veg, {{"", 110}}, {{"MAIDA", 0.09}, {"POTATO", 0.08}}},
        }},
        {"SOUTH", "South Indian", "DOSA", {
            {"Idli Sambar", veg, {{"", 90}}, {{"BATTER", 0.12}}},
            {"Medu Vada", veg, {{"", 100}}, {{"URAD", 0.06}}},
            {"Plain Dosa", veg, {{"", 110}}, {{"BATTER", 0.15}}},
            {"Masala Dosa", veg, {{"", 140}}, {{"BATTER", 0.15}, {"POTATO", 0.1}}},
            {"Mysore Masala Dosa", veg, {{"", 160}}, {{"BATTER", 0.15}, {"POTATO", 0.1}}},
            {"Rava Dosa", veg, {{"", 150}}},
            {"Onion Uttapam", veg, {{"", 150}}, {{"BATTER", 0.18}, {"ONION", 0.05}}},
            {"Chicken Chettinad", nonVeg, {{"", 390}}, {{"CHICKEN", 0.25}}},
        }},
        {"SWEETS", "Desserts", "MAIN", {
            {"Gulab Jamun", veg, {{"", 90}}},
            {"Gajar Halwa", veg, {{"", 140}}, {{"MILK", 0.15}}},
            {"Shrikhand", veg, {{"", 120}}, {{"CURD", 0.15}}},
            {"Rasmalai", veg, {{"", 130}}, {{"MILK", 0.1}}},
            {"Kulfi Falooda", veg, {{"", 170}}, {{"MILK", 0.15}}},
        }},
        {"DRINKS", "Drinks", "BAR", {
            {"Masala Chai", veg, {{"", 40}}, {{"MILK", 0.08}, {"TEA", 0.004}}},
            {"Filter Coffee", veg, {{"", 50}}, {{"MILK", 0.1}, {"COFFEE", 0.01}}},
            {"Sweet Lassi", veg, {{"", 90}}, {{"CURD", 0.2}}},
            {"Mango Lassi", veg, {{"", 120}}, {{"CURD", 0.2}}},
            {"Buttermilk", veg, {{"", 60}}, {{"CURD", 0.1}}},
            {"Fresh Lime Soda", veg, {{"", 80}}, {{"SODA", 1}}},
            {"Sol Kadhi", veg, {{"", 90}}},
            {"Mineral Water", veg, {{"", 30}}, {{"WATER", 1}}, {"8904063200013", "8901030865374"}},
        }},
    };
    return all;
}

Dish dishFrom(const DishLine &line, const QString &id, const QString &categoryId, qint64 order)
{
    Dish dish{.id = id, .name = line.name, .categoryId = categoryId, .barcodes = line.barcodes, .hsn = "996331", .foodType = line.type, .tax = DishTax{.rate = 5},
              .links = QList<StockLink>(line.stock.begin(), line.stock.end()), .order = order};
    if (line.prices.size() == 1) {
        dish.price = line.prices[0].rupees * 100;
        return dish;
    }
    VariantGroup sizes{.id = "SIZE", .name = "Size"};
    for (const Price &price : line.prices)
        sizes.options << VariantOption{.id = QString(price.size).toUpper(), .name = price.size, .price = price.rupees * 100};
    dish.groups << sizes;
    return dish;
}

}

JsonObject demoMenu()
{
    JsonObject listed, dishes;
    for (const CategoryLine &line : categories()) {
        const qint64 order = 10 * qint64(listed.size() + 1);
        listed[line.id] = MenuCategory{.id = line.id, .name = line.name, .stationId = line.stationId, .order = order}.toJson();
        for (size_t i = 0; i < line.dishes.size(); ++i) {
            const QString id = QStringLiteral("DISH%1").arg(dishes.size() + 1, 2, 10, QChar('0'));
            dishes[id.toStdString()] = dishFrom(line.dishes[i], id, line.id, 10 * qint64(i + 1)).toJson();
        }
    }
    return {{"st", {{"MAIN", {{"n", "Main kitchen"}}}, {"TAND", {{"n", "Tandoor"}}}, {"DOSA", {{"n", "Dosa counter"}}}, {"BAR", {{"n", "Drinks"}}}}},
            {"dst", "MAIN"},
            {"c", std::move(listed)},
            {"d", std::move(dishes)}};
}

}
