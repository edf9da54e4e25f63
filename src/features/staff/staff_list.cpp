/*
 * Turns the JSON that the cloud account sends about a restaurant's staff into plain values, and
 * words some of them for display. StaffList::fromJson reads its three arrays through recordsIn,
 * and the record readers use needText for what an entry can't do without and fall back to empty
 * text or 0 for the rest. Permissions stay optional after reading: effectivePerms looks up the
 * role's preset only when it is called.
 */
#include "features/staff/staff_list.h"
#include "features/staff/perms.h"

namespace {

QString textIn(const JsonObject &json, const char *key)
{
    return textAt(json, key).value_or(QString());
}

bool isTrue(const JsonObject &json, const char *key)
{
    const Json *value = json.if_contains(key);
    return value && value->is_bool() && value->get_bool();
}

// Nothing and an empty list differ: without an array the role's preset counts, while [] means no
// permissions at all. Keys are kept as they come, even those the table of permissions doesn't
// know.
std::optional<QStringList> permsIn(const JsonObject &json)
{
    const Json *value = json.if_contains("perms");
    if (!value || !value->is_array())
        return std::nullopt;
    QStringList keys;
    for (const Json &key : value->get_array())
        if (key.is_string())
            keys << fromJsonText(key.get_string());
    return keys;
}

// One odd record costs that record.
template <class Record, class Read>
std::vector<Record> recordsIn(const JsonObject &json, const char *key, Read read)
{
    std::vector<Record> records;
    const Json *list = json.if_contains(key);
    for (const Json &member : elementsOf(list)) {
        // The try is inside the loop so that the next entry is still read after a throw. Only
        // JsonProblem is caught; any other exception ends the whole read.
        try {
            if (const JsonObject *object = member.if_object())
                records.push_back(read(*object));
        } catch (const JsonProblem &) {
        }
    }
    return records;
}

StaffMember memberIn(const JsonObject &json)
{
    // The perms are taken whatever custom says, unlike those of an invite.
    return {.id = needText(json, "id"), .name = textIn(json, "name"), .role = needText(json, "role"), .joinedAt = wholeAt(json, "joinedAt").value_or(0),
            .perms = permsIn(json), .custom = isTrue(json, "custom"), .also = StaffPlace::listFrom(json.if_contains("also"))};
}

}

std::vector<StaffPlace> StaffPlace::listFrom(const Json *value)
{
    std::vector<StaffPlace> places;
    for (const Json &member : elementsOf(value))
        if (const JsonObject *place = member.if_object())
            places.push_back({.id = textIn(*place, "id"), .name = textIn(*place, "name"), .role = textIn(*place, "role")});
    return places;
}

QString staffPlacesText(const std::vector<StaffPlace> &places)
{
    QStringList parts;
    for (const StaffPlace &place : places)
        parts << staffRoleLabel(place.role) + " at " + place.name;
    return parts.join(", ");
}

QStringList StaffMember::effectivePerms() const
{
    return perms ? *perms : Perms::presetFor(role);
}

StaffInvite StaffInvite::fromJson(const JsonObject &json)
{
    const QString status = textIn(json, "status");
    // A status that is missing or unknown becomes Revoked, so it can't make an invite look open.
    // Without a true "custom" the perms are dropped, and the preset of the role counts.
    return {.id = needText(json, "id"), .name = textIn(json, "name"), .role = needText(json, "role"),
            .status = status == u"pending" ? InviteStatus::Pending : status == u"joined" ? InviteStatus::Joined : status == u"expired" ? InviteStatus::Expired : InviteStatus::Revoked,
            .expiresAt = wholeAt(json, "expiresAt").value_or(0), .staffId = textAt(json, "staffId"), .perms = isTrue(json, "custom") ? permsIn(json) : std::nullopt};
}

InviteStatus StaffInvite::statusAt(qint64 now) const
{
    // Expired from the very second of expiresAt on. A pending invite that came without a time has
    // 0 there and so counts as expired.
    return status == InviteStatus::Pending && now >= expiresAt ? InviteStatus::Expired : status;
}

QStringList StaffInvite::effectivePerms() const
{
    return perms ? *perms : Perms::presetFor(role);
}

QString OtherStaff::suggestedRole() const
{
    // The first fitting place wins: kitchen, then captain gives captain. A role that
    // staffRoleNamed doesn't know, such as "owner", is passed over.
    for (const StaffPlace &place : places)
        if (staffRoleNamed(place.role) && place.role != u"kitchen")
            return place.role;
    return QStringLiteral("cashier");
}

StaffList StaffList::fromJson(const JsonObject &json)
{
    const auto other = [](const JsonObject &person) {
        return OtherStaff{.id = needText(person, "id"), .name = textIn(person, "name"), .places = StaffPlace::listFrom(person.if_contains("at"))};
    };
    return {.staff = recordsIn<StaffMember>(json, "staff", &memberIn), .invites = recordsIn<StaffInvite>(json, "invites", &StaffInvite::fromJson),
            .others = recordsIn<OtherStaff>(json, "others", other)};
}

QString staffTimeLeft(qint64 seconds)
{
    // Cuts off instead of rounding: 29100 seconds are 485 minutes, "in 8h 5m", and 3599 seconds
    // are "in 59m". Zero and negative times end up under a minute.
    const qint64 minutes = seconds / 60;
    if (minutes < 1)
        return QStringLiteral("in under a minute");
    return minutes < 60 ? QStringLiteral("in %1m").arg(minutes) : QStringLiteral("in %1h %2m").arg(minutes / 60).arg(minutes % 60);
}

QString permCount(qsizetype count)
{
    return count == 1 ? QStringLiteral("1 permission") : QString::number(count) + " permissions";
}
