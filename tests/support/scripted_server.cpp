/*
 * Takes HTTP requests off loopback sockets and answers them from a map of scripts keyed by path.
 * Incoming bytes reach read(), which logs each request it completes and then calls answer(), or
 * while held queues a closure that will. All of this happens in socket callbacks, so a test has to
 * keep the event loop running to get an answer.
 */
#include "support/scripted_server.h"
#include <QPointer>
#include <QTcpSocket>

QByteArray ScriptedServer::Request::header(const QByteArray &name) const
{
    const auto found = headers.find(name);
    return found == headers.end() ? QByteArray() : found->second;
}

ScriptedServer::ScriptedServer()
{
    connect(&m_server, &QTcpServer::newConnection, this, [this] {
        while (QTcpSocket *socket = m_server.nextPendingConnection())
            connect(socket, &QTcpSocket::readyRead, this, [this, socket] { read(socket); });
    });
    if (!m_server.listen(QHostAddress::LocalHost))
        qFatal("%s", qPrintable(m_server.errorString()));
}

QUrl ScriptedServer::url() const
{
    return QUrl(QStringLiteral("http://127.0.0.1:%1").arg(m_server.serverPort()));
}

void ScriptedServer::on(const QByteArray &path, const Reply &reply)
{
    on(path, [reply](const Request &) { return reply; });
}

qsizetype ScriptedServer::count(const QByteArray &path) const
{
    return std::ranges::count(m_requests, path, &Request::path);
}

void ScriptedServer::release()
{
    m_held = false;
    // The list is emptied before the first answer runs, so a script that leads to new waiting
    // entries can't disturb this loop.
    for (const auto &answerNow : std::exchange(m_waiting, {}))
        answerNow();
}

void ScriptedServer::read(QTcpSocket *socket)
{
    // Peeking leaves an incomplete request in the socket, and the next readyRead parses it again
    // from the start.
    const QByteArray received = socket->peek(socket->bytesAvailable());
    const qsizetype headEnd = received.indexOf("\r\n\r\n");
    if (headEnd < 0)
        return;
    const QList<QByteArray> lines = received.left(headEnd).split('\n');
    const QList<QByteArray> first = lines.front().split(' ');
    // The path keeps its query: "GET /a?x=1 HTTP/1.1" is found only under "/a?x=1".
    Request request{first.value(0), first.value(1)};
    for (const QByteArray &line : lines.mid(1)) {
        const qsizetype colon = line.indexOf(':');
        // Splitting at the line feed leaves a carriage return on each value, which trimmed()
        // removes.
        request.headers[line.left(colon).toLower()] = line.mid(colon + 1).trimmed();
    }
    // Without this header the empty value converts to 0, and the request ends with its head.
    const qsizetype length = request.header("content-length").toLongLong();
    if (received.size() < headEnd + 4 + length)
        return;
    request.body = received.mid(headEnd + 4, length);
    socket->skip(headEnd + 4 + length);
    m_requests.push_back(request);
    if (!m_held)
        return answer(socket, request);
    // The socket may be deleted while the request waits; the QPointer is then null and the answer
    // is dropped. The script is looked up at release, so one set meanwhile applies.
    m_waiting.push_back([this, socket = QPointer(socket), request] {
        if (socket)
            answer(socket, request);
    });
}

void ScriptedServer::answer(QTcpSocket *socket, const Request &request)
{
    const auto script = m_scripts.find(request.path);
    const Reply reply = script == m_scripts.end() ? refusal(404, "not-found") : script->second(request);
    if (reply.sent == Sent::LostAtOnce)
        return socket->disconnectFromHost();
    // The length is that of the whole body even if less follows: with 9 bytes and HalfThenLost, 9
    // are announced and 4 sent.
    socket->write("HTTP/1.1 " + QByteArray::number(reply.status) + " Scripted\r\n" + reply.headers
                  + "Content-Length: " + QByteArray::number(reply.body.size()) + "\r\n\r\n");
    if (reply.sent == Sent::HeadOnly)
        return;
    socket->write(reply.sent == Sent::Whole ? reply.body : reply.body.left(reply.body.size() / 2));
    if (reply.sent == Sent::HalfThenLost)
        socket->disconnectFromHost();
}

ScriptedServer::Reply jsonReply(const Json &json, int status)
{
    return {.status = status, .body = QByteArray::fromStdString(writeJson(json))};
}

ScriptedServer::Reply refusal(int status, const char *code, const char *message)
{
    return jsonReply({{"error", {{"code", code}, {"message", message}}}}, status);
}

#include "moc_scripted_server.cpp"
