#include "features/lan/host_log.h"

std::vector<LanItem> HostLog::add(const std::vector<LanItem> &items, qint64 now)
{
    std::vector<LanItem> fresh;
    for (const LanItem &item : items)
        if (m_ids.insert(item.id).second) {
            m_log.push_back({item, now});
            fresh.push_back(item);
        }
    while (!m_log.empty() && (m_log.size() > m_most || now - m_log.front().at > m_lasts)) {
        m_ids.erase(m_log.front().item.id);
        m_log.pop_front();
    }
    return fresh;
}

std::vector<LanItem> HostLog::all() const
{
    std::vector<LanItem> items;
    for (const Logged &logged : m_log)
        items.push_back(logged.item);
    return items;
}
