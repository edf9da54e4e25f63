/*
 * Plays a network printer on a local port and keeps what arrives, one job for each connection that
 * sends something. While stalled it leaves bytes unread, so the sender is held up once the small
 * buffers are full; resuming reads on. Switched off, it drops its connections but holds on to its
 * port.
 */
#include "support/printer/virtual_printer.h"
#include <sys/socket.h>

VirtualPrinter::VirtualPrinter()
{
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *connection = m_server.nextPendingConnection()) {
            // No job yet: a connection that closes without sending a byte leaves none behind.
            m_connections[connection] = std::nullopt;
            connection->setReadBufferSize(4096);
            connect(connection, &QTcpSocket::readyRead, this, [this, connection] { take(connection); });
            connect(connection, &QTcpSocket::disconnected, this, [this, connection] {
                m_connections.erase(connection);
                connection->deleteLater();
            });
        }
    });
    switchOn();
}

void VirtualPrinter::switchOn()
{
    // Gives up the port that switchOff held, or listen would find it taken.
    m_place.close();
    if (!m_server.listen(QHostAddress::LocalHost, m_port))
        qFatal("%s", qPrintable(m_server.errorString()));
    m_port = m_server.serverPort();
    const int memory = 4096;   // printers have little
    // Set on the listening socket, because accepted connections inherit it.
    setsockopt(int(m_server.socketDescriptor()), SOL_SOCKET, SO_RCVBUF, &memory, sizeof memory);
}

void VirtualPrinter::switchOff()
{
    m_server.close();
    // Bound but not listening: connections are refused, and the port stays reserved for switchOn.
    m_place.bind(QHostAddress::LocalHost, m_port, QAbstractSocket::ShareAddress | QAbstractSocket::ReuseAddressHint);
    // A copy, because abort() emits disconnected, whose handler erases from m_connections during
    // the loop.
    const auto connections = m_connections;
    for (const auto &connection : connections)
        connection.first->abort();
}

QString VirtualPrinter::address() const
{
    return QStringLiteral("127.0.0.1:%1").arg(m_port);
}

void VirtualPrinter::stall()
{
    m_isStalled = true;
}

void VirtualPrinter::resume()
{
    m_isStalled = false;
    const auto connections = m_connections;
    // readyRead isn't emitted again for bytes that already wait, so each connection is read here.
    for (const auto &connection : connections)
        take(connection.first);
}

void VirtualPrinter::take(QTcpSocket *connection)
{
    const QByteArray bytes = m_isStalled ? QByteArray() : connection->readAll();
    if (bytes.isEmpty())
        return;
    std::optional<qsizetype> &job = m_connections.at(connection);
    if (!job) {
        // Keeps an index and not a pointer, since m_jobs may move its items as it grows.
        job = m_jobs.size();
        m_jobs.append(QByteArray());
    }
    m_jobs[*job] += bytes;
}

#include "moc_virtual_printer.cpp"
