/*
 * Checks how carts that are put aside are stored, found, expired, sent to the kitchen and
 * described. A cart can lie in a local list under the "heldCarts/" key or be shared through queued
 * order changes, and reading from either place has to find both kinds. The fixture's fixed clock
 * decides which business day a cart belongs to. Two tests build a whole device instead, to look at
 * the provider's lifetime and at the slips printed on a cancel.
 */
#include "features/selling/held_carts.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "features/billing/billing_test.h"
#include "features/printing/printer_store.h"
#include "support/device.h"
#include "support/printer/virtual_printer.h"
#include "support/wait.h"

namespace {

struct HeldCarts : DataTest {
    // The two places differ only in the shared flag, so a cart put in one and read through the
    // other shows what switching the setting does.
    const HeldPlace here{.restaurantId = rid}, everywhere{.restaurantId = rid, .shared = true};

    // A fixed noon keeps the carts clear of the change of the business day unless a test moves the
    // clock itself.
    void SetUp() override { now = QDateTime(QDate(2026, 3, 14), QTime(12, 0)).toMSecsSinceEpoch(); }
    HeldCart put(const HeldPlace &place, const QString &id, const QList<BillLine> &lines, const QList<BillLine> &kitchen = {})
    {
        return putHeldCart(tx, place, {.id = id, .cart = {.lines = lines}, .kitchen = kitchen});
    }
    QString idsIn(const HeldPlace &place)
    {
        QStringList ids;
        for (const HeldCart &held : heldCarts(tx, place))
            ids << held.id;
        return ids.join(' ');
    }
};

}

TEST_F(HeldCarts, ComeBackAsTheyWere)
{
    const Cart cart{.type = OrderType::Takeaway, .lines = {tea(2), coffee(1, "L2", 7)},
                    .adjusts = {{.source = AdjustSource::Discount, .percent = true, .value = 10, .name = "Staff"}}, .note = "window",
                    .customer = BillCustomer{.id = "asha", .name = "Asha"}, .linePrefix = "B", .nextLineNo = 9};
    const HeldCart held = putHeldCart(tx, here, {.cart = cart, .kitchen = {coffee(1, "L2", 7)}, .kots = {{7, now - 60'000}}});
    EXPECT_EQ(held.id.size(), 36);
    EXPECT_EQ(heldCarts(tx, here), QList{held});
    // An entry without "kt" has no times for its KOTs, so KOT 7 falls back to the time the cart
    // was saved, not to the minute before it that was stored.
    JsonObject old = held.toJson();
    old.erase("kt");
    EXPECT_EQ(HeldCart::fromJson(old)->kots, (KotTimes{{7, held.at}}));

    // What the kitchen has outlives its cart; a cart of nothing is none.
    put(here, held.id, {}, held.kitchen);
    EXPECT_EQ(idsIn(here), held.id);
    put(here, held.id, {});
    // With neither a cart nor kitchen lines the entry goes, and with the last entry the key itself
    // goes, rather than leaving an empty list.
    EXPECT_EQ(getValue(tx, "heldCarts/" + rid), std::nullopt);
}

TEST_F(HeldCarts, ComeBackAtTheMenusPricesWithoutTheirApp)
{
    const BillPlatform app{.id = "z", .name = "Zomato", .terms = {.markup = 10}};
    const Cart order = Cart{.lines = {tea(2)}}.withPlatform(app);
    // The app's markup of 10 percent makes 1500 into 1650. Only the menu's 1500 comes back from
    // storage, so applying the platform again gives 1650 and doesn't mark the price up twice.
    EXPECT_EQ(order.lines[0].price, 1650);
    putHeldCart(tx, here, {.cart = order});
    const Cart back = heldCarts(tx, here).value(0).cart;
    EXPECT_EQ(back.lines[0].price, 1500);
    EXPECT_EQ(back.withPlatform(app).lines, order.lines);
}

TEST_F(HeldCarts, OneThatCantBeReadCostsNoOther)
{
    // Of five entries only "c" can be used: the first is no object, "a" has a text as its time,
    // "b" has a bare 7 among its lines and "d" has no lines. The times of the others lie far in
    // the future, so none of them is missing merely because its day is over.
    setValue(tx, "heldCarts/" + rid, R"([5, {"id":"a","at":"x","i":[]}, {"id":"b","at":99999999999999,"i":[["L1","tea","Tea",1,1500,0,0,0],["L2"],7],"n":5},
        {"id":"c","at":99999999999999,"t":"?","i":[["L1","tea","Tea",1,1500,0,0,0],["L2"],["L3","tea","Tea",1,1500,0,0,0]]},
        {"id":"d","at":99999999999999,"i":[]}])");
    const QList<HeldCart> carts = heldCarts(tx, here);
    ASSERT_EQ(carts.size(), 1);
    EXPECT_EQ(carts[0].id, "c");
    // What "c" lacks or has wrong gets a default: the unknown type becomes Billing, the prefix
    // "L", and the line number continues from 3, the highest among its ids.
    EXPECT_EQ(carts[0].cart.type, OrderType::Billing);
    EXPECT_EQ(carts[0].cart.linePrefix, "L");
    EXPECT_EQ(carts[0].cart.nextLineNo, 3);
    setValue(tx, "heldCarts/" + rid, "no list");
    EXPECT_EQ(idsIn(here), "");
}

TEST_F(HeldCarts, AreSharedOrStayHere)
{
    put(here, "local", {tea()});
    put(here, "moved", {tea()});
    put(everywhere, "shared", {tea()});
    // Sharing an id that is in the local list moves it: three carts are found, not four, and two
    // changes are queued for the two shared ones.
    put(everywhere, "moved", {tea(2)});
    EXPECT_EQ(heldCarts(tx, everywhere).size(), 3);
    EXPECT_EQ(pendingChangesOf(tx, rid, {"order"}).size(), 2u);
    const Json onlyHere = parseJson(getValue(tx, "heldCarts/" + rid)->toStdString()).value();
    ASSERT_EQ(elementsOf(&onlyHere).size(), 1u) << "what is shared is no longer only here";
    EXPECT_EQ(elementsOf(&onlyHere)[0].at("id"), "local");
}

// The owner may change their mind while guests have still to pay.
TEST_F(HeldCarts, AreFoundWhereverTheyWereSaved)
{
    for (const bool sharedBefore : {false, true}) {
        const HeldPlace &before = sharedBefore ? everywhere : here, &after = sharedBefore ? here : everywhere;
        put(before, "billed", {tea()});
        put(before, "taken up", {tea()});
        EXPECT_EQ(heldCarts(tx, after).size(), 2);
        EXPECT_TRUE(isHeld(tx, after, "billed"));
        removeHeldCart(tx, after, "billed");
        put(after, "taken up", {tea(2)});
        ASSERT_EQ(idsIn(after), "taken up");
        EXPECT_EQ(heldCarts(tx, after)[0].cart.lines[0].qty, 2);
        // Holds in both directions. A local cart that is saved again as shared leaves the local
        // list, while a shared one that is saved again locally stays shared, so the local list
        // ends up empty either way.
        EXPECT_EQ(getValue(tx, "heldCarts/" + rid), std::nullopt) << "what all devices have seen isn't taken from them";
        removeHeldCart(tx, after, "taken up");
        EXPECT_EQ(idsIn(before), "");
    }
}

TEST_F(HeldCarts, AreGoneWithTheirBusinessDay)
{
    now = QDateTime(QDate(2026, 3, 15), QTime(2, 0)).toMSecsSinceEpoch();   // still the evening of the 14th
    put(here, "a", {tea()});
    put(everywhere, "b", {tea()});
    put(here, "cooked", {tea()}, {tea()});
    put(everywhere, "shared and cooked", {tea()}, {tea()});
    // 2:00 plus 119 minutes is 3:59, still the old business day; the next minute makes it 4:00 and
    // the new one.
    now += 119 * 60'000;
    pruneHeldCarts(tx, everywhere);
    EXPECT_EQ(heldCarts(tx, everywhere).size(), 4);
    now += 60'000;
    EXPECT_EQ(idsIn(everywhere), "shared and cooked cooked") << "their guests have still to pay";
    pruneHeldCarts(tx, everywhere);
    // Turning the clock back a minute tells hidden from deleted: carts that were merely filtered
    // out by their day would show up again here.
    now -= 60'000;
    EXPECT_EQ(idsIn(everywhere), "shared and cooked cooked") << "the others are deleted";
}

// Somebody has set a till's date wrong. The saved carts of the others are at stake, too.
TEST_F(HeldCarts, AClockThatRunsAheadDeletesNothing)
{
    // The first time source runs three days ahead and the second keeps the fixture's time. The
    // server's time is recorded before pruning, as that is what can show that this clock is wrong.
    Tx wrong = tx.at(Clock([this] { return now + 3 * 86'400'000LL; }, [this] { return now; }));
    const Json time = now;
    recordServerTime(wrong, &time);
    put(everywhere, "shared", {tea()});
    put(here, "own", {tea()});
    pruneHeldCarts(wrong, everywhere);
    EXPECT_EQ(heldCarts(tx, everywhere).size(), 2);
}

TEST_F(HeldCarts, OnlyWhatIsNewGetsAKot)
{
    const HeldCart first = sendHeldCart(tx, here, {.cart = {.lines = {tea(), coffee()}}});
    EXPECT_EQ(first.kotNos(), QList<qint64>{1});
    EXPECT_EQ(first.cart.lines, first.kitchen);
    HeldCart more = first;
    // The coffee added here is new and gets KOT 2, while the line that was sent before keeps KOT 1
    // although its note changes.
    more.cart = more.cart.remove("L1").add(coffee()).setLineNote("L2", "hot");
    more = sendHeldCart(tx, here, more);
    EXPECT_EQ(more.kotNos(), (QList<qint64>{1, 2}));
    more.cart = more.cart.decrement("L2");
    // A cart lists the numbers of what it still holds, not of everything it ever sent: once L2 is
    // gone, nothing of KOT 1 is left.
    EXPECT_EQ(sendHeldCart(tx, here, more).kotNos(), QList<qint64>{2});
    EXPECT_EQ(idsIn(here), first.id);
}

// A till that stays on for weeks would read those of each day after every sale.
TEST_F(HeldCarts, NobodyReadsThoseOfEarlierDays)
{
    Device till{QUrl("http://127.0.0.1:1")};
    const auto carts = [&till, this] { return heldCartsProvider(till.providers, {.id = rid, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}); };
    auto shown = carts();
    // A weak pointer watches the first day's carts without keeping them alive. Once "shown" is
    // replaced, they expire only if the provider has let go of them, too.
    const std::weak_ptr yesterdays = shown;
    till.now += 86'400'000;
    shown = carts();
    EXPECT_TRUE(yesterdays.expired());
}

TEST(HeldCartText, NamesWhatIsKnownOfIt)
{
    const auto text = [](HeldCart held) { return heldCartText(held, {}); };
    // Two of the four lines have a KOT, 12 before 9, and the text sorts them. Two names are
    // written out and the other two lines counted; the total is 2 × 1500 + 2 × 2000 = 7000.
    const QList<BillLine> four{tea(), coffee(), tea(1, "L3", 12), coffee(1, "L4", 9)};
    EXPECT_EQ(text({.cart = {.lines = four}, .kitchen = four}),
              (HeldCartText{.title = "KOT #9, #12", .lines = "Tea, Coffee +2 more", .count = "4 items", .kots = "KOT #9, #12", .total = 7000}));
    EXPECT_EQ(text({.cart = {.lines = {tea()}}}), (HeldCartText{.title = "Guest", .lines = "Tea", .count = "1 item", .total = 1500}));
    EXPECT_EQ(text({.cart = {.lines = {tea()}, .customer = BillCustomer{.id = "1", .name = "Asha"}}}).title, "Asha");
}

// The session has expired, which the till learns when it tells others.
TEST_F(HeldCarts, TheKitchenHearsOfACancelledOrderBeforeOthersDo)
{
    Device till{QUrl("http://127.0.0.1:1")};
    VirtualPrinter paper;
    till.run([&](Tx &tx) {
        storePrinters(tx, rid, {{.id = "K", .name = "Kitchen", .role = PrinterRole::Kot, .address = paper.address()}});
        // There are no cart lines here, only what the kitchen has. Its lines belong to KOT 7 and
        // KOT 8, hence the two slips expected below.
        putHeldCart(tx, here, {.id = "h", .kitchen = {tea(2, "L1", 7), coffee(1, "L2", 8)}});
    });
    const HeldCart held = till.run([&](Tx &tx) { return heldCarts(tx, here).value(0); });
    waitFor(till.get<HeldCartsStore>()->cancel({.id = rid, .name = "Cafe", .country = "IN", .role = "owner", .settings = {}}, held, nullptr));
    EXPECT_TRUE(spinUntil([&] { return paper.jobs().size() == 2; })) << paper.jobs().size() << " slips";
}
