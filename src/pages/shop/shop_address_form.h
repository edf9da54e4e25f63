#pragma once
// Where an order of the shop is sent. It is kept with the order that it comes to; answers with a ShipTo.
#include "features/shop/shop_orders.h"
#include "pages/forms/record_form.h"
#include "pages/widgets/choices.h"
#include <QtQml/qqmlregistration.h>

struct ShipDraft {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER name FINAL)
    Q_PROPERTY(QString phone MEMBER phone FINAL)
    Q_PROPERTY(QString line1 MEMBER line1 FINAL)
    Q_PROPERTY(QString line2 MEMBER line2 FINAL)
    Q_PROPERTY(QString landmark MEMBER landmark FINAL)
    Q_PROPERTY(QString city MEMBER city FINAL)
    Q_PROPERTY(QString state MEMBER state FINAL)
    Q_PROPERTY(QString pin MEMBER pin FINAL)
public:
    QString name, phone, line1, line2, landmark, city, state, pin;
    bool operator==(const ShipDraft &) const = default;
};

class ShopAddressForm : public FormOf<ShipDraft> {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant address MEMBER m_address FINAL)              // a ShipTo, if there was one
    Q_PROPERTY(QVariant states READ states CONSTANT FINAL)           // {value, text}
public:
    using FormOf::FormOf;
    QVariantList states() const;

protected:
    void start() override;
    Errors check() const override;
    [[clang::coro_wrapper]] Task<QVariant> store(ShipDraft draft) override;

private:
    QVariant m_address;
};
