/*
 * Holds the table of reports and answers which of them can leave as which kind of file. The table
 * is built once and shared by reference; infoOf() reads it by position, allows() judges a report
 * from its two flags, and groupsOf() asks allows() row by row. A new report therefore needs its
 * enum value and its row at the same place, and its flags decide the formats it is offered in.
 */
#include "features/exports/report_kinds.h"
#include <algorithm>

QString reportGroupLabel(ReportGroup group)
{
    switch (group) {
    case ReportGroup::Sales: return QStringLiteral("Sales");
    case ReportGroup::Tax: return QStringLiteral("Tax & GST");
    case ReportGroup::Accounting: return QStringLiteral("Accounting");
    case ReportGroup::Audit: return QStringLiteral("Audit");
    case ReportGroup::People: return QStringLiteral("Staff & customers");
    case ReportGroup::Other: return QStringLiteral("Platforms & expenses");
    }
    return {};
}

const QList<ReportKindInfo> &reportKinds()
{
    using enum ReportKind;
    using Group = ReportGroup;
    // Rows stand in the order of the ReportKind values, as infoOf() uses the value as an index:
    // Gst is the seventh value, index 6, and so is its row. A row out of place would give another
    // report's title and formats without an error. The flags at the end are excelOnly, then tally.
    static const QList<ReportKindInfo> kinds{
        {Sales, Group::Sales, "Sales summary", "Totals, payments, order types, GST, top dishes, staff and categories"},
        {Bills, Group::Sales, "Bill register", "Every bill with customer, tax, payments and who billed it"},
        {Days, Group::Sales, "Day-wise sales", "Bills, sales, discounts and GST for each day of the period"},
        {Items, Group::Sales, "Item sales", "Dishes and menu categories by quantity and amount"},
        {Payments, Group::Sales, "Payment modes", "Cash, UPI, card and credit taken, and each one's share"},
        {Hours, Group::Sales, "Hourly sales", "Bills and sales for each hour of the day"},
        {Gst, Group::Tax, "GST summary", "Taxable value, CGST and SGST by rate and by HSN/SAC"},
        {Hsn, Group::Tax, "HSN/SAC summary", "Quantity, taxable value, CGST and SGST for each HSN/SAC code and rate"},
        {Gstr1, Group::Tax, "GSTR-1", "b2b, b2cs, HSN (B2B and B2C), exempt, docs and e-commerce sheets, laid out like the GST offline tool", true},
        {Gstr3b, Group::Tax, "GSTR-3B summary", "Table 3.1 and 3.1.1 figures for the monthly return"},
        {TallyBills, Group::Accounting, "Tally: every bill", "A Sales voucher per bill, with GST ledgers and payments, to import into TallyPrime", false, true},
        {TallyDays, Group::Accounting, "Tally: day totals", "One Sales voucher per day (B2B bills kept apart), to import into TallyPrime", false, true},
        {Cancelled, Group::Audit, "Cancelled & edited bills", "Who cancelled or changed a bill, when, and why"},
        {Discounts, Group::Audit, "Discounts & offers", "Bills with a discount or offer, and what each one gave away"},
        {Staff, Group::People, "Staff sales", "Bills, sales and average bill for each staff member"},
        {Customers, Group::People, "Customers", "Customers on bills, by visits and spend"},
        {Platforms, Group::Other, "Online platforms", "Swiggy and Zomato orders, fees and payout estimates"},
        {Expenses, Group::Other, "Expenses", "Expenses of the period, by category and in full"},
    };
    return kinds;
}

const ReportKindInfo &infoOf(ReportKind kind) { return reportKinds().at(qsizetype(kind)); }

bool allows(ReportFormat format, ReportKind kind)
{
    const ReportKindInfo &info = infoOf(kind);
    // A Tally report goes out as Tally and as nothing else; the others go out as Excel, and as PDF
    // unless they are excelOnly. So Gstr1 is refused for Pdf, and TallyDays for Excel.
    return format == ReportFormat::Tally ? info.tally : !info.tally && !(format == ReportFormat::Pdf && info.excelOnly);
}

QList<ReportGroup> groupsOf(ReportFormat format)
{
    QList<ReportGroup> groups;
    for (const ReportKindInfo &info : reportKinds()) {
        // Groups come in the order of their first fitting row, once each; for Tally this leaves
        // Accounting alone.
        if (allows(format, info.kind) && !groups.contains(info.group))
            groups.append(info.group);
    }
    return groups;
}
