/*
 * Keeps a WebSocket to the server open, and carries requests and unasked messages over it. start
 * launches open, which gets a token and calls connectWith; a break, an unanswered ping or a
 * timeout leads to lineEnded, which hangs up and sets the timer that launches open again. Requests
 * are coroutines that sleep in m_waiting under their number until answer wakes them, with a reply
 * or with nothing. The channel must be owned by a shared_ptr, as its coroutines hold on to it.
 */
#include "features/orders/live_channel.h"
#include "core/async/async.h"
#include "core/network/paths.h"
#include <QNetworkRequest>

namespace {

constexpr auto between = std::chrono::seconds(45);         // pings
constexpr auto patience = std::chrono::seconds(15);        // with a connection, and with a reply
constexpr int firstPause = 2000, longestPause = 60'000;    // milliseconds

}

// Waits for a reply, for the line to break or for the patience to end. Whichever comes first wakes it.
class LiveChannel::Reply {
public:
    explicit Reply(std::shared_ptr<Waiting> waiting) : m_waiting(std::move(waiting)) {}
    bool await_ready() const noexcept { return false; }
    // The handle is kept where answer finds it. The reply is still empty at waking if the line has
    // ended.
    void await_suspend(std::coroutine_handle<> handle) { m_waiting->handle = handle; }
    std::optional<JsonObject> await_resume() { return std::move(m_waiting->reply); }

private:
    std::shared_ptr<Waiting> m_waiting;
};

LiveChannel::LiveChannel(std::shared_ptr<ApiClient> api, QString restaurantId)
    : m_api(std::move(api)), m_restaurantId(std::move(restaurantId)), m_pause(firstPause)
{
    m_ping.setInterval(between);
    m_ping.callOnTimeout(this, &LiveChannel::ping);
    m_tooLong.setSingleShot(true);
    m_tooLong.setInterval(patience);
    m_tooLong.callOnTimeout(this, &LiveChannel::lineEnded);
    m_retry.setSingleShot(true);
    m_retry.callOnTimeout(this, [this] { launch("Opening the live channel", open(shared_from_this())); });
}

void LiveChannel::start()
{
    if (!std::exchange(m_started, true))
        launch("Opening the live channel", open(shared_from_this()));
}

void LiveChannel::stop()
{
    // Comes first, so that an open still waiting for its token won't connect, and openLater sets
    // no timer for requests that wake in hangUp.
    m_started = false;
    m_retry.stop();
    hangUp();
}

// Static, with the pointer as a parameter: it lives in the coroutine, so the channel can't go away
// while the token is awaited.
Task<> LiveChannel::open(std::shared_ptr<LiveChannel> self)
{
    // m_connecting covers the wait for the token, when there is no socket yet to show that a try
    // is under way.
    if (!self->m_started || self->m_connecting || self->m_socket)
        co_return;
    self->m_connecting = true;
    std::optional<QString> token;
    try {
        token = co_await self->m_api->accessToken();
    } catch (const std::exception &) {
    }
    self->m_connecting = false;
    // stop may have been called during the wait, so m_started is asked again. A failed token ends
    // in openLater like a broken line.
    if (token && self->m_started)
        self->connectWith(*token);
    else
        self->openLater();
}

void LiveChannel::connectWith(const QString &accessToken)
{
    QString address = m_api->server().toString(QUrl::FullyEncoded | QUrl::StripTrailingSlash);
    address.replace(0, 4, QStringLiteral("ws"));   // "http", and so "https" becomes "wss"
    QNetworkRequest request(QUrl(address + restaurantPath(m_restaurantId, QStringLiteral("/live"))));
    request.setRawHeader("authorization", "Bearer " + accessToken.toUtf8());

    m_socket = std::make_unique<QWebSocket>();
    connect(m_socket.get(), &QWebSocket::textMessageReceived, this, &LiveChannel::hear);
    connect(m_socket.get(), &QWebSocket::connected, this, [this] {
        m_tooLong.stop();
        m_pause = firstPause;
        m_pinged = false;
        m_heard.start();
        // A running m_ping is also how lineEnded knows that the line had been open.
        m_ping.start();
        emit opened();
    });
    const auto look = [this] {   // later: the socket can't go away while it tells of itself
        if (m_socket && m_socket->state() == QAbstractSocket::UnconnectedState)
            lineEnded();
    };
    // By the time the queued call arrives, the socket may be gone or replaced, which is why `look`
    // asks the present one.
    connect(m_socket.get(), &QWebSocket::stateChanged, this, look, Qt::QueuedConnection);
    m_tooLong.start();
    m_socket->open(request);
}

Task<std::optional<JsonObject>> LiveChannel::request(JsonObject exchange)
{
    const auto self = shared_from_this();
    if (!isOpen())
        co_return std::nullopt;
    const qint64 number = ++m_lastRequest;
    JsonObject message{{"t", "sync"}, {"rq", number}};
    // emplace doesn't replace, so "t" and "rq" from above win over members of the same name.
    for (auto &member : exchange)
        message.emplace(member.key(), std::move(member.value()));
    const auto waiting = m_waiting[number] = std::make_shared<Waiting>();
    m_socket->sendTextMessage(QString::fromStdString(writeJson(message)));
    // The timer isn't stopped by a reply, but numbers aren't used twice, so it then finds nothing.
    // A request without a reply ends the whole line, and with it all others that wait.
    QTimer::singleShot(patience, this, [this, number] {
        if (m_waiting.contains(number))
            lineEnded();
    });
    auto reply = Reply(waiting);
    co_return co_await reply;
}

// A network that has gone away may leave the line open for a quarter of an hour, and dead.
void LiveChannel::ping()
{
    // Whatever is heard clears m_pinged. If it is still set at the next ping, 45 seconds have
    // passed without a word.
    if (std::exchange(m_pinged, true))
        return lineEnded();
    m_socket->sendTextMessage(QStringLiteral("ping"));
}

void LiveChannel::hear(const QString &text)
{
    m_pinged = false;
    m_heard.start();
    const QByteArray utf8 = text.toUtf8();
    JsonObject message = parseJsonObject({utf8.constData(), size_t(utf8.size())});
    const auto type = textAt(message, "t");
    // Numbers start at 1, so a message without "rq" answers nobody.
    const qint64 request = wholeAt(message, "rq").value_or(0);
    if (type == u"res")
        answer(request, std::move(message));
    else if (type == u"docs" || type == u"pos")
        emit heard(message);
    else if (type == u"reauth")
        m_pause = 0;
}

void LiveChannel::answer(qint64 request, std::optional<JsonObject> reply)
{
    const auto found = m_waiting.find(request);
    if (found == m_waiting.end())
        return;
    // Taken out of the map before waking, since the coroutine runs on at once and may send another
    // request or stop the channel.
    const auto waiting = found->second;
    m_waiting.erase(found);
    waiting->reply = std::move(reply);
    waiting->handle.resume();
}

void LiveChannel::lineEnded()
{
    // Has to be read before hangUp, which stops the timer.
    const bool wasOpen = m_ping.isActive();
    hangUp();
    openLater();
    if (wasOpen)
        emit closed();
}

void LiveChannel::hangUp()
{
    m_ping.stop();
    m_tooLong.stop();
    // Once moved out, m_socket is empty and isOpen is false for whoever wakes below. Disconnecting
    // keeps the socket's end from being taken for another broken line.
    if (const auto socket = std::move(m_socket))
        socket->disconnect(this);
    // Starts from the beginning each time, as answer erases the entry and a woken coroutine may
    // change the map.
    while (!m_waiting.empty())
        answer(m_waiting.begin()->first, {});
}

void LiveChannel::openLater()
{
    if (!m_started)
        return;
    m_retry.start(m_pause);
    // Pauses go 2, 4, 8, 16, 32 and then 60 seconds. "reauth" sets 0 for one try at once; doubling
    // that would stay 0, so firstPause follows.
    m_pause = m_pause == 0 ? firstPause : std::min(2 * m_pause, longestPause);
}

#include "moc_live_channel.cpp"
