/*
 * Lets a list of shared pointers be used like a list of constant bills. Loops, indexing and find
 * hand out references or pointers into the shared bills, valid as long as some owner keeps the
 * bill; first and where give new lists that are such owners.
 */
#pragma once
// Bills as several pages show them at once: each is in memory once, however many lists have it, and stays as it is.
#include "features/billing/bill_models.h"
#include <functional>
#include <memory>

class BillList {
public:
    using Shared = std::shared_ptr<const Bill>;

    BillList() = default;
    BillList(const QList<Bill> &bills);
    explicit BillList(QList<Shared> bills) : m_bills(std::move(bills)) {}

    class Iterator {
    public:
        using difference_type = qsizetype;
        using value_type = Bill;

        Iterator() = default;
        explicit Iterator(const Shared *at) : m_at(at) {}
        // Goes through the array element and then the shared pointer, so a null pointer must not
        // get into the list.
        const Bill &operator*() const { return **m_at; }
        Iterator &operator++() { return ++m_at, *this; }
        Iterator operator++(int) { return Iterator(m_at++); }
        bool operator==(const Iterator &) const = default;

    private:
        const Shared *m_at = nullptr;
    };
    // constData keeps the QList from detaching, which would copy the array of pointers.
    Iterator begin() const { return Iterator(m_bills.constData()); }
    Iterator end() const { return Iterator(m_bills.constData() + m_bills.size()); }

    const QList<Shared> &shared() const { return m_bills; }
    const Bill &operator[](qsizetype place) const { return *m_bills[place]; }
    qsizetype size() const { return m_bills.size(); }
    // QList::first needs a count within the size: 50 asked of 20 bills gives 20.
    BillList first(qsizetype most) const { return BillList(m_bills.first(std::min(most, size()))); }
    BillList where(const std::function<bool(const Bill &)> &holds) const;
    const Bill *find(const QString &id) const;               // null: it isn't there

private:
    QList<Shared> m_bills;
};
