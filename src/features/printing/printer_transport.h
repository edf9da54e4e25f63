#pragma once
// Brings slips to the printers: one after another to each device, side by side to different ones. A job that fails doesn't
// hold up those behind it, until the program ends: then a printer that is off keeps nobody waiting.
#include "core/async/work_queue.h"
#include "features/printing/printer_config.h"
#include "features/printing/printer_link.h"
#include <map>

class Providers;

struct PrinterLinks {
    std::unique_ptr<PrinterLink> network = networkLink(), queue = queueLink(), bluetooth = bluetoothLink();
};

class PrinterTransport : public std::enable_shared_from_this<PrinterTransport> {
public:
    static std::shared_ptr<PrinterTransport> build(Providers &) { return std::make_shared<PrinterTransport>(); }
    explicit PrinterTransport(PrinterLinks links = {}) : m_links(std::move(links)) {}

    // The slip is made on the printer's thread, when its turn has come. Throws PrintFailure.
    Task<> write(PrinterConfig printer, std::function<QByteArray()> makeSlip);

    // Nothing when only a job would tell. A Bluetooth printer is connected to, and stays so.
    Task<std::optional<bool>> reachable(PrinterConfig printer);

    void close();   // what is waiting still prints, unless its printer has just failed

private:
    struct Device {
        WorkQueue queue;
        bool hasFailed = false;   // with its last job; known to its own thread
    };
    Device &deviceOf(const PrinterConfig &printer);
    PrinterLink *linkTo(const PrinterConfig &printer) const;

    PrinterLinks m_links;
    std::stop_source m_ending;
    std::map<QString, Device> m_devices;
};
