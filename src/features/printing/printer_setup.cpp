/*
 * Changes the stored list of printers and prints the test page. Each change reads the whole list,
 * alters it in memory and writes it back through the caller's Tx, so reading and writing belong to
 * one transaction. The test page touches no storage: it goes through the transport, with a slip
 * that is built from copies.
 */
#include "features/printing/printer_setup.h"
#include "features/printing/escpos.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_form.h"
#include "features/printing/printer_texts.h"
#include "features/printing/text_images.h"
#include <algorithm>

namespace {

void write(EscPos &slip, const PrinterConfig &printer, const TestPage &page)
{
    slip.title(page.title, {1, 2});
    slip.title(QStringLiteral("Test print"));
    slip.text(printerRoleLabel(printer.role) + " - " + printerKindLabel(printer.kind));
    if (printer.role == PrinterRole::Kot)
        slip.text("Stations: " + printerStationsText(printer, page.menu, page.printers));
    // The characters come from the slip itself, so the page shows what the chosen paper width
    // leads to.
    slip.text(QStringLiteral("%1 mm - %2 characters a line").arg(printer.paperMm).arg(slip.lineChars()));
    slip.text(QStringLiteral("Auto-cut ") + (printer.autoCut ? "on" : "off"));
    slip.rule();
    slip.text(QStringLiteral("Rs.1,234.50 - if this line is cut off, pick the other paper width."));
    if (printer.role == PrinterRole::Bill) {
        if (printer.nativeQr)
            slip.qr(page.website.toUtf8());
        else
            slip.rasterQr(page.website.toUtf8());
        slip.text(QStringLiteral("No QR above? Turn off \"Printer draws QR codes\"."));
    }
    slip.cut();
}

}

void savePrinter(Tx &tx, const QString &restaurantId, const PrinterConfig &printer)
{
    Printers printers = storedPrinters(tx, restaurantId);
    const auto known = std::ranges::find(printers, printer.id, &PrinterConfig::id);
    // Settled before append(), which may move the elements and make `known` invalid.
    const bool isNew = known == printers.end();
    if (isNew)
        printers.append(printer);
    else
        *known = printer;
    // Has to follow the insertion, since the printer is passed by its id and must be found in the
    // list.
    printers = assignStations(printers, printer.id, printer.stationIds);
    // Only a new printer goes through setMasterKot(). An edited one is stored with the flag it
    // came with, and the flags of the others are not touched here.
    storePrinters(tx, restaurantId, isNew && printer.masterKot ? setMasterKot(printers, printer.id) : printers);
    rememberPrinter(tx, printer);
}

void removePrinter(Tx &tx, const QString &restaurantId, const QString &printerId)
{
    Printers printers = storedPrinters(tx, restaurantId);
    printers.removeIf([&](const PrinterConfig &printer) { return printer.id == printerId; });
    storePrinters(tx, restaurantId, printers);
}

void changeRouting(Tx &tx, const QString &restaurantId, const Menu &menu, const std::function<Printers(const Printers &)> &change)
{
    const Printers before = storedPrinters(tx, restaurantId);
    Printers printers = change(before);
    for (PrinterConfig &printer : printers) {
        const auto old = std::ranges::find(before, printer.id, &PrinterConfig::id);
        // A printer that `change` has added has no old entry and keeps its name, as does one whose
        // stations are the same. Going from a list of stations to nothing, which means all, counts
        // as a change too.
        if (old != before.end() && old->stationIds != printer.stationIds)
            printer.name = kotPrinterName(printer.stationIds, menu);
    }
    storePrinters(tx, restaurantId, printers);
}

Task<> sendPrinterTestPage(std::shared_ptr<PrinterTransport> transport, PrinterConfig printer, TestPage page)
{
    // Captures copies, because the slip is made later and on another thread.
    const auto makeSlip = [printer, page] {
        // Declared before the slip, which holds a pointer to it, so that it is destroyed after the
        // slip.
        TextImages images;
        EscPos slip(printer.paper(), &images);
        write(slip, printer, page);
        return slip.bytes();
    };
    // A PrintFailure is an AppException and passes with its own text. Anything else is logged and
    // replaced, so that callers have one family of exceptions to handle.
    try {
        co_await transport->write(printer, makeSlip);
    } catch (const AppException &) {
        throw;
    } catch (const std::exception &problem) {
        qWarning("The test page can't be printed: %s", problem.what());
        throw UnknownAppException();
    }
}
