#include "features/orders/known_bills.h"
#include "core/json/json.h"
#include <algorithm>

QList<Bill> KnownBills::of(std::vector<DocRow> rows)
{
    QHash<QString, const Bill *> before;
    for (const Bill &bill : std::as_const(m_bills))
        before.insert(bill.id, &bill);
    QHash<QString, Stored> stored;
    QList<Bill> bills;
    stored.reserve(qsizetype(rows.size()));
    bills.reserve(qsizetype(rows.size()));
    JsonReader reader;
    for (DocRow &row : rows) {
        const auto known = m_stored.constFind(row.docId);
        if (known == m_stored.cend() || known->seq != row.seq || known->data != row.data) {
            if (auto bill = Bill::fromStored(row.docId, reader.readObject(row.data), row.seq))
                bills << *std::move(bill);
        } else if (const Bill *bill = before.value(row.docId)) {
            bills << *bill;
        }
        stored.insert(row.docId, {row.seq, std::move(row.data)});
    }
    std::ranges::sort(bills, std::greater(), [](const Bill &bill) { return std::tuple(bill.createdAt, bill.seriesNo, bill.id); });
    m_stored = std::move(stored);
    m_bills = bills;
    return bills;
}
