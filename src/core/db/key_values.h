#pragma once
// Settings of this device, caches, and the wipe that a change of account brings.
#include "core/db/tx.h"
#include <optional>

std::optional<QString> getValue(Tx &tx, const QString &key);
void setValue(Tx &tx, const QString &key, const std::optional<QString> &value);   // nothing removes the key

// Tells this installation from every other one. Made on first use, and kept for good.
QString installId(Tx &tx);

// The file remembers its computer. On another one it is a copy, perhaps with its first till still at work: it becomes an installation
// of its own, with a new series for its bills, and works for no other device. `movedKey` is there until the person was told.
void settleOn(Tx &tx, const QByteArray &computer);       // empty: this one can't be told from others
inline const QString movedKey = QStringLiteral("install.moved");

// Removes all that belongs to the account. A few keys of the device itself stay, and what it is in a restaurant, such as its printers and
// its place in the local network: until somebody signs in who doesn't work there.
void wipeAccountData(Tx &tx);
void forgetOtherRestaurants(Tx &tx, const QStringList &restaurants);   // than these, in which the next person works

std::string keyValueTopic(const QString &key);
