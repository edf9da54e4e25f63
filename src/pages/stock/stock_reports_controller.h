#pragma once
// Where the stock of a period went: to guests, into the bin, or nobody knows. The server adds it up.
#include "features/inventory/stock_report.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class StockReportsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList periods READ periods CONSTANT FINAL)             // {value, text}
    Q_PROPERTY(int period READ period WRITE setPeriod NOTIFY changed FINAL)
    Q_PROPERTY(bool loading MEMBER m_loading NOTIFY changed FINAL)
    Q_PROPERTY(QString error MEMBER m_error NOTIFY changed FINAL)            // why there are no figures
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QVariant figures READ figures NOTIFY changed FINAL)           // {label, value, caption, lost}
    Q_PROPERTY(QVariant reasons READ reasons NOTIFY changed FINAL)           // of wastage: {label, value, share}
    Q_PROPERTY(QVariant wasted READ wasted NOTIFY changed FINAL)             // {name, number, unit, value, note, missing}
    Q_PROPERTY(QVariant differences READ differences NOTIFY changed FINAL)       // likewise
public:
    using RestaurantPage::RestaurantPage;
    QVariantList periods() const;
    int period() const { return int(m_period); }
    void setPeriod(int period);
    bool isReady() const { return m_report.has_value(); }
    QVariantList figures() const;
    QVariantList reasons() const;
    QVariantList wasted() const;
    QVariantList differences() const;
    Q_INVOKABLE void refresh();

protected:
    void start() override;
    void fetch() override { if (!m_loading) refresh(); }
    void update() override;

private:
    static Task<> load(QPointer<StockReportsController> self, StockRange range);

    StockPeriod m_period = StockPeriod::Month;
    StockRange m_range;                      // of what is shown, or is being read
    std::optional<StockReport> m_report;
    bool m_loading = false;
    int m_load = 0;
    QString m_error;
};
