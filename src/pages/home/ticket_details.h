#pragma once
// One order of the kitchen in full.
#include "features/billing/bill_models.h"
#include "features/delivery/delivery.h"
#include "features/kitchen/kitchen_tickets.h"
#include <QVariant>

struct TicketFacts {
    KitchenTicket ticket;
    const RunOrder *order = nullptr;         // of its table, while its guests are there
    const Bill *bill = nullptr;
    const Delivery *delivery = nullptr;
    const ById<Customer> *customers = nullptr;
    std::function<QString(qint64 paise)> money;
    std::function<QString(const QString &id)> accountName;
    qint64 now = 0;
    QSet<QString> busy = {};                 // lines that move just now
    bool mayMove = true;                     // the person moves them; else there is no action
};

// title, kind, type, brand, detail, stage; figures: {label, value, note, tone}; notes; heading, facts: {icon, label, value}, kots: {no, isThis};
// counts; lines: {lineId, quantity, name, detail, note, stage, differs, done, action, busy}; sumLabel, sum; open, action, isServing.
QVariantMap ticketDetails(const TicketFacts &facts);
QString ticketKind(const KitchenTicket &ticket);         // "Takeaway", or the app that brings it
OrderType ticketType(const KitchenTicket &ticket);       // a table's parcel is the table's
