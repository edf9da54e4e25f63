pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What the kitchen has for a table already, folded. It is changed on the table's page, not here.
Rectangle {
    id: sent
    required property var lines              // {quantity, name, kot}
    property bool unfolded: false
    width: parent?.width ?? 0
    height: all.height
    color: Colors.raised
    Column {
        id: all
        width: parent.width
        Divider { color: Colors.line }
        Pressable {
            id: head
            width: parent.width
            height: 48
            text: `Already sent to kitchen · ${sent.lines.length === 1 ? "1 item" : `${sent.lines.length} items`}`
            onClicked: sent.unfolded = !sent.unfolded
            Label {
                x: Space.large
                width: arrow.x - x - Space.small
                height: parent.height
                text: head.text
                font: Type.section
                Accessible.ignored: true
            }
            Icon {
                id: arrow
                anchors { right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
                name: sent.unfolded ? Icons.chevronUp : Icons.chevronDown
                size: 18
                color: Colors.muted
            }
            FocusRing { shown: head.visualFocus; inside: true }
        }
        Repeater {
            model: sent.unfolded ? sent.lines : []
            Item {
                id: line
                required property var modelData
                width: all.width
                height: Math.max(36, name.height + 12)
                Label {
                    id: quantity
                    x: Space.large
                    width: 40
                    anchors.verticalCenter: parent.verticalCenter
                    text: line.modelData.quantity
                    font: Type.strong
                }
                Label {
                    id: name
                    anchors { left: quantity.right; right: kot.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                    wrapMode: Text.Wrap
                    maximumLineCount: 2
                    text: line.modelData.name
                }
                Caption {
                    id: kot
                    anchors { right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
                    text: line.modelData.kot
                }
            }
        }
        Divider { color: Colors.line }
    }
}
