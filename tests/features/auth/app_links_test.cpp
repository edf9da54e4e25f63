/*
 * Checks how links that open the app are read and handed on. PcLink::fromSignInLink takes the
 * secret out of a sign-in link or yields nothing, and AppLinks keeps such a secret until take()
 * empties it, while a web link goes straight out through the opened signal. Start-up arguments and
 * later links end in the same two places.
 */
#include "features/auth/app_links.h"
#include "features/auth/pc_link.h"
#include <gtest/gtest.h>

static const QString secret = "AZaz09_-AZaz09_-AZaz09_-AZaz09_-";   // 32 characters

TEST(PcLink, TakesOnlyASoundSecret)
{
    // 32 and 64 characters pass, 31 and 65 don't. Scheme and host may be in capitals, but the
    // parameter name s may not.
    const std::pair<QString, bool> cases[] = {
        {"tillora://signin?s=" + secret, true},
        {"  TILLORA://SignIn/any/path?from=web&s=" + secret + "&x=1 \n", true},
        {"tillora://signin?s=" + secret + secret, true},
        {"tillora://signin?s=" + secret + secret + "a", false},
        {"tillora://signin?s=" + secret.left(31), false},
        {"tillora://signin?s=" + secret + "+", false},
        {"tillora://signin?s=" + secret + "%3D", false},
        {"tillora://signin?s=" + secret + "%0A", false},
        {"tillora://signin?S=" + secret, false},
        {"tillora://signin", false},
        {"tillora://join?s=" + secret, false},
        {"https://signin?s=" + secret, false},
        {"tillora:", false},
        {"", false},
    };
    for (const auto &[link, sound] : cases)
        EXPECT_EQ(PcLink::fromSignInLink(link).has_value(), sound) << qPrintable(link);
    EXPECT_EQ(PcLink::fromSignInLink(cases[1].first), secret);
}

TEST(AppLinks, KeepASignInUntilItIsTakenAndPassOnTheRest)
{
    AppLinks links;
    QStringList opened;
    int changes = 0;
    QObject::connect(&links, &AppLinks::opened, [&](const QString &link) { opened += link; });
    QObject::connect(&links, &AppLinks::signInChanged, [&] { ++changes; });

    // The second sign-in link replaces the first, so changes counts two here, a third for the
    // take() that finds a secret and a fourth for the later open(). A take() that finds nothing
    // adds none.
    links.init({"--verbose", "tillora://signin?s=" + secret, "tillora://signin?s=last" + secret, "tillora:other"});
    EXPECT_EQ(links.take(), "last" + secret);
    EXPECT_EQ(links.take(), std::nullopt);
    links.open("https://tillora.example/j/ABC123");
    links.open("tillora://signin?s=" + secret);
    EXPECT_EQ(links.signIn(), secret);
    EXPECT_EQ(opened, QStringList("https://tillora.example/j/ABC123"));
    EXPECT_EQ(changes, 4);
}
