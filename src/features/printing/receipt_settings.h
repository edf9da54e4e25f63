#pragma once
// What the restaurant wants to see on its bills and KOTs, and how large.
#include "features/account/account.h"
#include <span>

enum class KotFont { Small, Medium, Large };   // also of bills and of the logo on them
std::optional<QString> kotFontCode(KotFont font);   // as stored; Medium is left out there

// What can be left out of a slip.
struct ReceiptLine {
    std::string_view key;
    bool isOnAtFirst;
};

namespace ReceiptSettings {
std::span<const ReceiptLine> billLines();
std::span<const ReceiptLine> kotLines();
bool billShows(const Restaurant &restaurant, std::string_view key);   // "gstin"
bool kotShows(const Restaurant &restaurant, std::string_view key);    // "notes"
KotFont billFont(const Restaurant &restaurant);
KotFont billLogoSize(const Restaurant &restaurant);
KotFont kotFont(const Restaurant &restaurant);
}
