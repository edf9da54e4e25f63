#include "support/wire.h"
#include <QTcpSocket>

Wire::Wire(const QUrl &server) : m_target(server)
{
    connect(&m_server, &QTcpServer::newConnection, this, &Wire::connectNext);
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("%s", qPrintable(m_server.errorString()));
}

QUrl Wire::url() const
{
    return QUrl(QStringLiteral("http://127.0.0.1:%1").arg(m_server.serverPort()));
}

void Wire::set(State state)
{
    m_state = state;
    if (state == Cut)
        for (QTcpSocket *socket : m_server.findChildren<QTcpSocket *>())
            socket->abort();
}

void Wire::connectNext()
{
    QTcpSocket *device = m_server.nextPendingConnection();
    connect(device, &QTcpSocket::disconnected, device, &QObject::deleteLater);
    if (m_state == Cut)
        return device->abort();
    auto *server = new QTcpSocket(device);
    server->connectToHost(m_target.host(), quint16(m_target.port()));
    const auto forward = [device, server] { server->write(device->readAll()); };   // kept until it is connected
    connect(device, &QTcpSocket::readyRead, server, forward);
    connect(server, &QTcpSocket::readyRead, device, [this, device, server] {
        if (m_state == LosesReplies)
            device->abort();
        else
            device->write(server->readAll());
    });
    connect(server, &QTcpSocket::disconnected, device, &QTcpSocket::disconnectFromHost);
    forward();
}

#include "moc_wire.cpp"
