/*
 * Picks the live offers meant for the counter, without those hidden earlier. The shop is opened
 * once there is a restaurant that it is shown for. hide() puts the ids now on show into a set held
 * by the providers, which shown() reads each time.
 */
#include "pages/shop/shop_banner.h"
#include "core/widgets/qml_type.h"
#include "pages/shop/shop_controller.h"

TILLORA_QML_TYPE("Tillora.Pages", ShopBanner)

namespace {

struct HiddenShopOffers {                    // whoever is signed in
    QSet<QString> ids;
};

}

void ShopBanner::start()
{
    followRestaurant();
    // The restaurant may not be known yet, so its changes try again.
    connect(this, &RestaurantPage::changed, this, &ShopBanner::openShop);
    openShop();
}

void ShopBanner::openShop()
{
    const Restaurant *now = restaurant();
    // m_shop is set once the shop is open, which keeps later changes from starting it twice.
    if (!m_shop && now && shopShownFor(*now))
        ShopPageController::start();
}

QList<ShopOffer> ShopBanner::shown() const
{
    const Restaurant *here = restaurant();
    QList<ShopOffer> offers = here && shopShownFor(*here) ? catalogue().liveOffers(now()) : QList<ShopOffer>();
    const QSet<QString> &hidden = providers().get<HiddenShopOffers>()->ids;
    offers.removeIf([&hidden](const ShopOffer &offer) { return !offer.onCounter || hidden.contains(offer.id); });
    return offers;
}

QVariantList ShopBanner::offers() const
{
    QVariantList all;
    for (const ShopOffer &offer : shown())
        all << shopOfferShown(offer, picture(offer.imageUrl), now());
    return all;
}

void ShopBanner::hide()
{
    const QList<ShopOffer> offers = shown();
    for (const ShopOffer &offer : offers)
        providers().get<HiddenShopOffers>()->ids << offer.id;
    update();
}

#include "moc_shop_banner.cpp"
