#pragma once
// All entries of a customer's account: one list of those that wait to be sent and the server's, with what narrows it down.
#include "features/customers/statement.h"
#include "pages/customers/customer_ledger.h"
#include "pages/widgets/period_filter.h"

class StatementController : public CustomerLedger {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariantList kinds READ kinds CONSTANT FINAL)                 // {value, text}
    Q_PROPERTY(int kind READ kind WRITE setKind NOTIFY changed FINAL)
    Q_PROPERTY(PeriodFilter *period READ period CONSTANT FINAL)
    Q_PROPERTY(QVariant totals READ totals NOTIFY changed FINAL)             // {label, value}
    Q_PROPERTY(QString whyEmpty READ whyEmpty NOTIFY changed FINAL)          // empty while there are entries, or some may come
public:
    explicit StatementController(QObject *parent = nullptr);
    QVariantList kinds() const;
    int kind() const { return int(m_kind); }
    void setKind(int kind);
    PeriodFilter *period() { return &m_period; }
    QVariantList totals() const;
    QString whyEmpty() const;

protected:
    std::optional<QDateTime> since() const override;
    bool shows(const MoneyTxn &entry) const override;

private:
    StatementKind m_kind = StatementKind::All;
    PeriodFilter m_period{this};
};
