/*
 * Keeps the texts of recent items, without repeats, bounded by number and age.
 */
#include "features/lan/host_log.h"
#include "features/lan/lan_messages.h"

std::vector<std::string> HostLog::add(const std::vector<LanItem> &items, qint64 now)
{
    std::vector<std::string> fresh;
    for (const LanItem &item : items)
        if (m_ids.insert(item.id).second) {
            m_log.push_back({item.id, lanText(item), now});
            fresh.push_back(m_log.back().text);
        }
    // `fresh` is complete by now, so even an item dropped here is returned. Its id goes too: if it
    // comes again, it counts as new.
    while (!m_log.empty() && (m_log.size() > m_most || now - m_log.front().at > m_lasts)) {
        m_ids.erase(m_log.front().id);
        m_log.pop_front();
    }
    return fresh;
}

std::vector<std::string> HostLog::all() const
{
    std::vector<std::string> items;
    for (const Logged &logged : m_log)
        items.push_back(logged.text);
    return items;
}
