#include "core/db/lan_overlay.h"
#include "core/db/key_values.h"
#include <algorithm>
#include <map>

namespace {

constexpr qint64 hour = 3'600'000;
constexpr qint64 itemsLast = 72 * hour, doneLasts = 26 * hour;

struct Entry {
    LanItem item;
    qint64 seen = 0;                 // when this device first kept it
    std::optional<qint64> ok = {};   // when it was confirmed
};

// When each confirmed change was, so that one that comes again from another device isn't taken twice.
using Done = std::map<QString, qint64>;

QString itemsKey(const QString &name, const QString &restaurantId) { return "lan." + name + '.' + restaurantId; }
QString doneKey(const QString &name, const QString &restaurantId) { return "lan." + name + ".done." + restaurantId; }

// What is stored under a key. Damaged text counts as none and is written over by the next change.
Json stored(Tx &tx, const QString &key)
{
    return parseJson(getValue(tx, key).value_or(QString()).toStdString()).value_or(Json());
}

void store(Tx &tx, const QString &key, const Json &value, bool isEmpty)
{
    setValue(tx, key, isEmpty ? std::nullopt : std::optional(QString::fromStdString(writeJson(value))));
}

std::vector<Entry> readEntries(Tx &tx, const QString &key, qint64 now)
{
    std::vector<Entry> entries;
    const Json list = stored(tx, key);
    if (!list.is_array())
        return entries;
    for (const Json &element : list.get_array()) {
        auto item = LanItem::fromJson(element);
        if (!item)
            continue;
        const JsonObject &object = element.get_object();
        const qint64 seen = wholeAt(object, "seen").value_or(now);
        if (now - seen <= itemsLast)
            entries.push_back({.item = std::move(*item), .seen = seen, .ok = wholeAt(object, "ok")});
    }
    return entries;
}

void writeEntries(Tx &tx, const QString &key, const std::vector<Entry> &entries)
{
    JsonArray list;
    for (const Entry &entry : entries) {
        JsonObject object = entry.item.toJson();
        object["seen"] = entry.seen;
        if (entry.ok)
            object["ok"] = *entry.ok;
        list.push_back(std::move(object));
    }
    store(tx, key, list, list.empty());
}

Done readDone(Tx &tx, const QString &key, qint64 now)
{
    Done done;
    const Json object = stored(tx, key);
    if (!object.is_object())
        return done;
    for (const auto &member : object.get_object())
        if (const auto at = wholeOf(member.value()); at && now - *at <= doneLasts)
            done.emplace(QString::fromStdString(member.key()), *at);
    return done;
}

void writeDone(Tx &tx, const QString &key, const Done &done)
{
    JsonObject object;
    for (const auto &[id, at] : done)
        object[id.toStdString()] = at;
    store(tx, key, object, object.empty());
}

}

std::vector<LanItem> LanOverlay::items(Tx &tx, const QString &restaurantId, int keptFor) const
{
    const qint64 now = m_clock.milliseconds();
    std::vector<LanItem> items;
    for (Entry &entry : readEntries(tx, itemsKey(m_name, restaurantId), now))
        if (keptFor == 0 || now - entry.seen > keptFor)
            items.push_back(std::move(entry.item));
    return items;
}

QStringList LanOverlay::okIds(Tx &tx, const QString &restaurantId) const
{
    QStringList ids;
    for (const Entry &entry : readEntries(tx, itemsKey(m_name, restaurantId), m_clock.milliseconds()))
        if (entry.ok)
            ids << entry.item.id;
    return ids;
}

QStringList LanOverlay::markOk(Tx &tx, const QString &restaurantId, const QStringList &ids) const
{
    const qint64 now = m_clock.milliseconds();
    const QString key = itemsKey(m_name, restaurantId);
    std::vector<Entry> entries = readEntries(tx, key, now);
    QStringList kinds;
    bool isMarked = false;
    for (Entry &entry : entries) {
        if (entry.ok || !ids.contains(entry.item.id))
            continue;
        entry.ok = now;
        isMarked = true;
        if (const QString kind = textAt(entry.item.data, "k").value_or(QString()); !kinds.contains(kind))
            kinds << kind;
    }
    Done done = readDone(tx, doneKey(m_name, restaurantId), now);
    for (const QString &id : ids)
        done.emplace(id, now);
    writeDone(tx, doneKey(m_name, restaurantId), done);
    if (isMarked)
        writeEntries(tx, key, entries);
    return kinds;
}

void LanOverlay::drop(Tx &tx, const QString &restaurantId, const QStringList &ids) const
{
    const QString key = itemsKey(m_name, restaurantId);
    std::vector<Entry> entries = readEntries(tx, key, m_clock.milliseconds());
    if (std::erase_if(entries, [&](const Entry &entry) { return ids.contains(entry.item.id); }) > 0)
        writeEntries(tx, key, entries);
}

std::vector<LanItem> LanOverlay::add(Tx &tx, const QString &restaurantId, const std::vector<LanItem> &items) const
{
    const qint64 now = m_clock.milliseconds();
    const QString key = itemsKey(m_name, restaurantId);
    std::vector<Entry> entries = readEntries(tx, key, now);
    const Done done = readDone(tx, doneKey(m_name, restaurantId), now);
    std::vector<LanItem> added;
    for (const LanItem &item : items) {
        if (done.contains(item.id) || std::ranges::any_of(entries, [&](const Entry &entry) { return entry.item.id == item.id; }))
            continue;
        entries.push_back({.item = item, .seen = now});
        added.push_back(item);
    }
    if (!added.empty())
        writeEntries(tx, key, entries);
    return added;
}

std::string LanOverlay::topic(const QString &restaurantId) const
{
    return keyValueTopic(itemsKey(m_name, restaurantId));
}
