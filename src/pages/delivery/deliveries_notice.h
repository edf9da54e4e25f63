#pragma once
// Tells those at the counter that customers or riders wait for them.
#include "features/delivery/delivery_board.h"
#include "pages/forms/restaurant_page.h"
#include <QtQml/qqmlregistration.h>

class DeliveriesNotice : public RestaurantPage {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool shows READ shows NOTIFY changed FINAL)                   // the restaurant delivers, and this person may bill
    Q_PROPERTY(QString text READ text NOTIFY changed FINAL)                  // empty: nobody waits
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)
    Q_PROPERTY(bool alerts READ alerts NOTIFY changed FINAL)                 // a guest looks on
    Q_PROPERTY(bool tells MEMBER m_tells FINAL)                              // of each new order from the website
public:
    using RestaurantPage::RestaurantPage;
    bool shows() const;
    QString text() const { return shows() ? m_toDo.text() : QString(); }
    int count() const { return shows() ? m_toDo.count() : 0; }
    bool alerts() const { return m_toDo.webWaiting > 0; }

protected:
    void start() override;
    void update() override;

private:
    void tellNew();

    Shown<Deliveries> m_deliveries;
    Shown<QList<WebDeliveryOrder>> m_web;
    DeliveriesToDo m_toDo;
    Shown<std::optional<QList<WebDeliveryOrder>>> m_waiting;                 // for an answer; nothing until this device has synced once
    std::optional<QSet<QString>> m_known;                                    // all that ever waited
    bool m_tells = false;
};
