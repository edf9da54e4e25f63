#include "features/printing/receipt_settings.h"
#include <algorithm>

namespace {

// Everything else is printed unless it was switched off.
constexpr std::string_view offOnBills[] = {"email", "web", "taxid", "served", "cphone", "caddr"}, offOnKots[] = {"name"};

template <size_t Count>
bool isShown(const JsonObject &switches, std::string_view key, const std::string_view (&offAtFirst)[Count])
{
    return memberOf(switches, key) ? flagAt(switches, key) : std::ranges::find(offAtFirst, key) == std::end(offAtFirst);
}

KotFont sizeAt(const JsonObject &settings, std::string_view key)
{
    const auto code = textAt(settings, key);
    return code == u"s" ? KotFont::Small : code == u"l" ? KotFont::Large : KotFont::Medium;
}

}

bool ReceiptSettings::billShows(const Restaurant &restaurant, std::string_view key)
{
    return isShown(groupAt(restaurant.settings, "rb"), key, offOnBills);
}

bool ReceiptSettings::kotShows(const Restaurant &restaurant, std::string_view key)
{
    return isShown(groupAt(restaurant.settings, "rk"), key, offOnKots);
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
