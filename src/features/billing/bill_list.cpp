/*
 * Builds, filters and searches a BillList: bills are copied when the list is made from plain ones,
 * and later lists and lookups refer to those same copies.
 */
#include "features/billing/bill_list.h"

BillList::BillList(const QList<Bill> &bills)
{
    for (const Bill &bill : bills)
        m_bills << std::make_shared<const Bill>(bill);
}

BillList BillList::where(const std::function<bool(const Bill &)> &holds) const
{
    BillList some;
    std::ranges::copy_if(m_bills, std::back_inserter(some.m_bills), [&](const Shared &bill) { return holds(*bill); });
    return some;
}

const Bill *BillList::find(const QString &id) const
{
    // The return type is spelled out because the lambda would otherwise copy the id of each bill
    // it looks at.
    const auto found = std::ranges::find(m_bills, id, [](const Shared &bill) -> const QString & { return bill->id; });
    return found == m_bills.end() ? nullptr : found->get();
}
