/*
 * Tops up one customer's wallet and checks that a refused top-up queues nothing, while an accepted
 * one moves cash, dues and bonus together. The restaurant's settings and the role decide whether
 * it goes through.
 */
#include "features/customers/wallet.h"
#include "features/data/data_test.h"
#include "features/money/party_commands.h"

TEST_F(DataTest, AWalletIsToppedUpWholeOrNotAtAll)
{
    saveCustomer(tx, rid, {.id = "asha", .name = "Asha"}, 3000);
    queued();
    const auto cafe = [this](const char *loyalty, const char *role = "owner") {
        return Restaurant{.id = rid, .name = "Cafe", .country = "IN", .role = role, .settings = {{"ly", parseJsonObject(loyalty)}}};
    };
    const Restaurant open = cafe(R"({"on":1,"wo":1,"wb":10,"wm":10050})");
    const auto refusal = [&](const Restaurant &restaurant, qint64 amount) {
        return refusalOf([&] { topUpWallet(tx, rid, restaurant, "asha", "cash", amount); });
    };
    EXPECT_EQ(refusal(cafe(R"({"on":1})"), 20000), "The wallet is off.");
    EXPECT_EQ(refusal(cafe(R"({"on":1,"wo":1,"wb":10})", "cashier"), 20000), "Only the owner or a manager can top up with a bonus.");
    EXPECT_EQ(refusal(open, 10000), "The smallest top-up is ₹100.50.");
    EXPECT_EQ(queued(), "");
    // Of the 13000 paid, 3000 settles the dues and 10000 reaches the wallet, with a tenth of that
    // as bonus: 3000 - 13000 - 1000 = -11000. The cash account gets the 13000 without the bonus.
    EXPECT_EQ(topUpWallet(tx, rid, open, "asha", "cash", 13000), (TopUp{.bonus = 1000, .toWallet = 10000}));   // her dues go first
    EXPECT_EQ(customer("asha").balance, -11000);
    EXPECT_EQ(account("cash").balance, 13000);
}
