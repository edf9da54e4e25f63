#include "cloud/server.h"
#include "cloud/calls/outside_calls.h"

namespace cloud {

Server::Server(Options options)
    : store(options.file), services(options.clock, options.say),
      m_listener([this](const Request &request, Listener::Caller caller) { take(request, caller); })
{
    if (options.playsOutside)
        addOutsideCalls(m_routes);
    m_port = m_listener.listen(QHostAddress::LocalHost, options.port);
}

QUrl Server::url() const
{
    return m_port == 0 ? QUrl() : QUrl(QStringLiteral("http://127.0.0.1:%1").arg(m_port));
}

void Server::take(const Request &request, Listener::Caller caller)
{
    const Fault fault = services.faults.take(request.path);
    if (fault.cut)
        return Listener::hangUp(caller, fault.delay);
    watch(request);
    const std::optional<Reply> planned = fault.reply();
    const Reply reply = planned ? *planned : m_routes.answer(request, store, services);
    if (fault.dropReply)
        Listener::hangUp(caller, fault.delay);
    else
        Listener::send(caller, reply, fault.delay);
}

}
