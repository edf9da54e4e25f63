#pragma once
// Changes of dishes, categories and stations. Each command joins the caller's transaction.
#include "core/db/tx.h"
#include "features/menu/menu_import.h"

void saveDish(Tx &tx, const QString &restaurantId, const Dish &dish);

// Only what differs between the two: the rest may have changed since somebody opened it.
void editDish(Tx &tx, const QString &restaurantId, const Dish &before, const Dish &after);
void editCategory(Tx &tx, const QString &restaurantId, const MenuCategory &before, const MenuCategory &after);

void deleteDish(Tx &tx, const QString &restaurantId, const QString &dishId);
void saveCategory(Tx &tx, const QString &restaurantId, const MenuCategory &category);
void deleteCategory(Tx &tx, const QString &restaurantId, const QString &categoryId);   // its dishes stay

// Whether there was something to save. A new one has no id yet.
bool saveStation(Tx &tx, const QString &restaurantId, const Station &typed, bool makeDefault);
void deleteStation(Tx &tx, const QString &restaurantId, const QString &stationId);

// All or nothing. Gives what has changed.
MenuImportPlan applyMenuImport(Tx &tx, const QString &restaurantId, const QList<ImportRow> &rows, bool taxInclusive,
                               const std::optional<double> &defaultTax);
