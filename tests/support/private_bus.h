#pragma once
// A D-Bus of a test's own, on which the test plays the services of a desktop.
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusVirtualObject>
#include <QProcess>

// Answers for all objects of a service.
struct PlayedService : QDBusVirtualObject {
    using Answer = std::function<QVariantList(const QDBusMessage &call, const QDBusConnection &bus)>;
    explicit PlayedService(Answer answer) : answer(std::move(answer)) {}
    QString introspect(const QString &) const override { return {}; }
    bool handleMessage(const QDBusMessage &call, const QDBusConnection &bus) override
    {
        calls << call.member();
        bus.send(call.createReply(answer(call, bus)));
        return true;
    }
    Answer answer;
    QStringList calls;
};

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
