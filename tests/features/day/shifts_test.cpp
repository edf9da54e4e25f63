/*
 * Follows a till through its day: settings say what has to be started, the opening and the shift
 * are stored, and bills and payouts decide what the drawer should hold. tillState reads these
 * records again at each call and tells what blocks billing, while shiftFigures adds up one shift.
 * The Till fixture runs on a clock that tests move by hand, since the order of openings, shifts
 * and payments decides the result. Reminders are planned from the same settings and the same
 * state.
 */
#include "features/day/day_reminders.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "features/money/expense_commands.h"
#include "features/data/operations.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/orders/number_issuing.h"
#include "support/open_tx.h"
#include <gtest/gtest.h>

namespace {

const qint64 morning = QDateTime(QDate(2026, 3, 5), QTime(9, 0)).toMSecsSinceEpoch();
constexpr qint64 hour = 3'600'000;

// Only the settings differ between tests. The role is owner, which the reminders depend on.
Restaurant cafe(const std::string &settings)
{
    return {.id = "R1", .name = "Cafe", .country = "IN", .role = "owner", .settings = parseJsonObject(settings)};
}

struct Till : testing::Test {
    // The clock looks at now whenever it is asked, so raising now moves time for everything done
    // through tx.
    OpenTx tx{Clock([this] { return now; })};
    qint64 now = morning;

    // The bill is created 20 hours before it is paid, so a test that passes shows that the time of
    // payment counts. Bills keep seconds, so milliseconds are cut off here.
    void saveBill(const char *id, qint64 paidAt, qint64 total, const char *letter = "A", int day = 20260305)
    {
        Bill bill{.id = id, .number = id, .seriesLetter = letter, .businessDay = day, .createdAt = (paidAt - 20 * hour) / 1000, .savedAt = paidAt / 1000,
                  .payments = {{"cash", total}}, .total = total};
        storeBill(tx, "R1", id, bill.toData(), 1);
    }
};

}

TEST(DaySettings, AreReadAsTheyAreStored)
{
    // Groups of the wrong type are read as empty. Shifts are switched on here but have no billers,
    // and that counts as having no shifts.
    const DaySettings none = DaySettings::of(cafe(R"({"dy":7,"sf":{"on":1,"b":[]}})"));
    EXPECT_TRUE(!none.openDay && !none.closeDay && none.shiftsOn && !none.hasShifts());
    Biller late = Biller::create("R1", " Om ", "4821"), early = Biller::create("R1", "Neha", "7193");
    // Hours are minutes after midnight. Om's run from 1320 to 360, past midnight, so his start is
    // the larger number.
    std::tie(late.from, late.to, early.from, early.to) = std::tuple(22 * 60, 6 * 60, 8 * 60, 13 * 60);
    // The entry that cannot be parsed is skipped without losing the others, and Neha comes first
    // although she is added last.
    JsonObject billers{{jsonText(late.key), jsonText(late.encode())}, {"bad", "{"}, {jsonText(early.key), jsonText(early.encode())}};
    Restaurant restaurant = cafe(R"({"dy":{"op":1,"rm":1380}})");
    restaurant.settings["sf"] = {{"on", 1}, {"b", billers}};
    const DaySettings settings = DaySettings::of(restaurant);
    EXPECT_TRUE(settings.openDay && settings.closeDay && settings.hasShifts());
    EXPECT_EQ(settings.billers, (QList{early, late}));
    EXPECT_EQ(early.hours(), QStringLiteral("8:00 am – 1:00 pm"));
    // The restaurant is part of the check: the same PIN fails for R2.
    EXPECT_TRUE(late.checkPin("R1", "4821") && !late.checkPin("R2", "4821") && !late.checkPin("R1", "4822"));

    // 23:30 and 5:00 are both within Om's night. 14:00 is in nobody's hours, and Neha is still
    // offered.
    for (const auto &[minutes, except, name] : {std::tuple(23 * 60 + 30, "", "Om"), {5 * 60, "", "Om"}, {9 * 60, "", "Neha"}, {14 * 60, "", "Neha"}})
        EXPECT_EQ(settings.billerAt(minutes, except)->name, name) << minutes;
    // The excluded biller is passed over even in her own hours, as long as there is somebody else.
    EXPECT_EQ(settings.billerAt(9 * 60, early.key)->name, "Om");
    EXPECT_EQ(DaySettings{.billers = {early}}.billerAt(9 * 60, early.key)->name, "Neha") << "nobody else is there";
}

// Other devices check the same PINs.
TEST(DaySettings, PinsAreHashedAsOnOtherDevices)
{
    const Biller biller{.key = "b2", .name = "Om", .salt = "s3", .hash = "x"};
    EXPECT_FALSE(biller.checkPin("R1", "4821"));
    Biller known = biller;
    // A fixed value, so any change to how a PIN is hashed fails here before it can lock out
    // billers whose hash is already stored.
    known.hash = "af13e55a6826712438756698a61df307caa442756dbeae8a6b77afa1e31490fc";
    EXPECT_TRUE(known.checkPin("R1", "4821"));
}

TEST_F(Till, AsksForTheStartOfTheDayBeforeTheShift)
{
    Restaurant restaurant = cafe(R"({"dy":{"op":1},"sf":{"on":1}})");
    const Biller om = Biller::create("R1", "Om", "4821");
    restaurant.settings["sf"].get_object()["b"] = {{jsonText(om.key), jsonText(om.encode())}};
    const DaySettings settings = DaySettings::of(restaurant);
    const auto till = [&] { return tillState(tx, restaurant); };
    // The shift is missing as well, but the day is asked for first.
    EXPECT_EQ(till().block(settings), BillingBlock::StartDay);
    EXPECT_EQ(till().block(DaySettings{.shiftsOn = true}), BillingBlock::None) << "without billers nobody could start one";
    startDay(tx, "R1", 20260305, 300000, " ", {});
    now += 1000;
    // The first opening of a day stays. This later one neither replaces it nor adds to it, so the
    // drawer is still 300000 below.
    startDay(tx, "R1", 20260305, 1, "a second till, offline", {});
    EXPECT_EQ(till().opening->opening, 300000);
    EXPECT_EQ(std::tuple(till().block(settings), till().drawer), std::tuple(BillingBlock::StartShift, 300000));
    Shift shift = startShift(tx, "R1", 20260305, om, 300000);
    EXPECT_EQ(till().shift, shift);
    EXPECT_EQ(till().block(settings), BillingBlock::None);

    now += 24 * hour;
    // The new day has no opening yet, which blocks billing although a shift is running.
    EXPECT_EQ(std::tuple(till().block(settings), till().shift), std::tuple(BillingBlock::StartDay, std::optional(shift))) << "it goes on until somebody ends it";
    // A shift nobody has ended is also listed on the day after it began, but a week later it no
    // longer is.
    EXPECT_EQ(shiftsOfDay({shift}, 20260306), QList{shift});
    EXPECT_TRUE(shiftsOfDay({shift}, 20260312).isEmpty()) << "that phone is lost: nobody can end it";
    startDay(tx, "R1", 20260306, 400, {}, {});
    now += hour;
    // The drawer follows the latest event. The shift ends an hour after the opening of 400, so its
    // 500 wins.
    shift.expected = 500;
    const Shift ended = endShift(tx, "R1", shift);
    EXPECT_EQ(std::tuple(till().shift, till().drawer), std::tuple(std::optional<Shift>(), 500)) << "it took money since that";
    EXPECT_TRUE(shiftsOfDay({ended}, 20260307).isEmpty());
    // The next biller is named after the end, so this has to reach a shift that is already closed
    // on the board.
    nextBiller(tx, "R1", ended, "Neha");
    EXPECT_EQ(Shift::fromJson(ended.id, groupAt(boardNow(tx, "R1", "sft"), ended.id.toStdString()))->next, "Neha");
}

// Each bill has its own power of ten, so the digits of the sum show which ones were counted.
TEST_F(Till, CountsTheBillsOfAShiftWhateverTheirDay)
{
    takeSeries(tx, "R1", "A", 0);
    const Shift shift{.id = "S", .billerKey = {}, .billerName = {}, .device = "here", .deviceName = {}, .day = 20260305, .startedAt = morning, .endedAt = morning + 30 * hour};
    // Half a second early becomes a full second when cut to seconds, and it still counts. Two
    // seconds early does not.
    saveBill("second before", morning - 500, 1);
    saveBill("before", morning - 2000, 10);
    // The business day of a bill plays no part, only the time it was paid and the series.
    saveBill("of last week", morning + hour, 100, "A", 20260226);
    saveBill("next day", morning + 29 * hour, 1000, "A", 20260306);
    saveBill("after", morning + 30 * hour + 1000, 10000);
    saveBill("other till", morning + hour, 100000, "B");
    // Only the first payout leaves this drawer. The second is paid from another account, and the
    // third is a millisecond before the shift.
    const auto payout = [&](const char *id, qint64 at, const char *account) {
        putDoc(tx, "R1", "exp", id, writeJson({{"day", 20260305}, {"data", {{"c", "tips"}, {"a", 7}, {"ac", account}, {"pd", at}, {"st", {"U", "Om"}}}}}));
    };
    payout("a", morning + hour, "cash");
    payout("b", morning + hour, "UPI1");
    payout("c", morning - 1, "cash");
    const ShiftFigures figures = shiftFigures(tx, "R1", shift);
    // 1 + 100 + 1000 = 1101 from three bills, less one payout of 7.
    EXPECT_EQ(std::tuple(figures.sales.bills, figures.cash, figures.tipsPaidOut, figures.expectedAfter(50)), std::tuple(3, 1101, 7, 50 + 1101 - 7));
}

// Its guests had paid in the morning, and get their money from whoever is there in the evening.
TEST_F(Till, WhatGoesBackOnEarlierBillsIsMissingInTheDrawer)
{
    takeSeries(tx, "R1", "A", 0);
    const Shift evening{.id = "S", .billerKey = {}, .billerName = {}, .device = "here", .deviceName = {}, .day = 20260305, .startedAt = morning + 8 * hour, .endedAt = morning + 12 * hour};
    // Overwrites single members of a stored bill, which gives it a past without going through the
    // commands.
    const auto change = [&](const char *id, const char *how) {
        JsonObject data = billData(tx, "R1", id);
        for (const auto &member : parseJsonObject(how))
            data[member.key()] = member.value();
        storeBill(tx, "R1", id, data, 1);
    };
    // Bills keep seconds. The first time is an hour into the evening shift, the second is in the
    // morning, long before it.
    const std::string at = std::to_string(morning / 1000 + 9 * 3600), before = std::to_string(morning / 1000 + 3600);
    for (const char *id : {"cancelled", "cancelled before", "edited", "of this shift", "other till"})
        saveBill(id, morning + (id == std::string("of this shift") ? 9 : 0) * hour, 1000, id == std::string("other till") ? "B" : "A");
    change("cancelled", (R"({"s":"v","vd":[)" + at + R"(,"U","Om"],"tp":{"a":50,"ac":"cash"}})").c_str());
    change("cancelled before", (R"({"s":"v","vd":[)" + before + R"(,"U","Om"]})").c_str());
    // Two edits: 1300 to 1000 before the shift, and 1000 to 600 in cash with 100 by UPI during it.
    // Only the second may count for the evening, as 400 less.
    const std::string edits = R"({"eh":[[)" + before + R"(,"U","Om",[["p",[["cash",1300]],[["cash",1000]]]]],[)" + at + R"(,"U","Om",[["p",[["cash",1000]],[["cash",600],["UPI",100]]],["tt",1000,700]]]],"p":[["cash",600],["UPI",100]],"tt":700})";
    for (const char *id : {"edited", "of this shift", "other till"})
        change(id, edits.c_str());
    const ShiftFigures figures = shiftFigures(tx, "R1", evening);
    // The bill paid in this shift counts with its present 600 in cash, and its edit is not taken
    // off again. Of the earlier ones, the cancelled bill gives back 1000 and its tip of 50, the
    // edited one 400: 5000 + 600 - 1450 = 4150.
    EXPECT_EQ(std::tuple(figures.cash, figures.changedBills, figures.expectedAfter(5000)), std::tuple(600, -1050 - 400, 5000 + 600 - 1450));
}

// Om has counted and gone. Two tables pay before Neha takes over.
TEST_F(Till, CashThatComesBetweenTwoShiftsIsInTheDrawerOfTheNextOne)
{
    takeSeries(tx, "R1", "A", 0);
    Shift shift = startShift(tx, "R1", 20260305, Biller::create("R1", "Om", "4821"), 0);
    now += hour;
    shift.counted = 50000;
    endShift(tx, "R1", shift);
    now += 60'000;
    saveBill("printed in his shift", now, 1800);
    saveBill("at another till", now, 10000, "B");
    now += 60'000;
    // What Om counted plus what came after it at this till: 50000 + 1800. The 10000 belong to
    // series B.
    EXPECT_EQ(drawerNow(tx, cafe("{}")), 51800);
    addExpense(tx, "R1", {.category = "tips", .amount = 60000, .paidAt = now, .day = 20260305, .tipStaff = Actor{"U", "Om"}});
    // 51800 - 60000 would be -8200, but a drawer cannot hold less than nothing.
    EXPECT_EQ(drawerNow(tx, cafe("{}")), 0) << "some of it was the owner's";
}

TEST_F(Till, TipsThatArePaidOutLeaveOneDrawer)
{
    const Biller neha = Biller::create("R1", "Neha", "7193");
    Shift other{.id = "other", .billerKey = "b", .billerName = "Om", .device = "other till", .deviceName = {}, .series = "B", .day = 20260305, .startedAt = morning - hour};
    // Puts the other till's shift on the board, so two shifts are open at once.
    queueOrderChange(tx, "R1", {.kind = "sft", .op = "put", .docId = other.id, .details = {{"data", other.toJson()}}});
    startShift(tx, "R1", 20260305, neha, 0);
    const auto paidOut = [&] {
        // Finds this device's shift by its install id among both open ones.
        const Shift own = openShiftOn({*Shift::fromJson(other.id, other.toJson()), *tillState(tx, cafe("{}")).shift}, installId(tx)).value();
        return std::pair(shiftFigures(tx, "R1", own).tipsPaidOut, shiftFigures(tx, "R1", other).tipsPaidOut);
    };
    now += hour;
    const Expense payout{.category = "tips", .amount = 700, .paidAt = now, .day = 20260305, .tipStaff = Actor{"U", "Om"}};
    // Paid out at this till, so it is tied to the drawer here.
    payOutTips(tx, "R1", payout);
    EXPECT_EQ(paidOut(), std::pair(700LL, 0LL)) << "here";
    // The same payout without a drawer of its own. It must be taken from one shift only, and that
    // is the other till's, which began an hour earlier.
    addExpense(tx, "R1", payout);
    EXPECT_EQ(paidOut(), std::pair(700LL, 700LL)) << "on the owner's phone, which has no drawer";
    other.day = 20260304;
    other.startedAt -= 24 * hour;
    // Now that shift is of the day before and no longer takes part. The payout without a drawer
    // moves to Neha's: 700 + 700 = 1400.
    queueOrderChange(tx, "R1", {.kind = "sft", .op = "put", .docId = other.id, .details = {{"data", other.toJson()}}});
    EXPECT_EQ(paidOut(), std::pair(1400LL, 0LL)) << "nobody has ended that one yesterday";
}

TEST(DayReminders, AreForWhatIsStillToDo)
{
    Biller om = Biller::create("R1", "Om", "4821");
    // Om's hours end 60 minutes after midnight, and the reminder to close is set to 90. Both fall
    // on the 6th by the calendar, though the day is the 5th.
    om.to = 60;
    Restaurant restaurant = cafe(R"({"bd":{"st":240},"dy":{"rm":90},"sf":{"on":1}})");
    restaurant.settings["sf"].get_object()["b"] = {{jsonText(om.key), jsonText(om.encode())}};
    const auto at = [](int day, int hour, int minute) { return QDateTime(QDate(2026, 3, day), QTime(hour, minute)).toMSecsSinceEpoch(); };
    TillState till{.today = 20260305};
    till.shift = Shift{.id = "S", .billerKey = om.key, .billerName = "Om", .device = {}, .deviceName = {}, .startedAt = at(5, 18, 0)};
    // Holds restaurant and till by reference, so the changes made further down show in the next
    // plan.
    const auto plan = [&](bool isClosed = false) { return dayReminders(restaurant, till, isClosed); };

    const auto evening = plan();
    ASSERT_EQ(evening.size(), 2);
    EXPECT_EQ(std::tuple(evening[0].id, evening[0].at), std::tuple(dayNotClosed, at(6, 1, 30))) << "the night belongs to the day before";
    EXPECT_EQ(std::tuple(evening[1].id, evening[1].at), std::tuple(shiftEnds, at(6, 1, 0)));
    EXPECT_EQ(evening[1].body, QStringLiteral("Om’s shift ends at 1:00 am. Tap Om on the Counter, then Change shift."));
    // Once the day is closed, one of the two reminders is no longer needed.
    EXPECT_EQ(plan(true).size(), 1);
    // Without a running shift, this role has nothing to be reminded of, though the day is still
    // open.
    restaurant.role = "captain";
    till.shift.reset();
    EXPECT_EQ(plan().size(), 0);
}
