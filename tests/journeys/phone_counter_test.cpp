// What a cashier does on a phone besides selling a dish: a code is typed, a bill goes out by a rider, a guest scans what to pay.
#include "core/async/async.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "features/orders/bill_documents.h"
#include "features/setup/restaurant_form.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

namespace {

// demo stands before cashier because members are made in this order and the Person keeps a
// reference to demo's till. Each test begins signed in, on a phone-sized window, with a new empty
// bill open.
struct PhoneCounter : testing::Test {
    DemoTill demo;
    Person cashier{demo.till(), "phone-counter"};

    PhoneCounter()
    {
        demo.signIn();
        demo.till().openTouch({360, 740});
        cashier.tap("New bill");
    }
    // Needs a bill with nothing in it, since the cart's name counts its items: one dish at ₹210
    // makes a cart of ₹221.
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
    // Waits until the list has been narrowed, so that the next tap meets what the code has found.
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
    // Nobody taps "Show UPI QR" again: saving the setup has to lead straight to the code for the
    // same bill.
    cashier.sees("Scan to pay");
    cashier.sees("spiceroute@example");
}

TEST_F(PhoneCounter, WhoScannedTheCodeHasPaidByUpiAndTheNextGuestInCash)
{
    // Saves the open bill, expects one payment of the full ₹221 (22100 in hundredths) into the
    // given account, and leaves the next bill with the same dish in its cart, so that it can be
    // called again. The bill just saved has to come first in the list: the second call would
    // otherwise find the cash bill of the first.
    const auto paidBy = [this](const char *account) {
        cashier.tap("Save");
        cashier.tap("Save bill");
        cashier.sees("Start a bill");
        const auto read = [this](Tx &tx) { return billsOfDay(tx, demo.demo.restaurantId, businessDay(QDateTime::currentDateTime(), 240)); };
        const QList<Bill> bills = waitFor(demo.till().providers.get<AppDatabase>()->read(read));
        EXPECT_EQ(bills.first().payments, (Payments{{account, 22100}})) << bills.first().number.toStdString();
        cashier.tap("New bill");
        openCart();
    };
    waitFor(saveRestaurantSettings(demo.till().providers, demo.demo.restaurantId, {{"bl.cc", 0}}));      // nobody types what cash was given
    openCart();
    cashier.tap("Show UPI QR");
    cashier.sees("UPI QR is not set up");
    // A look at a code that isn't set up must not count as a payment by UPI, so this bill is still
    // paid in cash.
    cashier.press("Back");
    paidBy("cash");
    cashier.tap("Show UPI QR");
    cashier.tap("Set up UPI QR");
    cashier.tap("Save changes");
    cashier.tap("Done");
    paidBy("UPIGPA");
    paidBy("cash");
}

TEST_F(PhoneCounter, UndoIsOfferedUntilTheBillIsLeft)
{
    openCart();
    cashier.tap("Clear cart");
    cashier.tap("Clear");
    cashier.tap("Undo");
    // That this can be tapped again shows that "Undo" brought the dish back. The second clearing
    // isn't undone, so the offer still stands when the bill is left.
    cashier.tap("Clear cart");
    cashier.tap("Clear");
    cashier.sees("Undo");
    cashier.press("Back");
    cashier.press("Back");
    cashier.sees("Start a bill");
    waitFor(pause(500));                     // until the page has slid away
    EXPECT_FALSE(cashier.find("Undo"));
}
