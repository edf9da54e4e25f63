#pragma once
// The kitchen's tickets of a saved bill, to be printed again or to tell that nobody wants it any more.
#include "features/billing/bill_models.h"
#include "features/printing/kot_ticket.h"

QList<KotSlip> kotSlipsOf(const Bill &bill, bool isCancelled);   // by KOT, the lowest number first

// Whether something of a cancelled or changed bill may still be on the fire.
bool kitchenMayCook(const Bill &bill, qint64 now);
// Then the lines of a bill that was paid at once bear the number of its KOT, as others do, and what is added is told from them.
Bill markedForKitchen(Bill bill, qint64 now);
QString cancelSlipMessage(const Bill &bill);
