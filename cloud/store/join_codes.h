#pragma once
// Codes with which staff join a restaurant, or sign in to it on another device. Each works once, for 9 hours.
#include "cloud/store/store.h"
#include "core/json/json.h"
#include <QStringList>

namespace cloud {

struct Invite {
    QString restaurantId, name, role;
    std::optional<QStringList> perms = {};     // nothing: the role's own
    std::optional<QString> personId = {};      // who works there already
};

QString addInvite(Tx &tx, const Invite &invite);   // gives the code
JsonObject inviteJson(Tx &tx, const QString &code);          // as the owner sees it
JsonArray invitesOf(Tx &tx, const QString &restaurantId);    // the newest first
void cancelInvite(Tx &tx, const QString &restaurantId, const QString &inviteId);
void cancelInvitesOf(Tx &tx, const QString &restaurantId, const QString &personId);
// Gives the person; refuses a code that is wrong, used or old. `attempt` is a random text of the device, with which it may use the code
// again for ten minutes, for the answer may have got lost.
QString joinWith(Tx &tx, const QString &code, const std::optional<QString> &attempt = {});

}
