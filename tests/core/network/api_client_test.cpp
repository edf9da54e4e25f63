/*
 * Runs ApiClient against a scripted local server and compares what a caller ends up with. The
 * server is told what to reply per path, and hold and release decide when its replies go out, so
 * calls can be caught halfway. The outcome function turns a call's result or exception into one
 * string that the tests compare. Clients share one token store and count their sessionExpired
 * signals in expiries, which shows whether a failure cost the user the session. Time stands still
 * for the client's clock, while its limits run in real time.
 */
#include "core/async/async.h"
#include "core/network/api_client.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <QTcpSocket>
#include <QTimer>

namespace {

using Sent = ScriptedServer::Sent;
using std::chrono::milliseconds;

// In seconds, like the tokens' expiry; the client's clock gets it in milliseconds.
constexpr qint64 now = 1'800'000'000;

struct Api : ::testing::Test {
    ScriptedServer server;
    std::shared_ptr<TokenStore> tokens = std::make_shared<TokenStore>(std::make_shared<MemorySecureStore>());
    // Built from server and tokens, so it must be declared after both.
    std::shared_ptr<ApiClient> api = client(server.url());
    int expiries = 0;

    std::shared_ptr<ApiClient> client(const QUrl &url, ApiLimits limits = {})
    {
        const auto made = std::make_shared<ApiClient>(url, tokens, Clock([] { return now * 1000; }), limits);
        QObject::connect(made.get(), &ApiClient::sessionExpired, made.get(), [this] { ++expiries; });
        return made;
    }
    void signIn(qint64 expiresIn = 3600) { waitFor(tokens->write({"access1", "refresh1", now + expiresIn, "asha"})); }
    std::string refreshToken()
    {
        const auto stored = waitFor(tokens->read());
        return stored ? stored->refreshToken.toStdString() : "none";
    }
    // Accepts only the second access token and hands it out for the first refresh token.
    void expireFirstToken()
    {
        server.on("/v1/menu", [](const ScriptedServer::Request &request) {
            return request.header("authorization") == "Bearer access2" ? jsonReply({{"dishes", 60}}) : refusal(401, "token-expired");
        });
        // A refresh must carry the refresh token in its body and no authorization header, or it is
        // refused here.
        server.on("/v1/auth/refresh", [](const ScriptedServer::Request &request) {
            if (request.json() != JsonObject{{"refreshToken", "refresh1"}} || !request.header("authorization").isEmpty())
                return refusal(401, "unknown-token");
            // The expiry has a fraction on purpose: the tokens must still be read and stored.
            return jsonReply({{"tokens", {{"accessToken", "access2"}, {"refreshToken", "refresh2"}, {"accessExpiresAt", now + 3600.5}}}});
        });
    }
};

// What a person is told, after the kind of failure that the program sees.
std::string outcome(Task<JsonObject> request)
{
    // "expired" stands for a session the client finds ended or missing, "over" for a call cut off
    // by endSession or close. An exception of another type passes through and fails the test.
    try {
        return writeJson(waitFor(std::move(request)));
    } catch (const ApiException &e) {
        return std::to_string(e.status) + " " + e.code.toStdString() + ": " + e.what();
    } catch (const NetworkException &e) {
        return std::string("network: ") + e.what();
    } catch (const TimeoutAppException &e) {
        return std::string("late: ") + e.what();
    } catch (const SessionExpiredException &) {
        return "expired";
    } catch (const SessionOver &) {
        return "over";
    }
}

const std::string offline = "network: No internet connection. Check your network and try again.";
const std::string strangePage = "network: The network returned an unexpected page. If you are on public Wi-Fi, sign in to it first.";
const std::string late = "late: The server is taking too long to respond. Please try again.";

}

TEST_F(Api, TellsWhatTheServerAnswered)
{
    // What counts is whether the body could be the server's own. Unreadable JSON, or a 4xx without
    // an error object, is taken for a page of the network in between. A 500 is reported as such
    // even when empty. An error object without code or message gets http- plus the status and a
    // general text. Readable JSON that is no object becomes {}.
    const std::vector<std::pair<ScriptedServer::Reply, std::string>> cases = {
        {{.body = R"({"a":[1]})"}, R"({"a":[1]})"},
        {{.status = 204}, "{}"},
        {{.body = "[1]"}, "{}"},
        {{.body = "<html>Welcome to Hotel Wi-Fi</html>"}, strangePage},
        {{.body = "\"\xff\""}, strangePage},
        {{.status = 302, .headers = "Location: /elsewhere\r\n"}, strangePage},
        {{.status = 500}, "500 http-500: Something went wrong (500). Please try again."},
        {{.status = 409, .body = R"({"error":{"code":"id-taken"}})"}, "409 id-taken: Something went wrong (409). Please try again."},
        {{.status = 400, .body = R"({"error":{}})"}, "400 http-400: Something went wrong (400). Please try again."},
        {{.status = 400}, strangePage},   // a proxy's
        {{.status = 422, .body = "{}"}, strangePage},
        {{.status = 403, .body = R"({"error":"blocked"})"}, strangePage},
        {refusal(422, "otp-wrong", "Wrong code."), "422 otp-wrong: Wrong code."},
        {refusal(400, "invalid-input", "No name."), "400 invalid-input: No name."},
        {refusal(401, "otp-wrong", "Wrong code."), "401 otp-wrong: Wrong code."},
        {{.body = R"({"a":1})", .sent = Sent::HalfThenLost}, offline},
        {{.status = 500, .body = R"({"a":1})", .sent = Sent::HalfThenLost}, offline},
        {{.sent = Sent::LostAtOnce}, offline},
    };
    for (const auto &[reply, expected] : cases) {
        server.on("/v1/x", reply);
        // With false the call goes out though nobody is signed in, and a 401 such as otp-wrong is
        // then an ordinary error, not the end of a session.
        EXPECT_EQ(outcome(api->post("/v1/x", JsonObject{{"a", 1}}, false)), expected);
    }
    EXPECT_EQ(server.requests().size(), cases.size()) << "a request was sent again, or followed a redirect";
}

TEST_F(Api, AnAnswerThatStillArrivesIsNotLate)
{
    signIn();
    QTcpServer slow;
    QTimer piece;
    int sent = 0;
    QObject::connect(&slow, &QTcpServer::newConnection, [&] {
        QTcpSocket *caller = slow.nextPendingConnection();
        // The 20 bytes announced are the 5 sent here, 14 ones and the closing brace.
        caller->write("HTTP/1.1 200 OK\r\nContent-Length: 20\r\n\r\n{\"a\":");
        QObject::connect(&piece, &QTimer::timeout, caller, [&, caller] { caller->write(++sent == 15 ? "}" : sent > 15 ? "" : "1"); });
        // 15 pieces at 60 ms take about 900 ms, but no pause comes near the limit of 400 ms, which
        // must start afresh with each piece.
        piece.start(60);
    });
    slow.listen(QHostAddress::LocalHost);
    const auto patient = client(QUrl(QString("http://127.0.0.1:%1").arg(slow.serverPort())), {.usual = milliseconds(400), .photos = milliseconds(400)});
    EXPECT_EQ(outcome(patient->get("/v1/x")), R"({"a":11111111111111})") << "in all it takes twice as long as a silence may last";
}

TEST_F(Api, TellsWhyNoAnswerCame)
{
    signIn();
    // The two limits lie on either side of the 100 ms after which the photo is answered, so the
    // upload succeeds only if it uses the longer one.
    const auto hasty = client(server.url(), {.usual = milliseconds(50), .photos = milliseconds(300)});
    // The head arrives but the body doesn't, so headers alone must not stop the limit from
    // running.
    server.on("/v1/x", {.body = "{}", .sent = Sent::HeadOnly});
    EXPECT_EQ(outcome(hasty->get("/v1/x")), late);
    server.hold();
    EXPECT_EQ(outcome(hasty->get("/v1/x")), late);
    QTimer::singleShot(100, &server, [this] {
        server.on("/v1/photo", jsonReply(JsonObject()));
        server.release();
    });
    EXPECT_EQ(outcome(hasty->putBytes("/v1/photo", "jpeg")), "{}");
    EXPECT_EQ(server.requests().back().header("content-type"), "image/jpeg");

    // Nothing is expected to listen on port 1, so the connection is refused.
    EXPECT_EQ(outcome(client(QUrl("http://127.0.0.1:1"))->get("/v1/x")), offline);
    QTcpServer notSecure;
    // Plain text in answer to a TLS greeting makes the handshake fail, which must be told apart
    // from being offline.
    QObject::connect(&notSecure, &QTcpServer::newConnection, [&] { notSecure.nextPendingConnection()->write("Hello\r\n"); });
    notSecure.listen(QHostAddress::LocalHost);
    const QUrl secure(QString("https://127.0.0.1:%1").arg(notSecure.serverPort()));
    EXPECT_EQ(outcome(client(secure)->get("/v1/x")), "network: Could not open a secure connection. Check the device date and time.");
    // None of these failures may cost the user the stored tokens.
    EXPECT_EQ(refreshToken(), "refresh1");
}

TEST_F(Api, RefreshesAnExpiredTokenOnceForAll)
{
    // With 3600 seconds left access1 is sent and refused with a 401; with 60 left the client
    // already treats it as expired and refreshes first.
    for (const qint64 expiresIn : {3600, 60}) {   // the server finds out, or the clock does
        signIn(expiresIn);
        expireFirstToken();
        // The server's count runs on through both rounds, so only the difference tells how often
        // this one refreshed.
        const auto before = server.count("/v1/auth/refresh");
        server.hold();
        // Both calls start here, before anything waits for them, so they need a new token at the
        // same time.
        Task<JsonObject> first = api->get("/v1/menu"), second = api->post("/v1/menu", JsonObject{{"a", 1}});
        ASSERT_TRUE(spinUntil([&] { return !server.requests().empty(); }));
        server.release();
        EXPECT_EQ(outcome(std::move(first)), R"({"dishes":60})");
        EXPECT_EQ(outcome(std::move(second)), R"({"dishes":60})");
        EXPECT_EQ(server.count("/v1/auth/refresh"), before + 1);
        EXPECT_EQ(refreshToken(), "refresh2");
        // The refresh reply names no user, so the id must be carried over from the old tokens.
        EXPECT_EQ(waitFor(tokens->read())->userId, "asha");
    }
    // The repeated call must send its body again, not just its path.
    EXPECT_EQ(server.requests().back().json(), (JsonObject{{"a", 1}}));
    EXPECT_EQ(expiries, 0);
}

TEST_F(Api, EndsTheSessionOnlyWhenTheServerSaysSo)
{
    struct Case {
        ScriptedServer::Reply menu, refresh;
        std::string expected;
        int expiries;
    };
    const ScriptedServer::Reply old = refusal(401, "token-expired");
    // Hands out refresh1 again, so the check of the store below expects the same token whether or
    // not a refresh took place.
    const ScriptedServer::Reply fresh = jsonReply({{"tokens", {{"accessToken", "a"}, {"refreshToken", "refresh1"}, {"accessExpiresAt", now + 3600}}}});
    // A 401 ends the session only with the server's own error object, from the call or from the
    // refresh. A bare 401 or a foreign page leaves it alone, as does a refresh that fails in
    // another way; its message is then shown as a network problem. After a successful refresh the
    // call is repeated, and a second refusal ends the session.
    const Case cases[] = {
        {refusal(401, "device-removed"), fresh, "expired", 1},
        {{.status = 401}, fresh, strangePage, 0},
        {{.status = 401, .body = "{}"}, fresh, strangePage, 0},
        {{.status = 401, .body = "<html>Sign in to the network</html>"}, fresh, strangePage, 0},
        {old, fresh, "expired", 1},   // the new token is refused, too
        {old, refusal(401, "unknown-token"), "expired", 1},
        {old, {.status = 401}, strangePage, 0},
        {old, {.body = "{}"}, strangePage, 0},
        {old, refusal(400, "invalid-input", "Unreadable."), "network: Unreadable.", 0},
        {old, refusal(503, "busy", "Busy."), "network: Busy.", 0},
        {old, {.sent = Sent::LostAtOnce}, offline, 0},
    };
    for (const Case &c : cases) {
        // Signs in anew for each case, because those that expire empty the store.
        signIn();
        expiries = 0;
        server.on("/v1/menu", c.menu);
        server.on("/v1/auth/refresh", c.refresh);
        EXPECT_EQ(outcome(api->get("/v1/menu")), c.expected);
        EXPECT_EQ(expiries, c.expiries);
        EXPECT_EQ(refreshToken(), c.expiries ? "none" : "refresh1");
    }
    waitFor(tokens->clear());
    // Without stored tokens a call that needs them ends as expired.
    EXPECT_EQ(outcome(api->get("/v1/menu")), "expired");
}

TEST_F(Api, SigningOutEndsWhatIsUnderWay)
{
    signIn();
    expireFirstToken();
    Task<JsonObject> waitsForRefresh = api->get("/v1/menu");
    ASSERT_TRUE(spinUntil([&] { return server.count("/v1/menu") == 1; }));
    // Held only now, so that the 401 for the menu still gets out and the refresh it causes stays
    // unanswered.
    server.hold();
    ASSERT_TRUE(spinUntil([&] { return server.count("/v1/auth/refresh") == 1; }));
    api->endSession();
    waitFor(tokens->clear());
    // The refresh now succeeds too late: its tokens must not be written into the store that was
    // just cleared.
    server.release();
    EXPECT_EQ(outcome(std::move(waitsForRefresh)), "over");
    EXPECT_EQ(refreshToken(), "none");

    server.hold();
    Task<JsonObject> lastCall = api->post("/v1/menu", {}, false);
    // close ends the call under way, and the one started after it as well. Neither this nor
    // signing out counts as an expired session.
    api->close();
    EXPECT_EQ(outcome(std::move(lastCall)), "over");
    EXPECT_EQ(outcome(api->post("/v1/menu", {}, false)), "over");
    EXPECT_EQ(expiries, 0);
}

TEST_F(Api, AnOldSessionsAnswerLeavesTheNextAlone)
{
    signIn();
    server.on("/v1/menu", refusal(401, "device-removed"));
    server.hold();
    Task<JsonObject> first = api->get("/v1/menu"), second = api->get("/v1/menu");
    // Both requests must have reached the server with the old token before either is answered.
    ASSERT_TRUE(spinUntil([&] { return server.count("/v1/menu") == 2; }));
    ASSERT_EQ(expiries, 0);
    // Signs in again as soon as the first refusal ends the session. The second refusal belongs to
    // the old session, so it must neither clear the new tokens nor signal again.
    QObject::connect(api.get(), &ApiClient::sessionExpired, api.get(), [this] { launch("sign-in", tokens->write({"x", "next", now + 3600})); });
    server.release();
    EXPECT_EQ(outcome(std::move(first)), "expired");
    EXPECT_EQ(outcome(std::move(second)), "expired");
    EXPECT_EQ(refreshToken(), "next");
    EXPECT_EQ(expiries, 1);
}
