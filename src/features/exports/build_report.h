#pragma once
// Makes the sheets of one report from the period's bills.
#include "features/exports/export_context.h"
#include "features/exports/report_doc.h"

// Not for Tally's kinds: those are no sheets.
ReportDoc buildReport(ReportKind kind, QList<Bill> bills, const ExportContext &context, ReportFormat format);
