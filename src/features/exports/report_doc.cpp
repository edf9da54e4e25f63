/*
 * Tells whether a report has rows; without sheets it has none.
 */
#include "features/exports/report_doc.h"
#include <algorithm>

bool ReportDoc::isEmpty() const
{
    return std::ranges::all_of(sheets, [](const XlsxSheet &sheet) { return sheet.rows.isEmpty(); });
}
