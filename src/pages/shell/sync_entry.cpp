/*
 * Turns the sync state into the icon, colour, label and hint of one entry. It keeps no state: the
 * same input gives the same entry.
 */
#include "pages/shell/sync_entry.h"

SyncEntry syncEntryFor(const SyncStatus &status, bool online, const Unsynced &unsynced)
{
    // Being offline outranks whatever phase was reported last.
    const SyncPhase phase = online ? status.phase : SyncPhase::Offline;
    const bool atRest = phase == SyncPhase::Synced || phase == SyncPhase::Idle, isStranded = !unsynced.stranded.isEmpty();
    const QString ask = QStringLiteral("Click to see what waits");       // no click sends it, nor does the internet
    // Waiting changes replace only the two restful phases. With 3 waiting, "Synced" becomes "3 to
    // sync", while offline, syncing, failed and billed twice keep their own words.
    if (unsynced.count > 0 && atRest)
        return {.icon = "offline", .tone = "warningInk", .label = QStringLiteral("%1 to sync").arg(unsynced.count), .hint = isStranded ? ask : QStringLiteral("Click to sync now")};
    // There is no default, so the compiler can warn when a new phase has no case here.
    switch (phase) {
    case SyncPhase::Idle: return {.icon = "synced", .tone = "textSecondary", .label = "Not synced", .hint = "Click to sync now"};
    case SyncPhase::Syncing: return {.icon = "syncing", .tone = "accentText", .label = "Syncing", .hint = "Sending and fetching changes"};
    case SyncPhase::Synced: return {.icon = "synced", .tone = "accentText", .label = "Synced", .hint = "All changes are in the cloud"};
    case SyncPhase::Offline: return {.icon = "offline", .tone = "warningInk", .label = "Offline", .hint = isStranded ? ask : QStringLiteral("Saved on this PC; syncs when back online")};
    case SyncPhase::BilledTwice: return {.icon = "warning", .tone = "warningInk", .label = "Billed twice", .hint = status.error.value_or(QString())};
    case SyncPhase::Failed: break;
    }
    return {.icon = "syncFailed", .tone = "danger", .label = "Sync failed", .hint = status.error.value_or("Click to try again")};
}
