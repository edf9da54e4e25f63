/*
 * Puts four obstacles in the way of removing one customer: an unpaid bill, an order at a table, a
 * saved cart and loyalty points. Each is set up, the refusal text is compared, and the obstacle is
 * taken away again before the next one, so a message has a single cause. Once none is left, the
 * same call goes through and the record is marked deleted.
 */
#include "features/selling/customer_removal.h"
#include "features/billing/billing_test.h"
#include "features/selling/held_carts.h"
#include "features/selling/table_bills.h"

// Somebody clears up the list while they are served: what they earn would be nobody's.
TEST_F(BillingTest, ACustomerWhoIsBeingServedStays)
{
    // Really attempts the removal on every call, so the order matters: the call that returns an
    // empty refusal is the one that deletes.
    const auto refusal = [this] { return refusalOf([this] { removeCustomer(tx, rid, "asha"); }); };
    const BillCustomer asha{"asha", "Asha"};
    const Bill printed = save({.lines = {tea()}, .customer = asha}, {.payLater = true});
    EXPECT_EQ(refusal(), "Asha has an unpaid bill, " + printed.number.toStdString() + ", so they can only be archived.");
    cancelBill(tx, desk(), printed, {}, "");

    sendKot(tx, desk(), "T1", {tea()});
    queueTableCommand(tx, rid, "T1", {{"op", "note"}, {"cu", asha.toJson()}}, om);
    EXPECT_EQ(refusal(), "Asha has an order at a table, so they can only be archived.");
    queueTableCommand(tx, rid, "T1", {{"op", "note"}, {"cu", nullptr}}, om);

    const HeldCart aside = putHeldCart(tx, HeldPlace::of(restaurant), {.id = {}, .cart = {.lines = {tea()}, .customer = asha}});
    EXPECT_EQ(refusal(), "Asha has a saved cart, so they can only be archived.");
    removeHeldCart(tx, HeldPlace::of(restaurant), aside.id);

    restaurant.settings = {{"ly", {{"on", 1}, {"mr", 1}}}};
    const Bill paid = save({.lines = {tea(2)}, .customer = asha, .payments = {{"cash", 3000}}});
    EXPECT_EQ(refusal(), "Asha has 1 point, so they can only be archived.") << "the account has yet to count them";
    cancelBill(tx, desk(), paid, {}, "");
    EXPECT_EQ(refusal(), "");
    EXPECT_TRUE(recordWith<Customer>(tx, rid, "asha")->deleted);
}
