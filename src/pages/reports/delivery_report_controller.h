#pragma once
// How own delivery went in a period, beside the report of its sales.
#include "features/reports/delivery_report.h"
#include "features/reports/live_report.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class DeliveryReportController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int from MEMBER m_from WRITE setFrom NOTIFY changed FINAL)        // business days
    Q_PROPERTY(int to MEMBER m_to WRITE setTo NOTIFY changed FINAL)
    Q_PROPERTY(bool shows READ shows NOTIFY changed FINAL)                       // the restaurant has riders of its own
    Q_PROPERTY(bool loading READ isLoading NOTIFY changed FINAL)
    Q_PROPERTY(bool canExport READ canExport NOTIFY changed FINAL)
    Q_PROPERTY(QString note READ note NOTIFY changed FINAL)
    Q_PROPERTY(QVariantList tiles READ tiles NOTIFY changed FINAL)               // {text, value}
    Q_PROPERTY(QVariantMap riders READ riders NOTIFY changed FINAL)              // {rows, sum, note}: cards
    Q_PROPERTY(QVariant columns READ columns NOTIFY changed FINAL)               // of the same as a table …
    Q_PROPERTY(QVariant table READ table NOTIFY changed FINAL)                   // … {cells, short}; the last is the sum
    Q_PROPERTY(QVariant bills READ bills NOTIFY changed FINAL)                   // {label, value, caption}
    Q_PROPERTY(QString waiting READ waiting NOTIFY changed FINAL)                // "2 out now · 1 waiting for a rider"
    Q_PROPERTY(QVariant web READ web NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    void setFrom(int day);
    void setTo(int day);
    bool shows() const;
    bool isLoading() const { return !m_shown || m_days != DayRange{m_from, m_to}; }      // of the chosen period
    bool canExport() const { return can("accounts") && !isLoading(); }
    QString note() const { return m_shown && m_shown->olderDays ? olderDeliveryDaysText() : QString(); }
    QVariantList tiles() const;
    QVariantMap riders() const;
    QStringList columns() const;
    QVariantList table() const;
    QVariantList bills() const;
    QString waiting() const;
    QVariantList web() const;
    Q_INVOKABLE void exportReport();

protected:
    void start() override;
    void fetch() override;
    void update() override;

private:
    static Task<> exportNow(QPointer<DeliveryReportController> self, Restaurant restaurant, DayRange range);
    void followReport();
    QString shortOver(const RiderFigures &rider) const;                          // "Even", "₹20 short"
    QVariantMap card(const RiderFigures &rider) const;
    QVariantMap row(const RiderFigures &rider) const;

    int m_from = 0, m_to = 0;
    std::tuple<int, int, int, JsonObject> m_followed;                            // the days, and what else the report follows from
    std::shared_ptr<LiveReport<DeliveryReport>> m_report;
    std::optional<DeliveryReport> m_shown;
    DayRange m_days;                                                             // of it
};
