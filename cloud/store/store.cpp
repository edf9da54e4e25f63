/*
 * Opens the account's SQLite file and gives its tables the shape that this program expects. Tables
 * objects put their SQL into one shared list while the program starts, and the constructor of a
 * Store goes through it: tables that lack columns are copied, missing ones are created, and both
 * steps are committed together. The rest copies whole databases and turns columns into texts or
 * lists and back.
 */
#include "cloud/store/store.h"
#include "core/db/schema.h"
#include "core/json/json.h"
#include <SQLiteCpp/Backup.h>
#include <vector>

namespace cloud {

// A local static, because Tables objects in other files are built before main in no set order: the
// first to come makes the list.
static std::vector<const char *> &allTables()
{
    static std::vector<const char *> all;
    return all;
}

Tables::Tables(const char *sql)
{
    allTables().push_back(sql);
}

static void createAll(SQLite::Database &database)
{
    createDocs(database);
    for (const char *sql : allTables())
        database.exec(sql);
}

static QStringList columnsOf(SQLite::Database &database, const char *table)
{
    QStringList names;
    SQLite::Statement columns(database, "SELECT name FROM pragma_table_info(?)");
    columns.bind(1, table);
    while (columns.executeStep())
        names << textIn(columns.getColumn(0));
    return names;
}

// Tables of an earlier version lack columns. SQLite can't add those that are computed for a new row, so such tables are copied.
// Rows that can't be without a new column are left out: those of the shop, which come anew with each start.
static void bringUpToDate(SQLite::Database &database)
{
    SQLite::Database today(":memory:", SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
    createAll(today);
    SQLite::Statement tables(today, "SELECT name, sql FROM sqlite_master WHERE type = 'table'");
    while (tables.executeStep()) {
        const std::string name = tables.getColumn(0), columns = columnsOf(database, name.c_str()).join(',').toStdString();
        // No columns means that the table isn't there yet; createAll makes it later. It is the
        // number that counts: 5 columns against today's 6 lead to a copy.
        if (columns.empty() || columnsOf(database, name.c_str()).size() >= columnsOf(today, name.c_str()).size())
            continue;
        database.exec("ALTER TABLE " + name + " RENAME TO earlier");
        database.exec(tables.getColumn(1).getString());
        // Both sides name the columns, so values go by name and not by position.
        database.exec("INSERT OR IGNORE INTO " + name + " (" + columns + ") SELECT " + columns + " FROM earlier");
        // The old table takes its indexes along, which frees their names for createAll.
        database.exec("DROP TABLE earlier");
    }
}

Store::Store(const QString &file, const Clock &clock) : m_database(file.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE), m_tx(m_database, clock)
{
    // SQLite can't switch to WAL inside a transaction, so this comes first.
    m_database.exec("PRAGMA journal_mode = WAL");
    SQLite::Transaction whole(m_database, SQLite::TransactionBehavior::IMMEDIATE);
    if (m_database.tableExists("people"))
        bringUpToDate(m_database);
    createAll(m_database);
    whole.commit();
}

void Store::copyTo(const QString &file)
{
    SQLite::Database copy(file.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE);
    SQLite::Backup(copy, m_database).executeStep();
}

void Store::copyFrom(const QString &file)
{
    SQLite::Database copy(file.toStdString());
    // Replaces all that this store held. Earlier tables in the copy stay as they are, since only
    // the constructor brings tables up to date.
    SQLite::Backup(m_database, copy).executeStep();
}

std::optional<QString> textOrNothing(const SQLite::Column &column)
{
    return column.isNull() ? std::nullopt : std::optional(textIn(column));
}

std::optional<std::string> textsJson(const std::optional<QStringList> &texts)
{
    return texts ? std::optional(writeJson(jsonTexts(*texts))) : std::nullopt;
}

std::optional<QStringList> textsIn(const SQLite::Column &column)
{
    if (column.isNull())
        return std::nullopt;
    const std::optional<Json> list = parseJson(utf8In(column));
    QStringList texts;
    for (const Json &text : elementsOf(list ? &*list : nullptr))
        texts << textOf(text).value_or(QString());
    return texts;
}

}
