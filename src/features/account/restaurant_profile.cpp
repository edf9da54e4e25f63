/*
 * Gathers the texts of a restaurant's profile from the "rp" group of its settings, and the UPI
 * account from the "upi" group.
 */
#include "features/account/restaurant_profile.h"

RestaurantProfile RestaurantProfile::of(const Restaurant &restaurant)
{
    const JsonObject &profile = groupAt(restaurant.settings, "rp");
    const auto text = [&](const char *key) {
        const auto stored = textAt(profile, key);
        // Trimming serves the test alone: "  " counts as absent, but " 12 " is returned with its
        // spaces.
        return stored && !stored->trimmed().isEmpty() ? stored : std::nullopt;
    };
    return {
        .logoKey = text("logo"),
        .phone = text("ph"),
        .email = text("em"),
        .website = text("web"),
        .address = text("addr"),
        .gstin = text("gst"),
        .fssai = text("fssai"),
        .vatNo = text("vat"),
        .taxId = text("tid"),
        .billFooter = text("ft"),
        .upiAccount = textAt(groupAt(restaurant.settings, "upi"), "ac"),
    };
}
