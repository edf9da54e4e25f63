#include "features/orders/known_bills.h"

QList<Bill> KnownBills::of(const std::vector<DocRow> &rows)
{
    QList<Bill> bills;
    QHash<QString, Known> now;
    JsonReader reader;
    bills.reserve(qsizetype(rows.size()));
    now.reserve(qsizetype(rows.size()));
    for (const DocRow &row : rows) {
        const auto before = m_known.find(row.docId);
        const bool isSame = before != m_known.end() && before->seq == row.seq && before->data == row.data;
        Known known = isSame ? std::move(*before) : Known{row.seq, row.data, Bill::fromStored(row.docId, reader.readObject(row.data), row.seq)};
        if (known.bill)
            bills << *known.bill;
        now.insert(row.docId, std::move(known));
    }
    m_known = std::move(now);
    return bills;
}
