/*
 * Sends each staff request to the server and turns the reply into a StaffList or a new code. All
 * codes come through make, which also keeps them in m_codes under the id of their invite; cancel
 * and newCodeInPlaceOf take them out again. Coroutines that use members around a co_await hold
 * self, so that the repository lives until the reply is handled, even if its last other owner lets
 * go meanwhile.
 */
#include "features/staff/staff_repository.h"
#include "core/async/async.h"
#include "features/staff/perms.h"

namespace {

QString pathOf(const QString &restaurantId, const QString &rest = {})
{
    // The id is encoded so that it stays one segment of the path: "a/b" becomes "a%2Fb". rest is
    // added as it is, so ids in it have to go through part first.
    return "/v1/restaurants/" + QString::fromLatin1(QUrl::toPercentEncoding(restaurantId)) + "/staff" + rest;
}

QString part(const QString &id)
{
    return '/' + QString::fromLatin1(QUrl::toPercentEncoding(id));
}

Json listOf(const QStringList &perms)
{
    JsonArray keys;
    for (const QString &key : perms)
        keys.push_back(Json(jsonText(key)));
    return keys;
}

bool isPreset(const QStringList &perms, const QString &role)
{
    return Perms::same(perms, Perms::presetFor(role));
}

void putPerms(JsonObject &body, const std::optional<QStringList> &perms, const QString &role)
{
    // Leaves "perms" out when the set equals the role's preset, in any order, so that the person
    // isn't given a list of their own without need.
    if (perms && !isPreset(*perms, role))
        body["perms"] = listOf(*perms);
}

}

std::shared_ptr<StaffRepository> StaffRepository::build(Providers &providers)
{
    return std::make_shared<StaffRepository>(providers.get<ApiClient>(), *providers.get<Clock>());
}

Task<StaffList> StaffRepository::list(QString restaurantId)
{
    const auto self = shared_from_this();
    co_return StaffList::fromJson(co_await m_api->get(pathOf(restaurantId)));
}

Task<StaffList> StaffRepository::link(QString restaurantId, QString staffId, std::optional<QStringList> perms, QString role)
{
    const auto self = shared_from_this();
    JsonObject body{{"staffId", jsonText(staffId)}, {"role", jsonText(role)}};
    putPerms(body, perms, role);
    co_return StaffList::fromJson(co_await m_api->post(pathOf(restaurantId, "/link"), body));
}

Task<StaffList> StaffRepository::update(QString restaurantId, QString staffId, QStringList perms, QString role)
{
    const auto self = shared_from_this();
    // Here "perms" is sent each time: null for the preset, a list for anything else. An unknown
    // role has an empty preset, so for it an empty set is sent as null too.
    const JsonObject body{{"role", jsonText(role)}, {"perms", isPreset(perms, role) ? Json() : listOf(perms)}};
    co_return StaffList::fromJson(co_await m_api->put(pathOf(restaurantId, part(staffId)), body));
}

Task<StaffList> StaffRepository::remove(QString restaurantId, QString staffId)
{
    const auto self = shared_from_this();
    co_return StaffList::fromJson(co_await m_api->del(pathOf(restaurantId, part(staffId))));
}

Task<StaffList> StaffRepository::cancel(QString restaurantId, QString inviteId)
{
    const auto self = shared_from_this();
    StaffList list = StaffList::fromJson(co_await m_api->del(pathOf(restaurantId, "/invites" + part(inviteId))));
    // Forgotten only after the server has answered and the list could be read; if either throws,
    // codeOf still gives the code.
    m_codes.remove(inviteId);
    co_return list;
}

Task<NewStaffCode> StaffRepository::make(QString restaurantId, JsonObject body)
{
    const auto self = shared_from_this();
    const JsonObject reply = co_await m_api->post(pathOf(restaurantId, "/invites"), body);
    // Both parts are needed before anything is kept, so a reply without a code or a readable
    // invite leaves m_codes as it was.
    const NewStaffCode made{.code = needText(reply, "code"), .invite = StaffInvite::fromJson(needObject(reply, "invite"))};
    m_codes.insert(made.invite.id, made.code);
    co_return made;
}

Task<NewStaffCode> StaffRepository::invite(QString restaurantId, QString name, std::optional<QStringList> perms, QString role)
{
    JsonObject body{{"name", jsonText(name)}, {"role", jsonText(role)}};
    putPerms(body, perms, role);
    co_return co_await make(restaurantId, body);
}

Task<NewStaffCode> StaffRepository::newCodeFor(QString restaurantId, QString staffId)
{
    co_return co_await make(restaurantId, {{"staffId", jsonText(staffId)}});
}

Task<NewStaffCode> StaffRepository::newCodeInPlaceOf(QString restaurantId, StaffInvite old)
{
    const auto self = shared_from_this();
    // Matters only for the invite branch below: for somebody who works here already, just the
    // staffId is sent.
    const QString role = staffRoleNamed(old.role) ? old.role : QStringLiteral("cashier");
    // The new code comes first: if making it throws, the old one still stands and can still be
    // shown.
    const NewStaffCode made = co_await (old.staffId ? newCodeFor(restaurantId, *old.staffId) : invite(restaurantId, old.name, old.perms, role));
    m_codes.remove(old.id);
    // Only a code that is still open has to be withdrawn, and the caller gets the new one without
    // waiting for that. The lambda takes parameters instead of captures, because captures would
    // end with the lambda object while the coroutine still runs; parameters live in its frame.
    if (old.statusAt(m_clock.seconds()) == InviteStatus::Pending)
        launch("old staff code", [](std::shared_ptr<StaffRepository> staff, QString restaurant, QString id) -> Task<> {
            co_await staff->cancel(restaurant, id);
        }(self, restaurantId, old.id));
    co_return made;
}
