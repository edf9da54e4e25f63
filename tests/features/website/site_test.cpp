/*
 * Covers the website of a restaurant: its name, its design and the link for reviews. The name
 * tests let a device talk to a scripted server and then look at what the device has stored, while
 * the others call plain functions on typed or stored values. What is stored may be of the wrong
 * kind, and the design then falls back to its defaults.
 */
#include "core/db/key_values.h"
#include "features/account/account.h"
#include "features/website/site_design.h"
#include "features/website/site_name.h"
#include "features/website/site_settings.h"
#include "features/website/site_slug.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

TEST(SiteName, IsKnownOfflineOnceItWasHeard)
{
    ScriptedServer cloud;
    Device till{cloud.url()};
    till.holdTokens();
    const auto name = siteSlugProvider(till.providers, "R1");
    const auto stored = [&] { return till.run([](Tx &tx) { return storedSiteSlug(tx, "R1"); }); };
    // The server has no answer for this address yet, so the fetch fails and nothing is stored.
    EXPECT_THROW(waitFor(fetchSite(till.providers, "R1")), AppException);
    EXPECT_EQ(stored(), std::nullopt);
    cloud.on("/v1/restaurants/R1/site", jsonReply({{"slug", nullptr}, {"suggestions", {"cafe", 24}}}));
    EXPECT_EQ(waitFor(fetchSite(till.providers, "R1")).suggestions, (QStringList{"cafe", "24"}));
    // Empty means the server said there is no name; nullopt above means it was never heard.
    EXPECT_EQ(stored(), "");
    waitFor(claimSiteName(till.providers, "R1", "cafe"));
    EXPECT_EQ(cloud.requests().back().json(), (JsonObject{{"slug", "cafe"}}));
    EXPECT_TRUE(spinUntil([&] { return name->valueOr({}) == "cafe"; }));
    cloud.on("/v1/restaurants/R1/site", refusal(409, "name-taken"));
    EXPECT_THROW(waitFor(claimSiteName(till.providers, "R1", "other")), AppException);
    // A refused claim leaves the earlier name in place.
    EXPECT_EQ(stored(), "cafe");

    // Runs while the fetch waits for its answer, so the newer name is stored before the older one
    // arrives.
    const auto claimMeanwhile = [&](const ScriptedServer::Request &) {
        till.run([](Tx &tx) { storeSiteSlug(tx, "R1", "new-cafe"); });
        return jsonReply({{"slug", "cafe"}});
    };
    cloud.on("/v1/restaurants/R1/site", claimMeanwhile);
    waitFor(fetchSite(till.providers, "R1"));
    EXPECT_EQ(stored(), "new-cafe") << "a late answer doesn't undo what was claimed here";
}

TEST(SiteName, IsFreeOnlyWhenTheServerSaysSo)
{
    ScriptedServer cloud;
    Device till{cloud.url()};
    till.holdTokens();
    // "yes" is text and not true, so it doesn't make a name free; without a "problem" a general
    // sentence is shown.
    const std::tuple<JsonObject, bool, QString> answers[] = {{{{"available", true}}, true, "cafe." + till.get<Env>()->guestDomain + " is free"},
                                                             {{{"available", false}, {"problem", "Taken."}}, false, "Taken."},
                                                             {{{"available", "yes"}}, false, "Not available."}};
    for (const auto &[reply, isFree, text] : answers) {
        cloud.on("/v1/site/check?slug=cafe&rid=R1", jsonReply(reply));
        const SiteNameAnswer answer = waitFor(checkSiteName(till.providers, "R1", "cafe"));
        EXPECT_EQ(std::pair(answer.isFree, answer.text), std::pair(isFree, text));
    }
}

TEST(SiteDesign, ReadsWhatIsStoredAndLinksAsPeopleTypeThem)
{
    // A handle loses its blanks and its @ and gets the address of the service, but anything with a
    // slash is taken for an address. http becomes https.
    const std::tuple<const char *, const char *, const char *> links[] = {
        {"ig", " @spice.route ", "https://www.instagram.com/spice.route"}, {"ig", "spice/route", "https://spice/route"}, {"zm", "HTTP://zomato.com/x", "https://zomato.com/x"},
        {"", "Https://a.b", "Https://a.b"}, {"", "a.b", "https://a.b"}, {"ig", "  ", ""}};
    for (const auto &[kind, typed, link] : links)
        EXPECT_EQ(normaliseSiteLink(kind, typed), link) << typed;

    Restaurant restaurant;
    EXPECT_EQ(SiteDesign::of(restaurant), SiteDesign());
    restaurant.settings = {{"ws", {{"t", "bold"}, {"c", "#C2185B"}, {"lk", {"Book|https://x|y", "broken", 7}}, {"fe", {"ac", 5}}, {"ig", "https://i"}, {"np", 1}}}};
    const SiteDesign design = SiteDesign::of(restaurant);
    EXPECT_EQ(design, (SiteDesign{.look = "bold", .colour = "#c2185b", .cover = "spice", .facilities = {"ac", "5"}, .pages = {{"ig", "https://i"}},
                                  .links = {{"Book", "https://x|y"}}, .showsPopular = false}));
    restaurant.settings = {{"ws", {{"t", 7}, {"c", "red"}, {"b", "m/photo"}}}};
    EXPECT_EQ(SiteDesign::of(restaurant).colour, "#089949");
    EXPECT_TRUE(SiteDesign::of(restaurant).hasOwnCover());
    // The darker colour has about 45 percent of each part: 0x99 is 153, and 45 percent of that is
    // 69, or 0x45.
    EXPECT_EQ(bannerColours("brand", "#089949"), std::pair(QString("#044521"), QString("#089949")));
    EXPECT_EQ(inkOn("#b8860b"), "#ffffff");
    EXPECT_EQ(inkOn("#ffe000"), "#14181a");
}

TEST(SiteSettings, TakeOnlyAReviewLinkThatIsSafe)
{
    EXPECT_EQ(googleReviewLinkProblem(""), "");
    EXPECT_EQ(googleReviewLinkProblem("https://g.page/r"), "");
    EXPECT_EQ(googleReviewLinkProblem("http://g.page/r"), "The link starts with https://");
    EXPECT_EQ(googleReviewLinkProblem("HTTPS://g.page/r"), "The link starts with https://");
}
