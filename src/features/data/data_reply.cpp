/*
 * Brings this device's records in line with the server's reply to one exchange. Control runs
 * through storeReply: answered changes leave the queue, edits that still wait are made anew on the
 * records that the reply brings, and those records are stored with the operations laid over them
 * that the server doesn't have yet. Refusals come after that, since they reset sequence numbers
 * that the storing has just set. giveUp undoes a single queued change in the same way without any
 * reply. All of it works on the caller's transaction, and the queue is the state that the steps
 * share, so their order matters.
 */
#include "core/db/server_clock.h"
#include "features/data/customer.h"
#include "features/data/data_seqs.h"
#include "features/data/data_sync.h"
#include "features/data/operations.h"
#include "features/data/peer_data.h"
#include "features/data/records.h"
#include "features/data/refused_sales.h"
#include "features/menu/menu_patch.h"
#include <QSet>
#include <algorithm>
#include <map>

namespace {

// Operations that the server's records don't contain yet: other devices' first, then this one's.
std::vector<JsonObject> fromPeers(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const char *kind)
{
    std::vector<JsonObject> operations;
    for (const LanItem &item : overlay.items(tx, restaurantId, kind)) {
        operations.push_back(item.data);
        // The id is kept beside the data in the overlay, but storeRecords and storeMenu look for
        // it in the operation itself.
        operations.back()["id"] = jsonText(item.id);
    }
    return operations;
}

std::vector<JsonObject> notOnServer(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const char *kind)
{
    // Reads the queue as it is at this moment. A change that the server has answered must have
    // left it by then, or it would be applied a second time to a record that contains it.
    std::vector<JsonObject> operations = fromPeers(tx, overlay, restaurantId, kind);
    for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {kind}))
        operations.push_back(operationIn(row));
    return operations;
}

// The same by the record that they concern.
class PendingFor {
public:
    // Keeps pointers into the given vector, which must outlive this object and must not grow
    // meanwhile. An operation that concerns two records is entered under both, and the operations
    // of each record stay in their order.
    PendingFor(const std::vector<JsonObject> &operations, QStringList (*idsOf)(const JsonObject &))
    {
        for (const JsonObject &operation : operations)
            for (const QString &id : idsOf(operation))
                m_operations[id].append(&operation);
    }
    QList<const JsonObject *> operator[](const QString &id) const { return m_operations.value(id); }
    bool concerns(const QString &id) const { return m_operations.contains(id); }

private:
    QHash<QString, QList<const JsonObject *>> m_operations;
};

bool isTrue(const JsonObject &object, std::string_view key)
{
    // Only a JSON true counts. A missing key, a 1 or a text "true" gives false.
    const Json *value = memberOf(object, key);
    return value && *value == true;
}

template <class Record>
Record recordIn(const QString &id, const JsonObject &entry)
{
    return Record::fromRow(id, entry);
}

template <>
InventoryItem recordIn(const QString &id, const JsonObject &entry)
{
    // Stock entries have their fields in "data", with the quantity and the deletion mark beside
    // it. The mark is accepted as a flag or as true, and without "qty" the item has 0.
    const bool isDeleted = flagAt(entry, "del") || isTrue(entry, "del");
    return InventoryItem::fromData(id, groupAt(entry, "data"), isDeleted, numberAt(entry, "qty").value_or(0));
}

// What was made here, is unknown to the server and not on its way there: the server refused it.
template <class Record>
void removeRefused(Tx &tx, const QString &restaurantId, const QSet<QString> &known, const PendingFor &pending)
{
    QStringList refused;
    // A seq of 0 marks a record that the server hasn't numbered. The ids are gathered first and
    // deleted afterwards, so that the records don't change while they are walked through.
    eachDocOfKind(tx, restaurantId, RecordKind<Record>::name, [&](const DocView &doc) {
        const QString id = doc.id();
        if (doc.seq == 0 && !known.contains(id) && !pending.concerns(id))
            refused << id;
    });
    for (const QString &id : refused)
        deleteDoc(tx, restaurantId, RecordKind<Record>::name, id);
}

// Unless the records are to be brought whole, since the server was asked.
void storeSeq(Tx &tx, const QString &restaurantId, const char *records, const JsonObject &part, qint64 asked)
{
    // If 40 was asked for and reloadRecords has set 0 since, the 57 of this reply is not stored,
    // and the next request still asks with 0. Without this check that wish to have everything
    // again would be lost.
    if (const auto seq = wholeAt(part, "seq"); seq && dataSeq(tx, restaurantId, records) == asked)
        setDataSeq(tx, restaurantId, records, *seq);
}

template <class Record>
void storeRecords(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const JsonObject *part, const std::vector<JsonObject> &operations, qint64 asked)
{
    using Kind = RecordKind<Record>;
    // A reply without this part leaves the stored records and their seq as they are.
    if (!part)
        return;
    const PendingFor pending(operations, Kind::idsOf);
    QSet<QString> known;
    for (const Json &value : elementsOf(memberOf(*part, "items"))) {
        const JsonObject &entry = membersOf(&value);
        const auto id = textAt(entry, "id");
        // A malformed entry is passed over and does not keep the others from being stored.
        auto record = id ? unlessMalformed([&] { return recordIn<Record>(*id, entry); }) : std::nullopt;
        if (!record)
            continue;
        for (const JsonObject *operation : pending[*id]) {
            // The operations build on each other, so each one gets the record as the one before it
            // left it. When a peer's operation changes nothing, the server's record probably has
            // it already, and mayBeThere is told so. That proves nothing if it has further effects
            // or concerns several records, hence the second condition.
            auto changed = unlessMalformed([&] { return Kind::apply(*id, record, *operation); });
            if (operation->contains("k")) {                      // another device's
                const bool isOfThisAlone = !operation->contains("fx") && Kind::idsOf(*operation).size() == 1;    // a count may change other items
                mayBeThere(tx, overlay, restaurantId, needText(*operation, "id"), changed == record && isOfThisAlone);
            }
            // An operation that can't be applied leaves the record as it was before it.
            if (changed)
                record = std::move(changed);
        }
        putRecord(tx, restaurantId, *record, wholeAt(entry, "seq"));
        known << *id;
    }
    // Absence from the list means something only if the list is whole: asked for from 0 and with
    // no "more" to follow. After a partial reply, records that merely did not change would look
    // refused. Stock items are left out of this.
    if (!std::is_same_v<Record, InventoryItem> && asked == 0 && !isTrue(*part, "more"))      // these are all records that the server has
        removeRefused<Record>(tx, restaurantId, known, pending);
    storeSeq(tx, restaurantId, Kind::name, *part, asked);
}

// The patch of a change that was made here. Others may have changed something else of the same records meanwhile: it is made anew on those.
JsonObject patchFor(Tx &tx, const JsonObject &menu, const OutboxRow &row)
{
    JsonObject change = parseJsonObject(row.data);
    // What the patch would replace in the menu as it is now. If that equals what it replaced when
    // it was made, nobody has interfered and the patch fits unchanged.
    JsonObject patch = groupAt(change, "patch"), records = replacedBy(patch, menu);
    const JsonObject &before = groupAt(change, "was");
    if (records == before)
        return patch;
    patch = unlessMalformed([&] { return rebasedPatch(patch, before, menu); }).value_or(patch);
    change["patch"] = patch;
    // The new "was" goes into the queue along with the new patch. The next reply is then compared
    // with this state of the menu, and the same foreign change isn't merged twice.
    change["was"] = std::move(records);
    setOutboxData(tx, row.id, writeJson(change));
    return patch;
}

// The same for an account, a customer, a supplier or a stock item; `name` is what its operation calls it.
template <class Record>
void rebase(Tx &tx, const QString &restaurantId, const char *kind, const char *name, const JsonObject &part)
{
    const std::vector<OutboxRow> waiting = pendingChangesOf(tx, restaurantId, {kind}, "\"was\":");
    std::map<QString, Record> records;
    // With nothing waiting, the reply's list isn't read at all.
    for (const Json &value : elementsOf(waiting.empty() ? nullptr : part.if_contains("items")))
        if (const auto id = textAt(membersOf(&value), "id"))
            if (auto record = unlessMalformed([&] { return recordIn<Record>(*id, membersOf(&value)); }))
                records.emplace(*id, *std::move(record));
    // The map carries the result from one row to the next, so a second edit of the same record is
    // compared with what the first one made of it. Records that the reply doesn't bring have not
    // changed there, and their rows stay as they are.
    for (const OutboxRow &row : waiting) {
        JsonObject change = parseJsonObject(row.data);
        const auto now = records.find(textAt(change, name).value_or(QString()));
        if (now == records.end())
            continue;
        const JsonObject stored = now->second.toData();
        // Suppose an edit changed the phone from 1 to 2 while the name was A, and the server now
        // has name B with phone 1. The result is name B with phone 2, and "was" becomes name B
        // with phone 1. This must happen even when "was" still fits, because later rows build on
        // it.
        now->second = withChanges(now->second, Record::fromData(now->first, groupAt(change, "was")), Record::fromData(now->first, groupAt(change, "data")));
        if (stored == groupAt(change, "was"))
            continue;
        change["was"] = stored;
        change["data"] = now->second.toData();
        setOutboxData(tx, row.id, writeJson(change));
    }
}

// The same for expenses, with what that does to the accounts: what is cancelled here goes back to the account that had paid it, which may
// be another one by now. Two devices may even have paid one old bill.
void rebaseExpenses(Tx &tx, const QString &restaurantId, const JsonObject &part)
{
    const std::vector<OutboxRow> waiting = pendingChangesOf(tx, restaurantId, {"money"}, "\"exp\":");
    std::map<QString, Expense> expenses;
    for (const Json &value : elementsOf(waiting.empty() ? nullptr : part.if_contains("items")))
        if (const auto id = textAt(membersOf(&value), "id"))
            expenses.emplace(*id, Expense::fromRow(*id, membersOf(&value), true));
    for (const OutboxRow &row : waiting) {
        JsonObject change = parseJsonObject(row.data);
        const auto now = expenses.find(textAt(change, "exp").value_or(QString()));
        const JsonObject *was = objectAt(change, "was");
        // The money effects of a cancellation are worked out from the expense as it is now. If it
        // is cancelled already, the row is left alone.
        if (now != expenses.end() && textAt(change, "op") == u"expx" && !now->second.cancelled)
            setOutboxData(tx, row.id, writeJson(withMoneyEffects(change, now->second)));
        if (now == expenses.end() || !was)
            continue;
        const Expense stored = now->second;
        now->second = withChanges(stored, Expense::fromFields(now->first, *was), Expense::fromFields(now->first, change));
        if (stored.toFields() == *was)
            continue;
        change["was"] = stored.toFields();
        // The loop below only writes the fields that the merged expense has. These two could be
        // absent from it, and their old values would then stay in the operation.
        for (const char *field : {"nt", "sp"})
            change.erase(field);
        for (auto &field : now->second.toFields())
            change[field.key()] = std::move(field.value());
        // The effects are reckoned from the expense before this edit, so that they cover the
        // difference between the two.
        setOutboxData(tx, row.id, writeJson(withMoneyEffects(std::move(change), stored)));
    }
}

void storeMenu(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const JsonObject *part)
{
    if (!part)
        return;
    JsonObject menu = groupAt(*part, "data");
    // A patch that can't be applied leaves the menu as it was, so one bad change doesn't cost the
    // others.
    const auto take = [&menu](const JsonObject &patch) { menu = unlessMalformed([&] { return applyMenuPatch(menu, patch); }).value_or(menu); };
    QStringList known;                           // that change nothing: the server has them, and what follows there must show here
    for (const JsonObject &operation : fromPeers(tx, overlay, restaurantId, "menu")) {
        const JsonObject before = menu;
        take(groupAt(operation, "patch"));
        if (menu == before)
            known << textAt(operation, "id").value();
    }
    overlay.markOk(tx, restaurantId, known);
    // This device's changes go on top of those of its peers. Each patch is fitted to the menu that
    // already has the ones before it.
    for (const OutboxRow &row : pendingChangesOf(tx, restaurantId, {"menu"}))
        take(patchFor(tx, menu, row));
    // Without a version in the reply 0 is stored, and the next request tells the server 0.
    putDoc(tx, restaurantId, "menu", "menu", writeJson(menu), {.v = wholeAt(*part, "v").value_or(0)});
}

void storeExpenses(Tx &tx, const QString &restaurantId, const Json *items, const std::vector<JsonObject> &operations)
{
    for (const Json &value : elementsOf(items)) {
        const JsonObject &entry = membersOf(&value);
        const auto id = textAt(entry, "id");
        if (!id)
            continue;
        JsonObject expense{{"day", wholeAt(entry, "day").value_or(0)}, {"data", groupAt(entry, "data")}};
        // Operations that can't be applied leave the expense as it is. The rest are applied in the
        // order given, peers' first.
        for (const JsonObject &operation : operations)
            if (textAt(operation, "exp") == id)
                expense = applyExpenseOp(expense, operation).value_or(expense);
        // The fallback is 1 and not 0, because forgetUnsentExpenses takes a seq of 0 for an
        // expense that the server never had, and would delete it.
        putDoc(tx, restaurantId, "exp", *id, writeJson(expense), {.seq = wholeAt(entry, "seq").value_or(1)});
    }
}

// Other devices told of them, and never sent them.
void forgetUnsentExpenses(Tx &tx, const QString &restaurantId, const std::vector<JsonObject> &operations)
{
    QSet<QString> waiting;
    for (const JsonObject &operation : operations)
        waiting << textAt(operation, "id").value_or(QString()) << textAt(operation, "exp").value_or(QString());
    QStringList gone;
    eachDocOfKind(tx, restaurantId, "exp", [&](const DocView &doc) {
        if (doc.seq == 0 && !waiting.contains(doc.id()))
            gone << doc.id();
    });
    for (const QString &id : gone)
        deleteDoc(tx, restaurantId, "exp", id);
}

// What was added here and isn't wanted there: the server's list won't say so.
void forgetNew(Tx &tx, const OutboxRow &refused)
{
    const JsonObject operation = refused.kind == u"menu" ? JsonObject() : parseJsonObject(refused.data);
    const auto op = textAt(operation, "op");
    // A new expense has the id of its operation, but customers and items have their own. For
    // those, "was" tells an edit from an addition: an edited record existed before and must stay.
    if (op == u"exp")
        deleteDoc(tx, refused.restaurantId, "exp", refused.id);
    else if (op == u"cus" && !operation.contains("was"))
        deleteDoc(tx, refused.restaurantId, "cus", textAt(operation, "cus").value_or(QString()));
    else if (op == u"item" && !operation.contains("was"))
        deleteDoc(tx, refused.restaurantId, "inv", textAt(operation, "item").value_or(QString()));
}

QStringList acksIn(const JsonObject &reply)
{
    QStringList ids;
    for (const Json &id : maybeList(reply, "acks")) {
        if (!id.is_string())
            throw JsonProblem("\"acks\" holds something else than ids");
        ids << *textOf(id);
    }
    return ids;
}

}

DataOutcome storeReply(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const DataExchange &exchange, const JsonObject &reply)
{
    // Comes before anything is written, since it throws on a reply of the wrong form.
    DataOutcome outcome{.acked = acksIn(reply)};
    LanAnswers answers{.taken = outcome.acked, .serverTime = wholeAt(reply, "now")};
    // Refused changes may be among the acks. With acks a, b, c and a refusal of b, all three leave
    // the queue, but peers are told that only a and c were taken.
    for (const Json &refusal : elementsOf(memberOf(reply, "rejected")))
        answers.taken.removeAll(textAt(membersOf(&refusal), "id").value_or(QString()));
    recordServerTime(tx, memberOf(reply, "now"));
    QStringList arrived, unwanted;           // the latter may still come from their own device
    for (const QString &id : exchange.sentForPeers)
        (answers.taken.contains(id) ? arrived : unwanted) << id;
    overlay.markOk(tx, restaurantId, arrived);
    overlay.notThere(tx, restaurantId, unwanted, LanOverlay::unwanted);
    // confirmedByPeers was read when the request was made, so these records contain those
    // operations. What storeMenu marks further down stays in the overlay until a later exchange.
    overlay.drop(tx, restaurantId, arrived + exchange.confirmedByPeers);
    overlay.fetched(tx, restaurantId, wholeAt(reply, "now"));
    const size_t waiting = waitingOrderChanges(tx, restaurantId).size();
    // Has to come before the rebasing and before notOnServer, which both read the queue.
    removeFromOutbox(tx, outcome.acked);
    rebase<MoneyAccount>(tx, restaurantId, "money", "acc", groupAt(reply, "acc"));
    rebase<Customer>(tx, restaurantId, "money", "cus", groupAt(reply, "cus"));
    rebase<Supplier>(tx, restaurantId, "money", "sup", groupAt(reply, "sup"));
    rebaseExpenses(tx, restaurantId, groupAt(reply, "exp"));
    rebase<InventoryItem>(tx, restaurantId, "stock", "item", groupAt(reply, "inv"));

    // Read only after the rebasing, so that the records get the rewritten edits and not the old
    // ones.
    const std::vector<JsonObject> stock = notOnServer(tx, overlay, restaurantId, "stock"), money = notOnServer(tx, overlay, restaurantId, "money");
    const auto asked = [&](const char *seq) { return needWhole(exchange.request, seq); };
    storeMenu(tx, overlay, restaurantId, objectAt(reply, "menu"));
    storeRecords<InventoryItem>(tx, overlay, restaurantId, objectAt(reply, "inv"), stock, asked("invSeq"));
    storeRecords<MoneyAccount>(tx, overlay, restaurantId, objectAt(reply, "acc"), money, asked("accSeq"));
    storeRecords<Customer>(tx, overlay, restaurantId, objectAt(reply, "cus"), money, asked("cusSeq"));
    storeRecords<Supplier>(tx, overlay, restaurantId, objectAt(reply, "sup"), money, asked("supSeq"));
    if (const JsonObject *expenses = objectAt(reply, "exp")) {
        storeExpenses(tx, restaurantId, memberOf(*expenses, "items"), money);
        // Only a request from 0 brings the whole list, so only then can unsent expenses be told
        // from those that are merely unchanged.
        if (asked("expSeq") == 0)
            forgetUnsentExpenses(tx, restaurantId, money);
        storeSeq(tx, restaurantId, "exp", *expenses, asked("expSeq"));
    }
    for (const char *records : {"cus", "sup"})
        outcome.isMoreToCome |= isTrue(groupAt(reply, records), "more");
    outcome.isComplete = exchange.isLast && !outcome.isMoreToCome;

    for (const Json &value : elementsOf(memberOf(reply, "rejected"))) {
        const JsonObject &refusal = membersOf(&value);
        const auto refused = std::ranges::find(exchange.sent, textAt(refusal, "id").value_or(QString()), &OutboxRow::id);
        // A refusal of a peer's operation ends here, as it isn't among the changes that this
        // device sent of its own.
        if (refused == exchange.sent.end())
            continue;
        outcome.refusals << textAt(refusal, "message").value_or(QStringLiteral("The server did not take a change that was made here."));
        forgetNew(tx, *refused);
        keepForItsBill(tx, *refused);
        answers.refused += refuseWhatGoesWith(tx, refused->id) << refused->id;
        if (refused->kind == u"menu" && objectAt(reply, "menu"))
            continue;   // which is without the change already
        // The stored records may still show the refused change, and the reply need not contain
        // them. Setting their seq to 0 after the storing makes the next exchange bring them whole.
        reloadRecords(tx, restaurantId, refused->kind);
        outcome.isComplete = false;
    }
    for (const QString &kind : overlay.forgetOld(tx, restaurantId)) {      // what they did here isn't so anywhere else
        reloadRecords(tx, restaurantId, kind);
        outcome.isComplete = false;
    }
    // Waits until here because the loop above is what fills the list of refused ids.
    tellPeers(tx, restaurantId, answers);
    outcome.freesOthers = waitingOrderChanges(tx, restaurantId).size() < waiting;
    return outcome;
}

void giveUp(Tx &tx, const OutboxRow &refused)
{
    removeFromOutbox(tx, {refused.id});
    tellPeers(tx, refused.restaurantId, {.taken = {}, .refused = refuseWhatGoesWith(tx, refused.id) << refused.id});
    forgetNew(tx, refused);
    keepForItsBill(tx, refused);
    // Every kind is brought again, whatever kind the refused row is of.
    for (const char *kind : dataKinds)
        reloadRecords(tx, refused.restaurantId, kind);
}

void storeExpenses(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const Json *items)
{
    // For expenses fetched outside an exchange: no seq is stored and no unsent expense is
    // forgotten, because such a list says nothing about the others.
    storeExpenses(tx, restaurantId, items, notOnServer(tx, overlay, restaurantId, "money"));
}
