// A random week of one kitchen on three tills that don't always hear of each other, one of them for whole days, and of a branch with which it
// shares tomatoes: what each stock count finds missing is only what was really taken away.
//   WEEKS=100 build/dev/tests/cloud_tests --gtest_filter='Weeks*'     as many, in place of a few
#include "cloud/store/history.h"
#include "cloud/two_tills.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/inventory/production.h"
#include "features/outlets/outlets_repository.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/held_carts.h"
#include "features/selling/table_bills.h"
#include "features/tables/table_commands.h"
#include <random>

namespace {

// Plays a random week on three tills and a branch, and keeps plain numbers beside it of what
// really lies on the shelves. work() does one random deed in a transaction of a till and moves
// shelf by what the kitchen really used, whatever the bill says. Theft changes only shelf and
// stolen, so the next count of that item has to find it, and countSome() notes that in missing.
// The store and these numbers may differ while tills are offline or bills are wrong. So they are
// compared only at the end, once bills are corrected, typed counts saved and the tills synced.
struct KitchenWeek : TwoTills, ::testing::WithParamInterface<int> {
    // The parameter is the seed, so a week that fails can be played again by its number.
    std::mt19937 random{unsigned(GetParam())};
    // Gives 0 to most - 1, so upTo(2) tosses a coin. Zero would divide by zero: whoever picks from
    // a list checks first that it has something.
    int upTo(int most) { return int(random() % unsigned(most)); }

    BillingTill phone{server.url(), signIn(owner), asha};
    const std::array<BillingTill *, 3> tills{&counter, &tablet, &phone};
    std::set<BillingTill *> offline;
    const HeldPlace here{.restaurantId = cafeId};
    // SetUp() saves tomato and gravy with these amounts but not milk, so its 100 has to match the
    // stock that is stored for it elsewhere.
    StockUse shelf{{"milk", 100}, {"tomato", 40}, {"gravy", 5}}, stolen;
    QMap<QString, QStringList> missing;              // by item: what its counts have to find
    // The time of typing is kept with the amounts. What is used between typing and saving must not
    // look like a loss that the count has found.
    struct Typed { BillingTill *till; qint64 at; StockUse counted; };
    std::vector<Typed> typed;                        // and not saved yet: the kitchen goes on meanwhile
    const QString branchId = "26BRANCH00";
    Device branch{server.url()};
    double branchTomatoes = 30;
    QStringList missingAtBranch;
    struct Trip { QString id; bool isToBranch; double kilos; };
    std::vector<Trip> trips;                         // of tomatoes that are on their way
    struct Mistake { BillingTill *till; Bill bill; double cups; };   // that were really served; none: it was billed twice
    std::vector<Mistake> mistakes;

    void SetUp() override
    {
        TwoTills::SetUp();
        for (const char *id : {"tomato", "gravy"})
            waitFor(counter.data->change(cafeId, saveItem, InventoryItem{.id = id, .name = id, .unit = "kg", .cost = 3000}, shelf[id]));
        // The branch has to exist on the server, with this owner, before its device signs in and
        // saves a tomato there.
        server.store.transaction([this](Tx &tx) { cloud::addRestaurant(tx, owner, {.id = branchId, .name = "Branch", .country = "IN"}); });
        waitFor(branch.get<TokenStore>()->write(signIn(owner)));
        waitFor(branch.get<RestaurantDataRepository>()->change(branchId, saveItem, InventoryItem{.id = "tomato", .name = "tomato", .unit = "kg"}, branchTomatoes));
        waitFor(branch.get<RestaurantDataRepository>()->sync(branchId));
        expectSameEverywhere({&phone});
    }
    void wait(qint64 milliseconds)           // nothing is on its way meanwhile: tills take their time from answers
    {
        // Requests are closed before any clock moves, or one that is under way would see hours go
        // by. The phone and the branch device are this fixture's own, so their clocks are moved
        // here by the same time as the others.
        for (BillingTill *till : tills) {
            till->orders->close();
            till->data->close();
        }
        branch.get<RestaurantDataRepository>()->close();
        pass(milliseconds);
        phone.device.now += milliseconds;
        branch.now += milliseconds;
    }
    void connect(BillingTill &till, bool isOnline)
    {
        // The wire and the set change together: the test asks the set whether a till can reach the
        // server.
        till.wire.set(isOnline ? Wire::Whole : Wire::Cut);
        if (isOnline)
            offline.erase(&till);
        else
            offline.insert(&till);
    }
    // A negative quantity puts something on the shelf. Rounding at each step keeps small errors of
    // fractions such as 0.1 from adding up over a week.
    void take(const QString &item, double qty) { shelf[item] = round3(shelf[item] - qty); }

    void correct(const Mistake &mistake)
    {
        mistake.till->device.run([&](Tx &tx) {
            // The shelf isn't touched here, as it followed the cups that were served when the
            // mistake was made. If 3 teas were billed and 4 served, it lost 0.4 of milk then, and
            // the bill now comes to say 4.
            if (mistake.cups > 0)
                editBill(tx, mistake.till->desk(), cafeMenu(), mistake.bill, paid({tea(mistake.cups)}, upTo(2) ? "cash" : "upi"));
            else
                cancelBill(tx, mistake.till->desk(), mistake.bill, {}, "Duplicate bill");
        });
    }
    void closeTables()
    {
        for (BillingTill *till : tills)
            till->device.run([&](Tx &tx) {
                billGuests(tx, *till, false);
                for (const HeldCart &held : heldCarts(tx, here))
                    billCart(tx, till->desk(), held);
            });
    }
    QStringList tablesOf(const BillingTill &till) const
    {
        // Each till serves two tables of its own, such as T1 and T1b, so tills that can't hear
        // each other don't bill the same guests.
        const QString first = &till == &counter ? "T1" : &till == &tablet ? "T2" : "T3";
        return {first, first + "b"};
    }
    QString someTable(const BillingTill &till) { return tablesOf(till)[upTo(2)]; }
    static std::optional<SeenTable> guestsAt(Tx &tx, const QString &id)
    {
        const auto state = runningTables(tx, cafeId).value(id);
        // A table can have a state that is no running order, and an order can be without a number.
        // Both count as nobody to bill or move.
        const auto *table = std::get_if<RunningTable>(&state);
        return table && table->order.no ? std::optional(SeenTable{id, id, table->order}) : std::nullopt;
    }
    void billGuests(Tx &tx, BillingTill &till, bool payLater)
    {
        for (const QString &id : tablesOf(till))
            if (const auto seen = guestsAt(tx, id)) {
                const auto &printed = seen->order.printed;
                // A printed bill is looked up in the same transaction, as its lines count for what
                // is to be billed now. Without one, only the order decides.
                const QList<BillLine> lines = linesToBill(seen->order, printed ? storedBill(tx, cafeId, printed->billId) : std::nullopt);
                if (!lines.isEmpty())
                    billTable(tx, till.desk(), cafeMenu(), *seen, paid(lines), payLater);
            }
    }
    // They sit down elsewhere, perhaps with others, or one of them leaves.
    void moveGuests(Tx &tx, BillingTill &till)
    {
        const QString id = someTable(till), other = tablesOf(till)[id.endsWith('b') ? 0 : 1];
        const auto seen = guestsAt(tx, id);
        if (!seen || seen->order.printed)
            return;
        const Guests guests{id, seen->order.no, seen->order.by.id};
        const QList<BillLine> lines = seen->order.unbilledLines();
        const auto others = guestsAt(tx, other);
        // The map is asked whether the other table is free, since guestsAt() also gives nothing
        // for one that has another kind of state. Only orders without a printed bill or split
        // bills are merged. In the cases that are left, one guest pays the whole first line, if
        // there is one.
        if (!runningTables(tx, cafeId).contains(other) && upTo(2))
            ::moveGuests(tx, cafeId, guests, other, till.actor);
        else if (others && !others->order.printed && others->order.parts.isEmpty() && seen->order.parts.isEmpty())
            mergeTables(tx, cafeId, guests, {other}, till.actor);
        else if (!lines.isEmpty())
            partBill(tx, till.desk(), cafeMenu(), *seen, paid({lines.first()}));
    }
    void billCart(Tx &tx, const Desk &desk, const HeldCart &held)
    {
        // The cart is removed along with the saving of its bill, so that it can't be billed a
        // second time. Its KOTs go with the bill, as the kitchen has cooked them already.
        saveBill(tx, desk, cafeMenu(), paid(held.cart.lines),
                 {.alongside = [&](Tx &, const Bill &) { removeHeldCart(tx, here, held.id, held); }, .kots = held.kots});
    }
    // Guests order more while they wait, and somebody notes where they sit.
    void serveSavedCart(Tx &tx, const Desk &desk, double cups)
    {
        HeldCart held = heldCarts(tx, here).value(0);
        // A cart of which the kitchen has nothing gets a tea first, and so does the empty one that
        // value(0) gives when none is held. Otherwise 0 adds a tea, 1 changes the note, 2 and 3
        // bill it. Only the tea takes milk.
        const int deed = held.kitchen.isEmpty() ? 0 : upTo(4);
        if (deed == 1) {
            held.cart.note = "Window " + QString::number(upTo(100));
            putHeldCart(tx, here, held);
        } else if (deed > 1) {
            billCart(tx, desk, held);
        } else {
            take("milk", cups * 0.1);
            held.cart.lines << tea(cups, "L" + QString::number(held.cart.nextLineNo++));
            sendHeldCart(tx, here, held);
        }
    }
    // Some of it falls off the van, or all of it comes back.
    void carryTomatoes(BillingTill &till)
    {
        struct Outlet {
            QString id;
            std::shared_ptr<OutletsRepository> people;
            // A reference, so that copies of an outlet in the pairs below still change the one
            // number that is kept for its shelf.
            double &tomatoes;
        };
        const Outlet cafe{cafeId, till.device.get<OutletsRepository>(), shelf["tomato"]}, other{branchId, branch.get<OutletsRepository>(), branchTomatoes};
        if (trips.empty() || upTo(2)) {
            const Trip trip{ShortIds::create(), upTo(2) == 0, 1.0 + upTo(3)};
            const auto &[from, to] = trip.isToBranch ? std::pair(cafe, other) : std::pair(other, cafe);
            const OutletsRepository::Quantities kilos{{"tomato", trip.kilos}};
            if (upTo(2)) {
                waitFor(from.people->send(from.id, {.id = trip.id, .outletId = to.id, .quantities = kilos}));
            } else {
                waitFor(to.people->request(to.id, {.id = trip.id, .outletId = from.id, .quantities = {{"tomato", 5}}}));
                // A request that is turned down moves nothing: there is no trip to remember and
                // both shelves stay as they are.
                if (upTo(3) == 0)
                    return (void)waitFor(from.people->cancel(from.id, trip.id, "We need them"));
                waitFor(from.people->dispatch(from.id, trip.id, kilos, 0));
            }
            // Tomatoes leave the sender's shelf when they set off. Until they are received or come
            // back, they are on neither shelf.
            from.tomatoes -= trip.kilos;
            trips.push_back(trip);
            return;
        }
        const Trip trip = trips.back();
        trips.pop_back();
        const auto &[from, to] = trip.isToBranch ? std::pair(cafe, other) : std::pair(other, cafe);
        if (upTo(3) == 0) {
            waitFor(to.people->cancel(to.id, trip.id, "No room"));
            from.tomatoes += trip.kilos;
        } else {
            // Half a kilo may be lost on the way, and the sender doesn't get it back: of 3 kg
            // sent, 2.5 may arrive, so one shelf loses 3 and the other gains 2.5.
            const double came = trip.kilos - 0.5 * upTo(2);
            waitFor(to.people->receive(to.id, trip.id, {{"tomato", came}}, {}));
            to.tomatoes += came;
        }
    }
    void countAtBranch()
    {
        // Nobody steals at the branch, so each count there has to find a difference of 0.
        waitFor(branch.get<RestaurantDataRepository>()->change(branchId, count, StockUse{{"tomato", branchTomatoes}}, QString()));
        missingAtBranch << "0";
    }
    void buy(Tx &tx, const Desk &desk)
    {
        const Buyer buyer{desk.restaurant, desk.actor};
        Purchase delivery{.key = ShortIds::create(), .createdAt = desk.clock.milliseconds(),
                          .lines = {{.itemId = "tomato", .qty = 1.0 + upTo(8), .unitCost = 4000, .name = "Tomato", .unit = "kg", .ordered = 8}}};
        take("tomato", -delivery.lines[0].qty);
        const Received received = receivePurchase(tx, cafeId, buyer, {.purchase = delivery, .paidFrom = "cash"});
        if (const auto rest = restOfOrder(received.purchase); rest && upTo(2)) {
            take("tomato", -rest->lines[0].qty);
            receivePurchase(tx, cafeId, buyer, {.purchase = *rest, .paidFrom = "cash"});
        }
        // At least 1 kg was delivered, so there is enough to send one back.
        if (upTo(3) == 0) {
            take("tomato", 1);
            sendStockBack(tx, cafeId, buyer, delivery.key, {{"tomato", 1}});
        }
    }
    void countSome(Tx &tx, BillingTill &till)
    {
        StockUse counted;
        for (const auto &[item, qty] : shelf.asKeyValueRange()) {
            if (upTo(3) == 0)
                continue;
            counted[item] = qty;
            // Taking the item out of stolen starts its next count from nothing. After two thefts
            // of 0.25 this count has to find -0.5, and the next one 0 if nothing more goes.
            missing[item] << QString::number(-stolen.take(item));
        }
        if (upTo(2))
            count(tx, cafeId, counted, {});
        else
            typed.push_back({&till, tx.clock().running(), counted});
    }
    void saveCount()
    {
        // The count typed last is saved first, so counts can reach the store in another order than
        // they were made. There has to be one, as callers check.
        const Typed last = typed.back();
        typed.pop_back();
        last.till->device.run([&](Tx &tx) { countInTurn(tx, cafeId, {{last.at, last.counted}}); });
    }
    void work(Tx &tx, BillingTill &till)
    {
        const Desk desk = till.desk();
        const double cups = 1 + upTo(4);
        const auto sell = [&](double billed) { return saveBill(tx, desk, cafeMenu(), paid({tea(billed)})); };
        // A cup takes 0.1 of milk, so 3 cups take 0.3. Numbers 18 and 19 are left for a count.
        switch (upTo(20)) {
        case 0: sell(cups); return take("milk", cups * 0.1);
        case 1: case 2: case 16: case 17: sendKot(tx, desk, someTable(till), {tea(cups)}); return take("milk", cups * 0.1);
        case 3: return billGuests(tx, till, upTo(2));
        case 4: return mistakes.push_back({&till, sell(cups), 0});
        // One number of cups is billed and another served. The shelf follows what was served, and
        // the bill is put right later or at the end of the week.
        case 5: mistakes.push_back({&till, sell(1 + upTo(5)), cups}); return take("milk", cups * 0.1);
        case 6: return buy(tx, desk);
        case 7:
            take("tomato", 0.6);
            take("gravy", -0.5);
            return recordBatch(tx, cafeId, {.itemId = "gravy", .qty = 0.5, .inputs = {{"tomato", 0.6}}});
        case 8: case 9: {
            const QString item = QStringList{"milk", "tomato", "gravy"}[upTo(3)];
            // The quarter is gone from the shelf either way. It is written down as waste, or only
            // stolen knows of it.
            take(item, 0.25);
            if (upTo(2))
                return waste(tx, cafeId, item, 0.25, WasteReason::Spoiled, {});
            stolen[item] += 0.25;
            return;
        }
        case 10: case 11: case 12: return serveSavedCart(tx, desk, cups);
        case 13: case 14: case 15: return moveGuests(tx, till);
        default: return countSome(tx, till);
        }
    }
    void expectFound(const QString &restaurantId, const QString &item, double qty, const QStringList &missing)
    {
        QStringList found;
        server.store.transaction([&](Tx &tx) {
            EXPECT_NEAR(recordWith<InventoryItem>(tx, restaurantId, item)->qty, qty, 0.0005) << item.toStdString();
            // Of the item's entries, only lines with more than five values are read, and the
            // second value is what was found. The lists are compared as text, so the number and
            // order of counts matter too.
            for (const JsonObject &entry : cloud::entriesAfter(tx, restaurantId, "inv/" + item, 0))
                for (const Json &line : entry.at("l").as_array())
                    if (line.as_array().size() > 5 && textOf(line.as_array()[0]) == item)
                        found << QString::number(*numberOf(line.as_array()[1]));
        });
        EXPECT_EQ(found.join(' ').toStdString(), missing.join(' ').toStdString()) << item.toStdString();
    }
};

}

// Without WEEKS the variable reads as 0 and seeds 1 to 4 run. With 100 it is 1 to 100, and fewer
// than four can't be asked for.
INSTANTIATE_TEST_SUITE_P(Weeks, KitchenWeek, ::testing::Range(1, 1 + std::max(4, qEnvironmentVariableIntValue("WEEKS"))));

TEST_P(KitchenWeek, CountsFindOnlyWhatWasTakenAway)
{
    const qint64 opening = now;
    for (int step = 0; step < 7 * 20; ++step) {
        wait(1000 + upTo(25 * 60'000));
        if (step % 20 == 0)
            connect(phone, upTo(2));
        BillingTill &till = *tills[size_t(upTo(3))];
        till.device.run([&](Tx &tx) { work(tx, till); });
        wait(1000);
        // A trip waits for the server's answers, which a till that is cut off wouldn't get.
        if (!offline.contains(&till) && upTo(4) == 0)
            carryTomatoes(till);
        wait(1000);
        if (upTo(10) == 0)
            countAtBranch();
        if (!mistakes.empty() && upTo(5) == 0) {
            const size_t which = size_t(upTo(int(mistakes.size())));
            correct(mistakes[which]);
            mistakes.erase(mistakes.begin() + int(which));
        }
        if (!typed.empty() && upTo(5) == 0)
            saveCount();
        if (&till != &phone && upTo(6) == 0)
            connect(till, upTo(2));
        if (upTo(3) == 0)
            till.trySync();
        if (step % 20 == 19) {
            closeTables();
            // Moves on to a whole number of days after the opening: step 19 ends at 24 hours, step
            // 139 at 168. The waits of one day's steps come to less than 8.4 hours, so there is
            // time left to wait.
            wait(opening + (1 + step / 20) * 24 * 3'600'000LL - now);
        }
    }
    // A wrong bill still uses the wrong amount of milk. It has to be right, and typed counts
    // saved, before the last sync carries all of it to the server.
    for (const Mistake &mistake : mistakes)
        correct(mistake);
    while (!typed.empty())
        saveCount();
    for (BillingTill *till : tills) {
        till->wire.set(Wire::Whole);
        till->trySync();
    }
    waitFor(branch.get<RestaurantDataRepository>()->sync(branchId));
    expectSameEverywhere({&phone});
    // What was stolen since an item's last count is still in the books: with 20 on the shelf and
    // 0.25 stolen, the store has to say 20.25.
    for (const auto &[item, qty] : shelf.asKeyValueRange())
        expectFound(cafeId, item, qty + stolen.value(item), missing.value(item));
    expectFound(branchId, "tomato", branchTomatoes, missingAtBranch);
}
