#pragma once
// Long lists of documents as values: read on one thread, decoded on all others, in the order in which they are read.
#include "core/db/docs.h"
#include <algorithm>
#include <future>
#include <iterator>

// `eachDoc` calls what it is given with each document. `makeDecoder` gives each thread a function of its own, which turns a
// document into a T, or into nothing when it can't be used: a bad record costs that record, never the list.
//     decodedDocs<Bill>([&](const auto &use) { eachDocOfKind(tx, restaurantId, "order", use); }, billReader)
template <class T, class List = std::vector<T>, class EachDoc, class MakeDecoder>
List decodedDocs(const EachDoc &eachDoc, const MakeDecoder &makeDecoder)
{
    constexpr size_t batchSize = 1 << 19;   // bytes: some thousand documents, a few milliseconds of work
    struct Place {
        DocView doc;                        // without its texts
        size_t idEnd, end;
    };
    struct Batch {
        std::string texts;
        std::vector<Place> places;
    };
    const auto decodeBatch = [&makeDecoder](Batch batch) {
        std::vector<T> values;
        values.reserve(batch.places.size());
        auto decode = makeDecoder();
        const std::string_view texts = batch.texts;
        size_t start = 0;
        for (Place &place : batch.places) {
            place.doc.docId = texts.substr(start, place.idEnd - start);
            place.doc.data = texts.substr(place.idEnd, place.end - place.idEnd);
            if (std::optional<T> value = decode(place.doc))
                values.push_back(std::move(*value));
            start = place.end;
        }
        return values;
    };

    std::vector<std::future<std::vector<T>>> parts;
    Batch batch;
    const auto send = [&] { parts.push_back(std::async(std::launch::async, decodeBatch, std::exchange(batch, {}))); };
    eachDoc([&](const DocView &doc) {
        if (batch.texts.capacity() == 0)
            batch.texts.reserve(batchSize + 4096);
        batch.texts += doc.docId;
        const size_t idEnd = batch.texts.size();
        batch.texts += doc.data;
        batch.places.push_back({doc, idEnd, batch.texts.size()});
        if (batch.texts.size() >= batchSize)
            send();
    });
    send();

    std::vector<std::vector<T>> all;
    size_t count = 0;
    for (auto &part : parts)
        count += all.emplace_back(part.get()).size();
    List values;
    values.reserve(decltype(values.size())(count));
    for (std::vector<T> &part : all)
        std::ranges::move(part, std::back_inserter(values));
    return values;
}
