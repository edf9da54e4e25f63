/*
 * Collects the addresses and keys of the services, each from the environment or else from the
 * build, and makes the links to pictures and guest pages out of them.
 */
#include "core/env.h"
#include <QUrlQuery>

namespace {

QString setting(const char *name, const char *built)
{
    // The built value steps in only where the variable is not set at all.
    return qEnvironmentVariable(name, QString::fromUtf8(built));
}

bool isLocal(const QString &host)
{
    return host == "127.0.0.1" || host == "localhost" || host == "10.0.2.2";
}

}

std::shared_ptr<Env> Env::build(Providers &)
{
    const QString server = setting("TILLORA_SERVER", TILLORA_SERVER), smsServer = setting("TILLORA_SMS_SERVER", TILLORA_SMS_SERVER);
    return std::make_shared<Env>(Env{.server = QUrl(server),
                                     .site = QUrl(setting("TILLORA_SITE", TILLORA_SITE)),
                                     .supportPhone = setting("TILLORA_SUPPORT_PHONE", TILLORA_SUPPORT_PHONE),
                                     .supportEmail = setting("TILLORA_SUPPORT_EMAIL", TILLORA_SUPPORT_EMAIL),
                                     .guestDomain = setting("TILLORA_GUEST_DOMAIN", TILLORA_GUEST_DOMAIN),
                                     .smsServer = QUrl(smsServer.isEmpty() ? server : smsServer),   // the cloud account plays it
                                     .smsWidget = setting("TILLORA_SMS_WIDGET", TILLORA_SMS_WIDGET),
                                     .smsToken = setting("TILLORA_SMS_TOKEN", TILLORA_SMS_TOKEN)});
}

QString Env::photo(const QString &mediaKey) const
{
    // Without the stripping, a server address that ends with a slash would give two before
    // "media".
    return server.toString(QUrl::StripTrailingSlash) + "/media/" + mediaKey;
}

QString Env::guestSite(const QString &slug, const QString &path) const
{
    if (!isLocal(server.host()))
        return "https://" + slug + "." + guestDomain + path;
    QUrl page("http://" + server.host() + ":" + QString::number(localGuestPort) + path);
    QUrlQuery query(page);
    query.removeAllQueryItems("s");
    query.addQueryItem("s", slug);
    page.setQuery(query);
    return page.toString(QUrl::FullyEncoded);
}
