#pragma once
// Hands a saved bill over for a message to the guest: its picture lies among the downloads, its text can be pasted.
#include "core/async/task.h"
#include "features/account/account.h"
#include "features/billing/bill_models.h"

Task<> shareBill(const QObject *page, Restaurant restaurant, Bill bill);

// Tells that the bill is saved, and offers to send it to its customer. False, and nothing is told: the restaurant doesn't want that, or there
// is no number.
bool offerToSend(const QObject *page, const Restaurant &restaurant, const Bill &bill, const QString &text);
