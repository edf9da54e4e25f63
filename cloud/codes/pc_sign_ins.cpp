/*
 * Keeps waiting sign-ins in one vector: start() adds one for approve() to give a person, link()
 * adds one that has its person already, and either is read by secret with find() until collected()
 * drops it or its time is up.
 */
#include "cloud/codes/pc_sign_ins.h"
#include "cloud/store/secrets.h"
#include "core/ids.h"
#include <algorithm>

namespace cloud {

PcSignIns::Waiting PcSignIns::start(const QString &device)
{
    return m_waiting.emplace_back(Waiting{.code = ShortIds::create(10), .secret = newSecret(), .device = device, .expiresAt = m_clock.seconds() + lifetime});
}

QString PcSignIns::link(const QString &personId, qint64 seconds)
{
    return m_waiting.emplace_back(Waiting{.secret = newSecret(), .expiresAt = m_clock.seconds() + seconds, .personId = personId}).secret;
}

bool PcSignIns::approve(const QString &code, const QString &personId)
{
    forgetOld();
    // An approved entry no longer matches, so a second scan can't put another person in its place.
    const auto waiting = std::ranges::find_if(m_waiting, [&code](const Waiting &w) { return w.code == code && w.personId.isEmpty(); });
    if (code.isEmpty() || waiting == m_waiting.end())
        return false;
    waiting->personId = personId;
    return true;
}

const PcSignIns::Waiting *PcSignIns::find(const QString &secret)
{
    forgetOld();
    const auto waiting = std::ranges::find(m_waiting, secret, &Waiting::secret);
    // Points into the vector, so it holds only until the next call that adds or erases entries.
    return waiting == m_waiting.end() ? nullptr : &*waiting;
}

void PcSignIns::collected(const QString &secret)
{
    std::erase_if(m_waiting, [&secret](const Waiting &w) { return w.secret == secret; });
}

const std::vector<PcSignIns::Waiting> &PcSignIns::all()
{
    forgetOld();
    return m_waiting;
}

void PcSignIns::forgetOld()
{
    // The last second is already out: made at 1000 with 300 to live, an entry goes at 1300.
    std::erase_if(m_waiting, [now = m_clock.seconds()](const Waiting &w) { return now >= w.expiresAt; });
}

}
