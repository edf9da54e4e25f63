/*
 * Joins the parts of the account: the listener brings requests, faults may spoil them, the routes
 * answer them and the lines tell other devices. HTTP calls go through take(); a WebSocket passes
 * admit(), becomes a line in addLine(), and each of its messages then goes through hear(). All of
 * them use the same store and services.
 */
#include "cloud/server.h"
#include "cloud/calls/outside_calls.h"

namespace cloud {

Server::Server(Options options)
    : store(options.file, options.clock), services(options.clock, options.say),
      lines([this](const LiveLines::Line &line, const QString &text) { hear(line, text); }),
      m_listener([this](const Request &request, Listener::Caller caller) { take(request, caller); },
                 [this](const Request &request) { return admit(request); })
{
    // Done before listening starts, so no request meets a half-filled table.
    if (options.playsOutside)
        addOutsideCalls(m_routes);
    QObject::connect(&m_listener, &Listener::newWebSocketConnection, &lines, [this] { addLine(m_listener.nextPendingWebSocketConnection()); });
    // listen() returns the port it got, or 0 if it failed. LocalHost keeps other machines out.
    m_port = m_listener.listen(QHostAddress::LocalHost, options.port);
    m_servesGuests = options.guestPort != 0 && m_listener.listen(QHostAddress::LocalHost, options.guestPort) != 0;
    // Known only now, as port 0 lets the system choose.
    services.address = url();
}

QUrl Server::url() const
{
    return m_port == 0 ? QUrl() : QUrl(QStringLiteral("http://127.0.0.1:%1").arg(m_port));
}

void Server::take(const Request &request, Listener::Caller caller)
{
    // Taking a fault uses it up, so it is asked for just once per request.
    const Fault fault = services.faults.take(request.path);
    if (fault.cut)
        return Listener::hangUp(caller, fault.delay);
    watch(request);
    const std::optional<Reply> planned = fault.reply();
    const Reply reply = planned ? *planned : m_routes.answer(request, store, services);
    // Others hear at once, even if the caller's own reply is delayed or dropped, because the
    // change is stored by now.
    tellOthers(request.token);
    if (fault.dropReply)
        Listener::hangUp(caller, fault.delay);
    else
        Listener::send(caller, request.takesPacked ? packed(reply) : reply, fault.delay);
}

bool Server::admit(const Request &request)
{
    const Fault fault = services.faults.take(request.path);
    // The upgrade is answered like any call to its path, and only a 200 lets the device in. A
    // planned reply refuses it, whatever its status.
    return !fault.cut && !fault.reply() && m_routes.answer(request, store, services).status == 200;
}

// Its token may have expired since it was admitted: then its device hears of it with its first message.
void Server::addLine(std::unique_ptr<QWebSocket> socket)
{
    const QString path = socket->requestUrl().path(QUrl::FullyEncoded);
    // Cuts off "Bearer ", which is seven characters long.
    const QByteArray token = socket->request().rawHeader("authorization").mid(7);
    store.transaction([&](Tx &tx) {
        // The path starts with a slash, so section 0 is empty: in "/v1/restaurants/r1/live"
        // section 3 is "r1".
        lines.add(tx, {.path = path, .restaurantId = QUrl::fromPercentEncoding(path.section('/', 3, 3).toUtf8()),
                       .session = services.sessions.idWith(tx, token), .personId = services.sessions.holderOf(tx, token), .token = token, .socket = std::move(socket)});
    });
}

void Server::hear(const LiveLines::Line &line, const QString &text)
{
    if (text == u"ping") {
        line.socket->sendTextMessage(QStringLiteral("pong"));
        return;
    }
    const Fault fault = services.faults.take(line.path);
    if (fault.cut)
        return line.socket->abort();
    // A message is answered as if it had been posted to "/v1/restaurants/ID/orders/sync" with the
    // line's token, so it meets the same checks as a call.
    Request request{.method = "POST", .path = line.path.section('/', 0, 3) + "/orders/sync", .body = text.toUtf8(), .token = line.token};
    watch(request);
    const std::optional<Reply> planned = fault.reply();
    const Reply reply = planned ? *planned : m_routes.answer(request, store, services);
    tellOthers(line.token);
    if (fault.dropReply)
        return line.socket->abort();
    if (reply.status == 401) {   // the token has expired: the device comes again with a new one
        line.say({{"t", "reauth"}});
        return line.socket->close();
    }
    JsonObject answer = parseJsonObject({reply.body.data(), size_t(reply.body.size())});
    answer["t"] = "res";
    // Sent back so that the device can tell which question this answers; 0 if it gave none. A
    // refusal goes out the same way, with its error inside.
    answer["rq"] = wholeAt(request.json(), "rq").value_or(0);
    line.say(answer);
}

void Server::tellOthers(const QByteArray &token)
{
    store.transaction([&](Tx &tx) {
        lines.tellChanges(tx, services.sessions.idWith(tx, token));
        // exchange() leaves services.moves empty, so each move is told once.
        for (const auto &[restaurantId, rider] : std::exchange(services.moves, {}))
            lines.tellPlace(tx, restaurantId, rider);
    });
}

}
