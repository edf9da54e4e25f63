#pragma once
// Long lists of documents as values: read on one thread, decoded on all others, in the order in which they are read.
#include "core/db/docs.h"
#include <future>

// `makeDecoder` gives each thread a function of its own, which turns the JSON of one document into a T, or into nothing
// when it can't be used: a bad record costs that record, never the list.
template <class T, class MakeDecoder>
std::vector<T> decodedDocsOfKind(Tx &tx, const QString &restaurantId, const QString &kind, const MakeDecoder &makeDecoder)
{
    constexpr size_t batchSize = 1 << 19;   // bytes: some thousand documents, a few milliseconds of work
    struct Batch {
        std::string texts;
        std::vector<size_t> ends;
    };
    const auto decodeBatch = [&makeDecoder](Batch batch) {
        std::vector<T> values;
        values.reserve(batch.ends.size());
        auto decode = makeDecoder();
        size_t start = 0;
        for (const size_t end : batch.ends) {
            if (std::optional<T> value = decode(std::string_view(batch.texts).substr(start, end - start)))
                values.push_back(std::move(*value));
            start = end;
        }
        return values;
    };

    std::vector<std::future<std::vector<T>>> parts;
    Batch batch;
    const auto send = [&] { parts.push_back(std::async(std::launch::async, decodeBatch, std::exchange(batch, {}))); };
    eachDocOfKind(tx, restaurantId, kind, [&](const DocView &doc) {
        if (batch.texts.capacity() == 0)
            batch.texts.reserve(batchSize + 4096);
        batch.texts += doc.data;
        batch.ends.push_back(batch.texts.size());
        if (batch.texts.size() >= batchSize)
            send();
    });
    send();

    std::vector<T> values;
    for (auto &part : parts) {
        std::vector<T> more = part.get();
        values.insert(values.end(), std::move_iterator(more.begin()), std::move_iterator(more.end()));
    }
    return values;
}
