/*
 * Stands between a client and a server and passes bytes on at a fixed rate. The constructor starts
 * a thread whose event loop owns the listening door, the sockets and a 10 ms timer; each tick
 * moves what the elapsed time allows. Callers use url() in place of the server's address. Just the
 * port and the count of received bytes cross between threads, and both are atomic.
 */
#pragma once
// A line to the internet that carries only so much, on a thread of its own: all connections share it.
#include <QElapsedTimer>
#include <QEventLoop>
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <QTimer>
#include <QUrl>
#include <memory>
#include <vector>

class SlowLine {
public:
    SlowLine(const QUrl &server, qint64 bitsPerSecond)
    {
        m_thread.reset(QThread::create([this, server, bytesPerSecond = bitsPerSecond / 8] { carry(server, bytesPerSecond); }));
        m_thread->start();
        // The port is set once the door listens, so url() is valid when the constructor returns.
        while (m_port == 0)
            QThread::msleep(1);
    }
    ~SlowLine()
    {
        // Ends the event loop in carry(). Waiting then lets the sockets be destroyed on the thread
        // they belong to.
        m_thread->quit();
        m_thread->wait();
    }
    QUrl url() const { return QUrl(QStringLiteral("http://127.0.0.1:%1").arg(m_port)); }
    double megabytes() const { return double(m_received) / 1e6; }

private:
    struct Connection {
        std::unique_ptr<QTcpSocket> device, server;
    };

    void carry(const QUrl &server, qint64 bytesPerSecond)
    {
        std::vector<Connection> connections;
        QTcpServer door;
        QObject::connect(&door, &QTcpServer::newConnection, [&] {
            Connection made{std::unique_ptr<QTcpSocket>(door.nextPendingConnection()), std::make_unique<QTcpSocket>()};
            // The socket comes as a child of the door, which is destroyed before the connections
            // and would delete it a first time.
            made.device->setParent(nullptr);
            made.server->connectToHost(server.host(), quint16(server.port()));
            for (QTcpSocket *end : {made.device.get(), made.server.get()})
                end->setReadBufferSize(64'000);
            connections.push_back(std::move(made));
        });
        QTimer often;
        QElapsedTimer since;
        since.start();
        often.callOnTimeout([&] {
            // By the time that really passed, so a late tick makes up for it: at 2 Mbit/s, 10 ms
            // allow 250,000 * 10 / 1000 = 2,500 bytes.
            const qint64 room = bytesPerSecond * since.restart() / 1000;
            // Shared among the connections with something waiting: two get 1,250 bytes each. At
            // least 1 avoids dividing by zero when all are idle.
            const qint64 each = room / std::max<qint64>(1, std::ranges::count_if(connections, [](const Connection &c) { return c.server->bytesAvailable() > 0; }));
            for (Connection &connection : connections) {
                // Towards the server nothing is shared or counted: each connection may send the
                // whole room.
                connection.server->write(connection.device->read(room));
                const QByteArray piece = connection.server->read(each);
                m_received += piece.size();
                connection.device->write(piece);
                // A closed end with unread bytes is not over yet, so its last bytes still get
                // across.
                const auto isOver = [](const QTcpSocket &end) { return end.state() == QAbstractSocket::UnconnectedState && end.bytesAvailable() == 0; };
                if (isOver(*connection.server))
                    connection.device->disconnectFromHost();
                if (isOver(*connection.device))
                    connection.server->abort();
            }
            std::erase_if(connections, [](const Connection &c) {
                return c.device->state() == QAbstractSocket::UnconnectedState && c.server->state() == QAbstractSocket::UnconnectedState;
            });
        });
        door.listen(QHostAddress::LocalHost);
        often.start(10);
        m_port = door.serverPort();
        QEventLoop().exec();
    }

    std::unique_ptr<QThread> m_thread;
    std::atomic<quint16> m_port = 0;
    std::atomic<qint64> m_received = 0;
};
