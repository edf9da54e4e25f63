/*
 * Builds the floor from its stored document and the patches that are still pending. floorNow lays
 * each pending patch over the stored JSON and parses only the result, so commands and pages see
 * changes that the stored document doesn't have yet. Patches work on whole entries: what an entry
 * leaves out is lost, except the table's key, which replacement() carries over. Tables point to
 * their section by id alone, and the reading methods cope with an id that leads nowhere.
 */
#include "features/tables/floor.h"
#include "features/orders/boards.h"
#include "features/tables/natural_order.h"
#include <algorithm>

namespace {

// An entry that can't be read costs no other.
template <class Record>
ById<Record> recordsIn(const JsonObject &entries)
{
    ById<Record> records;
    for (const auto &entry : entries) {
        const QString id = fromJsonText(entry.key());
        // Only defined here and called further down: as_object() throws on anything but an object,
        // so the check must come before the call.
        const auto read = [&] { return Record::fromJson(id, entry.value().as_object()); };
        if (!entry.value().is_object())
            continue;
        if (auto record = unlessMalformed(read))
            records.add(*std::move(record));
    }
    return records;
}

template <class Record>
QList<Record> inOrder(QList<Record> records)
{
    // Entries of equal order go by name, T2 before T10. Tables made by addTables get no order of
    // their own, so among them the names decide.
    std::ranges::sort(records, [](const Record &a, const Record &b) {
        return a.order == b.order ? naturalCompare(a.name, b.name) < 0 : a.order < b.order;
    });
    return records;
}

// A table keeps the key of its QR code, unless the patch asks for a new one.
JsonObject replacement(JsonObject entry, const JsonObject &old)
{
    // The presence of "nq" counts, not its value. It is a request and no part of a table, so it is
    // taken out before the entry goes into the document.
    const bool wantsNewKey = entry.contains("nq");
    entry.stable_erase("nq");
    // The old key wins over one in the patch unless a new one was asked for.
    if (const Json *key = old.if_contains("q"); key && !wantsNewKey)
        entry["q"] = *key;
    return entry;
}

}

FloorSection FloorSection::fromJson(const QString &id, const JsonObject &json)
{
    return {.id = id, .name = maybeText(json, "n").value_or(QString()), .order = maybeWhole(json, "o").value_or(0)};
}

JsonObject FloorSection::toJson() const
{
    JsonObject json{{"n", jsonText(name)}};
    putWhole(json, "o", order);
    return json;
}

DiningTable DiningTable::fromJson(const QString &id, const JsonObject &json)
{
    return {
        .id = id,
        .name = maybeText(json, "n").value_or(QString()),
        .sectionId = maybeText(json, "s").value_or(QString()),
        .order = maybeWhole(json, "o").value_or(0),
        .seats = maybeWhole(json, "c"),
        .qrKey = maybeText(json, "q"),
        .outOfService = flagAt(json, "x"),
    };
}

JsonObject DiningTable::toJson() const
{
    JsonObject json{{"n", jsonText(name)}, {"s", jsonText(sectionId)}};
    putWhole(json, "o", order);
    if (seats)
        json["c"] = *seats;
    putText(json, "q", qrKey);
    putFlag(json, "x", outOfService);
    return json;
}

JsonObject DiningTable::withOutOfService(bool isOut) const
{
    DiningTable changed = *this;
    // Without a key in the patch, replacement() puts the stored one back.
    changed.qrKey.reset();
    changed.outOfService = isOut;
    return changed.toJson();
}

Floor Floor::fromJson(const JsonObject &json)
{
    return {.sections = recordsIn<FloorSection>(groupAt(json, "s")), .tables = recordsIn<DiningTable>(groupAt(json, "t"))};
}

JsonObject Floor::patched(JsonObject document, const JsonObject &patch)
{
    for (const auto &change : patch) {
        const std::string_view key(change.key().data(), change.key().size());
        // substr(2) below throws on a key shorter than two characters.
        if (key.size() < 2)
            continue;
        // A group that is missing or no object becomes an empty object, so a patch can also start
        // a new floor.
        Json &group = document[key.starts_with("s.") ? "s" : "t"];
        JsonObject &entries = group.is_object() ? group.get_object() : group.emplace_object();
        const std::string_view id = key.substr(2);
        if (change.value().is_null())
            entries.stable_erase(id);
        else if (change.value().is_object())
            entries[id] = replacement(change.value().get_object(), groupAt(entries, id));
    }
    return document;
}

QString Floor::nameOf(const QString &tableId) const
{
    const DiningTable *table = tables.find(tableId);
    return table ? table->name : tableId;
}

QList<FloorSection> Floor::sortedSections() const
{
    return inOrder(sections.all());
}

QList<FloorSection> Floor::shownSections() const
{
    // The added section has an empty id, and tablesIn() takes that same id for the tables without
    // a section.
    QList<FloorSection> shown = sortedSections();
    if (!tablesIn(QString()).isEmpty())
        shown << FloorSection{.id = {}, .name = QStringLiteral("Other tables")};
    return shown;
}

QList<DiningTable> Floor::tablesIn(const QString &sectionId) const
{
    QList<DiningTable> inside = tables.all();
    // A table whose section is gone counts as one with an empty section id. If "a1" was deleted,
    // its tables are found under the empty id and no longer under "a1".
    inside.removeIf([&](const DiningTable &table) { return (sections.contains(table.sectionId) ? table.sectionId : QString()) != sectionId; });
    return inOrder(inside);
}

Floor floorNow(Tx &tx, const QString &restaurantId)
{
    JsonObject document = groupAt(storedBoard(tx, restaurantId, DocKind::floorPlan), "floor");
    // Each patch works on the result of the one before, so the last one to name an entry decides
    // it.
    for (const PendingOrderChange &pending : pendingOrderChanges(tx, restaurantId, DocKind::floorPlan))
        document = Floor::patched(std::move(document), groupAt(pending.change, "patch"));
    return Floor::fromJson(document);
}

std::shared_ptr<Live<Floor>> floorProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::floorPlan, floorNow);
}
