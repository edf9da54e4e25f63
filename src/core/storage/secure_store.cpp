/*
 * Keeps entries in a map that ends with the object; writing replaces an entry, and removing an
 * absent one does nothing.
 */
#include "core/storage/secure_store.h"

Task<std::optional<QString>> MemorySecureStore::read(QString key)
{
    const auto entry = m_entries.find(key);
    co_return entry == m_entries.end() ? std::nullopt : std::optional(entry->second);
}

Task<> MemorySecureStore::write(QString key, QString value)
{
    m_entries[key] = value;
    co_return;
}

Task<> MemorySecureStore::remove(QString key)
{
    m_entries.erase(key);
    co_return;
}
