/*
 * Presents one metric over a range of business days as a title, a value, cards and a list of
 * bills. The page's properties have to be set before start(), which reads the days once. The texts
 * are made anew at each read and refreshed through changed, whereas the bills sit in a model whose
 * pointer stays the same while its rows change.
 */
#pragma once
// One figure of a report explained, and the bills that it is the sum of.
#include "core/widgets/row_list.h"
#include "features/reports/live_report.h"
#include "pages/forms/restaurant_page.h"
#include "pages/reports/report_cards.h"
#include <QtQml/qqmlregistration.h>

// Its texts are made when it comes into sight: a month has 15,000 of them.
struct ReportBillRow {
    // The macro leaves the access at private, so the struct has to turn public again below.
    Q_GADGET
    Q_PROPERTY(QString billId READ key FINAL)
    Q_PROPERTY(QString number READ number FINAL)
    Q_PROPERTY(QString detail READ detail FINAL)
    Q_PROPERTY(QString value READ value FINAL)
public:
    // A whole copy of the bill, so a row stays valid when m_detail is replaced.
    BillFigures bill;
    ReportMetric metric = ReportMetric::Net;
    bool withDay = false;
    QString symbol;
    const QString &key() const { return bill.id; }
    QString number() const { return bill.number.isEmpty() ? QStringLiteral("Bill") : bill.number; }
    QString detail() const;
    QString value() const;
    // Compares the day flag and the symbol along with the bill, as they change the texts too.
    bool operator==(const ReportBillRow &) const = default;
};

class ReportDetailController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int period MEMBER m_period FINAL)
    Q_PROPERTY(int from MEMBER m_from FINAL)                        // business days
    Q_PROPERTY(int to MEMBER m_to FINAL)
    Q_PROPERTY(QString metric MEMBER m_metricName FINAL)            // "net"
    Q_PROPERTY(QString title READ title NOTIFY changed FINAL)
    Q_PROPERTY(QString label READ label NOTIFY changed FINAL)
    Q_PROPERTY(QString value READ value NOTIFY changed FINAL)
    Q_PROPERTY(QString remark READ remark NOTIFY changed FINAL)
    Q_PROPERTY(QVariant cards READ cards NOTIFY changed FINAL)
    Q_PROPERTY(QString listTitle READ listTitle NOTIFY changed FINAL)
    Q_PROPERTY(QAbstractItemModel *bills READ bills CONSTANT FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString title() const { return reportMetricLabel(metric()); }
    QString label() const;
    // Builds a fresh ReportCards, as remark() and cards() do, so the three agree on the same
    // m_detail.
    QString value() const { return texts().value(metric()); }
    QString remark() const { return texts().remark(metric()); }
    QVariantList cards() const { return texts().cards(metric()); }
    QString listTitle() const;
    QAbstractItemModel *bills() { return &m_bills; }

protected:
    void start() override;
    void update() override;

private:
    bool isUpToDate() const;
    // An unknown or empty name falls back to net sales.
    ReportMetric metric() const { return reportMetricNamed(m_metricName).value_or(ReportMetric::Net); }
    ReportCards texts() const;

    // The period is kept beside its days, not instead of them: the days decide what is shown, the
    // period how it is called while the two still match.
    int m_period = 0, m_from = 0, m_to = 0;
    QString m_metricName;
    // What isUpToDate() said at the last tick of the minute.
    bool m_wasUpToDate = true;
    std::shared_ptr<LiveReport<ReportDetail>> m_report;
    // The latest report to arrive; before the first one the texts are made from an empty detail.
    ReportDetail m_detail;
    Shown<ById<MoneyAccount>> m_accounts;
    RowList<ReportBillRow> m_bills;
};
