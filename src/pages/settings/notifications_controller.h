#pragma once
// Of what this device tells its person: what the kitchen does, and for the owner the evening's summary, with tonight's own text.
#include "features/home/owner_summary.h"
#include "features/kitchen/kitchen_alerts.h"
#include "features/reports/live_report.h"
#include "pages/forms/restaurant_page.h"
#include <QVariant>
#include <QtQml/qqmlregistration.h>

class NotificationsController : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(bool available MEMBER m_available NOTIFY changed FINAL)       // this device can show any
    Q_PROPERTY(bool refused READ isRefused NOTIFY changed FINAL)             // … but its system lets none through, though somebody wants them
    Q_PROPERTY(bool isOwner READ isOwner NOTIFY changed FINAL)
    Q_PROPERTY(bool isKitchen READ isKitchen NOTIFY changed FINAL)
    Q_PROPERTY(bool canBill READ canBill NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantName READ restaurantName NOTIFY changed FINAL)
    Q_PROPERTY(QVariantMap chosen READ chosen NOTIFY changed FINAL)          // kot, food, web; on, daily, dailyAt, reminders
    Q_PROPERTY(QVariantList foodChoices READ foodChoices CONSTANT FINAL)     // {value, text, help}
    Q_PROPERTY(QVariantMap preview READ preview NOTIFY changed FINAL)        // from, title, body; empty: nothing to tell yet
public:
    using RestaurantPage::RestaurantPage;
    bool isReady() const { return m_isRead; }
    bool isRefused() const;
    bool isOwner() const { return restaurant() && restaurant()->isOwner(); }
    bool isKitchen() const { return restaurant() && restaurant()->isKds(); }
    bool canBill() const { return can("bill"); }
    QString restaurantName() const { return restaurant() ? restaurant()->name : QString(); }
    QVariantMap chosen() const;
    QVariantList foodChoices() const;
    QVariantMap preview() const;

    Q_INVOKABLE void set(const QString &choice, const QVariant &value);      // one of `chosen`
    Q_INVOKABLE void sendTest();
    Q_INVOKABLE void allow();                // asks the person, then the system

protected:
    void start() override;
    void update() override;

private:
    static Task<> read(QPointer<NotificationsController> self);
    static Task<> allow(QPointer<NotificationsController> self);
    static Task<> tellServer(QPointer<NotificationsController> self);
    void followFigures();
    std::optional<PlannedReminder> next() const;
    bool wantsAny() const;

    bool m_available = false, m_isRead = false;
    int m_today = 0;
    KitchenAlerts m_alerts;
    NotifyPrefs m_prefs;
    std::shared_ptr<LiveReport<OwnerFigures>> m_figures;     // of owners alone
};
