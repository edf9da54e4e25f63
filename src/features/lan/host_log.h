#pragma once
// What the host has heard lately, for whoever connects next.
#include "core/db/lan_item.h"
#include <deque>
#include <set>
#include <vector>

class HostLog {
public:
    HostLog(size_t most, qint64 lasts) : m_most(most), m_lasts(lasts) {}   // milliseconds

    // As texts, which are the same for all who get them.
    std::vector<std::string> add(const std::vector<LanItem> &items, qint64 now);   // gives the new ones
    std::vector<std::string> all() const;                                          // oldest first

private:
    struct Logged {
        QString id;
        std::string text;
        qint64 at;
    };
    const size_t m_most;
    const qint64 m_lasts;
    std::deque<Logged> m_log;
    std::set<QString> m_ids;
};
