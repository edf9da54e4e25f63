#include "features/printing/printer_transport.h"

static const QString bluetoothQueue = QStringLiteral("bt");   // of all: they share one connection

Task<> PrinterTransport::write(PrinterConfig printer, std::function<QByteArray()> makeSlip)
{
    const auto self = shared_from_this();
    PrinterLink *link = linkTo(printer);
    if (!link)
        throw PrintFailure((printer.kind == PrinterKind::Usb ? "USB" : "Built-in") + QStringLiteral(" printers work on the Android app only."));
    const auto print = [link, address = printer.address, makeSlip] { link->send(address, makeSlip()); };
    co_await queueOf(printer).run(print);
}

Task<std::optional<bool>> PrinterTransport::reachable(PrinterConfig printer)
{
    const auto self = shared_from_this();
    PrinterLink *link = linkTo(printer);
    if (!link)
        co_return std::nullopt;
    const auto look = [link, address = printer.address] { return link->reaches(address); };
    co_return co_await queueOf(printer).run(look);
}

void PrinterTransport::close()
{
    for (auto &[device, queue] : m_queues) {
        if (device != bluetoothQueue)
            queue.close();
    }
    m_queues[bluetoothQueue].close([this] { m_links.bluetooth.reset(); });   // its connection belongs to that thread
}

WorkQueue &PrinterTransport::queueOf(const PrinterConfig &printer)
{
    return m_queues[printer.kind == PrinterKind::Bluetooth ? bluetoothQueue : printer.deviceKey()];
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
