#pragma once
// Every call to the cloud account: JSON over HTTPS with the session's token, one silent refresh, and each failure
// as an AppException whose sentence can be shown.
#include "core/storage/token_store.h"
#include <QNetworkAccessManager>
#include <QUrl>

class Providers;

// Where the cloud account is. A build setting, which the environment variable TILLORA_SERVER overrides.
struct ServerAddress {
    QUrl url;
    static std::shared_ptr<ServerAddress> build(Providers &providers);
};

class ApiClient : public QObject, public std::enable_shared_from_this<ApiClient> {
    Q_OBJECT
public:
    ApiClient(QUrl server, std::shared_ptr<TokenStore> tokens, Clock clock);
    static std::shared_ptr<ApiClient> build(Providers &providers);

    // Each gives the reply's JSON object and throws a member of the AppException family. Paths begin with "/v1/".
    Task<JsonObject> get(QString path);
    Task<JsonObject> post(QString path, std::optional<JsonObject> body = {}, bool auth = true);
    Task<JsonObject> put(QString path, JsonObject body);
    Task<JsonObject> del(QString path);
    Task<JsonObject> postBytes(QString path, QByteArray bytes, QByteArray contentType);
    Task<JsonObject> putBytes(QString path, QByteArray jpeg);

    // For those who open connections of their own, such as the live channel.
    Task<QString> accessToken();
    const QUrl &server() const { return m_server; }

    // Signing out calls this before it clears anything: requests under way end with SessionOver, and a refresh
    // that answers late stores nothing.
    void endSession();
    void close();

signals:
    void sessionExpired();   // the tokens are gone already

private:
    QUrl m_server;
    std::shared_ptr<TokenStore> m_tokens;
    Clock m_clock;
};
