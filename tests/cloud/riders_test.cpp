// Riders book what customers pay them, though they may book nothing else.
#include "cloud/two_tills.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/order_changes.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/rider_choice.h"
#include "features/delivery/rider_duties.h"
#include "features/delivery/rider_location.h"
#include "features/money/money_commands.h"

// Adds the phones of two riders to the tills of TwoTills. Cash in a rider's pocket is a money
// account of its own, so a payment at the door is two things: a change to the order and an entry
// in the books, each with its own sync. Most tests cut one device off, let another sync first, and
// then check that all agree and that the rider's account on the server is right.
struct RidersMoney : TwoTills {
    // The riders are declared ahead of the phones because members are initialised in this order
    // and each phone signs in with its rider's id.
    const Actor ravi{addStaff(cafeId, "delivery"), "delivery"}, suresh{addStaff(cafeId, "delivery"), "delivery"};
    BillingTill phone{server.url(), signIn(ravi.id), ravi}, other{server.url(), signIn(suresh.id), suresh};

    void SetUp() override
    {
        TwoTills::SetUp();
        // The riders' accounts have to exist and reach the phones before any test runs: cash() and
        // cashWith() dereference the account they look up without asking whether it is there.
        waitFor(counter.data->change(cafeId, ensureRiderAccounts, counter.restaurant, QList<Actor>{ravi, suresh}));
        expectAgreement({&phone, &other});
    }
    Bill order(const Actor &rider)
    {
        // payLater leaves the bill unpaid, so its whole total is still to be taken at the door.
        // The rider is captured by value, so the function doesn't depend on the caller's
        // reference.
        const auto delivery = [rider](const Bill &bill) { return Delivery::forBill(bill, {.rider = rider}, {}, bill.createdAt); };
        const Bill bill = counter.save({.lines = {tea(2)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
        expectAgreement({&phone, &other});
        return bill;
    }
    DoorPayment cash(BillingTill &till, const Bill &bill)
    {
        // The account is looked up on the phone itself, as the app would do it, so this works only
        // after that phone has synced. It also opens a transaction of its own and can't be called
        // from inside another one on the same device.
        return {{{till.device.run([&](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, cafeId), till.actor.id)->id; }), bill.total}}, bill.total};
    }
    qint64 cashWith(const Actor &rider)
    {
        // Read from the server and not from a phone, so an amount that is only waiting on a device
        // doesn't count yet.
        return server.store.transaction([&](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, cafeId), rider.id)->balance; });
    }
};

TEST_F(RidersMoney, IsBookedAtTheirOwnDoorsOnly)
{
    const Bill bill = order(ravi);
    waitFor(phone.orders->change(cafeId, payDelivery, bill.id, cash(phone, bill)));
    expectAgreement({&phone, &other});
    EXPECT_EQ(cashWith(ravi), bill.total);
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid);
    EXPECT_EQ(phone.refused, QStringList());

    const Bill his = order(suresh);
    // The payment is put together from its two parts by hand, since the phone doesn't have this
    // delivery. Its cash is worked out in the capture, before the transaction starts, because
    // cash() runs one itself.
    const auto payHis = [his, cash = cash(phone, his).payments](Tx &tx) {
        const QString change = queueDeliveryPay(tx, cafeId, his.id, cash, {});
        // goesWith ties the money entry to the order change. When the server refuses the change,
        // the entry falls with it, which is why his balance stays at the first bill and just one
        // refusal is counted.
        recordPayment(tx, cafeId, cash, {.billId = his.id, .note = "Bill", .goesWith = change});
    };
    phone.device.run(payHis);                // he doesn't see it
    expectAgreement({&phone, &other});
    EXPECT_EQ(cashWith(ravi), bill.total) << "the refusal takes the money along";
    EXPECT_EQ(phone.refused.size(), 1);

    waitFor(phone.data->change(cafeId, recordMoney, QString("cash"), qint64(100), QString("A gift")));
    expectAgreement({&phone, &other});
    EXPECT_EQ(phone.refused.size(), 2) << "nothing else of the books is theirs";

    const Bill next = order(ravi);
    // Two more things a rider may not do: call a bill prepaid, and move on a delivery that is
    // another's. Both are accepted on the phone and refused by the server, so the count goes from
    // 2 to 4 and both deliveries stay as they were.
    waitFor(phone.orders->change(cafeId, queueDeliveryPrepaid, next.id, Payment{"upi", next.total}));
    waitFor(phone.orders->change(cafeId, deliveryStep, his.id, DeliveryStatus::Delivered, StepDetails()));
    expectAgreement({&phone, &other});
    EXPECT_EQ(phone.refused.size(), 4);
    const Deliveries left = counter.deliveries();
    EXPECT_EQ(stillToCome(*left.find(next.id)), next.total) << "nobody calls cash paid that they have in their pocket";
    EXPECT_EQ(left.find(his.id)->status, DeliveryStatus::Assigned);
}

TEST_F(RidersMoney, IsAllThatTheirPhonesHearOf)
{
    (void)counter.save(paid({tea()}));
    const auto coded = [](const Bill &bill) { return Delivery::forBill(bill, {.handoverCode = "4821"}, {}, bill.createdAt); };
    const Bill bill = counter.save({.lines = {tea(2)}, .type = OrderType::Delivery}, {.payLater = true, .delivery = coded});
    waitFor(counter.billing->settle(counter.restaurant, bill, {.payments = {{"upi", bill.total}}}, asha));
    expectAgreement({&phone, &other});
    // The delivery has no rider yet, so not even the key of an order may be found in the phone's
    // store.
    EXPECT_EQ(phone.device.run(&everythingIn).find("order/"), std::string::npos);
    (void)waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(ravi)));
    expectAgreement({&phone, &other});
    const std::string known = phone.device.run(&everythingIn);
    EXPECT_EQ(phone.bill(bill.id)->status, BillStatus::Paid) << "it was paid before he got it: he takes nothing at the door";
    // Now that the delivery is his, the bill is on the phone, but the code the guest has to tell
    // him is not, and neither is any key that starts with the other two.
    for (const char *secret : {"4821", "cus/", "inv/"})
        EXPECT_EQ(known.find(secret), std::string::npos) << secret;
    const QString base = "/v1/restaurants/" + cafeId, token = signIn(ravi.id).accessToken;
    for (const char *path : {"/expenses?month=202701", "/stock/moves?item=milk", "/money/txns?acc=cash", "/riders/pos"})
        EXPECT_EQ(get(base + path, token).status, 403) << path;
    // Two orders were saved, and the list of the day holds the one that is his.
    EXPECT_EQ(get(base + "/orders?day=" + QString::number(bill.businessDay), token).at("/docs").as_array().size(), 1u);

    server.store.transaction([this](Tx &tx) { cloud::addStaff(tx, cafeId, ravi.id, "cashier"); });
    // The server and the phone both have to learn of the new role. With it the phone is held to
    // the same content as the tills, so what was kept from a rider has to be fetched afterwards.
    phone.device.run([](Tx &tx) { replaceRestaurants(tx, {{.id = cafeId, .name = "Cafe", .country = "IN", .role = "cashier", .settings = "{}"}}); });
    expectAgreement({&phone, &other});       // now he has all that he has missed
}

// The phone doesn't hear that its payment was taken, so the entry of it still waits there.
TEST_F(RidersMoney, IsBookedOnceThoughItsEntryComesLater)
{
    const Bill bill = order(ravi);
    const DoorPayment taken = cash(phone, bill);
    // Run directly on the device, the payment is written down there but not sent. The sync below
    // is the first time the server hears of it.
    phone.device.run([&](Tx &tx) { return payDelivery(tx, cafeId, bill.id, taken); });
    // The server takes the payment, but the phone gets an error for an answer and has to keep the
    // change as unsent.
    phone.wire.set(Wire::LosesReplies);
    EXPECT_THROW(waitFor(phone.orders->sync(cafeId)), AppException);
    phone.wire.set(Wire::Whole);
    ASSERT_TRUE(counter.trySync());
    // Syncing the books alone brings nothing: the entry waits until the phone knows what became of
    // the order change it goes with. That is why orders are synced before data below. The payment
    // is then sent a second time and must still be booked once.
    waitFor(phone.data->sync(cafeId));
    EXPECT_EQ(cashWith(ravi), 0);
    waitFor(phone.orders->sync(cafeId));
    waitFor(phone.data->sync(cafeId));
    EXPECT_EQ(cashWith(ravi), bill.total);
}

TEST_F(RidersMoney, IsRecordedAgainWhenTheCounterHasMadeTheBillSmaller)
{
    const Bill bill = order(ravi);
    const DoorPayment taken = cash(phone, bill);
    phone.device.run([&](Tx &tx) {
        payDelivery(tx, cafeId, bill.id, taken);
        deliveryStep(tx, cafeId, bill.id, DeliveryStatus::Delivered, {});
    });
    const Bill edited = waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, {.lines = {tea()}, .type = OrderType::Delivery}, asha));
    // The counter has to reach the server before the phone does. The other way round, the payment
    // would still fit the bill and nothing would be refused.
    ASSERT_TRUE(counter.trySync());
    expectAgreement({&phone, &other});
    // If two teas are ₹30, the edited bill is ₹15 and the rider is told to give back ₹15. Both
    // amounts come from the bills, so the test doesn't depend on the price of a tea.
    EXPECT_EQ(phone.refused.join(' ').toStdString(), "#1: The bill of #1 is " + formatPaise(edited.total, "₹").toStdString() + " now. Give back "
                                                         + formatPaise(bill.total - edited.total, "₹").toStdString() + ", and record it again.");
    // The refusal has undone the first payment on the phone as well, so the smaller one can be
    // recorded as if nothing had been paid.
    waitFor(phone.orders->change(cafeId, payDelivery, bill.id, cash(phone, edited)));
    expectAgreement({&phone, &other});
    EXPECT_EQ(cashWith(ravi), edited.total);
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid);
}

TEST_F(RidersMoney, IsTrueThoughTheDeliveryWentToAnotherMeanwhile)
{
    const Bill bill = order(ravi);
    const DoorPayment taken = cash(phone, bill);
    phone.device.run([&](Tx &tx) { return payDelivery(tx, cafeId, bill.id, taken); });
    waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh)));
    // The server hears that the delivery is another's before it hears of the payment. The money is
    // booked all the same, to the rider who took it and not to the one who has the delivery now.
    ASSERT_TRUE(counter.trySync());
    expectAgreement({&phone, &other});
    EXPECT_EQ(cashWith(ravi), bill.total) << "he was at the door without a line";
    // This phone has learnt of the payment by now, so the second one throws where it is made and
    // doesn't come back later as a refusal.
    EXPECT_THROW(waitFor(other.orders->change(cafeId, payDelivery, bill.id, cash(other, bill))), ValidationException) << "nobody pays twice";
    EXPECT_EQ(cashWith(suresh), 0);
}

TEST_F(RidersMoney, IsWhatIsLeftThoughACounterHeardOfNoPaymentAndNoEdit)
{
    const Bill bill = order(ravi);
    // The tablet gives the delivery away with the old bill in hand: two teas and nothing paid. It
    // sends this last, after the prepaid 500 paise and the third tea are known, so its change may
    // set the rider but not bring back the old amounts.
    tablet.wire.set(Wire::Cut);
    (void)waitFor(tablet.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh)));
    waitFor(counter.billing->deliveryPrepaid(counter.restaurant, bill, {"upi", 500}, asha));
    const Bill edited = waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, {.lines = {tea(3)}, .type = OrderType::Delivery}, asha));
    ASSERT_TRUE(counter.trySync());
    tablet.wire.set(Wire::Whole);
    expectAgreement({&phone, &other});
    const Delivery delivery = other.device.run([&](Tx &tx) { return openDelivery(tx, cafeId, bill.id); });
    EXPECT_EQ(delivery.rider, suresh);
    EXPECT_EQ(stillToCome(delivery), edited.total - 500);
}

TEST_F(RidersMoney, StaysWithWhoHasTheDeliveryThoughATillEditsItsBillUnaware)
{
    const Bill bill = order(ravi), off = order(ravi);
    tablet.wire.set(Wire::Cut);
    const auto edit = [this](const Bill &sold) { return waitFor(tablet.billing->edit(tablet.restaurant, tablet.menu, sold, {.lines = {tea(3)}, .type = OrderType::Delivery}, asha)); };
    const Bill edited = edit(bill);
    edit(off);
    (void)waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh)));
    waitFor(counter.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails()));
    waitFor(counter.orders->change(cafeId, cancelDelivery, off.id));
    // The counter's changes arrive first and the tablet's edits last. A late edit raises the
    // total, but it may not reset the rider or the step, nor bring a cancelled delivery back to
    // life.
    ASSERT_TRUE(counter.trySync());
    tablet.wire.set(Wire::Whole);
    expectAgreement({&phone, &other});
    const Deliveries all = counter.deliveries();
    const Delivery &now = *all.find(bill.id);
    EXPECT_EQ(std::tuple(now.rider, now.status, now.total), std::tuple(std::optional(suresh), DeliveryStatus::PickedUp, edited.total));
    EXPECT_EQ(all.find(off.id)->status, DeliveryStatus::Cancelled);
}

// Their phone has no signal, and they go on with what it shows.
TEST_F(RidersMoney, IsNotTakenForWhatWasCancelledOrGivenToAnother)
{
    const Bill off = order(ravi), given = order(ravi);
    // Both steps wait on the phone while the counter cancels one delivery and gives the other
    // away. They reach the server last, when neither fits any more, and are dropped.
    phone.device.run([&](Tx &tx) {
        for (const Bill &bill : {off, given})
            deliveryStep(tx, cafeId, bill.id, DeliveryStatus::PickedUp, {});
    });
    waitFor(counter.orders->change(cafeId, cancelDelivery, off.id));
    waitFor(counter.orders->change(cafeId, giveDelivery, given.id, std::optional(suresh)));
    ASSERT_TRUE(counter.trySync());
    expectAgreement({&phone, &other});
    const Deliveries all = counter.deliveries();
    EXPECT_EQ(all.find(off.id)->status, DeliveryStatus::Cancelled);
    EXPECT_EQ(all.find(given.id)->status, DeliveryStatus::Assigned) << "he picks it up himself";
}

TEST_F(RidersMoney, CanBeRecordedByWhoeverWasAtTheDoor)
{
    const Bill bill = order(ravi);
    const DoorPayment taken = cash(phone, bill);
    phone.device.run([&](Tx &tx) {
        payDelivery(tx, cafeId, bill.id, taken);
        deliveryStep(tx, cafeId, bill.id, DeliveryStatus::Delivered, {});
    });
    tablet.wire.set(Wire::Cut);
    (void)waitFor(tablet.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh)));
    const Bill edited = waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, {.lines = {tea()}, .type = OrderType::Delivery}, asha));
    (void)waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh)));
    ASSERT_TRUE(counter.trySync());
    // The order of arrival matters here: first the smaller bill and the new rider, then the
    // payment and the delivered step, and last the tablet, which gives the delivery to suresh once
    // more without knowing any of it.
    ASSERT_TRUE(phone.trySync());
    tablet.wire.set(Wire::Whole);
    expectAgreement({&phone, &other});
    ASSERT_EQ(phone.refused.size(), 1) << "he took more than it costs now";
    // He was at the door, so the delivery is his again although two tills gave it away. He needs
    // it on his phone to record the smaller amount.
    EXPECT_EQ(phone.deliveries().find(bill.id)->rider, ravi);
    waitFor(phone.orders->change(cafeId, payDelivery, bill.id, cash(phone, edited)));
    expectAgreement({&phone, &other});
    EXPECT_EQ(cashWith(ravi), edited.total);
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid);
}

TEST_F(RidersMoney, IsCollectedWhenTheGuestWantsItBroughtAfterAll)
{
    const Bill bill = order(ravi);
    const auto edit = [this](const Bill &sold, OrderType type) { return waitFor(counter.billing->edit(counter.restaurant, counter.menu, sold, {.lines = sold.lines, .type = type}, asha)); };
    // Making it a takeaway ends the delivery. When it turns into a delivery again it starts from
    // Waiting, and the earlier assignment doesn't come back, so somebody has to be given it before
    // money can be taken.
    const Bill fetched = edit(bill, OrderType::Takeaway);
    expectAgreement({&phone, &other});
    const Bill brought = edit(fetched, OrderType::Delivery);
    expectAgreement({&phone, &other});
    EXPECT_EQ(counter.deliveries().find(bill.id)->status, DeliveryStatus::Waiting) << "else nobody brings it";
    (void)waitFor(counter.orders->change(cafeId, giveDelivery, bill.id, std::optional(suresh)));
    expectAgreement({&phone, &other});
    waitFor(other.orders->change(cafeId, payDelivery, bill.id, cash(other, brought)));
    expectAgreement({&phone, &other});
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid);
}

// He took ₹30 at the door while the counter added a tea, which then goes off the bill again.
TEST_F(RidersMoney, IsAllOfABillThatGotLargerAndSmallerAgain)
{
    // The second round turns the bill into a takeaway with its first edit. The money taken at the
    // door has to count there too, though nobody brings the order any more.
    for (const OrderType type : {OrderType::Delivery, OrderType::Takeaway}) {
        const Bill bill = order(ravi);
        const DoorPayment taken = cash(phone, bill);
        phone.device.run([&](Tx &tx) {
            payDelivery(tx, cafeId, bill.id, taken);
            deliveryStep(tx, cafeId, bill.id, DeliveryStatus::Delivered, {});
        });
        const auto edit = [&](const Bill &sold, int teas) { return waitFor(counter.billing->edit(counter.restaurant, counter.menu, sold, {.lines = {tea(teas)}, .type = type}, asha)); };
        edit(bill, 3);
        expectAgreement({&phone, &other});
        // The bill is read again because the payment has come in since the last edit. In teas: two
        // are paid and four are on the bill, so two are left to pay; with two taken off again, the
        // payment covers it exactly.
        const Bill larger = edit(*counter.bill(bill.id), 4);
        expectAgreement({&phone, &other});
        EXPECT_EQ(larger.status, BillStatus::Unpaid);
        // Only a bill that is still a delivery has something left to collect at the door, so the
        // takeaway round skips this.
        if (type == OrderType::Delivery)
            EXPECT_EQ(leftAfterDoor(*counter.deliveries().find(bill.id)), larger.total - bill.total) << "as its bill says by now";
        edit(larger, 2);
        expectAgreement({&phone, &other});
        EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid) << "there is nothing left to take";
        EXPECT_EQ(counter.bill(bill.id)->payments, taken.payments);
    }
}

TEST_F(RidersMoney, CountsThoughTheGuestFetchesTheOrder)
{
    const Bill bill = order(ravi);
    const DoorPayment taken = cash(phone, bill);
    phone.device.run([&](Tx &tx) { payDelivery(tx, cafeId, bill.id, taken); });
    const auto edit = [this](const Bill &sold, OrderType type) { return waitFor(counter.billing->edit(counter.restaurant, counter.menu, sold, {.lines = {tea(3)}, .type = type}, asha)); };
    const Bill larger = edit(bill, OrderType::Delivery);
    ASSERT_TRUE(counter.trySync());
    expectAgreement({&phone, &other});
    // This edit starts from the bill as it was before the payment arrived, and the payment must
    // not get lost by that.
    const Bill edited = edit(larger, OrderType::Takeaway);
    expectAgreement({&phone, &other});
    EXPECT_EQ(counter.deliveries().find(bill.id)->status, DeliveryStatus::Cancelled);
    EXPECT_EQ(edited.status, BillStatus::Unpaid);
    // Cancelling returns what has to be paid back. He took the price of two teas, so it is that
    // and not the total of the three on the bill, and it leaves his account again.
    EXPECT_EQ(sumOf(waitFor(counter.billing->cancel(counter.restaurant, edited, {}, asha, "off"))), bill.total);
    expectAgreement({&phone, &other});
    EXPECT_EQ(cashWith(ravi), 0);
}

TEST_F(RidersMoney, IsGivenBackWhenTheGuestHasPaidOnlineMeanwhile)
{
    waitFor(counter.data->change(cafeId, saveAccount, MoneyAccount{.id = "ONLINE", .name = "Razorpay"}, 0));
    const Bill bill = order(ravi);
    const DoorPayment taken = cash(phone, bill);
    phone.device.run([&](Tx &tx) {
        payDelivery(tx, cafeId, bill.id, taken);
        deliveryStep(tx, cafeId, bill.id, DeliveryStatus::Delivered, {});
    });
    // The online payment happens on the server alone, so neither the phone nor the counter has
    // heard of it when they sync. It is begun, confirmed and then applied to the bill, in this
    // order, by the id that the first step returns.
    server.store.transaction([&](Tx &tx) {
        const QString id = cloud::beginOnlinePay(tx, cafeId, {{"acc", "ONLINE"}, {"pv", "razorpay"}, {"mode", "test"}}, bill, "b");
        cloud::confirmOnlinePay(tx, cafeId, id, "upi");
        cloud::applyOnlinePay(tx, cloud::restaurantOf(tx, owner, cafeId).value(), id);
    });
    expectAgreement({&phone, &other});
    EXPECT_EQ(phone.refused.join(' '), "#1: #1 was paid already. Money that came twice is not in the books: give it back.");
    EXPECT_EQ(std::pair(counter.bill(bill.id)->payments, cashWith(ravi)), std::pair(Payments{{"ONLINE", bill.total}}, 0LL));
    // Only the money is refused. That he has brought the order is still true and stays.
    EXPECT_EQ(counter.deliveries().find(bill.id)->status, DeliveryStatus::Delivered);
    waitFor(counter.billing->cancel(counter.restaurant, *counter.bill(bill.id), {}, asha, "cold"));
    expectAgreement({&phone, &other});
    EXPECT_EQ(counter.balance("ONLINE"), 0);
}

// He had no signal. The guest's one payment was seen on his phone and at the counter.
TEST_F(RidersMoney, IsNotGivenBackUnaskedWhereItMayHaveComeOnce)
{
    waitFor(counter.data->change(cafeId, saveAccount, MoneyAccount{.id = "GPAY", .kind = AccountKind::Upi, .name = "Google Pay"}, 0));
    const Bill bill = order(ravi);
    ASSERT_TRUE(phone.trySync());
    // The phone and the counter name the same account and the same amount. That may be one payment
    // seen twice or two payments, so it is booked once and the rider is told to ask, where cash on
    // top of an online payment is plainly given back.
    phone.device.run([&](Tx &tx) { payDelivery(tx, cafeId, bill.id, {.payments = {{"GPAY", bill.total}}}); });
    waitFor(counter.billing->deliveryPrepaid(counter.restaurant, bill, {"GPAY", bill.total}, asha));
    ASSERT_TRUE(counter.trySync());
    expectAgreement({&phone, &other});
    EXPECT_EQ(phone.refused.join(' '), "#1: #1 was paid already. Ask the counter whether the money came twice before you give any back.");
    EXPECT_EQ(counter.balance("GPAY"), bill.total);
}

TEST_F(RidersMoney, IsForOthersOnceARiderLeaves)
{
    const Bill bill = order(ravi), brought = order(ravi);
    waitFor(phone.orders->change(cafeId, payDelivery, brought.id, cash(phone, brought)));
    waitFor(phone.orders->change(cafeId, deliveryStep, brought.id, DeliveryStatus::Delivered, StepDetails()));
    waitFor(phone.orders->change(cafeId, changeDuty, ravi, true));
    expectAgreement({&phone, &other});
    // He leaves with one order not yet brought and the cash of another in his pocket. The order
    // goes back to Waiting without a rider and his duty ends, but his account keeps its balance
    // until the counter takes the cash.
    server.store.transaction([this](Tx &tx) {
        cloud::removeStaff(tx, cafeId, ravi.id);
        cloud::riderLeaves(tx, cafeId, ravi.id);
    });
    ASSERT_TRUE(counter.trySync());
    const auto [delivery, duty] = counter.device.run([&](Tx &tx) {
        return std::pair(*deliveriesNow(tx, cafeId).find(bill.id), dutiesNow(tx, cafeId).value(ravi.id));
    });
    EXPECT_EQ(std::tuple(delivery.status, delivery.rider.has_value(), duty.onDuty), std::tuple(DeliveryStatus::Waiting, false, false));
    waitFor(counter.data->change(cafeId, takeRidersCash, ravi, CashWithRider{brought.total}, brought.total, asha));
    // His own phone is left out from here on, as he is no longer on the staff.
    expectAgreement({&other});
    EXPECT_EQ(cashWith(ravi), 0) << "it is still taken from him";
}

TEST_F(RidersMoney, PaidAheadIsAllOfABillThatGotSmaller)
{
    const Bill bill = order(ravi);
    // One tea is paid ahead on a bill for two. That is too little until the edit takes a tea off;
    // then it is the whole total, and the edit itself has to mark the bill as paid.
    const Payment ahead{"upi", totalOf({tea()})};
    waitFor(counter.billing->deliveryPrepaid(counter.restaurant, bill, ahead, asha));
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, {.lines = {tea()}, .type = OrderType::Delivery}, asha));
    expectAgreement({&phone, &other});
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid) << "else it would wait for its payment for ever";
    EXPECT_EQ(counter.bill(bill.id)->payments, Payments{ahead});
}

TEST_F(RidersMoney, GoesIntoTheTillOnce)
{
    const Bill bill = order(ravi);
    waitFor(phone.orders->change(cafeId, payDelivery, bill.id, cash(phone, bill)));
    expectAgreement({&phone, &other});
    // The counter expects the whole bill and counts 500 paise less. The difference is not written
    // off: it stays on his account, so of 3000 paise, 2500 go into the till and 500 are still his
    // to bring.
    const CashCount count = waitFor(counter.data->change(cafeId, takeRidersCash, ravi, CashWithRider{bill.total}, bill.total - 500, asha));
    EXPECT_EQ(count.shortBy, 500);
    expectSameEverywhere({&phone, &other});
    EXPECT_EQ(cashWith(ravi), 500);
    // This names the old amount again, though his account holds only 500 by now. A count based on
    // an outdated balance is turned down, or the same cash would go into the till twice.
    EXPECT_THROW(waitFor(counter.data->change(cafeId, takeRidersCash, ravi, CashWithRider{bill.total}, bill.total, asha)), ValidationException) << "counted before it was handed over";
}

// The rider has a signal, the counter has none.
TEST_F(RidersMoney, IsNeitherOwedNorOverWhenTheCounterHasNotHeardOfAll)
{
    const Bill first = order(ravi), second = order(ravi);
    waitFor(phone.orders->change(cafeId, payDelivery, first.id, cash(phone, first)));
    expectAgreement({&phone, &other});
    counter.wire.set(Wire::Cut);
    waitFor(phone.orders->change(cafeId, payDelivery, second.id, cash(phone, second)));
    // He hands over the cash of both bills while the counter knows only of the first. If each is
    // ₹30, it counts ₹60 where it expects ₹30. Once all have synced, his account has to be at 0,
    // neither short nor over, and the till has to hold ₹60.
    waitFor(counter.data->change(cafeId, takeRidersCash, ravi, CashWithRider{first.total, false}, first.total + second.total, asha));
    counter.wire.set(Wire::Whole);
    expectSameEverywhere({&phone, &other});
    EXPECT_EQ(cashWith(ravi), 0);
    EXPECT_EQ(server.store.transaction([](Tx &tx) { return recordWith<MoneyAccount>(tx, cafeId, QStringLiteral("cash"))->balance; }), first.total + second.total);
}

// Plays the phone around RiderLocation: it answers with a fixed place, or with none after
// here.reset(), and keeps what it was told, so the test can see whether a place went to the
// program or to the server.
struct PlayedPhone : RiderPhone {
    Task<std::optional<Place>> place() override { co_return here; }
    void tellProgram(const JsonObject &message) override { told << QString::fromStdString(writeJson(message)); }
    void stop() override { isStopped = true; }

    // The last two values are beyond what is passed on: 250'000 is reported as 100000 and 150 as
    // 100.
    std::optional<Place> here = Place{18.5, 73.75, 250'000, 150};
    QStringList told;
    bool isStopped = false;
};

TEST_F(RidersMoney, ThePhoneTellsWhereTheyAreWhileTheProgramIsSilent)
{
    const auto played = std::make_shared<PlayedPhone>();
    qint64 wrong = -4 * 3'600'000;
    // The clock is made of two functions: the time of day, which is four hours slow at first, and
    // a count that only runs forward. wrong is captured by reference, so setting it to 0 later
    // corrects the clock that location already has.
    const auto location = std::make_shared<RiderLocation>(played, phone.device.get<TokenStore>(), server.url(), cafeId, Clock([&] { return now + wrong; }, [this, started = now - 60'000] { return now - started; }));
    const auto known = [this] { return server.services.riders[cafeId].size(); };
    location->hear({{"hb", 1}});
    // The program gave a sign of life at 0. After 44'000 ms the place still goes to the program
    // and the server knows nothing; at 45'000 ms the server gets it and the program is told
    // nothing more.
    now += 44'000;
    waitFor(location->tick());
    EXPECT_EQ(played->told, QStringList(R"({"t":"pos","lat":18.5,"lng":73.75,"acc":100000.0,"spd":100.0})"));
    EXPECT_EQ(known(), 0u);
    now += 1000;
    wrong = 0;                               // the phone hears what time it is
    waitFor(location->tick());
    // The time of day has just leapt by four hours, more than the three that end it below. It goes
    // on, so its waiting is not measured by that clock.
    EXPECT_FALSE(played->isStopped);
    EXPECT_EQ(known(), 1u);
    EXPECT_EQ(played->told.size(), 1);
    played->here.reset();
    waitFor(location->tick());
    now += 3 * 3'600'000;
    EXPECT_FALSE(played->isStopped);
    // Time passing does nothing by itself. It is the tick that notices how long it has been and
    // stops the phone.
    waitFor(location->tick());
    EXPECT_TRUE(played->isStopped);
}
