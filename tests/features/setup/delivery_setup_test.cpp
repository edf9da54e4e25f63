/*
 * Checks the way of delivery settings from stored JSON into the editable texts of DeliverySetup,
 * and from there back into a patch or into DeliverySettings. Typed texts are judged by
 * complaints(), of which the first is compared here. The last test starts from DeliverySettings
 * and checks the distances and charges shown as a preview.
 */
#include "features/setup/delivery_setup.h"
#include "features/account/account.h"
#include <gtest/gtest.h>

namespace {

Restaurant restaurantWith(const char *settings)
{
    return {.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = parseJson(settings).value().as_object()};
}

// Gives only the text of the first complaint, or an empty one if there is none, so the order in
// which the setup checks its fields matters to the cases below.
std::string firstComplaint(const DeliverySetup &setup)
{
    const auto complaints = setup.complaints("₹");
    return complaints.isEmpty() ? "" : complaints.first().second.toStdString();
}

}

TEST(DeliverySetupTest, IsStoredAsItIsRead)
{
    // The bands are stored as one flat list of distance and charge in turn, in tenths of a km and
    // hundredths of a rupee: 55,4050 is read as 5.5 km for 40.50.
    const Restaurant restaurant = restaurantWith(R"({"dl":{"on":1,"rad":55,"cb":[20,2000,55,4050],"min":15000,"sp":25,"pay":"u","otp":1,"fkm":400},"rp":{"loc":[18.5,73.8]}})");
    const DeliverySetup setup = DeliverySetup::of(restaurant);
    EXPECT_EQ(firstComplaint(setup), "");
    EXPECT_EQ(setup.bands.last(), (ChargeBandText{"5.5", "40.50"}));
    // The patch is compared as text, so the order of its keys counts too. Settings that are not
    // set are written as null rather than left out.
    EXPECT_EQ(writeJson(setup.patch()), R"({"dl.on":1,"rp.loc":[18.5,73.8],"dl.rad":55,"dl.min":15000,"dl.cb":[20,2000,55,4050],"dl.fr":null,"dl.pt":null,"dl.sp":25,)"
                                        R"("dl.pay":"u","dl.oth":null,"dl.otp":1,"dl.ph":null,"dl.wa":null,"dl.fee":null,"dl.fkm":400})");
    EXPECT_EQ(setup.settings({}), DeliverySettings::of(restaurant));
}

TEST(DeliverySetupTest, SaysWhatIsWrong)
{
    const DeliverySetup right = DeliverySetup::of(restaurantWith("{}"));
    // Each call changes a fresh copy of a setup without complaints, so a complaint can only come
    // from the bands.
    const auto bands = [&](QList<ChargeBandText> texts) {
        DeliverySetup setup = right;
        setup.bands = std::move(texts);
        return firstComplaint(setup);
    };
    // An empty row is passed over and a distance may stand without a charge, but a charge without
    // a distance is refused.
    EXPECT_EQ(bands({{"", ""}, {"2", ""}}), "");
    EXPECT_EQ(bands({{"", "20"}}), "Fill in the distance and charge on every band.");
    EXPECT_EQ(bands({{"5", "20"}, {"3", "30"}}), "Each band goes farther than the one above it.");
    EXPECT_EQ(bands({{"2", "20"}, {"2.04", "30"}}), "Each band goes farther than the one above it.") << "both are 2.0 km";
    EXPECT_EQ(bands({{"201", "20"}}), "Each band is 0.1 to 200 km.");
    // Eleven equal distances also break the rule that each band goes farther, so this shows that
    // the number of bands is checked before their order.
    EXPECT_EQ(bands(QList<ChargeBandText>(11, {"1", ""})), "At most 10 charge bands.");
    // Distances are rounded to a tenth of a km before the limits apply: 0.04 becomes 0.0 and is
    // too short, 200.04 becomes 200.0 and passes, 200.05 becomes 200.1 and is too far. The member
    // pointers let one loop put a text into any of the fields.
    const std::tuple<QString DeliverySetup::*, const char *, const char *> cases[] = {
        {&DeliverySetup::radius, "0.04", "The delivery radius is 0.1 to 200 km."}, {&DeliverySetup::radius, "200.04", ""},
        {&DeliverySetup::radius, "200.05", "The delivery radius is 0.1 to 200 km."}, {&DeliverySetup::minOrder, "100001", "Enter a minimum order up to ₹1,00,000."},
        {&DeliverySetup::minutes, "", "Cooking and packing time is 1 to 240 minutes."}, {&DeliverySetup::speed, "81", "Average speed is 5 to 80 km/h."},
        {&DeliverySetup::fee, "x", "Enter the rider pay as an amount, or leave it empty."}, {&DeliverySetup::freeAbove, "0", ""}};
    for (const auto &[field, text, complaint] : cases) {
        DeliverySetup setup = right;
        setup.*field = text;
        EXPECT_EQ(firstComplaint(setup), complaint) << text;
    }
}

TEST(DeliverySetupTest, ShowsWhatACustomerPays)
{
    DeliverySettings settings{.radiusKm = 5};
    // The last distance lies beyond the radius of 5, so that the preview also has an example of an
    // address that is not served.
    EXPECT_EQ(sampleDistances(settings), (QList<double>{1, 3, 5, 6}));
    EXPECT_TRUE(chargePreview(settings, 6, "₹").isOutside);
    EXPECT_EQ(chargePreview(settings, 3, "₹").charge + ' ' + chargePreview(settings, 3, "₹").time, "Free delivery About 29 min to the door (20 cooking + 9 on the road)");
    // This replaces the whole struct, so the radius of 5 set above is gone and the distances come
    // from the bands: 2 and 5, then 6 as the one beyond. A distance equal to a band's end still
    // belongs to that band, hence 4000 or ₹40 at 5 km.
    settings = {.minOrder = 10000, .bands = {{2, 2000}, {5, 4000}}, .freeAbove = 1};
    EXPECT_EQ(sampleDistances(settings), (QList<double>{2, 5, 6}));
    EXPECT_EQ(chargePreview(settings, 5, "₹").charge, "₹40 delivery");
}
