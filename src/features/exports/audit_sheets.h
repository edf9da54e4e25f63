#pragma once
// What was taken back or given away, when and by whom.
#include "features/exports/export_context.h"
#include "features/exports/report_doc.h"
#include "features/reports/sales_summary.h"

ReportDoc cancelledReport(const QList<Bill> &bills, const ExportContext &context);
ReportDoc discountsReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context);
