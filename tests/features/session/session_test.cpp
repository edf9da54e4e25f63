/*
 * Runs one device's session, sync, storage and app lock against a scripted server, and checks who
 * is signed in, where, and what still waits to be sent. A test usually signs in, saves changes,
 * scripts replies and runs a sync cycle; a scripted reply holds until its path is scripted again.
 * Steps within a test build on each other, since the device keeps its storage throughout. Tasks
 * are finished with waitFor, while effects that arrive later are awaited with spinUntil.
 */
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "features/account/stored_account.h"
#include "features/money/money_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/orders/orders_repository.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/inventory/stock_commands.h"
#include "features/security/app_lock_controller.h"
#include "features/security/pin_store.h"
#include "features/settings/settings_repository.h"
#include "platform/connectivity.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

// Gives the JSON of a bootstrap reply. signIn() also parses it into the stored account, so what
// the device has and what the server says share one shape. The first restaurant listed is the one
// that becomes active when nothing else is chosen.
JsonObject accountOf(const char *person, std::initializer_list<const char *> restaurants, const JsonObject &settings = {})
{
    JsonArray list;
    for (const char *id : restaurants)
        list.push_back({{"id", id}, {"name", id}, {"country", "IN"}, {"role", "owner"}, {"v", 1}, {"settings", settings}});
    return {{"user", {{"id", person}}}, {"needsOnboarding", false}, {"restaurants", list}};
}

struct Session : ::testing::Test {
    ScriptedServer server;
    Device till{server.url()};
    // Nobody has opened a D-Bus connection by this name, so the network state of the machine
    // running the tests stays out. Tests report states through hear() instead.
    std::shared_ptr<Connectivity> connectivity = std::make_shared<Connectivity>(QDBusConnection("none"));
    std::shared_ptr<SessionController> session;

    Session()
    {
        // Has to come before the first get, so that the controllers are built with this
        // Connectivity.
        till.providers.use(connectivity);
        session = till.get<SessionController>();
        server.on("/v1/bootstrap", jsonReply(accountOf("asha", {"R1", "R2"})));
        // Acknowledges every change it receives by its id, which takes them out of the queue. The
        // settings it returns are empty, so a currency that was set to USD is gone again once it
        // has synced.
        server.on("/v1/restaurants/R1/settings", [](const ScriptedServer::Request &request) {
            JsonArray ids;
            const JsonObject body = request.json();
            for (const Json &change : body.at("changes").as_array())
                ids.push_back(change.at("id"));
            return jsonReply({{"restaurant", {{"settings", JsonObject()}, {"v", 2}}}, {"acks", ids}});
        });
        for (const char *path : {"/v1/auth/logout", "/v1/restaurants/R1/sync", "/v1/restaurants/R2/sync", "/v1/restaurants/R1/orders/sync",
                                 "/v1/restaurants/R2/orders/sync"})
            server.on(path, jsonReply(JsonObject()));
    }
    // Leaves the device as a finished login would, without asking the server: the account is
    // stored and the tokens are held before the session hears of it.
    void signIn(const char *person = "asha", std::initializer_list<const char *> restaurants = {"R1", "R2"})
    {
        const Account account = waitFor(till.get<AccountRepository>()->save(Account::fromJson(accountOf(person, restaurants))));
        till.holdTokens();
        waitFor(session->signedIn(account));
    }
    std::shared_ptr<AppLockController> signInWithPin()       // which is asked for as soon as somebody comes back
    {
        signIn();
        // The PIN and its policy are stored before the lock starts, so that start() finds them.
        till.run([](Tx &tx) {
            storePin(tx, 1, "2580");
            storePinPolicy(tx, {.appLock = true, .lockAfter = LockAfter::Now});
        });
        const auto lock = till.get<AppLockController>();
        waitFor(lock->start());
        return lock;
    }
    void change(const JsonObject &patch) { waitFor(till.get<SettingsRepository>()->change("R1", patch)); }
    // A cycle that fails does not throw here; the failure is in the status that comes back.
    SyncStatus sync()
    {
        const auto controller = till.get<SyncController>();
        waitFor(controller->syncNow());
        return controller->status();
    }
    // Tells whose data is stored, not who is signed in. The two differ after a sign-out that had
    // to keep something: where() is "out" while this is still "asha".
    std::string person()
    {
        const auto stored = till.run(&storedAccount);
        return stored ? stored->user.id.toStdString() : "nobody";
    }
    // "out", "new" or the active restaurant.
    std::string where() const
    {
        // Without a state, a start that failed gives its error sentence, and one that has not
        // finished gives "loading".
        if (!session->state())
            return session->error().value_or("loading").toStdString();
        if (const SignedIn *now = session->whoIsSignedIn())
            return now->restaurantId.toStdString();
        // What is neither signed in nor signed out is a person who has no restaurant yet.
        return *session->state() == SessionState(SignedOut()) ? "out" : "new";
    }
};

}

TEST_F(Session, StartsWhereThePersonLeftOff)
{
    waitFor(session->start());
    EXPECT_EQ(where(), "out");
    till.holdTokens();
    // There are tokens but no stored account, so the start has to ask the server, and the lost
    // connection becomes its error.
    server.on("/v1/bootstrap", {.sent = ScriptedServer::Sent::LostAtOnce});
    const auto start = [this] {
        // A new controller over the same providers acts as a restart: what it held in memory is
        // gone, what is stored remains.
        session = std::make_shared<SessionController>(till.providers);
        waitFor(session->start());
        return where();
    };
    EXPECT_EQ(start(), "No internet connection. Check your network and try again.");
    server.on("/v1/bootstrap", jsonReply(accountOf("asha", {})));
    waitFor(session->start());
    EXPECT_EQ(where(), "new");
    const size_t requests = server.requests().size();
    struct Case { std::initializer_list<const char *> restaurants; const char *active, *where; };
    // The active restaurant is stored by its id. R2 is in the list and is kept, R9 is not and
    // gives way to the first one, R1, and an empty list leaves the person "new" whatever the id
    // says.
    for (const Case &c : {Case{{"R1", "R2"}, "R2", "R2"}, Case{{"R1", "R2"}, "R9", "R1"}, Case{{}, "R1", "new"}}) {
        const auto accounts = till.get<AccountRepository>();
        waitFor(accounts->save(Account::fromJson(accountOf("asha", c.restaurants))));
        waitFor(accounts->setActiveRestaurant(c.active));
        EXPECT_EQ(start(), c.where);
    }
    EXPECT_EQ(server.requests().size(), requests);   // what is stored is enough
}

TEST_F(Session, KeepsItsRestaurantUntilThePersonSwitches)
{
    signIn();
    int changes = 0;
    QObject::connect(session.get(), &SessionController::changed, [&] { ++changes; });
    // R9 is not in the account, so the switch does nothing and nobody is notified.
    waitFor(session->switchRestaurant("R9"));
    EXPECT_EQ(changes, 0);
    waitFor(session->switchRestaurant("R2"));
    change({{"cur", "USD"}});
    // One notification is for the switch, the other for the settings. The change belongs to R1
    // although R2 is active by now, which is why the account's first restaurant is the one to look
    // at.
    ASSERT_TRUE(spinUntil([&] { return changes == 2; }));
    EXPECT_EQ(session->whoIsSignedIn()->account.restaurants.front().settings.at("cur"), "USD");
    EXPECT_EQ(where(), "R2");
    // The cycle brings an account without R2, so the session falls back to the restaurant that is
    // left.
    server.on("/v1/bootstrap", jsonReply(accountOf("asha", {"R1"})));
    sync();
    EXPECT_EQ(where(), "R1");
}

TEST_F(Session, ASignedOutSessionStaysSoWhenALockedKeyringBringsItBack)
{
    signIn();
    waitFor(session->signOut());
    till.holdTokens();   // the same ones: they could not be deleted
    // The sign-out counts for more than the tokens that came back: the start stays signed out and
    // removes them again.
    waitFor(session->start());
    EXPECT_EQ(session->state(), SessionState(SignedOut()));
    EXPECT_FALSE(waitFor(till.get<TokenStore>()->read()));
}

TEST_F(Session, NobodyOpensAnotherPersonsData)
{
    signIn("ravi");
    // The stored data is Ravi's, but these tokens are Asha's. The clock is in milliseconds and the
    // expiry in seconds, so they are good for another hour and it is only the person that does not
    // match. The start then drops the tokens and keeps the data.
    waitFor(till.get<TokenStore>()->write({"access", "refresh", till.now / 1000 + 3600, "asha"}));   // the keyring was locked when Ravi came
    session = std::make_shared<SessionController>(till.providers);
    waitFor(session->start());
    EXPECT_EQ(where(), "out");
    EXPECT_EQ(person(), "ravi");
    EXPECT_FALSE(waitFor(till.get<TokenStore>()->read()));
}

// The internet may be down, and whoever has forgotten their PIN signs out, too.
TEST_F(Session, ASignOutLosesNothingThatIsOnlyHere)
{
    const auto leaveThings = [this](bool withCart) {
        till.run([withCart](Tx &tx) {
            storePin(tx, 1, "2580");
            // Without a value, the cart of the round before is taken away again, so the last
            // sign-out finds nothing that is only here.
            setValue(tx, "heldCarts/R1", withCart ? std::optional<QString>("[]") : std::nullopt);
        });
    };
    // The first round leaves an unsent change and no cart, the second a cart and no change. Either
    // one is enough to keep the stored account, while the tokens and the PIN go in both.
    for (const bool withCart : {false, true}) {
        signIn();
        if (!withCart)
            change({{"cur", "USD"}});
        leaveThings(withCart);
        waitFor(session->signOut());
        EXPECT_EQ(where(), "out");
        EXPECT_EQ(waitFor(till.get<TokenStore>()->read()), std::nullopt);
        EXPECT_FALSE(till.run(&storedPinPolicy).isSet);
        EXPECT_EQ(person(), "asha");
        // The flag counts as a number here: 1 change waits in the first round, 0 in the second.
        EXPECT_EQ(till.run(&pendingChangeCount), !withCart);
        signIn();
        EXPECT_EQ(sync().phase, SyncPhase::Synced);
        EXPECT_EQ(till.run(&pendingChangeCount), 0);
    }
    // Nothing waits and no cart is held, so this time the sign-out also removes the account.
    leaveThings(false);
    waitFor(session->signOut());
    EXPECT_EQ(person(), "nobody");
}

TEST_F(Session, ASignOutDuringASlowCycleLeavesNothingBehind)
{
    signIn();
    const auto oldSync = till.get<SyncController>();
    // From here on requests arrive but get no answer. The first is the cycle's, the second the
    // sign-out's, so both are under way at the same time.
    server.hold();
    auto syncing = oldSync->syncNow();
    ASSERT_TRUE(spinUntil([&] { return server.requests().size() == 1; }));
    auto leaving = session->signOut();
    ASSERT_TRUE(spinUntil([&] { return server.requests().size() == 2; }));
    EXPECT_EQ(server.requests().back().path, "/v1/devices/" + till.run(&installId).toUtf8());
    // Changes are refused as soon as the sign-out has begun; one saved now would be left behind
    // for whoever comes next.
    EXPECT_THROW(change({{"cur", "EUR"}}), SessionOver);
    // The cycle gets its answer only now, while the person is leaving. It must neither store the
    // account again nor show a result in the old controller's status.
    server.release();
    waitFor(std::move(leaving));
    waitFor(std::move(syncing));
    EXPECT_EQ(server.count("/v1/auth/logout"), 1);
    EXPECT_EQ(oldSync->status(), SyncStatus());
    EXPECT_EQ(where(), "out");
    EXPECT_EQ(person(), "nobody");
    EXPECT_EQ(till.run(&pendingChangeCount), 0);
    EXPECT_EQ(waitFor(till.get<TokenStore>()->read()), std::nullopt);

    signIn("ravi", {"R7"});
    EXPECT_EQ(where(), "R7");
    EXPECT_EQ(till.get<SyncController>()->status(), SyncStatus()) << "the first page has to sync";
    EXPECT_EQ(person(), "ravi");
}

TEST_F(Session, AnExpiredSessionKeepsWhatIsStoredAndSaysSo)
{
    signIn();
    change({{"cur", "USD"}});
    // A 401 with the server's own code ends the session, unlike the bare 401 in
    // OnlyTheServerRefusesAChange, which leaves it standing.
    server.on("/v1/restaurants/R1/settings", refusal(401, "signed-out"));
    const SyncStatus status = sync();
    EXPECT_EQ(status, (SyncStatus{.error = "Your session has ended. Please sign in again."}));
    EXPECT_EQ(where(), "out");
    EXPECT_EQ(session->error(), status.error);
    EXPECT_EQ(person(), "asha");
    EXPECT_EQ(till.run(&pendingChangeCount), 1);
    int changes = 0;
    QObject::connect(session.get(), &SessionController::changed, [&] { ++changes; });
    // The call still fails for its caller, but a session that has already ended is not announced a
    // second time.
    EXPECT_THROW(waitFor(till.get<ApiClient>()->get("/v1/bootstrap")), SessionExpiredException);
    EXPECT_EQ(changes, 0);   // it was known
}

TEST_F(Session, EveryFailureOfACycleIsOneSentence)
{
    signIn();
    // Each failed cycle below has to keep this time, since it says when syncing last went well.
    const auto lastSynced = sync().lastSynced;
    EXPECT_TRUE(till.get<SyncController>()->syncedWithin());
    struct Case { ScriptedServer::Reply reply; SyncPhase phase; const char *error; };
    // A web page instead of JSON means that the network answered and not the server, so it counts
    // as offline, like a lost connection. The server's own sentence is shown as it is, and JSON of
    // the wrong shape gets the general one.
    for (const Case &c : {Case{{.body = "<html>Airport Wi-Fi</html>"}, SyncPhase::Offline, "The network returned an unexpected page. If you are on public Wi-Fi, sign in to it first."},
                          Case{{.sent = ScriptedServer::Sent::LostAtOnce}, SyncPhase::Offline, "No internet connection. Check your network and try again."},
                          Case{refusal(503, "busy", "We are back in a minute."), SyncPhase::Failed, "We are back in a minute."},
                          Case{jsonReply({{"user", 5}}), SyncPhase::Failed, "Something went wrong. Please try again."}}) {
        server.on("/v1/bootstrap", c.reply);
        EXPECT_EQ(sync(), (SyncStatus{c.phase, lastSynced, c.error}));
        EXPECT_FALSE(till.get<SyncController>()->syncedWithin());
        EXPECT_EQ(where(), "R1");
    }
    server.on("/v1/bootstrap", jsonReply(accountOf("asha", {"R1"})));
    server.on("/v1/restaurants/R1/settings", refusal(403, "no-right", "Only the owner may change this."));
    // The clock moves on by a minute to show that a refused change does not spoil the rest of the
    // cycle: lastSynced advances by 60 seconds although the phase is Failed. The refused change
    // has left the queue, so the next cycle succeeds.
    till.now += 60'000;
    change({{"cur", "USD"}});
    EXPECT_EQ(sync(), (SyncStatus{SyncPhase::Failed, lastSynced->addSecs(60), "Only the owner may change this."}));
    EXPECT_EQ(sync().phase, SyncPhase::Synced);
}

// A proxy, or new tokens that are refused: none of it is the server's word on a change.
TEST_F(Session, OnlyTheServerRefusesAChange)
{
    signIn();
    QStringList refused;
    const auto hear = [&refused](const QString &message) { refused << message; };
    const auto settings = till.get<SettingsRepository>();
    const auto data = till.get<RestaurantDataRepository>();
    const auto orders = till.get<OrdersRepository>();
    QObject::connect(settings.get(), &SettingsRepository::refused, hear);
    QObject::connect(data.get(), &RestaurantDataRepository::refused, hear);
    QObject::connect(orders.get(), &OrdersRepository::refused, hear);
    // One change for each of the three repositories, which makes the 3 that have to be waiting
    // after every attempt.
    change({{"cur", "USD"}});
    waitFor(data->change("R1", recordMoney, "cash", 100, ""));
    waitFor(orders->tableCommand("R1", "T1", {{"op", "hold"}}, {}));

    // Passes only if the task fails with a NetworkException. Success is reported as a failure, and
    // an exception of another type fails the test by itself.
    const auto trySync = [&](Task<> task) {
        try {
            waitFor(std::move(task));
            ADD_FAILURE() << "it went well";
        } catch (const NetworkException &) {
        }
    };
    const auto tryAll = [&] {
        trySync(settings->flush());
        trySync(data->sync("R1"));
        trySync(orders->sync("R1"));
        EXPECT_EQ(till.run(&pendingChangeCount), 3);
    };
    // These statuses would be refusals if they came with the server's own error code. Without it
    // they count as trouble on the way, so the changes stay queued and nobody is told of a
    // refusal.
    for (const ScriptedServer::Reply &reply : {ScriptedServer::Reply{.status = 400}, {.status = 422, .body = "{}"}, {.status = 401}, {.status = 404, .body = R"({"error":"no route"})"}}) {
        for (const char *path : {"/v1/restaurants/R1/settings", "/v1/restaurants/R1/sync", "/v1/restaurants/R1/orders/sync"})
            server.on(path, reply);
        tryAll();
    }
    // An hour later new tokens are needed before anything is sent. Even a refusal with a code is
    // then about the tokens and not about the changes, and the session goes on as well.
    server.on("/v1/auth/refresh", refusal(400, "invalid-input"));
    till.now += 3'600'000;
    tryAll();
    EXPECT_EQ(refused, QStringList());
    EXPECT_EQ(where(), "R1");
}

TEST_F(Session, CallersShareACycleAndWhatIsSavedMeanwhileGetsAnother)
{
    signIn();
    const auto controller = till.get<SyncController>();
    server.hold();
    auto first = controller->syncNow();
    // Joins the cycle that is already running, so both callers together cause one bootstrap
    // request.
    auto second = controller->syncNow();
    ASSERT_TRUE(spinUntil([&] { return server.count("/v1/bootstrap") == 1; }));
    server.release();
    waitFor(std::move(first));
    waitFor(std::move(second));
    EXPECT_EQ(server.count("/v1/bootstrap"), 1);

    server.hold();
    auto third = controller->syncNow();
    ASSERT_TRUE(spinUntil([&] { return server.count("/v1/bootstrap") == 2; }));
    // Saved while the third cycle waits for its first answer. The fourth call is waited for first,
    // because it may finish only once this change has been sent as well.
    change({{"cur", "USD"}});
    auto fourth = controller->syncNow();
    server.release();
    waitFor(std::move(fourth));
    EXPECT_EQ(controller->status().phase, SyncPhase::Synced);
    EXPECT_EQ(till.run(&pendingChangeCount), 0);
    waitFor(std::move(third));
}

TEST_F(Session, StoresSyncInTheirOrderInTheActiveRestaurant)
{
    struct Store : SyncedStore {
        Store(QStringList &calls, const char *name) : calls(calls), name(name) {}
        Task<> sync(QString restaurantId) override
        {
            calls << name + " " + restaurantId;
            // True only for the very first call of all. The exception ends that cycle before the
            // orders have their turn, and the next cycle starts again with the menu.
            if (name == "menu" && calls.size() == 1)
                throw ApiException(500, "http-500", "No.");
            co_return;
        }
        // Both stores write to the same list, which is how the order between them shows.
        QStringList &calls;
        QString name;
    };
    QStringList calls;
    const auto menu = std::make_shared<Store>(calls, "menu"), orders = std::make_shared<Store>(calls, "orders");
    signIn();
    const auto controller = till.get<SyncController>();
    controller->addStep(menu);
    controller->addStep(orders);
    EXPECT_EQ(sync().phase, SyncPhase::Failed);
    EXPECT_EQ(calls, QStringList{"menu R1"});
    EXPECT_EQ(sync().phase, SyncPhase::Synced);
    EXPECT_EQ(calls, QStringList({"menu R1", "menu R1", "orders R1"}));
    waitFor(session->switchRestaurant("R2"));
    // Something for R1 now waits while R2 is active. The cycle therefore runs all the steps for R2
    // first and then again for R1; the three calls from before the switch are skipped in the
    // comparison.
    till.run([](Tx &tx) { addToOutbox(tx, {.id = "sale", .restaurantId = "R1", .kind = "order", .docId = "B", .op = "put", .data = "{}", .createdAt = 1}); });
    sync();
    EXPECT_EQ(calls.mid(3), QStringList({"menu R2", "orders R2", "menu R1", "orders R1"})) << "what was sold there waits, too";
}

TEST_F(Session, WhoWorksHereNoLongerIsToldAndLeavesWhatWasSold)
{
    signIn();
    change({{"cur", "USD"}});
    server.on("/v1/restaurants/R1/settings", refusal(403, "not-allowed", "No."));
    till.run([](Tx &tx) { addToOutbox(tx, {.id = "sale", .restaurantId = "R1", .kind = "order", .docId = "B", .op = "put", .data = "{}", .createdAt = 1}); });
    // The account comes back without R1, the restaurant in use. That ends the session with a
    // reason, whereas a person who starts without restaurants is "new".
    server.on("/v1/bootstrap", jsonReply(accountOf("asha", {})));
    sync();
    EXPECT_EQ(where(), "out");
    EXPECT_EQ(session->error(), "You no longer work at R1.");
    // The sale has to be among what is left. Whether the settings change is still there as well is
    // left open.
    EXPECT_GT(till.run(&pendingChangeCount), 0);
    // The tokens may go a little after the cycle has finished, so this waits for it.
    ASSERT_TRUE(spinUntil([this] { return !waitFor(till.get<TokenStore>()->read()); }));
}

TEST_F(Session, WhatTheServerTookBackIsSaidWheneverItIsSent)
{
    signIn();
    const auto controller = till.get<SyncController>();
    const auto data = till.get<RestaurantDataRepository>();
    // Refuses whatever carries money and accepts the rest, so a cycle without a new payment goes
    // well.
    server.on("/v1/restaurants/R1/sync", [](const ScriptedServer::Request &request) {
        return request.json().contains("money") ? refusal(422, "invalid-input", "No such account.") : jsonReply(JsonObject());
    });
    // The first round sends the payment through the repository alone, the second through a whole
    // cycle; the message has to reach the controller's status either way. The sync at the top of a
    // round clears the message of the round before.
    for (const bool inCycle : {false, true}) {
        EXPECT_EQ(sync().phase, SyncPhase::Synced);
        waitFor(data->change("R1", recordMoney, "cash", 100, ""));
        waitFor(inCycle ? controller->syncNow() : data->sync("R1"));
        EXPECT_EQ(controller->status().error, "No such account.");
    }
    EXPECT_EQ(sync().phase, SyncPhase::Synced);
}

TEST_F(Session, PagesSeeTheRestaurantAsItIsAndHowMuchWaits)
{
    signIn();
    const auto restaurant = restaurantProvider(till.providers, "R1");
    const auto waiting = unsyncedProvider(till.providers, "R1");
    change({{"cur", "USD"}});
    // The change shows before it is sent: it counts as waiting, and the currency is already USD.
    ASSERT_TRUE(spinUntil([&] { return waiting->valueOr({}).count == 1 && restaurant->value()->currencyCode() == "USD"; }));
    sync();
    // The server's reply has empty settings, so the currency falls back to that of the country,
    // IN.
    ASSERT_TRUE(spinUntil([&] { return waiting->value().count == 0 && restaurant->value()->currencyCode() == "INR"; }));
}

TEST_F(Session, TheProgramMayEndAtAnyMoment)
{
    // Each pass lets the start get a little further, from no turn of the event loop up to eleven,
    // and then begins a sync or a sign-out. The device goes away at the end of the pass with that
    // work unfinished. Nothing is compared; the test passes if the program survives.
    for (int turns = 0; turns < 12; ++turns) {
        Device leaving(server.url());
        leaving.providers.use(std::make_shared<Connectivity>(QDBusConnection("none")));
        leaving.holdTokens();
        launch("Starting", leaving.get<SessionController>()->start());
        for (int i = 0; i < turns; ++i)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        if (turns % 2)
            launch("Syncing", leaving.get<SyncController>()->syncNow());
        else
            launch("Signing out", leaving.get<SessionController>()->signOut());
    }
    // Lets events that the devices left behind run before the test ends.
    spinOnce();
}

TEST_F(Session, SyncsWhenTheConnectionReturns)
{
    signIn();
    const auto controller = till.get<SyncController>();
    connectivity->hear(20);
    EXPECT_FALSE(connectivity->isOnline());
    // The test never calls syncNow(): the return of the connection starts the cycle, which is
    // already under way when hear() returns.
    connectivity->hear(70);
    EXPECT_EQ(controller->status().phase, SyncPhase::Syncing);
    ASSERT_TRUE(spinUntil([&] { return controller->status().phase == SyncPhase::Synced; }));
    EXPECT_EQ(server.count("/v1/bootstrap"), 1);
}

TEST_F(Session, ThePinGuardsAlsoAfterASessionThatEndedDuringTheStart)
{
    const auto lock = signInWithPin();
    // Ends the session as an expired token would, after the lock has started. The next sign-in has
    // to bring the PIN's policy back into the same lock object.
    emit till.get<ApiClient>()->sessionExpired();             // no page has shown yet
    signIn();
    EXPECT_TRUE(spinUntil([&] { return lock->policy().isSet; }));
    // Signing in does not ask for the PIN; going away and coming back does, at once, because of
    // LockAfter::Now.
    EXPECT_FALSE(lock->covers());
    lock->onAway();
    lock->onBack();
    EXPECT_TRUE(lock->covers());
}

TEST_F(Session, WhoComesBackFromPayingFindsTheTillOpen)
{
    const auto lock = signInWithPin();
    lock->splashDone();
    for (const bool pays : {false, true}) {
        lock->unlock();
        // The hold lasts until the end of the pass, so it spans both leaving and coming back. With
        // it the till stays open; without it the same two calls cover it.
        const auto held = pays ? std::make_unique<AppLockHold>(lock) : nullptr;
        lock->onAway();
        lock->onBack();
        EXPECT_EQ(lock->covers(), !pays);
    }
}
