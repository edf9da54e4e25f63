// What the cashier waits for when a counter bill is saved, against bare SQLite that writes the same rows.
#include "bench/bill_till.h"
#include "bench/compare.h"
#include "core/db/outbox.h"
#include <QCoreApplication>
#include <QTemporaryDir>

namespace {

// All that one save has written.
struct Rows {
    std::vector<DocRow> docs;
    std::vector<OutboxRow> queued = {};
    std::vector<std::pair<QString, QString>> values = {};
};

// Call it after a save: the documents and values are taken without asking whether they exist. It
// also changes the database, as it empties the outbox.
Rows rowsOf(Tx &tx, const Bill &bill)
{
    Rows rows{.docs = {*getDoc(tx, "R1", "order", bill.id), *getDoc(tx, "R1", "acc", "cash")}};
    for (const QString &id : stockItems)
        rows.docs.push_back(*getDoc(tx, "R1", "inv", id));
    rows.queued = pendingChangesOf(tx, "R1", {"order", "money", "stock"});
    // Leaves the outbox empty, so that the next call finds only the changes of its own bill.
    tx.run("DELETE FROM outbox");
    for (const QString key : {"orders.series.R1", "orders.tok.R1", "orders.kot.R1"})
        rows.values.emplace_back(key, *getValue(tx, key));
    return rows;
}

// Writes recorded rows with plain statements. It opens the file without the flag to create it, so
// a till must have made the file and its tables before.
class Bare {
public:
    explicit Bare(const QString &file) : m_database(file.toStdString(), SQLite::OPEN_READWRITE), m_tx(m_database)
    {
        // SQLite keeps the journal mode in the file, but `synchronous` holds for one connection
        // only and has to be set on this one.
        m_database.exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
    }
    void write(const Rows &rows)
    {
        // Takes the write lock at once, not at the first insert.
        m_tx.run("BEGIN IMMEDIATE");
        // The order is new with each bill, while the cash account and the four stock items come
        // again in every bill's rows. From the second bill on, these replace the data of the row
        // already there.
        for (const DocRow &row : rows.docs)
            m_tx.run("INSERT INTO docs VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8) ON CONFLICT DO UPDATE SET data = ?7",
                     row.restaurantId, row.kind, row.docId, row.v, row.seq, row.day, row.data, row.deleted);
        for (const OutboxRow &row : rows.queued)
            m_tx.run("INSERT INTO outbox VALUES (?, ?, ?, ?, ?, ?, ?, 0)",
                     row.id, row.restaurantId, row.kind, row.docId, row.op, row.data, row.createdAt);
        for (const auto &[key, value] : rows.values)
            m_tx.run("INSERT INTO key_values VALUES (?1, ?2) ON CONFLICT DO UPDATE SET value = ?2", key, value);
        m_tx.run("COMMIT");
    }

private:
    SQLite::Database m_database;
    Tx m_tx;
};

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    constexpr int bills = 600;
    std::vector<Rows> recorded;
    {
        // The inner block closes this till before Bare opens the same file.
        BillTill model(folder.filePath("bare"));
        // Takes out whatever the set-up queued, which would otherwise be recorded with the first
        // bill.
        model.run([](Tx &tx) { tx.run("DELETE FROM outbox"); });
        for (int i = 0; i < bills; ++i) {
            const Bill bill = model.save();
            recorded.push_back(model.run([&bill](Tx &tx) { return rowsOf(tx, bill); }));
        }
        // Without its documents the file takes the recorded ones as new again. The outbox is empty
        // already, since rowsOf() cleared it after each bill.
        model.run([](Tx &tx) { tx.run("DELETE FROM docs"); });
    }
    BillTill till(folder.filePath("ours"));
    Bare bare(folder.filePath("bare"));
    size_t next = 0;
    // `bills` is both the number of recordings and of rounds, so `next` ends exactly at the end of
    // the list.
    compare("saving a counter bill of 10 lines", 1.3, bills, [&] { till.save(); }, [&] { bare.write(recorded[next++]); });
}
