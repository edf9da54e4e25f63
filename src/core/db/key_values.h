#pragma once
// Settings of this device, caches, and the wipe that a change of account brings.
#include "core/db/tx.h"
#include <optional>

std::optional<QString> getValue(Tx &tx, const QString &key);
void setValue(Tx &tx, const QString &key, const std::optional<QString> &value);   // nothing removes the key
bool hasValueUnder(Tx &tx, const QString &beginning);                             // of its key

// Tells this installation from every other one. Made on first use, and kept for good.
QString installId(Tx &tx);

// Removes all that belongs to the account. Only a few keys of the device itself stay.
void wipeAccountData(Tx &tx);

std::string keyValueTopic(const QString &key);
