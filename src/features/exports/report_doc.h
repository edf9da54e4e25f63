#pragma once
// One report, ready to be written as a workbook or as pages: sheets of rows, the key figures above them and notes below.
#include "core/sheets/write_xlsx.h"
#include "features/exports/report_kinds.h"

struct ReportDoc {
    ReportKind kind = ReportKind::Sales;
    QList<XlsxSheet> sheets = {};
    QList<std::pair<QString, QString>> headline = {};    // "Net sales", "₹12,450"
    QStringList notes = {};

    bool isEmpty() const;                                // no sheet has a row
};
