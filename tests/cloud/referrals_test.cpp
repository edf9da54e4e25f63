// An owner tells others of Tillora, and takes out what that has earned.
#include "cloud/cloud_test.h"
#include "cloud/demo/demo.h"
#include "cloud/store/referrals.h"
#include "features/growth/referral_repository.h"
#include "support/device.h"
#include <set>

namespace {

// Two owners share one server, and a single till belongs to whoever was entered last. Both sides
// go by now, so a test lets time pass by adding to it. What a test does with the wallet goes
// through the till's repository, while earnings are put straight into the server's store.
struct Referrals : CloudTest {
    QString asha, ravi;
    std::optional<Device> till;

    void SetUp() override
    {
        now = QDateTime::currentMSecsSinceEpoch();
        asha = addOwner("26K3M9XQ7T", "919800000001");
        ravi = addOwner("26AAAAAAAA", "919800000002");
        enter(asha);
    }
    void enter(const QString &person)
    {
        // emplace destroys the former Device before it builds the next, so the second person
        // starts on a till of their own. The token has to be written before the first call, which
        // is made in its name.
        till.emplace(server.url());
        waitFor(till->get<TokenStore>()->write(signIn(person)));
    }
    std::shared_ptr<ReferralRepository> referrals() { return till->get<ReferralRepository>(); }
    Wallet wallet() { return waitFor(referrals()->wallet()); }
    void earn(const QString &person, qint64 paise, qint64 hold = 0)
    {
        // The history is written as one entry with the fixed id "e", so this sets up a single
        // earning per person. A hold of 1000 makes it available one second after now, and a hold
        // of 0 at once.
        const JsonObject entry{{"id", "e"}, {"kind", "earn"}, {"amount", paise}, {"at", now}, {"availableAt", now + hold}};
        server.store.transaction([&](Tx &tx) { cloud::storeWallet(tx, person, {{"history", JsonArray{entry}}}); });
    }
    template <class Result>
    std::string refusalOf(Task<Result> call)
    {
        // Success is answered with "none", so that tests can compare it like any refusal. Only an
        // ApiException is turned into its code; anything else still fails the test.
        try {
            waitFor(std::move(call));
        } catch (const ApiException &refusal) {
            return refusal.code.toStdString();
        }
        return "none";
    }
};

}

TEST_F(Referrals, ACodeIsTakenOnceAndTellsWhoseItIs)
{
    EXPECT_EQ(wallet().code, "26K3M9XQ7T");
    EXPECT_TRUE(wallet().canAddCode);
    EXPECT_EQ(refusalOf(referrals()->applyCode("26K3M9XQ7T")), "own-code");
    for (const QString &code : {QStringLiteral("26ZZZZZZZZ"), QString(300, '2'), QStringLiteral("' OR 1 --")})
        EXPECT_EQ(refusalOf(referrals()->applyCode(code)), "code-unknown");

    // The spaces around the code are dropped before it is looked up, and the wallet shows it
    // without them.
    const auto added = waitFor(referrals()->applyCode(" 26AAAAAAAA "));
    EXPECT_FALSE(added.agent);
    EXPECT_EQ(added.referrerName, "Asha");
    EXPECT_EQ(added.wallet.referredBy, (Referrer{.code = "26AAAAAAAA", .name = "Asha"}));
    EXPECT_FALSE(added.wallet.canAddCode);
    EXPECT_EQ(refusalOf(referrals()->applyCode("26AAAAAAAA")), "code-closed");
    enter(ravi);
    EXPECT_EQ(wallet().referrals, (QList<Referral>{{.name = "Spice Route", .at = now}}));
}

TEST_F(Referrals, AnAgentsIdGivesTheRestaurantItsPartner)
{
    server.store.transaction([](Tx &tx) { cloud::addAgent(tx, "411001", {.name = "Nikhil Joshi", .phone = "919000000100"}); });
    const auto added = waitFor(referrals()->applyCode("411001"));
    EXPECT_TRUE(added.agent);
    EXPECT_EQ(added.referrerName, "Nikhil Joshi");
    EXPECT_FALSE(added.wallet.canAddCode);
    EXPECT_EQ(accountIn(get("/v1/bootstrap", signIn(asha).accessToken)).restaurants.front().agent, (SalesAgent{.name = "Nikhil Joshi", .phone = "919000000100"}));
}

TEST_F(Referrals, TheWholeBalanceIsAskedForOnce)
{
    // The money is held until exactly now + 1000. Once now has moved by that much it can be
    // withdrawn, so the last moment of the hold already counts as free.
    earn(asha, 60'000, 1000);
    EXPECT_EQ(wallet().held, 60'000);
    EXPECT_EQ(refusalOf(referrals()->requestPayout("asha@okaxis")), "balance-low") << "it is on hold";
    now += 1000;
    EXPECT_TRUE(wallet().canWithdraw);
    EXPECT_EQ(refusalOf(referrals()->requestPayout("asha")), "invalid-input");
    const auto asked = waitFor(referrals()->requestPayout(" asha@okaxis ", "  "));
    EXPECT_EQ(asked.payout.net, 60'000);
    EXPECT_EQ(asked.wallet.available, 0);
    EXPECT_EQ(asked.wallet.openPayout, asked.payout);
    EXPECT_EQ(asked.wallet.upi, "asha@okaxis");
    EXPECT_EQ(asked.wallet.history.front().id, "payout:" + asked.payout.id);
    // The balance is 0 by now, yet the answer is not "balance-low": an open payout is reported
    // ahead of an empty balance.
    EXPECT_EQ(refusalOf(referrals()->requestPayout("asha@okaxis")), "payout-open");
}

TEST_F(Referrals, TwoWithdrawalsAtOnceTakeTheMoneyOnce)
{
    earn(asha, 60'000);
    Device other(server.url());
    waitFor(other.get<TokenStore>()->write(signIn(asha)));
    auto first = referrals()->requestPayout("asha@okaxis"), second = other.get<ReferralRepository>()->requestPayout("asha@okaxis");
    // Either call may be the one that wins, so the two answers are compared without their order.
    const std::multiset<std::string> answers{refusalOf(std::move(first)), refusalOf(std::move(second))};
    EXPECT_EQ(answers, (std::multiset<std::string>{"none", "payout-open"}));
    EXPECT_EQ(wallet().available, 0);
    EXPECT_EQ(wallet().payouts.size(), 1);
}

TEST_F(Referrals, MuchMoneyNeedsAPan)
{
    earn(asha, 2'000'100);
    EXPECT_EQ(refusalOf(referrals()->requestPayout("asha@okaxis")), "pan-needed");
    const auto asked = waitFor(referrals()->requestPayout("asha@okaxis", " abcde1234f ", " Asha Rao "));
    // Of 2'000'100 paise, 2 percent is 40'002, and the other 1'960'098 are paid out. The PAN was
    // sent in small letters with spaces around it and is kept trimmed and in capitals.
    EXPECT_EQ(asked.payout.tds, 40'002);
    EXPECT_EQ(asked.payout.net, 1'960'098);
    EXPECT_EQ(asked.wallet.pan, "ABCDE1234F");
}

TEST_F(Referrals, OnlyOwnersHaveAWallet)
{
    enter(addStaff("26K3M9XQ7T", "manager"));
    EXPECT_EQ(refusalOf(referrals()->wallet()), "not-allowed");
    EXPECT_EQ(refusalOf(referrals()->applyCode("26AAAAAAAA")), "not-allowed");
    EXPECT_EQ(refusalOf(referrals()->requestPayout("asha@okaxis")), "not-allowed");
    EXPECT_EQ(get("/v1/wallet").status, 401);
}

TEST_F(Referrals, TheDemoOwnersWalletAddsUp)
{
    server.store.transaction([&](Tx &tx) { cloud::earnByReferrals(tx, asha); });
    const Wallet found = wallet();
    qint64 earned = 0;
    // The total in the wallet and the sums per referral are two views of the same earnings, so
    // they are added up here and not compared with a fixed number.
    for (const Referral &referral : found.referrals)
        earned += referral.earned;
    EXPECT_EQ(found.earned, earned);
    EXPECT_EQ(found.available, 84'000);
    EXPECT_EQ(found.held, 90'000);
    EXPECT_TRUE(found.canWithdraw);
}
