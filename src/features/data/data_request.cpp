/*
 * Puts together the next request to the server. nextExchange first corrects expense dates and
 * gives up rows that were refused along with others, both of which write to the database. It then
 * takes from the queue what waits for nobody, within the limits of one request, and adds how far
 * each kind of record has come here. If nothing of this device's can go, operations of other
 * devices are passed on instead. The DataExchange keeps what was sent, since storeReply needs it
 * to understand the reply.
 */
#include "features/data/data_sync.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/data/data_seqs.h"
#include "features/data/operations.h"
#include "features/data/peer_data.h"
#include "features/data/stock_effects.h"
#include "features/settings/day_start.h"
#include <algorithm>

namespace {

constexpr int mostMenuChanges = 50, mostStockChanges = 20;

// A money operation changes up to five records. With the stock it must stay within what the server does in one go.
int mostMoneyChanges(size_t stockChanges)
{
    // Without stock changes 36 / 5 leaves room for 7. With 10 it is 16 / 5, so 3, and with 20 the
    // result is below 0 and becomes 0: the money then waits for a later exchange.
    return std::clamp((36 - 2 * int(stockChanges)) / 5, 0, 10);
}

// What is queued here and doesn't wait for others.
class Queue {
public:
    // One object serves a whole exchange, because the awaited changes and isMore add up over all
    // kinds that are asked for.
    Queue(Tx &tx, const LanOverlay &overlay, const QString &restaurantId) : m_tx(tx), m_restaurantId(restaurantId), m_awaited(tx, overlay, restaurantId) {}

    std::vector<OutboxRow> oldest(const char *kind, size_t most, bool withReplaced = true)
    {
        // One more than needed is read, to learn whether anything is left over. If rows drop out
        // because they wait, the batch grows: for 20 it is 21, then 84, then 336.
        for (size_t some = most + 1;; some *= 4) {               // only as much of a long queue as it takes
            std::vector<OutboxRow> rows = oldestChangesOf(m_tx, m_restaurantId, kind, int(some));
            const bool isAll = rows.size() < some;
            QSet<QString> changed;                               // items that wait: what has come of them since sets their cost, and goes after that
            std::erase_if(rows, [&](const OutboxRow &row) {
                const JsonObject operation = parseJsonObject(row.data);
                if (m_awaited.concern(operation)) {
                    // Is remembered, so that later changes that depend on this one wait as well.
                    m_awaited.add(row.id, operation);
                    return true;
                }
                const QStringList items = withReplaced ? QStringList() : itemIdsOf(operation);
                // Relies on the rows coming oldest first. If an edit of item A is followed by a
                // sale of A and one of B, the edit and the sale of A stay back and only B goes.
                const bool isForLater = !withReplaced && (operation.contains("was") || std::ranges::any_of(items, [&changed](const QString &item) { return changed.contains(item); }));
                if (isForLater)
                    changed.unite(QSet(items.begin(), items.end()));
                m_isMore |= isForLater;
                return isForLater;
            });
            // Exactly as many rows as wanted aren't enough to stop either, as long as the queue
            // goes on: there may be another that could go.
            if (!isAll && rows.size() <= most)
                continue;
            m_isMore |= rows.size() > most;
            rows.resize(std::min(rows.size(), most));
            return rows;
        }
    }
    std::vector<OutboxRow> oldestOfAll()
    {
        std::vector<OutboxRow> rows;
        // The oldest of each kind is enough to find the oldest of all. The others remain queued
        // and only make isMore true.
        for (const char *kind : dataKinds)
            std::ranges::move(oldest(kind, 1), std::back_inserter(rows));
        std::ranges::sort(rows, {}, &OutboxRow::createdAt);
        m_isMore |= rows.size() > 1;
        rows.resize(std::min<size_t>(rows.size(), 1));
        return rows;
    }
    bool isMore() const { return m_isMore; }                     // that could go, too

private:
    Tx &m_tx;
    QString m_restaurantId;
    AwaitedChanges m_awaited;
    bool m_isMore = false;
};

std::vector<OutboxRow> oldestChanges(Queue &queue, bool withReplaced)
{
    // A limit of 0 sends no menu changes, but the call still notes that some are queued, so the
    // exchange doesn't pass for the last one.
    std::vector<OutboxRow> changes = queue.oldest("menu", withReplaced ? mostMenuChanges : 0, withReplaced);
    const std::vector<OutboxRow> stock = queue.oldest("stock", mostStockChanges, withReplaced);
    std::ranges::copy(stock, std::back_inserter(changes));
    // Comes after the stock, whose number of rows decides how many money operations fit.
    std::ranges::move(queue.oldest("money", size_t(mostMoneyChanges(stock.size())), withReplaced), std::back_inserter(changes));
    return changes;
}

JsonArray operationsOf(const std::vector<OutboxRow> &rows, const char *kind)
{
    JsonArray operations;
    for (const OutboxRow &row : rows) {
        if (row.kind != QLatin1String(kind))
            continue;
        JsonObject operation = operationIn(row);
        for (const char *own : {"k", "fx", "fxc", "fxs", "was"})   // the server keeps its own accounts
            operation.stable_erase(own);
        operations.push_back(std::move(operation));
    }
    return operations;
}

// What was spent while the till had lost its date is of the day on which that happened.
void retimeExpenses(Tx &tx, const QString &restaurantId)
{
    const auto restaurant = restaurantRow(tx, restaurantId);
    const auto change = clockChange(tx, "expenses." + restaurantId);
    if (!change || !restaurant)
        return;
    const int dayStart = dayStartIn(parseJsonObject(restaurant->settings));
    // The closing quote keeps cancellations, "expx", out.
    for (const OutboxRow &queued : pendingChangesOf(tx, restaurantId, {"money"}, R"("op":"exp",)")) {
        JsonObject operation = parseJsonObject(queued.data);
        qint64 paidAt = wholeAt(operation, "pd").value_or(0);
        const auto stored = getDoc(tx, restaurantId, "exp", queued.id);
        // moves() corrects paidAt itself, and the lines below use the new time. The queued
        // operation and the stored expense are changed together or not at all.
        if (!change->moves(paidAt) || !stored)
            continue;
        JsonObject expense = parseJsonObject(stored->data);
        const qint64 before = wholeAt(operation, "day").value_or(0), day = businessDay(QDateTime::fromMSecsSinceEpoch(paidAt), dayStart);
        expense["day"] = operation["day"] = day;
        expense["data"].as_object()["pd"] = operation["pd"] = paidAt;
        const JsonArray &tipDays = elementsOf(memberOf(operation, "pr"));
        // With tips from 20250301 to 20250310, a new day of 20250312 gives 20250301 to 20250312.
        // If the new day is 20250225, both ends become that day, so the range never runs
        // backwards.
        if (tipDays.size() == 2 && wholeOf(tipDays[1]) == before)        // tips up to that day: those bills move, too
            expense["data"].as_object()["pr"] = operation["pr"] = JsonArray{std::min(wholeOf(tipDays[0]).value_or(day), day), day};
        setOutboxData(tx, queued.id, writeJson(operation));
        putDoc(tx, restaurantId, "exp", queued.id, writeJson(expense));
    }
}

}

DataExchange nextExchange(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, Sending sending)
{
    followClock(tx);
    retimeExpenses(tx, restaurantId);
    // Must come before the queue is read, since giving up removes rows from it and resets the seqs
    // that are sent below.
    for (const OutboxRow &refused : refusedWithOthers(tx, restaurantId))
        giveUp(tx, refused);
    Queue queue(tx, overlay, restaurantId);
    // While the time is unsure, this exchange only fetches: the reply brings the server's time. It
    // isn't the last one then, and the changes follow in another.
    const bool asksFirst = sending == Sending::AllButReplaced && isTimeUnsure(tx);
    DataExchange exchange;
    exchange.confirmedByPeers = overlay.okIds(tx, restaurantId);
    std::vector<OutboxRow> theirs;
    if (!asksFirst) {
        exchange.sent = sending == Sending::OnlyOldest ? queue.oldestOfAll() : oldestChanges(queue, sending == Sending::All);
        theirs = soldByOthers(tx, restaurantId, sending == Sending::OnlyOldest ? 1 : mostMoneyChanges(0));
    }
    exchange.isLast = !asksFirst && !queue.isMore() && theirs.empty();
    // Peers' operations go only in a request without any of this device's. While there are some,
    // the exchange isn't the last.
    if (exchange.sent.empty())
        std::ranges::transform(theirs, std::back_inserter(exchange.sentForPeers), &OutboxRow::id);

    const auto menu = getDoc(tx, restaurantId, "menu", "menu");
    JsonObject &request = exchange.request;
    request["menuV"] = menu ? menu->v : 0;
    for (const char *records : {"inv", "acc", "exp", "cus", "sup"})
        request[records + std::string("Seq")] = dataSeq(tx, restaurantId, records);
    request["tds"] = 1;
    // An expSeq of 0 asks for the whole list, which is limited here to recent expenses.
    if (request["expSeq"] == 0)
        request["expFrom"] = firstSyncedExpenseDay(tx.clock());
    for (const char *kind : dataKinds)
        if (JsonArray operations = operationsOf(exchange.sent.empty() ? theirs : exchange.sent, kind); !operations.empty())
            request[kind] = std::move(operations);
    const bool tellsSome = request.contains("stock") || request.contains("money");
    putFlag(request, "wait", !tellsSome && hasChangesOfData(tx, restaurantId));      // not all is told: the server's books aren't wrong yet
    return exchange;
}

int firstSyncedExpenseDay(const Clock &clock)
{
    // On 15 March 2025 this gives 20250201. Only year and month are used, so it doesn't matter
    // that 31 March less a month is 28 February.
    const QDate month = clock.now().date().addMonths(-1);
    return month.year() * 10000 + month.month() * 100 + 1;
}
