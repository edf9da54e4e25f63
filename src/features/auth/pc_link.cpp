/*
 * Takes the secret out of a sign-in link only if scheme, host and all of the s value fit, so 31
 * characters or a stray sign give nothing.
 */
#include "features/auth/pc_link.h"
#include <QRegularExpression>
#include <QUrl>
#include <QUrlQuery>

std::optional<QString> PcLink::fromSignInLink(const QString &text)
{
    const QUrl link(text.trimmed(), QUrl::StrictMode);   // lower-cases scheme and host
    if (link.scheme() != "tillora" || link.host() != "signin")
        return std::nullopt;
    static const QRegularExpression form(R"(\A[A-Za-z0-9_-]{32,64}\z)");
    const QString secret = QUrlQuery(link).queryItemValue("s", QUrl::FullyDecoded);
    return form.match(secret).hasMatch() ? std::optional(secret) : std::nullopt;
}
