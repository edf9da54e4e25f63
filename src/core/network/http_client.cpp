/*
 * Runs HTTP requests with QNetworkAccessManager and lets coroutines wait for the replies. send()
 * and receive() both create a reply with start(), wait on an Ending, and use isWhole() to tell an
 * answer of the server, refusals included, from a broken connection, which throwFailure() turns
 * into an exception. Timeouts and endAll() both abort the reply, and the flag in Ending tells them
 * apart. After close() new requests are refused at once.
 */
#include "core/network/http_client.h"
#include "core/errors/errors.h"
#include <QCoreApplication>
#include <QNetworkReply>
#include <QTimer>

namespace {

// What a request sends, to be read only once: Qt would silently send a request again whose reply was lost, though the
// server may have acted on it.
class SentOnce : public QIODevice {
public:
    explicit SentOnce(QByteArray bytes) : m_bytes(std::move(bytes)) { open(ReadOnly | Unbuffered); }
    qint64 size() const override { return m_bytes.size(); }
    // Qt has to rewind the body to send it again. Refusing that makes it give up with
    // ContentReSendError.
    bool reset() override { return false; }

protected:
    qint64 readData(char *data, qint64 atMost) override
    {
        // Near the end only what is left is given, and after that 0 bytes.
        const qint64 length = std::min(atMost, size() - pos());
        std::copy_n(m_bytes.constData() + pos(), length, data);
        return length;
    }
    qint64 writeData(const char *, qint64) override { return -1; }

private:
    QByteArray m_bytes;
};

QNetworkReply *start(QNetworkAccessManager &network, const QByteArray &method, QNetworkRequest request, QByteArray body)
{
    request.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);   // has rules of its own for lost connections
    // A GET changes nothing on the server, so it goes without the guard, and its body is ignored.
    if (method == "GET")
        return network.get(request);
    auto *sent = new SentOnce(std::move(body));
    QNetworkReply *reply = network.sendCustomRequest(request, method, sent);
    // Qt reads the body while sending, long after this returns, so the reply owns it and both go
    // together.
    sent->setParent(reply);
    return reply;
}

// Waits until the reply is whole, broken or late, and resumes from the event loop.
class Ending {
public:
    // Has to be awaited before control returns to the event loop. Once finished() has been
    // emitted, a later await would never resume.
    Ending(QNetworkReply &reply, std::chrono::milliseconds limit) : m_reply(reply)
    {
        m_timer.setSingleShot(true);
        m_timer.callOnTimeout([this] {
            // Set before abort(), which ends the reply with the same error as a sign-out does.
            m_late = true;
            m_reply.abort();
        });
        // start() without an argument runs again with the interval set below, so each sign of life
        // gives the full limit anew.
        QObject::connect(&reply, &QNetworkReply::metaDataChanged, &m_timer, qOverload<>(&QTimer::start));
        QObject::connect(&reply, &QNetworkReply::readyRead, &m_timer, qOverload<>(&QTimer::start));   // what still arrives isn't late
        m_timer.start(limit);
    }
    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiting)
    {
        // Queued, so that the coroutine doesn't go on, and let go of the reply, inside the reply's
        // own signal. The manager is the receiver because close() delivers the calls posted to it.
        QObject::connect(&m_reply, &QNetworkReply::finished, m_reply.manager(), [waiting] { waiting.resume(); }, Qt::QueuedConnection);
    }
    bool await_resume() const noexcept { return m_late; }

private:
    QNetworkReply &m_reply;
    QTimer m_timer;
    bool m_late = false;
};

// Qt counts the server's refusals among the errors, too, and status 400 among those of the protocol.
bool isWhole(QNetworkReply::NetworkError error)
{
    // Qt numbers its errors in hundreds: the 200s concern the content, such as 404, and the 400s
    // the server, such as 500. ContentReSendError is among the first but means that no reply came.
    const int group = error / 100;
    return error == QNetworkReply::NoError || error == QNetworkReply::ProtocolInvalidOperationError
        || ((group == 2 || group == 4) && error != QNetworkReply::ContentReSendError);
}

[[noreturn]] void throwFailure(QNetworkReply::NetworkError error, bool late)
{
    if (error == QNetworkReply::OperationCanceledError && late)
        throw TimeoutAppException();
    // Cancelled but not late: the abort came from endAll().
    if (error == QNetworkReply::OperationCanceledError)
        throw SessionOver();
    if (error == QNetworkReply::SslHandshakeFailedError)
        throw NetworkException("Could not open a secure connection. Check the device date and time.");
    throw NetworkException("No internet connection. Check your network and try again.");
}

int statusOf(const QNetworkReply &reply) { return reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt(); }

}

HttpClient::HttpClient()
{
    m_network.setRedirectPolicy(QNetworkRequest::ManualRedirectPolicy);
}

Task<HttpClient::Reply> HttpClient::send(QByteArray method, QNetworkRequest request, QByteArray body, std::chrono::milliseconds limit)
{
    const auto self = shared_from_this();
    if (m_closed)
        throw SessionOver();
    // Deleted from the event loop, as Qt asks for replies, also when an exception leaves this
    // function.
    const QScopedPointer<QNetworkReply, QScopedPointerDeleteLater> reply(start(m_network, method, request, body));
    auto ending = Ending(*reply, limit);
    const bool late = co_await ending;
    if (!isWhole(reply->error()))
        throwFailure(reply->error(), late);
    co_return {statusOf(*reply), reply->readAll(), reply->rawHeader("ETag")};
}

Task<int> HttpClient::receive(QNetworkRequest request, Take take, std::chrono::milliseconds limit)
{
    const auto self = shared_from_this();
    if (m_closed)
        throw SessionOver();
    const QScopedPointer<QNetworkReply, QScopedPointerDeleteLater> reply(start(m_network, "GET", request, {}));
    // The body of any other status is never handed on. Without a Content-Length the size is 0.
    const auto pass = [&reply, &take] {
        if (const QByteArray piece = statusOf(*reply) == 200 ? reply->readAll() : QByteArray(); !piece.isEmpty())
            take(piece, reply->header(QNetworkRequest::ContentLengthHeader).toLongLong());
    };
    // Declared after what pass refers to, so it is destroyed first and cuts the connection while
    // reply and take still exist.
    const QObject here;                      // nothing comes once this has ended
    QObject::connect(reply.data(), &QNetworkReply::readyRead, &here, pass);
    auto ending = Ending(*reply, limit);
    const bool late = co_await ending;
    // Pieces may have gone to take by now, so a caller that gets an exception can hold part of a
    // file.
    if (!isWhole(reply->error()))
        throwFailure(reply->error(), late);
    // Hands over what is still unread at the end.
    pass();
    co_return statusOf(*reply);
}

void HttpClient::endAll()
{
    for (QNetworkReply *reply : m_network.findChildren<QNetworkReply *>())
        reply->abort();
}

void HttpClient::close()
{
    // Set first, because those resumed below may try to send again and must be refused.
    m_closed = true;
    endAll();
    QCoreApplication::sendPostedEvents(&m_network, QEvent::MetaCall);   // resumes everyone who waits
}
