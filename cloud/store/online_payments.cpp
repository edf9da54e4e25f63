/*
 * Follows a guest's payment from its start to the books, as one JSON document per payment in
 * online_pays. Its "st" goes from "created" to "paid" or "failed" and, once held against the bill,
 * to "applied" or "extra", where "extra" means that money has to go back. Settling a bill also
 * frees its table, stores dishes still to be cooked and books a sale, all through the caller's
 * transaction. When a bill changes later, its payments are judged anew by what the bill still
 * keeps for each account.
 */
#include "cloud/store/online_payments.h"
#include "cloud/store/bill_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/outlets.h"
#include "cloud/store/restaurants.h"
#include "core/ids.h"
#include "core/money/money.h"
#include "features/billing/pay_links.h"
#include "features/data/money_models.h"
#include "features/delivery/delivery.h"
#include "features/kitchen/kitchen_status.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/selling/table_bills.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include <QUuid>

namespace cloud {

namespace {

// The "at" column repeats the document's own "at", in seconds, so that the list can be sorted and
// cut by the index without reading JSON.
const Tables tables("CREATE TABLE IF NOT EXISTS gateways (restaurant_id TEXT PRIMARY KEY, data TEXT NOT NULL);"
                    "CREATE TABLE IF NOT EXISTS online_pays (restaurant_id TEXT NOT NULL, id TEXT NOT NULL, at INTEGER NOT NULL, data TEXT NOT NULL,"
                    " PRIMARY KEY (restaurant_id, id));"
                    "CREATE INDEX IF NOT EXISTS online_pays_at ON online_pays (restaurant_id, at);");

JsonObject readData(SQLite::Statement &row) { return parseJsonObject(utf8In(row.getColumn(0))); }

// Adds a payment or replaces its document. On a conflict only data is written and the "at" column
// stays, so a payment's "at" must not be changed later: confirmOnlinePay puts its time in "paidAt"
// instead.
void store(Tx &tx, const QString &restaurantId, const JsonObject &payment)
{
    tx.run("INSERT INTO online_pays (restaurant_id, id, at, data) VALUES (?1, ?2, ?3, ?4) ON CONFLICT DO UPDATE SET data = ?4",
           restaurantId, needText(payment, "id"), needWhole(payment, "at"), writeJson(payment));
}

// Gives nothing for an unknown id. Confirming, failing and applying call value() on it and so
// throw then, while refundOnlinePays passes over such a payment.
std::optional<JsonObject> paymentWith(Tx &tx, const QString &restaurantId, const QString &id)
{
    return firstRow(tx, "SELECT data FROM online_pays WHERE restaurant_id = ? AND id = ?", readData, restaurantId, id);
}

// They may have moved since it was printed.
SeatedBills placesNow(Tx &tx, const QString &restaurantId)
{
    const Board floor = storedBoard(tx, restaurantId, DocKind::floorPlan);
    return placesOfBills(tablesIn(storedBoard(tx, restaurantId, DocKind::tableOrder), tx, restaurantId), Floor::fromJson(groupAt(floor, "floor")));
}

// Guests who had their bill at the table have paid it, and leave. What they ordered since stays there, and what was saved for later: nobody
// was asked whether they still want it.
void freeTable(Tx &tx, const Colleague &sender, const Bill &bill)
{
    // Reads the boards anew at each call, because the changes made below alter them.
    const auto tablesNow = [&] { return tablesIn(storedBoard(tx, sender.restaurant.id, DocKind::tableOrder), tx, sender.restaurant.id); };
    const auto table = tableWaitingFor(tablesNow(), bill.id);
    if (!table)
        return;
    // Each step is taken as a table change like those that tills send, with the time in
    // milliseconds.
    const auto change = [&](JsonObject operation) {
        operation["doc"] = jsonText(table->id);
        operation["at"] = tx.clock().milliseconds();
        takeTableChange(tx, sender, operation);
    };
    change(closingAfter(bill, table->order));
    // Has to be read after the closing: what is still to cook comes from comparing the order as it
    // was with what the table has left.
    const TableStates left = tablesNow();
    if (const JsonObject dishes = stillToCook(table->order, orderAt(table->id, left), bill); !dishes.empty())
        storeBoardDoc(tx, sender.restaurant.id, DocKind::kitchenStatus, bill.id, dishes);
    // A table that is still there has kept an order, so nothing needs to be put back.
    if (left.contains(table->id))
        return;
    // The table went with its order, so what was saved for later is put back from the order as
    // read before the closing, one hold for each.
    for (const HeldItems &saved : table->order.held) {
        JsonObject hold{{"op", "hold"}, {"hid", jsonText(saved.hid)}, {"items", jsonList(saved.lines)}};
        putText(hold, "nt", saved.note);
        change(std::move(hold));
    }
}

}

// True for an unpaid bill with something due, unless it has a delivery on which money was noted.
// With 500 due and 200 already taken at the door it is false; a bill without a delivery document
// passes that test.
bool waitsForAll(Tx &tx, const QString &restaurantId, const Bill &bill)
{
    const auto row = getDoc(tx, restaurantId, DocKind::delivery, bill.id);
    const auto delivery = row ? Delivery::fromJson(bill.id, parseJsonObject(row->data)) : std::nullopt;
    return bill.status == BillStatus::Unpaid && billDue(bill) > 0 && (!delivery || delivery->paidSoFar().isEmpty());
}

std::optional<JsonObject> gatewayOf(Tx &tx, const QString &restaurantId)
{
    return firstRow(tx, "SELECT data FROM gateways WHERE restaurant_id = ?", readData, restaurantId);
}

void saveGateway(Tx &tx, const QString &restaurantId, const std::optional<JsonObject> &gateway)
{
    // Deleting first covers both cases: a new gateway takes the old one's place, and without one
    // no row remains.
    tx.run("DELETE FROM gateways WHERE restaurant_id = ?", restaurantId);
    if (gateway)
        tx.run("INSERT INTO gateways (restaurant_id, data) VALUES (?, ?)", restaurantId, writeJson(*gateway));
}

JsonArray onlinePays(Tx &tx, const QString &restaurantId, std::optional<qint64> beforeSeconds, int most)
{
    JsonArray payments;
    // The id decides between payments of the same second, so that the order is the same at each
    // call. Without a limit in time the greatest number stands in for it.
    tx.each("SELECT data FROM online_pays WHERE restaurant_id = ? AND at < ? ORDER BY at DESC, id DESC LIMIT ?",
            [&payments](SQLite::Statement &row) { payments.push_back(readData(row)); },
            restaurantId, beforeSeconds.value_or(std::numeric_limits<qint64>::max()), most);
    return payments;
}

QList<Bill> billsToPay(Tx &tx, const QString &restaurantId)
{
    QList<Bill> bills;
    for (const DocRow &row : unpostedBills(tx, restaurantId))
        if (const auto bill = Bill::fromStored(row.docId, parseJsonObject(row.data), row.seq); bill && waitsForAll(tx, restaurantId, *bill))
            bills << *bill;
    return bills;
}

QString beginOnlinePay(Tx &tx, const QString &restaurantId, const JsonObject &gateway, const Bill &bill, const QString &source)
{
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    // The amount due is fixed here, and applyOnlinePay compares it with the bill later. Account,
    // provider and mode are copied too, so that a gateway changed meanwhile doesn't alter where
    // this payment belongs.
    store(tx, restaurantId, {{"id", jsonText(id)}, {"at", tx.clock().seconds()}, {"bill", jsonText(bill.id)}, {"billNo", jsonText(bill.number)}, {"amount", billDue(bill)},
                             {"acc", gateway.at("acc")}, {"pv", gateway.at("pv")}, {"mode", gateway.at("mode")}, {"st", "created"}, {"src", jsonText(source)}});
    return id;
}

void confirmOnlinePay(Tx &tx, const QString &restaurantId, const QString &paymentId, const QString &method)
{
    JsonObject paid = paymentWith(tx, restaurantId, paymentId).value();
    paid["st"] = "paid";
    paid["paidAt"] = tx.clock().seconds();
    paid["gwPay"] = jsonText("pay_" + ShortIds::create(14));
    paid["method"] = jsonText(method);
    store(tx, restaurantId, paid);
}

void failOnlinePay(Tx &tx, const QString &restaurantId, const QString &paymentId, const QString &why)
{
    JsonObject failed = paymentWith(tx, restaurantId, paymentId).value();
    failed["st"] = "failed";
    failed["note"] = jsonText(why);
    store(tx, restaurantId, failed);
}

void applyOnlinePay(Tx &tx, const Restaurant &restaurant, const QString &paymentId)
{
    JsonObject paid = paymentWith(tx, restaurant.id, paymentId).value();
    const QString billId = needText(paid, "bill"), account = needText(paid, "acc"), provider = needText(paid, "pv");
    const qint64 amount = needWhole(paid, "amount");
    const auto bill = storedBill(tx, restaurant.id, billId);
    // The bill may have changed while the guest was paying. If 500 was due at the start and the
    // bill now comes to 450, the payment becomes "extra", and neither the bill nor the books are
    // touched.
    if (!bill || !waitsForAll(tx, restaurant.id, *bill) || billDue(*bill) != amount) {
        paid["st"] = "extra";
        paid["note"] = !bill || bill->status == BillStatus::Voided ? "the bill was cancelled" : bill->status == BillStatus::Unpaid ? "the bill has another total now" : "the bill was paid already";
        return store(tx, restaurant.id, paid);
    }
    const Payment taken{.account = account, .amount = amount};
    // The stored document is altered member by member, so what isn't named here stays as it was.
    JsonObject data = billData(tx, restaurant.id, billId);
    data["s"] = jsonText(billStatusCode(BillStatus::Paid));
    data["x"] = tx.clock().seconds();
    data["p"] = jsonList(Payments{taken});
    // Where the guests sit has to be found before freeTable closes the order that ties the bill to
    // its table.
    const Bill seated = atItsTable(*bill, placesNow(tx, restaurant.id));
    putText(data, "tb", seated.tableLabel);
    putText(data, "tid", seated.tableId);
    data.stable_erase("tp");                 // guests pay what the bill comes to, and no tip that was noted on it
    // Added to the earlier ones, for refundOnlinePays goes by this list.
    data["ol"] = jsonList(bill->onlinePayments + QList{OnlinePayment{.id = paymentId, .amount = amount, .provider = provider, .account = account}});
    changeBill(tx, restaurant.id, billId, data);
    // The gateway acts as the sender: it has a name for the log, but no person's id and no
    // session.
    freeTable(tx, {.restaurant = restaurant, .actor = {{}, gatewayName(provider)}, .session = {}}, *bill);
    billWasChanged(tx, restaurant.id, billId, {});       // a till that hasn't heard of it may take the money, too
    // The entry of money carries the payment's own id and points to the bill by "ref".
    takeOperation(tx, {restaurant.id, gatewayName(provider), tx.clock().milliseconds()}, "money",
                  {{"id", jsonText(paymentId)}, {"op", "txn"}, {"t", jsonText(txnTypeCode(TxnType::Sale))}, {"at", tx.clock().milliseconds()},
                   {"l", {taken.toJson()}}, {"ref", jsonText(billId)}, {"nt", jsonText("Bill " + bill->number)}});
    paid["st"] = "applied";
    store(tx, restaurant.id, paid);
}

// Shares out what the bill still keeps among its online payments, in the order in which they were
// added. It does nothing for a bill that has none.
void refundOnlinePays(Tx &tx, const QString &restaurantId, const QString &billId)
{
    const auto bill = storedBill(tx, restaurantId, billId);
    if (!bill || bill->onlinePayments.isEmpty())
        return;
    std::map<QString, qint64> kept = keptOf(tx, restaurantId, *bill);
    const QString symbol = currencySymbol(restaurantOf(tx, ownerOf(tx, restaurantId), restaurantId)->currencyCode());
    for (const OnlinePayment &online : bill->onlinePayments) {
        // A reference, so that payments to one account use up the same sum. An account that the
        // bill keeps nothing on starts at 0, and all of its payments are due back.
        qint64 &left = kept[online.account];
        // If an account keeps 500 and got payments of 300 and 400, the first stays whole and
        // leaves 200; of the second 200 stay and 200 are due. A sum below zero counts as nothing
        // kept.
        const qint64 stays = std::clamp(left, 0LL, online.amount), due = online.amount - stays;
        left -= stays;
        auto paid = paymentWith(tx, restaurantId, online.id);
        // Its share has been taken off already, so the payments after it come out the same.
        if (!paid)
            continue;
        (*paid)["st"] = due > 0 ? "extra" : "applied";
        // Both are worked out afresh each time. Without this, a payment that is covered again
        // would still show an old sum and reason.
        paid->stable_erase("due");
        paid->stable_erase("note");
        if (due > 0) {                       // all that ever has to go back: nobody says here what the gateway has refunded already
            const char *why = bill->status == BillStatus::Voided ? "the bill was cancelled" : "the bill was changed";
            (*paid)["due"] = due;
            (*paid)["note"] = jsonText(stays > 0 ? QLatin1String(why) + ", and " + formatPaise(due, symbol) + " of it is due back in all" : QString::fromLatin1(why));
        }
        store(tx, restaurantId, *paid);
    }
}

}
