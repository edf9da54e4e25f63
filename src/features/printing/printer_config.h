#pragma once
// A printer as this device knows it: what it prints, and how it is reached. Each device has a list of its own for each
// restaurant; where several could print the same, the first in the list does.
#include "core/json/json.h"
#include "features/printing/slip_paper.h"
#include <QStringList>
#include <array>
#include <optional>

enum class PrinterKind { Network, Bluetooth, Usb, Windows, BuiltIn };   // Windows: a printer that this computer has a queue for
QString printerKindLabel(PrinterKind kind);
inline constexpr std::array availablePrinterKinds{PrinterKind::Bluetooth, PrinterKind::Windows, PrinterKind::Network};   // to choose from; the others are of phones

enum class PrinterRole { Bill, Kot, Master };
QString printerRoleLabel(PrinterRole role);

enum class DrawerOpens { Cash, Paid, Manual };   // after which payments the cash drawer opens by itself
QString drawerOpensLabel(DrawerOpens opens);

struct PrinterConfig {
    QString id, name;
    PrinterRole role = PrinterRole::Bill;
    std::optional<QStringList> stationIds = {};   // of a KOT printer: whose KOTs it prints; nothing: all that no other printer names
    PrinterKind kind = PrinterKind::Network;
    QString address;                              // "192.168.1.50:9100", a Bluetooth address or the name of a queue
    int paperMm = 80;                             // or 58
    bool autoCut = true;
    bool nativeQr = true;
    std::optional<int> drawerPin = {};            // of a bill printer with a cash drawer: 2 or 5
    DrawerOpens drawerOpens = DrawerOpens::Cash;
    bool masterKot = false;                       // prints all stations' items on one KOT
    bool masterAlways = false;                    // also when there is just one station
    std::optional<QString> appId = {};            // of a terminal that needs one

    // Nothing when it can't be read.
    static std::optional<PrinterConfig> fromJson(const Json &value);
    JsonObject toJson() const;

    QString deviceKey() const;                    // the same for all records of one device
    SlipPaper paper() const { return {.mm = paperMm, .autoCut = autoCut, .nativeQr = nativeQr}; }
    bool takesStation(const QString &stationId) const { return role == PrinterRole::Kot && stationIds && stationIds->contains(stationId); }
    bool takesTheRest() const { return role == PrinterRole::Kot && !stationIds; }
    bool operator==(const PrinterConfig &) const = default;
};
using Printers = QList<PrinterConfig>;
