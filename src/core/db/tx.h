#pragma once
// An open transaction. Plain functions take it by reference, and so their writes join the caller's: all or nothing.
#include "core/clock.h"
#include <QString>
#include <SQLiteCpp/SQLiteCpp.h>
#include <map>
#include <set>
#include <string>
#include <string_view>

// What a write touched and what a live query reads: "docs/R1/order", or a whole branch such as "docs".
using Topics = std::set<std::string, std::less<>>;
bool overlap(const Topics &touched, const Topics &read);

class Tx {
public:
    explicit Tx(SQLite::Database &database, Clock clock = {}) : m_database(database), m_clock(std::move(clock)) {}

    const Clock &clock() const { return m_clock; }   // of the till, or the account, whose data this is
    Tx at(Clock time) { return Tx(m_database, std::move(time)); }   // the same transaction, lived through at another time

    // Runs a statement that changes rows; returns how many. Statements are prepared once.
    template <class... V>
    int run(std::string_view sql, const V &...values) { return bound(sql, values...).exec(); }

    // Calls `row` with the statement standing on each row of the result.
    template <class Row, class... V>
    void each(std::string_view sql, Row row, const V &...values)
    {
        auto &statement = bound(sql, values...);
        while (statement.executeStep())
            row(statement);
        statement.reset();
    }

    // Undone alone when it throws; the rest of the transaction goes on.
    template <class F>
    auto attempt(F part);

    // Live queries that read this are told after the commit.
    void touch(std::string topic) { m_touched.insert(std::move(topic)); }

private:
    friend class AppDatabase;

    template <class... V>
    SQLite::Statement &bound(std::string_view sql, const V &...values)
    {
        auto &statement = prepared(sql);
        int i = 0;
        (bind(statement, ++i, values), ...);
        return statement;
    }
    SQLite::Statement &prepared(std::string_view sql);
    void rest();   // a SELECT left half read would hold its old picture of the data for ever

    static void bind(SQLite::Statement &statement, int i, const QString &value);
    static void bind(SQLite::Statement &statement, int i, const std::string &value) { statement.bind(i, value); }
    static void bind(SQLite::Statement &statement, int i, const char *value) { statement.bind(i, value); }
    static void bind(SQLite::Statement &statement, int i, qint64 value) { statement.bind(i, int64_t(value)); }
    static void bind(SQLite::Statement &statement, int i, int value) { statement.bind(i, value); }
    static void bind(SQLite::Statement &statement, int i, bool value) { statement.bind(i, int(value)); }
    template <class T>
    static void bind(SQLite::Statement &statement, int i, const std::optional<T> &value)
    {
        if (value)
            bind(statement, i, *value);
        else
            statement.bind(i);
    }

    SQLite::Database &m_database;
    Clock m_clock;
    std::map<std::string, SQLite::Statement, std::less<>> m_statements;
    Topics m_touched;
};

// The text in a column.
QString textIn(const SQLite::Column &column);
inline std::string_view utf8In(const SQLite::Column &column) { return {column.getText(), size_t(column.getBytes())}; }

template <class F>
auto Tx::attempt(F part)
{
    m_database.exec("SAVEPOINT part");
    try {
        if constexpr (std::is_void_v<decltype(part())>) {
            part();
            m_database.exec("RELEASE part");
        } else {
            auto result = part();
            m_database.exec("RELEASE part");
            return result;
        }
    } catch (...) {
        rest();
        m_database.exec("ROLLBACK TO part");
        m_database.exec("RELEASE part");
        throw;
    }
}
