/*
 * Turns a list of customers into what a screen shows. customersByName gives the base order,
 * filterCustomers narrows it by search text and filter, and customerTotals and comingUpThisWeek
 * summarise such a pointer list. The pointers lead into the caller's QList, which has to outlive
 * them and stay unmodified. A positive balance is money the customer owes, a negative one an
 * advance.
 */
#include "features/customers/customer_list.h"
#include <algorithm>

namespace {

// A missing day counts as 999, beyond the 365 or so that a real one can be away, so the minimum
// picks whichever day exists.
int nextSpecialDay(const Customer &customer, QDate today)    // days until then
{
    const auto until = [today](const std::optional<DayOfYear> &day) { return day ? day->daysUntil(today) : 999; };
    return std::min(until(customer.birthday), until(customer.anniversary));
}

bool passes(const Customer &customer, CustomerFilter filter)
{
    switch (filter) {
    case CustomerFilter::All:     return true;
    case CustomerFilter::Due:     return customer.balance > 0;
    case CustomerFilter::Advance: return customer.balance < 0;
    case CustomerFilter::Days:    return customer.birthday || customer.anniversary;
    }
    Q_UNREACHABLE();
}

// The lowest first; those that are alike stay in their order.
template <class Key>
CustomerPointers sortedBy(const CustomerPointers &customers, Key key)
{
    // The position comes second in the tuple and is unique, so it settles equal keys: the order
    // stays stable with a plain sort, and the pointers are never compared.
    std::vector<std::tuple<qint64, size_t, const Customer *>> keyed;
    for (const Customer *customer : customers)
        keyed.emplace_back(key(*customer), keyed.size(), customer);
    std::ranges::sort(keyed);
    CustomerPointers sorted;
    for (const auto &[value, place, customer] : keyed)
        sorted.push_back(customer);
    return sorted;
}

QString inDays(int days)
{
    return days == 0 ? QStringLiteral("today") : days == 1 ? QStringLiteral("tomorrow") : QStringLiteral("in %1 days").arg(days);
}

// "Turns 35"
QString eventName(const DayOfYear &day, bool isBirthday, int year)
{
    // Without a stored year there is no age to count, so the plain name is used. Born in 1990 with
    // the event in 2025 gives "Turns 35".
    if (!day.year)
        return isBirthday ? QStringLiteral("Birthday") : QStringLiteral("Anniversary");
    return (isBirthday ? QStringLiteral("Turns %1") : QStringLiteral("%1 years together")).arg(year - *day.year);
}

}

QString customerFilterLabel(CustomerFilter filter)
{
    switch (filter) {
    case CustomerFilter::All:     return QStringLiteral("All");
    case CustomerFilter::Due:     return QStringLiteral("Due");
    case CustomerFilter::Advance: return QStringLiteral("Advance");
    case CustomerFilter::Days:    return QStringLiteral("Special days");
    }
    Q_UNREACHABLE();
}

CustomerPointers customersByName(const QList<Customer> &customers)
{
    // Each name is lowercased once here rather than again at each comparison. Equal names fall
    // back to comparing pointers, which in one contiguous list means their order in it.
    std::vector<std::pair<QString, const Customer *>> names;
    names.reserve(size_t(customers.size()));
    for (const Customer &customer : customers)
        if (!customer.deleted)
            names.emplace_back(customer.name.toLower(), &customer);
    std::ranges::sort(names);
    CustomerPointers sorted;
    sorted.reserve(names.size());
    for (const auto &[name, customer] : names)
        sorted.push_back(customer);
    return sorted;
}

// Expects customers already by name: that order survives under All and breaks ties under the other
// filters.
CustomerPointers filterCustomers(const CustomerPointers &customers, const QString &query, CustomerFilter filter, QDate today)
{
    if (filter == CustomerFilter::All && query.trimmed().isEmpty())
        return customers;
    const CustomerQuery wanted(query);
    CustomerPointers found;
    // The cheap filter test runs first, so text is searched only in customers that pass it.
    std::ranges::copy_if(customers, std::back_inserter(found), [&](const Customer *each) { return passes(*each, filter) && wanted.finds(*each); });
    switch (filter) {
    case CustomerFilter::All:     return found;
    // Negated so that the largest debt leads: 500 becomes -500 and sorts before -200. Advances are
    // negative already, so the next case needs no minus.
    case CustomerFilter::Due:     return sortedBy(found, [](const Customer &customer) { return -customer.balance; });
    case CustomerFilter::Advance: return sortedBy(found, [](const Customer &customer) { return customer.balance; });
    case CustomerFilter::Days:    return sortedBy(found, [today](const Customer &customer) { return nextSpecialDay(customer, today); });
    }
    Q_UNREACHABLE();
}

CustomerTotals customerTotals(const CustomerPointers &customers)
{
    CustomerTotals totals;
    // A balance of zero lands in the advances and adds nothing there.
    for (const Customer *customer : customers)
        (customer->balance > 0 ? totals.dues : totals.advances) += std::abs(customer->balance);
    return totals;
}

std::vector<ComingDay> comingUpThisWeek(const CustomerPointers &customers, QDate today)
{
    // One bucket for each distance from 0 to 7 days, so joining them in order sorts by day. Within
    // a day customers keep their incoming order, birthday before anniversary.
    std::array<std::vector<ComingDay>, 8> byDay;
    const auto add = [&](const Customer *customer, const std::optional<DayOfYear> &day, bool isBirthday) {
        // The 999 of a missing day fails the test below, which is why *day can be read inside it.
        // The year is that of the event, not of today: on 30 December, a birthday on 2 January
        // counts with the new year.
        const int days = day ? day->daysUntil(today) : 999;
        if (days <= 7)
            byDay[size_t(days)].push_back({customer, isBirthday, eventName(*day, isBirthday, today.addDays(days).year()) + ' ' + inDays(days)
                                                                     + QStringLiteral(" · ") + day->label()});
    };
    for (const Customer *customer : customers)
        if (!customer->archived) {
            add(customer, customer->birthday, true);
            add(customer, customer->anniversary, false);
        }
    std::vector<ComingDay> all;
    for (const std::vector<ComingDay> &day : byDay)
        all.insert(all.end(), day.begin(), day.end());
    return all;
}

QString specialDaysLine(const Customer &customer)
{
    QStringList parts;
    if (customer.birthday)
        parts << "Birthday " + customer.birthday->label();
    if (customer.anniversary)
        parts << "Anniversary " + customer.anniversary->label();
    return parts.join(QStringLiteral(" · "));
}

QString soonLabel(const DayOfYear &day, QDate today)
{
    const int days = day.daysUntil(today);
    QString text = days > 7 ? QString() : inDays(days);
    // Only the first letter is raised, "tomorrow" to "Tomorrow"; an empty text stays empty.
    return text.replace(0, 1, text.left(1).toUpper());
}

// m_digits is built from m_lower, so m_lower has to stay declared before it in the class.
CustomerQuery::CustomerQuery(const QString &typed)
    : m_text(typed.trimmed(), Qt::CaseInsensitive), m_lower(typed.trimmed().toLower()),
      m_digits(QString(m_lower).removeIf([](QChar letter) { return letter < '0' || letter > '9'; }))
{
    // phoneDigits drops 91 only from a full twelve digits. After a typed "+91" it goes at once, so
    // "+91 98" already searches for "98"; the prefix itself guarantees the two digits that are
    // cut.
    m_digits = m_lower.startsWith(QLatin1String("+91")) ? m_digits.sliced(2) : phoneDigits(m_digits);       // it may still be being typed
}

// Whoever types the 0 before a number finds it from the first digits on.
static bool hasDigits(const QString &phone, const QString &typed)
{
    // Typing "098" finds +919812345678, whose digits without the code start with "98". Reading
    // typed[0] needs a text that isn't empty, which finds ensures by asking for three digits.
    return phone.contains(typed) || (typed[0] == '0' && phoneDigits(phone).startsWith(QStringView(typed).sliced(1)));
}

bool CustomerQuery::finds(const Customer &customer) const
{
    // An empty matcher hits at position 0, so a blank query finds everybody and leaves the choice
    // to the filter. The e-mail is compared as it is, relying on the lower case that
    // Customer::toData writes.
    return m_text.indexIn(customer.name) >= 0 || (customer.email && customer.email->contains(m_lower))
        || (m_digits.size() > 2 && customer.phone && hasDigits(*customer.phone, m_digits));
}

QList<Customer> customerList(QList<Customer> customers)
{
    // The pointers lead into the by-value parameter, which ends with this call, so the customers
    // are copied out.
    QList<Customer> sorted;
    for (const Customer *customer : customersByName(customers))
        sorted << *customer;
    return sorted;
}
