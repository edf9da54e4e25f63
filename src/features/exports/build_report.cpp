#include "features/exports/build_report.h"

ReportDoc buildReport(ReportKind kind, QList<Bill>, const ExportContext &, ReportFormat)
{
    return {.kind = kind};
}
