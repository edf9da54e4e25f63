#pragma once
// The forms of categories and stations: what is wrong with a name, what is saved, and what deleting one would mean.
// Names come without blanks around them. Who is new has no id yet.
#include "features/menu/menu_models.h"

std::optional<QString> categoryNameError(const Menu &menu, const QString &name, const QString &editingId);
MenuCategory buildCategory(const Menu &menu, MenuCategory typed);      // with its id, its place and a station that exists
std::optional<QString> categoryDeleteBlock(const Menu &menu, const MenuCategory &category);

std::optional<QString> stationNameError(const Menu &menu, const QString &name, const QString &editingId);
JsonObject stationPatch(const Menu &menu, Station typed, bool makeDefault);   // empty when there is nothing to save
QString stationDeleteMessage(const Menu &menu, const Station &station);
