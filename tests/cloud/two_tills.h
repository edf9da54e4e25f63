/*
 * Runs tills against one test server and checks that they all end up with the same records. Each
 * BillingTill puts a wire of its own between its device and the server, so one can lose its line
 * while the others keep theirs. Its helpers read the till's own database inside device.run, or
 * wait until a repository has made a change. TwoTills signs in two of them as the same owner.
 * After a test has acted, expectAgreement syncs every till until nothing is pending, compares the
 * databases with the server's and then checks the books. Time has to move through pass, because
 * the server's side and each device keep their own clocks.
 */
#pragma once
// Tills that bill, each on a network of its own, and whether they and their cloud account end up with the same.
#include "cloud/cloud_test.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/sight.h"
#include "features/billing/billing_test.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/deliveries.h"
#include "features/lan/shared_changes.h"
#include "features/orders/orders_repository.h"
#include "features/orders/peer_changes.h"
#include "features/selling/billing_service.h"
#include "features/tables/running_tables.h"
#include "support/device.h"
#include "support/wait.h"
#include "support/wire.h"
#include <random>

inline const QString cafeId = QStringLiteral("26K3M9XQ7T");

struct BillingTill {
    BillingTill(const QUrl &server, const AuthTokens &tokens, const Actor &actor, const QString &databaseFile = {})
        : wire(server), device(wire.url(), databaseFile), actor(actor)
    {
        // Waits until the tokens are stored, so that the first sync is already signed in.
        waitFor(device.get<TokenStore>()->write(tokens));
        QObject::connect(orders.get(), &OrdersRepository::refused, [this](const QString &message) { refused << message; });
        QObject::connect(orders.get(), &OrdersRepository::billedTwice, [this](const QString &message) { twice << message; });
        QObject::connect(data.get(), &RestaurantDataRepository::refused, [this](const QString &message) { refused << message; });
    }

    // Both stores get their turn even when the first one fails. False means that at least one
    // threw an AppException; any other exception goes on to the test.
    bool trySync()
    {
        bool isWhole = true;
        for (SyncedStore *store : {static_cast<SyncedStore *>(data.get()), static_cast<SyncedStore *>(orders.get())}) {
            try {
                waitFor(store->sync(cafeId));
            } catch (const AppException &) {
                isWhole = false;
            }
        }
        return isWhole;
    }
    Desk desk() { return {restaurant, actor, *device.get<Clock>()}; }
    // Reads the till's own database, so it tells what this till believes. A running table whose
    // order has no number yet counts as free too.
    std::optional<SeenTable> seen(const QString &table)   // nothing when it is free
    {
        const auto state = device.run([&](Tx &tx) { return runningTables(tx, cafeId); }).value(table);
        const auto *running = std::get_if<RunningTable>(&state);
        return running && running->order.no ? std::optional(SeenTable{table, table, running->order}) : std::nullopt;
    }
    std::optional<Bill> bill(const QString &id) { return device.run([&](Tx &tx) { return storedBill(tx, cafeId, id); }); }
    // Draws from the front of the list: of 20 bills with last = 8 the index runs from 0 to 7, of 3
    // bills from 0 to 2. An empty day draws no random number.
    std::optional<Bill> anyBill(std::mt19937 &random, qsizetype last = 8)    // of the last ones today
    {
        const QList<Bill> bills = device.run([this](Tx &tx) { return billsOfDay(tx, cafeId, desk().today); });
        return bills.isEmpty() ? std::nullopt : std::optional(bills[qsizetype(random() % size_t(std::min(bills.size(), last)))]);
    }
    Deliveries deliveries() { return device.run([](Tx &tx) { return deliveriesNow(tx, cafeId); }); }
    // An account that this till does not know reads as the balance of a fresh MoneyAccount instead
    // of failing.
    qint64 balance(const QString &account) { return device.run([&](Tx &tx) { return recordWith<MoneyAccount>(tx, cafeId, account).value_or(MoneyAccount()).balance; }); }
    // Over the local network: what it has not told yet, some at a time, and what others tell it.
    std::vector<LanItem> news(Offered &told) { return device.run([&](Tx &tx) { return nextToOffer(tx, cafeId, told); }); }
    // Notices and order items go in within one run, the restaurant's data afterwards through its
    // repository.
    void hear(const std::vector<LanItem> &items)
    {
        device.run([&](Tx &tx) {
            keepNotices(tx, cafeId, items);
            takeOrderItems(tx, cafeId, items);
        });
        waitFor(data->applyLan(cafeId, items));
    }
    Bill save(const BillContent &content, const SaveOptions &options = {}) { return waitFor(billing->save(restaurant, menu, content, actor, options)); }
    qint64 sendKot(const QString &table, const QList<BillLine> &lines) { return waitFor(billing->sendKot(restaurant, table, lines, actor)); }

    // The order of these members matters: the device is built on the wire's address, and the
    // repositories further down come out of the device.
    Wire wire;
    Device device;
    Actor actor;
    Restaurant restaurant{.id = cafeId, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    Menu menu = cafeMenu();
    std::shared_ptr<OrdersRepository> orders = device.get<OrdersRepository>();
    std::shared_ptr<RestaurantDataRepository> data = device.get<RestaurantDataRepository>();
    std::shared_ptr<BillingService> billing = device.get<BillingService>();
    QStringList refused, twice;              // what the person hears: of the server, and of tables with two bills
};

inline qint64 totalOf(const QList<BillLine> &lines) { return computeTotals(lines, {}).total; }
// Pays exactly the total of the bare lines in one payment. Whoever changes the lines afterwards
// has to change the amount as well.
inline BillContent paid(const QList<BillLine> &lines, const QString &account = "cash") { return {.lines = lines, .payments = {{account, totalOf(lines)}}}; }

struct TwoTills : CloudTest {
    const QString owner = addOwner(cafeId, "919000000001");
    const Actor asha{owner, "Asha"};
    // signIn runs once for each till, so they do not share a pair of tokens. The owner has to be
    // declared before them, because it is used here.
    BillingTill counter{server.url(), signIn(owner), asha}, tablet{server.url(), signIn(owner), asha};

    // Only the counter makes these records. The agreement at the end carries them to the tablet,
    // so each test starts from equal databases.
    void SetUp() override
    {
        waitFor(counter.data->change(cafeId, saveItem, InventoryItem{.id = "milk", .name = "Milk", .unit = "l"}, 100));
        waitFor(counter.data->change(cafeId, saveCustomer, Customer{.id = "asha", .name = "Asha"}, 0));
        expectAgreement();
    }
    // Moves only the counter and the tablet besides the shared clock. Further tills have to be
    // moved by the test that owns them.
    void pass(qint64 milliseconds)
    {
        now += milliseconds;
        for (BillingTill *till : {&counter, &tablet})
            till->device.now += milliseconds;
    }
    std::string complaints() { return (counter.refused + tablet.refused + counter.twice + tablet.twice).join("; ").toStdString(); }
    // The books are checked last, because the syncs before may still bring the server changes.
    void expectAgreement(const std::vector<BillingTill *> &others = {})
    {
        expectSameEverywhere(others);
        EXPECT_EQ(server.store.transaction([](Tx &tx) { return mistakesInBooks(tx, cafeId); }), "");
    }
    void expectSameEverywhere(const std::vector<BillingTill *> &others = {})
    {
        std::vector<BillingTill *> tills{&counter, &tablet};
        tills.insert(tills.end(), others.begin(), others.end());
        // One round is not enough: the counter syncs before the tablet has sent its changes, and
        // reads them only in the second. The third leaves room for what that reading sets off. A
        // failed sync leaves this function only, so the caller carries on.
        for (int round = 0; round < 3; ++round)
            for (BillingTill *till : tills)
                do   // one sync sends only so much
                    ASSERT_TRUE(till->trySync());
                while (till->device.run(&pendingChangeCount) > 0);
        // Read after all rounds, since each till that sends changes the server's content.
        const std::string truth = server.store.transaction(&everythingIn);
        for (BillingTill *till : tills) {
            // The role comes from the server, not from the till. Someone who only delivers is not
            // compared by the whole database, only by deliveries.
            const auto theirs = server.store.transaction([till](Tx &tx) { return cloud::restaurantOf(tx, till->actor.id, cafeId); });
            if (cloud::onlyDelivers(theirs.value()))
                expectOwnDeliveries(*till);
            else
                EXPECT_EQ(till->device.run(&everythingIn), truth);
        }
    }
    // As the counter has them, but for the codes that their customers tell at the door.
    void expectOwnDeliveries(BillingTill &rider)
    {
        const Deliveries all = counter.deliveries(), own = rider.deliveries();
        for (Delivery delivery : all.all()) {
            // Works on a copy. A delivery with a code loses it and gets hidesCode = true; one
            // without a code gets false.
            delivery.hidesCode = std::exchange(delivery.handoverCode, {}).has_value();
            const Delivery *shown = own.find(delivery.id);
            // A delivery of the rider's own that is missing on the phone fails here, as nothing is
            // compared with the delivery. One of somebody else's may be missing, but if it is
            // shown it has to match.
            if (shown || delivery.isMine(rider.actor.id))
                EXPECT_EQ(shown ? std::optional(*shown) : std::nullopt, delivery) << delivery.label().toStdString();
        }
    }
};
