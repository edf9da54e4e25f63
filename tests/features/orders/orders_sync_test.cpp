// What one till says to the server about bills and boards, and what it makes of each reply. How tills agree is tested with the
// cloud account itself.
#include "core/db/key_values.h"
#include "features/delivery/deliveries.h"
#include "features/loyalty/loyalty_board.h"
#include "features/orders/boards.h"
#include "features/orders/number_issuing.h"
#include "features/orders/orders_repository.h"
#include "features/orders/server_docs.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

using Request = ScriptedServer::Request;
const char *const path = "/v1/restaurants/R1/orders/sync";

// Members are built from top to bottom: the till needs the server's address and the repository
// needs the till, so their order matters. Every test gets a fresh set, with nothing queued.
struct OrdersSync : ::testing::Test {
    ScriptedServer server;
    Device till{server.url()};
    std::shared_ptr<OrdersRepository> orders = till.get<OrdersRepository>();
    // Holds what the repository tells through its signal. A refusal that goes back to a caller
    // waiting in confirm() or decide() must not turn up here as well.
    QStringList refused;

    // The signal is connected before any test syncs, so no refusal is missed. Taking everything is
    // only the default: a test that needs another reply calls server.on() for the same path again.
    void SetUp() override
    {
        till.holdTokens();
        QObject::connect(orders.get(), &OrdersRepository::refused, [this](const QString &message) { refused << message; });
        server.on(path, &takeAll);
    }
    // A request with nothing to send has no "changes" at all, and it gives an empty list here.
    // That is why exchanges() can show "0 since 7" for it.
    static JsonArray idsIn(const Request &request)
    {
        JsonArray ids;
        const JsonObject body = request.json();
        for (const Json &change : elementsOf(memberOf(body, "changes")))
            ids.push_back(change.at("id"));
        return ids;
    }
    // Acknowledges every change in the request, including those that the same reply rejects, and
    // overwrites any "acks" passed in. A test that needs a reply without them has to use
    // jsonReply() directly.
    static ScriptedServer::Reply replyWith(const Request &request, JsonObject reply)
    {
        reply["acks"] = idsIn(request);
        return jsonReply(reply);
    }
    static ScriptedServer::Reply takeAll(const Request &request) { return replyWith(request, {}); }

    void sync() { waitFor(orders->sync("R1")); }
    // "50 since 0": how many changes went in each request, and what was asked for.
    QStringList exchanges()
    {
        // Requests for other paths, such as the bills of one day, are left out, so tests can
        // compare the list exactly.
        QStringList all;
        for (const Request &request : server.requests())
            if (request.path == path)
                all << QStringLiteral("%1 since %2").arg(idsIn(request).size()).arg(request.json().at("since").as_int64());
        return all;
    }
    // Writes to the queue in a transaction, past the repository's own methods. The id it returns
    // is that of the change, not of the document: confirm() takes it and the server's "acks",
    // "rejected" and "has" name it.
    QString queue(const QString &kind, const QString &docId, int number = 0)
    {
        return till.run([&](Tx &tx) {
            return queueOrderChange(tx, "R1", {.kind = kind, .op = "put", .docId = docId, .details = {{"data", {{"f", 1}, {"nr", number}}}}});
        });
    }
    // Each change has a document of its own, and its "nr" is its place in the queue, so a test can
    // check the order in which they arrive.
    void queueMany(int times)
    {
        for (int i = 0; i < times; ++i)
            queue("bk", QString::number(i), i);
    }
    qint64 waiting() { return till.run(&pendingChangeCount); }
    qint64 seq() { return till.run([](Tx &tx) { return ordersSeq(tx, "R1"); }); }
    // "nothing" stands for a missing row, which keeps it apart from a document that is there but
    // empty.
    std::string stored(const QString &kind, const QString &id)
    {
        const auto row = till.run([&](Tx &tx) { return getDoc(tx, "R1", kind, id); });
        return row ? row->data : "nothing";
    }
    static JsonObject doc(const char *kind, const char *id, qint64 seq, const Json &data) { return {{"k", kind}, {"id", id}, {"seq", seq}, {"data", data}}; }
};

}

// The first request introduces the till, with its install id and the day from which it wants
// bills. After a reply has given it a place in the sequence, it sends no more than that place.
TEST_F(OrdersSync, TellsWhatItHasAndWhatHasChanged)
{
    till.now = QDateTime({2026, 1, 15}, {12, 0}).toMSecsSinceEpoch();
    waitFor(orders->tableCommand("R1", "T1", {{"op", "hold"}}, {"U1", "Om"}));
    // The reply also moves the till's counters on. The last kitchen number of 20260115 was 41, so
    // the next one taken is 42; series C stood at 12, so the next bill is INV-C/013.
    server.on(path, [](const Request &request) {
        return replyWith(request, {{"now", 5}, {"seq", 7}, {"kot", {20260115, 41}}, {"series", {{"l", "C"}, {"last", 12}}}});
    });
    sync();
    sync();
    const JsonObject first = server.requests().at(0).json(), change = first.at("changes").at(0).as_object();
    // Eight days before the till's clock: 15 January gives 20260107.
    EXPECT_EQ(first.at("from"), 20260107);
    EXPECT_EQ(first.at("dev").as_string(), till.run(&installId).toStdString());
    EXPECT_EQ(change.at("doc"), "T1");
    EXPECT_FALSE(change.contains("lby"));
    // The whole body is compared, so a "from", "dev" or "changes" sent again would fail here.
    EXPECT_EQ(writeJson(server.requests().at(1).json()), R"({"since":7})");
    EXPECT_EQ(waitFor(orders->takeKot("R1", 20260115)), 42);
    EXPECT_EQ(till.run([](Tx &tx) { return takeNumber(tx, "R1", {}, QDateTime()).text; }), "INV-C/013");
}

// 120 changes go as 50, 50 and 20. These replies carry no "seq", so each request still asks from
// 0. The counter runs on across the requests, which proves the order between portions as well as
// within them.
TEST_F(OrdersSync, SendsInPortionsAndInOrder)
{
    queueMany(120);
    sync();
    EXPECT_EQ(exchanges(), (QStringList{"50 since 0", "50 since 0", "20 since 0"}));
    int next = 0;
    for (const Request &request : server.requests()) {
        const JsonObject body = request.json();
        for (const Json &change : body.at("changes").as_array())
            ASSERT_EQ(change.at("data").at("nr"), next++);
    }
    EXPECT_EQ(waiting(), 0);
}

// One sync makes at most twenty requests of 50 changes, so 1000 of the 1010 go and 10 are left.
// Nobody calls sync() again; the repository has to send the rest on its own, hence the polling.
TEST_F(OrdersSync, WhatIsLeftAfterTwentyRequestsFollowsByItself)
{
    queueMany(1010);
    sync();
    EXPECT_EQ(waiting(), 10);
    EXPECT_TRUE(spinUntil([&] { return waiting() == 0; }));
}

// A 400 for five changes doesn't say which one is wrong, so the till sends them singly: b1, b2,
// then the bad one, which is refused alone and dropped. After that b4 and b5 go together again,
// and the till asks from 0 instead of 9 to get back the server's documents.
TEST_F(OrdersSync, OneBadChangeDoesNotTakeOthersWithIt)
{
    for (const char *id : {"b1", "b2", "bad", "b4", "b5"})
        queue("order", id);
    // Searches the raw body, so both the portion that contains the bad bill and the request with
    // that bill alone are refused.
    server.on(path, [](const Request &request) {
        return request.body.contains("\"bad\"") ? refusal(400, "invalid-input", "That bill makes no sense.") : replyWith(request, {{"seq", 9}});
    });
    sync();
    EXPECT_EQ(exchanges(), (QStringList{"5 since 0", "1 since 0", "1 since 9", "1 since 9", "2 since 0"}));
    EXPECT_EQ(refused, QStringList{"That bill makes no sense."});
    EXPECT_EQ(waiting(), 0);
}

TEST_F(OrdersSync, ARefusedBillIsSaidAndReplacedByTheServers)
{
    queue("bk", "booking");
    queue("order", "b1");
    till.run([](Tx &tx) { putDoc(tx, "R1", "order", "b1", R"({"f":1,"s":"p"})"); });
    // The server lists a request before it calls this handler, so the size is 1 during the first
    // request and 2 during the second.
    server.on(path, [&](const Request &request) {
        if (server.requests().size() > 1)
            return replyWith(request, {{"seq", 9}, {"docs", JsonArray{doc("order", "b1", 3, {{"f", 1}, {"s", "v"}})}}});
        // The 7 is not an object with an id and a message. It must be passed over without losing
        // the two real refusals after it.
        JsonArray rejected{7};
        for (const Json &id : idsIn(request))
            rejected.push_back({{"id", id}, {"message", "No."}});
        return replyWith(request, {{"seq", 9}, {"rejected", rejected}});
    });
    sync();
    // The first reply says 9, yet the second request asks from 0: the till had stored its own
    // version of the refused bill and needs the server's, which is older than 9, here number 3.
    EXPECT_EQ(exchanges(), (QStringList{"2 since 0", "0 since 0"}));
    EXPECT_EQ(refused, (QStringList{"No.", "No."}));
    EXPECT_EQ(stored("order", "b1"), R"({"f":1,"s":"v"})");
}

// A device that hosts the local network also sends for those that can't. Nobody's change may keep it from syncing.
TEST_F(OrdersSync, AnothersBadChangeDoesNotStopTheHost)
{
    // The till's own queue is empty. This change belongs to the device "tablet" and is known only
    // through the overlay, yet it is the one change counted in the first request below.
    const auto keep = [](Tx &tx) {
        ordersOverlay().add(tx, "R1", {{.id = "theirs", .dev = "tablet", .data = {{"k", "order"}, {"doc", "b9"}}}});
    };
    till.run(keep);
    till.now += 901'000;
    orders->setHostsLan(true);
    server.on(path, [](const Request &request) {
        return request.json().contains("changes") ? refusal(400, "invalid-input", "No.") : replyWith(request, {{"seq", 4}});
    });
    sync();
    // After the 400 the same sync goes on without the other device's change and still reaches 4.
    // If it sent the change again each time, the host would never receive anything.
    EXPECT_EQ(exchanges(), (QStringList{"1 since 0", "0 since 0"}));
    EXPECT_EQ(seq(), 4);

    till.run([](Tx &tx) { putDoc(tx, "R1", "order", "b9", R"({"f":1})", {.day = 20260501}); });   // as the other device sent it
    server.on("/v1/restaurants/R1/orders?day=20260501", jsonReply({{"docs", JsonArray{doc("order", "b9", 5, {{"f", 1}, {"n", "7"}})}}}));
    // Echoing "chk" as "has" tells the till that the server has the change after all. The stored
    // bill has a day but no sequence number, so the till gets that day's bills and replaces its
    // copy with the one that has number 7.
    server.on(path, [](const Request &request) { return replyWith(request, {{"has", elementsOf(memberOf(request.json(), "chk"))}}); });
    sync();
    EXPECT_EQ(stored("order", "b9"), R"({"f":1,"n":"7"})");
    // Once the question has been answered, the next request must not repeat it.
    sync();
    EXPECT_FALSE(server.requests().back().json().contains("chk"));
}

// Somebody has changed an order to a supplier, then its goods came. Both were sent, but no answer came back.
TEST_F(OrdersSync, WhatTheServerHasIsNotHiddenByWhatItHasRefusedBefore)
{
    // Both changes are for the same document, and each says in "was" what it was based on: the
    // first goes from 0 to 1, the second from 1 to 2.
    const auto change = [this](int number) {
        return till.run([&](Tx &tx) {
            return queueOrderChange(tx, "R1", {.kind = "po", .op = "put", .docId = "P1", .details = {{"data", {{"nr", number}}}, {"was", {{"nr", number - 1}}}}});
        });
    };
    change(1);
    const QString known = change(2);
    // Requests with changes fail; one without them learns that the second change is known and gets
    // the document with 2. The first change has no such answer, but laid over that document it
    // must not turn the 2 back into 1.
    server.on(path, [&known](const Request &request) {
        return request.json().contains("changes") ? refusal(503, "busy", "Later.") : replyWith(request, {{"has", JsonArray{Json(jsonText(known))}}, {"docs", JsonArray{doc("po", "P1", 8, {{"nr", 2}})}}});
    });
    EXPECT_THROW(sync(), AppException);
    EXPECT_EQ(till.run([](Tx &tx) { return boardDocNow(tx, "R1", "po", "P1"); }).at("nr"), 2);
}

TEST_F(OrdersSync, ABillThatWaitsIsNotOverwrittenAndComesAgain)
{
    queueMany(50);   // leave the bill for the next request
    queue("order", "b1");
    // One document for each case: a bill with a change still waiting, a hold older than the
    // server's deletion, a hold newer than it, and a table that the reply doesn't mention.
    till.run([](Tx &tx) {
        putDoc(tx, "R1", "order", "b1", R"({"f":1,"s":"p"})");
        putDoc(tx, "R1", "hold", "gone", "{}", {.seq = 3});
        putDoc(tx, "R1", "hold", "newer", R"({"a":1})", {.seq = 99});
        putDoc(tx, "R1", "run", "T9", R"({"o":1})", {.seq = 3});
        setOrdersSeq(tx, "R1", 10);
    });
    // A null document is a deletion. The unknown kind "xyz" and the bare 7 must be skipped without
    // stopping the others from being stored.
    server.on(path, [](const Request &request) {
        return replyWith(request, {{"seq", 30}, {"docs", JsonArray{doc("order", "b1", 21, {{"f", 1}, {"s", "u"}}), doc("hold", "gone", 22, nullptr),
                                                                   doc("hold", "newer", 23, nullptr), doc("xyz", "b2", 24, {{"f", 1}}), 7}}});
    });
    // The push follows on from 10, but it holds a bill whose own change hasn't been sent. Storing
    // it would overwrite that change, and skipping it while moving on to 21 would lose the
    // document, so nothing is taken.
    till.run([](Tx &tx) { EXPECT_FALSE(storePush(tx, "R1", {{"from", 10}, {"seq", 21}, {"docs", JsonArray{doc("order", "b1", 21, {{"s", "u"}})}}})); });
    EXPECT_EQ(seq(), 10);
    sync();
    // The first reply moves the till to 30 while b1 still waits, so its document is left alone.
    // The second request sends b1, and its reply brings the document again, which can then be
    // stored.
    EXPECT_EQ(exchanges(), (QStringList{"50 since 10", "1 since 30"}));
    EXPECT_EQ(seq(), 30);
    EXPECT_EQ(stored("order", "b1"), R"({"f":1,"s":"u"})");
    // Deletion 22 is later than the stored 3, so the row goes. For "newer" the stored 99 is later
    // than 23, so it stays.
    EXPECT_EQ(stored("hold", "gone"), "nothing");
    EXPECT_EQ(stored("hold", "newer"), R"({"a":1})");
    EXPECT_EQ(stored("run", "T9"), R"({"o":1})");

    // From 0 the reply counts as the full list, so a table that isn't in it is removed. From 10 it
    // was only a list of differences, and T9 had to stay.
    till.run([](Tx &tx) { setOrdersSeq(tx, "R1", 0); });
    sync();
    EXPECT_EQ(stored("run", "T9"), "nothing") << "the table is free when it is not among all documents";
    // A push is taken only if it starts where the till stands. The first goes from 30 to 31; the
    // next starts at 32, which leaves a gap after 31, so it is refused and the place stays at 31.
    till.run([](Tx &tx) {
        EXPECT_TRUE(storePush(tx, "R1", {{"from", 30}, {"seq", 31}, {"docs", JsonArray{doc("run", "T1", 31, {{"o", 5}})}}}));
        EXPECT_FALSE(storePush(tx, "R1", {{"from", 32}, {"seq", 33}, {"docs", JsonArray{doc("run", "T2", 33, {{"o", 5}})}}}));
    });
    EXPECT_EQ(seq(), 31);
}

TEST_F(OrdersSync, AnAccountThatPromisesMoreForEverHearsWhatWaits)
{
    till.run([](Tx &tx) {
        setOrdersSeq(tx, "R1", 10);
        queueOrderChange(tx, "R1", {.kind = "run", .op = "close", .docId = "T1", .details = {{"was", JsonArray()}}});
    });
    // Every reply promises more but never gets past 10. Were the till to fetch everything before
    // it sends, the waiting change would never leave; the second request has to carry it.
    server.on(path, [](const Request &request) { return replyWith(request, {{"seq", 10}, {"more", true}}); });
    sync();
    // Only the first two are compared, since the number of requests that follow is not the point
    // here.
    EXPECT_EQ(exchanges().first(2), (QStringList{"0 since 10", "1 since 10"}));
    EXPECT_EQ(waiting(), 0);
}

// The account may have counted them already, though its answer isn't here yet.
TEST_F(OrdersSync, PointsThatWaitAreNotCountedTwice)
{
    // The 50 points wait here, and the pushed total of 50 may already include them. Storing the
    // total with the change still on top would show 100, so the push is refused and the waiting
    // change alone gives 50.
    till.run([](Tx &tx) {
        setOrdersSeq(tx, "R1", 10);
        queueOrderChange(tx, "R1", {.kind = "loy", .op = "adj", .docId = "asha", .details = {{"cu", "asha"}, {"pts", 50}}});
        EXPECT_FALSE(storePush(tx, "R1", {{"from", 10}, {"seq", 11}, {"docs", JsonArray{doc("loy", "asha", 11, {{"p", 50}})}}}));
        EXPECT_EQ(loyaltyNow(tx, "R1").value("asha").points, 50);
    });
}

TEST_F(OrdersSync, AllWhoComeDuringASyncShareTheNextOne)
{
    int ended = 0;
    server.hold();
    // Takes what it needs as parameters, which live in the coroutine itself. The counter is a
    // reference, so it has to outlive all four syncs; the test waits for them before it ends.
    const auto syncAndCount = [](std::shared_ptr<OrdersRepository> orders, int &ended) -> Task<> {
        co_await orders->sync("R1");
        ++ended;
    };
    launch("first", syncAndCount(orders, ended));
    // The change may be queued only after the first request has arrived, or it could go out with
    // that one. The three later callers can't rely on the running sync, which left without the
    // change, so they share a second.
    ASSERT_TRUE(spinUntil([&] { return server.count(path) == 1; }));
    queue("bk", "1");
    for (int i = 0; i < 3; ++i)
        launch("later", syncAndCount(orders, ended));
    server.release();
    ASSERT_TRUE(spinUntil([&] { return ended == 4; }));
    EXPECT_EQ(exchanges(), (QStringList{"0 since 0", "1 since 0"}));
}

TEST_F(OrdersSync, WaitsWhenTheServerCannotTakeThem)
{
    queue("bk", "1");
    // A server that answers gives its own message, while a lost connection gives the till's.
    // Either way sync() throws and the change stays queued.
    for (const auto &[reply, message] : {std::pair(refusal(503, "busy", "Too busy."), "Too busy."),
                                         {{.sent = ScriptedServer::Sent::LostAtOnce}, "No internet connection. Check your network and try again."}}) {
        server.on(path, reply);
        std::string said;
        try {
            sync();
        } catch (const AppException &problem) {
            said = problem.message.toStdString();
        }
        EXPECT_EQ(said, message);
    }
    // Two failed syncs make two attempts of the one change. Failing to arrive is not a refusal, so
    // the list of refusals stays empty.
    EXPECT_EQ(till.run([](Tx &tx) { return pendingChangesOf(tx, "R1", {"order"}); }).front().attempts, 2);
    EXPECT_TRUE(refused.isEmpty());
}

// Accepting a guest's order: what the person reads, whatever happens to the request.
TEST_F(OrdersSync, ADecisionNeverStaysQueued)
{
    using Sent = ScriptedServer::Sent;
    const OrderChange accept{.kind = "qr", .op = "accept", .docId = "g1"};
    // No value from decide() means that it was accepted, so that case gets a text of its own. The
    // last argument completes the offline message: "Connect to accept or reject."
    const auto decide = [&] { return waitFor(orders->decide("R1", accept, "accept or reject")).value_or(OrdersRepository::Refusal{"accepted"}).message.toStdString(); };
    EXPECT_EQ(decide(), "accepted");
    server.on(path, {.sent = Sent::LostAtOnce});
    EXPECT_EQ(decide(), "You are offline. Connect to accept or reject.");
    EXPECT_EQ(waiting(), 0);
    // An answer without "acks" says nothing about the decision. The person is told to try again,
    // and the change leaves the queue, as it must not take effect later unseen.
    server.on(path, jsonReply(JsonObject()));
    EXPECT_EQ(decide(), "Could not reach the server. Try again.");
    EXPECT_EQ(waiting(), 0);
    server.on(path, refusal(400, "invalid-input", "Too late."));
    EXPECT_EQ(decide(), "Too late.");

    size_t tries = 0;
    // The till repeats the request by itself. A lost reply doesn't show whether the server has
    // decided, and the second answer settles it.
    server.on(path, [&](const Request &request) { return ++tries == 1 ? ScriptedServer::Reply{.sent = Sent::LostAtOnce} : takeAll(request); });
    EXPECT_EQ(decide(), "accepted") << "only the reply got lost";
    tries = 0;
    // The first reply acknowledges the decision and promises more documents. That fetching them
    // fails with 503 changes nothing about what was decided.
    server.on(path, [&](const Request &request) {   // the next request fails, after the server has decided
        return ++tries == 1 ? replyWith(request, {{"more", true}, {"seq", 5}}) : refusal(503, "busy", "Too busy.");
    });
    EXPECT_EQ(decide(), "accepted");
    EXPECT_TRUE(refused.isEmpty());
}

// The refusal goes to the caller who waits for this id and not to the signal. No value means only
// "not refused": it comes back for a change that was taken and also for one that couldn't be sent
// and still waits.
TEST_F(OrdersSync, AConfirmedChangeGetsItsAnswerAndNobodyElseDoes)
{
    const QString id = queue("run", "T1");
    server.on(path, [&](const Request &request) { return replyWith(request, {{"rejected", JsonArray{{{"id", jsonText(id)}, {"message", "The table is taken."}}}}}); });
    EXPECT_EQ(waitFor(orders->confirm("R1", id)), "The table is taken.");
    EXPECT_TRUE(refused.isEmpty());
    EXPECT_EQ(waitFor(orders->confirm("R1", queue("run", "T1"))), std::nullopt);
    server.on(path, {.sent = ScriptedServer::Sent::LostAtOnce});
    EXPECT_EQ(waitFor(orders->confirm("R1", queue("run", "T1"))), std::nullopt);
    EXPECT_EQ(waiting(), 1);
}

TEST_F(OrdersSync, OnALineThatHangsAChangeGoesOnAndItsRefusalIsToldLater)
{
    const QString id = queue("run", "T1");
    server.on(path, [&](const Request &request) { return replyWith(request, {{"rejected", JsonArray{{{"id", jsonText(id)}, {"message", "The table is taken."}}}}}); });
    server.hold();
    // The outer optional tells whether confirm() has ended, the inner one what it answered. "none"
    // below keeps "never ended" apart from "ended without a refusal".
    std::optional<std::optional<QString>> answer;
    // The lambda is gone once this statement ends, while the coroutine goes on. Captures would be
    // lost with it, so everything is passed as a parameter.
    launch("confirm", [](auto orders, QString id, auto &answer) -> Task<> { answer = co_await orders->confirm("R1", id); }(orders, id, answer));
    EXPECT_TRUE(spinUntil([&] { return answer.has_value(); }, 5000)) << "the kitchen waits";
    EXPECT_EQ(answer.value_or("none"), std::nullopt);
    // confirm() has already returned, so the late refusal has no caller left and must come through
    // the signal.
    server.release();
    EXPECT_TRUE(spinUntil([&] { return refused == QStringList{"The table is taken."}; }));
}
