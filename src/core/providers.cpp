/*
 * Keeps services in the order in which they were built and lets go of them from the youngest back.
 * The session mark is ended first, so a service that closes already sees it as over.
 */
#include "core/providers.h"
#include <algorithm>

Providers::Providers() : m_session(std::make_shared<SessionMark>()) {}

Providers::~Providers()
{
    m_session->end();
    letGo([](const Entry &) { return true; });
}

void Providers::endSession()
{
    m_session->end();
    letGo([](const Entry &entry) { return entry.endsWithSession; });
    // Whoever holds the old mark goes on seeing it as over.
    m_session = std::make_shared<SessionMark>();
}

std::shared_ptr<void> Providers::found(std::type_index type, const QString &name) const
{
    const auto entry = std::ranges::find_if(m_entries, [&](const Entry &e) { return e.type == type && e.name == name; });
    return entry == m_entries.end() ? nullptr : entry->service;
}

void Providers::letGo(const std::function<bool(const Entry &)> &which)
{
    for (size_t i = m_entries.size(); i-- > 0;) {
        if (i >= m_entries.size() || !which(m_entries[i]))   // a service that closes may let go of others
            continue;
        // Out of the list before close(), so a nested call can't find it.
        const Entry last = std::move(m_entries[i]);
        m_entries.erase(m_entries.begin() + qsizetype(i));
        last.close();
    }
}

#include "moc_providers.cpp"
