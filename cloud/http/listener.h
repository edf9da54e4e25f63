#pragma once
// Takes requests from the network and brings replies back.
#include "cloud/http/exchange.h"
#include <QAbstractHttpServer>
#include <QPointer>
#include <QTcpSocket>
#include <chrono>

namespace cloud {

class Listener : public QAbstractHttpServer {
public:
    // A connection that waits for its reply. It may be gone by then.
    using Caller = QPointer<QTcpSocket>;
    using Take = std::function<void(const Request &request, Caller caller)>;
    // Whether a device may stay connected. Its socket then waits in nextPendingWebSocketConnection().
    using Admit = std::function<bool(const Request &request)>;

    Listener(Take take, Admit admit) : m_take(std::move(take)), m_admit(std::move(admit)) {}

    static void send(Caller caller, const Reply &reply, std::chrono::milliseconds delay = {});
    // Breaks off in the middle of a reply: before it, Qt's client would silently ask again.
    static void hangUp(Caller caller, std::chrono::milliseconds delay = {});

private:
    bool handleRequest(const QHttpServerRequest &request, QTcpSocket *socket) override;
    void missingHandler(const QHttpServerRequest &, QTcpSocket *) override {}

    Take m_take;
    Admit m_admit;
};

}
