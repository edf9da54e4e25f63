#include "windows/pages/auth/welcome.h"
#include "core/widgets/page_controller.h"
#include "windows/dialogs/dialogs.h"
#include "windows/shell/navigation.h"

Task<> welcome(QPointer<const QObject> page, Account account, Greeting greeting)
{
    if (!page)
        co_return;
    const SessionState state = co_await providersOf(page).get<SessionController>()->signedIn(account);
    if (!page)
        co_return;
    const auto navigation = providersOf(page).get<Navigation>();
    winToast(page, greeting(account, state), WinToastKind::Success);
    navigation->goHome();
}
