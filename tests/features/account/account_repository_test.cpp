/*
 * Runs the account repository on a test device against a scripted server. Accounts reach the
 * database through fetch(), which asks /v1/bootstrap, or through save(), and are read back with
 * cached(). Several tests first queue work as one person and then save the account of another:
 * work that the next person may not send makes save() throw UnsentChanges with its count, unless
 * the second argument allows the loss. Others follow what else is kept on the device, such as the
 * clock offset, the active restaurant and printer settings.
 */
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "core/db/unsent.h"
#include "features/account/account_repository.h"
#include "features/account/stored_account.h"
#include "features/data/refused_sales.h"
#include "features/settings/settings_repository.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

JsonObject restaurant(const char *id, const char *settings = "{}")
{
    return {{"id", id}, {"name", id}, {"country", "IN"}, {"role", "owner"}, {"v", 3}, {"settings", parseJsonObject(settings)}};
}

// An account without restaurants is one that still needs onboarding.
JsonObject account(const char *user, const JsonArray &restaurants)
{
    return {{"user", {{"id", user}, {"fullName", "Asha Rao"}}}, {"needsOnboarding", restaurants.empty()}, {"restaurants", restaurants}};
}

struct Accounts : ::testing::Test {
    ScriptedServer server;
    Device till{server.url()};
    std::shared_ptr<AccountRepository> accounts = till.get<AccountRepository>();

    void SetUp() override { till.holdTokens(); }
    // Without `now` the reply carries a null time, which must leave the stored clock offset as it
    // is.
    void serverHas(JsonObject account, const Json &now = nullptr)
    {
        account["now"] = now;
        server.on("/v1/bootstrap", jsonReply(account));
    }
    std::string value(const char *key)
    {
        // A missing key reads as "none", so tests can tell it from an empty value.
        return till.run([key](Tx &tx) { return getValue(tx, key).value_or("none").toStdString(); });
    }
    void change(const JsonObject &patch) { waitFor(till.get<SettingsRepository>()->change("R1", patch)); }
    std::vector<std::string> restaurantIds()
    {
        const Account stored = waitFor(accounts->cached()).value();
        std::vector<std::string> ids;
        for (const Restaurant &restaurant : stored.restaurants)
            ids.push_back(restaurant.id.toStdString());
        return ids;
    }
};

}

TEST_F(Accounts, AFetchStoresAllAndKeepsUnsentChangesOnTop)
{
    EXPECT_EQ(waitFor(accounts->cached()), std::nullopt);
    JsonObject first = restaurant("R2");
    first["agent"] = {{"name", "Ravi"}, {"phone", "919876543210"}};
    // The server is 2500.5 ms ahead, and the offset is stored in whole milliseconds. R2 stands
    // before R1 to show that the order of the server is kept, not that of the ids.
    serverHas(account("U1", {first, restaurant("R1", R"({"cur":"INR"})")}), till.now + 2500.5);
    const Account fetched = waitFor(accounts->fetch());
    EXPECT_EQ(restaurantIds(), (std::vector<std::string>{"R2", "R1"}));
    EXPECT_EQ(waitFor(accounts->cached()), fetched);
    EXPECT_EQ(value("clock.offsetMs"), "2500");
    change({{"cur", "USD"}});
    // R2 is gone from this reply and must vanish from the device too.
    serverHas(account("U1", {restaurant("R1", R"({"cur":"INR","bd":1})")}));
    // The unsent USD covers the server's INR, while bd, which was not changed here, comes from the
    // server.
    EXPECT_EQ(writeJson(waitFor(accounts->fetch()).restaurants.at(0).settings), R"({"cur":"USD","bd":1})");
    EXPECT_EQ(restaurantIds(), std::vector<std::string>{"R1"});
    EXPECT_EQ(value("clock.offsetMs"), "2500");
}

TEST_F(Accounts, AnotherPersonsUnsentChangesAreNotLostUnasked)
{
    waitFor(accounts->save(Account::fromJson(account("U1", {restaurant("R1")}))));
    waitFor(accounts->setActiveRestaurant("R1"));
    change({{"cur", "USD"}});
    const Account colleague = Account::fromJson(account("U2", {restaurant("R3")}));
    // The refused save must leave U1 stored, which is checked after the catch.
    try {
        waitFor(accounts->save(colleague));
        ADD_FAILURE();
    } catch (const UnsentChanges &e) {
        EXPECT_EQ(e.count, 1);
        EXPECT_TRUE(e.message.startsWith("1 change on this device has not synced yet and will be lost.")) << e.what();
    }
    EXPECT_EQ(waitFor(accounts->cached())->user.id, "U1");
    // With consent the change is dropped. The active restaurant goes as well, since U2 does not
    // work in R1.
    waitFor(accounts->save(colleague, true));
    EXPECT_EQ(waitFor(accounts->cached()), colleague);
    EXPECT_EQ(waitFor(accounts->activeRestaurantId()), std::nullopt);
    EXPECT_EQ(till.run(&pendingChangeCount), 0);
}

TEST_F(Accounts, WhoeverMayBillThereSendsWhatTheLastPersonSold)
{
    waitFor(accounts->save(Account::fromJson(account("U1", {restaurant("R1"), restaurant("R2")}))));
    change({{"cur", "USD"}});
    // Both restaurants get the same work: an order in the outbox, one with neither an outbox entry
    // nor a seq, which counts as refused, and one that has been sent. The money entry is kept back
    // until its bill goes, and is tied to it by ref.
    till.run([](Tx &tx) {
        for (const char *id : {"R1", "R2"}) {
            addToOutbox(tx, {.id = QString("sale") + id, .restaurantId = id, .kind = "order", .docId = "queued", .op = "put", .data = "{}", .createdAt = 1});
            putDoc(tx, id, "order", "queued", "{}", {.seq = 4});
            putDoc(tx, id, "order", "refused", "{}");
            putDoc(tx, id, "order", "sent", "{}", {.seq = 5});
            keepForItsBill(tx, {.id = QString("cash") + id, .restaurantId = id, .kind = "money", .docId = "money", .op = "patch", .data = R"({"op":"txn","ref":"refused"})"});
            setValue(tx, QString("heldCarts/") + id, "[]");
            setValue(tx, QString("orders.kot.") + id, "7");
        }
    });
    const Account next = Account::fromJson(account("U2", {restaurant("R1")}));
    try {
        // U2 owns R1 and may send what waits there, so only R2 counts. The money kept for the
        // refused bill does not add to the number.
        waitFor(accounts->save(next));
        ADD_FAILURE();
    } catch (const UnsentChanges &e) {
        EXPECT_EQ(e.count, 2) << "a queued and a refused bill of R2";
    }
    waitFor(accounts->save(next, true));
    till.run([](Tx &tx) {
        // R1 keeps two of its three orders, R2 none.
        EXPECT_EQ(docsOfKind(tx, "R1", "order").size(), 2u);
        EXPECT_EQ(docsOfKind(tx, "R2", "order").size(), 0u);
        EXPECT_EQ(restaurantsWithChanges(tx), QStringList("R1"));
        EXPECT_TRUE(sendWithItsBill(tx, "R1", "refused")) << "its money comes into the books with it";
        EXPECT_FALSE(sendWithItsBill(tx, "R2", "refused"));
        EXPECT_TRUE(getValue(tx, "heldCarts/R1") && getValue(tx, "orders.kot.R1") && !getValue(tx, "heldCarts/R2") && !getValue(tx, "orders.kot.R2"));
    });
}

// Its printers are connected to it and its phones are paired with it, whoever stands behind the counter.
TEST_F(Accounts, WhatADeviceIsInARestaurantStaysForWhoeverWorksThere)
{
    // Keys that end in an id belong to that restaurant. Those without one share the fate of
    // restaurant.active, which holds R1 in this test, as do all these keys.
    const std::vector<const char *> keys{"hw", "lan.host.R1", "lan.key.R1", "lan.pair.R2", "pj.done.R1", "print.to.R1", "printers.R1", "printers.R2", "printers.recent", "restaurant.active"};
    JsonObject cook = restaurant("R1");
    cook["role"] = "kitchen";
    struct Case { const char *next; JsonArray restaurants; std::string left; };
    // A cook has few rights, yet keeps what the device is in R1. The id "1" in the fourth case is
    // the tail of "R1", so a key must match the whole id and not just end with it.
    const std::vector<Case> cases{
        {"U1", {restaurant("R1"), restaurant("R2")}, "hw lan.host.R1 lan.key.R1 lan.pair.R2 pj.done.R1 print.to.R1 printers.R1 printers.R2 printers.recent restaurant.active "},
        {"U2", {cook}, "hw lan.host.R1 lan.key.R1 pj.done.R1 print.to.R1 printers.R1 printers.recent restaurant.active "},
        {"U2", {restaurant("R2")}, "lan.pair.R2 printers.R2 "},
        {"U2", {restaurant("R3"), restaurant("1")}, ""},
        {"U2", {}, ""},
    };
    // The expected rest is the same for all three ways. The second has no step of its own: the
    // next account is simply saved over the old one.
    for (const std::string last : {"signs out", "is signed out from elsewhere", "is dismissed"})
        for (const Case &c : cases) {
            waitFor(accounts->save(Account::fromJson(account("U1", {restaurant("R1"), restaurant("R2")}))));
            till.run([&](Tx &tx) {
                for (const char *key : keys)
                    setValue(tx, key, "R1");
                if (last == "signs out")
                    leaveAccount(tx);
            });
            // U1 is first stored without restaurants. The keys must outlast this, or nothing would
            // be left for whoever comes next.
            if (last == "is dismissed")
                waitFor(accounts->save(Account::fromJson(account("U1", {}))));
            waitFor(accounts->save(Account::fromJson(account(c.next, c.restaurants))));
            std::string left;
            for (const char *key : keys)
                left += value(key) == "none" ? "" : key + std::string(" ");
            EXPECT_EQ(left, c.left) << c.next << " in " << writeJson(c.restaurants) << " after one who " << last;
        }
}

// The owner has noted an expense without internet, and a captain signs in there next.
TEST_F(Accounts, WhoeverBillsIsAskedBeforeWhatTheyMayNotSendIsLost)
{
    waitFor(accounts->save(Account::fromJson(account("U1", {restaurant("R1")}))));
    change({{"cur", "USD"}});
    till.run([](Tx &tx) {
        addToOutbox(tx, {.id = "sale", .restaurantId = "R1", .kind = "order", .docId = "bill", .op = "put", .data = "{}", .createdAt = 1});
        addToOutbox(tx, {.id = "paid", .restaurantId = "R1", .kind = "money", .docId = "money", .op = "patch", .data = R"({"op":"txn","t":"sale","ref":"bill"})", .createdAt = 2});
        addToOutbox(tx, {.id = "gas", .restaurantId = "R1", .kind = "money", .docId = "money", .op = "patch", .data = R"({"op":"exp","a":90000})", .createdAt = 3});
        // Each text serves as id, document and data at once, which keeps the seven entries
        // distinct. With the setting and the three entries above, eleven changes wait.
        for (const char *change : {R"({"k":"order","op":"put","was":[]})", R"({"k":"order","op":"void"})", R"({"k":"order","op":"void","apv":"A1"})", R"({"k":"run","op":"cancel"})", R"({"k":"run","op":"kot","was":["L1"]})",
                                   R"({"k":"run","op":"rm"})", R"({"k":"day","op":"close"})"})
            addToOutbox(tx, {.id = change, .restaurantId = "R1", .kind = "order", .docId = change, .op = "put", .data = change, .createdAt = 4});
    });
    // Gives the count that save() complains of, or 0 when it goes through. A refused save changes
    // nothing, so the next role meets the same outbox.
    const auto refusedTo = [&](const char *role) {
        JsonObject next = restaurant("R1");
        next["role"] = role;
        try {
            waitFor(accounts->save(Account::fromJson(account("U2", {next}))));
            return 0LL;
        } catch (const UnsentChanges &e) {
            return (long long)e.count;
        }
    };
    // Four of the eleven are left that a captain may send: a sale and its payment are among them,
    // since the expense is the only money entry named here.
    EXPECT_EQ(refusedTo("captain"), 7) << "the expense, the setting, an edited and a cancelled bill, a cancelled table, dishes taken off a KOT, and the day's close";
    EXPECT_EQ(refusedTo("cashier"), 4) << "the setting, both bills and the table";
    // The owner has to come last, because this save succeeds and makes U2 the stored person. All
    // eleven changes are still there after it.
    EXPECT_EQ(refusedTo("owner"), 0);
    EXPECT_EQ(till.run(&pendingChangeCount), 11);
}

TEST_F(Accounts, AnUnreadableReplyChangesNothing)
{
    serverHas(account("U1", {restaurant("R1")}), till.now + 10);
    waitFor(accounts->fetch());
    JsonObject broken = restaurant("R1");
    // The name is required, so the whole reply is refused.
    broken.erase("name");
    serverHas(account("U1", {broken}), till.now + 99);
    EXPECT_THROW(waitFor(accounts->fetch()), JsonProblem);
    EXPECT_EQ(restaurantIds(), std::vector<std::string>{"R1"});
    // Still 10 and not 99: the time of a reply is not taken over when its account cannot be read.
    EXPECT_EQ(value("clock.offsetMs"), "10");
}

TEST_F(Accounts, ANewRestaurantIsWhereWorkGoesOn)
{
    server.on("/v1/onboarding", jsonReply(account("U1", {restaurant("R1")})));
    server.on("/v1/restaurants", jsonReply(account("U1", {restaurant("R1"), restaurant("R2")})));
    // The empty third argument leaves no member in the request body, and neither does the missing
    // state of the Annex below.
    waitFor(accounts->completeOnboarding({.country = "IN", .restaurantId = "R1", .restaurantName = "Spice Route", .state = "29"}, "Asha Rao", {}, "26ABCDEFGH"));
    EXPECT_EQ(waitFor(accounts->activeRestaurantId()), "R1");
    EXPECT_EQ(waitFor(accounts->addRestaurant({.country = "IN", .restaurantId = "R2", .restaurantName = "Annex"})).restaurants.size(), 2u);
    // The new restaurant becomes active even though R1 was active before.
    EXPECT_EQ(waitFor(accounts->activeRestaurantId()), "R2");
    EXPECT_EQ(server.requests().at(0).body, R"({"fullName":"Asha Rao","refCode":"26ABCDEFGH","restaurantId":"R1","restaurantName":"Spice Route","country":"IN","state":"29"})");
    EXPECT_EQ(server.requests().at(1).body, R"({"restaurantId":"R2","restaurantName":"Annex","country":"IN"})");
}

// Each device asks every minute.
TEST_F(Accounts, WhatHasNotChangedIsNotSentAgain)
{
    JsonObject reply = account("U1", {restaurant("R1", R"({"cur":"INR"})")});
    reply["now"] = till.now + 2500;
    // Answers 304 without a body once the client sends back the tag it was given. The time in
    // `reply` stays fixed while the clock of the device moves on.
    const auto answer = [&reply](const ScriptedServer::Request &request) {
        ScriptedServer::Reply whole = jsonReply(reply);
        whole.headers += "ETag: \"one\"\r\n";
        return request.header("if-none-match") == "\"one\"" ? ScriptedServer::Reply{.status = 304} : whole;
    };
    server.on("/v1/bootstrap", answer);
    const Account first = waitFor(accounts->fetch());
    till.now += 60'000;
    EXPECT_EQ(waitFor(accounts->fetch()), first);
    EXPECT_EQ(server.requests().at(1).header("if-none-match"), "\"one\"");
    // Measured again a minute later, the old time would give 2500 - 60,000 = -57,500.
    EXPECT_EQ(value("clock.offsetMs"), "2500") << "the time of the first answer has passed";
}

TEST_F(Accounts, AnOlderReplyNeverHidesWhatWasStoredMeanwhile)
{
    const JsonObject older = account("U1", {restaurant("R1")}), newer = account("U1", {restaurant("R1"), restaurant("R2")});
    // The first request gets the older account and a later one the newer, so a fetch that asks
    // again ends up right.
    server.on("/v1/bootstrap", [&](const ScriptedServer::Request &) { return jsonReply(server.count("/v1/bootstrap") == 1 ? older : newer); });
    server.hold();
    auto fetching = accounts->fetch();
    // The request must be under way before the save. Otherwise the fetch would start after it, and
    // there would be no older reply to overtake.
    ASSERT_TRUE(spinUntil([&] { return server.count("/v1/bootstrap") == 1; }));
    waitFor(accounts->save(Account::fromJson(newer)));
    server.release();
    // Two restaurants show that the held reply, which knows only R1, did not win over the saved
    // account.
    EXPECT_EQ(waitFor(std::move(fetching)).restaurants.size(), 2u);
}
