#pragma once
// Which of this device's printers prints what. The changes give a new list and leave the old one as it was.
#include "features/printing/printer_config.h"

const PrinterConfig *billPrinter(const Printers &printers);                              // null: none
const PrinterConfig *drawerPrinter(const Printers &printers);                            // with a cash drawer
const PrinterConfig *kotPrinterFor(const Printers &printers, const QString &stationId);  // the bill printer where there is no other
const PrinterConfig *masterKotPrinter(const Printers &printers);
const PrinterConfig *masterKotFor(const Printers &printers, qsizetype stations);         // for a KOT of so many stations

// A station has one printer: those that this one gets, the others lose. Nothing: it takes all that no other printer names.
Printers assignStations(Printers printers, const QString &printerId, const std::optional<QStringList> &stationIds);
Printers routeStation(const Printers &printers, const QString &stationId, const QString &printerId);
Printers setMasterKot(Printers printers, const std::optional<QString> &printerId, std::optional<bool> always = {});
