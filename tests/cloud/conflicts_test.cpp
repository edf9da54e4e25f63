// Two tills of one restaurant work on one thing while one of them is offline: a saved cart, a bill, the note of a table. Nothing of it is
// lost, and nobody pays twice without being told.
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "features/orders/orders_sync.h"
#include "features/selling/held_carts.h"
#include "features/selling/typed_kots.h"

namespace {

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
        const auto end = [&](Tx &tx, const Bill &) { removeHeldCart(tx, everywhere, cart.id, cart); };
        return till.save(content, {.alongside = end});
    }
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
        ASSERT_TRUE(counter.trySync());
        tablet.wire.set(Wire::Whole);
        (void)tablet.trySync();
        expectAgreement();
        EXPECT_EQ(linesOf(held(counter)), linesOf(held(tablet)));
    }
};

Cart with(Cart cart, const BillLine &line) { return cart.add(line); }

struct Case {
    const char *name;
    bool isCooked;                               // the kitchen has the two teas before
    void (*there)(TwoAtWork &);                 // at the counter, which is online
    void (*here)(TwoAtWork &);                  // at the tablet, which isn't
    const char *left, *told = "";
};
void PrintTo(const Case &one, std::ostream *out) { *out << one.name; }

Cart cartAt(TwoAtWork &work, BillingTill &till) { return work.held(till)->cart; }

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
    {"DeletedThereAndUnchangedHere", false, [](TwoAtWork &w) { w.at(w.counter, [&](Tx &tx) { removeHeldCart(tx, w.everywhere, "cart"); }); },
     [](TwoAtWork &w) { w.put(w.tablet, cartAt(w, w.tablet)); }, ""},
};

struct OneCart : TwoAtWork, ::testing::WithParamInterface<std::tuple<Case, bool>> {};

}

INSTANTIATE_TEST_SUITE_P(TwoAtWork, OneCart, ::testing::Combine(::testing::ValuesIn(cases), ::testing::Bool()), [](const auto &info) {
    return std::get<0>(info.param).name + std::string(std::get<1>(info.param) ? "ThereFirst" : "HereFirst");
});

TEST_P(OneCart, HasWhatBothMadeOfIt)
{
    const auto &[one, isThereFirst] = GetParam();
    if (one.isCooked)
        send(counter, {.lines = {tea(2)}, .nextLineNo = 2});
    else
        put(counter, {.lines = {tea(2)}, .nextLineNo = 2});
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
    const OrdersExchange late = at(tablet, [](Tx &tx) { return nextOrdersExchange(tx, cafeId, {}); });
    put(counter, with(cartAt(*this, counter), tea(1)));
    ASSERT_TRUE(counter.trySync());
    const JsonObject reply = waitFor(tablet.device.get<ApiClient>()->post(restaurantPath(cafeId, "/orders/sync"), late.request));
    const OrdersOutcome outcome = at(tablet, [&](Tx &tx) { return storeOrdersReply(tx, cafeId, late, reply); });
    EXPECT_FALSE(outcome.isComplete) << "the tablet sends it again at once";
    expectAgreement();
    EXPECT_EQ(linesOf(held(counter)), "1 Coffee, 3 Tea");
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
    edit(counter, paid({tea(2), coffee(3)}));
    meet();
    for (BillingTill *till : {&counter, &tablet}) {
        EXPECT_EQ(till->bill(sold.id)->total, 9000);
        EXPECT_EQ(till->balance("cash"), 9000);
    }
    const QString told = "Bill INV-001 was edited on another device. What was changed here is undone.";
    EXPECT_EQ(tablet.refused, (QStringList{told, told}));
    EXPECT_EQ(counter.refused, QStringList());

    edit(tablet, paid({tea(1)}));                // each knows of the other's
    meet();
    edit(counter, paid({tea(3)}));
    expectAgreement();
    tablet.wire.set(Wire::LosesReplies);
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
        waitFor(till.orders->tableCommand(cafeId, "T1", {{"op", "note"}, {"nt", text}}, asha));
    };
    const auto noteAt = [](BillingTill &till) { return till.seen("T1")->order.note.value_or("").toStdString(); };
    counter.sendKot("T1", {tea(1)});
    expectAgreement();
    tablet.wire.set(Wire::Cut);
    note(counter, "Nut allergy");
    note(tablet, "No onion");
    meet();
    EXPECT_EQ(noteAt(counter), "Nut allergy · No onion");
    EXPECT_EQ(noteAt(tablet), "Nut allergy · No onion");
    note(tablet, "Nut allergy");                 // whoever has read both may take one away
    expectAgreement();
    EXPECT_EQ(noteAt(counter), "Nut allergy");
    EXPECT_EQ(complaints(), "");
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
        operation["ro"] = tablet.seen(table)->order.no;
        waitFor(tablet.orders->tableCommand(cafeId, table, operation, asha));
        pass(1000);
    };
    change("T1", {{"op", "move"}, {"to", "T2"}});
    change("T3", {{"op", "merge"}, {"with", {"T5"}}});
    for (const char *table : {"T2", "T3"})
        tablet.sendKot(table, {coffee(1)});
    change("T2", {{"op", "move"}, {"to", "T4"}});
    tablet.sendKot("T2", {coffee(5)});           // others sit there now
    tablet.sendKot("T6", {tea(1)});              // nobody has heard of these
    change("T6", {{"op", "move"}, {"to", "T7"}});
    tablet.sendKot("T7", {coffee(3)});
    pay(tablet, "T10");
    change("T11", {{"op", "move"}, {"to", "T10"}});
    change("T8", {{"op", "move"}, {"to", "T9"}});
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
    for (const char *table : {"T1", "T3", "T5", "T7"}) {
        tablet.sendKot(table, {coffee(1)});
        waitFor(tablet.billing->hold(tablet.restaurant, {.tableId = table, .lines = {coffee(1)}}, asha));
    }
    change("T1", {{"op", "move"}, {"to", "T2"}});
    counter.sendKot("T1", {tea(1)});             // others sit there now
    change("T3", {{"op", "merge"}, {"with", {"T5"}}});
    meet();
    for (BillingTill *till : {&counter, &tablet}) {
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
    while (!tablet.news(told).empty()) {}
    tablet.wire.set(Wire::Cut);
    put(tablet, with(cartAt(*this, tablet), tea(1)));
    const std::vector<LanItem> change = tablet.news(told);
    tablet.wire.set(Wire::Whole);
    ASSERT_TRUE(tablet.trySync());
    ASSERT_TRUE(spinUntil([&] { return linesOf(held(counter)) == "2 Tea"; }));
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
    ASSERT_TRUE(spinUntil([&] { return isOpen; }));
    ASSERT_TRUE(tablet.trySync());
    tablet.wire.set(Wire::Stalled);
    pass(1000);
    tablet.sendKot("T1", {coffee(1)});
    ASSERT_TRUE(spinUntil([&] { return tablet.wire.isHolding(); }));
    waitFor(counter.orders->tableCommand(cafeId, "T1", {{"op", "move"}, {"to", "T2"}, {"ro", counter.seen("T1")->order.no}}, asha));
    ASSERT_TRUE(counter.trySync());
    tablet.wire.set(Wire::Whole);
    expectAgreement();
    EXPECT_FALSE(counter.seen("T1")) << "nobody sits there";
    EXPECT_EQ(counter.seen("T2").value_or(SeenTable()).order.itemCount(), 2);
}

namespace {

// Both tills do anything, and never have the internet at once. Only the dishes of saved carts are counted: each that was cooked has to
// be paid, waiting to be paid, or named to the owner.
struct RandomEvening : TwoAtWork, ::testing::WithParamInterface<int> {
    std::mt19937 random{uint(GetParam())};
    QMap<QString, double> cooked;
    QStringList deeds;

    void connect(BillingTill &till, Wire::State state)
    {
        (&till == &counter ? tablet : counter).wire.set(Wire::Cut);
        till.wire.set(state);
    }
    int anyOf(qsizetype count) { return int(random() % uint(count)); }
    BillLine anyDish() { return anyOf(2) ? tea(1 + anyOf(3)) : coffee(1 + anyOf(3)); }
    void keep(BillingTill &till, HeldCart cart)
    {
        cart.cart = cart.cart.add(anyDish());
        const std::optional<HeldCart> seen = cart.at ? std::optional(cart) : std::nullopt;
        const bool isSent = anyOf(2);
        for (const BillLine &line : isSent ? cart.cart.lines : QList<BillLine>())
            cooked[line.name] += line.kotNo ? 0 : line.qty;
        at(till, [&](Tx &tx) { return isSent ? sendHeldCart(tx, everywhere, cart) : putHeldCart(tx, everywhere, cart); });
    }
    void cancel(BillingTill &till, const HeldCart &cart)
    {
        at(till, [&](Tx &tx) {
            removeHeldCart(tx, everywhere, cart.id, cart);
            tellTakenOff(tx, everywhere, cart.kitchen, {});
        });
    }
    void bill(BillingTill &till, const HeldCart &cart)
    {
        BillContent content = paid(cart.cart.lines);
        content.heldCartId = cart.id;
        const auto end = [&](Tx &tx, const Bill &bill) {
            tellTakenOff(tx, everywhere, cart.kitchen, bill.lines);
            removeHeldCart(tx, everywhere, cart.id, cart);
        };
        till.save(content, {.alongside = end});
    }
    void edit(BillingTill &till)
    {
        const QList<Bill> bills = billsAt(till);
        if (const Bill any = bills.value(anyOf(bills.size() + 1)); any.isSettled() && !any.id.isEmpty() && !any.heldCartId)
            waitFor(till.billing->edit(till.restaurant, till.menu, any, paid({anyDish()}), asha));
    }
    void billWebsiteOrder(BillingTill &till)
    {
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
        const HeldCart cart = carts.value(anyOf(carts.size() + 1));
        const int deed = anyOf(12);
        deeds << QStringLiteral("%1 %2 %3").arg(&till == &counter ? "counter" : "tablet").arg(deed).arg(cart.id.left(4));
        try {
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
        QMap<QString, double> found;
        for (const Bill &bill : billsAt(counter))
            for (const BillLine &line : bill.heldCartId ? bill.lines : QList<BillLine>())
                found[line.name] += line.qty;
        for (const HeldCart &cart : at(counter, [&](Tx &tx) { return heldCarts(tx, everywhere); }))
            for (const BillLine &line : cart.kitchen)
                found[line.name] += line.qty;
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 1000); });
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
                const auto [other, isFirst] = seen.emplace(*bill.heldCartId + line.id, bill);
                EXPECT_TRUE(isFirst || (told.contains(bill.number) && told.contains(other->second.number))) << bill.number.toStdString() << ", " << other->second.number.toStdString();
            }
    }
};

}

INSTANTIATE_TEST_SUITE_P(TwoAtWork, RandomEvening, ::testing::Range(1, 1 + qEnvironmentVariableIntValue("EVENINGS", nullptr) + 4));

TEST_P(RandomEvening, LosesNoDishAndNoMoney)
{
    connect(counter, Wire::Whole);
    for (int i = 0; i < 60; ++i)
        doAnything(anyOf(2) ? counter : tablet);
    for (BillingTill *till : {&counter, &tablet}) {
        connect(*till, Wire::Whole);
        while (till->device.run(&pendingChangeCount) > 0)
            (void)till->trySync();
    }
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
