#pragma once
// What an import would do to the menu, row by row, before anything is changed. Names meet loosely here: "Fish & Chips" is
// "fish and chips", and "Starter" the category "Starters". The rows then carry the menu's own spelling, by which the import
// finds them.
#include "features/menu/menu_import.h"

enum class ReviewState { Added, Updated, Same, Repeat, NoPrice, Elsewhere };

struct ReviewCheck {
    ImportRow row;
    ReviewState state = ReviewState::Added;
    std::optional<Dish> dish = {};                   // that is changed, or there already
    std::optional<QString> elsewhere = {};           // the category that has a dish of this name
    bool newCategory = false;
};

QString looseName(const QString &text);
QList<ReviewCheck> reviewImport(const Menu &menu, const QList<ImportRow> &rows);     // one for each row
QStringList newCategories(const Menu &menu, const QList<ImportRow> &rows);
QList<ImportSize> currentPrices(const Dish &dish);   // one without a label, or those of its sizes
