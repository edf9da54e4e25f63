#pragma once
// Bluetooth as this computer has it (BlueZ): the devices it is paired with, and a line to one of them over which bytes go
// as over a serial cable. All calls wait for the other side: they belong on a thread of their own, and always the same.
#include <QBluetoothSocket>
#include <QList>
#include <memory>

struct PairedDevice {
    QString address, name;
    quint32 classOfDevice = 0;   // 0: unknown
    bool operator==(const PairedDevice &) const = default;
};

namespace Bluetooth {
bool isOn();
bool turnOn();                       // whether it is on then
QList<PairedDevice> pairedDevices();
}

class BluetoothLine {
public:
    explicit BluetoothLine(int patience = 10000) : m_patience(patience) {}   // milliseconds

    bool isOpenTo(const QString &address) const;
    bool open(const QString &address);   // in place of the line to any other device
    bool write(const QByteArray &bytes);
    void close() { m_socket.reset(); }

private:
    bool waitUntil(const std::function<bool()> &done);

    const int m_patience;
    QString m_address;
    std::unique_ptr<QBluetoothSocket> m_socket;
};
