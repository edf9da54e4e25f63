#pragma once
// A line to the server that stays open: other devices' changes arrive over it at once, and this one's go out faster than
// with a call of their own. It opens again by itself for as long as it is started.
#include "core/network/api_client.h"
#include <QElapsedTimer>
#include <QTimer>
#include <QWebSocket>
#include <map>

class LiveChannel : public QObject, public std::enable_shared_from_this<LiveChannel> {
    Q_OBJECT
public:
    LiveChannel(std::shared_ptr<ApiClient> api, QString restaurantId);
    ~LiveChannel() override { stop(); }

    const QString &restaurantId() const { return m_restaurantId; }
    void start();
    void stop();                 // for good
    bool isOpen() const { return m_socket && m_socket->state() == QAbstractSocket::ConnectedState; }

    qint64 silentFor() const { return m_heard.isValid() ? m_heard.elapsed() / 1000 : 0; }    // seconds; a line that is gone shows only by that

    // The server's reply to an exchange of orders. Nothing when the line broke or stays silent: ask in another way then.
    Task<std::optional<JsonObject>> request(JsonObject exchange);

signals:
    void opened();
    void closed();                           // the line broke, or fell silent
    void heard(const JsonObject &message);   // sent unasked: changed documents, or where a rider is

private:
    struct Waiting {
        std::optional<JsonObject> reply;
        std::coroutine_handle<> handle;
    };
    class Reply;

    static Task<> open(std::shared_ptr<LiveChannel> self);
    void connectWith(const QString &accessToken);
    void ping();
    void hear(const QString &text);
    void answer(qint64 request, std::optional<JsonObject> reply);
    void lineEnded();
    void hangUp();
    void openLater();

    std::shared_ptr<ApiClient> m_api;
    QString m_restaurantId;
    std::unique_ptr<QWebSocket> m_socket;
    std::map<qint64, std::shared_ptr<Waiting>> m_waiting;
    qint64 m_lastRequest = 0;
    QTimer m_ping, m_tooLong, m_retry;
    QElapsedTimer m_heard;
    int m_pause = 0;             // before the next try, in milliseconds
    bool m_started = false, m_connecting = false;
    bool m_pinged = false;       // and heard nothing since
};
