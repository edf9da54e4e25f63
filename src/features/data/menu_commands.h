#pragma once
// Changes of single dishes and categories. Each command joins the caller's transaction. Stations and whole forms are saved
// with changeMenu.
#include "core/clock.h"
#include "core/db/tx.h"
#include "features/menu/menu_import.h"

void saveDish(Tx &tx, const Clock &clock, const QString &restaurantId, const Dish &dish);
void deleteDish(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &dishId);
void saveCategory(Tx &tx, const Clock &clock, const QString &restaurantId, const MenuCategory &category);
void deleteCategory(Tx &tx, const Clock &clock, const QString &restaurantId, const QString &categoryId);   // its dishes stay

// All or nothing. Says what has changed; empty when nothing has.
QString applyMenuImport(Tx &tx, const Clock &clock, const QString &restaurantId, const QList<ImportRow> &rows, bool taxInclusive,
                        const std::optional<double> &defaultTax);
