/*
 * Turns Qt's HTTP requests into Request values and passes them on. Ordinary ones go to m_take with
 * their socket, to be answered later through send() or hangUp(); WebSocket upgrades go to m_admit,
 * whose result decides at once. Replies are written to the socket by hand.
 */
#include "cloud/http/listener.h"
#include <QHttpServerRequest>
#include <QMetaEnum>
#include <QTimer>

namespace cloud {

bool Listener::handleRequest(const QHttpServerRequest &asked, QTcpSocket *socket)
{
    const QByteArray authorization = asked.value("Authorization");
    // Qt's key for the method is "Post", while routes are compared with "POST".
    const Request request{.method = QByteArray(QMetaEnum::fromType<QHttpServerRequest::Method>().valueToKey(int(asked.method()))).toUpper(),
                          .path = asked.url().path(QUrl::FullyEncoded),
                          .query = asked.query(),
                          .body = asked.body(),
                          .contentType = asked.value("Content-Type"),
                          .token = authorization.startsWith("Bearer ") ? authorization.mid(7) : QByteArray(),
                          .takesPacked = asked.value("Accept-Encoding").contains("deflate"),
                          .known = asked.value("If-None-Match")};
    if (asked.value("Upgrade").toLower() == "websocket")
        return m_admit(request);
    m_take(request, socket);
    return true;
}

static void write(QTcpSocket &socket, const Reply &reply, qsizetype promised)
{
    const QByteArray tag = reply.tag.isEmpty() ? QByteArray() : "\r\nETag: " + reply.tag;
    socket.write("HTTP/1.1 " + QByteArray::number(reply.status) + " \r\nContent-Type: " + reply.contentType
                 + (reply.isPacked ? "\r\nContent-Encoding: deflate" : "") + tag + "\r\nContent-Length: " + QByteArray::number(promised) + "\r\n\r\n" + reply.body);
}

void Listener::send(Caller caller, const Reply &reply, std::chrono::milliseconds delay)
{
    // The socket is also the timer's context: if it is destroyed during the delay, the lambda
    // never runs, so *caller is not null there.
    if (caller)
        QTimer::singleShot(delay, caller, [caller, reply] { write(*caller, reply, reply.body.size()); });
}

void Listener::hangUp(Caller caller, std::chrono::milliseconds delay)
{
    if (caller)
        QTimer::singleShot(delay, caller, [caller] {
            // The body is just an empty JSON object, far short of the 1000 bytes promised, so the
            // client sees a reply cut short.
            write(*caller, Reply(), 1000);
            caller->disconnectFromHost();
        });
}

}
