/*
 * Runs the settings repository of one device against a scripted server. A change is written to the
 * device's database and shown at once, then waits as an outbox row until a flush sends it and the
 * server's ack removes it. The fixture plays the cloud account behind the server and collects the
 * repository's signals, so a test can compare what was sent, taken and stored. waitFor brings a
 * failure of the awaited work back as an exception.
 */
#include "core/db/restaurants.h"
#include "features/settings/settings_patch.h"
#include "features/settings/settings_repository.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <gtest/gtest.h>

namespace {

using Request = ScriptedServer::Request;

struct Settings : ::testing::Test {
    ScriptedServer server;
    Device till{server.url()};
    std::shared_ptr<SettingsRepository> settings = till.get<SettingsRepository>();
    QStringList saved, refused, acked;

    // What the cloud account holds. It takes each change once.
    JsonObject document;
    QStringList taken;

    void SetUp() override
    {
        till.holdTokens();
        const auto restaurants = [](Tx &tx) {
            replaceRestaurants(tx, {{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .v = 1, .settings = "{}"}});
        };
        till.run(restaurants);
        // Both restaurants share the one document and the one version count, but only R1 gets a
        // row on the device.
        for (const char *path : {"/v1/restaurants/R1/settings", "/v1/restaurants/R2/settings"})
            server.on(path, [this](const Request &request) { return takeAll(request); });
        QObject::connect(settings.get(), &SettingsRepository::saved, [this](const QString &id) { saved << id; });
        QObject::connect(settings.get(), &SettingsRepository::refused, [this](const QString &message) { refused << message; });
        QObject::connect(settings.get(), &SettingsRepository::acked, [this](const QString &, const QStringList &ids) { acked << ids; });
    }
    ScriptedServer::Reply takeAll(const Request &request)
    {
        JsonArray acks;
        const JsonObject body = request.json();
        for (const Json &change : body.at("changes").as_array()) {
            const JsonObject &object = change.as_object();
            // A change that comes again is acked as well, or the device would go on waiting for
            // its ack.
            acks.push_back(object.at("id"));
            if (taken.contains(needText(object, "id")))
                continue;
            taken << needText(object, "id");
            document = applySettingsPatch(document, object.at("patch").as_object());
        }
        return jsonReply({{"now", till.now + 5000}, {"restaurant", {{"settings", document}, {"v", taken.size()}}}, {"acks", acks}});
    }
    void change(const JsonObject &patch, const char *restaurantId = "R1") { waitFor(settings->change(restaurantId, patch)); }
    void flush() { waitFor(settings->flush()); }
    RestaurantRow stored() { return *till.run([](Tx &tx) { return restaurantRow(tx, "R1"); }); }
    std::vector<OutboxRow> waiting() { return till.run([](Tx &tx) { return pendingChanges(tx); }); }
    // Reads each request as a settings one, so it does not fit a test that also uploads media,
    // whose body is no JSON.
    std::vector<size_t> changesInRequests()
    {
        std::vector<size_t> sizes;
        for (const Request &request : server.requests())
            sizes.push_back(request.json().at("changes").as_array().size());
        return sizes;
    }
};

}

TEST_F(Settings, GoInRequestsOfFiftyRestaurantByRestaurant)
{
    change({{"n", -1}}, "R2");
    for (int n = 0; n < 120; ++n)
        change({{"n", n}});
    change({{"n", -2}}, "R2");
    EXPECT_EQ(stored().settings, R"({"n":119})");
    EXPECT_TRUE(settings->hasNewChanges());
    flush();
    EXPECT_FALSE(settings->hasNewChanges());
    // R2 has the oldest change and goes first, and its two changes share a request although 120
    // others were stored between them. R1's 120 follow as 50 + 50 + 20.
    EXPECT_EQ(changesInRequests(), (std::vector<size_t>{2, 50, 50, 20}));
    EXPECT_EQ(acked, taken);
    EXPECT_TRUE(waiting().empty());
    EXPECT_EQ(stored().settings, R"({"n":119})");
    // 2 + 120 changes were taken, and the scripted server counts them as its version.
    EXPECT_EQ(stored().v, 122);
    flush();
    EXPECT_EQ(server.requests().size(), 4u);   // nothing to say
}

TEST_F(Settings, ARefusedChangeDoesNotTakeOthersWithIt)
{
    server.on("/v1/restaurants/R1/settings", [this](const Request &request) {
        // One bad change gets the whole request refused, so a and b can only arrive in requests
        // that leave it out. The bad one is then dropped and reported once.
        const bool isBad = request.body.contains("\"bad\"");
        return isBad ? refusal(422, "bad-settings", "That key is not known.") : takeAll(request);
    });
    for (const char *key : {"a", "bad", "b"})
        change({{key, 1}});
    flush();
    EXPECT_EQ(writeJson(document), R"({"a":1,"b":1})");
    EXPECT_EQ(stored().settings, R"({"a":1,"b":1})");
    EXPECT_EQ(refused, QStringList{"That key is not known."});
    EXPECT_TRUE(waiting().empty());
}

TEST_F(Settings, WaitWhenTheServerCannotTakeThem)
{
    change({{"a", 1}});
    change({{"a", 2}});
    change({{"a", 1}}, "R2");
    // The cases run on one and the same queue, so attempts adds up from case to case. The last
    // reply is JSON but lacks the acks and the restaurant: it ends in an error too, yet the count
    // stays at 4.
    struct Case { ScriptedServer::Reply reply; const char *message; qint64 attempts; };
    for (const Case &c : {Case{refusal(503, "busy", "Too busy."), "Too busy.", 1},
                          Case{refusal(429, "slow-down", "Slow down."), "Slow down.", 2},
                          Case{{.body = "<html>Welcome to the airport</html>"}, "The network returned an unexpected page. If you are on public Wi-Fi, sign in to it first.", 3},
                          Case{{.sent = ScriptedServer::Sent::LostAtOnce}, "No internet connection. Check your network and try again.", 4},
                          Case{jsonReply({{"now", 1}}), "Something went wrong. Please try again.", 4}}) {
        server.on("/v1/restaurants/R1/settings", c.reply);
        std::string message;
        try {
            flush();
        } catch (...) {
            message = messageOf(std::current_exception()).toStdString();
        }
        EXPECT_EQ(message, c.message);
        const auto rows = waiting();
        ASSERT_EQ(rows.size(), 3u);
        EXPECT_EQ(rows.front().attempts, c.attempts) << c.message;
        EXPECT_EQ(stored().settings, R"({"a":2})");
    }
    // R2 waits behind R1: each flush ended at R1's failure and did not get to it.
    EXPECT_EQ(server.count("/v1/restaurants/R2/settings"), 0);
}

TEST_F(Settings, StayOnTopUntilTheServerHasTakenThem)
{
    change({{"a", "mine"}});
    change({{"b", "mine"}});
    server.on("/v1/restaurants/R1/settings", [](const Request &request) {
        const Json firstId = request.json().at("changes").as_array().front().as_object().at("id");
        return jsonReply({{"now", "?"}, {"restaurant", {{"settings", {{"a", "theirs"}, {"b", "theirs"}}}, {"v", 7}}}, {"acks", {firstId}}});
    });
    server.hold();
    const auto flushing = settings->flush();
    // The request must be on its way before c is stored, so that c cannot be part of it.
    ASSERT_TRUE(spinUntil([&] { return server.requests().size() == 1; }));
    change({{"c", "meanwhile"}});
    EXPECT_TRUE(settings->hasNewChanges());
    server.release();
    ASSERT_TRUE(spinUntil([&] { return acked.size() == 1; }));
    // a was acked, so the server's value stands. b was not acked and c was stored after the
    // request left, so both are laid over the server's document again.
    EXPECT_EQ(stored().settings, R"({"a":"theirs","b":"mine","c":"meanwhile"})");
    EXPECT_EQ(waiting().size(), 2u);
}

TEST_F(Settings, ALogoIsUploadedOnceAndLeftOutWhenRefused)
{
    server.on("/v1/restaurants/R1/media", jsonReply({{"key", "m1"}}));
    const QString logo = waitFor(settings->keepLocalLogo("jpeg"));
    change({{"rp.logo", jsonText(logo)}});
    change({{"rp.ph", "1"}, {"rp.logo", jsonText(logo)}});
    flush();
    // The picture goes up before the settings, since these have to carry the server's key m1 in
    // place of the local one. Two changes name it, yet it is sent once.
    EXPECT_EQ(server.requests().front().body, "jpeg");
    EXPECT_EQ(server.count("/v1/restaurants/R1/media"), 1);
    EXPECT_EQ(stored().settings, R"({"rp":{"logo":"m1","ph":"1"}})");

    server.on("/v1/restaurants/R1/media", refusal(413, "too-large", "That picture is too large."));
    const QString large = waitFor(settings->keepLocalLogo("large"));
    change({{"rp.logo", jsonText(large)}, {"rp.ph", "2"}});
    flush();
    EXPECT_EQ(stored().settings, R"({"rp":{"logo":"m1","ph":"2"}})");
    const qsizetype sent = server.count("/v1/restaurants/R1/settings");
    // Without the logo nothing is left of this patch, so no settings request goes out, and the row
    // is removed all the same.
    change({{"rp.logo", jsonText(large)}});
    flush();
    EXPECT_EQ(server.count("/v1/restaurants/R1/settings"), sent);
    EXPECT_TRUE(waiting().empty());
    EXPECT_EQ(refused, QStringList({"That picture is too large.", "That picture is too large."}));
}

TEST_F(Settings, ABadPatchIsRefusedWithNothingStored)
{
    try {
        change({{"Bad", 1}});
        ADD_FAILURE();
    } catch (const ValidationException &e) {
        EXPECT_STREQ(e.what(), R"(Settings: bad key "Bad".)");
    }
    EXPECT_TRUE(waiting().empty());
    EXPECT_TRUE(saved.isEmpty());
}

TEST_F(Settings, NothingOfAnEndedSessionIsStored)
{
    change({{"a", 1}});
    server.hold();
    auto flushing = settings->flush();
    ASSERT_TRUE(spinUntil([&] { return server.requests().size() == 1; }));
    till.providers.endSession();
    server.release();
    EXPECT_THROW(waitFor(std::move(flushing)), SessionOver);
    EXPECT_THROW(change({{"a", 2}}), SessionOver);
    // The one row is the change from before the end: the late reply has not removed it, and the
    // second change has not been added.
    EXPECT_EQ(waiting().size(), 1u);
    EXPECT_EQ(stored().v, 1);
    // The fixture still holds the old repository, so the new one cannot have the same address by
    // chance.
    EXPECT_NE(till.get<SettingsRepository>(), settings);
}
