/*
 * Takes one change from a till: drops it if its id is known, checks the rights, settles in whose
 * name it counts, and hands it to the function for its kind. Kinds without one of their own go
 * through takeBoardChange, which reads the stored document, lets changed() make the next one,
 * stores it if it differs, and then sees to kitchen times, points history and the log. A change's
 * id is noted last, after all else went well. Refusals are thrown as ApiException, mostly with a
 * code and a message for the person at the till.
 */
#include "cloud/store/order_changes.h"
#include "cloud/store/approvals.h"
#include "cloud/store/audit.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/drawer.h"
#include "cloud/store/history.h"
#include "cloud/store/people.h"
#include "cloud/store/points.h"
#include "cloud/store/restaurants.h"
#include "cloud/store/rights.h"
#include "cloud/store/sites.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/orders/boards.h"
#include "features/orders/day_closes.h"
#include "features/purchases/purchase.h"
#include <QDate>

namespace cloud {

namespace {

// The ids of changes already taken. The row is nothing but its key, so it is kept in the key's own
// index.
const Tables tables("CREATE TABLE IF NOT EXISTS order_changes (restaurant_id TEXT NOT NULL, id TEXT NOT NULL, PRIMARY KEY (restaurant_id, id)) WITHOUT ROWID;");

// Adds "pts", which may be negative, to the balance "p" and counts the adjustment in "n". Missing
// members count as 0.
void adjustPoints(JsonObject &loyalty, const JsonObject &change)
{
    const qint64 points = wholeAt(loyalty, "p").value_or(0), more = needWhole(change, "pts");
    // Only taking points away can be refused: with 30 points, -50 fails and -30 leaves 0.
    if (more < 0 && points + more < 0)
        throw ApiException(409, "too-few-points", QStringLiteral("The customer has only %1 points.").arg(points));
    loyalty["p"] = points + more;
    loyalty["n"] = wholeAt(loyalty, "n").value_or(0) + 1;
}

// A purchase that has come or was cancelled stays so, whatever a device says that has not heard of it. What has come after all counts
// more than that somebody had cancelled it.
void needNoWayBack(const Purchase &stored, const Purchase &next)
{
    // Once there is a time of receipt, only the very same one is accepted. A cancelled purchase
    // may come back in a single case: it had not been received when it was cancelled, and the
    // change says that it has come.
    const bool isCancelled = stored.status == PurchaseStatus::Cancelled;
    if (stored.receivedAt && next.receivedAt != stored.receivedAt)
        throw ApiException(409, "received", "This order was received on another device.");
    if (isCancelled && next.status != PurchaseStatus::Cancelled && (stored.receivedAt || !next.receivedAt))
        throw ApiException(409, "cancelled", stored.receivedAt ? "This bill was cancelled on another device." : "This order was cancelled on another device.");
}

// Two devices may pay, correct or send back one bill, neither knowing of the other.
JsonObject changedPurchase(const Colleague &sender, const JsonObject &before, const JsonObject &change)
{
    const QString key = needText(change, "doc");
    const Purchase stored = Purchase::fromData(key, before), sent = Purchase::fromData(key, needObject(change, "data"));
    needNoWayBack(stored, sent);
    // "was" is the purchase as the device knew it before its change. There is nothing to compare
    // with if the device sent none or nothing is stored yet.
    const JsonObject *was = objectAt(change, "was");
    const auto seen = was && !before.empty() ? std::optional(Purchase::fromData(key, *was)) : std::nullopt;
    // Only a change of where it was paid from is refused; other corrections still go through
    // although the payment was cancelled meanwhile.
    if (seen && seen->unpaidAgain != stored.unpaidAgain && seen->paidFrom != sent.paidFrom)
        throw ApiException(409, "unpaid-again", "The payment of this bill was cancelled on another device. Please look at it again.");
    if (seen && seen->paidFrom != sent.paidFrom && stored.paidAgainst > seen->paidAgainst)       // or it would be paid twice
        throw ApiException(409, "paid", "This bill was paid on another device. Please look at it again.");
    // With "was", only what the device itself changed is put onto the stored purchase, so that
    // others' changes survive. Without it, what was sent replaces the whole.
    const Purchase next = seen ? withChanges(stored, *seen, sent) : sent;
    // Checked on the merged purchase, not on the sent one: returns that are fine on each device
    // may be too many together. With 5 bought, 6 returned is refused; sameQuantity leaves room for
    // rounding.
    for (const PurchaseLine &line : next.lines)
        if (line.returned > line.qty + sameQuantity)
            throw ApiException(409, "returned", line.name + " of this bill was sent back on another device.");
    // "by" comes from the sender as the account knows them, whatever the device wrote there.
    JsonObject data = next.toData();
    data["by"] = sender.actor.toJson();
    return data;
}

// What the change makes of the document; null: it is gone.
Json changed(Tx &tx, const Colleague &sender, const JsonObject &stored, const JsonObject &change)
{
    const QString kind = needText(change, "k"), op = needText(change, "op");
    JsonObject document = stored;
    if (kind == DocKind::floorPlan && op == u"patch")
        return patchedFloor(std::move(document), needObject(change, "patch"));
    if (kind == DocKind::guestCall && op == u"clear")
        return nullptr;
    if (kind == DocKind::points) {           // whatever the change calls itself: points aren't overwritten
        adjustPoints(document, change);
        return document;
    }
    if (kind == DocKind::dayClose && op == u"close") {
        JsonObject close = change;
        close["at"] = std::min(needWhole(change, "at"), tx.clock().milliseconds());       // a till's clock may run ahead: others close that day again
        // If applyClose doesn't take the close, "by" goes on naming who closed the day before.
        if (applyClose(document, close))
            document["by"] = sender.actor.toJson();
        return document;
    }
    // What was counted stays as it was written: else cash could go missing, and nobody would see it.
    if (kind == DocKind::dayClose || (kind == DocKind::dayOpening && !stored.empty()) || (kind == DocKind::shift && op != u"put"))
        throw ApiException(403, "not-allowed", "What was counted can’t be changed afterwards.");
    const auto id = jsonText(needText(change, "doc"));
    if (kind == DocKind::purchase && op == u"put")
        return changedPurchase(sender, stored, change);
    // applyBoardChange works on whole boards, so it gets one with just this document. If the
    // document is missing from it afterwards, the change has removed it, and null is returned.
    Board board;
    if (!stored.empty())
        board[id] = stored;
    applyBoardChange(board, change);
    if (kind == DocKind::rating && change.contains("nt") && board.contains(id))
        board[id].as_object()["sb"] = jsonText(sender.actor.name);
    // A shift that has ended can still be put again, but its counted figures are written back from
    // the stored one.
    if (kind == DocKind::shift && stored.contains("end") && board.contains(id))
        for (const char *counted : {"b", "op", "end", "cnt", "exp"})
            if (const Json *told = stored.if_contains(counted))
                board[id].as_object()[counted] = *told;
    // Only a first opening gets this far, since one that is stored was refused above. It names the
    // person whose device had no internet, if there is one, not who passed it on.
    if (kind == DocKind::dayOpening && board.contains(id))
        board[id].as_object()["by"] = sender.doer().toJson();
    return board.contains(id) ? board[id] : Json();
}

// The dishes that a table's guests have paid and still wait for. Their till may not have heard how far the kitchen is.
void takeStages(Tx &tx, const QString &restaurantId, JsonObject &dishes)
{
    for (const auto &table : storedBoard(tx, restaurantId, DocKind::tableOrder)) {
        const JsonObject &order = membersOf(&table.value());
        // "o" tells which order the paid dishes came from; other tables are left alone.
        if (wholeAt(order, "o") != wholeAt(dishes, "o"))
            continue;
        // Stages are merged dish by dish, and the table's win: {a: 1} with {a: 2, b: 1} from the
        // table gives {a: 2, b: 1}. Dishes that only the till names keep their stage.
        JsonObject stages = groupAt(dishes, "ks");
        for (const auto &stage : groupAt(order, "ks"))
            stages[stage.key()] = stage.value();
        dishes["ks"] = std::move(stages);
    }
}

void takeBoardChange(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString kind = needText(change, "k"), id = needText(change, "doc");
    const auto row = getDoc(tx, sender.restaurant.id, kind, id);
    const JsonObject stored = row ? parseJsonObject(row->data) : JsonObject();
    Json document = changed(tx, sender, stored, change);
    // Only when the dishes are first stored. Later changes build on stages that are here already.
    if (kind == DocKind::kitchenStatus && stored.empty() && membersOf(&document).contains("o"))
        takeStages(tx, sender.restaurant.id, document.get_object());
    // An empty stored document counts as none, so removing what isn't there compares null with
    // null and writes nothing.
    if (document != (stored.empty() ? Json() : Json(stored)))
        storeBoardDoc(tx, sender.restaurant.id, kind, id, document);
    // Done even if the document stayed the same. Changes carry milliseconds, followKitchen wants
    // seconds.
    if (kind == DocKind::kitchenStatus)
        followKitchen(tx, sender.restaurant.id, id, needWhole(change, "at") / 1000);
    if (kind == DocKind::points) {
        // The history entry takes the id of the change and keeps the sign of the points.
        JsonObject entry{{"id", change.at("id")}, {"t", "adj"}, {"p", needWhole(change, "pts")}, {"at", needWhole(change, "at")}, {"by", sender.actor.toJson()}};
        putText(entry, "nt", textAt(change, "nt"));
        addEntry(tx, sender.restaurant.id, entry, {pointsHistory(id)});
    }
    if (kind == DocKind::heldCart && change.contains("kh"))
        note(tx, sender, {.act = "table.items", .ref = "Counter", .at = needWhole(change, "at"), .details = worthOf(BillLine::readableIn(change.if_contains("kh")))},
             approverOf(tx, sender, change, "kot", id, false));
    if (kind == DocKind::dayClose && needText(change, "op") == u"close") {
        const JsonObject &close = groupAt(change, "data"), &cash = groupAt(close, "cash");
        JsonObject details;
        for (const char *key : {"n", "net"})
            if (const Json *value = close.if_contains(key))
                details[key] = *value;
        // Below zero when cash is missing: 4800 counted where 5000 was expected gives -200. It is
        // left out unless both figures are there.
        if (const auto counted = wholeAt(cash, "cnt"), expected = wholeAt(cash, "exp"); counted && expected)
            details["diff"] = *counted - *expected;
        // How far the day's opening cash is from what was left in the drawer before: 1000 against
        // 1200 gives -200.
        if (const auto left = leftInDrawer(tx, sender.restaurant, id))
            details["op"] = wholeAt(cash, "op").value_or(0) - *left;
        note(tx, sender, {.act = "day.close", .ref = QDate::fromString(id, "yyyyMMdd").toString("dd/MM/yyyy"), .at = needWhole(change, "at"), .details = std::move(details)});
    }
}

using Take = void (*)(Tx &, const Colleague &, const JsonObject &);
const std::map<QString, Take> takers{                        // of those that aren't boards like the others
    {DocKind::bill, takeBillChange}, {DocKind::tableOrder, takeTableChange}, {DocKind::delivery, takeDeliveryChange}, {DocKind::guestOrder, takeGuestOrder},
    {DocKind::webOrder, takeWebOrder},
};

}

// As whose change it is taken that a device sends for another, which had no internet. Nobody lends their rights: it needs those of both. What
// somebody did before theirs were taken away still counts. Cooks and riders are taken for themselves: the account asks who was at the door.
static Colleague takenAs(Tx &tx, const Colleague &sender, const QString &kind, const JsonObject &change)
{
    // The kind must be a known one, which takeOrderChange has made sure of. "login" is heeded only
    // for kinds that devices may send for each other.
    const Peers peers = documentKind(kind)->peers;
    const auto login = peers == Peers::MaySend || peers == Peers::MaySendSome ? textAt(change, "login") : std::nullopt;
    if (!login || *login == sender.actor.id)
        return sender;
    auto theirs = restaurantOf(tx, *login, sender.restaurant.id);
    // Someone who has left, or can't bill now, is judged by what they were allowed at the time of
    // the change.
    if (!theirs || !theirs->canBill())
        theirs = restaurantThen(tx, *login, sender.restaurant.id, needWhole(change, "at"));
    needRightFor(theirs.value_or(Restaurant()), kind, change);
    // The change stays the sender's unless the other person can't bill and the sender can. Only
    // then does it count as the other's own, with the session of the device that sent it.
    if (!theirs || theirs->canBill() || !sender.restaurant.canBill())
        return sender;
    return {.restaurant = *theirs, .actor = {*login, personById(tx, *login).fullName.value_or(QString())}, .session = sender.session};
}

bool isOrderChangeKnown(Tx &tx, const QString &restaurantId, const QString &changeId)
{
    return firstRow(tx, "SELECT 1 FROM order_changes WHERE restaurant_id = ? AND id = ?", [](SQLite::Statement &) { return true; }, restaurantId, changeId).has_value();
}

void takeOrderChange(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString id = needText(change, "id");
    // Comes before the rights are checked, so a till that repeats a change gets no error even if
    // its rights have ended since.
    if (isOrderChangeKnown(tx, sender.restaurant.id, id))
        return;
    const QString kind = needText(change, "k");
    if (!documentKind(kind))
        throw ApiException(400, "invalid-input", "The server does not know this kind of change. Please update Tillora.");
    needRightFor(sender.restaurant, kind, change);
    Colleague colleague = takenAs(tx, sender, kind, change);
    // "lby" only adds a name for doer() and gives no rights. It is ignored unless that person
    // belonged to the restaurant at the time.
    if (const auto named = Actor::fromJson(change.if_contains("lby")); named && named->id != colleague.actor.id && restaurantThen(tx, named->id, sender.restaurant.id, needWhole(change, "at")))
        colleague.sentFor = Actor{named->id, personById(tx, named->id).fullName.value_or(QString())};
    const auto taker = takers.find(kind);
    (taker == takers.end() ? takeBoardChange : taker->second)(tx, colleague, change);
    // Noted only once the change was taken: after a refusal the id is still unknown, and the till
    // may send it again.
    tx.run("INSERT INTO order_changes (restaurant_id, id) VALUES (?, ?)", sender.restaurant.id, id);
}

}
