/*
 * Checks money taken from, given back to and adjusted for a customer, at three stages: which
 * actions are offered for a role's permissions, loyalty settings and balance; what the form says
 * and accepts; and what recording does to the balance and the cash account. A positive balance is
 * a debt and a negative one an advance. Recording repeats the checks of amount and permission, so
 * it doesn't depend on what the form allowed.
 */
#include "features/customers/customer_money.h"
#include "features/data/data_test.h"
#include "features/money/party_commands.h"

using enum CustomerMoneyMode;

namespace {

std::string actionsOf(const QStringList &perms, std::string_view loyalty, qint64 balance)
{
    const Restaurant restaurant{.id = "R1", .name = "Annapurna", .country = "IN", .role = "manager", .perms = perms, .settings = {{"ly", parseJson(loyalty).value()}}};
    QStringList labels;
    for (const CustomerMoneyAction &action : customerMoneyActions(restaurant, {.id = "c", .name = "Asha", .balance = balance}))
        labels << action.label;
    return labels.join(", ").toStdString();
}

}

TEST(CustomerMoney, IsOfferedToThoseWhoMay)
{
    const QStringList both{"collect", "accounts"}, cashier{"collect"};
    const char *noWallet = "{}", *wallet = R"({"on":1,"wo":1})", *bonus = R"({"on":1,"wo":1,"wb":10})", *loyaltyOff = R"({"wo":1})";
    // A debt offers Collect, anything else an advance. Refund and adjustment need "accounts"
    // besides "collect", and a refund also needs an advance to give back. "accounts" alone opens
    // nothing here. The wallet settings count only together with "on": without it the actions are
    // the same as with no wallet.
    const struct { QStringList perms; const char *loyalty; qint64 balance; const char *actions; } cases[] = {
        {both, noWallet, 150000, "Collect, Adjust balance"},
        {both, noWallet, 0, "Take advance, Adjust balance"},
        {both, noWallet, -20050, "Take advance, Refund advance, Adjust balance"},
        {both, loyaltyOff, -20050, "Take advance, Refund advance, Adjust balance"},
        {both, wallet, -20050, "Refund wallet, Adjust balance"},
        {both, wallet, 1, "Collect, Adjust balance"},
        {cashier, noWallet, -1, "Take advance"},
        {cashier, wallet, 0, ""},
        {cashier, bonus, 0, "Take advance"},   // who may not give the bonus away
        {{"accounts"}, noWallet, 150000, ""},
    };
    for (const auto &c : cases)
        EXPECT_EQ(actionsOf(c.perms, c.loyalty, c.balance), c.actions) << c.loyalty << c.balance;
}

TEST(CustomerMoney, FormsExplainThemselves)
{
    const Customer owing{.id = "c", .name = "Asha", .balance = 150000}, ahead{.id = "c", .name = "Asha", .balance = -20050};
    // The last column is what the amount field starts with: the whole debt or the whole advance,
    // and nothing where no amount suggests itself. Somebody who owes money has an advance of 0,
    // not a negative one.
    const struct { CustomerMoneyMode mode; Customer customer; const char *title, *intro, *start; } cases[] = {
        {Collect, owing, "Collect from Asha", "₹1500 due. More than that is kept as an advance.", "1500"},
        {Collect, ahead, "Advance from Asha", "Kept as an advance and used when they pay a bill with Credit.", ""},
        {Refund, ahead, "Refund Asha’s advance", "Advance held: ₹200.50.", "200.50"},
        {Refund, owing, "Refund Asha’s advance", "Advance held: ₹0.", "0"},
        {Adjust, owing, "Adjust Asha’s balance", "No money moves. For a write-off, a discount, or dues from before.", ""},
    };
    for (const auto &c : cases) {
        EXPECT_EQ(customerMoneyTitle(c.mode, c.customer), c.title);
        EXPECT_EQ(customerMoneyIntro(c.mode, c.customer, "₹"), c.intro);
        EXPECT_EQ(customerMoneyStart(c.mode, c.customer), c.start);
    }

    // No amount, zero and less than zero get the same answer.
    for (const std::optional<qint64> &nothing : {std::optional<qint64>(), std::optional<qint64>(0), std::optional<qint64>(-5)})
        EXPECT_EQ(customerMoneyError(Collect, owing, nothing, "₹"), "Enter an amount above 0");
    EXPECT_EQ(customerMoneyError(Refund, ahead, 20051, "₹"), "At most the advance, ₹200.50");
    // The whole advance may be refunded; one paisa more is refused above.
    EXPECT_EQ(customerMoneyError(Refund, ahead, 20050, "₹"), std::nullopt);
    // Far more than the debt, and still fine: the rest becomes an advance.
    EXPECT_EQ(customerMoneyError(Collect, owing, 900000, "₹"), std::nullopt);
}

TEST_F(DataTest, CustomersMoneyChangesTheirBalance)
{
    // The customer starts with 10000 due.
    saveCustomer(tx, rid, {.id = "asha", .name = "Asha"}, 10000);
    // Each step builds on the one before. Collecting 15000 of the 10000 due leaves an advance of
    // 5000, and refunding 2000 of it leaves 3000. Adjustments add or take off as told by add, and
    // leave the cash at 13000.
    const struct { CustomerMoney money; qint64 balance, cash; } steps[] = {
        {{.mode = Collect, .paise = 15000, .accountId = "cash"}, -5000, 15000},
        {{.mode = Refund, .paise = 2000, .accountId = "cash"}, -3000, 13000},
        {{.mode = Adjust, .paise = 4000, .add = true}, 1000, 13000},
        {{.mode = Adjust, .paise = 1000}, 0, 13000},
    };
    for (const auto &[money, balance, cash] : steps) {
        recordCustomerMoney(tx, rid, owner, "asha", money);
        EXPECT_EQ(customer("asha").balance, balance);
        EXPECT_EQ(account("cash").balance, cash);
    }
    // The opening balance is an entry too, besides the four steps.
    EXPECT_EQ(customer("asha").entries, 5);
    EXPECT_EQ(refusalOf([&] { recordCustomerMoney(tx, rid, owner, "asha", {.mode = Refund, .accountId = "cash"}); }), "Enter an amount above 0.");

    recordCustomerMoney(tx, rid, owner, "asha", {.mode = Collect, .paise = 5000, .accountId = "cash"});
    // Measured against the stored balance, which is an advance of 5000 by now.
    EXPECT_EQ(refusalOf([&] { recordCustomerMoney(tx, rid, owner, "asha", {.mode = Refund, .paise = 5001, .accountId = "cash"}); }),
              "At most the advance, ₹50") << "whatever the form knew when it was opened";

    Restaurant cashiers = owner;
    // Only the role differs from the owner's, so it alone brings about the refusals.
    cashiers.role = "cashier";
    for (const CustomerMoneyMode mode : {Refund, Adjust})
        EXPECT_EQ(refusalOf([&] { recordCustomerMoney(tx, rid, cashiers, "asha", {.mode = mode, .paise = 100, .accountId = "cash"}); }),
                  "You do not have permission to change this balance. Ask the owner.");
    // Collecting stays open to the cashier.
    recordCustomerMoney(tx, rid, cashiers, "asha", {.mode = Collect, .paise = 100, .accountId = "cash"});
}
