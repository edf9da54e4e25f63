/*
 * Finds a staff code in a link or an install referrer and opens StaffJoinPage with it. Links that
 * arrive while the program runs go from the signal to follow; openFirst gets the first one through
 * firstCode. Both end in follow, which goes by the session state: signed out opens the page,
 * signed in gets a toast, and no state yet drops the code.
 */
#include "pages/auth/join_links.h"
#include "core/db/key_values.h"
#include "core/env.h"
#include "features/auth/app_links.h"
#include "features/auth/staff_code.h"
#include "features/growth/install_source.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"

JoinLinks::JoinLinks(Providers &providers) : m_providers(providers)
{
    connect(providers.get<AppLinks>().get(), &AppLinks::opened, this, [this](const QString &link) {
        if (const auto code = JoinLink::codeFromLink(link, m_providers.get<Env>()->site))
            follow(*code);
    });
}

Task<> JoinLinks::openFirst()
{
    // Keeps this object alive across the wait, so a shared_ptr must own it, as build arranges.
    const auto self = shared_from_this();
    if (const auto code = co_await firstCode())
        follow(*code);
}

Task<std::optional<QString>> JoinLinks::firstCode()
{
    const auto self = shared_from_this();
    if (const auto code = JoinLink::codeFromLink(m_providers.get<AppLinks>()->initial(), m_providers.get<Env>()->site))
        co_return code;
    const auto &state = m_providers.get<SessionController>()->state();
    // The referrer counts only for somebody signed out; a link that started the program has been
    // returned before this test.
    if (!state || !std::holds_alternative<SignedOut>(*state))
        co_return std::nullopt;
    const auto database = m_providers.get<AppDatabase>();
    try {
        const InstallInfo installation = co_await m_providers.get<InstallSource>()->load();
        const auto code = JoinLink::codeFromReferrer(installation.referrer.value_or(QString()));
        // Checking and marking share one transaction: the first call stores the code and gives
        // true, a later one finds a value and gives false.
        const auto isFirstUse = [code](Tx &tx) {
            const bool isUsed = getValue(tx, QStringLiteral("join.referrerUsed")).has_value();
            if (!isUsed)
                setValue(tx, QStringLiteral("join.referrerUsed"), code);
            return !isUsed;
        };
        if (code && co_await database->transaction(isFirstUse))
            co_return code;
    } catch (const std::exception &) {           // it is only a convenience
    }
    co_return std::nullopt;
}

void JoinLinks::follow(const QString &code)
{
    const auto navigation = m_providers.get<Navigation>();
    const auto &state = m_providers.get<SessionController>()->state();
    if (!state)
        return;                                  // the program is still starting
    if (std::holds_alternative<SignedOut>(*state))
        navigation->push("StaffJoinPage", {{"code", code}});
    else
        showToast(navigation->host(), "You are already signed in. Sign out first to join with this link.");
}

#include "moc_join_links.cpp"
