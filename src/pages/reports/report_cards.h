#pragma once
// How one figure of a report comes about, as cards of text: {title, rows, sum, note}, with rows as in ReportRows.
#include "features/data/money_models.h"
#include "features/reports/report_detail.h"
#include <QVariant>
#include <functional>

struct ReportCards {
    const ReportDetail &detail;
    std::function<QString(qint64)> money;
    std::function<QString(const QString &)> accountName, accountSign;
    bool isOwner = false, mayExport = false;

    QString value(ReportMetric metric) const;      // the figure itself
    QString remark(ReportMetric metric) const;     // "On 3 bills · 7.5% of item value"
    QVariantList cards(ReportMetric metric) const;

private:
    QVariantList net() const;
    QVariantList bills() const;
    QVariantList average() const;
    QVariantList gst() const;
    QVariantList discount() const;
    QVariantMap payments() const;
    template <class Text>
    QVariantMap byDay(Text text) const;            // of a day's bills: {value, caption}
};

QString reportDayText(int day);                    // "Tue, 5 Mar"
