#pragma once
// Services that computers of one network tell each other of (multicast DNS, by Avahi). Where that isn't there, nothing is found.
#include <QDBusConnection>
#include <QMap>
#include <QObject>
#include <QTimer>
#include <memory>

class Providers;

struct FoundService {
    QString name;
    QMap<QString, QString> texts;                // what it says of itself
    QStringList addresses;                       // IPv4
    int port = 0;
};

class Discovery : public QObject {
    Q_OBJECT
public:
    explicit Discovery(QDBusConnection system = QDBusConnection::systemBus());
    static std::shared_ptr<Discovery> build(Providers &providers);

    struct Service {
        QString name, type;                      // "_tillora._tcp"
        int port;
        QMap<QString, QString> texts;
    };
    void announce(const Service &service);       // in place of any other
    void withdraw();

    void browse(const QString &type);
    void stopBrowsing();
    void askAgain();                             // where they are by now: an address may change while nobody says so
    const QList<FoundService> &found() const { return m_found; }   // one that vanished without a word may stay for an hour

signals:
    void changed();                              // found

private slots:
    void appeared(int interface, int protocol, const QString &name, const QString &type, const QString &domain, uint flags);
    void vanished(int interface, int protocol, const QString &name, const QString &type, const QString &domain, uint flags);

    void groupChanged(int state, const QString &problem);

private:
    void askWhere(int interface, int protocol, const QString &name);
    void add(std::pair<int, int> where, const QDBusMessage &resolved);
    void startBrowsing();
    void publish();
    void free(const QString &path, const char *interface);

    QDBusConnection m_system;
    std::optional<Service> m_service;
    QString m_group, m_browser, m_type;          // Avahi's objects for what it announces and looks for
    QList<FoundService> m_found;                 // as they appeared
    QMap<QString, QMap<std::pair<int, int>, QString>> m_seen;   // by name, its address at each interface and with each protocol
    QTimer m_again;                              // runs while what is announced isn't known to be in the network
    int m_browsing = 0;                          // counts, to know late answers
};
