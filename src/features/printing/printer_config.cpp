/*
 * Converts a printer's record to and from JSON with short codes, and gives the labels that people
 * read. Role, kind and address have to be readable or the whole record is refused; other fields
 * fall back to a default. What doesn't fit the role is dropped both on reading and on writing.
 */
#include "features/printing/printer_config.h"
#include "core/enum_names.h"

namespace {

// In the order of the enum, as are the lists below. The codes are in stored records: with a
// changed code those could no longer be read.
constexpr EnumNames<PrinterKind, 5> kindCodes{{"net", "bt", "usb", "win", "pos"}};
constexpr EnumNames<PrinterKind, 5> kindLabels{{"Wi-Fi / LAN", "Bluetooth", "USB", "USB", "Built-in"}};
constexpr EnumNames<PrinterRole, 3> roleCodes{{"bill", "kot", "mst"}};
constexpr EnumNames<PrinterRole, 3> roleLabels{{"Bill printer", "KOT printer", "Master KOT printer"}};
constexpr EnumNames<DrawerOpens, 3> opensCodes{{"c", "p", "m"}};
constexpr EnumNames<DrawerOpens, 3> opensLabels{{"On cash payments", "On every paid bill", "Only when I open it"}};

constexpr QLatin1String oneStationRole("st");   // of earlier versions: a KOT printer for just one station

QStringList textsIn(const JsonArray &list)
{
    return readEach(list, textOf);
}

// Nothing and an empty list differ: nothing takes all stations that no other printer names, an
// empty list takes none. A record for one station that lacks it therefore gives an empty list, or
// the printer would suddenly take the rest.
std::optional<QStringList> stationsOf(const JsonObject &json, bool isForOne)
{
    if (isForOne) {
        const auto station = textAt(json, "st");
        return station ? QStringList(*station) : QStringList();
    }
    const JsonArray *stations = arrayAt(json, "sts");
    return stations ? std::optional(textsIn(*stations)) : std::nullopt;
}

std::optional<int> drawerPinOf(const JsonObject &json)
{
    // Compared before it is made an int, so 2.5 is refused and not cut to 2.
    const double pin = numberAt(json, "dw").value_or(0);
    return pin == 2 || pin == 5 ? std::optional(int(pin)) : std::nullopt;
}

}

QString printerKindLabel(PrinterKind kind)
{
    return kindLabels[kind];
}

QString printerRoleLabel(PrinterRole role)
{
    return roleLabels[role];
}

QString drawerOpensLabel(DrawerOpens opens)
{
    return opensLabels[opens];
}

std::optional<PrinterConfig> PrinterConfig::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const QString roleCode = textAt(json, "r").value_or(QString());
    const bool isForOne = roleCode == oneStationRole;
    const auto role = isForOne ? PrinterRole::Kot : roleCodes.find(roleCode);
    const auto kind = kindCodes.find(textAt(json, "k").value_or(QString()));
    const auto address = textAt(json, "a");
    if (!role || !kind || !address)
        return std::nullopt;
    const int paperMm = numberAt(json, "mm") == 58 ? 58 : 80;
    // Where the record doesn't say whether to cut, 80 mm paper is cut and 58 mm is not.
    return PrinterConfig{
        .id = anyText(memberOf(json, "id")),
        .name = anyText(memberOf(json, "n")),
        .role = *role,
        .stationIds = role == PrinterRole::Kot ? stationsOf(json, isForOne) : std::nullopt,
        .kind = *kind,
        .address = *address,
        .paperMm = paperMm,
        .autoCut = numberAt(json, "ac").value_or(paperMm == 80) == 1,
        .nativeQr = !flagAt(json, "rq"),
        .drawerPin = role == PrinterRole::Bill ? drawerPinOf(json) : std::nullopt,
        .drawerOpens = opensCodes.find(textAt(json, "dwo").value_or(QString())).value_or(DrawerOpens::Cash),
        .masterKot = flagAt(json, "mk"),
        .masterAlways = flagAt(json, "mka"),
        .appId = textAt(json, "ai"),
    };
}

JsonObject PrinterConfig::toJson() const
{
    JsonObject json = {{"id", jsonText(id)}, {"n", jsonText(name)}, {"r", jsonText(roleCodes[role])}};
    // An empty list is written too; left out, it would be read back as taking the rest.
    if (role == PrinterRole::Kot && stationIds) {
        JsonArray &stations = json["sts"].emplace_array();
        for (const QString &station : *stationIds)
            stations.push_back(Json(jsonText(station)));
    }
    json["k"] = jsonText(kindCodes[kind]);
    json["a"] = jsonText(address);
    json["mm"] = paperMm;
    json["ac"] = int(autoCut);
    // Stored the other way round: the flag says that the printer can't draw QR codes itself.
    putFlag(json, "rq", !nativeQr);
    putText(json, "ai", appId);
    // Without a drawer its setting is not stored, and reads back as Cash.
    if (role == PrinterRole::Bill && drawerPin) {
        json["dw"] = *drawerPin;
        json["dwo"] = jsonText(opensCodes[drawerOpens]);
    }
    putFlag(json, "mk", masterKot);
    putFlag(json, "mka", masterKot && masterAlways);
    return json;
}

QString PrinterConfig::deviceKey() const
{
    return kindCodes[kind] + ':' + address;
}
