#pragma once
// The tokens of the signed-in session, kept in the secure store and in memory.
#include "core/clock.h"
#include "core/json/json.h"
#include "core/storage/secure_store.h"

class Providers;

struct AuthTokens {
    QString accessToken, refreshToken;
    qint64 accessExpiresAt = 0;   // seconds since the epoch

    static AuthTokens fromJson(const JsonObject &json);   // throws JsonProblem
    JsonObject toJson() const;
    bool accessExpired(const Clock &clock) const;         // counts 60 seconds early
    bool operator==(const AuthTokens &) const = default;
};

class TokenStore : public std::enable_shared_from_this<TokenStore> {
public:
    TokenStore(std::shared_ptr<SecureStore> store) : m_store(std::move(store)) {}
    static std::shared_ptr<TokenStore> build(Providers &providers);

    Task<std::optional<AuthTokens>> read();   // nothing: nobody is signed in
    Task<> write(AuthTokens tokens);
    Task<> clear();                           // never fails

private:
    std::shared_ptr<SecureStore> m_store;
    std::optional<AuthTokens> m_tokens;
};
