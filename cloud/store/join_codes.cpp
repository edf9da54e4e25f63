#include "cloud/store/join_codes.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/secrets.h"
#include "core/errors/errors.h"
#include "core/ids.h"

namespace cloud {

namespace {

constexpr qint64 lifetime = 9 * 3600;   // as the sign-in page tells staff

const Tables tables(
    "CREATE TABLE IF NOT EXISTS invites (id TEXT PRIMARY KEY, sealed TEXT NOT NULL UNIQUE, restaurant_id TEXT NOT NULL, name TEXT NOT NULL,"
    " role TEXT NOT NULL, perms TEXT, person_id TEXT, created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL, joined INTEGER NOT NULL DEFAULT 0)");

struct Found {
    QString id;
    Invite invite;
    qint64 expiresAt;
    bool joined;
};

std::optional<Found> inviteWith(Tx &tx, const QString &code)
{
    return firstRow(tx, "SELECT id, restaurant_id, name, role, perms, person_id, expires_at, joined FROM invites WHERE sealed = ?",
                    [](SQLite::Statement &row) {
                        return Found{.id = textIn(row.getColumn(0)),
                                     .invite = {.restaurantId = textIn(row.getColumn(1)), .name = textIn(row.getColumn(2)),
                                                .role = textIn(row.getColumn(3)), .perms = textsIn(row.getColumn(4)),
                                                .personId = textOrNothing(row.getColumn(5))},
                                     .expiresAt = row.getColumn(6).getInt64(),
                                     .joined = row.getColumn(7).getInt() != 0};
                    }, sealed(code));
}

}

QString addInvite(Tx &tx, const Clock &clock, const Invite &invite)
{
    QString code;
    do
        code = ShortIds::create();
    while (inviteWith(tx, code));
    tx.run("INSERT INTO invites (id, sealed, restaurant_id, name, role, perms, person_id, created_at, expires_at) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
           Ids::create(clock), sealed(code), invite.restaurantId, invite.name, invite.role, textsJson(invite.perms), invite.personId,
           clock.seconds(), clock.seconds() + lifetime);
    return code;
}

QString joinWith(Tx &tx, const Clock &clock, const QString &code)
{
    const auto found = inviteWith(tx, code);
    if (!found)
        throw ApiException(400, "staff-code-wrong", "That code is not right. Check it with the owner.");
    if (found->joined)
        throw ApiException(400, "staff-code-used", "That code was already used. Ask the owner for a new one.");
    if (clock.seconds() >= found->expiresAt)
        throw ApiException(400, "staff-code-expired", "That code has expired. Ask the owner for a new one.");
    const Invite &invite = found->invite;
    const QString personId = invite.personId ? *invite.personId : addPerson(tx, {.id = {}, .fullName = invite.name});
    if (!invite.personId)
        addStaff(tx, invite.restaurantId, personId, invite.role, invite.perms);
    tx.run("UPDATE invites SET joined = 1, person_id = ? WHERE id = ?", personId, found->id);
    return personId;
}

}
