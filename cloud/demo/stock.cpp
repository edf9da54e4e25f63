/*
 * Builds the demo's inventory from a table of what is bought and what the kitchen makes. The table
 * is walked from top to bottom: each item gets its reserve added to its quantity, and a made item
 * gets its cost from the items added before it. So whatever has a recipe must stand below
 * everything that goes into it. The reserve can also be asked for alone, by item id.
 */
#include "cloud/demo/demo.h"
#include "features/inventory/production.h"
#include <map>

namespace cloud {

namespace {

// Rows are filled by position, so the order of the fields must stay. Bought goods have a price and
// a supplier and leave out the recipe; made ones have 0 rupees, no supplier and a recipe.
struct Line {
    const char *id, *name, *unit;
    double qty;                        // with which the shelves are full, besides the reserve
    int rupees;                        // for one unit; 0: what goes into it
    double lowAt;
    const char *supplier;
    std::vector<StockLink> recipe = {};
};

// Ids are what ties the data together: recipes here, the reserves below and the transfers between
// outlets all use them, so an id has to be changed in all these places. The made items are at the
// end, and their recipes use bought goods only.
const std::vector<Line> lines{
    {"PANEER", "Paneer", "kg", 9.5, 340, 4, "SUPDRY"},
    {"CHICKEN", "Chicken", "kg", 22, 240, 10, "SUPMEA"},
    {"MUTTON", "Mutton", "kg", 6.2, 760, 5, "SUPMEA"},
    {"FISH", "Surmai", "kg", 3.5, 820, 4, "SUPFSH"},
    {"PRAWN", "Prawns", "kg", 4, 690, 2, "SUPFSH"},
    {"EGG", "Eggs", "pcs", 180, 7, 60, "SUPMEA"},
    {"RICE", "Basmati rice", "kg", 48, 135, 20, "SUPGRO"},
    {"MAIDA", "Maida", "kg", 31, 42, 15, "SUPGRO"},
    {"ATTA", "Atta", "kg", 26, 46, 15, "SUPGRO"},
    {"TOORDAL", "Toor dal", "kg", 12, 160, 5, "SUPGRO"},
    {"URAD", "Black urad", "kg", 8, 145, 4, "SUPGRO"},
    {"CHANA", "Kabuli chana", "kg", 7.5, 130, 4, "SUPGRO"},
    {"IDLIRICE", "Idli rice", "kg", 20, 52, 8, "SUPGRO"},
    {"RAVA", "Rava", "kg", 6, 48, 2, "SUPGRO"},
    {"BESAN", "Besan", "kg", 6, 95, 2, "SUPGRO"},
    {"SUGAR", "Sugar", "kg", 15, 44, 5, "SUPGRO"},
    {"SALT", "Salt", "kg", 10, 24, 3, "SUPGRO"},
    {"PAPAD", "Papad", "pcs", 150, 4, 50, "SUPGRO"},
    {"CASHEW", "Cashew pieces", "kg", 6, 860, 2, "SUPSPI"},
    {"GARAM", "Garam masala", "kg", 2.5, 640, 0.8, "SUPSPI"},
    {"MIRCHI", "Red chilli powder", "kg", 3, 380, 1, "SUPSPI"},
    {"HALDI", "Turmeric", "kg", 1.5, 260, 0.4, "SUPSPI"},
    {"JEERA", "Cumin", "kg", 2, 420, 0.6, "SUPSPI"},
    {"OIL", "Sunflower oil", "l", 27, 145, 10, "SUPOIL"},
    {"GHEE", "Ghee", "kg", 6, 640, 2, "SUPOIL"},
    {"ONION", "Onions", "kg", 38, 34, 15, "SUPVEG"},
    {"TOMATO", "Tomatoes", "kg", 17, 40, 12, "SUPVEG"},
    {"POTATO", "Potatoes", "kg", 29, 30, 10, "SUPVEG"},
    {"GREENS", "Palak", "kg", 3, 60, 4, "SUPVEG"},
    {"GINGER", "Ginger", "kg", 3, 110, 1, "SUPVEG"},
    {"GARLIC", "Garlic", "kg", 4, 160, 1.5, "SUPVEG"},
    {"CHILLI", "Green chillies", "kg", 2, 80, 0.6, "SUPVEG"},
    {"DHANIA", "Coriander leaves", "kg", 3, 90, 1, "SUPVEG"},
    {"LEMON", "Lemons", "pcs", 80, 4, 25, "SUPVEG"},
    {"CAPSICUM", "Capsicum", "kg", 5, 75, 1.5, "SUPVEG"},
    {"GOBI", "Cauliflower", "kg", 9, 45, 2.5, "SUPVEG"},
    {"CARROT", "Carrots", "kg", 9, 48, 3, "SUPVEG"},
    {"MUSHROOM", "Mushrooms", "kg", 4, 220, 1, "SUPVEG"},
    {"COCONUT", "Coconuts", "pcs", 30, 32, 8, "SUPVEG"},
    {"CREAM", "Cream", "l", 5.5, 220, 2, "SUPDRY"},
    {"MILK", "Milk", "l", 24, 62, 10, "SUPDRY"},
    {"CURD", "Curd", "kg", 11, 85, 5, "SUPDRY"},
    {"BUTTER", "Butter", "kg", 4.8, 560, 2, "SUPDRY"},
    {"CHEESE", "Cheese", "kg", 4, 480, 1, "SUPDRY"},
    {"COFFEE", "Filter coffee", "kg", 2.4, 680, 1, "SUPBEV"},
    {"TEA", "Tea", "kg", 3.1, 420, 1, "SUPBEV"},
    {"SODA", "Soda bottles", "pcs", 64, 14, 24, "SUPBEV"},
    {"WATER", "Water bottles", "pcs", 96, 11, 36, "SUPBEV"},
    {"MANGO", "Mango pulp", "kg", 8, 190, 2.5, "SUPBEV"},
    {"KOKUM", "Kokum syrup", "l", 5, 210, 1.5, "SUPBEV"},
    {"JAMUN", "Gulab jamun", "pcs", 110, 18, 30, "SUPSWT"},
    {"RASMALAI", "Rasmalai", "pcs", 60, 32, 16, "SUPSWT"},
    {"KULFI", "Kulfi", "pcs", 50, 32, 16, "SUPSWT"},
    {"BATTER", "Dosa batter", "kg", 14, 0, 8, nullptr, {{"IDLIRICE", 0.42}, {"URAD", 0.14}, {"SALT", 0.008}}},
    {"DOUGH", "Naan dough", "kg", 20, 0, 4, nullptr, {{"MAIDA", 0.62}, {"CURD", 0.08}, {"MILK", 0.1}, {"OIL", 0.02}, {"SALT", 0.01}}},
    {"MAKHANI", "Makhani gravy", "kg", 14, 0, 4, nullptr,
     {{"TOMATO", 0.75}, {"CASHEW", 0.08}, {"BUTTER", 0.06}, {"CREAM", 0.1}, {"GARLIC", 0.015}, {"MIRCHI", 0.008}}},
    {"MASALA", "Onion tomato masala", "kg", 20, 0, 5, nullptr,
     {{"ONION", 0.8}, {"TOMATO", 0.4}, {"OIL", 0.14}, {"GINGER", 0.03}, {"GARLIC", 0.03}, {"GARAM", 0.012}, {"HALDI", 0.004}}},
    {"SAMBAR", "Sambar", "l", 10, 0, 3, nullptr, {{"TOORDAL", 0.09}, {"CARROT", 0.08}, {"TOMATO", 0.06}, {"MIRCHI", 0.004}, {"HALDI", 0.001}}},
    {"WHITECHT", "Coconut chutney", "kg", 5, 0, 1.5, nullptr, {{"COCONUT", 2}, {"CHILLI", 0.04}, {"SALT", 0.01}}},
    {"GREENCHT", "Green chutney", "kg", 4, 0, 1.2, nullptr, {{"DHANIA", 0.5}, {"CHILLI", 0.06}, {"LEMON", 3}, {"CURD", 0.2}, {"JEERA", 0.01}}},
};

// An id that is not listed has no reserve. One that matches no item is never looked up by
// demoStock(), so a typing error here only makes a reserve disappear.
const std::map<QString, double> reserves{{"ATTA", 20}, {"MAIDA", 5}, {"PANEER", 6}, {"CURD", 8}, {"TOMATO", 6}, {"GREENS", 3}, {"MANGO", 3}, {"JAMUN", 20},
                                         {"BATTER", 2}, {"DOUGH", 6}, {"MAKHANI", 5}, {"MASALA", 3}, {"SAMBAR", 2}};

}

// Gives the part of an item's starting quantity that is on top of full shelves. Like the table,
// the reserves are built at program start, so neither function may be called while another file's
// globals are being set up, as that order is not fixed.
double demoReserve(const QString &itemId)
{
    const auto found = reserves.find(itemId);
    return found == reserves.end() ? 0 : found->second;
}

std::vector<InventoryItem> demoStock()
{
    // Kept by id while it grows, because batchCost() is given it together with a recipe to find
    // the cost of what goes in.
    ById<InventoryItem> stock;
    for (const Line &line : lines) {
        const QList<StockLink> recipe(line.recipe.begin(), line.recipe.end());
        // Paneer starts with 9.5 + 6 = 15.5 kg at 34000, which is 340 rupees. Dosa batter has no
        // price, so its recipe counts: 0.42 × 52 + 0.14 × 145 + 0.008 × 24 is about 42.33 rupees
        // of goods. A missing supplier must become nullopt; a QString made from the null pointer
        // would be an empty supplier id that still counts as set.
        stock.add({.id = line.id, .name = line.name, .unit = line.unit, .qty = line.qty + demoReserve(line.id), .cost = line.rupees > 0 ? line.rupees * 100 : batchCost(recipe, stock),
                   .lowAt = line.lowAt, .supplierId = line.supplier ? std::optional(QString(line.supplier)) : std::nullopt, .recipe = recipe});
    }
    return {stock.begin(), stock.end()};
}

}
