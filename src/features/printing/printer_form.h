#pragma once
// The rules of the form in which a printer is set up, for all screens that show one.
#include "core/async/task.h"
#include "features/menu/menu_models.h"
#include "features/printing/print_stations.h"

struct PrinterForm {                         // as filled in
    PrinterKind kind = PrinterKind::Bluetooth;
    QString address = {};                    // typed, for a network printer
    std::optional<QString> picked = {};      // of the choices, for any other
    std::optional<StationIds> stations = {}; // of a KOT printer; nothing: all
    int paperMm = 58;
    bool autoCut = false, nativeQr = true;
};

struct PrinterChoice {
    QString label, address;
    bool isPrinter = true, isRecent = false;     // it looks like one; it was used here lately
    bool operator==(const PrinterChoice &) const = default;
};

struct PrinterFormRules {
    // There is only one bill printer: who adds another one changes that.
    static PrinterFormRules read(Tx &tx, const QString &restaurantId, std::optional<PrinterConfig> printer, PrinterRole role);

    std::optional<PrinterConfig> edited = {};   // nothing: a new one
    PrinterRole role = PrinterRole::Kot;
    Menu menu;
    Printers others = {};                    // of this device
    std::optional<StationIds> preset = {};   // for which a KOT printer is wanted
    QStringList recent = {};                 // devices, see recentPrinters()
    bool asksForStations = true;             // else they are chosen once the printer is there

    QString title() const;
    PrinterKind initialKind() const;
    bool initialAutoCut() const { return edited && edited->autoCut; }
    std::optional<StationIds> initialStations() const;

    const PrinterConfig *catchAll() const;   // takes what no other printer names; null: none
    QString allStationsText() const;
    StationIds unclaimedStations() const;
    std::optional<QStringList> checkedStations(const std::optional<StationIds> &chosen) const;   // in the menu's order; throws as build() does
    QStringList moving(const std::optional<StationIds> &chosen) const;   // "Bar (from Counter printer)"

    static Task<QList<PrinterChoice>> choices(PrinterKind kind, QStringList recent);   // the likeliest first
    PrinterConfig build(const PrinterForm &form) const;   // throws ValidationException with what to correct
    static QString checkedAddress(const PrinterForm &form);   // the same
};

QString kotPrinterName(const std::optional<QStringList> &stationIds, const Menu &menu);   // "Bar & Tandoor printer"
