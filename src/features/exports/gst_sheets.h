#pragma once
// Sales as the tax office asks for them. All of them are within the state, so each tax is half CGST and half SGST. Orders whose GST the
// delivery app pays itself are told apart.
#include "features/exports/export_context.h"
#include "features/exports/report_doc.h"
#include <functional>

ReportDoc gstReport(const QList<Bill> &bills, const ExportContext &context);
ReportDoc hsnReport(const QList<Bill> &bills, const ExportContext &context);
ReportDoc gstr3bReport(const QList<Bill> &bills, const ExportContext &context);
QList<XlsxSheet> gstr1Sheets(const QList<Bill> &bills, const ExportContext &context);   // as the GST offline tool takes them; the oldest bill first

// By the code of each line's dish.
enum class HsnLayout { Report, Gstr1 };
XlsxSheet hsnSheet(const QString &name, const QList<Bill> &bills, const ExportContext &context, HsnLayout layout);

QList<Bill> billsWhere(const QList<Bill> &bills, const std::function<bool(const Bill &)> &holds);
QString placeOfSupply(const ExportContext &context);                                    // "27-Maharashtra"; empty without a state
