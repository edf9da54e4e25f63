#pragma once
// Customers as lists show them: found, filtered and in order, what they owe together, and whose day comes up. Twenty thousand are
// gone through while somebody types, so nothing here copies a customer: what is given points into the list that was asked.
#include "features/data/customer.h"
#include <QStringMatcher>

enum class CustomerFilter { All, Due, Advance, Days };
QString customerFilterLabel(CustomerFilter filter);

using CustomerPointers = std::vector<const Customer *>;
QList<Customer> customerList(QList<Customer> customers);     // without the deleted ones, by name
CustomerPointers customersByName(const QList<Customer> &customers);          // without the deleted ones
CustomerPointers filterCustomers(const CustomerPointers &customers, const QString &query, CustomerFilter filter, QDate today);

struct CustomerTotals {
    qint64 dues = 0, advances = 0;
    bool operator==(const CustomerTotals &) const = default;
};
CustomerTotals customerTotals(const CustomerPointers &customers);

struct ComingDay {
    const Customer *customer;
    bool isBirthday;
    QString text;                            // "Turns 35 in 3 days · 14 Mar 1990"
};
std::vector<ComingDay> comingUpThisWeek(const CustomerPointers &customers, QDate today);   // the nearest first

QString specialDaysLine(const Customer &customer);                           // "Birthday 12 Mar · Anniversary 4 Jun 2015"
QString soonLabel(const DayOfYear &day, QDate today);                        // "Tomorrow"; empty when it isn't soon

// What was typed to find somebody, made ready once for them all.
class CustomerQuery {
public:
    explicit CustomerQuery(const QString &typed);
    bool finds(const Customer &customer) const;              // by name, e-mail or three digits of the phone, which many begin with a 0

private:
    QStringMatcher m_text;
    QString m_lower, m_digits;
};
