// An evening on which ten guests order on the website: the owner is at the counter, the kitchen has its display, and of two riders one
// has no signal for half of it. Whoever has a connection reads what is true, and in the end each rupee is where the pages say.
//   EVENINGS=60 build/dev/tests/cloud_tests --gtest_filter='*WebsiteEvening*'     as many, in place of two
#include "cloud/delivery_evening.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/sites.h"
#include "core/money/money.h"
#include "features/auth/session_controller.h"
#include "features/billing/scripted_host.h"
#include "features/data/live_records.h"
#include "features/delivery/delivery_board.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/reports/delivery_report.h"
#include "features/selling/web_order_bill.h"
#include <QRegularExpression>

namespace {

// An empty order means that the guest has not ordered yet. Once it is set, later visits act on
// that same order, so nobody orders twice.
struct Guest {
    QString order;                           // the last part of its page's address
    bool isPromised = false;                 // what it costs
};

// Plays one random evening for each seed. In live, guests, owner, kitchen and riders take turns by
// chance, and every few steps expectTruth syncs whoever has a connection and compares the guests'
// pages and the kitchen's tickets with the counter's records. The pages come from the server and
// the orders from the counter's database, so the two are compared along separate ways. The money
// is counted only once the evening is over.
struct WebsiteEvening : DeliveryEvening {
    std::array<Guest, 10> guests;
    // Another name for the tablet, so expectSameEverywhere already syncs and compares it.
    BillingTill &kitchen = tablet;
    ScriptedHost screen;

    WebsiteEvening() : DeliveryEvening({"Ravi", "Suresh"}) {}
    void SetUp() override
    {
        // The site has to be ready on the server before the base's SetUp. The menu is made of the
        // counter's own dishes, so the website sells what the till bills, under the same ids.
        server.store.transaction([this](Tx &tx) {
            JsonObject dishes, menu = Menu::emptyJson();
            for (const Dish &dish : counter.menu.dishes.all())
                dishes[jsonText(dish.id)] = dish.toJson();
            menu["d"] = dishes;
            putDoc(tx, cafeId, "menu", "menu", writeJson(menu), {.v = 1});
            cloud::markChanged(tx, cafeId, "menu", "menu");
            cloud::claimSite(tx, cafeId, "cafe");
            // The charge "Packing" and the offer "For everybody" at the end are the two
            // adjustments that bill expects on each order.
            cloud::changeSettings(tx, cafeId, {{.id = "site", .at = 1, .patch = {{"dl.on", 1}, {"dl.cb", {50, 3000}}, {"rp.loc", {18.5362, 73.8939}}, {"qr.dl", 1}, {"qr.dlh", {0, 1440}},
                                                                                 {"ch.pack", {{"n", "Packing"}, {"a", "f"}, {"v", 20}, {"au", 1}, {"ot", {"delivery"}}}},
                                                                                 {"of.all", {{"n", "For everybody"}, {"t", "billDiscount"}, {"v", 10}}}}}});
        });
        DeliveryEvening::SetUp();
        // The tills were built with a restaurant without settings. Bills and reports are handed
        // this object, so it has to be replaced by the server's, which now has the charge and the
        // offer.
        counter.restaurant = server.store.transaction([this](Tx &tx) { return *cloud::restaurantOf(tx, owner, cafeId); });
        kitchen.restaurant = counter.restaurant;
        waitFor(counter.device.get<SessionController>()->start());
        for (BillingTill *rider : phones())
            (void)waitFor(rider->orders->change(cafeId, changeDuty, rider->actor, true));
    }

    // Adds the name of the site claimed in SetUp to each path, so a path must not bring a query of
    // its own.
    QString visit(const char *method, const QString &path, const QByteArray &form = {})
    {
        return QString::fromUtf8(send(method, path + "?s=cafe", form, {}, "application/x-www-form-urlencoded").body);
    }
    // The guest knows only the key in the page's address. The server's board turns it into the
    // order's id, and the order itself is then read from the counter's database. So the result is
    // also empty while the counter has not synced the order.
    std::optional<WebDeliveryOrder> orderOf(const Guest &guest)
    {
        const QString id = server.store.transaction([&](Tx &tx) {
            for (const auto &document : storedBoard(tx, cafeId, "qrd"))
                if (textAt(membersOf(&document.value()), "tkey") == guest.order)
                    return fromJsonText(document.key());
            return QString();
        });
        const auto orders = counter.device.run([](Tx &tx) { return webOrdersNow(tx, cafeId); });
        const auto found = std::ranges::find(orders, id, &WebDeliveryOrder::id);
        return found == orders.end() ? std::nullopt : std::optional(*found);
    }

    void atHome(Guest &guest)
    {
        if (guest.order.isEmpty()) {
            // The guest's place in the array, 0 to 9, is the last digit of the phone number, so no
            // two share one; the reference therefore has to point into guests. There are 1 to 4
            // teas and 0 to 2 coffees, so an order is never empty.
            const QByteArray phone = "984501000" + QByteArray::number(&guest - guests.data()), pays = below(2) ? "u" : "c", teas = QByteArray::number(1 + below(4)), coffees = QByteArray::number(below(3));
            const QString page = visit("POST", "/order", "n=Guest&ph=" + phone + "&ad=Lane+7&loc=18.5389,73.8939&py=" + pays + "&q.tea=" + teas + "&q.coffee=" + coffees);
            guest.order = QRegularExpression("/o/(\\w+)").match(page).captured(1);
            EXPECT_FALSE(guest.order.isEmpty()) << page.toStdString();
        } else {
            // Two visits in three say that it is paid, the others cancel. The reply is not looked
            // at here, because expectTruth reads the page again later.
            visit("POST", "/o/" + guest.order, below(3) ? "do=paid" : "do=cancel");
        }
    }
    void answerGuests()
    {
        const auto orders = counter.device.run([](Tx &tx) { return webOrdersNow(tx, cafeId); });
        const auto open = deliveryBoard(counter.deliveries(), orders, 0).web;
        if (open.isEmpty())
            return;
        const WebDeliveryOrder order = open[below(size_t(open.size()))];
        // Accepted earlier but not billed at once, see the last lines of this function.
        if (order.state == WebOrderState::Accepted)
            return bill(order);
        if (order.state == WebOrderState::Waiting && below(6) == 0)
            return (void)waitFor(rejectWebOrder(counter.orders, cafeId, order.id, "Closing soon"));
        // One waiting order in six is turned down above. Of the accepted ones about three in four
        // are billed right away, and the rest stay accepted until a later turn draws them, so
        // guests get time to act in between.
        if (order.state == WebOrderState::Waiting && !waitFor(acceptWebOrder(counter.orders, cafeId, order.id)) && below(4))
            bill(order);
    }
    // Takes the same way as the screen: the customer is saved first, since the bill is made out to
    // that record, and BillFlow then saves the bill with its delivery.
    void bill(const WebDeliveryOrder &order)
    {
        const auto customer = waitFor(counter.data->change(cafeId, customerOf, counter.restaurant, order));
        const WebOrderBill start = billOf(order, customer);
        EXPECT_EQ(start.cart.adjusts.size(), 2) << "packing, and what is off for everybody, as on any bill";
        const auto flow = BillFlow::open(counter.device.providers, screen, counter.restaurant, {.cart = start.cart, .delivery = start.delivery, .ownDeliveryUi = true});
        waitFor(flow->save());
        const Deliveries all = counter.deliveries();
        // The delivery is found by the website's order, which it carries along. Its total has to
        // be what the page promised, although the till worked it out anew.
        const auto delivery = std::ranges::find(all.all(), std::optional(order.id), &Delivery::webOrderId);
        ASSERT_NE(delivery, all.all().end()) << screen.told();
        EXPECT_EQ(delivery->total, order.total) << "as the guest was told";
    }
    void inTheKitchen()
    {
        // Reads the kitchen's own database, so only tickets that have arrived there can be marked
        // ready, and of those only the queued ones.
        const auto tickets = ticketsAt(kitchen.device.run([&](Tx &tx) { return ticketsNow(tx, kitchen.desk(), kitchen.menu); }), LineStatus::Queued);
        if (!tickets.isEmpty())
            (void)waitFor(kitchen.orders->change(cafeId, markTicketReady, tickets[below(size_t(tickets.size()))], asha));
    }

    // What each reads who has a connection.
    void expectTruth(const std::vector<BillingTill *> &connected)
    {
        // Syncs first, so that all that follows compares settled records. Only tills with a line
        // may be passed in, because a sync that fails is a failure of the test.
        expectSameEverywhere(connected);
        for (const Guest &guest : guests)
            if (!guest.order.isEmpty())
                expectTruth(visit("GET", "/o/" + guest.order), orderOf(guest));
        const auto tickets = kitchen.device.run([&](Tx &tx) { return ticketsNow(tx, kitchen.desk(), kitchen.menu); });
        for (const KitchenTicket &ticket : tickets) {
            // The ticket comes from the kitchen and the bill from the counter, so a voided or
            // changed bill shows up here if the kitchen still cooks the old one.
            const auto bill = counter.bill(ticket.billId);
            ASSERT_TRUE(bill);
            EXPECT_NE(bill->status, BillStatus::Voided) << "nobody eats it";
            EXPECT_EQ(DeliveryItem::of(ticket.lines), DeliveryItem::of(bill->lines));
        }
    }
    void expectTruth(const QString &page, const std::optional<WebDeliveryOrder> &order)
    {
        ASSERT_TRUE(order);
        const Deliveries deliveries = counter.deliveries();
        const auto delivery = std::ranges::find(deliveries.all(), std::optional(order->id), &Delivery::webOrderId);
        const auto reads = [&page](const QString &text) { EXPECT_TRUE(page.contains(text)) << text.toStdString() << " in " << page.section("<h1>", 1).toStdString(); };
        // Without a delivery the order has not been billed, so the page can only tell the order's
        // own state. Having expired goes before that state, which may still say waiting.
        if (delivery == deliveries.all().end()) {
            static const QHash<WebOrderState, QString> states{{WebOrderState::Waiting, "Waiting"}, {WebOrderState::Accepted, "Accepted"}, {WebOrderState::Rejected, "bring it"}, {WebOrderState::Cancelled, "Cancelled"}};
            return reads(order->isExpired(now) ? "could not answer in time" : states[order->state]);
        }
        static const QHash<DeliveryStatus, QString> states{{DeliveryStatus::Waiting, "Our kitchen"}, {DeliveryStatus::Assigned, "will pick it up"}, {DeliveryStatus::PickedUp, "On the way"},
                                                           {DeliveryStatus::Delivered, "Delivered"}, {DeliveryStatus::Failed, "could not deliver"}, {DeliveryStatus::Cancelled, "Cancelled"}};
        // A delivery has the same id as its bill.
        const Bill bill = counter.bill(delivery->id).value();
        // A cancelled delivery whose bill still stands means that the guest comes for the food. If
        // the bill is voided too, the page says that it is cancelled.
        const bool isFetched = delivery->status == DeliveryStatus::Cancelled && bill.status != BillStatus::Voided;
        reads(isFetched ? "You fetch it" : states[delivery->status]);
        // A bill of 25000 paise with 10000 paid so far leaves 15000, so the page has to ask for
        // 150 rupees. A fetched bill that is settled falls through to the last branch, where the
        // page must not ask for money.
        if (const qint64 left = bill.total - sumOf(delivery->paidSoFar()); isFetched && !bill.isSettled() && left > 0)
            return reads("To pay</b>" + formatPaise(left, "₹"));
        // Counts what is due at the door and what remains after it. Once a delivery has failed or
        // is cancelled, the page must not ask for either.
        if (const qint64 left = stillToCome(*delivery) + leftAfterDoor(*delivery); left > 0 && delivery->status != DeliveryStatus::Failed && delivery->status != DeliveryStatus::Cancelled)
            reads("To pay</b>" + formatPaise(left, "₹"));
        else
            EXPECT_FALSE(page.contains("To pay")) << page.section("<h1>", 1).toStdString();
    }

    void live(unsigned seed)
    {
        // All chance comes from this seed, so a failing evening can be played again with the same
        // number.
        random.seed(seed);
        constexpr int steps = 200;
        BillingTill &lost = *riders[0], &other = *riders[1];
        for (int step = 0; step < steps; ++step) {
            passTime();
            // Of 200 steps these are 50 to 149. Before and after them the rider has a line.
            const bool isLost = step >= steps / 4 && step < steps * 3 / 4;
            lost.wire.set(isLost ? Wire::Cut : Wire::Whole);
            // Step 150 is also one that checks the truth, and there a failing sync would count.
            // This one takes the failure beforehand, and its result is ignored.
            if (step == steps * 3 / 4)
                (void)lost.trySync();        // one that began while the line was cut still fails
            try {
                // Of eight equal chances one goes to the guests, one to answering them, one to the
                // kitchen, two to the counter and three to the riders.
                switch (below(8)) {
                case 0: atHome(guests[size_t(below(guests.size()))]); break;
                case 1: answerGuests(); break;
                case 2: inTheKitchen(); break;
                case 3:
                case 4: atTheCounter(counter); break;
                default: atTheDoor(anyRider());
                }
            } catch (const ValidationException &) {      // somebody was quicker, and the person is told
            }
            // The rider without a line is left out, as that phone can neither send nor read. With
            // 200 steps this makes 40 checks.
            if (step % 5 == 0)
                isLost ? expectTruth({&other}) : expectTruth({&lost, &other});
            // A failed assertion leaves only the helper it stands in. Without this the evening
            // would go on, and the first wrong step would be lost among later ones.
            if (HasFailure())
                FAIL() << "at step " << step;
        }
        // Both riders have a line again by now, so the one who was cut off has to agree as well.
        expectTruth(phones());
    }
    // Takes the cash by account, as worked out from the bills, and holds the report's figures
    // against it.
    void expectRightReport(const QMap<QString, qint64> &inBills)
    {
        const DeliveryReport report = counter.device.run([this](Tx &tx) {
            const int today = int(counter.desk().today);
            // The range begins yesterday, so bills from before a midnight that passed during the
            // evening are counted too.
            return deliveryReportNow(tx, counter.restaurant, {today - 1, today + 1});
        });
        for (const BillingTill *rider : phones()) {
            // The bills' sums go by account, the report's by name. Each rider needs an account
            // here, and the names have to differ, as Ravi and Suresh do.
            const QString cash = counter.device.run([&](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, cafeId), rider->actor.id)->id; });
            const auto figures = std::ranges::find(report.riders, rider->actor.name, &RiderFigures::name);
            // A rider who took no cash may be missing from the report as well as from the sums;
            // both then read as 0.
            EXPECT_EQ(figures == report.riders.end() ? 0 : figures->cash, inBills.value(cash)) << rider->actor.name.toStdString();
        }
    }
};

}

// The upper end is left out: without EVENINGS the value is 0, so the range is 1 to 2, and with 60
// it is 1 to 60. Fewer than two cannot be asked for.
INSTANTIATE_TEST_SUITE_P(Evenings, WebsiteEvening, ::testing::Range(1, 1 + std::max(2, qEnvironmentVariableIntValue("EVENINGS"))));

TEST_P(WebsiteEvening, WhoeverHasAConnectionReadsTheTruthAndTheMoneyIsRight)
{
    // The evening's number is added to a fixed base, so evening 1 has the seed 20270201 each time.
    live(unsigned(20270200 + GetParam()));
    // Has to come before the money is counted. In the line below, expectRightMoney runs first and
    // hands its sums to the report's check.
    giveBackWhatIsTooMuch();
    expectRightReport(expectRightMoney());
}
