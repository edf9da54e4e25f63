/*
 * Pages back through a ledger from the newest entry wanted to the oldest, then picks what is
 * needed. entryBeside tries the entries already at hand first and asks the repository only if none
 * fits. Arguments are taken by value because the coroutines still need them after each co_await.
 */
#include "features/money/ledger_search.h"
#include "core/errors/errors.h"

Task<std::optional<QList<MoneyTxn>>> entriesBetween(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom,
                                                    qint64 first, qint64 last)
{
    QList<MoneyTxn> found;
    // One above last, so that entries made at last itself are included.
    RestaurantDataRepository::PageEnd end{last + 1, {}};
    try {
        // Goes on even when a page ends exactly at first, as more entries may share that
        // millisecond.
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
    // The final page may reach further back than first.
    found.removeIf([first](const MoneyTxn &entry) { return entry.at < first; });
    co_return found;
}

Task<EntryBeside> entryBeside(std::shared_ptr<RestaurantDataRepository> data, LedgerPages pages, QString restaurantId, QString ofWhom, qint64 at,
                              bool (*isIt)(const MoneyTxn &), QList<MoneyTxn> shown)
{
    constexpr qint64 together = 1000;        // milliseconds
    shown.removeIf([&](const MoneyTxn &entry) { return entry.at < at || entry.at > at + together || (entry.customer != ofWhom && entry.supplierId != ofWhom); });
    const auto among = [isIt](const QList<MoneyTxn> &entries) {
        // An entry that can't be reversed is passed over, even if isIt accepts it.
        const auto found = std::ranges::find_if(entries, [isIt](const MoneyTxn &entry) { return entry.canReverse() && isIt(entry); });
        return found == entries.end() ? std::nullopt : std::optional(*found);
    };
    if (const auto known = among(shown))
        co_return {.entry = known};
    const auto entries = co_await entriesBetween(data, pages, restaurantId, ofWhom, at, at + together);
    // A failed request is told apart from a search that found nothing.
    if (!entries)
        co_return {.isUnknown = true};
    co_return {.entry = among(*entries)};
}
