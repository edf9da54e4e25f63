/*
 * Runs a dbus-daemon as a child process and plays services on its "desktop" connection, so that
 * the tested side, on "ours", reaches them through a real bus.
 */
#include "support/private_bus.h"

PrivateBus::PrivateBus()
{
    // With --nofork the daemon stays this child, which the destructor can end; its first line of
    // output is the address.
    m_daemon.start("dbus-daemon", {"--session", "--nofork", "--nopidfile", "--print-address"});
    if (!m_daemon.waitForReadyRead())
        qFatal("No D-Bus for this test: %s", qPrintable(m_daemon.errorString()));
    m_address = QString::fromUtf8(m_daemon.readLine().trimmed());
}

PrivateBus::~PrivateBus()
{
    // Qt keeps connections by name, and the address in the name separates two buses.
    for (const char *name : {"ours", "desktop"})
        QDBusConnection::disconnectFromBus(name + m_address);
    m_daemon.terminate();
    m_daemon.waitForFinished();
}

void PrivateBus::serve(const QString &name, const QString &path, QObject &service) const
{
    auto desktop = connection("desktop");
    if (!desktop.registerObject(path, &service, QDBusConnection::ExportAllContents) || !desktop.registerService(name))
        qFatal("The test can't play %s", qPrintable(name));
}

void PrivateBus::serveAll(const QString &name, QDBusVirtualObject &service) const
{
    auto desktop = connection("desktop");
    if (!desktop.registerVirtualObject("/", &service, QDBusConnection::SubPath) || !desktop.registerService(name))
        qFatal("The test can't play %s", qPrintable(name));
}
