/*
 * Answers which lines a bill or a KOT shows and how large its text is, from the restaurant's
 * settings. Bills read the group "rb" and KOTs the group "rk", so a line with the same key is
 * switched separately on each. What the settings leave open falls back to the tables here or to
 * the medium size.
 */
#include "features/printing/receipt_settings.h"
#include <algorithm>

namespace {

constexpr ReceiptLine linesOfBills[] = {
    {"logo", true}, {"name", true}, {"addr", true}, {"phone", true}, {"email", false}, {"web", false},
    {"gstin", true}, {"fssai", true}, {"taxid", false},
    {"token", true}, {"table", true}, {"served", false}, {"billed", true},
    {"cname", true}, {"cphone", false}, {"caddr", false},
};
constexpr ReceiptLine linesOfKots[] = {
    {"name", false}, {"type", true}, {"token", true}, {"table", true}, {"served", true}, {"notes", true}, {"onote", true}, {"time", true},
};

bool isShown(const JsonObject &switches, std::string_view key, std::span<const ReceiptLine> lines)
{
    // A stored switch wins, even when it says off. Without one, "served" is off on bills and on on
    // KOTs. The key has to be in `lines`, since the result of the search is used directly.
    return memberOf(switches, key) ? flagAt(switches, key) : std::ranges::find(lines, key, &ReceiptLine::key)->isOnAtFirst;
}

KotFont sizeAt(const JsonObject &settings, std::string_view key)
{
    const auto code = textAt(settings, key);
    // A missing or unknown code gives Medium.
    return code == u"s" ? KotFont::Small : code == u"l" ? KotFont::Large : KotFont::Medium;
}

}

std::optional<QString> kotFontCode(KotFont font)
{
    // Medium has no code, which matches how sizeAt() reads a missing one.
    return font == KotFont::Small ? std::optional(QStringLiteral("s")) : font == KotFont::Large ? std::optional(QStringLiteral("l")) : std::nullopt;
}

std::span<const ReceiptLine> ReceiptSettings::billLines()
{
    return linesOfBills;
}

std::span<const ReceiptLine> ReceiptSettings::kotLines()
{
    return linesOfKots;
}

bool ReceiptSettings::billShows(const Restaurant &restaurant, std::string_view key)
{
    return isShown(groupAt(restaurant.settings, "rb"), key, linesOfBills);
}

bool ReceiptSettings::kotShows(const Restaurant &restaurant, std::string_view key)
{
    return isShown(groupAt(restaurant.settings, "rk"), key, linesOfKots);
}

KotFont ReceiptSettings::billFont(const Restaurant &restaurant)
{
    return sizeAt(groupAt(restaurant.settings, "rb"), "font");
}

KotFont ReceiptSettings::billLogoSize(const Restaurant &restaurant)
{
    return sizeAt(groupAt(restaurant.settings, "rb"), "lsz");
}

KotFont ReceiptSettings::kotFont(const Restaurant &restaurant)
{
    return sizeAt(groupAt(restaurant.settings, "rk"), "font");
}
