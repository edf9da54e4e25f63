/*
 * Builds boards from stored documents of one kind with the pending changes laid over them. The
 * readers differ in what they start from: the whole kind, the documents from some time on, or a
 * single one. They then run the changes through applyBoardChange, which alone decides what each
 * operation does. Stored documents must be on the board first, since marks and merges build on
 * what is shown.
 */
#include "features/orders/boards.h"
#include "features/orders/rider.h"
#include "features/orders/shared_carts.h"
#include <algorithm>

namespace {

// What is printed stays so, whatever a device says that has not heard of it.
JsonObject withoutReprint(JsonObject job, const JsonObject &shown)
{
    // Only a shown "d" against a job that says otherwise needs mending. The job's other members
    // are taken as they come.
    if (textAt(shown, "s") != u"d" || textAt(job, "s") == u"d")
        return job;
    for (const char *key : {"s", "pd", "pn"}) {
        if (const Json *value = shown.if_contains(key))
            job[key] = *value;
    }
    return job;
}

// So does an order whose goods have come.
bool hasComeSince(const JsonObject &purchase, const JsonObject &shown)
{
    // A put without "rv" was made by a device that didn't know of it, and applyBoardChange then
    // drops that put whole.
    return shown.contains("rv") && !purchase.contains("rv");
}

}

Board storedBoard(Tx &tx, const QString &restaurantId, const QString &kind)
{
    Board board;
    const auto add = [&](const DocView &doc) {
        if (JsonObject data = parseJsonObject(doc.data); !data.empty())
            board[doc.docId] = std::move(data);
    };
    eachDocOfKind(tx, restaurantId, kind, add);
    return board;
}

Board boardNow(Tx &tx, const QString &restaurantId, const QString &kind)
{
    Board board = storedBoard(tx, restaurantId, kind);
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, kind))
        applyBoardChange(board, pending.change);
    return board;
}

Board boardFrom(Tx &tx, const QString &restaurantId, const QString &kind, qint64 milliseconds)
{
    Board board;
    const auto add = [&board](const DocRow &row) {
        if (JsonObject data = parseJsonObject(row.data); !data.empty())
            board[jsonText(row.docId)] = std::move(data);
    };
    std::ranges::for_each(docsFrom(tx, restaurantId, kind, milliseconds), add);
    const std::vector<PendingOrderChange> changes = pendingOrderChanges(tx, restaurantId, kind);
    // A pending change may concern a document older than the time asked for. Without its stored
    // row a "mark" would be skipped and a merge would start from nothing, so these rows are added
    // before any change is applied.
    for (const PendingOrderChange &pending : changes)
        if (const auto row = getDoc(tx, restaurantId, kind, textAt(pending.change, "doc").value_or(QString())))
            add(*row);
    for (const PendingOrderChange &pending : changes)
        applyBoardChange(board, pending.change);
    return board;
}

JsonObject boardDocNow(Tx &tx, const QString &restaurantId, const QString &kind, const QString &id)
{
    Board board;
    if (const auto row = getDoc(tx, restaurantId, kind, id))
        board[jsonText(id)] = parseJsonObject(row->data);
    // The board holds just this one document, so that applyBoardChange serves here too. Changes to
    // others are passed over.
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, kind))
        if (textAt(pending.change, "doc") == id)
            applyBoardChange(board, pending.change);
    return groupAt(board, jsonText(id));
}

void applyBoardChange(Board &board, const JsonObject &change)
{
    const auto id = textAt(change, "doc"), op = textAt(change, "op");
    if (!id)
        return;
    const auto key = jsonText(*id);
    const JsonObject *data = objectAt(change, "data");
    const JsonObject *was = objectAt(change, "was");
    // With a "was", a held cart is merged whatever its "op" says: what is shown, what the device
    // started from and what it made of it. An empty result takes the cart off the board.
    if (was && textAt(change, "k") == DocKind::heldCart) {
        if (JsonObject cart = mergedCart(groupAt(board, key), *was, groupAt(change, "data")).cart; !cart.empty())
            board[key] = std::move(cart);
        else
            board.stable_erase(key);
    } else if (op == u"del") {
        // stable_erase keeps the order of the others. A plain erase would move the last document
        // into the gap.
        board.stable_erase(key);
    } else if (op == u"put" && data) {
        const auto kind = textAt(change, "k");
        const JsonObject &shown = groupAt(board, key);
        if (kind == DocKind::purchase && hasComeSince(*data, shown))
            return;
        // The right side is worked out first, into an object of its own. `shown` may point into
        // the board, and board[key] may move its elements when it inserts.
        board[key] = kind == DocKind::printJob ? withoutReprint(*data, shown) : kind == DocKind::riderDuty ? withHandovers(*data, shown)
                                             : kind == DocKind::kitchenStatus && was ? mergedStages(shown, *was, *data) : *data;
    } else if (op == u"mark" && board.contains(key)) {
        // A mark touches only "s" and "nt" of a document that is on the board. For any other id it
        // does nothing.
        JsonObject &marked = board[key].get_object();
        if (const Json *status = change.if_contains("s"))
            marked["s"] = *status;
        if (const auto note = textAt(change, "nt")) {
            // Without a "was", the note is taken as written on top of the one shown now.
            const QString before = textAt(marked, "nt").value_or(QString());
            marked["nt"] = jsonText(mergedNote(before, textAt(change, "was").value_or(before), *note));
        }
    }
}

std::shared_ptr<Live<Board>> boardProvider(Providers &providers, const QString &restaurantId, const QString &kind)
{
    const auto view = [kind](Tx &tx, const QString &restaurantId) { return boardNow(tx, restaurantId, kind); };
    return liveBoard(providers, restaurantId, kind, view);
}
