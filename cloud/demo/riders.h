#pragma once
// No device here tells where its rider is. So those of the demo restaurant are played: whoever has orders on the way is between the
// restaurant and the next door.
#include "cloud/store/store.h"

struct Restaurant;

namespace cloud {

struct Services;

void moveRiders(Tx &tx, Services &services, const Restaurant &restaurant);

}
