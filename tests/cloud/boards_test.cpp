// What a restaurant's people and guests do on its boards, with the real answers of the cloud account.
#include "cloud/store/changed_docs.h"
#include "cloud/store/restaurants.h"
#include "cloud/two_tills.h"
#include "features/day/day_close.h"
#include "features/delivery/deliveries.h"
#include "features/delivery/delivery_distance.h"
#include "features/delivery/web_orders.h"
#include "features/feedback/feedback_marks.h"
#include "features/loyalty/loyalty_board.h"
#include "features/money/money_commands.h"
#include "features/orders/boards.h"
#include "features/orders/day_closes.h"
#include "features/orders/rider.h"
#include "features/orders/server_docs.h"
#include "features/tables/guest_orders.h"

namespace {

// Runs the boards of two tills against a real account: guest and web orders, deliveries, closed
// days, points and print jobs. A document is put straight into the account as a guest's would be,
// or queued by a till's command, and is then read from the other till's own store. Many tests let
// both tills act on the same thing and check which of them holds and what the other is told. The
// order of syncs, the clocks and a cut line decide who comes first, so these steps can't be
// swapped freely.
struct Boards : TwoTills {
    // As the guests' website does.
    void guestSends(const char *kind, const QString &id, const char *document)
    {
        server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, cafeId, kind, id, parseJson(document).value()); });
    }
    // Reads what this till has stored itself, not what the account has. A missing document comes
    // back as an empty object, which is how the tests see that something is gone.
    static JsonObject document(BillingTill &till, const char *kind, const QString &id)
    {
        return groupAt(till.device.run([&](Tx &tx) { return storedBoard(tx, cafeId, kind); }), id.toStdString());
    }
};

// No value means success here, so an answer without a message becomes "done" and can be compared
// with the texts of refusals.
std::string told(const std::optional<QString> &answer)
{
    return answer.value_or("done").toStdString();
}

std::string told(const std::optional<OrdersRepository::Refusal> &refusal)
{
    return refusal ? refusal->message.toStdString() : "done";
}

}

TEST_F(Boards, AGuestsOrderBecomesAKotOnce)
{
    guestSends("qr", "G1", R"({"t":"T4","at":1,"n":"Ravi","i":[["x","tea","Tea",2,1500,0,0,0]],"nt":"hot"})");
    // Only the id and the table are given. The note and the dishes checked below come from the
    // stored document.
    const QrOrder order{.id = "G1", .tableId = "T4"};
    EXPECT_EQ(told(waitFor(acceptQr(counter.orders, cafeId, order, counter.desk().today, 7))), "done");
    // The counter was first, so the tablet is refused, and its number 8 must not be used up by the
    // attempt.
    EXPECT_EQ(told(waitFor(acceptQr(tablet.orders, cafeId, order, tablet.desk().today, 8))), "This order was accepted or rejected on another device.");
    expectAgreement();
    const Kot kot = tablet.seen("T4")->order.kots.at(0);
    EXPECT_TRUE(kot.fromQr);
    EXPECT_EQ(kot.note, "hot");
    EXPECT_EQ(kot.lines.first().kotNo, 7);
    // The next KOT still gets 8, right after the 7 that was accepted.
    EXPECT_EQ(tablet.sendKot("T5", {tea()}), 8);
    EXPECT_TRUE(document(tablet, "qr", "G1").empty());

    tablet.wire.set(Wire::Cut);
    // An answer to a guest needs the account, since another device may have decided already. So it
    // is refused at once when the line is cut, and not queued for later.
    EXPECT_EQ(told(waitFor(rejectQr(tablet.orders, cafeId, order))), "You are offline. Connect to accept or reject guest orders.");
}

TEST_F(Boards, AGuestsOrderGoesWhereItsGuestsSitByNow)
{
    counter.sendKot("T1", {tea()});
    const RunOrder guests = counter.seen("T1")->order;
    expectAgreement();
    // The order names the guests by their number and by who opened the table, not just by the
    // table. That lets it find them after they have moved.
    const std::string order = R"({"t":"T1","at":1,"n":"Ravi","i":[["x","tea","Tea",2,1500,0,0,0]],"o":)" + std::to_string(guests.no) + R"(,"ob":")" + guests.by.id.toStdString() + "\"}";
    guestSends("qr", "G1", order.c_str());
    guestSends("qr", "G2", order.c_str());
    // Both orders are already waiting when the guests move, and they still say T1.
    waitFor(counter.orders->tableCommand(cafeId, "T1", {{"op", "move"}, {"to", "T2"}, {"ro", guests.no}}, asha));
    expectAgreement();
    // Accepts with the old table, as a device would that shows the order as it was sent.
    const auto accept = [&](const char *id, qint64 kotNo) { return told(waitFor(acceptQr(counter.orders, cafeId, {.id = id, .tableId = "T1"}, counter.desk().today, kotNo))); };
    EXPECT_EQ(accept("G1", 7), "done");
    expectAgreement();
    // The KOT from before the move and the guest's own order. T1 must stay empty, or the dishes
    // would go to a table where nobody sits.
    EXPECT_EQ(tablet.seen("T2")->order.kots.size(), 2);
    EXPECT_FALSE(tablet.seen("T1"));
    // Now the guests are gone altogether. G2 can't follow them anywhere, and it must not open T1
    // anew.
    waitFor(counter.orders->tableCommand(cafeId, "T2", {{"op", "cancel"}, {"ro", guests.no}}, asha));
    expectAgreement();
    EXPECT_EQ(accept("G2", 8), "The guests who ordered this have left. Reject it.");
    expectAgreement();
    EXPECT_FALSE(tablet.seen("T1"));
}

TEST_F(Boards, AWebOrderIsDecidedOnce)
{
    // W1 still waits for an answer, while W2 was cancelled by its guest before anybody looked at
    // it.
    guestSends("qrd", "W1", R"({"loc":[18.5,73.8],"s":"w"})");
    guestSends("qrd", "W2", R"({"loc":[18.5,73.8],"s":"c"})");
    EXPECT_EQ(told(waitFor(acceptWebOrder(counter.orders, cafeId, "W1"))), "done");
    EXPECT_EQ(told(waitFor(rejectWebOrder(tablet.orders, cafeId, "W1", "too far"))), "This order was accepted or rejected on another device.");
    EXPECT_EQ(told(waitFor(acceptWebOrder(tablet.orders, cafeId, "W2"))), "The guest has cancelled this order.");
    expectAgreement();
    // The refusal on the tablet has changed nothing: the order is still accepted, and by the one
    // who was first.
    const auto order = WebDeliveryOrder::fromJson("W1", document(tablet, "qrd", "W1"));
    EXPECT_EQ(order->state, WebOrderState::Accepted);
    EXPECT_EQ(order->acceptedBy, asha);
    // Dismissing takes the cancelled order off the board of the other till, too.
    waitFor(tablet.orders->change(cafeId, dismissWebOrder, "W2"));
    expectAgreement();
    EXPECT_TRUE(document(counter, "qrd", "W2").empty());
}

// Paid in part before the rider leaves and in part at the door: then its bill is settled, and the money is in the books once.
TEST_F(Boards, ADeliveryIsPaidOnTheWay)
{
    BillContent content{.lines = {tea(4)}, .type = OrderType::Delivery};
    const auto delivery = [](const Bill &bill) { return Delivery{.id = bill.id, .total = bill.total, .due = bill.total, .handoverCode = "1234"}; };
    const Bill bill = counter.save(content, {.payLater = true, .delivery = delivery});
    // ₹20 of the ₹60 for four teas are paid ahead, so the bill is still open and ₹40 remain for
    // the door.
    waitFor(counter.billing->deliveryPrepaid(counter.restaurant, bill, {"upi", 2000}, asha));
    // The counter has to send first; the tablet can then fetch the bill and the payment.
    counter.trySync();
    tablet.trySync();
    EXPECT_EQ(tablet.bill(bill.id)->status, BillStatus::Unpaid);

    // The rider's money is queued for the account and written into the books in one transaction,
    // so neither is stored without the other.
    const auto collect = [&](Tx &tx) {
        queueDeliveryPay(tx, cafeId, bill.id, {{"cash", 4000}}, 5000);
        recordPayment(tx, cafeId, {{"cash", 4000}}, {.billId = bill.id, .note = "Bill " + bill.number});
    };
    tablet.device.run(collect);
    // The step is queued first, and confirm() then waits for what the account says to it. Only
    // there does a wrong code come to light.
    const auto deliver = [&](const StepDetails &details) {
        return told(waitFor(tablet.orders->confirm(cafeId, waitFor(tablet.orders->change(cafeId, deliveryStep, bill.id, DeliveryStatus::Delivered, details)))));
    };
    EXPECT_EQ(deliver({.code = "4321"}), "That code is not right. Ask the customer again.");
    // The wrong code has left the delivery open, so the step can be tried again.
    EXPECT_EQ(deliver({.code = "1234"}), "done");
    expectAgreement();
    EXPECT_EQ(counter.bill(bill.id)->status, BillStatus::Paid);
    // Both parts stand once, 2'000 and 4'000 paise, and make up the whole 6'000. A payment that
    // was applied twice would show here.
    EXPECT_EQ(counter.bill(bill.id)->payments, (Payments{{"upi", 2000}, {"cash", 4000}}));
    EXPECT_EQ(Delivery::fromJson(bill.id, document(counter, "dlv", bill.id))->status, DeliveryStatus::Delivered);
}

// Another till closes the day, too, and hasn't heard of it.
TEST_F(Boards, ACountedDrawerStaysWhoeverClosesTheDayWithoutCounting)
{
    const auto close = [](BillingTill &till, std::optional<qint64> counted) {
        // The number of bills tells the two closes apart: 1 comes from the one that counted, 2
        // from the other.
        const DayClose day{.sales = {.bills = counted ? 1 : 2}, .opening = 1000, .expected = 5000, .counted = counted};
        waitFor(till.orders->change(cafeId, saveDayClose, 20270115, day, std::optional<qint64>()));
    };
    close(counter, 4800);
    waitFor(counter.orders->sync(cafeId));   // the account has it first
    pass(1000);
    close(tablet, {});
    expectAgreement();
    const JsonObject day = document(tablet, "day", "20270115");
    // The later close wins with its sales, but the count of 4'800 from the earlier one is kept, as
    // the later one has none to put in its place.
    EXPECT_EQ(day.at("n"), 2);
    EXPECT_EQ(wholeAt(groupAt(day, "cash"), "cnt"), 4800);
}

// The tablet was offline when it closed the day, and tells of it hours after the counter has closed it again.
TEST_F(Boards, TheLastCloseOfADayHoldsWhicheverArrivesLast)
{
    // first is counted by the tablet while it is offline, last by the counter a second later.
    // holds is the count that both should end up with.
    struct Case {
        int day;
        std::optional<qint64> first, last;       // counted, in paise
        qint64 holds;
    };
    const auto close = [](BillingTill &till, int day, qint64 bills, std::optional<qint64> counted) {
        const DayClose told{.sales = {.bills = bills}, .expected = 5000, .counted = counted};
        waitFor(till.orders->change(cafeId, saveDayClose, day, told, std::optional<qint64>()));
    };
    // The later count wins if there is one: 4'900 over 4'800. Where the later close has none, the
    // 4'800 of the earlier one is kept, although it arrives last.
    for (const auto &[day, first, last, holds] : {Case{20270113, 4800, 4900, 4900}, Case{20270114, 4800, {}, 4800}, Case{20270115, {}, 4900, 4900}}) {
        tablet.wire.set(Wire::Cut);
        close(tablet, day, 1, first);
        pass(1000);
        close(counter, day, 2, last);
        // The account gets the later close first, so the tablet's older one comes in behind it.
        waitFor(counter.orders->sync(cafeId));
        tablet.wire.set(Wire::Whole);
        (void)tablet.trySync();                  // one that began while the line was cut still fails
        expectAgreement();
        const JsonObject now = document(tablet, "day", QString::number(day));
        // The sales are those of the counter in all three cases, whichever count was kept.
        EXPECT_EQ(now.at("n"), 2) << day;
        EXPECT_EQ(wholeAt(groupAt(now, "cash"), "cnt"), holds) << day;
    }
    EXPECT_EQ(tablet.refused.value(0), "13/01/2027 was closed again on another device, by Asha with 2 bills. That close holds.");
    // All three closes of the tablet are refused, even the one whose count lives on.
    EXPECT_EQ(tablet.refused.size(), 3);
    EXPECT_EQ(counter.refused, QStringList());

    // Queues a close by hand that is stamped a day ahead, which the usual command would not do
    // with a clock that is right.
    const auto closeByAWrongClock = [this](Tx &tx) {
        queueOrderChange(tx, cafeId, {.kind = DocKind::dayClose, .op = "close", .docId = "20270115", .details = {{"data", {{"n", 9}, {"cash", {{"cnt", 1}}}}}}, .at = now + 86'400'000});
    };
    counter.device.run(closeByAWrongClock);
    expectAgreement();
    pass(1000);
    // By its stamp this close is older than the one from the wrong clock, yet it has to win.
    // Otherwise the day could not be closed again until that time had come.
    close(tablet, 20270115, 3, 4700);
    expectAgreement();
    EXPECT_EQ(document(counter, "day", "20270115").at("n"), 3) << "nobody waits for a clock that was ahead";
    EXPECT_EQ(wholeAt(groupAt(document(counter, "day", "20270115"), "cash"), "cnt"), 4700);
}

TEST_F(Boards, EverybodySeesWhatOneOfThemDid)
{
    guestSends("gfb", "F1", R"({"r":2,"tx":"Cold"})");
    guestSends("call", "T1", R"({"at":5})");
    expectAgreement();
    waitFor(counter.orders->change(cafeId, clearCall, "T1"));
    waitFor(counter.orders->change(cafeId, markFeedback, "F1", FeedbackStatus::Done, std::optional<QString>("called her")));
    waitFor(counter.orders->change(cafeId, closeDay, 20270115, JsonObject{{"net", 100}}));
    waitFor(counter.orders->change(cafeId, adjustPoints, counter.restaurant, "asha", 40, "gift"));
    waitFor(counter.orders->changeFloor(cafeId, {{"t.T1", {{"n", "Window"}}}}));
    waitFor(counter.orders->putBoard(cafeId, "prs", "S1", {{"n", "Om"}}));
    waitFor(counter.orders->deleteBoard(cafeId, "prs", "S1"));
    // The counter sends the 40 points before the tablet fetches, so each till sees enough of them
    // for what follows.
    counter.trySync();
    tablet.trySync();
    // Each till may take 30 of the 40 by what it knows, but together they would take 60. The
    // account lets the first through, and 10 are left for the second.
    for (BillingTill *till : {&counter, &tablet})      // each has 40 to take them from
        waitFor(till->orders->change(cafeId, adjustPoints, till->restaurant, "asha", -30, ""));
    counter.trySync();
    expectAgreement();
    // The mark is added to what the guest wrote, which stays as it was.
    EXPECT_EQ(writeJson(document(tablet, "gfb", "F1")), R"({"r":2,"tx":"Cold","s":"d","nt":"called her","sb":"Asha"})");
    EXPECT_EQ(document(tablet, "day", "20270115").at("net"), 100);
    EXPECT_EQ(tablet.device.run([](Tx &tx) { return loyaltyNow(tx, cafeId); }).value("asha").points, 10);
    // Which till is refused is left open; the two lists together must hold just one message.
    EXPECT_EQ(counter.refused + tablet.refused, QStringList{"The customer has only 10 points."});      // whoever came second
    EXPECT_TRUE(document(tablet, "call", "T1").empty());
    EXPECT_TRUE(document(tablet, "prs", "S1").empty());
}

TEST_F(Boards, RidersAndCustomersTellWhereTheyAre)
{
    std::optional<RiderPosition> seen;
    QObject::connect(counter.orders.get(), &OrdersRepository::riderMoved, [&seen](const RiderPosition &position) { seen = position; });
    counter.orders->startLive(cafeId);
    const QString rider = signIn(addStaff(cafeId, "delivery")).accessToken;
    // Sends the position again on each try, as one that goes out before the counter is listening
    // could be missed.
    ASSERT_TRUE(spinUntil([&] {
        post("/v1/restaurants/" + cafeId + "/rider/pos", {{"lat", 18.5}, {"lng", 73.8}}, rider);
        return seen.has_value();
    }));
    EXPECT_EQ(seen->name, "delivery");
    const QList<JsonObject> riders = waitFor(counter.orders->fetchRiders(cafeId));
    ASSERT_EQ(riders.size(), 1);
    // The list that is asked for and the message that came by itself must name the same place.
    EXPECT_EQ(RiderPosition::fromJson(riders[0])->pin, seen->pin);

    const auto delivery = [](const Bill &bill) { return Delivery::forBill(bill, {.customerId = "asha", .handoverCode = std::nullopt}, {}, bill.createdAt); };
    const Bill bill = counter.save({.lines = {tea()}, .type = OrderType::Delivery, .customer = BillCustomer{"asha", "Asha"}}, {.payLater = true, .delivery = delivery});
    expectAgreement();
    // The distance is measured from the restaurant, so its place has to be set before the customer
    // answers.
    server.store.transaction([](Tx &tx) { cloud::changeSettings(tx, cafeId, {{.id = "place", .at = 1, .patch = {{"rp.loc", {18.5362, 73.8939}}}}}); });
    const QString link = waitFor(counter.orders->locationRequestUrl(cafeId, "asha"));
    // The helpers take a path on the test server, so the rest of the link is dropped.
    const QString path = QUrl(link).path();
    EXPECT_EQ(get(path).status, 200);
    EXPECT_EQ(post(path, {{"loc", {18.52, 73.85}}}).status, 200);
    // The link is good for one answer only. The second place is turned away, and the first one is
    // what the checks below find.
    EXPECT_EQ(post(path, {{"loc", {1, 1}}}).status, 404);
    expectAgreement();
    // One answer reaches both the customer's record and the delivery that was already under way.
    EXPECT_EQ(tablet.device.run([](Tx &tx) { return recordWith<Customer>(tx, cafeId, "asha"); })->location, (LatLng{18.52, 73.85}));
    EXPECT_EQ(tablet.deliveries().find(bill.id)->pin, (LatLng{18.52, 73.85})) << "the rider knows only this";
    EXPECT_EQ(tablet.deliveries().find(bill.id)->km, roadKm({18.5362, 73.8939}, {18.52, 73.85})) << "and is paid by it";
}

TEST_F(Boards, PrintJobsAreKeptForSomeDays)
{
    constexpr qint64 hour = 3'600'000;
    counter.sendKot("T1", {tea()});
    expectAgreement();
    // Puts in a job as if it had been sent that many hours ago.
    const auto sent = [&](const char *id, qint64 hours) { guestSends("pj", id, writeJson(Json{{"to", "PC"}, {"at", now - hours * hour}}).c_str()); };
    sent("old", 80);
    sent("earlier", 30);
    sent("new", 1);
    // Syncs first and then lists the ids in the order they are stored, with a space after each.
    const auto jobs = [](BillingTill &till) {
        waitFor(till.orders->sync(cafeId));
        std::string ids;
        for (const auto &job : till.device.run([](Tx &tx) { return storedBoard(tx, cafeId, "pj"); }))
            ids += std::string(job.key()) + ' ';
        return ids;
    };
    // Sets the tablet back to the start, so that it fetches everything anew like a device that has
    // just been added.
    tablet.device.run([](Tx &tx) { setOrdersSeq(tx, cafeId, 0); });
    EXPECT_EQ(jobs(counter), "old earlier new ") << "it was there all the time";
    // A device that starts over isn't given the jobs of 30 and 80 hours ago, only the one of the
    // last hour, while the counter keeps what it already had.
    EXPECT_EQ(jobs(tablet), "new ") << "it begins anew";
    counter.sendKot("T1", {tea()});
    // After another order the job of 80 hours is gone from the counter, and the one of 30 hours is
    // still there.
    EXPECT_EQ(jobs(counter), "earlier new ");
    EXPECT_EQ(jobs(tablet), "new ");
}
