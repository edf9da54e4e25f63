#pragma once
// What the controllers of the shop's pages share: its catalogue as it came last, and the cart.
#include "features/shop/shop.h"
#include "pages/forms/restaurant_page.h"

class ShopPageController : public RestaurantPage {
    Q_OBJECT
    Q_PROPERTY(int count READ count NOTIFY changed FINAL)            // of things in the cart
public:
    using RestaurantPage::RestaurantPage;
    int count() const { return m_cart ? int(m_cart->goods().count()) : 0; }

protected:
    void start() override;
    const ShopCatalogue &catalogue() const;                          // empty until it is there
    QString picture(const std::optional<QString> &url) const;
    qint64 now() const;

    std::shared_ptr<Shop> m_shop;
    std::shared_ptr<ShopCart> m_cart;
};
