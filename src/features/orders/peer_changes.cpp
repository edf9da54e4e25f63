/*
 * Takes in order changes that other devices of the restaurant pass on, and keeps the stored bills
 * in step with them. A batch's answers from the server are worked off first: accepted changes are
 * marked, refused ones are taken back out. Then new changes go into the overlay, and those for
 * bills are laid over the stored bill through takeBill and changedBill. Once the server's own
 * bills are stored, layPeersOver puts the open changes over them again by the same path. A later
 * change that is still pending here wins over a peer's earlier one.
 */
#include "features/orders/peer_changes.h"
#include "core/db/docs.h"
#include "features/billing/bill_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/order_changes.h"
#include "features/orders/overtaken_bills.h"
#include "features/orders/server_docs.h"
#include <algorithm>

namespace {

// A bill is printed, paid, cancelled: it never goes back, whatever a device says that has not heard of it.
int stageOf(const JsonObject &bill)
{
    // changedBill compares these numbers, so a status that is added needs its place in this order.
    const BillStatus status = billStatusFromCode(textAt(bill, "s").value_or(QString()));
    return status == BillStatus::Voided ? 2 : status == BillStatus::Paid || status == BillStatus::Credit ? 1 : 0;
}

JsonObject changedBill(JsonObject bill, const JsonObject &change)
{
    // A put replaces the whole bill if its stage is the same or further on: an open bill (0) gives
    // way to a paid one (1), but a put of an open bill that reaches a paid one late leaves it as
    // it is. At equal stages the one laid last stands, so the order in which changes are laid
    // matters.
    if (const JsonObject *data = objectAt(change, "data"); data && textAt(change, "op") == u"put" && (bill.empty() || stageOf(bill) <= stageOf(*data))) {
        JsonObject changed = Bill::keepServerMembers(*data, bill);
        if (const Json *by = change.if_contains("lby"); by && !changed.contains("by"))
            changed["by"] = *by;             // until the server has written it
        return changed;
    }
    // A second void changes nothing, so the first one's time, person and reason stay.
    if (textAt(change, "op") == u"void" && !bill.empty() && stageOf(bill) < 2) {
        const JsonArray &by = elementsOf(change.if_contains("lby"));
        // The change has milliseconds, the mark seconds: 1700000000500 becomes 1700000000. The
        // time has to stay in front, where moveFirst looks for it when bills are retimed.
        JsonArray mark{wholeAt(change, "at").value_or(0) / 1000, jsonText(anyText(by.if_contains(0))), jsonText(anyText(by.if_contains(1)))};
        if (const Json *reason = change.if_contains("rs"))
            mark.push_back(*reason);
        bill["s"] = "v";
        bill["vd"] = std::move(mark);
    }
    return bill;
}

// What was changed here later holds until the server has both. Others go on with what was done here before.
void takeBill(Tx &tx, const QString &restaurantId, const JsonObject &change)
{
    const auto id = textAt(change, "doc");
    const auto own = id ? lastPendingChange(tx, restaurantId, *id) : std::nullopt;
    // With a change of 2000 pending here, a peer's of 2000 is passed over and one of 2001 is
    // taken. A missing time counts as 0.
    if (!id || (own && *own >= wholeAt(change, "at").value_or(0)))
        return;
    const JsonObject known = billData(tx, restaurantId, *id);
    if (comesToNothing(change, known))
        return;
    const JsonObject bill = changedBill(known, change);
    if (bill != known)
        storeBill(tx, restaurantId, *id, bill, 0);
}

// The owner reads of these, and who sends them is named.
bool isNoted(const Bill &before, const Bill &after)
{
    const auto isNewDiscount = [&before](const BillAdjust &adjust) { return adjust.source == AdjustSource::Discount && !before.adjusts.contains(adjust); };
    // A higher total alone isn't noted, so dishes can be added; one that falls from 500 to 450 is.
    return after.edits != before.edits || after.total < before.total || !linesBeyond(before.lines, after.lines).isEmpty() || std::ranges::any_of(after.adjusts, isNewDiscount);
}

// Tells whether another device may send this to the server in place of the one that made it. The
// kind must be a known one, as its entry is read straight away; takeOrderItems passes on kinds
// that peers hear of.
bool mayBeSentByOthers(Tx &tx, const QString &restaurantId, const JsonObject &change)
{
    const auto kind = textAt(change, "k"), op = textAt(change, "op");
    if (const Peers peers = documentKind(kind)->peers; peers != Peers::MaySendSome)
        return peers == Peers::MaySend;
    if (kind == DocKind::tableOrder)
        return op != u"rm" && op != u"cancel";
    if (kind == DocKind::heldCart)           // the owner reads who had dishes made that nobody pays for
        return !change.contains("kh");
    if (kind == DocKind::dayOpening)         // it tells who did it, if somebody is signed in there
        return !Actor::fromJson(change.if_contains("lby")).value_or(Actor()).id.isEmpty();
    if (op != u"put")
        return false;
    const QString id = textAt(change, "doc").value_or(QString());
    // This has to run ahead of takeBill. Afterwards the stored bill would hold the change already,
    // and there would be no difference left to note.
    const auto before = storedBill(tx, restaurantId, id), after = Bill::fromData(id, groupAt(change, "data"), 0);
    return before ? after && !before->isSettled() && !isNoted(*before, *after) : after && after->edits.isEmpty();
}

// The server won't take these, nor will their device send them again: they were never there.
void forgetRefused(Tx &tx, const QString &restaurantId, const QStringList &ids)
{
    const LanOverlay overlay = ordersOverlay();
    for (const LanItem &item : overlay.items(tx, restaurantId, DocKind::bill)) {
        const auto id = textAt(item.data, "doc");
        const auto bill = ids.contains(item.id) && id ? getDoc(tx, restaurantId, DocKind::bill, *id) : std::nullopt;
        // Bills with a sequence other than 0 are the server's, and stay as they are.
        if (!bill || bill->seq != 0)
            continue;
        // The bill is built up from nothing with the changes still pending here, so that what the
        // refused one did to it falls away.
        JsonObject own;
        // The quoted id is searched for as text and may stand elsewhere in a change, so the parsed
        // kind and document are compared as well.
        for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {"order"}, writeJson(jsonText(*id))))
            if (const JsonObject change = parseJsonObject(row.data); textAt(change, "k") == DocKind::bill && textAt(change, "doc") == id)
                own = changedBill(std::move(own), change);
        if (!own.empty()) {
            storeBill(tx, restaurantId, *id, own, 0);
        } else if (bill->v == 0 && !lastPendingChange(tx, restaurantId, *id)) {      // else it is looked for as a lost one, however old it is
            deleteDoc(tx, restaurantId, DocKind::bill, *id);
            setOrdersSeq(tx, restaurantId, 0);   // if the server has it, it brings it back
        }
    }
    overlay.markOk(tx, restaurantId, ids);
    overlay.drop(tx, restaurantId, ids);
}

}

std::optional<LanItem> orderItem(const OutboxRow &change, const QString &device)
{
    JsonObject data = parseJsonObject(change.data);
    return peersHearOf(textAt(data, "k")) ? std::optional(LanItem{.id = change.id, .dev = device, .data = std::move(data)}) : std::nullopt;
}

void takeOrderItems(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items)
{
    for (const LanItem &item : items) {
        const auto [taken, refused, serverTime] = answersIn(item);
        ordersOverlay().markOk(tx, restaurantId, taken, serverTime);
        if (!refused.isEmpty())
            forgetRefused(tx, restaurantId, refused);
    }
    const LanOverlay overlay = ordersOverlay();
    overlay.fetched(tx, restaurantId, overlay.lastFetched(tx, restaurantId));    // their change may have come after what the server made of it
    std::vector<LanItem> ours;
    std::ranges::copy_if(items, std::back_inserter(ours), [](const LanItem &item) { return peersHearOf(textAt(item.data, "k")); });
    for (const LanItem &item : ordersOverlay().add(tx, restaurantId, ours)) {
        if (!mayBeSentByOthers(tx, restaurantId, item.data))
            ordersOverlay().notThere(tx, restaurantId, {item.id}, LanOverlay::notByOthers);
        // A change that others may not send is still laid over the bill here.
        if (textAt(item.data, "k") == DocKind::bill)
            takeBill(tx, restaurantId, item.data);
    }
}

void forgetUnwanted(Tx &tx, const QString &restaurantId, qint64 heardBy)
{
    QStringList ids;
    // An item seen exactly at heardBy stays. The ids are gathered first, because forgetRefused
    // drops items from the table that is being read.
    tx.each("SELECT id FROM lan_items WHERE restaurant_id = ? AND store = 'ovl' AND until = ? AND seen < ?", [&ids](SQLite::Statement &row) { ids << textIn(row.getColumn(0)); },
            restaurantId, LanOverlay::unwanted, heardBy);
    if (!ids.isEmpty())
        forgetRefused(tx, restaurantId, ids);
}

void layPeersOver(Tx &tx, const QString &restaurantId)
{
    // Read in full before the first is laid, since takeBill writes to the docs that the query
    // joins. They come by time: of two puts on an open bill at 1000 and 2000, the later one's data
    // remains.
    std::vector<JsonObject> changes;
    tx.each("SELECT change.data FROM lan_items AS change JOIN docs USING (restaurant_id, doc_id) WHERE restaurant_id = ? AND change.store = 'ovl'"
            " AND change.kind = 'order' AND change.ok IS NULL AND change.asked IS NOT NULL AND docs.kind = 'order' AND docs.seq > 0 ORDER BY change.at, change.rowid",
            [&changes](SQLite::Statement &row) { changes.push_back(parseJsonObject(utf8In(row.getColumn(0)))); }, restaurantId);
    for (const JsonObject &change : changes)
        takeBill(tx, restaurantId, change);
}
