#pragma once
// What is stored when a restaurant's settings change: on this device, on another one of the restaurant, or on the server.
#include "core/db/lan_overlay.h"
#include "core/db/outbox.h"

// Queues a patch that was checked, and applies it here. Without an id the change gets one.
void storeSettingsChange(Tx &tx, const QString &restaurantId, const JsonObject &patch, const QString &id = {});

// The server's document with every change that still waits replayed on it, oldest first.
JsonObject settingsWithPending(Tx &tx, const QString &restaurantId, const JsonObject &serverSettings, const LanOverlay &overlay);

// What the server answers to changes that were sent. `confirmed`: what others had told of the server before that. Gives those taken.
QStringList storeSettingsReply(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const QStringList &confirmed, const JsonObject &reply);

// A waiting change of this device, for the others.
LanItem settingsItem(Tx &tx, const OutboxRow &change, const QString &deviceId);

// Applies what others changed, except where a newer change is known, and hears what the server has answered them. False when there
// was nothing new.
bool mergeSettingsItems(Tx &tx, const LanOverlay &overlay, const QString &restaurantId, const std::vector<LanItem> &items);
