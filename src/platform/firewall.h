#pragma once
// Whether this computer's firewall (firewalld) lets others reach one of its ports. Where that doesn't run, nobody needs to ask.
#include <QDBusConnection>
#include <QObject>
#include <memory>

class Providers;

class Firewall : public QObject {
    Q_OBJECT
public:
    enum State { Unknown, None, Open, Closed };

    explicit Firewall(QDBusConnection system = QDBusConnection::systemBus());
    static std::shared_ptr<Firewall> build(Providers &providers);

    State state() const { return m_state; }
    bool isBusy() const { return m_isChecking || m_isOpening; }
    bool isOpening() const { return m_isOpening; }
    void check(int port, const QString &interface);   // the network's, such as "wlan0"
    void open();                                      // that port for good; the system asks for an administrator's password

signals:
    void changed();

private:
    void checkZone(const QString &zone);
    void know(State state);

    QDBusConnection m_system;
    QString m_zone;
    int m_port = 0;
    State m_state = Unknown;
    bool m_isChecking = false, m_isOpening = false;
};
