#pragma once
#include <QList>
#include <QSet>
#include <QString>
#include <optional>

// The first that was never there before. What was there from the start is no news, nor is what comes back, as an order does that
// could not be accepted.
template <class Record>
std::optional<Record> firstNew(std::optional<QSet<QString>> &known, const QList<Record> &records, QString Record::*key)
{
    const bool knowsNothing = !known;
    if (knowsNothing)
        known.emplace();
    std::optional<Record> first;
    for (const Record &record : records) {
        if (known->contains(record.*key))
            continue;
        known->insert(record.*key);
        if (!first && !knowsNothing)
            first = record;
    }
    return first;
}
