// Whatever happens to an order that guests send from their table: what they read on the page that they have open, and what others read who
// scan the code on that table by then.
#include "cloud/store/changed_docs.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/sites.h"
#include "cloud/two_tills.h"
#include "features/printing/printer_store.h"
#include "features/selling/guest_order_desk.h"
#include "features/tables/guest_orders.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include <QRegularExpression>

namespace {

// Plays what can happen to an order from a guest's phone and reads the public pages as plain text
// afterwards. SetUp() puts menu, tables and settings on the server, then visit() fetches or posts
// a page and told() strips it to what a guest reads. happens() does one named event on the counter
// and waits until the devices agree. A test seats guests at T1 first, then takes link from the
// page behind the table's code, as ordering posts to it. Billing sets billLink, which paying
// online needs.
struct TableGuests : TwoTills {
    QString link;                            // of the page that they have open
    QString billLink;

    void SetUp() override
    {
        // The server is filled before the base sets up the tills, so that menu, tables and
        // settings are there by then.
        server.store.transaction([this](Tx &tx) {
            JsonObject dishes, menu = Menu::emptyJson(), tables;
            for (const Dish &dish : counter.menu.dishes.all())
                dishes[jsonText(dish.id)] = dish.toJson();
            menu["d"] = dishes;
            putDoc(tx, cafeId, "menu", "menu", writeJson(menu), {.v = 1});
            cloud::markChanged(tx, cafeId, "menu", "menu");
            // The key becomes part of the address that guests scan: T1 has keyT1 and is read at
            // /t/keyT1.
            for (const char *table : {"T1", "T2", "T3"})
                tables[table] = DiningTable{.id = table, .name = table, .sectionId = {}, .qrKey = QString("key") + table}.toJson();
            cloud::storeBoardDoc(tx, cafeId, "floor", "floor", JsonObject{{"t", tables}});
            cloud::claimSite(tx, cafeId, "cafe");
            cloud::saveGateway(tx, cafeId, JsonObject{{"pv", "razorpay"}, {"acc", "upi"}, {"mode", "live"}});
            cloud::changeSettings(tx, cafeId, {{.id = "site", .at = 1, .patch = {{"qr.on", 1}, {"qr.ord", 1}, {"qr.run", 1}, {"op.qr", 1}}}});
        });
        TwoTills::SetUp();
    }
    QString visit(const char *method, const QString &path, const QByteArray &form = {})
    {
        // The site is added only to a path without a query, as links taken from a page bring their
        // own. What comes before the first heading is cut off, so a page without one reads as
        // empty.
        return QString::fromUtf8(send(method, path + (path.contains('?') ? "" : "?s=cafe"), form, {}, "application/x-www-form-urlencoded").body).section("<h1>", 1);
    }
    // The link stands escaped in the page, so its ampersands are turned back before it is used. It
    // is empty if the page has none.
    QString linkIn(const QString &page) { return QRegularExpression("data-link=\"([^\"]*)").match(page).captured(1).replace("&amp;", "&"); }
    QString told(const QString &page)        // without the menu
    {
        // Forms go with all they contain, before the other tags. A run of tags becomes one space,
        // so that words of neighbouring elements don't stick together: <b>2</b><i>Tea</i> reads as
        // 2 Tea.
        return page.section("<script>", 0, 0).remove(QRegularExpression("<form.*?</form>")).replace(QRegularExpression("(<[^>]*>)+"), " ").simplified();
    }
    void seat(qint64 minutes = 0)
    {
        pass(minutes * 60'000);
        counter.sendKot("T1", {coffee()});
        expectAgreement();
    }
    // Only for guests who still sit at T1 and have a printed bill, as both are taken for granted
    // here.
    Bill printed() { return counter.bill(counter.seen("T1")->order.printed->billId).value(); }
    void happens(const QString &what)
    {
        // The table and the first waiting order are read before the event, as the staff would have
        // them on the screen.
        const auto seen = counter.seen("T1");
        const auto sent = counter.device.run([](Tx &tx) { return waitingOrders(tx, cafeId); }).value(0);
        const auto bill = [&](bool payLater) {
            // Cash is 2000 because the cases that pay at the counter have only the coffee of ₹20
            // on the bill. Teas that nobody has accepted aren't among the order's lines.
            const BillContent content{.lines = seen->order.unbilledLines(), .type = OrderType::DineIn, .payments = payLater ? Payments() : Payments{{"cash", 2000}}};
            const Bill made = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, *seen, content, asha, payLater));
            // The address is made from the bill's id and kept, so that the bill can still be
            // opened when its guests have left the table.
            billLink = "/b/" + QString(made.id).toLower().remove('-');
        };
        if (what == u"order")
            EXPECT_EQ(told(visit("POST", link, "q.tea=2")).section('!', 0, 0), "Table T1 Thank you");
        else if (what == u"accept")
            EXPECT_FALSE(waitFor(acceptQr(counter.orders, cafeId, sent, 20270102, 9)));
        else if (what == u"reject")
            EXPECT_FALSE(waitFor(rejectQr(counter.orders, cafeId, sent)));
        else if (what == u"move")
            waitFor(counter.orders->change(cafeId, moveGuests, Guests{"T1", seen->order.no, asha.id}, QString("T2"), asha));
        else if (what == u"merge") {
            // The guests at T3 come a second later, and their table takes in T1. Those who ordered
            // at T1 still read T1 on their page.
            pass(1000);
            counter.sendKot("T3", {coffee()});
            waitFor(counter.orders->change(cafeId, mergeTables, Guests{"T3", counter.seen("T3")->order.no, asha.id}, QStringList{"T1"}, asha));
        } else if (what == u"print" || what == u"cash")
            bill(what == u"print");
        else if (what == u"link")
            EXPECT_TRUE(visit("POST", billLink, "due=2000").contains("This bill is paid."));
        else if (what == u"next")
            seat(1);
        else
            ADD_FAILURE() << what.toStdString();
        // The pages come from the server and the next event from the counter, so both have to know
        // of this one first.
        expectAgreement();
    }
};

}

TEST_F(TableGuests, ReadWhatHasBecomeOfTheirOrder)
{
    const QString waits = "Waiting for our staff to accept 2 × Tea", cooks = "Our kitchen has it 2 × Tea", rejected = "Our staff could not take this order. Please ask them. 2 × Tea",
                  open = "Not accepted yet: 2 × Tea. Please ask our staff.", others = "Others sit at this table by now. Please scan the code on yours.",
                  free = "Our staff will open your table, then you can order here.", pay = "Pay your bill";
    // Theirs is the page that guests have had open since they sat down, scanned is what the code
    // on T1 shows by then. After a move the first says T2 and the second a free T1. The bill's
    // page is read only where a text is given for it.
    const struct {
        const char *events;
        QString theirs, scanned, bill = {};
    } cases[] = {
        {"", "Table T1", "Table T1"},
        {"order", "Table T1 " + waits, "Table T1 " + waits},
        {"order accept", "Table T1 " + cooks, "Table T1 " + cooks},
        {"order reject", "Table T1 " + rejected, "Table T1 " + rejected},
        {"order move", "Table T2 " + waits, "Table T1 " + free},
        {"order move accept", "Table T2 " + cooks, "Table T1 " + free},
        {"order merge", "Table T1 " + waits, "Table T1 " + waits},
        {"order accept print", "Table T1 " + cooks + ' ' + pay, "Table T1 " + cooks + ' ' + pay, "Pay ₹50"},
        {"order print", "Table T1 " + waits + ' ' + pay, "Table T1 " + waits + ' ' + pay, open + " Pay ₹20"},
        {"order print link", "Table T1 " + open + ' ' + free, "Table T1 " + free, open + " This bill is paid. Thank you!"},
        {"order print link reject", "Table T1 " + rejected + ' ' + free, "Table T1 " + free, rejected + " This bill is paid. Thank you!"},
        {"order cash", "Table T1 " + open + ' ' + free, "Table T1 " + free},
        {"order cash next", "Table T1 " + open + ' ' + others, "Table T1"},
        {"order cash next reject", "Table T1 " + rejected + ' ' + others, "Table T1"},
    };
    for (const auto &one : cases) {
        SCOPED_TRACE(one.events);
        // The cases share one server. Hours pass and the orders of tables and guests are deleted,
        // so that no case reads what the one before has left.
        pass(7 * 3'600'000);                 // whoever sat there has left
        server.store.transaction([](Tx &tx) {
            for (const char *kind : {"run", "qr"})
                for (const auto &document : storedBoard(tx, cafeId, kind))
                    cloud::storeBoardDoc(tx, cafeId, kind, fromJsonText(document.key()), nullptr);
        });
        expectAgreement();
        // A link from the case before would open a bill of other guests.
        billLink.clear();
        seat();
        link = linkIn(visit("GET", "/t/keyT1"));
        for (const QString &event : QString(one.events).split(' ', Qt::SkipEmptyParts))
            happens(event);
        EXPECT_EQ(told(visit("GET", link)).toStdString(), one.theirs.toStdString());
        EXPECT_EQ(told(visit("GET", "/t/keyT1")).toStdString(), one.scanned.toStdString());
        if (!one.bill.isEmpty())
            EXPECT_TRUE(visit("GET", billLink).replace(QRegularExpression("(<[^>]*>)+"), " ").contains(one.bill)) << visit("GET", billLink).toStdString();
    }
}

// A colleague has moved them, and this till has yet to hear of it.
TEST_F(TableGuests, GetWhatTheyOrderedWhereTheySitByThen)
{
    VirtualPrinter kitchen;
    counter.device.run([&](Tx &tx) { storePrinters(tx, cafeId, {{.id = "K", .name = "Kitchen", .role = PrinterRole::Kot, .address = kitchen.address()}}); });
    seat();
    link = linkIn(visit("GET", "/t/keyT1"));
    happens("order");
    // The counter reads the order while it still believes that they sit at T1. Only the tablet
    // syncs after the move, as an agreement here would tell the counter too early.
    const QrOrder sent = counter.device.run([](Tx &tx) { return waitingOrders(tx, cafeId); }).value(0);
    waitFor(tablet.orders->change(cafeId, moveGuests, Guests{"T1", tablet.seen("T1")->order.no, asha.id}, QString("T2"), asha));
    ASSERT_TRUE(tablet.trySync());
    waitFor(counter.device.get<GuestOrderDesk>()->accept(counter.restaurant, sent, nullptr));
    // The slip is read only when the printer has finished, or its text could be cut short.
    ASSERT_TRUE(spinUntil([&] { return kitchen.jobs().size() == 1 && !kitchen.isBusy(); }));
    const QString slip = printedSlip(kitchen.jobs()[0], 80).text;
    EXPECT_TRUE(slip.contains("Table T2")) << qPrintable(slip);
}

TEST_F(TableGuests, WhoPayTheirBillAfterTheyHaveMovedOweNothingForOthers)
{
    seat();
    happens("print");
    // The id is read before the move, since printed() looks for the bill at T1.
    const QString bill = printed().id;
    happens("move");
    // Others now sit at T1 with a coffee of their own. Paying the old link must settle one coffee
    // of ₹20, and the bill has to name T2, where its guests went.
    happens("next");
    happens("link");
    EXPECT_EQ(told(visit("GET", billLink)).toStdString(), "Bill INV-001 1 × Coffee ₹20 Subtotal ₹20 Total ₹20 This bill is paid. Thank you!");
    EXPECT_EQ(counter.bill(bill)->tableLabel, "T2");
}

TEST_F(TableGuests, ReadNothingOfWhoOrderedInTheSecondInWhichTheyCame)
{
    counter.sendKot("T2", {tea()});
    pass(60'000);
    // No time passes between this KOT at T2 and the guests who sit down at T1. A page that told
    // orders apart by their second alone would show them the tea of T2.
    counter.sendKot("T2", {tea()});
    seat();
    link = linkIn(visit("GET", "/t/keyT1"));
    happens("cash");
    EXPECT_EQ(told(visit("GET", link)).toStdString(), "Table T1 Our staff will open your table, then you can order here.");
}
