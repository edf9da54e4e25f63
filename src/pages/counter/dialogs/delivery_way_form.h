#pragma once
#include "features/account/account.h"
#include "pages/dialogs/dialog_form.h"
#include <QtQml/qqmlregistration.h>

// How an order is delivered: by our riders, by an app, or by one that is set up on the spot.
class DeliveryWayForm : public DialogForm {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by those who ask.")
    Q_PROPERTY(QVariantList apps READ apps CONSTANT FINAL)       // {value, name, detail, brand, isNew}
public:
    DeliveryWayForm(Restaurant restaurant, QString platformId) : m_restaurant(std::move(restaurant)), m_platformId(std::move(platformId)) {}
    QVariantList apps() const;
    Q_INVOKABLE void choose(const QString &way);

private:
    const Restaurant m_restaurant;
    const QString m_platformId;                                  // of the bill now
};
