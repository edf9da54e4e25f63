#pragma once
// The tokens of the signed-in session, kept in the secure store and in memory.
#include "core/async/shared_work.h"
#include "core/clock.h"
#include "core/json/json.h"
#include "core/storage/secure_store.h"

struct AuthTokens {
    QString accessToken, refreshToken;
    qint64 accessExpiresAt = 0;   // seconds since the epoch
    QString userId = {};          // whose they are; empty when only the server knows

    static AuthTokens fromJson(const JsonObject &json);   // throws JsonProblem
    JsonObject toJson() const;
    bool accessExpired(const Clock &clock) const;         // counts 60 seconds early
    bool operator==(const AuthTokens &) const = default;
};

class TokenStore : public std::enable_shared_from_this<TokenStore> {
public:
    explicit TokenStore(std::shared_ptr<SecureStore> store) : m_store(std::move(store)) {}
    static std::shared_ptr<TokenStore> build(Providers &providers);

    Task<std::optional<AuthTokens>> read();   // nothing: nobody is signed in, or the keyring stays locked

    // Both count at once. A keyring that refuses fails neither: the session then lasts as long as the program runs.
    Task<> write(AuthTokens tokens);
    Task<> clear();
    bool isLasting() const { return m_kept && m_store->isLasting(); }   // whether a restart finds the session again

private:
    Task<> keep();
    static Task<> keepLatest(std::shared_ptr<TokenStore> self);

    std::shared_ptr<SecureStore> m_store;
    std::optional<AuthTokens> m_tokens;
    bool m_known = false;     // until then only the secure store knows
    bool m_changed = false;   // the secure store is behind
    bool m_kept = true;
    SharedWork<> m_keeping;
};
