// Moments in which a restaurant could lose money, and what its people are told.
#include "cloud/store/changed_docs.h"
#include "cloud/store/order_changes.h"
#include "cloud/two_tills.h"
#include "features/loyalty/loyalty_board.h"
#include "features/orders/server_docs.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/selling/typed_kots.h"
#include "platform/connectivity.h"

// Plays out what happens when tills of one restaurant change the same bills, tables and money
// without knowing of each other. A test brings the tills to a common state, cuts a line or makes
// it lose replies, lets people work, and then lets the tills sync. expectAgreement() checks that
// they end up alike, and the rest looks at whose change stood and what the other till was told.
// What was synced before the cut, and who syncs first after it, decides the outcome, so the order
// of these calls matters.
TEST_F(TwoTills, ABillAndATableShowOnTheOtherTillAtOnce)
{
    for (BillingTill *till : {&counter, &tablet})
        till->orders->startLive(cafeId);
    const auto tables = tablesProvider(tablet.device.providers, cafeId);
    const Bill bill = counter.save(paid({tea(2)}), {.takesKot = true});
    counter.sendKot("T1", {coffee()});
    // No sync is asked for here: the table has to arrive over the live connection while the event
    // loop runs.
    ASSERT_TRUE(spinUntil([&] { return tables->valueOr({}).contains("T1"); }));
    EXPECT_EQ(tablet.bill(bill.id)->billedBy, asha);
    // The counter used KOT 1 for the bill and 2 for the table, so the tablet has to go on with 3.
    EXPECT_EQ(tablet.sendKot("T2", {tea()}), 3);
    expectAgreement();
}

// The server knows the table as open. Before it hears of the payment, it tells of another till's KOT, and the program restarts.
TEST_F(TwoTills, ATablePaidOfflineStaysPaid)
{
    const QTemporaryDir dir;
    const AuthTokens tokens = signIn(owner);
    std::optional<BillingTill> till;
    // A restart: the old till is destroyed and a new one opens the same database file, so what it
    // knows afterwards comes from there.
    const auto start = [&] { till.emplace(server.url(), tokens, asha, dir.filePath("till.sqlite")); };
    start();
    till->sendKot("T1", {tea(2)});
    till->trySync();
    tablet.trySync();
    till->wire.set(Wire::Cut);
    const SeenTable table = till->seen("T1").value();
    const Bill bill = waitFor(till->billing->billTable(till->restaurant, till->menu, table, paid(table.order.unbilledLines()), asha, false));
    tablet.sendKot("T1", {coffee()});
    tablet.trySync();

    // Builds by hand what the server would push: the changes since the last one this till knows,
    // among them the table with the coffee. Stored now, they would bring back the teas whose
    // payment the server has not heard of.
    const qint64 known = till->device.run([](Tx &tx) { return ordersSeq(tx, cafeId); });
    const JsonObject push = server.store.transaction([&](Tx &tx) {
        return JsonObject{{"from", known}, {"seq", cloud::newestOrderSeq(tx, cafeId)}, {"docs", cloud::docsJson(cloud::ordersSince(tx, cafeId, known, -1))}};
    });
    EXPECT_FALSE(till->device.run([&](Tx &tx) { return storePush(tx, cafeId, push); })) << "they come together with the server's answer";
    // Looked at once as things are and once more after a restart.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(till->bill(bill.id)->status, BillStatus::Paid);
        EXPECT_FALSE(till->seen("T1"));
        start();
    }
    expectAgreement({&*till});
    EXPECT_EQ(tablet.seen("T1")->order.unbilledLines().first().dishId, "coffee");
}

TEST_F(TwoTills, TillsThatConnectInTheSameSecondDoNotMixUp)
{
    BillingTill a(server.url(), signIn(owner), asha), b(server.url(), signIn(owner), asha);
    const auto syncBoth = [&] {
        // Both syncs are begun before either is waited for, so that they overlap.
        auto first = a.orders->sync(cafeId), second = b.orders->sync(cafeId);
        waitFor(std::move(first));
        waitFor(std::move(second));
    };
    syncBoth();
    for (int i = 0; i < 3; ++i)
        for (BillingTill *till : {&a, &b}) {
            till->save(paid({tea()}), {.takesKot = true});
            till->sendKot("T1", {coffee()});
        }
    syncBoth();
    expectAgreement({&a, &b});
    EXPECT_EQ(counter.seen("T1")->order.kots.size(), 6);
}

TEST_F(TwoTills, CatchingUpGoesOnWhereTheLineDropped)
{
    counter.save(paid({tea()}));
    expectAgreement();
    server.store.transaction([](Tx &tx) {
        // Written straight into the cloud, each with its own number in the sequence, so that the
        // tablet needs many requests to catch up.
        for (int i = 0; i < 1800; ++i)
            putDoc(tx, cafeId, "bk", QString::number(i), R"({"n":"Asha"})", {.seq = cloud::nextSeq(tx, cafeId)});
    });
    std::vector<qint64> asked;
    const QByteArray token = waitFor(tablet.device.get<TokenStore>()->read())->accessToken.toLatin1();
    server.watch = [&](const cloud::Request &request) {
        if (!request.path.endsWith("/orders/sync") || request.token != token)
            return;
        asked.push_back(request.json().at("since").as_int64());
        // The second of each two requests gets no answer. The loop below mends the line and tries
        // again, so the tablet gets through in pieces.
        if (asked.size() % 2 == 0)
            tablet.wire.set(Wire::LosesReplies);
    };
    size_t drops = 0;
    while (!tablet.trySync()) {
        ++drops;
        tablet.wire.set(Wire::Whole);
    }
    EXPECT_GE(drops, 3u);
    EXPECT_TRUE(std::ranges::is_sorted(asked)) << "it never begins anew";
    // Each drop accounts for two requests, and the last round adds a few at most. A till that
    // fetched again what it already had would need more.
    EXPECT_LE(asked.size(), 2 * drops + 2);
    // The old watcher refers to variables of this test, while the server lives on in the fixture
    // after they are gone.
    server.watch = [](const cloud::Request &) {};
    EXPECT_EQ(tablet.device.run(&everythingIn), server.store.transaction(&everythingIn));
}

TEST_F(TwoTills, ARetryCountsNeitherPointsNorStockTwice)
{
    counter.restaurant.settings = {{"ly", {{"on", 1}}}};
    BillContent content = paid({tea(10)});
    content.customer = BillCustomer{"asha", "Asha"};
    const Bill bill = counter.save(content);
    ASSERT_GT(bill.loyalty->earned, 0);
    // The server may have taken the bill in when its reply is lost, so the till sends it again.
    // Points and stock are then read on the tablet, which has them from the server.
    for (int i = 0; i < 3; ++i) {
        counter.wire.set(Wire::LosesReplies);
        EXPECT_FALSE(counter.trySync());
    }
    counter.wire.set(Wire::Whole);
    expectAgreement();
    const auto look = [&](Tx &tx) {
        EXPECT_EQ(loyaltyNow(tx, cafeId).value("asha").points, bill.loyalty->earned);
        EXPECT_EQ(recordWith<InventoryItem>(tx, cafeId, "milk")->qty, 99);
    };
    tablet.device.run(look);
}

// Both take the payment of one printed bill, and neither knows of the other.
TEST_F(TwoTills, ABillSettledTwiceBringsItsMoneyOnce)
{
    const Bill printed = counter.save({.lines = {tea(2)}}, {.payLater = true});
    expectAgreement();
    waitFor(counter.billing->settle(counter.restaurant, printed, {.payments = {{"cash", 3000}}}, asha));
    waitFor(tablet.billing->settle(tablet.restaurant, printed, {.payments = {{"upi", 3000}}}, asha));
    expectAgreement();
    EXPECT_EQ(counter.bill(printed.id)->payments, (Payments{{"cash", 3000}}));
}

// It could turn what somebody owes into money that nobody took.
TEST_F(TwoTills, ASecondPaymentNeverTakesTheFirstOnesPlace)
{
    const QString person = addStaff(cafeId, "cashier");
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    BillContent content{.lines = {tea(2)}, .customer = BillCustomer{"asha", "Asha"}};
    const Bill printed = counter.save(content, {.payLater = true});
    expectAgreement({&till});
    waitFor(counter.billing->settle(counter.restaurant, printed, {.payments = {{"credit", 3000}}}, asha));
    // The credit has to reach the server first. The till does not know of it and takes cash for a
    // bill that it still sees as unpaid.
    counter.trySync();
    waitFor(till.billing->settle(till.restaurant, printed, {.payments = {{"cash", 3000}}}, till.actor));
    expectAgreement({&till});
    EXPECT_EQ(till.refused, QStringList("Bill " + printed.number + " was paid on another device. Money that came twice is not in the books: give it back."));
    EXPECT_EQ(till.bill(printed.id)->payments, (Payments{{"credit", 3000}}));
}

// Both begin an order for one free table. What one of them has been paid for leaves it, under whatever number.
TEST_F(TwoTills, TwoOrdersForOneTableBecomeOneAndNothingIsPaidTwice)
{
    counter.sendKot("T1", {tea()});
    pass(60'000);
    tablet.sendKot("T1", {coffee()});
    const SeenTable seen = tablet.seen("T1").value();
    waitFor(tablet.billing->billTable(tablet.restaurant, tablet.menu, seen, paid(seen.order.unbilledLines()), asha, false));
    expectAgreement();
    // The tablet's coffee is paid for and the counter's tea is not. Once the two orders are one,
    // the tea alone must be left.
    const QList<BillLine> left = tablet.seen("T1").value().order.unbilledLines();
    ASSERT_EQ(left.size(), 1);
    EXPECT_NE(left.first().dishId, seen.order.unbilledLines().first().dishId);   // the one that was not paid
}

TEST_F(TwoTills, WhatTheServerRefusesIsSaidInItsWords)
{
    const Bill bill = counter.save(paid({tea(2)}));
    waitFor(counter.billing->hold(counter.restaurant, {.tableId = "T1", .lines = {tea()}}, asha));
    counter.sendKot("T2", {tea()});
    expectAgreement();
    counter.wire.set(Wire::Cut);
    waitFor(tablet.billing->cancel(tablet.restaurant, bill, {}, asha, "mistake"));
    // From here on the tills contradict each other: the tablet cancels the bill the counter edits,
    // and bills the table the counter moves. The tablet has a line, so its changes stand.
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, paid({tea(3)}), asha));
    const SeenTable table = tablet.seen("T2").value();
    waitFor(tablet.billing->billTable(tablet.restaurant, tablet.menu, table, paid(table.order.unbilledLines()), asha, false));
    waitFor(counter.orders->tableCommand(cafeId, "T2", {{"op", "move"}, {"to", "T3"}, {"ro", table.order.no}}, asha));
    const HeldItems held = tablet.seen("T1")->order.held.first();
    const auto sendHeld = [&](BillingTill &till) {
        return waitFor(till.billing->sendKot(till.restaurant, "T1", held.lines, asha, {.fromHeld = held.hid}));
    };
    sendHeld(tablet);
    counter.wire.set(Wire::Whole);
    std::string told;
    try {
        // Sending held items is refused on the spot, as an exception. The edit and the move were
        // made offline and accepted there, so their refusals turn up later in the till's list, in
        // the order they were made.
        sendHeld(counter);
    } catch (const ValidationException &refusal) {
        told = refusal.what();
    }
    EXPECT_EQ(told, "These items were sent to the kitchen or removed on another device.");
    expectAgreement();
    EXPECT_EQ(counter.refused, (QStringList{"Bill INV-001 was cancelled on another device.", "Table T2 was billed, cancelled or moved on another device."}));
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Voided);
    EXPECT_EQ(tablet.refused, QStringList());
}

// A cashier loses rights while the till is offline. What they did to a bill comes to nothing, and so does what it did to the
// money and the stock.
TEST_F(TwoTills, WhatBelongsToOneActIsRefusedAsOne)
{
    const QString person = addStaff(cafeId, "cashier", QStringList{"bill", "bill.cancel", "bill.edit"});
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    till.trySync();
    const Bill cancelled = counter.save(paid({tea(2)})), edited = counter.save(paid({coffee(3)})), own = till.save(paid({tea()}));
    expectAgreement({&till});
    till.wire.set(Wire::Cut);
    waitFor(till.billing->cancel(till.restaurant, cancelled, {}, till.actor, "mistake"));
    waitFor(till.billing->edit(till.restaurant, till.menu, edited, paid({coffee()}), till.actor));
    till.save(paid({tea(4)}));
    const auto cash = [&] { return till.balance("cash"); };
    // As the till sees it offline: the cancelled 3000 is gone, three coffees became one at 2000,
    // and 1500 and 6000 were sold here.
    EXPECT_EQ(cash(), 1500 + 2000 + 6000);
    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "cashier", QStringList{"bill"}); });
    till.wire.set(Wire::Whole);
    expectAgreement({&till});
    EXPECT_EQ(till.refused, (QStringList{"You need a manager’s approval to cancel a bill.", "You do not have permission to edit a saved bill."}));
    EXPECT_EQ(till.bill(cancelled.id)->status, BillStatus::Paid);
    EXPECT_EQ(till.bill(edited.id)->total, edited.total);
    // The refused cancelling and edit give back their 3000 and 6000. The sale of four teas stays,
    // as the right to bill was not taken away.
    EXPECT_EQ(cash(), 3000 + 6000 + 1500 + 6000);

    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "cashier", QStringList{"bill", "bill.cancel"}); });
    waitFor(till.billing->cancel(till.restaurant, own, {}, till.actor, "mistake"));
    expectAgreement({&till});
    EXPECT_EQ(cash(), 3000 + 6000 + 6000);
}

TEST_F(TwoTills, WhatWasRefusedByMistakeComesWithItsMoney)
{
    const QString person = addStaff(cafeId, "cashier", QStringList{"bill", "bill.edit"});
    BillingTill till(server.url(), signIn(person), {person, "Om"});
    till.trySync();
    till.wire.set(Wire::Cut);
    const Bill sold = till.save(paid({tea(4)}));
    waitFor(till.billing->edit(till.restaurant, till.menu, sold, paid({coffee(3)}), till.actor));
    const qint64 kot = till.sendKot("T1", {tea()});
    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "cashier", QStringList()); });
    till.wire.set(Wire::Whole);
    (void)till.trySync();                    // or what had begun before
    (void)till.trySync();
    // The sale was refused, so its money must not stay in the drawer's account either.
    EXPECT_EQ(till.balance("cash"), 0);
    EXPECT_TRUE(till.refused.contains(QStringLiteral("KOT %1 of table T1 is not saved: You do not have permission for this change. Ask the owner.").arg(kot)))
        << till.refused.join("; ").toStdString();

    server.store.transaction([&](Tx &tx) { cloud::addStaff(tx, cafeId, person, "cashier", QStringList{"bill", "bill.edit"}); });
    pass(3'600'000);
    // This till belongs to the test and has a clock of its own, which has to move along. After
    // that hour, with the rights back, what was refused is accepted.
    till.device.now += 3'600'000;
    expectAgreement({&till});
    EXPECT_EQ(counter.bill(sold.id)->total, 6000);
    // Four teas and three coffees both cost 6000, so a sale and an edit that were counted
    // separately would show here as 12000.
    EXPECT_EQ(counter.balance("cash"), 6000);
}

TEST_F(TwoTills, TheServerMayComeBackLaterThanTheNetwork)
{
    const auto connectivity = std::make_shared<Connectivity>(QDBusConnection("none"));
    Wire wire(server.url());
    Device device(wire.url());
    device.providers.use(connectivity);
    waitFor(device.get<TokenStore>()->write(signIn(owner)));
    waitFor(device.get<SessionController>()->start());
    const auto controller = device.get<SyncController>();
    device.get<OrdersRepository>()->startLive(cafeId);
    waitFor(controller->syncNow());
    wire.set(Wire::Cut);
    waitFor(device.get<OrdersRepository>()->putBoard(cafeId, "bk", "B1", {{"n", "Asha"}}));
    // The network reports twice while the line to the server is still cut, so the sync that
    // follows fails and the till goes offline.
    connectivity->hear(20);
    connectivity->hear(70);
    ASSERT_TRUE(spinUntil([&] { return controller->status().phase == SyncPhase::Offline; }));
    wire.set(Wire::Whole);
    EXPECT_TRUE(spinUntil([&] { return controller->status().phase == SyncPhase::Synced; })) << "nobody has to press anything";
    EXPECT_EQ(device.run(&pendingChangeCount), 0);

    wire.set(Wire::Cut);                     // and the network says nothing of it
    waitFor(device.get<RestaurantDataRepository>()->change(cafeId, saveItem, InventoryItem{.id = "tea", .name = "Tea", .unit = "kg"}, 5));
    // Waits for a failed attempt, so that the success below is a retry and not the first try.
    const auto hasFailed = [](Tx &tx) { return pendingChangesOf(tx, cafeId, {"stock"}).front().attempts > 0; };
    ASSERT_TRUE(spinUntil([&] { return device.run(hasFailed); }));
    wire.set(Wire::Whole);
    EXPECT_TRUE(spinUntil([&] { return device.run(&pendingChangeCount) == 0; }));
}
