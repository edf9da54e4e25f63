/*
 * Links the shop's pages to the shop and the cart, so that a change in either one calls update().
 */
#include "pages/shop/shop_page.h"
#include "core/env.h"

void ShopPageController::start()
{
    m_shop = providers().get<Shop>();
    m_cart = providers().get<ShopCart>();
    connect(m_shop.get(), &Shop::changed, this, &ShopPageController::update);
    connect(m_cart.get(), &ShopCart::changed, this, &ShopPageController::update);
    followMinutes();                         // offers end
    m_shop->open();
    update();
}

const ShopCatalogue &ShopPageController::catalogue() const
{
    // Static because a reference is returned: it has to outlive the call while there is no shop or
    // no catalogue yet.
    static const ShopCatalogue none;
    return m_shop && m_shop->catalogue() ? *m_shop->catalogue() : none;
}

QString ShopPageController::picture(const std::optional<QString> &url) const
{
    return shopPicture(*providers().get<Env>(), url.value_or(QString()));
}

qint64 ShopPageController::now() const
{
    return providers().get<Clock>()->milliseconds();
}

#include "moc_shop_page.cpp"
