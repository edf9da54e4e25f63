/*
 * Gets a logo from the session database or, when it isn't there, from the server, and keeps what
 * it downloaded. A standard exception on the way is logged and becomes an empty result, so that a
 * missing logo doesn't stop the bill.
 */
#include "features/printing/logo_store.h"
#include "features/settings/logos.h"
#include <QImage>

std::shared_ptr<LogoStore> LogoStore::build(Providers &providers)
{
    return std::make_shared<LogoStore>(providers.get<SessionDatabase>(), providers.get<HttpClient>(), providers.get<Env>()->server);
}

LogoStore::LogoStore(std::shared_ptr<SessionDatabase> database, std::shared_ptr<HttpClient> http, QUrl server)
    : m_database(std::move(database)), m_http(std::move(http)), m_server(std::move(server))
{
}

Task<QByteArray> LogoStore::bytes(QString restaurantId, QString logoKey)
{
    // Keeps the store alive while the coroutine waits, even if its last owner lets go.
    const auto self = shared_from_this();
    try {
        const auto find = [restaurantId, logoKey](Tx &tx) { return rememberedLogo(tx, restaurantId, logoKey); };
        const QByteArray kept = co_await m_database->transaction(find);
        if (!kept.isEmpty())
            co_return kept;
        // Runs between the two transactions, so that neither stays open during the download.
        const QByteArray picture = co_await download(logoKey);
        // Checked before it is kept, or the next call would find the useless bytes and not
        // download again.
        if (QImage::fromData(picture).isNull())   // nothing, or the sign-in page of a hotel's network
            co_return QByteArray();
        const auto keep = [restaurantId, logoKey, picture](Tx &tx) { rememberLogo(tx, restaurantId, logoKey, picture); };
        co_await m_database->transaction(keep);
        co_return picture;
    } catch (const std::exception &problem) {
        qWarning("Bills print without their logo: %s", problem.what());
        co_return QByteArray();
    }
}

Task<QByteArray> LogoStore::download(QString logoKey)
{
    constexpr std::chrono::seconds limit(4);   // a guest waits for the bill
    QUrl address = m_server;
    // A path in the server's address stays in front: /api gives /api/media/ and the key.
    address.setPath(m_server.path() + "/media/" + logoKey);
    const HttpClient::Reply reply = co_await m_http->send("GET", QNetworkRequest(address), {}, limit);
    co_return reply.status == 200 ? reply.body : QByteArray();
}
