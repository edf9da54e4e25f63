// What is still open goes by what the customer's record and the floor say now.
#include "cloud/two_tills.h"
#include "features/data/customer.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_duties.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/money/party_commands.h"
#include "features/tables/table_commands.h"

// Checks that deliveries, bills and kitchen tickets follow a customer or a table that changes
// after the sale. The counter sells and edits with what it knew, while the tablet corrects the
// customer or settles the bill, and expectAgreement() brings both together. Leaving it out at
// chosen points is how the tests make one till act on old details. card() then reads the delivery
// on the tablet, the till that did not make the sale.
struct FollowedRecords : TwoTills {
    // All four differ, since card() tells by comparing them which place a delivery goes to.
    const LatLng kitchen{18.5, 73.9}, home{18.51, 73.91}, moved{18.52, 73.92}, picked{18.53, 73.93};

    void SetUp() override
    {
        TwoTills::SetUp();
        server.store.transaction([this](Tx &tx) { cloud::changeSettings(tx, cafeId, {{.id = "place", .at = 1, .patch = {{"rp.loc", {kitchen.lat, kitchen.lng}}}}}); });
    }
    Bill deliver(const Customer &customer, const std::optional<LatLng> &pin, bool isFromWeb)
    {
        // A picked place goes before the customer's own location. The website id is set only for
        // orders from there, and it is what lets those rows keep their old details.
        const Delivery details{.customerId = customer.id, .customerName = customer.name, .customerPhone = customer.phone, .address = customer.address,
                               .pin = pin ? pin : customer.location, .note = "Ring", .webOrderId = isFromWeb ? std::optional("web " + customer.id) : std::nullopt};
        // Called with the bill once there is one, so it holds its own copy of the details.
        const auto make = [this, details](const Bill &bill) { return Delivery::forBill(bill, details, kitchen, bill.createdAt); };
        const BillCustomer onBill{.id = customer.id, .name = customer.name, .phone = customer.phone, .address = customer.address};
        return counter.save({.lines = {tea(1)}, .type = OrderType::Delivery, .note = "Ring", .customer = onBill}, {.payLater = true, .delivery = make});
    }
    void edit(const Bill &bill, double teas, const QString &note)
    {
        // Read again, because the caller's bill is the one from the sale and the second edit has
        // to build on the first. Its customer is passed back unchanged, which is how the counter
        // repeats old details after the correction.
        const Bill now = counter.bill(bill.id).value();
        waitFor(counter.billing->edit(counter.restaurant, counter.menu, now, {.lines = {tea(teas)}, .type = OrderType::Delivery, .note = note, .customer = now.customer}, counter.actor));
    }
    std::string card(const Bill &bill)       // as the rider reads it
    {
        const Delivery delivery = *tablet.deliveries().find(bill.id);
        // The distance has to follow the pin: a delivery sent to the new home with the old
        // distance fails here.
        EXPECT_EQ(delivery.km, roadKm(kitchen, delivery.pin.value()));
        const QString place = delivery.pin == home ? "old pin" : delivery.pin == moved ? "new pin" : "picked pin";
        return QStringList{delivery.customerName.value(), delivery.customerPhone.value(), delivery.address.value(), place, delivery.note.value()}.join(", ").toStdString();
    }
};

// The tablet corrects who the customer is. The counter, which has sold, hears of it late: what it says of the bill brings nothing old back.
TEST_F(FollowedRecords, ADeliveryGoesWhereItsCustomerIsByNow)
{
    const std::string isNew = "Aarav Mehta, 9000000202, New home, new pin, ";
    // Corrected details reach a delivery whether or not the account knew it and even after a
    // failed try. A picked place keeps its pin but takes the new name, phone and address, and a
    // website order keeps everything its guest gave.
    const struct {
        const char *what;
        bool isKnown;                        // to the account, before the correction
        bool hasFailed;
        std::optional<LatLng> pin;
        bool isFromWeb;
        std::string card;
    } cases[] = {
        {"with internet", true, false, {}, false, isNew},
        {"without internet", false, false, {}, false, isNew},
        {"after a failed try", true, true, {}, false, isNew},
        {"failed without internet", false, true, {}, false, isNew},
        {"to a picked place", true, false, picked, false, "Aarav Mehta, 9000000202, New home, picked pin, "},
        {"to a picked place, without internet", false, false, picked, false, "Aarav Mehta, 9000000202, New home, picked pin, "},
        {"from the website", true, false, {}, true, "Arav, 9000000101, Old home, old pin, "},
        {"from the website, without internet", false, false, {}, true, "Arav, 9000000101, Old home, old pin, "},
    };
    for (const auto &[what, isKnown, hasFailed, pin, isFromWeb, expected] : cases) {
        SCOPED_TRACE(what);
        // The row's title serves as the id, so each row has a customer of its own.
        const Customer wrong{.id = what, .name = "Arav", .phone = "9000000101", .address = "Old home", .location = home};
        const Customer right{.id = what, .name = "Aarav Mehta", .phone = "9000000202", .address = "New home", .location = moved};
        waitFor(counter.data->change(cafeId, saveCustomer, wrong, 0));
        expectAgreement();
        const Bill bill = deliver(wrong, pin, isFromWeb);
        if (hasFailed) {
            waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails()));
            waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::Failed, StepDetails{.reason = "Wrong address"}));
        }
        // Without this the account and the tablet have not yet heard of the delivery when the
        // customer is corrected, so the correction has to reach it afterwards.
        if (isKnown)
            expectAgreement();
        waitFor(tablet.data->change(cafeId, editCustomer, wrong.id, wrong, right));
        // Only the tablet syncs, so its correction is with the account while the counter still
        // edits with the old customer.
        ASSERT_TRUE(tablet.trySync());
        edit(bill, 2, "Gate closed");
        expectAgreement();
        EXPECT_EQ(card(bill), expected + "Gate closed");
        // Once more after both agree, since a later edit must not bring the old details back
        // either.
        edit(bill, 3, "Gate open");
        expectAgreement();
        EXPECT_EQ(card(bill), expected + "Gate open");
    }
    EXPECT_EQ(complaints(), "");
}

// The kitchen has three of its dishes still to make.
TEST_F(FollowedRecords, DishesOfMovedGuestsGoWhereTheySit)
{
    counter.sendKot("T1", {tea(1)});
    expectAgreement();
    const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, *counter.seen("T1"), {.lines = counter.seen("T1")->order.unbilledLines()}, counter.actor, true, std::optional<Bill>(), std::optional<QString>()));
    expectAgreement();
    // Read after billing, as the order's number and who began it tell which guests at the table
    // are to move.
    const SeenTable seen = *counter.seen("T1");
    waitFor(counter.orders->change(cafeId, moveGuests, Guests{"T1", seen.order.no, seen.order.by.id}, QString("T5"), counter.actor));
    expectAgreement();
    // The tablet settles its own copy of the bill, which it got after the move, and paying must
    // not set the table back to T1.
    waitFor(tablet.billing->settle(tablet.restaurant, *tablet.bill(bill.id), {.payments = {{"cash", bill.total}}}, tablet.actor));
    expectAgreement();
    EXPECT_EQ(counter.bill(bill.id)->tableLabel.value_or("-"), "T5");
    EXPECT_EQ(counter.bill(bill.id)->tableId.value_or("-"), "T5");
    QStringList places;
    for (const KitchenTicket &ticket : counter.device.run([&](Tx &tx) { return ticketsNow(tx, counter.desk(), counter.menu); }))
        places << ticket.label;
    // Comparing the whole list also shows that there is one ticket and none left at T1. It stays
    // after payment, because the dish is still to be made.
    EXPECT_EQ(places, QStringList("T5 · Paid"));
}
