#pragma once
// The staff of a restaurant, on the server only. Every change answers with the whole list as it is then.
#include "core/network/api_client.h"
#include "core/providers.h"
#include "features/staff/staff_list.h"

class StaffRepository : public std::enable_shared_from_this<StaffRepository> {
public:
    static constexpr bool endsWithSession = true;
    static std::shared_ptr<StaffRepository> build(Providers &providers);
    StaffRepository(std::shared_ptr<ApiClient> api, Clock clock) : m_api(std::move(api)), m_clock(std::move(clock)) {}

    Task<StaffList> list(QString restaurantId);
    Task<StaffList> link(QString restaurantId, QString staffId, std::optional<QStringList> perms, QString role);   // somebody of another restaurant
    Task<StaffList> update(QString restaurantId, QString staffId, QStringList perms, QString role);
    Task<StaffList> remove(QString restaurantId, QString staffId);
    Task<StaffList> cancel(QString restaurantId, QString inviteId);

    Task<NewStaffCode> invite(QString restaurantId, QString name, std::optional<QStringList> perms, QString role);
    Task<NewStaffCode> newCodeFor(QString restaurantId, QString staffId);          // for another phone
    Task<NewStaffCode> newCodeInPlaceOf(QString restaurantId, StaffInvite old);    // which then no longer works

    // The codes that were made here since the program began: the server tells each only once.
    QString codeOf(const QString &inviteId) const { return m_codes.value(inviteId); }

private:
    Task<NewStaffCode> make(QString restaurantId, JsonObject body);

    std::shared_ptr<ApiClient> m_api;
    Clock m_clock;
    QHash<QString, QString> m_codes;
};
