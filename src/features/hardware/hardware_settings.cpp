/*
 * Keeps all hardware settings as one JSON object under a single key of the key-value store.
 * Reading checks each field by itself, so one bad value falls back to its default without touching
 * the others. The provider watches the topic of the same key, and so follows what
 * storeHardwareSettings() writes.
 */
#include "features/hardware/hardware_settings.h"
#include "core/db/app_database.h"
#include "core/db/key_values.h"
#include "core/enum_names.h"
#include <QRegularExpression>
#include <algorithm>

static const QString key = QStringLiteral("hw");
// All three tables follow the order of ScaleRequest, which picks the entry. The first holds what
// is stored, the second what people read, the third what goes to the scale: a letter with a
// carriage return, or the single ENQ control byte.
static constexpr EnumNames<ScaleRequest, 4> requestCodes{{"", "w", "enq", "p"}}, requestLabels{{"Sends by itself", "Send W", "Send ENQ", "Send P"}},
    requestBytes{{"", "W\r", "\x05", "P\r"}};

QString scaleRequestLabel(ScaleRequest request)
{
    return requestLabels[request];
}

QByteArray scaleRequestBytes(ScaleRequest request)
{
    return requestBytes[request].toLatin1();
}

HardwareSettings HardwareSettings::fromJson(const JsonObject &json)
{
    // 1 to 64 characters that begin with a letter, so "/dev/ttyUSB0" is refused and means no
    // scale. \z is used because $ would let a line break at the end pass.
    static const QRegularExpression port(QStringLiteral(R"(^[A-Za-z][A-Za-z0-9._/-]{0,63}\z)"));   // below /dev: "ttyUSB0"
    const HardwareSettings usual;
    const QString pattern = textAt(json, "lp").value_or(QString()), portName = textAt(json, "sp").value_or(QString());
    // A missing speed becomes 0, which isn't in scaleBauds, and so ends up at 9600 just as 14400
    // does.
    const int baud = int(wholeAt(json, "sb").value_or(0));
    // Comparing with "!= 0" leaves scanner, labels and displayQr on when their key is missing,
    // whereas "== 1" leaves the display off.
    return {
        .scanner = numberAt(json, "sc") != 0,
        .labels = numberAt(json, "lb") != 0,
        .labelPattern = ScaleLabelFormat::problem(pattern) ? usual.labelPattern : pattern,
        .scalePort = port.match(portName).hasMatch() ? std::optional(portName) : std::nullopt,
        .scaleBaud = std::ranges::find(scaleBauds, baud) == scaleBauds.end() ? usual.scaleBaud : baud,
        .scaleRequest = requestCodes.find(textAt(json, "sr").value_or(QString())).value_or(ScaleRequest::None),
        .display = numberAt(json, "cd") == 1,
        .displayMessage = textAt(json, "cm").value_or(QString()),
        .displayQr = numberAt(json, "cq") != 0,
    };
}

JsonObject HardwareSettings::toJson() const
{
    JsonObject json;
    // For switches that are on by default: only "off" is written, as fromJson() takes a missing
    // key for on.
    const auto putOff = [&json](const char *name, bool isOn) {
        if (!isOn)
            json[name] = 0;
    };
    putOff("sc", scanner);
    putOff("lb", labels);
    json["lp"] = jsonText(labelPattern);
    putText(json, "sp", scalePort);
    json["sb"] = scaleBaud;
    // None may be left out because fromJson() looks up a missing "sr" as the empty code, which is
    // None's.
    if (scaleRequest != ScaleRequest::None)
        json["sr"] = jsonText(requestCodes[scaleRequest]);
    putFlag(json, "cd", display);
    if (!displayMessage.isEmpty())
        json["cm"] = jsonText(displayMessage);
    putOff("cq", displayQr);
    return json;
}

std::optional<ScaleLabelFormat> HardwareSettings::labelFormat() const
{
    // The pattern is checked again because fromJson() isn't the only way to fill this struct.
    return labels && !ScaleLabelFormat::problem(labelPattern) ? std::optional(ScaleLabelFormat{labelPattern}) : std::nullopt;
}

HardwareSettings hardwareSettings(Tx &tx)
{
    return HardwareSettings::fromJson(parseJsonObject(getValue(tx, key).value_or(QString()).toStdString()));
}

void storeHardwareSettings(Tx &tx, const HardwareSettings &settings)
{
    setValue(tx, key, QString::fromStdString(writeJson(settings.toJson())));
}

std::shared_ptr<Live<HardwareSettings>> hardwareSettingsProvider(Providers &providers)
{
    return providers.live<HardwareSettings>(key, [&] { return providers.get<AppDatabase>()->watch({keyValueTopic(key)}, &hardwareSettings); });
}
