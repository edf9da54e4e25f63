/*
 * Checks how a restaurant's settings are built from dated changes sent by several devices, and how
 * its pictures are stored. A test posts changes, each with an id, a time and a patch of dotted
 * keys, and compares the settings, the version and the acks that come back. The fixture's now is
 * the server's clock, so the times of changes are given relative to it. Where a request is refused
 * or its reply is lost, a later save shows what the server had really kept.
 */
#include "cloud/cloud_test.h"

namespace {

const QString restaurantId = "26K3M9XQ7T";

// The base class is built first, then owner, then token, which signs in as that owner; the members
// must keep this order. The shorter save() acts as the owner, the longer one as whoever holds the
// given token.
struct CloudSettings : CloudTest {
    const QString owner = addOwner(restaurantId, "919876543210");
    const QString token = signIn(owner).accessToken;

    static JsonObject change(const char *id, qint64 at, const JsonObject &patch) { return {{"id", id}, {"at", at}, {"patch", patch}}; }
    Answer save(const JsonArray &changes, const QString &token) { return post("/v1/restaurants/" + restaurantId + "/settings", {{"changes", changes}}, token); }
    Answer save(const JsonArray &changes) { return save(changes, token); }
};

}

TEST_F(CloudSettings, AreWhatTheirChangesMakeInTheOrderInWhichTheyWereMade)
{
    // A dotted key such as "rp.ph" lands as "ph" inside "rp". The "tx" group was there before any
    // change. Two changes in one request bring v to 2, and the next request brings it to 3: v
    // counts requests that changed something, not changes.
    const Answer first = save({change("b1", now - 1000, {{"rp.ph", "from B"}, {"cur", "INR"}}), change("b2", now - 900, {{"bl.wa", 1}})});
    EXPECT_EQ(first.json(), (JsonObject{{"now", now}, {"restaurant", {{"settings", {{"tx", {{"on", 1}}}, {"rp", {{"ph", "from B"}}}, {"cur", "INR"}, {"bl", {{"wa", 1}}}}}, {"v", 2}}},
                                        {"acks", {"b1", "b2"}}}));
    // Sorted by time the four are a1 (-2000), b1 (-1000), a2 (-950), b2 (-900). So b1 still
    // overrides the phone from a1, the email of a1 stays because nobody else wrote it, and the
    // null in a2 removes the currency that b1 had set.
    const Answer late = save({change("a1", now - 2000, {{"rp.ph", "from A"}, {"rp.em", "a@example.com"}}), change("a2", now - 950, {{"cur", nullptr}})});
    EXPECT_EQ(late.at("/restaurant/settings"), (Json{{"tx", {{"on", 1}}}, {"rp", {{"ph", "from B"}, {"em", "a@example.com"}}}, {"bl", {{"wa", 1}}}}));
    EXPECT_EQ(late.at("/restaurant/v"), 3);
    EXPECT_EQ(accountIn(get("/v1/bootstrap", token)).restaurants[0].settings, late.at("/restaurant/settings").as_object());
}

TEST_F(CloudSettings, AreSentAgainOnlyOnceTheyHaveChanged)
{
    QNetworkRequest request(server.url().toString() + "/v1/bootstrap");
    request.setRawHeader("Authorization", "Bearer " + token.toUtf8());
    const auto ask = [&] {
        const HttpClient::Reply reply = waitFor(http->send("GET", request, {}, std::chrono::seconds(10)));
        // The tag of this reply goes out with the next call, so the calls to ask() build on each
        // other. The first one carries no tag and gets the full body.
        request.setRawHeader("If-None-Match", reply.tag);
        return std::pair(reply.status, reply.body.isEmpty());
    };
    EXPECT_EQ(ask(), std::pair(200, false));
    // Time passing must not alter the tag by itself, only a saved change may.
    now += 60'000;
    EXPECT_EQ(ask(), std::pair(304, true));
    save({change("a", now, {{"cur", "USD"}})});
    EXPECT_EQ(ask(), std::pair(200, false));
}

TEST_F(CloudSettings, TakeAChangeOnceHoweverOftenItArrives)
{
    const JsonArray changes{change("a", now, {{"cur", "INR"}})};
    // The server carries the change out and only its reply is lost, so the sender cannot tell and
    // has to send it again.
    server.services.faults.add("/v1/restaurants/*/settings", {.dropReply = true});
    EXPECT_THROW(save(changes), NetworkException);
    save({change("b", now, {{"cur", "USD"}})});
    const Answer again = save(changes);
    EXPECT_EQ(again.at("/acks"), JsonArray{"a"});
    // The repeated "a" is acknowledged but not applied again: the currency stays at the USD of
    // "b", which has the same time but came later. The version went to 2 with "a", to 3 with "b",
    // and stays there.
    EXPECT_EQ(again.at("/restaurant"), (Json{{"settings", {{"tx", {{"on", 1}}}, {"cur", "USD"}}}, {"v", 3}}));
}

TEST_F(CloudSettings, AClockThatRunsAheadDoesNotWinForEver)
{
    // Taken at its word, this change would beat everything dated within the next 3,600,000; "b"
    // comes only 1,000 later and must win all the same.
    save({change("a", now + 3600'000, {{"cur", "USD"}})});
    now += 1000;
    EXPECT_EQ(save({change("b", now, {{"cur", "INR"}})}).at("/restaurant/settings/cur"), "INR");
}

TEST_F(CloudSettings, ARefusedChangeKeepsTheWholeRequestOut)
{
    const QString manager = signIn(addStaff(restaurantId, "manager")).accessToken;
    const QString marketing = signIn(addStaff(restaurantId, "cashier", QStringList{"offers"})).accessToken;
    const QString stranger = signIn(addOwner("26AAAAAAAA", "919000000001")).accessToken;
    const JsonObject currency = change("c", now, {{"cur", "INR"}}), offer = change("o", now, {{"of.x", "{}"}});
    // The offer stands first in the list, so a server that stored changes one by one would have
    // kept it before it reached the refused currency.
    EXPECT_EQ(save({offer, currency}, manager).code(), "not-allowed");
    EXPECT_EQ(save({offer, currency}, marketing).code(), "not-allowed");
    EXPECT_EQ(save({currency}, stranger).code(), "no-access");
    EXPECT_EQ(save({currency, change("x", now, {{"Bad", 1}})}).code(), "invalid-input");
    EXPECT_EQ(save({currency, {{"id", "x"}}}).code(), "invalid-input");
    // Version 2 with nothing but the offer added proves that none of the refused requests left a
    // trace. The id "o" was refused before and is still accepted now.
    EXPECT_EQ(save({offer}, marketing).at("/restaurant"), (Json{{"settings", {{"tx", {{"on", 1}}}, {"of", {{"x", "{}"}}}}}, {"v", 2}}));
}

TEST_F(CloudSettings, PicturesAreKeptUnderOneKey)
{
    const auto upload = [this](const QByteArray &bytes, const char *type, const QString &token) {
        return send("POST", "/v1/restaurants/" + restaurantId + "/media", bytes, token, type);
    };
    // The length is given because the bytes contain a zero; without it the array would end after
    // the first two.
    const QByteArray logo("\xff\xd8\0logo", 7);
    const Answer uploaded = upload(logo, "image/jpeg", token);
    // The same bytes sent twice give the same answer, and so the same key.
    EXPECT_EQ(upload(logo, "image/jpeg", token).body, uploaded.body);
    EXPECT_EQ(get("/media/" + textAt(uploaded.json(), "key").value()).body, logo);
    EXPECT_EQ(get("/media/other").status, 404);
    EXPECT_EQ(upload("<script>", "text/html", token).code(), "invalid-input");
    EXPECT_EQ(upload(logo, "image/jpeg", signIn(addStaff(restaurantId, "captain")).accessToken).code(), "not-allowed");
}
