#pragma once
// What people type and pick to say where a printer is.
#include <QString>
#include <optional>

struct NetworkAddress {
    QString host;
    int port = 9100;
    bool operator==(const NetworkAddress &) const = default;
};
NetworkAddress networkAddress(const QString &text);
std::optional<QString> cleanNetworkAddress(const QString &text);   // "192.168.1.50:9100"; nothing when it can't be one

enum class DeviceType { Printer, Audio, Phone, Computer, Watch, Input, Car, Other };
DeviceType bluetoothDeviceType(const QString &name, quint32 classOfDevice = 0);
