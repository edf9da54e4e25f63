#pragma once
// What all outlets took in a period, and each of them. The server adds it up.
#include "features/outlets/outlet_sales.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class OutletReportController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList periods READ periods CONSTANT FINAL)             // {value, text}
    Q_PROPERTY(int period READ period WRITE setPeriod NOTIFY changed FINAL)
    Q_PROPERTY(QVariant choices READ choices NOTIFY changed FINAL)           // of outlets, "" for all; empty: there is only one
    Q_PROPERTY(QString outlet READ outlet WRITE setOutlet NOTIFY changed FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // why there are no figures
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap sum READ sum NOTIFY changed FINAL)                // {text, value, detail, figures}
    Q_PROPERTY(QString missing READ missing NOTIFY changed FINAL)            // outlets that aren't in it
    Q_PROPERTY(QString unpaid READ unpaid NOTIFY changed FINAL)              // bills to look after
    Q_PROPERTY(QVariant parts READ parts NOTIFY changed FINAL)               // cards: {title, rows, note}
    Q_PROPERTY(bool canExport READ canExport NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QVariantList periods() const;
    int period() const { return int(m_period); }
    void setPeriod(int period);
    QVariantList choices() const;
    QString outlet() const { return m_outlet; }
    void setOutlet(const QString &id);
    bool isReady() const { return m_sales.has_value(); }
    QVariantMap sum() const;
    QString missing() const { return outletsLeftOut(shown()); }
    QString unpaid() const;
    QVariantList parts() const;
    bool canExport() const { return m_sales && !m_sales->isEmpty(); }
    Q_INVOKABLE void refresh();
    Q_INVOKABLE void exportReport();

protected:
    void start() override;
    void fetch() override { if (!m_loading) refresh(); }
    void update() override;

private:
    static Task<> load(QPointer<OutletReportController> self, DayRange range);
    QList<OutletSales> shown() const;
    QString money(qint64 paise) const;       // in the currency of what is shown
    QString moneyOf(const OutletSales &outlet, qint64 paise) const;          // in its own
    QString nameOf(const QString &outletId) const;
    QVariantMap byOutlet(const OutletFigures &totals) const;
    QVariantMap byDay() const;
    QVariantMap bars(const QString &title, QList<std::pair<QString, qint64>> amounts, const QString &whyEmpty) const;
    QVariantMap dishes(const OutletFigures &totals) const;
    QVariantMap stock() const;

    ReportPeriod m_period = ReportPeriod::Today;
    DayRange m_range;                        // of what is shown, or is being read
    QString m_outlet;                        // empty: all of them
    std::optional<QList<OutletSales>> m_sales;
    bool m_loading = false;
    int m_load = 0;
    QString m_error;
};
