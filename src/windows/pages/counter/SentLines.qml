pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// What the kitchen has for a table already. It is changed on the table's bill, not here.
Column {
    id: sent
    required property var lines
    property bool open: false
    PushButton {
        id: head
        width: parent.width
        height: Space.entry
        text: `Already sent to kitchen · ${sent.lines.length === 1 ? "1 item" : `${sent.lines.length} items`}`
        onClicked: sent.open = !sent.open
        background: Rectangle {
            radius: 6
            color: WinPalette.subtle
            border.color: WinPalette.stroke
            HoverFill {
                anchors.fill: parent
                radius: 6
                hovered: head.hovered
                selected: head.down
            }
        }
        contentItem: WinIconLabel {
            partOfControl: true
            icon: Icons.kitchen
            label: head.text
            Item { Layout.fillWidth: true }
            Icon {
                Layout.rightMargin: Space.medium
                size: 12
                name: sent.open ? Icons.chevronUp : Icons.chevronDown
                color: WinPalette.textSecondary
            }
        }
        leftPadding: Space.medium
        FocusRing { shown: head.visualFocus; around: 6; inside: true }
    }
    Repeater {
        model: sent.open ? sent.lines : []
        RowLayout {
            id: line
            required property var modelData
            width: sent.width
            height: 32
            spacing: 0
            Label {
                Layout.preferredWidth: 40
                Layout.leftMargin: Space.medium
                text: line.modelData.quantity
                font: Type.strong
            }
            Label {
                Layout.fillWidth: true
                text: line.modelData.name
            }
            Caption {
                Layout.rightMargin: Space.medium
                text: line.modelData.kot
            }
        }
    }
}
