/*
 * Asks BlueZ over the system bus for adapters and paired devices, and sends bytes to one device
 * through an RFCOMM socket. The bus calls block until a reply or their time limit, while the line
 * runs an event loop of its own in waitUntil(). The socket lives on the thread that called open(),
 * so the other calls of the line belong there too. write() fails unless open() has made a socket
 * first.
 */
#include "platform/bluetooth.h"
#include <QBluetoothUuid>
#include <QCoreApplication>
#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusObjectPath>
#include <QEventLoop>
#include <QTimer>

namespace {

using Interfaces = QMap<QString, QVariantMap>;   // of one object, with their properties

// Everything that BlueZ knows, by its path there; nothing when it isn't there.
QMap<QString, Interfaces> bluetoothObjects()
{
    const auto question = QDBusMessage::createMethodCall("org.bluez", "/", "org.freedesktop.DBus.ObjectManager", "GetManagedObjects");
    const QDBusMessage answer = QDBusConnection::systemBus().call(question, QDBus::Block, 3000);
    // An error reply has another signature, so a missing service and a timeout both end here.
    if (answer.signature() != "a{oa{sa{sv}}}")
        return {};
    QMap<QString, Interfaces> objects;
    const auto list = answer.arguments().constFirst().value<QDBusArgument>();
    list.beginMap();
    while (!list.atEnd()) {
        QDBusObjectPath path;
        Interfaces interfaces;
        list.beginMapEntry();
        list >> path >> interfaces;
        list.endMapEntry();
        objects.insert(path.path(), interfaces);
    }
    list.endMap();
    return objects;
}

}

bool Bluetooth::isOn()
{
    const auto objects = bluetoothObjects();
    // An object that isn't an adapter gives empty defaults in both lookups, which count as false.
    return std::ranges::any_of(objects, [](const Interfaces &object) { return object["org.bluez.Adapter1"]["Powered"].toBool(); });
}

bool Bluetooth::turnOn()
{
    const auto objects = bluetoothObjects();
    for (auto object = objects.begin(); object != objects.end(); ++object) {
        if (!object->contains("org.bluez.Adapter1"))
            continue;
        auto order = QDBusMessage::createMethodCall("org.bluez", object.key(), "org.freedesktop.DBus.Properties", "Set");
        // Set expects its value as a variant; a bare bool would go out with the wrong signature.
        order << "org.bluez.Adapter1" << "Powered" << QVariant::fromValue(QDBusVariant(true));
        QDBusConnection::systemBus().call(order, QDBus::Block, 5000);
    }
    // The replies to Set aren't looked at, so the state is asked afresh; one adapter with power is
    // enough.
    return isOn();
}

QList<PairedDevice> Bluetooth::pairedDevices()
{
    QList<PairedDevice> paired;
    for (const Interfaces &object : bluetoothObjects()) {
        const QVariantMap device = object["org.bluez.Device1"];
        if (device["Paired"].toBool())
            paired.append({device["Address"].toString(), device["Alias"].toString(), device["Class"].toUInt()});
    }
    return paired;
}

bool BluetoothLine::isOpenTo(const QString &address) const
{
    QCoreApplication::processEvents();   // a connection that was lost meanwhile learns it here
    return m_address == address && m_socket && m_socket->state() == QBluetoothSocket::SocketState::ConnectedState;
}

bool BluetoothLine::open(const QString &address)
{
    m_address = address;
    // Replacing the pointer destroys the socket of the line before.
    m_socket = std::make_unique<QBluetoothSocket>(QBluetoothServiceInfo::RfcommProtocol);
    m_socket->connectToService(QBluetoothAddress(address), QBluetoothUuid(QBluetoothUuid::ServiceClassUuid::SerialPort));
    if (waitUntil([this] { return m_socket->state() == QBluetoothSocket::SocketState::ConnectedState; }))
        return true;
    close();
    return false;
}

bool BluetoothLine::write(const QByteArray &bytes)
{
    // The socket only queues the bytes, so success also needs the queue to run empty.
    return m_socket && m_socket->write(bytes) == bytes.size() && waitUntil([this] { return m_socket->bytesToWrite() == 0; });
}

// False when the connection fails first, or nothing happens any more.
bool BluetoothLine::waitUntil(const std::function<bool()> &done)
{
    QEventLoop loop;
    QTimer silence;
    silence.setSingleShot(true);
    QObject::connect(&silence, &QTimer::timeout, &loop, &QEventLoop::quit);
    const auto look = [&] {
        // Each event starts the patience anew, so it limits the silence and not the whole
        // transfer: with 10 seconds, one that takes 25 still succeeds if something moves every 9.
        silence.start(m_patience);
        if (done() || m_socket->error() != QBluetoothSocket::SocketError::NoSocketError)
            loop.quit();
    };
    QObject::connect(m_socket.get(), &QBluetoothSocket::stateChanged, &loop, look);
    QObject::connect(m_socket.get(), &QBluetoothSocket::errorOccurred, &loop, look);
    QObject::connect(m_socket.get(), &QBluetoothSocket::bytesWritten, &loop, look);
    silence.start(m_patience);
    // Looked at before waiting, because what is already done or has failed may send no further
    // signal, and the loop would then sit out the whole patience.
    if (!done() && m_socket->error() == QBluetoothSocket::SocketError::NoSocketError)
        loop.exec();
    return done();
}
