/*
 * Checks the till's local database on real files. Work is handed to AppDatabase as a function of a
 * Tx, and waitFor gives its result or throws its failure. Documents, the outbox of changes that
 * wait for the server, and key values share one file, so a transaction changes them together or
 * not at all. Live values run their query again after a commit that touched their topics. The
 * later tests open old, damaged, moved and missing files, close the database under load, and kill
 * a process that writes.
 */
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/db/decode.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/db/restaurants.h"
#include "core/json/json.h"
#include "support/child.h"
#include "support/wait.h"
#include <QDir>
#include <QFile>
#include <QTemporaryDir>
#include <gtest/gtest.h>

namespace {

// The order of the members matters: each is made from the one before it, and the database is gone
// before its folder is removed.
struct Database : ::testing::Test {
    QTemporaryDir dir;
    QString file = dir.filePath("tillora.sqlite");
    AppDatabase db{file};

    static OutboxRow change(const QString &id, const QString &restaurant, qint64 at, const QString &kind = "order")
    {
        return {.id = id, .restaurantId = restaurant, .kind = kind, .docId = id, .op = "patch", .data = "{}", .createdAt = at};
    }
};

std::vector<DocRow> ordersOfR1(Tx &tx) { return docsOfKind(tx, "R1", "order"); }

}

TEST_F(Database, KeepsWhatAWriteLeavesOut)
{
    const auto work = [](Tx &tx) {
        putDoc(tx, "R1", "order", "a", "{}");
        const DocRow fresh = getDoc(tx, "R1", "order", "a").value();
        EXPECT_EQ(fresh, (DocRow{.restaurantId = "R1", .kind = "order", .docId = "a", .data = "{}"}));
        // Sets all fields, so that the next write shows which ones stay. That one names only seq,
        // and its 0 counts as a value: v, day and deleted are kept, seq becomes 0.
        putDoc(tx, "R1", "order", "a", "1", {.v = 3, .seq = 4, .day = 20260501, .deleted = true});
        putDoc(tx, "R1", "order", "a", "2", {.seq = 0});
        return getDoc(tx, "R1", "order", "a").value();
    };
    EXPECT_EQ(waitFor(db.transaction(work)),
              (DocRow{.restaurantId = "R1", .kind = "order", .docId = "a", .v = 3, .seq = 0, .day = 20260501, .data = "2", .deleted = true}));
}

TEST_F(Database, DecodesLongListsInOrderWithoutTheBadOnes)
{
    const auto work = [](Tx &tx) {
        // Documents 7, 1007 and 2007 are broken JSON, which leaves 2997 of 3000. The ids start at
        // 10000, so that their order as text is also their order as numbers.
        for (int i = 0; i < 3000; ++i)
            putDoc(tx, "R1", "order", QString::number(10000 + i), i % 1000 == 7 ? "{" : "{\"n\":" + std::to_string(i) + ",\"no\":\"" + std::string(500, 'x') + "\"}");
        const auto decoder = [] {
            // Each decoder that is made owns a reader of its own.
            return [reader = std::make_unique<JsonReader>()](const DocView &doc) { return wholeAt(reader->readObject(doc.data), "n"); };
        };
        return decodedDocs<qint64>([&](const auto &use) { eachDocOfKind(tx, "R1", "order", use); }, decoder);
    };
    const std::vector<qint64> numbers = waitFor(db.transaction(work));
    EXPECT_EQ(numbers.size(), 2997u);
    EXPECT_TRUE(std::ranges::is_sorted(numbers));
}

TEST_F(Database, QueuesChangesInOrderWhateverTheClockSays)
{
    const auto work = [](Tx &tx) {
        std::vector<qint64> stamps;
        // Within a restaurant a change gets a later stamp than the one before it: the second 1000
        // becomes 1001, and 999 becomes 1002. R2 has its own order, so its 500 stays.
        for (const auto &[id, restaurant, at] : {std::tuple("a", "R1", 1000), {"b", "R1", 1000}, {"c", "R1", 999}, {"d", "R2", 500}})
            stamps.push_back(addToOutbox(tx, change(id, restaurant, at)).createdAt);
        return stamps;
    };
    EXPECT_EQ(waitFor(db.transaction(work)), (std::vector<qint64>{1000, 1001, 1002, 500}));
}

TEST_F(Database, CountsAnUnsyncedBillOnce)
{
    const auto work = [](Tx &tx) {
        std::vector<qint64> counts;
        const auto count = [&] { counts.push_back(unsyncedCount(tx, "R1")); };
        // A document with seq 0 counts as unsynced even without an outbox row, and with one it
        // still counts once. Only when the row is gone and seq is 9 does the count fall to 0.
        putDoc(tx, "R1", "order", "a", "{}");
        count();
        addToOutbox(tx, change("a", "R1", 1));
        count();
        removeFromOutbox(tx, {"a"});
        count();
        putDoc(tx, "R1", "order", "a", "{}", {.seq = 9});
        count();
        return counts;
    };
    EXPECT_EQ(waitFor(db.transaction(work)), (std::vector<qint64>{1, 1, 1, 0}));
}

TEST_F(Database, AFailureUndoesEverythingAndAnAttemptOnlyItself)
{
    // The second row has the id of the first, which the table refuses. The whole transaction is
    // undone with it, so the document "lost" is missing from the rows read at the end.
    const auto twice = [](Tx &tx) {
        putDoc(tx, "R1", "order", "lost", "{}");
        addToOutbox(tx, change("same", "R1", 1));
        addToOutbox(tx, change("same", "R1", 2));
    };
    EXPECT_THROW(waitFor(db.transaction(twice)), SQLite::Exception);
    const auto partly = [](Tx &tx) {
        putDoc(tx, "R1", "order", "kept", "{}");
        try {
            // Only what was written within the attempt is undone. The exception still comes out of
            // it, and as it is caught here, the transaction goes on and is committed.
            tx.attempt([&] {
                putDoc(tx, "R1", "order", "undone", "{}");
                throw ValidationException("refused");
            });
        } catch (const ValidationException &) {
        }
        return tx.attempt([&] { return 7; });
    };
    EXPECT_EQ(waitFor(db.transaction(partly)), 7);
    const auto rows = waitFor(db.read(&ordersOfR1));
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows.front().docId, "kept");
}

TEST_F(Database, LiveValuesAreToldOnceAfterTheCommitAndOnlyOfWhatTheyRead)
{
    const auto orders = db.watch({docsTopic("R1", "order")}, &ordersOfR1);
    const auto menu = db.watch({docsTopic("R1", "menu")}, [](Tx &) { return 1; });
    int ordersTold = 0, menuTold = 0;
    QObject::connect(orders.get(), &LiveBase::changed, [&] { ++ordersTold; });
    QObject::connect(menu.get(), &LiveBase::changed, [&] { ++menuTold; });
    // Each live value is told once of its first result, so the counts start at 1.
    ASSERT_TRUE(spinUntil([&] { return ordersTold == 1 && menuTold == 1; }));
    const auto three = [](Tx &tx) {
        for (const char *id : {"a", "b", "c"})
            putDoc(tx, "R1", "order", id, "{}");
    };
    // Three writes in one transaction give one message, and it comes after the commit. The menu
    // has not been touched and hears nothing.
    waitFor(db.transaction(three));
    ASSERT_TRUE(spinUntil([&] { return orders->value().size() == 3; }));
    EXPECT_EQ(ordersTold, 2);
    EXPECT_EQ(menuTold, 1);
    // The wipe is told to everybody who watches, even to the menu, which had no rows.
    waitFor(db.transaction(&wipeAccountData));
    EXPECT_TRUE(spinUntil([&] { return ordersTold == 3 && menuTold == 2; }));
}

TEST_F(Database, ALiveQueryRemembersWhatItHasRead)
{
    // The count lives in the lambda itself. It reaches 2 only if the same function object is run
    // again and not a fresh copy of it.
    const auto runs = db.watch({docsTopic("R1", "order")}, [count = 0](Tx &) mutable { return ++count; });
    ASSERT_TRUE(spinUntil([&] { return runs->isReady(); }));
    waitFor(db.transaction([](Tx &tx) { putDoc(tx, "R1", "order", "a", "{}"); }));
    EXPECT_TRUE(spinUntil([&] { return runs->value() == 2; }));
}

TEST_F(Database, WipeKeepsOnlyTheDevicesOwnKeys)
{
    const auto work = [](Tx &tx) {
        // Four of these stay: the installation's id, the theme, the bill series and the checkout.
        // The window's place, the clock's offset, the sequence and the cart go with the account.
        const auto keys = {"install.id", "theme.mode", "win.bounds", "clock.offsetMs", "orders.series.R1", "orders.seq.R1", "shop.checkout", "shop.cart"};
        for (const char *key : keys)
            setValue(tx, key, "x");
        putDoc(tx, "R1", "order", "a", "{}");
        addToOutbox(tx, change("a", "R1", 1));
        replaceRestaurants(tx, {{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .v = 1, .settings = "{}"}});
        wipeAccountData(tx);
        EXPECT_EQ(installId(tx), "x");
        QStringList left;
        for (const char *key : keys)
            if (getValue(tx, key))
                left << key;
        // The last entry adds up the queued changes, restaurants and orders that are left, so "0"
        // means that all three are empty.
        return left + QStringList{QString::number(pendingChangeCount(tx) + qint64(allRestaurants(tx).size() + ordersOfR1(tx).size()))};
    };
    EXPECT_EQ(waitFor(db.transaction(work)), (QStringList{"install.id", "theme.mode", "orders.series.R1", "shop.checkout", "0"}));
}

TEST_F(Database, ACopyOnAnotherComputerBecomesATillOfItsOwn)
{
    struct Till { QString id; bool hasSeries, hosts, isTold; int waiting; };
    // Does what a start on the given computer does, and reports what the till still has
    // afterwards.
    const auto on = [this](const QByteArray &computer) {
        return waitFor(db.transaction([computer](Tx &tx) {
            settleOn(tx, computer);
            return Till{installId(tx), getValue(tx, "orders.series.R1").has_value(), getValue(tx, "lan.host.R1").has_value(), getValue(tx, movedKey).has_value(),
                        int(pendingChangeCount(tx))};
        }));
    };
    const QString first = waitFor(db.transaction([](Tx &tx) {
        setValue(tx, "install.computer", std::nullopt);      // as in a file of before
        setValue(tx, "orders.series.R1", "B");
        setValue(tx, "lan.host.R1", "1");
        addToOutbox(tx, change("a", "R1", 1));
        return installId(tx);
    }));
    // The file names no computer yet, so the first one is taken for its own. An empty name, from a
    // computer that can't be told, changes nothing, and "old" is still at home after it.
    for (const char *computer : {"old", "", "old"}) {
        const Till till = on(computer);
        EXPECT_TRUE(till.id == first && till.hasSeries && till.hosts && !till.isTold) << computer;
    }
    waitFor(db.transaction(&wipeAccountData));               // the next person's till is no less a copy
    waitFor(db.transaction([](Tx &tx) {
        setValue(tx, "lan.host.R1", "1");
        addToOutbox(tx, change("a", "R1", 1));
    }));
    // On another computer the id is new and the series and the hosting are gone, so that two tills
    // don't go on with the same ones. The change that waits in the outbox is kept.
    const Till copy = on("new");
    EXPECT_TRUE(copy.id != first && !copy.hasSeries && !copy.hosts && copy.isTold);
    EXPECT_EQ(copy.waiting, 1);
    // The copy has settled by now: a further start there must not make yet another id.
    EXPECT_EQ(on("new").id, copy.id);
}

TEST_F(Database, AnInstallationHasOneIdForGood)
{
    // Before any transaction has stored an id, a read still gets one. It is only checked for not
    // being empty, not for being the one that is stored next.
    EXPECT_FALSE(waitFor(db.read(&installId)).isEmpty()) << "a live value may ask first";
    const QString id = waitFor(db.transaction(&installId));
    EXPECT_EQ(id.size(), 36);
    EXPECT_EQ(waitFor(db.transaction(&installId)), id);
}

TEST_F(Database, UpgradesEarlierFilesAndLeavesLaterOnesAlone)
{
    struct Case { const char *name, *sql; int versionAfter; bool keepsBills; };
    const char *versionOne = "CREATE TABLE restaurants (id TEXT NOT NULL PRIMARY KEY, name TEXT NOT NULL, country TEXT NOT NULL, state TEXT, role TEXT NOT NULL, v INTEGER NOT NULL, settings TEXT NOT NULL, sort_order INTEGER NOT NULL);"
        "CREATE TABLE docs (restaurant_id TEXT NOT NULL, kind TEXT NOT NULL, doc_id TEXT NOT NULL, v INTEGER NOT NULL DEFAULT 0, seq INTEGER NOT NULL DEFAULT 0, data TEXT NOT NULL, deleted INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (restaurant_id, kind, doc_id));"
        "CREATE TABLE outbox (id TEXT NOT NULL PRIMARY KEY, restaurant_id TEXT NOT NULL, kind TEXT NOT NULL, doc_id TEXT NOT NULL, op TEXT NOT NULL, data TEXT NOT NULL, created_at INTEGER NOT NULL, attempts INTEGER NOT NULL DEFAULT 0);"
        "INSERT INTO docs (restaurant_id, kind, doc_id, data) VALUES ('R1', 'order', 'old', '{}');";
    const std::string keyValues = "CREATE TABLE key_values (key TEXT NOT NULL PRIMARY KEY, value TEXT NOT NULL);";
    const std::string one = versionOne + keyValues + "PRAGMA user_version = 1;";
    // An upgrade that was broken off: the column is there already, but the version still says 1.
    // Adding it a second time would fail.
    const std::string halfDone = versionOne + keyValues + "ALTER TABLE docs ADD COLUMN day INTEGER NOT NULL DEFAULT 0; PRAGMA user_version = 1;";
    const std::string newer = versionOne + keyValues + "ALTER TABLE docs ADD COLUMN day INTEGER NOT NULL DEFAULT 0; ALTER TABLE restaurants ADD COLUMN perms TEXT; PRAGMA user_version = 7;";
    // Has a version that is known but no key_values table, so its contents are given up and built
    // anew. The view has quotes in its name, which must not stop that.
    const std::string foreign = versionOne + std::string("CREATE VIEW \"a \"\"view\"\"\" AS SELECT 1; PRAGMA user_version = 2;");
    for (const Case &c : {Case{"one", one.c_str(), 3, true}, {"half done", halfDone.c_str(), 3, true}, {"newer", newer.c_str(), 7, true}, {"foreign", foreign.c_str(), 3, false}}) {
        SCOPED_TRACE(c.name);
        const QString path = dir.filePath(c.name);
        // This connection closes at the end of the statement, before the AppDatabase opens the
        // file.
        SQLite::Database(path.toStdString(), SQLite::OPEN_READWRITE | SQLite::OPEN_CREATE).exec(c.sql);
        AppDatabase upgraded(path);
        const auto look = [](Tx &tx) {
            setValue(tx, "works", "yes");
            replaceRestaurants(tx, {{.id = "R1", .name = "n", .country = "IN", .role = "owner", .perms = "[]", .v = 1, .settings = "{}"}});
            // The old bill has no day of its own and is found under the default, 0.
            return docsOfDay(tx, "R1", 0).size();
        };
        EXPECT_EQ(waitFor(upgraded.transaction(look)), c.keepsBills ? 1u : 0u);
        upgraded.close();
        EXPECT_EQ(int(SQLite::Database(path.toStdString()).execAndGet("PRAGMA user_version")), c.versionAfter);
    }
}

TEST_F(Database, SaysInPlainWordsWhatIsWrongWithTheFile)
{
    const auto write = [](Tx &tx) { setValue(tx, "a", "b"); };
    const QString damaged = dir.filePath("damaged");
    QFile out(damaged);
    // 8192 times x is no SQLite file. The last line of the test checks that the attempts to open
    // it have left every byte in place.
    ASSERT_TRUE(out.open(QFile::WriteOnly) && out.write(QByteArray(8192, 'x')) > 0);
    out.close();
    for (const auto &[path, words] : {std::pair(damaged, "damaged"), {dir.filePath("none/tillora.sqlite"), "can't open"}}) {
        AppDatabase broken(path);
        try {
            // The failure shows only here, when the database is used, and not when the object is
            // made.
            waitFor(broken.transaction(write));
            ADD_FAILURE() << "no failure for " << path.toStdString();
        } catch (const StorageException &e) {
            EXPECT_TRUE(e.message.contains(words)) << e.what();
        }
    }
    EXPECT_TRUE(out.open(QFile::ReadOnly) && out.readAll() == QByteArray(8192, 'x'));
}

TEST_F(Database, SavesNothingIntoAFileThatIsNoLongerThere)
{
    // Counts up by one, so that the value tells how many writes have really been saved.
    const auto write = [](Tx &tx) { setValue(tx, "a", QString::number(getValue(tx, "a").value_or("0").toInt() + 1)); };
    const auto read = [](Tx &tx) { return getValue(tx, "a").value_or("0"); };
    waitFor(db.transaction(write));
    // The write-ahead log and the shared memory file lie beside the database and need the same
    // narrow permissions.
    for (const char *part : {"", "-wal", "-shm"})
        EXPECT_FALSE(QFile(file + part).permissions() & (QFile::ReadGroup | QFile::ReadOther)) << part;
    // SQLite would go on writing into the open file under its new name. The till would find
    // nothing at the old path later, so the write has to fail.
    ASSERT_TRUE(QFile::rename(file, dir.filePath("elsewhere")));
    try {
        waitFor(db.transaction(write));
        ADD_FAILURE() << "it said that it was saved";
    } catch (const StorageException &e) {
        EXPECT_TRUE(e.message.contains("moved or deleted") && e.message.endsWith(file + '.')) << e.what();
    }
    // The refused write has left no trace: the value is still 1, and it becomes 2 once the file is
    // back.
    EXPECT_EQ(waitFor(db.transaction(read)), "1");
    ASSERT_TRUE(QFile::rename(dir.filePath("elsewhere"), file));
    waitFor(db.transaction(write));
    EXPECT_EQ(waitFor(db.read(read)), "2");
    ASSERT_TRUE(QFile::remove(file));
    EXPECT_THROW(waitFor(db.transaction(write)), StorageException);
}

TEST_F(Database, WorksAsSoonAsItsFileCanBeOpened)
{
    const auto write = [](Tx &tx) { setValue(tx, "a", "b"); };
    AppDatabase early(dir.filePath("later/tillora.sqlite"));
    EXPECT_THROW(waitFor(early.transaction(write)), StorageException);
    QDir().mkdir(dir.filePath("later"));
    // The same object works now: a failed opening is tried again with the next transaction.
    EXPECT_NO_THROW(waitFor(early.transaction(write)));
}

TEST_F(Database, ClosingFinishesAcceptedWorkAndLeavesNobodyWaiting)
{
    int saved = 0, ended = 0;
    const auto write = [](Tx &tx) { setValue(tx, "n", QString::number(getValue(tx, "n").value_or("0").toInt() + 1)); };
    // Writes one after another until the database says that it is closed. Each write counts as
    // saved only after its transaction has ended.
    const auto many = [](AppDatabase &db, auto write, int &saved, int &ended) -> Task<> {
        try {
            for (;;) {
                co_await db.transaction(write);
                ++saved;
            }
        } catch (const SessionOver &) {
            ++ended;
        }
    };
    for (int i = 0; i < 10; ++i)
        launch("writer", many(db, write, saved, ended));
    ASSERT_TRUE(spinUntil([&] { return saved > 20; }));
    // When close returns, all ten writers have been told. The number in the file equals saved, so
    // no write was done without its writer hearing of it, and none was reported that isn't there.
    db.close();
    EXPECT_EQ(ended, 10);
    EXPECT_EQ(int(SQLite::Database(file.toStdString()).execAndGet("SELECT value FROM key_values WHERE key = 'n'")), saved);
}

// Writes documents with their outbox rows for ever and says each on its standard output once it is saved.
static const Child writer("database-writer", [](const QStringList &arguments) {
    AppDatabase db(arguments.at(0));
    // Goes on from the number it is given, so that the ids stay without gaps over all runs.
    for (int n = arguments.at(1).toInt();; ++n) {
        const auto both = [n](Tx &tx) {
            const QString id = QString::number(n);
            putDoc(tx, "R1", "order", id, "{}");
            addToOutbox(tx, {.id = id, .restaurantId = "R1", .kind = "order", .docId = id, .op = "patch", .data = "{}", .createdAt = n});
        };
        waitFor(db.transaction(both));
        printf("%d\n", n);
        // Output to a pipe is held back until a buffer is full. Without this, lines would die with
        // the process and the test would know of fewer saved writes.
        fflush(stdout);
    }
    return 0;
});

TEST_F(Database, AKillAtAnyMomentLosesNothingThatWasReportedSaved)
{
    int next = 0, reported = 0;
    for (int round = 0; round < 200; ++round) {
        QProcess process;
        startChild(process, "database-writer", {file, QString::number(next)});
        // Remainders spread the kills in the same way in every run. Round 1 waits for 1 + 7919 %
        // 13 = 3 lines, and then for 104729 % 3000 = 2729 microseconds.
        const int after = 1 + (round * 7919) % 13;   // lines; then a moment more, so that it dies anywhere in a write
        int lines = 0;
        while (lines < after && process.waitForReadyRead(10000))
            for (; process.canReadLine(); ++lines)
                reported = process.readLine().trimmed().toInt();
        std::this_thread::sleep_for(std::chrono::microseconds((round * 104729) % 3000));
        process.kill();
        process.waitForFinished();
        // Lines that were written before the kill may still be in the pipe, and they count as
        // reported too.
        while (process.canReadLine())
            reported = process.readLine().trimmed().toInt();
        // Opened for writing, as SQLite may have to recover the log that the killed process left.
        SQLite::Database look(file.toStdString(), SQLite::OPEN_READWRITE);
        const int docs = look.execAndGet("SELECT count(*) FROM docs"), queued = look.execAndGet("SELECT count(*) FROM outbox");
        ASSERT_EQ(docs, queued) << "half a change is there after round " << round;
        // The ids start at 0, so a reported 9 means at least 10 documents. One more may be there,
        // saved but killed before it was said, and so the next round goes on from the count and
        // not from reported.
        ASSERT_GE(docs, reported + 1) << "a saved change is gone after round " << round;
        next = docs;
    }
    // Shows that the children did write, since the checks above would also hold for tables that
    // stay empty after the first reports.
    EXPECT_GT(reported, 200);
}
