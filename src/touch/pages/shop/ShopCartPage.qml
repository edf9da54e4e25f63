pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What is bought, where it goes and what it comes to. The sum and the way to pay never scroll away.
Page {
    id: page
    required property string restaurantId
    readonly property ShopCartController cart: ShopCartController {
        restaurantId: page.restaurantId
        onPlaced: (orderId, order) => {
            const properties = {restaurantId: page.restaurantId, orderId, order, placed: true}
            Navigation.pop()
            Navigation.push("ShopOrderPage", properties)
        }
        onComplained: pane.reveal(invoice)
    }
    readonly property bool isThere: !cart.isEmpty && !cart.loading && !cart.failed
    title: "Cart"
    tinted: true
    actions: Button { quiet: true; visible: page.cart.count > 0; enabled: !page.cart.paying; text: "Clear"; onClicked: page.cart.clear() }

    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.cart.isEmpty
        icon: Icons.cart
        title: "Your cart is empty"
        message: "Printers, paper rolls and combos are a tap away."
        action: "Browse the shop"
        onActionWanted: Navigation.pop()
    }
    Caption { anchors.centerIn: parent; visible: page.cart.loading; text: "Loading…" }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.cart.failed
        icon: Icons.offline
        title: "Couldn’t get prices. Check the internet."
        action: "Try again"
        onActionWanted: page.cart.retry()
    }
    ScrollPane {
        id: pane
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.isThere
        enabled: !page.cart.paying
        margin: Fit.margin(width)
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        Rectangle {
            width: parent.width
            height: applied.height + 24
            visible: page.cart.offer !== ""
            radius: Size.radius
            color: Colors.brandSoft
            Icon { x: Space.medium; y: 13; name: Icons.offers; size: 20; color: Colors.brandInk }
            Label { id: applied; x: 42; y: 12; width: parent.width - x - Space.medium; wrapMode: Text.Wrap; text: page.cart.offer; font: Type.smallStrong; color: Colors.brandInk }
        }
        Box {
            Repeater {
                model: page.cart.lines
                ShopLine { onChosen: quantity => page.cart.setQuantity(productId, quantity) }
            }
        }
        Repeater {
            model: page.cart.gone
            Rectangle {
                id: missing
                required property var modelData
                width: parent?.width ?? 0
                height: Math.max(Size.target, why.height) + 16
                radius: Size.radius
                color: Colors.dangerSoft
                Icon { x: Space.medium; anchors.verticalCenter: parent.verticalCenter; name: Icons.warning; size: 20; color: Colors.danger }
                Label { id: why; anchors { left: parent.left; leftMargin: 42; right: remove.left; verticalCenter: parent.verticalCenter } wrapMode: Text.Wrap; text: missing.modelData.text; font: Type.small; color: Colors.danger }
                TextButton { id: remove; anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: "Remove"; onClicked: page.cart.setQuantity(missing.modelData.productId, 0) }
            }
        }
        Label { topPadding: Space.tiny; text: "Deliver to"; font: Type.smallStrong; color: Colors.inkSoft; Accessible.role: Accessible.Heading }
        Box { ShopAddress { text: page.cart.receiver || "Add delivery address"; detail: page.cart.address; onClicked: page.cart.editAddress() } }
        Box {
            id: invoice
            SwitchRow { text: "Add your business GSTIN"; value: page.cart.withGst; onChanged: value => page.cart.withGst = value }
            Column {
                x: Space.large
                width: parent.width - 2 * x
                visible: page.cart.withGst
                topPadding: 14
                bottomPadding: Space.large
                spacing: 14
                FormText {
                    label: "GSTIN"
                    text: page.cart.gstin
                    error: page.cart.hasGstin ? "" : page.cart.gstProblem
                    validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 15 }
                    hints: Qt.ImhUppercaseOnly | Qt.ImhNoPredictiveText
                    onChanged: text => page.cart.gstin = text
                }
                FormText { label: "Business name on GST certificate"; text: page.cart.legalName; error: page.cart.hasGstin ? page.cart.gstProblem : ""; onChanged: text => page.cart.legalName = text }
            }
        }
        Card {
            title: "Price details"
            SumLines { lines: page.cart.sums }
            Divider { color: Colors.line }
            Item {
                width: parent.width
                height: 44
                Label { height: parent.height; text: "Total"; font: Type.strong }
                Label { anchors.right: parent.right; height: parent.height; text: page.cart.total; font: Type.title }
            }
            Caption { anchors.right: parent.right; text: page.cart.tax }
            Item { width: 1; height: Space.medium; visible: page.cart.saving !== "" }
            Rectangle {
                width: parent.width
                height: saved.height + 20
                visible: page.cart.saving !== ""
                radius: Size.radius
                color: Colors.brandSoft
                Label { id: saved; anchors.verticalCenter: parent.verticalCenter; width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: page.cart.saving; font: Type.smallStrong; color: Colors.brandInk }
            }
        }
    }
    ActionBar {
        id: foot
        visible: page.isThere && Keyboard.height === 0
        Item {
            width: parent.width
            height: Math.max(Size.action, sum.height)
            Column {
                id: sum
                anchors { left: parent.left; right: pay.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                Label { width: parent.width; text: page.cart.total; font: Type.sheet }
                Caption { width: parent.width; wrapMode: Text.Wrap; text: page.cart.state }
            }
            Button { id: pay; anchors.right: parent.right; width: Math.min(200, parent.width / 2); main: true; enabled: page.cart.canAct; icon.name: Icons.lock; text: page.cart.action; onClicked: page.cart.act() }
        }
    }
}
