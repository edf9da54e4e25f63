// An evening at the tables, from the free floor to the last payment.
#include "cloud/store/changed_docs.h"
#include "cloud/store/guests.h"
#include "cloud/store/people.h"
#include "core/errors/errors.h"
#include "features/auth/session_controller.h"
#include "features/billing/billing_settings.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_actions.h"
#include "features/selling/billing_service.h"
#include "features/selling/guest_order_desk.h"
#include "features/selling/typed_kots.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "journeys/sales.h"
#include <QGuiApplication>
#include <QUuid>

namespace {

// Lets a colleague, Om, act through the services while the cashier works at the screen. Both use
// the same till, so the tests can change a table between two clicks of the cashier.
struct Tables : Sales {
    RunOrder at(const QString &table)
    {
        const TableStates tables = read([&](Tx &tx) { return runningTables(tx, restaurantId); });
        const auto state = tables.value("TB" + table);
        // A table that isn't running gives an empty order, whose number is 0. The tests rely on
        // this to see that a table is free.
        return std::holds_alternative<RunningTable>(state) ? std::get<RunningTable>(state).order : RunOrder();
    }
    void order(const char *table, const char *dish, int qty = 1)         // these four: as a colleague does
    {
        const Actor om{"U9", "Om"};
        // Every call sends a KOT of its own. The dish serves as its own id, each piece costs ₹100,
        // and the line gets a fresh id so that repeated orders stay apart.
        waitFor(get<BillingService>()->sendKot(restaurant(), "TB" + QString(table), {{.id = QUuid::createUuid().toString(), .dishId = dish, .name = dish, .qty = double(qty), .price = 10000}}, om));
    }
    void change(const char *table, JsonObject operation)
    {
        // The command names the order that runs at the table at this moment, so it is meant for
        // these guests and not for whoever sits there next.
        operation["ro"] = at(table).no;
        waitFor(get<OrdersRepository>()->tableCommand(restaurantId, "TB" + QString(table), operation, {"U9", "Om"}));
    }
    void keepForLater(const char *table, const char *dish)
    {
        // Puts the dish aside at the table without a KOT: it shows up in `held`, and the kitchen
        // hears nothing.
        waitFor(get<BillingService>()->hold(restaurant(), {.tableId = "TB" + QString(table), .lines = {{.id = QUuid::createUuid().toString(), .dishId = dish, .name = dish, .price = 10000}}}, {"U9", "Om"}));
    }
    void printBill(const char *table)
    {
        // Bills whatever is unbilled right now. There are no payments, so the bill is printed and
        // stays unpaid until somebody settles it.
        const SeenTable seen{"TB" + QString(table), table, at(table)};
        waitFor(get<BillingService>()->billTable(restaurant(), {}, seen, {.lines = seen.order.unbilledLines()}, {"U9", "Om"}, true));
    }
    void guestOrders(const char *id, const char *table, const QString &dishId)
    {
        // The till must know the running order first, because the guest's order names it. At a
        // free table there is none, and the guests are left out. The second sync brings the
        // guest's order to the till.
        waitFor(get<OrdersRepository>()->sync(restaurantId));
        const Guests guests{"TB" + QString(table), at(table).no, at(table).by.id};
        const QrOrder order{.id = id, .tableId = guests.table, .at = QDateTime::currentSecsSinceEpoch(), .name = id,
                            .lines = {{.id = "L1", .dishId = dishId, .name = "Papad", .price = 4000}}, .guests = guests.order ? std::optional(guests) : std::nullopt};
        demo.cloud.store.transaction([&](Tx &tx) { cloud::addGuestOrder(tx, restaurantId, order); });
        waitFor(get<OrdersRepository>()->sync(restaurantId));
    }
    void waits(const QString &table, qsizetype kots)
    {
        // Reads the table again at each try, as the KOT may still be on its way when the screen
        // has moved on.
        cashier.until([&] { return at(table).kots.size() == kots; }, "the table has its KOTs");
    }
};

}

TEST_F(Tables, GuestsOrderMoveSplitAndPay)
{
    allow({"bill", "bill.cancel", "kot.edit", "floor", "customers"});
    cashier.click("Tables");
    cashier.click("Table T3");               // free: its first KOT
    cashier.sees("New KOT · T3");
    add("Masala Chai");
    add("Masala Chai");
    add("Veg Pulao");
    cashier.press("Return");                 // the size
    sendKot();
    cashier.sees("KOT #1 sent · T3");
    waits("T3", 1);
    for (const QString &slip : kotSlips(2))  // one for each station
        EXPECT_TRUE(slip.contains("KOT #1")) << qPrintable(slip);

    cashier.click("Table T3");
    cashier.sees("Table T3");
    cashier.click("Mark served");            // by a slip of the finger
    cashier.sees("Masala Chai, Served. Change kitchen stage");
    // Puts the chai back to New, which the next click expects in its name.
    cashier.click("Undo");
    cashier.click("Masala Chai, New. Change kitchen stage");
    cashier.click("Ready");
    cashier.sees("Masala Chai, Ready. Change kitchen stage");
    cashier.click("Move");
    cashier.click("T5, 4 seats");
    cashier.sees("Moved to T5");
    cashier.sees("Table T5");
    const QString corrected = kotSlips(3).last();            // the chai is ready: whoever brings it sees where they sit
    // Just the chai is on the corrected slip, not the pulao, which isn't ready yet.
    EXPECT_TRUE(corrected.contains("CHANGED") && corrected.contains("Table T5, was T3") && corrected.contains("Items: 1")) << qPrintable(corrected);
    EXPECT_EQ(at("T3").no, 0);

    cashier.click("Split bill");
    // Picks one of the two chais; the other one and the pulao stay on the table for the second
    // bill.
    cashier.click("More Masala Chai");
    cashier.press("Return");
    cashier.sees("Split bill · T5");
    payExactly();
    cashier.until([&] { return at("T5").parts.size() == 1; }, "the part is paid");
    cashier.click("Table T5");
    cashier.sees("1 of 2 on a split bill");
    cashier.click("Bill");
    cashier.sees("Bill · T5");
    // The bill is the second one, as the paid part took SR-001. The table stays occupied until it
    // is settled.
    cashier.press("F8");                     // printed, to be paid later
    cashier.until([&] { return at("T5").printed.has_value(); }, "the bill is printed");
    cashier.sees("Bill SR-002 · ₹263 · payment pending");
    cashier.click("Settle");
    cashier.click("Exact");
    cashier.press("Return");
    cashier.until([&] { return at("T5").no == 0; }, "the table is free");
    // One bill for the part and one for the rest; printing first and settling later adds no third.
    EXPECT_EQ(bills().size(), 2);
}

TEST_F(Tables, AWrongBillIsCancelledWhileItsGuestsEatOn)
{
    allow({"bill", "bill.cancel"});
    waitFor(get<BillingService>()->sendKot(restaurant(), "TBT1", {{.id = "L1", .dishId = "D1", .name = "Masala Chai", .price = 4000}}, {"U9", "Om"}));
    // Billed and printed, but not paid, so the bill can still be cancelled from the orders.
    waitFor(get<BillingService>()->billTable(restaurant(), {}, {"TBT1", "T1", at("T1")}, {.lines = at("T1").unbilledLines()}, {"U9", "Om"}, true));
    cashier.click("Orders");
    cashier.click("Cancel bill");
    cashier.click("Wrong order");
    cashier.press("Return");
    cashier.sees("SR-001 cancelled. Its dishes are due at T1 again.");
    // Only the bill was wrong. The dishes stay ordered, so there is nothing to tell the kitchen.
    EXPECT_FALSE(cashier.find("Tell the kitchen?"));
    cashier.click("Tables");
    // The counts show that the table went back from printed to running when its bill was
    // cancelled.
    cashier.click("Bill printed · 0");
    cashier.click("Running · 1");
    cashier.click("Table T1");
    cashier.sees("Bill SR-001 was cancelled. Bill again to make it anew.");
}

// Its guests go to another till with it, while somebody here is asked why.
TEST_F(Tables, ABillThatWasPaidMeanwhileIsNotCancelled)
{
    allow({"bill", "bill.cancel"});
    order("T1", "Naan");
    printBill("T1");
    cashier.click("Orders");
    cashier.click("Cancel bill");
    cashier.click("Wrong order");
    const Bill printed = bills().front();
    // The colleague takes the money after the cashier has given a reason but before Return
    // confirms it. The bill is no longer the one on the screen, so the cancellation has to stop
    // and leave it paid.
    waitFor(get<BillingService>()->settle(restaurant(), printed, {.payments = {{"cash", printed.total}}}, {"U9", "Om"}));
    cashier.press("Return");
    cashier.sees("This bill was changed meanwhile. Look at it again before you cancel it.");
    EXPECT_EQ(bills().front().status, BillStatus::Paid);
}

// The KOT is in the kitchen when a guest mentions it, and then others join them.
TEST_F(Tables, ANutAllergyReachesTheCookInTime)
{
    for (const char *table : {"TBT1", "TBT2"})
        waitFor(get<BillingService>()->sendKot(restaurant(), table, {{.id = "L1", .dishId = "D1", .name = "Masala Chai", .price = 4000}}, {"U9", "Om"}));
    const auto note = [this](const char *table, const char *text) {
        cashier.click(QStringLiteral("Table ") + table);
        cashier.click("More");
        cashier.click("Add order note");
        cashier.type(text);
        cashier.press("Return");
        // Waits for the order itself to carry the note, so the merge below finds both notes in
        // place.
        cashier.until([&] { return at(table).note == QString(text); }, "the table has its note");
    };
    cashier.click("Tables");
    note("T1", "Nut allergy");
    // The KOTs above were sent through the service and left no slip at this till, so the first
    // slip here is the correction.
    const QString slip = kotSlips(1)[0];
    EXPECT_TRUE(slip.contains("CHANGED") && slip.contains("Nut allergy")) << qPrintable(slip);
    note("T2", "No onion");
    cashier.click("Merge");
    cashier.click("T1, Running");
    cashier.click("Merge 1 table");
    cashier.sees("Tables merged");
    // T2 takes T1 in, so its own note comes first and the allergy is added to it. Losing either
    // one would leave the cook uninformed.
    cashier.until([&] { return at("T2").note == u"No onion · Nut allergy"; }, "both notes stay");
}

// Their food would be carried to a table where others may sit by then.
TEST_F(Tables, GuestsWhoJoinedOthersAreFoundOnceTheirTableIsFree)
{
    cashier.click("Tables");
    cashier.click("Table T2");
    add("chai");
    sendKot();
    EXPECT_TRUE(kotSlips(1)[0].contains("T2"));
    waits("T2", 1);
    order("T1", "Tea");
    // T2's guests join T1, and their KOT #1 goes over to the order of T1.
    change("T1", {{"op", "merge"}, {"with", {"TBT2"}}});
    cashier.click("Table T1");
    cashier.click("More");
    cashier.click("Unmerge a table");
    cashier.click("T2");
    cashier.sees("T2 is free again; its KOTs stay on this order");
    // Splitting the tables again leaves that KOT at T1, so the kitchen needs a slip that takes T2
    // off it.
    const QString corrected = kotSlips(2).last();
    EXPECT_TRUE(corrected.contains("CHANGED") && corrected.contains("Table T1, was T1 + T2") && corrected.contains("KOT #1")) << qPrintable(corrected);
}

// Who calls may have ordered nothing yet.
TEST_F(Tables, APressOnATableAnswersItsCall)
{
    // The call is put straight into the server's store, without an order at the table, and has to
    // reach the screen from there.
    demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, restaurantId, "call", "TBT1", JsonObject{{"at", QDateTime::currentSecsSinceEpoch()}}); });
    cashier.click("Tables");
    cashier.sees("Waiter called · T1");
    cashier.click("Table T1");
    cashier.sees("New KOT · T1");
    cashier.click("Back");
    cashier.sees("Table T1");
    // Opening the table was enough to answer the call, although the cashier went back without
    // ordering.
    cashier.seesNo("Waiter called · T1");
}

TEST_F(Tables, AnEnterThatBouncesSendsNoHalfOrder)
{
    cashier.click("Tables");
    cashier.click("Table T1");
    add("gobi");
    waitFor(pause(150));
    // The second Return of a bouncing key comes when the dish is already in the cart and the
    // search is empty again. It must not send the KOT with the gobi alone.
    cashier.hurry("Return");
    add("chai");
    sendKot();
    waits("T1", 1);
    // One KOT with both dishes shows that nothing was sent early.
    EXPECT_EQ(at("T1").kots.first().lines.size(), 2);
}

TEST_F(Tables, ASecondClickIsNotForTheNextRow)
{
    const auto savedFor = [this](const char *dish) {
        add(dish);
        cashier.click("Save for later");
        cashier.sees("Saved for later · T1");
    };
    cashier.click("Tables");
    cashier.click("Table T1");
    // At a free table the menu opens at once. From the second time on the table has something
    // saved, so the loop has to go through "New KOT".
    savedFor("chai");
    for (const char *dish : {"gobi", "papad", "coffee"}) {
        cashier.click("Table T1");
        cashier.click("New KOT");
        savedFor(dish);
    }
    cashier.click("Table T1");
    cashier.sees("Discard");
    ASSERT_EQ(at("T1").held.size(), 4);
    // Once the first click has removed a row, the next one moves up under the pointer. The second
    // click, 300 ms later, must not hit it: 4 become 3, and after the same trial with sending, 2.
    cashier.doubleClick("Discard", 300);
    // Leaves time for a wrong second removal to arrive before the rows are counted.
    waitFor(pause(100));
    EXPECT_EQ(at("T1").held.size(), 3);
    cashier.doubleClick("Send to kitchen", 300);
    waits("T1", 1);
    waitFor(pause(100));
    EXPECT_EQ(at("T1").held.size(), 2);

    demo.cloud.store.transaction([&](Tx &tx) {
        // Three orders wait in one list, so that after a rejection another one takes its place
        // under the pointer. Two must remain.
        for (const char *guest : {"Priya", "Neha", "Om"})
            cloud::storeBoardDoc(tx, restaurantId, "qr", guest, {{"t", "TBT2"}, {"at", QDateTime::currentSecsSinceEpoch()}, {"n", guest}, {"i", *parseJson(R"([["L1","D1","Masala Chai",2,4000,5,0,0]])")}});
    });
    waitFor(get<OrdersRepository>()->sync(restaurantId));
    cashier.click("Tables");
    cashier.click("Review");
    cashier.doubleClick("Reject", 300);
    waitFor(pause(100));
    cashier.sees("QR orders · 2");
}

TEST_F(Tables, WhatNoLongerAppliesIsSaid)
{
    cashier.click("Tables");
    cashier.click("Table T1");
    add("Masala Chai");
    sendKot();
    waits("T1", 1);
    cashier.click("Table T1");
    cashier.sees("Table T1");
    // The number is kept from before, because the colleague's command below needs the order that
    // the dialog was opened for.
    const RunOrder order = at("T1");
    // T1 is running and T5 is free. The first order has to show at the open table, the second has
    // to warn in the list of free tables.
    for (const char *table : {"TBT1", "TBT5"}) {
        const JsonObject chai{{"t", table}, {"at", QDateTime::currentSecsSinceEpoch()}, {"i", *parseJson(R"([["L1","D1","Masala Chai",2,4000,5,0,0]])")}};
        demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, restaurantId, "qr", table, chai); });
    }
    waitFor(get<OrdersRepository>()->sync(restaurantId));
    cashier.sees("1 item · 1 KOT · QR order · click an item to change its kitchen stage");
    cashier.click("Move");                   // somebody else bills the table while this one looks for a free one
    cashier.sees("Move to a free table");
    cashier.sees("T5, QR order");            // others have just sat down there
    waitFor(get<OrdersRepository>()->tableCommand(restaurantId, "TBT1", {{"op", "close"}, {"ro", order.no}}, {"U9", "Om"}));
    cashier.click("T2, 2 seats");
    cashier.sees("This table was billed, cancelled or moved on another device. Open it again from Tables.");
    // The refused move must not leave a half-made order at the table that was picked.
    EXPECT_EQ(at("T2").no, 0);
}

TEST_F(Tables, WhatOthersHavePaidIsNotSplitOffAgain)
{
    cashier.click("Tables");
    cashier.click("Table T1");
    add("Masala Chai");
    add("Masala Chai");
    sendKot();
    waits("T1", 1);
    cashier.click("Table T1");
    cashier.click("Split bill");
    cashier.click("More Masala Chai");
    // Both chais are picked now, while the colleague below bills one of them.
    cashier.click("More Masala Chai");
    const SeenTable seen{"TBT1", "T1", at("T1")};       // on another device, while this one picks
    QList<BillLine> tea = seen.order.unbilledLines();
    tea.first().qty = 1;
    // Worked out with the restaurant's own rounding, so that the cash covers the part exactly.
    const qint64 total = computeTotals(tea, {}, BillingSettings::of(restaurant()).rounding).total;
    waitFor(get<BillingService>()->partBill(restaurant(), {}, seen, {.lines = tea, .payments = {{"cash", total}}}, {"U9", "Om"}));
    cashier.press("Return");
    cashier.sees("Some of these items were billed or cancelled on another device. Pick them again.");
    // Of two chais picked only one is still due. The whole choice is turned down rather than
    // billed in part, which leaves just the colleague's bill.
    EXPECT_EQ(bills().size(), 1);
}

TEST_F(Tables, AGuestsOrderIsCookedOnceWhenTwoTillsAcceptIt)
{
    const auto by = jsonText(get<SessionController>()->actor().id);      // the same person at both
    // The author of the KOT is left blank in the text and filled in below with the id of whoever
    // is signed in here. Only the till differs then, and the name can't tell the two apart.
    const JsonObject running{{"o", 100}, {"by", {by, "Asha"}}, {"k", *parseJson(R"([[1,100,["",""],[["L1","D1","Masala Chai",2,4000,5,0,1]],"",2]])")}};
    demo.cloud.store.transaction([&](Tx &tx) {
        JsonObject order = running;
        order["k"].as_array()[0].as_array()[2] = {by, "Asha"};
        cloud::storeBoardDoc(tx, restaurantId, "run", "TBT2", order);
    });
    const QrOrder order{.id = "Q1", .tableId = "TBT2", .lines = {{.id = "L1", .dishId = "D1", .name = "Masala Chai", .qty = 2, .price = 4000}}};
    // The till hasn't heard of the other KOT and tries to accept the order. The refusal must not
    // leave a slip waiting for the printer.
    EXPECT_THROW(waitFor(get<GuestOrderDesk>()->accept(restaurant(), order, nullptr)), ValidationException);
    const auto tables = tablesProvider(demo.till().providers, restaurantId);
    cashier.until([&] { return tables->valueOr({}).contains("TBT2"); }, "the other till's KOT is here");
    // Slips come out in order, so these two serve as a marker: a slip of the refused order would
    // stand before the second of them, and there would be more than two.
    for (const qint64 next : {2, 3})         // what else there is to print comes before the second of them
        waitFor(get<PrintActions>()->printKot(restaurant(), {.no = next, .lines = order.lines}, nullptr));
    EXPECT_EQ(kotSlips(2).size(), 2);
}

TEST_F(Tables, AGuestsOrderReachesTheKitchenOnceWhenTheProgramEndsBeforeTheAnswer)
{
    const JsonObject order{{"t", "TBT2"}, {"at", QDateTime::currentSecsSinceEpoch()}, {"n", "Priya"}, {"i", *parseJson(R"([["L1","D1","Masala Chai",2,4000,5,0,0]])")}};
    demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, restaurantId, "qr", "Q1", order); });
    // Without live updates the till can't learn by that way what became of its request.
    get<OrdersRepository>()->stopLive();
    // The request gets through and its answer is lost, so accepting fails here although the server
    // has done it.
    demo.cloud.services.faults.add("*", {.dropReply = true}, cloud::Faults::always);
    EXPECT_THROW(waitFor(get<GuestOrderDesk>()->accept(restaurant(), *QrOrder::fromJson("Q1", order), nullptr)), ValidationException);
    demo.restart();
    // Cleared after the restart but before the till opens, so the new start can find out what the
    // server has accepted and print the slip that is owed.
    demo.cloud.services.faults.clear();
    open();
    EXPECT_TRUE(kotSlips(1).first().contains("Priya"));
    demo.restart();
    open();
    // Another KOT as a marker: if the second restart had printed Priya's slip again, there would
    // be three slips instead of two.
    waitFor(get<PrintActions>()->printKot(restaurant(), {.no = 9, .lines = {{.id = "L2", .dishId = "D1", .name = "Samosa"}}}, nullptr));
    EXPECT_EQ(kotSlips(2).size(), 2);
}

TEST_F(Tables, AGuestsOrderReachesTheKitchen)
{
    const JsonObject order{{"t", "TBT2"}, {"at", QDateTime::currentSecsSinceEpoch()}, {"n", "Priya"}, {"ph", "9845012345"},
                           {"i", *parseJson(R"([["L1","D1","Masala Chai",2,4000,5,0,0]])")}, {"nt", "less sugar"}};
    demo.cloud.store.transaction([&](Tx &tx) { cloud::storeBoardDoc(tx, restaurantId, "qr", "Q1", order); });
    waitFor(get<OrdersRepository>()->sync(restaurantId));
    cashier.click("Tables");
    cashier.sees("1 QR order waiting");
    cashier.click("Review");
    cashier.sees("Priya · 98450 12345");
    cashier.click("Accept");
    cashier.sees("KOT #1 · T2");
    waits("T2", 1);
    // The guest's own words have to reach the cook, not just the dishes.
    EXPECT_TRUE(kotSlips(1).first().contains("less sugar"));
    cashier.seesNo("1 QR order waiting");
}

TEST_F(Tables, TheFloorIsLaidOut)
{
    allow({"bill", "floor"});
    cashier.click("Tables");
    cashier.click("Sections and tables");
    cashier.click("Add section");
    cashier.click("Rooftop");
    cashier.press("Return");
    cashier.sees("Section Rooftop added");
    cashier.click("Section options: Rooftop");
    cashier.click("Add tables here");
    cashier.fill("Prefix", "R");
    cashier.fill("How many", "2");
    cashier.press("Return");
    cashier.sees("2 tables added");
    const Floor floor = read([&](Tx &tx) { return floorNow(tx, restaurantId); });
    // The new section comes last in the order of the floor, and both tables must be in it.
    EXPECT_EQ(floor.tablesIn(floor.sortedSections().last().id).size(), 2);
}

TEST_F(Tables, WhoDidNotComeIsOfferedNoTable)
{
    cashier.click("Bookings");
    cashier.click("Tomorrow");
    cashier.click("New booking");
    cashier.type("Ramesh");
    cashier.click("Book");
    cashier.click("Ramesh, 2, …");
    cashier.click("No-show");
    cashier.sees("Marked as no-show");
    cashier.click("Ramesh, 2, …");
    cashier.sees("Edit");
    // The booking can still be edited, but cancelling no longer makes sense for guests who are
    // marked as missing.
    cashier.seesNo("Cancel booking");
}

TEST_F(Tables, ACallerIsWrittenDownWithoutTheMouse)
{
    cashier.click("Bookings");
    cashier.click("Tomorrow");
    cashier.click("New booking");
    cashier.type("Ramesh");
    cashier.press("Tab");
    // Two Tabs lead from the name, past one field, to the number of guests.
    cashier.press("Tab");
    cashier.type("5");                       // in place of the 2 that stands there
    cashier.click("Book");
    cashier.sees("Ramesh · 5");

    cashier.click("New booking");
    cashier.type("Sunita");
    // The right is withdrawn while the form is open, so the refusal comes only when the booking is
    // sent. The form stays with what was typed until it is cancelled.
    allow({"kds"});                          // the account refuses bookings of theirs from now on
    cashier.click("Book");
    cashier.sees("You do not have permission to take bookings. Ask the owner.");
    cashier.click("Cancel");
    cashier.seesNo("New booking");
    // 2 is the number a new booking starts with, so this is how a booking left behind by mistake
    // would read.
    cashier.seesNo("Sunita · 2");
}

TEST_F(Tables, AnEmptyWaitlistSaysSo)
{
    cashier.click("Bookings");
    cashier.click("Waitlist…");
    cashier.sees("No one is waiting");
    cashier.click("Add to waitlist");
    cashier.type("Sunita");
    cashier.click("Add");
    cashier.click("Sunita · 2");
    // Whoever leaves is taken off the list, and the empty list says so again.
    cashier.click("Left without a table");
    cashier.sees("No one is waiting");
}

TEST_F(Tables, WhatIsOrderedWhileGuestsPayIsStillDue)
{
    allow({"bill"});
    for (const char *table : {"T1", "T2"})
        order(table, "Tea");
    printBill("T1");
    cashier.click("Tables");
    cashier.click("Table T1");
    cashier.click("Settle");
    cashier.sees("Exact");
    // The payment is open for the tea alone. The papad becomes KOT #3, after one KOT for each
    // table, and must neither join the bill nor vanish when the table is settled.
    order("T1", "Papad");
    cashier.click("Exact");
    cashier.press("Return");
    cashier.sees("SR-001 settled · T1 still has KOT #3, ₹100");

    cashier.click("Table T2");
    cashier.click("Bill");
    cashier.sees("Bill · T2");
    // T2 has no printed bill: here the bill is made and paid in one go, and the later KOT #4 must
    // survive that as well.
    cashier.click("Settle");
    cashier.sees("Exact");
    order("T2", "Papad");
    cashier.click("Exact");
    cashier.press("Return");
    cashier.sees("Saved SR-002 · T2 still has KOT #4, ₹100");
}

// The manager comes over to approve it, and a waiter brings another order meanwhile.
TEST_F(Tables, AnOrderIsCancelledOnlyAsItWasSeen)
{
    allow({"bill", "bill.cancel"});
    for (const char *table : {"T4", "T3"}) {
        order(table, "Naan");
        cashier.click("Tables");
        cashier.click(QStringLiteral("Table ") + table);
        cashier.click("More");
        cashier.click("Cancel order");
        cashier.sees("Keep order");
        // Compared as text, since two pointers to equal letters need not be equal. A new KOT and
        // something saved for later both count as more than the cashier has seen.
        if (table == QString("T4"))
            order("T4", "Paneer");
        else
            keepForLater("T3", "Gobi");
        cashier.click("Cancel order");
        cashier.sees(QStringLiteral("More was ordered at ") + table + " meanwhile. Look at the order again before you cancel it.");
    }
    // Nothing was cancelled: T4 keeps both KOTs, and T3 keeps what was put aside.
    EXPECT_EQ(at("T4").kots.size(), 2);
    EXPECT_EQ(at("T3").held.size(), 1);
}

TEST_F(Tables, WhatIsSavedForLaterIsNotSettledAwayInSilence)
{
    allow({"bill"});
    order("T1", "Tea");
    printBill("T1");
    keepForLater("T1", "Gobi");
    cashier.click("Tables");
    cashier.click("Table T1");
    cashier.click("Settle");
    cashier.sees("Items saved for later");
    // Going back leaves bill and gobi as they are. The way through the orders has to ask the same
    // question.
    cashier.click("Go back");
    cashier.click("Orders");
    cashier.click("Take payment · ₹100");
    cashier.click("Settle anyway");
    cashier.sees("Exact");
    // Put aside after the cashier agreed to lose the gobi. That answer doesn't cover the papad, so
    // it has to outlast the payment.
    keepForLater("T1", "Papad");
    cashier.click("Exact");
    cashier.press("Return");
    cashier.until([&] { return !at("T1").printed; }, "the bill is paid");
    ASSERT_EQ(at("T1").held.size(), 1);
    EXPECT_EQ(at("T1").held.first().lines.first().name, "Papad");
}

TEST_F(Tables, ADishThatHasRunOutIsNotOrderedOn)
{
    add("Gobi 65");
    QString id;
    // The dish runs out when it is already in the cart. Its id is taken along for the guest's
    // order below.
    changeDish("Gobi 65", [&](Dish &dish) { dish.active = false; id = dish.id; });
    cashier.sees("Out of stock");
    cashier.click("One more");
    cashier.sees("Gobi 65 is out of stock");
    guestOrders("Priya", "T2", id);
    cashier.click("Tables");
    cashier.click("Review");
    // The order calls the dish Papad but carries the id of Gobi 65, so it is the id that decides
    // what has run out.
    cashier.sees("1 × Papad · Out of stock");
}

TEST_F(Tables, AGuestsOrderGoesWhereTheyAreNow)
{
    order("T1", "Tea");
    guestOrders("Priya", "T1", "D1");
    // The guest ordered at T1, and the order names the guests there. It has to follow them to T4
    // instead of opening T1 anew.
    change("T1", {{"op", "move"}, {"to", "TBT4"}});
    cashier.click("Tables");
    cashier.click("Review");
    cashier.sees("Table T4");
    cashier.click("Accept");
    waits("T4", 2);
    cashier.seesNo("No QR orders waiting");     // the dialog stands until the kitchen has the order
    EXPECT_EQ(at("T1").no, 0);
    guestOrders("Neha", "T4", "D1");
    // Now these guests are gone. Accepting would seat their dishes at an empty table, so the order
    // can just be rejected.
    change("T4", {{"op", "close"}});
    cashier.click("Review");
    cashier.sees("Table T4 · its guests have left");
    cashier.click("Accept");
    cashier.sees("The guests who ordered this have left. Reject it.");
    EXPECT_EQ(at("T4").no, 0);
}

TEST_F(Tables, WhoeverMovesGuestsTooLateReadsWhereTheyAre)
{
    order("T1", "Tea");
    cashier.click("Tables");
    cashier.click("Table T1");
    // No news comes in and no request goes out, so the till shows the move before the server has
    // agreed to it.
    get<OrdersRepository>()->stopLive();
    demo.cloud.services.faults.add("*", {.cut = true}, cloud::Faults::always);
    cashier.click("Move");
    cashier.click("T2, 2 seats");
    cashier.sees("Moved to T2");
    demo.cloud.store.transaction([&](Tx &tx) {
        // Meanwhile the server seats other guests at T2. When the sync brings the move there, it
        // has to be refused.
        const JsonObject others{{"o", 100}, {"by", {"U8", "Asha"}}, {"k", *parseJson(R"([[1,100,["U8","Asha"],[["L1","D1","Masala Chai",2,4000,5,0,1]],"",2]])")}};
        cloud::storeBoardDoc(tx, restaurantId, "run", "TBT2", others);
    });
    demo.cloud.services.faults.clear();
    waitFor(get<OrdersRepository>()->sync(restaurantId));
    cashier.sees("T2 was taken meanwhile. The guests are still at T1.");
    cashier.sees("Table T1");
    // Going back to T1 is told as a failure, not announced as another move.
    EXPECT_FALSE(cashier.find("Moved to T1"));
}

TEST_F(Tables, AKotFollowsGuestsWhoAreMerged)
{
    for (const char *table : {"T1", "T2"})
        order(table, "Tea");
    cashier.click("Tables");
    cashier.click("Table T1");
    cashier.click("New KOT");
    add("chai");
    // T1 joins T2 while its next KOT is still being written. The KOT has to land at T2, as the
    // third one after one for each table.
    change("T2", {{"op", "merge"}, {"with", {"TBT1"}}});
    sendKot();
    cashier.sees("KOT #3 sent · T2…");
    waits("T2", 3);
}

TEST(TouchTables, ACallerIsWrittenDown)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person captain(demo.till(), "touch-bookings");
    captain.tap("Tables");
    captain.tap("Bookings and waitlist");
    captain.tap("New booking");
    captain.type("Ramesh");
    captain.tap("Guests");
    // The 5 takes the place of the number that stands there, as the entry below shows.
    captain.type("5");
    captain.tap("When");
    // The day is found by its name in English, so the date is written in that language whatever
    // the computer uses.
    captain.tap(QLocale(QLocale::English).toString(QDate::currentDate().addDays(1), "d MMMM yyyy"));
    captain.tap("Set");
    captain.tap("Book");
    captain.sees("Ramesh, 5, …");                // the list has turned to the day
}

TEST(TouchTables, AKotIsChangedAndTheKitchenHearsOnlyThat)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person captain(demo.till(), "touch-tables");
    captain.tap("Tables");
    captain.tap("Table T3");
    captain.tap("Gobi 65, ₹210");
    captain.tap("Gobi 65, ₹210");
    // Two pieces are one line in the cart: 2 × 210 = 420, and 441 with 5% on top.
    captain.tap("Cart, 1 item, ₹441");
    captain.tap("Send KOT");
    captain.tap("Save without printing");    // there is no printer in this kitchen, and nobody is asked again
    captain.sees("No printer here. Tell the kitchen: KOT #1.");
    EXPECT_FALSE(captain.find("KOT #1 sent · T3"));
    captain.tap("Table T3");
    captain.tap("Edit KOT #1");
    captain.tap("More Gobi 65");
    captain.sees("+1 extra · was 2");
    captain.tap("Less Gobi 65");
    // From 3 down to 1. The change is told against the 2 that the kitchen knows, so one is
    // cancelled, and the extra one that came and went isn't mentioned.
    captain.tap("Less Gobi 65");
    captain.sees("1 cancelled · was 2");
    captain.press("Return");
    captain.sees("No printer here. Tell the kitchen: KOT #1 without 1 Gobi 65.");
    captain.sees("1 item");
    captain.tap("Bill");                     // shows what is charged, and no menu
    captain.tap("Add items");
    // Leaves the menu that "Add items" opened and returns to the bill, where "Settle" is.
    captain.press("Back");
    captain.tap("Settle");
    captain.tap("Exact");
    captain.press("Return");
    captain.sees("Seat guests and run dine-in bills");
}

// A look into another app, in which the phone ends this one.
TEST(TouchTables, WhatWasTypedForATableIsThereAgain)
{
    DemoTill demo;
    demo.signIn();
    demo.till().openTouch({390, 844});
    Person captain(demo.till(), "touch-typed");
    captain.tap("Tables");
    captain.tap("Table T4");
    captain.tap("Gobi 65, ₹210");
    captain.sees("Cart, 1 item, ₹221");
    // Tells the till by hand what the system reports when another app comes to the front. The
    // pause gives it time to save before the restart ends it.
    emit qGuiApp->applicationStateChanged(Qt::ApplicationInactive);
    waitFor(pause(200));
    demo.restart();
    demo.till().openTouch({390, 844});
    captain.tap("Tables");
    captain.tap("Table T4");
    // The dish is back as something put aside, with an offer to send it. The restart alone must
    // not order anything.
    captain.sees("Saved for later");
    captain.sees("Send to kitchen");
}

// Both have it open: one dish is taken off once, and "6 in all" is never said of 4.
TEST(TouchTables, AKotThatAColleagueHasChangedIsLookedAtAgain)
{
    DemoTill demo;
    demo.signIn();
    Providers &providers = demo.till().providers;
    const Restaurant restaurant = providers.get<SessionController>()->whoIsSignedIn()->activeRestaurant();
    waitFor(providers.get<BillingService>()->sendKot(restaurant, "TBT3", {{.id = "L1", .dishId = "D1", .name = "Naan", .qty = 5, .price = 4000}}, {"U9", "Om"}));
    // Reads the line anew at each call, since its number changes while the captain's page still
    // shows the old one.
    const auto naans = [&] {
        const TableStates tables = waitFor(providers.get<AppDatabase>()->read([&](Tx &tx) { return runningTables(tx, restaurant.id); }));
        return std::get<RunningTable>(tables["TBT3"]).order.unbilledLines().first();
    };
    demo.till().openTouch({390, 844});
    Person captain(demo.till(), "touch-naans");
    captain.tap("Tables");
    captain.tap("Table T3");
    int left = 5;
    // Taking one off and adding one both start from a number that is out of date when they are
    // saved.
    for (const char *step : {"Less Naan", "More Naan"}) {
        captain.tap("Edit KOT #1");
        captain.tap(step);
        JsonArray items;
        // An entry holds the id of a line and how many of it are taken off, here one naan.
        items.push_back({jsonText(naans().id), 1});
        waitFor(providers.get<OrdersRepository>()->tableCommand(restaurant.id, "TBT3", {{"op", "rm"}, {"items", items}}, {"U9", "Om"}));
        captain.press("Return");
        captain.sees("This KOT was changed meanwhile. Look at it again.");
        // Goes from 5 to 4 and then to 3: the colleague's change counts in each round and the
        // captain's never does.
        EXPECT_EQ(naans().qty, --left) << step;
        // Waits until the message has gone, or the next round could take the old one for its own.
        captain.seesNo("This KOT was changed meanwhile. Look at it again.");
    }
}
