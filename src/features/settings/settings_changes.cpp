/*
 * Keeps the stored settings equal to the server's document plus the changes that it may not have
 * yet: this device's, from the outbox, and those of other devices, from the LAN overlay. Every
 * change is sorted by its stamp "at", so that patches are replayed oldest first and the latest
 * wins. A local or a received change is patched onto the stored settings, while a server reply
 * rebuilds them from its own document. All of it runs in the caller's transaction, so queue and
 * settings change together.
 */
#include "features/settings/settings_changes.h"
#include "core/db/restaurants.h"
#include "core/db/server_clock.h"
#include "features/settings/logos.h"
#include "features/settings/settings_patch.h"
#include <QUuid>
#include <algorithm>
#include <map>

namespace {

struct Change {
    JsonObject patch;
    JsonObject logos;   // pictures that come with a change from another device
};
using Changes = std::multimap<qint64, Change>;   // by the clock that all devices share

// Leaves out what no device should apply, whoever sent it.
void add(Changes &changes, const JsonObject &data)
{
    const JsonObject &patch = groupAt(data, "patch");
    // A change without a stamp counts as made at 0, so it yields to those that have one.
    if (!settingsPatchProblem(patch))
        changes.emplace(wholeAt(data, "at").value_or(0), Change{.patch = patch, .logos = groupAt(data, "img")});
}

void add(Changes &changes, const std::vector<OutboxRow> &rows)
{
    for (const OutboxRow &row : rows)
        add(changes, parseJsonObject(row.data));
}

void add(Changes &changes, const std::vector<LanItem> &items)
{
    for (const LanItem &item : items)
        add(changes, item.data);
}

bool isSettingsItem(const LanItem &item)
{
    // Items of other kinds may come in the same list, and a patch with a problem is not taken into
    // the overlay at all.
    return textAt(item.data, "k") == "settings" && !settingsPatchProblem(groupAt(item.data, "patch"));
}

bool isWithin(std::string_view outer, std::string_view path)
{
    // The character after the prefix must be a dot: "bd" contains "bd.st" but not "bdx".
    return path.starts_with(outer) && (path.size() == outer.size() || path[outer.size()] == '.');
}

bool overlaps(const JsonObject &patch, std::string_view path)
{
    // Both directions count: a new "bd" replaces an older "bd.st", and a new "bd.st" alters what
    // an older "bd" had set.
    return std::ranges::any_of(patch, [&](const auto &entry) { return isWithin(entry.key(), path) || isWithin(path, entry.key()); });
}

// What is left of a patch once newer changes have had their say.
JsonObject stillValid(const JsonObject &patch, qint64 at, const Changes &known)
{
    JsonObject left;
    // Each path is judged by itself, so a patch can lose one key to a later change and still apply
    // the others. A change stamped 100 loses a path to one stamped 101.
    for (const auto &entry : patch)
        if (std::none_of(known.upper_bound(at), known.end(), [&](const auto &newer) { return overlaps(newer.second.patch, entry.key()); }))
            left[entry.key()] = entry.value();
    return left;
}

void applyHere(Tx &tx, const QString &restaurantId, const JsonObject &patch)
{
    // Nothing is applied when the restaurant has no row on this device.
    if (const auto row = restaurantRow(tx, restaurantId))
        saveRestaurantSettings(tx, restaurantId, writeJson(applySettingsPatch(parseJsonObject(row->settings), patch)));
}

}

void storeSettingsChange(Tx &tx, const QString &restaurantId, const JsonObject &patch, const QString &id)
{
    Changes waiting;
    add(waiting, pendingChanges(tx, restaurantId));
    qint64 at = stampNow(tx);
    // The last key in the map is the latest stamp. If that is 500 and the clock now says 450, the
    // new change gets 501.
    if (!waiting.empty())   // a clock that was set back must not let an earlier change win
        at = std::max(at, waiting.rbegin()->first + 1);
    addToOutbox(tx, {.id = id.isEmpty() ? QUuid::createUuid().toString(QUuid::WithoutBraces) : id, .restaurantId = restaurantId, .kind = "settings",
                     .docId = "settings", .op = "patch", .data = writeJson({{"at", at}, {"patch", patch}}), .createdAt = tx.clock().milliseconds()});
    applyHere(tx, restaurantId, patch);
}

JsonObject settingsWithPending(Tx &tx, const QString &restaurantId, const JsonObject &serverSettings, const LanOverlay &overlay)
{
    Changes changes;
    add(changes, overlay.items(tx, restaurantId));
    // Equal stamps keep the order in which they were added, and the patch applied last wins. That
    // is why these are added after the overlay's.
    add(changes, pendingChanges(tx, restaurantId));   // at the same moment this device's own wins
    JsonObject settings = serverSettings;
    for (const auto &[at, change] : changes)
        settings = applySettingsPatch(settings, change.patch);
    return settings;
}

QStringList storeSettingsReply(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const QStringList &confirmed, const JsonObject &reply)
{
    QStringList acks;
    for (const Json &ack : elementsOf(memberOf(reply, "acks")))
        if (const auto id = textOf(ack))
            acks << *id;
    const JsonObject &restaurant = needObject(reply, "restaurant");
    const auto serverTime = wholeAt(reply, "now");
    recordServerTime(tx, memberOf(reply, "now"));
    overlay.drop(tx, restaurantId, confirmed);
    overlay.fetched(tx, restaurantId, serverTime);
    overlay.forgetOld(tx, restaurantId);
    removeFromOutbox(tx, acks);
    tellPeers(tx, restaurantId, {.taken = acks, .serverTime = serverTime});
    // Must come after the removals above. A change that the server has taken would otherwise be
    // replayed on its document and could undo a newer value there.
    const JsonObject settings = settingsWithPending(tx, restaurantId, needObject(restaurant, "settings"), overlay);
    saveRestaurantSettings(tx, restaurantId, writeJson(settings), needWhole(restaurant, "v"));
    return acks;
}

LanItem settingsItem(Tx &tx, const OutboxRow &change, const QString &deviceId)
{
    JsonObject data = parseJsonObject(change.data);
    data["k"] = "settings";
    // Pictures are added to the item for other devices only; the outbox row holds just the local
    // key.
    if (JsonObject logos = waitingLogos(tx, groupAt(data, "patch")); !logos.empty())
        data["img"] = std::move(logos);
    return {.id = change.id, .dev = deviceId, .data = std::move(data)};
}

bool mergeSettingsItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items)
{
    Changes known, fresh;
    // Items also carry what the server answered to earlier changes, and this is dealt with before
    // any new change is applied.
    for (const LanItem &item : items) {
        const auto [taken, refused, serverTime] = answersIn(item);
        overlay.markOk(tx, restaurantId, taken, serverTime);
        overlay.markOk(tx, restaurantId, refused);
        overlay.drop(tx, restaurantId, refused);
    }
    // Read after the refused changes were dropped, so that none of those can hold back an incoming
    // one.
    add(known, pendingChanges(tx, restaurantId));
    add(known, overlay.items(tx, restaurantId));
    std::vector<LanItem> readable;
    std::ranges::copy_if(items, std::back_inserter(readable), isSettingsItem);
    // Only what the overlay gives back counts as new, and the return value rests on that.
    add(fresh, overlay.add(tx, restaurantId, readable));
    for (const auto &[at, change] : fresh) {
        const JsonObject patch = stillValid(change.patch, at, known);
        applyHere(tx, restaurantId, patch);
        // Goes through the paths that were left, not the whole patch: there is one print slot, and
        // an outdated logo must not take it from a newer one.
        for (const auto &entry : patch)
            if (isLocalLogo(entry.value()))
                takeLogo(tx, restaurantId, *textOf(entry.value()), change.logos);
    }
    return !fresh.empty();
}
