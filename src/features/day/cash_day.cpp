/*
 * Works out what moved the cash drawer in a stretch of time, sorted by kind and in paise. The
 * cloud account's ledger and the transactions still pending on the device are joined by id in
 * cashDay, cut to the window and summed under the kind that each move reports. cashSince does the
 * same from a moment up to now, and estimatedCash is a rougher figure from sales and expenses
 * alone.
 */
#include "features/day/cash_day.h"
#include "core/async/task.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/db/server_clock.h"
#include "core/enum_names.h"
#include "core/network/api_client.h"
#include "core/network/paths.h"
#include "features/data/live_records.h"
#include "features/data/peer_data.h"
#include "features/data/pending_txn.h"
#include "features/money/account_ledger.h"
#include <numeric>

namespace {

// In the order of CashKind, as are the labels: a kind put into the middle of the enum needs its
// code and label at the same place. Saved day closes hold these codes, so a changed one no longer
// reads back.
constexpr EnumNames<CashKind, 11> codes{{"bill", "rfd", "due", "top", "back", "xin", "xout", "in", "out", "exp", "rev"}};
constexpr EnumNames<CashKind, 11> labels{{"Cash taken on bills", "Bill refunds", "Dues collected", "Wallet top-ups", "Given back to customers", "Transfers in",
                                          "Transfers out", "Money in", "Money out", "Cash expenses", "Reversed entries"}};
const QString cash = QStringLiteral("cash");

CashKind kindOfTransfer(const CashMove &move)
{
    // A move without a peer also counts as a plain transfer, since nothing differs from any id.
    if (move.peer != creditAccount().id)
        return move.delta > 0 ? CashKind::TransferIn : CashKind::TransferOut;
    if (move.delta < 0)
        return CashKind::GivenBack;
    // The note has to match to the letter; with any other note, money from the credit account
    // counts as dues collected.
    return move.note == u"Wallet top-up" ? CashKind::TopUps : CashKind::Collected;
}

}

QString cashKindCode(CashKind kind)
{
    return codes[kind];
}

std::optional<CashKind> cashKindFromCode(const QString &code)
{
    return codes.find(code);
}

QString cashKindLabel(CashKind kind)
{
    return labels[kind];
}

std::optional<CashMove> CashMove::fromJson(const Json &value)
{
    const JsonObject &json = membersOf(&value);
    const auto id = textAt(json, "id");
    const auto type = txnTypeFromCode(textAt(json, "t").value_or(QString()));
    const auto at = wholeAt(json, "at"), delta = wholeAt(json, "d");
    if (!id || !type || !at || !delta)
        return std::nullopt;
    return CashMove{.id = *id, .type = *type, .at = *at, .delta = *delta, .peer = textAt(json, "x"), .note = textAt(json, "nt"), .category = textAt(json, "c")};
}

CashKind CashMove::kind() const
{
    switch (type) {
    case TxnType::Sale: return CashKind::Bills;
    case TxnType::Refund: return CashKind::BillRefunds;
    case TxnType::Expense: return CashKind::Expenses;
    case TxnType::Open:
    case TxnType::MoneyIn: return CashKind::MoneyIn;
    case TxnType::MoneyOut: return CashKind::MoneyOut;
    case TxnType::Transfer: return kindOfTransfer(*this);
    case TxnType::Reversal: break;
    }
    // An undone expense goes back under expenses, so that the two cancel out: -20000 and +20000
    // leave 0, and cashDay drops the kind.
    return undoesExpense(category, note) ? CashKind::Expenses : CashKind::Reversals;
}

CashLedger CashLedger::fromJson(const JsonObject &json)
{
    const Json *more = memberOf(json, "more");
    // Only a "more" that is true makes the ledger incomplete; a missing one means that everything
    // was sent.
    return {.moves = readEach(elementsOf(memberOf(json, "entries")), CashMove::fromJson), .complete = !more || *more != true};
}

Task<CashLedger> fetchCash(std::shared_ptr<ApiClient> api, QString restaurantId, qint64 from, qint64 to)
{
    co_return CashLedger::fromJson(co_await api->get(restaurantPath(restaurantId, QStringLiteral("/money/cash?from=%1&to=%2").arg(from).arg(to))));
}

qint64 CashDay::total() const
{
    return std::accumulate(byKind.begin(), byKind.end(), qint64(0));
}

DayWindow dayWindow(int day, int dayStartMinutes)
{
    const QDate date = dayDate(day);
    // The end is the start of the next date rather than 24 hours added, so one day's end is the
    // next one's start.
    return {dayStart(date, dayStartMinutes), dayStart(date.addDays(1), dayStartMinutes)};
}

CashDay cashDay(const CashLedger &ledger, const QList<MoneyTxn> &pending, const DayWindow &window)
{
    QSet<QString> known;
    for (const CashMove &move : ledger.moves)
        known << move.id;
    QList<CashMove> moves = ledger.moves;
    for (const MoneyTxn &txn : pending) {
        // A pending "a1" is left out when the ledger has "a1" or "a1:r".
        if (known.contains(txn.id) || known.contains(txn.id + ":r"))     // the account's name for what this one reversed
            continue;
        known << txn.id;                     // two tills may have written down the same
        moves.append({txn.id, txn.type, txn.at, txn.amountFor(cash), txn.peerOf(cash), txn.note, txn.category});
    }

    CashDay day{.complete = ledger.complete};
    // The window is applied to pending moves too, which may be from any day. A move at the very
    // end belongs to the next window.
    for (const CashMove &move : withBillChangesAsOne(moves))
        if (move.at >= window.start.toMSecsSinceEpoch() && move.at < window.end.toMSecsSinceEpoch())
            day.byKind[move.kind()] += move.delta;
    day.byKind.removeIf([](const auto &kind) { return kind.value() == 0; });
    return day;
}

Task<std::optional<qint64>> cashSince(std::shared_ptr<ApiClient> api, std::shared_ptr<AppDatabase> database, QString restaurantId, qint64 stamp)
{
    // The pending ones are read before the account is asked. One that is sent in between may then
    // be in both lists, which cashDay sorts out by id; the other way round it could be in neither.
    const auto read = [restaurantId](Tx &tx) { return std::pair(pendingTxnsNow(tx, restaurantId) + peerTxnsNow(tx, restaurantId), stampNow(tx)); };
    const auto [pending, now] = co_await database->transaction(read);
    try {
        // Both ends move by one because a window includes its start and not its end: from stamp
        // 1000 to now 5000 it takes 1001 to 5000.
        const DayWindow window{QDateTime::fromMSecsSinceEpoch(stamp + 1), QDateTime::fromMSecsSinceEpoch(now + 1)};
        const CashDay moved = cashDay(co_await fetchCash(api, restaurantId, stamp + 1, now + 1), pending, window);
        // A sum over part of the moves would be wrong without showing it, so it counts as no
        // answer, like a failed request.
        co_return moved.complete ? std::optional(moved.total()) : std::nullopt;
    } catch (const AppException &) {
        co_return std::nullopt;
    }
}

qint64 estimatedCash(int day, const SalesSummary &sales, const QList<Expense> &expenses)
{
    qint64 paise = sales.cash();
    for (const Expense &expense : expenses)
        if (expense.day == day && !expense.cancelled && expense.accountId == cash)
            paise -= expense.amount;
    return paise;
}
