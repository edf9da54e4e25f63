#pragma once
// How this device works with what is plugged into it: a scanner, a scale, the guests' display. They belong to the device,
// whichever restaurant is open on it. Its cash drawer is set up with the bill printer.
#include "core/providers.h"
#include "features/hardware/scale_label.h"
#include "core/json/json.h"
#include <array>

enum class ScaleRequest { None, W, Enq, P };         // what makes the scale tell its weight
inline constexpr std::array scaleRequests{ScaleRequest::None, ScaleRequest::W, ScaleRequest::Enq, ScaleRequest::P};
QString scaleRequestLabel(ScaleRequest request);
QByteArray scaleRequestBytes(ScaleRequest request);

inline constexpr std::array scaleBauds{1200, 2400, 4800, 9600, 19200, 38400, 57600, 115200};

struct HardwareSettings {
    bool scanner = true;                             // scanned codes add dishes
    bool labels = true;                              // … also those of a label-printing scale
    QString labelPattern = ScaleLabelFormat::weight;
    std::optional<QString> scalePort = {};           // nothing: no scale
    int scaleBaud = 9600;
    ScaleRequest scaleRequest = ScaleRequest::None;
    bool display = false;
    QString displayMessage = {};                     // that welcomes guests
    bool displayQr = true;                           // shows how to pay by UPI

    static HardwareSettings fromJson(const JsonObject &json);   // the default for whatever can't be read
    JsonObject toJson() const;
    std::optional<ScaleLabelFormat> labelFormat() const;        // nothing: no labels are read
    bool operator==(const HardwareSettings &) const = default;
};

HardwareSettings hardwareSettings(Tx &tx);
void storeHardwareSettings(Tx &tx, const HardwareSettings &settings);

std::shared_ptr<Live<HardwareSettings>> hardwareSettingsProvider(Providers &providers);
