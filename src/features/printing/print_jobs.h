#pragma once
// What is printed, on its way to the device that prints it.
#include "features/printing/bill_ticket.h"
#include "features/printing/kot_ticket.h"

// `stored`: the bill as it is stored; where it isn't, its own data go.
JsonObject billJobPayload(const BillSlip &slip, JsonObject stored = {});
JsonObject kotJobPayload(const KotSlip &kot, const std::optional<QString> &tableId = {});

// Nothing for what can't be read.
std::optional<BillSlip> billFromPayload(const JsonObject &payload);
std::optional<KotSlip> kotFromPayload(const JsonObject &payload);

QString jobLabel(const JsonObject &job);     // "KOT #12", "Bill A-7"; of a whole job, see PrintStations::send
