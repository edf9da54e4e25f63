#pragma once
// Which day's bills a list shows, and which of them. Days are business days, named by keys such as 20260305.
#include "features/billing/bill_models.h"

int shiftedDay(int day, int days);
QString billDayLabel(int day, int today);                // "Today", "Yesterday", "5 Mar 2026"

enum class BillFilter { All, Paid, Unpaid, Cancelled, Billing, Takeaway, Delivery, DineIn };
QString billFilterLabel(BillFilter filter);
bool passes(const Bill &bill, BillFilter filter);

// By the number of a bill, or the name or phone of its customer.
class BillSearch {
public:
    explicit BillSearch(const QString &typed);
    bool finds(const Bill &bill) const;

private:
    QString m_text, m_digits;
};
