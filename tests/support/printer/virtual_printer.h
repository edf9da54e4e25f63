#pragma once
// A receipt printer in the network that tests set up, stop and look at.
#include <QTcpServer>
#include <QTcpSocket>
#include <map>

class VirtualPrinter : public QObject {
    Q_OBJECT
public:
    VirtualPrinter();

    QString address() const;                                // "127.0.0.1:40123"
    const QByteArrayList &jobs() const { return m_jobs; }   // each as far as it has come, in the order in which they began
    bool isBusy() const { return !m_connections.empty(); }

    void switchOff();                                       // nobody reaches it, and what it hasn't printed is lost
    void switchOn();
    void stall();                                           // takes no more data, as without paper
    void resume();

private:
    void take(QTcpSocket *connection);

    QByteArrayList m_jobs;
    std::map<QTcpSocket *, std::optional<qsizetype>> m_connections;   // each with its job, if it has brought one yet
    bool m_isStalled = false;
    QTcpServer m_server;
    quint16 m_port = 0;
    QTcpSocket m_place;                      // keeps the port from others while it is off
};
