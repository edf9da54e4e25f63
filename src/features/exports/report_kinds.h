#pragma once
// The reports that leave the till as a file, and as what.
#include <QList>
#include <QString>

enum class ReportFormat { Excel, Pdf, Tally };
enum class ReportGroup { Sales, Tax, Accounting, Audit, People, Other };
QString reportGroupLabel(ReportGroup group);            // "Tax & GST"

enum class ReportKind {
    Sales, Bills, Days, Items, Payments, Hours, Gst, Hsn, Gstr1, Gstr3b, TallyBills, TallyDays, Cancelled, Discounts, Staff,
    Customers, Platforms, Expenses
};

struct ReportKindInfo {
    ReportKind kind;
    ReportGroup group;
    QString title, description;
    bool excelOnly = false, tally = false;
};
const QList<ReportKindInfo> &reportKinds();             // in the order in which people choose from them
const ReportKindInfo &infoOf(ReportKind kind);

bool allows(ReportFormat format, ReportKind kind);
QList<ReportGroup> groupsOf(ReportFormat format);       // those with at least one report as such a file
