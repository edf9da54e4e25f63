// Two tills of one restaurant work on one thing while one of them is offline: a saved cart, a bill, the note of a table. Nothing of it is
// lost, and nobody pays twice without being told.
#include "cloud/store/audit.h"
#include "cloud/store/changed_docs.h"
#include "cloud/two_tills.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/loyalty/loyalty_board.h"
#include "features/orders/orders_sync.h"
#include "features/orders/server_docs.h"
#include "features/printing/printed_kots.h"
#include "features/selling/held_carts.h"
#include "features/selling/typed_kots.h"
#include "features/tables/table_commands.h"

namespace {

// Adds what these tests play with: one saved cart that both tills know, single exchanges with the
// account, and enough foreign news to make catching up long. A test usually lets both agree, cuts
// the tablet's wire, lets both work, and brings them together in meet.
struct TwoAtWork : TwoTills {
    const HeldPlace everywhere{.restaurantId = cafeId, .shared = true};

    void SetUp() override
    {
        TwoTills::SetUp();
        pass(1000);
    }
    template <class F>
    auto at(BillingTill &till, F work)
    {
        // The clock goes on by a second before the work, so that two pieces of work done through
        // here don't share a moment. Looking at a cart with held comes through here as well, and
        // so takes time too.
        pass(1000);
        return till.device.run([&](Tx &tx) { return work(tx); });
    }
    std::optional<HeldCart> held(BillingTill &till)
    {
        const QList<HeldCart> carts = at(till, [&](Tx &tx) { return heldCarts(tx, everywhere); });
        return carts.isEmpty() ? std::nullopt : std::optional(carts.first());
    }
    // The one cart that both know, changed or sent to the kitchen.
    void put(BillingTill &till, const Cart &cart)
    {
        // The id and what the kitchen has are carried over from the cart this till holds, so that
        // a change of its lines doesn't forget what was cooked. With no cart yet it starts one
        // called "cart", the id that send uses too.
        const HeldCart before = held(till).value_or(HeldCart{.id = "cart"});
        at(till, [&](Tx &tx) { putHeldCart(tx, everywhere, {.id = before.id, .cart = cart, .kitchen = before.kitchen}); });
    }
    void send(BillingTill &till, const Cart &cart)
    {
        at(till, [&](Tx &tx) { sendHeldCart(tx, everywhere, {.id = "cart", .cart = cart}); });
    }
    Bill bill(BillingTill &till)
    {
        const HeldCart cart = held(till).value();
        BillContent content = paid(cart.cart.lines);
        content.heldCartId = cart.id;
        pass(1000);
        // The cart is removed along with the saving of its bill, and is handed over as this till
        // saw it. What the other till has added unseen can so stay: in MoreSentThereAndBilledHere
        // the tablet bills two teas, and the counter's coffee is left.
        const auto end = [&](Tx &tx, const Bill &) { removeHeldCart(tx, everywhere, cart.id, cart); };
        return till.save(content, {.alongside = end});
    }
    // One of the many that a sync may take.
    void exchange(BillingTill &till, const OrdersPortion &portion = {.asksFirst = true}, bool isAnswerLost = false)
    {
        // A sync taken apart: the device builds a request, the account answers it, the device
        // stores the answer. With isAnswerLost the last step is left out, so the account has the
        // changes while the device still takes them for unsent.
        const OrdersExchange exchange = at(till, [&](Tx &tx) { return nextOrdersExchange(tx, cafeId, portion); });
        const JsonObject reply = waitFor(till.device.get<ApiClient>()->post(restaurantPath(cafeId, "/orders/sync"), exchange.request));
        if (!isAnswerLost)
            at(till, [&](Tx &tx) { return storeOrdersReply(tx, cafeId, exchange, reply); });
    }
    // More than one answer has room for.
    void othersGoOnForAnHour()
    {
        // These go straight into the server's store, as documents that neither till has made. The
        // clock doesn't move here: it is their number, 300, that makes the next syncs long.
        server.store.transaction([](Tx &tx) {
            for (int i = 0; i < 300; ++i)
                cloud::storeBoardDoc(tx, cafeId, "bk", QString::number(i), {{"at", 1}});
        });
    }
    // Gives the lines of the cart, and after a bar what the kitchen has, as in "1 Coffee, 2 Tea |
    // 2 Tea". Both lists are sorted as text, so the order in which a till holds its lines doesn't
    // matter. Quantities aren't added up: two lines of coffee show as two. No cart gives an empty
    // string.
    static std::string linesOf(const std::optional<HeldCart> &held)
    {
        QStringList lines, cooked;
        for (const BillLine &line : held ? held->cart.lines : QList<BillLine>())
            lines << QString::number(line.qty) + ' ' + line.name;
        for (const BillLine &line : held ? held->kitchen : QList<BillLine>())
            cooked << QString::number(line.qty) + ' ' + line.name;
        lines.sort();
        cooked.sort();
        return (lines.join(", ") + (cooked.isEmpty() ? "" : " | " + cooked.join(", "))).toStdString();
    }
    // The counter was never cut off: it is up to date when the tablet comes back.
    void meet()
    {
        // The counter syncs before the tablet's wire is whole again. So the account has the
        // counter's work first and the tablet's comes on top of it, whichever was done earlier.
        ASSERT_TRUE(counter.trySync());
        tablet.wire.set(Wire::Whole);
        (void)tablet.trySync();
        expectAgreement();
        EXPECT_EQ(linesOf(held(counter)), linesOf(held(tablet)));
    }
};

Cart with(Cart cart, const BillLine &line) { return cart.add(line); }

// What linesOf has to give on both tills in the end is in left, and what they complain of is in
// told, nothing by default. The two steps are plain function pointers, so their lambdas can't
// capture and get the fixture as an argument.
struct Case {
    const char *name;
    bool isCooked;                               // the kitchen has the two teas before
    void (*there)(TwoAtWork &);                 // at the counter, which is online
    void (*here)(TwoAtWork &);                  // at the tablet, which isn't
    const char *left, *told = "";
};
// GoogleTest finds this by the type of its argument and prints the name of a case instead of its
// bytes.
void PrintTo(const Case &one, std::ostream *out) { *out << one.name; }

// For a till that holds a cart: the optional is read without a check.
Cart cartAt(TwoAtWork &work, BillingTill &till) { return work.held(till)->cart; }

// Each case starts from two teas that both tills know. In BothSaveMore the counter adds one and
// the tablet four, and both additions count: 2 + 1 + 4 = 7. In BothSendAllOfIt both send the same
// two teas, which stay two. In BothSendMore the new lines of 3 and of 1 coffee stay apart.
const Case cases[] = {
    {"BothBillIt", false, [](TwoAtWork &w) { w.bill(w.counter); }, [](TwoAtWork &w) { w.bill(w.tablet); }, "",
     "One saved cart has two bills, INV-001 and INV-B/001. Cancel one in Orders."},
    {"BothBillWhatIsCooked", true, [](TwoAtWork &w) { w.bill(w.counter); }, [](TwoAtWork &w) { w.bill(w.tablet); }, "",
     "One saved cart has two bills, INV-001 and INV-B/001. Cancel one in Orders."},
    {"BilledThereAndMoreSentHere", true, [](TwoAtWork &w) { w.bill(w.counter); }, [](TwoAtWork &w) { w.send(w.tablet, with(cartAt(w, w.tablet), coffee())); },
     "1 Coffee | 1 Coffee"},
    {"MoreSentThereAndBilledHere", true, [](TwoAtWork &w) { w.send(w.counter, with(cartAt(w, w.counter), coffee())); }, [](TwoAtWork &w) { w.bill(w.tablet); },
     "1 Coffee | 1 Coffee"},
    {"BothSendMore", true, [](TwoAtWork &w) { w.send(w.counter, with(cartAt(w, w.counter), coffee(3))); },
     [](TwoAtWork &w) { w.send(w.tablet, with(cartAt(w, w.tablet), coffee())); }, "1 Coffee, 2 Tea, 3 Coffee | 1 Coffee, 2 Tea, 3 Coffee"},
    {"BothSendAllOfIt", false, [](TwoAtWork &w) { w.send(w.counter, with(cartAt(w, w.counter), coffee(3))); },
     [](TwoAtWork &w) { w.send(w.tablet, cartAt(w, w.tablet)); }, "2 Tea, 3 Coffee | 2 Tea, 3 Coffee"},
    {"BothSaveMore", false, [](TwoAtWork &w) { w.put(w.counter, with(cartAt(w, w.counter), tea(1))); },
     [](TwoAtWork &w) { w.put(w.tablet, with(cartAt(w, w.tablet), tea(4)).setNote("window")); }, "7 Tea"},
    {"BilledThereAndNotedHere", false, [](TwoAtWork &w) { w.bill(w.counter); }, [](TwoAtWork &w) { w.put(w.tablet, cartAt(w, w.tablet).setNote("ring twice")); }, "",
     "A saved cart was billed or deleted on another device. What was changed on it here is undone."},
    {"DeletedThereAndUnchangedHere", false, [](TwoAtWork &w) { w.at(w.counter, [&](Tx &tx) { removeHeldCart(tx, w.everywhere, "cart"); }); },
     [](TwoAtWork &w) { w.put(w.tablet, cartAt(w, w.tablet)); }, ""},
};

// The bool says who acts first, not who syncs first: the tablet is cut off until meet, so the
// counter's work reaches the account before the tablet's either way.
struct OneCart : TwoAtWork, ::testing::WithParamInterface<std::tuple<Case, bool>> {};

}

// Nine cases in two orders make 18 tests, with names such as BothSaveMoreHereFirst. GoogleTest
// wants each name once, and made of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(TwoAtWork, OneCart, ::testing::Combine(::testing::ValuesIn(cases), ::testing::Bool()), [](const auto &info) {
    return std::get<0>(info.param).name + std::string(std::get<1>(info.param) ? "ThereFirst" : "HereFirst");
});

TEST_P(OneCart, HasWhatBothMadeOfIt)
{
    const auto &[one, isThereFirst] = GetParam();
    // The lines are set by hand and not through add, so the number for the next line has to be
    // given along: 2, after one line.
    if (one.isCooked)
        send(counter, {.lines = {tea(2)}, .nextLineNo = 2});
    else
        put(counter, {.lines = {tea(2)}, .nextLineNo = 2});
    // Both have to know the cart before the wire is cut. What they do then are two changes of one
    // thing, and not two carts that have nothing in common.
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    (isThereFirst ? one.there : one.here)(*this);
    (isThereFirst ? one.here : one.there)(*this);
    meet();
    EXPECT_EQ(linesOf(held(tablet)), one.left);
    EXPECT_EQ(complaints(), one.told);
}

// The Wi-Fi dropped out, and what the tablet had sent was on its way all the time.
TEST_F(TwoAtWork, ACartThatArrivesLateUndoesNothing)
{
    put(counter, {.lines = {tea(2)}, .nextLineNo = 2});
    expectAgreement();
    put(tablet, with(cartAt(*this, tablet), coffee()));
    // The request is built here, with the coffee in it, but is posted after the counter has
    // changed the cart and synced.
    const OrdersExchange late = at(tablet, [](Tx &tx) { return nextOrdersExchange(tx, cafeId, {}); });
    put(counter, with(cartAt(*this, counter), tea(1)));
    ASSERT_TRUE(counter.trySync());
    const JsonObject reply = waitFor(tablet.device.get<ApiClient>()->post(restaurantPath(cafeId, "/orders/sync"), late.request));
    const OrdersOutcome outcome = at(tablet, [&](Tx &tx) { return storeOrdersReply(tx, cafeId, late, reply); });
    // The late request starts from two teas, while the account has three by now. The exchange must
    // not count as complete, so that the tablet sends its coffee again on top of the third tea.
    // Were it taken as it is, the cart would be back at two teas.
    EXPECT_FALSE(outcome.isComplete) << "the tablet sends it again at once";
    expectAgreement();
    EXPECT_EQ(linesOf(held(counter)), "1 Coffee, 3 Tea");
}

TEST_F(TwoAtWork, ALostAnswerAndALongOutageKeepNothingBack)
{
    counter.sendKot("T1", {tea(1)});
    expectAgreement();
    counter.wire.set(Wire::LosesReplies);        // the line breaks as the account takes this bill
    const Bill sold = counter.save(paid({tea(1)}));
    (void)counter.trySync();
    counter.wire.set(Wire::Cut);
    othersGoOnForAnHour();
    const SeenTable table = counter.seen("T1").value();
    waitFor(counter.billing->billTable(counter.restaurant, counter.menu, table, paid(table.order.unbilledLines()), asha, false));
    counter.wire.set(Wire::Whole);
    (void)counter.trySync();                     // one that began before may still fail
    // One sync has to get everything through: the bill that the account took without the counter
    // hearing of it, the bill of T1 made while the wire was cut, and the 300 documents that came
    // in between.
    ASSERT_TRUE(counter.trySync());
    EXPECT_EQ(counter.device.run(&pendingChangeCount), 0);
    expectAgreement();
    EXPECT_EQ(tablet.bill(sold.id)->total, 1500);
}

// Nobody may send what it has taken off the bill, and its battery is empty.
TEST_F(TwoAtWork, ABillThatWaitsForAnotherDeviceHoldsUpNothingElse)
{
    const Bill bill = counter.save({.lines = {tea(2), coffee()}}, {.payLater = true});
    put(counter, {.lines = {tea(1)}, .nextLineNo = 2});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    // The edit starts from the bill as that till has it at this moment, so what it was told before
    // is part of it.
    const auto edit = [&](BillingTill &till, double qty) { waitFor(till.billing->edit(till.restaurant, till.menu, till.bill(bill.id).value(), paid({tea(qty)}), asha)); };
    edit(tablet, 2);
    Offered told;
    // This is what the tablet would tell over the local network, while told keeps track of what it
    // has offered. The counter learns of the tablet's edit this way, though the account hasn't
    // heard of it.
    const std::vector<LanItem> news = tablet.news(told);
    at(counter, [&](Tx &tx) { takeOrderItems(tx, cafeId, news); });
    pass(1000);
    // This edit builds on the tablet's, which the account doesn't have, and so it has to wait
    // until the tablet is back. It is the one order that is still pending further down.
    edit(counter, 3);
    at(counter, [](Tx &tx) { setOrdersSeq(tx, cafeId, 0); });         // as after any refusal
    ASSERT_TRUE(counter.trySync());
    othersGoOnForAnHour();
    put(counter, {.lines = {tea(7)}, .nextLineNo = 2});
    // The cart and this new bill have nothing to do with the edit that waits. They have to get
    // past it, and past 300 documents to fetch, in one sync.
    const Bill next = counter.save(paid({tea(1)}));
    ASSERT_TRUE(counter.trySync());
    EXPECT_EQ(at(counter, [](Tx &tx) { return pendingCountOf(tx, cafeId, "order"); }), 1) << "the bill, which waits";
    // Looks into the server's own store, since a till's copy would prove nothing about what was
    // sent.
    const auto inAccount = [this](const char *kind, const QString &id) { return server.store.transaction([&](Tx &tx) { return getDoc(tx, cafeId, kind, id); }); };
    EXPECT_TRUE(inAccount("order", next.id));
    EXPECT_EQ(linesOf(HeldCart::fromJson(parseJsonObject(inAccount("hold", "cart")->data))), "7 Tea");
    tablet.wire.set(Wire::Whole);                // it is charged again
    (void)tablet.trySync();
    expectAgreement();
}

// What is in an answer already isn't laid over it again.
TEST_F(TwoAtWork, WhoHasMuchToCatchUpWithSeesNothingTwice)
{
    put(counter, {.lines = {tea(2)}, .nextLineNo = 2});
    expectAgreement();
    put(tablet, with(cartAt(*this, tablet), coffee()));
    at(tablet, [this](Tx &tx) { adjustPoints(tx, cafeId, tablet.restaurant, "asha", 50, {}); });
    Offered told;
    // The counter hears of the coffee and the points from the tablet itself, before the account
    // tells it of them.
    counter.hear(tablet.news(told));
    // The account takes both changes, but the tablet doesn't learn that. Now each till has them
    // laid over its copy, and they are also in what the account will send.
    exchange(tablet, {}, true);
    othersGoOnForAnHour();
    for (int i = 0; i < 3; ++i)
        for (BillingTill *till : {&counter, &tablet}) {
            // Looked at after each exchange and not just at the end, since the news comes in
            // several answers. A change laid over twice might show only for a while, as another
            // coffee or as 100 points.
            exchange(*till);
            EXPECT_EQ(linesOf(held(*till)), "1 Coffee, 2 Tea") << i;
            EXPECT_EQ(at(*till, [](Tx &tx) { return loyaltyNow(tx, cafeId).value("asha").points; }), 50) << i;
        }
}

// It may have had three coffees, which somebody has paid.
TEST_F(TwoAtWork, AnEditThatAnotherDeviceHasOvertakenIsGivenUpWithASentence)
{
    const Bill sold = counter.save(paid({tea(2)}));
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    const auto edit = [&](BillingTill &till, BillContent content) {
        pass(2000);
        return waitFor(till.billing->edit(till.restaurant, till.menu, till.bill(sold.id).value(), content, asha));
    };
    BillContent named = paid({tea(2)});
    named.customer = BillCustomer{"asha", "Asha"};
    edit(tablet, named);
    edit(tablet, paid({tea(9)}));
    // With tea at 1500 and coffee at 2000, the counter's edit comes to 2 × 1500 + 3 × 2000 = 9000.
    // The 13500 that the tablet took for nine teas must not show in the cash.
    edit(counter, paid({tea(2), coffee(3)}));
    meet();
    for (BillingTill *till : {&counter, &tablet}) {
        EXPECT_EQ(till->bill(sold.id)->total, 9000);
        EXPECT_EQ(till->balance("cash"), 9000);
    }
    const QString told = "Bill INV-001 was edited on another device. What was changed here is undone.";
    // One sentence for each of the tablet's two edits: the second was made on top of the first and
    // falls with it.
    EXPECT_EQ(tablet.refused, (QStringList{told, told}));
    EXPECT_EQ(counter.refused, QStringList());

    edit(tablet, paid({tea(1)}));                // each knows of the other's
    meet();
    edit(counter, paid({tea(3)}));
    expectAgreement();
    tablet.wire.set(Wire::LosesReplies);
    // The tablet hears no answer and sends this edit again. It must be known as the same one and
    // not be taken for somebody else's: the bill comes to 4 × 1500 = 6000, and no third complaint
    // is added to the two from before.
    edit(tablet, paid({tea(4)}));
    (void)tablet.trySync();                      // the account has it, and the tablet doesn't know
    meet();
    EXPECT_EQ(counter.bill(sold.id)->total, 6000);
    EXPECT_EQ(complaints(), (told + "; " + told).toStdString());
}

TEST_F(TwoAtWork, TwoNotesOfOneTableBothStay)
{
    const auto note = [&](BillingTill &till, const char *text) {
        pass(1000);
        const RunOrder order = till.seen("T1")->order;
        // The note as this till has it goes along with the new text. From the two it can be told
        // what was added and what was taken away.
        waitFor(till.orders->change(cafeId, changeNote, Guests{"T1", order.no, order.by.id}, order.note.value_or(""), text, asha));
    };
    const auto noteAt = [](BillingTill &till) { return till.seen("T1")->order.note.value_or("").toStdString(); };
    counter.sendKot("T1", {tea(1)});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    note(counter, "Nut allergy");
    // The tablet doesn't know the counter's note, so from its side this goes from nothing to "No
    // onion" and has to be added to what is there. Once it has both, the same command with "Nut
    // allergy" alone takes the other half away.
    note(tablet, "No onion");
    meet();
    EXPECT_EQ(noteAt(counter), "Nut allergy · No onion");
    EXPECT_EQ(noteAt(tablet), "Nut allergy · No onion");
    note(tablet, "Nut allergy");                 // whoever has read both may take one away
    expectAgreement();
    EXPECT_EQ(noteAt(counter), "Nut allergy");
    EXPECT_EQ(complaints(), "");
}

namespace {

// Adds commands for tables. Each carries the table as its till sees it at that moment, which may
// be long out of date at a tablet that is cut off.
struct AtTables : TwoAtWork {
    template <class Command, class... Details>
    void change(BillingTill &till, const QString &table, Command command, Details... details)
    {
        waitFor(till.orders->change(cafeId, command, till.seen(table).value(), details..., till.actor));
        pass(1000);
    }
    Bill pay(BillingTill &till, const QString &table)
    {
        const SeenTable seen = till.seen(table).value();
        return waitFor(till.billing->billTable(till.restaurant, till.menu, seen, paid(seen.order.unbilledLines()), asha, false));
    }
    Bill payFirst(BillingTill &till, const QString &table)
    {
        // Bills the first unbilled line alone, so that the rest of the order is still due at the
        // table.
        const SeenTable seen = till.seen(table).value();
        return waitFor(till.billing->partBill(till.restaurant, till.menu, seen, paid(seen.order.unbilledLines().first(1)), asha));
    }
    // The tickets are made from what this till knows itself, so a tablet without a line goes on
    // showing tables that the counter has emptied.
    QList<KitchenTicket> display(BillingTill &till) { return at(till, [&](Tx &tx) { return ticketsNow(tx, till.desk(), till.menu); }); }
};

}

// Else it would cook them again once it has heard of that.
TEST_F(AtTables, WhatTheKitchenHasReadyStaysSoWhereverItsGuestsWent)
{
    // Seven tables with one KOT each, for the ways in which guests can leave: moved, joined to
    // others, paid, and moved or joined and then paid.
    for (const char *table : {"T1", "T3", "T4", "T5", "T7", "T9", "T10"}) {
        counter.sendKot(table, {tea()});
        pass(1000);
    }
    expectAgreement();
    tablet.wire.set(Wire::Cut);                  // the kitchen's
    change(counter, "T1", moveGuests, QString("T2"));
    change(counter, "T4", mergeTables, QStringList{"T3"});
    pay(counter, "T5");
    change(counter, "T7", moveGuests, QString("T8"));
    pay(counter, "T8");
    change(counter, "T10", mergeTables, QStringList{"T9"});
    pay(counter, "T10");
    // The tablet still has the seven tickets at their old tables. What it marks here goes by the
    // table, order and KOT number that it knows, though the counter has changed where these guests
    // are.
    for (const KitchenTicket &ticket : display(tablet)) {
        at(tablet, [&](Tx &tx) { return markTicketReady(tx, cafeId, ticket, asha); });
        at(tablet, [&](Tx &tx) { return tellTables(tx, cafeId, {{ticket.tableId, ticket.order, ticket.kotNo}}, asha); });
    }
    meet();
    // Seven again, as no ticket may get lost on the way or come back as a second one under its new
    // table.
    EXPECT_EQ(display(counter).size(), 7);
    for (const KitchenTicket &ticket : display(counter))
        EXPECT_TRUE(ticket.isReady()) << ticket.label.toStdString();
    EXPECT_EQ(counter.seen("T2")->order.printedKots.size(), 1);
    // T4's own KOT, and the one that came with the guests of T3.
    EXPECT_EQ(counter.seen("T4")->order.printedKots.size(), 2);
    EXPECT_EQ(complaints(), "");
}

TEST_F(AtTables, KitchenAndBarEachFinishTheirDishesOfOneBill)
{
    counter.save({.lines = {tea(), coffee(1)}, .type = OrderType::Takeaway, .payments = paid({tea(), coffee()}).payments});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    for (const auto &[till, place] : {std::pair(&counter, 0), {&tablet, 1}}) {
        const KitchenTicket ticket = display(*till)[0];
        at(*till, [&](Tx &tx) { return moveKitchenLines(tx, cafeId, ticket, {ticket.lines[place].id}, LineStatus::Queued, LineStatus::Ready, asha); });
    }
    meet();
    EXPECT_TRUE(display(counter)[0].isReady());
}

TEST_F(AtTables, WhatIsSaidOfGuestsGoesWithThem)
{
    for (const char *table : {"T1", "T3", "T5", "T7", "T8", "T10"}) {
        counter.sendKot(table, {tea(), coffee()});
        pass(1000);
    }
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    // The counter seats the guests of five tables elsewhere. The tablet doesn't know and goes on
    // at the old tables: two notes, a cancelled order, a customer, and a dish taken off. Each of
    // these has to arrive where the guests are now.
    change(counter, "T1", moveGuests, QString("T2"));
    change(counter, "T3", moveGuests, QString("T4"));
    change(counter, "T5", moveGuests, QString("T6"));
    change(counter, "T8", mergeTables, QStringList{"T7"});
    change(counter, "T10", moveGuests, QString("T11"));
    change(tablet, "T1", changeNote, QString(), QString("Nut allergy"));
    change(tablet, "T3", cancelTable, std::optional<QString>());
    change(tablet, "T5", changeCustomer, std::optional(BillCustomer{"asha", "Asha"}));
    change(tablet, "T7", changeNote, QString(), QString("No onion"));
    const BillLine off = tablet.seen("T10")->order.unbilledLines()[0];
    change(tablet, "T10", cancelItems, QList{KotLines{off.kotNo, {off}}}, std::optional<QString>());
    meet();
    EXPECT_EQ(counter.seen("T2")->order.note, "Nut allergy");
    EXPECT_FALSE(counter.seen("T4"));
    EXPECT_EQ(counter.seen("T6")->order.customer->name, "Asha");
    EXPECT_EQ(counter.seen("T8")->order.note, "No onion");
    // Tea and coffee came over from T10, and the tablet took the first of them off, so one dish is
    // left.
    EXPECT_EQ(counter.seen("T11")->order.itemCount(), 1);
    EXPECT_EQ(complaints(), "");

    tablet.wire.set(Wire::Cut);                  // who was cancelled there sits with others by now
    change(counter, "T2", mergeTables, QStringList{"T6"});
    // T2 and T6 have two dishes each, four once they are joined. The tablet means to cancel the
    // two of T6; carried out at T2, that would take the others' dishes as well. So it is refused
    // as a whole, and the four stay.
    change(tablet, "T6", cancelTable, std::optional<QString>());
    meet();
    EXPECT_EQ(counter.seen("T2")->order.itemCount(), 4);
    EXPECT_EQ(complaints(), "More was ordered at T2 meanwhile. Look at the order again before you cancel it.");
}

// The account still has those who sat there before.
TEST_F(AtTables, WhatNewGuestsDontWantIsTakenOffTheirOrder)
{
    const auto takeOff = [&](const BillLine &line) { change(tablet, "T1", cancelItems, QList{KotLines{line.kotNo, {line}}}, std::optional<QString>()); };
    counter.sendKot("T1", {tea()});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    takeOff(tablet.seen("T1")->order.unbilledLines()[0]);
    tablet.sendKot("T1", {tea(), coffee()});
    pass(1000);
    // The first guests' tea was taken off before, which left them with nothing, and the second KOT
    // is for new guests who have a tea as well. This has to hit the new tea and not the old one
    // again. Of three dishes two are gone, and the coffee is left.
    takeOff(tablet.seen("T1")->order.unbilledLines()[0]);
    meet();
    EXPECT_EQ(counter.seen("T1")->order.itemCount(), 1);
    EXPECT_EQ(complaints(), "");
}

TEST_F(AtTables, WhatAColleagueSavedForLaterStaysThoughTheOthersHavePaid)
{
    counter.sendKot("T1", {tea()});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    waitFor(counter.billing->hold(counter.restaurant, {.tableId = "T1", .lines = {coffee(2)}, .note = "with milk"}, asha));
    pass(1000);
    // The tablet knows of the tea alone, so its bill says nothing of the coffee that was saved at
    // the counter.
    pay(tablet, "T1");
    meet();
    // An empty table is put in place of one that is gone, so that the test fails at the count
    // below and not by an exception. That count has to stop the test, as the first entry is read
    // next.
    const RunOrder left = counter.seen("T1").value_or(SeenTable()).order;
    ASSERT_EQ(left.held.size(), 1);
    EXPECT_EQ(std::pair(left.held[0].lines[0].qty, left.held[0].note), std::pair(2.0, std::optional(QString("with milk"))));
    EXPECT_EQ(complaints(), "More was ordered at T1 meanwhile: 2 × Coffee is still due there.");
}

TEST_F(AtTables, ADishThatFriendsHavePaidAtTwoTillsIsTold)
{
    for (const char *table : {"T1", "T2", "T3", "T4"}) {
        counter.sendKot(table, {tea(2), coffee()});
        pass(1000);
    }
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    // At T1 both tills take the money for the teas. At T2 the counter takes it for the teas and
    // the tablet for everything, and at T4 it is the other way round. T3 is paid at the tablet
    // alone, so nobody complains of it.
    for (const char *table : {"T1", "T2"})
        payFirst(counter, table);
    pay(counter, "T4");
    payFirst(tablet, "T1");
    pay(tablet, "T2");
    pay(tablet, "T3");
    payFirst(tablet, "T4");
    meet();
    // The numbers follow from the order of paying: T4 is the counter's third bill and the tablet's
    // fourth. The coffee isn't named, as it is on no more than one bill at each table.
    EXPECT_EQ(complaints(), "Table T4 has paid 2 × Tea twice, on bills INV-003 and INV-B/004. Take it off one of them in Orders.; "
                            "Table T1 has paid 2 × Tea twice, on bills INV-001 and INV-B/001. Take it off one of them in Orders.; "
                            "Table T2 has paid 2 × Tea twice, on bills INV-002 and INV-B/002. Take it off one of them in Orders.");
}

// The kitchen was told to stop the coffee.
TEST_F(AtTables, WhatIsTakenOffAPrintedBillStaysOff)
{
    // The bill that was printed last is passed along as the one shown, so that printing again
    // changes it and doesn't make a second one. At the first print there is none.
    const auto print = [&](BillingTill &till, const QList<BillLine> &lines) {
        const SeenTable seen = till.seen("T1").value();
        const auto shown = seen.order.printed ? till.bill(seen.order.printed->billId) : std::nullopt;
        return waitFor(till.billing->billTable(till.restaurant, till.menu, seen, {.lines = lines}, asha, true, shown));
    };
    counter.sendKot("T1", {tea(), coffee()});
    const QList<BillLine> all = counter.seen("T1")->order.unbilledLines();
    const Bill bill = print(counter, all);
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    print(counter, all.first(1));
    pass(1000);
    tablet.sendKot("T1", {tea(5)});
    // The tablet goes by the first print, so its bill has the coffee again, and the five new teas.
    // The counter has dropped the coffee by now, and its version with one line has to hold.
    print(tablet, linesToBill(tablet.seen("T1")->order, bill));
    meet();
    EXPECT_EQ(counter.bill(bill.id)->lines.size(), 1);
    EXPECT_TRUE(counter.seen("T1")->order.kotsAfterPrint()) << "the teas are still to be billed";
    EXPECT_EQ(complaints(), "Bill INV-001 was changed on another device. What was changed here is undone.");
}

// Both tills have sent a KOT with the same number, and one has taken the money for its own.
TEST_F(AtTables, WhatWasAddedElsewhereToAPaidBillWaitsAtItsTable)
{
    const auto bill = [&](BillingTill &till, bool isPaid) {
        const SeenTable seen = till.seen("T1").value();
        const auto shown = seen.order.printed ? till.bill(seen.order.printed->billId) : std::nullopt;
        const QList<BillLine> lines = linesToBill(seen.order, shown);
        return waitFor(till.billing->billTable(till.restaurant, till.menu, seen, isPaid ? paid(lines) : BillContent{.lines = lines}, asha, !isPaid, shown));
    };
    counter.sendKot("T1", {tea()});
    bill(counter, false);
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    // The test is about two KOTs that share a number, so it ends here if they don't. Their lines
    // must not be taken for each other's.
    ASSERT_EQ(counter.sendKot("T1", {tea(5)}), tablet.sendKot("T1", {coffee()}));
    bill(counter, false);
    pass(1000);
    // The tablet takes the money for the first tea and its own coffee. It knows nothing of the
    // five teas that the counter has put on the bill.
    bill(tablet, true);
    meet();
    const RunOrder left = counter.seen("T1").value().order;
    EXPECT_TRUE(left.canSettle());
    // The counter's last print had six teas. One of them is paid on the tablet's bill, so five are
    // left to settle: 7500.
    EXPECT_EQ(left.printed->total, totalOf({tea(5)}));
}

TEST_F(AtTables, TwoPrintedBillsOfOneTableAreTold)
{
    counter.sendKot("T1", {tea()});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    // Each till prints this table for the first time and knows of no other bill. So one tea gets
    // two bills, and the complaint has to name both.
    for (BillingTill *till : {&counter, &tablet}) {
        const SeenTable seen = till->seen("T1").value();
        waitFor(till->billing->billTable(till->restaurant, till->menu, seen, {.lines = seen.order.unbilledLines()}, asha, true));
    }
    meet();
    EXPECT_EQ(complaints(), "Table T1 has two bills, INV-001 and INV-B/001. Cancel one in Orders.");
}

// All on one device that has no signal: the account still has them where they sat before.
TEST_F(TwoAtWork, WhoeverMovesGuestsAndOrdersMoreForThemHasItAtTheirTable)
{
    const auto pay = [](BillingTill &till, const char *table) {
        const SeenTable seen = till.seen(table).value();
        waitFor(till.billing->billTable(till.restaurant, till.menu, seen, paid(seen.order.unbilledLines()), till.actor, false));
    };
    for (const char *table : {"T1", "T3", "T5", "T6", "T8", "T10", "T11"}) {
        counter.sendKot(table, {tea(1)});
        pass(1000);
    }
    pay(counter, "T6");
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    const auto change = [&](const char *table, JsonObject operation) {
        // The order's number says which guests are meant. The table's name alone wouldn't do, as
        // others may sit there by the time the account hears of it.
        operation["ro"] = tablet.seen(table)->order.no;
        waitFor(tablet.orders->tableCommand(cafeId, table, operation, asha));
        pass(1000);
    };
    change("T1", {{"op", "move"}, {"to", "T2"}});
    change("T3", {{"op", "merge"}, {"with", {"T5"}}});
    for (const char *table : {"T2", "T3"})
        tablet.sendKot(table, {coffee(1)});
    // The tea from T1 and the coffee ordered at T2 go on to T4, which makes 2 there. The five
    // coffees sent to T2 right after are for new guests and stay.
    change("T2", {{"op", "move"}, {"to", "T4"}});
    tablet.sendKot("T2", {coffee(5)});           // others sit there now
    tablet.sendKot("T6", {tea(1)});              // nobody has heard of these
    change("T6", {{"op", "move"}, {"to", "T7"}});
    tablet.sendKot("T7", {coffee(3)});
    // This frees T10 for the guests of T11. The account has to take the bill, the move and the
    // coffee that follows as they were done: 2 dishes at T10, and none of them on the bill.
    pay(tablet, "T10");
    change("T11", {{"op", "move"}, {"to", "T10"}});
    change("T8", {{"op", "move"}, {"to", "T9"}});
    // For the account T9 is taken by these seven teas, so the tablet's move from T8 can't be done.
    // The coffee that the tablet sends to T9 next belongs to the guests who are still at T8: 1 + 1
    // = 2 there, and 7 at T9.
    counter.sendKot("T9", {tea(7)});             // others were quicker
    for (const char *table : {"T9", "T10"})
        tablet.sendKot(table, {coffee(1)});
    meet();
    for (const auto &[table, dishes] : {std::pair("T2", 5), {"T3", 3}, {"T4", 2}, {"T7", 4}, {"T8", 2}, {"T9", 7}, {"T10", 2}})
        EXPECT_EQ(counter.seen(table).value_or(SeenTable()).order.itemCount(), dishes) << table;
    EXPECT_FALSE(counter.seen("T1") || counter.seen("T6") || counter.seen("T11"));
    EXPECT_EQ(complaints(), "T9 was taken meanwhile. The guests are still at T8.");
}

// A waiter's phone has no signal while the counter seats people elsewhere, or takes their money.
TEST_F(TwoAtWork, AKotFollowsItsGuestsAndNobodyElsePaysForIt)
{
    const auto change = [&](const char *table, JsonObject operation) {
        pass(1000);
        operation["ro"] = counter.seen(table)->order.no;
        waitFor(counter.orders->tableCommand(cafeId, table, operation, asha));
    };
    // Names the dishes of the KOTs in their order, and after them what is saved for later, marked
    // as such. A table where nobody sits gives an empty string.
    const auto dishesAt = [](BillingTill &till, const char *table) {
        QStringList dishes;
        const auto seen = till.seen(table);
        for (const Kot &kot : seen ? seen->order.kots : QList<Kot>())
            for (const BillLine &line : kot.lines)
                dishes << line.name;
        for (const HeldItems &held : seen ? seen->order.held : QList<HeldItems>())
            for (const BillLine &line : held.lines)
                dishes << "later " + line.name;
        return dishes.join(", ").toStdString();
    };
    for (const char *table : {"T1", "T3", "T5"}) {
        counter.sendKot(table, {tea(1)});
        pass(1000);
    }
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    // T7 has nobody yet, so the tablet's KOT opens it. At the other three it adds to guests whom
    // the counter moves or joins before it hears of that.
    for (const char *table : {"T1", "T3", "T5", "T7"}) {
        tablet.sendKot(table, {coffee(1)});
        waitFor(tablet.billing->hold(tablet.restaurant, {.tableId = table, .lines = {coffee(1)}}, asha));
    }
    change("T1", {{"op", "move"}, {"to", "T2"}});
    counter.sendKot("T1", {tea(1)});             // others sit there now
    change("T3", {{"op", "merge"}, {"with", {"T5"}}});
    meet();
    for (BillingTill *till : {&counter, &tablet}) {
        // T1 has the tea of the new guests alone, since the tablet's coffee was for those who went
        // to T2. T3 has what was ordered there and at T5: two teas, two coffees, and two more for
        // later.
        EXPECT_EQ(dishesAt(*till, "T1"), "Tea");
        EXPECT_EQ(dishesAt(*till, "T2"), "Tea, Coffee, later Coffee");
        EXPECT_EQ(dishesAt(*till, "T3"), "Tea, Tea, Coffee, Coffee, later Coffee, later Coffee");
        EXPECT_EQ(dishesAt(*till, "T7"), "Coffee, later Coffee");
    }
    EXPECT_EQ(complaints(), "");

    tablet.wire.set(Wire::Cut);
    const qint64 kotNo = tablet.sendKot("T2", {tea(2)});
    const SeenTable table = counter.seen("T2").value();
    waitFor(counter.billing->billTable(counter.restaurant, counter.menu, table, paid(table.order.unbilledLines()), asha, false));
    // These are new guests. The two teas from the tablet were for those who have just paid, so
    // they must not be added here. The KOT is given up, and the complaint names it by the number
    // that the tablet gave it.
    counter.sendKot("T2", {coffee(1)});
    meet();
    EXPECT_EQ(dishesAt(tablet, "T2"), "Coffee");
    EXPECT_EQ(complaints(), "KOT " + std::to_string(kotNo) + " of table T2 is not saved: The guests who ordered 2 × Tea have left. It is on no bill.");
}

// The account has told the counter of a change before its device does so over the local network.
TEST_F(TwoAtWork, WhatComesTwoWaysIsAddedOnce)
{
    for (BillingTill *till : {&counter, &tablet})
        till->device.run([](Tx &tx) { setValue(tx, "lan.key." + cafeId, "key"); });
    put(counter, Cart().add(tea(1)));
    expectAgreement();
    counter.orders->startLive(cafeId);
    Offered told;
    // Empties what the tablet has to offer so far, so that the next call gives the new tea alone.
    while (!tablet.news(told).empty()) {}
    tablet.wire.set(Wire::Cut);
    put(tablet, with(cartAt(*this, tablet), tea(1)));
    // Taken from the tablet now, but handed to the counter later, when the account has told it of
    // the same tea.
    const std::vector<LanItem> change = tablet.news(told);
    tablet.wire.set(Wire::Whole);
    ASSERT_TRUE(tablet.trySync());
    // The counter gets this over its live line and not by a sync of its own, so the test has to
    // wait for it.
    ASSERT_TRUE(spinUntil([&] { return linesOf(held(counter)) == "2 Tea"; }));
    // The same tea comes again, first as it was offered before the tablet synced, then as whatever
    // the tablet offers since. A counter that added it once more would show 3 Tea.
    counter.hear(change);
    counter.hear(tablet.news(told));
    EXPECT_EQ(linesOf(held(counter)), "2 Tea");
}

// In a corner without signal the line to the account stays open, and brings what was sent into it a minute later.
TEST_F(TwoAtWork, AKotFromALineThatStalledFollowsItsGuests)
{
    counter.sendKot("T1", {tea(1)});
    expectAgreement();
    bool isOpen = false;
    QObject::connect(tablet.orders.get(), &OrdersRepository::connected, [&] { isOpen = true; });
    tablet.orders->startLive(cafeId);
    // The KOT has to go into a line that was open before it stalled, so the test waits until it
    // stands.
    ASSERT_TRUE(spinUntil([&] { return isOpen; }));
    ASSERT_TRUE(tablet.trySync());
    tablet.wire.set(Wire::Stalled);
    pass(1000);
    tablet.sendKot("T1", {coffee(1)});
    // From here the KOT is on its way, and the account doesn't have it. The move has to fall into
    // this gap; without the wait it could come before the KOT is sent at all.
    ASSERT_TRUE(spinUntil([&] { return tablet.wire.isHolding(); }));
    waitFor(counter.orders->tableCommand(cafeId, "T1", {{"op", "move"}, {"to", "T2"}, {"ro", counter.seen("T1")->order.no}}, asha));
    ASSERT_TRUE(counter.trySync());
    tablet.wire.set(Wire::Whole);
    expectAgreement();
    EXPECT_FALSE(counter.seen("T1")) << "nobody sits there";
    // The tea that was there, and the coffee that came late.
    EXPECT_EQ(counter.seen("T2").value_or(SeenTable()).order.itemCount(), 2);
}

namespace {

// Both tills do anything, and never have the internet at once. Only the dishes of saved carts are counted: each that was cooked has to
// be paid, waiting to be paid, or named to the owner.
struct RandomEvening : TwoAtWork, ::testing::WithParamInterface<int> {
    // The test's parameter is the seed, so an evening that fails can be played again by its
    // number.
    std::mt19937 random{uint(GetParam())};
    // For each dish, how many of it saved carts have sent to the kitchen. The test compares this
    // with accountedFor.
    QMap<QString, double> cooked;
    QStringList deeds;

    // Cuts the other till before this one gets its state, whatever that is, so that one of them at
    // most is online.
    void connect(BillingTill &till, Wire::State state)
    {
        (&till == &counter ? tablet : counter).wire.set(Wire::Cut);
        till.wire.set(state);
    }
    // Gives 0 to count - 1, so count has to be above zero. To pick a cart or a bill, the size + 1
    // is passed, and the index past the end then stands for none.
    int anyOf(qsizetype count) { return int(random() % uint(count)); }
    BillLine anyDish() { return anyOf(2) ? tea(1 + anyOf(3)) : coffee(1 + anyOf(3)); }
    void keep(BillingTill &till, HeldCart cart)
    {
        cart.cart = cart.cart.add(anyDish());
        const std::optional<HeldCart> seen = cart.at ? std::optional(cart) : std::nullopt;
        const bool isSent = anyOf(2);
        // Counted before the cart is sent, and without the lines that have a KOT number, as those
        // were cooked earlier. A cart with two teas that were sent and one new coffee adds 1 to
        // the coffee and nothing to the tea.
        for (const BillLine &line : isSent ? cart.cart.lines : QList<BillLine>())
            cooked[line.name] += line.kotNo ? 0 : line.qty;
        at(till, [&](Tx &tx) { return isSent ? sendHeldCart(tx, everywhere, cart) : putHeldCart(tx, everywhere, cart); });
    }
    void cancel(BillingTill &till, const HeldCart &cart)
    {
        // Nothing of this cart is billed, so the empty list lets all that the kitchen has count as
        // taken off. accountedFor looks for it in the audit log.
        at(till, [&](Tx &tx) {
            removeHeldCart(tx, everywhere, cart.id, cart);
            tellTakenOff(tx, everywhere, cart.kitchen, {});
        });
    }
    void bill(BillingTill &till, const HeldCart &cart)
    {
        BillContent content = paid(cart.cart.lines);
        content.heldCartId = cart.id;
        // Works on the cart as it was read before the deed. The bill's lines go along, so that
        // what was cooked and isn't on the bill can be told.
        const auto end = [&](Tx &tx, const Bill &bill) {
            tellTakenOff(tx, everywhere, cart.kitchen, bill.lines);
            removeHeldCart(tx, everywhere, cart.id, cart);
        };
        till.save(content, {.alongside = end});
    }
    void edit(BillingTill &till)
    {
        const QList<Bill> bills = billsAt(till);
        // The index past the end gives a bill with an empty id, and nothing is edited. Bills of
        // saved carts are left alone too: the edit puts a random dish in place of their lines, and
        // cooked dishes would be missing from the count.
        if (const Bill any = bills.value(anyOf(bills.size() + 1)); any.isSettled() && !any.id.isEmpty() && !any.heldCartId)
            waitFor(till.billing->edit(till.restaurant, till.menu, any, paid({anyDish()}), asha));
    }
    void billWebsiteOrder(BillingTill &till)
    {
        // There are just three ids, so that several bills for one order are likely. The id is
        // drawn when the lambda is made, not when it is called.
        const auto delivery = [order = QStringLiteral("w%1").arg(anyOf(3))](const Bill &bill) { return Delivery::forBill(bill, {.webOrderId = order}, {}, bill.createdAt); };
        till.save({.lines = {anyDish()}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
    }
    QList<Bill> billsAt(BillingTill &till)
    {
        return till.device.run([](Tx &tx) { return storedBills(tx, cafeId); });
    }
    void doAnything(BillingTill &till)
    {
        pass(100 + anyOf(5000));
        const QList<HeldCart> carts = at(till, [&](Tx &tx) { return heldCarts(tx, everywhere); });
        // The index past the end gives an empty cart, with which keep starts a new one.
        const HeldCart cart = carts.value(anyOf(carts.size() + 1));
        const int deed = anyOf(12);
        deeds << QStringLiteral("%1 %2 %3").arg(&till == &counter ? "counter" : "tablet").arg(deed).arg(cart.id.left(4));
        try {
            // Of the twelve numbers two change the wire, three sync, three fill a cart or send it,
            // and one each bills, cancels and edits. The last one bills a website order half of
            // the time. Whatever is left becomes a plain sale, as when 8 or 9 comes up without a
            // cart.
            if (deed < 2)
                connect(till, std::array{Wire::Whole, Wire::Cut, Wire::LosesReplies}[size_t(anyOf(3))]);
            else if (deed < 5)
                (void)till.trySync();
            else if (deed < 8)
                keep(till, cart);
            else if (deed == 8 && !cart.cart.isEmpty())
                bill(till, cart);
            else if (deed == 9 && !cart.id.isEmpty())
                cancel(till, cart);
            else if (deed == 10)
                edit(till);
            else if (deed == 11 && anyOf(2))
                billWebsiteOrder(till);
            else
                till.save(paid({anyDish()}));
        } catch (const ValidationException &) {              // it knows that somebody was quicker
        }
    }
    // What became of them: on bills, still on carts, or in the owner's audit log.
    QMap<QString, double> accountedFor()
    {
        // Read at the counter, once both tills agree. This can be more than was cooked, because
        // bills also have lines that were not sent to the kitchen, and a cart that was billed
        // twice counts twice. That is why the test asks for at least as many.
        QMap<QString, double> found;
        for (const Bill &bill : billsAt(counter))
            for (const BillLine &line : bill.heldCartId ? bill.lines : QList<BillLine>())
                found[line.name] += line.qty;
        for (const HeldCart &cart : at(counter, [&](Tx &tx) { return heldCarts(tx, everywhere); }))
            for (const BillLine &line : cart.kitchen)
                found[line.name] += line.qty;
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 1000); });
        // A line in the log has the dish first and its quantity second.
        for (const Json &act : elementsOf(page.if_contains("rows")))
            for (const Json &line : elementsOf(groupAt(membersOf(&act), "d").if_contains("ls")))
                found[textOf(line.at(0)).value()] += numberOf(line.at(1)).value();
        return found;
    }
    // Bills of one cart or website order, of which nobody was told.
    void expectDoublesAreTold()
    {
        const QString told = (counter.twice + tablet.twice).join('\n');
        std::map<QString, Bill> seen;
        for (const Bill &bill : billsAt(counter))
            for (const BillLine &line : bill.heldCartId ? bill.lines : QList<BillLine>()) {
                // The key is the cart with the line. emplace keeps the first bill under it, so
                // isFirst is false when a second bill has the same line, and other then leads to
                // the first. The numbers of both have to be in what the tills have told.
                const auto [other, isFirst] = seen.emplace(*bill.heldCartId + line.id, bill);
                EXPECT_TRUE(isFirst || (told.contains(bill.number) && told.contains(other->second.number))) << bill.number.toStdString() << ", " << other->second.number.toStdString();
            }
    }
};

}

// The end doesn't belong to the range. Without EVENINGS the seeds are 1 to 4, and with
// EVENINGS=100 they are 1 to 104.
INSTANTIATE_TEST_SUITE_P(TwoAtWork, RandomEvening, ::testing::Range(1, 1 + qEnvironmentVariableIntValue("EVENINGS", nullptr) + 4));

TEST_P(RandomEvening, LosesNoDishAndNoMoney)
{
    connect(counter, Wire::Whole);
    for (int i = 0; i < 60; ++i)
        doAnything(anyOf(2) ? counter : tablet);
    for (BillingTill *till : {&counter, &tablet}) {
        // One till after the other, since connect cuts the other one. A sync may fail or leave
        // something waiting, so it is repeated until nothing is pending.
        connect(*till, Wire::Whole);
        while (till->device.run(&pendingChangeCount) > 0)
            (void)till->trySync();
    }
    // Connecting the tablet has cut the counter off again. From here both are online, for the
    // first time since the evening began.
    counter.wire.set(Wire::Whole);
    (void)counter.trySync();                 // one that began while it was cut off still fails
    expectAgreement();
    const QMap<QString, double> found = accountedFor();
    for (const auto &[dish, qty] : cooked.asKeyValueRange())
        EXPECT_GE(found.value(dish), qty) << dish.toStdString();
    expectDoublesAreTold();
    if (HasFailure())
        ADD_FAILURE() << deeds.join(", ").toStdString();
}
