#include "features/printing/printer_link.h"
#include "platform/bluetooth.h"

namespace {

// One line for all Bluetooth printers. It stays open after a job, so that the next one begins at once.
class BluetoothLink : public PrinterLink {
public:
    void send(const QString &address, const QByteArray &slip, std::stop_token) override
    {
        if (!Bluetooth::isOn())
            throw PrintFailure(QStringLiteral("Turn on Bluetooth to print."));
        if (!m_line.isOpenTo(address) && !m_line.open(address))
            throw PrintFailure(QStringLiteral("Could not connect to the Bluetooth printer. Is it on and paired?"));
        if (m_line.write(slip) || (m_line.open(address) && m_line.write(slip)))
            return;
        m_line.close();
        throw PrintFailure(QStringLiteral("The Bluetooth printer did not take the job."));
    }

    std::optional<bool> reaches(const QString &address) override { return Bluetooth::isOn() && (m_line.isOpenTo(address) || m_line.open(address)); }

private:
    BluetoothLine m_line;
};

}

std::unique_ptr<PrinterLink> bluetoothLink()
{
    return std::make_unique<BluetoothLink>();
}
