/*
 * Works the restaurant settings page as its users do and compares it with what the cloud store
 * holds. Each test starts a demo till, changes or simply saves the page, and waits until the
 * settings document in the cloud has the expected value. One test cuts the network and brings in a
 * second device, to show that a save made offline arrives later and that two open pages do not
 * undo each other. The other saves the untouched page of a new restaurant.
 */
#include "cloud/http/faults.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "journeys/person.h"
#include "support/screens/demo_till.h"
#include <QImage>
#include <QQuickItem>
#include <gtest/gtest.h>

namespace {

// HOME points to a temporary folder with one picture in it for as long as a test runs, so the file
// chooser has a known logo.png to offer.
struct RestaurantSettings : testing::Test {
    RestaurantSettings()
    {
        qputenv("HOME", folder.path().toUtf8());
        QImage logo(300, 300, QImage::Format_RGB32);
        logo.fill(Qt::darkGreen);
        logo.save(folder.filePath("logo.png"));
    }
    ~RestaurantSettings() override { qputenv("HOME", home); }
    static void open(DemoTill &device, Person &person)
    {
        device.signIn();
        device.till().open();
        person.sees("Spice Route");
        person.goTo("restaurant");
        person.sees("Save changes");
    }
    // Waits for the field itself first, because the result of find() is dereferenced in the
    // condition.
    static void shows(Person &person, const char *field, const char *text)
    {
        person.sees(field);
        person.until([&] { return person.find(field)->property("text") == text; }, QString("%1 is %2").arg(field, text));
    }
    // Reads the store directly, so the answer is what has arrived there and not what a device
    // shows.
    JsonObject inTheCloud(const DemoTill &till)
    {
        return till.cloud.store.transaction([&](Tx &tx) { return cloud::restaurantOf(tx, till.demo.ownerId, till.demo.restaurantId)->settings; });
    }

    // Members are initialised before the constructor's body runs, so this is still the HOME from
    // before the change.
    const QByteArray home = qgetenv("HOME");
    QTemporaryDir folder;
};

}

TEST_F(RestaurantSettings, SavedOfflineTheyAreFoundOnASecondDevice)
{
    DemoTill till;
    Person owner(till.till(), "settings");
    open(till, owner);
    owner.click("Save changes");         // nobody has set the currency: from now on it is the one that shows
    owner.sees("Restaurant settings saved");
    owner.until([&] { return textAt(inTheCloud(till), "cur") == "INR"; }, "the currency is in the cloud");
    owner.click("Save changes");
    owner.sees("No changes to save.");

    // Requests are cut until clear() below, so the next save has to be kept on the device.
    till.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    owner.click("Tax");
    // Spaces go, letters become capitals and the text ends after 15 characters, which drops "and
    // more".
    owner.fill("GSTIN", "27 aakcs 4821 m1zx and more");
    shows(owner, "GSTIN", "27AAKCS4821M1ZX");
    owner.click("Hours");
    owner.fill("Monday opens", "930");
    // Leaves the field, so that 930 is taken as a time; the second device shows it as 9:30 AM.
    owner.press("Tab");
    owner.click("Tuesday open");
    owner.sees("Hours differ by day · Tuesday closed");
    owner.click("Add logo");
    owner.click("Choose a file");
    owner.click("logo.png");
    // The list of files has to be gone before the page below it is used again.
    owner.seesNo("logo.png");
    owner.sees("Change logo");
    owner.click("Save changes");
    owner.sees("Restaurant settings saved");
    owner.sees("Offline");

    till.cloud.services.faults.clear();
    owner.click("Offline");
    owner.sees("Synced");
    DemoTill second(&till);
    Person partner(second.till(), "second-device");
    open(second, partner);
    partner.sees("Logo");
    partner.click("Tax");
    shows(partner, "GSTIN", "27AAKCS4821M1ZX");
    partner.click("Hours");
    shows(partner, "Monday opens", "9:30 AM");
    partner.sees("Hours differ by day · Tuesday closed");

    // Both keep the page open and change something else.
    const auto isInCloud = [&](const char *key, const char *text) { return textAt(groupAt(inTheCloud(till), "rp"), key) == text; };
    partner.click("Contact");
    // The country code and the spaces are not stored: the cloud gets 9876500000.
    partner.fill("Phone number", "+91 98765 00000");
    partner.press("Return");
    partner.until([&] { return isInCloud("ph", "9876500000"); }, "the phone is in the cloud");
    owner.click("Contact");
    // The owner's page was open before the partner's change and still holds the old number.
    shows(owner, "Phone number", "9876543210");
    owner.fill("Email", "asha@spiceroute.example");
    owner.press("Return");
    owner.until([&] { return isInCloud("em", "asha@spiceroute.example"); }, "the address is in the cloud");
    // Saving the email must send only what the owner changed; sending the whole page would bring
    // back 9876543210.
    EXPECT_TRUE(isInCloud("ph", "9876500000"));
    owner.sees("Synced");
    // Going to another section and back makes the page show the partner's number.
    owner.click("Appearance");
    owner.click("Restaurant");
    shows(owner, "Phone number", "9876500000");
}

TEST_F(RestaurantSettings, ANewRestaurantStoresTheHoursThatItShows)
{
    DemoTill till;
    const auto inTransaction = [&](const auto &work) { return till.cloud.store.transaction(work); };
    const QString person = inTransaction([](Tx &tx) {
        const QString id = cloud::addPerson(tx, {.id = {}, .fullName = "Ravi Iyer", .phone = "919800000001"});
        cloud::addRestaurant(tx, id, {.id = "26RAVI0001", .name = "Iyer Mess", .country = "IN"});
        return id;
    });
    till.signIn(person);
    till.till().open();
    Person owner(till.till(), "settings");
    owner.sees("Iyer Mess");
    owner.goTo("restaurant");
    // Nothing was edited, so what is stored can only be the hours that the page offered by itself.
    owner.click("Save changes");
    owner.sees("Restaurant settings saved");
    owner.until([&] {
        const JsonObject saved = inTransaction([&](Tx &tx) { return cloud::restaurantOf(tx, person, "26RAVI0001")->settings; });
        const JsonArray *week = arrayAt(groupAt(saved, "hr"), "wk");
        // The week may not be there yet on the first tries, hence the null check. Index 6 is the
        // last of seven days, open from 11:00 to 22:30.
        return week && week->size() == 7 && textOf(week->at(6)) == "1100-2230";
    }, "the hours are in the cloud");
}
