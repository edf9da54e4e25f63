/*
 * Checks what the kitchen has to be told after an order was edited. kitchenChanges compares the
 * lines as they were with the lines as they are now, matched by id, and sorts the differences into
 * cancelled, changed and added lines, with short tags by line id. Cancelled and changed lines are
 * grouped by KOT.
 */
#include "features/billing/kitchen_changes.h"
#include <gtest/gtest.h>

namespace {

BillLine line(const QString &id, const QString &name, double qty, qint64 kotNo, std::optional<QString> note = {},
              std::optional<QString> unit = {})
{
    return {.id = id, .dishId = name, .name = name, .qty = qty, .price = 1500, .kotNo = kotNo, .note = note, .unit = unit};
}

}

TEST(KitchenChanges, NoneWhenTheKitchenHasItAll)
{
    // Coffee was never sent, so its removal isn't news. Nor are a difference of 0.0004 or an empty
    // note in place of none.
    const QList<BillLine> sent{line("L1", "Tea", 2, 5), line("L2", "Coffee", 1, 0), line("L3", "Cake", 1.0004, 6, "")};
    EXPECT_TRUE(kitchenChanges(sent, {line("L1", "Tea", 2, 5), line("L3", "Cake", 1, 6)}).isEmpty());
    EXPECT_TRUE(kitchenChanges({}, {}).isEmpty());
}

TEST(KitchenChanges, SayWhatWasTakenOffEachKot)
{
    const QList<BillLine> sent{line("L1", "Tea", 2, 7), line("L2", "Rice", 1.5, 5, {}, "kg"), line("L3", "Cake", 1, 7)};
    // Cancelled lines hold the quantity taken off, not what is left: 1.5 - 1 = 0.5. Cake is gone
    // altogether and needs no tag. The KOTs keep the order in which they first appear, 7 before 5.
    const KitchenChanges changes = kitchenChanges(sent, {line("L1", "Tea", 1, 7), line("L2", "Rice", 1, 5, {}, "kg")});
    EXPECT_EQ(changes.cancelled, (QList<KotLines>{{7, {line("L1", "Tea", 1, 7), line("L3", "Cake", 1, 7)}},
                                                  {5, {line("L2", "Rice", 0.5, 5, {}, "kg")}}}));
    EXPECT_EQ(changes.cancelledTags, (KitchenChanges::Tags{{"L1", "was 2, now 1"}, {"L2", "was 1.5kg, now 1kg"}}));
    EXPECT_TRUE(changes.added.isEmpty() && changes.changed.isEmpty());
}

TEST(KitchenChanges, SayWhichNotesAreNew)
{
    const QList<BillLine> sent{line("L1", "Tea", 2, 5), line("L2", "Tea", 1, 5, "less sugar")};
    const QList<BillLine> now{line("L1", "Tea", 1, 5, "less sugar"), line("L2", "Tea", 1, 5)};
    const KitchenChanges changes = kitchenChanges(sent, now);
    // Changed lines are shown as they are now. L1 also lost one Tea, so it is reported twice, here
    // and under cancelled.
    EXPECT_EQ(changes.changed, (QList<KotLines>{{5, now}}));
    EXPECT_EQ(changes.changedTags, (KitchenChanges::Tags{{"L1", "note added"}, {"L2", "was: less sugar"}}));
    EXPECT_EQ(changes.cancelled.size(), 1);
}

TEST(KitchenChanges, MarkMoreOfTheSame)
{
    const QList<BillLine> sent{line("L1", "Tea", 2, 5)};
    const QList<BillLine> extra{line("L2", "Tea", 1, 0, "hot"), line("L3", "Coffee", 1, 0), line("L4", "Tea", 1, 0)};
    const KitchenChanges changes = kitchenChanges(sent, sent + extra);
    EXPECT_EQ(changes.added, extra);
    // The total covers the dish on all its lines, whatever their notes: 2 + 1 + 1 = 4. Coffee is
    // new to the order and gets no tag.
    EXPECT_EQ(changes.addedTags, (KitchenChanges::Tags{{"L2", "EXTRA, 4 in all"}, {"L4", "EXTRA, 4 in all"}}));
}
