/*
 * Turns a web delivery order into a customer record and a bill. customerOf finds or adds the
 * customer by phone, and billOf fills the cart and the delivery draft. Each test alters the
 * fixture's order or restaurant and asks again within one open transaction, so later steps see the
 * records that earlier ones saved.
 */
#include "features/selling/web_order_bill.h"
#include "features/account/account.h"
#include "features/data/records.h"
#include "features/money/party_commands.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

struct WebOrderBillTest : testing::Test {
    OpenTx tx;
    Restaurant restaurant{.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = {}};
    WebDeliveryOrder order{.id = "W1", .name = "Asha Rao", .phone = "98765 43210", .address = "41, MG Road", .landmark = "Temple", .pin = {18.5, 73.8},
                           .lines = {{.id = "x", .dishId = "tea", .name = "Tea", .qty = 2, .price = 1500}}, .pay = DeliveryPay::Prepaid, .charge = 3000};

    Customer add(const char *id, const char *phone, bool archived = false)
    {
        const Customer customer{.id = id, .name = id, .phone = phone, .archived = archived};
        saveCustomer(tx, "R1", customer);
        return customer;
    }
    std::optional<Customer> found() { return customerOf(tx, "R1", restaurant, order); }
};

}

TEST_F(WebOrderBillTest, FindsTheCustomerByTheirPhone)
{
    // An archived customer is found only while nobody active has the number; the active one saved
    // next wins.
    add("gone", "+91 98765-43210", true);
    EXPECT_EQ(found()->id, "gone") << "nobody else has the number";
    add("asha", "+91 98765-43210");
    const Customer asha = found().value();
    EXPECT_EQ(asha.id, "asha");
    EXPECT_EQ(asha.address, "41, MG Road\nTemple");
    EXPECT_EQ(asha.location, order.pin);
    // The lookup above stored the order's address with the customer, so a different address in a
    // later order does not replace it.
    order.address = "elsewhere";
    EXPECT_EQ(found()->address, "41, MG Road\nTemple") << "they have one";
    // The pin belongs to the order's address. This customer has another one, so no location is
    // attached.
    saveCustomer(tx, "R1", {.id = "asha", .name = "Asha", .phone = "+91 98765-43210", .address = "Home, 10 km away"});
    EXPECT_FALSE(found()->location) << "this time they are at the office";
    restaurant.role = "kitchen";
    EXPECT_FALSE(found());
}

TEST_F(WebOrderBillTest, AddsANewCustomerOnce)
{
    // A blank name becomes "Guest". The leading zero is dropped and the country IN gives +91, so
    // all the spellings below match one record.
    order.name = "  ";
    order.phone = "098765 43210";
    const Customer added = found().value();
    EXPECT_EQ(added.name + ' ' + added.phone.value(), "Guest +919876543210");
    for (const char *again : {"098765 43210", "98765 43210", "+91 98765 43210"}) {
        order.phone = again;
        EXPECT_EQ(found()->id, added.id) << again;
    }
    EXPECT_EQ(allRecords<Customer>(tx, "R1").size(), 1);
}

TEST_F(WebOrderBillTest, TellsEachStationOfTheKitchenWhatTheGuestWants)
{
    // The order's note follows a line's own note, or stands alone where there is none.
    order.lines = {{.id = "1", .dishId = "D1", .name = "Tea"}, {.id = "2", .dishId = "D2", .name = "Dal", .note = "Hot"}};
    order.note = "No onion";
    const Cart cart = billOf(order, std::nullopt).cart;
    EXPECT_EQ(std::pair(cart.lines[0].note.value_or(""), cart.lines[1].note.value_or("")), std::pair(QString("No onion"), QString("Hot · No onion")));
    EXPECT_EQ(cart.note, "No onion") << "the rider reads it, too";
}

TEST_F(WebOrderBillTest, HoldsWhatTheGuestWasTold)
{
    const WebOrderBill bill = billOf(order, std::nullopt);
    EXPECT_EQ(bill.cart.type, OrderType::Delivery);
    // Lines are numbered anew, so "x" becomes "L1"; the price of 1500 stays.
    EXPECT_EQ(std::pair(bill.cart.lines.first().id, bill.cart.lines.first().price), std::pair(QString("L1"), 1500LL));
    EXPECT_EQ(bill.cart.customer, (BillCustomer{.id = "", .name = "Asha Rao", .phone = "98765 43210", .address = "41, MG Road"}));
    EXPECT_EQ(bill.delivery, (DeliveryDraft{.pay = DeliveryPay::Prepaid, .pin = order.pin, .landmark = "Temple", .address = "41, MG Road", .webOrderId = "W1", .charge = 3000}));
    EXPECT_EQ(DeliveryDraft::fromJson(bill.delivery.toJson()), bill.delivery) << "also when the cart was put aside";
}
