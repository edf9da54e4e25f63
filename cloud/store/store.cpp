#include "cloud/store/store.h"
#include "core/db/schema.h"
#include "core/json/json.h"
#include <SQLiteCpp/Backup.h>
#include <vector>

namespace cloud {

static std::vector<const char *> &allTables()
{
    static std::vector<const char *> all;
    return all;
}

Tables::Tables(const char *sql)
{
    allTables().push_back(sql);
}

Store::Store(const QString &file) : m_database(file.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE)
{
    m_database.exec("PRAGMA journal_mode = WAL");
    SQLite::Transaction whole(m_database, SQLite::TransactionBehavior::IMMEDIATE);
    createDocs(m_database);
    for (const char *sql : allTables())
        m_database.exec(sql);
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
