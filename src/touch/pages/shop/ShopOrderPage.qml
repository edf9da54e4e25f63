pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One order from the shop: where it is, and then what it was.
Page {
    id: page
    required property string restaurantId
    required property string orderId
    property var order                       // where it is known already
    property bool placed: false              // just now
    readonly property ShopOrderController shop: ShopOrderController { restaurantId: page.restaurantId; orderId: page.orderId; order: page.order }
    readonly property bool failed: shop.tone === Tint.Danger
    title: shop.number
    tinted: true
    actions: IconButton { icon.name: Icons.help; text: "Help"; onClicked: page.shop.help() }
    Caption { anchors.centerIn: parent; visible: !page.shop.isThere && page.shop.loading; text: "Loading…" }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: !page.shop.isThere && !page.shop.loading
        icon: Icons.offline
        title: "Couldn’t load this order."
        action: "Try again"
        onActionWanted: page.shop.refresh()
    }
    ScrollPane {
        anchors.fill: parent
        visible: page.shop.isThere
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.shop.refresh()
        StateCard { visible: page.placed; tone: Tint.Success; iconName: Icons.success; text: "Order placed"; detail: "We have sent the details on WhatsApp." }
        StateCard { visible: page.failed; tone: Tint.Danger; iconName: Icons.warning; text: page.shop.status; detail: page.shop.detail }
        Card {
            visible: !page.failed
            Label { width: parent.width; text: page.shop.status; font: Type.sheet }
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.shop.detail }
            Item { width: 1; height: Space.large; visible: track.visible }
            StepTrack { id: track; visible: page.shop.step >= 0; steps: page.shop.steps; at: Math.max(0, page.shop.step) }
        }
        Box {
            visible: page.shop.isTracked
            Entry {
                iconName: Icons.delivery
                text: page.shop.courier
                detail: page.shop.trackingNumber === "" ? "" : `Tracking no. ${page.shop.trackingNumber}`
                leads: false
                ruled: false
                enabled: page.shop.trackingNumber !== ""
                onClicked: copy.clicked()
                IconButton { id: copy; visible: page.shop.trackingNumber !== ""; icon.name: Icons.copy; icon.width: 20; text: "Copy tracking number"; onClicked: Clipboard.copy(page, "Tracking number", page.shop.trackingNumber) }
            }
            Button { width: parent?.width ?? 0; quiet: true; visible: page.shop.canTrack; icon.name: Icons.outside; text: "Track shipment"; onClicked: page.shop.track() }
        }
        Card {
            title: "Items"
            Repeater {
                model: page.shop.items
                Item {
                    id: item
                    required property var modelData
                    width: parent?.width ?? 0
                    height: Math.max(60, words.height + 12)
                    ProductPicture { id: picture; anchors.verticalCenter: parent.verticalCenter; width: 48; height: 48; radius: Size.radius; iconSize: 22; kind: "printer"; url: item.modelData.picture }
                    Column {
                        id: words
                        anchors { left: picture.right; leftMargin: Space.medium; right: sum.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: item.modelData.title; font: Type.small }
                        Caption { text: item.modelData.detail }
                    }
                    Label { id: sum; anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: item.modelData.amount; font: Type.strong }
                }
            }
        }
        Card {
            title: "Payment"
            SumLines { lines: page.shop.sums }
            Divider { color: Colors.line }
            DataLine { text: page.shop.totalLabel; value: page.shop.total; strong: true; detail: Fit.parts(page.shop.tax) }
        }
        Card {
            visible: page.shop.address !== ""
            title: "Delivering to"
            Label { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(page.shop.receiver); font: Type.link }
            Label { width: parent.width; wrapMode: Text.Wrap; text: page.shop.address; font: Type.smallText; color: Colors.inkSoft }
        }
        Card {
            visible: page.shop.events.length > 0
            title: "Timeline"
            DataLines { lines: page.shop.events }
        }
    }
}
