// What the cashier waits for when a counter bill is saved, against bare SQLite that writes the same rows.
#include "bench/compare.h"
#include "core/async/async.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "features/billing/bill_math.h"
#include "features/billing/billing_service.h"
#include <QCoreApplication>
#include <QTemporaryDir>

namespace {

const QStringList stockItems{"RICE", "MILK", "GHEE", "ONION"};

Menu menuOfTen()
{
    Menu menu;
    for (int i = 0; i < 10; ++i)
        menu.dishes.add({.id = "D" + QString::number(i), .name = "Paneer butter masala", .categoryId = "C1", .price = 24000,
                         .links = {{stockItems[i % 4], 0.2}, {stockItems[(i + 1) % 4], 0.05}}});
    return menu;
}

BillContent tenLines(const Menu &menu)
{
    BillContent content;
    for (const Dish &dish : menu.dishes.all())
        content.lines.append({.id = 'L' + dish.id, .dishId = dish.id, .name = dish.name, .qty = 2, .price = dish.price, .taxRate = 5});
    content.payments = {{"cash", computeTotals(content.lines, {}).total}};
    return content;
}

class Till {
public:
    template <class F>
    auto run(F work) { return waitFor(m_providers.get<AppDatabase>()->transaction(work)); }

    explicit Till(const QString &file)
    {
        m_providers.use(std::make_shared<AppDatabase>(file));
        m_providers.use<SecureStore>(std::make_shared<MemorySecureStore>());
        const auto open = [](Tx &tx) {
            setValue(tx, "orders.series.R1", R"({"l":"A","n":0})");
            for (const QString &id : stockItems)
                saveItem(tx, {}, "R1", {.id = id, .name = id, .unit = "kg"}, 100'000);
        };
        run(open);
        m_billing = m_providers.get<BillingService>();
    }
    Bill save()
    {
        const Restaurant restaurant{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
        return waitFor(m_billing->save(restaurant, m_menu, m_content, {"U1", "Asha"}, {.takesKot = true}));
    }

private:
    Providers m_providers;
    std::shared_ptr<BillingService> m_billing;
    const Menu m_menu = menuOfTen();
    const BillContent m_content = tenLines(m_menu);
};

// All that one save has written.
struct Rows {
    std::vector<DocRow> docs;
    std::vector<OutboxRow> queued = {};
    std::vector<std::pair<QString, QString>> values = {};
};

Rows rowsOf(Tx &tx, const Bill &bill)
{
    Rows rows{.docs = {*getDoc(tx, "R1", "order", bill.id), *getDoc(tx, "R1", "acc", "cash")}};
    for (const QString &id : stockItems)
        rows.docs.push_back(*getDoc(tx, "R1", "inv", id));
    rows.queued = pendingChangesOf(tx, "R1", {"order", "money", "stock"});
    tx.run("DELETE FROM outbox");
    for (const QString key : {"orders.series.R1", "orders.tok.R1", "orders.kot.R1"})
        rows.values.emplace_back(key, *getValue(tx, key));
    return rows;
}

class Bare {
public:
    explicit Bare(const QString &file) : m_database(file.toStdString(), SQLite::OPEN_READWRITE), m_tx(m_database)
    {
        m_database.exec("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL");
    }
    void write(const Rows &rows)
    {
        m_tx.run("BEGIN IMMEDIATE");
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
        Till model(folder.filePath("bare"));
        model.run([](Tx &tx) { tx.run("DELETE FROM outbox"); });
        for (int i = 0; i < bills; ++i) {
            const Bill bill = model.save();
            recorded.push_back(model.run([&bill](Tx &tx) { return rowsOf(tx, bill); }));
        }
        model.run([](Tx &tx) { tx.run("DELETE FROM docs"); });
    }
    Till till(folder.filePath("ours"));
    Bare bare(folder.filePath("bare"));
    size_t next = 0;
    compare("saving a counter bill of 10 lines", 1.3, bills, [&] { till.save(); }, [&] { bare.write(recorded[next++]); });
}
