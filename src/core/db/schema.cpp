#include "core/db/schema.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"
#include <QSysInfo>
#include <vector>

namespace {

const char *docsTable =
    "CREATE TABLE IF NOT EXISTS docs (restaurant_id TEXT NOT NULL, kind TEXT NOT NULL, doc_id TEXT NOT NULL, v INTEGER NOT NULL DEFAULT 0,"
    " seq INTEGER NOT NULL DEFAULT 0, day INTEGER NOT NULL DEFAULT 0, data TEXT NOT NULL,"
    " deleted INTEGER NOT NULL DEFAULT 0 CHECK (\"deleted\" IN (0, 1)), PRIMARY KEY (restaurant_id, kind, doc_id));";

const char *otherTables =
    "CREATE TABLE IF NOT EXISTS restaurants (id TEXT NOT NULL PRIMARY KEY, name TEXT NOT NULL, country TEXT NOT NULL, state TEXT,"
    " role TEXT NOT NULL, perms TEXT, v INTEGER NOT NULL, settings TEXT NOT NULL, sort_order INTEGER NOT NULL);"
    "CREATE TABLE IF NOT EXISTS outbox (id TEXT NOT NULL PRIMARY KEY, restaurant_id TEXT NOT NULL, kind TEXT NOT NULL, doc_id TEXT NOT NULL,"
    " op TEXT NOT NULL, data TEXT NOT NULL, created_at INTEGER NOT NULL, attempts INTEGER NOT NULL DEFAULT 0);"
    "CREATE TABLE IF NOT EXISTS key_values (key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL);";

// Besides the bills of a day, the few that are unpaid or not on the server yet: each sale asks for them, however many
// years are stored. And bills by the time when they were paid, for the shifts; what is printed and cooked by its own time.
const char *docsIndexes =
    "CREATE INDEX IF NOT EXISTS docs_day ON docs (restaurant_id, kind, day);"
    "CREATE INDEX IF NOT EXISTS docs_open ON docs (restaurant_id, kind) WHERE kind = 'order' AND (seq = 0 OR data LIKE '%\"s\":\"u\"%');"
    "CREATE INDEX IF NOT EXISTS docs_paid ON docs (restaurant_id, iif(json_valid(data), coalesce(json_extract(data, '$.x'), json_extract(data, '$.c')), 0))"
    " WHERE kind = 'order';"
    "CREATE INDEX IF NOT EXISTS docs_at ON docs (restaurant_id, kind, " DOC_AT ") WHERE " DOC_HAS_AT ";";

void create(SQLite::Database &database)
{
    createDocs(database);
    database.exec(otherTables);
}

bool hasColumn(SQLite::Database &database, const char *table, const char *column)
{
    SQLite::Statement found(database, "SELECT 1 FROM pragma_table_info(?) WHERE name = ?");
    found.bind(1, table);
    found.bind(2, column);
    return found.executeStep();
}

// A file of the first generation carries a version but none of our key-values. Nothing in it is of use.
bool isOldAppDatabase(SQLite::Database &database)
{
    return !database.tableExists("key_values");
}

void replaceOldAppDatabase(SQLite::Database &database)
{
    std::vector<std::string> drops;
    SQLite::Statement all(database,
        "SELECT 'DROP ' || type || ' IF EXISTS \"' || replace(name, '\"', '\"\"') || '\"' FROM sqlite_master"
        " WHERE type IN ('table', 'view') AND name NOT LIKE 'sqlite_%'");
    while (all.executeStep())
        drops.push_back(all.getColumn(0));
    all.reset();
    for (const auto &drop : drops)
        database.exec(drop);
    create(database);
}

void upgrade(SQLite::Database &database, int from)
{
    if (from < 2 && !hasColumn(database, "docs", "day"))
        database.exec("ALTER TABLE docs ADD COLUMN day INTEGER NOT NULL DEFAULT 0");
    if (from < 3 && !hasColumn(database, "restaurants", "perms"))
        database.exec("ALTER TABLE restaurants ADD COLUMN perms TEXT");
}

void bringUpToDate(SQLite::Database &database, int version)
{
    SQLite::Transaction transaction(database, SQLite::TransactionBehavior::IMMEDIATE);
    const int stored = database.execAndGet("PRAGMA user_version");   // another connection may have been quicker
    if (stored == 0)
        create(database);
    else if (isOldAppDatabase(database))
        replaceOldAppDatabase(database);
    else if (stored < version)
        upgrade(database, stored);
    if (stored < version)   // a newer program's file keeps its number, or that program would upgrade it again
        database.exec("PRAGMA user_version = " + std::to_string(version));
    Tx tx(database);
    installId(tx);           // readers ask for it, and can't make it
    transaction.commit();
}

void settle(SQLite::Database &database)
{
    SQLite::Transaction transaction(database);   // mostly it only reads
    Tx tx(database);
    settleOn(tx, QSysInfo::machineUniqueId());
    transaction.commit();
}

void addLanTables(SQLite::Database &database)
{
    SQLite::Transaction transaction(database, SQLite::TransactionBehavior::IMMEDIATE);
    if (database.tableExists("lan_items"))   // another connection was quicker
        return;
    Tx tx(database);
    createLanTables(tx);
    transaction.commit();
}

}

void createDocs(SQLite::Database &database)
{
    database.exec(docsTable);
    database.exec(docsIndexes);
}

void prepareSchema(SQLite::Database &database, int version)
{
    const int found = database.execAndGet("PRAGMA user_version");
    if (found < version || isOldAppDatabase(database))
        bringUpToDate(database, version);
    if (found <= version) {          // not every file of our version has them all
        database.exec(docsIndexes);
        database.exec("CREATE INDEX IF NOT EXISTS outbox_boards ON outbox (restaurant_id, " OUTBOX_BOARD ")");
    }
    if (!database.tableExists("lan_items"))
        addLanTables(database);
    settle(database);
}
