/*
 * Lists what moved the cash account in a span of time, and works out from it what a day should
 * start with. leftInDrawer takes the last count before that day and adds the moves that cashMoves
 * finds between the count and the day's start. If that list was cut short it gives nothing rather
 * than a wrong sum.
 */
#include "cloud/store/drawer.h"
#include "cloud/store/history.h"
#include "features/account/account.h"
#include "features/day/cash_day.h"

namespace cloud {

JsonObject cashMoves(Tx &tx, const QString &restaurantId, qint64 from, qint64 to)
{
    constexpr int most = 2000;
    const JsonArray entries = entriesOf(tx, restaurantId, "acc/cash", EntryPlace{to, {}}, most);
    JsonArray moves;
    for (const Json &entry : entries) {
        const auto txn = MoneyTxn::fromJson(entry.get_object());
        if (!txn || txn->at < from || txn->amountFor("cash") == 0)
            continue;
        // The suffix keeps a reversal's id apart from that of the entry it reverses.
        const bool isReversal = txn->type == TxnType::Reversal;   // of something that has an entry of its own
        JsonObject move{{"id", jsonText(isReversal ? txn->id + ":r" : txn->id)}, {"t", jsonText(txnTypeCode(txn->type))}, {"at", txn->at}, {"d", txn->amountFor("cash")}};
        putText(move, "x", txn->peerOf("cash"));
        putText(move, "nt", txn->note);
        putText(move, "c", txn->category);
        putText(move, "cu", txn->customer);
        moves.push_back(std::move(move));
    }
    JsonObject reply{{"entries", std::move(moves)}};
    // Entries run from the newest back. If the limit was hit and the oldest one read still lies in
    // the span, earlier moves may have been left out.
    if (entries.size() == most && needWhole(entries.back().get_object(), "at") >= from)
        reply["more"] = true;
    return reply;
}

std::optional<qint64> leftInDrawer(Tx &tx, const Restaurant &restaurant, const QString &day)
{
    const auto read = [](SQLite::Statement &row) { return JsonObject(groupAt(parseJsonObject(utf8In(row.getColumn(0))), "cash")); };
    // json_valid comes first because json_extract fails on malformed text, which would end the
    // whole query.
    const JsonObject last = firstRow(tx, "SELECT data FROM docs WHERE restaurant_id = ? AND kind = 'day' AND doc_id < ? AND iif(json_valid(data), json_extract(data, '$.cash.cnt'), NULL) IS NOT NULL"
                                         " ORDER BY doc_id DESC LIMIT 1", read, restaurant.id, day).value_or(JsonObject());
    const auto counted = wholeAt(last, "cnt"), at = wholeAt(last, "at");
    if (!counted || !at)
        return counted;
    // Starts a millisecond after the count. With 500000 counted, 20000 in and 5000 out since, the
    // day begins with 515000.
    const DayWindow since{QDateTime::fromMSecsSinceEpoch(*at + 1), dayWindow(day.toInt(), restaurant.dayStartMinutes()).start};
    const CashDay moved = cashDay(CashLedger::fromJson(cashMoves(tx, restaurant.id, *at + 1, since.end.toMSecsSinceEpoch())), {}, since);
    return moved.complete ? std::optional(*counted + moved.total()) : std::nullopt;
}

}
