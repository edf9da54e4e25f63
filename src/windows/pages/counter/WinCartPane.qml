import QtQuick
import Tillora.Kit
import Tillora.Windows

// The open bill: whose it is, its lines, how its total comes about, and what is done with it.
Rectangle {
    id: pane
    required property CounterController controller
    readonly property CartPane cart: controller.cart
    color: WinPalette.card

    CartHead {
        id: head
        x: Space.large
        y: Space.large
        width: parent.width - 2 * Space.large
        cart: pane.cart
    }
    CartLines {
        anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: bar.top; topMargin: Space.small }
        cart: pane.cart
    }
    SaveBar {
        id: bar
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
        controller: pane.controller
    }
    Divider {
        width: pane.x > 0 ? 1 : parent.width
        height: pane.x > 0 ? parent.height : 1
    }
}
