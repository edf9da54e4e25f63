#pragma once
// The parts of a sales report as rows of text: {label, value, caption, icon, share}.
#include "features/data/money_models.h"
#include "features/reports/sales_report.h"
#include <QVariant>
#include <functional>

class ReportRows {
public:
    ReportRows(const SalesReport &report, std::function<QString(qint64)> money) : m_report(report), m_money(std::move(money)) {}

    QVariantList figures() const;            // net sales first, with {badge, change, lost} and the `metric` that tells more
    QVariantList payments(const ById<MoneyAccount> &accounts) const;
    QVariantList hours() const;              // bars: {value, label, tip}
    QVariantMap days() const;                // {bars, best, note}; no bars unless there are two days
    QVariantMap gst(bool mayExport) const;   // these: {title, rows, sum, note}, no rows where there is nothing to tell
    QVariantMap orderTypes() const;
    QVariantMap platforms() const;
    QVariantMap staff(bool isOwner) const;
    QVariantMap categories() const;
    QVariantList dishes() const;
    QVariantMap margins(bool lowestFirst) const;   // {intro, rows, note}

private:

    const SalesReport &m_report;
    std::function<QString(qint64)> m_money;
};

QString countOf(qint64 count, const char *what);   // "1 bill", "2 bills"
QString accountName(const ById<MoneyAccount> &accounts, const QString &id);
QString accountSign(const ById<MoneyAccount> &accounts, const QString &id);        // its icon
