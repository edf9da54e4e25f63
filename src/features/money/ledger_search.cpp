#include "features/money/ledger_search.h"
#include "core/errors/errors.h"

Task<std::optional<QList<MoneyTxn>>> entriesBetween(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom,
                                                    qint64 first, qint64 last)
{
    QList<MoneyTxn> found;
    RestaurantDataRepository::PageEnd end{last + 1, {}};
    try {
        while (end.at >= first) {
            const QList<MoneyTxn> page = co_await ((*data).*pages)(restaurantId, ofWhom, end);
            if (page.isEmpty())
                break;
            found += page;
            end = {page.last().at, page.last().id};
        }
    } catch (const AppException &) {
        co_return std::nullopt;
    }
    found.removeIf([first](const MoneyTxn &entry) { return entry.at < first; });
    co_return found;
}

Task<EntryBeside> entryBeside(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom, qint64 at,
                              bool (*isIt)(const MoneyTxn &))
{
    constexpr qint64 together = 1000;        // milliseconds
    const auto entries = co_await entriesBetween(data, pages, restaurantId, ofWhom, at, at + together);
    if (!entries)
        co_return {.isUnknown = true};
    const auto found = std::ranges::find_if(*entries, [isIt](const MoneyTxn &entry) { return entry.canReverse() && isIt(entry); });
    co_return {.entry = found == entries->end() ? std::nullopt : std::optional(*found)};
}
