#pragma once
// What a live list of bills has read before. It is read again after each sale, when all but one of hundreds are as they were: these are
// neither taken apart anew nor kept in memory twice.
#include "core/db/docs.h"
#include "features/billing/bill_models.h"
#include <QHash>

class KnownBills {
public:
    QList<Bill> of(std::vector<DocRow> rows);        // the newest first; all others are forgotten

private:
    struct Stored {
        qint64 seq;
        std::string data;
    };
    QHash<QString, Stored> m_stored;                 // by id; also those that can't be read
    QList<Bill> m_bills;
};
