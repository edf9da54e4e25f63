#pragma once
// The clock that all devices of a restaurant share, as far as the server has told its time. Changes are stamped with it, and a device
// whose own clock is wrong goes by it once it has heard of it since the computer started: an older difference may have been put right.
#include "core/db/tx.h"
#include "core/json/json.h"

qint64 stampNow(Tx &tx);   // milliseconds

// `serverNow` is what a reply said; anything but a number is ignored.
void recordServerTime(Tx &tx, const Json *serverNow);
void recallServerTime(Tx &tx);   // at the program's start
bool isTimeUnsure(Tx &tx);       // not heard since the computer started: who has something to tell asks first

// The clock that a till goes by was set since the computer started: by somebody, by the network, or because the server was heard.
struct ClockChange {
    qint64 from = 0, to = 0, ahead = 0;      // what was stored from…to by the old one happened that much later: by whole seconds
    bool moves(qint64 &milliseconds) const;  // one that lies there
    void moveAll(Json &json) const;          // all that do, in milliseconds or seconds: no restaurant's amounts are as high
};
std::optional<ClockChange> clockChange(Tx &tx, const QString &who);      // each is told once to whoever has asked before
void followClock(Tx &tx);    // moves what is kept of other devices, and what waits for the server but for bills and boards
