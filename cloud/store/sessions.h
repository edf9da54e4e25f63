#pragma once
// Signed-in devices. Each holds an access token, which soon expires, and a refresh token, which gives it new ones.
#include "cloud/store/store.h"
#include "core/storage/token_store.h"

namespace cloud {

class Sessions {
public:
    AuthTokens start(Tx &tx, const QString &personId, const std::optional<QString> &device = {}) const;
    QString personWith(Tx &tx, const QString &accessToken) const;   // refuses one that expired or isn't ours
    QString holderOf(Tx &tx, const QString &accessToken) const;     // also of one that has expired; empty when there is none
    QString idWith(Tx &tx, const QString &accessToken) const;       // the same for all tokens that a device gets; empty when there is none

    // A device that never got the reply may ask again with its old token. But once the new ones have been seen, only
    // a thief still has the old: then the session ends, and the result is nothing.
    std::optional<AuthTokens> refresh(Tx &tx, const QString &refreshToken) const;

    void end(Tx &tx, const QString &refreshToken) const;
    JsonArray of(Tx &tx, const QString &personId, const QString &accessToken) const;   // all devices; that of the token is "current"
    void endOf(Tx &tx, const QString &personId, const QString &sessionId) const;
    bool isAnybodySignedIn(Tx &tx) const;

private:
    AuthTokens issue(Tx &tx, const QString &sessionId) const;
};

}
