#pragma once
// Who rides for the restaurant, for those at the counter.
#include "features/delivery/rider_accounts.h"
#include "features/delivery/rider_choice.h"

struct RiderRow {
    QString uid, name;
    std::optional<MoneyAccount> account = {};        // with their cash
    std::optional<RiderDuty> duty = {};
    int out = 0;                                     // deliveries
    bool isOnDuty() const { return duty && duty->onDuty; }
};
// Those on duty first. `staff`: who may deliver, as far as that is known.
QList<RiderRow> riderRows(const RiderAccounts &accounts, const Deliveries &deliveries, const RiderDuties &duties, const QList<Actor> &staff);
QString lastHandoverText(const RiderDuty &duty, const std::function<QString(qint64)> &money);   // "Last handover 4:10 PM · ₹2300 · exact · to Ramesh"
