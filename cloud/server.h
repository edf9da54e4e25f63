#pragma once
// Plays a restaurant's cloud account on this machine, over real HTTP, for trying the program and for tests.
//   cloud::Server server;                                              // on a free port, and empty
//   const cloud::Demo demo = server.store.transaction(cloud::addDemo); // Spice Route and its staff
//   server.services.faults.add("/v1/bootstrap", {.dropReply = true});
#include "cloud/http/listener.h"
#include "cloud/http/live_lines.h"
#include "cloud/routes.h"
#include <QUrl>

namespace cloud {

class Server {
public:
    struct Options {
        QString file = QStringLiteral(":memory:");
        quint16 port = 0;         // 0: any that is free
        quint16 guestPort = 0;    // where guests' websites answer, too; 0: nowhere else
        Clock clock = {};
        Say say = [](const QString &) {};
        bool playsOutside = false;   // also offers /test/ and /phone, with which anybody can be anyone
    };

    explicit Server(Options options);
    Server() : Server(Options()) {}

    QUrl url() const;             // empty when the port was taken
    void tellOthers(const QByteArray &token = {});   // all connected devices but that one hear of what has changed
    bool servesGuests() const { return m_servesGuests; }

    Store store;
    Services services;
    LiveLines lines;
    std::function<void(const Request &)> watch = [](const Request &) {};   // sees each request that arrives

private:
    void take(const Request &request, Listener::Caller caller);
    bool admit(const Request &request);
    void addLine(std::unique_ptr<QWebSocket> socket);
    void hear(const LiveLines::Line &line, const QString &text);

    Routes m_routes;
    Listener m_listener;
    quint16 m_port = 0;
    bool m_servesGuests = false;
};

}
