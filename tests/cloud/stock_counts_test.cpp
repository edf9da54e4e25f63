// A random week of one kitchen on two tills that don't always hear of each other: what each stock count finds missing is only what was
// really taken away.
//   WEEKS=100 build/dev/tests/cloud_tests --gtest_filter='Weeks*'     as many, in place of a few
#include "cloud/store/history.h"
#include "cloud/two_tills.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/inventory/production.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/table_bills.h"
#include <random>

namespace {

struct KitchenWeek : TwoTills, ::testing::WithParamInterface<int> {
    std::mt19937 random{unsigned(GetParam())};
    int upTo(int most) { return int(random() % unsigned(most)); }

    StockUse shelf{{"milk", 100}, {"tomato", 40}, {"gravy", 5}}, stolen;
    QMap<QString, QStringList> missing;              // by item: what its counts have to find
    struct Mistake { BillingTill *till; Bill bill; double cups; };   // that were really served; none: it was billed twice
    std::vector<Mistake> mistakes;

    void SetUp() override
    {
        TwoTills::SetUp();
        for (const char *id : {"tomato", "gravy"})
            waitFor(counter.data->change(cafeId, saveItem, InventoryItem{.id = id, .name = id, .unit = "kg", .cost = 3000}, shelf[id]));
        expectSameEverywhere();
    }
    void take(const QString &item, double qty) { shelf[item] = round3(shelf[item] - qty); }

    void correct(const Mistake &mistake)
    {
        mistake.till->device.run([&](Tx &tx) {
            if (mistake.cups > 0)
                editBill(tx, mistake.till->desk(), cafeMenu(), mistake.bill, paid({tea(mistake.cups)}, upTo(2) ? "cash" : "upi"));
            else
                cancelBill(tx, mistake.till->desk(), mistake.bill, {}, "Duplicate bill");
        });
    }
    void closeTables()
    {
        for (BillingTill *till : {&counter, &tablet})
            till->device.run([&](Tx &tx) { billGuests(tx, *till, false); });
    }
    QString tableOf(const BillingTill &till) const { return &till == &counter ? "T1" : "T2"; }
    void billGuests(Tx &tx, BillingTill &till, bool payLater)
    {
        const auto state = runningTables(tx, till.desk().clock, cafeId).value(tableOf(till));
        const auto *table = std::get_if<RunningTable>(&state);
        if (!table)
            return;
        const RunOrder &order = table->order;
        const QList<BillLine> lines = linesToBill(order, order.printed ? storedBill(tx, cafeId, order.printed->billId) : std::nullopt);
        if (!lines.isEmpty())
            billTable(tx, till.desk(), cafeMenu(), {tableOf(till), tableOf(till), order}, paid(lines), payLater);
    }
    void buy(Tx &tx, const Desk &desk)
    {
        const Buyer buyer{desk.restaurant, desk.actor};
        Purchase delivery{.key = ShortIds::create(), .createdAt = desk.clock.milliseconds(),
                          .lines = {{.itemId = "tomato", .qty = 1.0 + upTo(8), .unitCost = 4000, .name = "Tomato", .unit = "kg", .ordered = 8}}};
        take("tomato", -delivery.lines[0].qty);
        const Received received = receivePurchase(tx, desk.clock, cafeId, buyer, {.purchase = delivery, .paidFrom = "cash"});
        if (const auto rest = restOfOrder(received.purchase); rest && upTo(2)) {
            take("tomato", -rest->lines[0].qty);
            receivePurchase(tx, desk.clock, cafeId, buyer, {.purchase = *rest, .paidFrom = "cash"});
        }
        if (upTo(3) == 0) {
            take("tomato", 1);
            sendStockBack(tx, desk.clock, cafeId, buyer, delivery.key, {{"tomato", 1}});
        }
    }
    void countSome(Tx &tx, const Clock &clock)
    {
        StockUse counted;
        for (const auto &[item, qty] : shelf.asKeyValueRange()) {
            if (upTo(3) == 0)
                continue;
            counted[item] = qty;
            missing[item] << QString::number(-stolen.take(item));
        }
        count(tx, clock, cafeId, counted, {});
    }
    void work(Tx &tx, BillingTill &till)
    {
        const Desk desk = till.desk();
        const double cups = 1 + upTo(4);
        const auto sell = [&](double billed) { return saveBill(tx, desk, cafeMenu(), paid({tea(billed)})); };
        switch (upTo(11)) {
        case 0: sell(cups); return take("milk", cups * 0.1);
        case 1: case 2: sendKot(tx, desk, tableOf(till), {tea(cups)}); return take("milk", cups * 0.1);
        case 3: return billGuests(tx, till, upTo(2));
        case 4: return mistakes.push_back({&till, sell(cups), 0});
        case 5: mistakes.push_back({&till, sell(1 + upTo(5)), cups}); return take("milk", cups * 0.1);
        case 6: return buy(tx, desk);
        case 7:
            take("tomato", 0.6);
            take("gravy", -0.5);
            return recordBatch(tx, desk.clock, cafeId, {.itemId = "gravy", .qty = 0.5, .inputs = {{"tomato", 0.6}}});
        case 8: case 9: {
            const QString item = QStringList{"milk", "tomato", "gravy"}[upTo(3)];
            take(item, 0.25);
            if (upTo(2))
                return waste(tx, desk.clock, cafeId, item, 0.25, WasteReason::Spoiled, {});
            stolen[item] += 0.25;
            return;
        }
        default: return countSome(tx, desk.clock);
        }
    }
};

}

INSTANTIATE_TEST_SUITE_P(Weeks, KitchenWeek, ::testing::Range(1, 1 + std::max(4, qEnvironmentVariableIntValue("WEEKS"))));

TEST_P(KitchenWeek, CountsFindOnlyWhatWasTakenAway)
{
    const qint64 opening = now;
    for (int step = 0; step < 7 * 20; ++step) {
        pass(1000 + upTo(25 * 60'000));
        BillingTill &till = upTo(2) ? counter : tablet;
        till.device.run([&](Tx &tx) { work(tx, till); });
        if (!mistakes.empty() && upTo(5) == 0) {
            const size_t which = size_t(upTo(int(mistakes.size())));
            correct(mistakes[which]);
            mistakes.erase(mistakes.begin() + int(which));
        }
        if (upTo(6) == 0)
            till.wire.set(upTo(2) ? Wire::Whole : Wire::Cut);
        if (upTo(3) == 0)
            till.trySync();
        if (step % 20 == 19) {
            closeTables();
            pass(opening + (1 + step / 20) * 24 * 3'600'000LL - now);
        }
    }
    for (const Mistake &mistake : mistakes)
        correct(mistake);
    for (BillingTill *till : {&counter, &tablet}) {
        till->wire.set(Wire::Whole);
        till->trySync();
    }
    expectSameEverywhere();
    for (const auto &[item, qty] : shelf.asKeyValueRange()) {
        QStringList found;
        server.store.transaction([&](Tx &tx) {
            EXPECT_NEAR(recordWith<InventoryItem>(tx, cafeId, item)->qty, qty + stolen.value(item), 0.0005) << item.toStdString();
            for (const JsonObject &entry : cloud::entriesAfter(tx, cafeId, "inv/" + item, 0))
                for (const Json &line : entry.at("l").as_array())
                    if (line.as_array().size() > 5 && textOf(line.as_array()[0]) == item)
                        found << QString::number(*numberOf(line.as_array()[1]));
        });
        EXPECT_EQ(found.join(' ').toStdString(), missing.value(item).join(' ').toStdString()) << item.toStdString();
    }
}
