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

// What somebody has to do in place of a slip that doesn't print. `lines`: those of it that the kitchen hasn't heard of.
QString tellKitchen(const KotSlip &kot, const QList<BillLine> &lines);
QString kitchenNews(const KotSlip &kot, const QList<BillLine> &lines);      // "KOT #4 without 1 Naan"

QString toldKey(const QString &jobId);       // beside a job on its board: somebody was asked to tell the kitchen
QString jobLabel(const JsonObject &job);     // "KOT #12", "Bill A-7"; of a whole job, see PrintStations::send
