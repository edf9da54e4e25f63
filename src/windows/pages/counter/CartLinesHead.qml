import QtQuick
import Tillora.Kit
import Tillora.Windows

// Above the lines of the bill: how many they are, and what the kitchen has for this table already.
Item {
    id: head
    required property CartPane cart
    readonly property var options: cart.options
    signal unfolded()
    implicitHeight: all.height
    Column {
        id: all
        x: Space.large
        width: parent.width - 2 * Space.large
        SentLines {
            width: parent.width
            visible: lines.length > 0
            lines: head.cart.sentLines
            onOpenChanged: head.unfolded()
        }
        Item {
            width: parent.width
            height: 28                   // always: lines that come don't move it
            opacity: head.options.isEmpty ? 0 : 1
            Caption {
                anchors.verticalCenter: parent.verticalCenter
                text: head.options.lines
                font: Type.captionStrong
            }
            Caption {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                text: head.options.quantity
                font: Type.captionStrong
            }
        }
    }
}
