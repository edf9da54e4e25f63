/*
 * Checks when an access token counts as expired and that a stored session which cannot be read is
 * deleted.
 */
#include "core/async/async.h"
#include "core/storage/token_store.h"

TEST(TokenStore, ExpiresAMinuteEarly)
{
    // The clock gives milliseconds: 1'000'999 is second 1000, so with 60 seconds to spare 1060 has
    // expired and 1061 has not.
    const Clock clock([] { return 1'000'999; });
    EXPECT_TRUE((AuthTokens{"", "", 1060}).accessExpired(clock));
    EXPECT_FALSE((AuthTokens{"", "", 1061}).accessExpired(clock));
}

TEST(TokenStore, ForgetsAnEntryThatItCannotRead)
{
    const auto secrets = std::make_shared<MemorySecureStore>();
    // A new store for each read, so the entry is read afresh.
    const auto read = [&] { return waitFor(std::make_shared<TokenStore>(secrets)->read()); };
    const QString entry = "tillora.session.v1";
    waitFor(secrets->write(entry, R"({"accessToken":"a","refreshToken":"r","accessExpiresAt":9.5})"));
    EXPECT_EQ(read(), (AuthTokens{"a", "r", 9}));
    for (const char *damaged : {"", "{", R"({"accessToken":"a","refreshToken":5,"accessExpiresAt":9})"}) {
        waitFor(secrets->write(entry, damaged));
        EXPECT_EQ(read(), std::nullopt);
        EXPECT_EQ(waitFor(secrets->read(entry)), std::nullopt);
    }
}
