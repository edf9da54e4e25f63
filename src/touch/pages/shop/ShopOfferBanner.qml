import QtQuick
import Tillora.Pages
import Tillora.Touch

// Offers of the shop for who can buy there. They come while the page isn't looked at, so that nothing moves away from a finger, and can be
// sent away for the rest of the day.
ShopOffers {
    id: banner
    required property string restaurantId
    property ShopBanner shop: ShopBanner { restaurantId: banner.restaurantId }
    property bool inSight: true              // of the page
    property bool comes: false
    readonly property bool any: shop.offers.length > 0
    visible: comes && any
    compact: true
    model: shop.offers
    onInSightChanged: comes = any
    onAnyChanged: if (!any || !inSight) comes = any
    onOpened: Navigation.push("ShopPage", {restaurantId})
    onHidden: shop.hide()
}
