#pragma once
// A web server on loopback that answers as a test says: rightly, wrongly, late, by half or not at all.
#include "core/json/json.h"
#include <QTcpServer>
#include <QUrl>
#include <functional>
#include <map>
#include <vector>

class QTcpSocket;

class ScriptedServer : public QObject {
    Q_OBJECT
public:
    struct Request {
        QByteArray method, path, body = {};
        std::map<QByteArray, QByteArray> headers = {};   // names in lower case

        JsonObject json() const { return parseJsonObject({body.data(), size_t(body.size())}); }
        QByteArray header(const QByteArray &name) const;
    };
    enum class Sent { Whole, HeadOnly, HalfThenLost, LostAtOnce };
    struct Reply {
        int status = 200;
        QByteArray body = {};
        QByteArray headers = {};   // whole lines, each with its line break
        Sent sent = Sent::Whole;
    };
    using Script = std::function<Reply(const Request &)>;

    ScriptedServer();
    QUrl url() const;

    // What answers a path, whatever the method. A path without a script gets a 404.
    void on(const QByteArray &path, Script script) { m_scripts[path] = std::move(script); }
    void on(const QByteArray &path, const Reply &reply);

    // While held, requests are taken in but not answered.
    void hold() { m_held = true; }
    void release();

    const std::vector<Request> &requests() const { return m_requests; }
    qsizetype count(const QByteArray &path) const;

private:
    void read(QTcpSocket *socket);
    void answer(QTcpSocket *socket, const Request &request);

    QTcpServer m_server;
    std::map<QByteArray, Script> m_scripts;
    std::vector<Request> m_requests;
    std::vector<std::function<void()>> m_waiting;
    bool m_held = false;
};

ScriptedServer::Reply jsonReply(const Json &json, int status = 200);
ScriptedServer::Reply refusal(int status, const char *code, const char *message = "No.");
