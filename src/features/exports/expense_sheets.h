#pragma once
// What the restaurant spent in the period. Cancelled expenses count for nothing.
#include "features/exports/export_context.h"
#include "features/exports/report_doc.h"

XlsxSheet expensesSheet(const ExportContext &context);
ReportDoc expensesReport(const ExportContext &context);
