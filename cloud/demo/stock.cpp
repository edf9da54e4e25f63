#include "cloud/demo/demo.h"
#include "features/data/inventory_item.h"

namespace cloud {

namespace {

struct Line {
    const char *id, *name, *unit;
    double qty;
    int rupees;   // for one unit
    double lowAt;
};

const Line lines[] = {
    {"PANEER", "Paneer", "kg", 9.5, 340, 4},
    {"CHICKEN", "Chicken", "kg", 22, 240, 10},
    {"MUTTON", "Mutton", "kg", 6.2, 760, 5},
    {"FISH", "Surmai", "kg", 3.5, 820, 4},
    {"PRAWN", "Prawns", "kg", 4, 690, 2},
    {"EGG", "Eggs", "pcs", 180, 7, 60},
    {"RICE", "Basmati rice", "kg", 48, 135, 20},
    {"MAIDA", "Maida", "kg", 31, 42, 15},
    {"ATTA", "Atta", "kg", 26, 46, 15},
    {"TOORDAL", "Toor dal", "kg", 12, 160, 5},
    {"URAD", "Black urad", "kg", 8, 145, 4},
    {"CHANA", "Kabuli chana", "kg", 7.5, 130, 4},
    {"BATTER", "Dosa batter", "kg", 14, 90, 8},
    {"ONION", "Onions", "kg", 38, 34, 15},
    {"TOMATO", "Tomatoes", "kg", 17, 40, 12},
    {"POTATO", "Potatoes", "kg", 29, 30, 10},
    {"GREENS", "Palak", "kg", 3, 60, 4},
    {"CREAM", "Cream", "l", 5.5, 220, 2},
    {"MILK", "Milk", "l", 24, 62, 10},
    {"CURD", "Curd", "kg", 11, 85, 5},
    {"BUTTER", "Butter", "kg", 4.8, 560, 2},
    {"GHEE", "Ghee", "kg", 6, 640, 2},
    {"OIL", "Sunflower oil", "l", 27, 145, 10},
    {"COFFEE", "Filter coffee", "kg", 2.4, 680, 1},
    {"TEA", "Tea", "kg", 3.1, 420, 1},
    {"SODA", "Soda bottles", "pcs", 64, 14, 24},
    {"WATER", "Water bottles", "pcs", 96, 11, 36},
};

}

std::vector<InventoryItem> demoStock()
{
    std::vector<InventoryItem> stock;
    for (const Line &line : lines)
        stock.push_back({.id = line.id, .name = line.name, .unit = line.unit, .qty = line.qty, .cost = line.rupees * 100, .lowAt = line.lowAt});
    return stock;
}

}
