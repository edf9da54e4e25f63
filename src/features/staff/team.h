#pragma once
// Who works in a restaurant, as this device last heard it from the cloud account.
#include "core/providers.h"
#include <QList>

class Tx;

struct TeamMember {
    QString id, name, role;                  // "owner", "cashier" …
    bool operator==(const TeamMember &) const = default;
};

QList<TeamMember> storedTeam(Tx &tx, const QString &restaurantId);

// Empty until it was loaded once. Each call has it loaded anew, if the account can be reached.
std::shared_ptr<Live<QList<TeamMember>>> teamProvider(Providers &providers, const QString &restaurantId);
