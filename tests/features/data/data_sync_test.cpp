// What one till says to the server, and what it makes of each reply. How tills agree is tested with the cloud account itself.
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "features/data/data_sync.h"
#include "features/data/inventory_item.h"
#include "features/data/live_records.h"
#include "features/data/operations.h"
#include "features/data/records.h"
#include "features/data/restaurant_data_repository.h"
#include "features/inventory/stock_commands.h"
#include "features/inventory/stock_count.h"
#include "features/menu/menu_models.h"
#include "features/money/expense_commands.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

using Request = ScriptedServer::Request;
const char *const path = "/v1/restaurants/R1/sync";

// A till that talks to a server whose replies each test can set. The order of the members matters:
// the till is built with the server's address, and data is taken from the till. Unless a test sets
// another reply for the path, every operation sent is acknowledged.
struct DataSync : ::testing::Test {
    ScriptedServer server;
    Device till{server.url()};
    std::shared_ptr<RestaurantDataRepository> data = till.get<RestaurantDataRepository>();
    QStringList refused;

    void SetUp() override
    {
        till.holdTokens();
        QObject::connect(data.get(), &RestaurantDataRepository::refused, [this](const QString &message) { refused << message; });
        server.on(path, &takeAll);
    }
    // The ids come kind by kind in the order of dataKinds, and within a kind as they were sent, so
    // last() is the last operation of the last kind in the request.
    static QStringList idsIn(const Request &request)
    {
        QStringList ids;
        const JsonObject body = request.json();
        for (const char *kind : dataKinds)
            for (const Json &operation : elementsOf(memberOf(body, kind)))
                ids << needText(operation.as_object(), "id");
        return ids;
    }
    // Acknowledges every id in the request, whatever else the reply says. A test that also puts an
    // id under rejected therefore names it in both lists, and the refusal has to win.
    static ScriptedServer::Reply replyWith(const Request &request, JsonObject reply)
    {
        JsonArray acks;
        for (const QString &id : idsIn(request))
            acks.push_back(Json(jsonText(id)));
        reply["acks"] = std::move(acks);
        return jsonReply(reply);
    }
    static ScriptedServer::Reply takeAll(const Request &request) { return replyWith(request, {}); }

    void sync() { waitFor(data->sync("R1")); }
    // "50/20/0": how many operations of each kind went in each request.
    QStringList batches()
    {
        QStringList all;
        for (const Request &request : server.requests()) {
            const JsonObject body = request.json();
            QStringList sizes;
            for (const char *kind : dataKinds)
                sizes << QString::number(elementsOf(memberOf(body, kind)).size());
            all << sizes.join('/');
        }
        return all;
    }
    // Runs the command as often as asked within one till.run, straight on the transaction and not
    // through data->change.
    template <class F>
    void queue(int times, F command)
    {
        till.run([&](Tx &tx) {
            for (int i = 0; i < times; ++i)
                command(tx);
        });
    }
    void queueStockMoves(int times) { queue(times, [](Tx &tx) { stockIn(tx, "R1", {"rice", 1}, ""); }); }
    void queueMoneyIn(int times) { queue(times, [](Tx &tx) { recordMoney(tx, "R1", "cash", 100, ""); }); }
    void queueMenuChanges(int times) { queue(times, [](Tx &tx) { changeMenu(tx, "R1", {{"dst", "MAIN"}}); }); }
    qint64 waiting() { return till.run([](Tx &tx) { return pendingChangeCount(tx); }); }
    qint64 cash() { return till.run([](Tx &tx) { return recordWith<MoneyAccount>(tx, "R1", "cash").value_or(MoneyAccount{}).balance; }); }
    // Leaves out members whose values vary or are checked elsewhere. stable_erase keeps the rest
    // in their order, which the comparison as text depends on.
    std::string requestWithout(size_t i, std::initializer_list<const char *> keys)
    {
        JsonObject body = server.requests().at(i).json();
        for (const char *key : keys)
            body.stable_erase(key);
        return writeJson(body);
    }
};

}

TEST_F(DataSync, TellsWhatItHasAndWhatHasChanged)
{
    // The first request asks for expenses from the start of the month before, so the date is
    // fixed: 15 January 2026 gives 20251201, across the turn of the year.
    till.now = QDateTime({2026, 1, 15}, {12, 0}).toMSecsSinceEpoch();
    server.on(path, [](const Request &request) {
        return replyWith(request, {{"now", 1}, {"menu", {{"v", 7}, {"data", JsonObject()}}}, {"inv", {{"seq", 11}}}, {"acc", {{"seq", 12}}},
                                   {"exp", {{"seq", 13}}}, {"cus", {{"seq", 14}}}, {"sup", {{"seq", 15}}}});
    });
    queueMoneyIn(1);
    sync();
    sync();
    // A till that knows nothing sends zero for every position. The next request repeats the
    // positions from the reply, and expFrom is gone once the expenses have one.
    EXPECT_EQ(requestWithout(0, {"money"}), R"({"menuV":0,"invSeq":0,"accSeq":0,"expSeq":0,"cusSeq":0,"supSeq":0,"tds":1,"expFrom":20251201})");
    EXPECT_EQ(requestWithout(1, {}), R"({"menuV":7,"invSeq":11,"accSeq":12,"expSeq":13,"cusSeq":14,"supSeq":15,"tds":1})");
    // The whole list of members is compared, so anything kept for the till's own use would show up
    // here if it were sent.
    const JsonObject sent = server.requests().front().json().at("money").at(0).as_object();
    EXPECT_EQ(QStringList({"id", "op", "t", "l", "at"}), [&] {
        QStringList keys;
        for (const auto &member : sent)
            keys << QString::fromStdString(member.key());
        return keys;
    }());
}

TEST_F(DataSync, SendsInPortions)
{
    queueStockMoves(25);
    queueMoneyIn(10);
    sync();
    // A request takes at most 20 stock moves, and these go before the money. The 5 left over share
    // the second request with 5 money operations, and the last 5 follow alone.
    EXPECT_EQ(batches(), (QStringList{"0/20/0", "0/5/5", "0/0/5"}));
    queueMenuChanges(60);
    sync();
    // Stock and money went out with the very first request, but menu changes are held back for one
    // empty request, then go in portions of 50 and 10.
    EXPECT_EQ(batches().mid(3), (QStringList{"0/0/0", "50/0/0", "10/0/0"})) << "what others have changed comes first";
    EXPECT_EQ(waiting(), 0);
}

TEST_F(DataSync, ChangedCustomersWaitForTheNewestRecordsAndKeepNothingElse)
{
    waitFor(data->change("R1", saveCustomer, Customer{.id = "asha", .name = "Asha"}, 0));
    queue(12, [](Tx &tx) { saveCustomer(tx, "R1", {.id = "asha", .name = "Asha"}); });
    queueMoneyIn(2);
    sync();
    // The new customer and the two money entries make up the first 3, although the entries were
    // queued last. The 12 edits of her wait for the reply to that request and then go as 7 and 5.
    EXPECT_EQ(batches(), (QStringList{"0/0/3", "0/0/7", "0/0/5"}));
}

// Whoever waits for the sync is not kept for ever, but all of it goes out.
TEST_F(DataSync, WhatIsLeftAfterTenRequestsFollowsByItself)
{
    queueMoneyIn(75);
    sync();
    // Ten requests carry 70 of the 75 operations, then sync returns with 5 still waiting. Nothing
    // here calls sync again, so the last check passes only if the repository goes on alone.
    EXPECT_EQ(server.requests().size(), 10u);
    EXPECT_EQ(waiting(), 5);
    EXPECT_TRUE(spinUntil([&] { return waiting() == 0; }));
}

TEST_F(DataSync, OneBadOperationDoesNotTakeOthersWithIt)
{
    queueMoneyIn(1);
    const QString expense = waitFor(data->change("R1", addExpense, Expense{.amount = 666, .paidAt = 5, .day = 20260501}));
    queueMoneyIn(2);
    server.on(path, [](const Request &request) {
        // The server refuses the whole request as long as the expense is in it, and gives no hint
        // which operation was meant.
        return request.body.contains("\"a\":666,") ? refusal(422, "invalid-input", "That is the number of the beast.")
                                            : replyWith(request, {{"acc", {{"seq", 5}, {"items", JsonArray{{{"id", "cash"}, {"bal", 300}, {"n", 3}, {"seq", 5}}}}}}});
    });
    sync();
    // All 4 are refused together, so they go one at a time until the bad one is found: the first
    // money entry passes, the expense alone is refused, and the last two travel together again.
    EXPECT_EQ(batches(), (QStringList{"0/0/4", "0/0/1", "0/0/1", "0/0/2"}));
    // The reply to the second request had already given position 5 for the accounts, yet after the
    // refusal accSeq is 0 again: the records are read afresh to get rid of what the refused
    // operation had done here.
    EXPECT_EQ(requestWithout(3, {"money", "expFrom"}), R"({"menuV":0,"invSeq":0,"accSeq":0,"expSeq":0,"cusSeq":0,"supSeq":0,"tds":1})");
    EXPECT_EQ(refused, QStringList{"That is the number of the beast."});
    EXPECT_EQ(waiting(), 0);
    // Three entries of 100 are in the server's balance of 300, and none of them may be added a
    // second time.
    EXPECT_EQ(cash(), 300);
    EXPECT_EQ(till.run([&](Tx &tx) { return expenseWith(tx, "R1", expense); }), std::nullopt);
}

// What was sold elsewhere is sent from here, too, once the server has the bill.
TEST_F(DataSync, AnothersBadOperationIsLeftToItsDevice)
{
    // The bill is stored with a server position, which marks it as known there. The sales below
    // refer to it.
    till.run([](Tx &tx) { putDoc(tx, "R1", "order", "b1", "{}", {.v = 1, .seq = 1}); });
    std::vector<LanItem> sold;
    for (const auto &[id, lines] : {std::pair("bad", R"([["cash",500]])"), {"good", R"([["cash",500]])"}, {"back", R"([["cash",-500]])"}, {"odd", R"(["cash",500])"}})
        sold.push_back({.id = id, .dev = "phone", .data = {{"k", "money"}, {"op", "txn"}, {"t", "sale"}, {"ref", "b1"}, {"l", parseJson(lines).value()}, {"at", 1}}});
    waitFor(data->applyLan("R1", sold));
    till.now += 301'000;
    server.on(path, [](const Request &request) { return request.body.contains("bad") ? refusal(400, "invalid-input", "No.") : takeAll(request); });
    queueMoneyIn(1);
    sync();
    // The till's own entry goes first, then bad and good together. That pair is refused, so each
    // goes alone, and an empty request reads the records afresh. back, with its negative line, and
    // odd, whose line is not inside a list, are not passed on at all.
    EXPECT_EQ(batches(), (QStringList{"0/0/1", "0/0/2", "0/0/1", "0/0/1", "0/0/0"}));
    sync();
    // The refused sale is not tried again at the next sync.
    EXPECT_EQ(batches().last(), "0/0/0");
    EXPECT_EQ(refused, QStringList()) << "nobody here did it";
}

TEST_F(DataSync, ARefusalWithinAReplyIsSaidAndUndone)
{
    queueMoneyIn(2);
    server.on(path, [&](const Request &request) {
        const QStringList ids = idsIn(request);
        const bool isFirst = server.requests().size() == 1;
        JsonObject reply{{"acc", {{"seq", 5}, {"items", JsonArray{{{"id", "cash"}, {"bal", 100}, {"n", 1}, {"seq", 5}}}}}}};
        // Besides the real refusal, the list holds a 7 and an id that this till never sent. Both
        // have to be passed over without a message and without spoiling the rest of the reply.
        if (isFirst)
            reply["rejected"] = JsonArray{7, {{"id", jsonText(ids.last())}, {"message", "No."}}, {{"id", "another"}}};
        return replyWith(request, reply);
    });
    sync();
    EXPECT_EQ(refused, QStringList{"No."});
    // As after a refused request, all positions start from zero again.
    EXPECT_EQ(requestWithout(1, {"expFrom"}), R"({"menuV":0,"invSeq":0,"accSeq":0,"expSeq":0,"cusSeq":0,"supSeq":0,"tds":1})");
    // Two entries made 200 here, and without the refused one the server's 100 is left.
    EXPECT_EQ(cash(), 100);
}

TEST_F(DataSync, WaitsWhenTheServerCannotTakeThem)
{
    queueMoneyIn(1);
    // Three ways to fail: the server says no for now, the connection breaks, or the
    // acknowledgements make no sense. None of them is a refusal of the operation, so it has to
    // stay queued and the caller is told by an exception.
    for (const auto &[reply, message] : {std::pair(refusal(503, "busy", "Too busy."), "Too busy."),
                                         {{.sent = ScriptedServer::Sent::LostAtOnce}, "No internet connection. Check your network and try again."},
                                         {jsonReply({{"acks", JsonArray{7}}}), "Something went wrong. Please try again."}}) {
        server.on(path, reply);
        std::string said;
        try {
            sync();
        } catch (...) {
            said = messageOf(std::current_exception()).toStdString();
        }
        EXPECT_EQ(said, message);
    }
    // Three syncs have failed, but the count of attempts stands at two.
    EXPECT_EQ(till.run([](Tx &tx) { return pendingChangesOf(tx, "R1", {"money"}); }).front().attempts, 2);
    EXPECT_TRUE(refused.isEmpty());
}

TEST_F(DataSync, WhatIsNotSentYetStaysOnTopOfTheServersRecords)
{
    queueStockMoves(21);   // leaves the money for the next request
    queue(1, [](Tx &tx) {
        saveCustomer(tx, "R1", {.id = "asha", .name = "Asha"});
        recordPayment(tx, "R1", {{"cash", 500}, {"credit", 50}}, {.billId = "b", .note = "", .customerId = "asha"});
        changeMenu(tx, "R1", {{"d.D1", {{"n", "Chai"}}}});
    });
    std::vector<std::tuple<qint64, qint64, double>> seen;
    server.on(path, [&](const Request &request) {
        // Only the first request is answered with records, at a time when one stock move, the
        // payment and the menu changes are not yet sent. Later ones are merely acknowledged, and
        // that must not change the amounts.
        if (server.requests().size() > 1)
            return replyWith(request, {});
        // This change is queued between a request and its reply, so it must survive the server's
        // menu being stored.
        queueMenuChanges(1);   // somebody goes on working meanwhile
        return replyWith(request, {{"menu", {{"v", 3}, {"data", {{"st", {{"K1", {{"n", "Bar"}}}}}}}}},
                                   {"inv", {{"seq", 4}, {"items", JsonArray{{{"id", "rice"}, {"data", {{"n", "Rice"}}}, {"qty", 7.5}, {"seq", 4}}, 5}}}},
                                   {"acc", {{"seq", 5}, {"items", JsonArray{{{"id", "cash"}, {"bal", 1000}, {"n", 9}, {"seq", 5}},
                                                                            {{"id", "bad"}, {"data", {{"n", 5}}}, {"seq", 5}}}}}},
                                   {"cus", {{"seq", 6}, {"items", JsonArray{{{"id", "asha"}, {"data", {{"n", "Asha R"}}}, {"bal", 30}, {"n", 2}, {"seq", 6}}}}}}});
    });
    sync();
    const auto look = [](Tx &tx) {
        // The server's 7.5 stands for everything up to the 20 moves of the first request. The 21st
        // was still queued when the reply came and is put on top: 7.5 + 1 = 8.5.
        EXPECT_EQ(recordWith<InventoryItem>(tx, "R1", "rice")->qty, 8.5);
        // 1000 from the server and 500 from the payment still waiting.
        EXPECT_EQ(recordWith<MoneyAccount>(tx, "R1", "cash")->balance, 1500);
        // An account whose name is a number cannot be read. It is skipped, like the bare 5 among
        // the items, without stopping the records beside it.
        EXPECT_EQ(recordWith<MoneyAccount>(tx, "R1", "bad"), std::nullopt);
        // 30 from the server and the 50 of the payment that went on credit.
        EXPECT_EQ(recordWith<Customer>(tx, "R1", "asha")->balance, 80);
        // The station comes from the server, while the dish and dst are the till's own unsent
        // changes laid over it.
        EXPECT_EQ(writeJson(storedMenu(tx, "R1")), R"({"st":{"K1":{"n":"Bar"}},"d":{"D1":{"n":"Chai"}},"dst":"MAIN"})");
        EXPECT_EQ(getDoc(tx, "R1", "menu", "menu")->v, 3);
    };
    till.run(look);
}

TEST_F(DataSync, AFullListRemovesWhatTheServerRefusedEarlier)
{
    // Sets up what an earlier refusal leaves behind: an account and a customer that are stored but
    // no longer queued. The account named waiting keeps its operation in the outbox.
    till.run([](Tx &tx) {
        for (const char *id : {"refused", "waiting"})
            saveAccount(tx, "R1", {.id = id, .name = id});
        saveCustomer(tx, "R1", {.id = "refused", .name = "x"});
        for (const OutboxRow &row : pendingChangesOf(tx, "R1", {"money"}))
            if (row.data.find("waiting") == std::string::npos)
                removeFromOutbox(tx, {row.id});
    });
    server.on(path, [](const Request &request) {
        // Customers come in two parts, the first marked with more, while the accounts arrive
        // complete in one. The reply has no acknowledgements, so the waiting account stays queued.
        const bool isFirst = request.json().at("cusSeq") == 0;
        const JsonObject known{{"id", "known"}, {"data", {{"n", "Known"}}}, {"seq", 3}};
        return jsonReply({{"acc", {{"seq", 3}, {"items", JsonArray{known}}}},
                          {"cus", {{"seq", isFirst ? 2 : 3}, {"more", isFirst}, {"items", JsonArray{known}}}}});
    });
    sync();
    const auto idsOf = [](const auto &records) {
        QStringList ids;
        for (const auto &record : records)
            ids << record.id;
        return ids;
    };
    // The full list knows nothing of either account. The refused one goes, and the other stays
    // because its operation is still to be sent.
    EXPECT_EQ(idsOf(till.run([](Tx &tx) { return allRecords<MoneyAccount>(tx, "R1"); })), (QStringList{"waiting", "known"}));
    // A customer absent from one part could be in another, so nobody is removed.
    EXPECT_EQ(idsOf(till.run([](Tx &tx) { return allRecords<Customer>(tx, "R1"); })), (QStringList{"refused", "known"}));
}

TEST_F(DataSync, AllWhoComeDuringASyncShareTheNextOne)
{
    int ended = 0;
    server.hold();
    // The lambda captures nothing and takes what it needs as parameters, because a coroutine keeps
    // its parameters in its own frame but not the captures of a lambda that may be gone. ended is
    // a reference, so the test must outlast all four coroutines.
    const auto syncAndCount = [](std::shared_ptr<RestaurantDataRepository> data, int &ended) -> Task<> {
        co_await data->sync("R1");
        ++ended;
    };
    launch("first", syncAndCount(data, ended));
    ASSERT_TRUE(spinUntil([&] { return server.count(path) == 1; }));
    queueMoneyIn(1);
    for (int i = 0; i < 3; ++i)
        launch("later", syncAndCount(data, ended));
    server.release();
    ASSERT_TRUE(spinUntil([&] { return ended == 4; }));
    // The request already on its way was put together before the money was queued, so the three
    // later callers cannot rely on it. One more request serves them all.
    EXPECT_EQ(batches(), (QStringList{"0/0/0", "0/0/1"}));
}

TEST_F(DataSync, ScreensSeeAChangeAtOnceAndTheServerSoon)
{
    const auto accounts = moneyAccountsProvider(till.providers, "R1");
    const auto ledger = pendingTxnsProvider(till.providers, "R1");
    const auto menu = menuProvider(till.providers, "R1");
    for (int i = 1; i <= 3; ++i)
        waitFor(data->change("R1", recordMoney, "cash", 100 * i, "float"));
    const auto hasInCash = [&](qint64 amount) {
        const MoneyAccount *cash = accounts->isReady() ? accounts->value().find("cash") : nullptr;
        return cash && cash->balance == amount;
    };
    // The three amounts add up to 100 + 200 + 300 = 600, and the newest entry stands first in the
    // ledger.
    ASSERT_TRUE(spinUntil([&] { return ledger->isReady() && ledger->value().size() == 3 && hasInCash(600); }));
    EXPECT_EQ(ledger->value().first().lines, (std::vector<MoneyLine>{{"cash", 300}}));
    EXPECT_EQ(server.requests().size(), 0u);
    // Nobody calls sync here: the changes send themselves, all three in one request, and leave the
    // list of pending entries once they are acknowledged.
    ASSERT_TRUE(spinUntil([&] { return ledger->value().isEmpty(); }));
    EXPECT_EQ(batches(), QStringList{"0/0/3"});

    EXPECT_EQ(menu->value(), Menu::empty());
    till.run([](Tx &tx) { putDoc(tx, "R1", "menu", "menu", R"({"d":{"D1":{"n":5}}})"); });
    // A dish with a number for a name cannot be read, so it is listed in leftOut and the menu
    // still loads.
    EXPECT_TRUE(spinUntil([&] { return menu->value().leftOut.size() == 1; }));
}

// Whoever was told of a failure would save it again, over what was sold since.
TEST_F(DataSync, ACountIsStoredOnceHoweverSendingItEnds)
{
    queue(1, [](Tx &tx) { saveItem(tx, "R1", {.id = "rice", .name = "Rice"}); });
    int waits = waiting();
    for (const ScriptedServer::Reply &reply : {ScriptedServer::Reply{.sent = ScriptedServer::Sent::LostAtOnce}, refusal(503, "down"), refusal(403, "forbidden")}) {
        server.on(path, reply);
        // waits is both the quantity counted and the number of operations expected in the queue.
        // It starts at 1 for the saved item, so the first round counts 2 and finds 2 waiting. A
        // count stored twice would push the queue ahead of it.
        EXPECT_FALSE(waitFor(countStock(data, "R1", {{"rice", ++waits}})));
        EXPECT_EQ(waiting(), waits);
        EXPECT_EQ(till.run([](Tx &tx) { return recordWith<InventoryItem>(tx, "R1", "rice"); })->qty, waits);
    }
}

TEST_F(DataSync, ReadsTheServersHistoryPageByPage)
{
    // The cursor is a time and an id, because entries can share a time, as t2 and t3 do. Ids are
    // escaped in the address: the space as %20, the slash as %2F.
    server.on("/v1/restaurants/R1/money/txns?acc=a%20b&before=5&beforeId=t%2F1",
              jsonReply({{"txns", JsonArray{{{"id", "t2"}, {"t", "in"}, {"at", 4}}, 7, {{"id", "t3"}, {"t", "in"}, {"at", 4}, {"nt", 5}}}}}));
    // The 7 and the entry whose note is a number are skipped, and the page still holds t2.
    EXPECT_EQ(waitFor(data->txns("R1", "a b", {{5, "t/1"}})), (QList<MoneyTxn>{{.id = "t2", .type = TxnType::MoneyIn, .at = 4}}));
    server.on("/v1/restaurants/R1/money/txns?cu=asha", jsonReply(JsonObject()));
    EXPECT_TRUE(waitFor(data->customerTxns("R1", "asha")).isEmpty());
    server.on("/v1/restaurants/R1/stock/moves?item=rice", jsonReply({{"moves", JsonArray{{{"id", "m"}, {"t", "in"}, {"at", 4}}, {{"t", "x"}}}}}));
    EXPECT_EQ(waitFor(data->moves("R1", "rice")).size(), 1);
    server.on("/v1/restaurants/R1/stock/summary?from=1&to=2", jsonReply({{"rows", JsonArray{JsonArray{"in"}, 5}}}));
    EXPECT_EQ(waitFor(data->stockSummary("R1", 1, 2)), QList<JsonArray>{{"in"}});
    // No reply was set for this address, and the failure reaches the caller instead of passing for
    // an empty history.
    EXPECT_THROW(waitFor(data->supplierTxns("R1", "dairy")), ApiException);
}

TEST_F(DataSync, LoadsOlderMonthsOfExpensesOnce)
{
    till.now = QDateTime({2025, 3, 15}, {12, 0}).toMSecsSinceEpoch();
    const char *month = "/v1/restaurants/R1/expenses?month=202501";
    // In March 2025, March and February count as present without being loaded, while January has
    // to be asked for.
    for (const auto &[asked, isHere] : {std::pair(202503, true), {202502, true}, {202501, false}})
        EXPECT_EQ(waitFor(data->hasExpenseMonth("R1", asked)), isHere);
    EXPECT_THROW(waitFor(data->loadExpenseMonth("R1", 202501)), ApiException);
    server.on(month, jsonReply({{"items", JsonArray{{{"id", "e1"}, {"day", 20250105}, {"data", {{"a", 500}}}}}}}));
    waitFor(data->loadExpenseMonth("R1", 202501));
    waitFor(data->loadExpenseMonth("R1", 202501));
    // Three loads make two requests. The failed one does not mark the month as loaded, and after
    // the successful one the third call asks nothing.
    EXPECT_EQ(server.count(month), 2);
    EXPECT_TRUE(waitFor(data->hasExpenseMonth("R1", 202501)));
    EXPECT_EQ(till.run([](Tx &tx) { return expenseWith(tx, "R1", "e1"); }), (Expense{.id = "e1", .amount = 500, .day = 20250105, .synced = true}));
}

// The server's list of customers is too long for one reply, so what isn't in it proves nothing.
TEST_F(DataSync, ACustomerWhomTheServerDoesNotTakeIsGone)
{
    server.on(path, [](const Request &request) {
        const JsonObject asked = request.json();
        const qint64 known = needWhole(asked, "cusSeq");
        // Position 0 brings old0, 1 brings old1 and 2 brings old2, where more turns false, so the
        // till has to go on asking until the last part.
        JsonObject reply{{"cus", {{"items", {{{"id", "old" + std::to_string(known)}, {"data", {{"n", "Old"}}}, {"seq", known + 1}}}}, {"seq", known + 1}, {"more", known < 2}}}};
        if (const Json *money = memberOf(asked, "money"))
            reply["rejected"] = {{{"id", money->at(0).at("id")}, {"message", "Ask the owner."}}};
        return replyWith(request, reply);
    });
    waitFor(data->change("R1", saveCustomer, Customer{.id = "new", .name = "New"}, 0));
    sync();
    EXPECT_EQ(refused, QStringList{"Ask the owner."});
    till.run([](Tx &tx) {
        // The lists in parts would never remove her, so the refusal itself has to.
        EXPECT_FALSE(recordWith<Customer>(tx, "R1", "new"));
        EXPECT_TRUE(recordWith<Customer>(tx, "R1", "old2"));
    });
}
