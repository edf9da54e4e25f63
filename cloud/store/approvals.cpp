/*
 * Turns a manager's PIN into an approval that a later change can refer to. approve() compares the
 * PIN with the salted hashes of those who may approve in the restaurant, and stores who approved
 * which act. approverOf() looks that row up when the change arrives and binds it to the document,
 * so it can't serve for another one. The rows of pin_misses decide when a restaurant has to wait.
 */
#include "cloud/store/approvals.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/secrets.h"
#include "core/errors/errors.h"
#include <QPasswordDigestor>
#include <QUuid>

namespace cloud {

namespace {

constexpr qint64 triesLast = 15 * 60'000;    // milliseconds in which wrong tries count
constexpr int mostTries = 10;

// The doc of an approval stays empty until its first use.
const Tables tables(
    "CREATE TABLE IF NOT EXISTS pins (person_id TEXT PRIMARY KEY, salt TEXT NOT NULL, hash TEXT NOT NULL);"
    "CREATE TABLE IF NOT EXISTS pin_misses (restaurant_id TEXT NOT NULL, at INTEGER NOT NULL);"
    "CREATE TABLE IF NOT EXISTS approvals (id TEXT PRIMARY KEY, restaurant_id TEXT NOT NULL, act TEXT NOT NULL, by_id TEXT NOT NULL,"
    " by_name TEXT NOT NULL, doc TEXT);");

// The stored hashes depend on the method, the 20,000 rounds and the length. If one of these
// changes, no PIN that was set before will match.
QString hashOf(const QString &salt, const QString &pin)
{
    const QByteArray hash = QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, pin.toUtf8(), salt.toUtf8(), 20'000, 32);
    return QString::fromLatin1(hash.toHex());
}

// Everybody has a salt of their own, so the PIN must be hashed anew for each person. As that is
// slow, membership and the right to approve are asked first.
std::vector<Actor> approversWith(Tx &tx, const QString &restaurantId, const QString &pin)
{
    struct Candidate {
        QString id, salt, hash;
    };
    std::vector<Candidate> all;
    tx.each("SELECT person_id, salt, hash FROM pins", [&all](SQLite::Statement &row) {
        all.push_back({textIn(row.getColumn(0)), textIn(row.getColumn(1)), textIn(row.getColumn(2))});
    });
    std::vector<Actor> found;
    for (const Candidate &person : all) {
        const auto theirs = restaurantOf(tx, person.id, restaurantId);
        if (theirs && theirs->can("bill.approve") && hashOf(person.salt, pin) == person.hash)
            found.push_back({person.id, personById(tx, person.id).fullName.value_or(QString())});
    }
    return found;
}

}

// A new PIN gets a new salt and takes the place of the old one, so a person has one at most.
void setPin(Tx &tx, const QString &personId, const QString &pin)
{
    const QString salt = newSecret();
    tx.run("INSERT INTO pins (person_id, salt, hash) VALUES (?1, ?2, ?3) ON CONFLICT (person_id) DO UPDATE SET salt = ?2, hash = ?3", personId, salt, hashOf(salt, pin));
}

void removePin(Tx &tx, const QString &personId)
{
    tx.run("DELETE FROM pins WHERE person_id = ?", personId);
}

GivenApproval approve(Tx &tx, const Restaurant &restaurant, const QString &act, const QString &pin)
{
    // Old tries go first, so that the count below covers just the last 15 minutes.
    tx.run("DELETE FROM pin_misses WHERE at < ?", tx.clock().milliseconds() - triesLast);
    const auto misses = firstRow(tx, "SELECT COUNT(*) FROM pin_misses WHERE restaurant_id = ?", [](SQLite::Statement &row) { return row.getColumn(0).getInt(); }, restaurant.id);
    if (misses.value_or(0) >= mostTries)
        throw ApiException(429, "too-many-tries", "Too many wrong PINs. Try again in 15 minutes.");
    const std::vector<Actor> approvers = approversWith(tx, restaurant.id, pin);
    // Nobody has this PIN: the empty id tells the caller so, and no approval is stored.
    if (approvers.empty())
        return {};
    // If several approvers share a PIN, the first one found is written down.
    const GivenApproval given{QUuid::createUuid().toString(QUuid::WithoutBraces), approvers.front()};
    tx.run("INSERT INTO approvals (id, restaurant_id, act, by_id, by_name) VALUES (?, ?, ?, ?, ?)", given.id, restaurant.id, act, given.by.id, given.by.name);
    return given;
}

std::optional<Actor> approverOf(Tx &tx, const Colleague &sender, const JsonObject &change, const QString &act, const QString &document, bool isNeeded)
{
    const auto id = textAt(change, "apv");
    if (id) {
        // An approval fits while it has no document or has this same one. Once used for bill A, it
        // holds when the change for A is sent again, but not for B.
        const auto approver = firstRow(tx, "SELECT by_id, by_name FROM approvals WHERE id = ? AND restaurant_id = ? AND act = ? AND (doc IS NULL OR doc = ?)",
                                       [](SQLite::Statement &row) { return Actor{textIn(row.getColumn(0)), textIn(row.getColumn(1))}; },
                                       *id, sender.restaurant.id, act, document);
        if (approver) {
            tx.run("UPDATE approvals SET doc = ? WHERE id = ?", document, *id);
            return approver;
        }
    }
    // An approval that doesn't hold is an error only where one is needed. Otherwise the change
    // goes on without an approver.
    if (isNeeded)
        throw ApiException(403, "not-allowed", act == u"void" ? "You need a manager’s approval to cancel a bill." : "You need a manager’s approval for this.");
    return std::nullopt;
}

}
