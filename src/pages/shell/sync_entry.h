#pragma once
// What the navigation pane says about the cloud.
#include "features/auth/sync_controller.h"

struct SyncEntry {
    QString icon;     // a name from Icons
    QString tone;     // a colour's role in the palette
    QString label, hint;
    bool operator==(const SyncEntry &) const = default;
};
SyncEntry syncEntryFor(const SyncStatus &status, bool online, const Unsynced &unsynced);
