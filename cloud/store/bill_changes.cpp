/*
 * Takes what a till did to a bill, a save or a cancellation, and refuses it with an ApiException
 * when the stored bill rules it out. Both ways read the stored bill first, hand that version to
 * billIsReplaced while it is still the stored one, and then write through changeBill. What is
 * noted for the audit comes after the write. changeBill stands outside the checks: it stores what
 * it is given, counts the points and moves the bill to the end of the restaurant's sequence of
 * changes.
 */
#include "cloud/store/approvals.h"
#include "cloud/store/audit.h"
#include "cloud/store/bill_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/numbers.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/points.h"
#include "cloud/store/restaurants.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/tables/run_order.h"

namespace cloud {

namespace {

const QString kind = DocKind::bill;

// What others had added while the guests paid, the till has put on another bill.
bool isOnAnother(Tx &tx, const QString &restaurantId, const QList<BillLine> &gone, const std::optional<QString> &billId)
{
    // Without an id, or with one that the server has no bill for, nothing is on another bill. A
    // voided bill doesn't count either, and a single line that the other bill lacks makes the
    // answer no.
    const auto other = billId ? storedBill(tx, restaurantId, *billId) : std::nullopt;
    return other && other->status != BillStatus::Voided && linesBeyond(gone, other->lines).isEmpty();
}

// What the kitchen made for a table is named once that is closed without it.
QList<BillLine> neverCooked(Tx &tx, const QString &restaurantId, const Bill &bill, QList<BillLine> lines)
{
    // A bill without a table skips the boards altogether. Otherwise the printed bill's id ties an
    // order to this bill, and the lines of its kots that aren't on the bill yet are taken out of
    // the list, as the open order still has them.
    for (const auto &table : bill.tableId ? storedBoard(tx, restaurantId, DocKind::tableOrder) : JsonObject()) {
        const auto order = RunOrder::fromJson(table.value());
        if (order && order->printed && order->printed->billId == bill.id)
            for (const Kot &kot : order->kots)
                lines = kot.addedToBill ? lines : linesBeyond(lines, kot.lines);
    }
    return lines;
}

// Writes at most one note of the change itself, and one of discounts. An edit or an unexplained
// smaller total comes before a note of the dishes, so that one save isn't told twice.
void noteEdit(Tx &tx, const Colleague &sender, const std::optional<Bill> &before, const Bill &bill, const JsonObject &change)
{
    const qint64 at = needWhole(change, "at");
    // Only the last edit is compared: a save that repeats the edits already stored is no new edit.
    const bool isEdited = before && !bill.edits.isEmpty() && (before->edits.isEmpty() || bill.edits.last() != before->edits.last());
    // Dishes that guests may have paid by their printed bill, though it serves for others now.
    const QList<BillLine> off = before && !before->isSettled() ? linesBeyond(before->lines, bill.lines) : QList<BillLine>();
    const QList<BillLine> gone = isOnAnother(tx, sender.restaurant.id, off, textAt(change, "rest")) ? QList<BillLine>() : neverCooked(tx, sender.restaurant.id, bill, off);
    // isNamed: dishes left the bill, but another bill or the open order accounts for all of them.
    // isReplaced: some are gone and others came in their place. In both cases a smaller total
    // alone is not noted as an edit; replaced dishes are noted as table.items instead.
    const bool isNamed = !off.isEmpty() && gone.isEmpty(), isReplaced = !gone.isEmpty() && !linesBeyond(bill.lines, before->lines).isEmpty();
    const bool isSmaller = before && !before->isSettled() && !isNamed && !isReplaced && bill.total < before->total;
    if (isEdited || isSmaller)
        note(tx, sender, {.act = "bill.edit", .ref = bill.number, .at = at, .details = {{"from", before->total}, {"to", bill.total}}});
    else if (!gone.isEmpty())
        note(tx, sender, {.act = "table.items", .ref = bill.number, .at = at, .details = worthOf(gone)});
    // Compared with the stored discounts, so saving a bill again doesn't note the same ones twice.
    // On a new bill there is nothing to compare with, and any discount is noted.
    JsonArray given = discountsOf(bill.adjusts);
    if (!given.empty() && given != (before ? discountsOf(before->adjusts) : JsonArray()))
        note(tx, sender, {.act = "bill.discount", .ref = bill.number, .at = at, .details = {{"disc", std::move(given)}}});
}

// The checks come first and the writes after them. The order of the checks decides which answer a
// till gets, as a cancelled bill is refused before anything is said of payment or rights.
void put(Tx &tx, const Colleague &sender, const QString &id, const JsonObject &change)
{
    const JsonObject &sent = needObject(change, "data");
    const auto bill = Bill::fromData(id, sent, 0);
    if (!bill)
        throw ApiException(400, "invalid-input", "The server can't read this bill. Please update Tillora.");
    const JsonObject stored = billData(tx, sender.restaurant.id, id);
    const auto before = Bill::fromStored(id, stored, 0);
    if (before && before->status == BillStatus::Voided)
        throw ApiException(409, "cancelled", "Bill " + before->number + " was cancelled on another device.");
    if (before && before->isSettled() && !bill->isSettled())     // edited by a till that has not heard of the payment
        throw ApiException(409, "settled", "Bill " + before->number + " was paid on another device.");
    // What must stay the same on a paid bill: its total, the money that came in and whose bill it
    // is. A bill without a customer compares by the id of an empty BillCustomer.
    const auto money = [](const Bill &one) { return std::tuple(one.total, one.moneyIn(), one.customer.value_or(BillCustomer()).id); };
    const bool isEdited = before && !bill->edits.isEmpty() && (before->edits.isEmpty() || bill->edits.last() != before->edits.last());
    if (isEdited && !sender.restaurant.canEditBills())
        throw ApiException(403, "not-allowed", "You do not have permission to edit a saved bill.");
    // A paid bill isn't paid otherwise by saving it again. What the gateway has stays with it, unless somebody edits the bill who knows of that.
    const bool isUnaware = before && !before->onlinePayments.isEmpty() && bill->onlinePayments.isEmpty();
    // A paid bill of 500 may be saved again unedited as long as these three are the same. With
    // another total, payment or customer it is refused, and even an edit is when it leaves out the
    // online payments that the server has.
    if (before && before->isSettled() && (isUnaware || !isEdited) && money(*before) != money(*bill))
        throw ApiException(409, "settled", "Bill " + before->number + " was paid on another device. Money that came twice is not in the books: give it back.");
    if (bill->status == BillStatus::Voided)  // cancelling needs its right or an approval, and is noted
        throw ApiException(400, "invalid-input", "A bill is not cancelled by saving it.");
    if (before) {
        // Needs the bill as it was, so it runs before changeBill. Money is given back only by an
        // edit after which the bill is still settled.
        billIsReplaced(tx, sender.restaurant.id, *before, isEdited && bill->isSettled());
        editsAreReplaced(tx, sender.restaurant.id, *before, *bill);
    }
    JsonObject data = Bill::keepServerMembers(sent, stored);
    // Who made the bill is set from the sender on its first save only. The number of edits goes on
    // from the stored count, not from the till's list: after 2 stored edits this save is the
    // third, however many edits it brings.
    if (!before)
        data["by"] = sender.doer().toJson();
    else if (isEdited)
        data["ed"] = {before->editCount + 1, bill->edits.last().at, jsonText(sender.actor.id), jsonText(sender.actor.name)};
    changeBill(tx, sender.restaurant.id, id, data);
    noteEdit(tx, sender, before, *bill, change);
    numberIsUsed(tx, sender.restaurant.id, bill->seriesLetter, bill->seriesNo);
    for (const qint64 kotNo : bill->kotNos)
        kotIsUsed(tx, sender.restaurant.id, bill->businessDay, kotNo);
}

void cancel(Tx &tx, const Colleague &sender, const QString &id, const JsonObject &change)
{
    // Asked before the bill is read, so a repeated cancellation needs its right or approval, too.
    const auto approver = approverOf(tx, sender, change, "void", id, !sender.restaurant.canCancel());
    JsonObject data = billData(tx, sender.restaurant.id, id);
    if (data.empty())
        throw ApiException(404, "not-found", "The server does not know the bill that was cancelled.");
    // A second till may cancel the same bill. It gets no error, and the mark, the refund and the
    // note aren't made again.
    if (textAt(data, "s") == u"v")
        return;
    if (const auto before = Bill::fromStored(id, data, 0))
        billIsReplaced(tx, sender.restaurant.id, *before, true);
    // The mark has the time divided by 1000 without the rest, 5999 becoming 5, while the note
    // below keeps it whole. A reason is the fourth value, and is left out when none was given.
    JsonArray mark{needWhole(change, "at") / 1000, jsonText(sender.actor.id), jsonText(sender.actor.name)};
    if (const auto reason = textAt(change, "rs"))
        mark.push_back(jsonText(*reason));
    data["s"] = "v";
    data["vd"] = std::move(mark);
    changeBill(tx, sender.restaurant.id, id, data);
    // Comes after changeBill, when the bill is already stored as cancelled.
    refundOnlinePays(tx, sender.restaurant.id, id);
    const auto bill = Bill::fromStored(id, data, 0);
    JsonObject details{{"amt", bill ? bill->total : 0}};
    putText(details, "rs", textAt(change, "rs"));
    // A stored bill that can't be read is cancelled all the same; the note then has its id for a
    // number and 0 for the amount.
    note(tx, sender, {.act = "bill.void", .ref = bill ? bill->number : id, .at = needWhole(change, "at"), .details = std::move(details)}, approver);
}

}

void takeBillChange(Tx &tx, const Colleague &sender, const JsonObject &change)
{
    const QString id = needText(change, "doc"), op = needText(change, "op");
    if (op == u"put")
        put(tx, sender, id, change);
    else if (op == u"void")
        cancel(tx, sender, id, change);
    else
        throw ApiException(400, "invalid-input", "The server does not know this change of a bill. Please update Tillora.");
}

void changeBill(Tx &tx, const QString &restaurantId, const QString &billId, const JsonObject &data)
{
    const auto row = getDoc(tx, restaurantId, kind, billId);
    // Points are counted from the old and the new bill, so this comes before putDoc replaces the
    // old one. It gets the version that the bill is about to have: 1 for a new bill, 5 after
    // version 4.
    countPoints(tx, restaurantId, row ? Bill::fromStored(billId, parseJsonObject(row->data), 0) : std::nullopt, Bill::fromStored(billId, data, 0), row ? row->v + 1 : 1);
    putDoc(tx, restaurantId, kind, billId, writeJson(data, WholeNumbers::AsIntegers),
           {.v = row ? row->v + 1 : 1, .seq = nextSeq(tx, restaurantId), .day = wholeAt(data, "dy").value_or(0)});
}

}
