/*
 * Books what tills tell of menu, stock and money, once for each operation id. takeOperation looks
 * the id up, lets take pass a new operation to the part for its kind, stores the names of the
 * documents concerned and marks these as changed, so that tills get them again. Stock is set
 * against counts made later, and what a bill gives back is first split by the times of its sales.
 * Money is completed from the purchase, expense or entry it belongs to before it is applied. The
 * history written here is read again by later operations, so the layout of its lines matters.
 */
#include "cloud/store/data_operations.h"
#include "cloud/store/bill_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/history.h"
#include "cloud/store/online_payments.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/rights.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/operations.h"
#include "features/data/pending_txn.h"
#include "features/data/records.h"
#include "features/data/stock_move.h"
#include "features/menu/menu_patch.h"
#include "features/purchases/purchase.h"
#include <map>
#include <ranges>

namespace cloud {

namespace {

// docs has the names joined by line breaks, such as "inv/rice" and "inv/oil". The key has the
// restaurant in it, so two restaurants may use the same id.
const Tables tables("CREATE TABLE IF NOT EXISTS data_operations (restaurant_id TEXT NOT NULL, id TEXT NOT NULL, docs TEXT NOT NULL,"
                    " PRIMARY KEY (restaurant_id, id));");

// Documents by kind and id, "acc/cash".
QStringList named(const char *kind, const QStringList &ids)
{
    QStringList docs;
    for (const QString &id : ids)
        docs << QLatin1String(kind) + '/' + id;
    return docs;
}

// A bill has a history, too: of what tills told of its money and stock.
QStringList billOf(const JsonObject &operation)
{
    const auto bill = textAt(operation, "ref");
    return bill ? named("order", {*bill}) : QStringList();
}

QStringList takeMenu(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const JsonObject &patch = needObject(operation, "patch");
    if (const auto problem = menuPatchProblem(patch))
        throw ApiException(400, "invalid-input", "Menu: " + *problem + '.');
    // The patch is checked as a whole before this, so a bad one changes nothing. The menu is then
    // read again and stored with the same data, only to raise its version.
    applyToMenu(tx, sender.restaurantId, patch);
    const DocRow menu = *getDoc(tx, sender.restaurantId, "menu", "menu");
    putDoc(tx, sender.restaurantId, "menu", "menu", menu.data, {.v = menu.v + 1});
    return {};   // its version tells that it changed
}

JsonObject entryFor(const Sender &sender, const JsonObject &operation, const QString &type)
{
    JsonObject entry{{"id", operation.at("id")}, {"t", jsonText(type)}, {"at", operation.at("at")}, {"by", {{"name", jsonText(sender.personName)}}}};
    for (const char *key : {"nt", "rs", "ref"})
        putText(entry, key, textAt(operation, key));
    return entry;
}

// A count or a production has a fixed type, whatever the till sends as "t".
QString typeOfMove(const JsonObject &operation)
{
    const auto name = textAt(operation, "op");
    if (name == u"count")
        return moveTypeCode(MoveType::Adjust);
    return name == u"prod" ? moveTypeCode(MoveType::Production) : textAt(operation, "t").value_or(QString());
}

// What was made is worth what went into it.
std::optional<qint64> costOfBatch(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const JsonArray &made = elementsOf(memberOf(operation, "out"));
    const double qty = made.size() > 1 ? numberOf(made[1]).value_or(0) : 0;
    if (textAt(operation, "op") != u"prod" || qty <= 0)
        return std::nullopt;
    qint64 cost = 0;
    for (const Json &line : elementsOf(memberOf(operation, "use"))) {
        const JsonArray &used = elementsOf(&line);
        const auto input = used.size() > 1 ? recordWith<InventoryItem>(tx, sender.restaurantId, textOf(used[0]).value_or(QString())) : std::nullopt;
        cost += input ? priceFor(numberOf(used[1]).value_or(0), input->cost) : 0;
    }
    const qint64 each = shareOf(cost, 1, qty);
    return each > 0 ? std::optional(each) : std::nullopt;        // nobody has said what went into it costs
}

// A count tells what was on the shelf at its time. What tills tell afterwards of the time before was on it already, and what they had
// told of the time after it is gone all the same. Gives by how much the item changed at `at`; `counted`: what was there then.
struct Shelf {
    // What the history says for the time of the operation, even when the quantity on hand doesn't
    // move.
    double change = 0;
    bool isCountedLater = false;             // nothing follows for now
};
// Goes through the later entries up to the first count of this item, adding up in `since` what
// moved before it. Relies on entriesAfter giving the earliest first. That count takes up the
// change, so the shelf stays as counted: 10 were there, the count found 9 and has -1. If a till
// now tells of -2 from before it, the count's line becomes +1, and 10 - 2 + 1 is 9 again.
Shelf onShelf(Tx &tx, const QString &restaurantId, const InventoryItem &before, double change, std::optional<double> counted, qint64 at)
{
    double since = 0;
    for (JsonObject &entry : entriesAfter(tx, restaurantId, "inv/" + before.id, at)) {
        for (Json &value : entry.at("l").as_array()) {
            JsonArray &line = value.as_array();
            if (textOf(line[0]) != before.id)
                continue;
            const double moved = *numberOf(line[1]);
            // Only takeStock's lines for a count have a sixth value, what was counted; the others
            // are plain moves.
            if (line.size() < 6) {
                since += moved;
                continue;
            }
            // The later count gives what the books had at `at`. It found 4 and moved -5, and -1
            // was moved in between: 4 + 5 + 1 = 10. If 6 were counted at `at`, the change is 6 -
            // 10 = -4, and the later count keeps -5 + 4 = -1.
            if (counted)
                change = round3(*counted - (*numberOf(line[5]) - moved - since));
            line[1] = round3(moved - change);
            addEntry(tx, restaurantId, entry, {});
            return {change, true};
        }
    }
    // No later count: moves since then still hold. If 6 were counted, 1 has left since and the
    // books say 9 now, the change is 6 - 1 - 9 = -4, which leaves 5. A plain move stays as told.
    return {counted ? round3(*counted + since - before.qty) : change};
}

// What a bill gives back stands where its food left the shelf, the last first: tills don't know when that was.
std::vector<JsonObject> whereItWasSold(Tx &tx, const QString &restaurantId, const JsonObject &operation)
{
    const auto bill = textAt(operation, "ref");
    if (!bill || textAt(operation, "t") != moveTypeCode(MoveType::Voided))
        return {operation};
    // Sales are negative in the history and so positive here. What was given back before stands at
    // the time of its sale and lowers it: 3 sold and 1 returned leave 2 to give back.
    std::map<qint64, QMap<QString, double>> sold;
    for (const Json &entry : entriesOf(tx, restaurantId, "order/" + *bill, {}, -1))
        for (const Json &value : elementsOf(memberOf(entry.as_object(), "l")))
            if (const JsonArray &line = value.as_array(); line.size() > 2)
                sold[needWhole(entry.as_object(), "at")][*textOf(line[0])] -= *numberOf(line[1]);

    std::map<qint64, JsonArray> back;
    for (const Json &value : elementsOf(memberOf(operation, "lines"))) {
        const JsonArray &line = elementsOf(&value);
        const QString item = line.empty() ? QString() : textOf(line[0]).value_or(QString());
        double left = line.size() > 1 ? numberOf(line[1]).value_or(0) : 0;
        // Of 2 sold at time 10 and 3 at time 20, giving back 4 puts 3 at 20 and 1 at 10. Giving
        // back 6 would leave 1 that no sale explains, which stands at the operation's own time.
        for (const auto &[at, use] : sold | std::views::reverse) {
            const double part = round3(std::min(left, use.value(item)));
            if (part <= 0)
                continue;
            back[at].push_back({jsonText(item), part});
            left = round3(left - part);
        }
        if (left > 0)
            back[needWhole(operation, "at")].push_back({jsonText(item), left});
    }
    std::vector<JsonObject> parts;
    for (auto &[at, lines] : back) {
        JsonObject &part = parts.emplace_back(operation);
        part["at"] = at;
        part["lines"] = std::move(lines);
        // Each part becomes an entry of its own and needs its own id. The earliest keeps the
        // operation's id, the next get ".2", ".3" and so on.
        if (parts.size() > 1)
            part["id"] = jsonText(needText(operation, "id") + '.' + QString::number(parts.size()));
    }
    return parts;
}

QStringList takeStock(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const QStringList ids = itemIdsOf(operation);
    const bool isCount = textAt(operation, "op") == u"count";
    // Worked out before the loop, while the inputs are as they were before this operation.
    const auto costOfMade = costOfBatch(tx, sender, operation);
    JsonArray lines;
    for (const QString &id : ids) {
        const auto before = recordWith<InventoryItem>(tx, sender.restaurantId, id);
        auto item = applyStockOp(id, before, operation);
        if (!item)
            continue;
        if (costOfMade && id == ids.first())         // what was made comes first
            item->cost = *costOfMade;
        // For a count this is the counted quantity, which the line must keep even when the shelf's
        // quantity ends up different.
        const double told = item->qty;
        double change = before ? round3(told - before->qty) : 0;
        // A count goes on even when it agrees with the books now, as something may have moved
        // after its time. An item that wasn't known before has nothing to compare with.
        if (before && (change != 0 || isCount)) {
            const Shelf shelf = onShelf(tx, sender.restaurantId, *before, change, isCount ? std::optional(told) : std::nullopt, needWhole(operation, "at"));
            change = shelf.change;
            // A later count has already seen this change, so the quantity on hand stays and only
            // the history is put right.
            item->qty = round3(before->qty + (shelf.isCountedLater ? 0 : change));
        }
        putRecord(tx, sender.restaurantId, *item);
        // A count that changes nothing is still written, as onShelf has to find it when an earlier
        // move is told afterwards.
        if (change == 0 && !(isCount && before))
            continue;
        JsonArray line{jsonText(id), change, item->cost, jsonText(item->name), jsonText(item->unit)};
        if (isCount)
            line.push_back(told);
        lines.push_back(std::move(line));
    }
    if (!lines.empty()) {
        JsonObject entry = entryFor(sender, operation, typeOfMove(operation));
        entry["l"] = std::move(lines);
        addEntry(tx, sender.restaurantId, entry, named("inv", ids) + billOf(operation));
    }
    // Every item named is given back, also those without a line: the till may have changed them by
    // its own figures.
    return named("inv", ids);
}

std::optional<MoneyTxn> entryToReverse(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    if (textAt(operation, "op") != u"rev")
        return std::nullopt;
    auto entry = entryWith(tx, sender.restaurantId, needText(operation, "txn"));
    const auto undone = entry ? MoneyTxn::fromJson(*entry) : std::nullopt;
    // Both an entry that can't be found and one that can't be reversed end here, before anything
    // is written. Then "rv" ties the entry to the operation that undoes it.
    if (!undone || !undone->canReverse())
        throw ApiException(409, "not-reversible", "This entry was reversed already, or can't be.");
    (*entry)["rv"] = operation.at("id");
    addEntry(tx, sender.restaurantId, *entry, {});
    return undone;
}

std::optional<Expense> expenseToChange(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const auto id = textAt(operation, "exp");
    const auto expense = id ? expenseWith(tx, sender.restaurantId, *id) : std::nullopt;
    // An operation that names no expense passes with nothing; one that names an expense must find
    // it, and not cancelled.
    if (id && (!expense || expense->cancelled))
        throw ApiException(409, "cancelled", "This expense was cancelled on another device.");
    return expense;
}

QStringList docsOf(const JsonObject &operation)
{
    // A new expense has the id of the operation that makes it, while other operations name theirs
    // in "exp".
    const auto expense = textAt(operation, textAt(operation, "op") == u"exp" ? "id" : "exp");
    return named("acc", accountIdsOf(operation)) + named("cus", customerIdsOf(operation)) + named("sup", supplierIdsOf(operation))
        + (expense ? named("exp", {*expense}) : QStringList());
}

void addToLedger(Tx &tx, const Sender &sender, const JsonObject &operation, const std::optional<Expense> &before)
{
    // Not every operation makes an entry; one without a pending transaction ends here. A reversal
    // takes its category from the expense as it was before.
    const auto txn = pendingTxn(needText(operation, "id"), operation);
    if (!txn)
        return;
    JsonObject entry = entryFor(sender, operation, txnTypeCode(txn->type));
    entry["at"] = txn->at;
    entry["l"] = jsonList(txn->lines);
    putText(entry, "nt", txn->note);
    putText(entry, "c", before && txn->type == TxnType::Reversal ? before->category : txn->category);
    putText(entry, "cu", txn->customer);
    putText(entry, "sp", txn->supplierId);
    putText(entry, "ref", textAt(operation, "txn"));
    addEntry(tx, sender.restaurantId, entry, docsOf(operation) + billOf(operation));
}

// What a purchase costs, and who or what paid it, is what its bill says by now: two devices may have corrected it.
JsonObject asOnItsBill(Tx &tx, const QString &restaurantId, JsonObject operation)
{
    // Only a correction of an expense is looked at, and only a purchase that was received
    // overrides the till's figures.
    const auto expense = textAt(operation, "op") == u"expe" ? textAt(operation, "exp") : std::nullopt;
    std::optional<Purchase> purchase;
    if (expense)
        eachDocOfKind(tx, restaurantId, DocKind::purchase, [&](const DocView &doc) {
            if (const Purchase one = Purchase::fromData(doc.id(), parseJsonObject(doc.data)); one.isCost(*expense))
                purchase = one;
        });
    if (purchase && purchase->isReceived()) {
        const bool isOwed = purchase->onSupplierDues();
        operation["a"] = purchase->total();
        operation["ac"] = jsonText(purchase->paidFrom.value_or(QString()));
        // Taken out first, so that a supplier named by the till doesn't stay when nothing is owed.
        operation.erase("sp");
        putText(operation, "sp", isOwed ? purchase->supplierId : std::nullopt);
    }
    return operation;
}

QStringList takeMoney(Tx &tx, const Sender &sender, const JsonObject &told)
{
    // Called twice, before and after applyMoney, so that followCustomer gets the customer as it
    // was and as it is.
    const auto customerNow = [&] { return textAt(told, "op") == u"cus" ? recordWith<Customer>(tx, sender.restaurantId, needText(told, "cus")) : std::nullopt; };
    const auto customer = customerNow();
    const JsonObject sent = asOnItsBill(tx, sender.restaurantId, told);
    const auto type = txnTypeFromCode(textAt(sent, "t").value_or(QString()));
    if (textAt(sent, "op") == u"txn" && !type)
        throw ApiException(400, "invalid-input", "The server does not know this kind of entry. Please update Tillora.");
    // Without the right to give money, a sale or refund must be explained by the bill, and without
    // the right to move it, so must an entry beside the bill. This throws before anything is
    // written.
    if ((!sender.mayGive && (type == TxnType::Sale || type == TxnType::Refund)) || (!sender.mayMove && isBesideBill(sent)))
        needReasonOnBill(tx, sender.restaurantId, sent);
    // Both are read before applyMoney, as the effects on the accounts are worked out from the old
    // expense and the undone entry.
    const auto undone = entryToReverse(tx, sender, sent);
    const auto before = expenseToChange(tx, sender, sent);
    const JsonObject operation = withMoneyEffects(sent, before, undone);
    // Each line is checked by its size without the sign, so a large amount out is refused like a
    // large amount in.
    for (const MoneyLine &line : MoneyLine::listFrom(memberOf(operation, "fx")))
        if (std::max(line.paise, -line.paise) > largestProduct)      // a few of them would turn a balance round
            throw ApiException(400, "invalid-input", "This amount is larger than any restaurant’s money.");
    applyMoney(tx, sender.restaurantId, operation, sender.personName);
    if (customer)
        followCustomer(tx, sender.restaurantId, *customer, *customerNow());
    addToLedger(tx, sender, operation, before);
    if (const auto bill = textAt(operation, "ref"))
        refundOnlinePays(tx, sender.restaurantId, *bill);
    if (!before)
        return docsOf(operation);
    // The till may have changed the expense from an older version, or to another one, and with it the balances of other accounts than these.
    return docsOf(operation) + docsOf(withMoneyEffects(told, before)) + docsBeside(tx, sender.restaurantId, "exp/" + before->id);
}

// For an operation taken already: the documents that this till's own copy of it touches, worked
// out without looking up the stored expense or entry.
QStringList changedAtTill(const QString &kind, const JsonObject &operation)
{
    return kind == u"money" ? docsOf(withMoneyEffects(operation)) : named("inv", itemIdsOf(operation));
}

// Any kind other than menu and money is taken as stock, so the caller has to rule out unknown
// kinds.
QStringList take(Tx &tx, const Sender &sender, const QString &kind, const JsonObject &operation)
{
    if (kind == u"menu")
        return takeMenu(tx, sender, operation);
    if (kind == u"money")
        return takeMoney(tx, sender, operation);
    QStringList docs;
    for (const JsonObject &part : whereItWasSold(tx, sender.restaurantId, operation))
        docs += takeStock(tx, sender, part);
    return docs;
}

}

static std::optional<QString> docsOfKnown(Tx &tx, const QString &restaurantId, const QString &id)
{
    return firstRow(tx, "SELECT docs FROM data_operations WHERE restaurant_id = ? AND id = ?", [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, restaurantId, id);
}

bool isOperationKnown(Tx &tx, const QString &restaurantId, const QString &id)
{
    // An operation that named no documents, such as one of the menu, is known with an empty text,
    // so what counts is whether there is a row.
    return docsOfKnown(tx, restaurantId, id).has_value();
}

void takeOperation(Tx &tx, const Sender &sender, const QString &kind, JsonObject operation)
{
    const QString id = needText(operation, "id");
    operation["at"] = std::min(needWhole(operation, "at"), sender.now);   // a till's clock may run ahead
    const auto known = docsOfKnown(tx, sender.restaurantId, id);
    // A known operation isn't applied again; only its documents are gathered. A new one is stored
    // after take has succeeded, so one refused with an exception doesn't reach the insert.
    const QStringList docs = known ? known->split('\n', Qt::SkipEmptyParts) + changedAtTill(kind, operation) : take(tx, sender, kind, operation);
    if (!known)
        tx.run("INSERT INTO data_operations (restaurant_id, id, docs) VALUES (?, ?, ?)", sender.restaurantId, id, docs.join('\n'));
    // Also those that a known one has changed: a till that missed our answer may count it twice until it gets them again. Two tills that
    // cancel one bill send one entry, but may have seen the bill with other money and another customer.
    for (const QString &doc : docs)
        markChanged(tx, sender.restaurantId, doc.section('/', 0, 0), doc.section('/', 1));
}

}
