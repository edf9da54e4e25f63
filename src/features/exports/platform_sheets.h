#pragma once
// What delivery apps brought, and what they keep of it.
#include "core/sheets/write_xlsx.h"
#include "features/billing/bill_models.h"
#include "features/exports/report_kinds.h"

QList<XlsxSheet> platformSheets(const QList<Bill> &bills, ReportFormat format);   // narrower for pages
