#include "journeys/person.h"
#include <QTemporaryDir>
#include <gtest/gtest.h>

TEST(Start, OpensAWindow)
{
    QTemporaryDir folder;
    Till till(folder.filePath("tillora.sqlite"));
    till.open();
    EXPECT_EQ(till.window().title(), "Tillora");
}
