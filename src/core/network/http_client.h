#pragma once
// One HTTP request and its whole reply, or the sentence that tells people why there is none.
#include "core/async/task.h"
#include <QNetworkAccessManager>
#include <QNetworkRequest>
#include <chrono>
#include <functional>
#include <memory>

class HttpClient : public std::enable_shared_from_this<HttpClient> {
public:
    struct Reply {
        int status = 0;
        QByteArray body;
        QByteArray tag = {};                 // by which the server knows this content again; empty if it doesn't
    };

    HttpClient();

    // `limit` is the longest silence: until the reply begins, and between its pieces. On a slow line a large one takes minutes.
    // Redirects are replies like any other, so nothing that was meant for one server reaches another.
    Task<Reply> send(QByteArray method, QNetworkRequest request, QByteArray body, std::chrono::milliseconds limit);

    // A large file, piece by piece, with its size where the server says it. Gives the status; only of a 200 there are pieces.
    using Take = std::function<void(const QByteArray &piece, qint64 size)>;
    Task<int> receive(QNetworkRequest request, Take take, std::chrono::milliseconds limit);

    void endAll();   // requests under way end with SessionOver
    void close();    // the same, at once and for good

private:
    QNetworkAccessManager m_network;
    bool m_closed = false;
};
