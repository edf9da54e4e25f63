#pragma once
// Records in the order of their document, each found by its id. Copies share what they hold.
#include <QHash>
#include <QList>
#include <QString>

template <class Record>
class ById {
public:
    // One with an id that is there already takes the other's place.
    void add(Record record)
    {
        const auto place = m_places.constFind(record.id);
        if (place != m_places.constEnd()) {
            m_records[*place] = std::move(record);
            return;
        }
        m_places.insert(record.id, m_records.size());
        m_records.append(std::move(record));
    }

    const Record *find(const QString &id) const
    {
        const auto place = m_places.constFind(id);
        return place == m_places.constEnd() ? nullptr : &m_records[*place];
    }
    bool contains(const QString &id) const { return m_places.contains(id); }

    const QList<Record> &all() const { return m_records; }
    bool isEmpty() const { return m_records.isEmpty(); }
    qsizetype size() const { return m_records.size(); }
    auto begin() const { return m_records.begin(); }
    auto end() const { return m_records.end(); }

    bool operator==(const ById &other) const { return m_records == other.m_records; }

private:
    QList<Record> m_records;
    QHash<QString, qsizetype> m_places;
};
