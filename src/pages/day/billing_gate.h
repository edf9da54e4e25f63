#pragma once
// Before a new bill on a phone or tablet: where the restaurant asks for it, somebody has counted the drawer for the day, and a
// biller is on shift at this till.
#include "features/day/shifts.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

// Asks for what is missing. False when billing may not go on.
Task<bool> ensureReadyToBill(const QObject *page, QString restaurantId);
Task<std::optional<Shift>> askToStartShift(const QObject *page, QString restaurantId, QString exceptKey = {}, std::optional<qint64> drawer = {});

// For the screens: begins a bill once the till is ready, and tells how far it is.
//     BillingGate { id: gate; restaurantId: …; onPassed: bill => Navigation.push("CounterPage", bill) }
class BillingGate : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString label READ label NOTIFY changed FINAL)        // "Start day", or who is billing; empty: nothing to tell
    Q_PROPERTY(bool waits READ waits NOTIFY changed FINAL)           // for somebody to start the day or a shift
    Q_PROPERTY(bool onShift READ isOnShift NOTIFY changed FINAL)
public:
    using RestaurantPage::RestaurantPage;
    QString label() const;
    bool waits() const;
    bool isOnShift() const { return m_till->has_value() && (*m_till)->shift; }

    Q_INVOKABLE void pass(const QVariantMap &bill);
    Q_INVOKABLE void open();                 // starts what is missing, or shows the shift

signals:
    void passed(const QVariantMap &bill);
    void ending(const QString &shiftId, bool handsOver);

protected:
    void start() override;
    void update() override;

private:
    static Task<> check(QPointer<BillingGate> gate, std::optional<QVariantMap> bill);
    static Task<> showShift(QPointer<BillingGate> gate, Shift shift);

    Shown<std::optional<TillState>> m_till;
    int m_today = 0;                         // of what it follows
    bool m_isAsking = false;
};
