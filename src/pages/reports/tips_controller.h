#pragma once
// The tips of a report's period: where they are, who earned them, and what the staff are still owed.
#include "features/billing/tip_sharing.h"
#include "pages/forms/restaurant_page.h"
#include "pages/reports/reports_controller.h"
#include <QtQml/qqmlregistration.h>

class TipsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ReportsController *report MEMBER m_report FINAL)
    Q_PROPERTY(bool hasTips READ hasTips NOTIFY changed FINAL)
    Q_PROPERTY(QVariant sums READ sums NOTIFY changed FINAL)                  // rows: see ReportRows
    Q_PROPERTY(QString heading READ heading NOTIFY changed FINAL)
    Q_PROPERTY(QString owed READ owed NOTIFY changed FINAL)
    Q_PROPERTY(QVariant people READ people NOTIFY changed FINAL)              // those with an id can be paid out
    Q_PROPERTY(bool canPay READ canPay NOTIFY changed FINAL)
    Q_PROPERTY(QString missing READ missing NOTIFY changed FINAL)             // what has to be here before anybody is paid
public:
    using RestaurantPage::RestaurantPage;
    bool hasTips() const { return m_tips.total > 0; }
    QVariantList sums() const;
    QString heading() const { return canPay() ? QStringLiteral("Owed to staff") : QStringLiteral("Earned by staff"); }
    QString owed() const;
    QVariantList people() const;
    bool canPay() const { return can("expenses") && m_isReady; }
    QString missing() const;
    const QList<TipBalance> &balances() const { return m_balances; }
    const QList<TeamMember> &team() const { return *m_team; }
    DayRange days() const { return m_days.shown; }

    Q_INVOKABLE void loadOthers();
    static Task<> hearPayouts(QPointer<TipsController> page);                 // those of others show then, if the account can be asked

protected:
    void start() override;
    void fetch() override;
    void update() override;

private:
    struct Days {
        DayRange shown, paid = {};           // those, and others that were paid out with them
        bool operator==(const Days &) const = default;
    };
    static Task<> load(QPointer<TipsController> page, Days days);
    std::optional<TipsSummary> tipsOf(DayRange days) const;

    ReportsController *m_report = nullptr;
    Shown<QList<TeamMember>> m_team;
    Shown<QList<Expense>> m_expenses;
    Days m_days;
    std::optional<QList<Bill>> m_otherTips;  // of the days paid out with those shown
    TipsSummary m_tips;
    QList<TipBalance> m_balances;
    QString m_missing;                       // what could not be loaded
    bool m_isReady = false;                  // all payouts are here, and what they paid
};
