// An owner shares their code, takes out what it earned, and a new one says who sent them.
#include "cloud/http/faults.h"
#include "cloud/store/people.h"
#include "cloud/store/referrals.h"
#include "cloud/store/restaurants.h"
#include "core/push/push_taps.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QClipboard>
#include <QDeadlineTimer>
#include <QGuiApplication>
#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Walks the Refer & Earn page of a phone-sized till against a demo cloud whose wallet was filled
// beforehand. A test that needs money calls earn() first, then open(), which signs in and creates
// the person who taps and reads. Failures come from faults put on the cloud's paths: a cut
// request, a refusal, a lost reply or a late one.
struct Referrals : testing::Test {
    DemoTill demo;
    // Empty until open() has run, so a test must call that before using owner. Declared after
    // demo, it is also destroyed before the till it acts on.
    std::optional<Person> owner;

    void open(const QString &person)
    {
        demo.signIn(person);
        demo.till().openTouch({390, 844});
        owner.emplace(demo.till(), "referrals");
    }
    void earn(qint64 paise)
    {
        // The entry is dated by the cloud's own clock, not by the computer's.
        const qint64 now = demo.cloud.services.clock.milliseconds();
        const JsonObject entry{{"id", "e"}, {"kind", "earn"}, {"amount", paise}, {"name", "Chai Katta"}, {"at", now}};
        demo.cloud.store.transaction([&](Tx &tx) { cloud::storeWallet(tx, demo.demo.ownerId, {{"history", JsonArray{entry}}}); });
    }
};

}

TEST_F(Referrals, AnOwnerSharesTheirCodeAndWithdraws)
{
    // In paise: 2,000,100 is ₹20,001. At this sum the form asks for a PAN by itself; at the ₹600
    // of the other tests it does not.
    earn(2'000'100);
    open(demo.demo.ownerId);
    // This fault hits one request: the page's first load fails, and "Try again" gets through with
    // no clearing in between.
    demo.cloud.services.faults.add("/v1/wallet", {.cut = true});
    owner->tap("More");
    owner->tap("Refer & Earn");
    owner->sees("No internet connection. Check your network and try again.");
    owner->tap("Try again");
    owner->sees("Earn 15% when a restaurant you refer pays");
    owner->tap("Copy code");
    owner->sees("Code copied");
    // The referral code is the restaurant's id itself.
    EXPECT_EQ(QGuiApplication::clipboard()->text(), demo.demo.restaurantId);
    owner->tap("Share");
    EXPECT_TRUE(QGuiApplication::clipboard()->text().endsWith("/r/26SPCRTE01 Referral code: 26SPCRTE01"));

    owner->tap("Withdraw");
    // The space is typed on purpose. The confirmation further down names asha@okaxis without it.
    owner->fill("UPI ID", "asha@ok axis");
    // Tapped with both PAN fields still empty, so each must show its own message and nothing is
    // asked for yet.
    owner->tap("Withdraw ₹20,001");
    owner->sees("Enter a PAN like ABCDE1234F");
    owner->sees("Enter the name on your PAN card");
    owner->fill("PAN", "abcde1234f");
    owner->fill("Name on PAN", "Asha Kulkarni");
    owner->tap("Withdraw ₹20,001");
    // 2% is held back: 20,001 − 400.02 = 19,600.98. The ₹600 withdrawal below is paid in full.
    owner->sees("We'll pay ₹19,600.98 to asha@okaxis after a quick check");
    owner->sees("Withdrawal of ₹19,600.98 to asha@okaxis asked on …");
    // With a request open, the page no longer offers the button.
    owner->seesNo("Withdraw");
}

TEST_F(Referrals, WhatTheServerWantsBesidesIsAskedFor)
{
    earn(60'000);
    open(demo.demo.ownerId);
    owner->tap("More");
    owner->tap("Refer & Earn");
    owner->sees("Earn 15% when a restaurant you refer pays");
    demo.cloud.services.faults.add("/v1/wallet", {.cut = true});
    // Pulling the page down loads the wallet again, and this time the load meets the cut request.
    owner->drag("How it works", {0, 400});
    owner->sees("No internet connection. Check your network and try again.");
    owner->sees("₹600");                     // what was there still shows

    // The refusal comes from the server, after the form found nothing wrong. Its code makes the
    // form show the PAN fields, and its message is shown as sent.
    demo.cloud.services.faults.add("/v1/wallet/payout", {.status = 400, .code = "pan-needed", .message = "We need your PAN first."});
    owner->tap("Withdraw");
    owner->seesNo("PAN");
    owner->fill("UPI ID", "asha@okaxis");
    owner->tap("Withdraw ₹600");
    owner->sees("We need your PAN first.");
    owner->fill("PAN", "abcde1234f");
    owner->fill("Name on PAN", "Asha Kulkarni");
    owner->tap("Withdraw ₹600");
    owner->sees("We'll pay ₹600 to asha@okaxis after a quick check");
}

TEST_F(Referrals, AWithdrawalWhoseReplyWasLostShows)
{
    earn(60'000);
    open(demo.demo.ownerId);
    owner->tap("More");
    owner->tap("Refer & Earn");
    // The server carries out the request but its answer is lost. The till can only report a
    // network failure, though the withdrawal is already stored.
    demo.cloud.services.faults.add("/v1/wallet/payout", {.dropReply = true});
    owner->tap("Withdraw");
    owner->fill("UPI ID", "asha@okaxis");
    owner->tap("Withdraw ₹600");
    owner->sees("No internet connection. Check your network and try again.");
    // The second try reaches the server, which finds the first one open and refuses, so the money
    // is not asked for twice.
    owner->tap("Withdraw ₹600");
    owner->sees("Your last withdrawal is still being checked. One request at a time.");
    owner->press("Back");
    owner->tap("Discard");
    // Back on the wallet page, the first request shows although the till never got its reply.
    owner->sees("Withdrawal of ₹600 to asha@okaxis asked on …");
}

TEST_F(Referrals, AnOldWalletThatComesLateChangesNothing)
{
    earn(60'000);
    open(demo.demo.ownerId);
    owner->tap("More");
    owner->tap("Refer & Earn");
    owner->sees("₹600");
    demo.cloud.services.faults.add("/v1/wallet", {.delay = 4s});
    // Started before the reload and half a second longer than its 4 s delay, so once it has
    // expired the late reply has had time to arrive.
    const QDeadlineTimer late(4500);
    // This reload asks for the wallet as it was before the withdrawal, and its reply is held back
    // while the withdrawal is made.
    owner->drag("How it works", {0, 400});
    owner->tap("Withdraw");
    owner->fill("UPI ID", "asha@okaxis");
    owner->tap("Withdraw ₹600");
    owner->sees("Withdrawal of ₹600 to asha@okaxis asked on …");
    owner->until([&] { return late.hasExpired(); }, "the old wallet is here");
    // Had the late reply replaced the newer wallet, ₹600 would be free again and the button would
    // be back.
    owner->seesNo("Withdraw");
}

TEST_F(Referrals, ANewOwnerSaysWhoSentThem)
{
    // Ravi and his restaurant are written straight into the cloud with nobody named as having
    // referred him.
    const QString ravi = demo.cloud.store.transaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Ravi Rao", .phone = "919800000001"});
        cloud::addRestaurant(tx, id, {.id = "26AAAAAAAA", .name = "Green Leaf", .country = "IN"});
        return id;
    });
    // Has to be set before open(), as it stands for the notification the app was started from. It
    // leads to the wallet, so this test needs no taps through "More".
    demo.till().providers.get<PushTaps>()->opening = PushMessage{{{"k", "wallet"}}};
    open(ravi);
    owner->tap("Have a referral code?");
    // Nine digits once the dashes are gone, which fits neither the ten characters of a friend's
    // code nor the six digits of an agent ID.
    owner->fill("Referral code", "123-456-789");
    owner->tap("Add code");
    owner->sees("That code is not right. A friend's code has 10 letters and numbers; an agent ID has 6 digits.");
    // Dashes and case do not matter, and letters that look like digits are read as digits:
    // 26-spcrteol becomes 26SPCRTEOL, then 26SPCRTE01 with O as 0 and L as 1.
    owner->fill("Referral code", "26-spcrteol");
    owner->press("Return");
    owner->sees("Referral code added: Asha Kulkarni referred you");
    owner->sees("Referred by Asha Kulkarni");
    owner->seesNo("Have a referral code?");
}
