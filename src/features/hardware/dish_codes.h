#pragma once
// Finds the dish behind a barcode.
#include "features/menu/menu_models.h"

QString normalCode(const QString &code);     // codes are the same when these are
const Dish *dishWithCode(const Menu &menu, const QString &code);   // one that can be sold, if there are several
