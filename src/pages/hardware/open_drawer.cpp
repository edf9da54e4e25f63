/*
 * Asks the print service to open the drawer and shows its problem, or the success, as a toast on
 * the calling page.
 */
#include "pages/hardware/open_drawer.h"
#include "core/widgets/page_controller.h"
#include "features/printing/print_service.h"
#include "pages/dialogs/dialogs.h"

Task<> openDrawerNow(const QObject *page, QString restaurantId)
{
    // Taken before the wait, since the page may be gone when the printer answers.
    const QPointer<const QObject> here(page);
    const auto printing = providersOf(page).get<PrintService>();
    const std::optional<QString> problem = co_await printing->openDrawer(restaurantId);
    if (here)
        showToast(here, problem.value_or("Cash drawer opened"), problem ? ToastKind::Error : ToastKind::Success);
}
