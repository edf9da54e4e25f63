pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was bought in the shop, and how far it has come.
Page {
    id: page
    required property string restaurantId
    readonly property ShopOrdersController shop: ShopOrdersController { restaurantId: page.restaurantId }
    title: "My orders"
    tinted: true
    ScrollPane {
        anchors.fill: parent
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.shop.refresh()
        Caption { width: parent.width; visible: page.shop.isEmpty && page.shop.loading; horizontalAlignment: Text.AlignHCenter; topPadding: 40; text: "Loading…" }
        EmptyState {
            visible: page.shop.isEmpty && !page.shop.loading
            icon: page.shop.failed ? Icons.offline : Icons.cart
            title: page.shop.failed ? "Couldn’t load your orders. Pull to try again." : "No orders yet"
            message: page.shop.failed ? "" : "What you buy in the shop shows up here."
        }
        Box {
            visible: !page.shop.isEmpty
            Repeater {
                model: page.shop.orders
                Pressable {
                    id: order
                    required property string orderId
                    required property string number
                    required property string state
                    required property int tone
                    required property string title
                    required property string detail
                    required property string picture
                    width: parent?.width ?? 0
                    height: Math.max(88, words.height + 24)
                    text: number
                    Accessible.description: `${state}, ${title}`
                    onClicked: Navigation.push("ShopOrderPage", {restaurantId: page.restaurantId, orderId, order: page.shop.orderWith(orderId)})
                    background: Rectangle { color: order.down || order.hovered ? Colors.fill : "transparent" }
                    ProductPicture { id: photo; x: Space.medium; y: 12; width: 64; height: 64; radius: Size.radius; iconSize: 26; kind: "printer"; url: order.picture }
                    Column {
                        id: words
                        anchors { left: photo.right; leftMargin: Space.medium; right: parent.right; rightMargin: Space.medium }
                        y: 12
                        spacing: 2
                        Item {
                            width: parent.width
                            height: no.height
                            Label { id: no; text: order.number; font: Type.strong; Accessible.ignored: true }
                            Tag { anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: order.state; tone: order.tone }
                        }
                        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: order.title; font: Type.smallText; color: Colors.inkSoft; Accessible.ignored: true }
                        Caption { width: parent.width; text: order.detail }
                    }
                    FocusRing { shown: order.visualFocus; inside: true }
                }
            }
        }
    }
}
