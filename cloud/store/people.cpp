/*
 * Keeps the people who can sign in, each found by phone, email or Google account. A sign-in with
 * an unknown value creates an empty person and links the value to it, by the same function that
 * adds a further way to an existing account. That function guards the rules: a value belongs to
 * one person, a way once set isn't replaced, and staff who own no restaurant can't link any.
 */
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "core/errors/errors.h"
#include "core/ids.h"

namespace cloud {

namespace {

// UNIQUE lets any number of rows be NULL, so people may lack some of these.
const Tables tables("CREATE TABLE IF NOT EXISTS people (id TEXT PRIMARY KEY, full_name TEXT, phone TEXT UNIQUE, email TEXT UNIQUE, google TEXT UNIQUE)");

struct Way {
    // Becomes part of the SQL text, so it may only come from the fixed list in wayOf.
    std::string column;
    const char *name, *takenCode, *takenMessage;
};

const Way &wayOf(SignIn way)
{
    // Looked up by the number of the enum value: the order here must be that of SignIn.
    static const Way ways[] = {
        {"phone", "mobile number", "phone-taken", "This mobile number signs in to another Tillora account."},
        {"email", "email address", "email-taken", "This email address signs in to another Tillora account."},
        {"google", "Google account", "google-taken", "This Google account signs in to another Tillora account."},
    };
    return ways[size_t(way)];
}

// Reads by position, so each SELECT that uses it must name the columns in this order. Of the
// Google account it tells only whether there is one.
OwnerUser personIn(SQLite::Statement &row)
{
    return {.id = textIn(row.getColumn(0)), .fullName = textOrNothing(row.getColumn(1)), .phone = textOrNothing(row.getColumn(2)),
            .email = textOrNothing(row.getColumn(3)), .google = !row.getColumn(4).isNull()};
}

bool isOnlyStaff(const std::vector<Restaurant> &restaurants)
{
    // Someone without a restaurant isn't staff, or new people could never link their first
    // sign-in.
    return !restaurants.empty() && std::ranges::none_of(restaurants, &Restaurant::isOwner);
}

}

QString addPerson(Tx &tx, const OwnerUser &person)
{
    const QString id = Ids::create();
    tx.run("INSERT INTO people (id, full_name, phone, email) VALUES (?, ?, ?, ?)", id, person.fullName, person.phone, person.email);
    return id;
}

OwnerUser personById(Tx &tx, const QString &id)
{
    return firstRow(tx, "SELECT id, full_name, phone, email, google FROM people WHERE id = ?", personIn, id).value();
}

std::vector<OwnerUser> everybody(Tx &tx)
{
    std::vector<OwnerUser> people;
    tx.each("SELECT id, full_name, phone, email, google FROM people ORDER BY rowid", [&](SQLite::Statement &row) { people.push_back(personIn(row)); });
    return people;
}

std::optional<QString> personWith(Tx &tx, SignIn way, const QString &value)
{
    return firstRow(tx, "SELECT id FROM people WHERE " + wayOf(way).column + " = ?", [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, value);
}

QString personWithOrNew(Tx &tx, SignIn way, const QString &value)
{
    if (const auto known = personWith(tx, way, value))
        return *known;
    const QString id = addPerson(tx, {});
    // The new person has no restaurant and no sign-in yet, so none of the refusals in linkSignIn
    // applies.
    linkSignIn(tx, id, way, value);
    return id;
}

void renamePerson(Tx &tx, const QString &id, const QString &fullName)
{
    tx.run("UPDATE people SET full_name = ? WHERE id = ?", fullName, id);
}

void linkSignIn(Tx &tx, const QString &personId, SignIn way, const QString &value)
{
    const Way &to = wayOf(way);
    const auto owner = personWith(tx, way, value);
    if (owner == personId)   // the reply to the first try got lost
        return;
    if (owner)
        throw ApiException(409, to.takenCode, to.takenMessage);
    if (isOnlyStaff(restaurantsOf(tx, personId)))
        throw ApiException(409, "link-staff", "Staff sign in with a join code. Ask the owner for a new one when you need it.");
    // IS NULL keeps a value that is already set. No row is changed then, and that 0 is how the
    // refusal is noticed.
    if (tx.run("UPDATE people SET " + to.column + " = ? WHERE id = ? AND " + to.column + " IS NULL", value, personId) == 0)
        throw ApiException(409, "link-exists", QStringLiteral("Your account already has a %1. Contact support to change it.").arg(to.name));
}

JsonObject accountOf(Tx &tx, const QString &personId)
{
    const std::vector<Restaurant> restaurants = restaurantsOf(tx, personId);
    JsonArray list;
    for (const Restaurant &restaurant : restaurants)
        list.push_back(restaurantJson(restaurant));
    // Restaurants where they only work count too, so staff aren't asked to set one up.
    return {{"user", personById(tx, personId).toJson()}, {"needsOnboarding", restaurants.empty()}, {"restaurants", std::move(list)}};
}

}
