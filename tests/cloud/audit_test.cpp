// What the owner reads of money that went: nobody has to have asked for a right to make it go.
#include "cloud/store/audit.h"
#include "cloud/two_tills.h"
#include "features/billing/scripted_host.h"
#include "features/day/shifts.h"
#include "features/orders/day_closes.h"
#include "features/security/audit_log.h"

namespace {

struct AuditLog : TwoTills {
    QStringList seen;

    // Since it was last asked, the first one first: "Day closed 01/01/2027 · 2 bills · ₹35 · Cash matched".
    QStringList noted()
    {
        expectAgreement();
        const JsonObject page = server.store.transaction([](Tx &tx) { return cloud::auditPage(tx, cafeId, 0, 1000); });
        QStringList all;
        for (const Json &row : elementsOf(page.if_contains("rows"))) {
            const AuditRow act = AuditRow::fromJson(row.as_object()).value();
            all.prepend((QStringList{act.title() + ' ' + act.ref, auditAmount(act, "₹")} + auditDetails(act, "₹")).join(" · "));
        }
        const QStringList news = all.mid(seen.size());
        seen = all;
        return news;
    }
};

}

TEST_F(AuditLog, ABillThatShrinksBeforeItIsSettled)
{
    const BillContent shown{.lines = {tea(2), coffee()}};
    const Bill printed = counter.save(shown, {.payLater = true});
    counter.save({.lines = {tea(2), coffee(2)}}, {.payLater = true, .reuse = printed});
    EXPECT_EQ(noted(), QStringList()) << "the guests had one more";
    counter.save(paid({tea(2)}), {.reuse = counter.bill(printed.id)});
    EXPECT_EQ(noted(), QStringList{"Saved bill edited " + printed.number + " · ₹70 → ₹30"});
}

TEST_F(AuditLog, DishesThatWereCookedAndAreOnNoBill)
{
    const auto bill = [this](const QString &table, const std::function<void(QList<BillLine> &)> &edit) {
        const SeenTable guests = counter.seen(table).value();
        QList<BillLine> lines = guests.order.unbilledLines();
        edit(lines);
        waitFor(counter.billing->billTable(counter.restaurant, counter.menu, guests, paid(lines), asha, false));
    };
    counter.sendKot("T1", {tea(3), coffee(2)});
    const SeenTable guests = counter.seen("T1").value();
    BillLine one = guests.order.unbilledLines().first();
    one.qty = 1;
    waitFor(counter.billing->partBill(counter.restaurant, counter.menu, guests, paid({one}), asha));
    bill("T1", [](QList<BillLine> &) {});
    EXPECT_EQ(noted(), QStringList()) << "all was paid, in two bills";

    counter.sendKot("T2", {tea(3), coffee(2)});
    bill("T2", [](QList<BillLine> &lines) {
        lines.removeLast();
        lines.first().qty = 2;
    });
    EXPECT_EQ(noted(), QStringList{"Table items cancelled T2 · Items worth ₹55 · 1 × Tea, 2 × Coffee"});

    counter.sendKot("T3", {tea(3)});
    std::optional<Bill> printed;
    for (const double teas : {3, 1}) {
        QList<BillLine> lines = counter.seen("T3")->order.unbilledLines();
        lines[0].qty = teas;
        printed = waitFor(counter.billing->billTable(counter.restaurant, counter.menu, *counter.seen("T3"), {.lines = lines}, asha, true, printed));
    }
    waitFor(counter.billing->cancel(counter.restaurant, *printed, {}, asha, "Wrong table"));
    bill("T3", [](QList<BillLine> &lines) { EXPECT_EQ(lines[0].qty, 1); });
    EXPECT_EQ(noted().last(), "Table items cancelled T3 · Items worth ₹30 · 2 × Tea") << "they were taken off a bill that is cancelled";
}

TEST_F(AuditLog, AnOrderAtTheCounterThatWasCookedAndNobodyPaid)
{
    const auto carts = counter.device.get<HeldCartsStore>();
    const HeldPlace place = HeldPlace::of(counter.restaurant);
    const auto cook = [&] { return waitFor(carts->send(place, {.cart = {.lines = {tea(3), coffee()}}})); };
    HeldCart fewer = cook();
    fewer.cart.lines = {fewer.kitchen.first(), coffee(1, "L3")};
    waitFor(carts->send(place, fewer));
    EXPECT_EQ(noted(), QStringList{"Table items cancelled Counter · Items worth ₹20 · 1 × Coffee"});
    waitFor(carts->cancel(counter.restaurant, cook(), nullptr));
    EXPECT_EQ(noted(), QStringList{"Table items cancelled Counter · Items worth ₹65 · 3 × Tea, 1 × Coffee"});

    const auto sell = [&](qsizetype lines) {
        const HeldCart held = cook();
        ScriptedHost screen;
        const auto flow = BillFlow::open(counter.device.providers, screen, counter.restaurant, {.held = held});
        Cart cart = held.cart;
        cart.lines = held.kitchen.first(lines);
        flow->setCart(cart);
        waitFor(flow->save());
        return noted();
    };
    EXPECT_EQ(sell(1), QStringList{"Table items cancelled Counter · Items worth ₹20 · 1 × Coffee"});
    EXPECT_EQ(sell(2), QStringList());
}

TEST_F(AuditLog, ADrawerThatWasShort)
{
    const auto close = [this](qint64 opening) {
        const DayClose day{.sales = {}, .opening = opening, .expected = opening + 5000, .counted = 100'000};
        waitFor(counter.orders->change(cafeId, closeDay, 20270115, day.toJson()));
        return noted();
    };
    EXPECT_EQ(close(100'000), QStringList{"Day closed 15/01/2027 · 0 bills · ₹0 · Cash short by ₹50"});
    EXPECT_EQ(close(95'000), QStringList{"Day closed 15/01/2027 · 0 bills · ₹0 · Cash matched"});
}

// Guests pay after the drawer was counted, and the next morning a bill of the day before is put right: it had been paid in cash.
TEST_F(AuditLog, ADayThatBeganWithLessThanWasLeft)
{
    const auto close = [this](qint64 day, qint64 opening) {
        const DayClose drawer{.sales = {}, .opening = opening, .expected = 100'000, .counted = 100'000, .at = counter.device.now};
        waitFor(counter.orders->change(cafeId, closeDay, day, drawer.toJson()));
        return noted().join("; ").toStdString();
    };
    const Bill wrong = counter.save(paid({tea(2)}, "upi"));
    pass(60'000);
    close(20270115, 100'000);
    pass(60'000);
    counter.save(paid({coffee()}));
    pass(20 * 3'600'000);
    waitFor(counter.billing->edit(counter.restaurant, counter.menu, wrong, paid({tea(2)}), asha));
    noted();
    EXPECT_EQ(close(20270116, 102'000), "Day closed 16/01/2027 · 0 bills · ₹0 · Cash matched");
    EXPECT_EQ(close(20270116, 82'000), "Day closed 16/01/2027 · 0 bills · ₹0 · Cash matched · Opened with ₹200 less than was left");
}

TEST_F(AuditLog, WhoStartedADayIsKnownOnAllDevices)
{
    waitFor(counter.orders->change(cafeId, startDay, 20270115, 100'000, QString(), asha));
    expectAgreement();
    const auto opens = dayOpensProvider(tablet.device.providers, cafeId);
    ASSERT_TRUE(spinUntil([&] { return opens->isReady(); }));
    ASSERT_EQ(opens->value().size(), 1);
    EXPECT_EQ(opens->value().first().byName, "Asha");
}
