/*
 * Listens on a local socket for later starts of the program. The constructor opens the server and
 * passes each connection's bytes to hear(), which waits for a whole message, replies, and only
 * then raises the window and opens the link.
 */
#include "app/later_starts.h"
#include "core/providers.h"
#include "features/auth/app_links.h"
#include "features/desktop/desktop_shell.h"
#include "runner/hand_over.h"
#include <QLocalSocket>

static constexpr int longestLink = 4095;   // bytes

LaterStarts::LaterStarts(Providers &till) : m_till(till)
{
    QObject::connect(&m_server, &QLocalServer::newConnection, &m_server, [this] {
        QLocalSocket *start = m_server.nextPendingConnection();
        QObject::connect(start, &QLocalSocket::disconnected, start, &QObject::deleteLater);
        QObject::connect(start, &QLocalSocket::readyRead, &m_server, [this, start] { hear(*start); });
        // Bytes that came before readyRead was connected would otherwise wait for a signal that
        // has already passed.
        hear(*start);
    });
    m_server.setSocketOptions(QLocalServer::UserAccessOption);
    QLocalServer::removeServer(handOverAddress());   // of a start that crashed; only one runs at a time
    if (!m_server.listen(handOverAddress()))
        qWarning("Links won't reach the running program: %s", qPrintable(m_server.errorString()));
}

void LaterStarts::hear(QLocalSocket &start)
{
    // Link and token each end with a zero byte: "a\0b\0" splits into three parts, "a\0b" into two.
    // Peeking leaves an incomplete message in the socket for the next call.
    const QByteArrayList message = start.peek(start.bytesAvailable()).split('\0');
    if (message.size() < 3)
        return;           // not all here yet
    start.readAll();      // so that nothing is heard twice
    start.write("heard");
    start.disconnectFromServer();
    if (!message[1].isEmpty())
        qputenv("XDG_ACTIVATION_TOKEN", message[1]);
    m_till.get<DesktopShell>()->comeForward();
    if (!message[0].isEmpty() && message[0].size() <= longestLink)
        m_till.get<AppLinks>()->open(QString::fromUtf8(message[0]));
}
