/*
 * Turns stored documents into a sorted list of bills, taking over those already read for another
 * list if their document is unchanged. The lists own the bills; m_known only points at them weakly
 * and forgets those that no list holds any more.
 */
#include "features/orders/known_bills.h"
#include "core/json/json.h"
#include <algorithm>

BillList KnownBills::in(const std::function<void(const std::function<void(const DocView &)> &)> &eachDoc)
{
    QList<BillList::Shared> bills;
    JsonReader reader;
    eachDoc([&](const DocView &doc) {
        const size_t hash = std::hash<std::string_view>()(doc.data);
        const auto before = m_known.find(doc.docId);
        std::shared_ptr<const Known> known = before == m_known.end() ? nullptr : before->second.lock();
        // The hash is over the whole document, so a new text is noticed even with the same seq and
        // length.
        if (!known || known->bill.seq != doc.seq || known->length != doc.data.size() || known->hash != hash) {
            auto bill = Bill::fromStored(doc.id(), reader.readObject(doc.data), doc.seq);
            if (!bill)
                return;
            known = std::make_shared<const Known>(*std::move(bill), doc.data.size(), hash);
            m_known.insert_or_assign(std::string(doc.docId), known);
        }
        // This pointer shows the bill but owns the whole Known. Otherwise the weak one in m_known
        // would expire while a list still has the bill.
        bills << BillList::Shared(known, &known->bill);
    });
    std::erase_if(m_known, [](const auto &known) { return known.second.expired(); });
    std::ranges::sort(bills, std::greater(), [](const BillList::Shared &bill) { return std::tie(bill->createdAt, bill->seriesNo, bill->id); });
    return BillList(std::move(bills));
}
