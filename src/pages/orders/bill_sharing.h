#pragma once
// Hands a saved bill over for a message to the guest: its picture lies among the downloads, its text can be pasted.
#include "core/async/task.h"
#include "features/account/account.h"
#include "features/billing/bill_models.h"

Task<> shareBill(const QObject *page, Restaurant restaurant, Bill bill);
