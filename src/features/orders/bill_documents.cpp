/*
 * Reads saved bills, and writes them together with the change that reports them to the server.
 * putBill and voidBill read the stored document first, queue the change with what they saw there,
 * and then pass the new document to storeBill, all in the caller's transaction. storeBill also
 * notes the token and kitchen numbers that the bill uses. The providers watch the bill documents
 * and run the same reading code again.
 */
#include "features/orders/bill_documents.h"
#include "core/db/app_database.h"
#include "core/db/docs.h"
#include "core/db/server_clock.h"
#include "features/orders/known_bills.h"
#include "features/orders/number_issuing.h"
#include <algorithm>

JsonObject billData(Tx &tx, const QString &restaurantId, const QString &billId)
{
    // No document gives an empty object, which putBill and voidBill take to mean that the bill
    // isn't stored yet.
    const auto row = getDoc(tx, restaurantId, DocKind::bill, billId);
    return row ? parseJsonObject(row->data) : JsonObject();
}

std::optional<Bill> storedBill(Tx &tx, const QString &restaurantId, const QString &billId)
{
    const auto row = getDoc(tx, restaurantId, DocKind::bill, billId);
    return row ? Bill::fromStored(billId, parseJsonObject(row->data), row->seq) : std::nullopt;
}

QList<Bill> billsOfDay(Tx &tx, const QString &restaurantId, qint64 day)
{
    // A KnownBills for this one call; billsOfDayProvider keeps a shared one across its readings.
    const BillList bills = KnownBills().in([&](const auto &use) { eachDocOfDay(tx, restaurantId, day, use); });
    return {bills.begin(), bills.end()};
}

void eachBillOfDay(Tx &tx, const QString &restaurantId, qint64 day, const std::function<void(const Bill &)> &use)
{
    // One reader serves all documents of the day. The bill lives only for the call of use, which
    // must copy what it wants to keep.
    JsonReader reader;
    eachDocOfDay(tx, restaurantId, day, [&](const DocView &doc) {
        if (const auto bill = Bill::fromStored(doc.id(), reader.readObject(doc.data), doc.seq))
            use(*bill);
    });
}

std::shared_ptr<Live<std::optional<Bill>>> billProvider(Providers &providers, const QString &restaurantId, const QString &billId)
{
    const auto query = [=](Tx &tx) { return storedBill(tx, restaurantId, billId); };
    return providers.get<AppDatabase>()->watch({docsTopic(restaurantId, DocKind::bill)}, query);
}

std::shared_ptr<Live<BillList>> billsOfDayProvider(Providers &providers, const QString &restaurantId, qint64 day)
{
    // Captured by value, as the query runs again after this function has returned.
    const auto query = [=, known = providers.get<KnownBills>()](Tx &tx) {
        return known->in([&](const auto &use) { eachDocOfDay(tx, restaurantId, day, use); });
    };
    const auto watch = [&] { return providers.get<AppDatabase>()->watch({docsTopic(restaurantId, DocKind::bill)}, query); };
    // Restaurant and day are both in the key, so that two days don't share one list.
    return providers.liveWhileUsed<BillList>("bills/" + restaurantId + '/' + QString::number(day), watch);
}

JsonObject asSeen(const JsonObject &bill)
{
    JsonObject seen;
    // A member that the bill lacks stays absent rather than becoming null.
    for (const char *key : {"f", "s", "i", "st"})
        if (const Json *value = bill.if_contains(key))
            seen[key] = *value;
    return seen;
}

QString putBill(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    JsonObject data = bill.toData();
    // Has to be read before storeBill replaces the document, since both "was" and the kept server
    // members come from it.
    const JsonObject stored = billData(tx, restaurantId, bill.id);
    OrderChange put{.kind = DocKind::bill, .op = QStringLiteral("put"), .docId = bill.id, .details = {{"data", data}}};
    // When "eh" is new or differs from the stored one, "was" holds the stored "ed", or an empty
    // list without one. Otherwise it holds what asSeen picks. A bill that wasn't stored gets no
    // "was".
    if (const Json *edits = data.if_contains("eh"); edits && !stored.empty() && (!stored.contains("eh") || *edits != stored.at("eh")))
        put.details["was"] = stored.contains("ed") ? stored.at("ed") : Json(JsonArray());   // others may edit it meanwhile
    else if (!stored.empty())
        put.details["was"] = asSeen(stored);
    if (bill.billedBy)
        put.details["lby"] = bill.billedBy->toJson();        // for other devices: the server knows
    const QString change = queueOrderChange(tx, restaurantId, std::move(put));
    // Done after queueing: the change has its own copy of the data, so the members added from here
    // on stay on this device.
    data = Bill::keepServerMembers(std::move(data), stored);
    if (bill.billedBy && !data.contains("by"))
        data["by"] = bill.billedBy->toJson();        // until the server has written it
    storeBill(tx, restaurantId, bill.id, data, 0);
    return change;
}

QString voidBill(Tx &tx, const QString &restaurantId, const Bill &bill, const Cancellation &cancellation)
{
    // One stamp serves both the change and the mark below, where it is divided by 1000:
    // 1700000000999 becomes 1700000000.
    const qint64 at = stampNow(tx);
    const QString reason = cancellation.reason.trimmed();
    JsonObject details{{"lby", cancellation.by.toJson()}};
    if (!reason.isEmpty())
        details["rs"] = jsonText(reason.left(120));
    putText(details, "apv", cancellation.approval);
    JsonObject data = billData(tx, restaurantId, bill.id);
    if (!data.empty())
        details["was"] = asSeen(data);
    const OrderChange cancel{.kind = DocKind::bill, .op = QStringLiteral("void"), .docId = bill.id, .details = std::move(details), .at = at};
    const QString change = queueOrderChange(tx, restaurantId, cancel);

    // A bill that isn't stored here is marked on the data it was passed with. This comes after the
    // check for "was", which must tell only of a stored document.
    if (data.empty())
        data = bill.toData();
    JsonArray mark{at / 1000, jsonText(cancellation.by.id), jsonText(cancellation.by.name)};
    if (!reason.isEmpty())
        mark.push_back(jsonText(reason));
    data["s"] = "v";
    data["vd"] = std::move(mark);
    storeBill(tx, restaurantId, bill.id, data, 0);
    return change;
}

void storeBill(Tx &tx, const QString &restaurantId, const QString &billId, JsonObject data, qint64 seq, std::optional<qint64> v)
{
    // A seq of 0 comes with the writes of this device, in putBill and voidBill. The earlier bill
    // must be read before putDoc overwrites it.
    if (const auto before = seq == 0 ? storedBill(tx, restaurantId, billId) : std::nullopt; before && before->counted)
        data["lk"] = before->counted->toJson();  // until the server has heard of this
    // A bill without a day is filed under day 0.
    const qint64 day = wholeAt(data, "dy").value_or(0);
    putDoc(tx, restaurantId, DocKind::bill, billId, writeJson(data, WholeNumbers::AsIntegers), {.v = v, .seq = seq, .day = day});
    if (data.contains("tk"))
        tokenIsTaken(tx, restaurantId, data);
    // Only the highest number is reported: [3, 5] reports 5, and a bill without numbers reports
    // nothing.
    qint64 kotNo = 0;
    for (const Json &number : elementsOf(data.if_contains("k")))
        kotNo = std::max(kotNo, wholeOf(number).value_or(0));
    if (kotNo > 0)
        kotIsTaken(tx, restaurantId, day, kotNo);
}
