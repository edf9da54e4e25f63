#pragma once
// Where this installation finds the services that it talks to. Each is a setting of the build, over which an
// environment variable of the same name holds: TILLORA_SERVER and so on.
#include <QUrl>
#include <memory>

class Providers;

struct Env {
    static constexpr const char *platform = "windows";   // the one desktop that our servers know by name
    static constexpr int localGuestPort = 5175;          // of guest websites that this machine plays

    QUrl server = {};                        // the cloud account
    QUrl site = {};                          // our own web site: join links and the policies
    QString supportPhone = {};               // on WhatsApp; may be empty
    QString supportEmail = {};
    QString guestDomain = {};                // restaurants' guest websites are subdomains of it
    QUrl smsServer = {};                     // sends one-time codes
    QString smsWidget = {}, smsToken = {};   // our id and token there

    static std::shared_ptr<Env> build(Providers &providers);

    QString photo(const QString &mediaKey) const;   // the address of a picture that a restaurant has uploaded
    // A page of a restaurant's guest website; `path` begins with "/" and may hold a query.
    QString guestSite(const QString &slug, const QString &path) const;
};
