/*
 * Compares each pair in a list that is already in order, both ways round, so a name sorts before
 * another exactly when it stands earlier and never before itself.
 */
#include "features/tables/natural_order.h"
#include <QStringList>
#include <gtest/gtest.h>

TEST(NaturalOrder, PutsNumbersInTheirOrder)
{
    const QStringList names{"", "1", "2", "10", "123456789012345678901", "A", "A1", "a1b", "B", "Table 9", "table 10", "Table 10 b"};
    for (qsizetype i = 0; i < names.size(); ++i) {
        for (qsizetype j = 0; j < names.size(); ++j)
            EXPECT_EQ(naturalCompare(names[i], names[j]) < 0, i < j) << names[i].toStdString() << " and " << names[j].toStdString();
    }
    EXPECT_EQ(naturalCompare("t1", "T1"), 0);
    EXPECT_EQ(naturalCompare("T007", "T7"), 0);
}
