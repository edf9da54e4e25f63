#include "core/db/app_database.h"
#include "core/db/schema.h"
#include <QCoreApplication>
#include <QEvent>
#include <QFile>
#include <sqlite3.h>

namespace {

constexpr int waitForOthers = 5000;   // milliseconds, for another process that holds the file

// What the person at the till can do about a failure of the file itself; null for a fault of the program.
const char *adviceFor(int code)
{
    if (code == SQLITE_IOERR_SHMSIZE)   // the index of the write-ahead log can't grow
        code = SQLITE_FULL;
    switch (code & 0xff) {
    case SQLITE_FULL: return "The disk is full. Free some space and try again.";
    case SQLITE_READONLY:
    case SQLITE_PERM: return "Tillora can't write to its data file. Check that the file and its folder are not read-only.";
    case SQLITE_CANTOPEN: return "Tillora can't open its data file. Check that its folder exists and can be written to.";
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB: return "Tillora's data file is damaged. Nothing was changed. Please contact support before you go on.";
    case SQLITE_IOERR: return "The disk reports an error. Check the disk and try again.";
    case SQLITE_BUSY: return "Another program is using Tillora's data file. Close it and try again.";
    }
    return nullptr;
}

// The file may go away while the till has it open. Writes would still succeed, and be gone with the program.
void checkPlace(sqlite3 *database)
{
    int hasMoved = 0;
    sqlite3_file_control(database, "main", SQLITE_FCNTL_HAS_MOVED, &hasMoved);
    if (hasMoved)
        throw StorageException("Nothing can be saved: Tillora's data file was moved or deleted. Before you close Tillora, put it back to "
                               + QString::fromUtf8(sqlite3_db_filename(database, "main")) + '.');
}

// It lies where other programs and people may look.
void showToOwnerOnly(const std::string &file)
{
    for (const char *part : {"", "-wal", "-shm"})
        QFile::setPermissions(QString::fromStdString(file + part), QFile::ReadOwner | QFile::WriteOwner);
}

// In plain words what people can mend; everything else as it was thrown.
[[noreturn]] void rethrowPlainly()
{
    try {
        throw;
    } catch (const SQLite::Exception &problem) {
        if (const char *advice = adviceFor(problem.getExtendedErrorCode()))
            throw StorageException(QString::fromUtf8(advice));
        throw;
    }
}

// Else SQLite plans a statement anew each time it asks for another kind of documents, since the indexes of bills depend on that.
void keepPlans(SQLite::Database &database)
{
    sqlite3_db_config(database.getHandle(), SQLITE_DBCONFIG_ENABLE_QPSG, 1, nullptr);
}

std::unique_ptr<SQLite::Database> openWriter(const std::string &file)
{
    static std::mutex oneAtATime;   // two connections that turn on the log at once get in each other's way
    const std::lock_guard lock(oneAtATime);
    try {
        auto database = std::make_unique<SQLite::Database>(file, SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE, waitForOthers);
        showToOwnerOnly(file);
        keepPlans(*database);
        database->exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
        prepareSchema(*database, AppDatabase::schemaVersion);
        return database;
    } catch (...) {
        rethrowPlainly();
    }
}

// Brings the file up to date first if no writer has yet; whoever comes second finds nothing to do.
std::unique_ptr<SQLite::Database> openReader(const std::string &file)
{
    openWriter(file).reset();
    try {
        auto database = std::make_unique<SQLite::Database>(file, SQLite::OPEN_READWRITE, waitForOthers);
        keepPlans(*database);
        database->exec("PRAGMA query_only = 1");
        return database;
    } catch (...) {
        rethrowPlainly();
    }
}

}

AppDatabase::AppDatabase(const QString &file, const Clock &clock)
    : m_writer([path = file.toStdString()] { return openWriter(path); }, clock),
      m_reader([path = file.toStdString()] { return openReader(path); }, clock),
      m_reports([path = file.toStdString()] { return openReader(path); }, clock)
{
}

AppDatabase::~AppDatabase()
{
    close();
}

void AppDatabase::close()
{
    m_writer.stop();
    m_reader.stop();
    m_reports.stop();
    QCoreApplication::sendPostedEvents(&m_home, QEvent::User);   // resumes everyone whose work is done
}

void AppDatabase::begin(Tx &tx, const char *how)
{
    tx.m_touched.clear();
    tx.run(how);
}

void AppDatabase::commit(Tx &tx)
{
    tx.rest();
    if (!tx.m_touched.empty())
        checkPlace(tx.m_database.getHandle());
    tx.run("COMMIT");
    if (!tx.m_touched.empty())
        m_home.post([this, touched = std::move(tx.m_touched)] { committed(touched); });
}

void AppDatabase::rollBack(Tx &tx)
{
    tx.rest();
    if (!sqlite3_get_autocommit(tx.m_database.getHandle()))
        sqlite3_exec(tx.m_database.getHandle(), "ROLLBACK", nullptr, nullptr, nullptr);
}

void AppDatabase::fail()
{
    rethrowPlainly();
}

void AppDatabase::committed(const Topics &touched)
{
    refresh([&touched](const Topics &read) { return overlap(touched, read); });
}

void AppDatabase::refreshAll()
{
    refresh([](const Topics &) { return true; });
}

void AppDatabase::refresh(const std::function<bool(const Topics &)> &isConcerned)
{
    std::erase_if(m_live, [](const auto &live) { return live.expired(); });
    const auto all = m_live;   // a refresh may add more
    for (const auto &weak : all)
        if (const auto live = weak.lock(); live && isConcerned(live->m_topics))
            live->refresh();
}
