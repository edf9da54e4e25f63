#pragma once
// All that has happened to a customer's points, and what narrows it down.
#include "pages/loyalty/points_ledger.h"
#include "pages/widgets/period_filter.h"

class PointsController : public PointsLedger {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList kinds READ kinds CONSTANT FINAL)                 // value, text
    Q_PROPERTY(int kind MEMBER m_kind WRITE setKind NOTIFY changed FINAL)    // a PointsKind; -1: all
    Q_PROPERTY(PeriodFilter *period READ period CONSTANT FINAL)
    Q_PROPERTY(QVariant totals READ totals NOTIFY changed FINAL)             // {label, value}
public:
    explicit PointsController(QObject *parent = nullptr);
    QVariantList kinds() const;
    void setKind(int kind);
    PeriodFilter *period() { return &m_period; }
    QVariantList totals() const;

protected:
    bool shows(const PointsEntry &entry) const override;
    std::optional<QDateTime> since() const override;
    bool isFiltered() const override { return m_kind >= 0 || m_period.period() != HistoryPeriod::All; }

private:
    int m_kind = -1;
    PeriodFilter m_period{this};
};
