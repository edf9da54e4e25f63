/*
 * Checks the year prefix of ids against fixed clocks, and their alphabet and length.
 */
#include "core/ids.h"
#include <QRegularExpression>
#include <gtest/gtest.h>

TEST(Ids, BeginWithTheYearInIndia)
{
    const auto at = [](const char *utc) { return Clock([=] { return QDateTime::fromString(utc, Qt::ISODate).toMSecsSinceEpoch(); }); };
    // India is 5:30 ahead of UTC, so 18:30 UTC on 31 December is already the new year there.
    EXPECT_EQ(Ids::year(at("2025-12-31T18:29:59Z")), 25);
    EXPECT_EQ(Ids::year(at("2025-12-31T18:30:00Z")), 26);
    EXPECT_TRUE(Ids::create(at("2107-05-01T00:00:00Z")).startsWith("07"));
}

TEST(Ids, HoldOnlyCharactersThatAreNotConfused)
{
    // The fixed seed makes the draw repeatable; 2000 characters are enough to show the 32 allowed
    // ones.
    QRandomGenerator random(1);
    const QString many = ShortIds::create(2000, random);
    EXPECT_TRUE(QRegularExpression("^[0-9A-HJKMNP-TV-Z]{2000}\\z").match(many).hasMatch());
    EXPECT_EQ(QSet<QChar>(many.begin(), many.end()).size(), 32);
    EXPECT_EQ(Ids::create().size(), 10);
    EXPECT_NE(ShortIds::create(), ShortIds::create());
    EXPECT_EQ(ShortIds::create(0), "");
}
