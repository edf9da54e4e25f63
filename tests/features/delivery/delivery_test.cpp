/*
 * Follows one delivery from the settings through distance, charge and quote to the document made
 * for a bill, and on to what an edit of that bill changes. Settings are read leniently, a bad
 * value falling back to its default, while a delivery document is refused for some wrong types.
 * Distances are road kilometres, taken as 1.3 times the straight line, and they decide the fee
 * band, the refusal and the expected minutes. Documents are compared as written text, so the order
 * of their keys counts too.
 */
#include "features/delivery/delivery.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_distance.h"
#include <gtest/gtest.h>

namespace {

DeliverySettings settings(std::string_view own) { return DeliverySettings::fromSettings({{"dl", parseJson(own).value()}}); }

// Reads a document and writes it again; it must be one that fromJson accepts, as the result is
// dereferenced.
std::string rewritten(std::string_view document) { return writeJson(Delivery::fromJson("b1", parseJson(document).value())->toPut()); }

// Two of the dish at half the total each, so the line adds up for even totals only.
Bill bill(qint64 total)
{
    return {.id = "b1", .number = "A12", .seriesLetter = "A", .businessDay = 20250601, .status = BillStatus::Unpaid, .token = 7,
            .lines = {{.id = "L1", .dishId = "t", .name = "Thali", .qty = 2, .price = total / 2}}, .total = total};
}

const LatLng kitchen{12.9716, 77.5946}, twoKmAway{12.98546, 77.5946};   // 1.54 km as the crow flies

}

TEST(DeliverySettings, WhatIsOutOfRangeCountsAsNotSet)
{
    using Bands = std::vector<DeliverySettings::Band>;
    EXPECT_EQ(settings("{}"), DeliverySettings());
    // Each value is of the wrong type, unknown or just outside its range, as 241 minutes where the
    // next line accepts 240. Each one falls back alone, without failing the settings.
    EXPECT_EQ(settings(R"({"on":true,"rad":2001,"min":"5","cb":{},"pt":241,"sp":4,"pay":"x","fr":0})"), DeliverySettings());
    // Distances are stored in tenths of a kilometre and fractions are cut: 25.9 becomes 25, which
    // is 2.5 km.
    EXPECT_EQ(settings(R"({"rad":25.9,"sp":12.7,"pt":240})"), (DeliverySettings{.radiusKm = 2.5, .prepMinutes = 240, .speedKmh = 12}));
    // Pairs of distance and fee. 20 is dropped because it isn't farther than the 30 before it, and
    // 70 because it has no fee.
    EXPECT_EQ(settings(R"({"cb":[30,3000,20,2500,60,6000,70]})").bands, (Bands{{3, 3000}, {6, 6000}}));
    // Dropped are a distance of 0, a fee below 0, a second 40 and a distance given as text; 500.7
    // is cut to 500.
    EXPECT_EQ(settings(R"({"cb":[0,100,30,-1,40,500.7,40,600,"50",700]})").bands, (Bands{{4, 500}}));
    // Eleven bands are given and ten are kept.
    EXPECT_EQ(settings(R"({"cb":[1,1,2,2,3,3,4,4,5,5,6,6,7,7,8,8,9,9,10,10,11,11]})").bands.size(), 10u);
    EXPECT_EQ(DeliveryDraft::defaultPay(settings(R"({"pay":"u"})")), DeliveryPay::Prepaid);
    EXPECT_EQ(DeliveryDraft::defaultPay(settings(R"({"pay":"cu"})")), DeliveryPay::Collect);

    // The settings come from three places: "dl", the restaurant's own pin in "rp", and the
    // website's part in "qr". The latitude is rounded, else it would differ from the kitchen's.
    const auto web = DeliverySettings::fromSettings(parseJsonObject(R"({"dl":{"on":1,"rad":50},"rp":{"loc":[12.97159951,77.5946]},"qr":{"dl":1,"dlp":1000,"dlh":[660,1320]}})"));
    EXPECT_EQ(web, (DeliverySettings{.on = true, .pin = kitchen, .radiusKm = 5, .webOn = true, .pausedUntil = 1000, .webHours = {{660, 1320}}}));
    EXPECT_TRUE(web.webReady());
    // The end of the pause is stored in seconds and asked for in milliseconds; at that very moment
    // the pause is over.
    EXPECT_TRUE(web.pausedAt(999'999));
    EXPECT_FALSE(web.pausedAt(1'000'000));
}

TEST(DeliveryDistance, SetsTheCharge)
{
    // 1.54 km in a straight line times 1.3 gives 2.0.
    EXPECT_EQ(roadKm(kitchen, twoKmAway), 2.0);
    EXPECT_EQ(roadKm(kitchen, kitchen), 0);

    const DeliverySettings bands = settings(R"({"cb":[30,3000,60,6000],"min":20000,"fr":50000})"), radius = settings(R"({"rad":45})");
    // The end of a band belongs to it: 3.0 km costs 3000, 3.1 km already 6000. From 50000 the
    // delivery is free, yet still refused past the last band. With a radius and no bands there is
    // no fee up to 4.5 km.
    const struct { const DeliverySettings &settings; qint64 amount; double km; DeliveryCharge charge; } cases[] = {
        {bands, 20000, 3.0, {.fee = 3000}}, {bands, 20000, 3.1, {.fee = 6000}}, {bands, 50000, 3.1, {.fee = 0}},
        {bands, 19999, 3.0, {.refusal = "Below the minimum order for delivery"}},
        {bands, 50000, 6.1, {.refusal = "About 6.1 km away: past the 6 km delivery area"}},
        {radius, 1, 4.5, {.fee = 0}}, {radius, 1, 5, {.refusal = "About 5.0 km away: past the 4.5 km delivery area"}},
    };
    for (const auto &c : cases)
        EXPECT_EQ(deliveryCharge(c.settings, c.amount, c.km), c.charge) << c.amount << " at " << c.km;

    // 20 minutes in the kitchen and 20 km/h by default: 5 km take 20 + 15. For 1.5 km the 4.5
    // minutes are rounded up, and the last argument leaves the kitchen out.
    EXPECT_EQ(etaMinutes({}, 5), 35);
    EXPECT_EQ(etaMinutes({}, 1.5), 25);
    EXPECT_EQ(etaMinutes({}, 1.5, true), 5);
}

TEST(DeliveryCharge, IsOneOfTheBillsAdjustments)
{
    // A charge typed by hand under the same name, to show that the delivery charge is known by its
    // "DLV" and not by its name.
    const BillAdjust byHand{.source = AdjustSource::Charge, .value = 900, .name = "Delivery"}, points{.source = AdjustSource::Points, .value = 100, .name = "P"};
    const BillAdjust charge = deliveryChargeAdjust(3000);
    EXPECT_EQ(writeJson(charge.toJson(), WholeNumbers::AsIntegers), R"(["c","f",3000,"Delivery",0,"DLV"])");
    // The charge goes behind the other charges and before the points.
    EXPECT_EQ(withDeliveryCharge({byHand, points}, 3000), (QList<BillAdjust>{byHand, charge, points}));
    // A fee of 0 takes out each earlier delivery charge, even a doubled one, and leaves the one
    // made by hand.
    EXPECT_EQ(withDeliveryCharge({charge, byHand, charge}, 0), QList<BillAdjust>{byHand});
    EXPECT_EQ(deliveryChargeOn({byHand, charge}), 3000);
    EXPECT_EQ(deliveryChargeOn({byHand}), 0);
}

TEST(DeliveryCharge, QuotesWhatCanBeWorkedOut)
{
    DeliverySettings bands = settings(R"({"cb":[30,3000],"min":20000})");
    EXPECT_EQ(deliveryQuote(bands, kitchen, 20000), (DeliveryQuote{.problem = "Set the restaurant’s pin in Own delivery settings for the charge"}));
    bands.pin = kitchen;
    EXPECT_EQ(deliveryQuote(bands, twoKmAway, 20000), (DeliveryQuote{.fee = 3000, .km = 2}));
    // The distance is kept beside the problem, but there is no fee.
    EXPECT_EQ(deliveryQuote(bands, twoKmAway, 19999), (DeliveryQuote{.km = 2, .problem = "Below the minimum order for delivery"}));
    EXPECT_EQ(deliveryQuote(bands, {}, 20000), (DeliveryQuote{.problem = "No location: add the delivery charge by hand, or get a pin"}));
    // With neither bands nor a radius no location is needed: the fee is a known 0, which isn't the
    // same as no fee.
    EXPECT_EQ(deliveryQuote({}, {}, 1), DeliveryQuote{.fee = 0});
}

TEST(Delivery, IsMadeForABill)
{
    // Having a rider makes it assigned at once, so "a" and "c" get the same time. Without one it
    // starts as waiting, as checked below.
    const Delivery delivery = Delivery::forBill(bill(50000), {.rider = Actor{"u1", "Ravi"}, .customerId = "", .customerName = "Asha", .pin = twoKmAway}, kitchen, 1000);
    EXPECT_EQ(writeJson(delivery.toPut()),
              R"({"s":"a","r":["u1","Ravi"],"n":"A12","tk":7,"dy":20250601,"cu":["","Asha",""],"loc":[12.98546,77.5946],"km":2.0,)"
              R"("i":[["Thali",2]],"tt":50000,"due":50000,"py":"c","t":{"a":1000,"c":1000}})");
    EXPECT_EQ(delivery.label(), "#7");
    EXPECT_TRUE(delivery.isMine("u1"));
    EXPECT_EQ(Delivery::forBill(bill(1), {}, kitchen, 1000).status, DeliveryStatus::Waiting);

    Delivery riding = delivery;   // 26 minutes are expected for 2 km, and 10 more tolerated
    riding.status = DeliveryStatus::PickedUp;
    EXPECT_EQ(riding.lateMinutes({}, 1000 + 39 * 60), 3);
    EXPECT_EQ(riding.lateMinutes({}, 1000 + 36 * 60), 0);
    // Before the pick-up there is no lateness, however long it takes.
    EXPECT_EQ(delivery.lateMinutes({}, 1000 + 99 * 60), 0);
}

TEST(Delivery, KeepsItsDocument)
{
    // The keys stand in the order toPut writes them, as the text has to come back unchanged.
    const char *full = R"({"s":"d","r":["u1","Ravi"],"rh":["Bala"],"n":"A12","tk":7,"dy":20250601,"cu":["c1","Asha","98"],"ad":"MG Road","lm":"Temple",)"
                       R"("loc":[12.5,77.5],"mu":"https://m/x","km":2.5,"i":[["Thali",0.5]],"tt":500,"due":300,"pd":200,"py":"u","nt":"Ring","src":"w","wo":"w1",)"
                       R"("tkey":"k","otp":"1234","pr":1,"t":{"c":1,"d":2},"py2":[["cash",300]],"cr":500,"fr":"x","ph":"p","gp":{"at":9,"utr":"U"}})";
    EXPECT_EQ(rewritten(full), full);
    // What can't be used is left out: a rider on a waiting delivery, a link without https, items
    // without a numeric quantity, a pin at 0,0. The empty "py2" has to stay, because it differs
    // from having none.
    EXPECT_EQ(rewritten(R"({"s":"w","r":["u1","Ravi"],"mu":"http://m","pd":0,"i":[["Thali","2"],["Dal"]],"py2":[],"by":["u2","Asha"],"t":[],"loc":[0,0]})"),
              R"({"s":"w","i":[],"tt":0,"due":0,"py":"c","t":{},"py2":[]})");
    // These wrong types refuse the whole document instead of being skipped.
    for (const char *broken : {"[]", R"({"nt":5})", R"({"tt":"500"})", R"({"gp":{"at":"now"}})"})
        EXPECT_EQ(Delivery::fromJson("b1", parseJson(broken).value()), std::nullopt) << broken;

    const Delivery longName{.items = {{.name = QString(81, 'x')}}};
    EXPECT_EQ(longName.toPut()["i"].at(0).at(0).as_string().size(), 80u);
}

TEST(Delivery, FollowsItsEditedBill)
{
    const Delivery before{.id = "b1", .status = DeliveryStatus::PickedUp, .customerPhone = "98", .total = 50000, .due = 30000, .prepaid = 20000};
    // Due is the new total less the 20000 prepaid, and not below 0: 30000 leaves 10000, 15000
    // leaves nothing.
    const struct { qint64 total, due; } cases[] = {{30000, 10000}, {15000, 0}, {50000, 30000}};
    for (const auto &c : cases)
        EXPECT_EQ(deliveryAfterEdit(before, bill(c.total)).due, c.due);

    Bill edited = bill(30000);
    edited.status = BillStatus::Credit;
    EXPECT_EQ(deliveryAfterEdit(before, edited).due, 0) << "the bill says how it was paid";
    // The bill's customer has no phone, so the name is taken from the bill and the phone stays as
    // the delivery had it.
    edited.customer = BillCustomer{.id = "c1", .name = "Asha"};
    const Delivery after = deliveryAfterEdit(before, edited);
    EXPECT_EQ(after.customerName, "Asha");
    EXPECT_EQ(after.customerPhone, "98");
    EXPECT_EQ(after.status, DeliveryStatus::PickedUp);
    EXPECT_EQ(after.items, (QList<DeliveryItem>{{.name = "Thali", .qty = 2}}));
}
