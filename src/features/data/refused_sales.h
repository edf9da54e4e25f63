#pragma once
// Money and stock of a bill that the server refused. It may take the bill after all, once the person may bill again: then they go along.
#include "core/db/outbox.h"

void keepForItsBill(Tx &tx, const OutboxRow &refused);   // which is out of the queue, and undone here
bool sendWithItsBill(Tx &tx, const QString &restaurantId, const QString &billId);  // says whether there was something
