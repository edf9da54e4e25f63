/*
 * Drives the host and the client of the local network by hand, without sockets or real time. A
 * fake line keeps what is written to it, and a clock reads a plain number that the tests move on,
 * so a deadline can be checked to the millisecond. The host tests open a line, answer its
 * challenge or ask to join, then look at what the lines got and whether they were ended. The
 * client tests run the same way through ticks and callbacks; the last two check message framing,
 * pairing codes and adverts.
 */
#include "features/lan/lan_client.h"
#include "features/lan/lan_join.h"
#include "features/lan/lan_messages.h"
#include "features/lan/pairing.h"
#include <gtest/gtest.h>

namespace {

// Stands in for a connection. Ending it only sets a flag, so a test can still read the reason that
// was sent before.
struct Line : LanLine {
    explicit Line(QString address = "10.0.0.2") : from(std::move(address)) {}
    void write(const QByteArray &line) override { sent.push_back(parseJsonObject({line.data(), size_t(line.size())})); }
    void end() override { isOver = true; }
    QString address() const override { return from; }
    // Gives an empty string when nothing was sent or when the last message has no text under the
    // key.
    QString last(const char *key) const { return sent.empty() ? QString() : textAt(sent.back(), key).value_or(QString()); }

    QString from;
    std::vector<JsonObject> sent;
    bool isOver = false;
};

struct LanHostTest : testing::Test {
    qint64 now = 1'000'000;
    // Reads the member at each call, so raising it moves the host's time as well. It stands before
    // the host, which is built with it.
    Clock clock{[this] { return now; }};
    LanHost host{{"R1", "a key of the host"}, "till", clock};

    // The line must be connected first: the host then sends the challenge "n", and the proof is
    // made of the key, that challenge, the restaurant and the device.
    void greet(Line &line, const QString &device, const QString &key = "a key of the host", const QString &restaurantId = "R1")
    {
        host.connected(line);
        const QString proof = lanProof(key, line.last("n"), restaurantId, device);
        host.heard(line, lanMessage("hello", {{"v", 1}, {"rid", jsonText(restaurantId)}, {"dev", jsonText(device)}, {"mac", jsonText(proof)}}));
    }
    void ask(Line &line, const QString &device, int version = 1)
    {
        host.connected(line);
        host.heard(line, lanMessage("join", {{"v", version}, {"rid", "R1"}, {"dev", jsonText(device)}, {"name", " Ravi\n"}, {"dn", "Phone"}}));
    }
    // Moving the time alone does nothing; the tick lets the host act on deadlines that have
    // passed.
    void pass(qint64 milliseconds)
    {
        now += milliseconds;
        host.tick();
    }
};

LanItem item(const char *id, const char *kind = "order") { return {.id = id, .dev = "phone", .data = {{"k", kind}}}; }

JsonObject pushOf(const std::vector<LanItem> &items)
{
    JsonArray all;
    for (const LanItem &item : items)
        all.push_back(item.toJson());
    return lanMessage("push", {{"items", all}});
}

}

TEST_F(LanHostTest, GivesNothingToWhoHasNotTheKey)
{
    Line wrong, elsewhere, silent, chatty;
    greet(wrong, "phone", "another key");
    EXPECT_EQ(wrong.last("why"), "Pair this device again: the host’s code changed.");
    greet(elsewhere, "phone", "a key of the host", "R2");
    EXPECT_EQ(elsewhere.last("why"), "This host is for another restaurant.");
    EXPECT_TRUE(wrong.isOver && elsewhere.isOver);

    host.connected(silent);
    host.connected(chatty);
    host.heard(chatty, pushOf({item("a")}));
    // Exactly 10,000 ms is still in time and one more is too late. The push and the ping of the
    // chatty line win it nothing, as neither is a greeting.
    pass(10'000);
    host.heard(chatty, lanMessage("ping"));
    EXPECT_FALSE(silent.isOver);
    pass(1);
    EXPECT_TRUE(silent.isOver && chatty.isOver);

    Line till;
    greet(till, "till 2");
    // A logged item would have been sent on after the welcome, so the welcome being last shows
    // that the log is empty.
    EXPECT_EQ(till.last("t"), "welcome") << "nothing that a stranger pushed was logged";
}

TEST_F(LanHostTest, WhoHoldsManyLinesOpenKeepsNobodyOut)
{
    std::vector<Line> idle(30, Line("10.0.0.66"));
    for (Line &line : idle)
        host.connected(line);
    // The thirtieth line from one address is ended without even a challenge, while a line from
    // another address is still served.
    EXPECT_TRUE(idle.back().isOver && idle.back().sent.empty());
    Line till;
    greet(till, "till 2");
    EXPECT_EQ(till.last("t"), "welcome");
}

TEST_F(LanHostTest, PassesOnOnceWhatIsNewAndFirstWhatTheServerHas)
{
    Line phone, till, late;
    greet(phone, "phone");
    greet(till, "till 2");
    const size_t before = till.sent.size();
    // The same push twice: the till gets one message, yet the phone has all three ids confirmed,
    // also for the repeated items and for the unknown kind.
    for (int i = 0; i < 2; ++i)
        host.heard(phone, pushOf({item("a"), item("strange", "foo"), item("b", "ok")}));
    EXPECT_EQ(till.sent.size(), before + 1);
    EXPECT_EQ(elementsOf(memberOf(phone.sent.back(), "ids")).size(), 3u);
    greet(late, "late");
    // The challenge and the welcome come first, then two messages from the log. The "ok" item
    // precedes the order although it was pushed after it, and the item of kind "foo" is not among
    // them.
    ASSERT_EQ(late.sent.size(), 4u);
    EXPECT_EQ(itemsIn(late.sent[2]), std::vector{item("b", "ok")});
    EXPECT_EQ(itemsIn(late.sent[3]), std::vector{item("a")});
    EXPECT_EQ(host.peers().size(), 3u);

    Line again;                                  // the phone's first line is dead, which nobody has told
    greet(again, "phone");
    // A device counts once: its new line takes the place of the old one, which is ended, so there
    // are still three peers.
    EXPECT_TRUE(phone.isOver);
    EXPECT_EQ(host.peers().size(), 3u);
    // The time stood still until here, so all three have been silent for just over 45 seconds.
    pass(45'001);
    EXPECT_EQ(host.peers().size(), 0u);
}

TEST_F(LanHostTest, LetsPeopleDecideWhoJoins)
{
    Line one("10.0.0.1"), two("10.0.0.2"), three("10.0.0.3"), four("10.0.0.4"), old("10.0.0.5"), again("10.0.0.1");
    // A request with another version is turned away without taking a place, as three more still
    // fit after it.
    ask(old, "old", 2);
    EXPECT_EQ(old.last("why"), "Update Tillora on this device or the host.");
    ask(one, "one");
    ask(two, "two");
    ask(three, "three");
    ask(four, "four");
    EXPECT_EQ(four.last("why"), "The host is busy. Try again in a minute.");
    ASSERT_EQ(host.joins().size(), 3u);
    EXPECT_EQ(host.joins()[0].label(), "Ravi (Phone)");
    host.answerJoin(host.joins()[0].id, false);
    EXPECT_EQ(one.last("why"), "The host said no.");
    // The same device from the same address is refused at once after a no, and does not enter the
    // list. That leaves the request of the second device at index 0 for the next answer.
    ask(again, "one");
    EXPECT_EQ(again.last("why"), "The host said no. Try again in a minute.");
    host.answerJoin(host.joins()[0].id, true);
    EXPECT_EQ(two.last("key"), "a key of the host");
    EXPECT_TRUE(one.isOver && two.isOver);
    pass(30'000);
    // Shows that the line is alive, so what ends it after 60 seconds is the missing answer and not
    // silence.
    host.heard(three, lanMessage("pong"));
    pass(30'000);
    EXPECT_EQ(three.last("why"), "Nobody allowed it at the host in time.");
    EXPECT_TRUE(host.joins().empty());
}

TEST(LanClient, CallsAgainEverMoreSeldomUntilItIsRefused)
{
    qint64 now = 0;
    QList<qint64> calls;
    Line line;
    LanClient client({"R1", "key"}, "phone", "Ravi", Clock([&now] { return now; }), {.call = [&] { calls << now; }, .welcomed = [] {}, .received = [](const auto &) {}});
    for (; now <= 100'000; now += 1000) {
        client.tick();
        // Each call fails in the moment it is made, so the gaps below are purely the client's
        // waiting.
        if (!calls.isEmpty() && calls.last() == now)
            client.lost();
    }
    // The gaps are 1, 2, 4, 8 and 16 seconds, then 30 each time: doubling, with a ceiling.
    EXPECT_EQ(calls, (QList<qint64>{0, 1000, 3000, 7000, 15'000, 31'000, 61'000, 91'000}));
    EXPECT_EQ(client.failedCalls(), 8);
    client.connected(line);
    client.heard(lanMessage("bye"));
    client.lost();
    client.tick();
    EXPECT_EQ(client.whyNot(), "The host refused this device.");
    EXPECT_EQ(calls.size(), 8);
}

TEST(LanClient, WhoeverPicksUpAndDoesNotGreetIsNotTheHost)
{
    qint64 now = 0;
    int calls = 0;
    Line line;
    LanClient client({"R1", "key"}, "phone", "Ravi", Clock([&now] { return now; }), {.call = [&] { ++calls; }, .welcomed = [] {}, .received = [](const auto &) {}});
    client.tick();
    client.connected(line);
    for (; now <= 10'000; now += 1000) {
        // Pings do not stand in for a greeting. The line lasts through 10,000 ms and is ended by
        // the tick at 11,000.
        client.heard(lanMessage("ping"));
        client.tick();
        EXPECT_FALSE(line.isOver);
    }
    client.tick();
    EXPECT_TRUE(line.isOver);
    client.lost();
    EXPECT_EQ(client.failedCalls(), 1);
}

TEST(LanReader, PutsMessagesTogetherAndSkipsWhatIsNone)
{
    LanReader reader(20);
    EXPECT_EQ(reader.read("{\"t\":\"pi").size(), 0u);
    // Two messages come out: the ping begun in the read before and the object with "t" 1. The
    // blank line, the array and the broken byte are skipped, and the last brace waits for more.
    EXPECT_EQ(reader.read("ng\"}\n\n[1]\n\xff\n{\"t\":1}\n{").size(), 2u);
    // With the brace that waits, this makes exactly 20 bytes, the limit; the next byte breaks it.
    // The limit is on the unfinished line, as the longer read before was accepted.
    EXPECT_NO_THROW(reader.read(QByteArray(19, 'x')));
    EXPECT_THROW(reader.read("x"), JsonProblem);
    EXPECT_EQ(lanLines("items", std::vector<std::string>(201, "{}"), 200).size(), 2u);
    // Size splits a list as well as count: three items of 200 KiB need a line each, though 200
    // items would be allowed.
    EXPECT_EQ(lanLines("items", std::vector(3, std::string(200 * 1024, 'x')), 200).size(), 3u);
    EXPECT_EQ(lanLines("items", {}, 200).size(), 0u);
}

TEST(LanPairing, ReadsCodesAndAdvertsStrictly)
{
    const LanPairing pairing{"192.168.1.5", 8790, "r1", "123456789012"};
    EXPECT_EQ(LanPairing::decode(" tilan:192.168.1.5:8790:r1:123456789012 "), pairing);
    EXPECT_EQ(LanPairing::decode(pairing.encode()), pairing);
    EXPECT_EQ(LanPairing::fromJson(pairing.toJson()), pairing);
    // In turn: a key of 11 digits, ports just outside 1 to 65535, an address of three parts, no
    // restaurant, a part too many, and the bare prefix.
    for (const char *code : {"tilan:192.168.1.5:8790:r1:12345678901", "tilan:192.168.1.5:0:r1:123456789012", "tilan:192.168.1.5:65536:r1:123456789012",
                             "tilan:192.168.1:8790:r1:123456789012", "tilan:192.168.1.5:8790::123456789012", "tilan:192.168.1.5:8790:r1:123456789012:x", "tilan"})
        EXPECT_EQ(LanPairing::decode(code), std::nullopt) << code;

    LanAdvert host{.restaurantId = "r1", .fingerprint = lanFingerprint(pairing.key), .name = QString(50, 'n'), .deviceName = "till"};
    const QStringList addresses{"169.254.3.4", "fe80::1", "10.0.0.5", "192.168.0.9"};
    const auto found = LanAdvert::fromTexts(host.toTexts(), addresses, 8790);
    ASSERT_TRUE(found);
    // Link-local and IPv6 addresses are passed over, and 192.168 is preferred to 10.
    EXPECT_EQ(found->address, "192.168.0.9");
    EXPECT_EQ(found->name.size(), 40);
    // A host has moved when restaurant and fingerprint match but the address differs. The same
    // address, one listed in the third argument, or another key gives nothing.
    EXPECT_EQ(movedHost({*found}, pairing), found);
    EXPECT_EQ(movedHost({*found}, {"192.168.0.9", 8790, "r1", pairing.key}), std::nullopt);
    EXPECT_EQ(movedHost({*found}, pairing, {"192.168.0.9:8790"}), std::nullopt) << "somebody else was there";
    EXPECT_EQ(movedHost({*found}, {"192.168.0.1", 8790, "r1", "another key"}), std::nullopt);
    EXPECT_EQ(LanAdvert::fromTexts(host.toTexts(), {"169.254.3.4", "fe80::1"}, 8790), std::nullopt);
    host.fingerprint = host.fingerprint.toUpper() + 'A';
    EXPECT_EQ(LanAdvert::fromTexts(host.toTexts(), addresses, 8790), std::nullopt);
    EXPECT_EQ(privateIPv4({"172.20.1.2", "8.8.8.8", "10.1.1.1", "127.0.0.1", "192.168.1.3"}), (QStringList{"192.168.1.3", "10.1.1.1", "172.20.1.2"}));
}
