#pragma once
// What live lists of bills have read before. They are read again after each sale, when all but one of hundreds are as they were: these
// are neither taken apart anew nor kept in memory twice, whatever lists they are on. For one thread, as live queries are.
#include "core/db/docs.h"
#include "features/billing/bill_list.h"
#include <unordered_map>

class KnownBills {
public:
    // `eachDoc` calls what it is given with each document, as those of docs.h do. The newest comes first.
    BillList in(const std::function<void(const std::function<void(const DocView &)> &)> &eachDoc);

private:
    struct Known {
        Bill bill;
        size_t length, hash;                 // of the document
    };
    struct IdHash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    std::unordered_map<std::string, std::weak_ptr<const Known>, IdHash, std::equal_to<>> m_known;   // for as long as a list has them
};
