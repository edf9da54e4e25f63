#pragma once
// A D-Bus of a test's own, on which the test plays the services of a desktop.
#include <QDBusConnection>
#include <QDBusVirtualObject>
#include <QProcess>

class PrivateBus {
public:
    PrivateBus();
    ~PrivateBus();

    QDBusConnection ours() const { return connection("ours"); }   // for what is tested
    const QString &address() const { return m_address; }

    // Makes `service`, whose slots are its methods, known by name.
    void serve(const QString &name, const QString &path, QObject &service) const;
    void serveAll(const QString &name, QDBusVirtualObject &service) const;   // the same for one that answers for all paths

private:
    QDBusConnection connection(const QString &name) const { return QDBusConnection::connectToBus(m_address, name + m_address); }

    QProcess m_daemon;
    QString m_address;
};
