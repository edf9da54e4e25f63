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

    CartHead {
        id: head
        x: Space.large
        y: Space.large
        width: pane.column - 2 * Space.large
        cart: pane.cart
    }
    CartLines {
        x: pane.width - width
        y: pane.isBelow ? Space.small : head.y + head.height + Space.small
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
