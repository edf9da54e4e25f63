// Random evenings of one kitchen: tables, takeaways, deliveries and saved carts, bills that are paid before the food is ready, guests who move,
// and a phone that is offline for long. Each dish is cooked once, and nothing stays to be cooked that nobody waits for.
//   EVENINGS=200 build/dev/tests/cloud_tests --gtest_filter='*KitchenEvening*'     as many more
#include "cloud/two_tills.h"
#include "features/kitchen/kitchen_moves.h"
#include "features/kitchen/kitchen_status.h"
#include "features/selling/held_carts.h"
#include <random>

namespace {

struct KitchenEvening : TwoTills, ::testing::WithParamInterface<int> {
    std::mt19937 random{uint(GetParam())};
    QMap<QString, int> cooked;               // by the note that each dish has of its own
    QStringList wanted, takenOff, deeds;
    bool isPhoneOffline = false;

    int anyOf(qsizetype count) { return int(random() % uint(count)); }
    BillLine dish()
    {
        BillLine line = anyOf(2) ? tea() : coffee();
        line.note = QStringLiteral("guest %1").arg(wanted.size());
        line.id = QStringLiteral("N%1").arg(wanted.size());
        wanted << *line.note;
        return line;
    }
    // The kitchen's screen stands at the counter.
    QList<KitchenTicket> display() { return counter.device.run([this](Tx &tx) { return ticketsNow(tx, counter.desk(), counter.menu); }); }
    void cook(const KitchenTicket &ticket)
    {
        for (const BillLine &line : ticket.linesAt(LineStatus::Queued))
            ++cooked[*line.note];
        counter.device.run([&](Tx &tx) { markTicketReady(tx, *counter.device.get<Clock>(), cafeId, ticket, asha); });
    }
    void serveTable(BillingTill &till, const QString &table)
    {
        const auto seen = till.seen(table);
        const int deed = anyOf(6);
        deeds << table + ' ' + QString::number(deed);
        if (!seen || deed < 2) {
            till.sendKot(table, {dish(), dish()});
            return;
        }
        if (seen->order.printed) {
            waitFor(till.billing->settle(till.restaurant, till.bill(seen->order.printed->billId).value(), {.payments = {{"cash", seen->order.printed->total}}}, asha));
            return;
        }
        if (const QString next = table == u"T1" ? "T2" : table == u"T5" ? "T6" : QString(); deed == 5 && !next.isEmpty() && !till.seen(next)) {
            waitFor(till.orders->change(cafeId, changeTable, Guests{table, seen->order.no, asha.id}, JsonObject{{"op", "move"}, {"to", jsonText(next)}}, asha));
            return;
        }
        QList<BillLine> lines = seen->order.unbilledLines();
        if (deed == 2 && lines.size() > 1) {
            waitFor(till.billing->partBill(till.restaurant, till.menu, *seen, paid({lines[0]}), asha));
            return;
        }
        if (anyOf(2))
            lines << dish();                 // on the bill itself
        if (deed == 3 && lines.size() > 1)
            takenOff << *lines.takeFirst().note;
        const bool payLater = anyOf(2);
        waitFor(till.billing->billTable(till.restaurant, till.menu, *seen, payLater ? BillContent{.lines = lines} : paid(lines), asha, payLater));
    }
    void sellTakeaway()
    {
        BillContent content = paid({dish(), dish()});
        content.type = anyOf(2) ? OrderType::Takeaway : OrderType::Delivery;
        const Bill bill = counter.save(content, {.takesKot = true});
        if (anyOf(2))
            return;
        content.lines = bill.lines + QList{dish()};
        content.payments = {{"cash", totalOf(content.lines)}};
        if (anyOf(2))
            content.type = OrderType::DineIn;
        waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, content, asha, true));
    }
    // The kitchen makes it from paper, and the guest adds something when they pay.
    void sellSavedCart()
    {
        const HeldPlace here{.restaurantId = cafeId};
        const HeldCart held = counter.device.run([&](Tx &tx) { return sendHeldCart(tx, *counter.device.get<Clock>(), here, {.cart = {.type = OrderType::Takeaway, .lines = {dish()}}}); });
        ++cooked[*held.kitchen[0].note];
        pass(20 * 60'000);
        BillContent content = paid(held.cart.lines + QList{dish()});
        content.type = OrderType::Takeaway;
        const auto end = [&, clock = *counter.device.get<Clock>()](Tx &tx, const Bill &bill) {
            carryKitchenStatus(tx, clock, cafeId, held.id, held.kitchen, held.kots, bill);
            removeHeldCart(tx, clock, here, held.id, held);
        };
        counter.save(content, {.takesKot = true, .alongside = end});
    }
    void doAnything()
    {
        pass(1000 + anyOf(60'000));
        const int deed = anyOf(10);
        if (deed == 0)
            tablet.wire.set((isPhoneOffline = !isPhoneOffline) ? Wire::Cut : Wire::Whole);
        else if (deed < 4)
            serveTable(counter, "T" + QString::number(1 + anyOf(3)));
        else if (deed < 6)
            serveTable(tablet, "T" + QString::number(5 + anyOf(2)));
        else if (deed == 6)
            sellTakeaway();
        else if (deed == 7)
            sellSavedCart();
        else if (const QList<KitchenTicket> tickets = display(); !tickets.isEmpty())
            cook(tickets[anyOf(tickets.size())]);
        (void)counter.trySync();
        if (!isPhoneOffline)
            (void)tablet.trySync();
        (void)counter.trySync();
    }
};

}

INSTANTIATE_TEST_SUITE_P(Random, KitchenEvening, ::testing::Range(1, 1 + qEnvironmentVariableIntValue("EVENINGS", nullptr) + 4));

TEST_P(KitchenEvening, CooksEachDishOnce)
{
    for (int i = 0; i < 50; ++i)
        doAnything();
    tablet.wire.set(Wire::Whole);
    expectAgreement();
    for (const KitchenTicket &ticket : display())
        cook(ticket);
    expectAgreement();
    for (const KitchenTicket &ticket : display())
        EXPECT_TRUE(ticket.isReady()) << ticket.label.toStdString();
    for (const QString &note : wanted)
        if (takenOff.contains(note))
            EXPECT_LE(cooked.value(note), 1) << note.toStdString();
        else
            EXPECT_EQ(cooked.value(note), 1) << note.toStdString();
    if (HasFailure())
        ADD_FAILURE() << deeds.join(", ").toStdString() << (counter.refused + tablet.refused).join(", ").toStdString();
}
