/*
 * Picks a link by the kind of printer and a queue by its device, then runs the job on that queue
 * while the caller awaits it. Reachability checks use the same queues, so they wait their turn
 * behind slips. close() first signals the end and then closes the queues.
 */
#include "features/printing/printer_transport.h"

static const QString bluetooth = QStringLiteral("bt");   // all of them: they share one connection

Task<> PrinterTransport::write(PrinterConfig printer, std::function<QByteArray()> makeSlip)
{
    // The job uses a link and a device that live inside this object, so it has to outlast the
    // wait.
    const auto self = shared_from_this();
    PrinterLink *link = linkTo(printer);
    if (!link)
        throw PrintFailure((printer.kind == PrinterKind::Usb ? "USB" : "Built-in") + QStringLiteral(" printers work on the Android app only."));
    // A std::map keeps its elements in place, so this reference stays valid when other devices are
    // added.
    Device &device = deviceOf(printer);
    const auto print = [link, &device, address = printer.address, makeSlip, ending = m_ending.get_token()] {
        if (ending.stop_requested() && device.hasFailed)
            throw PrintFailure(QStringLiteral("Tillora was closed before it could print."));
        // Set beforehand, so that an exception from making or sending the slip leaves it standing.
        device.hasFailed = true;
        link->send(address, makeSlip(), ending);
        device.hasFailed = false;
    };
    co_await device.queue.run(print);
}

Task<std::optional<bool>> PrinterTransport::reachable(PrinterConfig printer)
{
    const auto self = shared_from_this();
    PrinterLink *link = linkTo(printer);
    if (!link)
        co_return std::nullopt;
    const auto look = [link, address = printer.address, ending = m_ending.get_token()] {
        return ending.stop_requested() ? std::nullopt : link->reaches(address);
    };
    co_return co_await deviceOf(printer).queue.run(look);
}

void PrinterTransport::close()
{
    // Comes before the queues are closed, so that jobs still waiting see it when their turn comes.
    m_ending.request_stop();
    for (auto &[key, device] : m_devices) {
        if (key != bluetooth)
            device.queue.close();
    }
    m_devices[bluetooth].queue.close([this] { m_links.bluetooth.reset(); });   // its connection belongs to that thread
}

PrinterTransport::Device &PrinterTransport::deviceOf(const PrinterConfig &printer)
{
    return m_devices[printer.kind == PrinterKind::Bluetooth ? bluetooth : printer.deviceKey()];
}

PrinterLink *PrinterTransport::linkTo(const PrinterConfig &printer) const
{
    switch (printer.kind) {
    case PrinterKind::Network: return m_links.network.get();
    case PrinterKind::Windows: return m_links.queue.get();
    case PrinterKind::Bluetooth: return m_links.bluetooth.get();
    case PrinterKind::Usb:
    case PrinterKind::BuiltIn: break;
    }
    return nullptr;
}
