#pragma once
// The sheets of who sold and who bought.
#include "features/exports/export_context.h"
#include "features/exports/report_doc.h"
#include "features/reports/sales_summary.h"

XlsxSheet staffSheet(const QList<Bill> &bills);
ReportDoc customersReport(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context);
