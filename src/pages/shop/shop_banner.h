#pragma once
// Offers of the shop that an owner is told of on the home's counter. Hidden ones stay away until the program starts again.
#include "pages/shop/shop_page.h"
#include <QtQml/qqmlregistration.h>

class ShopBanner : public ShopPageController {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QVariant offers READ offers NOTIFY changed FINAL)             // as ShopController has them
public:
    using ShopPageController::ShopPageController;
    QVariantList offers() const;
    Q_INVOKABLE void hide();                                                 // all that it shows now

protected:
    void start() override;

private:
    void openShop();                                                         // fetches nothing for who can't buy
    QList<ShopOffer> shown() const;
};
