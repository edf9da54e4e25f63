/*
 * Plays a random evening on counters and riders' phones with failing connections, then holds the
 * books on the server against the bills. SetUp() signs the riders in and gives them money
 * accounts; live() draws a till and an action for each step, through atTheDoor() for riders and
 * atTheCounter() for the others. Each till acts on what it knows itself, which may be out of date.
 * live() ends with everybody connected and in agreement, and only then can giveBackWhatIsTooMuch()
 * and after it expectRightMoney() be called. The draws here share one generator, so one draw more
 * or less changes everything that follows under the same seed.
 */
#pragma once
// An evening of own delivery: counters and riders, whose lines are cut again and again. What they do is drawn by lot.
#include "cloud/two_tills.h"
#include "features/delivery/delivery_charge.h"
#include "features/delivery/delivery_money.h"
#include "features/delivery/rider_accounts.h"
#include "features/delivery/rider_choice.h"
#include "features/delivery/rider_duties.h"
#include "features/money/money_commands.h"

struct DeliveryEvening : TwoTills, ::testing::WithParamInterface<int> {
    // Held by pointer, so the addresses that phones() gives out and the references from anyRider()
    // stay good when the list grows.
    std::vector<std::unique_ptr<BillingTill>> riders;
    std::mt19937 random;

    // The test framework makes the fixture without arguments, so the names need a default; a
    // fixture derived from this one can pass others.
    explicit DeliveryEvening(const QStringList &names = {"Ravi", "Suresh", "Joseph"}) : m_names(names) {}
    void SetUp() override
    {
        TwoTills::SetUp();
        QList<Actor> people;
        for (const QString &name : m_names) {
            const Actor rider{addStaff(cafeId, "delivery"), name};
            riders.push_back(std::make_unique<BillingTill>(server.url(), signIn(rider.id), rider));
            // A phone starts at the time of the test. From then on passTime() has to move it.
            riders.back()->device.now = now;
            people << rider;
        }
        // The accounts are made at the counter, and the phones must have them before the evening
        // starts: collect() looks for the rider's account on his own phone and throws if there is
        // none.
        waitFor(counter.data->change(cafeId, ensureRiderAccounts, counter.restaurant, people));
        expectAgreement(phones());
    }
    std::vector<BillingTill *> phones() const
    {
        std::vector<BillingTill *> all;
        for (const auto &rider : riders)
            all.push_back(rider.get());
        return all;
    }
    std::vector<BillingTill *> everybody()
    {
        std::vector<BillingTill *> all = phones();
        all.insert(all.end(), {&counter, &tablet});
        return all;
    }
    // Gives 0 to count - 1. The count must not be 0, as the remainder would be undefined; any()
    // therefore asks for an empty list first.
    int below(size_t count) { return int(random() % count); }
    BillingTill &anyRider() { return *riders[size_t(below(riders.size()))]; }
    BillingTill &anyCounter() { return below(2) ? counter : tablet; }
    // Between 1 and just under 61 seconds. pass() can't know of the riders' phones, which belong
    // to this fixture, so their clocks are moved here by the same amount.
    void passTime()
    {
        const qint64 passed = 1000 + below(60'000);
        pass(passed);
        for (const auto &rider : riders)
            rider->device.now += passed;
    }
    // Chooses among the deliveries this till knows of. If none fits there is no draw, so how many
    // numbers are used up depends on how the evening went.
    std::optional<Delivery> any(BillingTill &till, const std::function<bool(const Delivery &)> &fits)
    {
        QList<Delivery> fitting = till.deliveries().all();
        fitting.removeIf([&fits](const Delivery &delivery) { return !fits(delivery); });
        return fitting.isEmpty() ? std::nullopt : std::optional(fitting[below(size_t(fitting.size()))]);
    }
    // Waits until the till has done it and drops the result. A ValidationException passes through
    // to live(), which takes it as a refusal.
    template <class Command, class... Arguments>
    void tell(BillingTill &till, Command command, Arguments... arguments)
    {
        (void)waitFor(till.orders->change(cafeId, command, arguments...));
    }

    // One of 15 choices: 0 to 2 take a new order, 11 and 12 correct a paid bill, and 14 turns a
    // takeaway into a delivery. The others, cash from a rider included, happen only if the till
    // knows a delivery that is under way or has failed.
    void atTheCounter(BillingTill &till)
    {
        const auto isOpen = [](const Delivery &delivery) { return isUnderWay(delivery.status); };
        const int choice = below(15);
        if (choice == 14)
            return bringAfterAll(till);
        if (choice == 11 || choice == 12)
            return correct(till);
        if (choice < 3) {
            // Half the orders have a rider from the start and half a handover code. The code is
            // the one atTheDoor() gives, so a rider isn't stopped by it.
            const std::optional<Actor> rider = below(2) ? std::optional(anyRider().actor) : std::nullopt;
            const auto delivery = [&](const Bill &bill) {
                return Delivery::forBill(bill, {.rider = rider, .handoverCode = below(2) ? std::optional<QString>("1234") : std::nullopt}, {}, bill.createdAt);
            };
            till.save({.lines = {tea(1 + below(5))}, .type = OrderType::Delivery}, {.payLater = true, .delivery = delivery});
            return;
        }
        // Failed deliveries count too, since they can still be given to a rider, paid, cancelled
        // or delivered after all.
        const auto delivery = any(till, [&](const Delivery &each) { return isOpen(each) || each.status == DeliveryStatus::Failed; });
        const auto bill = delivery ? till.bill(delivery->id) : std::nullopt;
        if (!bill)
            return;
        // One time in five the rider is taken away instead of replaced. A payment in advance is
        // what is still to come two times in three, and otherwise 500 whatever the bill needs, so
        // it can be too little or too much. Choice 8 does nothing unless the delivery has failed.
        if (choice < 5)
            tell(till, giveDelivery, delivery->id, below(5) ? std::optional(anyRider().actor) : std::nullopt);
        else if (choice < 7)
            waitFor(till.billing->deliveryPrepaid(till.restaurant, *bill, {"upi", below(3) ? stillToCome(*delivery) : 500}, till.actor));
        else if (choice == 7)
            waitFor(till.billing->cancel(till.restaurant, *bill, {}, till.actor, "off"));
        else if (choice == 8 && delivery->status == DeliveryStatus::Failed)
            tell(till, deliverAfterAll, delivery->id, stillToCome(*delivery) > 0 ? std::optional(DoorPayment{{{"cash", stillToCome(*delivery)}}}) : std::nullopt);
        else if (choice == 9)
            takeCash(till, anyRider().actor);
        else if (choice == 13)
            tell(till, cancelDelivery, delivery->id);
        else if (choice == 10 && !bill->isSettled()) {
            // A settled bill isn't changed here but in correct(). Half the time the change also
            // pays the bill, and the payment is computed from the new lines, as the old total no
            // longer holds.
            BillContent content = changed(*bill);
            if (below(2))
                content.payments = {{"upi", computeTotals(content.lines, content.adjusts).total}};
            waitFor(till.billing->edit(till.restaurant, till.menu, *bill, content, till.actor));
        }
    }
    // They want something else, or fetch it themselves.
    BillContent changed(const Bill &bill)
    {
        // One in five becomes a takeaway, with its delivery charge replaced by an empty one. The
        // new lines are 1 to 5 teas whatever was ordered, so the total may fall below what has
        // been paid.
        const bool isFetched = below(5) == 0;
        return {.lines = {tea(1 + below(5))}, .adjusts = isFetched ? withDeliveryCharge(bill.adjusts, {}) : bill.adjusts, .type = isFetched ? OrderType::Takeaway : bill.type, .customer = bill.customer};
    }
    // They were to fetch it.
    void bringAfterAll(BillingTill &till)
    {
        // A bill changed to takeaway can still have its delivery in the list. A delivery whose
        // bill this till lacks is compared as an empty Bill, and the next lines ask again whether
        // there is one.
        const auto delivery = any(till, [&](const Delivery &each) { return till.bill(each.id).value_or(Bill()).type == OrderType::Takeaway; });
        const auto bill = delivery ? till.bill(delivery->id) : std::nullopt;
        if (bill && !bill->isSettled())
            waitFor(till.billing->edit(till.restaurant, till.menu, *bill, {.lines = bill->lines, .adjusts = bill->adjusts, .type = OrderType::Delivery, .customer = bill->customer}, till.actor));
    }
    // A bill that was paid, perhaps long after its rider has handed the money over.
    void correct(BillingTill &till)
    {
        const auto delivery = any(till, [&](const Delivery &each) { return till.bill(each.id).value_or(Bill()).isSettled(); });
        const auto bill = delivery ? till.bill(delivery->id) : std::nullopt;
        if (!bill)
            return;
        // One in three is cancelled. The rest get new lines, and paidAgain() works out the content
        // with cash, upi or no account named.
        if (below(3) == 0)
            return (void)waitFor(till.billing->cancel(till.restaurant, *bill, {}, till.actor, "cold"));
        const auto account = std::array<std::optional<QString>, 3>{"cash", "upi", std::nullopt}[size_t(below(3))];
        const BillContent typed = changed(*bill), content = till.device.run([&](Tx &tx) { return paidAgain(tx, cafeId, *bill, typed, account); });
        waitFor(till.billing->edit(till.restaurant, till.menu, *bill, content, till.actor));
    }
    // All that is on the rider's account as this counter knows it.
    void takeCash(BillingTill &till, const Actor &rider)
    {
        // The balance is read on this till and may be old if its line is cut. Nothing is taken
        // when it is zero or below. The same figure is given as the cash with the rider and as the
        // sum taken, so the two never differ.
        const auto account = till.device.run([&](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, cafeId), rider.id); });
        if (account && account->balance > 0)
            waitFor(till.data->change(cafeId, takeRidersCash, rider, CashWithRider{account->balance}, account->balance, till.actor));
    }
    // The money goes to the account of the rider himself, and it is the whole sum his phone thinks
    // is still to come. A missing account throws something live() doesn't catch, and so fails the
    // test.
    void collect(BillingTill &till, const Delivery &delivery)
    {
        const auto account = till.device.run([&](Tx &tx) { return riderAccountOf(allRecords<MoneyAccount>(tx, cafeId), till.actor.id); });
        tell(till, payDelivery, delivery.id, DoorPayment{{{account.value().id, stillToCome(delivery)}}});
    }
    // One call does one thing: collect a remainder, pick up, report a failure, or collect and
    // deliver. So a delivery needs at least two of its rider's turns, between which the counters
    // can change its bill.
    void atTheDoor(BillingTill &till)
    {
        const auto isRefused = [&](const Delivery &each) { return each.isMine(till.actor.id) && each.status == DeliveryStatus::Delivered && stillToCome(each) > 0; };
        if (const auto refused = any(till, isRefused))       // what they took was another sum than the bill's by then
            return collect(till, *refused);
        const auto delivery = any(till, [&](const Delivery &each) { return each.isMine(till.actor.id) && isUnderWay(each.status); });
        if (!delivery)
            return;
        if (delivery->status == DeliveryStatus::Assigned)
            return tell(till, deliveryStep, delivery->id, DeliveryStatus::PickedUp, StepDetails());
        if (below(6) == 0)
            return tell(till, deliveryStep, delivery->id, DeliveryStatus::Failed, StepDetails{.reason = "Nobody there"});
        // Money comes before the step to Delivered. If the payment is refused, the exception
        // leaves the delivery under way for another turn.
        if (stillToCome(*delivery) > 0)
            collect(till, *delivery);
        tell(till, deliveryStep, delivery->id, DeliveryStatus::Delivered, StepDetails{.code = "1234"});
    }
    void live(unsigned seed)
    {
        random.seed(seed);
        for (int step = 0; step < 1000; ++step) {
            passTime();
            // A rider is drawn even if a counter then gets the turn. Which role is played follows
            // from whether till and rider are the same object, so till has to stay a reference.
            BillingTill &rider = anyRider(), &till = below(2) ? rider : anyCounter();
            // Of eight draws one breaks the line, one mends it, one syncs and five do something.
            // Of the broken lines two in three are cut and the rest lose replies.
            switch (below(8)) {
            case 0: till.wire.set(below(3) ? Wire::Cut : Wire::LosesReplies); break;
            case 1: till.wire.set(Wire::Whole); break;
            case 2: till.trySync(); break;
            default:
                try {
                    &till == &rider ? atTheDoor(till) : atTheCounter(till);
                } catch (const ValidationException &) {      // somebody was quicker, and the person is told
                }
            }
        }
        // Every line is mended before anybody syncs.
        const std::vector<BillingTill *> all = everybody();
        for (BillingTill *till : all)
            till->wire.set(Wire::Whole);
        for (BillingTill *till : all)
            (void)till->trySync();       // one that began while the line was cut still fails
        expectSameEverywhere(phones());
    }
    // A counter that didn't know of a payment has made its bill smaller. Whoever settles it hears what to give back.
    void giveBackWhatIsTooMuch()
    {
        const Deliveries deliveries = counter.deliveries();
        for (const Delivery &delivery : deliveries.all()) {
            const Bill bill = counter.bill(delivery.id).value();
            // A bill of 300 for which 500 came in is dealt with here; one with 300 or less paid is
            // left as it is.
            if (bill.status != BillStatus::Unpaid || sumOf(delivery.paidSoFar()) <= bill.total)
                continue;
            // Settling must be refused as long as too much is paid. The edit then makes the
            // payments exactly the total.
            EXPECT_THROW(waitFor(counter.billing->settle(counter.restaurant, bill, {}, asha)), ValidationException);
            waitFor(counter.billing->edit(counter.restaurant, counter.menu, bill, {.lines = bill.lines, .adjusts = bill.adjusts, .type = bill.type, .payments = {{"upi", bill.total}}}, asha));
        }
        expectSameEverywhere(phones());
    }
    QMap<QString, qint64> expectRightMoney() // gives what came in for bills, by account
    {
        QMap<QString, qint64> inBooks, inBills, handedOver;
        const auto count = [&](Tx &tx) {
            tx.each("SELECT entry FROM history WHERE restaurant_id = ?", [&](SQLite::Statement &row) {
                const JsonObject entry = parseJsonObject(utf8In(row.getColumn(0)));
                // Entries with a "ref" that aren't transfers count as money of bills; the others
                // count as moved between accounts. Amounts have a sign: a rider who collected 300
                // and handed over 300 has 300 in the one map, -300 in the other, and a balance of
                // 0.
                const bool isSale = entry.contains("ref") && textAt(entry, "t") != txnTypeCode(TxnType::Transfer);
                for (const MoneyLine &line : MoneyLine::listFrom(memberOf(entry, "l")))      // stock has others
                    (isSale ? inBooks : handedOver)[line.accountId] += line.paise;
            }, cafeId);
        };
        server.store.transaction(count);
        const auto accounts = counter.device.run([&](Tx &tx) { return allRecords<MoneyAccount>(tx, cafeId); });
        const Deliveries deliveries = counter.deliveries();
        for (const Delivery &delivery : deliveries.all()) {
            const Bill bill = counter.bill(delivery.id).value();
            const bool isOff = bill.status == BillStatus::Voided;
            EXPECT_FALSE(isOff && isUnderWay(delivery.status)) << "a rider is still on the way for a cancelled bill";
            // A cancelled bill should have left nothing in the books, a settled one what it says
            // came in, and an open one what its delivery has been paid so far.
            const Payments paid = isOff ? Payments() : bill.isSettled() ? bill.moneyIn() : delivery.paidSoFar();
            qint64 sum = 0;
            for (const Payment &payment : paid) {
                inBills[payment.account] += payment.amount;
                sum += payment.amount;
            }
            EXPECT_LE(sum, bill.total) << "paid twice: " << bill.number.toStdString();
        }
        for (const MoneyAccount &account : accounts) {
            // An account missing from either map counts as 0, so money booked for no bill shows up
            // as well as money that was never booked.
            EXPECT_EQ(inBooks.value(account.id), inBills.value(account.id)) << account.name.toStdString();
            if (account.kind == AccountKind::Rider)
                EXPECT_EQ(account.balance, inBills.value(account.id) + handedOver.value(account.id)) << account.name.toStdString();
        }
        return inBills;
    }

private:
    const QStringList m_names;
};
