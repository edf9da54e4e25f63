// Tills of one restaurant and its cloud account end with the same bills, boards and books, whatever happens on the way.
#include "cloud/cloud_test.h"
#include "core/db/key_values.h"
#include "features/billing/billing_service.h"
#include "features/billing/billing_test.h"
#include "features/tables/running_tables.h"
#include "support/device.h"
#include "support/wait.h"
#include "support/wire.h"
#include <random>

namespace {

const QString rid = "26K3M9XQ7T";

// A till whose network can fail.
struct Till {
    Till(const QUrl &server, const AuthTokens &tokens, const Actor &actor, const QString &databaseFile = {})
        : wire(server), device(wire.url(), databaseFile), actor(actor)
    {
        waitFor(device.get<TokenStore>()->write(tokens));
        QObject::connect(orders.get(), &OrdersRepository::refused, [this](const QString &message) { refused << message; });
    }
    bool trySync()
    {
        bool isWhole = true;
        for (SyncedStore *store : {static_cast<SyncedStore *>(data.get()), static_cast<SyncedStore *>(orders.get())}) {
            try {
                waitFor(store->sync(rid));
            } catch (const AppException &) {
                isWhole = false;
            }
        }
        return isWhole;
    }
    Desk desk() { return {restaurant, actor, *device.get<Clock>()}; }
    std::optional<SeenTable> seen(const QString &table)
    {
        const auto state = device.run([&](Tx &tx) { return runningTables(tx, *device.get<Clock>(), rid); }).value(table);
        const auto *running = std::get_if<RunningTable>(&state);
        return running && running->order.no ? std::optional(SeenTable{table, table, running->order}) : std::nullopt;
    }
    std::optional<Bill> bill(const QString &id) { return device.run([&](Tx &tx) { return storedBill(tx, rid, id); }); }

    Wire wire;
    Device device;
    Actor actor;
    Restaurant restaurant{.id = rid, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    Menu menu = cafeMenu();
    std::shared_ptr<OrdersRepository> orders = device.get<OrdersRepository>();
    std::shared_ptr<RestaurantDataRepository> data = device.get<RestaurantDataRepository>();
    std::shared_ptr<BillingService> billing = device.get<BillingService>();
    QStringList refused;
};

qint64 totalOf(const QList<BillLine> &lines)
{
    return computeTotals(lines, {}).total;
}

BillContent paid(const QList<BillLine> &lines, const QString &account = "cash")
{
    return {.lines = lines, .payments = {{account, totalOf(lines)}}};
}

struct CloudOrders : CloudTest {
    const QString owner = addOwner(rid, "919000000001");
    Till counter{server.url(), signIn(owner), {owner, "Asha"}}, tablet{server.url(), signIn(owner), {owner, "Asha"}};

    void SetUp() override
    {
        counter.device.now = tablet.device.now = now;
        waitFor(counter.data->change(rid, saveItem, InventoryItem{.id = "milk", .name = "Milk", .unit = "l"}, 100));
        waitFor(counter.data->change(rid, saveCustomer, Customer{.id = "asha", .name = "Asha"}, 0));
        expectAgreement();
    }
    void pass(qint64 milliseconds)
    {
        now += milliseconds;
        for (Till *till : {&counter, &tablet})
            till->device.now += milliseconds;
    }

    // All bills, boards and records, so that a test can compare them.
    static std::string everythingIn(Tx &tx)
    {
        std::map<QString, std::string> docs;
        tx.each("SELECT kind, doc_id, data FROM docs WHERE kind <> 'menu' AND data <> 'null'", [&](SQLite::Statement &row) {
            docs[textIn(row.getColumn(0)) + '/' + textIn(row.getColumn(1))] = utf8In(row.getColumn(2));
        });
        std::string all;
        for (const auto &[name, data] : docs)
            all += name.toStdString() + ' ' + data + '\n';
        return all;
    }
    void expectAgreement()
    {
        for (int round = 0; round < 3; ++round)
            for (Till *till : {&counter, &tablet})
                do   // one sync sends only so much
                    ASSERT_TRUE(till->trySync());
                while (till->device.run(&pendingChangeCount) > 0);
        const std::string truth = server.store.transaction(&everythingIn);
        for (Till *till : {&counter, &tablet}) {
            EXPECT_EQ(till->device.run(&everythingIn), truth);
            EXPECT_EQ(till->device.run(&pendingChangeCount), 0);
        }
        EXPECT_EQ(server.store.transaction([](Tx &tx) { return mistakesInBooks(tx, rid); }), "");
    }
};

}

TEST_F(CloudOrders, ABillAndATableShowOnTheOtherTill)
{
    const Bill bill = waitFor(counter.billing->save(counter.restaurant, counter.menu, paid({tea(2)}), counter.actor, {.takesKot = true}));
    waitFor(counter.billing->sendKot(counter.restaurant, "T1", {coffee()}, counter.actor));
    expectAgreement();
    EXPECT_EQ(tablet.bill(bill.id)->billedBy, counter.actor);
    EXPECT_FALSE(tablet.bill(bill.id)->pending);
    EXPECT_EQ(tablet.seen("T1")->order.kots.size(), 1);
    EXPECT_EQ(waitFor(tablet.billing->sendKot(tablet.restaurant, "T2", {tea()}, tablet.actor)), 3);
}

// Both tills work on the same few tables and bills at random. The network comes and goes, replies get lost after the server
// has acted on them, and the live channel breaks.
TEST_F(CloudOrders, TillsAgreeWhateverHappens)
{
    std::mt19937 random(20260501);
    const auto upTo = [&random](int most) { return int(random() % unsigned(most)); };
    std::set<std::tuple<const Till *, qint64, qint64>> kots;   // by till and day
    std::set<QString> saved;
    const auto keep = [&](const Till &till, const Bill &bill, bool takesKot = false) {
        saved.insert(bill.id);
        if (takesKot)
            EXPECT_TRUE(kots.insert({&till, bill.businessDay, bill.kotNos.last()}).second) << "KOT " << bill.kotNos.last() << " was there before";
    };
    const auto anyBill = [&](Till &till) -> std::optional<Bill> {
        const QList<Bill> bills = till.device.run([&](Tx &tx) { return billsOfDay(tx, rid, till.desk().today); });
        return bills.isEmpty() ? std::nullopt : std::optional(bills[upTo(int(std::min<qsizetype>(bills.size(), 12)))]);
    };
    const auto work = [&](Till &till) {
        const QString table = "T" + QString::number(1 + upTo(3)), account = upTo(2) ? "cash" : "upi";
        const QList<BillLine> lines{tea(1 + upTo(3)), coffee(1 + upTo(2))};
        const Restaurant &restaurant = till.restaurant;
        const std::optional<SeenTable> seen = till.seen(table);
        const QList<BillLine> onTable = seen ? seen->order.unbilledLines() : QList<BillLine>();
        BillingService &billing = *till.billing;
        switch (upTo(12)) {
        case 0: return keep(till, waitFor(billing.save(restaurant, till.menu, paid(lines, account), till.actor, {.takesKot = true})), true);
        case 1: return keep(till, waitFor(billing.save(restaurant, till.menu, {.lines = lines}, till.actor, {.payLater = true})));
        case 2:
        case 3: {
            const qint64 no = waitFor(billing.sendKot(restaurant, table, lines, till.actor));
            EXPECT_TRUE(kots.insert({&till, till.desk().today, no}).second) << "KOT " << no << " was there before";
            return;
        }
        case 4: return waitFor(billing.hold(restaurant, table, lines, till.actor, ""));
        case 5:
            if (!onTable.isEmpty())
                keep(till, waitFor(billing.billTable(restaurant, till.menu, *seen, {.lines = onTable}, till.actor, true)));
            return;
        case 6:
            if (!onTable.isEmpty())
                keep(till, waitFor(billing.billTable(restaurant, till.menu, *seen, paid(onTable, account), till.actor, false)));
            return;
        case 7:
            if (!onTable.isEmpty())
                keep(till, waitFor(billing.partBill(restaurant, till.menu, *seen, paid({onTable.first()}, account), till.actor)));
            return;
        case 8:
            if (seen)
                waitFor(till.orders->tableCommand(rid, table, {{"op", "move"}, {"to", jsonText("T" + QString::number(1 + upTo(3)))}, {"ro", seen->order.no}}, till.actor));
            return;
        default:
            const auto bill = anyBill(till);
            if (!bill)
                return;
            if (upTo(4) == 0)
                return waitFor(billing.cancel(restaurant, *bill, {}, till.actor, "mistake"));
            if (bill->status == BillStatus::Unpaid)
                return (void)waitFor(billing.settle(restaurant, *bill, {.payments = {{account, bill->total}}, .tableId = bill->tableId}, till.actor));
            const BillCustomer asha{"asha", "Asha"};
            BillContent content = paid(lines, upTo(3) ? account : "credit");
            content.customer = asha;
            waitFor(billing.edit(restaurant, till.menu, *bill, content, till.actor));
        }
    };
    for (Till *till : {&counter, &tablet})
        till->orders->startLive(rid);
    int refusedHere = 0;
    for (int step = 0; step < 1000; ++step) {
        pass(500 + upTo(20'000));
        Till &till = upTo(2) ? counter : tablet;
        try {
            work(till);
        } catch (const ValidationException &) {
            ++refusedHere;
        }
        if (upTo(8) == 0)
            till.wire.set(std::array{Wire::Whole, Wire::Whole, Wire::Cut, Wire::LosesReplies}[size_t(upTo(4))]);
        if (upTo(10) == 0)
            till.trySync();
    }
    for (Till *till : {&counter, &tablet})
        till->wire.set(Wire::Whole);
    expectAgreement();
    for (const QString &id : saved)
        EXPECT_TRUE(counter.bill(id)) << "a bill is lost";
    EXPECT_GT(saved.size(), 200u);
    EXPECT_GT(refusedHere, 5);
    EXPECT_GT(counter.refused.size() + tablet.refused.size(), 20);
}
