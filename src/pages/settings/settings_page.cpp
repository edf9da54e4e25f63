/*
 * Looks up the restaurant in the signed-in account and checks the right to change its settings.
 */
#include "pages/settings/settings_page.h"
#include "features/auth/session_controller.h"
#include "pages/dialogs/dialogs.h"

const Restaurant *SettingsPage::restaurant() const
{
    const SignedIn *now = providers().get<SessionController>()->whoIsSignedIn();
    // Null when nobody is signed in or the account lacks the restaurant.
    return now ? now->account.restaurantById(m_restaurantId) : nullptr;
}

bool SettingsPage::may(const QString &action) const
{
    const Restaurant *now = restaurant();
    const bool may = now && now->canManageSettings();
    if (!may)
        tellNoPermission(this, action);
    return may;
}

#include "moc_settings_page.cpp"
