#pragma once
// What happens when a printer has been set up: it is saved with what that changes for the others, and prints a page to show
// that all fits.
#include "features/menu/menu_models.h"
#include "features/printing/printer_store.h"
#include "features/printing/printer_transport.h"

// Other printers lose the stations that this one names, and a new master KOT printer is the only one.
void savePrinter(Tx &tx, const QString &restaurantId, const PrinterConfig &printer);
void removePrinter(Tx &tx, const QString &restaurantId, const QString &printerId);
// Sends KOTs elsewhere. A printer whose stations are others now is named after them.
void changeRouting(Tx &tx, const QString &restaurantId, const Menu &menu, const std::function<Printers(const Printers &)> &change);

struct TestPage {
    QString title;                           // the restaurant's name
    QString website;                         // in a QR code
    Menu menu;
    Printers printers = {};
};
Task<> sendPrinterTestPage(std::shared_ptr<PrinterTransport> transport, PrinterConfig printer, TestPage page);   // throws AppException
