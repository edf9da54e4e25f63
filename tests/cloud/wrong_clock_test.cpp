// Somebody has set a till's date wrong, or its battery is empty. What it sells is of today for everybody all the same.
#include "cloud/store/changed_docs.h"
#include "cloud/two_tills.h"
#include "core/business_day.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "core/network/api_client.h"
#include "features/account/account_repository.h"
#include "features/auth/session_controller.h"
#include "features/day/cash_day.h"
#include "features/day/shifts.h"
#include "features/kitchen/kitchen_bills.h"
#include "features/orders/bill_texts.h"
#include "features/money/expense_commands.h"
#include "features/orders/day_closes.h"
#include "features/orders/retimed_orders.h"
#include "features/purchases/purchase_commands.h"
#include "features/selling/held_carts.h"
#include "features/tables/guest_orders.h"

constexpr qint64 minute = 60'000, day = 1440 * minute;

// Gives a till a computer whose clock is wrong. now is the true time, which the tests move by
// hand, and device.wrong is added to it to give what the computer itself shows. The tests compare
// what a till believes, stores and sends with now, and with what the tablet gets through the
// server.
struct WrongClock : TwoTills {
    // The computer was off, and its clock is wrong since.
    void startComputer(BillingTill &till, qint64 wrong)
    {
        till.device.now = now;
        till.device.wrong = wrong;
        till.device.started = now - 2 * minute;
        till.device.run([](Tx &tx) {
            // The stored notes end in the name of the boot they were made in: [1,5,"x"] becomes
            // [1,5,"x before"], so they are no longer of the present boot. The key clock.offsetMs
            // isn't matched, since its second part begins with o. The time is recalled only after
            // this, so that it goes by the changed notes.
            tx.run("UPDATE key_values SET value = replace(value, '\"]', ' before\"]') WHERE key GLOB 'clock.[hs]*'");
            recallServerTime(tx);
        });
    }
    // The time as the till believes it, with its corrections, not as the computer shows it.
    qint64 timeAt(Device &device) { return device.get<Clock>()->milliseconds(); }
    template <class T>
    void expectShown(const std::shared_ptr<Live<T>> &live, const std::function<bool(const T &)> &isRight)
    {
        // A live value can be ready with an older state first, so this waits for the right one and
        // fails only if that doesn't come.
        EXPECT_TRUE(spinUntil([&] { return live->isReady() && isRight(live->value()); }));
    }
};

TEST_F(WrongClock, SellsForTheSameDayAndKitchenAsAllOthers)
{
    // Adds up over the rounds: they all sell in the same cafe, and now stays where it is.
    qint64 cash = 0;
    // The last error, -now, puts the computer's clock at zero, the start of 1970.
    for (const qint64 wrong : {-day, day, -30 * day, 30 * day, -now}) {
        SCOPED_TRACE(wrong / day);
        BillingTill till(server.url(), signIn(owner), asha);
        till.device.wrong = wrong;
        const auto orders = qrOrdersProvider(till.device.providers, cafeId);     // a page that is open from the start
        ASSERT_TRUE(till.trySync());
        const Bill bill = till.save({.lines = {tea()}, .type = OrderType::Takeaway, .payments = {{"cash", 1500}}}, {.takesKot = true});
        cash += bill.total;
        ASSERT_TRUE(till.trySync() && tablet.trySync());
        // The business day begins 240 minutes after midnight, at 4:00, so a bill of 2:00 is still
        // of the day before.
        const int today = businessDay(QDateTime::fromMSecsSinceEpoch(now), 240);
        for (BillingTill *each : {&till, &tablet}) {
            EXPECT_TRUE(each->device.run([&](Tx &tx) { return std::ranges::count(billsOfDay(tx, cafeId, today), bill.id, &Bill::id); }));
            expectShown<BillList>(kitchenBillsProvider(each->device.providers, cafeId), [&](const auto &bills) { return std::ranges::count(bills, bill.id, &Bill::id) == 1; });
        }
        const DayWindow window = dayWindow(bill.businessDay, 240);
        // The window comes from the bill's own day, so the cash is found only if the server has it
        // at a time within that same day.
        const CashLedger ledger = waitFor(fetchCash(till.device.get<ApiClient>(), cafeId, window.start.toMSecsSinceEpoch(), window.end.toMSecsSinceEpoch()));
        EXPECT_EQ(cashDay(ledger, {}, window).of(CashKind::Bills), cash);

        // Both are stamped with the true time. To a clock that is a day ahead they look a day old,
        // to one that is a day behind they lie in the future, and neither may hide them. The ids
        // are the same in each round, so one of each is expected and not one more every time.
        server.store.transaction([&](Tx &tx) {
            cloud::storeBoardDoc(tx, cafeId, "call", "T1", JsonObject{{"at", now / 1000}});
            cloud::storeBoardDoc(tx, cafeId, "qr", "Priya", {{"t", "T2"}, {"at", now / 1000}, {"n", "Priya"}, {"i", *parseJson(R"([["L1","tea","Tea",1,1500,5,0,0]])")}});
        });
        ASSERT_TRUE(till.trySync());
        expectShown<QList<QrOrder>>(orders, [](const auto &waiting) { return waiting.size() == 1; });
        expectShown<WaiterCalls>(callsProvider(till.device.providers, cafeId), [](const auto &calls) { return calls.size() == 1; });
    }
}

TEST_F(WrongClock, IsRightFromTheProgramsNextStartOnAndOnceItIsSetRight)
{
    const QTemporaryDir folder;
    // Opens the same file as the program's next run would. No server answers, so the right time
    // can only come from what the file has kept. The session's start has to be over before anybody
    // asks for the time.
    const auto startAgain = [&](qint64 wrong) {
        auto device = std::make_unique<Device>(QUrl("http://127.0.0.1:9"), folder.filePath("till.sqlite"));      // no internet any more
        device->now = now;
        device->wrong = wrong;
        waitFor(device->get<SessionController>()->start());
        return device;
    };
    for (const qint64 wrong : {-day, day}) {
        {
            BillingTill till(server.url(), signIn(owner), asha, folder.filePath("till.sqlite"));
            till.device.now = now;
            till.device.wrong = wrong;
            ASSERT_TRUE(till.trySync());
            EXPECT_EQ(timeAt(till.device), now);
        }
        // Five hours lie between the runs, so it isn't enough to remember a time: the correction
        // has to fit the clock as it goes on.
        now += 5 * 60 * minute;
        const auto device = startAgain(wrong);
        EXPECT_EQ(timeAt(*device), now);
        // Now the clock is set right while the program runs. The correction of a day must fall
        // away, or the till would be a day off in the other direction. An error of two minutes
        // stays: the till says now + 2 minutes.
        for (const qint64 left : {0LL, 2 * minute, -2 * minute}) {               // a little is nobody's business
            device->wrong = left;
            EXPECT_EQ(timeAt(*device), now + left);
        }
    }
    // What was heard before the computer started says nothing: the date may have been set right since.
    startAgain(0)->run([this](Tx &tx) {
        // A correction by a day that was heard in another boot. If it were still used, the next
        // start would say now - day.
        setValue(tx, "clock.offsetMs", QString::number(-day));
        setValue(tx, "clock.heard", QStringLiteral("[%1,5,\"an earlier boot\"]").arg(now));
    });
    EXPECT_EQ(timeAt(*startAgain(0)), now);
}

// The computer has lost its date, and there is no internet yet. Then the network sets it, or the server is heard first.
TEST_F(WrongClock, WhatWasSoldBeforeAnybodyToldTheTimeIsOfThatDayToo)
{
    // isSet tells how the truth arrives: the clock itself is put right before the sync, or it
    // stays wrong and the server's answer has to do it.
    for (const auto &[wrong, isSet] : {std::pair(-day, false), {day, false}, {-7000 * day, false}, {-6 * 60 * minute, true}, {-7000 * day, true}}) {
        SCOPED_TRACE(std::to_string(wrong / minute) + (isSet ? " set right" : ""));
        const QTemporaryDir folder;
        const AuthTokens tokens = signIn(owner);
        const QString file = folder.filePath("till.sqlite");
        {
            BillingTill till(server.url(), tokens, asha, file);
            till.device.now = now;
            waitFor(till.device.get<AccountRepository>()->fetch());
            ASSERT_TRUE(till.trySync());
            if (wrong < 0) {                     // something of last night still waits for the internet
                // The clock is still right for this bill, so it must keep its day: today's cash is
                // bill.total alone further down.
                now += 6 * 60 * minute;
                till.device.now = now;
                till.wire.set(Wire::Cut);
                (void)till.save(paid({coffee(3)}));
            }
        }
        // The start of the business day plus 34 hours. If now is 23:00, 19 hours after 4:00, it
        // moves on by 34 - 19 = 15 hours to 14:00 of the next day. This also gives each round a
        // day of its own.
        now += day + 10 * 60 * minute - (now - dayWindow(businessDay(QDateTime::fromMSecsSinceEpoch(now), 240), 240).start.toMSecsSinceEpoch());     // 2 pm
        BillingTill till(server.url(), tokens, asha, file);
        startComputer(till, wrong);
        const HeldPlace place = HeldPlace::of(till.restaurant);
        // Prunes by the date before anybody told the time, and once more after the sync. The cart
        // that is held in between has to outlast the second time.
        till.device.run([&](Tx &tx) { pruneHeldCarts(tx, place); });
        till.wire.set(Wire::Cut);
        EXPECT_FALSE(till.trySync());
        const Bill bill = till.save({.lines = {tea()}, .type = OrderType::Takeaway, .payments = {{"cash", 1500}}}, {.takesKot = true});
        // The expenses get the till's own time and the day that follows from it, however wrong,
        // and the sync has to move them to the true day.
        const qint64 paidAt = till.device.get<Clock>()->milliseconds();
        const QString gas = waitFor(till.data->change(cafeId, addExpense, Expense{.category = "gas", .amount = 500, .paidAt = paidAt, .day = businessDay(QDateTime::fromMSecsSinceEpoch(paidAt), 240)}));
        const int thatDay = businessDay(QDateTime::fromMSecsSinceEpoch(paidAt), 240);
        // Paid from upi and not from the drawer, so the cash expenses below are -500 and not -600.
        // The days that the tips are for have to move as well.
        const QString tips = waitFor(till.data->change(cafeId, addExpense, Expense{.category = "tips", .amount = 100, .accountId = "upi", .paidAt = paidAt, .day = thatDay,
                                                                                   .tipStaff = asha, .tipDays = std::pair(thatDay, thatDay)}));
        const HeldCart held = till.device.run([&](Tx &tx) { return putHeldCart(tx, place, {.cart = {.lines = {tea()}}}); });
        now += 10 * minute;
        till.device.now = now;
        till.device.wrong = isSet ? 0 : wrong;
        till.wire.set(Wire::Whole);
        (void)till.trySync();                 // one that began while the line was cut still fails
        ASSERT_TRUE(till.trySync() && tablet.trySync());

        const int today = businessDay(QDateTime::fromMSecsSinceEpoch(now), 240);
        for (BillingTill *each : {&till, &tablet}) {
            const Bill seen = each->bill(bill.id).value();
            EXPECT_EQ(seen.businessDay, today);
            EXPECT_EQ(each->device.run([&](Tx &tx) { return expenseWith(tx, cafeId, gas).value().day; }), today);
            EXPECT_EQ(each->device.run([&](Tx &tx) { return expenseWith(tx, cafeId, tips).value().tipDays->second; }), today) << "or they would be owed again";
            EXPECT_NEAR(seen.createdAt, (now - 10 * minute) / 1000, 1);
        }
        const DayWindow window = dayWindow(today, 240);
        const CashLedger ledger = waitFor(fetchCash(till.device.get<ApiClient>(), cafeId, window.start.toMSecsSinceEpoch(), window.end.toMSecsSinceEpoch()));
        EXPECT_EQ(cashDay(ledger, {}, window).of(CashKind::Bills), bill.total);
        EXPECT_EQ(cashDay(ledger, {}, window).of(CashKind::Expenses), -500);
        till.device.run([&](Tx &tx) {
            pruneHeldCarts(tx, place);
            EXPECT_TRUE(isHeld(tx, place, held.id));
        });
        // Moving a bill to another day neither uses up a number nor starts the series anew.
        EXPECT_EQ(till.save(paid({tea()})).seriesNo, bill.seriesNo + 1);
    }
}

TEST_F(WrongClock, AMorningByALostDateIsOfTodayInAllThatItTouched)
{
    // The server corrects the first and the last of these; the second is put right on the computer
    // before the sync. 7000 days are about 19 years.
    for (const auto &[wrong, isSet] : {std::pair(-7000 * day, false), {-day, true}, {30 * day, false}}) {
        SCOPED_TRACE(std::to_string(wrong / day) + (isSet ? " set right" : ""));
        const QTemporaryDir folder;
        const AuthTokens tokens = signIn(owner);
        const QString file = folder.filePath("till.sqlite"), purchase = QString::number(wrong);
        Bill due;
        {
            BillingTill till(server.url(), tokens, asha, file);
            till.device.now = now;
            waitFor(till.device.get<AccountRepository>()->fetch());
            ASSERT_TRUE(till.trySync());
            // Made at a right time and paid under a wrong date, so only its payment has to be
            // moved.
            due = till.save({.lines = {coffee()}, .type = OrderType::Takeaway}, {.payLater = true});
            ASSERT_TRUE(till.trySync());
        }
        now += 10 * minute;                      // there is a power cut, and the computer's battery is empty
        BillingTill till(server.url(), tokens, asha, file);
        startComputer(till, wrong);
        const Clock &clock = *till.device.get<Clock>();
        // A date before the server's last answer is seen to be wrong, and the till goes on from
        // that answer. A date 30 days ahead contradicts nothing and is taken as it is.
        EXPECT_NEAR(clock.milliseconds(), wrong < 0 ? now : now + wrong, 10 * minute) << "it can't be earlier than what the server had said";
        till.wire.set(Wire::Cut);
        EXPECT_FALSE(till.trySync());

        const qint64 morning = now;
        till.sendKot("T1", {tea(2), coffee()});
        const SeenTable seen = till.seen("T1").value();
        BillLine one = seen.order.kots[0].lines[0];
        one.qty = 1;
        waitFor(till.orders->change(cafeId, cancelItems, seen, QList{KotLines{one.kotNo, {one}}}, std::optional<QString>(), asha));
        waitFor(till.billing->settle(till.restaurant, due, {.payments = {{"cash", due.total}}}, asha));
        till.device.run([&](Tx &tx) {
            // The desk gives day and seconds as the till believes them, so opening, close, shift
            // and purchase all begin under the wrong date.
            const Desk desk = till.desk();
            startDay(tx, cafeId, desk.today, 300000, {}, desk.actor);
            closeDay(tx, cafeId, desk.today, {{"n", 1}});
            startShift(tx, cafeId, desk.today, Biller::create(cafeId, "Om", "4821"), 300000);
            saveSupplier(tx, cafeId, {.id = "farm", .name = "Green Farm"});
            receivePurchase(tx, cafeId, {desk.restaurant, desk.actor}, {.purchase = {.key = purchase, .createdAt = desk.seconds * 1000, .supplierId = "farm",
                .supplierName = "Green Farm", .lines = {{.itemId = "milk", .qty = 5, .unitCost = 6000, .name = "Milk", .unit = "l"}}}, .paidFrom = "pay"});
        });
        now += 10 * minute;
        till.device.now = now;
        till.device.wrong = 3 * day;             // somebody sets it, and errs
        // Retimes while the clock is three days ahead. The checks below want the true morning all
        // the same, so what comes out here must not be final.
        till.device.run([&](Tx &tx) { retimeOrders(tx, cafeId); });
        till.device.wrong = isSet ? 0 : wrong;
        till.wire.set(Wire::Whole);
        (void)till.trySync();                 // one that began while the line was cut still fails
        ASSERT_TRUE(till.trySync() && till.trySync() && tablet.trySync());
        EXPECT_EQ(till.refused.join(' ').toStdString(), "");
        for (BillingTill *each : {&till, &tablet}) {
            const RunOrder order = each->seen("T1").value().order;
            EXPECT_EQ(order.kots[0].lines[0].qty, 1);
            // The order's number is its time in seconds, so it has to be corrected too, and the
            // same on both tills.
            EXPECT_NEAR(order.no, morning / 1000, 1);
            EXPECT_NEAR(each->bill(due.id)->savedAt.value(), morning / 1000, 1);
            each->device.run([&](Tx &tx) {
                const Purchase bought = purchaseNow(tx, cafeId, purchase).value();
                EXPECT_NEAR(bought.createdAt, morning, 1000);
                EXPECT_NEAR(bought.receivedAt.value(), morning, 1000);
                // The due date follows from the time of the purchase and has to be worked out anew
                // with it.
                EXPECT_EQ(bought.dueAt, dueDate(morning, 0));
                const TillState state = tillState(tx, each->restaurant);
                EXPECT_TRUE(state.opening);
                EXPECT_TRUE(dayCloseNow(tx, cafeId, state.today));
            });
        }
        const Shift shift = till.device.run([&](Tx &tx) { return tillState(tx, till.restaurant).shift.value(); });
        EXPECT_NEAR(shift.startedAt, morning, 1000);
        EXPECT_EQ(shift.day, businessDay(QDateTime::fromMSecsSinceEpoch(morning), 240));
        // Empties the table for the next round, which comes two days later and so has its own
        // opening and close.
        waitFor(till.orders->change(cafeId, cancelTable, till.seen("T1").value(), std::optional<QString>(), asha));
        ASSERT_TRUE(till.trySync() && tablet.trySync());
        now += 2 * day;
    }
}

// Many computers come with Pacific time, and their owners set the clock by hand to what their watch shows. That clock is right.
TEST_F(WrongClock, AComputerWithAnotherCountrysZoneSellsAtTheHourThatItShows)
{
    // The zone belongs to the whole process, so the till and the tablet change together. tzset
    // makes the C library read it again.
    const auto setZone = [](const char *zone) {
        qputenv("TZ", zone);
        tzset();
    };
    const auto backHome = qScopeGuard([&] { setZone("Asia/Kolkata"); });
    constexpr const char *india = "Asia/Kolkata", *pacific = "America/Los_Angeles";
    struct Case {
        const char *zone;
        qint64 wrong;                            // minutes
        bool isShownRight;                       // by the computer itself
        const char *soldIn;
    };
    // In winter Los Angeles is 13.5 hours, or 810 minutes, behind India. A Pacific clock that is
    // 810 minutes ahead therefore shows India's hour and counts as India. With 60 minutes, or with
    // a whole day more than 810, it is just wrong, and the server's time holds in the computer's
    // own zone.
    for (const Case &c : {Case{india, 0, true, india}, {india, 60, false, india}, {india, -1440, false, india}, {pacific, 810, true, india},
                          {pacific, 0, true, pacific}, {pacific, 60, false, pacific}, {pacific, 810 + 1440, false, pacific}}) {
        SCOPED_TRACE(c.zone + std::to_string(c.wrong));
        const QTemporaryDir folder;
        const QString file = folder.filePath("till.sqlite");
        // Reads what the bill shows before it changes the zone, then compares that with the true
        // time as shown where the bill was sold. It leaves the zone at soldIn, so the computer's
        // own has to be set again before the next till starts.
        const auto expectAt = [&](BillingTill &till, const QString &id, qint64 time) {       // everywhere the same day and hour
            const Bill bill = till.bill(id).value();
            const QString shown = billDateTime(bill.createdAt);
            EXPECT_EQ(bill.businessDay, businessDay(QDateTime::fromMSecsSinceEpoch(time), 240));
            const DayWindow window = dayWindow(till.desk().today, 240);
            EXPECT_TRUE(window.start.toMSecsSinceEpoch() <= time && time < window.end.toMSecsSinceEpoch());
            setZone(c.soldIn);
            EXPECT_EQ(shown, billDateTime(time / 1000));
            EXPECT_EQ(bill.businessDay, businessDay(QDateTime::fromMSecsSinceEpoch(time), 240));
        };
        setZone(c.zone);
        {
            BillingTill till(server.url(), signIn(owner), asha, file);
            till.device.now = now;
            till.device.wrong = c.wrong * minute;
            waitFor(till.device.get<AccountRepository>()->fetch());
            ASSERT_TRUE(till.trySync());
            expectAt(till, till.save(paid({tea()})).id, now);
            ASSERT_TRUE(till.trySync());
        }
        pass(7 * 60 * minute);                   // the computer starts anew, without the internet
        setZone(c.zone);
        BillingTill till(server.url(), signIn(owner), asha, file);
        startComputer(till, c.wrong * minute);
        till.wire.set(Wire::Cut);
        EXPECT_FALSE(till.trySync());
        const Bill bill = till.save(paid({tea()}));
        // Read before the server is heard. Where the computer showed the right hour by itself, the
        // sync must not change it.
        const QString shown = billDateTime(bill.createdAt);
        till.wire.set(Wire::Whole);
        (void)till.trySync();                    // one that began while the line was cut still fails
        ASSERT_TRUE(till.trySync() && tablet.trySync());
        if (c.isShownRight)
            EXPECT_EQ(billDateTime(till.bill(bill.id)->createdAt), shown) << "and so it stays";
        expectAt(till, bill.id, now);
        setZone(india);
        const auto isOnTablet = [&](Tx &tx) { return std::ranges::count(billsOfDay(tx, cafeId, businessDay(QDateTime::fromMSecsSinceEpoch(now), 240)), bill.id, &Bill::id) == 1; };
        // The tablet counts its days in India. Noon on Wednesday there is still Tuesday evening in
        // Los Angeles, so a bill sold there may be of another day.
        if (c.soldIn == india)
            EXPECT_TRUE(tablet.device.run(isOnTablet));
        // With the 7 hours above this makes 24, so each round begins at the same hour.
        pass(17 * 60 * minute);
    }
}

// The network puts the clock right, and the zone stays: a morning without the internet begins at its hour all the same.
TEST_F(WrongClock, AComputerWhoseClockWasPutRightGoesByItThoughItsZoneIsAnother)
{
    const auto setZone = [](const char *zone) {
        qputenv("TZ", zone);
        tzset();
    };
    const auto backHome = qScopeGuard([&] { setZone("Asia/Kolkata"); });
    // The minutes by which a clock in that zone must be ahead to show India's hour: 810 for Los
    // Angeles, and -150 for Shanghai, which is 2.5 hours ahead of India.
    for (const auto &[zone, ahead] : {std::pair("America/Los_Angeles", 810), {"Asia/Shanghai", -150}}) {
        SCOPED_TRACE(zone);
        const QTemporaryDir folder;
        const QString file = folder.filePath("till.sqlite");
        setZone(zone);
        {
            BillingTill till(server.url(), signIn(owner), asha, file);
            till.device.now = now;
            till.device.wrong = ahead * minute;
            waitFor(till.device.get<AccountRepository>()->fetch());
            // The till has first seen the clock as set by hand and now hears the server with it
            // put right. The later finding must win, or the start two days on would be off by
            // those minutes.
            till.device.wrong = 0;
            ASSERT_TRUE(till.trySync());
        }
        pass(2 * day);
        setZone(zone);
        BillingTill till(server.url(), signIn(owner), asha, file);
        startComputer(till, 0);
        EXPECT_EQ(timeAt(till.device), now);
    }
}
