// What is still open goes by what the customer's record and the floor say now.
#include "cloud/two_tills.h"
#include "features/data/customer.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/money/party_commands.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_duties.h"
#include "features/tables/table_commands.h"

struct Follow : TwoTills {
    const Customer old{.id = "aarav", .name = "Aarav", .phone = "9000000101", .address = "Old home", .location = LatLng{18.5, 73.8}};
    Customer moved = old;
    void SetUp() override
    {
        TwoTills::SetUp();
        moved.phone = "9000000202"; moved.address = "New home"; moved.location = LatLng{18.6, 73.9};
        waitFor(counter.data->change(cafeId, saveCustomer, old, 0));
        expectAgreement();
    }
    Bill deliver(std::optional<LatLng> pin = {})
    {
        const BillCustomer who{.id = old.id, .name = old.name, .phone = old.phone, .address = old.address};
        return counter.save({.lines = {tea(1)}, .type = OrderType::Delivery, .note = "Ring", .customer = who}, {.payLater = true, .delivery = [&](const Bill &bill) {
            return Delivery::forBill(bill, {.customerId = who.id, .customerName = who.name, .customerPhone = who.phone, .address = who.address, .pin = pin ? pin : old.location, .note = bill.note}, {}, bill.createdAt); }});
    }
    void correct() { waitFor(counter.data->change(cafeId, editCustomer, old.id, old, moved)); }
    std::string where(const Bill &bill)
    {
        const Delivery delivery = *tablet.deliveries().find(bill.id);
        return (delivery.customerPhone.value_or("-") + ", " + delivery.address.value_or("-") + ", " + (delivery.pin ? QString::number(delivery.pin->lat) : "-") + ", " + delivery.note.value_or("-")).toStdString();
    }
    void edit(const Bill &bill)
    {
        const Bill now = *counter.bill(bill.id);
        waitFor(counter.billing->edit(counter.restaurant, counter.menu, now, {.lines = {tea(3)}, .type = OrderType::Delivery, .note = "Gate closed", .customer = now.customer}, counter.actor));
        expectAgreement();
    }
};

TEST_F(Follow, Online)
{
    const Bill bill = deliver();
    expectAgreement();
    correct();
    expectAgreement();
    EXPECT_EQ(where(bill), "9000000202, New home, 18.6, Ring");
    edit(bill);
    EXPECT_EQ(where(bill), "9000000202, New home, 18.6, Gate closed");
}
TEST_F(Follow, Offline)
{
    const Bill bill = deliver();
    correct();
    expectAgreement();
    EXPECT_EQ(where(bill), "9000000202, New home, 18.6, Ring");
    edit(bill);
    EXPECT_EQ(where(bill), "9000000202, New home, 18.6, Gate closed");
}
TEST_F(Follow, Failed)
{
    const Bill bill = deliver();
    expectAgreement();
    waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails()));
    waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::Failed, StepDetails{.reason = "Wrong address"}));
    expectAgreement();
    correct();
    expectAgreement();
    EXPECT_EQ(where(bill), "9000000202, New home, 18.6, Ring");
}
TEST_F(Follow, PickedPinStays)
{
    const Bill bill = deliver(LatLng{18.1, 73.1});
    expectAgreement();
    correct();
    expectAgreement();
    EXPECT_EQ(where(bill), "9000000202, New home, 18.1, Ring");
}
TEST_F(Follow, MovedGuests)
{
    counter.sendKot("T1", {tea(1)});
    expectAgreement();
    const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, *counter.seen("T1"), {.lines = counter.seen("T1")->order.unbilledLines()}, counter.actor, true, std::optional<Bill>(), std::optional<QString>()));
    expectAgreement();
    const SeenTable seen = *counter.seen("T1");
    waitFor(counter.orders->change(cafeId, changeTable, Guests{"T1", seen.order.no, seen.order.by.id}, JsonObject{{"op", "move"}, {"to", "T5"}}, counter.actor));
    expectAgreement();
    waitFor(tablet.billing->settle(tablet.restaurant, *tablet.bill(bill.id), {.payments = {{"cash", bill.total}}}, tablet.actor));
    expectAgreement();
    EXPECT_EQ(counter.bill(bill.id)->tableLabel.value_or("-"), "T5");
    EXPECT_EQ(counter.bill(bill.id)->tableId.value_or("-"), "T5");
    for (const KitchenTicket &ticket : counter.device.run([&](Tx &tx) { return ticketsNow(tx, counter.desk(), counter.menu); }))
        EXPECT_EQ(ticket.label, "T5 · Paid");
}
