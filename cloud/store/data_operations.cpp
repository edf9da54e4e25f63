#include "cloud/store/data_operations.h"
#include "cloud/store/bill_books.h"
#include "cloud/store/changed_docs.h"
#include "cloud/store/history.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/data/operations.h"
#include "features/data/pending_txn.h"
#include "features/data/records.h"
#include "features/data/stock_move.h"
#include "features/menu/menu_patch.h"
#include "features/purchases/purchase.h"

namespace cloud {

namespace {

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
    return shareOf(cost, 1, qty);
}

QStringList takeStock(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const QStringList ids = itemIdsOf(operation);
    const bool isCount = textAt(operation, "op") == u"count";
    const auto costOfMade = costOfBatch(tx, sender, operation);
    JsonArray lines;
    for (const QString &id : ids) {
        const auto before = recordWith<InventoryItem>(tx, sender.restaurantId, id);
        auto item = applyStockOp(id, before, operation);
        if (!item)
            continue;
        if (costOfMade && id == ids.first())         // what was made comes first
            item->cost = *costOfMade;
        putRecord(tx, sender.restaurantId, *item);
        const double change = before ? round3(item->qty - before->qty) : 0;
        if (change == 0 && !(isCount && before))
            continue;
        JsonArray line{jsonText(id), change, item->cost, jsonText(item->name), jsonText(item->unit)};
        if (isCount)
            line.push_back(item->qty);
        lines.push_back(std::move(line));
    }
    if (!lines.empty()) {
        JsonObject entry = entryFor(sender, operation, typeOfMove(operation));
        entry["l"] = std::move(lines);
        addEntry(tx, sender.restaurantId, entry, named("inv", ids) + billOf(operation));
    }
    return named("inv", ids);
}

std::optional<MoneyTxn> entryToReverse(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    if (textAt(operation, "op") != u"rev")
        return std::nullopt;
    auto entry = entryWith(tx, sender.restaurantId, needText(operation, "txn"));
    const auto undone = entry ? MoneyTxn::fromJson(*entry) : std::nullopt;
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
    if (id && (!expense || expense->cancelled))
        throw ApiException(409, "cancelled", "This expense was cancelled on another device.");
    return expense;
}

QStringList docsOf(const JsonObject &operation)
{
    const auto expense = textAt(operation, textAt(operation, "op") == u"exp" ? "id" : "exp");
    return named("acc", accountIdsOf(operation)) + named("cus", customerIdsOf(operation)) + named("sup", supplierIdsOf(operation))
        + (expense ? named("exp", {*expense}) : QStringList());
}

void addToLedger(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const auto txn = pendingTxn(needText(operation, "id"), operation);
    if (!txn)
        return;
    JsonObject entry = entryFor(sender, operation, txnTypeCode(txn->type));
    entry["at"] = txn->at;
    entry["l"] = jsonList(txn->lines);
    putText(entry, "nt", txn->note);
    putText(entry, "c", txn->category);
    putText(entry, "cu", txn->customer);
    putText(entry, "sp", txn->supplierId);
    putText(entry, "ref", textAt(operation, "txn"));
    addEntry(tx, sender.restaurantId, entry, docsOf(operation) + billOf(operation));
}

// The purchase that an expense is the bill of.
std::optional<Purchase> purchaseOf(Tx &tx, const Sender &sender, const JsonObject &operation)
{
    const auto op = textAt(operation, "op"), expense = op == u"exp" ? textAt(operation, "id") : op == u"expe" || op == u"expx" ? textAt(operation, "exp") : std::nullopt;
    if (!expense)
        return std::nullopt;
    const auto read = [](SQLite::Statement &row) { return Purchase::fromData(textIn(row.getColumn(0)), parseJsonObject(utf8In(row.getColumn(1)))); };
    return firstRow(tx, "SELECT doc_id, data FROM docs WHERE restaurant_id = ? AND kind = 'po' AND instr(data, ?) > 0", read,
                    sender.restaurantId, "\"tx\":" + writeJson(jsonText(*expense)));
}

QStringList takeMoney(Tx &tx, const Sender &sender, JsonObject sent)
{
    // Somebody may change or cancel a purchase before the device that received it has told what is owed. Then that is what the purchase says by now.
    const auto purchase = purchaseOf(tx, sender, sent);
    const bool isNew = textAt(sent, "op") == u"exp";
    if (purchase && isNew)
        sent["a"] = purchase->total();
    if (purchase && !isNew && !expenseWith(tx, sender.restaurantId, *purchase->expenseId))
        return {};
    const auto type = txnTypeFromCode(textAt(sent, "t").value_or(QString()));
    if (textAt(sent, "op") == u"txn" && !type)
        throw ApiException(400, "invalid-input", "The server does not know this kind of entry. Please update Tillora.");
    if (!sender.mayGive && (type == TxnType::Sale || type == TxnType::Refund))
        needReasonOnBill(tx, sender.restaurantId, sent);
    const auto undone = entryToReverse(tx, sender, sent);
    const auto before = expenseToChange(tx, sender, sent);
    const JsonObject operation = withMoneyEffects(sent, before, undone);
    for (const MoneyLine &line : MoneyLine::listFrom(memberOf(operation, "fx")))
        if (std::max(line.paise, -line.paise) > largestProduct)      // a few of them would turn a balance round
            throw ApiException(400, "invalid-input", "This amount is larger than any restaurant’s money.");
    applyMoney(tx, sender.restaurantId, operation, sender.personName);
    addToLedger(tx, sender, operation);
    if (purchase && isNew && purchase->status == PurchaseStatus::Cancelled)
        takeMoney(tx, sender, {{"id", jsonText(*purchase->expenseId + ":x")}, {"at", sent.at("at")}, {"op", "expx"}, {"exp", jsonText(*purchase->expenseId)}});
    if (!before)
        return docsOf(operation);
    // The till may have changed the expense from an older version, and with it the balances of other accounts than these.
    return docsOf(operation) + docsBeside(tx, sender.restaurantId, "exp/" + before->id);
}

QStringList changedAtTill(const QString &kind, const JsonObject &operation)
{
    return kind == u"money" ? docsOf(withMoneyEffects(operation)) : named("inv", itemIdsOf(operation));
}

QStringList take(Tx &tx, const Sender &sender, const QString &kind, const JsonObject &operation)
{
    if (kind == u"menu")
        return takeMenu(tx, sender, operation);
    return kind == u"stock" ? takeStock(tx, sender, operation) : takeMoney(tx, sender, operation);
}

}

void takeOperation(Tx &tx, const Sender &sender, const QString &kind, JsonObject operation)
{
    const QString id = needText(operation, "id");
    operation["at"] = std::min(needWhole(operation, "at"), sender.now);   // a till's clock may run ahead
    const auto known = firstRow(tx, "SELECT docs FROM data_operations WHERE restaurant_id = ? AND id = ?",
                                [](SQLite::Statement &row) { return textIn(row.getColumn(0)); }, sender.restaurantId, id);
    const QStringList docs = known ? known->split('\n', Qt::SkipEmptyParts) + changedAtTill(kind, operation) : take(tx, sender, kind, operation);
    if (!known)
        tx.run("INSERT INTO data_operations (restaurant_id, id, docs) VALUES (?, ?, ?)", sender.restaurantId, id, docs.join('\n'));
    // Also those that a known one has changed: a till that missed our answer may count it twice until it gets them again. Two tills that
    // cancel one bill send one entry, but may have seen the bill with other money and another customer.
    for (const QString &doc : docs)
        markChanged(tx, sender.restaurantId, doc.section('/', 0, 0), doc.section('/', 1));
}

}
