#pragma once
// The logo that bills print, kept on this device so that it is there without a connection.
#include "core/db/session_database.h"
#include "core/env.h"
#include "core/network/http_client.h"

class LogoStore : public std::enable_shared_from_this<LogoStore> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<LogoStore> build(Providers &providers);
    LogoStore(std::shared_ptr<SessionDatabase> database, std::shared_ptr<HttpClient> http, QUrl server);

    // The picture of this key, from the server when another one is kept here. Empty when it can't be had now.
    Task<QByteArray> bytes(QString restaurantId, QString logoKey);

private:
    Task<QByteArray> download(QString logoKey);

    std::shared_ptr<SessionDatabase> m_database;
    std::shared_ptr<HttpClient> m_http;
    QUrl m_server;
};
