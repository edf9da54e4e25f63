import QtQuick
import Tillora.Kit
import Tillora.Windows

// The open bill: whose it is, its lines, how its total comes about, and what is done with it.
Rectangle {
    id: pane
    required property CounterController controller
    readonly property CartPane cart: controller.cart
    readonly property bool isBelow: x === 0                // the menu: then the lines stand beside the head
    readonly property real column: isBelow ? width / 2 : width
    color: WinPalette.card

    ScrollPane {                         // a delivery has much to say, and the window may be low
        id: head
        width: pane.column
        height: Math.min(implicitHeight, pane.isBelow ? bar.y : bar.y - 120)
        margin: Space.large
        above: Space.large
        CartHead {
            width: parent.width
            controller: pane.controller
        }
    }
    CartLines {
        x: pane.width - width
        y: pane.isBelow ? Space.small : head.height + Space.small
        width: pane.column
        height: bar.y - y
        cart: pane.cart
    }
    SaveBar {
        id: bar
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        controller: pane.controller
    }
    Divider {
        width: pane.isBelow ? parent.width : 1
        height: pane.isBelow ? 1 : parent.height
    }
}
