/*
 * Completes a sign-in: it hands the account to the session, greets the person and goes home.
 */
#include "windows/pages/auth/welcome.h"
#include "core/storage/token_store.h"
#include "core/widgets/page_controller.h"
#include "windows/dialogs/dialogs.h"
#include "windows/shell/navigation.h"

Task<> welcome(QPointer<const QObject> page, Account account, Greeting greeting)
{
    if (!page)
        co_return;
    const SessionState state = co_await providersOf(page).get<SessionController>()->signedIn(account);
    // The page may close while the session is awaited, so it is looked at again before its
    // providers are used.
    if (!page)
        co_return;
    const auto navigation = providersOf(page).get<Navigation>();
    if (providersOf(page).get<TokenStore>()->isLasting())
        winToast(page, greeting(account, state), WinToastKind::Success);
    else
        winToast(page, "This PC has no open keyring, so you will have to sign in again the next time Tillora opens.", WinToastKind::Warning, greeting(account, state));
    navigation->goHome();
}
