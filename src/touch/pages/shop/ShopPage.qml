pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What a restaurant can buy: printers, paper and what goes with them. Pulled down, it fetches what is new.
Page {
    id: page
    required property string restaurantId
    readonly property ShopController shop: ShopController {
        restaurantId: page.restaurantId
        onProductWanted: productId => page.openProduct(productId)
    }
    readonly property bool isThere: !shop.loading && !shop.failed
    title: "Shop"
    tinted: true
    widest: 1180
    actions: [
        Button {
            quiet: true
            text: "My orders"
            onClicked: Navigation.push("ShopOrdersPage", {restaurantId: page.restaurantId})
            Rectangle { anchors { right: parent.right; rightMargin: 4; top: parent.top; topMargin: 8 } width: 8; height: 8; radius: 4; visible: page.shop.hasOpenOrders; color: Colors.focus }
        },
        IconButton { icon.name: Icons.cart; text: "Cart"; count: page.shop.count; onClicked: page.openCart() }
    ]

    function openProduct(productId: string): void { Navigation.push("ProductPage", {restaurantId, productId}) }
    function openCart(): void { Navigation.push("ShopCartPage", {restaurantId}) }

    Caption { anchors.centerIn: parent; visible: page.shop.loading; text: "Loading…" }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.shop.failed
        icon: Icons.offline
        title: "Could not open the shop. Check the internet and try again."
        action: "Try again"
        onActionWanted: page.shop.refresh()
    }
    ProductGrid {
        anchors { top: parent.top; bottom: foot.top }
        visible: page.isThere
        shop: page.shop
        margin: Fit.margin(page.width, page.widest)
        columns: page.width >= 1100 ? 4 : page.width >= 720 ? 3 : 2
        onOpened: productId => page.openProduct(productId)
    }
    ActionBar {
        id: foot
        visible: page.isThere && page.shop.count > 0
        Button {
            id: toCart
            readonly property string things: `${page.shop.count} ${page.shop.count === 1 ? "item" : "items"}`
            width: parent.width
            main: true
            text: `${things}, ${page.shop.total}, View cart`
            onClicked: page.openCart()
            contentItem: Item {
                Label { height: parent.height; text: toCart.things; color: "white"; Accessible.ignored: true }
                Row {
                    anchors.right: parent.right
                    height: parent.height
                    spacing: Space.small
                    Label { height: parent.height; text: page.shop.total; font: Type.title; color: "white"; Accessible.ignored: true }
                    Label { height: parent.height; text: "View cart"; font: Type.strong; color: "white"; Accessible.ignored: true }
                    Icon { anchors.verticalCenter: parent.verticalCenter; name: Icons.arrowRight; color: "white" }
                }
            }
        }
    }
}
