// Whatever happens to a guest's order, its own page, the board and the counter's banner tell the same of it.
#include "cloud/store/changed_docs.h"
#include "cloud/store/sites.h"
#include "cloud/two_tills.h"
#include "features/auth/session_controller.h"
#include "features/billing/scripted_host.h"
#include "features/delivery/delivery_board.h"
#include "features/selling/web_order_bill.h"
#include <QRegularExpression>

namespace {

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
            till->restaurant = server.store.transaction([this](Tx &tx) { return *cloud::restaurantOf(tx, owner, cafeId); });
            waitFor(till->device.get<SessionController>()->start());
        }
    }
    QString page(const char *method = "GET", const QByteArray &form = {})
    {
        return QString::fromUtf8(send(method, "/o/" + id + "?s=cafe", form, {}, "application/x-www-form-urlencoded").body).section("<h1>", 1).section("<script>", 0, 0);
    }
    void order(const QString &newId)
    {
        id = newId;
        const JsonObject order{{"at", now / 1000}, {"n", "Neha"}, {"ph", "9845012345"}, {"ad", "Lane 7"}, {"loc", {18.5, 73.9}}, {"i", jsonList(QList{tea(2)})}, {"py", "u"}, {"tt", 3000}, {"s", "w"}, {"tkey", jsonText(id)}};
        server.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, cafeId, "qrd", id, order); });
        expectAgreement();
    }
    QList<WebDeliveryOrder> listed(BillingTill &till)
    {
        QList<WebDeliveryOrder> orders = till.device.run([&](Tx &tx) { return webOrdersNow(tx, *till.device.get<Clock>(), cafeId); });
        orders.removeIf([this](const WebDeliveryOrder &order) { return order.id != id; });
        return orders;
    }
    std::optional<Delivery> delivery(BillingTill &till)
    {
        const Deliveries all = till.deliveries();
        const auto found = std::ranges::find(all.all(), std::optional(id), &Delivery::webOrderId);
        return found == all.all().end() ? std::nullopt : std::optional(*found);
    }
    DeliveryBoard board(BillingTill &till)
    {
        Deliveries own;
        if (const auto brought = delivery(till))
            own.add(*brought);
        return deliveryBoard(own, listed(till), 0);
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
        return till.device.run([&](Tx &tx) { return savedCartOf(tx, *till.device.get<Clock>(), HeldPlace::of(till.restaurant), id); });
    }
    // As somebody takes the order up at that till.
    std::shared_ptr<BillFlow> bill(BillingTill &till)
    {
        if (const auto begun = savedCart(till))
            return BillFlow::open(till.device.providers, screen, till.restaurant, {.held = begun, .ownDeliveryUi = true});
        const WebOrderBill start = billOf(listed(till).value(0), Customer{.id = "asha", .name = "Asha"});
        return BillFlow::open(till.device.providers, screen, till.restaurant, {.cart = start.cart, .delivery = start.delivery, .ownDeliveryUi = true});
    }
    void happens(const QString &what)
    {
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
            const auto flow = bill(tablet);
            waitFor(flow->pickType(OrderType::Takeaway));
            waitFor(flow->save());
        } else if (what == u"app") {
            const auto flow = bill(tablet);
            flow->edit(&Cart::withPlatform, BillPlatform{.id = "zomato", .name = "Zomato", .accountId = "upi"});
            waitFor(flow->save());
        } else if (what == u"stay")
            (void)waitFor(counter.orders->change(cafeId, cancelDelivery, brought.value().id));
        else if (what == u"void")
            waitFor(counter.billing->cancel(counter.restaurant, counter.bill(brought.value().id).value(), {}, asha, "off"));
        else
            ADD_FAILURE() << what.toStdString();
        expectAgreement();
    }
};

}

TEST_F(FollowedOrders, TellEverybodyTheSame)
{
    const struct {
        const char *events, *guest, *banner;
        int cards = 0;                       // of the website's orders, on the board
    } cases[] = {
        {"", "Waiting for our staff", "1 website order waiting", 1},
        {"late", "We could not answer in time", "", 1},
        {"late dismiss", "We could not answer in time", ""},
        {"paid reject", "Closing soon.*you get your money back.*020 5550100", "", 1},
        {"reject dismiss", "Closing soon", ""},
        {"cancel", "Cancelled", "", 1},
        {"accept", "Accepted.*To pay</b>₹30", "", 1},
        {"accept paid", "Accepted.*We are checking it", "", 1},
        {"accept late", "Accepted", "1 accepted, not billed", 1},
        {"accept kot", "Accepted", "", 1},
        {"accept kot bring", "Our kitchen is on it", "1 needs a rider"},
        {"accept kot fetch", "You fetch it from us.*Paid</b>₹30", ""},
        {"accept fetch", "You fetch it from us.*Paid</b>₹30", ""},
        {"accept app", "Our kitchen is on it.*Paid</b>₹30", ""},
        {"accept paid bring", "Our kitchen is on it.*We are checking it", "1 needs a rider"},
        {"accept bring stay", "You fetch it from us.*To pay</b>₹30", ""},
        {"accept bring void", "Cancelled.*you get your money back", ""},
    };
    for (const auto &one : cases) {
        SCOPED_TRACE(one.events);
        order("W" + QString::number(&one - cases));
        for (const QString &event : QString(one.events).split(' ', Qt::SkipEmptyParts))
            happens(event);
        const QString read = page();
        EXPECT_TRUE(QRegularExpression(one.guest).match(read).hasMatch()) << read.toStdString();
        for (BillingTill *till : {&counter, &tablet}) {
            EXPECT_EQ(banner(*till), one.banner);
            EXPECT_EQ(board(*till).web.size(), one.cards);
        }
        const bool isBilled = one.cards == 0 && QString(one.events).startsWith("accept");
        EXPECT_EQ(savedCart(tablet).has_value(), QString(one.events).endsWith("kot"));
        EXPECT_EQ(counter.device.run([this](Tx &tx) { return billsOfDay(tx, cafeId, counter.desk().today); }).size(), bills += isBilled) << "each is billed once";
    }
    EXPECT_EQ(complaints(), "");
}

TEST_F(FollowedOrders, GuestsReadWhatTheyOrderedAfterTheirBill)
{
    counter.sendKot("T1", {tea(2)});
    const SeenTable seen = counter.seen("T1").value();
    const Bill bill = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, seen, {.lines = seen.order.unbilledLines()}, asha, true));
    expectAgreement();
    const auto reads = [&] { return QString::fromUtf8(get("/b/" + QString(bill.id).toLower().remove('-') + "?s=cafe").body).contains("₹15 that you have ordered since is still to be paid."); };
    EXPECT_FALSE(reads());
    counter.sendKot("T1", {tea()});
    expectAgreement();
    EXPECT_TRUE(reads());
    waitFor(tablet.billing->settle(tablet.restaurant, bill, {.payments = {{"cash", bill.total}}}, asha));
    expectAgreement();
    EXPECT_TRUE(reads()) << "or they thank and leave";
}
