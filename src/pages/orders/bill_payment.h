#pragma once
// Takes the payment for a saved bill that waits for it, of the counter or of a table. Says how it went, and opens the drawer for cash.
#include "core/async/task.h"
#include "features/billing/bill_models.h"

struct Restaurant;

// Gives the settled bill; nothing when the person thinks better of it.
Task<std::optional<Bill>> takeBillPayment(const QObject *page, Restaurant restaurant, Bill bill);
