// Tills of one restaurant and its cloud account end with the same menu, stock and money, whatever happens on the way.
#include "cloud/cloud_test.h"
#include "cloud/demo/demo.h"
#include "features/billing/bill_models.h"
#include "features/data/menu_commands.h"
#include "features/data/operations.h"
#include "features/data/peer_data.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/data/stock_move.h"
#include "features/inventory/stock_commands.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "support/child.h"
#include "support/device.h"
#include "support/wait.h"
#include <random>

namespace {

const QString rid = "26K3M9XQ7T";
// Faults are set on this path, so they hit the sync requests and leave signing in alone.
const QString syncPath = "/v1/restaurants/*/sync";

// A till that is signed in.
struct Till {
    // A till with a databaseFile can be opened again on the same file, which the test with the
    // killed process needs. What the server turns down is collected in refused, so a test can
    // compare the texts and their order.
    Till(const QUrl &server, const QString &accessToken, const QString &databaseFile = {}) : device(server, databaseFile)
    {
        device.holdTokens(accessToken);
        QObject::connect(data.get(), &RestaurantDataRepository::refused, [this](const QString &message) { refused << message; });
    }
    // Puts rid before the arguments, waits, and hands back what the command returns, such as the
    // id of a new expense. The change then waits in the outbox for a sync.
    template <class... Arguments>
    auto change(Arguments... arguments) { return waitFor(data->change(rid, arguments...)); }
    void sync() { waitFor(data->sync(rid)); }
    // False means that the till got no good answer, not that the server did nothing: with a lost
    // reply the changes may be there already. Exceptions other than AppException still fail the
    // test.
    bool trySync()
    {
        try {
            sync();
            return true;
        } catch (const AppException &) {
            return false;
        }
    }
    // value() throws when there is no such record, so a test stops here instead of comparing with
    // an empty one.
    template <class Record>
    Record record(const QString &id) { return device.run([&](Tx &tx) { return recordWith<Record>(tx, rid, id); }).value(); }
    Expense expense(const QString &id) { return device.run([&](Tx &tx) { return expenseWith(tx, rid, id); }).value(); }

    // Has to stand before data, which is taken from it when the members are made.
    Device device;
    std::shared_ptr<RestaurantDataRepository> data = device.get<RestaurantDataRepository>();
    QStringList refused;
};

struct CloudData : CloudTest {
    const QString owner = addOwner(rid, "919000000001");
    // Both tills belong to one owner but sign in separately, each with its own token. They are
    // made from owner, so that has to stand above them.
    Till counter{server.url(), signIn(owner).accessToken}, tablet{server.url(), signIn(owner).accessToken};

    // All records, so that a test can compare them.
    static std::string recordsIn(Tx &tx)
    {
        // The map sorts by kind and id, so two stores that keep their documents in different order
        // still give the same text. The kind in the key keeps an account and a customer with the
        // same id apart.
        std::map<QString, std::string> records{{"menu", writeJson(storedMenu(tx, rid))}};
        for (const char *kind : {"inv", "acc", "cus", "sup", "exp"})
            eachDocOfKind(tx, rid, kind, [&](const DocView &doc) { records[kind + ('/' + doc.id())] = doc.data; });
        std::string all;
        for (const auto &[name, data] : records)
            all += name.toStdString() + ' ' + data + '\n';
        return all;
    }
    // The counter goes twice: its first sync sends its changes, the tablet's fetches them and
    // sends its own, and the counter's second fetches those. With one round the counter would lack
    // what the tablet sent last. A sync that fails throws and ends the test.
    void expectAgreement()
    {
        for (Till *till : {&counter, &tablet, &counter})
            till->sync();
        const std::string truth = server.store.transaction(&recordsIn);
        EXPECT_EQ(counter.device.run(&recordsIn), truth);
        EXPECT_EQ(tablet.device.run(&recordsIn), truth);
    }
};

}

// Touches stock, a customer, the menu, money and an expense in one go. The credit part of the
// payment is not money in hand: it is added to what Asha owes.
TEST_F(CloudData, OneTillsChangesReachTheOther)
{
    counter.change(saveItem, InventoryItem{.id = "RICE", .name = "Rice", .unit = "kg", .cost = 100}, 10);
    counter.change(saveCustomer, Customer{.id = "ASHA", .name = "Asha"}, 5000);
    counter.change(changeMenu, JsonObject{{"d.D1", {{"n", "Chai"}, {"p", 2000}}}});
    counter.change(recordPayment, Payments{{"cash", 20000}, {"credit", 1000}}, BillEntry{.billId = "b1", .note = "Bill 1", .customerId = "ASHA"});
    counter.change(recordBill, MoveType::Sale, StockUse{{"RICE", 0.25}}, BillEntry{.billId = "b1", .note = "Bill 1"});
    const QString rent = counter.change(addExpense, Expense{.category = "rent", .amount = 700, .paidAt = now, .day = 20270115, .addedBy = "Asha"});
    counter.sync();
    tablet.sync();
    // Each figure is an opening value and what came after it: 10 - 0.25 = 9.75 of rice, 5000 +
    // 1000 = 6000 for Asha, and 20000 - 700 = 19300 in cash, from which an expense is paid when it
    // names no account.
    EXPECT_EQ(tablet.record<InventoryItem>("RICE").qty, 9.75);
    EXPECT_EQ(tablet.record<Customer>("ASHA").balance, 6000);
    EXPECT_EQ(tablet.record<MoneyAccount>("cash").balance, 19300);
    EXPECT_TRUE(tablet.expense(rent).synced);
    expectAgreement();
}

// The reply to a first try is lost; before the second one, the till hears of the record from elsewhere.
TEST_F(CloudData, WhatArrivedTwiceCountsOnce)
{
    counter.change(saveItem, InventoryItem{.id = "RICE", .name = "Rice"}, 100);
    counter.sync();
    // The server does its work and just the answer is lost, so the till can't know that its
    // entries have arrived and has to send them again.
    server.services.faults.add(syncPath, {.dropReply = true});
    for (int i = 0; i < 7; ++i)
        counter.change(recordMoney, "cash", 100, "");
    EXPECT_FALSE(counter.trySync());
    for (int i = 0; i < 20; ++i)   // so many that the money has to wait for the next request
        counter.change(recordBill, MoveType::Sale, StockUse{{"RICE", 1}}, BillEntry{.billId = QString::number(i), .note = ""});
    expectAgreement();
    // Seven times 100 is 700. Entries that were added again on the second try would show as more.
    EXPECT_EQ(counter.record<MoneyAccount>("cash").balance, 700);
    EXPECT_EQ(counter.record<InventoryItem>("RICE").qty, 80);
}

// The tablet hears of it over the local network, and then no more: not that the server has it.
TEST_F(CloudData, WhatADeviceDidThatHasLeftCountsOnce)
{
    counter.change(recordMoney, "cash", 100, "float");
    counter.change(changeMenu, JsonObject{{"d.D1", {{"n", "Chai"}, {"p", 2000}}}});
    // Taken from the outbox before the counter syncs, so the tablet has the changes from its
    // neighbour first and from the server second.
    std::vector<LanItem> items;
    for (const OutboxRow &change : counter.device.run([](Tx &tx) { return pendingChangesOf(tx, rid, {"money", "menu"}); }))
        items.push_back(dataItem(change, "counter"));
    waitFor(tablet.data->applyLan(rid, items));
    counter.sync();
    tablet.sync();
    counter.change(changeMenu, JsonObject{{"d.D1", {{"n", "Chai"}, {"p", 2500}}}});      // which holds, not what was heard before
    // Moves the tablet's clock on without any further word from the counter, so what it heard over
    // the local network has grown old.
    tablet.device.now += 600'000;
    tablet.sync();
    // The same entry came by two ways. 200 would mean that it was added for each of them.
    EXPECT_TRUE(spinUntil([&] { return tablet.record<MoneyAccount>("cash").balance == 100; }, 5000));
    expectAgreement();
}

// Both edits start from the same rice at a cost of 5000. The tablet's changes the name alone, so
// the old cost that it carries along must not come back over the newer one.
TEST_F(CloudData, WhatADeliveryCostHoldsAgainstAnOlderCorrection)
{
    counter.change(saveItem, InventoryItem{.id = "RICE", .name = "Rice", .unit = "kg", .cost = 5000}, 10);
    expectAgreement();
    const auto rice = std::optional(counter.record<InventoryItem>("RICE"));
    InventoryItem dearer = *rice, renamed = *rice;
    dearer.cost = 5500;
    renamed.name = "Basmati rice";
    tablet.change(editItem, rice, renamed, 0.0);
    tablet.sync();
    counter.change(editItem, rice, dearer, 0.0);
    counter.change(stockIn, StockLine{.itemId = "RICE", .qty = 10, .unitCost = 7000}, QString());
    expectAgreement();
    // The cost is that of the last delivery. It is neither the corrected 5500 nor the mean of both
    // lots, (10 × 5500 + 10 × 7000) / 20 = 6250.
    EXPECT_EQ(tablet.record<InventoryItem>("RICE").cost, 7000);
    EXPECT_EQ(tablet.record<InventoryItem>("RICE").name, "Basmati rice");
}

// An edit is given what the page showed and what it became, and just the fields that differ
// between the two are changed. So two edits of different fields don't undo each other.
TEST_F(CloudData, TwoCorrectionsOfOneExpenseBothHold)
{
    const QString id = counter.change(addExpense, Expense{.category = "rent", .amount = 70000, .paidAt = now, .day = 20270115});
    expectAgreement();
    const Expense shown = tablet.expense(id);
    Expense larger = shown, ofGas = shown;
    larger.amount = 90000;
    ofGas.category = "gas";
    ofGas.accountId = "bank";
    tablet.change(editExpense, shown, larger);
    counter.change(editExpense, shown, ofGas);
    tablet.sync();
    expectAgreement();
    EXPECT_EQ(counter.expense(id).amount, 90000);
    EXPECT_EQ(counter.expense(id).category, "gas");
    // The tablet's edit is in first and makes it 90000 from cash. The counter's then moves the
    // expense to the bank, and with it the whole 90000, not the 70000 that the counter knew of.
    EXPECT_EQ(counter.record<MoneyAccount>("cash").balance, 0);
    EXPECT_EQ(counter.record<MoneyAccount>("bank").balance, -90000);
    // shown and ofGas both say 70000, so this edit does not touch the amount, and 90000 stays.
    tablet.change(editExpense, shown, ofGas);    // on a page that still shows the first amount
    EXPECT_EQ(tablet.expense(id).amount, 90000);
}

TEST_F(CloudData, ARefusalIsSaidAndUndone)
{
    const QString rent = counter.change(addExpense, Expense{.amount = 700, .paidAt = now, .day = 20270115});
    counter.change(recordMoney, "bank", 500, "float");
    expectAgreement();
    const Expense shown = tablet.expense(rent);
    // The bank has this one entry, the float, so first() is the one that both tills are going to
    // reverse.
    const MoneyTxn entry = waitFor(tablet.data->txns(rid, "bank")).first();
    for (Till *till : {&counter, &tablet}) {
        till->change(reverse, Restaurant{.id = rid, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}, entry);
        till->change(cancelExpense, shown, "Asha");
    }
    // The counter syncs first, so its two changes are accepted. The tablet made the same two
    // without knowing, and both are refused. Its own copy has to be put right as well: the float
    // would otherwise be taken back twice on the tablet.
    expectAgreement();
    EXPECT_EQ(counter.refused, QStringList());
    EXPECT_EQ(tablet.refused, (QStringList{"This entry was reversed already, or can't be.", "This expense was cancelled on another device."}));
    for (const MoneyTxn &each : waitFor(tablet.data->txns(rid, "cash")))
        EXPECT_EQ(each.category, "misc") << "also of the entry that took it back";
    EXPECT_EQ(tablet.record<MoneyAccount>("cash").balance, 0);
    EXPECT_EQ(tablet.record<MoneyAccount>("bank").balance, 0);
}

// Here both edits change the same field, and the one that reaches the server last holds. The
// counter believes that the money is still in cash, while the tablet's edit has moved it to dcard.
TEST_F(CloudData, TwoWhoEditOneExpenseMoveItsMoneyOnce)
{
    const QString rent = counter.change(addExpense, Expense{.amount = 700, .paidAt = now, .day = 20270115});
    expectAgreement();
    const Expense shown = counter.expense(rent);
    Expense onTablet = shown, onCounter = shown;
    onTablet.accountId = "dcard";
    onCounter.accountId = "upi";
    tablet.change(editExpense, shown, onTablet);
    tablet.sync();
    for (int i = 0; i < 7; ++i)   // the edit has to wait for the next request
        counter.change(recordMoney, "bank", 1, "");
    counter.change(editExpense, shown, onCounter);
    expectAgreement();
    // Cash gets its 700 back once. If the counter's edit gave them back again, cash would stand at
    // 700.
    EXPECT_EQ(counter.record<MoneyAccount>("cash").balance, 0);
    EXPECT_EQ(counter.record<MoneyAccount>("upi").balance, -700);
}

// A device that starts with nothing gets a whole restaurant with one call of sync. The figures are
// those of cloud::addDemo, so they change along with it.
TEST_F(CloudData, TheDemoRestaurantArrivesWhole)
{
    const cloud::Demo demo = server.store.transaction(&cloud::addDemo);
    Till till(server.url(), signIn(demo.cashierId).accessToken);
    waitFor(till.data->sync(demo.restaurantId));
    const auto look = [id = demo.restaurantId](Tx &tx) {
        EXPECT_EQ(Menu::fromJson(storedMenu(tx, id)).dishes.size(), 60);
        EXPECT_EQ(allRecords<InventoryItem>(tx, id).size(), 60);
        EXPECT_EQ(allRecords<Customer>(tx, id).size(), 400);
        EXPECT_EQ(allRecords<MoneyAccount>(tx, id).size(), 2);
        EXPECT_EQ(allRecords<Supplier>(tx, id).size(), 9);
    };
    till.device.run(look);
}

TEST_F(CloudData, ALongListOfCustomersArrivesInParts)
{
    // Written straight into the server's store, so neither till has these customers in its outbox
    // and both have to fetch all 1200. Each takes a seq of its own from nextSeq.
    server.store.transaction([](Tx &tx) {
        for (int i = 0; i < 1200; ++i)
            putDoc(tx, rid, "cus", QString::number(i), writeJson(Customer{.id = {}, .name = "x"}.toRow()), {.seq = cloud::nextSeq(tx, rid)});
    });
    expectAgreement();
    EXPECT_EQ(counter.device.run([](Tx &tx) { return allRecords<Customer>(tx, rid); }).size(), 1200);
}

TEST_F(CloudData, HistoryIsReadPageByPage)
{
    counter.change(saveItem, InventoryItem{.id = "RICE", .name = "Rice", .unit = "kg", .cost = 100}, 10);
    for (int i = 0; i < 35; ++i)
        counter.change(recordMoney, "cash", i + 1, "");
    counter.change(waste, "RICE", 2, WasteReason::Spoiled, "");
    counter.change(count, StockUse{{"RICE", 7}}, "");
    counter.sync();

    QList<MoneyTxn> txns = waitFor(counter.data->txns(rid, "cash"));
    EXPECT_EQ(txns.size(), 30);
    // The next page goes on from the last entry's time and id. The time alone would not do, as
    // entries made at the same moment share it.
    txns += waitFor(counter.data->txns(rid, "cash", {{txns.last().at, txns.last().id}}));
    qint64 sum = 0;
    for (const MoneyTxn &txn : txns)
        sum += txn.amountFor("cash");
    EXPECT_EQ(txns.size(), 35);
    // The amounts are 1 to 35, so the sum is 630. A page that left out one entry and repeated
    // another would have the right size but the wrong sum.
    EXPECT_EQ(sum, 35 * 36 / 2);

    const QList<StockMove> moves = waitFor(counter.data->moves(rid, "RICE"));
    QStringList lines;
    for (const StockMove &move : moves)
        lines << moveTypeCode(move.type) + QString::number(move.lines.first().qty) + (move.lines.first().counted ? " counted" : "") + " by " + move.byName;
    lines.sort();
    // Of 10, 2 are spoiled, which leaves 8. The count finds 7, so it is stored as a move of -1
    // that is marked as counted.
    EXPECT_EQ(lines, (QStringList{"adj-1 counted by Asha", "open10 by Asha", "waste-2 by Asha"}));
    const QList<JsonArray> rows = waitFor(counter.data->stockSummary(rid, 0, now + 1));
    EXPECT_EQ(rows.size(), 3);
    // The value is the quantity times the cost of the item: -2 × 100 = -200.
    EXPECT_TRUE(rows.contains(JsonArray{"waste", "RICE", "spoiled", -2.0, -200, "Rice", "kg"}));
}

// Both tills work at random, with and without the network, and the server's replies get lost.
TEST_F(CloudData, TillsAgreeWhateverHappens)
{
    // The seed is fixed, so a run that fails can be repeated with the same steps.
    std::mt19937 random(20260501);
    const auto pick = [&random](int below) { return int(random() % unsigned(below)); };
    for (const char *id : {"RICE", "MILK"})
        counter.change(saveItem, InventoryItem{.id = id, .name = id}, 100);
    for (const char *id : {"ASHA", "RAVI"})
        counter.change(saveCustomer, Customer{.id = id, .name = id}, 0);
    counter.change(saveSupplier, Supplier{.id = "DAIRY", .name = "Dairy"}, 0);
    expectAgreement();

    // What went to dcard. No other step uses that account, so its balance can be foretold without
    // following the rest.
    qint64 taken = 0;
    // Makes one random change on one till without syncing. With two items, two customers and five
    // dishes the tills keep meeting on the same records.
    const auto work = [&](Till &till, int step) {
        const QString item = pick(2) ? "RICE" : "MILK", customer = pick(2) ? "ASHA" : "RAVI", account = pick(2) ? "cash" : "upi";
        const qint64 amount = 1 + pick(1000);
        const QString ref = QString::number(step);
        // These are the expenses that this till knows of, which may be behind the other's, so its
        // edits and cancellations can come too late and be refused.
        const QList<Expense> expenses = till.device.run([](Tx &tx) {
            QList<Expense> all;
            for (const DocRow &row : docsOfKind(tx, rid, "exp"))
                all << *expenseWith(tx, rid, row.docId);
            return all;
        });
        // Payments have two chances in ten, 8 and 9, and so have the changes of an expense, 6 and
        // 7. The others have one each.
        switch (pick(10)) {
        // Tenths are not exact in a double, so their sum can depend on the order of adding. The
        // tills have to come to the same digits all the same, as the records are compared as text.
        case 0: return till.change(recordBill, MoveType::Sale, StockUse{{item, 0.1 * pick(20)}}, BillEntry{.billId = ref, .note = ref});
        case 1: return till.change(stockIn, StockLine{item, double(pick(5)), amount}, ref);
        case 2: return till.change(count, StockUse{{item, double(pick(100))}}, ref);
        case 3: return till.change(collectFromCustomer, customer, account, amount, ref);
        case 4: return till.change(changeMenu, JsonObject{{"d.D" + std::to_string(pick(5)), {{"n", jsonText(ref)}}}});
        case 5: return (void)till.change(addExpense, Expense{.amount = amount, .accountId = pick(2) ? "pay" : account, .paidAt = now, .day = 20270115, .supplierId = "DAIRY"});
        case 6:
        case 7: {
            if (expenses.isEmpty())
                return;
            const Expense shown = expenses[pick(int(expenses.size()))];
            Expense edited = shown;
            edited.amount = amount;
            edited.accountId = pick(2) ? "pay" : account;
            edited.supplierId = "DAIRY";
            // An expense that is cancelled is not edited but cancelled once more. Of the others,
            // three in four are edited and one in four is cancelled.
            if (!shown.cancelled && pick(4))
                return till.change(editExpense, shown, edited);
            return till.change(cancelExpense, shown, "Asha");
        }
        default:
            // Counted when it is made, whether or not a sync follows, since a change made without
            // a network has to arrive in the end.
            taken += amount;
            return till.change(recordPayment, Payments{{"dcard", amount}, {"credit", amount}}, BillEntry{.billId = ref, .note = ref, .customerId = customer});
        }
    };
    // A lost reply is there twice, so pick(4) takes it half of the time. It is the fault after
    // which till and server disagree about what has arrived.
    const cloud::Fault faults[] = {{.dropReply = true}, {.cut = true}, {.status = 503}, {.dropReply = true}};
    for (int step = 0; step < 600; ++step) {
        Till &till = pick(2) ? counter : tablet;
        work(till, step);
        // About one step in six syncs, and one in three of those meets a fault, so changes pile up
        // in both outboxes in between.
        if (pick(6) == 0) {
            if (pick(3) == 0)
                server.services.faults.add(syncPath, faults[pick(4)]);
            till.trySync();
        }
    }
    // A fault that no request has used up would otherwise hit the syncs of expectAgreement(),
    // which must not fail.
    server.services.faults.clear();
    expectAgreement();
    EXPECT_EQ(counter.record<MoneyAccount>("dcard").balance, taken);
}

TEST_F(CloudData, ADishIsSavedWithItsPictureAndDeleted)
{
    const QString picture = waitFor(counter.data->uploadImage(rid, "picture", "image/jpeg"));
    EXPECT_EQ(get("/media/" + picture).body, "picture");
    EXPECT_THROW(waitFor(counter.data->uploadImage(rid, "text", "text/plain")), ApiException);

    const auto menuOf = [](Till &till) { return Menu::fromJson(till.device.run([](Tx &tx) { return storedMenu(tx, rid); })); };
    const MenuCategory tea{.id = "TEA", .name = "Tea"};
    const Dish chai{.id = "CHAI", .name = "Chai", .categoryId = "TEA", .image = picture, .price = 2000};
    counter.change(saveCategory, tea);
    counter.change(saveDish, chai);
    expectAgreement();
    EXPECT_EQ(menuOf(tablet).dishesIn("TEA"), QList<Dish>{chai});

    // The dish outlives its category and is then found among the uncategorised.
    tablet.change(deleteCategory, tea.id);
    EXPECT_EQ(menuOf(tablet).uncategorised(), QList<Dish>{chai});
    tablet.change(deleteDish, chai.id);
    expectAgreement();
    // Compared with an empty menu as a whole, so nothing may be left behind where the dish and the
    // category were.
    EXPECT_EQ(menuOf(counter), Menu::empty());
}

// The tablet has no network while the owner sets prices at the counter.
TEST_F(CloudData, TwoPeopleChangeOneDish)
{
    const Dish chai{.id = "CHAI", .name = "Chai", .categoryId = "TEA", .price = 2000};
    const MenuCategory tea{.id = "TEA", .name = "Tea"};
    counter.change(saveCategory, tea);
    counter.change(saveDish, chai);
    expectAgreement();

    // Each copy differs from chai in one field. renamed still says that the dish is active, yet it
    // is applied after soldOut and must not put the dish on sale again.
    Dish soldOut = chai, renamed = chai, dearer = chai;
    soldOut.active = false;
    renamed.name = "Masala Chai";
    dearer.price = 2500;
    MenuCategory hidden = tea, first = tea;
    hidden.qrHidden = true;
    first.name = "Teas";
    tablet.change(editDish, chai, soldOut);
    tablet.change(editDish, chai, renamed);
    tablet.change(editCategory, tea, hidden);
    counter.change(editDish, chai, dearer);
    counter.change(editCategory, tea, first);
    // The new price is on the server before the tablet's edits, which still carry the old 2000,
    // arrive there.
    counter.sync();
    expectAgreement();
    const Menu menu = Menu::fromJson(tablet.device.run([](Tx &tx) { return storedMenu(tx, rid); }));
    EXPECT_EQ(menu.dishes.all(), (QList<Dish>{{.id = "CHAI", .name = "Masala Chai", .categoryId = "TEA", .price = 2500, .active = false}}));
    EXPECT_EQ(menu.categories.all(), (QList<MenuCategory>{{.id = "TEA", .name = "Teas", .qrHidden = true}}));
}

// Four changes from two tills, each to other fields of one customer, and all of them hold. The
// opening balance of 5000 counts as the one entry.
TEST_F(CloudData, TwoPeopleChangeOneCustomer)
{
    const Customer asha{.id = "ASHA", .name = "Asha", .phone = "9000000001"};
    counter.change(saveCustomer, asha, 5000);
    expectAgreement();
    Customer moved = asha, renamed = asha, noted = asha;
    moved.phone = "9000000002";
    renamed.name = "Asha Rao";
    noted.note = "Window seat";
    tablet.change(editCustomer, asha.id, asha, renamed);
    tablet.change(editCustomer, asha.id, asha, noted);
    tablet.change(placeCustomer, asha.id, LatLng{12.5, 77.5}, "12 MG Road");
    counter.change(editCustomer, asha.id, asha, moved);
    counter.sync();
    expectAgreement();
    EXPECT_EQ(counter.record<Customer>(asha.id), (Customer{.id = asha.id, .name = "Asha Rao", .phone = "9000000002", .address = "12 MG Road", .location = LatLng{12.5, 77.5},
                                                           .note = "Window seat", .balance = 5000, .entries = 1}));
}

// The same for an account: a new name from the tablet and the archiving from the counter both
// hold, and kind, user and balance stay as they were.
TEST_F(CloudData, TwoPeopleChangeOneAccount)
{
    const MoneyAccount cash{.id = "RIDER", .kind = AccountKind::Rider, .name = "Ravi", .user = "u7"};
    counter.change(saveAccount, cash, 5000);
    expectAgreement();
    MoneyAccount renamed = cash, archived = cash;
    renamed.name = "Ravi K";
    archived.archived = true;
    tablet.change(editAccount, cash.id, cash, renamed);
    counter.change(editAccount, cash.id, cash, archived);
    counter.sync();
    expectAgreement();
    EXPECT_EQ(counter.record<MoneyAccount>(cash.id), (MoneyAccount{.id = cash.id, .kind = AccountKind::Rider, .name = "Ravi K", .archived = true, .user = "u7", .balance = 5000, .entries = 1}));
}

// Takes a rupee at a time, tells of each on its standard output, and syncs now and then.
static const Child busyTill("busy-till", [](const QStringList &arguments) {
    // The arguments are the server, the access token and the database file, in the order in which
    // the test below lists them.
    Till till(QUrl(arguments[0]), arguments[1], arguments[2]);
    // Has no end of its own: the test kills the process.
    for (int n = 1;; ++n) {
        // Stored first and told afterwards, so the test can't hear of an entry that is not in the
        // file.
        till.change(recordMoney, "cash", 100, "");
        puts("taken");
        // Output to a pipe is held back in a buffer, and a kill would take the lines in it along.
        fflush(stdout);
        if (n % 3 == 0)
            till.sync();
    }
    return 0;
});

TEST_F(CloudData, AKillAtAnyMomentLosesNothingAndCountsNothingTwice)
{
    QTemporaryDir dir;
    // One file for all rounds, so each process goes on with what the killed one before it left
    // there.
    const QStringList arguments{server.url().toString(), signIn(owner).accessToken, dir.filePath("till.sqlite")};
    constexpr int rounds = 25;
    int reported = 0;
    for (int round = 0; round < rounds; ++round) {
        QProcess process;
        startChild(process, "busy-till", arguments);
        const int before = reported;
        const auto read = [&] {
            for (; process.canReadLine(); process.readLine())
                ++reported;
        };
        // Waits for one to five more entries, depending on the round, so the kill comes at
        // different places in the child's cycle of three entries and a sync.
        ASSERT_TRUE(spinUntil([&] {
            read();
            return reported > before + round % 5;
        }));
        // The pauses run 0, 39, 38 and so on down to 16, different in each of the 25 rounds.
        waitFor(pause(round * 7919 % 40));   // so that it dies anywhere in a request
        process.kill();
        process.waitForFinished();
        // Lines that were written just before the kill are still in the pipe. Without this they
        // would be missing from reported.
        read();
    }
    // Opens the file once more and sends what the last process had stored but not yet sent, so
    // that the other tills can get it.
    Till again(server.url(), arguments[1], arguments[2]);
    again.sync();
    expectAgreement();
    EXPECT_EQ(again.device.run(&recordsIn), counter.device.run(&recordsIn));
    const MoneyAccount cash = counter.record<MoneyAccount>("cash");
    EXPECT_GE(cash.entries, reported);
    EXPECT_LE(cash.entries, reported + rounds);   // each may have died between storing one and telling of it
    // Each entry is 100, so a balance that fits the number of entries shows that no amount was
    // added without its entry or twice.
    EXPECT_EQ(cash.balance, 100 * cash.entries);
}
