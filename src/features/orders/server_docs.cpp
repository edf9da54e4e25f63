/*
 * Writes the server's bills and boards into the local documents, both from replies that were asked
 * for and from pushes, and keeps for each restaurant the number up to which it has followed the
 * server. For a reply, docsWithKept comes first and its result goes into storeDocsReply with the
 * same `since`. Both ways end in storeServerDocs, which decides for each document whether it is
 * stored, passed over or left out. A push moves the number on only if it joins what is here
 * without a gap.
 */
#include "features/orders/server_docs.h"
#include "core/db/docs.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "features/orders/bill_documents.h"
#include "features/orders/number_issuing.h"
#include "features/orders/order_changes.h"
#include <algorithm>

namespace {

constexpr qint64 clockIsOffBy = 1000;    // milliseconds at most, as the server's time comes with answers that take a while

QString seqKey(const QString &restaurantId) { return "orders.seq." + restaurantId; }
QString keptKey(const QString &restaurantId) { return "orders.kept." + restaurantId; }

// Only a higher number counts as newer: a document with the same number is stored again, and one
// that isn't here is never newer.
bool isNewerHere(Tx &tx, const QString &restaurantId, const QString &kind, const QString &id, qint64 seq)
{
    bool isNewer = false;
    tx.each("SELECT 1 FROM docs WHERE restaurant_id = ? AND kind = ? AND doc_id = ? AND seq > ?", [&](SQLite::Statement &) { isNewer = true; },
            restaurantId, kind, id, seq);
    return isNewer;
}

void storeBoardDoc(Tx &tx, const QString &restaurantId, const QString &kind, const QString &id, const JsonObject &entry, qint64 seq)
{
    const Json *data = entry.if_contains("data");
    // For a board, no data or null means that the document is gone. A bill never comes here, so it
    // isn't deleted this way.
    if (data && !data->is_null())
        putDoc(tx, restaurantId, kind, id, writeJson(*data, WholeNumbers::AsIntegers), {.seq = seq});
    else
        deleteDoc(tx, restaurantId, kind, id);
}

}

qint64 ordersSeq(Tx &tx, const QString &restaurantId)
{
    // No value reads as 0, too. isOrdersKnown tells the two apart, as a stored 0 is still a value.
    return getValue(tx, seqKey(restaurantId)).value_or(QString()).toLongLong();
}

bool isOrdersKnown(Tx &tx, const QString &restaurantId)
{
    return getValue(tx, seqKey(restaurantId)).has_value();
}

std::string ordersSeqTopic(const QString &restaurantId)
{
    return keyValueTopic(seqKey(restaurantId));
}

void setOrdersSeq(Tx &tx, const QString &restaurantId, qint64 seq)
{
    setValue(tx, seqKey(restaurantId), QString::number(seq));
}

JsonArray storeServerDocs(Tx &tx, const QString &restaurantId, const Json *docs)
{
    JsonArray leftOut;
    const JsonArray &entries = elementsOf(docs);
    std::vector<NumberedBill> bills;
    const QSet<QString> changedHere = entries.empty() ? QSet<QString>() : billsWithPendingChanges(tx, restaurantId);
    for (const Json &value : entries) {
        const JsonObject &entry = membersOf(&value);
        const QString kind = textAt(entry, "k").value_or(QString());
        const auto id = textAt(entry, "id");
        const qint64 seq = wholeAt(entry, "seq").value_or(0);
        const bool isBill = kind == DocKind::bill;
        // This stands before the checks below, so that billsAreThere also hears of numbered bills
        // that are left out or are older than those here.
        if (const auto bill = isBill ? NumberedBill::in(groupAt(entry, "data")) : std::nullopt)
            bills.push_back(*bill);
        // Such an entry isn't in what is given back either, so it doesn't make a push incomplete.
        if (!id || (isBill ? !objectAt(entry, "data") : !documentKind(kind)))
            continue;
        // The whole entry is kept with its `seq`, so that it can be compared again when the change
        // here is through.
        if (isBill && changedHere.contains(*id))
            leftOut.push_back(value);
        else if (isNewerHere(tx, restaurantId, kind, *id, seq))
            continue;
        else if (isBill)
            storeBill(tx, restaurantId, *id, groupAt(entry, "data"), seq, wholeAt(entry, "v"));
        else
            storeBoardDoc(tx, restaurantId, kind, *id, entry, seq);
    }
    billsAreThere(tx, restaurantId, bills);
    return leftOut;
}

Json docsWithKept(Tx &tx, const QString &restaurantId, const JsonObject &reply, qint64 since)
{
    const JsonArray &docs = elementsOf(memberOf(reply, "docs"));
    // An answer to 0 brings everything, so the bills kept from before aren't needed.
    const auto kept = since == 0 ? std::nullopt : getValue(tx, keptKey(restaurantId));
    JsonArray all;
    if (const auto bills = kept ? parseJson(kept->toStdString()) : std::nullopt) {
        // With A and B kept and B in the reply, the result is A and then the reply's B. The kind
        // is compared too, as a document of another kind may have the same id.
        const auto hasComeAnew = [&docs](const Json &bill) {
            return std::ranges::any_of(docs, [&bill](const Json &doc) { return textAt(membersOf(&doc), "k") == DocKind::bill && textAt(membersOf(&doc), "id") == textAt(membersOf(&bill), "id"); });
        };
        std::ranges::remove_copy_if(elementsOf(&*bills), std::back_inserter(all), hasComeAnew);
    }
    all.insert(all.end(), docs.begin(), docs.end());
    return all;
}

void storeDocsReply(Tx &tx, const QString &restaurantId, const JsonObject &reply, const Json &docs, qint64 since)
{
    // What a full answer doesn't name is gone. These kinds have to be emptied before the new
    // documents are stored, else the new ones would go as well.
    if (since == 0) {
        for (const DocumentKind &kind : documentKinds) {
            if (kind.endsUnlisted && tx.run("DELETE FROM docs WHERE restaurant_id = ? AND kind = ?", restaurantId, QString(kind.code)) > 0)
                tx.touch(docsTopic(restaurantId, kind.code));
        }
    }
    const JsonArray leftOut = storeServerDocs(tx, restaurantId, &docs);
    // This replaces the earlier list. `docs` therefore has to contain the kept bills already, or
    // those that still wait would be lost.
    setValue(tx, keptKey(restaurantId), leftOut.empty() ? std::nullopt : std::optional(QString::fromStdString(writeJson(leftOut, WholeNumbers::AsIntegers))));
    // A push may have come while the reply was on its way: with 50 stored, a reply that says 48
    // leaves 50. Only a full answer may set a lower number.
    if (const auto seq = wholeAt(reply, "seq"); seq && (since == 0 || *seq > ordersSeq(tx, restaurantId)))
        setOrdersSeq(tx, restaurantId, *seq);
}

bool storePush(Tx &tx, const QString &restaurantId, const JsonObject &push)
{
    // This is asked before anything is stored, so a push refused here leaves nothing behind.
    for (const QLatin1String kind : {DocKind::tableOrder, DocKind::heldCart, DocKind::points}) {
        const auto isOfKind = [kind](const Json &doc) { return textAt(membersOf(&doc), "k") == kind; };
        if (std::ranges::any_of(elementsOf(memberOf(push, "docs")), isOfKind) && !pendingOrderChanges(tx, restaurantId, kind).empty())
            return false;
    }
    const bool isWhole = storeServerDocs(tx, restaurantId, memberOf(push, "docs")).empty();
    const auto from = wholeAt(push, "from"), seq = wholeAt(push, "seq");
    const qint64 stored = ordersSeq(tx, restaurantId);
    // The documents are stored by now even if this gives false; only the number stays, so the next
    // exchange starts from the old one. With 40 stored, a push from 40 to 42 moves it to 42, and
    // one from 41 leaves it at 40.
    if (!isWhole || !from || !seq || (*from != 0 && *from != stored))
        return false;
    if (*from != 0 || *seq > stored)
        setOrdersSeq(tx, restaurantId, *seq);
    // What other devices say later that the server has had by now is here already. Else guests come back to a table that they have left.
    ordersOverlay().fetched(tx, restaurantId, stampNow(tx) + clockIsOffBy);
    return true;
}
