/*
 * Checks how tips are divided among the team and set against what was paid out. Bills go through
 * summarizeTips, which shares the pool day by day, then tipBalances takes off the payouts that lie
 * within the days asked for, and countWiderPayouts corrects the result for payouts that cover
 * other days too. Amounts are in paise and days are numbers like 20260320. Where somebody has left
 * the team, the payouts are given to summarizeTips as well, since only they can show that this
 * person shared the pool.
 */
#include "features/billing/tip_sharing.h"
#include <gtest/gtest.h>

namespace {

// Om's id sorts after Neha's though he is listed first, so a result in id order can't come from
// the order of this list. The owner is here to show that owners get no part of the pool.
const QList<TeamMember> team{{"o", "Asha", "owner"}, {"b", "Om", "captain"}, {"a", "Neha", "captain"}};
using Shares = QMap<QString, qint64>;

// Without a split the whole tip goes into the pool; with one it belongs to the people named.
Bill tipped(qint64 amount, int day, std::vector<BillTip::Share> split = {}, BillStatus status = BillStatus::Paid)
{
    return {.id = {}, .number = {}, .seriesLetter = {}, .businessDay = day, .status = status, .tip = BillTip{.amount = amount, .account = "cash", .split = std::move(split)}};
}

Expense payout(const Actor &to, qint64 amount, std::pair<int, int> days)
{
    // The day of payment is the same for all and often lies outside the days asked for. Payouts
    // are matched by tipDays.
    return {.category = "tips", .amount = amount, .day = 20260320, .tipStaff = to, .tipDays = days};
}

}

TEST(TipSharing, EachPaisaOfThePoolGoesToSomebody)
{
    // Om has 2 points and Neha the usual 1, so the exact shares are 66.67 and 33.33. Rounded down
    // they make 99, and the paisa left over goes to the larger rest, Om's.
    EXPECT_EQ(splitPool(100, team, {{"b", 2}}), (Shares{{"a", 33}, {"b", 67}}));
    EXPECT_EQ(splitPool(5, team, {}), (Shares{{"a", 3}, {"b", 2}})) << "of equal rests the smaller id's comes first";
    // Only the owner is in this list, so nobody shares and the result is empty.
    EXPECT_EQ(splitPool(5, team.first(1), {}), Shares());
    EXPECT_EQ(splitPool(0, team, {}), Shares());
}

TEST(TipSharing, IsByDayAndLessWhatWasPaidOut)
{
    const QList<Bill> bills{tipped(1, 20260301), tipped(1, 20260302), tipped(500, 20260302, {{"b", "Om", 300}, {"x", "Left", 200}}, BillStatus::Credit),
                            tipped(900, 20260302, {}, BillStatus::Unpaid)};
    const TipsSummary tips = summarizeTips(bills, {}, team);
    // 1 + 1 + 500 from three bills: a bill on credit counts, an unpaid one doesn't.
    EXPECT_EQ(std::tuple(tips.total, tips.bills, tips.pooled, tips.unsplit, tips.byAccount), std::tuple(502, 3, 2, 0, Shares{{"cash", 502}}));
    // Shared as one sum, the 2 paise would give one to each. Day by day, each single paisa is a
    // tie that the smaller id wins, so Neha gets both.
    EXPECT_EQ(tips.people, (QList<TipsSummary::Person>{{"b", "Om", 300, 0}, {"x", "Left", 200, 0}, {"a", "Neha", 0, 2}})) << "the pool's paisa of each day";
    // Without a team there is nobody to share the pool, and its 2 paise stay unsplit.
    EXPECT_EQ(summarizeTips(bills, {}, {}).unsplit, 2);

    Expense cancelled = payout({"x", "Left"}, 200, {20260301, 20260302});
    cancelled.cancelled = true;
    // Neha's payout begins a day before the range, so it isn't taken off here. Ravi has no tips,
    // yet his payout gives him a row. The cancelled one changes nothing.
    const QList<Expense> paid{payout({"b", "Om"}, 350, {20260301, 20260302}), payout({"a", "Neha"}, 2, {20260228, 20260302}), payout({"y", "Ravi"}, 10, {20260302, 20260302}), cancelled};
    // Ordered by what is still due: 200, 2, -10, -50.
    EXPECT_EQ(tipBalances(tips, paid, 20260301, 20260302),
              (QList<TipBalance>{{"x", "Left", 200, 0, 0}, {"a", "Neha", 0, 2, 0}, {"y", "Ravi", 0, 0, 10}, {"b", "Om", 300, 0, 350}}));
}

// Three shared the first days, and were paid. Then Ravi was removed from the staff.
TEST(TipSharing, NobodyIsOwedWhatSomebodyWhoLeftWasPaid)
{
    const std::pair days(20260301, 20260315);
    const QList<Expense> paid{payout({"a", "Neha"}, 300, days), payout({"b", "Om"}, 300, days), payout({"y", "Ravi"}, 350, days)};
    const auto dueUntil = [&](const QList<Bill> &bills, int lastDay) {
        QMap<QString, qint64> due;
        for (const TipBalance &balance : tipBalances(summarizeTips(bills, {}, team, paid), paid, 20260301, lastDay))
            due[balance.name] = balance.due();
        return due;
    };
    // Ravi isn't in the team, but his payout makes him the third to share: 300 each, of which he
    // got 50 too much.
    EXPECT_EQ(dueUntil({tipped(900, 20260310)}, 20260315), (Shares{{"Neha", 0}, {"Om", 0}, {"Ravi", -50}}));
    // The 401 came after the days he was paid for, so only two share it, and the odd paisa goes to
    // Neha.
    EXPECT_EQ(dueUntil({tipped(900, 20260310), tipped(401, 20260320)}, 20260331), (Shares{{"Neha", 201}, {"Om", 200}, {"Ravi", -50}}));
}

// Ravi came back for the tips that guests had left for him alone. The others have shared the pool.
TEST(TipSharing, WhoeverIsPaidTheirOwnTipsAfterTheyLeftHasNoPartOfThePool)
{
    const std::pair days(20260301, 20260315);
    const QList<Bill> bills{tipped(900, 20260310), tipped(200, 20260311, {{"y", "Ravi", 200}})};
    // Ravi got exactly his own 200, which doesn't make him a sharer. If it did, the 900 would be
    // cut in three, and Neha and Om would be 150 in debt.
    const QList<Expense> paid{payout({"a", "Neha"}, 450, days), payout({"b", "Om"}, 450, days), payout({"y", "Ravi"}, 200, days)};
    for (const TipBalance &balance : tipBalances(summarizeTips(bills, {}, team, paid), paid, days.first, days.second))
        EXPECT_EQ(balance.due(), 0) << balance.name.toStdString();
}

// He had got 200 of his own and 300 of the pool, in two parts.
TEST(TipSharing, WhoeverWasPaidInPartsBeforeTheyLeftSharedThePool)
{
    const std::pair days(20260301, 20260315);
    const QList<Bill> bills{tipped(900, 20260310), tipped(200, 20260311, {{"y", "Ravi", 200}})};
    // No single payout to Ravi is above his own 200. Only their sum, 500, shows that 300 came from
    // the pool.
    const QList<Expense> paid{payout({"a", "Neha"}, 300, days), payout({"b", "Om"}, 300, days), payout({"y", "Ravi"}, 200, days), payout({"y", "Ravi"}, 200, days),
                              payout({"y", "Ravi"}, 100, days)};
    for (const TipBalance &balance : tipBalances(summarizeTips(bills, {}, team, paid), paid, days.first, days.second))
        EXPECT_EQ(balance.due(), 0) << balance.name.toStdString();
}

// The week's tips were paid out; somebody looks at today, and is to pay nothing twice.
TEST(TipSharing, WhatWasPaidWithOtherDaysIsNotOwedForOneOfThem)
{
    const std::vector<BillTip::Share> om{{"b", "Om", 100}}, neha{{"a", "Neha", 100}};
    QList<Bill> week{tipped(100, 20260319, om), tipped(100, 20260320, om), tipped(100, 20260320, neha)};
    const auto dueFrom = [&](int firstDay, int lastDay, const QList<Expense> &paid) {
        // Lets countWiderPayouts look up the tips of days outside the range on view.
        const auto tipsOf = [&](int first, int last) {
            QList<Bill> bills = week;
            bills.removeIf([=](const Bill &bill) { return bill.businessDay < first || bill.businessDay > last; });
            return std::optional(summarizeTips(bills, {}, team));
        };
        QList<TipBalance> balances = tipBalances(*tipsOf(firstDay, lastDay), paid, firstDay, lastDay);
        countWiderPayouts(balances, paid, firstDay, lastDay, tipsOf);
        QMap<QString, qint64> due;
        for (const TipBalance &balance : balances)
            due[balance.name] = balance.due();
        return due;
    };
    const auto dueToday = [&](const QList<Expense> &paid) { return dueFrom(20260320, 20260320, paid); };
    const std::pair days(20260314, 20260320);
    // Om's tips of the paid days are 200, all paid, so nothing of today's 100 is left.
    EXPECT_EQ(dueToday({payout({"b", "Om"}, 200, days)}), (Shares{{"Neha", 100}, {"Om", 0}}));
    EXPECT_EQ(dueToday({payout({"b", "Om"}, 150, days)}), (Shares{{"Neha", 100}, {"Om", 50}}));
    // 150 of the 200 is unpaid, but no more than today's own 100 can be due for today.
    EXPECT_EQ(dueToday({payout({"b", "Om"}, 50, days)}), (Shares{{"Neha", 100}, {"Om", 100}})) << "it may have been yesterday's";
    // The lambdas hold week by reference, so bills added here count in the calls below.
    week << tipped(30, 20260320, {{"b", "Om", 30}});
    EXPECT_EQ(dueToday({payout({"b", "Om"}, 200, days)}), (Shares{{"Neha", 100}, {"Om", 30}})) << "earned since then";
    week << tipped(100, 20260321, om);
    EXPECT_EQ(dueFrom(20260315, 20260321, {payout({"b", "Om"}, 230, days)}), (Shares{{"Neha", 100}, {"Om", 100}})) << "the last seven days, a day later";
    // The payout for the first two days of March has no day in common with the 20th and doesn't
    // widen the span.
    EXPECT_EQ(daysPaidWith({payout({"b", "Om"}, 1, days), payout({"b", "Om"}, 1, {20260301, 20260302})}, 20260320, 20260320), days);

    // Om's 230 up to the 20th is fully paid by the two together. Judged by the second alone, 100
    // of its days' 230 would still seem open.
    const QList<Expense> overlapping{payout({"b", "Om"}, 100, {20260301, 20260319}), payout({"b", "Om"}, 130, days)};     // a month, then what was left of a week
    EXPECT_EQ(dueToday(overlapping), (Shares{{"Neha", 100}, {"Om", 0}}));
    // The first payout ends before the 20th, but it overlaps the second, so the span reaches back
    // to its start.
    EXPECT_EQ(daysPaidWith(overlapping, 20260320, 20260320), std::pair(20260301, 20260320));
}
