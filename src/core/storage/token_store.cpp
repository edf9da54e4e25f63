/*
 * Holds the session's tokens in memory and mirrors them as JSON to one entry of the secure store.
 * The first read that succeeds fills the memory, and later ones answer from there. Writing and
 * clearing change the memory first and mark the store as behind, then keepLatest catches up. When
 * the store refuses, the memory still counts.
 */
#include "core/storage/token_store.h"
#include "core/errors/errors.h"
#include "core/providers.h"

namespace {

constexpr const char *entry = "tillora.session.v1";

std::optional<AuthTokens> decoded(const QString &text)
{
    return unlessMalformed([&] { return AuthTokens::fromJson(parseJsonObject(text.toStdString())); });
}

}

AuthTokens AuthTokens::fromJson(const JsonObject &json)
{
    return {.accessToken = needText(json, "accessToken"),
            .refreshToken = needText(json, "refreshToken"),
            .accessExpiresAt = needWhole(json, "accessExpiresAt"),
            .userId = textAt(json, "userId").value_or(QString())};
}

JsonObject AuthTokens::toJson() const
{
    JsonObject json = {{"accessToken", jsonText(accessToken)}, {"refreshToken", jsonText(refreshToken)}, {"accessExpiresAt", accessExpiresAt}};
    if (!userId.isEmpty())
        json["userId"] = jsonText(userId);
    return json;
}

bool AuthTokens::accessExpired(const Clock &clock) const
{
    // With an expiry at 1000, this is true from 940 on.
    return clock.seconds() + 60 >= accessExpiresAt;
}

std::shared_ptr<TokenStore> TokenStore::build(Providers &providers)
{
    return std::make_shared<TokenStore>(providers.get<SecureStore>());
}

Task<std::optional<AuthTokens>> TokenStore::read()
{
    const auto self = shared_from_this();
    if (m_known)
        co_return m_tokens;
    std::optional<QString> text;
    try {
        text = co_await m_store->read(entry);
    } catch (const StorageException &problem) {   // what it holds may well be good: it stays
        qWarning("The session could not be read: %s", problem.what());
        // m_known stays false, so the next read asks the store again.
        co_return std::nullopt;
    }
    // The store's answer may be older than a change made during the wait, and must not replace it.
    if (m_known)   // signed in or out meanwhile
        co_return m_tokens;
    m_tokens = text ? decoded(*text) : std::nullopt;
    m_known = true;
    // Text that doesn't decode is removed from the store as well, or the next start would meet it
    // again.
    if (text && !m_tokens)
        co_await clear();
    co_return m_tokens;
}

Task<> TokenStore::write(AuthTokens tokens)
{
    m_tokens = tokens;
    co_await keep();
}

Task<> TokenStore::clear()
{
    m_tokens.reset();
    co_await keep();
}

Task<> TokenStore::keep()
{
    const auto self = shared_from_this();
    m_known = m_changed = true;
    co_await m_keeping.join(&TokenStore::keepLatest, self);
}

// One step at a time, so that a slow keyring never brings back what has changed since.
Task<> TokenStore::keepLatest(std::shared_ptr<TokenStore> self)
{
    // The flag is lowered before the tokens are copied and the store is awaited, so a change
    // during the wait raises it for another pass. If clear() comes while tokens are being written,
    // the second pass removes them.
    while (std::exchange(self->m_changed, false)) {
        const std::optional<AuthTokens> tokens = self->m_tokens;
        try {
            if (tokens)
                co_await self->m_store->write(entry, QString::fromStdString(writeJson(tokens->toJson())));
            else
                co_await self->m_store->remove(entry);
            self->m_kept = true;
        } catch (const StorageException &problem) {
            qWarning("The session is kept in memory only: %s", problem.what());
            self->m_kept = false;
        }
    }
}
