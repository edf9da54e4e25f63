/*
 * Keeps the short queue of devices that ask to join. ask() puts a request in or says why not, and
 * decide(), expire() or cancel() takes it out. A no and a timeout both block device and address
 * for a while; cancel() doesn't.
 */
#include "features/lan/join_desk.h"
#include <algorithm>

static constexpr qint64 refusalLasts = 60'000;
static constexpr size_t mostPending = 3;

QString JoinRequest::label() const
{
    const QString who = name.isEmpty() ? QStringLiteral("A device") : name;
    return deviceName.isEmpty() ? who : who + " (" + deviceName + ')';
}

std::variant<JoinRequest, QString> JoinDesk::ask(const QString &address, const QString &device, const QString &deviceName, const QString &name, qint64 now)
{
    // A refusal at 5,000 ends at 65,000; until then the answer is no.
    std::erase_if(m_refused, [now](const auto &refused) { return now - refused.second >= refusalLasts; });
    if (m_refused.contains("d:" + device) || m_refused.contains("a:" + address))
        return QStringLiteral("The host said no. Try again in a minute.");
    // One match is enough: a second device at the same address has to wait, too.
    if (std::ranges::any_of(m_pending, [&](const JoinRequest &request) { return request.device == device || request.address == address; }))
        return QStringLiteral("This device is already waiting.");
    if (m_pending.size() >= mostPending)
        return QStringLiteral("The host is busy. Try again in a minute.");
    m_pending.push_back({.id = QStringLiteral("j%1").arg(++m_count), .device = device, .name = name.simplified().left(60), .deviceName = deviceName.simplified().left(40),
                         .address = address, .at = now});
    return m_pending.back();
}

std::optional<JoinRequest> JoinDesk::decide(const QString &id, bool isAllowed, qint64 now)
{
    const auto found = std::ranges::find(m_pending, id, &JoinRequest::id);
    if (found == m_pending.end())
        return std::nullopt;
    // A copy, as erasing makes `found` invalid.
    const JoinRequest request = *found;
    m_pending.erase(found);
    if (!isAllowed)
        refuseForAWhile(request, now);
    return request;
}

std::vector<JoinRequest> JoinDesk::expire(qint64 now)
{
    std::vector<JoinRequest> expired;
    std::ranges::copy_if(m_pending, std::back_inserter(expired), [now](const JoinRequest &request) { return now - request.at >= requestLasts; });
    // Collected first, because cancel() changes m_pending. A request of 5,000 expires at 65,000 at
    // the earliest, and its refusal counts from the moment of this call.
    for (const JoinRequest &request : expired) {
        cancel(request.id);
        refuseForAWhile(request, now);
    }
    return expired;
}

bool JoinDesk::cancel(const QString &id)
{
    return std::erase_if(m_pending, [&id](const JoinRequest &request) { return request.id == id; }) > 0;
}

void JoinDesk::refuseForAWhile(const JoinRequest &request, qint64 now)
{
    // The prefixes keep a device id from being taken for an address.
    m_refused["d:" + request.device] = m_refused["a:" + request.address] = now;
}
