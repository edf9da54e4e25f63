#include "features/data/data_sync.h"
#include "core/db/docs.h"
#include "features/data/data_seqs.h"
#include "features/data/operations.h"
#include <algorithm>

namespace {

constexpr int mostMenuChanges = 50, mostStockChanges = 20;

// A money operation changes up to five records. With the stock it must stay within what the server does in one go.
int mostMoneyChanges(size_t stockChanges)
{
    return std::clamp((36 - 2 * int(stockChanges)) / 5, 0, 10);
}

std::vector<OutboxRow> oldestChange(Tx &tx, const QString &restaurantId)
{
    std::vector<OutboxRow> oldest;
    for (const char *kind : dataKinds)
        std::ranges::move(oldestChangesOf(tx, restaurantId, kind, 1), std::back_inserter(oldest));
    std::ranges::sort(oldest, {}, &OutboxRow::createdAt);
    oldest.resize(std::min<size_t>(oldest.size(), 1));
    return oldest;
}

std::vector<OutboxRow> oldestChanges(Tx &tx, const QString &restaurantId, bool withReplaced)
{
    std::vector<OutboxRow> changes = withReplaced ? oldestChangesOf(tx, restaurantId, "menu", mostMenuChanges) : std::vector<OutboxRow>();
    const auto oldest = [&](const char *kind, size_t most) {
        const size_t waiting = withReplaced ? 0 : pendingChangesOf(tx, restaurantId, {kind}, "\"was\":").size();
        std::vector<OutboxRow> rows = oldestChangesOf(tx, restaurantId, kind, int(most + waiting));
        if (!withReplaced)
            std::erase_if(rows, [](const OutboxRow &row) { return parseJsonObject(row.data).contains("was"); });
        rows.resize(std::min(rows.size(), most));
        return rows;
    };
    const std::vector<OutboxRow> stock = oldest("stock", mostStockChanges);
    std::vector<OutboxRow> money = oldest("money", size_t(mostMoneyChanges(stock.size())));
    std::ranges::copy(stock, std::back_inserter(changes));
    std::ranges::move(money, std::back_inserter(changes));
    return changes;
}

JsonArray operationsOf(const std::vector<OutboxRow> &rows, const char *kind)
{
    JsonArray operations;
    for (const OutboxRow &row : rows) {
        if (row.kind != QLatin1String(kind))
            continue;
        JsonObject operation = operationIn(row);
        for (const char *own : {"fx", "fxc", "fxs", "was"})   // the server keeps its own accounts
            operation.stable_erase(own);
        operations.push_back(std::move(operation));
    }
    return operations;
}

}

DataExchange nextExchange(Tx &tx, const Clock &clock, const LanOverlay &overlay, const QString &restaurantId, Sending sending)
{
    for (const OutboxRow &refused : refusedWithOthers(tx, restaurantId))
        giveUp(tx, clock, refused);
    DataExchange exchange{
        .sent = sending == Sending::OnlyOldest ? oldestChange(tx, restaurantId) : oldestChanges(tx, restaurantId, sending == Sending::All),
        .confirmedByPeers = overlay.okIds(tx, restaurantId),
    };
    qint64 waiting = 0;
    for (const char *kind : dataKinds)
        waiting += pendingCountOf(tx, restaurantId, kind);
    exchange.isLast = waiting == qint64(exchange.sent.size());

    const auto menu = getDoc(tx, restaurantId, "menu", "menu");
    JsonObject &request = exchange.request;
    request["menuV"] = menu ? menu->v : 0;
    for (const char *records : {"inv", "acc", "exp", "cus", "sup"})
        request[records + std::string("Seq")] = dataSeq(tx, restaurantId, records);
    request["tds"] = 1;
    if (request["expSeq"] == 0)
        request["expFrom"] = firstSyncedExpenseDay(clock);
    for (const char *kind : dataKinds)
        if (JsonArray operations = operationsOf(exchange.sent, kind); !operations.empty())
            request[kind] = std::move(operations);
    return exchange;
}

int firstSyncedExpenseDay(const Clock &clock)
{
    const QDate month = clock.now().date().addMonths(-1);
    return month.year() * 10000 + month.month() * 100 + 1;
}
