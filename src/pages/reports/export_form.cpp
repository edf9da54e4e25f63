/*
 * Feeds the export dialog with the reports on offer and keeps the user's choice in m_choice. The
 * setters hold one rule between them: after a change of format or of report, the format can hold
 * the report. groups() depends on the format alone, so a new format is told by two signals, while
 * the other setters send the general one.
 */
#include "pages/reports/export_form.h"
#include "core/widgets/qml_type.h"
#include <algorithm>

// Several reports share an icon. The switch has no default, so a value without a case ends in an
// empty name.
static QString iconOf(ReportKind kind)
{
    switch (kind) {
    case ReportKind::Sales: return QStringLiteral("reports");
    case ReportKind::Bills: return QStringLiteral("receipt");
    case ReportKind::Days: return QStringLiteral("bookings");
    case ReportKind::Items: return QStringLiteral("dish");
    case ReportKind::Payments: return QStringLiteral("wallet");
    case ReportKind::Hours: return QStringLiteral("clock");
    case ReportKind::Gst: return QStringLiteral("calculator");
    case ReportKind::Hsn: return QStringLiteral("list");
    case ReportKind::Gstr1: return QStringLiteral("bank");
    case ReportKind::Gstr3b: return QStringLiteral("document");
    case ReportKind::TallyBills: return QStringLiteral("receipt");
    case ReportKind::TallyDays: return QStringLiteral("bookings");
    case ReportKind::Cancelled: return QStringLiteral("audit");
    case ReportKind::Discounts: return QStringLiteral("discount");
    case ReportKind::Staff: return QStringLiteral("staff");
    case ReportKind::Customers: return QStringLiteral("customers");
    case ReportKind::Platforms: return QStringLiteral("delivery");
    case ReportKind::Expenses: return QStringLiteral("expenses");
    }
    return {};
}

QVariantList ExportForm::groups() const
{
    QVariantList groups;
    // The groups come in the order that groupsOf gives for the format, and the reports within them
    // in the order of reportKinds().
    for (const ReportGroup group : groupsOf(m_choice.format)) {
        QVariantList kinds;
        for (const ReportKindInfo &info : reportKinds()) {
            // A report that the format cannot hold stays in its group with "allowed" false.
            if (info.group == group)
                kinds << QVariantMap{{"value", int(info.kind)}, {"text", info.title}, {"help", info.description}, {"icon", iconOf(info.kind)},
                                     {"excelOnly", info.excelOnly}, {"allowed", allows(m_choice.format, info.kind)}};
        }
        groups << QVariantMap{{"text", reportGroupLabel(group)}, {"kinds", kinds}};
    }
    return groups;
}

void ExportForm::setPeriod(int period)
{
    // The number is cast as it is, so callers have to pass a value of ReportPeriod.
    m_choice.period = ReportPeriod(period);
    emit changed();
}

void ExportForm::setFormat(int format)
{
    // The same format again sends no signal, which spares rebuilding the groups.
    if (format == this->format())
        return;
    m_choice.format = ReportFormat(format);
    const auto isAllowed = [this](const ReportKindInfo &info) { return allows(m_choice.format, info.kind); };
    // The report is kept if the new format allows it, otherwise the first allowed one takes its
    // place. The result of find_if is dereferenced at once, so each format must allow at least one
    // report.
    if (!isAllowed(infoOf(m_choice.kind)))
        m_choice.kind = std::ranges::find_if(reportKinds(), isAllowed)->kind;
    // Both signals go out after format and report are settled, so whoever reads the form in
    // between sees a matching pair.
    emit formatChanged();
    emit changed();
}

void ExportForm::setKind(int kind)
{
    // A report that the format cannot hold is ignored. The signal below goes out even then, so
    // bindings read back the report that stands.
    if (allows(m_choice.format, ReportKind(kind)))
        m_choice.kind = ReportKind(kind);
    emit changed();
}

void ExportForm::setPurchases(bool purchases)
{
    m_choice.purchases = purchases;
    emit changed();
}

TILLORA_QML_TYPE("Tillora.Pages", ExportForm)
#include "moc_export_form.cpp"
