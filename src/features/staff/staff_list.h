#pragma once
// Who works in a restaurant and who is about to join, as the cloud account tells its owner.
#include "core/json/json.h"
#include <QStringList>

struct StaffPlace {
    QString id, name, role;                  // a restaurant, and what they are there
    static std::vector<StaffPlace> listFrom(const Json *value);
};
QString staffPlacesText(const std::vector<StaffPlace> &places);        // "Cashier at Spice Route"

struct StaffMember {
    QString id, name, role;
    qint64 joinedAt = 0;                     // seconds
    std::optional<QStringList> perms = {};   // nothing: the role's own
    bool custom = false;
    std::vector<StaffPlace> also = {};       // other restaurants of the same owner

    QStringList effectivePerms() const;
};

enum class InviteStatus { Pending, Joined, Expired, Revoked };

struct StaffInvite {
    QString id, name, role;
    InviteStatus status = InviteStatus::Revoked;
    qint64 expiresAt = 0;
    std::optional<QString> staffId = {};     // of a new code for somebody who works here
    std::optional<QStringList> perms = {};

    static StaffInvite fromJson(const JsonObject &json);               // throws JsonProblem
    InviteStatus statusAt(qint64 now) const;
    QStringList effectivePerms() const;
};

struct OtherStaff {                          // works for the same owner, but not here
    QString id, name;
    std::vector<StaffPlace> places;
    QString suggestedRole() const;
};

struct StaffList {
    std::vector<StaffMember> staff;
    std::vector<StaffInvite> invites;
    std::vector<OtherStaff> others;

    static StaffList fromJson(const JsonObject &json);
};

struct NewStaffCode {
    QString code;
    StaffInvite invite;
};

QString staffTimeLeft(qint64 seconds);       // "in 8h 5m"
QString permCount(qsizetype count);          // "1 permission"
