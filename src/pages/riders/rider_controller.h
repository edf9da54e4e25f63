#pragma once
// All that a rider needs between the counter and a door.
#include "features/billing/bill_list.h"
#include "features/orders/rider.h"
#include "pages/riders/rider_work.h"
#include <QtQml/qqmlregistration.h>

class RiderController : public RiderWork {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(QString restaurantName READ restaurantName NOTIFY changed FINAL)
    Q_PROPERTY(bool active READ isActive NOTIFY changed FINAL)               // on duty, or something is still to be brought
    Q_PROPERTY(bool onDuty READ isOnDuty NOTIFY changed FINAL)
    Q_PROPERTY(QString duty READ duty NOTIFY changed FINAL)                  // "On duty · 6:05 PM"
    Q_PROPERTY(QString cash READ cash NOTIFY changed FINAL)                  // of the restaurant's, in the rider's pocket
    Q_PROPERTY(bool hasCash READ hasCash NOTIFY changed FINAL)
    Q_PROPERTY(int delivered READ delivered NOTIFY changed FINAL)            // today
    Q_PROPERTY(QString collected READ collected NOTIFY changed FINAL)        // likewise: "₹5412 collected"; empty: nothing
    Q_PROPERTY(int tab MEMBER m_tab NOTIFY changed FINAL)
    Q_PROPERTY(QVariant tabs READ tabs NOTIFY changed FINAL)                 // {value, text}
    Q_PROPERTY(QVariant list READ list NOTIFY changed FINAL)                 // the cards of the tab
    Q_PROPERTY(int waiting READ waiting NOTIFY changed FINAL)                // at the counter
    Q_PROPERTY(QVariantList stops READ stops NOTIFY changed FINAL)           // for a trip, the nearest first: {deliveryId, text, detail, ticked}
    Q_PROPERTY(QVariant earlier READ earlier NOTIFY changed FINAL)           // closed today: {deliveryId, done, text, detail, total, time}
    Q_PROPERTY(QString stillOpen READ stillOpen NOTIFY changed FINAL)        // why the duty can't end; else empty
    Q_PROPERTY(QVariant collections READ collections NOTIFY changed FINAL)       // at today's doors: {text, value}
    Q_PROPERTY(QString refused READ refused NOTIFY changed FINAL)            // what the server didn't take after a ride without a signal
public:
    enum Tab { ToPickUp, OnTheWay, Done };
    Q_ENUM(Tab)

    using RiderWork::RiderWork;
    bool isReady() const { return m_deliveries.isReady() && m_duties.isReady(); }
    QString restaurantName() const { return restaurant() ? restaurant()->name : QString(); }
    bool isActive() const { return isOnDuty() || m_mine.open() > 0; }
    bool isOnDuty() const;
    QString duty() const;
    QString cash() const;
    bool hasCash() const { return balance() > 0; }
    int delivered() const { return m_mine.deliveredToday(); }
    QString collected() const;
    QVariantList tabs() const;
    QVariantList list() const;
    int waiting() const { return int(m_mine.toPickUp.size()); }
    QVariantList stops() const;
    QVariantList earlier() const;
    QString stillOpen() const;
    QVariantList collections() const;
    QString refused() const;

    Q_INVOKABLE void changeDuty();                       // asks before it ends
    Q_INVOKABLE void endDuty();
    Q_INVOKABLE void startTrip(const QStringList &deliveryIds);
    Q_INVOKABLE void askPhone();
    Q_INVOKABLE void clearRefused();                     // they have read it

signals:
    void endAsked();

protected:
    void start() override;
    void update() override;
    void wentOut() override;

private:
    static Task<> goOnDuty(QPointer<RiderController> self);
    static Task<> setDuty(QPointer<RiderController> self, bool isOn);
    static Task<bool> askForPhone(QPointer<RiderController> self, QString shown);
    static Task<> editPhone(QPointer<RiderController> self);
    const QList<Delivery> &deliveriesOf(int tab) const;
    std::optional<RiderDuty> dutyNow() const;
    std::optional<MoneyAccount> ownCash() const;
    qint64 balance() const;
    Payments takenFor(const Delivery &delivery) const;
    void tellChanges();
    void tellOfLost(const QHash<QString, Delivery> &before);
    void hearOfCash();
    void fetchCash(int wait = 0);
    void fetchCashSoon();
    qint64 takenToday() const;

    Shown<RiderDuties> m_duties;
    Shown<QStringList> m_trip;
    Shown<BillList> m_bills;                                  // of today
    int m_day = 0;
    RiderDeliveries m_mine;
    std::optional<QHash<QString, Delivery>> m_before;            // all that are this rider's; nothing until they are known
    qint64 m_taken = 0;                                          // as the bills said last
    std::optional<qint64> m_handedOver;                          // when the counter last took cash
    int m_tab = ToPickUp;
};
