/*
 * Carries messages over one socket: read() takes the bytes, m_reader cuts them into messages, and
 * the callbacks in Ends hand them to the owner. A line starts around a socket that exists already
 * or through call(), and can be encrypted later while it is still in the clear. An orderly end, a
 * failed connection and a broken message all lead to lose(), which tells the owner at most once
 * and has the socket deleted, and with it the line, its child.
 */
#include "features/lan/tcp_line.h"
#include <QHostAddress>
#include <QSslCipher>
#include <QSslConfiguration>
#include <QSslPreSharedKeyAuthenticator>
#include <QTimer>

using namespace std::chrono_literals;

TcpLine::TcpLine(QSslSocket *socket, Ends ends) : QObject(socket), m_socket(*socket), m_ends(std::move(ends))
{
    socket->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(socket, &QTcpSocket::readyRead, this, &TcpLine::read);
    connect(socket, &QTcpSocket::disconnected, this, &TcpLine::lose);
    connect(socket, &QTcpSocket::errorOccurred, this, [this] {
        if (m_socket.state() == QAbstractSocket::UnconnectedState)   // it never was connected, and won't say that it no longer is
            lose();
    });
}

TcpLine *TcpLine::call(const QString &address, int port, QObject *parent, Ends ends)
{
    auto *socket = new QSslSocket(parent);
    auto *line = new TcpLine(socket, std::move(ends));
    line->trust();
    connect(socket, &QTcpSocket::connected, line, [line] {
        if (!line->m_isOver)
            line->m_ends.connected(*line);
    });
    // The line is the timer's context, so nothing fires once it is deleted. An attempt that hangs
    // is given up after five seconds.
    QTimer::singleShot(5s, line, [line] {
        if (line->m_socket.state() != QAbstractSocket::ConnectedState)
            line->lose();
    });
    socket->connectToHost(address, quint16(port), QIODevice::ReadWrite, QAbstractSocket::IPv4Protocol);
    return line;
}

// There are no certificates to check: whoever hasn't the key must get no other cipher.
void TcpLine::encrypt(const QString &key, bool isHost)
{
    QSslConfiguration only;
    only.setProtocol(QSsl::TlsV1_2);
    only.setCiphers({QSslCipher(QStringLiteral("ECDHE-PSK-CHACHA20-POLY1305"))});
    only.setPeerVerifyMode(QSslSocket::VerifyNone);
    m_socket.setSslConfiguration(only);
    // Connected before the handshake starts, because the socket asks for the key during it.
    connect(&m_socket, &QSslSocket::preSharedKeyAuthenticationRequired, this, [key = key.toUtf8()](QSslPreSharedKeyAuthenticator *asked) {
        asked->setIdentity("lan");
        asked->setPreSharedKey(key);
    });
    if (isHost)
        m_socket.startServerEncryption();
    else
        m_socket.startClientEncryption();
}

void TcpLine::lose()
{
    // An error and a disconnect can both arrive, as can the timer in end(). The exchange lets only
    // the first of them reach the owner.
    if (!std::exchange(m_isLost, true))
        m_ends.lost(*this);
    m_socket.deleteLater();
}

void TcpLine::end()
{
    if (std::exchange(m_isOver, true))
        return;
    QTimer::singleShot(5s, this, &TcpLine::lose);   // nobody takes the last words
    m_socket.disconnectFromHost();                  // once they have gone, unlike close() and abort()
}

void TcpLine::leave()
{
    // Marked as lost beforehand, so that lose() still deletes the socket but skips the callback.
    m_isLost = true;
    end();
}

QString TcpLine::address() const
{
    return QHostAddress(m_socket.peerAddress().toIPv4Address()).toString();
}

void TcpLine::read()
{
    try {
        // Noted before the messages are handled, since a callback may call encrypt() and so change
        // the mode.
        const bool isInTheClear = canEncrypt();
        for (const JsonObject &message : m_reader.read(m_socket.readAll())) {
            if (!m_isOver)
                m_ends.heard(*this, message);
            if (isInTheClear && !canEncrypt()) {             // the rest came before the key: anybody can have said it
                // A fresh reader drops half a line left from before, and the break drops the
                // messages already cut. The length limit is carried over, as trust() may have
                // raised it.
                m_reader = LanReader(m_reader.longestLine);
                break;
            }
        }
    } catch (const JsonProblem &) {
        m_socket.abort();
    }
}

#include "moc_tcp_line.cpp"
