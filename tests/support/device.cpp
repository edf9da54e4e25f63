/*
 * Fills the providers with a clock that the test turns, a database file and secrets kept in
 * memory.
 */
#include "support/device.h"

Device::Device(const QUrl &server, const QString &databaseFile)
{
    // Both functions read the atomics at each call, so a test's change counts at once. `wrong`
    // shifts the time of day but not the time since the start.
    const auto clock = std::make_shared<Clock>([this] { return now + wrong; }, [this] { return now - started; });
    providers.use(clock);
    providers.use(std::make_shared<AppDatabase>(databaseFile.isEmpty() ? m_dir.filePath("tillora.sqlite") : databaseFile, *clock));
    providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
    providers.use(std::make_shared<Env>(Env{.server = server, .smsServer = server}));
}

void Device::holdTokens(const QString &accessToken)
{
    // The expiry is in seconds, an hour ahead: 1,800,000,000,000 ms gives 1,800,003,600.
    waitFor(get<TokenStore>()->write({accessToken, "refresh", now / 1000 + 3600}));
}
