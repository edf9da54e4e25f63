// The till's database against bare SQLite with the same file, durability and rows.
#include "bench/compare.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/decode.h"
#include "core/db/outbox.h"
#include "core/json/json.h"
#include <QCoreApplication>
#include <QTemporaryDir>
#include <QUuid>

namespace {

// As long as the document of a usual bill with a few dishes.
const std::string bill = R"({"n":1042,"t":17,"ty":"t","s":"p","at":1767170000,"by":["U1","Asha"],"it":[["1","D14","Paneer butter masala",2,24000,5,0,1,{"v":"Full","no":"Less spicy"}],)"
    R"(["2","D31","Dal makhani",1,21000,5,0,1],["3","D52","Butter naan",2,5500,5,0,1],["4","D71","Masala chai",3,3000,5,0,1]],"ad":[["o","p",10,"Happy hour",null,"R1"]],)"
    R"("tx":[[5,3820]],"ro":-20,"tt":80200,"py":[["cash",80200]],"cu":{"id":"25ABCDEFGH","n":"Ravi Kulkarni","ph":"919876543210"}})";

// The yardstick for AppDatabase: two statements prepared once and then reused, so a write pays
// only for SQLite itself. It creates no tables, so the file must already have docs and outbox;
// main therefore opens it only on files that an AppDatabase has filled.
class Bare {
public:
    explicit Bare(const QString &file)
        : m_database(file.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE),
          m_doc(prepared("INSERT INTO docs (restaurant_id, kind, doc_id, data) VALUES ('R1', 'order', ?, ?)")),
          m_queued(prepared("INSERT INTO outbox (id, restaurant_id, kind, doc_id, op, data, created_at) VALUES (?, 'R1', 'order', ?, 'save', ?, ?)"))
    {
    }
    // Document and outbox row share one transaction, so a save costs a single commit. IMMEDIATE
    // takes the write lock at the start instead of at the first INSERT.
    void write(const std::string &id)
    {
        m_database.exec("BEGIN IMMEDIATE");
        // SQLite refuses to bind to a statement that has run and was not reset, so from the second
        // write on the binds would fail without this.
        m_doc.reset();
        m_doc.bind(1, id);
        m_doc.bind(2, bill);
        m_doc.exec();
        m_queued.reset();
        m_queued.bind(1, id);
        m_queued.bind(2, id);
        m_queued.bind(3, bill);
        m_queued.bind(4, ++m_at);
        m_queued.exec();
        m_database.exec("COMMIT");
    }
    size_t scan()
    {
        SQLite::Statement all(m_database, "SELECT doc_id, data FROM docs WHERE restaurant_id = 'R1' AND kind = 'order'");
        size_t bytes = 0;
        // Copies both columns out as strings but parses nothing, so what decodeAll needs for JSON
        // shows up in the comparison.
        while (all.executeStep())
            bytes += std::string(all.getColumn(0).getText()).size() + std::string(all.getColumn(1).getText()).size();
        return bytes;
    }

private:
    SQLite::Statement prepared(const char *sql)
    {
        // Has to run before the statements are used, and the constructor's initializers call this
        // before its body could. The journal mode stays with the file, but synchronous holds for
        // this connection only and has to be set on each new one.
        m_database.exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
        return {m_database, sql};
    }
    // Must stay above the statements: members are initialized in this order, so prepared() finds
    // an open database, and they are destroyed in reverse, so the statements go before their
    // connection.
    SQLite::Database m_database;
    SQLite::Statement m_doc, m_queued;
    int64_t m_at = 0;
};

std::string newId() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString(); }

void save(AppDatabase &db)
{
    // The id is drawn once, outside the work, and serves as document id, outbox id and the outbox
    // row's reference to the document. Bare::write uses its id the same way.
    const auto work = [id = QString::fromStdString(newId())](Tx &tx) {
        putDoc(tx, "R1", "order", id, bill);
        addToOutbox(tx, {.id = id, .restaurantId = "R1", .kind = "order", .docId = id, .op = "save", .data = bill, .createdAt = 1});
    };
    waitFor(db.transaction(work));
}

// Every document decoded: what a report or a list does before it looks at anything.
size_t decodeAll(Tx &tx)
{
    // A factory: each call makes a decoder with a JsonReader of its own, which then serves
    // document after document instead of being built anew for each.
    const auto decoder = [] {
        return [reader = std::make_unique<JsonReader>()](const DocView &doc) { return wholeAt(reader->readObject(doc.data), "tt"); };
    };
    return decodedDocs<qint64>([&](const auto &use) { eachDocOfKind(tx, "R1", "order", use); }, decoder).size();
}

// Puts all documents into one transaction, with seq running from 1 to the number asked for. It
// adds no outbox rows, so nothing of this counts as waiting for the server.
void fill(AppDatabase &db, int documents)
{
    const auto work = [documents](Tx &tx) {
        for (int i = 0; i < documents; ++i)
            putDoc(tx, "R1", "order", QString::fromStdString(newId()), bill, {.seq = i + 1});
    };
    waitFor(db.transaction(work));
}

}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const QTemporaryDir folder(QDir::currentPath() + "/bench-XXXXXX");   // on the disk, not in memory
    {
        AppDatabase db(folder.filePath("ours")), other(folder.filePath("bare"));
        fill(db, 1);
        fill(other, 1);
        // Leaves the file to Bare alone. The awaited fill before it has made sure that the tables
        // are there.
        other.close();
        Bare bare(folder.filePath("bare"));
        compare("a document with its outbox row, awaited", 1.2, 600, [&] { save(db); }, [&] { bare.write(newId()); });
    }
    AppDatabase db(folder.filePath("full"));
    fill(db, 100'000);
    // Opened beside db on the same file, so both sides read the very same 100,000 rows.
    Bare bare(folder.filePath("full"));
    compare("reading and decoding 100,000 documents", 3, 7, [&] { waitFor(db.report(&decodeAll)); }, [&] { bare.scan(); });

    AppDatabase young(folder.filePath("young"));
    const auto countWaiting = [](AppDatabase &db) {
        const auto work = [](Tx &tx) { return unsyncedCount(tx, "R1") + qint64(unpostedBills(tx, "R1").size()); };
        waitFor(db.report(work));
    };
    // Both now have 500 outbox rows, but 100,500 documents stand against 500. A count that went
    // through the documents instead of what waits would show here.
    for (AppDatabase *each : {&db, &young})
        for (int i = 0; i < 500; ++i)
            save(*each);
    compare("what waits for the server, after 100,000 bills or none", 1.5, 100, [&] { countWaiting(db); }, [&] { countWaiting(young); });

    // Nearly as full as db, which has 100,500 documents by now, so the size of the file can't
    // explain a difference; the running read can.
    AppDatabase quiet(folder.filePath("quiet"));
    fill(quiet, 100'000);
    bool stop = false;
    // Has no captures on purpose: a coroutine outlives the call that starts it, and captures would
    // stay behind in the lambda. The parameters are kept with the coroutine, but as references, so
    // db and stop have to outlive it.
    const auto readOn = [](AppDatabase &db, bool &stop) -> Task<> {
        while (!stop)
            co_await db.report(&decodeAll);
    };
    launch("reader", readOn(db, stop));
    compare("a write while such a read runs, against one alone", 1.5, 300, [&] { save(db); }, [&] { save(quiet); });
    stop = true;
}
