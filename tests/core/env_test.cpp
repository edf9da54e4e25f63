/*
 * Checks how a guest page's address is built from server, restaurant and path.
 */
#include "core/env.h"

TEST(Env, FindsARestaurantsGuestPages)
{
    // A local host has no subdomain for the restaurant, so s=spice joins the query, and %2F must
    // stay encoded.
    const std::tuple<const char *, const char *, const char *> cases[] = {
        {"https://api.tillora.example", "/f?b=12", "https://spice.guests.example/f?b=12"},
        {"", "/menu", "https://spice.guests.example/menu"},
        {"http://127.0.0.1:8787", "/menu", "http://127.0.0.1:5175/menu?s=spice"},
        {"http://localhost:8787", "/f?b=A%2F12", "http://localhost:5175/f?b=A%2F12&s=spice"},
    };
    for (const auto &[server, path, expected] : cases)
        EXPECT_EQ((Env{.server = QUrl(server), .guestDomain = "guests.example"}).guestSite("spice", path), expected);
}
