#pragma once
// What a live list of bills has read before. It is read again after each sale, when all but one of hundreds are as they were: these are
// neither taken apart anew nor kept in memory twice.
#include "core/db/docs.h"
#include "core/json/json.h"
#include "features/billing/bill_models.h"
#include <QHash>

class KnownBills {
public:
    QList<Bill> of(const std::vector<DocRow> &rows); // in their order; all others are forgotten

private:
    struct Known {
        qint64 seq;
        std::string data;
        std::optional<Bill> bill;                    // nothing: it is malformed
    };
    QHash<QString, Known> m_known;                   // by id
};
