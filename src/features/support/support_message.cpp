/*
 * Builds a help message from the screen's topic, the session and extra details, and makes the
 * links that carry it. supportMessage adds the account and then the restaurant to subject and text
 * side by side, so that both tell the same ids. The policy links are made from the site's address
 * alone.
 */
#include "features/support/support_message.h"

namespace {

QString named(const QString &id, const QString &name)
{
    // A name of nothing but spaces counts as none, so that no empty brackets follow the id.
    return name.trimmed().isEmpty() ? id : id + " (" + name + ")";
}

QString encoded(const QString &text)
{
    // Encoding turns &, ? and line breaks into %26, %3F and %0A, so text can't end its part of the
    // mail link early. The result is plain ASCII, for which Latin-1 is enough.
    return QString::fromLatin1(QUrl::toPercentEncoding(text));
}

}

SupportMessage supportMessage(const QString &topic, const std::optional<SessionState> &session, const SupportDetails &details)
{
    const auto *signedIn = session ? std::get_if<SignedIn>(&*session) : nullptr;
    const auto *settingUp = session ? std::get_if<NeedsOnboarding>(&*session) : nullptr;
    SupportMessage message{.subject = "Tillora help: " + topic, .text = {}};
    QStringList lines{"Screen: " + topic};
    // The session holds one state at a time, so at most one of the two pointers is set. With
    // neither, no ids are told.
    if (const Account *account = signedIn ? &signedIn->account : settingUp ? &settingUp->account : nullptr) {
        message.subject += " · MID " + account->user.id;
        lines << "MID: " + named(account->user.id, account->user.fullName.value_or(QString()));
    } else {
        lines << QStringLiteral("Not signed in");
    }
    // Somebody still setting up has an account but no restaurant yet: the text says so, and the
    // subject ends after the MID. Without an account there is no RID line at all.
    if (signedIn) {
        const Restaurant &restaurant = signedIn->activeRestaurant();
        message.subject += " · RID " + restaurant.id;
        lines << "RID: " + named(restaurant.id, restaurant.name) << "Role: " + restaurant.role;
    } else if (settingUp) {
        lines << QStringLiteral("RID: none yet (setting up)");
    }
    for (const auto &[name, value] : details)
        lines << name + ": " + value;
    lines << QStringLiteral("Device: Windows");
    message.text = "Hi Tillora team, I need help.\n\n" + lines.join('\n') + "\n\nProblem: ";
    return message;
}

QUrl supportChat(const Env &env, const SupportMessage &message)
{
    return chatLink(env.supportPhone, message.text);
}

QUrl supportMail(const Env &env, const SupportMessage &message)
{
    return QUrl("mailto:" + env.supportEmail + "?subject=" + encoded(message.subject) + "&body=" + encoded(message.text));
}

QList<Policy> policies(const Env &env)
{
    const auto page = [&env](const char *path) {
        // Works on a copy, as setPath replaces the whole path: a site at /app would give
        // /privacy-policy, not /app/privacy-policy.
        QUrl url = env.site;
        url.setPath(path);
        return url;
    };
    return {{"Privacy policy", page("/privacy-policy")}, {"Terms of service", page("/terms-of-service")}, {"Refund policy", page("/refund-policy")},
            {"Cancellation policy", page("/cancellation-policy")}, {"Data deletion", page("/data-deletion")}};
}
