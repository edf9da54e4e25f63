/*
 * Runs saveBillingSettings against a device that holds one restaurant, then reads the money
 * accounts and the restaurant back from its database. save() waits for the action to finish, so
 * whatever is read next already contains its writes. The repeated calls show that the account id
 * decides whether an account is made.
 */
#include "core/db/restaurants.h"
#include "features/data/records.h"
#include "features/setup/billing_settings_actions.h"
#include "features/account/restaurant_profile.h"
#include "support/device.h"
#include "support/scripted_server.h"
#include <gtest/gtest.h>

namespace {

struct BillingSettingsActions : ::testing::Test {
    ScriptedServer server;
    // Members are built in order and this one needs the server's address, so the server has to
    // stay declared above it.
    Device till{server.url()};

    void SetUp() override
    {
        till.run([](Tx &tx) { replaceRestaurants(tx, {{.id = "R1", .name = "Spice Route", .country = "IN", .role = "owner", .v = 1, .settings = "{}"}}); });
    }
    void save(const UpiTarget &payInto) { waitFor(saveBillingSettings(till.providers, "R1", {{"upi.ac", jsonText(payInto.accountId)}}, payInto)); }
    Restaurant restaurant() { return Restaurant::fromRow(*till.run([](Tx &tx) { return restaurantRow(tx, "R1"); })); }
    QStringList accounts()
    {
        QStringList texts;
        for (const MoneyAccount &account : upiQrAccounts(till.run([](Tx &tx) { return allRecords<MoneyAccount>(tx, "R1"); })))
            texts << account.id + ' ' + account.name + ' ' + *account.handle;
        return texts;
    }
};

TEST_F(BillingSettingsActions, MakesAnAccountForEachNewUpiIdOnce)
{
    save({"n1", "shop@bank", true});
    EXPECT_EQ(accounts(), QStringList{"n1 UPI shop@bank"});
    EXPECT_EQ(RestaurantProfile::of(restaurant()).upiAccount, "n1");
    // n1 is taken by now, so the other UPI ID neither adds an account nor replaces the handle of
    // the first.
    save({"n1", "other@bank", true});   // again, as after a failure
    EXPECT_EQ(accounts(), QStringList{"n1 UPI shop@bank"});
    save({"n2", "other@bank", true});
    EXPECT_EQ(accounts(), (QStringList{"n1 UPI shop@bank", "n2 UPI · other@bank other@bank"}));
    // Without the third value this names an existing account: the restaurant goes back to n1 and
    // the count stays at 2.
    save({"n1", "shop@bank"});
    EXPECT_EQ(accounts().size(), 2);
    EXPECT_EQ(RestaurantProfile::of(restaurant()).upiAccount, "n1");
}

}
