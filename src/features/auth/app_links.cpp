/*
 * Sorts links into sign-in links, whose secret waits until take(), and others, which are kept as
 * the initial link or announced by a signal. A new secret replaces the one that waits.
 */
#include "features/auth/app_links.h"
#include "features/auth/pc_link.h"

void AppLinks::init(const QStringList &arguments)
{
    for (const QString &argument : arguments) {
        if (auto secret = PcLink::fromSignInLink(argument))
            setSignIn(std::move(secret), arguments.contains("--agreed"));
        else if (argument.contains("://"))
            m_initial = argument;
    }
}

void AppLinks::open(const QString &link)
{
    if (auto secret = PcLink::fromSignInLink(link))
        setSignIn(std::move(secret));
    else
        emit opened(link);
}

std::optional<QString> AppLinks::take()
{
    auto secret = m_signIn;
    setSignIn({});
    return secret;
}

void AppLinks::setSignIn(std::optional<QString> secret, bool agreed)
{
    m_isAgreed = agreed;
    // exchange returns the old secret, so old is compared with new and an unchanged secret emits
    // nothing.
    if (std::exchange(m_signIn, std::move(secret)) != m_signIn)
        emit signInChanged();
}

#include "moc_app_links.cpp"
