/*
 * Reads the hardware settings from their stored JSON, writes them back, and derives the label
 * format from them.
 */
#include "features/hardware/hardware_settings.h"

TEST(HardwareSettings, KeepTheirStoredForm)
{
    // A missing second text means an unchanged round trip. Each unusable value falls back to its
    // own default, and "sc":1 is not written back because it is the default.
    const std::pair<const char *, const char *> cases[] = {
        {R"({"sc":0,"lb":0,"lp":"2CCCCWWWWX","sp":"ttyUSB0","sb":4800,"sr":"enq","cd":1,"cm":"Namaste","cq":0})", nullptr},
        {"nothing", R"({"lp":"2?CCCCCWWWWWX","sb":9600})"},
        {R"({"lp":"2CC","sp":"../x","sb":14400,"sr":"z","cd":2,"cm":7,"sc":1})", R"({"lp":"2?CCCCCWWWWWX","sb":9600})"},
    };
    for (const auto &[stored, kept] : cases)
        EXPECT_EQ(writeJson(HardwareSettings::fromJson(parseJsonObject(stored)).toJson()), kept ? kept : stored);
}

TEST(HardwareSettings, ReadLabelsWhileThatIsOn)
{
    EXPECT_EQ(HardwareSettings().labelFormat(), ScaleLabelFormat{ScaleLabelFormat::weight});
    EXPECT_EQ(HardwareSettings{.labels = false}.labelFormat(), std::nullopt);
}
