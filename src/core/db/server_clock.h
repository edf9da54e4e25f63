#pragma once
// The clock that all devices of a restaurant share, as far as the server has told its time. Changes are stamped with it, and a device
// whose own clock is wrong goes by it once it has heard of it since the computer started: an older difference may have been put right.
#include "core/clock.h"
#include "core/db/tx.h"
#include "core/json/json.h"

qint64 stampNow(Tx &tx, const Clock &clock);   // milliseconds

// `serverNow` is what a reply said; anything but a number is ignored.
void recordServerTime(Tx &tx, const Clock &clock, const Json *serverNow);
void recallServerTime(Tx &tx, const Clock &clock);   // at the program's start
