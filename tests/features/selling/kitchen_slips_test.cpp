/*
 * Compares two states of an order and checks the slips that tell the kitchen the difference. Lines
 * are compared first, which gives a set of changes, and slips are built from these afterwards,
 * when new lines have their KOT numbers. The same changes also come from a bill that leaves out
 * dishes of a table and from an edit of one KOT. The helpers write slips as short texts, so a
 * whole result can be compared at once.
 */
#include "features/selling/kitchen_slips.h"
#include <gtest/gtest.h>

namespace {

BillLine line(const QString &id, double qty, qint64 kotNo, std::optional<QString> note = {})
{
    return {.id = id, .dishId = id, .name = id, .qty = qty, .price = 1500, .kotNo = kotNo, .note = note};
}

// "ADD-ON #7: L1×2 | Bill INV-7; More for KOT #3 | L1 EXTRA"
QStringList shown(const QList<KotSlip> &slips)
{
    QStringList texts;
    for (const KotSlip &slip : slips) {
        const KotUpdate update = slip.update.value_or(KotUpdate());
        // A tag is looked up by the line's id, so a tag that is kept under another id than its
        // line's would be missing from the text.
        QStringList lines;
        for (const BillLine &line : slip.lines)
            lines << line.id + "×" + QString::number(line.qty) + (update.tags.contains(line.id) ? " (" + update.tags[line.id] + ')' : QString());
        texts << (slip.cancelled ? "CANCELLED" : update.heading.value_or("KOT")) + " #" + QString::number(slip.no) + ": " + lines.join(", ")
                     + (update.details.isEmpty() ? QString() : " | " + update.details.join("; "));
    }
    return texts;
}

}

TEST(KitchenSlips, SayWhatIsNewWhatIsOffAndWhatIsDifferent)
{
    const QList<BillLine> sent{line("tea", 3, 4), line("cake", 1, 5), line("soup", 1, 4)};
    const QList<BillLine> now{line("tea", 1, 4), line("soup", 1, 4, "hot"), line("coffee", 2, 0)};
    // Tea falls from 3 to 1, so two are cancelled on KOT 4; cake is gone from KOT 5; soup only
    // gains a note; coffee has KOT 0, which means it is yet to be sent.
    const KitchenChanges changes = kitchenChanges(sent, now);
    // The changes were worked out while the coffee had no number. The slips take its number from
    // this stamped copy, which is how the add-on gets to be #7.
    QList<BillLine> stamped = now;
    stamped[2].kotNo = 7;
    EXPECT_EQ(shown(updateSlips({}, changes, stamped, {4, 5, 7}, "For Asha")), (QStringList{
        "ADD-ON #7: coffee×2 | For Asha; More for KOT #4, #5",
        "CANCELLED #4: tea×2 (was 3, now 1) | For Asha",
        "CANCELLED #5: cake×1 | For Asha",
        "CHANGED #4: soup×1 (note added) | For Asha; Make these as below",
    }));
    EXPECT_EQ(shown(updateSlips({}, {}, stamped, {4, 5, 7}, {})), QStringList());

    BillLine more = line("tea", 2, 0);
    more.id = "more";
    const KitchenChanges extra = kitchenChanges({line("tea", 1, 4)}, {line("tea", 1, 4), more, line("cake", 1, 0)});
    // The line's id changes between comparing and printing, and the tag has to follow it: two teas
    // on top of the one sent are "3 in all" under the new id.
    more.id = "K2M9XQ";                      // as its table knows it
    more.kotNo = 5;
    EXPECT_EQ(shown(updateSlips({}, extra, {line("tea", 1, 4), more, line("cake", 1, 5)}, {4, 5}, {})),
              QStringList{"ADD-ON #5: K2M9XQ×2 (EXTRA, 3 in all), cake×1 | More for KOT #4"});
    // Slips come in the order of their KOTs, not of the lines. The cake has KOT 0, so the kitchen
    // never got it and no slip cancels it.
    EXPECT_EQ(shown(cancelSlips({}, {line("tea", 1, 9), line("cake", 1, 0), line("soup", 2, 4), line("dal", 1, 9)})),
              (QStringList{"CANCELLED #4: soup×2", "CANCELLED #9: tea×1, dal×1"}));
}

TEST(KitchenSlips, SayWhatTheBillOfATableLeavesOut)
{
    const RunOrder order{.kots = {
        {.no = 1, .lines = {line("tea", 2, 1), line("cake", 1, 1)}},
        {.no = 2, .lines = {line("water", 3, 2)}, .addedToBill = true},
        {.no = 3, .lines = {line("dal", 1, 3)}, .takeaway = true},
    }};
    EXPECT_TRUE(leftOut(order, order.unbilledLines()).isEmpty());
    EXPECT_TRUE(leftOut(order, {line("tea", 2, 1), line("cake", 1, 1), line("dal", 1, 3), line("extra", 1, 0)}).isEmpty());
    // One of two teas and the dal are left out. The water isn't reported, because its KOT is
    // marked as added to a bill already.
    const KitchenChanges left = leftOut(order, {line("tea", 1, 1), line("cake", 1, 1)});
    const QList<KotSlip> slips = leftOutSlips({}, order, left);
    EXPECT_EQ(shown(slips), (QStringList{"CANCELLED #1: tea×1 (was 2, now 1)", "CANCELLED #3: dal×1"}));
    EXPECT_EQ(slips[0].type, OrderType::DineIn);
    EXPECT_EQ(slips[1].type, OrderType::Takeaway);
}

TEST(KitchenSlips, SayOnlyWhatChangedOnAKot)
{
    BillLine paneer = line("paneer", 0.5, 4);
    paneer.unit = "kg";
    const QList<BillLine> lines{line("tea", 2, 4), line("cake", 2, 4), line("soup", 1, 4), paneer};
    EXPECT_TRUE(kotEdit(lines, {{"tea", 2}}).isEmpty());
    // Tea from 2 to 3 adds just the one that is missing. Cake from 2 to 0.5 is tagged with both
    // amounts, while soup and paneer go to 0 and need no tag.
    const KitchenChanges changes = kotEdit(lines, {{"tea", 3}, {"cake", 0.5}, {"soup", 0}, {"paneer", 0}});
    ASSERT_EQ(changes.added.size(), 1);
    EXPECT_EQ(changes.added[0].qty, 1);
    EXPECT_EQ(changes.addedTags.value(changes.added[0].id), "EXTRA, 3 in all");
    ASSERT_EQ(changes.cancelled.size(), 1);
    EXPECT_EQ(changes.cancelled[0].lines.size(), 3);
    EXPECT_EQ(changes.cancelledTags, (KitchenChanges::Tags{{"cake", "was 2, now 0.5"}}));
}
