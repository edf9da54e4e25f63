/*
 * Ends a sign-in: gives the account to the session, shows a greeting and goes home, stopping early
 * if the page has closed meanwhile.
 */
#include "pages/auth/welcome.h"
#include "core/storage/token_store.h"
#include "core/widgets/page_controller.h"
#include "pages/dialogs/dialogs.h"
#include "pages/shell/navigation.h"

Task<> welcome(QPointer<const QObject> page, Account account, Greeting greeting)
{
    if (!page)
        co_return;
    const SessionState state = co_await providersOf(page).get<SessionController>()->signedIn(account);
    if (!page)
        co_return;
    const auto navigation = providersOf(page).get<Navigation>();
    // Without lasting token storage the greeting still appears, but as the second text of a
    // warning.
    if (providersOf(page).get<TokenStore>()->isLasting())
        showToast(page, greeting(account, state), ToastKind::Success);
    else
        showToast(page, "This device can't remember your sign-in. You will be asked again the next time Tillora opens.", ToastKind::Warning, greeting(account, state));
    navigation->goHome();
}
