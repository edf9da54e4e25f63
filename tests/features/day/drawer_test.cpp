// Whatever a till does with its bills in a shift, its drawer is expected to hold what the ledger says.
//   MONTHS=100 build/dev/tests/features_tests --gtest_filter='*Drawer*'     as many, in place of one
#include "core/business_day.h"
#include "features/billing/billing_test.h"
#include "features/data/live_records.h"
#include "features/data/pending_txn.h"
#include "features/day/shifts.h"
#include "features/money/money_commands.h"
#include "features/orders/number_issuing.h"
#include <random>

namespace {

// The parameter is the seed, so a month that fails can be run again with the same number and does
// the same things in the same order.
struct Drawer : BillingTest, ::testing::WithParamInterface<int> {
    std::mt19937 numbers{unsigned(GetParam())};
    QList<Bill> bills;
    // The series that is not in use at the moment. It is optional because the key may have no
    // value when it is swapped out.
    std::optional<QString> otherSeries = R"({"l":"B","n":0})";

    void SetUp() override
    {
        BillingTest::SetUp();
        saveAccount(tx, rid, {.id = "RIDER", .kind = AccountKind::Rider, .name = "Cash with Ravi", .user = "ravi"});
    }
    // Swaps the stored series with the one kept aside, so a second call undoes the first. Whatever
    // was written to a series while it was in use stays with it until its next turn.
    void takePhone()                             // a waiter's, or put it down again
    {
        const QString series = "orders.series." + rid;
        const auto other = std::exchange(otherSeries, getValue(tx, series));
        setValue(tx, series, other);
    }
    int below(int end) { return int(numbers() % unsigned(end)); }
    // Pays all, half or a third with the first account and the rest by card. The rest is a
    // subtraction, so rounding loses nothing: 1000 gives 333 and 667. When the first part is
    // everything, nonZero drops the empty card line.
    Payments payments(qint64 total)
    {
        const qint64 first = total / (1 + below(3));
        return nonZero({{std::array{"cash", "upi", "RIDER"}[size_t(below(3))], first}, {"dcard", total - first}});
    }
    // Does one random thing. If the bill that was picked is in the wrong state for it, nothing
    // happens, and that is a valid turn as well.
    void act()
    {
        const QList<BillLine> lines{tea(1 + below(5)), coffee(1 + below(4))};
        // One turn in three has a tip, half of these in cash.
        const auto tip = below(3) ? std::nullopt : std::optional(BillTip{.amount = 500, .account = below(2) ? "cash" : "upi"});
        // As long as there are no bills the choice is 0, so the later branches can rely on having
        // one to pick.
        const int choice = bills.isEmpty() ? 0 : below(7);
        if (choice < 2)
            return (void)(bills << save({.lines = lines, .payments = payments(totalOf(lines)), .tip = tip}));
        // Prints a bill to be paid later, half the time under the other series. The swap back has
        // to follow the save, or the till would go on under the phone's series.
        if (choice == 2) {
            const bool isByPhone = below(2);
            if (isByPhone)
                takePhone();
            bills << save({.lines = lines}, {.payLater = true});
            return isByPhone ? takePhone() : void();
        }
        if (choice == 3) {                               // the rider hands over what he has
            // Only a positive balance is handed over, and all of it.
            if (const qint64 held = recordWith<MoneyAccount>(tx, rid, "RIDER")->balance; held > 0)
                transfer(tx, rid, "RIDER", "cash", held, "Handover");
            return;
        }
        // Picks one of the last twelve. The list keeps bills as they were when first saved, so the
        // present state is read again before it is changed.
        const Bill bill = stored(bills[bills.size() - 1 - below(std::min(12, int(bills.size())))]);
        if (choice == 4 && bill.status == BillStatus::Unpaid)
            settleBill(tx, desk(), bill, {.payments = payments(bill.total), .tip = tip});
        // The new payment goes to cash, to UPI or to no account in particular.
        if (choice == 5 && bill.isSettled())
            editBill(tx, desk(), menu, bill, paidAgain(tx, rid, bill, {.lines = lines, .type = bill.type}, std::array<std::optional<QString>, 3>{"cash", "upi", std::nullopt}[size_t(below(3))]));
        if (choice == 6 && bill.status != BillStatus::Voided)
            cancelBill(tx, desk(), bill, {}, "Wrong");
    }
    // Adds up the drawer a second way, straight from the pending money entries and not from the
    // bills, so that the shift's figures have something independent to agree with. Entries without
    // a ref are left out.
    qint64 cashOnBills(qint64 since)
    {
        qint64 cash = 0;
        for (const OutboxRow &row : pendingChangesOf(tx, rid, {"money"}))
            if (const auto txn = pendingTxn(row.id, parseJsonObject(row.data)); txn && txn->at >= since && textAt(parseJsonObject(row.data), "ref"))
                cash += txn->amountFor("cash");
        return cash;
    }
};

}

// An unset or unreadable MONTHS gives 0, which max turns into one month. The end of the range is
// not included, so the seeds run from 1 to MONTHS.
INSTANTIATE_TEST_SUITE_P(Months, Drawer, ::testing::Range(1, 1 + std::max(1, qEnvironmentVariableIntValue("MONTHS"))));

TEST_P(Drawer, HoldsWhatItsShiftExpects)
{
    // Each round takes 69 minutes, the sixty together 69 hours. So bills are also changed in later
    // shifts and on later days than they were made. The first failure ends the month.
    for (int i = 0; i < 60 && !HasFailure(); ++i) {
        now += 3'600'000;
        startShift(tx, rid, int(businessDay(clock.now(), 240)), Biller{"b", "Om", {}, {}}, 100000);
        for (int n = 0; n < 8; ++n) {
            now += 60'000;
            act();
        }
        // Puts the last action clearly before the moment the drawer is looked at.
        now += 60'000;
        const Shift shift = tillState(tx, restaurant).shift.value();
        // The opening is the same in every shift, so nothing carries over, and a change to an
        // older bill has to show in the shift in which it happens.
        EXPECT_EQ(shiftFigures(tx, rid, shift).expectedAfter(shift.opening), 100000 + cashOnBills(shift.startedAt)) << "in shift " << i;
        endShift(tx, rid, shift);
    }
}

// A waiter's phone has printed the bill, and its guests pay at the counter: perhaps a PC, where nobody is ever on shift.
TEST_F(BillingTest, CashIsInTheDrawerOfTheTillThatTookIt)
{
    // The letter serves as id, device and series. Two tills can so be asked about the same time
    // without either having started a shift.
    const auto shiftAt = [this](const char *letter, qint64 start) {
        return shiftFigures(tx, rid, {.id = letter, .billerKey = {}, .billerName = {}, .device = letter, .deviceName = {}, .series = letter, .day = int(desk().today), .startedAt = start});
    };
    const qint64 noon = now, hour = 3'600'000;
    now += 60'000;
    const Bill printed = save({.lines = {tea(2)}}, {.payLater = true});
    // The till goes on under series B, and the bill printed before is now paid there. Cash and
    // bill both have to count for B and not for A.
    takeSeries(tx, rid, "B", 0);
    now += 60'000;
    const Bill bill = settleBill(tx, desk(), printed, {.payments = {{"cash", printed.total}}});
    EXPECT_EQ(std::pair(shiftAt("A", noon).cash, shiftAt("B", noon).cash), std::pair(0LL, bill.total));
    EXPECT_EQ(std::pair(shiftAt("A", noon).sales.bills, shiftAt("B", noon).sales.bills), std::pair(0LL, 1LL));
    now += hour;
    // This shift starts after the bill was paid. Cancelling it then is no sale of the evening, but
    // money that leaves the drawer of B.
    const qint64 evening = now;
    now += hour;
    cancelBill(tx, desk(), bill, {}, "Wrong");
    EXPECT_EQ(std::pair(shiftAt("A", evening).changedBills, shiftAt("B", evening).changedBills), std::pair(0LL, -bill.total));
}

// Who counts by hand finds what guests have handed over and got back, whenever somebody corrects how that was written down.
TEST_F(BillingTest, CashIsInTheDrawerFromWhenItCameToWhenItWent)
{
    // The order matters: from DishBack on, the edit below takes a tea off the bill.
    enum What { ByUpi, InCash, DishBack, DishBackInCash, DishBackByUpi, Cancelled };
    struct Case {
        const char *name;
        Payments paid;
        What what;
        // A correction of how it was paid changes what came, while money that really changes hands
        // later is what moved.
        qint64 came, moved;                      // in the drawer: with the bill, and with the change
    };
    // Four teas come to 6000, so the one that goes back is worth 1500.
    const Case cases[]{
        {"cash was UPI", {{"cash", 6000}}, ByUpi, 0, 0},
        {"UPI was cash", {{"upi", 6000}}, InCash, 6000, 0},
        {"split was cash", {{"cash", 4000}, {"upi", 2000}}, InCash, 6000, 0},
        {"owed, paid now", {{"credit", 6000}}, InCash, 0, 6000},
        {"owed, paid now by UPI", {{"credit", 6000}}, ByUpi, 0, 0},
        {"dish of a cash bill", {{"cash", 6000}}, DishBack, 6000, -1500},
        {"dish of a UPI bill", {{"upi", 6000}}, DishBack, 0, 0},
        {"dish that is owed", {{"credit", 6000}}, DishBack, 0, 0},
        {"dish of a UPI bill, in cash", {{"upi", 6000}}, DishBackInCash, 0, -1500},
        {"dish of a cash bill, by UPI", {{"cash", 6000}}, DishBackByUpi, 6000, 0},
        {"cancelled", {{"cash", 6000}}, Cancelled, 6000, -6000},
        {"cancelled, of UPI", {{"upi", 6000}}, Cancelled, 0, 0},
        {"cancelled, split", {{"cash", 4000}, {"upi", 2000}}, Cancelled, 4000, -4000},
        {"cancelled, owed", {{"credit", 6000}}, Cancelled, 0, 0},
    };
    constexpr qint64 minute = 60'000, day = 1440 * minute;
    using Moves = QMap<CashKind, qint64>;
    // The ledger is given empty, so all movements come from pending entries. The start of the
    // window is included and its end is not.
    const auto movesBetween = [&](qint64 from, qint64 to) { return cashDay({}, pendingTxnsNow(tx, rid), {QDateTime::fromMSecsSinceEpoch(from), QDateTime::fromMSecsSinceEpoch(to)}).byKind; };
    // The opening is 0, which leaves just what the shift itself took in and gave out.
    const auto expectedSince = [&](qint64 from) {
        return shiftFigures(tx, rid, {.id = "s", .billerKey = {}, .billerName = {}, .device = {}, .deviceName = {}, .day = int(desk().today), .startedAt = from}).expectedAfter(0);
    };
    const auto told = [](qint64 came, qint64 back) {
        Moves moves{{CashKind::Bills, came}, {CashKind::BillRefunds, back}};
        // cashDay lists no kind that comes to zero, so the expected map must not either.
        moves.removeIf([](const auto &move) { return move.value() == 0; });
        return moves;
    };
    for (const Case &c : cases)
        for (const qint64 later : {5 * minute, day}) {
            SCOPED_TRACE(std::string(c.name) + (later == day ? ", the next day" : ""));
            // Moves on a whole day, so entries of the case before lie outside the windows of this
            // one.
            now += day;
            const qint64 sold = now;
            const Bill bill = save({.lines = {tea(4)}, .customer = BillCustomer{"asha", "Asha"}, .payments = c.paid});
            now += later;
            const qint64 changed = now;
            // Starts from the bill as it was saved, so each edit changes only what its case is
            // about.
            BillContent content{.lines = bill.lines, .type = bill.type, .customer = bill.customer, .payments = bill.payments};
            if (c.what == Cancelled) {
                cancelBill(tx, desk(), bill, {}, "Wrong");
            } else {
                if (c.what >= DishBack)
                    content.lines = {tea(3)};
                // Either the first payment shrinks from 6000 to 4500, or it stays and a line of
                // -1500 says how the money went back. Both add up to the three teas that are left.
                // Without a dish back, one payment of 6000 replaces all the old ones.
                if (c.what == DishBack)
                    content.payments[0].amount -= 1500;
                else if (c.what == DishBackInCash || c.what == DishBackByUpi)
                    content.payments << Payment{c.what == DishBackInCash ? "cash" : "upi", -1500};
                else
                    content.payments = {{c.what == InCash ? "cash" : "upi", 6000}};
                editBill(tx, desk(), menu, bill, content);
            }
            // The end of a window is excluded, so without this minute the change would fall out of
            // the windows that end now.
            now += minute;
            // This window ends before the edit but is asked about after it. A correction therefore
            // has to reach back to the sale: "cash was UPI" shows nothing here, not 6000.
            EXPECT_EQ(movesBetween(sold, changed), told(c.came, 0));
            EXPECT_EQ(movesBetween(changed, now), told(std::max(0LL, c.moved), std::min(0LL, c.moved)));
            // Coming and going stay apart within one window. A dish of a cash bill gives 6000 on
            // bills and -1500 in refunds, not 4500 on bills.
            EXPECT_EQ(movesBetween(sold, now), told(c.came + std::max(0LL, c.moved), std::min(0LL, c.moved))) << "in one day";
            EXPECT_EQ(expectedSince(changed), c.moved) << "in the next shift";
            // A shift that saw both gives one sum: 6000 - 1500 = 4500 for that same dish.
            EXPECT_EQ(expectedSince(sold), c.came + c.moved) << "in the same shift";
        }
}
