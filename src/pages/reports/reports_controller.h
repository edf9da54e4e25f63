#pragma once
// How a period went: its sales, and what they are made of. Days that aren't on this device are fetched meanwhile.
#include "features/reports/live_report.h"
#include "pages/forms/restaurant_page.h"
#include "pages/reports/report_rows.h"
#include <QtQml/qqmlregistration.h>

class ReportsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int period READ period WRITE setPeriod NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList periods READ periods CONSTANT FINAL)
    Q_PROPERTY(QString subtitle READ subtitle NOTIFY changed FINAL)
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)                // nothing of the period is there yet
    Q_PROPERTY(QString failure READ failure NOTIFY changed FINAL)               // why it can't be shown
    Q_PROPERTY(int toFetch MEMBER m_toFetch NOTIFY changed FINAL)               // days; 0: nothing is being fetched
    Q_PROPERTY(int fetched MEMBER m_fetched NOTIFY changed FINAL)
    Q_PROPERTY(QString missing READ missing NOTIFY changed FINAL)               // what the figures lack
    Q_PROPERTY(int day READ day NOTIFY changed FINAL)                           // 0: the period is longer
    Q_PROPERTY(int from READ from NOTIFY changed FINAL)                         // the period's first and last
    Q_PROPERTY(int to READ to NOTIFY changed FINAL)
    Q_PROPERTY(QString extent READ extent NOTIFY changed FINAL)                 // "01/03/2026 – 31/03/2026 · 1184 bills": what a file of it holds
    Q_PROPERTY(bool canExport READ canExport NOTIFY changed FINAL)
    Q_PROPERTY(bool exporting MEMBER m_isExporting NOTIFY changed FINAL)        // a file is being made
    Q_PROPERTY(bool canCloseDay READ canCloseDay NOTIFY changed FINAL)
    Q_PROPERTY(bool closesDays READ closesDays NOTIFY changed FINAL)            // the restaurant counts its drawer each day
    Q_PROPERTY(QVariant figures READ figures NOTIFY shown FINAL)                // these: see ReportRows
    Q_PROPERTY(QVariant payments READ payments NOTIFY shown FINAL)
    Q_PROPERTY(QVariant hours READ hours NOTIFY shown FINAL)
    Q_PROPERTY(QVariantMap days READ days NOTIFY shown FINAL)
    Q_PROPERTY(QVariant sections READ sections NOTIFY shown FINAL)
    Q_PROPERTY(QVariant dishes READ dishes NOTIFY shown FINAL)
    Q_PROPERTY(QVariantMap margins READ margins NOTIFY shown FINAL)
    Q_PROPERTY(bool lowestFirst MEMBER m_lowestFirst NOTIFY shown FINAL)        // of the margins
public:
    using RestaurantPage::RestaurantPage;
    int period() const { return int(m_period); }
    void setPeriod(int period);
    QVariantList periods() const;
    QString subtitle() const;
    bool isLoading() const { return m_report && !isThere() && failure().isEmpty(); }
    QString failure() const { return m_report ? m_report->failure() : QString(); }
    QString missing() const;
    int day() const { return m_shown.range.isDay() ? m_shown.range.from : 0; }
    int from() const { return m_shown.range.from; }
    int to() const { return m_shown.range.to; }
    QString extent() const;
    bool canExport() const { return can("accounts") && isThere(); }
    bool canCloseDay() const { return day() != 0 && can("day"); }
    bool closesDays() const;
    const SalesReport &report() const { return m_shown; }
    QString nameOfAccount(const QString &id) const { return accountName(*m_accounts, id); }
    QVariantList figures() const { return rows().figures(); }
    QVariantList payments() const { return rows().payments(*m_accounts); }
    QVariantList hours() const { return rows().hours(); }
    QVariantMap days() const { return rows().days(); }
    QVariantList sections() const;
    QVariantList dishes() const { return rows().dishes(); }
    QVariantMap margins() const { return rows().margins(m_lowestFirst); }

    Q_INVOKABLE void retry();
    Q_INVOKABLE void exportReport();         // asks which, and as what
    Q_INVOKABLE void closeDay();             // asks for the PIN where one guards it

signals:
    void shown();
    void closing(int day);

protected:
    void start() override;
    void update() override;
    void fetch() override;

private:
    bool isThere() const { return m_shown.period == m_period && m_shown.range == reportRange(m_period, m_wish.today); }
    ReportRows rows() const;
    void followReport();
    static Task<> fetchMissing(QPointer<ReportsController> page, QList<int> days);
    static Task<> askAndExport(QPointer<ReportsController> page);
    static Task<> askAndClose(QPointer<ReportsController> page);

    ReportPeriod m_period = ReportPeriod::Today;
    ReportWish m_wish;
    std::shared_ptr<LiveReport<SalesReport>> m_report;
    SalesReport m_shown;                     // stays until the next one is there, so that nothing flickers
    Shown<ById<MoneyAccount>> m_accounts;
    int m_fetch = 0;                         // counts them: the one of a period that nobody looks at any more ends
    int m_toFetch = 0, m_fetched = 0, m_notFetched = 0;
    bool m_lowestFirst = false, m_isExporting = false;
};
