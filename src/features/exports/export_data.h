#pragma once
// What somebody wants as a file, and all that is read for it.
#include "core/db/tx.h"
#include "features/exports/export_context.h"
#include "features/exports/report_kinds.h"

struct ExportWish {
    Restaurant restaurant;
    DayRange range = {};
    ReportKind kind = ReportKind::Sales;
    ReportFormat format = ReportFormat::Excel;
    bool withPurchases = true;                           // in a file for Tally; others never have them

    bool hasBills() const { return kind != ReportKind::Expenses; }
    bool hasExpenses() const { return kind == ReportKind::Expenses || (kind == ReportKind::Sales && format == ReportFormat::Excel); }
    bool hasPurchases() const { return withPurchases && infoOf(kind).tally; }
};

struct ExportData {
    QList<Bill> bills;
    ExportContext context;                               // its ledger has only what the server doesn't know yet
};
ExportData exportData(Tx &tx, const ExportWish &wish);

qint64 savedBillCount(const QList<Bill> &bills);         // the open ones don't count
QString notFetchedText(const QList<int> &days);           // "The bills of 3 Dec could not be fetched."
QString shortenedName(const QString &name);               // a file's name holds 255 bytes, and a letter of Hindi or Tamil takes three
QString exportFileName(const ExportWish &wish);          // "Asha Bhavan GSTR-1 20260301-20260331.xlsx"
