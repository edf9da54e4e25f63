/*
 * Turns what a person does with a table's guests into an operation that is queued for sending.
 * Most commands build a Seated, which reads the tables as they are now, finds the guests by their
 * order's number and opener, and throws when they have left. Its change() then tries the operation
 * on a copy of the documents with applyRunOpLocally and queues it only if something differs.
 * Commands that need more, such as merging or ending an order, do their checks between those two
 * steps. Reading and queueing share the caller's Tx, so a second command sees what the first one
 * queued.
 */
#include "features/tables/table_commands.h"
#include "core/errors/errors.h"
#include "core/money/money.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/orders/moved_guests.h"
#include "features/tables/floor.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_operations.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include <algorithm>

// An order is known by its first entry, which another order takes over with the others.
bool Guests::have(const RunOrder &running) const
{
    // An order's number is the time it was opened, and the KOT or saved items that opened it carry
    // that same time. Once order 1700 is merged into order 1600, its entry at 1700 by the same
    // person still gives it away.
    const auto isFirst = [this](const auto &entry) { return entry.at == order && entry.by.id == openedBy; };
    return (running.no == order && running.by.id == openedBy) || std::ranges::any_of(running.kots, isFirst) || std::ranges::any_of(running.held, isFirst);
}

QString tableOf(const Guests &guests, const TableStates &tables)
{
    // Only a RunningTable can match, so guests at joined tables are found at the main one.
    const auto areAt = [&guests](const TableState &state) {
        const auto *running = std::get_if<RunningTable>(&state);
        return running && guests.have(running->order);
    };
    // The table where they were last seen is tried first; the search through the others is for
    // guests who have moved or were merged.
    const auto seen = tables.constFind(guests.table);
    if (seen != tables.constEnd() && areAt(*seen))
        return guests.table;
    const auto found = std::find_if(tables.constBegin(), tables.constEnd(), areAt);
    return found == tables.constEnd() ? QString() : found.key();
}

static bool hasBills(Tx &tx, const QString &restaurantId, const JsonObject &order)         // that hold
{
    const auto running = RunOrder::fromJson(order);
    QStringList ids;
    if (running && running->printed)
        ids << running->printed->billId;
    for (const PartBill &part : running ? running->parts : QList<PartBill>())
        ids << part.billId;
    return std::ranges::any_of(ids, [&](const QString &id) {
        const auto bill = storedBill(tx, restaurantId, id);
        // A bill that isn't stored on this device counts as one that holds, since nothing shows
        // that it was cancelled.
        return !bill || bill->status != BillStatus::Voided;
    });
}

std::optional<QString> notToMerge(Tx &tx, const QString &restaurantId, const JsonObject &tables, const JsonObject &merge)
{
    const std::string into = textAt(merge, "doc").value_or(QString()).toStdString();
    for (const Json &value : elementsOf(merge.if_contains("with"))) {
        const QString id = anyText(&value);
        const JsonObject &order = groupAt(tables, id.toStdString());
        const auto main = textAt(order, "to");
        // A table already joined to `into` passes, and the merge then skips it. One joined to a
        // different table is refused. The first that doesn't fit is returned.
        if (hasBills(tx, restaurantId, order) || (main && main->toStdString() != into))
            return id;
    }
    return std::nullopt;
}

std::optional<QString> openBillOf(Tx &tx, const QString &restaurantId, const JsonObject &order)
{
    const auto running = RunOrder::fromJson(order);
    // Unlike in hasBills, a bill that isn't stored here gives nothing: there is no number to name.
    // Part bills aren't looked at.
    const auto bill = running && running->printed ? storedBill(tx, restaurantId, running->printed->billId) : std::nullopt;
    return bill && bill->status != BillStatus::Voided ? std::optional(bill->number) : std::nullopt;
}

// What was taken off a bill that is cancelled isn't due once its guests have joined others, either.
static void keepLeftOut(Tx &tx, const QString &restaurantId, const RunOrder &into, const TableStates &tables, const QStringList &joining)
{
    // Filed under the number of the order that stays, where tablesIn looks for what its joined
    // guests have left out.
    const QString kitchen = DocKind::kitchenStatus, key = lessKey(QString::number(into.no));
    // Starts from what is filed there already, because the put below sends the whole of `q` and an
    // earlier merge may have added lines.
    JsonObject left = groupAt(boardDocNow(tx, restaurantId, kitchen, key), "q");
    const JsonObject before = left;
    const auto takeFrom = [&](const QString &id) {
        const JsonObject less = boardDocNow(tx, restaurantId, kitchen, lessKey(id));
        for (const auto &line : groupAt(less, "q"))
            left[line.key()] = line.value();
    };
    for (const QString &id : joining) {
        const RunOrder *other = orderAt(id, tables);
        if (!other)
            continue;
        // Both places count: what the other order took over in merges of its own, and what was
        // left of its printed bill. mergeTables has refused orders whose bill still holds before
        // it comes here.
        takeFrom(QString::number(other->no));
        if (other->printed)
            takeFrom(other->printed->billId);
    }
    // Nothing is queued when the joining orders add no line and change no quantity.
    if (left != before)
        queueOrderChange(tx, restaurantId, {.kind = kitchen, .op = QStringLiteral("put"), .docId = key, .details = {{"data", {{"at", tx.clock().milliseconds()}, {"q", std::move(left)}}}}});
}

namespace {

// The guests where they sit by now, for what is done with them.
struct Seated {
    // The first three are references to the caller's arguments, so a Seated must not outlive the
    // command that makes it.
    Tx &tx;
    const QString &restaurantId;
    const Guests &guests;
    // The members from here on are initialized in the order they are declared, each from those
    // above it: documents, tables, table, order. Moving one up would make it read a member that
    // isn't there yet.
    JsonObject documents = runningDocuments(tx, restaurantId);
    TableStates tables = tablesIn(documents, tx, restaurantId, WhoAsks::Till);
    QString table = tableOf(guests, tables);
    // Comes last because orderNow reads `table` and `tables`. It may throw, so a Seated that
    // exists has its guests.
    RunOrder order = orderNow();

    RunOrder orderNow() const
    {
        const RunOrder *now = orderAt(table, tables);
        // tableOf also finds guests within a merged order. Those of 1700 who now belong to order
        // 1600 are found, but the numbers differ and the command is refused.
        if (!now || now->no != guests.order)     // else they have joined others, of whom the person doesn't know
            throw ValidationException(guestsHaveLeft());
        return *now;
    }
    // The document itself, still with the lines that `order` leaves out for a till.
    const JsonObject &document() const { return groupAt(documents, table.toStdString()); }
    QString nameOf(const QString &id) const { return floorNow(tx, restaurantId).nameOf(id); }

    // `refusal`: for whoever has to know when it comes to nothing. `first`: is sent before it.
    QString change(JsonObject operation, const Actor &actor, const QString &refusal = {}, const WithEnding &first = {}) const
    {
        // With `ro` the operation does nothing to any other order that sits at the table by the
        // time it is applied.
        operation["ro"] = order.no;
        // Tried on copies. `doc` is added only for the trial, as queueTableCommand is given the
        // table separately.
        JsonObject applied = operation, after = documents;
        applied["doc"] = jsonText(table);
        applyRunOpLocally(after, applied, tx.clock().seconds(), actor);
        if (after == documents && !refusal.isEmpty())
            throw ValidationException(refusal);
        if (after == documents)
            return {};
        // Runs after the checks, so nothing is sent ahead of an operation that is refused. The
        // second argument points into a temporary and is gone after the call; `first` must not
        // keep it.
        if (first)
            first(order, orderAt(table, tablesIn(after, tx, restaurantId, WhoAsks::Till)));
        if (textAt(operation, "op") == u"note")
            operation["of"] = orderedLines(document());      // whose it is: they may be moved before this is sent
        return queueTableCommand(tx, restaurantId, table, std::move(operation), actor);
    }
};

}

QString moveGuests(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &to, const Actor &actor)
{
    const Seated seated{tx, restaurantId, guests};
    // `move` changes nothing when the target's document isn't empty, and that is what brings up
    // this refusal.
    return seated.change({{"op", "move"}, {"to", jsonText(to)}}, actor, seated.nameOf(to) + " is no longer free.");
}

QString mergeTables(Tx &tx, const QString &restaurantId, const Guests &guests, const QStringList &others, const Actor &actor)
{
    const Seated seated{tx, restaurantId, guests};
    const JsonArray with = jsonTexts(others);
    if (const auto other = notToMerge(tx, restaurantId, seated.documents, {{"doc", jsonText(seated.table)}, {"with", with}}))
        throw ValidationException(seated.nameOf(*other) + " was billed, split or merged on another device. It can't be merged any more.");
    // Collected before the merge, after which the other orders are gone. The main table comes
    // first and equal notes count once.
    QStringList notes;
    for (const QString &table : QStringList{seated.table} + others)
        if (const RunOrder *order = orderAt(table, seated.tables); order && order->note && !notes.contains(*order->note))
            notes << *order->note;
    // Queued ahead of the merge, while `seated` still knows the joining orders by number and bill.
    keepLeftOut(tx, restaurantId, seated.order, seated.tables, others);
    const QString id = seated.change({{"op", "merge"}, {"with", with}}, actor, guestsHaveLeft());
    // changeNote builds its own Seated and so sees the merge just queued. `notes.first()` is the
    // note that takeOver lets stand, which makes it the right `was`; "no nuts" and "birthday"
    // become "no nuts · birthday".
    if (notes.size() > 1)                    // the order takes over only one: the others' guests may have an allergy
        changeNote(tx, restaurantId, guests, notes.first(), notes.join(QStringLiteral(" · ")), actor);
    return id;
}

QString unmergeTable(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &joined, const Actor &actor)
{
    return Seated{tx, restaurantId, guests}.change({{"op", "unmerge"}, {"t", jsonText(joined)}}, actor, guestsHaveLeft());
}

QString changeNote(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &before, const QString &note, const Actor &actor)
{
    // No refusal is given, so a note that is the same already yields an empty id. `was` lets
    // annotate keep what others wrote meanwhile.
    return Seated{tx, restaurantId, guests}.change({{"op", "note"}, {"nt", jsonText(note)}, {"was", jsonText(before)}}, actor);
}

QString changeCustomer(Tx &tx, const QString &restaurantId, const Guests &guests, const std::optional<BillCustomer> &customer, const Actor &actor)
{
    // No customer is sent as an explicit null: annotate removes `cu` for null, but leaves it alone
    // when the key is absent.
    return Seated{tx, restaurantId, guests}.change({{"op", "note"}, {"cu", customer ? Json(customer->toJson()) : Json()}}, actor);
}

QString dropSaved(Tx &tx, const QString &restaurantId, const Guests &guests, const QString &hid, const Actor &actor)
{
    return Seated{tx, restaurantId, guests}.change({{"op", "unhold"}, {"hid", jsonText(hid)}}, actor);
}

QString moveStages(Tx &tx, const QString &restaurantId, const Guests &guests, const QStringList &lineIds, std::optional<LineStatus> from, LineStatus to,
                   const Actor &actor)
{
    JsonObject operation{{"op", "st"}, {"ids", jsonTexts(lineIds)}, {"s", lineStatusCode(to)}};
    // Without `fr` the lines are moved whatever their status is.
    if (from)
        operation["fr"] = lineStatusCode(*from);
    return Seated{tx, restaurantId, guests}.change(std::move(operation), actor);
}

QString cancelItems(Tx &tx, const QString &restaurantId, const Guests &guests, const QList<KotLines> &cancelled, const std::optional<QString> &approval,
                    const Actor &actor)
{
    const Seated seated{tx, restaurantId, guests};
    const auto qtyIn = [](const RunOrder &order, const QString &lineId) {
        for (const Kot &kot : order.kots)
            for (const BillLine &line : kot.lines)
                if (line.id == lineId)
                    return line.qty;
        return 0.0;
    };
    const RunOrder ordered = RunOrder::fromJson(seated.document()).value_or(RunOrder());     // with what a cancelled bill left out: that goes, too
    JsonArray items;
    for (const KotLines &kot : cancelled) {
        // Checked against the order as the till sees it, and before anything is queued, so one KOT
        // that doesn't fit stops the whole command.
        if (!seated.order.hasUnbilled(kot.lines))
            throw ValidationException(itemsHaveGone());
        // What the till no longer shows of a line is added to what the person cancels. With 5 in
        // the document, 3 shown and 1 cancelled, 1 + 5 - 3 = 3 go, and the document keeps the 2
        // that should still show.
        for (const BillLine &line : kot.lines)
            items.push_back({jsonText(line.id), wholeOrReal(round3(line.qty + qtyIn(ordered, line.id) - qtyIn(seated.order, line.id)))});
    }
    JsonObject remove{{"op", "rm"}, {"items", std::move(items)}};
    putText(remove, "apv", approval);
    return seated.change(std::move(remove), actor, guestsHaveLeft());
}

QString endOrder(Tx &tx, const QString &restaurantId, const Guests &guests, JsonObject ending, const WithEnding &first, const Actor &actor)
{
    const Seated seated{tx, restaurantId, guests};
    // Only "cancel" is held up by a printed bill; "close" goes on without this check.
    if (const auto bill = textAt(ending, "op") == u"cancel" ? openBillOf(tx, restaurantId, seated.document()) : std::nullopt)
        throw ValidationException(cancelBillFirst(*bill));
    JsonArray known = orderedLines(seated.document());   // who ends it hears of what others have ordered since, or is due again
    // These are the parts after asBilledNow, so bills that were cancelled are not among what is
    // known.
    for (const PartBill &part : seated.order.parts)
        known.push_back(Json(jsonText(part.billId)));
    ending["was"] = std::move(known);
    return seated.change(std::move(ending), actor, guestsHaveLeft(), first);
}
