// Whole tills without screens against a real cloud account, on a network that fails in every way.
#include "cloud/cloud_test.h"
#include "core/db/key_values.h"
#include "core/db/outbox.h"
#include "features/account/stored_account.h"
#include "features/auth/auth_repository.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/settings/settings_changes.h"
#include "features/settings/settings_repository.h"
#include "platform/connectivity.h"
#include "support/device.h"
#include <map>
#include <random>
#include <set>

namespace {

// Two tests drive tills against a cloud server whose store and faults they can reach directly. The
// first lets two tills change, sync and exchange settings at random, then clears the faults, syncs
// both, and compares them with the server's document and with what the server saw arrive. The
// second leaves a sync under way while one owner signs out and another signs in on the same till.
// Each till has its own clock, now, which the test sets and moves.
const QString restaurantId = "26K3M9XQ7T";

struct Till : Device {
    explicit Till(const QUrl &server) : Device(server) { providers.use(std::make_shared<Connectivity>(QDBusConnection("none"))); }

    // The tokens must be in the store before the session starts. This skips the one-time code that
    // the second test goes through.
    void start(const AuthTokens &tokens)
    {
        waitFor(get<TokenStore>()->write(tokens));
        waitFor(get<SessionController>()->start());
    }
    void change(const JsonObject &patch) { waitFor(get<SettingsRepository>()->change(restaurantId, patch)); }
    void sync() { waitFor(get<SyncController>()->syncNow()); }
    // Dereferences the result without a look, so call it only while somebody is signed in.
    const SignedIn &session() { return *get<SessionController>()->whoIsSignedIn(); }

    // Takes what the other knows over the local network, where nobody hears his own changes again.
    void listenTo(Till &other)
    {
        // Offers both what the other till holds in its overlay and its own changes that are still
        // pending, the latter marked with its name as their device.
        std::vector<LanItem> items = other.run([&other](Tx &tx) {
            std::vector<LanItem> known = other.get<SettingsRepository>()->overlay().itemsToOffer(tx, restaurantId);
            for (const OutboxRow &change : pendingChanges(tx, restaurantId))
                known.push_back(settingsItem(tx, change, other.name));
            return known;
        });
        std::erase_if(items, [this](const LanItem &item) { return item.dev == name; });
        waitFor(get<SettingsRepository>()->applyLan(restaurantId, items));
    }

    // Needs the Device base to be ready, and has to match the dev of this till's own items, or
    // listenTo would not drop them.
    QString name = run(&installId);
};

}

TEST_F(CloudTest, TillsEndWithTheSameSettingsWhateverHappensOnTheWay)
{
    const QString owner = addOwner(restaurantId, "919876543210");
    struct Wish { qint64 at; Json value; };
    std::map<std::string, std::vector<Wish>> wishes;   // for each key
    // Sets, because a change whose reply was lost may arrive twice under one id and still counts
    // once.
    std::set<std::string> arrived, confirmed;
    server.watch = [&](const cloud::Request &request) {
        const JsonObject body = parseJsonObject({request.body.data(), size_t(request.body.size())});
        for (const Json &change : elementsOf(memberOf(body, "changes"))) {
            const std::string id(change.at("id").as_string());
            // Repeating a change is fine until a till has reported it as acked; after that it is
            // an error.
            EXPECT_FALSE(confirmed.contains(id)) << "sent again though the till knew that it had arrived";
            arrived.insert(id);
            for (const auto &entry : change.at("patch").as_object())
                wishes[entry.key()].push_back({change.at("at").as_int64(), entry.value()});
        }
    };
    Till tills[] = {Till(server.url()), Till(server.url())};
    for (Till &till : tills) {
        // The second till runs 3000 ms behind. Both later advance by the same amount, so the gap
        // between them stays 7,203,000 ms.
        till.now = now + (&till == tills ? 7'200'000 : -3'000);   // one clock is two hours fast
        till.start(signIn(owner));
        Till &other = &till == tills ? tills[1] : tills[0];
        QObject::connect(till.get<SettingsRepository>().get(), &SettingsRepository::acked, [&](const QString &, const QStringList &ids) {
            for (const QString &id : ids)
                confirmed.insert(id.toStdString());
            // The lambda holds copies of the overlay and the ids, since the transaction may run
            // after this handler has returned.
            const auto tell = [overlay = other.get<SettingsRepository>()->overlay(), ids](Tx &tx) { overlay.markOk(tx, restaurantId, ids); };
            launch("Telling the other till", other.get<AppDatabase>()->transaction(tell));
        });
    }

    // First the dotted name used in a patch, then the JSON pointer to the same value in the
    // settings document. Two keys share the parent rp, so replacing the whole parent would lose
    // one of them.
    const std::pair<const char *, const char *> keys[] = {{"cur", "/cur"}, {"rp.ph", "/rp/ph"}, {"rp.em", "/rp/em"}, {"inv.a.b", "/inv/a/b"}};
    const cloud::Fault faults[] = {{.status = 503}, {.portal = true}, {.cut = true}, {.dropReply = true}, {.delay = std::chrono::milliseconds(3)}};
    std::mt19937 random(20260501);
    size_t made = 0;
    for (int step = 0; step < 600; ++step) {
        const qint64 passed = 20 + random() % 1000;
        now += passed;
        for (Till &till : tills)
            till.now += passed;
        const size_t which = random() % 2;
        switch (random() % 6) {
        case 0: server.services.faults.add(random() % 3 ? "/v1/restaurants/*/settings" : "/v1/bootstrap", faults[random() % std::size(faults)]); break;
        // Not waited for, so a sync can overlap with the changes and exchanges of later steps.
        case 1: launch("Syncing", tills[which].get<SyncController>()->syncNow()); break;
        case 2: tills[which].listenTo(tills[1 - which]); break;
        // Three of the six draws end here. With made at 7, the till writes either 8 or, one time
        // in five, null; made becomes 8 both ways, so no number is written twice.
        default: tills[which].change({{keys[random() % std::size(keys)].first, random() % 5 ? Json(++made) : (++made, Json())}});
        }
    }
    server.services.faults.clear();
    // In the first round the first till syncs before the second has sent its last changes, so it
    // needs another round to get them.
    for (int round = 0; round < 2; ++round)
        for (Till &till : tills)
            till.sync();

    const Json document = server.store.transaction([&](Tx &tx) { return cloud::restaurantOf(tx, owner, restaurantId)->settings; });
    for (Till &till : tills) {
        EXPECT_EQ(Json(till.session().activeRestaurant().settings), document);
        EXPECT_EQ(till.run(&pendingChangeCount), 0);
        EXPECT_EQ(till.get<SyncController>()->status().phase, SyncPhase::Synced);
    }
    // Every change made has reached the server under its own id, however often it was sent.
    EXPECT_EQ(arrived.size(), made);
    for (const auto &[key, pointer] : keys) {
        // The expected winner is the value with the highest at, not the one that arrived last.
        const auto latest = std::ranges::max_element(wishes.at(key), {}, &Wish::at);
        boost::system::error_code none;
        // With an error code, a missing path gives a null pointer instead of an exception. A
        // missing value then counts as null, which is what a cleared key was set to.
        const Json *value = document.find_pointer(pointer, none);
        EXPECT_EQ(value ? *value : Json(), latest->value) << key;
    }
}

TEST_F(CloudTest, NothingOfALeftSessionShowsUpInTheNext)
{
    addOwner(restaurantId, "919876543210");
    addOwner("26AAAAAAAA", "919876500000");
    Till till(server.url());
    const auto signInWith = [&](const QString &phone) {
        const auto auth = till.get<AuthRepository>();
        // Answers yes when asked about unsent changes, so that signing in does not wait for a
        // person.
        auth->askBeforeLoss([](std::unique_ptr<Question> question, const UnsentChanges &) { question->answer(true); });
        waitFor(auth->sendWhatsappOtp(phone));
        const Account account = waitFor(auth->verifyWhatsappOtp(codeFor(phone), phone));
        waitFor(till.get<SessionController>()->signedIn(account));
    };
    till.now = now;
    signInWith("919876543210");
    till.change({{"cur", "USD"}});
    server.services.faults.add("/v1/bootstrap", {.delay = std::chrono::milliseconds(200)});
    // Keeps the first session's controller, so that its status can still be checked after that
    // session has ended.
    const auto slow = till.get<SyncController>();
    auto cycle = slow->syncNow();
    waitFor(till.get<SessionController>()->signOut());
    signInWith("919876500000");
    const Account account = till.session().account;
    waitFor(std::move(cycle));
    // Longer than the 200 ms delay, so a late bootstrap answer has time to do harm before the
    // checks.
    waitFor(pause(300));
    EXPECT_EQ(till.session().account, account);
    EXPECT_EQ(till.session().restaurantId, "26AAAAAAAA");
    EXPECT_EQ(till.run(&storedAccount), account);
    EXPECT_EQ(slow->status(), SyncStatus());
    till.sync();
    EXPECT_EQ(till.get<SyncController>()->status().phase, SyncPhase::Synced);
}
