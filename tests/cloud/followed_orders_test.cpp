// Whatever happens to a guest's order, its own page, the board and the counter's banner tell the same of it.
#include "cloud/store/changed_docs.h"
#include "cloud/store/sites.h"
#include "cloud/two_tills.h"
#include "features/auth/session_controller.h"
#include "features/billing/scripted_host.h"
#include "features/delivery/delivery_board.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_choice.h"
#include "features/selling/web_order_bill.h"
#include <QRegularExpression>

namespace {

// Takes one website order at a time through what can happen to it and checks that the guest's
// page, the delivery board, the banner, the saved cart and the day's bills tell one story. order()
// puts a new order on the server and sets id, which the other helpers look things up by, so it has
// to come first. happens() turns a word into an action on the page, the counter or the tablet and
// ends with expectAgreement(), after which the tests read both tills. The last test follows guests
// at a table instead, whose bill page has to show what they order later.
struct FollowedOrders : TwoTills {
    ScriptedHost screen;
    qsizetype bills = 0;
    QString id;                              // of the order, and of its guest's page

    void SetUp() override
    {
        server.store.transaction([](Tx &tx) {
            cloud::claimSite(tx, cafeId, "cafe");
            cloud::changeSettings(tx, cafeId, {{.id = "site", .at = 1, .patch = {{"dl.on", 1}, {"rp.ph", "020 5550100"}, {"qr.dl", 1}}}});
        });
        TwoTills::SetUp();
        for (BillingTill *till : {&counter, &tablet}) {
            // Each till gets the restaurant as the server has it after the settings change above,
            // because bills and saved carts are made from this copy.
            till->restaurant = server.store.transaction([this](Tx &tx) { return *cloud::restaurantOf(tx, owner, cafeId); });
            waitFor(till->device.get<SessionController>()->start());
        }
    }
    QString page(const char *method = "GET", const QByteArray &form = {})
    {
        // Keeps what lies between the first h1 and the first script, so that a text in the head or
        // in a script cannot satisfy a test. A page without an h1 gives an empty string, and the
        // expected text is then not found.
        return QString::fromUtf8(send(method, "/o/" + id + "?s=cafe", form, {}, "application/x-www-form-urlencoded").body).section("<h1>", 1).section("<script>", 0, 0);
    }
    void order(const QString &newId)
    {
        id = newId;
        // The time is in seconds while now is in milliseconds. The total is in hundredths: 3000
        // for two teas is the ₹30 that the cases expect, so one tea is ₹15.
        const JsonObject order{{"at", now / 1000}, {"n", "Neha"}, {"ph", "9845012345"}, {"ad", "Lane 7"}, {"loc", {18.5, 73.9}}, {"i", jsonList(QList{tea(2)})}, {"py", "u"}, {"tt", 3000}, {"s", "w"}, {"tkey", jsonText(id)}};
        server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, cafeId, "qrd", id, order); });
        expectAgreement();
    }
    QList<WebDeliveryOrder> listed(BillingTill &till)
    {
        QList<WebDeliveryOrder> orders = till.device.run([&](Tx &tx) { return webOrdersNow(tx, cafeId); });
        // Orders of earlier cases stay in the same store, so the counts and the board would
        // include them without this.
        orders.removeIf([this](const WebDeliveryOrder &order) { return order.id != id; });
        return orders;
    }
    std::optional<Delivery> delivery(BillingTill &till)
    {
        const Deliveries all = till.deliveries();
        // Deliveries that did not come from the website have an empty webOrderId, which never
        // equals a filled optional. The result is a copy, since the list it is found in ends with
        // this method.
        const auto found = std::ranges::find(all.all(), std::optional(id), &Delivery::webOrderId);
        return found == all.all().end() ? std::nullopt : std::optional(*found);
    }
    // Its card, on which its rider reads the same of the money.
    std::string board(BillingTill &till)
    {
        Deliveries own;
        const auto brought = delivery(till);
        if (brought)
            own.add(*brought);
        // The board is built from this order and its delivery alone. An order still listed as a
        // website order wins over a delivery card, and an empty board gives an empty string.
        const DeliveryBoard all = deliveryBoard(own, listed(till), int(till.desk().today));
        if (!all.web.isEmpty())
            return "order";
        if (all.isEmpty())
            return "";
        // Reads brought without asking, so it relies on the two returns above: with no website
        // order on a board that is not empty, the card has to come from the delivery.
        return (deliveryStatusLabel(brought->status) + " · " + deliveryMoneyText(*brought, "₹") + (isSaidPaid(*brought) ? " · they say it is paid" : "")).toStdString();
    }
    std::string banner(BillingTill &till)
    {
        Deliveries own;
        if (const auto brought = delivery(till))
            own.add(*brought);
        return DeliveriesToDo::of(own, listed(till), now, 0).text().toStdString();
    }
    std::optional<HeldCart> savedCart(BillingTill &till)
    {
        return till.device.run([&](Tx &tx) { return savedCartOf(tx, HeldPlace::of(till.restaurant), id); });
    }
    // As somebody takes the order up at that till.
    std::shared_ptr<BillFlow> bill(BillingTill &till)
    {
        // A cart already sent to the kitchen is saved under the order's id and has to be
        // continued, at whichever till. In "accept kot bring" the counter saves it and the tablet
        // opens it here, instead of starting afresh from the website order.
        if (const auto begun = savedCart(till))
            return BillFlow::open(till.device.providers, screen, till.restaurant, {.held = begun, .ownDeliveryUi = true});
        // With no listed order, value(0) gives a default one instead of failing.
        const WebOrderBill start = billOf(listed(till).value(0), Customer{.id = "asha", .name = "Asha"});
        return BillFlow::open(till.device.providers, screen, till.restaurant, {.cart = start.cart, .delivery = start.delivery, .ownDeliveryUi = true});
    }
    // The words are those in the events of the cases. An unknown word fails the test, so a typing
    // mistake cannot pass as an event without effect.
    void happens(const QString &what)
    {
        // Looked up before the event, and empty until the order is billed as a delivery. Events
        // such as "give" or "void" call value() on it, which throws if their case has no "bring"
        // before them.
        const auto brought = delivery(counter);
        if (what == u"late")
            pass(16 * 60'000);
        else if (what == u"paid" || what == u"cancel")
            page("POST", "do=" + what.toUtf8());
        else if (what == u"accept")
            EXPECT_FALSE(waitFor(acceptWebOrder(counter.orders, cafeId, id)));
        else if (what == u"reject")
            EXPECT_EQ(waitFor(rejectWebOrder(counter.orders, cafeId, id, "Closing soon")).value_or(OrdersRepository::Refusal()).message.toStdString(), "");
        else if (what == u"dismiss")
            (void)waitFor(counter.orders->change(cafeId, dismissWebOrder, id));
        else if (what == u"kot")
            waitFor(bill(counter)->sendToKitchen());
        else if (what == u"bring")
            waitFor(bill(tablet)->save());
        else if (what == u"fetch") {
            // Changing the type before saving is what makes this a takeaway bill, so no delivery
            // appears on the board.
            const auto flow = bill(tablet);
            waitFor(flow->pickType(OrderType::Takeaway));
            waitFor(flow->save());
        } else if (what == u"app") {
            const auto flow = bill(tablet);
            flow->edit(&Cart::withPlatform, BillPlatform{.id = "zomato", .name = "Zomato", .accountId = "upi"});
            waitFor(flow->save());
        } else if (what == u"stay")
            (void)waitFor(counter.orders->change(cafeId, cancelDelivery, brought.value().id));
        else if (what == u"give")
            (void)waitFor(counter.orders->change(cafeId, giveDelivery, brought.value().id, std::optional(Actor{"ravi", "Ravi"})));
        else if (what == u"go" || what == u"fail")
            (void)waitFor(counter.orders->change(cafeId, deliveryStep, brought.value().id, what == u"go" ? DeliveryStatus::PickedUp : DeliveryStatus::Failed, StepDetails{.reason = "Nobody there"}));
        else if (what == u"deliver")
            (void)waitFor(counter.orders->change(cafeId, deliverAfterAll, brought.value().id, std::optional(DoorPayment{{{"cash", brought->due}}})));
        else if (what == u"void")
            waitFor(counter.billing->cancel(counter.restaurant, counter.bill(brought.value().id).value(), {}, asha, "off"));
        else
            ADD_FAILURE() << what.toStdString();
        // After each event, so that the next one can happen at the other till and build on this
        // one.
        expectAgreement();
    }
};

}

TEST_F(FollowedOrders, TellEverybodyTheSame)
{
    // guest is a regular expression, while banner and board are compared whole. A row without a
    // board expects the website order itself to be still listed.
    const struct {
        WebOrderNow now;
        const char *events, *guest, *banner, *board = "order";
    } cases[] = {
        {WebOrderNow::Waiting, "", "Waiting for our staff", "1 website order waiting"},
        {WebOrderNow::Unanswered, "late", "We could not answer in time.*020 5550100", ""},
        {WebOrderNow::Unanswered, "paid late", "We could not answer in time.*you get your money back", ""},
        {WebOrderNow::Unanswered, "late dismiss", "We could not answer in time", "", ""},
        {WebOrderNow::Rejected, "paid reject", "Closing soon.*you get your money back.*020 5550100", ""},
        {WebOrderNow::Rejected, "reject dismiss", "Closing soon", "", ""},
        {WebOrderNow::CalledOff, "cancel", "Cancelled", ""},
        {WebOrderNow::Accepted, "accept", "Accepted.*To pay</b>₹30", ""},
        {WebOrderNow::Accepted, "accept paid", "Accepted.*We are checking it", ""},
        {WebOrderNow::Accepted, "accept late", "Accepted", "1 accepted, not billed"},
        {WebOrderNow::Accepted, "accept kot", "Accepted", ""},
        {WebOrderNow::Cooking, "accept kot bring", "Our kitchen is on it.*I have paid by UPI", "1 needs a rider", "Needs a rider · Prepaid (UPI) ₹30 · not confirmed"},
        {WebOrderNow::Cooking, "accept app", "Our kitchen is on it.*Paid</b>₹30", "", ""},
        {WebOrderNow::Cooking, "accept paid bring", "Our kitchen is on it.*We are checking it", "1 needs a rider", "Needs a rider · Prepaid (UPI) ₹30 · not confirmed · they say it is paid"},
        {WebOrderNow::WithRider, "accept bring give", "Our rider will pick it up.*Ravi brings it", "", "Assigned · Prepaid (UPI) ₹30 · not confirmed"},
        {WebOrderNow::OnTheWay, "accept bring give go paid", "On the way to you.*We are checking it", "", "On the way · Prepaid (UPI) ₹30 · not confirmed · they say it is paid"},
        {WebOrderNow::Delivered, "accept bring give go deliver", "Delivered.*Paid</b>₹30", "", "Delivered · Paid ₹30"},
        {WebOrderNow::NotDelivered, "accept bring give go fail", "We could not deliver it.*you get your money back.*020 5550100", "1 not delivered", "Not delivered · Prepaid (UPI) ₹30 · not confirmed"},
        {WebOrderNow::ToFetch, "accept kot fetch", "You fetch it from us.*Paid</b>₹30", "", ""},
        {WebOrderNow::ToFetch, "accept fetch", "You fetch it from us.*Paid</b>₹30", "", ""},
        {WebOrderNow::ToFetch, "accept bring stay", "You fetch it from us.*To pay</b>₹30", "", ""},
        {WebOrderNow::Cancelled, "accept bring void", "Cancelled.*you get your money back", "", ""},
    };
    // The expected state is collected for the count at the end and not compared in the loop. What
    // checks a row is its page, banner and board.
    std::set<WebOrderNow> seen;
    for (const auto &one : cases) {
        SCOPED_TRACE(one.events);
        seen.insert(one.now);
        // The rows share one store, so each gets its own id from its position: W0, W1 and so on.
        order("W" + QString::number(&one - cases));
        // Skipping empty parts matters for the first row: its empty events would otherwise give
        // one empty word, which happens() reports as unknown.
        for (const QString &event : QString(one.events).split(' ', Qt::SkipEmptyParts))
            happens(event);
        const QString read = page();
        // The dot does not match a line break by default, so texts joined by .* have to stand on
        // one line of the page, in that order.
        EXPECT_TRUE(QRegularExpression(one.guest).match(read).hasMatch()) << read.toStdString();
        for (BillingTill *till : {&counter, &tablet}) {
            EXPECT_EQ(banner(*till), one.banner);
            EXPECT_EQ(board(*till), one.board);
        }
        // An accepted order that has left the website list was billed. "late dismiss" also has an
        // empty board but was never accepted, and "accept kot" is still listed, so neither counts.
        // The std::string makes this compare the text and not the pointers.
        const bool isBilled = one.board != std::string("order") && QString(one.events).startsWith("accept");
        // The cart is there while "kot" is the last event. Billing it, as in "accept kot bring",
        // has to remove it.
        EXPECT_EQ(savedCart(tablet).has_value(), QString(one.events).endsWith("kot"));
        // A running total over all rows, as the store is never emptied: it reaches 11 with the
        // last row. The voided bill counts too, since a cancelled bill stays among those of the
        // day.
        EXPECT_EQ(counter.device.run([this](Tx &tx) { return billsOfDay(tx, cafeId, counter.desk().today); }).size(), bills += isBilled) << "each is billed once";
    }
    // Holds as long as the states count up from zero and Cancelled is the last. A state added
    // before it makes this fail until a row covers it.
    EXPECT_EQ(seen.size(), size_t(WebOrderNow::Cancelled) + 1) << "a way in which an order can go on is missing";
    EXPECT_EQ(complaints(), "");
}

// Each till had it open when the other one saved it.
TEST_F(FollowedOrders, ThatHaveTwoBillsAreTold)
{
    const struct {
        OrderType first, second;
        const char *left;                    // once the first bill is cancelled
    } cases[] = {{OrderType::Takeaway, OrderType::Delivery, "Our kitchen is on it"}, {OrderType::Delivery, OrderType::Takeaway, "You fetch it from us"}, {OrderType::Takeaway, OrderType::Takeaway, "You fetch it from us"}};
    for (const auto &one : cases) {
        order("W" + QString::number(&one - cases));
        happens("accept");
        // Both are opened before either is saved, so each starts from the website order and
        // neither knows of the other's bill.
        const auto ours = bill(counter), theirs = bill(tablet);
        for (const auto &[flow, type] : {std::pair(ours, one.first), {theirs, one.second}}) {
            waitFor(flow->pickType(type));
            waitFor(flow->save());
        }
        expectAgreement();
        QList<Bill> both = counter.device.run([this](Tx &tx) { return billsOfDay(tx, cafeId, counter.desk().today); });
        // Bills of the earlier rows are still in the day, so the third row finds six before this
        // and two after.
        both.removeIf([this](const Bill &bill) { return bill.webOrderId != id; });
        ASSERT_EQ(both.size(), 2);
        // Has to be the counter's bill, the one saved with the row's first type, because left
        // describes what the tablet's bill leaves behind.
        const auto first = std::ranges::find(both, QString("A"), &Bill::seriesLetter);
        EXPECT_TRUE((counter.twice + tablet.twice).join(' ').startsWith("One website order has two bills, ")) << complaints();
        // Emptied so that the next row has to be told anew and cannot pass on this row's message.
        counter.twice.clear();
        tablet.twice.clear();
        waitFor(counter.billing->cancel(counter.restaurant, first == both.end() ? both[0] : *first, {}, asha, "twice"));
        expectAgreement();
        EXPECT_TRUE(page().contains(one.left)) << page().toStdString();
    }
}

TEST_F(FollowedOrders, GuestsReadWhatTheyOrderedAfterTheirBill)
{
    counter.sendKot("T1", {tea(2)});
    const SeenTable seen = counter.seen("T1").value();
    const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, {.lines = seen.order.unbilledLines()}, asha, true));
    expectAgreement();
    // The page's address has the bill's id in small letters and without dashes. The ₹15 is the one
    // tea sent after the bill, not the two that are on it.
    const auto reads = [&] { return QString::fromUtf8(get("/b/" + QString(bill.id).toLower().remove('-') + "?s=cafe").body).contains("₹15 that you have ordered since is still to be paid."); };
    EXPECT_FALSE(reads());
    counter.sendKot("T1", {tea()});
    expectAgreement();
    EXPECT_TRUE(reads());
    // Pays the bill in full, but that covers the first two teas only, so the later one has to stay
    // on the page.
    waitFor(tablet.billing->settle(tablet.restaurant, bill, {.payments = {{"cash", bill.total}}}, asha));
    expectAgreement();
    EXPECT_TRUE(reads()) << "or they thank and leave";
}
