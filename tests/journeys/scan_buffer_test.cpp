/*
 * Feeds a ScanBuffer letters at set times and checks that it yields a code only for fast, long
 * enough input.
 */
#include "core/widgets/barcode_listener.h"
#include <gtest/gtest.h>

TEST(ScanBuffer, TellsAScannerFromAPerson)
{
    const struct {
        const char *what, *typed;
        // One more entry than there are letters. Pauses of 80 still make a scan; 90 before the end
        // doesn't.
        std::vector<int> pauses;         // before each letter and the end, in milliseconds
        const char *code;
    } cases[] = {
        {"a scan", "8901", {0, 10, 10, 10, 10}, "8901"},
        {"as slow as scanners are", "8901", {0, 80, 80, 80, 80}, "8901"},
        {"a person", "8901", {0, 120, 130, 90, 200}, ""},
        {"a person before it", "x8901", {0, 300, 10, 10, 10, 10}, "8901"},
        {"a person's Enter", "8901", {0, 10, 10, 10, 90}, ""},
        {"too short", "89", {0, 10, 10}, ""},
    };
    for (const auto &c : cases) {
        ScanBuffer buffer;
        quint64 now = 1000;
        size_t key = 0;
        for (const char *letter = c.typed; *letter; ++letter)
            buffer.add(QString(QLatin1Char(*letter)), now += quint64(c.pauses[key++]));
        now += quint64(c.pauses[key]);
        EXPECT_EQ(buffer.end(now), c.code) << c.what;
        // Asking again gives nothing, so one scan can't count twice.
        EXPECT_EQ(buffer.end(now), QString()) << c.what;   // once
    }
}
