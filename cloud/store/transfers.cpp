/*
 * Carries stock from one outlet of an owner to another and keeps a row of JSON for each transfer.
 * A transfer starts as requested or, when the source begins it, as sent; from there it is
 * received, or cancelled before that. Sending takes stock out of the source, receiving puts it
 * into the destination, and cancelling a sent one puts it back. Stock changes are made as
 * operations like those of a till, apart from the transfer's row, so one transaction has to hold
 * both.
 */
#include "cloud/store/transfers.h"
#include "cloud/store/outlets.h"
#include "core/errors/errors.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/data/records.h"
#include "features/data/stock_move.h"
#include <QUuid>

namespace cloud {

namespace {

constexpr int transfersInPage = 20;
constexpr double mostSent = 1e9, mostMarkup = 1000;
constexpr qsizetype longestNote = 300;

// Outlets and time have columns beside the JSON so that an index can find a page of either
// direction.
const Tables tables(
    "CREATE TABLE IF NOT EXISTS transfers (id TEXT PRIMARY KEY, source TEXT NOT NULL, destination TEXT NOT NULL, changed_at INTEGER NOT NULL, data TEXT NOT NULL);"
    "CREATE INDEX IF NOT EXISTS transfers_out ON transfers (source, changed_at);"
    "CREATE INDEX IF NOT EXISTS transfers_in ON transfers (destination, changed_at);");

// Throws when the stored JSON can't be read as a transfer, so a list doesn't silently lack one.
Transfer transferIn(SQLite::Statement &row)
{
    return Transfer::fromJson(parseJsonObject(utf8In(row.getColumn(0)))).value();
}

std::optional<Transfer> stored(Tx &tx, const QString &id)
{
    return firstRow(tx, "SELECT data FROM transfers WHERE id = ?", transferIn, id);
}

qint64 wholeIn(SQLite::Statement &row)
{
    return row.getColumn(0).getInt64();
}

// Those of one owner are counted together.
qint64 nextNumber(Tx &tx, const QString &ownerId)
{
    // Cancelled transfers keep their rows and count too: after 7 the next is number 8. A count
    // gives a row even when there are no transfers, so there is a value to read.
    return *firstRow(tx, "SELECT count(*) + 1 FROM transfers WHERE source IN (SELECT restaurant_id FROM staff WHERE person_id = ? AND role = 'owner')", wholeIn, ownerId);
}

// Pages go on from the time of the last change, so no two have the same.
Transfer store(Tx &tx, const Sender &by, Transfer transfer)
{
    // If it is 1000 now and the newest change is of 1000 too, this gives 1001. That also holds
    // when the clock went back. In an empty table max is NULL, which is read as 0, so the present
    // time is taken.
    transfer.changedAt = std::max(by.now, *firstRow(tx, "SELECT max(changed_at) + 1 FROM transfers", wholeIn));
    tx.run("INSERT OR REPLACE INTO transfers (id, source, destination, changed_at, data) VALUES (?, ?, ?, ?, ?)", transfer.id, transfer.source, transfer.destination,
           transfer.changedAt, writeJson(transfer.toJson()));
    return transfer;
}

TransferStep stepBy(const Sender &by)
{
    return {by.personName, by.now};
}

struct Amount {
    QString itemId;
    double qty;
    std::optional<QString> target;
};

// Each item once.
QList<Amount> amountsIn(const JsonObject &body)
{
    QList<Amount> amounts;
    for (const Json &value : maybeList(body, "lines")) {
        const JsonArray &line = elementsOf(&value);
        const auto id = maybeText(line, 0);
        // A missing number becomes -1 and is refused below. 0 passes: it says that none of the
        // item is sent or has come.
        const double qty = round3(maybeNumber(line, 1).value_or(-1));
        if (!id || qty < 0 || qty > mostSent || std::ranges::find(amounts, *id, &Amount::itemId) != amounts.end())
            throw ApiException(400, "invalid-input", "Enter a quantity for each item.");
        amounts << Amount{*id, qty, maybeText(line, 2)};
    }
    return amounts;
}

// Nobody has said yet how much of a line that isn't there: that isn't 0.
const Amount &amountOf(const QList<Amount> &amounts, const TransferLine &line)
{
    // The result refers into `amounts`, so the list has to outlive it. Amounts for items that the
    // transfer doesn't have are passed over.
    const auto amount = std::ranges::find(amounts, line.itemId, &Amount::itemId);
    if (amount == amounts.end())
        throw ApiException(400, "invalid-input", "Enter a quantity for each item.");
    return *amount;
}

std::optional<QString> noteIn(const JsonObject &body, const char *key)
{
    const QString text = maybeText(body, key).value_or(QString()).trimmed().left(longestNote);
    return text.isEmpty() ? std::nullopt : std::optional(text);
}

double markupIn(const JsonObject &body)
{
    const double markup = maybeNumber(body, "mk").value_or(0);
    if (markup < 0 || markup > mostMarkup)
        throw ApiException(400, "invalid-input", "Enter a markup between 0 and 1000%.");
    return markup;
}

// No till can have sent an operation of this id before, and have this one passed over.
Json newId()
{
    return jsonText(QUuid::createUuid().toString(QUuid::WithoutBraces));
}

// Moves stock of one outlet, as a till would.
void move(Tx &tx, const Sender &by, const Transfer &transfer, MoveType type, JsonArray lines)
{
    // An arrival of zeros alone changes no stock, yet the transfer still ends as received.
    if (!lines.empty())
        takeOperation(tx, by, "stock",
                      {{"id", newId()}, {"at", by.now}, {"op", "move"}, {"t", jsonText(moveTypeCode(type))}, {"nt", jsonText(transfer.label())}, {"lines", std::move(lines)}});
}

// What is sent has its price from now on.
Transfer leave(Tx &tx, const Sender &by, Transfer transfer, double markup)
{
    JsonArray lines;
    for (TransferLine &line : transfer.lines) {
        const auto item = recordWith<InventoryItem>(tx, transfer.source, line.itemId);
        // How many of the item's present unit one of the line's is, as the item may have changed
        // since the request. If it is 1000, a line of 2 takes 2000 out of stock.
        const auto measure = item && !item->deleted ? unitsIn(line.unit, item->unit) : std::nullopt;
        const qint64 cost = measure ? priceFor(*measure, item->cost) : 0;
        // A cost of 200 and a markup of 10 make a price of 220 for one of the line's unit.
        line.price = cost + percentOf(cost, markup);
        // Comes before the check of the item, so one that is gone doesn't stop a transfer that
        // sends none of it.
        if (*line.sent == 0)
            continue;
        if (!measure)
            throw ApiException(409, "no-item", line.name + " is no longer in stock here.");
        lines.push_back({jsonText(line.itemId), round3(*line.sent * *measure)});
    }
    if (lines.empty())
        throw ApiException(400, "nothing-sent", "Enter a quantity for at least one item.");
    move(tx, by, transfer, MoveType::TransferOut, std::move(lines));
    transfer.markup = markup;
    transfer.status = TransferStatus::Sent;
    transfer.sent = stepBy(by);
    return store(tx, by, std::move(transfer));
}

// The item that takes a line, and how much of its own unit one of the line's is.
struct Shelf {
    QString itemId;
    double measure = 1;
};

Shelf shelfFor(Tx &tx, const Sender &by, const TransferLine &line)
{
    const auto item = recordWith<InventoryItem>(tx, by.restaurantId, line.target.value_or(line.itemId));
    const auto measure = item ? unitsIn(line.unit, item->unit) : std::nullopt;
    if (measure && !item->deleted)
        return {item->id, *measure};
    if (line.target)
        throw ApiException(409, "no-item", "The item that you chose for " + line.name + " can't take it any more. Choose another one.");
    // No usable item is here and none was chosen, so one is added. It takes the line's id if that
    // is free, and the next transfer of the same item then finds it. A deleted item, or one whose
    // unit doesn't fit, still holds that id, so another is drawn. Cost is carried over from a
    // deleted item whose unit fits; otherwise it is 0.
    const auto isTaken = [&](const QString &id) { return recordWith<InventoryItem>(tx, by.restaurantId, id).has_value(); };
    const InventoryItem fresh{.id = item ? ShortIds::createUnused(isTaken) : line.itemId, .name = line.name, .unit = line.unit, .cost = measure ? priceFor(*measure, item->cost) : 0};
    takeOperation(tx, by, "stock", {{"id", newId()}, {"at", by.now}, {"op", "item"}, {"item", jsonText(fresh.id)}, {"data", fresh.toData()}});
    return {fresh.id};
}

Transfer needStatus(Transfer transfer, TransferStatus status)
{
    if (transfer.status != status)
        throw ApiException(409, "too-late", transfer.label() + " is " + transferStatusLabel(transfer.status).toLower() + " already.");
    return transfer;
}

// transferWith finds a transfer for both outlets, so the steps that belong to one of them need
// this check as well.
void needSide(const Sender &by, const QString &outletId)
{
    if (by.restaurantId != outletId)
        throw ApiException(403, "not-allowed", "Only the other outlet can do this.");
}

}

TransferPage transfersOf(Tx &tx, const QString &restaurantId, bool incoming, std::optional<qint64> before)
{
    TransferPage page;
    const char *sql = incoming ? "SELECT data FROM transfers WHERE destination = ? AND changed_at < ? ORDER BY changed_at DESC LIMIT ?"
                               : "SELECT data FROM transfers WHERE source = ? AND changed_at < ? ORDER BY changed_at DESC LIMIT ?";
    // Asks for one more than a page holds: 21 rows mean that there are more, and 20 are returned.
    // `before` is itself left out, so the last changedAt of a page leads to the next one.
    tx.each(sql, [&page](SQLite::Statement &row) { page.transfers << transferIn(row); }, restaurantId, before.value_or(std::numeric_limits<qint64>::max()), transfersInPage + 1);
    page.more = page.transfers.size() > transfersInPage;
    page.transfers = page.transfers.mid(0, transfersInPage);
    return page;
}

std::vector<Transfer> allTransfers(Tx &tx, const QString &restaurantId)
{
    std::vector<Transfer> all;
    tx.each("SELECT data FROM transfers WHERE source = ?1 OR destination = ?1", [&all](SQLite::Statement &row) { all.push_back(transferIn(row)); }, restaurantId);
    return all;
}

Transfer transferWith(Tx &tx, const QString &restaurantId, const QString &id)
{
    const auto transfer = stored(tx, id);
    if (!transfer || (transfer->source != restaurantId && transfer->destination != restaurantId))
        throw ApiException(404, "not-found", "This transfer is not one of this outlet's.");
    return *transfer;
}

Transfer addTransfer(Tx &tx, const Sender &by, const JsonObject &wish)
{
    const QString id = needText(wish, "id");
    if (id.isEmpty())                        // nobody could ask for it again
        throw ApiException(400, "invalid-input", "A transfer needs an id.");
    // The stored transfer is returned with the status it has by now, and no stock moves a second
    // time.
    if (stored(tx, id))
        return transferWith(tx, by.restaurantId, id);    // the answer to the first try got lost
    const auto to = maybeText(wish, "to");
    // With `to`, this outlet sends at once; without it, it asks the outlet in `from`. That also
    // decides below whether the amounts are stored as sent or as asked.
    const QString other = to ? *to : needText(wish, "from"), source = to ? by.restaurantId : other;
    const QString owner = ownerOf(tx, by.restaurantId);
    const QList<Outlet> outlets = outletsOf(tx, owner);
    if (other == by.restaurantId || std::ranges::find(outlets, other, &Outlet::id) == outlets.end())
        throw ApiException(403, "not-allowed", "Stock goes only between outlets of one owner.");
    Transfer transfer{.id = id, .source = source, .destination = to ? other : by.restaurantId, .number = nextNumber(tx, owner),
                      .status = TransferStatus::Requested, .createdAt = by.now, .note = noteIn(wish, "nt")};
    for (const Amount &amount : amountsIn(wish)) {
        const auto item = recordWith<InventoryItem>(tx, source, amount.itemId);
        // 0 is refused here, unlike in an answer or an arrival, where it stands for none of a line
        // that exists already.
        if (!item || item->deleted || amount.qty <= 0)
            throw ApiException(409, "no-item", "One of these items is no longer in stock there. Take it out and add it again.");
        // Name and unit are copied, so the amounts keep their meaning when the item is changed
        // later.
        TransferLine line{.itemId = item->id, .name = item->name, .unit = item->unit};
        (to ? line.sent : line.asked) = amount.qty;
        transfer.lines << line;
    }
    if (transfer.lines.isEmpty())
        throw ApiException(400, "nothing-sent", "Enter a quantity for at least one item.");
    if (to)
        return leave(tx, by, std::move(transfer), markupIn(wish));
    transfer.requested = stepBy(by);
    return store(tx, by, std::move(transfer));
}

Transfer sendTransfer(Tx &tx, const Sender &by, const QString &id, const JsonObject &answer)
{
    Transfer transfer = needStatus(transferWith(tx, by.restaurantId, id), TransferStatus::Requested);
    needSide(by, transfer.source);
    const QList<Amount> amounts = amountsIn(answer);
    // May be more or less than what was asked, or 0, but no line can go without an amount.
    for (TransferLine &line : transfer.lines)
        line.sent = amountOf(amounts, line).qty;
    return leave(tx, by, std::move(transfer), markupIn(answer));
}

Transfer receiveTransfer(Tx &tx, const Sender &by, const QString &id, const JsonObject &arrival)
{
    Transfer transfer = needStatus(transferWith(tx, by.restaurantId, id), TransferStatus::Sent);
    needSide(by, transfer.destination);
    const QList<Amount> amounts = amountsIn(arrival);
    JsonArray lines;
    for (TransferLine &line : transfer.lines) {
        const Amount &amount = amountOf(amounts, line);
        line.received = amount.qty;
        if (amount.qty == 0)
            continue;
        // shelfFor reads the choice, so it is set first. Afterwards the line keeps the item that
        // really took the stock, which may be a new one.
        line.target = amount.target;
        const Shelf shelf = shelfFor(tx, by, line);
        line.target = shelf.itemId;
        JsonArray moved{jsonText(shelf.itemId), round3(*line.received * shelf.measure)};
        // The price is for one of the line's unit: 5000 with a measure of 1000 makes 5 for one of
        // the item's. A price of 300 would come to 0, so no cost is passed on.
        if (const qint64 cost = shareOf(*line.price, 1, shelf.measure); cost > 0)            // else it keeps what it costs here
            moved.push_back(cost);
        lines.push_back(std::move(moved));
    }
    // What was sent but didn't arrive goes into neither outlet's stock; the line keeps both
    // numbers.
    move(tx, by, transfer, MoveType::TransferIn, std::move(lines));
    transfer.status = TransferStatus::Received;
    transfer.received = stepBy(by);
    transfer.arrivalNote = noteIn(arrival, "nt");
    return store(tx, by, std::move(transfer));
}

Transfer cancelTransfer(Tx &tx, const Sender &by, const QString &id, const JsonObject &why)
{
    // There is no needSide here: both outlets can cancel.
    Transfer transfer = transferWith(tx, by.restaurantId, id);
    if (transfer.status == TransferStatus::Sent) {
        // The stock goes back to the source even when the destination cancels, so the operation is
        // made for the source's outlet, with the name of the person who cancels.
        const Sender source{transfer.source, by.personName, by.now};         // whose item may have gone meanwhile, or has another unit
        JsonArray lines;
        for (const TransferLine &line : transfer.lines)
            if (*line.sent > 0) {
                // Lines get a target on arrival, so here they have none: shelfFor looks for the
                // item that they came from, and adds one if it can't take them.
                const Shelf shelf = shelfFor(tx, source, line);
                lines.push_back({jsonText(shelf.itemId), round3(*line.sent * shelf.measure)});
            }
        move(tx, source, transfer, MoveType::TransferIn, std::move(lines));
    } else {
        // Refuses transfers that are received or cancelled already, so a second cancel can't put
        // the stock back again.
        transfer = needStatus(std::move(transfer), TransferStatus::Requested);
    }
    transfer.status = TransferStatus::Cancelled;
    transfer.cancelled = stepBy(by);
    transfer.reason = noteIn(why, "reason");
    return store(tx, by, std::move(transfer));
}

}
