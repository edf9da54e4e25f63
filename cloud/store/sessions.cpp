/*
 * Signs devices in with pairs of tokens and tells from a token whose it is. start() opens a
 * session, and issue() gives it a pair for a new round; only seals are stored, so a lookup first
 * seals what it is given. personWith() and refresh() record in `seen` which round a device has
 * used, and refresh() compares with it to tell a repeated request from an outdated token. Times
 * are seconds in `tokens` and milliseconds in `sessions`.
 */
#include "cloud/store/sessions.h"
#include "cloud/store/secrets.h"
#include "core/errors/errors.h"
#include <QUuid>

namespace cloud {

namespace {

constexpr qint64 accessLifetime = 3600, refreshLifetime = 90 * 24 * 3600;   // seconds

// Tokens are issued in rounds, one for each refresh. `seen` is the last round of which the device has used one.
const Tables tables(
    "CREATE TABLE IF NOT EXISTS sessions (id TEXT PRIMARY KEY, person_id TEXT NOT NULL, device TEXT, started_at INTEGER NOT NULL,"
    " issued INTEGER NOT NULL DEFAULT 0, seen INTEGER NOT NULL DEFAULT 0, used_at INTEGER NOT NULL DEFAULT 0);"
    "CREATE TABLE IF NOT EXISTS tokens (sealed TEXT PRIMARY KEY, session_id TEXT NOT NULL, is_refresh INTEGER NOT NULL, round INTEGER NOT NULL,"
    " expires_at INTEGER NOT NULL);");

struct Token {
    QString sessionId, personId;
    qint64 round = 0, seen = 0, expiresAt = 0;
};

// Matches seal and kind, so an access token can't be used to refresh. Expired tokens are found
// too: the caller decides whether that matters.
std::optional<Token> tokenFrom(Tx &tx, const QString &secret, bool isRefresh)
{
    return firstRow(tx, "SELECT s.id, s.person_id, t.round, s.seen, t.expires_at FROM tokens t JOIN sessions s ON s.id = t.session_id"
                        " WHERE t.sealed = ? AND t.is_refresh = ?",
                    [](SQLite::Statement &row) {
                        return Token{.sessionId = textIn(row.getColumn(0)), .personId = textIn(row.getColumn(1)), .round = row.getColumn(2).getInt64(),
                                     .seen = row.getColumn(3).getInt64(), .expiresAt = row.getColumn(4).getInt64()};
                    }, sealed(secret), isRefresh);
}

// Only raises `seen`. An access token of an earlier round may still be in use and must not make
// newer rounds look unused.
void see(Tx &tx, const Token &token)
{
    if (token.round > token.seen)
        tx.run("UPDATE sessions SET seen = ? WHERE id = ?", token.round, token.sessionId);
}

void endSession(Tx &tx, const QString &sessionId)
{
    tx.run("DELETE FROM tokens WHERE session_id = ?", sessionId);
    tx.run("DELETE FROM sessions WHERE id = ?", sessionId);
}

}

AuthTokens Sessions::start(Tx &tx, const QString &personId, const std::optional<QString> &device) const
{
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    tx.run("INSERT INTO sessions (id, person_id, device, started_at) VALUES (?, ?, ?, ?)", id, personId, device, tx.clock().milliseconds());
    return issue(tx, id);
}

AuthTokens Sessions::issue(Tx &tx, const QString &sessionId) const
{
    const AuthTokens tokens{.accessToken = newSecret(), .refreshToken = newSecret(), .accessExpiresAt = tx.clock().seconds() + accessLifetime};
    const char *keep = "INSERT INTO tokens (sealed, session_id, is_refresh, round, expires_at) SELECT ?, id, ?, issued, ? FROM sessions WHERE id = ?";
    // Must come before the inserts, which copy `issued` as the round of both tokens. A new session
    // goes from 0 to 1, so its first pair has round 1, above its `seen` of 0.
    tx.run("UPDATE sessions SET issued = issued + 1 WHERE id = ?", sessionId);
    tx.run(keep, sealed(tokens.accessToken), false, tokens.accessExpiresAt, sessionId);
    tx.run(keep, sealed(tokens.refreshToken), true, tx.clock().seconds() + refreshLifetime, sessionId);
    return tokens;
}

QString Sessions::personWith(Tx &tx, const QString &accessToken) const
{
    const auto token = tokenFrom(tx, accessToken, false);
    if (!token)
        throw ApiException(401, "token-invalid", "Please sign in again.");
    if (tx.clock().seconds() >= token->expiresAt)
        throw ApiException(401, "token-expired", "This session needs new tokens.");
    see(tx, *token);
    // Writes at most once a minute per session, so that not every request changes the row.
    tx.run("UPDATE sessions SET used_at = ?1 WHERE id = ?2 AND used_at < ?1 - 60000", tx.clock().milliseconds(), token->sessionId);
    return token->personId;
}

QString Sessions::holderOf(Tx &tx, const QString &accessToken) const
{
    const auto token = tokenFrom(tx, accessToken, false);
    return token ? token->personId : QString();
}

QString Sessions::idWith(Tx &tx, const QString &accessToken) const
{
    const auto token = tokenFrom(tx, accessToken, false);
    return token ? token->sessionId : QString();
}

std::optional<AuthTokens> Sessions::refresh(Tx &tx, const QString &refreshToken) const
{
    // Clears tokens of all sessions, but only 90 days after they expired. Until then holderOf()
    // and idWith() still recognise them.
    tx.run("DELETE FROM tokens WHERE expires_at < ?", tx.clock().seconds() - refreshLifetime);
    const auto token = tokenFrom(tx, refreshToken, true);
    if (!token || tx.clock().seconds() >= token->expiresAt)
        return std::nullopt;
    // Example: the reply with round 2 is lost, so round 1 is sent again; `seen` is 1, and round 3
    // is issued. Once personWith() gets the access token of round 3, `seen` is 3, and the refresh
    // tokens of rounds 1 and 2 end the session.
    if (token->round < token->seen) {
        endSession(tx, token->sessionId);
        return std::nullopt;
    }
    see(tx, *token);
    return issue(tx, token->sessionId);
}

void Sessions::end(Tx &tx, const QString &refreshToken) const
{
    // Expiry isn't checked, so an old refresh token can still sign its device out. An unknown one
    // changes nothing.
    if (const auto token = tokenFrom(tx, refreshToken, true))
        endSession(tx, token->sessionId);
}

JsonArray Sessions::of(Tx &tx, const QString &personId, const QString &accessToken) const
{
    const QString here = idWith(tx, accessToken);
    JsonArray all;
    tx.each("SELECT id, device, started_at, used_at FROM sessions WHERE person_id = ? ORDER BY used_at DESC, started_at DESC",
            [&](SQLite::Statement &row) {
                const QString id = textIn(row.getColumn(0)), device = textIn(row.getColumn(1));
                const qint64 since = row.getColumn(2).getInt64();
                // `used_at` is 0 until the first use; the start then counts as the last use.
                all.push_back({{"id", jsonText(id)}, {"device", device.isEmpty() ? Json() : Json(jsonText(device))}, {"platform", "windows"},
                               {"since", since / 1000}, {"used", std::max<qint64>(since, row.getColumn(3).getInt64()) / 1000}, {"current", id == here}});
            },
            personId);
    return all;
}

void Sessions::endOf(Tx &tx, const QString &personId, const QString &sessionId) const
{
    // The id of somebody else's session is passed over in silence.
    const bool isTheirs = firstRow(tx, "SELECT 1 FROM sessions WHERE id = ? AND person_id = ?", [](SQLite::Statement &) { return true; }, sessionId, personId).has_value();
    if (isTheirs)
        endSession(tx, sessionId);
}

bool Sessions::isAnybodySignedIn(Tx &tx) const
{
    return firstRow(tx, "SELECT 1 FROM tokens WHERE is_refresh AND expires_at > ?", [](SQLite::Statement &) { return true; }, tx.clock().seconds()).has_value();
}

}
