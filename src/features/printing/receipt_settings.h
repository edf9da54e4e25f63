#pragma once
// What the restaurant wants to see on its bills and KOTs, and how large.
#include "features/account/account.h"

enum class KotFont { Small, Medium, Large };   // also of bills and of the logo on them

namespace ReceiptSettings {
bool billShows(const Restaurant &restaurant, std::string_view key);   // "gstin"
bool kotShows(const Restaurant &restaurant, std::string_view key);    // "notes"
KotFont billFont(const Restaurant &restaurant);
KotFont billLogoSize(const Restaurant &restaurant);
KotFont kotFont(const Restaurant &restaurant);
}
