/*
 * Drives the page of billing settings as a person does, and compares the bill shown beside it with
 * what is stored, synced and printed. The tests open the page through open(), edit fields, wait
 * for the preview to follow, and then look into the cloud's store or at a second device. Devices
 * made from another one share its cloud, so a change travels from one to the other when both have
 * synced. Faults added to that cloud stand for a lost connection until they are cleared.
 */
#include "cloud/http/faults.h"
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "features/data/live_records.h"
#include "features/auth/sync_controller.h"
#include "features/settings/settings_repository.h"
#include "features/setup/billing_settings_actions.h"
#include "features/setup/upi_qr.h"
#include "journeys/person.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include <QFile>
#include <QQuickItem>
#include <QRegularExpression>
#include <gtest/gtest.h>

namespace {

// Reads the cloud's own store and not the till's copy, so a change shows here once it has been
// synced.
JsonObject inTheCloud(const DemoTill &till)
{
    return till.cloud.store.transaction([&](Tx &tx) { return cloud::restaurantOf(tx, till.demo.ownerId, till.demo.restaurantId)->settings; });
}

// Waits for the restaurant's name before leaving the first page, and for the save button before
// the caller fills in anything.
void open(DemoTill &device, Person &person)
{
    device.till().open();
    person.sees("Spice Route");
    person.goTo("billing");
    person.sees("Save changes");
}

QString slipOf(Person &person)
{
    return person.find("Bill as it prints")->property("text").toString();
}

// The preview follows an edit with a delay, so this looks again until the text is there instead of
// comparing once.
void showsOnSlip(Person &person, const QString &text)
{
    const auto isThere = [&] { return slipOf(person).contains(text); };
    person.until(isThere, '"' + text + "\" is on the slip");
}

}

TEST(BillingSettings, ChangedOfflineTheyAreThereAfterARestartAndOnASecondDevice)
{
    DemoTill till;
    till.signIn();
    // Cuts every request until clear() is called below: saving, restarting and opening the page
    // again must all do without the cloud.
    till.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    {
        // A block of its own, so that this Person is gone before the till restarts.
        Person owner(till.till(), "billing-settings");
        open(till, owner);
        showsOnSlip(owner, "Bill No: SR-001");
        // Typed in small letters on purpose: the slip must show PUNE/001.
        owner.fill("Prefix", "pune/");
        showsOnSlip(owner, "Bill No: PUNE/001");
        owner.click("Start again from 1");
        owner.click("Every month");
        owner.sees("Back to PUNE/001 on the 1st");
        owner.click("Item and quantity summary");
        showsOnSlip(owner, "Items: 3");
        owner.click("Save changes");
        owner.sees("Billing settings saved");
    }
    till.restart();
    Person owner(till.till(), "billing-settings");
    open(till, owner);
    showsOnSlip(owner, "Bill No: PUNE/001");

    till.cloud.services.faults.clear();
    waitFor(till.till().providers.get<SyncController>()->syncNow());
    owner.sees("Synced");
    DemoTill second(&till);
    second.signIn();
    Person manager(second.till(), "second-device");
    open(second, manager);
    showsOnSlip(manager, "Bill No: PUNE/001");
}

TEST(BillingSettings, SavingLeavesAloneWhatAnotherDeviceChangedMeanwhile)
{
    DemoTill till, second(&till);
    for (DemoTill *device : {&till, &second})
        device->signIn();
    Person owner(till.till(), "billing-settings");
    open(till, owner);
    // Stays unsaved while the other device's changes come in.
    owner.fill("Prefix", "PUNE/");

    QFile photo(SHOTS "../dish.jpg");
    ASSERT_TRUE(photo.open(QFile::ReadOnly));
    const auto elsewhere = second.till().providers.get<SettingsRepository>();
    // A key is a group and a field in it: "tok.px" is read back below as px in the group tok.
    JsonObject changes = parseJsonObject(R"({"rp.ft":"Come again soon","bl.sum":1,"tok.px":"K"})");
    changes["rp.logo"] = jsonText(waitFor(elsewhere->keepLocalLogo(photo.readAll())));
    waitFor(elsewhere->change(till.demo.restaurantId, changes));
    // The order matters: the second device has to send its changes before the first one can fetch
    // them.
    for (DemoTill *device : {&second, &till})
        waitFor(device->till().providers.get<SyncController>()->syncNow());
    showsOnSlip(owner, "Come again soon");
    showsOnSlip(owner, "[picture]");     // the logo
    // The sync must not throw away what is typed but not yet saved.
    showsOnSlip(owner, "Bill No: PUNE/001");
    owner.click("Save changes");
    owner.sees("Billing settings saved");
    waitFor(till.till().providers.get<SyncController>()->syncNow());
    // The first device saved only after the others' changes were there. Both its prefix and their
    // values must have survived.
    const JsonObject saved = inTheCloud(till);
    EXPECT_EQ(textAt(groupAt(saved, "inv"), "px"), "PUNE/");
    EXPECT_EQ(textAt(groupAt(saved, "tok"), "px"), "K");
    EXPECT_TRUE(flagAt(groupAt(saved, "bl"), "sum"));

    // The page has to compare with what was saved last. Compared with its opening state, SR- would
    // look like no change and would not be stored.
    owner.fill("Prefix", "SR-");         // back to what it was when the page opened
    owner.press("Return");
    owner.until([&] { return textAt(groupAt(inTheCloud(till), "inv"), "px") == "SR-"; }, "the old prefix is in the cloud");
}

TEST(BillingSettings, TheTestPrintIsWhatThePreviewShows)
{
    DemoTill till;
    till.signIn();
    Person owner(till.till(), "billing-print");
    open(till, owner);
    owner.fill("Prefix", "PUNE/");
    showsOnSlip(owner, "Bill No: PUNE/001");
    owner.click("Test print");
    owner.click("Connect bill printer");
    // Made before its address is typed, and held by a pointer so that it can be taken away later
    // on.
    auto printer = std::make_unique<VirtualPrinter>();
    owner.click("Wi-Fi / LAN");
    owner.type(printer->address());
    owner.click("80 mm (3\")");
    owner.click("Save");
    owner.sees("Test bill sent to the printer");
    // Preview and print are made at different moments, so a time such as 7:05 PM may differ by a
    // minute.
    const auto withoutTime = [](QString slip) { return slip.remove(QRegularExpression("\\d+:\\d\\d [AP]M")); };
    EXPECT_EQ(withoutTime(printedSlip(printer->jobs().first(), 80).text), withoutTime(slipOf(owner)));

    // Nothing answers at the address any more, and the page has to say so and remain usable.
    printer.reset();
    owner.click("Test print");
    owner.sees("Could not print the test bill");
    owner.click("Not now");
    owner.sees("Test print");
}

TEST(BillingSettings, EachNewUpiIdGetsAnAccountOfItsOwn)
{
    DemoTill till;
    till.signIn();
    Person owner(till.till(), "billing-upi");
    open(till, owner);
    owner.click("Receipts");
    owner.click("UPI QR on bill");
    // Leaves the tab with the missing UPI ID before saving. The refusal must lead back to that
    // field, with the focus in it and within the window.
    owner.click("Sales");
    owner.click("Save changes");
    owner.sees("Enter your UPI ID, or turn the UPI QR off");
    owner.until([&] { return owner.find("Your UPI ID")->hasActiveFocus(); }, "the UPI ID can be typed");
    owner.until([&] { return QRectF({}, till.till().window().size()).contains(owner.find("Your UPI ID")->mapToScene({0, 30})); }, "it is in sight");
    const auto addUpiId = [&](const QString &upiId) {
        owner.fill("Your UPI ID", upiId);
        owner.sees("Saved as a UPI account in Accounts");
        showsOnSlip(owner, upiId);
        owner.click("Save changes");
        owner.seesNo("Your UPI ID");     // it is an account now, and chosen
    };
    addUpiId("first@okbank");
    owner.click("Pay into");
    owner.click("Add another UPI ID");
    addUpiId("second@okbank");
    // Both have to be there: a second ID that overwrote the first would leave one account.
    QStringList upiIds;
    for (const MoneyAccount &account : upiQrAccounts(moneyAccountsProvider(till.till().providers, till.demo.restaurantId)->value()))
        upiIds << *account.handle;
    EXPECT_TRUE(upiIds.contains("first@okbank") && upiIds.contains("second@okbank")) << qPrintable(upiIds.join(' '));
}

TEST(BillingSettings, WhereGuestsPayIntoIsWhatThePageShowsAfterEachSave)
{
    DemoTill till;
    till.signIn();
    // Makes two accounts and names "first" as the chosen one both times, so the steps start from
    // there.
    for (const char *account : {"first", "second"})
        waitFor(saveBillingSettings(till.till().providers, till.demo.restaurantId, {{"upi.ac", "first"}}, UpiTarget{account, QString(account) + "@okbank", true}));
    Person owner(till.till(), "billing-upi");
    open(till, owner);
    owner.click("Receipts");
    const auto payInto = [&](const QString &upiId) {
        owner.click("Pay into");
        owner.click(upiId);
    };
    const auto turn = [&] { owner.click("UPI QR on bill"); };
    // Each step builds on the one before: second, first, then off, which stores no account at all,
    // and on again, which must bring back first.
    const struct { std::function<void()> change; std::optional<QString> stored; } steps[] = {
        {[&] { payInto("UPI · second@okbank…"); }, "second"}, {[&] { payInto("UPI · first@okbank…"); }, "first"},
        {turn, std::nullopt}, {turn, "first"},
    };
    for (const auto &[change, stored] : steps) {
        change();
        owner.click("Save changes");
        owner.until([&] { return textAt(groupAt(inTheCloud(till), "upi"), "ac") == stored; }, "stored: " + stored.value_or("none"));
    }
}

TEST(BillingSettings, NothingAsksForMoneyToAnAccountThatWasArchived)
{
    DemoTill till;
    till.signIn();
    waitFor(saveBillingSettings(till.till().providers, till.demo.restaurantId, {{"upi.ac", "old"}}, UpiTarget{"old", "old@okbank", true}));
    Person owner(till.till(), "billing-archived");
    // Starts from Accounts and not from the settings, as archiving happens there.
    till.till().open();
    owner.click("Accounts");
    owner.click("UPI · old@okbank…");
    owner.click("Edit account");
    owner.click("Archived");
    owner.click("Save");
    owner.sees("Account saved. Bills have no UPI QR any more: choose another account for it in Billing settings.");
    owner.goTo("billing");
    // A later save of something else must not bring the archived account back onto the bill.
    owner.fill("Prefix", "PUNE/");
    owner.click("Save changes");
    owner.sees("Billing settings saved");
    EXPECT_FALSE(slipOf(owner).contains("old@okbank"));
    owner.click("Receipts");
    owner.click("UPI QR on bill");
    owner.click("Pay into");
}
