#pragma once
// For functions over an open transaction: a till's database in memory, without threads or waiting.
#include "core/db/app_database.h"
#include "core/db/schema.h"

struct OpenTx {
    explicit OpenTx(const Clock &clock = {}) : m_tx(m_database, clock) { prepareSchema(m_database, AppDatabase::schemaVersion); }
    operator Tx &() { return m_tx; }

private:
    SQLite::Database m_database{":memory:", SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE};
    Tx m_tx;
};
