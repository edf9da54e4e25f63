#include "pages/shell/unprinted_news.h"
#include "core/providers.h"
#include "features/printing/unprinted_slips.h"
#include "pages/dialogs/dialogs.h"

Task<> tellOfUnprinted(const QObject *page, Providers &providers, QString restaurantId)
{
    const QPointer<const QObject> shell(page);
    const QStringList slips = co_await providers.get<UnprintedSlips>()->take(std::move(restaurantId));
    if (!shell || slips.isEmpty())
        co_return;
    const QString all = slips.size() == 1 ? slips.first() : slips.first(slips.size() - 1).join(", ") + " and " + slips.last();
    co_await askToConfirm(shell, {.title = "Not printed",
                                  .message = all + (slips.size() == 1 ? " was" : " were") + " still waiting for a printer when Tillora was closed. "
                                             "Print again from Orders or the table, and tell the kitchen.",
                                  .confirmLabel = "OK", .cancel = {}});
}
