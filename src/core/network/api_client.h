#pragma once
// Every call to the cloud account: JSON over HTTPS with the session's token, one silent refresh, and each failure
// as an AppException whose sentence can be shown.
#include "core/network/http_client.h"
#include "core/storage/token_store.h"
#include <QUrl>

// How long to wait for a reply to begin, and again for its end.
struct ApiLimits {
    std::chrono::milliseconds usual = std::chrono::seconds(20);
    std::chrono::milliseconds photos = std::chrono::seconds(90);
};

class ApiClient : public QObject, public std::enable_shared_from_this<ApiClient> {
    Q_OBJECT
public:
    ApiClient(QUrl server, std::shared_ptr<TokenStore> tokens, Clock clock, ApiLimits limits = {});
    static std::shared_ptr<ApiClient> build(Providers &providers);

    // Each gives the reply's JSON object and throws a member of the AppException family. Paths begin with "/v1/".
    Task<JsonObject> get(QString path);
    // For what is asked for again and again: as long as it is still what `known` has, the server only says so.
    struct Known {
        JsonObject content = {};
        QByteArray tag = {};
    };
    Task<JsonObject> getAgain(QString path, std::shared_ptr<Known> known);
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
    void close() { m_http->close(); }

signals:
    void sessionExpired();   // the tokens are gone already

private:
    struct Call {
        QByteArray method;
        QString path;
        std::chrono::milliseconds limit;
        QByteArray body = {}, contentType = {};
        std::shared_ptr<Known> known = {};
    };
    struct Answer {
        int status;
        JsonObject content;
    };

    Call call(const char *method, const QString &path, const std::optional<JsonObject> &body = {}) const;
    Task<JsonObject> send(Call call);                        // as the person who is signed in
    Task<Answer> exchange(Call call, QString accessToken);   // without a token: as nobody

    Task<AuthTokens> storedTokens();
    Task<AuthTokens> validTokens();
    Task<AuthTokens> replaced(AuthTokens tokens);
    static Task<AuthTokens> refresh(std::shared_ptr<ApiClient> self, AuthTokens tokens);
    void check(int session) const;
    Task<> expire(int session);

    QUrl m_server;
    std::shared_ptr<TokenStore> m_tokens;
    Clock m_clock;
    ApiLimits m_limits;
    std::shared_ptr<HttpClient> m_http = std::make_shared<HttpClient>();
    SharedWork<AuthTokens> m_refresh;
    int m_session = 0;   // one more with each that ends; what began in an earlier one comes too late
};
