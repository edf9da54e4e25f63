#pragma once
// What is printed, on its way to the device that prints it.
#include "core/async/task.h"
#include "features/printing/bill_ticket.h"
#include "features/printing/kot_ticket.h"

class OrdersRepository;

// `stored`: the bill as it is stored; where it isn't, its own data go.
JsonObject billJobPayload(const BillSlip &slip, JsonObject stored = {});
JsonObject kotJobPayload(const KotSlip &kot, const std::optional<QString> &tableId = {});

// Nothing for what can't be read.
std::optional<BillSlip> billFromPayload(const JsonObject &payload);
std::optional<KotSlip> kotFromPayload(const JsonObject &payload);

// Tells the running order that has this KOT by now: its guests may have moved since it was sent from that table.
Task<> noteKotPrinted(std::shared_ptr<OrdersRepository> orders, QString restaurantId, QString tableId, qint64 kotNo, Actor actor);
QString jobLabel(const JsonObject &job);     // "KOT #12", "Bill A-7"; of a whole job, see PrintStations::send
