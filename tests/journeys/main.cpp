#include "support/child.h"
#include "support/screens/screens_application.h"
#include <gtest/gtest.h>

int main(int argc, char **argv)
{
    ScreensApplication application(argc, argv);
    if (argc > 2 && qstrcmp(argv[1], "--child") == 0)
        return runChild(argv[2], application.arguments().mid(3));
    testing::InitGoogleTest(&argc, argv);
    return RUN_ALL_TESTS();
}
