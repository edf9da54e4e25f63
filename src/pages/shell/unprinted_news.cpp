/*
 * Picks up after the last run: guests' orders and typed items are resumed in the background, while
 * the slips left without a printer are named in a message. The message doesn't wait for the other
 * two.
 */
#include "pages/shell/unprinted_news.h"
#include "core/async/async.h"
#include "features/printing/unprinted_slips.h"
#include "features/selling/guest_order_desk.h"
#include "features/selling/typed_kots.h"
#include "pages/dialogs/dialogs.h"
#include "pages/dialogs/page_print_host.h"

Task<> seeToUnprinted(const QObject *page, Providers &providers, Restaurant restaurant)
{
    launch("Guests' orders of before", providers.get<GuestOrderDesk>()->resume(restaurant, pagePrintHost(page)));
    launch("What was typed for tables", saveTypedForLater(providers, restaurant));
    // The page can close while the slips are being fetched, so it is guarded across that wait.
    const QPointer<const QObject> shell(page);
    const QStringList slips = co_await providers.get<UnprintedSlips>()->take(restaurant.id);
    if (!shell || slips.isEmpty())
        co_return;
    // One slip stands alone; three read "A, B and C". The list can't be empty here.
    const QString all = slips.size() == 1 ? slips.first() : slips.first(slips.size() - 1).join(", ") + " and " + slips.last();
    co_await askToConfirm(shell, {.title = "Not printed",
                                  .message = all + (slips.size() == 1 ? " was" : " were") + " still waiting for a printer when Tillora was closed. "
                                             "Print again from Orders or the table, and tell the kitchen.",
                                  .confirmLabel = "OK", .cancel = {}});
}
