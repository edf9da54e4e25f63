/*
 * Runs a LiveChannel against a WebSocket server on this machine, which the tests play by hand.
 * SetUp waits until the first line is open; ask sends a request and notes its outcome in answers,
 * and say pushes a text over the newest line. Requests carry a running number that replies must
 * repeat, since they may come in any order. Messages without a waiting request are told through
 * the heard signal.
 */
#include "features/orders/live_channel.h"
#include "core/async/async.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include "support/wait.h"
#include <QElapsedTimer>
#include <QWebSocketServer>
#include <gtest/gtest.h>

namespace {

struct LiveChannelTest : ::testing::Test {
    QWebSocketServer server{"cloud", QWebSocketServer::NonSecureMode};
    std::unique_ptr<Device> till;
    std::shared_ptr<LiveChannel> channel;
    // A line that is opened again is added at the end, so back() is the current one.
    std::vector<std::unique_ptr<QWebSocket>> lines;
    std::vector<JsonObject> asked;
    int opened = 0;
    QStringList heard, answers;

    void SetUp() override
    {
        ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
        QObject::connect(&server, &QWebSocketServer::newConnection, &server, [this] {
            QWebSocket *line = lines.emplace_back(server.nextPendingConnection()).get();
            QObject::connect(line, &QWebSocket::textMessageReceived, line, [this](const QString &text) { asked.push_back(parseJsonObject(text.toStdString())); });
        });
        till = std::make_unique<Device>(QUrl("http://127.0.0.1:" + QString::number(server.serverPort())));
        till->holdTokens("secret");
        // The blank in the id shows that it is escaped in the path, as R%201.
        channel = std::make_shared<LiveChannel>(till->get<ApiClient>(), "R 1");
        QObject::connect(channel.get(), &LiveChannel::opened, [this] { ++opened; });
        QObject::connect(channel.get(), &LiveChannel::heard, [this](const JsonObject &message) { heard << textAt(message, "t").value(); });
        channel->start();
        ASSERT_TRUE(spinUntil([this] { return opened == 1; }));
    }
    void TearDown() override
    {
        // Stopped first, since a channel that merely loses its line would open another.
        channel->stop();
        lines.clear();
    }
    void ask(int what)
    {
        // The test and the number are passed as parameters, which a coroutine copies into its
        // frame. Captures would be gone with the lambda while the request still waits.
        launch("asking", [](LiveChannelTest *test, int what) -> Task<> {
            const auto reply = co_await test->channel->request({{"since", what}});
            test->answers << (reply ? QString::number(what) + "=" + QString::number(reply->at("seq").as_int64()) : QString::number(what) + " lost");
        }(this, what));
    }
    void say(const char *text) { lines.back()->sendTextMessage(QString::fromUtf8(text)); }
};

}

TEST_F(LiveChannelTest, RepliesFindTheirRequestsInAnyOrder)
{
    EXPECT_EQ(lines.back()->requestUrl().path(QUrl::FullyEncoded), "/v1/restaurants/R%201/live");
    EXPECT_EQ(lines.back()->request().rawHeader("authorization"), "Bearer secret");
    for (const int what : {5, 6, 7})
        ask(what);
    ASSERT_TRUE(spinUntil([this] { return asked.size() == 3; }));
    EXPECT_EQ(writeJson(asked[1]), R"({"t":"sync","rq":2,"since":6})");
    // Request 3 is answered first with 73; its second reply and the one for the unknown 9 are
    // dropped. Unreadable texts and the unknown type "other" are skipped without breaking the
    // line.
    for (const char *text : {"pong", "[1]", "{}", R"({"t":"res","rq":3,"seq":73})", R"({"t":"res","rq":3,"seq":0})", R"({"t":"res","rq":9})",
                             R"({"t":"docs"})", R"({"t":"res","rq":1,"seq":71})", R"({"t":"pos"})", R"({"t":"other"})", R"({"t":"res","rq":2,"seq":72})"})
        say(text);
    ASSERT_TRUE(spinUntil([this] { return answers.size() == 3; }));
    EXPECT_EQ(answers, (QStringList{"7=73", "5=71", "6=72"}));
    EXPECT_EQ(heard, (QStringList{"docs", "pos"}));
}

TEST_F(LiveChannelTest, ABrokenLineTellsAllWhoWaitAndOpensAgain)
{
    ask(1);
    ask(2);
    ASSERT_TRUE(spinUntil([this] { return asked.size() == 2; }));
    // Ends the connection without a closing handshake, as a failing network would.
    lines.back()->abort();
    ASSERT_TRUE(spinUntil([this] { return answers.size() == 2; }));
    EXPECT_FALSE(channel->isOpen());
    // With the line down a request fails at once instead of waiting, so the answer is checked
    // without spinning.
    ask(3);
    EXPECT_EQ(answers, (QStringList{"1 lost", "2 lost", "3 lost"}));
    EXPECT_TRUE(spinUntil([this] { return opened == 2; }));
}

TEST_F(LiveChannelTest, WithAnExpiredTokenItComesBackAtOnceWithTheNewOne)
{
    // The new token must be in place before the server asks for it, because the channel reconnects
    // right away.
    till->holdTokens("newer");
    QElapsedTimer since;
    since.start();
    say(R"({"t":"reauth"})");
    lines.back()->close();
    ASSERT_TRUE(spinUntil([this] { return opened == 2; }));
    EXPECT_LT(since.elapsed(), 1500);
    EXPECT_EQ(lines.back()->request().rawHeader("authorization"), "Bearer newer");
}

TEST_F(LiveChannelTest, StoppedItStaysClosed)
{
    ask(1);
    channel->stop();
    // There is no spinning here: stop itself must release whoever waits.
    EXPECT_EQ(answers, QStringList{"1 lost"});
    EXPECT_FALSE(channel->isOpen());
    ask(2);
    EXPECT_EQ(answers.size(), 2);
}

TEST(LiveChannelAlone, TriesAgainAfterAReplyThatMakesNoSense)
{
    ScriptedServer server;
    // The number 7 stands where the tokens should be, so the refresh succeeds as a request but
    // yields nothing usable.
    server.on("/v1/auth/refresh", jsonReply({{"tokens", 7}}));
    Device till(server.url());
    till.holdTokens();
    till.now += 7'200'000;   // the token has expired
    const auto channel = std::make_shared<LiveChannel>(till.get<ApiClient>(), "R 1");
    EXPECT_TRUE(spinUntil([&] {
        // Starting anew in each round avoids waiting for the next try. A second refresh proves
        // that the first failure did not leave the channel stuck.
        channel->stop();
        channel->start();
        return server.count("/v1/auth/refresh") > 1;
    }));
    channel->stop();
}
