// What a cashier does on a phone besides selling a dish: a code is typed, a bill goes out by a rider, a guest scans what to pay.
#include "core/async/async.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

struct PhoneCounter : testing::Test {
    DemoTill demo;
    Person cashier{demo.till(), "phone-counter"};

    PhoneCounter()
    {
        demo.signIn();
        demo.till().openTouch({360, 740});
        cashier.tap("New bill");
    }
    void openCart()
    {
        cashier.tap("Gobi 65, ₹210");
        cashier.tap("Cart, 1 item, ₹221");
    }
};

}

TEST_F(PhoneCounter, ATypedBarcodeFindsItsDish)
{
    cashier.tap("Search dishes");
    cashier.type("8904063200013");
    cashier.seesNo("Gobi 65, ₹210");
    cashier.tap("Mineral Water, ₹30");
    cashier.sees("Cart, 1 item, ₹32");
}

TEST_F(PhoneCounter, OwnDeliveryAsksWhereToAlsoWhenItIsChosenAlready)
{
    openCart();
    cashier.tap("Delivery");
    cashier.tap("Own delivery");
    cashier.sees("Deliver to");
    cashier.press("Back");
    cashier.seesNo("Deliver to");
    cashier.tap("Own delivery");
    cashier.sees("Deliver to");
}

TEST_F(PhoneCounter, TheGuestScansWhatHasJustBeenSetUp)
{
    openCart();
    cashier.tap("Show UPI QR");
    cashier.tap("Set up UPI QR");
    cashier.tap("Save changes");
    cashier.sees("Scan to pay");
    cashier.sees("spiceroute@example");
}

TEST_F(PhoneCounter, UndoIsOfferedUntilTheBillIsLeft)
{
    openCart();
    cashier.tap("Clear cart");
    cashier.tap("Clear");
    cashier.tap("Undo");
    cashier.tap("Clear cart");
    cashier.tap("Clear");
    cashier.sees("Undo");
    cashier.press("Back");
    cashier.press("Back");
    cashier.sees("Start a bill");
    waitFor(pause(500));                     // until the page has slid away
    EXPECT_FALSE(cashier.find("Undo"));
}
