/*
 * An invite is a row that waits, is used or is cancelled, and a code is the way to it. The code
 * itself is not stored, only its sealed form: addInvite returns it once, and each later search
 * seals what it is given and compares, which needs the same text to seal alike each time. joinWith
 * turns a waiting invite into a used one and makes the person where there is none yet. Expiry is
 * not a state in the table but is worked out from the transaction's clock, in seconds.
 */
#include "cloud/store/join_codes.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/secrets.h"
#include "core/errors/errors.h"
#include "core/ids.h"

namespace cloud {

namespace {

constexpr qint64 lifetime = 9 * 3600;   // as the sign-in page tells staff
constexpr qint64 retries = 600;          // seconds: as long may a device that has missed the answer ask again

const Tables tables(
    "CREATE TABLE IF NOT EXISTS invites (id TEXT PRIMARY KEY, sealed TEXT NOT NULL UNIQUE, restaurant_id TEXT NOT NULL, name TEXT NOT NULL,"
    " role TEXT NOT NULL, perms TEXT, person_id TEXT, created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL, joined INTEGER NOT NULL DEFAULT 0,"
    " joined_at INTEGER, attempt TEXT)");

// Rows that nobody has used have no joined_at, which SQLite reads as 0. So joinedAt means
// something only with state 1.
struct Found {
    QString id;
    Invite invite;
    qint64 expiresAt;
    int state;                               // 0: it waits, 1: used, 2: cancelled
    std::optional<QString> attempt;          // sealed: who has used it,
    qint64 joinedAt;                         // and when
};

// What the owner sees of one row.
const std::string shownOfInvites = "SELECT id, name, role, perms, person_id, created_at, expires_at, joined FROM invites WHERE ";

// Columns are read by their place in shownOfInvites, so a change to that list has to be made here
// too.
JsonObject shownIn(SQLite::Statement &row, const Clock &clock)
{
    const qint64 expiresAt = row.getColumn(6).getInt64();
    const int state = row.getColumn(7).getInt();
    const auto perms = textsIn(row.getColumn(3));
    JsonArray keys;
    for (const QString &key : perms.value_or(QStringList()))
        keys.push_back(Json(jsonText(key)));
    // Used and cancelled come before the time: an invite that was used stays "joined" after its 9
    // hours. One that waits is "expired" from the very second of expiresAt. Without permissions of
    // its own, `perms` is null and `custom` false.
    JsonObject invite{{"id", jsonText(textIn(row.getColumn(0)))}, {"name", jsonText(textIn(row.getColumn(1)))}, {"role", jsonText(textIn(row.getColumn(2)))},
                      {"status", state == 1 ? "joined" : state == 2 ? "revoked" : clock.seconds() < expiresAt ? "pending" : "expired"},
                      {"createdAt", row.getColumn(5).getInt64()}, {"expiresAt", expiresAt}, {"perms", perms ? Json(std::move(keys)) : Json()}, {"custom", perms.has_value()}};
    // joinWith writes the person into the row of new staff as well, so after joining this would no
    // longer tell who had worked there before.
    if (const auto person = textOrNothing(row.getColumn(4)); person && state != 1)
        invite["staffId"] = jsonText(*person);
    return invite;
}

// Finds the invite in whatever state it is, of whatever restaurant; the caller judges the state.
std::optional<Found> inviteWith(Tx &tx, const QString &code)
{
    return firstRow(tx, "SELECT id, restaurant_id, name, role, perms, person_id, expires_at, joined, attempt, joined_at FROM invites WHERE sealed = ?",
                    [](SQLite::Statement &row) {
                        return Found{.id = textIn(row.getColumn(0)),
                                     .invite = {.restaurantId = textIn(row.getColumn(1)), .name = textIn(row.getColumn(2)),
                                                .role = textIn(row.getColumn(3)), .perms = textsIn(row.getColumn(4)),
                                                .personId = textOrNothing(row.getColumn(5))},
                                     .expiresAt = row.getColumn(6).getInt64(),
                                     .state = row.getColumn(7).getInt(),
                                     .attempt = textOrNothing(row.getColumn(8)),
                                     .joinedAt = row.getColumn(9).getInt64()};
                    }, sealed(code));
}

}

QString addInvite(Tx &tx, const Invite &invite)
{
    // Drawn again while a row has the same code, be it used, cancelled or expired. This goes
    // across restaurants, as joinWith gets nothing but the code to find the right one.
    QString code;
    do
        code = ShortIds::create();
    while (inviteWith(tx, code));
    tx.run("INSERT INTO invites (id, sealed, restaurant_id, name, role, perms, person_id, created_at, expires_at) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
           Ids::create(tx.clock()), sealed(code), invite.restaurantId, invite.name, invite.role, textsJson(invite.perms), invite.personId,
           tx.clock().seconds(), tx.clock().seconds() + lifetime);
    return code;
}

// The code must exist: value() throws if no row has it.
JsonObject inviteJson(Tx &tx, const QString &code)
{
    return firstRow(tx, shownOfInvites + "sealed = ?", [&tx](SQLite::Statement &row) { return shownIn(row, tx.clock()); }, sealed(code)).value();
}

JsonArray invitesOf(Tx &tx, const QString &restaurantId)
{
    JsonArray all;
    // Several invites can have the same second, and then the row added last comes first.
    tx.each(shownOfInvites + "restaurant_id = ? ORDER BY created_at DESC, rowid DESC LIMIT 50", [&](SQLite::Statement &row) { all.push_back(shownIn(row, tx.clock())); }, restaurantId);
    return all;
}

void cancelInvite(Tx &tx, const QString &restaurantId, const QString &inviteId)
{
    // Only a waiting invite changes, so one that was used stays used. An id of another restaurant
    // matches nothing, and nothing is reported.
    tx.run("UPDATE invites SET joined = 2 WHERE id = ? AND restaurant_id = ? AND joined = 0", inviteId, restaurantId);
}

void cancelInvitesOf(Tx &tx, const QString &restaurantId, const QString &personId)
{
    // This reaches invites made for somebody who works there already. A waiting invite for new
    // staff has no person_id yet.
    tx.run("UPDATE invites SET joined = 2 WHERE restaurant_id = ? AND person_id = ? AND joined = 0", restaurantId, personId);
}

// The order of the checks matters: a retry is looked for before "used" and "expired" are refused,
// so a device that joined in the last minute before expiry can still ask again.
QString joinWith(Tx &tx, const QString &code, const std::optional<QString> &attempt)
{
    const auto found = inviteWith(tx, code);
    if (!found)
        throw ApiException(400, "staff-code-wrong", "That code is not right. Check it with the owner.");
    if (found->state == 2)
        throw ApiException(400, "staff-code-expired", "That code was cancelled. Ask the owner for a new one.");
    const std::optional<QString> device = attempt ? std::optional(sealed(*attempt)) : std::nullopt;
    const Invite &invite = found->invite;
    // With a join at second 1000, the same device gets its answer up to second 1599. Without an
    // `attempt` there is no retry.
    const bool isRetry = found->state == 1 && device && device == found->attempt && tx.clock().seconds() < found->joinedAt + retries;
    // A used row has its person, as both are written in one update. If joinedAt finds nothing for
    // them at the restaurant, the code counts as used.
    if (isRetry && joinedAt(tx, invite.restaurantId, *invite.personId))
        return *invite.personId;
    if (found->state == 1)
        throw ApiException(400, "staff-code-used", "That code was already used. Ask the owner for a new one.");
    if (tx.clock().seconds() >= found->expiresAt)
        throw ApiException(400, "staff-code-expired", "That code has expired. Ask the owner for a new one.");
    // An invite for somebody who works there already adds neither a person nor a staff record; it
    // just gives their id.
    const QString personId = invite.personId ? *invite.personId : addPerson(tx, {.id = {}, .fullName = invite.name});
    if (!invite.personId)
        addStaff(tx, invite.restaurantId, personId, invite.role, invite.perms);
    // The person and the sealed attempt are kept for the retry above.
    tx.run("UPDATE invites SET joined = 1, person_id = ?, joined_at = ?, attempt = ? WHERE id = ?", personId, tx.clock().seconds(), device, found->id);
    return personId;
}

}
