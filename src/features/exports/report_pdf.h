#pragma once
// A report as pages to print and to send: its key figures, a table for each of its sheets, and its notes. It takes seconds for
// thousands of rows and runs on a worker.
#include "features/exports/export_context.h"
#include "features/exports/report_doc.h"

QByteArray buildReportPdf(const ReportDoc &doc, const ExportContext &context);
