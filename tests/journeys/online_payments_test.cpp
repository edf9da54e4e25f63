// An owner connects the restaurant's payment gateway on a phone.
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <gtest/gtest.h>

TEST(OnlinePaymentsPage, AnOwnerPastesTwoKeysAndSeesThemChecked)
{
    DemoTill demo;
    demo.signIn(demo.demo.ownerId);
    demo.till().openTouch({390, 844});
    Person owner{demo.till(), "online payments"};
    owner.tap("More");
    owner.tap("Online payments");
    owner.sees("No online payments yet.");
    owner.tap("Setup");
    owner.tap("Check and save");
    owner.sees("Enter the Key ID.");
    // The first try has a wrong ID beside a good secret, so the refusal comes from the gateway and
    // not from the form.
    owner.fill("Key ID", "wrong-key");
    owner.fill("Key secret", "s3cret-7f2a");
    owner.tap("Add a \"Razorpay\" account");
    owner.tap("Check and save");
    // The till's own sentence comes first, then the reason that the gateway gave.
    owner.sees("Razorpay did not accept these keys. Authentication failed.");
    // The secret is not typed again: a refusal must leave it in the form.
    owner.fill("Key ID", "rzp_test_1");
    owner.tap("Check and save");
    owner.sees("Razorpay · Test");
    // Just the last four characters of "s3cret-7f2a" are shown.
    owner.sees("Secret saved (ending …7f2a). It is never shown again.");

    owner.tap("Paytm");
    owner.tap("Live");
    owner.sees("Stored encrypted. Tillora never shows it again.");
    owner.tap("Check and update");
    owner.sees("Enter the merchant key.");
    owner.tap("Razorpay");
    owner.tap("Test");
    owner.tap("Pay from the website");
    owner.tap("Remove gateway");
    owner.tap("Remove");
    owner.sees("Save your gateway first.");
}
