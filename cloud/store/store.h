#pragma once
// What the cloud account knows, in one SQLite file. One thread is enough here.
#include "core/db/tx.h"
#include <QStringList>
#include <optional>

namespace cloud {

class Store {
public:
    explicit Store(const QString &file, const Clock &clock = {});   // ":memory:" for one that ends with the program

    // All that the action writes is stored, or nothing.
    template <class F>
    auto transaction(F action)
    {
        SQLite::Transaction whole(m_database, SQLite::TransactionBehavior::IMMEDIATE);
        if constexpr (std::is_void_v<std::invoke_result_t<F &, Tx &>>) {
            action(m_tx);
            whole.commit();
        } else {
            auto result = action(m_tx);
            whole.commit();
            return result;
        }
    }

    void copyTo(const QString &file);
    void copyFrom(const QString &file);

private:
    SQLite::Database m_database;
    Tx m_tx;
};

// Each part of the account brings its own tables:  static const Tables staff("CREATE TABLE IF NOT EXISTS …");
class Tables {
public:
    explicit Tables(const char *sql);
};

// The first row of a result, read by `read`; nothing when there is none.
template <class Read, class... V>
std::optional<std::invoke_result_t<Read &, SQLite::Statement &>> firstRow(Tx &tx, std::string_view sql, Read read, const V &...values)
{
    std::optional<std::invoke_result_t<Read &, SQLite::Statement &>> first;
    tx.each(sql, [&](SQLite::Statement &row) { if (!first) first = read(row); }, values...);
    return first;
}

std::optional<QString> textOrNothing(const SQLite::Column &column);

// A list of texts as JSON, and back.
std::optional<std::string> textsJson(const std::optional<QStringList> &texts);
std::optional<QStringList> textsIn(const SQLite::Column &column);

}
