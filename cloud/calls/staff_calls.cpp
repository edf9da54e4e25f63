// Who works in a restaurant: its owner hires, gives rights and removes.
#include "cloud/calls/input.h"
#include "cloud/routes.h"
#include "cloud/store/join_codes.h"
#include "cloud/store/order_changes.h"
#include "cloud/store/people.h"
#include "cloud/store/restaurants.h"
#include "features/staff/perms.h"

namespace cloud {

namespace {

JsonObject placeOf(const Restaurant &restaurant)
{
    return {{"id", jsonText(restaurant.id)}, {"name", jsonText(restaurant.name)}, {"role", jsonText(restaurant.role)}};
}

// Null and an empty list differ: null means that the person has no rights of their own set, an
// empty list that they have their own and it is empty.
Json listOf(const std::optional<QStringList> &perms)
{
    if (!perms)
        return nullptr;
    JsonArray keys;
    for (const QString &key : *perms)
        keys.push_back(Json(jsonText(key)));
    return keys;
}

std::vector<Restaurant> ownedBy(Tx &tx, const QString &ownerId)
{
    std::vector<Restaurant> owned = restaurantsOf(tx, ownerId);
    std::erase_if(owned, [](const Restaurant &restaurant) { return !restaurant.isOwner(); });
    return owned;
}

// Sorts everybody by where they work for this owner. Say the owner has A and B and asks for A:
// somebody in A and B is in "staff" with B under "also", somebody only in B is in "others", and
// somebody who works only for another owner is left out.
JsonObject listFor(Call &call)
{
    const std::vector<Restaurant> owned = ownedBy(call.tx, call.personId);
    JsonArray staff, others;
    for (const OwnerUser &person : everybody(call.tx)) {
        JsonArray elsewhere;
        std::optional<Restaurant> here;
        for (const Restaurant &theirs : restaurantsOf(call.tx, person.id)) {
            // Skips places that the person owns, which also keeps the owner out of their own staff
            // list.
            if (theirs.isOwner())
                continue;
            // A job elsewhere counts only if the asking owner has that restaurant too, so jobs
            // with other owners are not shown.
            if (theirs.id == call.restaurant.id)
                here = theirs;
            else if (std::ranges::find(owned, theirs.id, &Restaurant::id) != owned.end())
                elsewhere.push_back(placeOf(theirs));
        }
        const auto name = jsonText(person.fullName.value_or(QString()));
        if (here)
            staff.push_back({{"id", jsonText(person.id)}, {"name", name}, {"role", jsonText(here->role)}, {"joinedAt", joinedAt(call.tx, here->id, person.id)},
                             {"perms", listOf(here->perms)}, {"custom", here->perms.has_value()}, {"also", std::move(elsewhere)}});
        else if (!elsewhere.empty())
            others.push_back({{"id", jsonText(person.id)}, {"name", name}, {"at", std::move(elsewhere)}});
    }
    return {{"staff", std::move(staff)}, {"invites", invitesOf(call.tx, call.restaurant.id)}, {"others", std::move(others)}};
}

// The staff routes name no right, so each handler that lists or changes staff has to call this
// first.
void needOwner(const Call &call)
{
    if (!call.restaurant.isOwner())
        throw ApiException(403, "not-allowed", "Only the owner manages staff.");
}

// Missing or null gives no value, while an empty list is a value of its own; listOf keeps the same
// difference on the way out. An element that isn't text becomes an empty string and is left to
// normalize.
std::optional<QStringList> permsIn(const JsonObject &body)
{
    const Json *value = body.if_contains("perms");
    if (!value || value->is_null())
        return std::nullopt;
    QStringList keys;
    for (const Json &key : elementsOf(value))
        keys << textOf(key).value_or(QString());
    return Perms::normalize(keys);
}

QString roleIn(const JsonObject &body)
{
    const QString role = needText(body, "role");
    if (!staffRoleNamed(role))
        throw ApiException(400, "invalid-input", "The server does not know this role. Please update Tillora.");
    return role;
}

// An owner gets the same 404 as a stranger, so update and remove cannot touch an owner's own place
// here.
void needColleague(Call &call, const QString &personId)
{
    const auto theirs = restaurantOf(call.tx, personId, call.restaurant.id);
    if (!theirs || theirs->isOwner())
        throw ApiException(404, "not-found", "This person no longer works here.");
}

Reply list(Call &call)
{
    needOwner(call);
    return listFor(call);
}

Reply link(Call &call)
{
    needOwner(call);
    const QString id = needText(call.body, "staffId");
    const std::vector<Restaurant> owned = ownedBy(call.tx, call.personId);
    // Counts only a job as staff in a restaurant of the asking owner. With A and B, somebody from
    // B can be added to A, but the id of a person who works only for others is refused.
    const auto worksForOwner = [&owned](const Restaurant &theirs) { return !theirs.isOwner() && std::ranges::find(owned, theirs.id, &Restaurant::id) != owned.end(); };
    if (std::ranges::none_of(restaurantsOf(call.tx, id), worksForOwner))
        throw ApiException(404, "not-found", "This person does not work for you.");
    addStaff(call.tx, call.restaurant.id, id, roleIn(call.body), permsIn(call.body));
    return listFor(call);
}

Reply invite(Call &call)
{
    needOwner(call);
    Invite invite{.restaurantId = call.restaurant.id, .name = {}, .role = {}, .perms = {}, .personId = maybeText(call.body, "staffId")};
    // With "staffId" the code is for somebody who already works here, so name and role come from
    // the store and the body's are ignored. Without it, the body describes a new person.
    if (invite.personId) {
        // Before cancelling, so that a wrong id is refused while the old invites still stand. It
        // also makes sure that the restaurant read for the role below is there.
        needColleague(call, *invite.personId);
        cancelInvitesOf(call.tx, call.restaurant.id, *invite.personId);      // the new code takes the place of the last one
        invite.name = personById(call.tx, *invite.personId).fullName.value_or(QString());
        invite.role = restaurantOf(call.tx, *invite.personId, call.restaurant.id)->role;
    } else {
        invite.name = needText(call.body, "name");
        invite.role = roleIn(call.body);
        invite.perms = permsIn(call.body);
    }
    const QString code = addInvite(call.tx, invite);
    return JsonObject{{"code", jsonText(code)}, {"invite", inviteJson(call.tx, code)}};
}

Reply update(Call &call)
{
    needOwner(call);
    needColleague(call, call.parts.first());
    // addStaff serves for changes as well: needColleague has just made sure that the person is
    // already here.
    addStaff(call.tx, call.restaurant.id, call.parts.first(), roleIn(call.body), permsIn(call.body));
    // Read again after the change, because the new role and rights decide. Somebody who was a
    // rider and can no longer deliver is taken off as one.
    if (!restaurantOf(call.tx, call.parts.first(), call.restaurant.id)->canDeliver())
        riderLeaves(call.tx, call.restaurant.id, call.parts.first());
    return listFor(call);
}

Reply remove(Call &call)
{
    needOwner(call);
    needColleague(call, call.parts.first());
    // Must come before the look at the remaining restaurants below, which would otherwise still
    // find this one.
    removeStaff(call.tx, call.restaurant.id, call.parts.first());
    riderLeaves(call.tx, call.restaurant.id, call.parts.first());
    cancelInvitesOf(call.tx, call.restaurant.id, call.parts.first());
    // Signed out everywhere only when no restaurant is left. Somebody who also works in another
    // one, or owns one, keeps their sessions.
    if (const QString &gone = call.parts.first(); restaurantsOf(call.tx, gone).empty())
        for (const Json &session : call.services.sessions.of(call.tx, gone, {}))
            call.services.sessions.endOf(call.tx, gone, needText(session.as_object(), "id"));
    return listFor(call);
}

Reply cancel(Call &call)
{
    needOwner(call);
    cancelInvite(call.tx, call.restaurant.id, call.parts.first());
    return listFor(call);
}

// Unlike the staff list, this one doesn't ask for the owner. It therefore gives only id, name and
// role, without rights or other workplaces. Owners are in it too, as nothing skips them.
Reply team(Call &call)
{
    JsonArray members;
    for (const OwnerUser &person : everybody(call.tx))
        if (const auto here = restaurantOf(call.tx, person.id, call.restaurant.id))
            members.push_back({{"id", jsonText(person.id)}, {"name", jsonText(person.fullName.value_or(QString()))}, {"role", jsonText(here->role)}});
    return JsonObject{{"team", std::move(members)}};
}

const Calls calls([](Routes &routes) {
    routes.inRestaurant("GET", "/staff", {}, list);
    routes.inRestaurant("POST", "/staff/link", {}, link);
    routes.inRestaurant("POST", "/staff/invites", {}, invite);
    routes.inRestaurant("DELETE", "/staff/invites/*", {}, cancel);
    routes.inRestaurant("PUT", "/staff/*", {}, update);
    routes.inRestaurant("DELETE", "/staff/*", {}, remove);
    routes.inRestaurant("GET", "/team", {}, team);
});

}

}
