#pragma once
// Brings many dishes into the menu at once: which are new, which change, and the patches that carry them.
#include "features/menu/menu_models.h"

struct ImportSize {
    QString label;
    qint64 price = 0;
    bool operator==(const ImportSize &) const = default;
};

struct ImportRow {                            // a dish to bring in
    QString category, name;
    qint64 price = 0;                         // 0 when its sizes have prices
    std::optional<double> tax = {};           // percent
    std::optional<FoodType> foodType = {};
    std::optional<QString> hsn = {};
    QList<ImportSize> sizes = {};             // none, or two and more
    bool unsure = false;                      // it was hard to read on a photo
    std::optional<QString> printedAs = {};    // there, where that isn't its name
    qsizetype nth = 0;                        // of the dishes with this name in its category, as the menu's sheet has them

    bool hasPrice() const { return price > 0 || sizes.size() > 1; }
    bool operator==(const ImportRow &) const = default;
};

QString importKey(const QString &category, const QString &name);     // by which an import finds a dish

struct MenuImportPlan {
    qsizetype addedDishes = 0, updatedDishes = 0, addedCategories = 0;
    QList<JsonObject> patches = {};           // to be made in this order

    QString summary() const;                  // "3 dishes added · 1 updated"; empty when nothing changes
};
// Categories and dishes are found by name. What has no price is left out, and what changes nothing. `defaultTax` is for new dishes.
MenuImportPlan planMenuImport(const Menu &menu, const QList<ImportRow> &rows, bool taxInclusive, std::optional<double> defaultTax = {});

QString importDishCount(qsizetype count);     // "1 dish"
