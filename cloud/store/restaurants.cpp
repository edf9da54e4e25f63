/*
 * Stores restaurants, the people who work in them and the settings, and hands out the numbers that
 * order a restaurant's changes. Rights are copied to earlier_staff before they change or end, so
 * restaurantThen() can find those that held at an earlier time. Settings are kept twice: as a log
 * of patches and as the document they add up to. changeSettings() extends the document when
 * patches come in order and rebuilds it from the log when they don't.
 */
#include "cloud/store/restaurants.h"
#include "core/errors/errors.h"
#include "features/settings/settings_patch.h"

namespace cloud {

namespace {

// earlier_staff has no key, since rights can change many times for one person. Its "until" is in
// milliseconds, joined_at in seconds. The key of settings_changes makes a change that arrives
// twice count once.
const Tables tables(
    "CREATE TABLE IF NOT EXISTS restaurants (id TEXT PRIMARY KEY, name TEXT NOT NULL, country TEXT NOT NULL, state TEXT, agent TEXT,"
    " v INTEGER NOT NULL DEFAULT 1, settings TEXT NOT NULL DEFAULT '{}', seq INTEGER NOT NULL DEFAULT 0);"
    "CREATE TABLE IF NOT EXISTS staff (restaurant_id TEXT NOT NULL, person_id TEXT NOT NULL, role TEXT NOT NULL, perms TEXT,"
    " joined_at INTEGER NOT NULL DEFAULT (unixepoch()),"
    " PRIMARY KEY (restaurant_id, person_id));"
    "CREATE TABLE IF NOT EXISTS earlier_staff (restaurant_id TEXT NOT NULL, person_id TEXT NOT NULL, role TEXT NOT NULL, perms TEXT, until INTEGER NOT NULL);"
    "CREATE TABLE IF NOT EXISTS settings_changes (restaurant_id TEXT NOT NULL, id TEXT NOT NULL, at INTEGER NOT NULL, patch TEXT NOT NULL,"
    " PRIMARY KEY (restaurant_id, id));");

// Callers add conditions on the aliases r and s, and bind the person first. restaurantIn() reads
// these columns by position, so the two must change together.
std::string seenBy(const std::string &staff)
{
    return "SELECT r.id, r.name, r.country, r.state, r.agent, r.v, r.settings, s.role, s.perms FROM " + staff + " s JOIN restaurants r ON r.id = s.restaurant_id WHERE s.person_id = ?";
}

Restaurant restaurantIn(SQLite::Statement &row)
{
    Restaurant restaurant = Restaurant::fromRow({.id = textIn(row.getColumn(0)),
                                                 .name = textIn(row.getColumn(1)),
                                                 .country = textIn(row.getColumn(2)),
                                                 .state = textOrNothing(row.getColumn(3)),
                                                 .role = textIn(row.getColumn(7)),
                                                 .perms = row.getColumn(8).isNull() ? std::nullopt : std::optional(row.getColumn(8).getString()),
                                                 .v = row.getColumn(5).getInt64(),
                                                 .settings = row.getColumn(6).getString()});
    const std::optional<Json> agent = parseJson(utf8In(row.getColumn(4)));
    restaurant.agent = SalesAgent::read(agent ? &*agent : nullptr);
    return restaurant;
}

// Changes of the same time apply in the order they were stored, by rowid. changeSettings() relies
// on the same rule when it appends.
JsonObject settingsFromChanges(Tx &tx, const QString &restaurantId)
{
    JsonObject settings;
    tx.each("SELECT patch FROM settings_changes WHERE restaurant_id = ? ORDER BY at, rowid",
            [&](SQLite::Statement &row) { settings = applySettingsPatch(settings, parseJsonObject(utf8In(row.getColumn(0)))); }, restaurantId);
    return settings;
}

// Restaurants of one owner may share a GSTIN, under which each number is given once: "SRB-" for Spice Route Bandra.
QString unusedPrefix(const std::vector<Restaurant> &others, const QString &name)
{
    QStringList used;
    for (const Restaurant &other : others)
        used << other.invoicePrefix().toUpper();
    QString initials;
    for (const QString &word : name.toUpper().split(' ', Qt::SkipEmptyParts))
        if (word[0] >= u'A' && word[0] <= u'Z' && initials.size() < 4)
            initials += word[0];
    // SRB- comes first, then SRB2- and so on. A name without initials from A to Z starts at R2-.
    int number = initials.isEmpty() ? 2 : 1;
    const auto prefix = [&] { return (initials.isEmpty() ? QStringLiteral("R") : initials) + (number == 1 ? QString() : QString::number(number)) + '-'; };
    while (used.contains(prefix()))
        ++number;
    return prefix();
}

}

void addRestaurant(Tx &tx, const QString &ownerId, const NewRestaurant &restaurant)
{
    const auto agent = restaurant.agent ? std::optional(writeJson(restaurant.agent->toJson())) : std::nullopt;
    // Read before the insert, so the new restaurant doesn't count itself. An owner's first
    // restaurant gets no prefix.
    std::vector<Restaurant> others = restaurantsOf(tx, ownerId);
    std::erase_if(others, [](const Restaurant &other) { return !other.isOwner(); });
    JsonObject rules = restaurant.country == u"IN" ? JsonObject{{"tx.on", 1}} : JsonObject{{"bl.ro", "off"}};      // bills there have GST; elsewhere people pay by the cent
    if (!others.empty())
        rules["inv.px"] = jsonText(unusedPrefix(others, restaurant.name));
    // No row is stored when the id exists. It must throw here, before addStaff() makes this person
    // an owner of somebody else's restaurant.
    if (tx.run("INSERT OR IGNORE INTO restaurants (id, name, country, state, agent, settings) VALUES (?, ?, ?, ?, ?, ?)",
               restaurant.id, restaurant.name, restaurant.country, restaurant.state, agent, writeJson(applySettingsPatch({}, rules))) == 0)
        throw ApiException(409, "id-taken", "This restaurant id is in use already. Please try again.");
    addStaff(tx, restaurant.id, ownerId, "owner");
    // The same rules start the log at time 0. Without them a rebuild in settingsFromChanges()
    // would lose the tax setting and the prefix.
    tx.run("INSERT INTO settings_changes (restaurant_id, id, at, patch) VALUES (?, 'start', 0, ?)", restaurant.id, writeJson(rules));
}

void setAgent(Tx &tx, const QString &restaurantId, const SalesAgent &agent)
{
    tx.run("UPDATE restaurants SET agent = ? WHERE id = ?", writeJson(agent.toJson()), restaurantId);
}

// What they did may still wait on a device without the internet.
static void keepRights(Tx &tx, const QString &restaurantId, const QString &personId)
{
    // Copies nothing for somebody who isn't on the staff, so addStaff() can call it for newcomers
    // too.
    tx.run("INSERT INTO earlier_staff SELECT restaurant_id, person_id, role, perms, ? FROM staff WHERE restaurant_id = ? AND person_id = ?",
           tx.clock().milliseconds(), restaurantId, personId);
}

void removeStaff(Tx &tx, const QString &restaurantId, const QString &personId)
{
    keepRights(tx, restaurantId, personId);
    tx.run("DELETE FROM staff WHERE restaurant_id = ? AND person_id = ?", restaurantId, personId);
}

qint64 joinedAt(Tx &tx, const QString &restaurantId, const QString &personId)
{
    return firstRow(tx, "SELECT joined_at FROM staff WHERE restaurant_id = ? AND person_id = ?", [](SQLite::Statement &row) { return row.getColumn(0).getInt64(); },
                    restaurantId, personId).value_or(0);
}

void addStaff(Tx &tx, const QString &restaurantId, const QString &personId, const QString &role, const std::optional<QStringList> &perms)
{
    keepRights(tx, restaurantId, personId);
    // An update rather than a replacement keeps joined_at and the rowid, so a new role neither
    // restarts the days for adding a code nor moves the restaurant in restaurantsOf().
    tx.run("INSERT INTO staff (restaurant_id, person_id, role, perms) VALUES (?1, ?2, ?3, ?4)"
           " ON CONFLICT DO UPDATE SET role = ?3, perms = ?4", restaurantId, personId, role, textsJson(perms));
}

std::vector<Restaurant> restaurantsOf(Tx &tx, const QString &personId)
{
    std::vector<Restaurant> restaurants;
    tx.each(seenBy("staff") + " ORDER BY s.rowid", [&](SQLite::Statement &row) { restaurants.push_back(restaurantIn(row)); }, personId);
    return restaurants;
}

std::optional<Restaurant> restaurantOf(Tx &tx, const QString &personId, const QString &restaurantId)
{
    return firstRow(tx, seenBy("staff") + " AND r.id = ?", restaurantIn, personId, restaurantId);
}

std::optional<Restaurant> restaurantThen(Tx &tx, const QString &personId, const QString &restaurantId, qint64 at)
{
    // The rights that ended first at or after that time are taken. With ends at 100 and 200, 150
    // finds the second, while 250 finds none and takes the present rights. Only role and rights
    // are old; name and settings are today's.
    const auto then = firstRow(tx, seenBy("earlier_staff") + " AND r.id = ? AND s.until >= ? ORDER BY s.until", restaurantIn, personId, restaurantId, at);
    return then ? then : restaurantOf(tx, personId, restaurantId);
}

JsonObject restaurantJson(const Restaurant &restaurant)
{
    return {{"id", jsonText(restaurant.id)},
            {"name", jsonText(restaurant.name)},
            {"country", jsonText(restaurant.country)},
            {"state", jsonOrNull(restaurant.state)},
            {"role", jsonText(restaurant.role)},
            {"perms", restaurant.perms ? Json(jsonTexts(*restaurant.perms)) : Json()},
            {"v", restaurant.v},
            {"settings", restaurant.settings},
            {"agent", restaurant.agent ? Json(restaurant.agent->toJson()) : Json()}};
}

void changeSettings(Tx &tx, const QString &restaurantId, const std::vector<SettingsChange> &changes)
{
    JsonObject settings;
    qint64 latest = 0;
    // The latest time must be read before the loop adds to the log.
    tx.each("SELECT settings, (SELECT max(at) FROM settings_changes WHERE restaurant_id = r.id) FROM restaurants r WHERE id = ?",
            [&](SQLite::Statement &row) {
                settings = parseJsonObject(utf8In(row.getColumn(0)));
                latest = row.getColumn(1).getInt64();
            }, restaurantId);
    bool isNew = false, isInOrder = true;
    for (const SettingsChange &change : changes) {
        if (tx.run("INSERT OR IGNORE INTO settings_changes (restaurant_id, id, at, patch) VALUES (?, ?, ?, ?)",
                   restaurantId, change.id, change.at, writeJson(change.patch)) == 0)
            continue;
        isNew = true;
        // Compares with the latest time so far, then raises it. After 100, changes at 120 and 110
        // give true and false, and false stays for the rest. Equal times are in order.
        isInOrder &= change.at >= std::exchange(latest, std::max(latest, change.at));
        if (isInOrder)
            settings = applySettingsPatch(settings, change.patch);
    }
    // The version rises once per call, and not at all when every change was known. A rebuild waits
    // until the loop has stored all changes.
    if (isNew)
        tx.run("UPDATE restaurants SET settings = ?, v = v + 1 WHERE id = ?",
               writeJson(isInOrder ? settings : settingsFromChanges(tx, restaurantId)), restaurantId);
}

// One statement raises and reads the number, so the first is 1. An unknown restaurant gives no
// row, and value() throws.
qint64 nextSeq(Tx &tx, const QString &restaurantId)
{
    return firstRow(tx, "UPDATE restaurants SET seq = seq + 1 WHERE id = ? RETURNING seq",
                    [](SQLite::Statement &row) { return qint64(row.getColumn(0).getInt64()); }, restaurantId).value();
}

}
