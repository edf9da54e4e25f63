/*
 * Holds the demo menu as a compact table and turns it into the JSON that is stored. demoMenu()
 * walks the table from categories() once, numbers categories and dishes as it goes, and has
 * dishFrom() build each dish with either one price or a group of sizes. Dish ids and places come
 * from the position in the table, so moving a line changes them. Stations are listed apart, in
 * demoMenu(), and categories refer to them by id.
 */
#include "cloud/demo/demo.h"
#include "features/menu/menu_models.h"

namespace cloud {

namespace {

constexpr FoodType veg = FoodType::Veg, nonVeg = FoodType::NonVeg, egg = FoodType::Egg;

// Whole rupees: dishFrom() multiplies by 100, so a price with paise can't be written here.
struct Price {
    const char *size;
    int rupees;
};

// The table fills this by position, so the order of the fields matters. The last two may be left
// out, as Masala Papad does; to give barcodes, stock has to be given too, if only as empty braces.
struct DishLine {
    const char *name;
    FoodType type;
    std::vector<Price> prices;            // one without a size, or one for each
    std::vector<StockLink> stock = {};    // for one portion
    QStringList barcodes = {};            // of what is sold as it comes
};

// stationId has to be one of the ids that demoMenu() lists under st. id has to be unique, or the
// later category would overwrite the earlier one in the JSON.
struct CategoryLine {
    const char *id, *name, *stationId;
    std::vector<DishLine> dishes;
};

// Built at the first call and kept until the program ends, so the reference stays good.
const std::vector<CategoryLine> &categories()
{
    // The order here decides the ids: the eight starters become DISH01 to DISH08, Paneer Tikka is
    // DISH09 and Mineral Water, the last, DISH60. A dish added at the very end leaves the other
    // ids alone, while one added among the starters shifts all that follow. Stock is given once
    // for a dish, also where it has Half and Full.
    static const std::vector<CategoryLine> all{
        {"STARTERS", "Starters", "MAIN", {
            {"Veg Manchurian", veg, {{"", 220}}, {{"GOBI", 0.25}, {"CAPSICUM", 0.1}, {"OIL", 0.1}}},
            {"Gobi 65", veg, {{"", 210}}, {{"GOBI", 0.35}, {"OIL", 0.12}}},
            {"Onion Pakoda", veg, {{"", 140}}, {{"ONION", 0.2}, {"BESAN", 0.1}, {"OIL", 0.08}}},
            {"Chilli Paneer", veg, {{"", 270}}, {{"PANEER", 0.2}, {"CAPSICUM", 0.1}, {"OIL", 0.08}}},
            {"Chicken 65", nonVeg, {{"", 290}}, {{"CHICKEN", 0.35}, {"OIL", 0.1}}},
            {"Chicken Lollipop", nonVeg, {{"Half", 180}, {"Full", 320}}, {{"CHICKEN", 0.35}, {"OIL", 0.1}}},
            {"Prawn Koliwada", nonVeg, {{"", 390}}, {{"PRAWN", 0.18}, {"OIL", 0.08}}},
            {"Masala Papad", veg, {{"", 60}}},
        }},
        {"TANDOOR", "Tandoor", "TAND", {
            {"Paneer Tikka", veg, {{"Half", 180}, {"Full", 310}}, {{"PANEER", 0.24}, {"GREENCHT", 0.06}}},
            {"Tandoori Mushroom", veg, {{"", 280}}, {{"MUSHROOM", 0.3}, {"GREENCHT", 0.06}}},
            {"Hara Bhara Kabab", veg, {{"", 230}}, {{"GREENS", 0.15}, {"PANEER", 0.08}, {"GREENCHT", 0.06}}},
            {"Tandoori Chicken", nonVeg, {{"Half", 280}, {"Full", 520}}, {{"CHICKEN", 0.8}, {"GREENCHT", 0.08}}},
            {"Chicken Malai Tikka", nonVeg, {{"", 340}}, {{"CHICKEN", 0.35}, {"CREAM", 0.08}}},
            {"Mutton Seekh Kabab", nonVeg, {{"", 410}}, {{"MUTTON", 0.2}, {"GREENCHT", 0.06}}},
            {"Surmai Tikka", nonVeg, {{"", 480}}, {{"FISH", 0.2}, {"GREENCHT", 0.06}}},
        }},
        {"CURRIES", "Curries", "MAIN", {
            {"Paneer Butter Masala", veg, {{"Half", 190}, {"Full", 310}}, {{"PANEER", 0.24}, {"MAKHANI", 0.32}, {"BUTTER", 0.03}}},
            {"Palak Paneer", veg, {{"", 290}}, {{"PANEER", 0.18}, {"GREENS", 0.15}, {"MASALA", 0.15}}},
            {"Dal Makhani", veg, {{"Half", 160}, {"Full", 260}}, {{"URAD", 0.1}, {"MAKHANI", 0.25}, {"BUTTER", 0.05}}},
            {"Dal Tadka", veg, {{"Half", 130}, {"Full", 210}}, {{"TOORDAL", 0.12}, {"MASALA", 0.2}, {"GHEE", 0.04}}},
            {"Chole Masala", veg, {{"", 230}}, {{"CHANA", 0.14}, {"MASALA", 0.3}}},
            {"Veg Kolhapuri", veg, {{"", 250}}, {{"CARROT", 0.15}, {"GOBI", 0.15}, {"MASALA", 0.3}}},
            {"Egg Curry", egg, {{"", 210}}, {{"EGG", 3}, {"MASALA", 0.3}}},
            {"Butter Chicken", nonVeg, {{"Half", 240}, {"Full", 420}}, {{"CHICKEN", 0.42}, {"MAKHANI", 0.32}, {"BUTTER", 0.03}}},
            {"Chicken Kolhapuri", nonVeg, {{"Half", 230}, {"Full", 390}}, {{"CHICKEN", 0.42}, {"MASALA", 0.3}}},
            {"Mutton Rogan Josh", nonVeg, {{"", 460}}, {{"MUTTON", 0.3}, {"MASALA", 0.25}}},
        }},
        {"RICE", "Rice and biryani", "MAIN", {
            {"Steamed Rice", veg, {{"", 130}}, {{"RICE", 0.2}}},
            {"Jeera Rice", veg, {{"", 170}}, {{"RICE", 0.2}, {"GHEE", 0.02}}},
            {"Veg Pulao", veg, {{"", 210}}, {{"RICE", 0.2}, {"CARROT", 0.1}, {"GHEE", 0.02}}},
            {"Veg Biryani", veg, {{"Half", 170}, {"Full", 280}}, {{"RICE", 0.25}, {"CARROT", 0.12}, {"MASALA", 0.15}}},
            {"Egg Biryani", egg, {{"", 260}}, {{"RICE", 0.25}, {"EGG", 2}, {"MASALA", 0.15}}},
            {"Chicken Biryani", nonVeg, {{"Half", 210}, {"Full", 360}}, {{"RICE", 0.25}, {"CHICKEN", 0.35}, {"MASALA", 0.15}}},
            {"Mutton Biryani", nonVeg, {{"Half", 270}, {"Full", 470}}, {{"RICE", 0.25}, {"MUTTON", 0.2}, {"MASALA", 0.15}}},
        }},
        {"BREADS", "Breads", "TAND", {
            {"Tandoori Roti", veg, {{"", 30}}, {{"ATTA", 0.09}}},
            {"Butter Roti", veg, {{"", 38}}, {{"ATTA", 0.09}, {"BUTTER", 0.01}}},
            {"Butter Naan", veg, {{"", 65}}, {{"DOUGH", 0.16}, {"BUTTER", 0.02}}},
            {"Garlic Naan", veg, {{"", 80}}, {{"DOUGH", 0.16}, {"BUTTER", 0.02}}},
            {"Cheese Garlic Naan", veg, {{"", 130}}, {{"DOUGH", 0.16}, {"CHEESE", 0.07}}},
            {"Lachha Paratha", veg, {{"", 70}}, {{"ATTA", 0.12}, {"GHEE", 0.015}}},
            {"Aloo Kulcha", veg, {{"", 110}}, {{"DOUGH", 0.16}, {"POTATO", 0.12}}},
        }},
        {"SOUTH", "South Indian", "DOSA", {
            {"Idli Sambar", veg, {{"", 90}}, {{"BATTER", 0.16}, {"SAMBAR", 0.2}, {"WHITECHT", 0.05}}},
            {"Medu Vada", veg, {{"", 100}}, {{"URAD", 0.06}, {"SAMBAR", 0.15}, {"OIL", 0.04}}},
            {"Plain Dosa", veg, {{"", 110}}, {{"BATTER", 0.18}, {"SAMBAR", 0.15}, {"WHITECHT", 0.05}}},
            {"Masala Dosa", veg, {{"", 140}}, {{"BATTER", 0.18}, {"POTATO", 0.12}, {"SAMBAR", 0.15}, {"WHITECHT", 0.05}}},
            {"Mysore Masala Dosa", veg, {{"", 160}}, {{"BATTER", 0.18}, {"POTATO", 0.12}, {"BUTTER", 0.015}, {"SAMBAR", 0.15}}},
            {"Rava Dosa", veg, {{"", 150}}, {{"RAVA", 0.1}, {"SAMBAR", 0.15}, {"WHITECHT", 0.05}}},
            {"Onion Uttapam", veg, {{"", 150}}, {{"BATTER", 0.2}, {"ONION", 0.08}, {"SAMBAR", 0.15}}},
            {"Chicken Chettinad", nonVeg, {{"", 390}}, {{"CHICKEN", 0.35}, {"MASALA", 0.15}, {"COCONUT", 0.3}}},
        }},
        {"SWEETS", "Desserts", "MAIN", {
            {"Gulab Jamun", veg, {{"", 90}}, {{"JAMUN", 2}}},
            {"Gajar Halwa", veg, {{"", 140}}, {{"CARROT", 0.2}, {"MILK", 0.2}, {"GHEE", 0.02}}},
            {"Shrikhand", veg, {{"", 120}}, {{"CURD", 0.2}, {"SUGAR", 0.04}}},
            {"Rasmalai", veg, {{"", 130}}, {{"RASMALAI", 2}}},
            {"Kulfi Falooda", veg, {{"", 170}}, {{"KULFI", 1}, {"MILK", 0.1}}},
        }},
        {"DRINKS", "Drinks", "BAR", {
            {"Masala Chai", veg, {{"", 40}}, {{"MILK", 0.1}, {"TEA", 0.005}}},
            {"Filter Coffee", veg, {{"", 50}}, {{"MILK", 0.12}, {"COFFEE", 0.012}}},
            {"Sweet Lassi", veg, {{"", 90}}, {{"CURD", 0.25}, {"SUGAR", 0.03}}},
            {"Mango Lassi", veg, {{"", 120}}, {{"CURD", 0.18}, {"MANGO", 0.08}}},
            {"Buttermilk", veg, {{"", 60}}, {{"CURD", 0.1}}},
            {"Fresh Lime Soda", veg, {{"", 80}}, {{"SODA", 1}, {"LEMON", 1}}},
            {"Sol Kadhi", veg, {{"", 90}}, {{"KOKUM", 0.04}, {"COCONUT", 0.4}}},
            {"Mineral Water", veg, {{"", 30}}, {{"WATER", 1}}, {"8904063200013", "8901030865374"}},
        }},
    };
    return all;
}

// Chooses between a plain price and sizes by the number of prices, not by whether a size is named.
// So a single price should have a blank size, since its name isn't kept, and a line needs at least
// one price, or the dish would get a group without options.
Dish dishFrom(const DishLine &line, const QString &id, const QString &categoryId, qint64 order)
{
    Dish dish{.id = id, .name = line.name, .categoryId = categoryId, .barcodes = line.barcodes, .hsn = "996331", .foodType = line.type, .tax = DishTax{.rate = 5},
              .links = QList<StockLink>(line.stock.begin(), line.stock.end()), .order = order};
    if (line.prices.size() == 1) {
        // In hundredths of a rupee: Veg Manchurian's 220 becomes 22000.
        dish.price = line.prices[0].rupees * 100;
        return dish;
    }
    // The dish's own price isn't set here; each option has its full price, not a difference.
    // Paneer Tikka gets HALF at 18000 and FULL at 31000. The ids are upper-cased names, so the
    // sizes of one dish must differ by more than case.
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
        // Taken before the category is put in: the first finds an empty object and gets 10, the
        // second 20. The gaps leave room to place something between without renumbering.
        const qint64 order = 10 * qint64(listed.size() + 1);
        listed[line.id] = MenuCategory{.id = line.id, .name = line.name, .stationId = line.stationId, .order = order}.toJson();
        for (size_t i = 0; i < line.dishes.size(); ++i) {
            // dishes grows by one each time and isn't emptied between categories, so the number
            // runs on through the whole menu. Two digits are a minimum: DISH99 would be followed
            // by DISH100.
            const QString id = QStringLiteral("DISH%1").arg(dishes.size() + 1, 2, 10, QChar('0'));
            // The place, unlike the id, starts again at 10 in each category.
            dishes[id.toStdString()] = dishFrom(line.dishes[i], id, line.id, 10 * qint64(i + 1)).toJson();
        }
    }
    // dst has to name one of the stations in st. listed and dishes are moved from here, so their
    // contents can't be used afterwards.
    return {{"st", {{"MAIN", {{"n", "Main kitchen"}}}, {"TAND", {{"n", "Tandoor"}}}, {"DOSA", {{"n", "Dosa counter"}}}, {"BAR", {{"n", "Drinks"}}}}},
            {"dst", "MAIN"},
            {"c", std::move(listed)},
            {"d", std::move(dishes)}};
}

}
