import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Which bill is open, how the order reaches its guest, and who that is.
Column {
    id: head
    required property CounterController controller
    readonly property CartPane cart: controller.cart
    readonly property var order: cart.head
    readonly property var customer: cart.customer
    spacing: Space.medium

    RowLayout {
        width: parent.width
        height: Space.control
        spacing: Space.tiny
        SectionTitle {
            Layout.fillWidth: true
            text: head.order.title
        }
        IconButton {
            visible: head.controller.hasDrawer
            icon.name: Icons.cash
            icon.width: 18
            text: "Open cash drawer"
            onClicked: head.controller.openDrawer()
        }
        IconButton {
            visible: head.order.canPutAside
            enabled: head.order.canSend
            icon.name: Icons.kitchen
            icon.width: 18
            text: head.order.sendLabel
            key: "F6"
            onClicked: head.cart.sendToKitchen()
        }
        IconButton {
            visible: head.order.canPutAside
            enabled: head.order.canHold
            icon.name: Icons.saved
            icon.width: 18
            text: "Save for later"
            onClicked: head.cart.saveForLater()
        }
        IconButton {
            visible: head.order.hasClear
            enabled: head.order.canClear
            icon.name: Icons.bin
            icon.width: 18
            text: "Clear cart"
            onClicked: head.cart.clearCart()
        }
    }
    WinSegmented {
        width: parent.width
        height: 36
        visible: head.order.hasType
        expand: true
        bar: false
        segments: head.cart.orderTypes
        selected: head.order.type
        onChanged: type => head.cart.pickType(type)
    }
    WinChips {
        visible: head.order.platforms.length > 0
        options: head.order.platforms
        selected: head.order.platform
        onChanged: id => head.cart.pickPlatform(id)
    }
    Column {
        width: parent.width
        visible: head.order.platform !== ""
        LinkButton {
            width: Math.min(implicitWidth, parent.width)
            text: head.order.platformOrder
            onClicked: head.cart.editPlatformOrder()
        }
        Caption {
            width: parent.width
            visible: text !== ""
            text: head.order.platformFees
            wrapMode: Text.Wrap
        }
    }
    Row {
        visible: head.order.table !== ""
        spacing: Space.tiny
        Button {
            width: Math.min(implicitWidth, head.width - Space.control - Space.tiny)
            enabled: head.order.canPickTable
            icon.name: Icons.tables
            text: `Table ${head.order.table}`
            onClicked: head.cart.pickTable()
        }
        IconButton {
            icon.name: Icons.close
            icon.width: 12
            text: "No table"
            onClicked: head.cart.clearTable()
        }
    }
    CustomerCard {
        width: parent.width
        visible: head.customer.canPick
        cart: head.cart
    }
    PointsRow {
        visible: !head.customer.canPick && head.customer.points !== ""
        cart: head.cart
    }
}
