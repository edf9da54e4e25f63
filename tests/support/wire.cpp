/*
 * Relays bytes between a device and the target server, with one upstream socket for each accepted
 * connection. The state is consulted whenever bytes arrive, so set() affects open connections too.
 * Held bytes stay unread in the sockets' own buffers.
 */
#include "support/wire.h"
#include <QTcpSocket>
#include <algorithm>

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

bool Wire::isHolding() const
{
    // The search is recursive and also finds the upstream sockets, children of the device sockets,
    // so held replies count too.
    return std::ranges::any_of(m_server.findChildren<QTcpSocket *>(), [](const QTcpSocket *socket) { return socket->bytesAvailable() > 0; });
}

void Wire::set(State state)
{
    m_state = state;
    // Bytes already buffered bring no new readyRead by themselves, so it is emitted again to run
    // the forwarding under the new state.
    for (QTcpSocket *socket : m_server.findChildren<QTcpSocket *>())
        if (state == Cut)
            socket->abort();
        else if (socket->bytesAvailable() > 0)
            emit socket->readyRead();
}

void Wire::connectNext()
{
    QTcpSocket *device = m_server.nextPendingConnection();
    connect(device, &QTcpSocket::disconnected, device, &QObject::deleteLater);
    if (m_state == Cut)
        return device->abort();
    // As a child of the device socket, it is deleted along with it.
    auto *server = new QTcpSocket(device);
    server->connectToHost(m_target.host(), quint16(m_target.port()));
    const auto forward = [this, device, server] {
        if (m_state != Stalled)
            server->write(device->readAll());        // kept until it is connected
    };
    connect(device, &QTcpSocket::readyRead, server, forward);
    connect(server, &QTcpSocket::readyRead, device, [this, device, server] {
        if (m_state == LosesReplies)
            device->abort();
        else if (m_state != Stalled)
            device->write(server->readAll());
    });
    connect(server, &QTcpSocket::disconnected, device, &QTcpSocket::disconnectFromHost);
    // Bytes that came before readyRead was connected would otherwise wait for the next ones.
    forward();
}

#include "moc_wire.cpp"
