#pragma once
// The sheets of what was sold. Open and cancelled bills are in none of them, but for the register: it lists the cancelled ones.
#include "core/sheets/write_xlsx.h"
#include "features/exports/export_context.h"
#include "features/reports/breakdowns.h"

XlsxSheet summarySheet(const SalesSummary &sales, const ExportContext &context);
XlsxSheet paymentsSheet(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context);
XlsxSheet paymentsByDaySheet(const QList<Bill> &bills, const SalesSummary &sales, const ExportContext &context);
XlsxSheet orderTypesSheet(const SalesSummary &sales);
XlsxSheet gstByRateSheet(const QList<RateTotals> &rates);
XlsxSheet daysSheet(const QList<Bill> &bills);
XlsxSheet itemsSheet(const QList<Bill> &bills, const ExportContext &context);
XlsxSheet topDishesSheet(const SalesSummary &sales);
XlsxSheet categoriesSheet(const QList<Bill> &bills, const Menu &menu);
XlsxSheet hoursSheet(const QList<Bill> &bills, const SalesSummary &sales);
XlsxSheet billsSheet(const QList<Bill> &bills, const ExportContext &context);

QList<Payment> paymentsIn(const SalesSummary &sales);   // on each account that took any, the largest first
