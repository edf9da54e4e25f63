#pragma once
// What the printer pages say of each printer, and what they warn of.
#include "features/menu/menu_models.h"
#include "features/printing/printer_config.h"

std::optional<QString> printerAddressText(const PrinterConfig &printer);
std::optional<QString> printerRoutingWarning(const Printers &printers, const Menu &menu);
QStringList stationsPrintedOn(const PrinterConfig &printer, const Menu &menu, const Printers &printers);   // whose KOTs come out there
QString printerStationsText(const PrinterConfig &printer, const Menu &menu, const Printers &printers);   // of a KOT printer
