#include "support/screens/screens_application.h"
#include <gtest/gtest.h>

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
