/*
 * Decides from the drawer rule and a bill's payments whether the cash drawer opens, looking up
 * each account's kind.
 */
#include "features/hardware/cash_drawer.h"
#include <gtest/gtest.h>

TEST(CashDrawer, OpensForThePaymentsItIsSetUpFor)
{
    ById<MoneyAccount> accounts;
    accounts.add({.id = "till2", .kind = AccountKind::Cash, .name = "Second drawer"});
    accounts.add({.id = "upi", .kind = AccountKind::Upi, .name = "UPI"});
    // "till2" opens it by its kind, "cash" without being in the list, and the unknown "gone" does
    // not. A cash payment of 0 does not count.
    struct { DrawerOpens rule; Payments payments; bool opens; } cases[] = {
        {DrawerOpens::Cash, {{"cash", 100}}, true},
        {DrawerOpens::Cash, {{"cash", 0}, {"upi", 100}}, false},
        {DrawerOpens::Cash, {{"upi", 100}, {"till2", 100}}, true},
        {DrawerOpens::Cash, {{"gone", 100}}, false},
        {DrawerOpens::Paid, {{"upi", 100}}, true},
        {DrawerOpens::Paid, {{"credit", 100}}, false},
        {DrawerOpens::Paid, {{"credit", 100}, {"upi", 100}}, true},
        {DrawerOpens::Manual, {{"cash", 100}}, false},
    };
    // The message names the first payment's account, so a case needs at least one payment.
    for (const auto &c : cases)
        EXPECT_EQ(drawerOpensFor(c.rule, c.payments, accounts), c.opens) << c.payments[0].account.toStdString();
}
