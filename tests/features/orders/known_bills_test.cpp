#include "features/orders/known_bills.h"
#include <gtest/gtest.h>

TEST(KnownBills, AreAsTheyAreStoredNow)
{
    const auto row = [](const char *id, qint64 seq, qint64 total) {
        Bill bill{.id = id, .number = id, .seriesLetter = {}};
        bill.total = total;
        return DocRow{.restaurantId = {}, .kind = {}, .docId = id, .seq = seq, .data = writeJson(bill.toData())};
    };
    const auto totals = [](const QList<Bill> &bills) {
        QStringList texts;
        for (const Bill &bill : bills)
            texts << bill.id + ' ' + QString::number(bill.total) + (bill.pending ? " waits" : "");
        return texts.join(", ").toStdString();
    };
    KnownBills known;
    EXPECT_EQ(totals(known.of({row("A", 1, 100), row("B", 0, 200), {.restaurantId = {}, .kind = {}, .docId = "C", .seq = 3, .data = "{broken"}})), "B 200 waits, A 100");
    const QList<Bill> before = known.of({row("A", 1, 100), row("B", 2, 200)});
    EXPECT_EQ(totals(before), "B 200, A 100") << "the server has it";
    const QList<Bill> after = known.of({row("B", 2, 250), row("A", 1, 100), row("C", 3, 300)});
    EXPECT_EQ(totals(after), "C 300, B 250, A 100");
    EXPECT_EQ(after[2].number.constData(), before[1].number.constData()) << "kept once";
}
