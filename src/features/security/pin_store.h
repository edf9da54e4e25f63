#pragma once
// The PIN of this device, what it guards, and the waits after wrong ones. A PIN is stored salted and hashed, whole or not at all.
#include "core/db/tx.h"
#include "features/security/pin_policy.h"

struct PinCheck {
    enum Result { Right, Wrong, Wait } result = Wrong;
    int triesLeft = 0;                       // before a wait; 0 also when one has just begun
    qint64 wait = 0;                         // milliseconds until the next try
};

bool isPin(const QString &digits);           // 4 to 6 of them
bool isWeakPin(const QString &digits);       // 1111, 1234, 4321

PinPolicy storedPinPolicy(Tx &tx);
void storePinPolicy(Tx &tx, const PinPolicy &policy);
void storePin(Tx &tx, qint64 now, const QString &pin);     // the first one switches the lock on
void removePin(Tx &tx);

std::optional<int> pinLength(Tx &tx);        // nothing when it was never typed or set here
PinCheck checkPin(Tx &tx, qint64 now, const QString &pin);   // a wrong one counts
bool pinMatchesQuietly(Tx &tx, const QString &pin);          // while somebody types; a miss counts nothing
PinCheck countWrongPin(Tx &tx, qint64 now);

// What is left of a wait that began before the program was started; never more than the longest, wherever the clock was.
qint64 storedPinWait(Tx &tx, qint64 now);
