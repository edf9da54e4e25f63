/*
 * Names and shifts business days, and tests single bills against a filter or a typed search. Days
 * are whole numbers read as year, month and day; they go through QDate for arithmetic and back
 * again.
 */
#include "features/orders/day_bills.h"
#include "core/business_day.h"
#include "features/data/customer.h"
#include <QLocale>
#include <algorithm>

namespace {

QString digitsOf(const QString &text)
{
    QString digits;
    // Keeps ASCII digits only: "+12 34-5" becomes "12345".
    std::ranges::copy_if(text, std::back_inserter(digits), [](QChar c) { return c >= u'0' && c <= u'9'; });
    return digits;
}

}

int shiftedDay(int day, int days)
{
    // Plain subtraction would fail at the start of a month: shiftedDay(20260301, -1) has to give
    // 20260228.
    const QDate date = dayDate(day).addDays(days);
    return date.year() * 10000 + date.month() * 100 + date.day();
}

QString billDayLabel(int day, int today)
{
    if (day == today)
        return QStringLiteral("Today");
    if (day == shiftedDay(today, -1))
        return QStringLiteral("Yesterday");
    // The C locale keeps month names English, whatever the device is set to.
    return QLocale::c().toString(dayDate(day), u"d MMM yyyy");
}

QString billFilterLabel(BillFilter filter)
{
    // The filter's value is the index, so the labels must stand in the order of BillFilter.
    static constexpr std::array labels{"All", "Paid", "Payment pending", "Cancelled", "Billing", "Takeaway", "Delivery", "Dine-in"};
    return QString::fromLatin1(labels[size_t(filter)]);
}

bool passes(const Bill &bill, BillFilter filter)
{
    switch (filter) {
    case BillFilter::All: return true;
    case BillFilter::Paid: return bill.isSettled();
    case BillFilter::Unpaid: return bill.status == BillStatus::Unpaid;
    case BillFilter::Cancelled: return bill.status == BillStatus::Voided;
    case BillFilter::Billing: return bill.type == OrderType::Billing;
    case BillFilter::Takeaway: return bill.type == OrderType::Takeaway;
    case BillFilter::Delivery: return bill.type == OrderType::Delivery;
    case BillFilter::DineIn: return bill.type == OrderType::DineIn;
    }
    return false;
}

// m_digits is made from m_text, which works because m_text is declared first.
BillSearch::BillSearch(const QString &typed) : m_text(typed.trimmed()), m_digits(phoneDigits(m_text)) {}

bool BillSearch::finds(const Bill &bill) const
{
    // An empty search finds every bill, even one without a customer.
    if (m_text.isEmpty() || bill.number.contains(m_text, Qt::CaseInsensitive))
        return true;
    if (!bill.customer)
        return false;
    // Each phone contains an empty text, so without the check for digits a search by name would
    // find all customers.
    return bill.customer->name.contains(m_text, Qt::CaseInsensitive)
           || (!m_digits.isEmpty() && digitsOf(bill.customer->phone.value_or(QString())).contains(m_digits));
}
