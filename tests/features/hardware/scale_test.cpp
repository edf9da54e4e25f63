/*
 * Follows a weighing scale from the bytes on its port to the weight the till shows. One part reads
 * single lines, another cuts incoming bytes into lines, and ScaleService opens the port, sends
 * requests and reports a reading or a problem. The service tests store the port in the settings
 * and play the device with VirtualScale. Everything there happens with a delay, so they wait for a
 * state instead of checking at once.
 */
#include "features/hardware/scale_service.h"
#include "support/device.h"
#include "support/virtual_scale.h"
#include "support/wait.h"

TEST(Scale, TellsItsWeight)
{
    // The flag beside the weight is false for "US" and for an "M" after the unit. Weights come in
    // kilograms: 450 g is 0.45 and 1 lb rounds to 0.454. A weight below zero reads as 0, and a
    // comma makes the line unreadable because it could mean several weights.
    const struct { const char *line; std::optional<ScaleReading> reading; } cases[] = {
        {"ST,GS,+  1.234kg", {{1.234, true}}},
        {"US,GS,+ 0.550 kg", {{0.55, false}}},
        {"  450 g", {{0.45, true}}},
        {"1 lb", {{0.454, true}}},
        {"01 ST 0.250 kg 12", {{0.25, true}}},         // the number with the unit
        {"3 0.75", {{0.75, true}}},                    // or the last one
        {"GS - 0.02 kg", {{0, true}}},
        {"\x01 1.5 kg M", {{1.5, false}}},
        {"OL", {}}, {"ST,ERROR 12 kg", {}}, {"", {}}, {"kg", {}},
        {"1,250 g", {}}, {"1,250.5 g", {}}, {"1,25 kg", {}},   // 1250 g, or 250, or 1.25 kg
    };
    for (const auto &[line, reading] : cases)
        EXPECT_EQ(parseScaleLine(line), reading) << line;
}

TEST(Scale, EndsItsLinesInManyWays)
{
    ScaleLineSplitter lines;
    // The literal is split because "\x021" would be read as one longer hex escape. Without a line
    // end the text is held back for the next call.
    EXPECT_EQ(lines.add("\x02""1.2"), QStringList());
    // "\r\n" gives no empty line in between, and the last "3" still waits for its end.
    EXPECT_EQ(lines.add("5\x03\r\n2\r3"), QStringList({"1.25", "2"}));
    EXPECT_EQ(lines.add(QByteArray(300, '7') + "\n8\n").last(), "8");
    // A line this long is dropped as a whole, not shortened.
    EXPECT_EQ(lines.add(QByteArray(257, '7') + '\n'), QStringList());
}

namespace {

struct ScaleAtTheTill : testing::Test {
    void set(const HardwareSettings &settings)
    {
        device.run([settings](Tx &tx) { storeHardwareSettings(tx, settings); });
    }
    bool comesTo(const std::optional<ScaleReading> &reading, const QString &problem = {})
    {
        // Both have to hold at the same moment, so a right weight beside an old problem does not
        // pass.
        return spinUntil([&] { return service.reading() == reading && service.problem() == problem; }, 3000);
    }

    Device device{QUrl()};
    VirtualScale scale;
    // A reading lapses after 200 and silence is reported after 400, so the test can see the weight
    // disappear before the message appears.
    ScaleService service{hardwareSettingsProvider(device.providers), {.betweenRequests = 20, .toReopen = 50, .silence = 400, .reading = 200}};
};

}

TEST_F(ScaleAtTheTill, IsAskedAndReadForAsLongAsItAnswers)
{
    EXPECT_FALSE(service.isSetUp());
    set({.scalePort = scale.port(), .scaleRequest = ScaleRequest::W});
    ASSERT_TRUE(spinUntil([&] { return scale.heard().startsWith("W\r"); }));
    EXPECT_TRUE(spinUntil([&] { return scale.heard().startsWith("W\r"); }));     // and again
    // Two lines arrive together, and the later one counts.
    scale.say("US 0.2 kg\r\nST 0.25 kg\r\n");
    EXPECT_TRUE(comesTo({{0.25, true}}));
    EXPECT_TRUE(comesTo({}));                          // it says no more: nobody is charged for what lay there before
    EXPECT_TRUE(comesTo({}, "Nothing from the scale on " + scale.port() + ". Check it is on, the baud rate, and whether it needs a request."));
    scale.say("1 kg\r\n");
    EXPECT_TRUE(comesTo({{1, true}}));
    scale.unplug();
    EXPECT_TRUE(spinUntil([&] { return !service.problem().isEmpty(); }));

    set({});
    EXPECT_TRUE(comesTo({}));
    EXPECT_FALSE(service.isSetUp());
}

TEST_F(ScaleAtTheTill, IsFoundOnceItIsPluggedIn)
{
    set({.scalePort = "ttyNone"});
    EXPECT_TRUE(comesTo({}, "ttyNone could not be opened. Check the cable, the port, and that no other program is using it."));
    set({.scalePort = scale.port()});
    // No weight is expected yet, but the message about the port that could not be opened must be
    // gone.
    ASSERT_TRUE(comesTo({}));
    scale.say("2 kg\r\n");
    EXPECT_TRUE(comesTo({{2, true}}));
    // No request was set up, so nothing may have been written to the port.
    EXPECT_EQ(scale.heard(), "");
}
