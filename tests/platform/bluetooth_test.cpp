/*
 * Prints over a Bluetooth serial line to a made-up BlueZ service on a private bus. The main thread
 * plays the service and handles its messages, while a second thread makes the program's Bluetooth
 * calls, which may block until they are answered. On a connect the service hands one end of a
 * socket pair to the program and gathers what comes out of the other end as paper. It all runs in
 * a child process, whose exit code tells the test whether an expectation failed.
 */
#include "platform/bluetooth.h"
#include "support/child.h"
#include "support/private_bus.h"
#include "support/wait.h"
#include <QDBusArgument>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusUnixFileDescriptor>
#include <QDBusVirtualObject>
#include <QLocalSocket>
#include <QThread>
#include <gtest/gtest.h>
#include <sys/socket.h>

namespace {

const QString adapter = "/org/bluez/hci0", printerPath = "/org/bluez/hci0/dev_1", printerAddress = "66:22:AA:00:11:22";

// The Bluetooth service of a computer, with a printer and a headset that it is paired with.
class BlueZ : public QDBusVirtualObject {
public:
    // The first decides whether a connect succeeds. The second is the adapter's power, off at the
    // start so that turning it on has something to change.
    bool isPrinterOn = true, isOn = false;
    // Gathers what arrives over all connections and is not emptied between them.
    QByteArray paper;

    // Closes the open line too, so the program loses its connection as well as the chance of a new
    // one. A connection must have been made before, or there is no line to close.
    void switchPrinterOff()
    {
        isPrinterOn = false;
        m_line->close();
    }

private:
    using Interfaces = QMap<QString, QVariantMap>;

    QMap<QString, Interfaces> objects() const
    {
        // The phone is the one device that is not paired, and the test expects it to be left out
        // of the paired devices.
        const auto device = [](const char *address, const char *name, uint kind, bool paired) {
            return Interfaces{{"org.bluez.Device1", {{"Address", address}, {"Alias", name}, {"Class", kind}, {"Paired", paired},
                                                     {"Adapter", QVariant::fromValue(QDBusObjectPath(adapter))}}}};
        };
        // Built anew at each call, so the adapter's power is the present one after a Set.
        return {{adapter, {{"org.bluez.Adapter1", {{"Address", "00:00:00:00:00:01"}, {"Powered", isOn}}}}},
                {printerPath, device("66:22:AA:00:11:22", "MPT-II", 0x680, true)},
                {"/org/bluez/hci0/dev_2", device("66:22:AA:00:11:33", "Rockerz 255", 0x240404, true)},
                {"/org/bluez/hci0/dev_3", device("66:22:AA:00:11:44", "Somebody's phone", 0x5a020c, false)}};
    }

    QString introspect(const QString &) const override { return {}; }

    // Gets the calls for every path below the service. Methods that are not picked out here get an
    // empty reply, so the caller isn't left waiting for one.
    bool handleMessage(const QDBusMessage &call, const QDBusConnection &bus) override
    {
        const QString method = call.member();
        if (method == "GetManagedObjects")
            return bus.send(call.createReply(managedObjects()));
        if (method == "Get")
            return bus.send(call.createReply(QVariant::fromValue(QDBusVariant(objects()[call.path()][call.arguments()[0].toString()][call.arguments()[1].toString()]))));
        // Which property is meant is not looked at: any Set on the adapter is taken as its power.
        if (method == "Set" && call.path() == adapter)
            isOn = call.arguments()[2].value<QDBusVariant>().variant().toBool();
        if (method == "RegisterProfile")
            m_profile = call.arguments()[0].value<QDBusObjectPath>();
        // The program gets its end of the line in a call that is sent before the reply to
        // ConnectProfile. The profile must be registered by then, since its path is where that
        // call goes.
        if (method == "ConnectProfile" && isPrinterOn)
            connectTo(call.service(), bus);
        if (method == "ConnectProfile" && !isPrinterOn)
            return bus.send(call.createErrorReply("org.bluez.Error.Failed", "Host is down"));
        return bus.send(call.createReply());
    }

    QVariant managedObjects() const
    {
        // Written by hand because the keys must travel as object paths. The map from objects() has
        // plain strings as keys, and sent as it is it would have another signature than BlueZ's.
        QDBusArgument list;
        list.beginMap(QMetaType::fromType<QDBusObjectPath>(), QMetaType::fromType<Interfaces>());
        for (const auto &[path, interfaces] : objects().asKeyValueRange()) {
            list.beginMapEntry();
            list << QDBusObjectPath(path) << interfaces;
            list.endMapEntry();
        }
        list.endMap();
        return QVariant::fromValue(list);
    }

    void connectTo(const QString &program, const QDBusConnection &bus)
    {
        int ends[2];
        socketpair(AF_UNIX, SOCK_STREAM, 0, ends);
        m_line = std::make_unique<QLocalSocket>();
        m_line->setSocketDescriptor(ends[1]);
        QObject::connect(m_line.get(), &QLocalSocket::readyRead, [this] { paper += m_line->readAll(); });
        auto connected = QDBusMessage::createMethodCall(program, m_profile.path(), "org.bluez.Profile1", "NewConnection");
        connected << QVariant::fromValue(QDBusObjectPath(printerPath)) << QVariant::fromValue(QDBusUnixFileDescriptor(ends[0])) << QVariantMap();
        bus.send(connected);
        // The message holds a duplicate of this descriptor. If this one stayed open, the service's
        // end would never see the line close when the program lets go of it.
        close(ends[0]);
    }

    QDBusObjectPath m_profile;
    std::unique_ptr<QLocalSocket> m_line;
};

// In a process of its own: Qt finds the system's bus once and for all.
const Child prints("prints by Bluetooth", [](const QStringList &) {
    // Must come before the first reply with objects, as D-Bus can't write the nested map of
    // properties without it.
    qDBusRegisterMetaType<QMap<QString, QVariantMap>>();
    const PrivateBus bus;
    BlueZ bluetooth;
    bus.serveAll("org.bluez", bluetooth);
    // Has to be set before anything asks Qt for the system's bus, because the address is read just
    // once.
    qputenv("DBUS_SYSTEM_BUS_ADDRESS", bus.address().toUtf8());
    qputenv("BLUETOOTH_FORCE_DBUS_LE_VERSION", "5.66");

    QThread thread;
    QObject there;
    there.moveToThread(&thread);
    thread.start();
    // Does the work on the other thread while this one keeps handling events, without which the
    // service couldn't answer. The end is reported back through the service's own thread, so
    // "done" is written and read on one thread.
    const auto run = [&](const std::function<void()> &work) {
        bool done = false;
        QMetaObject::invokeMethod(&there, [&] {
            work();
            QMetaObject::invokeMethod(&bluetooth, [&] { done = true; }, Qt::QueuedConnection);
        });
        EXPECT_TRUE(spinUntil([&] { return done; }));
    };

    std::unique_ptr<BluetoothLine> line;
    run([&] {
        EXPECT_FALSE(Bluetooth::isOn());
        EXPECT_TRUE(Bluetooth::turnOn());
        EXPECT_EQ(Bluetooth::pairedDevices(), (QList<PairedDevice>{{printerAddress, "MPT-II", 0x680}, {"66:22:AA:00:11:33", "Rockerz 255", 0x240404}}));
        // Made, used and destroyed inside run, so the line stays with one thread for its whole
        // life.
        line = std::make_unique<BluetoothLine>(1000);
        EXPECT_FALSE(line->isOpenTo(printerAddress));
        EXPECT_FALSE(line->write("nowhere to go"));
        EXPECT_TRUE(line->open(printerAddress));
        EXPECT_TRUE(line->isOpenTo(printerAddress));
        EXPECT_TRUE(line->write("Tea"));
    });
    EXPECT_TRUE(spinUntil([&] { return bluetooth.paper == "Tea"; }));
    bluetooth.switchPrinterOff();
    run([&] {
        EXPECT_FALSE(line->isOpenTo(printerAddress));
        EXPECT_FALSE(line->open(printerAddress));
    });
    bluetooth.isPrinterOn = true;
    run([&] {
        EXPECT_TRUE(line->open(printerAddress));
        // A long text, with the line dropped right after it: what was accepted must still reach
        // the paper. With the 3 bytes of "Tea" from before, that makes 100,003.
        EXPECT_TRUE(line->write(QByteArray(100'000, 'x')));
        line.reset();
    });
    EXPECT_TRUE(spinUntil([&] { return bluetooth.paper.size() == 100'003; }));
    thread.quit();
    thread.wait();
    // Expectations that fail here are unknown to the parent process, so they are passed on as the
    // exit code.
    return testing::Test::HasFailure() ? 1 : 0;
});

}

TEST(Bluetooth, PrintsOverASerialLine)
{
    QProcess process;
    startChild(process, "prints by Bluetooth", {});
    // Without an end there is no exit code worth comparing, so the test stops here if the child
    // hangs.
    ASSERT_TRUE(process.waitForFinished());
    EXPECT_EQ(process.exitCode(), 0);
}
