#pragma once
// One delivery on a page of its own.
#include "pages/riders/rider_work.h"
#include <QtQml/qqmlregistration.h>

class RiderDeliveryController : public RiderWork {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString deliveryId MEMBER m_deliveryId NOTIFY changed FINAL)
    Q_PROPERTY(bool ready READ isReady NOTIFY changed FINAL)
    Q_PROPERTY(bool known READ isKnown NOTIFY changed FINAL)                 // it is still with this rider
    Q_PROPERTY(QVariantMap card READ card NOTIFY changed FINAL)              // see rider_card.h
public:
    using RiderWork::RiderWork;
    bool isReady() const { return m_deliveries.isReady(); }
    bool isKnown() const { return deliveryWith(m_deliveryId); }
    QVariantMap card() const { return isKnown() ? cardOf(*deliveryWith(m_deliveryId)) : QVariantMap(); }

private:
    QString m_deliveryId;
};
