/*
 * Lends out the transaction's prepared statements and passes texts between Qt and SQLite as UTF-8.
 * A statement is found or made by its SQL text, cleared, and then bound by the caller. Topics are
 * compared as paths.
 */
#include "core/db/tx.h"

static bool contains(std::string_view branch, std::string_view topic)
{
    // "docs" contains "docs/R1" and itself, but not "docs2": a slash must follow the branch.
    return topic.starts_with(branch) && (topic.size() == branch.size() || topic[branch.size()] == '/');
}

bool overlap(const Topics &touched, const Topics &read)
{
    for (const auto &a : touched)
        for (const auto &b : read)
            if (contains(a, b) || contains(b, a))
                return true;
    return false;
}

SQLite::Statement &Tx::prepared(std::string_view sql)
{
    auto found = m_statements.find(sql);
    if (found == m_statements.end())
        found = m_statements.emplace(std::string(sql), SQLite::Statement(m_database, std::string(sql))).first;
    // The last use may have ended half read or in an error. SQLite takes new values only after a
    // reset, and old ones would stay bound without the clearing.
    found->second.tryReset();
    found->second.clearBindings();
    return found->second;
}

void Tx::rest()
{
    for (auto &statement : m_statements)
        statement.second.tryReset();
}

void Tx::bind(SQLite::Statement &statement, int i, const QString &value)
{
    const QByteArray utf8 = value.toUtf8();
    statement.bind(i, std::string(utf8.constData(), size_t(utf8.size())));
}

QString textIn(const SQLite::Column &column)
{
    const std::string_view text = utf8In(column);
    return QString::fromUtf8(text.data(), qsizetype(text.size()));
}
