// While an evening is open, all that it consists of gets other names, numbers and places: "Purana" is old, "Naya" is new. Whoever acts on
// what is still open goes by the new ones, on every page and slip.
#include "cloud/store/restaurants.h"
#include "core/async/async.h"
#include "core/db/app_database.h"
#include "core/widgets/page_controller.h"
#include "features/auth/session_controller.h"
#include "features/auth/sync_controller.h"
#include "features/data/menu_commands.h"
#include "features/data/restaurant_data_repository.h"
#include "features/delivery/deliveries.h"
#include "features/money/money_commands.h"
#include "features/money/party_commands.h"
#include "features/orders/bill_documents.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/printing/printer_store.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/billing_service.h"
#include "features/selling/held_carts.h"
#include "features/selling/saved_bill_slips.h"
#include "features/tables/bookings.h"
#include "features/tables/floor_commands.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_commands.h"
#include "journeys/page_text.h"
#include "journeys/person.h"
#include "support/printer/printed_slip.h"
#include "support/printer/virtual_printer.h"
#include "support/screens/demo_till.h"
#include "windows/shell/destinations.h"
#include <QQmlComponent>
#include <QQuickItem>
#include <QQuickWindow>
#include <QRegularExpression>
#include <QTest>
#include <gtest/gtest.h>

namespace {

// Gives a till, its cloud and two printers on a stopped clock, and tools to rename and to look.
// nameAll() writes the same records under the same ids, so a second call renames what the first
// one made. gobi(), onBill() and deliver() copy the names held at that moment into bills.
// namesIn() then boils the text of a window, a page or a slip down to which old and new names are
// on it, and expectNames() waits until that is as expected.
struct OpenEvening : testing::Test {
    OpenEvening() { demo.stopClock(QDateTime(QDate(2026, 12, 31), QTime(21, 12))); }

    DemoTill demo;
    // Taken from demo, so it must stay declared after it.
    const QString id = demo.demo.restaurantId;
    // Bills go to one and kitchen slips to the other, so that their jobs can be counted and read
    // apart.
    VirtualPrinter paper, kitchenPaper;

    template <class T>
    std::shared_ptr<T> get() { return demo.till().providers.get<T>(); }
    template <class F>
    auto read(F query) { return waitFor(get<AppDatabase>()->read(query)); }
    template <class... Arguments>
    auto change(Arguments... arguments) { return waitFor(get<RestaurantDataRepository>()->change(id, arguments...)); }
    template <class... Arguments>
    auto order(Arguments... arguments) { return waitFor(get<OrdersRepository>()->change(id, arguments...)); }
    const Restaurant &restaurant() { return get<SessionController>()->whoIsSignedIn()->activeRestaurant(); }
    Actor actor() { return get<SessionController>()->actor(); }
    void sync() { waitFor(get<SyncController>()->syncNow()); }

    Customer guest;
    Dish dish;

    // What the till owns is saved there and sent up by the first sync. The restaurant's own name,
    // phone and address are then changed in the cloud, and the second sync brings them down.
    void nameAll(const QString &age)
    {
        const bool isNew = age == "Naya";
        // Nine digits; a last one is added for each holder: 1 for the guest, 2 for the dairy, 3
        // for the restaurant. The old guest is 9111100001, the new one 9222200001.
        const QString number = isNew ? "922220000" : "911110000";
        guest = {.id = "GUEST", .name = age + " Mehta", .phone = number + '1', .address = age + " Gali", .location = LatLng{18.5, isNew ? 73.8 : 73.9}};
        change(saveCustomer, guest, 0);
        change(saveSupplier, Supplier{.id = "DAIRY", .name = age + " Dairy", .phone = number + '2'}, 0);
        change(saveAccount, MoneyAccount{.id = "BANK", .kind = AccountKind::Bank, .name = age + " Bank"}, 0);
        // Kept in the fixture because gobi() copies name and price from it. A line made before the
        // next nameAll() keeps the old name.
        dish = {.id = "GOBI", .name = age + " Gobi", .categoryId = {}, .stationId = "TAND", .price = 20000};
        change(saveDish, dish);
        change(saveStation, Station{"TAND", age + " Tandoor"}, false);
        // Ids stay TBT1, TBT2, TBT5 and TBT6; the names go from "Purana 1" to "Naya 1" and so on.
        for (const char *table : {"1", "2", "5", "6"})
            order(editTable, TableEdit{.id = "TBT" + QString(table), .name = age + ' ' + table, .sectionId = "HALL", .seats = 4});
        sync();
        demo.cloud.store.transaction([&](Tx &tx) {
            // The age serves as the patch's id, so the two calls send two different patches.
            cloud::changeSettings(tx, id, {{.id = age, .at = 1, .patch = {{"rp.ph", jsonText(number + '3')}, {"rp.ad", jsonText(age + " Road")}}}});
            tx.run("UPDATE restaurants SET name = ?, v = v + 1 WHERE id = ?", age + " Cafe", id);
        });
        sync();
    }
    BillLine gobi(const char *lineId) { return {.id = lineId, .dishId = dish.id, .name = dish.name, .price = dish.price}; }
    BillCustomer onBill() { return {guest.id, guest.name, guest.phone, guest.address}; }
    // The table as a waiter has it on screen, with the order the next command will act on.
    // std::get throws if the table has no running order, so call this after a KOT was sent to it.
    SeenTable at(const QString &table)
    {
        const TableStates tables = read([&](Tx &tx) { return runningTables(tx, id); });
        return {table, table, std::get<RunningTable>(tables.value(table)).order};
    }
    // Saves a bill to be paid later, with a KOT. The delivery is made in a callback because it
    // needs the saved bill, such as its time. The signed-in person is the rider, which puts it on
    // the rider's pages too.
    Bill deliver()
    {
        const Delivery details{.rider = actor(), .customerId = guest.id, .customerName = guest.name, .customerPhone = guest.phone, .address = guest.address, .pin = guest.location};
        const auto make = [details](const Bill &bill) { return Delivery::forBill(bill, details, {}, bill.createdAt); };
        return waitFor(get<BillingService>()->save(restaurant(), {}, {.lines = {gobi("1")}, .type = OrderType::Delivery, .customer = onBill()}, actor(), {.takesKot = true, .payLater = true, .delivery = make}));
    }

    // What has old names and what has new ones: "old: Gobi; new: 5, Tandoor". The restaurant's own is on every page.
    static std::string namesIn(const QString &text)
    {
        // Takes the word after Purana or Naya, but skips the Cafe. Old phone numbers count as
        // well, with or without a space after 91111; new ones are not looked for. "Purana Gobi,
        // Naya 5, 91111 00001" gives "old: 91111 00001, Gobi; new: 5".
        static const QRegularExpression name("(Purana|Naya) (?!Cafe)(\\w+)|91111 ?\\d+");
        QStringList old, now;
        for (auto found = name.globalMatch(text); found.hasNext();) {
            // A phone number leaves both groups empty, so it lands among the old names with its
            // whole text.
            const auto match = found.next();
            (match.captured(1) == "Naya" ? now : old) << (match.captured(2).isEmpty() ? match.captured() : match.captured(2));
        }
        // Sorted and without repeats, so neither the layout of a page nor how often it says a name
        // matters.
        for (QStringList *names : {&old, &now}) {
            names->removeDuplicates();
            names->sort();
        }
        return ("old: " + old.join(", ") + "; new: " + now.join(", ")).toStdString();
    }
    template <class Text>
    void expectNames(const QString &where, Text text, const std::string &expected)
    {
        // Pages fill in after they open, so the text is read again and again for up to 5 seconds.
        // On failure the message shows what is there by then.
        EXPECT_TRUE(QTest::qWaitFor([&] { return namesIn(text()) == expected; }, 5000)) << where.toStdString() << " has " << namesIn(text());
    }
    QString windowText()
    {
        QString text;
        QSet<const QObject *> seen;
        // Goes through both the QObject children and the visual children, since a Qt Quick item
        // can be in one tree and not in the other. The set of seen objects keeps an object found
        // in both from being read twice. A hidden item ends its branch, so pages that are not
        // showing do not count.
        const std::function<void(const QObject *)> read = [&](const QObject *object) {
            const auto *item = qobject_cast<const QQuickItem *>(object);
            if (!object || seen.contains(object) || (item && !item->isVisible()))
                return;
            seen << object;
            if (qobject_cast<const PageController *>(object))
                text += everythingOn(*object);
            // An object without a text property gives an empty string here.
            text += object->property("text").toString() + '\n';
            for (const QObject *child : object->children())
                read(child);
            for (const QQuickItem *child : item ? item->childItems() : QList<QQuickItem *>())
                read(child);
        };
        read(demo.till().window().contentItem());
        return text;
    }
    // Makes one page object from QML without showing it in the window. The result is null if the
    // QML cannot be created, which callers must check; otherwise the caller owns it.
    std::unique_ptr<QObject> open(const char *page, QVariantMap start)
    {
        QQmlComponent component(&demo.till().engine);
        component.setData(QByteArray("import Tillora.Pages\n") + page + " {}", {});
        start["restaurantId"] = id;
        return std::unique_ptr<QObject>(component.createWithInitialProperties(start));
    }
    // Reads the jobs from index after onwards, so slips printed earlier stay out. simplified()
    // turns line breaks into single spaces, which lets a name that wraps on the slip still match.
    // The newline between slips keeps words of two slips from forming a name.
    static QString textOf(const VirtualPrinter &printer, qsizetype after)
    {
        QString text;
        for (const QByteArray &job : printer.jobs().mid(after))
            for (const PrintedSlip &slip : printedSlips(job, 80))
                text += slip.text.simplified() + '\n';
        return text;
    }
};

}

TEST_F(OpenEvening, GoesOnUnderItsNewNames)
{
    demo.signIn();
    // Must come before the first KOT, so that there are printers to send it to.
    waitFor(get<PrinterStore>()->save(id, {{.id = "P1", .name = "Counter", .address = paper.address()},
                                           {.id = "P2", .name = "Kitchen", .role = PrinterRole::Kot, .address = kitchenPaper.address()}}));
    nameAll("Purana");
    for (const char *table : {"TBT1", "TBT2"})
        waitFor(get<BillingService>()->sendKot(restaurant(), table, {gobi("1")}, actor()));
    // This customer is put on the running order, not on a bill. That is why the table's page is
    // expected to show the new name later.
    order(changeCustomer, at("TBT1"), onBill(), actor());
    // Taken before billing and moving, because both need the order as it stood on table 2.
    const SeenTable seen = at("TBT2");
    const Bill printed = waitFor(get<BillingService>()->billTable(restaurant(), {}, seen, {.lines = seen.order.unbilledLines(), .customer = onBill()}, actor(), true, std::optional<Bill>(), std::optional<QString>()));
    // The bill was made at table 2 and its guests then sit at 5, so the printed bill is expected
    // to name table 5.
    order(moveGuests, Guests{"TBT2", seen.order.no, actor().id}, QString("TBT5"), actor());
    Cart cart{.type = OrderType::Takeaway, .customer = onBill()};
    cart.lines = {gobi("1")};
    waitFor(get<HeldCartsStore>()->put(HeldPlace::of(restaurant()), {.cart = cart}));
    const Bill onTheWay = deliver(), failed = deliver();
    // Both are picked up first; one then fails and the other stays on the way, so two open states
    // go through the renaming.
    for (const Bill &bill : {onTheWay, failed})
        order(deliveryStep, bill.id, DeliveryStatus::PickedUp, StepDetails());
    order(deliveryStep, failed.id, DeliveryStatus::Failed, StepDetails{.reason = "Wrong address"});
    // The booking stores the table's old name beside its id, and the bookings page must still say
    // 6 with its new one.
    order(saveBooking, BookingEdit{.name = "Gauri Joshi", .party = 2, .at = get<Clock>()->milliseconds() + 3'600'000, .table = std::pair("TBT6", "Purana 6")});
    const Purchase milk{.key = "PO", .createdAt = get<Clock>()->milliseconds(), .supplierId = "DAIRY", .supplierName = "Purana Dairy", .lines = {{.itemId = "MILK", .qty = 1, .unitCost = 6000, .name = "Milk", .unit = "l"}}};
    waitFor(changePurchases(demo.till().providers, id, saveOrder, Buyer{restaurant(), actor()}, std::optional<Purchase>(), milk, true));
    // Sends the evening up under its old names before anything is renamed.
    sync();
    nameAll("Naya");

    // The window opens only now, so whatever it shows was read after the renaming.
    demo.till().open();
    demo.till().window().resize(1440, 900);
    Person owner(demo.till(), "renamed");
    owner.sees("Home");
    auto *shell = demo.till().singleton("Tillora.Windows", "WinShellScope").property("controller").value<QObject *>();
    const std::map<QString, std::string> places{       // dishes are called as they were ordered, and a printed bill names its customer
        {"home", "old: ; new: 1, 5"},
        {"orders", "old: Gobi, Mehta; new: 1, 5, Gali"},
        {"tables", "old: ; new: 1, 2, 5, 6"},
        {"kitchen", "old: Gobi; new: 1, 5, Tandoor"},
        {"bookings", "old: ; new: 6"},
        {"reports", "old: Gobi; new: "},
        {"menu", "old: ; new: Gobi, Tandoor"},
        {"customers", "old: ; new: Mehta"},
        {"accounts", "old: ; new: Bank"},
    };
    for (const Destination &place : destinationsFor(restaurant())) {
        QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, place.id));
        const auto names = places.find(place.id);
        // A place that is not in the list must show neither old nor new names. A new destination
        // is therefore checked too, and needs an entry if it shows any.
        expectNames(place.id, [this] { return windowText(); }, names == places.end() ? "old: ; new: " : names->second);
    }
    // The same guest is old on a bill's page, which keeps the name it was made out to, and new on
    // the delivery pages, where the rider needs today's name and address. For the delivery bill
    // even its own page has the new address.
    const std::tuple<const char *, QVariantMap, const char *> pages[] = {
        {"TableController", {{"tableId", "TBT1"}}, "old: Gobi; new: 1, Mehta"},
        {"TableController", {{"tableId", "TBT5"}}, "old: Gobi; new: 5, Mehta"},
        {"BillController", {{"billId", printed.id}}, "old: Gobi, Mehta; new: 5"},
        {"BillController", {{"billId", onTheWay.id}}, "old: Gobi, Mehta; new: Gali"},
        {"DeliveriesController", {}, "old: Gobi; new: Gali, Mehta"},
        {"RiderController", {}, "old: Gobi; new: Gali, Mehta"},
        {"RiderDeliveryController", {{"deliveryId", onTheWay.id}}, "old: Gobi; new: Gali, Mehta"},
        {"PurchasesController", {{"view", "orders"}}, "old: ; new: Dairy"},
        {"PurchaseController", {{"purchaseKey", "PO"}}, "old: ; new: Dairy"},
        {"HomeBoard", {}, "old: ; new: 5"},
    };
    for (const auto &[page, start, names] : pages) {
        const auto opened = open(page, start);
        // Stops the test here, since the next line reads from the object.
        ASSERT_TRUE(opened) << page;
        expectNames(page, [&] { return everythingOn(*opened); }, names);
    }
    QMetaObject::invokeMethod(shell, "go", Q_ARG(QString, "counter"));
    owner.click("Saved carts…");
    // A saved cart is not a bill yet: its dish stays as it was picked, but its customer goes by
    // the new name.
    expectNames("Saved carts", [this] { return windowText(); }, "old: Gobi; new: Mehta");

    // Slips have already been printed during the evening, so the counts mark where the reprints
    // begin.
    const qsizetype bills = paper.jobs().size(), kots = kitchenPaper.jobs().size();
    for (const Bill &bill : {printed, onTheWay, failed}) {
        EXPECT_TRUE(waitFor(get<PrintActions>()->printBill(restaurant(), bill, nullptr, PrintActions::Reprint)));
        const auto page = open("BillController", {{"billId", bill.id}});
        // The page loads its bill by itself. Its KOTs can be asked for once the bill's number
        // shows that it is there.
        ASSERT_TRUE(QTest::qWaitFor([&] { return page->property("number") == bill.number; }, 3000));
        QMetaObject::invokeMethod(page.get(), "printKots");
    }
    // Three bills give one job each on either printer.
    owner.until([&] { return paper.jobs().size() == bills + 3 && kitchenPaper.jobs().size() == kots + 3; }, "all is on paper");
    EXPECT_EQ(namesIn(textOf(paper, bills)), "old: Gobi, Mehta; new: 5");
    // Kitchen slips follow the same rule as bills: the table by its name of now, the customer by
    // the name on the bill.
    EXPECT_EQ(namesIn(textOf(kitchenPaper, kots)), "old: Mehta; new: 5");
}
