/*
 * Applies one named operation to a set of table documents in memory. applyRunOpLocally finds the
 * main table, looks the operation up by name and hands its function a Change with a copy of the
 * order; that function edits the copy and then stores it, frees the table, or returns with nothing
 * changed. Callers compare the documents before and after to learn whether an operation still
 * fits, so one that doesn't must leave them exactly as they were. A free table is null or absent,
 * a joined one holds only `to`, and the main one lists its joined tables in `jn`.
 */
#include "features/tables/table_operations.h"
#include "core/money/money.h"
#include "features/orders/shared_carts.h"
#include "features/tables/run_order.h"
#include <algorithm>

namespace {

// One operation at work on one table.
struct Change {
    // `documents` and `operation` belong to the caller, but `order` is a copy: what a function
    // changes in it is lost unless store() is called.
    JsonObject &documents;
    const JsonObject &operation;
    qint64 seconds;
    Actor actor;
    std::string table;                       // the main one of joined tables
    JsonObject order;                        // a copy to change; empty while the table is free

    const Json *given(std::string_view key) const   // nothing for null either
    {
        // For members where null means the same as absent. Where null is an order to remove
        // something, as in annotate, the operation is read directly.
        const Json *value = operation.if_contains(key);
        return value && !value->is_null() ? value : nullptr;
    }
    void store() { documents[table] = order; }
    void free();
};

// The main table that a joined one belongs to; itself for any other.
std::string mainTable(const JsonObject &documents, const std::string &table)
{
    // One step is enough, because merge and move point each joined table straight at the main one.
    const auto to = textAt(groupAt(documents, table), "to");
    return to ? to->toStdString() : table;
}

JsonObject orderOf(const JsonObject &documents, std::string_view table)
{
    const JsonObject &stored = groupAt(documents, table);
    const Json *number = stored.if_contains("o");
    // Without a number there is no order: joined and free tables give an empty object, which
    // applyRunOpLocally takes for a free table.
    return number && !number->is_null() ? stored : JsonObject();
}

JsonArray textsIn(const Json *list)
{
    JsonArray texts;
    // Entries that are no texts are dropped here, so callers can use get_string() on the rest.
    std::ranges::copy_if(elementsOf(list), std::back_inserter(texts), [](const Json &value) { return value.is_string(); });
    return texts;
}

bool contains(const JsonArray &list, const Json &value)
{
    return std::ranges::find(list, value) != list.end();
}

void Change::free()
{
    for (const Json &joined : textsIn(order.if_contains("jn"))) {
        const std::string id(joined.get_string());
        if (mainTable(documents, id) == table)   // else it has other guests by now
            documents[id] = nullptr;
    }
    // Set to null and not erased: the entry stays, as that of a free table.
    documents[table] = nullptr;
}

JsonArray &listIn(JsonObject &order, std::string_view key)
{
    Json &value = order[key];
    // A missing or malformed member becomes an empty array in the order itself. The reference
    // holds only until members are added to the order or erased from it.
    return value.is_array() ? value.get_array() : value.emplace_array();
}

JsonObject &groupIn(JsonObject &order, std::string_view key)
{
    Json &value = order[key];
    return value.is_object() ? value.get_object() : value.emplace_object();
}

bool isEmpty(const JsonObject &order, std::string_view key)
{
    return elementsOf(order.if_contains(key)).empty();
}

// What stays of a list or an object; the member goes with its last entry.
template <class Keep>
void keepEntries(JsonObject &order, std::string_view key, Keep keep)
{
    // Gathered in a list of its own, since the entries are read from the very member that is
    // replaced or erased below.
    JsonArray kept;
    std::ranges::copy_if(elementsOf(order.if_contains(key)), std::back_inserter(kept), keep);
    if (kept.empty())
        order.stable_erase(key);
    else
        order[key] = std::move(kept);
}

template <class Keep>
void keepMembers(JsonObject &order, std::string_view key, Keep keep)
{
    JsonObject kept;
    for (const auto &member : groupAt(order, key)) {
        if (keep(fromJsonText(member.key())))
            kept.insert(member);
    }
    if (kept.empty())
        order.stable_erase(key);
    else
        order[key] = std::move(kept);
}

void setOrRemove(JsonObject &order, std::string_view key, const Json &value)
{
    // Null and "" both mean "take it away"; an empty list is stored like any other value.
    if (value.is_null() || value == "")
        order.stable_erase(key);
    else
        order[key] = value;
}

const Json *at(const Json &entry, size_t place)
{
    return elementsOf(&entry).if_contains(place);
}

qint64 wholeIn(const Json &entry, size_t place)
{
    const Json *value = at(entry, place);
    return value ? wholeOf(*value).value_or(0) : 0;
}

QSet<QString> linesOn(const JsonObject &order)   // their ids
{
    QSet<QString> ids;
    for (const Json &kot : elementsOf(order.if_contains("k")))
        for (const Json &line : elementsOf(at(kot, 3)))
            ids << anyText(at(line, 0));
    return ids;
}

// The statuses and print times of what went with its KOT go too.
void forgetGoneKots(JsonObject &order)
{
    // Goes by the KOTs the order has now, so `k` must have been replaced before this is called.
    // `kp` is keyed by KOT number and `ks` by line id, hence two sets.
    QSet<QString> numbers;
    for (const Json &kot : elementsOf(order.if_contains("k")))
        numbers << QString::number(wholeIn(kot, 0));
    const QSet<QString> lineIds = linesOn(order);
    keepMembers(order, "kp", [&](const QString &number) { return numbers.contains(number); });
    keepMembers(order, "ks", [&](const QString &lineId) { return lineIds.contains(lineId); });
}

void removeHeld(Change &change)
{
    const QString hid = anyText(change.given("hid"));
    keepEntries(change.order, "hl", [&](const Json &held) { return anyText(at(held, 0)) != hid; });
}

JsonArray entryOf(const Change &change, std::string_view idKey)
{
    const Json *id = change.given(idKey), *items = change.given("items");
    // The four places that readKot and readHeld expect: id, time, person, lines. In an operation
    // that opens a table this time is also the order's number, which is how Guests::have
    // recognizes the entry later.
    return {id ? *id : Json(), change.seconds, change.actor.toJson(), items ? *items : JsonArray()};
}

void sendKot(Change &change)
{
    // A KOT made of saved items takes their place; otherwise they would be there twice.
    if (change.given("hid"))
        removeHeld(change);
    JsonArray kot = entryOf(change, "no");
    const Json *note = change.given("nt"), *flag = change.given("fl");
    // The flag has to be in place 5. With flag 2 and no note the entry ends in "", 2; with neither
    // it has four places.
    if (note || flag)
        kot.push_back(note ? *note : Json(""));
    if (flag)
        kot.push_back(*flag);
    listIn(change.order, "k").push_back(std::move(kot));
    change.store();
}

void hold(Change &change)
{
    JsonArray held = entryOf(change, "hid");
    if (const Json *note = change.given("nt"))
        held.push_back(*note);
    listIn(change.order, "hl").push_back(std::move(held));
    change.store();
}

void unhold(Change &change)
{
    removeHeld(change);
    // With the last saved items gone and no KOT sent, nothing keeps the table taken.
    if (isEmpty(change.order, "k") && isEmpty(change.order, "hl"))
        change.free();
    else
        change.store();
}

void annotate(Change &change)
{
    // Read before the loop below overwrites it, as mergedNote needs the note that was there.
    const QString before = textAt(change.order, "nt").value_or(QString());
    for (const char *key : {"nt", "cu"}) {
        // Present but null removes the member, an absent key leaves it, so a change of the
        // customer doesn't touch the note.
        if (const Json *value = change.operation.if_contains(key))
            setOrRemove(change.order, key, *value);
    }
    // Comes after the loop to replace the plain note set there with one made from three: the note
    // here, the one its writer saw, and the new one.
    if (const auto was = textAt(change.operation, "was"))        // others may have written one meanwhile
        setOrRemove(change.order, "nt", jsonText(mergedNote(before, *was, textAt(change.operation, "nt").value_or(QString()))));
    change.store();
}

void move(Change &change)
{
    const auto to = textAt(change.operation, "to");
    // Any content means the target is taken, also a lone `to`: a table joined to another can't be
    // moved to.
    if (!to || !groupAt(change.documents, to->toStdString()).empty())
        return;
    // `table` is switched between clearing the old document and storing, because store() writes to
    // whatever it names.
    change.documents[change.table] = nullptr;
    change.table = to->toStdString();
    change.store();
    // Tables joined to the old main table must follow, or mainTable would lead from them to a free
    // one.
    for (const Json &joined : textsIn(change.order.if_contains("jn")))
        change.documents[joined.get_string()] = {{"to", jsonText(*to)}};
}

// The KOTs, saved items and kitchen states of another order come over. Its bills stay behind.
void takeOver(JsonObject &order, const JsonObject &other)
{
    for (const char *key : {"k", "hl"}) {
        for (const Json &entry : elementsOf(other.if_contains(key)))
            listIn(order, key).push_back(entry);
    }
    // For a key that both orders have, the value of the one coming over wins.
    for (const char *key : {"ks", "kp"}) {
        for (const auto &member : groupAt(other, key))
            groupIn(order, key)[member.key()] = member.value();
    }
    // Here the order's own value wins. Among several others, the first to bring a note or a
    // customer fills the gap.
    for (const char *key : {"nt", "cu"}) {
        const Json *own = order.if_contains(key), *theirs = other.if_contains(key);
        if (theirs && (!own || own->is_null()))
            order[key] = *theirs;
    }
}

JsonArray byTime(const JsonArray &kots)
{
    const auto timeOf = [](const Json &kot) { return wholeIn(kot, 1); };
    JsonArray sorted;
    // Each KOT goes in after those of the same time, so equal times keep their order: 10, 30, 20,
    // 30 becomes 10, 20, 30, 30 with the first 30 still ahead.
    for (const Json &kot : kots)
        sorted.insert(std::ranges::upper_bound(sorted, timeOf(kot), {}, timeOf), kot);
    return sorted;
}

void merge(Change &change)
{
    JsonArray joined = textsIn(change.order.if_contains("jn"));
    // Both sides of a join are set together: the id in the main table's list and the document that
    // points back.
    const auto join = [&](const Json &id) {
        joined.push_back(id);
        change.documents[id.get_string()] = {{"to", change.table}};
    };
    for (const Json &id : textsIn(change.given("with"))) {
        // Skips the main table itself and tables already joined; their KOTs would otherwise come
        // in a second time.
        if (id == Json(change.table) || contains(joined, id))
            continue;
        // A copy, because join() overwrites this table's document with `to`. A free table gives an
        // empty order and is joined without adding anything.
        const JsonObject other = orderOf(change.documents, id.get_string());
        takeOver(change.order, other);
        // Tables joined to the other one are attached directly to this main table, so no chain of
        // `to` arises.
        std::ranges::for_each(textsIn(other.if_contains("jn")), join);
        join(id);
    }
    // takeOver appends, so the KOTs are sorted once, after the last table is in.
    change.order["k"] = byTime(listIn(change.order, "k"));
    change.order["jn"] = std::move(joined);
    change.store();
}

void unmerge(Change &change)
{
    const Json *table = change.given("t");
    if (!table || !contains(textsIn(change.order.if_contains("jn")), *table))   // or it would lose its own guests
        return;
    // Only the table is given back; the KOTs that came with it stay with the main order.
    keepEntries(change.order, "jn", [&](const Json &joined) { return joined != *table; });
    change.store();
    change.documents[table->get_string()] = nullptr;
}

void addPartBill(Change &change)
{
    if (const Json *bill = change.given("bill"))
        listIn(change.order, "bl").push_back(*bill);
    change.store();
}

void printBill(Change &change)
{
    JsonArray printed = elementsOf(change.given("pr"));
    // Completes the four places that readPrinted insists on: the three given and the time.
    printed.push_back(change.seconds);
    change.order["pr"] = std::move(printed);
    const Json *covered = change.given("kn");
    // Without a list the old `pk` is removed, so that KOTs covered by an earlier print don't pass
    // for covered by this one. An empty list is kept as such.
    setOrRemove(change.order, "pk", covered && covered->is_array() ? *covered : Json());
    change.store();
}

void kotsWerePrinted(Change &change)
{
    // Printing a KOT again overwrites its time.
    for (const Json &number : elementsOf(change.given("nos")))
        groupIn(change.order, "kp")[jsonText(anyText(&number))] = change.seconds;
    change.store();
}

void setStatus(Change &change)
{
    const Json *from = change.given("fr");
    const qint64 status = wholeAt(change.operation, "s").value_or(0);
    const QSet<QString> lineIds = linesOn(change.order);
    // Creates `ks` if there is none, which is why it is erased again below when it ends up empty:
    // an operation that moves no line must leave the order equal to what it was.
    JsonObject &statuses = groupIn(change.order, "ks");
    for (const Json &value : elementsOf(change.given("ids"))) {
        const auto id = jsonText(anyText(&value));
        // Lines that have left the order are passed over. No entry counts as status 0, so `fr` 0
        // picks the lines that have no status yet.
        if (!lineIds.contains(anyText(&value)) || (from && wholeAt(statuses, id).value_or(0) != wholeOf(*from)))
            continue;
        // Status 0 is stored as no entry at all.
        if (status == 0)
            statuses.stable_erase(id);
        else
            statuses[id] = status;
    }
    if (statuses.empty())
        change.order.stable_erase("ks");
    change.store();
}

// The KOT with less of some lines; nothing when none is left.
std::optional<Json> reduced(const Json &kot, const QHash<QString, double> &less)
{
    JsonArray lines;
    for (const Json &line : elementsOf(at(kot, 3))) {
        JsonArray changed = elementsOf(&line);
        const auto taken = less.constFind(anyText(at(line, 0)));
        // The quantity is in place 3 of a line; shorter lines, and those not asked for, are kept
        // as they are.
        if (taken != less.constEnd() && changed.size() > 3) {
            const double qty = round3(numberOf(changed[3]).value_or(0) - *taken);
            // Taking 1 of 3 leaves 2, while 2 of 2 or 5 of 2 drops the line: no quantity goes
            // below zero.
            if (qty <= sameQuantity)
                continue;
            changed[3] = wholeOrReal(qty);
        }
        lines.push_back(std::move(changed));
    }
    if (lines.empty())
        return std::nullopt;
    // Only the lines are exchanged; number, time, person, note and flag stay with the KOT.
    JsonArray changed = elementsOf(&kot);
    changed[3] = std::move(lines);
    return changed;
}

void removeItems(Change &change)
{
    // With a bill printed nothing is taken off, and the caller notices by the unchanged documents.
    if (change.order.contains("pr"))
        return;
    QHash<QString, double> less;
    for (const Json &item : elementsOf(change.given("items"))) {
        // Entries for the same line add up: two of 1 each take 2.
        if (const Json *qty = at(item, 1))
            less[anyText(at(item, 0))] += std::max(0.0, numberOf(*qty).value_or(0));     // or guests would pay for more than they had
    }
    JsonArray kots;
    for (const Json &kot : elementsOf(change.order.if_contains("k"))) {
        if (auto left = reduced(kot, less))
            kots.push_back(*std::move(left));
    }
    // Has to be in place before forgetGoneKots, which reads the KOTs that are left.
    change.order["k"] = std::move(kots);
    forgetGoneKots(change.order);
    // Part bills keep the table taken even when no KOT or saved item is left.
    if (isEmpty(change.order, "k") && isEmpty(change.order, "hl") && isEmpty(change.order, "bl"))
        change.free();
    else
        change.store();
}

void cancel(Change &change)
{
    change.free();
}

// A settled bill frees the table, unless KOTs came after it: they go on as an order to bill. What other devices have billed of those
// stays so.
void close(Change &change)
{
    const Json *numbers = change.given("kn");
    // The lambda holds its own copy of the KOTs, and kotOf gives a Kot for each of them, so that
    // index i below means the same KOT in both results and in `k`.
    const auto coveredBy = [kots = elementsOf(change.order.if_contains("k"))](const Json *covering) {
        const auto kotOf = [](const Json &kot) { return std::optional(Kot{.no = wholeIn(kot, 0), .at = wholeIn(kot, 1)}); };
        return coveredKots(readEach(kots, kotOf), readEach(elementsOf(covering), wholeOf));
    };
    const std::vector<bool> isPaid = coveredBy(numbers), isPrinted = coveredBy(change.order.if_contains("pk"));
    JsonArray left;
    bool hasOtherBill = false;
    // Without a list in `kn` the loop doesn't run, `left` stays empty and the whole table is
    // freed.
    for (size_t i = 0; numbers && numbers->is_array() && i < isPaid.size(); ++i) {
        if (isPaid[i])
            continue;
        left.push_back(change.order["k"].as_array()[i]);
        // A KOT that is left and that `pk` covers belongs to a bill other than the settled one. If
        // the payment covers two of three KOTs and the third is on a newer print, `pr` and `pk`
        // stay; if no print covers the third, both go and it can be billed anew.
        hasOtherBill |= isPrinted[i];
    }
    if (left.empty())
        return change.free();
    change.order["k"] = std::move(left);
    if (!hasOtherBill)
        for (const char *key : {"pr", "pk"})
            change.order.stable_erase(key);
    const QSet<QString> lineIds = linesOn(change.order);
    // A part bill stays only while at least one of its lines is still on the order; `lineIds` is
    // therefore taken after `k` was replaced.
    keepEntries(change.order, "bl", [&lineIds](const Json &part) {
        return std::ranges::any_of(elementsOf(at(part, 2)), [&lineIds](const Json &line) { return lineIds.contains(anyText(at(line, 0))); });
    });
    forgetGoneKots(change.order);
    change.store();
}

struct Operation {
    std::string_view name;
    void (*apply)(Change &change);
    bool opens = false;                      // an order on a free table; the others need one
};

// A name that isn't listed here is ignored. `merge` may open an order, so a free table can take in
// others.
constexpr Operation operations[] = {
    {"kot", sendKot, true},
    {"hold", hold, true},
    {"unhold", unhold},
    {"note", annotate},
    {"move", move},
    {"merge", merge, true},
    {"unmerge", unmerge},
    {"part", addPartBill},
    {"print", printBill},
    {"kp", kotsWerePrinted},
    {"st", setStatus},
    {"rm", removeItems},
    {"cancel", cancel},
    {"close", close},
};

}

void applyRunOpLocally(JsonObject &documents, const JsonObject &operation, qint64 seconds, const Actor &actor)
{
    const std::string name = textAt(operation, "op").value_or(QString()).toStdString();
    const auto known = std::ranges::find(operations, name, &Operation::name);
    const auto doc = textAt(operation, "doc");
    if (known == std::end(operations) || !doc)
        return;
    // People may name any of the joined tables; the work is done at the main one.
    const std::string table = mainTable(documents, doc->toStdString());
    Change change{.documents = documents, .operation = operation, .seconds = seconds, .actor = actor, .table = table, .order = orderOf(documents, table)};
    const auto meant = numberAt(operation, "ro");
    if (change.order.empty()) {
        // An operation with `ro` is meant for an order that exists, so it never opens a new one,
        // not even "kot".
        if (!known->opens || meant)          // the guests whom it was meant for have left
            return;
        // The time becomes the order's number. Nothing reaches the documents until the function
        // stores it.
        change.order = {{"o", seconds}, {"by", actor.toJson()}, {"k", JsonArray()}};
    } else if (meant && meant != numberAt(change.order, "o")) {
        // Other guests sit there now. An operation without `ro` goes to whichever order the table
        // has.
        return;
    }
    known->apply(change);
}
